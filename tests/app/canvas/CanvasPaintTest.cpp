/*
 * Checks what the canvas paints and reports on a screen of 64 by 64 without a window. The paint
 * test reads single pixels back to see which paints are in the picture, and the others compare the
 * depth bits, the soft labels and the height that the canvas works out.
 */
#include <gtest/gtest.h>

#include "app/canvas/Canvas.h"
#include "app/canvas/DepthProbe.h"
#include "base/runtime/Config.h"
#include "graphics/Graphics.h"
#include "graphics/backend/Offscreen.h"
#include "host/draw/Painter.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"

namespace sorel {
namespace {

struct CanvasPaint : testing::Test {
    CanvasPaint() {
        // Has to come before the canvas is made, which takes its size from the screen.
        host::Screen::headless = true;
        host::Screen::startWidth = host::Screen::startHeight = 64;
        Config::HOST_EDITOR = Config::PRINT = false;
    }

    static uint8_t RedAt(int x, int y) {
        host::Texture2D pixel(1, 1);
        // ReadPixels counts rows from the bottom and the tests from the top: y 12 is row 51.
        host::Painter::GetInstance().Target().ReadPixels(x, 63 - y, 1, 1, pixel);
        return pixel.Pixels()[0].r;
    }
};

TEST_F(CanvasPaint, OnePaintAtATimeAndOnePictureAFrame) {
    // With false nothing is created, so the result is empty until the next line makes the canvas.
    EXPECT_FALSE(Canvas::GetInstance(false));
    Canvas& canvas = Canvas::GetInstance();
    EXPECT_FALSE(canvas.GetGraphicsInstance());
    const Ptr<Graphics> g = canvas.BeginPaint();
    EXPECT_EQ(Graphics::GetCurrent(), g.Get());
    EXPECT_FALSE(canvas.BeginPaint());
    // The origin and the GL section stay open on purpose. EndPaint has to close both, or the next
    // paint would start moved by 10.
    g->PushOrigin(10, 10, true);
    g->BeginGLRender(true);  // left open by a draw that failed
    g->FillRect(0, 0, 10, 10, Graphics::RED);
    canvas.EndPaint();
    EXPECT_THROW(canvas.EndPaint(), NullReferenceException);

    canvas.BeginPaint()->FillRect(0, 0, 5, 5, Graphics::RED);
    canvas.EndPaint();
    // The first rectangle covers 10 to 19 because of the moved origin, the second 0 to 4. Both are
    // there, since two paints in one frame add to the same picture.
    EXPECT_TRUE(RedAt(12, 12));  // of the first paint
    EXPECT_TRUE(RedAt(2, 2));

    // A new frame starts an empty picture, so the red of the earlier paints is gone.
    host::Painter::GetInstance().BeginFrame(false);
    canvas.BeginPaint();
    canvas.EndPaint();
    EXPECT_FALSE(RedAt(2, 2));
}

TEST_F(CanvasPaint, TheDepthProbeDrawsToFindOut) {
    // Set to 0 so that the numbers found afterwards must come from the probe.
    Graphics::DepthBits = Offscreen::DepthBits = 0;
    varnu::ui::ProbeDepthBits();
    EXPECT_EQ(Graphics::DepthBits, 24);
    EXPECT_EQ(Offscreen::DepthBits, 24);
    Config::LOWDEPTH_TEST = true;
    varnu::ui::ProbeDepthBits();
    EXPECT_EQ(Graphics::DepthBits, 16);
}

TEST_F(CanvasPaint, SoftLabelsShowTogetherAndMakeTheBackKey) {
    Canvas& canvas = Canvas::GetInstance();
    canvas.SetSoftLabel("Menu", "x", {}, {});
    canvas.SetSoftLabel("Back", "Cancel", {}, {});
    // Four labels set together wait for UpdateSoftLabel. The second call replaces the first, so
    // "Menu" never shows and there is no menu key.
    EXPECT_EQ(canvas.GetSoftLabelL(), "");
    canvas.UpdateSoftLabel();
    EXPECT_EQ(canvas.GetSoftLabelR(), "Cancel");
    EXPECT_EQ(canvas.GetShowBackSoftKey(), Canvas::KEY_SOFT1);
    EXPECT_EQ(canvas.GetShowMenuSoftKey(), -1);
    // Takes a word off the list of those that mean back, whatever its case. "Cancel" still means
    // it, so the back key moves to the second soft key.
    canvas.UnregistBackSoftLabel("BACK");
    EXPECT_EQ(canvas.GetShowBackSoftKey(), Canvas::KEY_SOFT2);
    // A label set alone counts at once, without UpdateSoftLabel.
    canvas.SetSoftLabel(Canvas::SOFT_KEY_1, "戻る");
    EXPECT_EQ(canvas.GetShowBackSoftKey(), Canvas::KEY_SOFT1);
}

TEST_F(CanvasPaint, AFixedRatioSetsTheHeight) {
    Canvas& canvas = Canvas::GetInstance();
    canvas.SetAspectRatio(240, 280);
    // 64 * 280 / 240 is 74.67, and the fraction is dropped.
    EXPECT_EQ(canvas.GetHeight(), 74);
    canvas.SetAspectRatio();
    EXPECT_EQ(canvas.GetHeight(), 64);
}

}  // namespace
}  // namespace sorel
