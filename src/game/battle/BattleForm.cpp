/*
 * Carries one battle from its start through its steps to its end, either as the current form or in
 * the background under the player. Each step moves the animations, effects, telops and fighters
 * first, then lets the script run, and only with an empty script does the current state act, in
 * ProTurn or ProEnd. Whether the battle is in the background is decided by one pointer,
 * Player::frmBattle_, so that pointer has to be right before Init runs. Taking a battle to the
 * foreground moves the pointer and lets Init keep the progress made so far.
 */
#include "game/battle/BattleForm.h"

#include <climits>

#include "game/MyConfig.h"
#include "game/battle/menus/BattleCommand.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEffect.h"
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/island/player/Player.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GamePad.h"
#include "game/state/AppData.h"
#include "game/state/data/Group.h"
#include "storage/SoundBase.h"
#include "storage/SoundPlayer.h"

namespace sorel::game {
namespace {

// Stored before each phase begins, so that ToString can tell where an exception came from.
enum { TRACE_INIT, TRACE_FIGHTERS, TRACE_SCRIPT, TRACE_STATE };  // errFunc_

// The tunes are chosen for a background battle too, but there nothing is played and the sound
// levels stay as the island has them.
void StartMusic(BattleForm& form) {
    form.sound_ = {RESSND_BGM_BATLLE_INTRO,
                   form.group_->changeBgm_ == YES ? RESSND_BGM_BATTLE_BOSS : RESSND_BGM_BATTLE_NORMAL};
    if (form.IsExAutoBattle()) return;
    const Property& system = *form.apdat_->sysSave_;  // the island fades its tune at dawn and at nightfall
    MyFormBase::SetSoundLevel(SoundPlayer::TYPE_BGM, system.ints[SYSSAVEI_BGM_LEVEL]);
    MyFormBase::SetSoundLevel(SoundPlayer::TYPE_SE, system.ints[SYSSAVEI_SE_LEVEL]);
    form.apdat_->PlayBgm(form.sound_[BattleForm::BGM_INTORO]);
}

void FollowOpeningTune(BattleForm& form) {
    if (!MyConfig::SOUND_LOAD_OK || form.battleIntroBgm_) return;
    // A paused opening counts as played out, and so does one that has no sound object.
    // battleIntroBgm_ then keeps the main tune from being started again in each frame.
    const Ref<SoundBase>& opening = form.apdat_->resSound_->sound[form.sound_[BattleForm::BGM_INTORO]];
    if (opening && opening->GetState() != SoundBase::PAUSED) return;
    form.apdat_->PlayBgm(form.sound_[BattleForm::BGM_MAIN]);
    form.battleIntroBgm_ = true;
}

// Skipped for a battle that comes from the background, whose script, menus and fighters have to
// live on.
void BeginAnew(BattleForm& form) {
    form.totalExp_ = 0;
    form.autoBattle_ = false;
    form.farPos_ = BattleForm::FAR_INIT_POS;
    form.groundPos_ = -81;
    form.nearPos_ = BattleForm::NEAR_INIT_POS;
    form.fadeType_ = BattleForm::FADE_NONE;
    form.command_.Clear();
    form.script_.Clear();
    form.skillEffect_.Clear();
    form.captureBox_.Clear();
    form._init();
    // Comes after _init, since ChangeState goes through the party and also clears the telops.
    form.ChangeState(BattleForm::STATE_BATTLE_IN);
}

// The animations that run by themselves.
void Animate(BattleForm& form) {
    // The counter goes from INT_MAX - 1 back to 0, so the addition can't overflow.
    form.loopFrame_ = (form.loopFrame_ + 1) % INT_MAX;
    Fighter::stateErrWaveFrame_ = (Fighter::stateErrWaveFrame_ + 1) % INT_MAX;
    for (const int seb : {RESBATTLE_SELECT_POINT, RESBATTLE_SELECT_PLAYER, RESBATTLE_AURA}) {
        form.resBattle_->seb[seb]->Frame();
    }
    for (const int seb :
         {RESEFFECT_SEB_PARALYSIS, RESEFFECT_SEB_CONFUSION, RESEFFECT_SEB_SLEEP, RESEFFECT_SEB_POISON}) {
        form.apdat_->resEffect_->seb[seb]->Frame();
    }
    for (const int seb : {RESCOM_SEB_FINGER_L, RESCOM_SEB_FINGER_R}) form.apdat_->resCom_->seb[seb]->Frame();

    // Fading in counts down and fading out counts up, between 0 and 5. The limits let the mode
    // stay set after the fade is over.
    int& fade = form.stageFadeFrame_;
    if (form.stageFadeMode_ == BattleForm::STAGE_FADE_IN) fade = std::max(fade - 1, 0);
    if (form.stageFadeMode_ == BattleForm::STAGE_FADE_OUT) fade = std::min(fade + 1, BattleForm::FADE_MAX_FRAME);
}

// "Stop" counts as long as it is shown, also between two turns.
void HearStop(BattleForm& form) {
    if (!AppData::IsPushSoftLabel(SOFT_KAIJO)) return;
    form.autoBattle_ = false;
    form.SetSoftLabel(SOFT_NONE, SOFT_NONE);
}

void StepFighters(BattleForm& form, bool skip) {
    for (Force& side : form.force_) {
        // Runs from the back, so that a removal shifts only fighters that have had their step.
        for (int i = side.Size() - 1; i >= 0; i--) {
            // A reference of its own: the fighter is still needed for process_ after it has left
            // the side. An escaped enemy has to leave both lists, or it would keep its place in
            // the turn.
            const Ref<Fighter> fighter = side[i];
            fighter->Updata(i, skip);
            if (!fighter->IsEnemy() || fighter->escapeFlag_ != YES) continue;
            side.RemoveElementAt(i);
            form.process_.RemoveElement(fighter);
        }
    }
}

}  // namespace

BattleForm::BattleForm() : MyFormBase(FORMID_BATTLE) {}

// The offscreen picture draws through a callback that holds this form's bare pointer, so it has to
// go first.
BattleForm::~BattleForm() { DisposeOffscreen(); }

Ref<BattleForm> BattleForm::Start(Ref<Course> course, Group& group, int timeZone, bool foreground) {
    AppData& apdat = AppData::GetInstance();
    const Ref<BattleForm> battle = MakeRef<BattleForm>();
    battle->SetArea(std::move(course), group, timeZone);
    if (foreground) {
        apdat.frmBattle_ = battle;
        FormManager::GetInstance().ChangeCurrentForm(battle);
    } else {
        // Stored before Init, which asks IsExAutoBattle whether to start music and make an
        // offscreen picture. The other way round, a background battle would do both.
        apdat.player_->frmBattle_ = battle;
        battle->Init();
    }
    return battle;
}

void BattleForm::TakeToForeground() {
    AppData& apdat = AppData::GetInstance();
    // Empties the player's pointer at once, so IsExAutoBattle is already false when the form is
    // attached. Without a background battle nothing happens.
    const Ref<BattleForm> battle = std::exchange(apdat.player_->frmBattle_, nullptr);
    if (!battle) return;
    apdat.frmBattle_ = battle;
    battle->initCansel_ = true;
    // Undoes the higher place of the background: a member at y 132 comes to 157.
    for (const Ref<Fighter>& member : battle->Party()) member->y_ += MINI_SCREEN_OFFSET;
    FormManager::GetInstance().ChangeCurrentForm(battle);
}

void BattleForm::SetArea(Ref<Course> course, Group& group, int timeZone) {
    course_ = std::move(course);
    group_ = &group;
    timeZone_ = timeZone;
}

bool BattleForm::Init() {
    errFunc_ = TRACE_INIT;
    MyFormBase::Init();
    canvas_->SetKeyRepeatInterval(10);
    canvas_->SetKeyDoubleInterval(4);
    // Static, so a flash left by an earlier battle would whiten this one.
    flash_ = 0;
    if (!initCansel_) BeginAnew(*this);
    StartMusic(*this);
    // The island draws a background battle itself; a second picture would use up its flashes and repeat its sounds.
    if (!IsExAutoBattle()) MakeOffscreen();
    pad_->SetSoftLabelBonasInvisible();
    return true;
}

bool BattleForm::Update() {
    constexpr int FAST_ENOUGH = 30;  // frames a second
    MyFormBase::Update();
    FollowOpeningTune(*this);
    // Settled before the first step, which may change the state that IsHighSpeed looks at.
    const bool twice = IsHighSpeed() && formMan_->GetFps() < FAST_ENOUGH;
    // _updata stands first in the condition because it has to run in each frame; the second step
    // follows only if the first allows it.
    if (_updata() && twice) _updata();
    return true;
}

bool BattleForm::_updata() {
    errFunc_ = TRACE_FIGHTERS;
    Animate(*this);
    UpdataEffect();
    UpdataTelop();
    UpdataSkill();
    const bool skip = canvas_->CheckKeyState(Keys::Select);
    StepFighters(*this, skip);
    if (!IsExAutoBattle()) {
        HearStop(*this);
        canvas_->GetKeyPulse(Canvas::KEY_UP);  // asked for in each step, so that the wheel never goes sideways here
    }
    // Takes the state as it was before the script and the turn change it; the next Update reads
    // the result through IsHighSpeed.
    frameSkip_ = state_ == STATE_ACTION && skip;

    try {
        errFunc_ = TRACE_SCRIPT;
        // While commands remain the state gets no turn, so a state that queues commands goes on
        // only after they are done.
        if (Script()) return true;
        errFunc_ = TRACE_STATE;
        // Relies on the order of the enum: the states from STATE_WIN on belong to ProEnd, those
        // before it to ProTurn.
        if (state_ >= STATE_WIN) return ProEnd();
        ProTurn();
        return true;
    } catch (const std::exception& error) {
        // Thrown on with the whole battle written out, so the error still reaches the caller.
        // Animations and fighters are stepped outside this try.
        throw InvalidOperationException(ToString() + Describe(error));
    }
}

// Also clears the telops, so lines meant for the new state have to be added after this call.
void BattleForm::ChangeState(int state) {
    state_ = state;
    processStep_ = 0;
    drawRefreshCansel_ = true;
    for (const Ref<Fighter>& member : Party()) member->inputFocusChar_ = Fighter::FOCUS_NONE;
    DeleteTelop();
}

bool BattleForm::IsExAutoBattle() const {
    const Ref<Player>& player = AppData::GetInstance().player_;
    return player && player->frmBattle_ == this;
}

void BattleForm::PlayBgm(int bgm) const {
    if (!IsExAutoBattle()) apdat_->PlayBgm(bgm);
}

bool BattleForm::Finish() {
    MyFormBase::Finish();
    // The game may have been dropped under a battle that is still on the stack.
    if (const Ref<Player>& player = AppData::GetInstance().player_) {
        player->captureEnemy_.Clear();
        // Has to come before the lists are emptied below. The order is turned round: A, B, C
        // arrive as C, B, A.
        for (int i = captureBox_.Size() - 1; i >= 0; i--) player->captureEnemy_.Add(captureBox_[i]->model_);
    }
    DisposeOffscreen();
    for (Ref<ResourceManager>* package : {&resFar_, &resGround_, &resLeft_, &resNear_, &resBattle_}) {
        if (*package) (*package)->Dispose();
        *package = nullptr;
    }
    // The lists overlap, since a fighter of the party is also among playerAllForce_, so Dispose
    // has to bear being called again on the same fighter.
    for (Force* list : {&Party(), &Enemies(), &playerAllForce_, &process_, &captureBox_}) {
        for (const Ref<Fighter>& fighter : *list) fighter->Dispose();
        list->Clear();
    }
    command_.Clear();
    initCansel_ = false;
    return true;
}

// Starts with phase and state: "BattleForm:2,5" is the script during STATE_ACTION. Then come the
// fighters as side, place and text, and the menus.
std::string BattleForm::ToString() {
    std::string text = fmt::format("BattleForm:{},{}\n", errFunc_, state_);
    for (int side = 0; side < Fighter::TYPE_END; side++) {
        for (int i = 0; i < force_[side].Size(); i++) {
            text += fmt::format("{}:{}:{}\n", side, i, force_[side][i]->ToString());
        }
    }
    for (const Ref<BattleCommand>& menu : command_) text += menu->ToString();
    return text;
}

}  // namespace sorel::game
