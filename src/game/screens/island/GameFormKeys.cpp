// The keys of the island, the sea chart and the choice between them. A tap arrives here as the select key.
#include "game/ids/SoftKeys.h"
#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/KeyRest.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Island.h"
#include "game/subscreens/SubForm.h"
#include "host/threads/Clock.h"

namespace sorel::game {

namespace {

using XY = GameForm::XY;

// The lists are kept by type, and a person counts as gone when none of them holds him. The focus
// has its own reference, so the object outlives its removal from the lists and has to be looked
// for.
bool HasLeft(const AppData& apdat, const Ref<Human>& human) {
    return std::ranges::none_of(apdat.humans_, [&](const Vector<Ref<Human>>& list) { return list.Contains(human); });
}

// The camera goes half of the way in each frame, and the last few pixels at once.
void Pursue(GameForm& form, XY from) {
    // Within this distance the rest is covered at once, because halving whole numbers would stop a
    // pixel short: 1 / 2 is 0. From 40 pixels away the steps are 20, 10, 5 and then the last 5.
    constexpr int CLOSE = 8;
    const Human& human = *form.focus_;
    const int dx = ToInt(human.x_) - from[0];
    // Aims at the figure as it is drawn, raised by its height above the ground, which is kept in
    // units of HEIGHT_UNIT.
    const int dy = ToInt(human.y_) - human.drawH_ / Human::HEIGHT_UNIT - from[1];
    const int share = dx * dx + dy * dy <= CLOSE * CLOSE ? 1 : 2;
    form.SetCursor(from[0] + dx / share, from[1] + dy / share);
}

void KeepFocus(GameForm& form, XY point, bool moved) {
    // Moving the cursor gives up the person, and so does a person who can't be followed any more,
    // even if the cursor rests.
    if (form.focus_ && (moved || !form.focus_->CanBeFollowed())) form.focus_ = nullptr;
    if (moved) form.cameraMode_ = GameForm::CAMERA_MODE_NORMAL;
    // Until both are cleared nobody new is chosen, and the camera isn't pulled towards anyone.
    if (form.drugPos_ || form.drugEndPos_) return;
    if (form.focus_ && HasLeft(*form.apdat_, form.focus_)) form.focus_ = nullptr;
    if (!form.focus_ && moved) form.focus_ = form.GetCursorHuman(point);  // who only passes by isn't meant
    // Pursue uses focus_ without a test, so the pursuit has to end here together with the focus.
    if (!form.focus_) form.cameraMode_ = GameForm::CAMERA_MODE_NORMAL;
    if (form.cameraMode_ == GameForm::CAMERA_MODE_PURSUIT) Pursue(form, point);
}

// Hands over the whole box and the place to open it at. For the second of three monsters that is
// the list 0, 1, 2 and the place 1; a monster that isn't in the box opens it at 0.
Ref<SubForm> CreateCompanionState(const Player& player, const Human& monster) {
    Array<int> places(player.enemyBox_.Size());
    int shown = 0;
    for (int i = 0; i < places.Length(); i++) {
        places[i] = i;
        if (player.enemyBox_[i] == monster.enemyModel_) shown = i;
    }
    return SubForm::CreateEnemyState(places, shown, false);
}

void SelectHuman(GameForm& form, const Human& human) {
    const Player& player = *form.apdat_->player_;
    // Comes before the pursuit, so the question about returning home needs a single press. For
    // others the first press follows and the next one opens the window.
    if (player.human_ == &human && player.IsCharSearchMap() && player.state_ == Player::STATE_NORMAL) {
        form.Push(SubForm::CreateReturnHome(true));
    } else if (form.cameraMode_ == GameForm::CAMERA_MODE_NORMAL) {
        form.StartPursuit();
    } else if (human.type_ == Human::TYPE_ENEMY) {
        // Neither this nor the next case fits a guest or a resident without a house, so nothing
        // opens for them.
        form.Push(CreateCompanionState(player, human));
    } else if (human.type_ == Human::TYPE_RESIDENT && human.GetHouseChip()) {
        form.Push(SubForm::CreateChipInfo(human.GetHouseChip()));
    }
}

bool PushAbout(GameForm& form, int type, const Ref<MapChip>& chip) {
    // The cell is set before the push, so that the window has it from the moment it is on the
    // stack.
    const Ref<SubForm> screen = MakeRef<SubForm>(type);
    screen->chip_ = chip;
    return form.Push(screen);
}

void SelectCell(GameForm& form, const Ref<MapChip>& chip) {
    const Player& player = *form.apdat_->player_;
    const Map& map = *player.GetCurrentMap();
    if (const Ref<MapChip> parent = map.GetParentChip(chip); parent && parent->GetArea()) {
        // Nobody is away while no island counts as being explored.
        const Ptr<Island> explored = form.apdat_->islandList_.Find(player.searchIslandIndex_);
        // With island 3 being explored, the areas of map 3 can be chosen, while those of map 2
        // lead to the message.
        if (!explored || map.id_ == player.searchIslandIndex_) {
            PushAbout(form, SubForm::TYPE_AREA_SELECT, parent);
        } else {
            form.Push(SubForm::MakeDialog(Language::LT("<0>を\n探検中です", explored->GetName())));
        }
    } else if (chip->IsSelectChip() && player.IsCurrentMapIsHome() && chip->building_) {
        const bool dojo = chip->GetModel().CheckType(ChipModel::TYPE_DOJO);
        PushAbout(form, dojo ? SubForm::TYPE_MASTER_HOUSE : SubForm::TYPE_CHIP_INFO, chip);
    }
}

// The select key acts on what is pointed at. While nothing is, it shows the cursor.
bool IsDecided(GameForm& form) {
    if (!form.canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return false;
    // A followed person is the target even while the cursor is hidden.
    if (form.IsPointing() || form.cameraMode_ == GameForm::CAMERA_MODE_PURSUIT) return true;
    form.cursorHideWait_ = 4 * GameForm::CURSOR_HIDE_WAIT;  // or whoever reads first would only ever show it
    return false;
}

void KeyMain(GameForm& form) {
    // The order matters: the movement decides about the focus, and the select key then acts on the
    // focus of this same frame.
    const bool moved = form.MoveCursor();
    KeepFocus(form, form.GetDrugPos(), moved);
    // The cursor that a click has put aside returns, or a saved game would open on that plot.
    if (!form.IsPointing() && std::exchange(form.touchCursorRevision_, false)) form.CenterCursor();
    if (!IsDecided(form)) return;
    // A person hides the cell on which he stands.
    if (form.focus_) {
        SelectHuman(form, *form.focus_);
    } else if (const Ref<MapChip> chip = form.GetCursorChip()) {
        SelectCell(form, chip);
    }
    if (!form.IsTopForm()) form.cursorHideWait_ = 0;  // when the window has closed, the player points anew
}

void PointAtPlayersIsland(GameForm& form) {
    const Player& player = *form.apdat_->player_;
    const Ptr<Island> explored = form.apdat_->islandList_.Find(player.searchIslandIndex_);
    // The chart opens at the island being explored, or else at home. If that has no cell on the
    // chart, the map cursor keeps its old place.
    const Ptr<Island> island = explored ? explored : player.GetHomeIsland();
    if (const Ref<WorldChip> cell = form.apdat_->worldMap_->GetParentChip(*island)) {
        form.PutCursor(cell->GetDrawX(), cell->GetDrawY());
    }
    form.SetCursor(form.mapCursorX_, form.mapCursorY_);
}

void ShowMap(GameForm& form, int type, bool changed) {
    const bool chart = type == Player::MAP_TYPE_WORLD;
    // The chart leaves currentMapIndex_ alone, so the island that was shown last stays the current
    // one.
    if (!chart) {
        form.apdat_->player_->currentMapIndex_ = type == Player::MAP_TYPE_HOME ? Player::MAP_HOME : Player::MAP_SEARCH;
    }
    form.mode_ = chart ? GameForm::MODE_MAP : GameForm::MODE_MAIN;
    // KeyMapSelect calls this in each frame, and without this return the cursor would be put back
    // every time.
    if (!changed) return;
    form.SetPlayerCursor(true);
    if (chart) PointAtPlayersIsland(form);
    form.ViewChange();
}

void KeyMapSelect(GameForm& form) {
    Canvas& canvas = *form.canvas_;
    int& choice = form.mapChangeSelect_;
    // A value other than -1 is the choice before it was changed elsewhere, and it counts once. If
    // the choice went from 0 to 2 that way, the comparison needs entry 0; with entry 2 on both
    // sides the view would not be renewed.
    const int touchedAway = std::exchange(form.mapChangeSelectOld_, -1);
    const int old = form.mapSelectList_[touchedAway != -1 ? touchedAway : choice];
    if (canvas.CheckKeyRepeat(Canvas::KEY_LEFT)) {
        choice--;
    } else if (canvas.CheckKeyRepeat(Canvas::KEY_RIGHT) || AppData::IsPushSoftLabel(SOFT_MIGIHE)) {
        choice++;
    }
    // The keys can leave the choice at -1 or one past the end, so it is wrapped before it serves
    // as an index.
    choice = SubForm::Wrap(choice, form.mapSelectList_.Length());
    ShowMap(form, form.mapSelectList_[choice], form.mapSelectList_[choice] != old);
    // There is no way to cancel: the chosen map is already on show, and each of these keys just
    // settles on it.
    if (AppData::IsPushSoftLabel(SOFT_MODORU) || canvas.CheckKeyPulse(Canvas::KEY_UP) ||
        canvas.CheckKeyPulse(Canvas::KEY_DOWN) || canvas.CheckKeyPulse(Canvas::KEY_SELECT)) {
        form.ChangeState(form.mode_ == GameForm::MODE_MAP ? GameForm::STATE_MAP : GameForm::STATE_MAIN);
    }
}

void ReturnToHomeView(GameForm& form) {
    Player& player = *form.apdat_->player_;
    // The index comes first, so that the state and the cursor below are set with the home map as
    // the current one.
    player.currentMapIndex_ = Player::MAP_HOME;
    form.mode_ = GameForm::MODE_MAIN;
    const auto [x, y] = Map::GetCellCenter(player.human_->homeX_, player.human_->homeY_);
    form.SetCursor(x, y);
    form.ChangeState(GameForm::STATE_MAIN);
}

void KeyChart(GameForm& form) {
    form.MoveCursor();
    // A press that merely brings back the cursor isn't a decision, so the soft key is still looked
    // at in that frame.
    if (IsDecided(form)) {
        const Ref<WorldChip> island = form.apdat_->worldMap_->GetParentChip(form.GetCursorWorldChip());
        if (island && island->IsSelect(false)) form.Push(SubForm::CreateIslnadInfo(island));
    } else if (AppData::IsPushSoftLabel(SOFT_MODORU)) {
        ReturnToHomeView(form);
    }
}

}  // namespace

// From a person that is pointed at or followed to the whole island, from another island home, and only then out of the
// game.
bool GameForm::ProcessBackKey() {
    const bool mayLeave = KeyRest::GetInstance().MayLeave();
    cameraMode_ = CAMERA_MODE_NORMAL;
    // The exchange stands first, so the focus is dropped even when leaving isn't allowed. True
    // means that the key is used up, and false leaves the way out to the caller.
    if (std::exchange(focus_, nullptr) || !mayLeave) return true;
    if (apdat_->player_->IsCurrentMapIsHome()) return false;
    ReturnToHomeView(*this);
    return true;
}

bool GameForm::Key() {
    const int64_t now = host::Clock::SteadyMillis();
    // After a pause of 5 seconds this gives 1000, so that whatever is timed by it doesn't leap
    // ahead.
    diffKeyTime_ = std::clamp<int64_t>(now - std::exchange(lastKeyTime_, now), 0, 1000);
    if (IsBuildState()) {
        KeyBuilding();
    } else if (state_ == STATE_MAIN) {
        KeyMain(*this);
    } else if (state_ == STATE_MAP_SELECT) {
        KeyMapSelect(*this);
    } else {
        // Every state that has no branch above ends up with the keys of the chart.
        KeyChart(*this);
    }
    // Comes after the handlers, as they may have changed state_. A window that they opened keeps
    // its own labels.
    if (IsTopForm()) SetStateSoftLabel(state_);
    return true;
}

}  // namespace sorel::game
