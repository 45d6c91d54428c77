/*
 * Sets up and steers expeditions for the tests: it prepares tools and courses in the shared
 * tables, opens an area's window as the game would, and presses on until a condition holds. The
 * tables are changed in place, so a course must be laid out before SetOut starts a run on it.
 */
#include "game/battle/exploration/Expedition.h"

#include "game/KeepPressing.h"
#include "game/battle/Arena.h"
#include "game/island/map/Map.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/Area.h"
#include "game/state/data/Course.h"
#include "game/state/data/Survival.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

PlayedIsland WithExplorers(int level) { return WithParty({TEACRAB, WELLYHOP}, level); }

void FindTool(int type) {
    (*std::ranges::find(AppData::GetInstance().survivalList_, type, &Survival::searchPlace_)).Find();
}

Course& LayOutBeach(const std::vector<int>& events, int length) {
    Course& course = AppData::GetInstance().courseList_[DRIFTWOOD_BEACH];
    const int count = static_cast<int>(events.size());
    course.fixEvent_.Resize(count);
    for (int i = 0; i < count; i++) course.fixEvent_[i] = {i, events[i]};
    // Equal ends fix the number of events, so the course meets the listed ones and no more.
    course.eventNum_ = {count, count};
    course.searchLength_ = length;
    return course;
}

Ref<SubForm> MakeAreaWindow(int area) {
    AppData& apdat = AppData::GetInstance();
    const Ref<SubForm> window = MakeRef<SubForm>(SubForm::TYPE_AREA_SELECT);
    window->chip_ = apdat.player_->GetCurrentMap()->GetAreaParent(&apdat.areaList_[area], true);
    return window;
}

SearchCourse& SetOut(RunningGame& game, int area) {
    // A reference to the player's own pointer, since the run is created only after the window is
    // confirmed.
    const Ref<SearchCourse>& run = game.GetPlayer().searchCourse_;
    FormManager::GetInstance().Push(MakeAreaWindow(area));
    ConfirmUntil(game, [&] { return run && run->IsActive() && run->processStep_ == SearchCourse::STEP_RUN; });
    return *run;
}

void ConfirmUntil(RunningGame& game, const std::function<bool()>& done) {
    game.StepUntil([&] { return done() || KeepPressing(game); }, 12000);
}

bool IsShowing(RunningGame& game, int type) { return game.TopScreen() && game.TopScreen()->type_ == type; }

}  // namespace sorel::game
