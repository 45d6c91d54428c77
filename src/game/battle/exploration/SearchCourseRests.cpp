// The commands of an exploration that take care of things: meals, sleep, the wear of tools and the growth of an area.
#include "base/math/Graph.h"
#include "game/battle/exploration/SearchCommands.h"
#include "game/ids/Events.h"
#include "game/ids/ResBody.h"
#include "game/island/people/Human.h"
#include "game/island/player/ThePlayer.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/data/Survival.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game::search {

namespace {

// Carries out the commands for meals, sleep, tool wear and growth, as small state machines that
// are called again with the same command until they finish. Progress is kept in the command's own
// numbers, so a saved game goes on at the same step. Longer scenes are made by putting other
// commands into the script: a meal places its animation in front of itself and queues the wear of
// the pot behind, and an accepted offer of growth queues the growing. Food is paid by adding a
// negative amount.
void PayFood(int amount) { ThePlayer().AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::FOOD, -amount); }

// Each goes in front of the one before, so they stand here in reverse.
void QueueMealScene(SearchCourse& run, bool cooked) {
    constexpr int PAUSE = 30;
    // Played from the front, this gives the hungry sign, a pause of 30, the eating, the heart and
    // another pause of 30, after which the meal's own command is reached again.
    run.InsertCommandWait(PAUSE);
    run.InsertCommandEmotion(EMOTION_ICON_HEART);
    run.InsertCommandAnime(cooked ? RESBODY_SEB_CAMP_EAT_RIGHT : RESBODY_SEB_PLANE_EAT_RIGHT);
    run.InsertCommandWait(PAUSE);
    run.InsertCommandEmotion(SearchCourse::EMOTION_HUNGRY);
}

// Members who are dead don't count, so a party whose living members have full HP doesn't sleep.
// Lost MP alone is no reason either.
bool IsAnybodyHurt() {
    for (const Ref<Enemy>& member : ThePlayer().GetForce()) {
        if (!member->IsDead() && !member->IsLifeMax()) return true;
    }
    return false;
}

void HealParty() {
    const Ptr<Survival> tent = ThePlayer().GetSurvival(Survival::TYPE_SLEEP);
    // Without a tent the rest gives 5 HP and, as 5 / 4 is cut to a whole number, 1 MP. A tent with
    // a value of 20 gives 20 HP and 5 MP, both held at the member's maximum.
    const int heal = tent ? tent->GetSearchEffectValue() : 5;
    for (const Ref<Enemy>& member : ThePlayer().GetForce()) {
        if (member->IsDead()) continue;
        member->battleHP_ = std::min(member->battleHP_ + heal, member->GetParam(Enemy::PARAM_HP_MAX));
        member->battleMP_ = std::min(member->battleMP_ + heal / 4, member->GetParam(Enemy::PARAM_MP_MAX));
    }
}

// An area at level 3 costs 12 food.
int GetGrowthCost(const Area& area) { return area.lv_ * 4; }

// The rest of the event is dropped, so it doesn't count as done.
Flow GiveUpGrowth(SearchCourse& run, bool playFalseScript) {
    // The script must be cleared before the new commands are added, or they would be dropped along
    // with the rest.
    run.ClearScript();
    if (playFalseScript) run.GetEventRow().AddCommandFalse(run);
    run.AddCommandEventEnd();
    return FINISH;
}

Flow OfferGrowth(SearchCourse& run, const Area& area) {
    AppData& apdat = AppData::GetInstance();
    const std::string food = Player::GetPointName(Player::FOOD);
    if (area.lv_ >= Area::LV_MAX) {
        apdat.AddPopup(Language::LT("<0>のLvは最大です", area.name_));
        return GiveUpGrowth(run, false);
    }
    // Having exactly the cost is enough.
    if (ThePlayer().GetResearchPoint(Player::FOOD) < GetGrowthCost(area)) {
        apdat.AddPopup(Language::LT("成長に必要な<0>が足りません", food));
        return GiveUpGrowth(run, true);
    }
    // The tabs split the text into the values for <0>, <1> and <2>: the cost, the name of the food
    // and the name of the area.
    const std::string words = fmt::format("{}\t{}\t{}", GetGrowthCost(area), food, area.name_);
    // The run keeps hold of the dialog so that the next call of CheckGrow can read the answer from
    // it.
    run.dialog_ = SubForm::MakeDialog(Language::LT("<co=255,50,50><0></co>個の<1>を消費して\n<2>を成長しますか", words),
                                      SubForm::BUTTONSTR_HAI_IIE);
    AppData::Push(run.dialog_);
    return WAIT;
}

}  // namespace

Flow Dinner(SearchCourse& run, Command& command) {
    enum { STEP = 1 };
    enum { BEGIN, EATEN };
    constexpr int COLD_MEAL_PERCENT = 30;
    const Ptr<Survival> pot = ThePlayer().GetSurvival(Survival::TYPE_EAT);
    // A broken pot counts as no pot: the meal is cold and no wear is queued.
    const bool cooked = pot && pot->break_ == NO;
    if (command[STEP] == BEGIN) {
        QueueMealScene(run, cooked);
        // The step is set before waiting, so when the scene is over the command comes back here to
        // pay and eat, and doesn't queue the scene twice.
        command[STEP] = EATEN;
        return WAIT;
    }
    PayFood(SearchCourse::GetEatNum());
    const int percent = cooked ? pot->GetSearchEffectValue() : COLD_MEAL_PERCENT;
    // The value is set, not added to what was left. With a maximum of 1000, a cold meal leaves it
    // at 300.
    run.playerHungry_ = percent * SearchCourse::GetHungryMax() / 100;
    if (cooked) run.AddCommandUseItem(pot->id_, 1);
    return FINISH;
}

Flow Sleep(SearchCourse& run, Command& command) {
    enum { STEP = 1, LOOPS = 3 };
    enum { APPROACH, ASLEEP, RESTED };
    switch (command[STEP]) {
        case APPROACH:
            if (!IsAnybodyHurt()) return FINISH;
            command[LOOPS] = 0;
            // The party walks until it is at most 1 short of the main object's x, and lies down
            // there.
            if (GetMainX(run) - run.playerPosX_ > 1) {
                run.WalkOneStep();
                return WAIT;
            }
            run.PlayWalker(RESBODY_SEB_BED_SLEEP);
            command[STEP] = ASLEEP;
            return WAIT;
        case ASLEEP:
            // The loops are counted only when the animation has played through, because && skips
            // the increment otherwise. After the second one the step changes, and the healing
            // follows on the next call.
            if (run.AdvanceWalker() && ++command[LOOPS] >= 2) command[STEP] = RESTED;
            return WAIT;
        default:
            HealParty();
            return FINISH;
    }
}

Flow UseItem(SearchCourse&, Command& command) {
    enum { TOOL = 1, USES };
    AppData& apdat = AppData::GetInstance();
    Survival& tool = apdat.survivalList_[command[TOOL]];
    // A tool that is already broken takes no more wear, so the event and the message come once, at
    // the use that breaks it.
    if (tool.break_ == NO && tool.UseSubLife(command[USES])) {
        apdat.eventList_[EV_FIRST_BREAK_SURVIVAL].ExeEvent();
        apdat.AddPopup(Language::LT("<0>が壊れました", tool.name_), ThePlayer().human_->characterIndex_);
    }
    return FINISH;
}

Flow CheckGrow(SearchCourse& run, Command& command) {
    enum { STEP = 1 };
    enum { ASK, ANSWERED };
    const Area& area = *run.course_->GetArea();
    // The exchange marks the question as asked before it is shown, so the next call goes on to the
    // answer.
    if (std::exchange(command[STEP], ANSWERED) == ASK) return OfferGrowth(run, area);

    // A loaded game has lost the question, which counts as a no.
    const Ref<SubForm> question = std::exchange(run.dialog_, nullptr);
    if (!question || question->result_ != SubForm::RESULT_YES) return GiveUpGrowth(run, true);
    PayFood(GetGrowthCost(area));
    run.AddCommandGrow();
    return FINISH;
}

// The experience comes in slices, so that the sign's bar is seen to rise.
Flow Grow(SearchCourse& run, Command& command) {
    enum { STEP = 1, COUNTER, GAIN, FANFARE_DUE };
    enum { BEGIN, WATER, RISE };
    if (command[STEP] == BEGIN) {
        const Ptr<Survival> can = ThePlayer().GetSurvival(Survival::TYPE_GROW);
        if (!can) return FINISH;
        command[GAIN] = can->GetSearchEffectValue();
        run.PlayWalker(RESBODY_SEB_WATER_RIGHT);
        command[STEP] = WATER;
        return WAIT;
    }
    if (command[STEP] == WATER) {
        if (!run.AdvanceWalker()) return WAIT;
        command[STEP] = RISE;
        command[COUNTER] = 0;
        return WAIT;
    }
    // With the counter starting at 0, the rise takes 30 calls, and the next one makes the walker
    // stand again.
    if (command[COUNTER] < 0 || command[COUNTER] >= 30) return FinishStanding(run);
    // Gives the experience due up to a frame. Paying the difference between two neighbouring
    // frames means that rounding loses nothing: if 3 are due at one frame and 5 at the next, the
    // slice is 2.
    const auto paidUntil = [&](int frame) { return Graph::Easing(0, command[GAIN], 20, frame, 80); };
    const int frame = command[COUNTER]++;
    const int slice = paidUntil(frame + 1) - paidUntil(frame);
    // GO_ON makes the interpreter call this command again at once. The counter has already moved
    // on, so it can't stay on the same frame.
    if (slice < 0) return GO_ON;
    // AddExp must stand on the left of &&, or the experience would stop once the fanfare has been
    // shown.
    if (run.course_->GetArea()->AddExp(slice) && command[FANFARE_DUE] == 1) {
        command[FANFARE_DUE] = 0;
        run.AddEffectLvUp(GetMainX(run), run.GetMainObject()[SearchEvent::OBJ_Y] - 20);
    }
    return WAIT;
}

}  // namespace sorel::game::search
