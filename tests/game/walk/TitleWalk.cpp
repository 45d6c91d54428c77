/*
 * Starts the game afresh in each of four windows and pictures the title at rest and again after
 * two presses of Select. Each start has a folder of its own, so none sees the settings or saves of
 * another.
 */
#include <gtest/gtest.h>

#include "ProgramStart.h"
#include "game/screens/start/TitleForm.h"
#include "game/screens/start/TitleScene.h"
#include "game/walk/Walk.h"
#include "host/Files.h"
#include "host/Settings.h"

namespace sorel::game {
namespace {

// The first thing that a player sees, in windows from a low one to the widest screens, each at two pixels a unit.
TEST(Walk, Title) {
    struct Window {
        const char *name, *locale, *width, *height;
    };
    // At two pixels a unit, 910 by 512 pixels make 455 by 256 units, and 1920 by 540 make 960 by
    // 270.
    for (const Window& window : {Window{"low", "en_US.UTF-8", "800", "600"},
                                 {"laptop", "ja_JP.UTF-8", "910", "512"},
                                 {"wide", "en_US.UTF-8", "1146", "480"},
                                 {"widest", "en_US.UTF-8", "1920", "540"}}) {
        SCOPED_TRACE(window.name);
        const auto start = [&] {
            // Size and locale have to be set before RunningGame is built, which starts up with
            // them.
            host::Settings::Set("window-width", window.width);
            host::Settings::Set("window-height", window.height);
            RunningGame::locale = window.locale;
            SavePicturesBesideTheTests();
            RunningGame game;
            const TitleForm& title = *game.State().frmTitle_;
            // The title must stand still first: a scene in motion would give chance pictures and
            // could take memory in the count below.
            game.StepUntil([&] { return title.scene_->IsAtRest(); });
            game.Step(5);
            game.SavePicture(std::string("title-in-") + window.name);
            EXPECT_EQ(game.FewestAllocations(), 0);
            for (int press = 0; press < 2; press++) game.Press(Keys::Select);
            game.Step(10);
            game.SavePicture(std::string("title-start-") + window.name);
        };
        RunOneStart(start, host::Files::Root() + "/" + window.name);
    }
}

}  // namespace
}  // namespace sorel::game
