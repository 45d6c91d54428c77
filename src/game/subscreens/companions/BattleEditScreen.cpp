/*
 * Runs the party editor as a small state machine in processStep_: a slot is selected, its menu or
 * the list of companions opens as a dialog, and a swap or a join follows. The slots are read from
 * the party into list1_ and qlist1_, which are only a snapshot. Changes are written to the
 * monsters themselves as force IDs, so ReadSlots has to run after each change. Dialogs answer
 * through result_, which the step that opened them takes up on a later pass.
 */
#include "game/subscreens/companions/BattleEditScreen.h"

#include "game/battle/BattleForm.h"
#include "game/ids/Events.h"
#include "game/ids/SoftKeys.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {
namespace {

using namespace companions;
using namespace companions::editor;

enum : int { CHANGE_MENU_ALL, CHANGE_MENU_EMPTY_SLOT, CHANGE_MENU_IN_BATTLE };  // mode_ of the slot's menu
// The last three must keep the order of the menu entries, because ProBattleEditChangeMenu computes
// them from the entry's number.
enum : int { CHOSE_OTHER, CHOSE_SWAP, CHOSE_STATE, CHOSE_EQUIP };               // its result_

bool InBattle(const SubForm& form) { return form.mode_ == SubForm::BATTLE_EDIT_MODE_BATTLE; }

// Cuts the flat slot list into rows of ROW. Seven slots would give rows starting at 0, 3 and 6,
// the last cut to one slot by the min.
void ReadSlots(SubForm& form) {
    constexpr int ROW = Player::FORCE_LINE_MAX;
    form.list1_ = GetPartySlots();
    const int count = form.list1_.Length();
    form.qlist1_ = Array<Array<int>>(AppData::GetPageMax(count, ROW));
    for (int first = 0; first < count; first += ROW) {
        form.qlist1_[first / ROW] =
            Array<int>(form.list1_.begin() + first, form.list1_.begin() + std::min(first + ROW, count));
    }
}

// Starts the hearts' flash if SetEnemyFriend reports success. The result lets callers add the
// event; Swap ignores it and only flashes.
bool CheckFriends(SubForm& form) {
    constexpr int FLASH_FRAMES = 30;
    if (!ThePlayer().SetEnemyFriend()) return false;
    FriendFlash(form) = FLASH_FRAMES;
    return true;
}

// The cursor is passed by value but holds references, so the form's own fields move. Vertical keys
// win over horizontal ones. The row changes first because the column must be wrapped to the length
// of the new row, which may be shorter. True means a key was pressed, even if wrapping left the
// cursor where it was.
bool MoveCursor(SubForm& form, SlotCursor cursor) {
    const int down = form.RepeatY();
    const int right = down == 0 ? form.RepeatX() : 0;
    cursor.row = SubForm::Wrap(cursor.row + down, form.qlist1_.Length());
    cursor.column = SubForm::Wrap(cursor.column + right, form.qlist1_[cursor.row].Length());
    return down != 0 || right != 0;
}

// An occupied slot opens the menu, and in battle an empty one does too. Elsewhere an empty slot
// leads straight to the list of companions, unless the party is fixed during a search or nobody is
// left at home.
void ChooseSlot(SubForm& form) {
    if (MemberAt(form, Cursor(form)) || InBattle(form)) {
        form.processStep_ = BATTLE_EDIT_CHANGE_MENU;
    } else if (form.mode_ == SubForm::BATTLE_EDIT_MODE_SEARCH) {
        Tell(form, EV_BATTLE_EDIT_MEMBER_NOT_CHANGE);
    } else if (GetStayAtHomes().empty()) {
        Tell(form, EV_BATTLE_EDIT_NO_SUB_MEMBER);
    } else {
        const Ref<SubForm> list = MakeRef<SubForm>(SubForm::TYPE_ENEMY_LIST);
        list->mode_ = SubForm::ENEMY_LIST_MODE_BATTLE_EDIT;
        form.PushDialog(list);
        form.processStep_ = BATTLE_EDIT_CHANGE_WINDOW;
    }
}

// Away from home somebody in front has to be able to fight.
void Leave(SubForm& form) {
    bool anybody = false, anybodyFit = false;
    // Only the front row counts here: fit monsters in reserve don't make up for an empty or beaten
    // front.
    for (const int index : form.qlist1_[0]) {
        if (index == NOBODY) continue;
        anybody = true;
        anybodyFit = anybodyFit || !InBox(index)->IsDead();
    }
    const bool atHome = !InBattle(form) && ThePlayer().state_ == Player::STATE_NORMAL;
    if (!anybody) return Tell(form, EV_BATTLE_EDIT_NO_MAIN_MEMBER);
    if (!atHome && !anybodyFit) return Tell(form, EV_BATTLE_EDIT_ALL_DEAD);
    form.Pop();
}

void RemoveMember(SubForm& form) {
    const Ref<Enemy> member = MemberAt(form, Cursor(form));
    if (!member) return;
    if (form.mode_ == SubForm::BATTLE_EDIT_MODE_SEARCH) return Tell(form, EV_BATTLE_EDIT_MEMBER_NOT_REMOVE);
    // The count covers front and reserve together, so the last member can't be removed wherever it
    // stands.
    if (CountMembers(form) <= 1) return Tell(form, EV_BATTLE_EDIT_LAST_REMOVE);
    member->RemoveForce();
    ReadSlots(form);
    form.formMan_->DrawAllForms();
}

void ProSlotSelect(SubForm& form) {
    form.SetSoftLabel(InBattle(form) || !MemberAt(form, Cursor(form)) ? SOFT_NONE : SOFT_HAZUSU, SOFT_MODORU);
    // One action per pass: a cursor movement uses up the pass, and the other keys are looked at
    // only without one.
    if (MoveCursor(form, Cursor(form))) return;
    if (form.IsDecide()) return ChooseSlot(form);
    if (form.IsBack()) return Leave(form);
    if (AppData::IsPushSoftLabel(SOFT_HAZUSU)) RemoveMember(form);
}

void OpenSlotMenu(SubForm& form) {
    const SlotCursor cursor = Cursor(form);
    // The menu opens beside its slot. Row 1, column 2 gives x = 2 * 67 + 10 = 144 and y = 42 + 92
    // = 134 below the window's offset.
    const Ref<SubForm> menu = MakeRef<SubForm>(SubForm::TYPE_BATTLE_EDIT_CHANGE_MENU, cursor.column * CELL_PITCH_X + 10,
                                               SubForm::WINDOW_OFFSET_Y + cursor.row * CELL_PITCH_Y + 92);
    // Emptiness is tested first, so an empty slot in battle gets the short menu as well.
    menu->mode_ = !MemberAt(form, cursor) ? CHANGE_MENU_EMPTY_SLOT
                  : InBattle(form)        ? CHANGE_MENU_IN_BATTLE
                                          : CHANGE_MENU_ALL;
    form.PushDialog(menu);
}

// The status screen gets a list without gaps, so the position must be searched anew: with slots 5,
// NOBODY, 8 and the cursor on the third, the list is 5, 8 and the position 1. The slot under the
// cursor must be occupied; the menu offers these pages only then.
void OpenStatus(SubForm& form, int page) {
    std::vector<int> members;
    std::ranges::copy_if(form.list1_, std::back_inserter(members), [](int index) { return index != NOBODY; });
    const Array<int> list(members.begin(), members.end());
    const Ref<SubForm> status =
        SubForm::CreateEnemyState(list, AppData::Search(list, form.list1_[Cursor(form).Slot()]), InBattle(form));
    status->scrollValue_ = page;
    form.Push(status);
}

void ProSlotMenu(SubForm& form) {
    form.SetSoftLabel(SOFT_NONE, SOFT_NONE);
    const Ref<SubForm> menu = form.TakeDialog();
    // The first pass in this step finds no dialog and opens the menu; a later one takes the closed
    // menu and acts on it.
    if (!menu) return OpenSlotMenu(form);
    // Set before the answer is examined, so that a cancelled menu and the status pages both lead
    // back to the selection. Only a swap replaces it.
    form.processStep_ = BATTLE_EDIT_MAIN_SELECT;
    if (menu->result_ == CHOSE_STATE) return OpenStatus(form, SubForm::ENEMY_STATE_PAGE_STATE);
    if (menu->result_ == CHOSE_EQUIP) return OpenStatus(form, SubForm::ENEMY_STATE_PAGE_EQUIP);
    if (menu->result_ != CHOSE_SWAP) return;
    // Copied field by field, since SlotCursor consists of references and can't be assigned as a
    // whole.
    Destination(form).row = Cursor(form).row;
    Destination(form).column = Cursor(form).column;
    form.processStep_ = BATTLE_EDIT_CHANGE_MAIN;
}

void ProJoin(SubForm& form) {
    const Ref<SubForm> list = form.TakeDialog();
    if (!list) return;
    form.processStep_ = BATTLE_EDIT_MAIN_SELECT;
    if (list->result_ == SubForm::RESULT_NONE) return;
    // The old member gives up its place before the new one takes it, so two monsters don't share a
    // slot.
    if (const Ref<Enemy> leaving = MemberAt(form, Cursor(form))) leaving->RemoveForce();
    for (const Ref<Enemy>& companion : ThePlayer().enemyBox_) {
        if (companion->boxID_ != list->result_) continue;
        companion->SetForceID(Cursor(form).Slot());
        break;
    }
    ReadSlots(form);
    if (CheckFriends(form)) Tell(form, EV_FIRST_FRIEND_MOVE);
}

// Exchanges two slots, either of which may be empty. From slot 1 to slot 4, the moved monster gets
// ID 4 and the displaced one ID 1. MemberAt reads the snapshot, so the second lookup still finds
// the displaced monster after the first has moved; ReadSlots must therefore come after both.
void Swap(SubForm& form) {
    const SlotCursor from = Cursor(form), to = Destination(form);
    if (const Ref<Enemy> moved = MemberAt(form, from)) moved->SetForceID(to.Slot());
    if (const Ref<Enemy> displaced = MemberAt(form, to)) displaced->SetForceID(from.Slot());
    ReadSlots(form);
    // These write through to the form's cursor, which thus follows the moved monster.
    from.row = to.row;
    from.column = to.column;
    CheckFriends(form);
}

void ProSwap(SubForm& form) {
    form.SetSoftLabel(SOFT_NONE, SOFT_MODORU);
    if (MoveCursor(form, Destination(form))) return;
    if (form.IsDecide()) {
        Swap(form);
    } else if (!form.IsBack()) {
        return;
    }
    form.processStep_ = BATTLE_EDIT_MAIN_SELECT;
    form.formMan_->DrawAllForms();
}

const SubScreen EDITOR({SubForm::TYPE_BATTLE_EDIT}, &SubForm::InitBattleEdit, &SubForm::ProBattleEdit,
                       &SubForm::DrawBattleEdit);
const SubScreen SLOT_MENU({SubForm::TYPE_BATTLE_EDIT_CHANGE_MENU}, &SubForm::InitBattleEditChangeMenu,
                          &SubForm::ProBattleEditChangeMenu, &SubForm::DrawCenterMenu);

}  // namespace

void SubForm::InitBattleEdit() {
    ReadSlots(*this);
    // The form may still hold resources from before; they are released before the reference is
    // replaced.
    if (resEvent_) resEvent_->Dispose();
    resEvent_ = MakeRef<ResourceManager>("img00.inf", "seb00.inf");  // the grassland's strip
    resEvent_->Load(RS_RESOURCE, RSRES_SEARCH_BACK);
    Cursor(*this).row = Cursor(*this).column = 0;
    if (InBattle(*this)) apdat_->frmBattle_->ReflectionParam();
    if (CheckFriends(*this)) Tell(*this, EV_FIRST_FRIEND_MOVE);
}

bool SubForm::ProBattleEdit() {
    // While the first-visit event reports true, the rest of the pass is skipped, counters
    // included.
    if (apdat_->eventList_[EV_FIRST_MENU_SELECT_BATTLE_MEMBAR].ExeEvent()) return true;
    Count(frame_);
    FriendFlash(*this) = std::max(FriendFlash(*this) - 1, 0);
    switch (processStep_) {
        case BATTLE_EDIT_MAIN_SELECT:
            ProSlotSelect(*this);
            break;
        case BATTLE_EDIT_CHANGE_MENU:
            ProSlotMenu(*this);
            break;
        case BATTLE_EDIT_CHANGE_WINDOW:
            ProJoin(*this);
            break;
        case BATTLE_EDIT_CHANGE_MAIN:
            ProSwap(*this);
            break;
    }
    return true;
}

// An empty slot can only be filled or swapped, so it has one entry. Equipment is left out in
// battle.
void SubForm::InitBattleEditChangeMenu() {
    AddMenu(MENU_CHANGE);
    if (mode_ != CHANGE_MENU_EMPTY_SLOT) AddMenu(MENU_STATE);
    if (mode_ == CHANGE_MENU_ALL) AddMenu(MENU_CHANGE_EQUIP);
}

bool SubForm::ProBattleEditChangeMenu() {
    // Left and right close the menu without writing result_.
    if (canvas_->CheckKeyPulse(Canvas::KEY_LEFT) || canvas_->CheckKeyPulse(Canvas::KEY_RIGHT)) {
        return AppData::RemoveAllMenuForms();
    }
    const std::optional<int> entry = FrameMenu();
    if (!entry) return true;
    // Maps the entries to results by distance: MENU_CHANGE gives CHOSE_SWAP, the next entry one
    // more, and so on. This needs the MENU_ constants in the same unbroken order as the CHOSE_
    // ones.
    result_ = *entry >= MENU_CHANGE && *entry <= MENU_CHANGE_EQUIP ? CHOSE_SWAP + *entry - MENU_CHANGE : CHOSE_OTHER;
    return AppData::RemoveAllMenuForms();
}

}  // namespace sorel::game
