/*
 * Draws the debug overlays and a slow form on top of a running island and checks them by pixels
 * and by measured times. Both forms are put in as the print form, so the game's own forms stay as
 * they are.
 */
#include <gtest/gtest.h>

#include "Pixels.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "base/runtime/Config.h"
#include "base/runtime/Profiler.h"
#include "game/RunningGame.h"
#include "graphics/Graphics.h"

namespace sorel::game {
namespace {

struct Overlays : FormBase {
    Overlays() : FormBase(0) {}
    void Draw(Graphics& g) override {
        g.ResetRender();
        // A white patch beneath the overlays: the test pixel at 8, 114 stays white without them
        // and changes once they are drawn over it.
        g.FillRect(0, 112, 20, 20, Graphics::WHITE);
        Canvas::GetInstance().DrawDebugInfo(g, -1, 200);
        Canvas::DrawDebugForm(g);
    }
};

// The virtual clock stands still while the game computes, so this is all that takes time.
struct SlowPainter : FormBase {
    SlowPainter() : FormBase(0) {}
    // Four milliseconds of the virtual clock, which the profiler has to find exactly, in this form
    // and in the whole drawing around it.
    void Draw(Graphics&) override { IApplication::Sleep(4); }
};

TEST(DebugOverlays, ShowTimesInputAndFormsOverTheIsland) {
    RunningGame game(PlayedIsland{});
    FormManagerBase& forms = *FormManagerBase::GetInstance();
    forms.SetPrintForm(MakeRef<Overlays>());
    game.Step();
    EXPECT_TRUE(Picture::OfScreen().Shows(8, 114, 0xFFFFFFFF));
    Config::DEBUG = Config::JOYSTICK_ENABLE = true;
    game.Step();
    game.SavePicture("debug-overlays");
    EXPECT_FALSE(Picture::OfScreen().Shows(8, 114, 0xFFFFFFFF));

    // The overlays are turned off again before the profiler is looked at.
    Config::DEBUG = false;
    forms.SetPrintForm(MakeRef<SlowPainter>());
    Profiler::ChangePattern();
    game.Step(45);
    game.SavePicture("profiler");
    EXPECT_EQ(Profiler::GetSampleTime("SlowPainter.Draw"), 4);
    EXPECT_EQ(Profiler::GetSampleTime("OnDraw"), 4);
}

}  // namespace
}  // namespace sorel::game
