// The player's equipment, items and tools, from where they are used, made, composed and raised in level.
#include "game/ids/Events.h"
#include "game/island/player/Player.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/events/FixEvent.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/items/ItemList.h"
#include "game/subscreens/items/ListParts.h"

namespace sorel::game {

using namespace item_list;

namespace {

constexpr int MENU_X = 136, MENU_Y = 117;

bool Shows(int tab, int part) { return tab == SubForm::ITEM_TAB_ALL || tab == part; }

template <class Row>
void AddFound(Vector<Ware>& rows, const Table<Row>& table) {
    for (Row& row : table) {
        if (row.find_ != NO) rows.Add(Ware(row));
    }
}

// Starts a new record of the rows seen. ClearSeenMarks later takes new_ only from rows whose
// newDelete_ has become YES since then.
template <class Row>
void MarkUnseen(const Table<Row>& table) {
    for (Row& row : table) row.newDelete_ = NO;
}

// Rows that were found but not yet seen keep new_, and so are still marked the next time the list
// opens.
template <class Row>
void ClearSeenMarks(const Table<Row>& table) {
    for (Row& row : table) {
        if (row.find_ != NO && row.newDelete_ == YES) row.new_ = NO;
    }
}

// Collects the found rows of the parts that the tab shows, in the fixed order equipment, items,
// tools. The seen marks of the tools are reset here at each rebuild that shows them, while those
// of the other two tables are reset in InitItemList.
Vector<Ware> UpdataItemList(const AppData& apdat, int tab) {
    Vector<Ware> rows;
    if (Shows(tab, SubForm::ITEM_TAB_EQUIP)) AddFound(rows, apdat.equipList_);
    if (Shows(tab, SubForm::ITEM_TAB_ITEM)) AddFound(rows, apdat.consList_);
    if (Shows(tab, SubForm::ITEM_TAB_SURVIVAL)) {
        MarkUnseen(apdat.survivalList_);
        // Sorted in a list of their own, so that on the tab with everything the tools stay behind
        // the equipment and items, which keep the order of their tables.
        Vector<Ware> tools;
        AddFound(tools, apdat.survivalList_);
        for (const Ware& tool : Lib::Sort(false, tools, [](const Ware& row) { return row.tool->sort_; }))
            rows.Add(tool);
    }
    return rows;
}

void ExplainTab(AppData& apdat, int tab) {
    if (tab == SubForm::ITEM_TAB_EQUIP) apdat.eventList_[EV_FIRST_MENU_SELECT_EQUIP].ExeEvent();
    if (tab != SubForm::ITEM_TAB_SURVIVAL) return;
    apdat.eventList_[EV_FIRST_MENU_SELECT_SURVIVAL].ExeEvent();
    if (apdat.player_->GetSurvival(Survival::TYPE_CARRY)) apdat.eventList_[EV_GET_CARRY_OPEN_MENU].ExeEvent();
}

bool ChooseCompanion(SubForm& form, const SubForm& menu, int mode) {
    const Ref<SubForm> companions = MakeRef<SubForm>(SubForm::TYPE_ENEMY_LIST);
    companions->mode_ = mode;
    companions->equipItem_ = menu.equipItem_;
    companions->consItem_ = menu.consItem_;
    return form.PushDialog(companions);
}

// Focus 0 is the count when making and the compose button when composing. Composing passes no
// cost, because StartComposing checks its materials line by line.
void OpenStepWindow(SubForm& form, Step step, Vector<Amount> cost = {}) {
    form.processStep_ = step;
    FocusOf(form) = 0;
    CostOf(form) = std::move(cost);
}

// Tells the closed windows apart by type. Two menus only report a choice, and the companion list
// or step window it calls for is opened from here; other children need no answer.
bool ReadAnswer(SubForm& form, const SubForm& child) {
    if (child.type_ == SubForm::TYPE_COMP_EQUIP) {
        // Of the kinds of work started here, only composing has the rows collected again. The
        // selection is left alone.
        form.ary1_ = UpdataItemList(*form.apdat_, TabOf(form));
    } else if (child.type_ == SubForm::TYPE_ITEM_LIST_EQUIP_MENU) {
        if (child.result_ == SubForm::EQUIP_MENU_EQUIP) {
            return ChooseCompanion(form, child, SubForm::ENEMY_LIST_MODE_EQUIP);
        }
        if (child.result_ == SubForm::EQUIP_MENU_COMPOSE) OpenStepWindow(form, COMP_EQUIP);
    } else if (child.type_ == SubForm::TYPE_ITEM_LIST_USE_ITEM) {
        if (child.result_ == SubForm::USE_MENU_USED) {
            return ChooseCompanion(form, child, SubForm::ENEMY_LIST_MODE_USE_ITEM);
        }
        if (child.result_ == SubForm::USE_MENU_CREATE) {
            form.createNum_ = 1;
            OpenStepWindow(form, CREATE_ITEM, Chosen(form).item->GetCreatePoint());
        }
    }
    return true;
}

bool ChooseRow(SubForm& form) {
    const Ware& row = Chosen(form);
    if (row.tool) {
        if (!row.tool->IsLvup()) return form.Push("これ以上強化できません");
        OpenStepWindow(form, SURVIVAL_SELECT, row.tool->GetLvupPoint());
        // The focus stays there, since ProStepWindow does not move it in this window, and Spends
        // then reports that nothing is spent.
        if (CostOf(form).IsEmpty()) FocusOf(form) = FOCUS_BACK;  // at the highest level there is nothing else
        return true;
    }
    // A row that is no tool is either an item or a piece of equipment, and the menu gets both
    // pointers, of which just one is set.
    const int type = row.item ? SubForm::TYPE_ITEM_LIST_USE_ITEM : SubForm::TYPE_ITEM_LIST_EQUIP_MENU;
    const Ref<SubForm> menu = MakeRef<SubForm>(type, MENU_X, MENU_Y);
    menu->consItem_ = row.item;
    menu->equipItem_ = row.equip;
    return form.PushDialog(menu);
}

bool ProMainSelect(SubForm& form) {
    SubForm::Count(form.frame_);
    // The tab wraps round at both ends. SetItemTab is called only on a real change, because it
    // puts the selection back to the first row.
    if (const int tab = SubForm::Wrap(TabOf(form) + form.RepeatX(), LIST_TABS); tab != TabOf(form))
        form.SetItemTab(tab);
    form.ScrollControl(form.ary1_.Size(), LIST_ROWS);
    // Chosen indexes the rows directly, so an empty tab must not get that far.
    if (form.IsDecide() && form.ary1_.Size() > 0) return ChooseRow(form);
    if (!form.IsBack()) return true;
    // The marks go only on leaving, so a new row stays marked as new for the whole visit, even
    // after it has been seen.
    ClearSeenMarks(form.apdat_->equipList_);
    ClearSeenMarks(form.apdat_->consList_);
    ClearSeenMarks(form.apdat_->survivalList_);
    return form.Pop();
}

// Opens the workshop when the purses can pay that often, and else says which one can't.
bool StartPaidWork(SubForm& form, int type, int times) {
    // An empty cost means a tool at its highest level. Nothing is started, and the decide key has
    // simply closed the window.
    if (CostOf(form).Size() == 0) return true;
    if (const std::optional<int> purse = FindShortPurse(CostOf(form), times)) {
        return form.Push(SubForm::CreatePointCheckDialog(*purse));
    }
    // No points are taken here; the workshop gets the tool or the item and the number of pieces.
    const Ref<SubForm> workshop = MakeRef<SubForm>(type);
    workshop->lvupSurvival_ = Chosen(form).tool;
    workshop->createCons_ = Chosen(form).item;
    workshop->createNum_ = times;
    return form.PushDialog(workshop);
}

// Stops at the first material that falls short and names it. The limit on the finished piece is
// tested only when all materials are there, and nothing is used up here.
bool StartComposing(SubForm& form) {
    Equip& piece = *Chosen(form).equip;
    for (const Array<int>& line : piece.compItem_) {
        const Material material(piece, line);
        if (material.IsCovered()) continue;
        if (material.equip) return form.Push(Language::LT("<0>が足りません", material.equip->name_));
        return form.Push(SubForm::CreatePointCheckDialog(Player::WOOD));
    }
    if (const Equip& result = form.apdat_->equipList_[piece.compResult_]; result.num_ >= Equip::NUM_MAX) {
        return form.Push(Language::LT("<0>を\nこれ以上作成できません", result.name_));
    }
    const Ref<SubForm> workshop = MakeRef<SubForm>(SubForm::TYPE_COMP_EQUIP);
    workshop->compEquip_ = &piece;
    return form.PushDialog(workshop);
}

void ChangeCount(SubForm& form) {
    const int change = form.RepeatX();
    if (change < 0) form.createNum_ = std::max(form.createNum_ - 1, 1);
    if (change <= 0) return;
    // The next count must be affordable before it is taken: with 10 points and a price of 3, the
    // count stops at 3, as 4 would need 12. The line after it also keeps count and stock together
    // within MAX_NUM.
    if (!FindShortPurse(CostOf(form), form.createNum_ + 1)) form.createNum_++;
    form.createNum_ = std::min(form.createNum_, Consumables::MAX_NUM - Chosen(form).item->num_);
}

bool ProStepWindow(SubForm& form) {
    // Kept in a local because processStep_ is reset below, before the work starts.
    const int step = form.processStep_;
    int& focus = FocusOf(form);
    if (step != SURVIVAL_SELECT) focus = SubForm::Wrap(focus + form.RepeatY(), 2);
    const bool counts = step == CREATE_ITEM && focus == FOCUS_COUNT;
    if (counts) ChangeCount(form);
    if (!form.IsDecide()) {
        if (form.IsBack()) form.processStep_ = MAIN_SELECT;
        return true;
    }
    // Deciding on the count only moves on to the make button, so making takes a second press.
    if (counts) {
        focus = FOCUS_MAKE;
        return true;
    }
    // The window closes whatever comes of the work, so the player is back in the list after a
    // message or the workshop.
    form.processStep_ = MAIN_SELECT;
    if (step == SURVIVAL_SELECT) return StartPaidWork(form, SubForm::TYPE_SURVIVAL_LV_UP, 1);
    if (step == CREATE_ITEM) return StartPaidWork(form, SubForm::TYPE_ITEM_CREATE, form.createNum_);
    return focus == FOCUS_BACK || StartComposing(form);
}

// Tells whether deciding now would lead to spending. Making has to be handled apart, because focus
// 1 is its make button but the back button of the other windows.
bool Spends(const SubForm& form) {
    if (form.processStep_ == CREATE_ITEM) return FocusOf(form) == FOCUS_MAKE;
    return form.processStep_ != MAIN_SELECT && FocusOf(form) != FOCUS_BACK;
}

const SubScreen ITEM_LIST({SubForm::TYPE_ITEM_LIST}, &SubForm::InitItemList, &SubForm::ProItemList,
                          &SubForm::DrawItemList, {.tab = &SubForm::SetItemTab, .spends = Spends});

}  // namespace

void SubForm::InitItemList() {
    const int tab = TabOf(*this);
    if (Shows(tab, ITEM_TAB_EQUIP)) MarkUnseen(apdat_->equipList_);
    if (Shows(tab, ITEM_TAB_ITEM)) MarkUnseen(apdat_->consList_);
    ary1_ = UpdataItemList(*apdat_, tab);
}

// The selection returns to the top, since the new tab may have fewer rows than the old one.
void SubForm::SetItemTab(int tab) {
    TabOf(*this) = tab;
    formMan_->DrawAllForms();
    ExplainTab(*apdat_, tab);
    select_ = 0;
    ary1_ = UpdataItemList(*apdat_, tab);
}

// A call that takes a child's answer does nothing else, so keys are not read until the next one.
bool SubForm::ProItemList() {
    if (const Ref<SubForm> child = TakeDialog()) return ReadAnswer(*this, *child);
    SetSoftlabel();
    return processStep_ == MAIN_SELECT ? ProMainSelect(*this) : ProStepWindow(*this);
}

}  // namespace sorel::game
