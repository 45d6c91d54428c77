// The commands of an exploration that bring something in: breaking, rummaging, digging and opening.
#include "game/battle/exploration/SearchCommands.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEffect.h"
#include "game/island/player/ThePlayer.h"
#include "game/state/AppData.h"
#include "game/state/data/Course.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/SearchEvent.h"

namespace sorel::game::search {

namespace {

// Marks a dug-up find without a monster, so that Rise can end the command instead of opening the
// casket.
constexpr int NO_GROUP = -1;

void AddPoints(int purse, int amount) { ThePlayer().AddResearchPoint(Player::RESEARCH_ADD_OTHER, purse, amount); }
// The commands wait for an animation by asking this in each step; it turns false once UpdataEffect
// has removed the last effect of the kind.
bool IsShown(const SearchCourse& run, int effect) { return run.CheckEffectNum(effect) > 0; }
bool IsCasket(int type) { return type == SearchEvent::SHOW_CASKET || type == SearchEvent::SHOW_WOOD_CASKET; }

bool IsObstacle(int type) {
    return type == SearchEvent::SHOW_OBJ_ROCK || type == SearchEvent::SHOW_OBJ_WOOD ||
           type == SearchEvent::SHOW_OBJ_GRASS;
}

// The place of the first such object of the current event, or -1.
int FindObject(SearchCourse& run, bool (*fits)(int type)) {
    const SearchCourse::Objects& objects = run.GetObjects();
    for (int i = 0; i < objects.Length(); i++) {
        if (fits(objects[i][SearchEvent::OBJ_TYPE])) return i;
    }
    return -1;
}

// A monster was inside: the walker starts, and then the battle is queued. True when it is.
bool Ambush(SearchCourse& run, int group, int counter, int startledAt, int battleAt) {
    // Compared with ==, so the emotion is added once, provided that the caller raises the counter
    // by one per step. The battle below uses a threshold instead and would be queued again on a
    // further call, so a caller must leave this step once it gets true.
    if (counter == startledAt) run.AddEffectEmotion(EMOTION_ICON_BIKKURI);
    if (counter < battleAt) return false;
    run.InsertCommandBattle(group, SearchCourse::NO_TIME_ZONE);
    return true;
}

namespace obstacle {

// Places in the command's row. DestructObj reads SEB without setting it, so whoever creates the
// command has to fill in the animation of the strokes.
enum { STEP = 1, SEB, COUNTER, HITS, KIND, VALUE, AMOUNT };
enum { BEGIN, STRIKE, LAST_STROKE, REWARD, CLEARED };
constexpr int HITS_NEEDED = 3;

void Strike(SearchCourse& run, Command& command) {
    const auto [frame, noLoop] = Player::GetNextLoopFrame(command[SEB], run.playerFrame_);
    run.playerFrame_ = frame;
    // A stroke counts only when the animation has come round, so the three hits needed are three
    // full rounds. The third one leads to LAST_STROKE in the next step.
    if (noLoop) return;
    const int dx = AppData::GetRand(-8, 8);
    const int dy = AppData::GetRand(-8, 8);
    run.AddEffect(RESEFFECT_SEB_CHIPS, GetMainX(run) + dx, dy - 8);
    if (++command[HITS] >= HITS_NEEDED) command[STEP] = LAST_STROKE;
}

// Picks the reward by the kind of obstacle; nothing is painted here. Each call also counts towards
// an achievement, even if the course then gives nothing, so it should run once per obstacle.
Course::Info DrawReward(SearchCourse& run) {
    switch (run.GetMainObject()[SearchEvent::OBJ_TYPE]) {
        case SearchEvent::SHOW_OBJ_ROCK:
            run.AddAchievePoint(SearchCourse::ACHIEVE_ROCK);
            return run.course_->GetRockInfo();
        case SearchEvent::SHOW_OBJ_WOOD:
            run.AddAchievePoint(SearchCourse::ACHIEVE_TREE);
            return run.course_->GetWoodInfo();
        case SearchEvent::SHOW_OBJ_GRASS:
            run.AddAchievePoint(SearchCourse::ACHIEVE_GRASS);
            return run.course_->GetGrassInfo();
        default:
            return std::nullopt;
    }
}

// Starts the animation of the reward and stores what TakeReward needs later. Points are credited
// only after their animation, whereas a casket joins the reserve at once and its animation is mere
// show.
void ShowReward(SearchCourse& run, Command& command, const Array<int>& info) {
    command[KIND] = info[Course::INFO_KIND];
    if (command[KIND] == Course::GET_EVENT_TYPE_POINT) {
        command[VALUE] = info[Course::INFO_VALUE];
        command[AMOUNT] = info[Course::INFO_AMOUNT];
        run.AddEffectGetPoint(command[VALUE], command[AMOUNT], GetMainX(run), 0);
    } else if (command[KIND] == Course::GET_EVENT_TYPE_ENEMY) {
        command[VALUE] = info[Course::INFO_VALUE];
        JumpOutOfSmoke(run, command[VALUE]);
    } else {
        ThePlayer().AddReserveCasket(Player::CASKET_TYPE_WOOD, info);
        run.AddEffectgetCasket(GetMainX(run), 0, SearchEvent::SHOW_CASKET);
    }
}

Flow FinishStroke(SearchCourse& run, Command& command) {
    const bool played = run.AdvanceWalker();
    // The obstacle flies off shortly before the stroke ends, so the blow is seen to land. Without
    // an obstacle among the objects, the max falls back to object 0, because the effect needs a
    // valid index.
    if (run.playerFrame_ == run.GetPlayerFrames() - 2) {
        run.AddEffectPopEventObj(0, std::max(FindObject(run, IsObstacle), 0));
        run.AddEffect(RESEFFECT_SEB_HIT_L, GetMainX(run), -8);
    }
    if (!played) return WAIT;
    run.HoldLastFrame();
    command[COUNTER] = 0;
    command[STEP] = REWARD;
    const Course::Info reward = DrawReward(run);
    // Without a reward there is no animation to wait for, so the command ends here and skips the
    // later steps.
    if (!reward) return FINISH;
    ShowReward(run, command, *reward);
    return WAIT;
}

// A monster startles the walker at step 22 and the battle follows at step 25, counted from the 0
// set in FinishStroke. Other rewards wait until their animation is gone.
Flow TakeReward(SearchCourse& run, Command& command) {
    command[COUNTER]++;
    if (command[KIND] == Course::GET_EVENT_TYPE_ENEMY) {
        return Ambush(run, command[VALUE], command[COUNTER], 22, 25) ? FinishStanding(run) : WAIT;
    }
    const bool points = command[KIND] == Course::GET_EVENT_TYPE_POINT;
    if (IsShown(run, points ? SearchCourse::EFF_TYPE_GET_POINT : SearchCourse::EFF_TYPE_GET_CASKET)) return WAIT;
    if (points) AddPoints(command[VALUE], command[AMOUNT]);
    // Leaving the step in the same call in which the points are credited keeps them from being
    // added twice.
    command[STEP] = CLEARED;
    return WAIT;
}

}  // namespace obstacle

namespace provisions {

enum { STEP = 1, PURSE, AMOUNT };
enum { BEGIN, RUMMAGE, SHOW };

// Picks a row at random and keeps it only if it passes its own chance, otherwise it tries again.
// The chances thus weigh the rows against one another, and at least one row must be able to pass,
// as there is no other way out of the loop.
void Choose(const Course& course, Command& command) {
    enum { ROW_CHANCE, ROW_PURSE, ROW_LOW, ROW_HIGH };
    while (true) {
        const Array<int>& row = course.getPoint_[AppData::GetRandInt(course.getPoint_.Length())];
        if (!PassesChance(row[ROW_CHANCE])) continue;
        command[PURSE] = row[ROW_PURSE];
        command[AMOUNT] = AppData::GetRand(row[ROW_LOW], row[ROW_HIGH]);
        return;
    }
}

}  // namespace provisions

namespace digging {

enum { STEP = 1, COUNTER, GROUP };
enum { BEGIN, DIG, PAUSE, RISE, AMBUSH };

Flow Begin(SearchCourse& run, Command& command) {
    // A casket lying in the open needs no shovel, so the work is handed to a new command and this
    // one ends.
    if (IsCasket(run.GetMainObject()[SearchEvent::OBJ_TYPE])) {
        run.DeleteEffect(SearchCourse::EFF_TYPE_EMOTION);
        run.AddCommandOpenCasket();
        return FINISH;
    }
    run.PlayWalker(RESBODY_SEB_SHOVEL_RIGHT);
    command[STEP] = DIG;
    return WAIT;
}

Flow Dig(SearchCourse& run, Command& command) {
    run.AdvanceWalker();
    // The find is decided at a single frame, the third from the end; before it the walker just
    // digs on. Moving to PAUSE in the same call keeps it from being decided twice.
    if (run.playerFrame_ != run.GetPlayerFrames() - 3) return WAIT;
    command[COUNTER] = 10;
    HideMainObject(run);
    const Course::Info find = run.course_->GetCasketInfo();
    if (!find) return FINISH;
    const bool monster = (*find)[Course::INFO_KIND] == Course::GET_EVENT_TYPE_ENEMY;
    command[GROUP] = monster ? (*find)[Course::INFO_VALUE] : NO_GROUP;
    // The casket is in the reserve from this moment, before its animation has been seen. A
    // monster's group is only remembered, for Rise and the battle.
    if (!monster) ThePlayer().AddReserveCasket(Player::CASKET_TYPE_WOOD, *find);
    run.AddEffectFindCasket(GetMainX(run), 0, ToFlag(monster));
    run.HoldLastFrame();
    command[STEP] = PAUSE;
    return WAIT;
}

Flow Rise(SearchCourse& run, Command& command) {
    // Waits until the casket has come up. One without a monster is finished then; one with a
    // monster is replaced by an open casket, from which the group's leader jumps.
    if (IsShown(run, SearchCourse::EFF_TYPE_FIND_CASKET)) return WAIT;
    if (command[GROUP] == NO_GROUP) return FinishStanding(run);
    HideMainObject(run);
    run.AddEffectOpenCasket(GetMainX(run), 0, Course::GET_EVENT_TYPE_ENEMY, command[GROUP]);
    command[STEP] = AMBUSH;
    return WAIT;
}

}  // namespace digging

namespace casket {

enum { STEP = 1, COUNTER, KIND, UNUSED, GROUP, SOURCE, PAUSE };
enum { APPROACH, SHOW, OPENED };
// Where the contents come from: the course is asked for them at the moment of opening, or they lie
// ready in casketInfo_.
enum { SOURCE_EVENT, SOURCE_COURSE };

// Opens the casket once Approach has brought the walker near. Contents other than a monster go to
// the reserve here, as wooden or red according to the object's look, and Show then merely waits
// for the animation.
Flow Lift(SearchCourse& run, Command& command) {
    run.PlayWalker(RESBODY_SEB_OPEN_CHEST_RIGHT);
    const Course::Info find = command[SOURCE] == SOURCE_COURSE ? run.course_->GetCasketInfo() : run.casketInfo_;
    if (!find) return FINISH;
    command[KIND] = (*find)[Course::INFO_KIND];
    if (command[KIND] == Course::GET_EVENT_TYPE_ENEMY) {
        command[GROUP] = (*find)[Course::INFO_VALUE];
        JumpOutOfSmoke(run, command[GROUP]);
    } else {
        const int type = run.GetMainObject()[SearchEvent::OBJ_TYPE];
        const bool wooden = type == SearchEvent::SHOW_WOOD_CASKET;
        ThePlayer().AddReserveCasket(wooden ? Player::CASKET_TYPE_WOOD : Player::CASKET_TYPE_RED, *find);
        run.AddEffectgetCasket(GetMainX(run), 0, type);
    }
    HideMainObject(run);
    command[STEP] = SHOW;
    command[COUNTER] = 0;
    return WAIT;
}

// A walker who is past the casket opens it from there.
Flow Approach(SearchCourse& run, Command& command) {
    const int place = FindObject(run, IsCasket);
    if (place < 0) return FINISH;
    // The difference keeps its sign, so it is negative for a walker beyond the casket and he
    // doesn't walk any further.
    if (run.GetObjects()[place][SearchEvent::OBJ_X] - run.playerPosX_ > SearchCourse::REACH) {
        run.WalkOneStep();
        return WAIT;
    }
    // He stands still for nine steps, and the tenth opens the casket.
    return ++command[PAUSE] < 10 ? WAIT : Lift(run, command);
}

// Waits for the lifted casket to vanish, or counts up to the battle: with COUNTER at 0 from Lift,
// the walker starts at step 14 and the battle is queued at step 15.
Flow Show(SearchCourse& run, Command& command) {
    command[COUNTER]++;
    if (command[KIND] != Course::GET_EVENT_TYPE_ENEMY) {
        if (!IsShown(run, SearchCourse::EFF_TYPE_GET_CASKET)) command[STEP] = OPENED;
        return WAIT;
    }
    if (!Ambush(run, command[GROUP], command[COUNTER], 14, 15)) return WAIT;
    // Set before returning, so the next call of OpenCasket ends the command instead of queueing a
    // second battle.
    command[STEP] = OPENED;
    return GO_ON;
}

}  // namespace casket

}  // namespace

// Called once per step, with STEP remembering how far the command has come: the strokes, the last
// stroke that throws the obstacle away, the reward, and the end. WAIT keeps the command for the
// next step.
Flow DestructObj(SearchCourse& run, Command& command) {
    using namespace obstacle;
    switch (command[STEP]) {
        case BEGIN:
            run.DeleteEffect(SearchCourse::EFF_TYPE_EMOTION);
            run.PlayWalker(command[SEB]);
            command[STEP] = STRIKE;
            return WAIT;
        case STRIKE:
            Strike(run, command);
            return WAIT;
        case LAST_STROKE:
            return FinishStroke(run, command);
        case REWARD:
            return TakeReward(run, command);
        default:
            return FinishStanding(run);
    }
}

// The purse and the amount are chosen at the start, shown in the middle of the animation and
// credited at the end, so all three stages rely on the same two values in the command.
Flow GetPoint(SearchCourse& run, Command& command) {
    using namespace provisions;
    switch (command[STEP]) {
        case BEGIN:
            Choose(*run.course_, command);
            run.PlayWalker(RESBODY_SEB_HARVEST_RIGHT);
            command[STEP] = RUMMAGE;
            return WAIT;
        case RUMMAGE:
            if (run.AdvanceWalker()) {
                run.HoldLastFrame();
                command[STEP] = SHOW;
            } else if (run.playerFrame_ == FRAME_OF_FIND) {
                HideMainObject(run);
                run.AddEffectGetPoint(command[PURSE], command[AMOUNT], GetMainX(run), 0);
            }
            return WAIT;
        default:
            // The points are credited when their animation has gone, and the command ends in the
            // same call, so they count once.
            if (IsShown(run, SearchCourse::EFF_TYPE_GET_POINT)) return WAIT;
            AddPoints(command[PURSE], command[AMOUNT]);
            return FinishStanding(run);
    }
}

Flow Shovel(SearchCourse& run, Command& command) {
    using namespace digging;
    switch (command[STEP]) {
        case BEGIN:
            return Begin(run, command);
        case DIG:
            return Dig(run, command);
        case PAUSE:
            if (++command[COUNTER] > 5) {
                command[STEP] = RISE;
                // Starts the count for the ambush afresh, as Dig left another number in COUNTER.
                // Rise doesn't touch it, so the monster's steps run from 1.
                command[COUNTER] = 0;
            }
            return WAIT;
        case RISE:
            return Rise(run, command);
        default:
            // Only a find with a monster gets here: the walker starts at the 14th step and the
            // battle is queued at the 15th, which also ends the command.
            return Ambush(run, command[GROUP], ++command[COUNTER], 14, 15) ? FinishStanding(run) : WAIT;
    }
}

Flow OpenCasket(SearchCourse& run, Command& command) {
    using namespace casket;
    // Approach runs Lift itself and moves on to SHOW, so the opening has no step of its own here.
    // Any step other than these two ends the command with the walker standing.
    if (command[STEP] == APPROACH) return Approach(run, command);
    return command[STEP] == SHOW ? Show(run, command) : FinishStanding(run);
}

}  // namespace sorel::game::search
