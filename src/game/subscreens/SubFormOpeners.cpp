// Each opener makes a sub-screen with what that screen needs to know. The caller pushes it.
#include "game/island/player/Player.h"
#include "game/screens/shell/FormManager.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

namespace {

// The base of the openers here that set a type. Fields not set afterwards keep what SubForm's
// constructor gave them.
Ref<SubForm> Make(int type, int mode = 0) {
    const Ref<SubForm> form = MakeRef<SubForm>(type);
    form->mode_ = mode;
    return form;
}

// Sets the one field named by the member pointer and leaves mode_ at 0. Field and Value are
// deduced separately, so the value only has to be assignable to the field.
template <class Field, class Value>
Ref<SubForm> MakeAbout(int type, Field SubForm::*field, const Value& value) {
    const Ref<SubForm> form = Make(type);
    (*form).*field = value;
    return form;
}

// The meaning of value1_ depends on the mode: a character index for a rescue, a model ID for a
// found chip, an amount for money. Whoever reads it must look at mode_ first.
Ref<SubForm> MakeGameEvent(int eventID, int mode, int value1, const std::string& rep = {}) {
    const Ref<SubForm> form = Make(SubForm::TYPE_GAME_EVENT, mode);
    form->eventID_ = eventID;
    form->value1_ = value1;
    form->text_ = rep;
    return form;
}

// Looks through all forms the manager holds, not just the top one, since a view change may lie
// beneath another form. Of can give null, so the form is tested before its type is read.
bool IsViewChanging() {
    const FormManager& forms = FormManager::GetInstance();
    for (int i = 0; i < forms.GetFormsNum(); i++) {
        const Ref<SubForm> form = SubForm::Of(forms.GetForm(i));
        if (form && form->type_ == SubForm::TYPE_VIEW_CHANGE) return true;
    }
    return false;
}

}  // namespace

// --- Building and research ---

Ref<SubForm> SubForm::CreateResearchEnd(Ptr<Research> research) {
    return MakeAbout(TYPE_RESEARCH_END, &SubForm::research_, research);
}

Ref<SubForm> SubForm::CreateChipInfo(const Ref<MapChip>& chip) {
    return MakeAbout(TYPE_CHIP_INFO, &SubForm::chip_, chip);
}

Ref<SubForm> SubForm::CreateVehicleSelect(const std::string& text, const Vector<Ptr<Survival>>& items) {
    // Empty slots are dropped, so positions in vehicleCommand_ can differ from those in items: of
    // A, null, B, the entry B moves from 2 to 1.
    Vector<Ptr<Survival>> owned;
    for (const Ptr<Survival>& item : items) {
        if (item) owned.Add(item);
    }
    const Ref<SubForm> form = MakeAbout(TYPE_VEHICLE_SELECT, &SubForm::text_, text);
    form->vehicleCommand_ = owned.ToArray();
    return form;
}

// Only builds the message that the named point is short. Nothing is compared here, so the caller
// decides beforehand whether it applies.
Ref<SubForm> SubForm::CreatePointCheckDialog(int point) {
    return MakeDialog(Language::LT("<0>が足りません", Player::GetPointName(point)));
}

// --- Voyages and islands ---

Ref<SubForm> SubForm::CreateOpenRoad(int openType, int clientIndex, int islandID) {
    // The kind of opening travels as the mode, and the two indices in the general value fields.
    const Ref<SubForm> form = Make(TYPE_OPEN_ROAD, openType);
    form->value1_ = clientIndex;
    form->value2_ = islandID;
    return form;
}

Ref<SubForm> SubForm::CreateIslnadInfo(const Ref<WorldChip>& wChip) {
    return MakeAbout(TYPE_ISLAND_INFO, &SubForm::wChip_, wChip);
}

Ref<SubForm> SubForm::CreateArriveIsland(Ptr<Island> island, bool bySea) {
    const Ref<SubForm> form = MakeAbout(TYPE_ARRIVE_ISLAND, &SubForm::island_, island);
    // The flag is stored inverted: 0 means by sea, 1 means otherwise.
    form->value4_ = bySea ? 0 : 1;
    return form;
}

Ref<SubForm> SubForm::CreateReturnHome(bool checkDialog) {
    // With a view change already among the forms, a second one is not made. The caller still gets
    // a form to push, a wait of 0, and needs no null check for this case.
    if (IsViewChanging()) return MakeWait(0);
    const Ref<SubForm> form = Make(TYPE_VIEW_CHANGE, VIEW_CHANGE_RETURN_HOME);
    // Picks the step the view change starts from: the return check when a dialog is wanted,
    // otherwise straight to the fade-in.
    form->processStep_ = checkDialog ? VIEW_CHANGE_STEP_CHECK_RETURN : VIEW_CHANGE_STEP_FADE_IN;
    return form;
}

Ref<SubForm> SubForm::CreateArriveSearchIsland() { return Make(TYPE_VIEW_CHANGE, VIEW_CHANGE_SEARCH_ISLAND); }

Ref<SubForm> SubForm::CreateMoveCamera(int posX, int posY) {
    const Ref<SubForm> form = Make(TYPE_VIEW_CHANGE, VIEW_CHANGE_MOVE_CAMERA);
    // The selection fields carry the camera's target here, not a cursor position.
    form->selectX_ = posX;
    form->selectY_ = posY;
    return form;
}

// Takes the target from the shorter overload, then starts at the camera step with the fade counter
// already at FADE_FRAMES. The wait goes into value1_, which the shorter overload leaves alone.
Ref<SubForm> SubForm::CreateMoveCamera(int posX, int posY, int wait) {
    const Ref<SubForm> form = CreateMoveCamera(posX, posY);
    form->value1_ = wait;
    form->processStep_ = VIEW_CHANGE_STEP_MOVE_CAMERA;
    form->fadeFrame_ = FADE_FRAMES;
    return form;
}

Ref<SubForm> SubForm::CreateFindIsland(const Ref<WorldChip>& wChip) {
    return MakeAbout(TYPE_FIND_ISLAND, &SubForm::wChip_, wChip);
}

Ref<SubForm> SubForm::CreateIslnadAllClear(Ptr<Island> island) {
    return MakeAbout(TYPE_ISLAND_ALL_CLEAR, &SubForm::island_, island);
}

// --- Companions ---

Ref<SubForm> SubForm::CreateBattleEdit(int mode) { return Make(TYPE_BATTLE_EDIT, mode); }

Ref<SubForm> SubForm::CreateEnemyState(const Array<int>& list, int focus, bool callBattle) {
    const Ref<SubForm> form = Make(TYPE_ENEMY_STATE, callBattle ? ENEMY_STATE_MODE_BATTLE : ENEMY_STATE_MODE_NORMAL);
    form->list1_ = list;
    // A focus outside the list falls back to the first entry: with 3 entries, both -1 and 3 become
    // 0. An empty list gives 0 as well, so focus_ alone doesn't show that an entry exists.
    form->focus_ = focus >= 0 && focus < list.Length() ? focus : 0;
    return form;
}

Ref<SubForm> SubForm::CreateEnemyGoodBay(int mode) { return Make(TYPE_ENEMY_GOOD_BAY, mode); }

Ref<SubForm> SubForm::CreateMasterList(int mode) { return Make(TYPE_MASTER_LIST, mode); }

Ref<SubForm> SubForm::CreateBattleWin(const Ref<BattleCommand>& command) {
    return MakeAbout(TYPE_BATTLE_WIN, &SubForm::command_, command);
}

// --- Exploration ---

Ref<SubForm> SubForm::CreateDepartureEvent(const std::string& text) {
    return MakeAbout(TYPE_DEPARTURE_EVENT, &SubForm::text_, text);
}

Ref<SubForm> SubForm::CreateSearchEnd(const Ref<SearchCourse>& run) {
    return MakeAbout(TYPE_SEARCH_END, &SubForm::endCourse_, run);
}

Ref<SubForm> SubForm::CreateBreakArea(Ptr<Area> area) { return MakeAbout(TYPE_BREAK_AREA, &SubForm::breakArea_, area); }

// Shares breakArea_ with CreateBreakArea, so only the type tells a found area from a broken one.
Ref<SubForm> SubForm::CreateFindArea(Ptr<Area> area) { return MakeAbout(TYPE_FIND_AREA, &SubForm::breakArea_, area); }

Ref<SubForm> SubForm::CreateRescueEvent(int eventID, int charIndex) {
    return MakeGameEvent(eventID, GAME_EVENT_MODE_RESUCUE, charIndex);
}

// Here the caller chooses the mode, unlike the other game event openers, which fix it. value1_ is
// 0, and what varies is the text in rep.
Ref<SubForm> SubForm::CreateOpenRoadEvent(int eventID, int mode, const std::string& rep) {
    return MakeGameEvent(eventID, mode, 0, rep);
}

Ref<SubForm> SubForm::CreateFindGuest(int eventID, int charID) {
    return MakeGameEvent(eventID, GAME_EVENT_MODE_FIND_GUEST, charID);
}

Ref<SubForm> SubForm::CreateFindChip(int eventID, int modelID) {
    return MakeGameEvent(eventID, GAME_EVENT_MODE_FIND_CHIP, modelID);
}

Ref<SubForm> SubForm::CreateGetEvent(int eventID, int scrID, int index, int getNum) {
    // Three numbers are needed: scrID goes through the helper into value1_, the index and the
    // amount are added after it.
    const Ref<SubForm> form = MakeGameEvent(eventID, GAME_EVENT_MODE_GET_EVENT, scrID);
    form->value2_ = index;
    form->value3_ = getNum;
    return form;
}

Ref<SubForm> SubForm::CreateMoneyGetEvent(int eventID, int money) {
    return MakeGameEvent(eventID, GAME_EVENT_MODE_GET_MONEY, money);
}

Ref<SubForm> SubForm::CreateVehicleLvup(int eventID, int modelID, const std::string& rep) {
    return MakeGameEvent(eventID, GAME_EVENT_MODE_VEHICLE_LVUP, modelID, rep);
}

// --- Shops and records ---

Ref<SubForm> SubForm::CreateSmithEquip(Ptr<Equip> equip) {
    return MakeAbout(TYPE_SMITH_EQUIP, &SubForm::compEquip_, equip);
}

Ref<SubForm> SubForm::CreateGoldGetDialog(int value, int mode, bool add) {
    const Ref<SubForm> form = Make(TYPE_GOLD_GET_DIALOG, mode);
    form->value1_ = value;
    // Inverted like the sea flag in CreateArriveIsland: adding is 0, the other case is 1.
    form->value2_ = add ? 0 : 1;
    return form;
}

// Despite its name, the argument goes into rankMode_; mode_ stays 0.
Ref<SubForm> SubForm::CreateNetRanking(bool mode) { return MakeAbout(TYPE_TOTAL_RANK, &SubForm::rankMode_, mode); }

}  // namespace sorel::game
