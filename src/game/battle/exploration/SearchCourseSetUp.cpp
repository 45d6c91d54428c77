// A fresh run: which events it meets, and where.
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/ResBody.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Course.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {

namespace {

constexpr int START_X = -40;
constexpr int NO_EVENT = -1;
constexpr int KEY_RANGE = 10000;  // order keys are hundredths of a percent of the way

struct Planned {
    int key;  // decides the order, but not the place
    int event;
};

bool IsLevelReached(const Course& course, const Array<int>& row, int leastLv) {
    return row.Length() <= leastLv || row[leastLv] <= course.GetArea()->lv_;
}

Vector<Planned> PlanFixedEvents(const Course& course) {
    Vector<Planned> plan;
    for (const Array<int>& row : course.fixEvent_) {
        if (!IsLevelReached(course, row, Course::FIX_LEAST_LV)) continue;
        const int event = row[Course::FIX_EVENT];
        if (AppData::GetInstance().searchEventList_[event].Check()) plan.Add({row[Course::FIX_POSITION] * 100, event});
    }
    return plan;
}

// None when no row could ever give an event, as the draw would then go on for ever.
Vector<Array<int>> GetCandidates(const Course& course) {
    Vector<Array<int>> rows;
    bool drawable = false, reachable = true;
    for (const Array<int>& row : course.randomEvent_) {
        if (!IsLevelReached(course, row, Course::RANDOM_LEAST_LV)) continue;
        rows.Add(row);
        const int chance = row[Course::RANDOM_CHANCE];
        if (reachable && chance >= 0 && row[Course::RANDOM_EVENT] != NO_EVENT) drawable = true;
        if (chance >= 99) reachable = false;  // it always passes
    }
    if (!drawable) rows.Clear();
    return rows;
}

// The rows are tried in their order, round and round; a blank that passes begins the round anew.
int DrawEvent(const Vector<Array<int>>& candidates) {
    while (true) {
        for (const Array<int>& row : candidates) {
            if (AppData::GetRandInt(100) > row[Course::RANDOM_CHANCE]) continue;
            if (row[Course::RANDOM_EVENT] != NO_EVENT) return row[Course::RANDOM_EVENT];
            break;
        }
    }
}

// Some random events, then a battle, and so on.
void FillPlan(Vector<Planned>& plan, const Course& course) {
    const int count = DrawBetween(course.eventNum_);
    const Vector<Array<int>> candidates = GetCandidates(course);
    const int step = KEY_RANGE / (count + 1);
    int added = 0;
    const auto add = [&](int event) { plan.Add({++added * step, event}); };
    while (plan.Size() < count) {
        const int interval = std::max(DrawBetween(course.eventInterval_), 1);
        for (int i = 0; i < interval && plan.Size() < count && !candidates.IsEmpty(); i++) add(DrawEvent(candidates));
        if (plan.Size() < count) add(SearchCourse::EVENT_PLAIN_BATTLE);
    }
}

// Evenly, with the last one at the end.
Vector<SearchCourse::Event> PlaceEvents(const Course& course) {
    Vector<Planned> plan = PlanFixedEvents(course);
    FillPlan(plan, course);
    Lib::Sort(false, plan, [](const Planned& planned) { return planned.key; });
    Vector<SearchCourse::Event> events;
    for (int i = 0; i < plan.Size(); i++) {
        const int x = 100 * (i + 1) / plan.Size() * course.searchLength_ / 100;
        events.Add({plan[i].event, AppData::GetInstance().searchEventList_[plan[i].event].GetEventObj(x, 0)});
    }
    return events;
}

}  // namespace

void SearchCourse::StartSearch() {
    achievePoint_.Clear();
    perfect_ = active_ = YES;
    clearFlag_ = courseClear_ = NO;
    if (course_->searchBackMove_ == Course::BACK_MOVE_TYPE_GROUND) playerSeb_ = RESBODY_SEB_WALK_RIGHT;
    if (course_->searchBackMove_ == Course::BACK_MOVE_TYPE_WATER) playerSeb_ = RESBODY_SEB_SWIM_WALK_RIGHT;
    playerPosX_ = START_X;
    playerPosY_ = 0;
    playerHungry_ = GetHungryMax();
    ClearScript();
    ClearEffect();
    dummyEvObj_.Clear();  // what a failed run had passed would hang in the air ahead
    ResetDashEnemies();
    event_ = PlaceEvents(*course_);
}

}  // namespace sorel::game
