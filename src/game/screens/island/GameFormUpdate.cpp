/*
 * Runs one frame of the island form. Update first gives a waiting screen the chance to be pushed
 * over the island (the play bonus, then a captured enemy or the return of an interrupted search)
 * and leaves early when one is, so no game step runs beneath it. A running fade also holds the
 * game back. After that come the soft keys, the marks on the map and one or more calls of _update,
 * followed by autosave and counters.
 */
#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "game/MyConfig.h"
#include "game/ids/RecordSlots.h"
#include "game/ids/ResGame.h"
#include "game/ids/SoftKeys.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/Safekeeping.h"
#include "game/state/data/Enemy.h"
#include "game/subscreens/SubForm.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

namespace {

// Once in a run of the program, in the second update of its first island.
bool OfferPlayBonus(GameForm& form) {
    // Counted from 0, the first call makes it 1 and returns, the second makes it 2 and goes on to
    // the gold, and later calls stop at the first test without counting.
    if (GameForm::playBonusCheck_ > 1 || GameForm::playBonusCheck_++ == 0) return false;
    if (form.apdat_->sysSave_->ints[SYSSAVEI_PLAY_BONUS_GOLD] <= 0) return false;
    return form.Push(MakeRef<SubForm>(SubForm::TYPE_PLAY_BONUS));
}

void ReadDebugKeys(GameForm& form) {
    if (form.canvas_->CheckKeyPulse(Canvas::KEY_9)) MyConfig::mapHeight_ = !MyConfig::mapHeight_;
    if (form.canvas_->CheckKeyPulse(Canvas::KEY_0)) form.errFunc_ = -1;
}

// False when the fade has just ended: the update then runs again in the same frame.
bool HoldForFade(GameForm& form) {
    if (++form.fadeFrame_ <= GameForm::FADE_MAX_FRAME) return true;
    form.SetFadeType(GameForm::FADE_NONE);
    return false;
}

bool AnnounceCapture(GameForm& form) {
    Player& player = *form.apdat_->player_;
    if (player.captureEnemy_.IsEmpty()) return false;
    // One enemy is taken from the queue per update. Update returns after the push, so further
    // captures wait for a later update.
    const Ref<SubForm> screen = MakeRef<SubForm>(SubForm::TYPE_CAPTURE_EVENT);
    screen->targetEnemy_ = player.captureEnemy_[0];
    form.apdat_->enemyList_[screen->targetEnemy_->id_].isCapture_ = YES;
    player.captureEnemy_.RemoveElementAt(0);
    player.allCaptureNum_++;
    return form.Push(screen);
}

// The player stands at home although another island counts as being explored.
bool EndInterruptedSearch(GameForm& form) {
    const Player& player = *form.apdat_->player_;
    // The flag is set only when the screen is pushed, so until then the check is repeated in later
    // updates.
    if (form.irregularSearchCheck_ || player.searchIslandIndex_ < 1) return false;
    if (!player.IsCharHomeMap() || player.state_ == Player::STATE_GOING) return false;
    form.irregularSearchCheck_ = true;
    return form.Push(SubForm::CreateReturnHome(false));
}

int CountSteps(const GameForm& form) {
    if (Config::DEBUG && form.canvas_->CheckKeyState(Canvas::KEY_4)) {
        return form.canvas_->CheckKeyState(Canvas::KEY_6) ? 100 : 40;
    }
    // The fast setting doubles the steps in the main state only; map selection and other states
    // keep one step.
    const bool fast = form.apdat_->save_->ints[SAVEI_GAME_SPEED] == 1;
    return fast && form.state_ == GameForm::STATE_MAIN ? 2 : 1;
}

// True when one of them opened a screen.
bool ReadSoftKeys(GameForm& form) {
    AppData& apdat = *form.apdat_;
    if (apdat.IsPushSoftLabel(SOFT_MENU)) {
        form.errFunc_ = -1;
        return form.Push(form.menu_);
    }
    if (apdat.IsPushSoftLabel(SOFT_SAVE)) return form.Push(MakeRef<SubForm>(SubForm::TYPE_SAVE));
    // This changes the state without pushing a form, so the update goes on and its steps already
    // run in the new state.
    if (apdat.IsPushSoftLabel(SOFT_MAP)) form.ChangeState(GameForm::STATE_MAP_SELECT);
    return false;
}

void AnimateMarks(AppData& apdat) {
    apdat.UpdataPopup();
    for (const int seb : {RESGAME_SEB_AREA_CURSOR, RESGAME_SEB_AREA_PARENT_CUR, RESGAME_SEB_MAP_AREA_PAR_CUR}) {
        apdat.resGame_->seb[seb]->Frame();
    }
}

}  // namespace

bool GameForm::Update() {
    if (OfferPlayBonus(*this)) return true;
    if (apdat_->PlayBonusCount()) apdat_->player_->playTime_++;
    errFunc_ = 1;
    errLine_ = 0;
    MyFormBase::Update();
    dialog_ = nullptr;
    if (Config::DEBUG) ReadDebugKeys(*this);
    PlayBGM();
    if (fadeType_ != FADE_NONE) return HoldForFade(*this);
    if (AnnounceCapture(*this) || EndInterruptedSearch(*this)) return true;

    const int steps = CountSteps(*this);
    if (ReadSoftKeys(*this)) return true;
    errLine_ = 2020;
    AnimateMarks(*apdat_);
    // A step can open a form or start a fade, so both are tested again before the next one.
    // Otherwise the rest of a 40-step frame would run on beneath the new screen.
    for (int i = 0; i < steps && IsTopForm() && fadeType_ == FADE_NONE; i++) _update(i);
    if (autoSave_ && Safekeeping::GetInstance().IsWhole()) Safekeeping::GetInstance().SaveByClock();

    // A new drugPos_ drops the end position at once. Otherwise its wait runs out: from 2 it goes
    // to 1, 0 and -1, and the third update drops it.
    if (drugPos_ || (drugEndPos_ && --drugEndPos_->wait < 0)) drugEndPos_.reset();
    errFunc_ = -1;
    // The largest value is INT_MAX - 1, after which the counter returns to 0, so the addition
    // can't overflow.
    loopCounter_ = (loopCounter_ + 1) % INT_MAX;
    return true;
}

}  // namespace sorel::game
