// The commands of an exploration that lead into a battle.
#include "game/battle/BattleForm.h"
#include "game/battle/exploration/SearchCommands.h"
#include "game/battle/exploration/SearchEffects.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEffect.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Course.h"
#include "game/state/data/Group.h"
#include "game/state/data/SearchEvent.h"

namespace sorel::game::search {

namespace {

int GetLeader(int group) { return AppData::GetInstance().groupList_[group].GetGroupLeader(); }

// Into two neighbouring places of the record: the group, and its time zone.
void ChooseGroup(const SearchCourse& run, Command& command, int place) {
    // The choice is kept in the command's record, because the leap shows this group's leader and a
    // later step starts the battle with the same numbers. TIME_ZONE therefore has to follow GROUP
    // directly in the enums of the callers.
    const auto [group, timeZone] = run.course_->ChoiceEnemyGroupIndex();
    command[place] = group;
    command[place + 1] = timeZone;
}

// True once the monster has nearly landed.
bool WatchJump(SearchCourse& run) {
    const Ptr<const Array<int>> jump = run.GetFirstEffect(SearchCourse::EFF_TYPE_APPER_SMOKE_ENEMY);
    // An effect that is already gone counts as landed, so the script can't wait for it forever.
    if (!jump) return true;
    const int frame = (*jump)[SmokeEnemy::FRAME];
    if (frame == 22) run.AddEffectEmotion(EMOTION_ICON_BIKKURI);
    return frame >= 25;
}

}  // namespace

void JumpOutOfSmoke(SearchCourse& run, int group) { run.AddEffectApperSmokeEnemy(GetLeader(group), GetMainX(run), 0); }

// The walker rummages, and a monster jumps out.
Flow SearchBattle(SearchCourse& run, Command& command) {
    enum { STEP = 1, GROUP, TIME_ZONE };
    enum { BEGIN, RUMMAGE, JUMP, FOUGHT };
    switch (command[STEP]) {
        case BEGIN:
            run.PlayWalker(RESBODY_SEB_HARVEST_RIGHT);
            command[STEP] = RUMMAGE;
            return WAIT;
        case RUMMAGE:
            // The command moves this animation itself, as Advance leaves the walker alone while an
            // overwriting one plays. FRAME_OF_FIND has to come before the animation's end, or the
            // group would still be the 0 it was queued with.
            if (run.AdvanceWalker()) {
                run.HoldLastFrame();
                command[STEP] = JUMP;
            } else if (run.playerFrame_ == FRAME_OF_FIND) {
                ChooseGroup(run, command, GROUP);
                HideMainObject(run);
                JumpOutOfSmoke(run, command[GROUP]);
            }
            return WAIT;
        case JUMP:
            if (!WatchJump(run)) return WAIT;
            // The battle goes in front and runs in this same step. This command stays behind it
            // and goes on at FOUGHT when the battle is finished.
            run.InsertCommandBattle(command[GROUP], command[TIME_ZONE]);
            command[STEP] = FOUGHT;
            return GO_ON;
        default:
            return FinishStanding(run);
    }
}

// The walker goes on while a monster leaps into his way.
Flow NormalBattle(SearchCourse& run, Command& command) {
    enum { STEP = 1, COUNTER, GROUP, TIME_ZONE };
    enum { BEGIN, LEAP, FOUGHT };
    const int x = GetMainX(run);
    run.WalkOneStep();
    // With the object at 200, a walker anywhere from 184 to 216 is put at 184, so further steps no
    // longer carry him forward.
    if (std::abs(run.playerPosX_ - x) <= SearchCourse::REACH) {
        run.playerFrame_ = 0;
        run.playerPosX_ = x - SearchCourse::REACH;
    }
    switch (command[STEP]) {
        case BEGIN:
            ChooseGroup(run, command, GROUP);
            run.AddEffectApperEnemy(GetLeader(command[GROUP]), x, run.GetMainObject()[SearchEvent::OBJ_Y]);
            command[STEP] = LEAP;
            return WAIT;
        case LEAP:
            // The step that chose the group isn't counted: the balloon comes in the 20th step of
            // the leap, the battle in the 22nd.
            if (++command[COUNTER] == 20) run.AddEffectEmotion(EMOTION_ICON_BIKKURI);
            if (command[COUNTER] < 22) return WAIT;
            run.InsertCommandBattle(command[GROUP], command[TIME_ZONE]);
            command[STEP] = FOUGHT;
            return GO_ON;
        default:
            return FinishStanding(run);
    }
}

// DASH is an index into dashEnemy_, so the list must keep its order until the last step removes
// the entry. The hit is shown 8 pixels from the enemy towards the walker: at 108 for one at 100
// that comes from behind, at 92 for one from ahead.
Flow DashBattle(SearchCourse& run, Command& command) {
    enum { DASH = 1, GROUP, TIME_ZONE, STEP };
    enum { BEGIN, CRASH, FIGHT };
    const Array<int>& dash = run.dashEnemy_[command[DASH]];
    const bool behind = dash[SearchCourse::DASH_ANGLE] == SearchCourse::ANGLE_FROM_BEHIND;
    const int x = dash[SearchCourse::DASH_X] + (behind ? 8 : -8);
    switch (command[STEP]) {
        case BEGIN:
            run.AddEffect(RESEFFECT_SEB_HIT_L, x, -8);
            command[STEP] = CRASH;
            return WAIT;
        case CRASH:
            if (run.CheckEffectNum(SearchCourse::EFF_TYPE_EFFECT) > 0) return WAIT;
            run.AddEffectEmotion2(EMOTION_ICON_IMPACT, x, -8, 5);
            command[STEP] = FIGHT;
            return WAIT;
        default:
            // The reference dash is dead from here on; the battle takes its group and time zone
            // from the command. Nothing is left to do afterwards, so FINISH removes this command
            // and the inserted battle runs next.
            run.dashEnemy_.RemoveElementAt(command[DASH]);
            run.InsertCommandBattle(command[GROUP], command[TIME_ZONE]);
            return FINISH;
    }
}

// No step of the run comes while a battle is on: one in the foreground has taken the island screen's place.
Flow Battle(SearchCourse& run, Command& command) {
    enum { GROUP = 1, TIME_ZONE, STEP };
    enum { BEGIN, FIGHTING };
    AppData& apdat = AppData::GetInstance();
    const Player& player = *apdat.player_;
    const bool automatic = player.autoBattleMode_ != NO;
    // The mode is read anew in each step. ProSearch returns early while frmBattle_ is set, so the
    // run gets back here once the battle is gone.
    if (command[STEP] != BEGIN) return automatic && player.frmBattle_ ? WAIT : FINISH;

    Group& group = apdat.groupList_[command[GROUP]];
    // The last argument is true for an event group in either mode, and for other groups only while
    // automatic battles are off.
    BattleForm::Start(run.course_, group, command[TIME_ZONE], group.eventGroup_ == YES || !automatic);
    command[STEP] = FIGHTING;
    return WAIT;
}

}  // namespace sorel::game::search
