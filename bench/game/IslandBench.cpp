// Frames, steps and building, each beside the quads of a frame.
#include <fmt/format.h>

#include "app/canvas/Canvas.h"
#include "game/BusyIsland.h"
#include "game/FrameQuads.h"
#include "game/GameBench.h"
#include "game/battle/Arena.h"
#include "game/island/map/Map.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/ChipModel.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game::bench {
namespace {

constexpr int YEAR_FIVE_GUESTS = 30;
constexpr int FRAMES = 20;           // of a round
constexpr int STEPS = 200;           // likewise
constexpr int SETTLING_STEPS = 600;  // until the inhabitants no longer all do the same

GameForm& Screen() { return *AppData::GetInstance().frmGame_; }
Map& HomeMap() { return *AppData::GetInstance().player_->GetHomeMap(); }

// Throws when another form is on top, since the steps would then be timed on an island that stands
// still.
void StepWithoutDrawing() {
    if (!Screen().IsTopForm())
        throw InvalidOperationException("A window has stopped the island: " +
                                        FormManager::GetInstance().GetTopForm()->ToString());
    Screen()._update(0);
}

// Windows are passed before each step, because StepWithoutDrawing throws on an open one, and once
// more at the end, because the last step may have opened another.
void LetLive(RunningGame& game, int steps) {
    for (; steps > 0; steps--) {
        game.PassWindows();
        StepWithoutDrawing();
    }
    game.PassWindows();
}

void LookAt(const MapChip& chip) { Screen().SetCursor(chip.GetCenter()[0], chip.GetCenter()[1], true); }
void LookAtMiddle() { LookAt(*HomeMap().GetAryMapChip(HomeMap().GetWidthNum() / 2, HomeMap().GetHeightNum() / 2)); }

std::string Census() {
    const auto [residents, monsters, guests] = Crowd::Present();
    return fmt::format("{} residents, {} monsters, {} guests", residents, monsters, guests);
}

// The guests are topped up only after the settling steps, so that their number is right when the
// measuring starts.
struct HomeIsland : RunningGame {
    HomeIsland() : RunningGame(YearFive()) {
        LetLive(*this, SETTLING_STEPS);
        TopUpGuests(YEAR_FIVE_GUESTS);
        LookAtMiddle();
    }
};

struct FullIsland : RunningGame {
    explicit FullIsland() : RunningGame(YearFive()) {
        Make(Map::MAX_SIDE, Crowd::Largest());
        Screen().SetScale(Screen().GetScaleMin());
        LookAtMiddle();
    }

    // Replaces the island and lets it settle, which makes it costly; callers do it outside the
    // timed part. The number of guests is remembered for KeepFull.
    void Make(int side, const Crowd& crowd) {
        guests = crowd.guests;
        ReplaceHomeIsland(side, crowd);
        LetLive(*this, SETTLING_STEPS);
        KeepFull();
    }

    // Called before a round, since guests may have gone during the steps of the last one.
    void KeepFull() {
        PassWindows();
        TopUpGuests(guests);
    }

    // Set to 0 before the constructor's body runs, so the value that Make stores there stays.
    int guests = 0;
};

// Measures a side against sending the quads of one frame. Both are divided by their own number of
// runs, so the ratio sets one run of ours, be it a frame, a step or a building, beside one sending
// of the quads.
Comparison BesideQuads(RunningGame& game, const std::string& picture, const Side& ours) {
    for (int frame = 0; frame < FRAMES; frame++) game.Step();  // pictures are decoded, and shaders compiled
    FrameQuads quads;
    // Each round records a new frame with the watch stopped and then sends it FRAMES times. The
    // recording also moves the game on by a frame, so the quads stay close to what ours has just
    // drawn.
    Comparison result = Compare(ours, {[&] { quads.Send(); }, FRAMES, [&] { quads.RecordFrame(); }});
    game.SavePicture(picture);
    // Count gives the quads of the last round's frame, and the census is taken after all rounds.
    result.remark = fmt::format("{} quads; {}", quads.Count(), Census());
    return result;
}

Comparison MeasureFrames(RunningGame& game, const std::string& picture, const std::function<void()>& prepare) {
    const auto frame = [&] {
        game.Step();
        // Waits for the graphics card within the timing, as Send does too; otherwise only the
        // handing over of the work would be measured.
        FinishDrawing();
    };
    return BesideQuads(game, picture, {frame, FRAMES, prepare});
}

const GameBench ISLAND_FRAME("IslandFrame", 1.25, [] {
    HomeIsland game;
    return MeasureFrames(game, "IslandFrame", [&] { game.PassWindows(); });
});

const GameBench FULL_ISLAND_FRAME("FullIslandFrame", 1.5, [] {
    FullIsland game;
    return MeasureFrames(game, "FullIslandFrame", [&] { game.KeepFull(); });
});

const GameBench MENU_FRAME("MenuFrame", 1.25, [] {
    HomeIsland game;
    const Ref<SubForm> list = MakeRef<SubForm>(SubForm::TYPE_ITEM_LIST);
    list->value1_ = SubForm::ITEM_TAB_ALL;
    Screen().Push(list);
    return MeasureFrames(game, "MenuFrame", [&] {
        // With the list closed, the rounds would quietly measure the bare island.
        if (game.Top() != list) throw InvalidOperationException("The item list isn't on top.");
    });
});

// A press in each round keeps the blows coming.
const GameBench BATTLE_FRAME("BattleFrame", 1.25, [] {
    HomeIsland game;
    const Ref<BattleForm> battle = Meet({.foes = {SOCKLING, TEACRAB, WELLYHOP}, .level = 45, .foreground = true});
    // The opening of the battle is stepped through first, so that the rounds start where a key
    // press is awaited.
    game.StepUntil([&] { return battle->IsAlive() && battle->state_ == BattleForm::STATE_MAIN_INPUT; });
    return MeasureFrames(game, "BattleFrame", [&] {
        if (!battle->IsAlive() || battle->state_ >= BattleForm::STATE_WIN)
            throw InvalidOperationException("The battle is over.");
        game.Press(Keys::Select);
    });
});

// A step may take a tenth of the time of the quads: beside 2 ms, it is marked from above 0.2 ms
// on.
const GameBench ISLAND_STEP("IslandStep", 0.1, [] {
    FullIsland game;
    return BesideQuads(game, "IslandStep", {StepWithoutDrawing, STEPS, [&] { game.KeepFull(); }});
});

// The press of the key on a path in the middle of the island.
const GameBench BUILD("Build", 1, [] {
    FullIsland game;
    const ChipModel& model = HomeMap().woodStockPos_[0]->GetModel();
    // Lives on across the rounds, so the search goes on behind the last site and each round builds
    // on another chip.
    int next = HomeMap().AllChips().Length() / 2;
    Ptr<MapChip> site;
    const auto aim = [&] {
        game.PassWindows();
        do site = HomeMap().AllChips()[next++];
        while (!site->CheckBuild(&model));
        // Pays the wood for this building in advance, so that the cost can't stop a later round.
        game.GetPlayer().AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::WOOD, model.buildCost_);
        Screen().BuildMode(model.id_);
        LookAt(*site);
        Canvas::GetInstance().KeyClick(Keys::Select);
        Canvas::GetInstance().DecideKeyState();
    };
    const auto place = [&] {
        Screen().KeyBuilding();
        if (!site->building_->IsBuild()) throw InvalidOperationException("The key has built nothing.");
    };
    // Runs once in a round, because the site is taken afterwards and aim has to find the next one.
    return BesideQuads(game, "Build", {place, 1, aim});
});

// Compares the same step on a large and a small island instead of with quads, to show how its cost
// grows with map and crowd. At 0.1 ms on the small one, more than 2 ms on the large one is marked.
const GameBench STEP_GROWTH("StepGrowth", 20, [] {
    constexpr int SMALL_SIDE = 32, ROUNDS = 5;
    FullIsland game;
    const auto on = [&](int side, Crowd crowd) {
        // The island is made anew before every round, since both sides share one game. That takes
        // SETTLING_STEPS each time, hence the fewer rounds.
        return Side{StepWithoutDrawing, 2 * STEPS, [&game, side, crowd] { game.Make(side, crowd); }};
    };
    Comparison result =
        Compare(on(Map::MAX_SIDE, Crowd::Largest()), on(SMALL_SIDE, Crowd::Largest().Share(16)), ROUNDS);
    // The beside round comes last in Compare, so the census is that of the small island.
    result.remark = "beside " + Census();
    return result;
});

}  // namespace
}  // namespace sorel::game::bench
