/*
 * Steps the main loop frame by frame under a virtual clock and checks the order of calls, the
 * count of failures, the passing of time and which picture stays on the screen. Recorder adds a
 * word to its log for each call and throws in every update, so each of its frames also counts as a
 * failure. The colour it paints tells from which frame a picture comes.
 */
#include "host/Loop.h"

#include <gtest/gtest.h>

#include <string>

#include "Pixels.h"
#include "host/Application.h"
#include "host/draw/Camera.h"
#include "host/draw/Overlay.h"
#include "host/draw/Painter.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"
#include "host/threads/Clock.h"

namespace sorel::host {
namespace {

// Writes down what it is asked to do.
class Recorder : public Application {
public:
    std::string log;
    Color color = {1, 0, 0, 1};
    bool paints = true;

    void HostCreate() override { log += "create "; }
    void HostStart() override { log += "start "; }
    void HostUpdate() override {
        // Logged before the throw, so the log shows both the failed call and what the loop still
        // does after it.
        log += "update ";
        throw Exception("An update may fail.");
    }
    void HostLateUpdate() override { log += "late "; }
    void HostBeforeRender() override { log += "before "; }
    void HostGui(GuiEvent event) override {
        log += event == GuiEvent::REPAINT ? "paint " : event == GuiEvent::PRESS ? "press " : "release ";
        // With paints off no picture is begun, and the one before should stay on the screen.
        if (event == GuiEvent::REPAINT && paints) Painter::GetInstance().BeginPicture(color);
    }
    void HostSpareTime() override { log += "spare "; }
    void HostQuit() override { log += "quit "; }
};

class LoopTest : public testing::Test {
protected:
    LoopTest() { Clock::UseVirtual(); }

    Recorder application;
    Loop& loop = Loop::GetInstance();
};

TEST_F(LoopTest, CallsComeInTheirOrderWhateverFails) {
    loop.Start(application);
    // The second camera is made first, yet the log expects "first" before "second": the number
    // decides, not the order of creation.
    Camera second(2), first(1);
    first.target = second.target = MakeRef<RenderTarget>(4, 4);
    first.lateUpdate = [&] { application.log += "camera-late "; };
    first.draw = [&] { application.log += "first "; };
    second.draw = [&] { application.log += "second "; };
    loop.StartRoutine([&] {
        application.log += "routine ";
        // The false ends the routine, so "routine" stands only in the first frame of the log.
        return false;
    });
    Input::GetInstance().TouchDown(0, 5, 5);
    loop.Step(2);
    loop.Finish();
    EXPECT_EQ(application.log,
              "create start "
              "update routine late camera-late before first second press paint spare "
              "update late camera-late before first second paint spare quit ");
    // One failed update in each of the two frames.
    EXPECT_EQ(loop.Failures(), 2);
}

TEST_F(LoopTest, AScreenshotThatCantBeWrittenIsGivenUp) {
    loop.Start(application);
    // /dev/null is no folder, so no file can be made below it.
    Screen::GetInstance().SaveScreenshot("/dev/null/picture.png");
    loop.Step(3);
    loop.Step();
    // Four steps give four failed updates, and the screenshot adds one: it isn't tried again in
    // later frames.
    EXPECT_EQ(loop.Failures(), 4 + 1);  // its updates fail too
    loop.Finish();
}

TEST_F(LoopTest, AnUnseenFrameDrawsOnlyWhatIsKept) {
    loop.Start(application);
    Camera kept, fleeting;
    int draws = 0;
    for (Camera* camera : {&kept, &fleeting}) {
        camera->target = MakeRef<RenderTarget>(4, 4);
        camera->draw = [&] {
            draws++;
            Painter::GetInstance().Clear(true, false, false, application.color);
        };
    }
    // Marks the content of this target as not worth keeping; the other camera's target stays as it
    // is.
    fleeting.target->fleeting = true;
    loop.Step();
    application.color = {0, 1, 0, 1};
    // Green is drawn in a frame that nobody sees. The kept target takes it on, while the fleeting
    // one and the screen stay red.
    loop.StepUnseen();
    EXPECT_EQ(draws, 4);  // drawing changes state, so it always runs
    EXPECT_TRUE(Picture(*kept.target).Shows(0, 0, 0xFF00FF00));
    EXPECT_TRUE(Picture(*fleeting.target).Shows(0, 0, 0xFFFF0000));
    EXPECT_TRUE(Picture::OfScreen().Shows(0, 0, 0xFFFF0000));
    loop.Finish();
}

TEST_F(LoopTest, TimePassesAtTheAskedRate) {
    loop.targetFrameRate = 20;
    loop.Start(application);
    loop.Step(41);
    // At 20 frames a second 2 s are 40 intervals, so the first of the 41 steps stands at time 0.
    EXPECT_DOUBLE_EQ(loop.Time(), 2);
}

TEST_F(LoopTest, PicturesStayUntilTheNextOneAndUnderAnOverlay) {
    loop.Start(application);
    loop.Step();
    application.paints = false;
    loop.Step();
    // Still the red of the first step, as the second painted nothing.
    EXPECT_TRUE(Picture::OfScreen().Shows(0, 0, 0xFFFF0000));

    // Nobody looks at the first of these frames, so it leaves no picture.
    application.paints = true;
    application.color = {0, 1, 0, 1};
    loop.Step(2);
    EXPECT_TRUE(Picture::OfScreen().Shows(0, 0, 0xFF00FF00));

    // A dialog opens in the middle of a paint: the last finished picture lies under it.
    Painter& painter = Painter::GetInstance();
    painter.BeginPicture({0, 0, 1, 1});
    {
        const Overlay overlay;
        painter.SetClip(0, 0, 10, 10);
        // The blue picture is begun but not finished, so the overlay lies on the green one.
        EXPECT_TRUE(Picture(painter.Target()).Shows(0, 0, 0xFF00FF00));
    }
    EXPECT_TRUE(Picture::OfScreen().Shows(0, 0, 0xFF00FF00));
    // When the overlay is gone, the interrupted paint has its own target back with the blue still
    // in it.
    EXPECT_TRUE(Picture(painter.Target()).Shows(0, 0, 0xFF0000FF));
}

}  // namespace
}  // namespace sorel::host
