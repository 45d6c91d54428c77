// Where the party goes next: on with the story when it is strong enough, else to train, and now and then for fun.
#include "game/autoplay/Errands.h"
#include "game/autoplay/Milestones.h"
#include "game/autoplay/Strength.h"
#include "game/autoplay/Travel.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/island/people/Human.h"
#include "game/state/data/Course.h"
#include "game/state/data/Survival.h"
#include "game/subscreens/islands/IslandInfo.h"

namespace sorel::game::play {
namespace {

constexpr int FIT_AT_HOME = 90, FIT_ABROAD = 60;  // percent
constexpr float MONTHS_BETWEEN_OUTINGS = 0.7F;
constexpr float LONGEST_PAUSE = 3;  // months between two attempts at an area
constexpr int ARENA_MARGIN = 6, REMATCH_MARGIN = 8;

struct Trip {
    Ptr<Area> area;
    int course = 0;
    bool isOuting = false;
};

bool IsArena(const Area& area) { return area.GetIsLand()->colosseumFlag_ == YES; }

bool HasBoss(const Area& area) {
    return Any(area.eventObj_, [](const Array<int>& object) { return object[Area::OBJ_KIND] == Area::OBJ_KIND_ENEMY; });
}

// Such an area is left out of OpenAreas: at once when its break is forced, otherwise only when it
// is broken and cleared too.
bool IsLand(const Area& area) { return area.forceBreak_ == YES || (area.break_ == YES && area.IsClearCourse()); }

int HereIsland() { return Me().IsCharSearchMap() ? Me().GetSearchMap()->id_ : Me().GetHomeIsland()->id_; }

std::vector<Ptr<Area>> OpenAreas() {
    std::vector<Ptr<Area>> areas;
    for (Area& area : World().areaList_) {
        if (area.IsHide() || IsLand(area) || !area.GetIsLand()->IsFindIsland()) continue;
        // An arena on another island counts as open only while the medals reach the cost; one on
        // this island needs none here.
        if (IsArena(area) && area.islandIndex_ != HereIsland() && Medals() < IslandInfo::COLOSSEUM_COST) continue;
        if (!area.GetOpenCourse().IsEmpty()) areas.push_back(&area);
    }
    // Easiest first, since ChooseTrip takes the first area that is ready. In ChooseTraining a tie
    // goes to the later one.
    std::ranges::stable_sort(areas, {}, [](Ptr<Area> area) { return area->lv_; });
    return areas;
}

// Nine tenths of the area's level, rounded down, and one more for a boss: level 50 with a boss
// asks for 46. The limit caps this, or a party that can grow no further would never be ready. The
// arena's margin in a hard game has no such cap.
int LevelFor(const Area& area) {
    if (IsArena(area) && IsHard()) return area.lv_ + ARENA_MARGIN;
    return std::min(area.lv_ * 9 / 10 + HasBoss(area), LevelLimit());
}

// Fear wears off: the easier areas may teach too little to bring the missing levels.
bool IsFeared(const Diary::Game& diary, const Area& area) {
    // In a hard game time does not help: only levels end the fear. A party at the level limit
    // fears nothing, because the level to retry is capped there.
    if (!IsHard() && Months() >= diary.notBefore.at(area.id_)) return false;
    return PartyLevel() < std::min(diary.levelToRetry.at(area.id_), LevelLimit());
}

// Cleared, not feared and at least eight levels below the party: an area of level 20 is easy from
// party level 28 on.
bool IsEasy(const Diary::Game& diary, const Area& area) {
    return area.IsClearCourse() && area.lv_ + REMATCH_MARGIN <= PartyLevel() && !IsFeared(diary, area);
}

// The hardest that is safe, and rather nearby.
Trip ChooseTraining(const Diary::Game& diary, const std::vector<Ptr<Area>>& areas) {
    constexpr int WORTH_OF_STAYING = 2;
    Trip trip;
    int best = INT_MIN;
    for (const Ptr<Area> area : areas) {
        if (!area->IsClearCourse() || IsArena(*area)) continue;
        // Areas that are too hard or feared score below zero, so they are taken only when nothing
        // safe is open, and then the lowest level wins. At party level 20, a safe area of level 18
        // on this island scores 20 and beats one of level 19 elsewhere, but it loses the tie
        // against a later one of level 20.
        const int level = LevelFor(*area) > PartyLevel() + 2 || IsFeared(diary, *area) ? -area->lv_ : area->lv_;
        const int score = level + (area->islandIndex_ == HereIsland() ? WORTH_OF_STAYING : 0);
        if (score >= best) std::tie(trip.area, best) = std::pair(area, score);
    }
    return trip;
}

// The island whose survey is nearest to its end.
Trip ChooseSurvey(const Diary::Game& diary, const std::vector<Ptr<Area>>& areas) {
    Trip trip;
    int most = -1;
    for (const Ptr<Area> area : areas) {
        const int achieved = area->GetIsLand()->GetAchieveRatio();
        // With equal ratios the earlier area stays, which is the easier one.
        if (achieved >= 100 || achieved <= most || IsArena(*area) || !IsEasy(diary, *area)) continue;
        std::tie(trip.area, most) = std::pair(area, achieved);
    }
    return trip;
}

// Rather a course that was never walked.
Trip ChooseOuting(const Diary::Game& diary, const std::vector<Ptr<Area>>& areas) {
    for (const Ptr<Area> area : areas) {
        if (!IsEasy(diary, *area)) continue;
        const int course = FindRow(area->GetOpenCourse(), [](const Ref<Course>& open) { return open->clearNum_ == 0; });
        if (course != -1) return {area, course, true};
    }
    Trip trip = ChooseSurvey(diary, areas);
    if (!trip.area) trip = ChooseTraining(diary, areas);
    // Set for the fallbacks too, so that Leave puts off the next outing whichever way the area was
    // found.
    trip.isOuting = true;
    return trip;
}

// An uncleared area that is ready comes first. One that is too hard, feared or still in its pause
// asks for training instead, as long as the party can grow; an arena does so only after the last
// boss. An empty trip means that there is nowhere to go now.
Trip ChooseTrip(const Diary::Game& diary) {
    const std::vector<Ptr<Area>> areas = OpenAreas();
    bool mustTrain = IsHard() && !IsLastBossBeaten() && PartyLevel() < LevelLimit();
    for (const Ptr<Area> area : areas) {
        if (area->IsClearCourse()) continue;
        const bool isReady = PartyLevel() >= LevelFor(*area) && !IsFeared(diary, *area);
        if (isReady && Months() >= diary.notBefore.at(area->id_)) return {area};
        mustTrain |= (!IsArena(*area) || IsLastBossBeaten()) && PartyLevel() < LevelLimit();
    }
    // Also trains when the party lags behind the highest level by more than a tenth: with 40 as
    // the highest, 35 trains and 36 does not.
    if (mustTrain || PartyLevel() * 10 < HighestLevel() * 9) return ChooseTraining(diary, areas);
    return Months() >= diary.nextOuting ? ChooseOuting(diary, areas) : Trip{};
}

// The first 300 steps need no meal. Without a usable pot a meal lasts 300 * 30 / 100 = 90 steps,
// so a course of 500 steps takes 200 / 90, rounded up to 3 meals, on top of the departure cost.
// The sum is capped at what the store can hold, or the party would wait for ever.
int FoodFor(const Trip& trip) {
    constexpr int STEPS_AT_FIRST = 300, COLD_MEAL = 30;
    const Course& course = *trip.area->GetOpenCourse()[trip.course];
    const Ptr<Survival> pot = Me().GetSurvival(Survival::TYPE_EAT);
    const int stepsPerMeal =
        STEPS_AT_FIRST * (pot && pot->IsUsable() ? pot->GetLvData().searchEffect_[0] : COLD_MEAL) / 100;
    const int steps = ToInt(static_cast<float>(course.GetLength()) / course.GetMoveSpeed());
    const int meals = (std::max(steps - STEPS_AT_FIRST, 0) + stepsPerMeal - 1) / stepsPerMeal;
    return std::min(trip.area->GetDepartureCost() + meals * SearchCourse::GetEatNum(),
                    Me().GetResearchPointMax(Player::FOOD));
}

bool IsFit() {
    const int least = Me().IsCharSearchMap() ? FIT_ABROAD : FIT_AT_HOME;
    return std::ranges::all_of(FrontRow(), [&](const Ref<Enemy>& member) { return HealthOf(*member) >= least; });
}

// Keeps the start of the wait in hungrySince, where -1 means no wait, and the longest wait so far.
// It writes to the diary, so it should be asked only when food is the one thing missing.
bool WaitsForFood(Diary::Game& diary, const Trip& trip) {
    const bool waits = Food() < FoodFor(trip);
    if (!waits || diary.hungrySince < 0) diary.hungrySince = waits ? Months() : -1;
    if (waits) diary.longestFoodWait = std::max(diary.longestFoodWait, Months() - diary.hungrySince);
    return waits;
}

// Only who sits in front matters, not the order. A line-up shorter than the front row is compared
// as far as it goes.
bool WantsOtherFront() {
    const Monsters best = BestLineUp();
    const int seats = std::min<int>(Player::FORCE_LINE_MAX, std::ssize(best));
    return !std::all_of(best.begin(), best.begin() + seats,
                        [](const Ref<Enemy>& monster) { return monster->IsMainForce(); });
}

void Leave(Hands& hands, const Trip& trip) {
    Diary::Game& diary = hands.diary.game;
    SetOut(hands, *trip.area, trip.course);
    hands.sitting.Tell(fmt::format("sets out for {} ({}, level {}) at level {}", Language::LT(trip.area->name_),
                                   trip.area->id_, trip.area->lv_, PartyLevel()));
    diary.runs++;
    if (trip.isOuting) diary.nextOuting = Months() + MONTHS_BETWEEN_OUTINGS;
    // Only areas not yet cleared count as attempts. The pause grows by 0.6 months with each, 0.6,
    // 1.2, 1.8 and so on, and stays at 3 from the fifth on. LearnFromDefeat may lengthen it later.
    if (trip.area->IsClearCourse()) return;
    const int attempts = ++diary.attempts.at(trip.area->id_);
    diary.notBefore.at(trip.area->id_) = Months() + std::min(0.6F * static_cast<float>(attempts), LONGEST_PAUSE);
}

}  // namespace

bool Explore(Hands& hands) {
    // The story's next step may still be in the queue.
    if (Me().state_ != Player::STATE_NORMAL || !Me().delayEventStock_.IsEmpty()) return false;
    const Trip trip = ChooseTrip(hands.diary.game);
    const bool isHere = trip.area && trip.area->islandIndex_ == HereIsland();
    // Abroad, the party turns back for a trip to another island, for poor health or for a change
    // of the front row. This comes before the question of food, so it does not wait for food
    // abroad when it has to go home anyway.
    if (Me().IsCharSearchMap() && (!isHere || !IsFit() || WantsOtherFront()))
        return Fulfil(hands, {"goes home", 0, GoHome});
    // Time without a goal or spent on healing is not a wait for food, so the count starts afresh.
    if (!trip.area || !IsFit()) hands.diary.game.hungrySince = -1;
    if (!trip.area || !IsFit() || WaitsForFood(hands.diary.game, trip)) return false;
    if (isHere) {
        Leave(hands, trip);
        return true;
    }
    const Island& island = *trip.area->GetIsLand();
    // The wish may hold the island by reference because Fulfil calls it before it returns. Setting
    // out is left to a later call that finds the party on that island.
    return Fulfil(hands, {"sails to " + Language::LT(island.GetName()), 0, [&](Hands& same) { Sail(same, island); }});
}

}  // namespace sorel::game::play
