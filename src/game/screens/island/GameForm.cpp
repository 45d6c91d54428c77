/*
 * Carries the island screen from one state to the next and guards when it may be saved. Init sets
 * the screen up whenever it is entered and goes through ChangeState, which drops what belonged to
 * the old state and then derives the mode, the list of maps and the soft labels from the new one.
 * The mode outlives the states: only STATE_MAIN and STATE_MAP set it, so the others still know
 * whether they were opened from an island or from the chart. A running fade holds back both new
 * soft labels and the save before closing.
 */
#include "game/screens/island/GameForm.h"

#include <fmt/format.h>

#include "app/IApplication.h"
#include "game/battle/BattleForm.h"
#include "game/ids/Common.h"
#include "game/ids/RecordSlots.h"
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/island/player/Player.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

namespace {

// STATE_LABELS is indexed by the state itself, so its rows must keep the order of GameForm's enum:
// STATE_MAP is 4 and takes the fifth row. A new state needs its row at the same place.
struct Labels {
    int left, right;
};

// By state.
const Array<Labels> STATE_LABELS{
    {SOFT_SAVE, SOFT_MENU},  {SOFT_NONE, SOFT_MODORU}, {SOFT_NONE, SOFT_MODORU}, {SOFT_MIGIHE, SOFT_MODORU},
    {SOFT_MAP, SOFT_MODORU}, {SOFT_NONE, SOFT_MODORU}, {SOFT_NONE, SOFT_MODORU},
};

void ApplySettings(GameForm& form) {
    form.app_->SetOrientation(form.apdat_->sysSave_->ints[SYSSAVEI_SCREEN_ORIENTATION]);
    form.SetTouchValue(GameView::VALUE_QUALITY, form.GetTouchValue(GameView::VALUE_QUALITY, 0));
}

// An index of -1 for the time zone means that no tune was chosen yet. A later Init, such as after
// a battle, keeps the chosen tune and doesn't start the opening one again.
void StartMusic(GameForm& form) {
    if (form.bgmOldTimeZone_ == -1) {
        form.bgmOldTimeZone_ = form.apdat_->GetTimeZone();
        form.bgmIndex_ = form.bgmOldTimeZone_ == TIME_ZONE_NIGHT ? RESSND_BGM_MAIN_NIGHT : RESSND_BGM_MAIN;
    }
    if (!form.firstIntro_) form.apdat_->PlayBgm(RESSND_BGM_MAIN_INTORO);
    form.firstIntro_ = true;
}

// Relies on mode_ still being that of the view from which the selection was opened, which
// ChangeState leaves alone for STATE_MAP_SELECT.
void OfferMaps(GameForm& form) {
    const Player& player = *form.apdat_->player_;
    form.mapSelectList_ = {Player::MAP_TYPE_HOME, Player::MAP_TYPE_WORLD, Player::MAP_TYPE_SEARCH};
    // Cuts off the last entry, so MAP_TYPE_SEARCH has to stay at the end of the list.
    if (!player.IsCharSearchMap()) form.mapSelectList_.Resize(2);

    const int shown = form.mode_ == GameForm::MODE_MAP              ? Player::MAP_TYPE_WORLD
                      : player.currentMapIndex_ != Player::MAP_HOME ? Player::MAP_TYPE_SEARCH
                                                                    : Player::MAP_TYPE_HOME;
    // From the chart this gives 1, the place of MAP_TYPE_WORLD. A map that isn't offered gives 0,
    // the home island.
    form.mapChangeSelect_ = GameForm::CheckList(form.mapSelectList_, shown);
}

}  // namespace

GameForm::GameForm() : MyFormBase(FORMID_GAME) {}

GameForm::~GameForm() { DisposeOffscreen(); }

bool GameForm::Init() {
    MyFormBase::Init();
    Player& player = *apdat_->player_;
    if (!init_) ApplySettings(*this);
    if (!menu_) menu_ = MakeRef<SubForm>(SubForm::TYPE_MAIN_MENU, 5, 28);
    ChangeState(mode_ == MODE_MAP ? STATE_MAP : STATE_MAIN);  // a battle gives back the view that it took

    MakeOffscreen();
    // Putting the cursor where it already is looks idle, but it brings the camera to it.
    const auto [x, y] = GetCursor();
    SetCursor(x, y);
    StartMusic(*this);
    if (player.CheckEventFlag(Player::FLAG_WORLD_MAP_OK)) showIslandNameTime_ = SHOW_NAME_TIME;
    drugPos_.reset();  // a battle may have begun in mid-drag
    drugEndPos_.reset();
    init_ = true;
    return true;
}

bool GameForm::Finish() {
    // A click has left the cursor beside the view's middle, and whoever comes back from a battle finds that in it.
    if (std::exchange(touchCursorRevision_, false)) CenterCursor();
    MyFormBase::Finish();
    if (resSailingBack_) resSailingBack_->Dispose();
    resSailingBack_ = nullptr;
    return true;
}

// Looks the player up through AppData and allows for there being none, since an error report may
// be wanted before a game exists.
std::string GameForm::ToString() {
    const Ref<Player>& player = AppData::GetInstance().player_;
    return fmt::format("GamemForm:{},{},{}\n{}", state_, errFunc_, errLine_,
                       player && player->frmBattle_ ? player->frmBattle_->ToString() : "");
}

void GameForm::ChangeState(int state) {
    Player& player = *apdat_->player_;
    // Entering the same state again leaves a drag under way.
    if (state != state_) {
        drugPos_.reset();
        drugEndPos_.reset();
    }
    // state_ still holds the old state here, so the new one is handed over.
    SetStateSoftLabel(state);
    showIslandNameTime_ = player.IsCurrentMapIsHome() ? 0 : SHOW_NAME_TIME;
    frame_ = 0;
    dialog_ = nullptr;
    state_ = state;
    clickedPlot_ = {-1, -1};
    if (IsBuildState()) cursorHideWait_ = CURSOR_HIDE_WAIT;  // it tells whether one may build there
    cameraMode_ = CAMERA_MODE_NORMAL;
    focus_ = nullptr;
    mapSelectList_ = {};
    mapChangeSelectOld_ = -1;

    // ViewChange is needed only when island and chart trade places. From the chart to
    // STATE_MAP_SELECT the mode stays MODE_MAP; going on to STATE_MAIN changes it.
    const int oldMode = mode_;
    if (state == STATE_MAIN) mode_ = MODE_MAIN;
    if (state == STATE_MAP) mode_ = MODE_MAP;
    if (state == STATE_MAP_SELECT) OfferMaps(*this);
    player.UpdataMapInfo();
    if (mode_ != oldMode) ViewChange();
}

int GameForm::CheckList(const Array<int>& ary, int key) { return AppData::Search(ary, key, 0); }

// A call during a fade is dropped, not remembered, so the labels must be set again once the fade
// is over.
void GameForm::SetStateSoftLabel(int state) {
    if (fadeType_ != FADE_NONE) return;
    auto [left, right] = STATE_LABELS[state];
    if (state == STATE_MAIN && apdat_->player_->CheckEventFlag(Player::FLAG_WORLD_MAP_OK)) left = SOFT_MAP;
    if (state == STATE_BUILD_ROAD && buildRoadStartX_ != -1) right = SOFT_CANCEL;
    SetSoftLabel(left, right);
}

// Ending a fade with FADE_NONE doesn't bring the soft labels up to date; that is left to the
// caller.
void GameForm::SetFadeType(int type) {
    fadeFrame_ = 0;
    fadeType_ = type;
}

bool GameForm::IsBuildState() const {
    return state_ == STATE_BUILD || state_ == STATE_DESTRUCT || state_ == STATE_BUILD_ROAD || state_ == STATE_REPLACE;
}

// Beginning a road or taking up a building costs nothing yet.
bool GameForm::SpendsAtOnce() const {
    if (state_ == STATE_BUILD_ROAD) return HasRoadStart();
    return state_ == STATE_REPLACE ? replaceModel_ != -1 : IsBuildState();
}

// The player's current map doesn't tell whether the chart lies over it, so the chart is ruled out
// first.
bool GameForm::IsHomeView() const { return !IsMapView() && apdat_->player_->IsCurrentMapIsHome(); }

bool GameForm::IsMapView() const {
    return mode_ == MODE_MAP || (state_ == STATE_MAP_SELECT && mapChangeSelect_ == Player::MAP_TYPE_WORLD);
}

// Building, removing and choosing a map all refuse, because IsIslandRunning holds only in
// STATE_MAIN and STATE_MAP.
bool GameForm::SaveBeforeClosing() {
    if (!init_ || !IsTopForm() || !IsIslandRunning() || fadeType_ != FADE_NONE) return false;
    AutoSave();
    return true;
}

void GameForm::AutoSave() {
    // Any save made here also settles one that was due at the end of the update.
    autoSave_ = false;
    apdat_->SaveGame(true);
    apdat_->SaveGame(false);
}

}  // namespace sorel::game
