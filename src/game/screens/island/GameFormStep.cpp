/*
 * Moves the island on by one step: events and the voyage first, then the map, the vehicles, the
 * people and at last the clock. A frame may hold several steps, told apart by frameCount, and
 * trophies and keys are handled in its first one alone. StepIsland breaks off when something
 * interrupts it, and _update then leaves out the keys too. The progress of a trophy's announcement
 * is stored in its waiting event, so it carries on from frame to frame.
 */
#include "game/ids/Common.h"
#include "game/ids/Events.h"
#include "game/ids/RecordSlots.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEffect.h"
#include "game/ids/Sounds.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/Vehicle.h"
#include "game/island/player/Player.h"
#include "game/online/offerwall/OfferWallForm.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/Trophy.h"
#include "game/state/events/FixEvent.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

namespace {

int TrophyPhaseLength(const AppData& apdat, int phase) {
    switch (phase) {
        case GameForm::TROPHY_SLIDE_IN:
        case GameForm::TROPHY_DROP:
            return 20;
        case GameForm::TROPHY_SPARKLE:
            return 2 * apdat.GetEffectMaxFrame(RESEFFECT_SEB_GET_EFFECT);
        default:
            return 2 * apdat.resBody_->seb[RESBODY_SEB_JOY_JUMP_RIGHT]->GetMaxFrame();
    }
}

// True when the first waiting trophy has had its announcement and is awarded.
bool AnnounceTrophy(AppData& apdat) {
    auto& waiting = apdat.player_->trophyEvent_;
    if (waiting.IsEmpty()) return false;
    apdat.eventList_[EV_FIRST_GET_TROPHY].ExeEvent();
    Array<int>& event = *waiting[0];
    int& phase = event[Player::TROPHY_EVENT_STEP];
    int& frame = event[Player::TROPHY_EVENT_FRAME];

    if (phase >= GameForm::TROPHY_AWARD) {
        Trophy& trophy = apdat.trophyList_[event[Player::TROPHY_EVENT_INDEX]];
        trophy.SetClearTime(apdat.save_->ints[SAVEI_YEAR], apdat.save_->ints[SAVEI_MONTH]);
        if (apdat.eventList_.Has(trophy.callEvent_)) apdat.StartEvent(trophy.callEvent_);
        // Removed last, because event, phase and frame all refer into this element.
        waiting.RemoveElementAt(0);
        return true;
    }
    if (phase == GameForm::TROPHY_SLIDE_IN && frame == 0) apdat.PlaySe(RESSND_SE_LVUP);
    // The count has to exceed the length, so a phase of 20 ends at its 21st call.
    if (++frame > TrophyPhaseLength(apdat, phase)) {
        if (phase == GameForm::TROPHY_DROP) apdat.PlaySe(RESSND_SE_KIRAN);
        phase++;
        frame = 0;
    }
    return false;
}

// These loops go by index and hold each member: while it acts, it may leave its list or add to it.
void StepVehicles(Vector<Ref<Vehicle>>& vehicles) {
    for (int i = 0; i < vehicles.Size(); i++) Ref<Vehicle>(vehicles[i])->Control();
    for (int i = 0; i < vehicles.Size(); i++) Ref<Vehicle>(vehicles[i])->Updata(i);
}

void StepHumans(Vector<Ref<Human>>& humans) {
    // Going backwards, a human who leaves shifts only those who have had their turn. All of them
    // act in Control before the first Update.
    for (int i = humans.Size() - 1; i >= 0; i--) Ref<Human>(humans[i])->Control(i);
    for (int i = humans.Size() - 1; i >= 0; i--) {
        Ref<Human> human = humans[i];
        const bool stays = human->Update(i);
        human->RecordPosition();
        if (stays) continue;
        // Removed by identity, since Update may have shifted the list and made i wrong. The local
        // reference keeps the guest alive for DropGuest.
        humans.RemoveElement(human);
        if (human->type_ == Human::TYPE_GUEST) Human::DropGuest(Vehicle::GetHomeMap(), std::move(human));
    }
}

// False when something interrupted the step.
bool StepIsland(GameForm& form, bool firstOfFrame) {
    AppData& apdat = *form.apdat_;
    Player& player = *apdat.player_;
    if (OfferWallForm::AcquireBalance()) return false;
    player.ProAutoBattle();
    form.ProSailing();
    apdat.StartEvent(EV_FIRST_TALK);
    if (apdat.ExeEvent(FORMID_GAME)) return false;

    player.GetCurrentMap()->Updata();
    player.SailingBottomUpData();
    player.ProSearch();
    if (player.ProHeli()) return false;
    // Asked once a frame, so an announcement keeps its pace however many steps the frame has.
    if (firstOfFrame && AnnounceTrophy(apdat)) return false;

    StepVehicles(player.tourVehicle_);
    for (Vector<Ref<Human>>& humans : apdat.humans_) StepHumans(humans);
    // The clock comes last, so a step that was interrupted costs no game time.
    form.ProgressTime(FRAME_TIME);
    return true;
}

}  // namespace

void GameForm::_update(int frameCount) {
    errLine_ = 2;
    // If an earlier step of this frame opened another form, the remaining steps are dropped.
    if (dialog_ || (frameCount > 0 && !IsTopForm())) return;
    // Wraps to 0 on reaching INT_MAX, so the addition can't overflow.
    frame_ = (frame_ + 1) % INT_MAX;
    apdat_->UpdataEffect();
    if (IsIslandRunning()) {
        if (!StepIsland(*this, frameCount == 0)) return;
    } else if (IsBuildState() && state_ != STATE_BUILD_ROAD && buildEffectWait_ > 0) {
        buildEffectWait_--;
    }
    if (frameCount == 0) Key();
}

}  // namespace sorel::game
