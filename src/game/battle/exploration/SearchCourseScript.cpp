// The interpreter of an exploration's script, and the commands that steer the run itself.
#include "base/math/Graph.h"
#include "game/battle/exploration/SearchCommands.h"
#include "game/ids/Events.h"
#include "game/ids/ResBody.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Course.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/data/Talk.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

namespace search {

// Runs the queue of commands that makes up an exploration, and carries out those that move the
// party past things, end events or open windows. Script hands the front command to Execute, which
// picks a handler, and the Flow that comes back decides whether the command stays, whether the
// next one follows in the same call and whether the run goes on. The handlers work on the first
// entry of event_, the current event. Ending an event removes that entry, except for the last one,
// which is kept for the closing scene.
int GetMainX(SearchCourse& run) { return run.GetMainObject()[SearchEvent::OBJ_X]; }

void HideMainObject(SearchCourse& run) { run.GetMainObject()[SearchEvent::OBJ_SHOW] = 1; }

Flow FinishStanding(SearchCourse& run) {
    run.ResetWalker();
    return FINISH;
}

}  // namespace search

namespace {

using namespace search;

enum { CODE, ARG1, ARG2 };  // of the commands that have only arguments

Flow Emotion(SearchCourse& run, const Command& command) {
    // The old sign is removed first, so that two of them don't show at once.
    run.DeleteEffect(SearchCourse::EFF_TYPE_EMOTION);
    run.AddEffectEmotion(command[ARG1]);
    return FINISH;
}

Flow Anime(SearchCourse& run, Command& command) {
    enum { SEB = 1, FRAME };
    run.playerOverwriteSeb_ = command[SEB];
    // The frame is lent to the walker for one step and taken back below. The command thus keeps
    // its own place in the animation, whatever else changes playerFrame_ between two calls.
    run.playerFrame_ = command[FRAME];
    const bool played = run.AdvanceWalker();
    command[FRAME] = run.playerFrame_;
    return played ? FinishStanding(run) : WAIT;
}

Flow CheckTerm(SearchCourse& run) {
    const SearchEvent& event = run.GetEventRow();
    if (event.CheckTerm(run)) {
        event.AddCommandTrue(run);
        // The count is queued behind the event's own commands instead of being raised here. If one
        // of them clears the script, as giving up the growth does, the event isn't counted.
        run.AddCommandAddExeNum();
    } else {
        event.AddCommandFalse(run);
    }
    return FINISH;
}

Flow EventEnd(SearchCourse& run) {
    // Effects can name an event by its place in event_, and removing the first entry would shift
    // those places, so the running effects must be over first.
    if (!run.effect_.IsEmpty()) return WAIT;
    // The last event stays in the list, since the closing scene still uses its objects and Script
    // does nothing once there are no events.
    if (run.event_.Size() == 1) {
        run.AddCommandEventAllClear();
    } else {
        run.event_.RemoveElementAt(0);
    }
    return FinishStanding(run);
}

// Once there is research, a hint about a missing tool is followed by the researcher's offer to invent it.
Flow CallEvent(int index) {
    AppData& apdat = AppData::GetInstance();
    const bool started = apdat.StartEvent(index, Talk::TALK_DEFAULT, 0, "");
    const bool isHint = index >= EV_HEAL_SPOT_ADD_TALK && index <= EV_GROW_ADD_TALK;
    if (started && isHint && apdat.player_->CheckEventFlag(Player::FLAG_RESEARCH_OK)) {
        // The two groups of events run side by side: the hint two places after
        // EV_HEAL_SPOT_ADD_TALK leads to the offer two places after EV_HEAL_SPOT_VORLETT. Their
        // ids must therefore keep the same order.
        apdat.StartEvent(index - EV_HEAL_SPOT_ADD_TALK + EV_HEAL_SPOT_VORLETT, Talk::TALK_DEFAULT, 0, "");
    }
    return FINISH;
}

// STOP ends the command and also this call of Script, so the commands behind it wait for a later
// call.
Flow Show(const Ref<SubForm>& window) {
    AppData::Push(window);
    return STOP;
}

Flow AddReserveCasket(const Command& command) {
    // Everything after the code is handed over, however long it is. AddCommandAddReserveCasket
    // packs it the same way.
    AppData::GetInstance().player_->AddReserveCasket(Player::CASKET_TYPE_RED,
                                                     Array<int>(command.begin() + ARG1, command.end()));
    return STOP;
}

Flow CharFree(SearchCourse& run) {
    for (Array<int>& object : run.GetObjects()) {
        const int type = object[SearchEvent::OBJ_TYPE];
        if (type == SearchEvent::SHOW_CAUGHT || type == SearchEvent::SHOW_VORLETT) object[SearchEvent::OBJ_CAUGHT] = 1;
    }
    return FINISH;
}

Flow LeaveBehind(SearchCourse& run) {
    // The objects are put aside in dummyEvObj_, because EventEnd takes the event out of the list.
    run.dummyEvObj_.Add(run.GetObjects());
    run.ClearEffect();
    return FINISH;
}

Flow Ignore(SearchCourse& run) {
    run.WalkOneStep();
    // The party walks on until it is REACH beyond the object, and only then is the object left
    // behind.
    return run.playerPosX_ - GetMainX(run) < SearchCourse::REACH ? WAIT : LeaveBehind(run);
}

// Round an obstacle, which takes the longer the harder it is, and costs food.
Flow Detour(SearchCourse& run, Command& command) {
    enum { PROGRESS = 2, STEP, START_X, START_Y };
    enum { BEGIN, CURVE, PASSED };
    constexpr int WHOLE = 4096;
    run.playerOverwriteSeb_ = run.playerSeb_;
    run.AdvanceWalker();
    // Called back, the party turns round at once, and meets the obstacle again the next time.
    if (run.script_.Search(SearchCourse::SCR_SUSPEND) != -1) return END;
    // As long as this reports hunger, the detour stands still and its progress is kept.
    if (run.CheckHungry()) return WAIT;
    if (command[STEP] == PASSED) return LeaveBehind(run);
    if (command[STEP] == BEGIN) {
        command[START_X] = run.GetPlayerX();
        command[START_Y] = ToInt(run.playerPosY_);
        command[PROGRESS] = 0;
        command[STEP] = CURVE;
        return WAIT;
    }
    // The higher the rank, the smaller the step. At rank level 0 it is 4096 / 96 = 42 and the
    // curve takes 98 calls; at level 1 it is 4096 / 192 = 21 and takes 196.
    command[PROGRESS] += WHOLE / (run.course_->GetArea()->GetRankLv() * 96 + 96);
    if (command[PROGRESS] > WHOLE) {
        // Held at the end of the curve, so the last position is 36 to the right of the start and
        // at the same height. The next call then leaves the obstacle behind.
        command[PROGRESS] = WHOLE;
        command[STEP] = PASSED;
    }
    const int x0 = command[START_X], y0 = command[START_Y];
    const auto [x, y] = Graph::Bezier(x0, y0, x0 + 16, y0 + 10, x0 + 36, y0, command[PROGRESS]);
    run.playerPosX_ = x;
    run.playerPosY_ = y;
    return WAIT;
}

void PlantFlag(SearchCourse& run) {
    run.clearFlag_ = YES;
    run.AddEffectClearFlag(run.GetPlayerX() + SearchCourse::REACH, 0);
    // The window shares ownership of the run, so the run must already be held by a shared pointer,
    // as the one from Load is.
    AppData::Push(SubForm::CreateSearchEnd(run.shared_from_this()));
}

// Steps that break out of the switch move on to the next one with the counter back at 0; those
// that return WAIT stay where they are.
Flow EventAllClear(SearchCourse& run, Command& command) {
    enum { STEP = 1, COUNTER };
    enum { BEGIN, BEFORE_FLAG, AFTER_REPORT, CHEER };
    constexpr int CHEERS = 3;
    switch (command[STEP]) {
        case BEGIN:
            run.course_->GetArea()->drawObject_ = NO;
            for (Array<int>& object : run.GetObjects()) object[SearchEvent::OBJ_SHOW] = 1;
            run.playerFrame_ = 0;
            break;
        case BEFORE_FLAG:
            // The counter is raised before the test, so 20 calls pass and the flag is planted on
            // the 21st.
            if (++command[COUNTER] <= 20) return WAIT;
            PlantFlag(run);
            break;
        case AFTER_REPORT:
            if (++command[COUNTER] <= 10) return WAIT;
            run.PlayWalker(RESBODY_SEB_JOY_JUMP_RIGHT);
            break;
        default:
            // A jump is counted when its animation has played through, and the third one ends the
            // scene.
            if (!run.AdvanceWalker() || ++command[COUNTER] < CHEERS) return WAIT;
            run.courseClear_ = YES;
            // Without events Script returns false from now on. The return below leaves before the
            // lines that write to the command, which has been cleared with the script.
            run.event_.Clear();
            run.ClearScript();
            return END;
    }
    command[STEP]++;
    command[COUNTER] = 0;
    return WAIT;
}

Flow Execute(SearchCourse& run, Command& command) {
    // clang-format off
    switch (command[CODE]) {
        case SearchCourse::SCR_EMOTION: return Emotion(run, command);
        // A wait of 30 holds the queue for 29 calls and finishes on the 30th. With 1 or less it
        // finishes at once.
        case SearchCourse::SCR_WAIT: return --command[ARG1] > 0 ? WAIT : FINISH;
        case SearchCourse::SCR_ANIME: return Anime(run, command);
        case SearchCourse::SCR_CHECK_TERM: return CheckTerm(run);
        case SearchCourse::SCR_ADD_EXENUM: run.GetEventRow().exeNum_++; return FINISH;
        case SearchCourse::SCR_EVENT_END: return EventEnd(run);
        case SearchCourse::SCR_EVENT_ALL_CLEAR: return EventAllClear(run, command);
        case SearchCourse::SCR_SEARCH_END: run.ClearScript(); return END;
        case SearchCourse::SCR_SUSPEND: return END;
        case SearchCourse::SCR_IGNORE: return Ignore(run);
        case SearchCourse::SCR_DETOUR: return Detour(run, command);
        case SearchCourse::SCR_FLYING_ObJ: run.AddEffectPopEventObj(0, command[ARG1]); return FINISH;
        case SearchCourse::SCR_CHAR_FREE: return CharFree(run);
        case SearchCourse::SCR_CALL_EVENT: return CallEvent(command[ARG1]);
        case SearchCourse::SCR_TALK: return Show(SubForm::MakeTalkForm(command[ARG1], Talk::TALK_DEFAULT, 0));
        case SearchCourse::SCR_TALK_CHAR: return Show(SubForm::MakeTalkForm(command[ARG1], Talk::TYPE_CHARACTER, command[ARG2]));
        case SearchCourse::SCR_TALK_ENEMY: return Show(SubForm::MakeTalkForm(command[ARG1], Talk::TYPE_ENEMY, command[ARG2]));
        case SearchCourse::SCR_RESCUE_EVENT: return Show(SubForm::CreateRescueEvent(command[ARG1], command[ARG2]));
        case SearchCourse::SCR_ADD_RESERVE_CASKET: return AddReserveCasket(command);
        case SearchCourse::SCR_DESTRUCT_OBJ: return DestructObj(run, command);
        case SearchCourse::SCR_GET_POINT: return GetPoint(run, command);
        case SearchCourse::SCR_SHOVEL: return Shovel(run, command);
        case SearchCourse::SCR_OPEN_CASKET: return OpenCasket(run, command);
        case SearchCourse::SCR_SEARCH_BATTLE: return SearchBattle(run, command);
        case SearchCourse::SCR_NORMAL_BATTLE: return NormalBattle(run, command);
        case SearchCourse::SCR_DASH_BATTLE: return DashBattle(run, command);
        case SearchCourse::SCR_BATTLE: return Battle(run, command);
        case SearchCourse::SCR_DINNER: return Dinner(run, command);
        case SearchCourse::SCR_SLEEP: return Sleep(run, command);
        case SearchCourse::SCR_USE_ITEM: return UseItem(run, command);
        case SearchCourse::SCR_CHECK_GROW: return CheckGrow(run, command);
        case SearchCourse::SCR_GROW: return Grow(run, command);
        default: return WAIT;
    }
    // clang-format on
}

}  // namespace

// The queue runs one command at a time here, since it knows neither GO_ON nor END.
bool SearchCourse::Script() {
    if (!HasEvents()) return false;
    Flow flow = GO_ON;
    // FINISH and GO_ON carry on within the same call, so a row of quick commands takes no extra
    // time; WAIT, STOP and END leave the loop. The events are looked at again in each round, as a
    // command can clear them.
    while ((flow == FINISH || flow == GO_ON) && HasEvents() && !script_.IsEmpty()) {
        script_.Run([&](Command& command) {
            flow = Execute(*this, command);
            // WAIT and GO_ON both keep the command at the front. The difference lies in the loop,
            // which calls it again at once for GO_ON and leaves it for a later call for WAIT.
            return flow == WAIT || flow == GO_ON ? WAITS : DONE_FOR_NOW;
        });
    }
    // False tells the caller that the run is over or called back, the same answer as for a run
    // without events.
    return flow != END;
}

void SearchCourse::AddCommandFlyingObj(int objID) {
    const Array<int>& object = GetObjects()[objID];
    // The place in the current event's objects goes first, where Execute and CheckScript look for
    // it. The position fills up the four arguments that the saved format lists.
    AddCommand({SCR_FLYING_ObJ, objID, 0, object[SearchEvent::OBJ_X], object[SearchEvent::OBJ_Y]});
}

void SearchCourse::AddCommandAddReserveCasket(const Array<int>& info) {
    // The array is first filled with the code, and the copy then overwrites all but the front: two
    // numbers of info give a command of three.
    Command command(ARG1 + info.Length(), SCR_ADD_RESERVE_CASKET);
    std::ranges::copy(info, command.begin() + ARG1);
    script_.Add(command);
}

}  // namespace sorel::game
