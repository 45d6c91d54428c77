// The small menus that answer their opener: on a save slot, on a consumable and on a piece of equipment.
#include "game/ids/Events.h"
#include "game/state/AppData.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Equip.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

// The name fills <0> in the text and may be left out for texts without it. Pushing the dialog
// doesn't touch the menu's result_.
void Refuse(SubForm& menu, const std::string& text, const std::string& name = {}) {
    menu.Push(SubForm::MakeDialog(Language::LT(text, name)));
}

// A refusal leaves result_ alone; only an item that can be made reports USE_MENU_CREATE to the
// opener.
void ChooseCreate(SubForm& menu, const Consumables& item) {
    switch (item.IsCreate()) {
        case Consumables::CREATE_NO_RECIPE:
            return Refuse(menu, "<0>は作成できません", item.name_);
        case Consumables::CREATE_FULL:
            return Refuse(menu, "<0>を\nこれ以上作成できません", item.name_);
        default:
            menu.result_ = SubForm::USE_MENU_CREATE;
    }
}

// An item for battle only gets an event that tells so, and result_ stays as ProUseItemMenu set it.
// The stock is checked first, so an item the player lacks is refused whatever its limit.
void ChooseUse(SubForm& menu, const Consumables& item) {
    if (item.num_ < 1) return Refuse(menu, "<0>を\nもっていません", item.name_);
    const bool usable = item.limit_ != Consumables::USE_LIMIT_BATTLE;
    menu.apdat_->eventList_[usable ? EV_USE_ITEM : EV_NOT_USE_ITEM].ExeEvent(item.name_);
    if (usable) menu.result_ = SubForm::USE_MENU_USED;
}

const SubScreen SLOT({SubForm::TYPE_SAVE_MENU}, &SubForm::InitSaveMenu, &SubForm::ProSaveMenu,
                     &SubForm::DrawCenterMenu);
const SubScreen CONSUMABLE({SubForm::TYPE_ITEM_LIST_USE_ITEM}, &SubForm::InitUseItemMenu, &SubForm::ProUseItemMenu,
                           &SubForm::DrawCenterMenu);
const SubScreen EQUIPMENT({SubForm::TYPE_ITEM_LIST_EQUIP_MENU}, &SubForm::InitEquipMenu, &SubForm::ProEquipMenu,
                          &SubForm::DrawCenterMenu);

}  // namespace

void SubForm::InitSaveMenu() {
    for (const int id : {MENU_CONTINUE, MENU_NEWGAME, MENU_DELETE}) AddMenu(id);
}

// The answer to an earlier question is taken before the menu runs. result_ was set when the
// question was asked, so after a yes a plain Pop() closes with it. After another answer the menu
// goes on, and the next choice overwrites result_.
bool SubForm::ProSaveMenu() {
    if (const Ref<SubForm> question = TakeDialog(); question && question->result_ == RESULT_YES) return Pop();
    const std::optional<int> id = FrameMenu();
    if (!id) return true;
    // Continuing destroys nothing, so it closes without a question.
    if (id == MENU_CONTINUE) return Pop(SAVE_MENU_CONTINUE);
    const bool anew = id == MENU_NEWGAME;
    result_ = anew ? SAVE_MENU_NEWGAME : SAVE_MENU_DELETE;
    return Push(anew ? "今のセーブデータに\n上書きされます" : "今のセーブデータは\n消えてしまいます", BUTTONSTR_HAI_IIE,
                RESULT_NO);
}

void SubForm::InitUseItemMenu() {
    for (const int id : {MENU_USE, MENU_CREATE}) AddMenu(id);
}

bool SubForm::ProUseItemMenu() {
    const std::optional<int> id = FrameMenu();
    if (!id) return true;
    // Cleared first, because a refused choice doesn't write it and the opener would otherwise read
    // an old answer. The menus are then removed whether or not the choice was refused.
    result_ = RESULT_NONE;
    (id == MENU_CREATE ? ChooseCreate : ChooseUse)(*this, *consItem_);
    return AppData::RemoveAllMenuForms();
}

void SubForm::InitEquipMenu() {
    for (const int id : {MENU_GOUSEI, MENU_EQUIP}) AddMenu(id);
    // The cursor starts on equipping when the piece can't be composed. The entries must have been
    // added before, as IndexOf searches them.
    if (!equipItem_->CheckComp()) select_ = menus_.IndexOf(MENU_EQUIP);
}

bool SubForm::ProEquipMenu() {
    const std::optional<int> id = FrameMenu();
    if (!id) return true;
    // Owning none rules out both entries, so it is tested before the recipe. Unlike the
    // consumable's menu, this one removes the menus only after an accepted choice.
    if (equipItem_->num_ < 1) {
        Refuse(*this, "<0>を持っていません", equipItem_->name_);
    } else if (id == MENU_GOUSEI && !equipItem_->CheckComp()) {
        Refuse(*this, "この装備は合成できません");
    } else {
        result_ = id == MENU_EQUIP ? EQUIP_MENU_EQUIP : EQUIP_MENU_COMPOSE;
        AppData::RemoveAllMenuForms();
    }
    return true;
}

}  // namespace sorel::game
