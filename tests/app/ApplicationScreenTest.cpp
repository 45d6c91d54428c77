/*
 * Tests how the application changes its resolution and its scale, on a virtual clock and with one
 * traced form. The fixture starts it at 540 by 960 and runs it once, so the tests' numbers depend
 * on that size.
 */
#include <gtest/gtest.h>

#include "app/TestApplication.h"
#include "host/draw/Screen.h"
#include "host/threads/Clock.h"

namespace sorel {
namespace {

struct ApplicationScreen : testing::Test {
    TestApplication app;
    Ref<TraceForm> form = MakeRef<TraceForm>("a");

    ApplicationScreen() {
        host::Clock::UseVirtual();
        host::Screen::startWidth = 540;
        host::Screen::startHeight = 960;
        app.create = [this] { app.forms.Push(form); };
        app.Start();
        app.Run(1);
    }
};

TEST_F(ApplicationScreen, ChangesItsResolution) {
    app.SetResolutionScaleRatio(50);
    app.SetResolutionScaleRatio(50);
    // The call only asks for the change: the old ratio stays until the application has run on.
    EXPECT_EQ(app.GetResolutionScaleRatio(), 100);
    app.Run(2);
    EXPECT_EQ(app.GetResolutionScaleRatio(), 50);
    EXPECT_EQ(host::Screen::GetInstance().Width(), 270);
    // The screen has shrunk to half of 540, while the size that the application reports stays.
    EXPECT_EQ(app.GetWidth2(), 540);
    EXPECT_EQ(app.GetHeight2(), 960);
    app.SetScaleRatio(300);
    EXPECT_EQ(app.GetScaleRatio(false), 150);
    EXPECT_EQ(app.GetScaleRatio(true), 100);

    // Ten pictures are skipped, and without a picture no update.
    TraceForm::Take();
    app.Run(8);
    EXPECT_EQ(TraceForm::Take(), "");
    app.Run(2);
    EXPECT_EQ(TraceForm::Take(), "a.Update");
}

TEST_F(ApplicationScreen, HalvesItsResolutionToWholePixels) {
    // 48000 / 540, about 88.89.
    EXPECT_FLOAT_EQ(app.GetHalfResolutionScaleRatio(), 2 * 240 * 100 / 540.0F);
}

}  // namespace
}  // namespace sorel
