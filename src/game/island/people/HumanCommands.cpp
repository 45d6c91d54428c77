/*
 * Handlers for an inhabitant's basic commands: walking, turning, changing state, waiting and
 * playing animations. Each is called once per step and answers WAITS to be called again or DONE to
 * finish. Counters and phases are kept in the command's own elements, which the local enums number
 * from 1. MoveStep and MoveRoute only pass the work on to Human and finish at once. Walking guests
 * also pay stamina in Move and give up when it runs out.
 */
#include "game/island/people/HumanCommands.h"

#include <cstdlib>

#include "game/ids/Balloons.h"
#include "game/ids/Events.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEnemy.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Talk.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game::humans {
namespace {

bool IsWalkingGuest(const Human& human) {
    return human.type_ == Human::TYPE_GUEST &&
           (human.state_ == Human::GUEST_STATE_GO_VISIT || human.state_ == Human::GUEST_STATE_GO_HOTEL);
}

// The stamina that a guest loses in this step.
int GetGuestWalkCost(const Human& guest) {
    const Ref<MapChip> chip = guest.GetUnderChip();
    // Without a chip underfoot, a guest with less than 1000 stamina gives up in this very step.
    if (!chip) return 1000;
    // The cell of the destination itself is free, so nobody gives up on its doorstep.
    if (chip->GetAX() == guest.visitChipAx_ && chip->GetAY() == guest.visitChipAy_) return 0;
    // A cost below 1 counts as 2, which makes such a cell dearer than one with a cost of 1.
    return chip->GetModel().walkCost_ < 1 ? 2 : chip->GetModel().walkCost_;
}

void GiveUpWalking(Human& guest) {
    ShowOnce(guest, EV_FIRST_GUEST_FAR, Talk::TYPE_CHARACTER, guest.characterIndex_);
    // The state tells a visit from a hotel, so it is read before ReturnVisitQueue takes the guest
    // over.
    guest.SetFukidashi(guest.state_ == Human::GUEST_STATE_GO_VISIT ? BALLOON_MISEGA_TOOI : BALLOON_YADO_GA_TOOI, 40);
    guest.ReturnVisitQueue();
}

// A time of n lets the next command start in the n-th step.
Outcome CountDown(int& time) { return time-- > 1 ? WAITS : DONE; }

bool IsSideways(int dir) { return dir == Human::DIR_RIGHT || dir == Human::DIR_LEFT; }

}  // namespace

void ShowOnce(Human& human, int event, int charType, int charIndex, const std::string& rep) {
    AppData& apdat = AppData::GetInstance();
    if (apdat.CheckEvent(event)) return;
    const auto [x, y] = human.GetPosition();
    if (apdat.frmGame_->IsHomeView()) AppData::Push(SubForm::CreateMoveCamera(x, y));  // nobody is taken home for it
    apdat.eventList_[event].ExeEvent(charType, charIndex, rep);
}

void PlayLoop(Human& human, int seb) {
    human.overwriteSeb_ = seb;
    // Wraps after the last frame, and also brings a frame left over from a longer animation into
    // range.
    human.frame_ = Mod(human.frame_ + 1, human.GetSebFrames(seb));
}

std::array<int, 2> GetLookSeb(const Human& human, int steps) {
    const int look = human.type_ == Human::TYPE_ENEMY ? int{RESENEMY_SEB_LOOK_UP}
                     : human.CheckOnWater()           ? int{RESBODY_SEB_SWIM_LOOK_UP}
                                                      : int{RESBODY_SEB_LOOK_UP};
    // The animations for the directions follow each other, so dir_ selects one. Each frame lasts
    // 10 steps: step 25 of a two-frame animation gives 2, wrapped to frame 0.
    const int seb = look + human.dir_;
    return {seb, Mod(steps / 10, human.GetSebFrames(seb))};
}

Outcome Move(Human& human, Command& command) {
    enum { X = 1, Y, RAPID };
    // The command is held, not dropped, and goes on after the battle.
    if (human.IsPlayerCharacter() && AppData::GetInstance().player_->frmBattle_) return WAITS;
    const auto element = [&](int place) { return static_cast<float>(command[place]); };
    if (human.Move(element(X), element(Y), element(RAPID))) return DONE;
    if (!IsWalkingGuest(human)) return WAITS;

    // Arrival has returned above, so the last step costs nothing. Exactly 0 still walks on: with 3
    // left and a cost of 2, the first step leaves 1 and the second, at -1, gives up.
    human.moveHP_ -= GetGuestWalkCost(human);
    if (human.moveHP_ >= 0) return WAITS;
    GiveUpWalking(human);
    return DONE;
}

Outcome MoveStep(Human& human, Command& command) {
    enum { X = 1, Y, RAPID, SIDE };
    // A SIDE of -1 takes the answer from the direction faced when the command runs; the start
    // position is read just as late.
    const bool side = command[SIDE] == -1 ? IsSideways(human.dir_) : command[SIDE] == 1;
    const auto [x, y] = human.GetPosition();
    human.AddMoveCommand(x, y, command[X], command[Y], command[RAPID], side);
    return DONE;
}

Outcome MoveRoute(Human& human, Command& command) {
    enum { X = 1, Y, RAPID, OFFSET };
    human.MoveStart(command[X], command[Y], command[RAPID], command[OFFSET]);
    return DONE;
}

// A half turn shows a direction in between.
Outcome Rotate(Human& human, Command& command) {
    enum { DIR = 1, PAUSE };
    if (command[PAUSE] > 0) {
        command[PAUSE]--;
        return WAITS;
    }
    // Opposite directions are 2 apart. The turn then takes three calls: the direction in between,
    // the pause, and the final direction.
    if (std::abs(command[DIR] - human.dir_) == 2) {
        human.dir_ = IsSideways(human.dir_) ? Human::DIR_DOWN : Human::DIR_RIGHT;
        command[PAUSE] = 1;
        return WAITS;
    }
    human.dir_ = command[DIR];
    return DONE;
}

Outcome State(Human& human, Command& command) {
    enum { STATE = 1, INIT };
    // An INIT of 1 goes through ChangeState; otherwise the field alone is set.
    if (command[INIT] == 1) {
        human.ChangeState(command[STATE]);
    } else {
        human.state_ = command[STATE];
    }
    return DONE;
}

Outcome Wait(Human& human, Command& command) {
    enum { TIME = 1, STOP_ANIMATION };
    if (command[STOP_ANIMATION] == 1) human.frame_ = 0;
    return CountDown(command[TIME]);
}

Outcome Animation(Human& human, Command& command) {
    enum { SEB = 1, FRAME, TIME };
    human.overwriteSeb_ = command[SEB];
    // Counted up before use, so a command that should begin with frame 0 must hold -1. The frame
    // is not wrapped here.
    human.frame_ = ++command[FRAME];
    return CountDown(command[TIME]);
}

// Looking around.
Outcome KyoroKyoro(Human& human, Command& command) {
    enum { TIME = 1, STARTED, COUNTER };
    if (command[STARTED] == 0) {
        human.frame_ = 0;
        command[STARTED] = 1;
        command[COUNTER] = 0;
    }
    // Guests just stand on frame 0 and keep their current animation.
    if (human.type_ != Human::TYPE_GUEST) {
        const auto [seb, frame] = GetLookSeb(human, command[COUNTER]);
        human.overwriteSeb_ = seb;
        human.frame_ = frame;
    }
    command[COUNTER]++;
    return CountDown(command[TIME]);
}

}  // namespace sorel::game::humans
