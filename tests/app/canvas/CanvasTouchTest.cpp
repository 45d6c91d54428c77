/*
 * Checks how fingers and the wheel of the host become pointer events, and when these are held
 * back. The listener replaces the usual view, logs each pointer event it receives and passes it on
 * to the touch handling, whose events go into a second string. Frame runs frames and returns the
 * log since the last call, so a call whose result isn't used serves to throw the log away.
 */
#include <gtest/gtest.h>

#include <fmt/format.h>

#include "app/TestApplication.h"
#include "app/Touching.h"
#include "app/touch/MotionEvent.h"
#include "host/input/Input.h"
#include "host/threads/Clock.h"

namespace sorel {
namespace {

// A surface that writes down the pointer events as they arrive: the action, then each finger with its place.
struct ListeningSurfaces : TestSurfaces {
    struct Listener : GameView {
        std::string log, events;
        void OnTouchEvent(TouchEvent& event) override { events += TraceSurface::Describe(event) + " "; }
        void OnReceiveTouchEvent(const MotionEvent& event) override {
            // The base class has to get the event too, or no area would be touched and the events
            // string would stay empty.
            GameView::OnReceiveTouchEvent(event);
            // Plain actions are 0 down, 1 up, 2 move and 3 cancel. For further fingers the low
            // byte is 5 or 6 and the finger is in the bits above: 517 is 2 * 256 + 5, 518 is 2 *
            // 256 + 6.
            log += fmt::format("{}{}", log.empty() ? "" : " ", event.GetAction());
            for (int i = 0; i < event.GetPointerCount(); i++) {
                log += fmt::format(":{}@{},{}", event.GetPointerId(i), event.GetX(i), event.GetY(i));
            }
        }
        int GetMouseWheelMode() override { return 2; }
    };
    Ref<Listener> listener = MakeRef<Listener>();
    // Takes the place of the view that the base class added, so that the events don't go to two
    // surfaces. The base class still lays out the old view and not this one.
    ListeningSurfaces() { GetSurfaceList().SetElementAt(listener, 0); }
};

struct CanvasTouch : testing::Test {
    TestApplication app;
    std::optional<ListeningSurfaces> surfaces;
    host::Input& input = host::Input::GetInstance();

    CanvasTouch() {
        host::Clock::UseVirtual();
        app.create = [this] {
            surfaces.emplace();
            app.forms.Push(MakeRef<TraceForm>("a"));
        };
        app.Start();
        app.Run(10);
    }
    std::string Frame(int frames = 1) {
        app.Run(frames);
        return std::exchange(surfaces->listener->log, {});
    }
};

// Down and up come within one frame but are given out in two, so the finger is down for a whole
// frame.
TEST_F(CanvasTouch, ATapGoesDownAndUp) {
    input.TouchDown(0, 100, 50);
    input.TouchUp(0);
    EXPECT_EQ(Frame(), "0:0@100,50");
    EXPECT_EQ(Frame(), "1:0@100,50");
    EXPECT_EQ(Frame(), "");
}

TEST_F(CanvasTouch, FurtherFingersAreNamedInTheAction) {
    input.TouchDown(0, 10, 10);
    input.TouchDown(1, 90, 10);
    EXPECT_EQ(Frame(), "0:0@10,10 517:1@90,10");
    input.TouchMove(1, 95, 10);
    // A move names all the fingers that are down, also the one that stayed where it was.
    EXPECT_EQ(Frame(), "2:0@10,10:1@95,10");
    input.TouchUp(1);
    EXPECT_EQ(Frame(), "2:0@10,10 518:1@95,10");
    input.TouchDown(1, 90, 10);
    Frame();
    input.TouchUp(0);
    input.TouchUp(1);
    // When both lift in one frame, the further finger goes first, so that the plain up is the last
    // event.
    EXPECT_EQ(Frame(), "518:1@90,10 1:0@10,10");
}

TEST_F(CanvasTouch, AWheelStepIsAPinchOfTwoFingers) {
    input.Wheel(1);
    // The first finger stands in the middle of 480 by 854, the second 125 to its right. One step
    // moves the second by 20, from 365 to 385, so two steps back end at 345.
    EXPECT_EQ(Frame(), "0:0@240,427 261:0@240,427:1@365,427 2:0@240,427:1@385,427");
    input.Wheel(-2);
    EXPECT_EQ(Frame(), "2:0@240,427:1@345,427");
    // The fingers stay down for a while after the last step, so that further steps continue the
    // same pinch.
    EXPECT_EQ(Frame(9), "");
    EXPECT_EQ(Frame(2), "262:0@240,427:1@345,427");
    input.KeyDown('-');
    // The key starts wider, with 250 between the fingers, and brings them together by 5 a frame.
    EXPECT_EQ(Frame(), "0:0@115,427 261:0@115,427:1@365,427 2:0@115,427:1@360,427");
}

TEST_F(CanvasTouch, AFingerRightAfterTheWheelClicksAndDrags) {
    const auto form = MakeRef<TraceForm>("b");
    form->draw = [this](Graphics&) { surfaces->listener->AddTouchComponent(1, 0, 0, 480, 854, 0, nullptr); };
    // The layout of the base class doesn't reach the listener, so its size is set by hand to that
    // of the area.
    surfaces->listener->SetSize(480, 854);
    app.forms.Push(form);
    Frame(3);
    input.Wheel(1);
    Frame(2);
    // Drops what the wheel caused, so that the events begin with the real finger.
    surfaces->listener->events.clear();
    input.TouchDown(0, 100, 50);
    EXPECT_EQ(Frame(30), "0:0@100,50") << "The wheel's second finger isn't lifted under the first real one.";
    input.TouchUp(0);
    Frame(2);
    EXPECT_NE(surfaces->listener->events.find("ENTER1 ON1 DOWN1 "), std::string::npos) << surfaces->listener->events;
    EXPECT_TRUE(surfaces->listener->events.ends_with("ON1 CLICK1 UP1 LEAVE1 LOST1 ")) << surfaces->listener->events;
}

TEST_F(CanvasTouch, AfterAChangeOfFormsHeldFingersHaveToLiftFirst) {
    input.TouchDown(0, 10, 10);
    Frame();
    // Stands for the change of forms. The finger that is down is ignored from here on, and its
    // moves and its release are not reported.
    Canvas::GetInstance().ClearKeyBuffer();
    input.TouchMove(0, 20, 10);
    EXPECT_EQ(Frame(2), "");
    input.TouchUp(0);
    Frame(2);
    input.TouchDown(0, 30, 10);
    EXPECT_EQ(Frame(), "0:0@30,10");
}

TEST_F(CanvasTouch, InDevelopmentAThirdFingerCancelsAllUntilTheyAreUp) {
    // Has to follow OnConfig, which switches the flag off.
    Config::DEBUG = true;
    input.TouchDown(0, 10, 10);
    Frame();
    input.TouchDown(1, 20, 10);
    input.TouchDown(2, 30, 10);
    // The second and third finger are never reported; the first gets a cancel instead of a
    // release. It stays silent afterwards although it is still down, until it is lifted and set
    // down again.
    EXPECT_EQ(Frame(), "3:0@10,10");
    input.TouchUp(1);
    input.TouchUp(2);
    input.TouchMove(0, 50, 10);
    EXPECT_EQ(Frame(), "");
    input.TouchUp(0);
    Frame(2);
    input.TouchDown(0, 10, 10);
    EXPECT_EQ(Frame(), "0:0@10,10");
}

}  // namespace
}  // namespace sorel
