// Building, demolishing and moving on the home island. Time stands still meanwhile.
#include "game/ids/Events.h"
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Survival.h"
#include "game/state/events/FixEvent.h"

namespace sorel::game {

namespace {

// This count is also a lock: Destruct refuses to work while it is above zero, and KeyPlace sets it
// to zero once the cursor is on another plot.
constexpr int BUILD_EFFECT_WAIT = 40;
constexpr int GAIN_INTERVAL = 50;  // frames between the bubbles of one building

// What is said before a building of that type is pulled down.
constexpr std::pair<int, int> FAREWELLS[] = {
    {ChipModel::TYPE_RESEARCH, EV_BREAK_RESEARCH_HOUSE},
    {ChipModel::TYPE_ITEM_SHOP, EV_DESTRUCT_ITEM_SHOP},
    {ChipModel::TYPE_GACHA_SHOP, EV_DESTRUCT_GACHA_SHOP},
    {ChipModel::TYPE_GOLD_SHOP, EV_DESTRUCT_GOLD_SHOP},
};

// Taking the key also restarts the wait after which the cursor hides, so it shows again even if
// the plot then refuses.
bool IsSelected(GameForm& form) {
    if (!form.canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return false;
    form.cursorHideWait_ = GameForm::CURSOR_HIDE_WAIT;
    return true;
}

// Spending is a negative amount. Nothing here stops the wood from going below zero, so callers
// compare it with the cost first.
void AddWood(AppData& apdat, int amount) {
    apdat.player_->AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::WOOD, amount);
}

// Says so when there is too little.
bool CheckWood(AppData& apdat, int cost) {
    if (apdat.player_->GetResearchPoint(Player::WOOD) >= cost) return true;
    apdat.AddPopup(Language::LT("<0>が足りません", Player::GetPointName(Player::WOOD)));
    return false;
}

// The plot is remembered with the count, so that KeyPlace can tell whether the cursor still stands
// on it.
void StartBuildEffect(GameForm& form, const MapChip& chip) {
    form.buildEffectX_ = chip.GetAX();
    form.buildEffectY_ = chip.GetAY();
    form.buildEffectWait_ = BUILD_EFFECT_WAIT;
}

// Residents look among homes and monsters among enemy houses, each taking the one nearest to where
// they stand. Whoever finds none stays homeless and is tried again after the next building or
// move.
void HouseTheHomeless(AppData& apdat) {
    for (const auto& [list, type] : {std::pair<int, int>{HUMAN_RESIDENT, ChipModel::TYPE_HOME},
                                     std::pair<int, int>{HUMAN_ENEMY, ChipModel::TYPE_ENEMY_HOUSE}}) {
        const Map::Chips houses = apdat.player_->GetHomeMap()->GetHouseChip(type);
        for (const Ref<Human>& human : apdat.humans_[list]) {
            if (human->GetHouseChip()) continue;
            const auto [x, y] = human->GetPosition();
            if (const Ref<MapChip> house = Map::GetNearHouse(houses, x, y)) human->MoveInto(*house);
        }
    }
}

// Bubbles of the last time are cleared first. Just the parameters that changed take a turn:
// changes of 0, 2, 0 and -1 give two bubbles, after 0 and 50 frames.
void ShowGains(AppData& apdat) {
    apdat.RemoveSetChipEffect();
    const Vector<Map::ParamChange> changes = apdat.player_->GetHomeMap()->ColParam(true);
    for (int i = changes.Size() - 1; i >= 0; i--) {
        const auto [x, y] = changes[i].chip->GetCenter();
        int shown = 0;
        for (int param = 0; param < ChipModel::PARAM_END; param++) {
            const int change = changes[i].change[param];
            if (change != 0) apdat.AddSetChipEffect(param, change, x, y, GAIN_INTERVAL * shown++);
        }
    }
}

// The master is found by the cell of his dojo, so dojo must be the plot he is still registered at.
// Salvage passes -1, -1 when the dojo goes for good.
void MoveMaster(Player& player, const MapChip& dojo, int x, int y) {
    if (const Ref<Player::Master> master = player.GetMaster(dojo.GetAX(), dojo.GetAY())) {
        (*master)[Player::MASTER_HOME_X] = x;
        (*master)[Player::MASTER_HOME_Y] = y;
    }
}

void PullDown(AppData& apdat, MapChip& chip, int leftOver) {
    chip.Destruct(*apdat.player_->GetHomeMap(), leftOver, false);
    apdat.AddEffect(EFF_TYPE_DESTRUCT, chip.GetDrawX() + Map::STEP_X, chip.GetDrawY() + 14);
}

void Build(GameForm& form, MapChip& chip) {
    AppData& apdat = *form.apdat_;
    ChipModel& model = apdat.chipModel_[form.buildNo_];
    // Here 1 means that the model comes from a counted stock: building needs one in num_ and uses
    // it up, and Salvage puts one back.
    const bool fromStock = model.noNumLimit_ == 1;
    StartBuildEffect(form, chip);
    // Nothing has been paid or built yet, so leaving here changes no stock. CheckWood also picks
    // the message: with 30 wood for a cost of 50 it complains of the wood itself, and the missing
    // stock is mentioned only when the wood suffices.
    if (apdat.player_->GetResearchPoint(Player::WOOD) < model.buildCost_ || (fromStock && model.num_ < 1)) {
        apdat.RemoveAllPopup();
        if (CheckWood(apdat, model.buildCost_)) apdat.AddPopup(Language::LT("<0>を持っていません", model.name_));
        return;
    }
    apdat.PlaySe(RESSND_SE_SECCHI);
    chip.Build(form.buildNo_);
    apdat.player_->UpdataMapInfo();
    AddWood(apdat, -model.buildCost_);
    if (fromStock) model.Add(-1);
    HouseTheHomeless(apdat);
}

// Settles what hangs on the building: events, the dojo's master, stock and refund. It reads
// chip.building_, so it has to run before PullDown.
void Salvage(GameForm& form, const MapChip& chip) {
    AppData& apdat = *form.apdat_;
    const Building& building = *chip.building_;
    if (building.IsRebuild()) apdat.eventList_[EV_FIRST_DESTRUCT_CHIP].ExeEvent();
    for (const auto& [type, event] : FAREWELLS) {
        if (building.GetModel().CheckType(type)) apdat.eventList_[event].ExeEvent();
    }
    if (building.GetModel().CheckType(ChipModel::TYPE_DOJO)) MoveMaster(*apdat.player_, chip, -1, -1);
    // Stock and refund go by this model, while the types above are asked of the building's present
    // one.
    ChipModel& original = building.GetDestructModel();
    if (original.noNumLimit_ == 1) original.Add(1);
    form.RefundWood(chip, original);
}

void Destruct(GameForm& form, MapChip& chip) {
    AppData& apdat = *form.apdat_;
    // A plot counts as chosen once the cursor has moved since DestructMode, so a select key
    // pressed too early pulls nothing down.
    if (form.buildEffectWait_ > 0 || !form.isPlotChosen_) return;
    // Roads take two selects, one for each end. The start is asked for first, so the second select
    // finishes the road whatever plot it falls on.
    if (form.HasRoadStart()) return form.DestructRoad();
    if (chip.GetModel().CheckType(ChipModel::TYPE_ROAD)) return form.SetRoadStart(&chip);
    if (chip.building_) Salvage(form, chip);
    PullDown(apdat, chip, form.buildNo_);
    apdat.PlaySe(RESSND_SE_DESTRUCT);
    ShowGains(apdat);
    apdat.player_->GetHomeMap()->RebuildCheck(chip);
    apdat.player_->UpdataMapInfo();
    StartBuildEffect(form, chip);
}

// True when it took the select key.
bool KeyPlace(GameForm& form, Ptr<MapChip> chip) {
    const bool valid = chip && chip->CheckBuild(form.apdat_->chipModel_.Find(form.buildNo_));
    // Leaving the plot ends its effect at once, which also frees Destruct for the next plot.
    if (!valid || chip->GetAX() != form.buildEffectX_ || chip->GetAY() != form.buildEffectY_) form.buildEffectWait_ = 0;
    // The key is read before validity counts, so the cursor reappears on a bad plot too. False
    // lets KeyBuilding go on to the back key.
    if (!IsSelected(form) || !valid) return false;
    if (form.state_ == GameForm::STATE_BUILD) {
        Build(form, *chip);
    } else {
        Destruct(form, *chip);
    }
    return true;
}

bool KeyRoad(GameForm& form, Ptr<MapChip> chip) {
    AppData& apdat = *form.apdat_;
    // If the event for the first road runs, it takes this frame and no key is looked at.
    if (apdat.eventList_[EV_FIRST_BUILD_ROAD].ExeEvent()) return true;
    if (!IsSelected(form)) {
        if (AppData::IsPushSoftLabel(SOFT_CANCEL)) form.SetRoadStart(nullptr);
        return false;
    }
    if (!form.HasRoadStart()) {
        // The first select sets the start, the second pays and builds. When the wood is short the
        // start stays, so the player may choose a nearer end.
        form.SetRoadStart(chip);
    } else if (const int price = form.GetBuildRoadPrice(); CheckWood(apdat, price)) {
        AddWood(apdat, -price);
        form.BuildRoad();
    }
    return true;
}

bool IsStore(const ChipModel& model) {
    constexpr int STORES[] = {ChipModel::TYPE_FOOD, ChipModel::TYPE_FOOD_2, ChipModel::TYPE_MATERIAL,
                              ChipModel::TYPE_MATERIAL_2};
    return std::ranges::any_of(STORES, [&](int type) { return model.CheckOriginalType(type); });
}

// What a building remembers goes with it, and so does who lives there.
void Inherit(MapChip& chip, const Building& old) {
    // A plot without a building has nothing to hand things to; the old dweller is then not moved
    // here.
    if (!chip.building_) return;
    chip.building_->buildHistory_ = old.buildHistory_;
    chip.building_->shopHarvest_ = old.shopHarvest_;
    if (const Ref<Human> dweller = old.GetHouseHuman()) dweller->MoveInto(chip);
}

// Swaps two buildings, or moves one onto a beach and leaves destructID_ behind. KeyReplace has
// checked the wood, the target and that both plots were picked with a building on them.
void Move(GameForm& form, MapChip& from, MapChip& to) {
    AppData& apdat = *form.apdat_;
    Player& player = *apdat.player_;
    // These references keep both old buildings alive while new ones take their places, since
    // Inherit and the loop below still read them.
    const Ref<Building> moved = from.building_, displaced = to.building_;
    // Read before to.Build changes the plot, because it decides what the old plot becomes.
    const ChipModel& ground = to.GetModel();
    to.Build(form.replaceModel_);
    if (to.GetModel().CheckType(ChipModel::TYPE_DOJO)) MoveMaster(player, from, to.GetAX(), to.GetAY());
    if (ground.CheckType(ChipModel::TYPE_BEACH)) {
        PullDown(apdat, from, form.destructID_);
        StartBuildEffect(form, to);
    } else {
        from.Build(ground.id_);
    }
    Inherit(from, *displaced);
    Inherit(to, *moved);
    for (MapChip* chip : {&to, &from}) player.GetHomeMap()->RebuildCheck(*chip);
    // They have to be put up again. But a finished store stands at once, or what is in it would be lost.
    for (const auto& [chip, old] : {std::pair{&to, moved}, {&from, displaced}}) {
        // For example, a finished food store keeps its old build_, while a finished home gets YES
        // and goes through construction again.
        if (chip->building_) chip->building_->build_ = IsStore(chip->GetModel()) ? old->build_ : YES;
    }
    HouseTheHomeless(apdat);
    ShowGains(apdat);
    player.UpdataMapInfo();
    AddWood(apdat, -ChipModel::REPLACE_COST);
    // With -1 back in place, the next select picks up a new building instead of setting one down.
    form.replaceX_ = form.replaceY_ = form.replaceModel_ = -1;
}

// The first select picks a building up, the second sets it down. Wood is checked both times, as it
// may have been spent in between.
bool KeyReplace(GameForm& form, Ptr<MapChip> chip) {
    if (!IsSelected(form) || !chip || !chip->building_ || !chip->IsSelectChip()) return false;
    AppData& apdat = *form.apdat_;
    if (!CheckWood(apdat, ChipModel::REPLACE_COST)) return true;
    if (form.replaceModel_ == -1) {
        // True although nothing was picked: the key is used up, so the back key isn't looked at in
        // this frame.
        if (!chip->GetModel().CheckBuildInfo(ChipModel::BUILD_INFO_REMOVE)) return true;
        form.replaceX_ = chip->GetAX();
        form.replaceY_ = chip->GetAY();
        form.replaceModel_ = chip->GetModelID();
        return true;
    }
    MapChip& source = *apdat.player_->GetHomeMap()->GetAryMapChip(form.replaceX_, form.replaceY_);
    // Choosing the same plot again or one that doesn't fit does nothing, and the building stays
    // picked up.
    if (chip != &source && chip->CheckBuild(apdat.chipModel_.Find(form.replaceModel_))) Move(form, source, *chip);
    return true;
}

}  // namespace

// The state chosen here decides which handler KeyBuilding calls: roads need two ends, other models
// a single plot.
bool GameForm::BuildMode(int no) {
    ChipModel& model = apdat_->chipModel_[no];
    SetRoadStart(nullptr);
    buildNo_ = no;
    constructBlinkWait_ = 0;
    model.new_ = NO;
    ChangeState(model.CheckType(ChipModel::TYPE_ROAD) ? STATE_BUILD_ROAD : STATE_BUILD);
    return true;
}

bool GameForm::DestructMode(int destructNo) {
    SetRoadStart(nullptr);
    buildNo_ = destructNo;
    isPlotChosen_ = false;  // the cursor may still stand where something was built a moment ago
    ChangeState(STATE_DESTRUCT);
    return true;
}

// A replaceModel_ of -1 means that no building is picked up yet. The parameter is what remains on
// the old plot after a move to a beach.
void GameForm::ReplaceMode(int des) {
    SetRoadStart(nullptr);
    replaceX_ = replaceY_ = replaceModel_ = -1;
    destructID_ = des;
    ChangeState(STATE_REPLACE);
}

// The cursor moves first, so the handler gets the plot it stands on now. A handler that returns
// true has used the frame, and the back key waits.
void GameForm::KeyBuilding() {
    if (MoveCursor()) isPlotChosen_ = true;
    const Ref<MapChip> chip = GetCursorChip();
    const auto key = state_ == STATE_BUILD_ROAD ? KeyRoad : state_ == STATE_REPLACE ? KeyReplace : KeyPlace;
    if (key(*this, chip) || !AppData::IsPushSoftLabel(SOFT_MODORU)) return;
    ResetOffscreen();
    ChangeState(STATE_MAIN);
}

// Half the cost, rounded down: 25 gives 12, and a cost of 1 gives nothing. It is paid only with
// the recycling skill.
void GameForm::RefundWood(const MapChip& chip, const ChipModel& model) {
    const int refund = model.buildCost_ / 2;
    if (refund < 1 || !apdat_->player_->GetSurvival(Survival::TYPE_RECYCLE)) return;
    AddWood(*apdat_, refund);
    apdat_->AddEffectAddPoint(Player::WOOD, refund, chip.GetDrawX() + 19, chip.GetDrawY() + 27);
}

}  // namespace sorel::game
