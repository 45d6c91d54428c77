#include <gtest/gtest.h>

#include "Allocations.h"
#include "game/BusyIsland.h"
#include "game/RunningGame.h"
#include "game/screens/island/GameForm.h"

namespace sorel::game {
namespace {

// While its people live, and nothing is drawn. The first steps find out how long each one's lists become; later ones
// only take memory when an event begins.
TEST(FrameMemory, AStepOfAFullTownAllocatesNothing) {
    if (Allocations() == 0) GTEST_SKIP() << "A sanitizer looks after the memory.";
    RunningGame game(YearFive());
    constexpr int SETTLING_STEPS = 1200, STEPS = 600, WITH_EVENTS = 10;
    int loud = 0;
    for (int i = 0; i < SETTLING_STEPS + STEPS; i++) {
        game.PassWindows();
        const long before = Allocations();
        game.State().frmGame_->_update(0);
        loud += i >= SETTLING_STEPS && Allocations() != before;
    }
    EXPECT_LE(loud, WITH_EVENTS);
}

// The others show a text or a picture that wasn't there before.
TEST(FrameMemory, MostFramesOfAFullTownAllocateNothing) {
    if (Allocations() == 0) GTEST_SKIP() << "A sanitizer looks after the memory.";
    RunningGame game(YearFive());
    constexpr int FRAMES = 300;
    game.Step(60);
    int quiet = 0;
    for (int i = 0; i < FRAMES; i++) {
        const long before = Allocations();
        game.Step();
        quiet += Allocations() == before;
    }
    EXPECT_GT(quiet, FRAMES * 3 / 4);
}

}  // namespace
}  // namespace sorel::game
