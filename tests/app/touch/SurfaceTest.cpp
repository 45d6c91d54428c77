/*
 * Plays finger touches against surfaces and compares the order of the events they hand out. A test
 * sets frames.areas, the function that registers touch areas while a frame runs, then sends
 * actions with Touch and runs a frame with Frame. The events come back as text, each name followed
 * by the id of its area. Handlers on the view or on an area's option look into events or interfere
 * with them. A finger stays down between frames, so most expectations build on the ones before
 * them.
 */
#include <gtest/gtest.h>

#include "app/Touching.h"
#include "app/canvas/Canvas.h"
#include "host/input/Input.h"

namespace sorel {
namespace {

constexpr int DOWN = MotionEvent::ACTION_DOWN;
constexpr int MOVE = MotionEvent::ACTION_MOVE;
constexpr int UP = MotionEvent::ACTION_UP;

// One surface at (30, 60) of 200 by 200 game units, each three pixels large. Positions are game units.
struct Surface : testing::Test {
    TouchFrames frames;
    Ref<TraceSurface> view = MakeRef<TraceSurface>(30, 60, 600, 600, 300);

    Surface() { frames.GetSurfaceList().AddElement(view); }

    // Aims at the middle pixel of a game unit: unit 10 across covers pixels 60 to 62, and the
    // touch lands on 30 + 30 + 1 = 61.
    void Touch(int action, int x, int y) { frames.Touch(action, 30 + 3 * x + 1, 60 + 3 * y + 1); }
    void Area(int id, int x, int y, int width, int height, const Ref<TouchOption>& option = nullptr, int value = 0) {
        view->AddTouchComponent(id, x, y, width, height, value, option);
    }
    // Taking the trace empties it, so an expectation sees only what came since the last call. If
    // the frame throws, the trace isn't taken and waits for a later Take.
    std::string Frame() {
        frames.Frame();
        return view->Take();
    }
    std::string Frame(int action, int x, int y) {
        Touch(action, x, y);
        return Frame();
    }
};

TEST_F(Surface, ATapClicksUnlessTheFingerWentFar) {
    frames.areas = [this] { Area(1, 0, 0, 100, 50); };
    for (const auto& [distance, end] : {std::pair(14, "CLICK1"), {15, "DRAG1(15,0)"}}) {
        EXPECT_EQ(Frame(DOWN, 10, 10), "ENTER1 ON1 DOWN1");
        EXPECT_TRUE(view->CheckTouch(1, 0));
        EXPECT_EQ(Frame(), "ON1");
        EXPECT_EQ(Frame(UP, 10 + distance, 10), std::string(end) + " UP1 LEAVE1 LOST1");
        EXPECT_FALSE(view->CheckTouch(1, 0));
        EXPECT_EQ(Frame(), "");
    }
    Touch(DOWN, 10, 10);
    Touch(UP, 10, 10);
    EXPECT_EQ(Frame(), "DOWN1 CLICK1 UP1 LEAVE1 LOST1") << "All in one frame.";
}

TEST_F(Surface, AFingerThatSlidesOnPressesOnlyTheFirstArea) {
    frames.areas = [this] {
        Area(1, 0, 0, 50, 50);
        Area(2, 50, 0, 50, 50);
        Area(3, 100, 0, 50, 50, TouchOption::Create(TouchOption::FLAG_SAME_ID));
    };
    host::Input::GetInstance().TouchDown(0, 0, 0);  // the press lasts as long as there is a finger
    host::Input::GetInstance().Latch();
    Frame(DOWN, 49, 49);
    EXPECT_EQ(Frame(MOVE, 40, 30), "DRAG1(-9,-19) ON1");
    // Area 1 held the press, so it gets LOST besides LEAVE. Area 2 is entered but never pressed,
    // and the lift below brings it neither CLICK nor LOST.
    EXPECT_EQ(Frame(MOVE, 50, 0), "ENTER2 ON2 LEAVE1 LOST1");
    EXPECT_EQ(Frame(MOVE, 60, 0), "MOVE2 ON2");
    EXPECT_FALSE(view->CheckFirstTouch(2));
    EXPECT_EQ(Frame(MOVE, 110, 0), "LEAVE2");
    EXPECT_EQ(Frame(UP, 60, 0), "ENTER2 UP2 LEAVE2");
}

TEST_F(Surface, DragsCountGridStepsAndCells) {
    frames.areas = [this] {
        Area(1, 0, 0, 100, 100, TouchOption::Drag(0, 10));
        Area(2, 100, 0, 100, 50, TouchOption::Drag(100, 0, 100, 50, 4, 1));
    };
    Frame(DOWN, 5, 5);
    // Steps of 10 count from the press at y = 5, so 25 units make two. At 34 the third step isn't
    // complete, and a plain DRAG tells the whole distance of 29. At 35 it is, and only the new
    // step is reported.
    EXPECT_EQ(Frame(MOVE, 5, 30), "GRID_DRAG1(0,2) ON1");
    EXPECT_EQ(Frame(MOVE, 5, 34), "DRAG1(0,29) ON1");
    EXPECT_EQ(Frame(MOVE, 5, 35), "GRID_DRAG1(0,1) ON1");
    Frame(UP, 5, 35);
    Frame(DOWN, 110, 5);
    // Four cells share 100 units, 25 each: the press at 110 is in cell 0, and 160 lies 60 units
    // in, in cell 2.
    EXPECT_EQ(Frame(MOVE, 160, 5), "CELL_DRAG2(2,0) ON2");
    frames.areas = [this] {
        const Ref<TouchOption> option = TouchOption::Drag(100, 0, 100, 50, 4, 1);
        // The last two numbers join cells 1 and 2 under the number 1, so the cell changes although
        // the finger hardly moves.
        option->dragCell = {100, 0, 100, 50, 4, 1, 1, 2};
        Area(2, 100, 0, 100, 50, option);
    };
    EXPECT_EQ(Frame(MOVE, 161, 5), "CELL_DRAG2(1,0) ON2") << "Cells 1 and 2 count as one.";
}

TEST_F(Surface, TwoFingersPinchInsteadOfDragging) {
    frames.areas = [this] { Area(1, 0, 0, 200, 200); };
    const auto fingers = [&](int action, float x0, float x1) {
        frames.Send(MotionEvent(action, {{0, x0, 300}, {1, x1, 300}}));
    };
    Touch(DOWN, 20, 80);
    Frame();
    fingers(5 | 256 << 1, 90, 150);
    Frame();
    int pinch = 0;
    view->handler = [&](TouchEvent& event) { pinch += event.pinch; };
    fingers(MOVE, 90, 240);
    EXPECT_EQ(Frame(), "NONE[11]1 NONE[12]1 ON1");
    // The gap between the fingers grows from 60 to 150 pixels, which is 20 to 50 units. The next
    // move shrinks it to 120 pixels, or 40 units, and takes 10 off the sum.
    EXPECT_EQ(pinch, 30);
    fingers(MOVE, 120, 240);
    EXPECT_EQ(Frame(), "NONE[12]1 LEAVE1 ON1");
    EXPECT_EQ(pinch, 20);
}

TEST_F(Surface, AreasThatWereNotDrawnAgainAreCancelled) {
    frames.areas = [this] { Area(1, 0, 0, 50, 50, TouchOption::Create({7})); };
    Frame(DOWN, 5, 5);
    int arg = 0;
    view->handler = [&](TouchEvent& event) { arg = event.component->option->args[0]; };
    // Area 2 takes the same place in the very frame that cancels area 1. The handler must still
    // see the 7 of the old option, not the 8.
    frames.areas = [this] { Area(2, 0, 0, 50, 50, TouchOption::Create({8})); };
    EXPECT_EQ(Frame(), "CANCEL1 CANCEL1");
    EXPECT_EQ(arg, 7) << "The area was given out again while the finger held it.";
}

TEST_F(Surface, EventsGoToTheAreaFirst) {
    std::string own;
    frames.areas = [&] {
        const auto handler = [&](TouchEvent& event) { own += TraceSurface::Describe(event); };
        Area(1, 0, 0, 50, 50, TouchOption::Create()->OnTouchEvent(handler));
        Area(2, 50, 0, 50, 50, TouchOption::Create(TouchOption::FLAG_CANCEL_TOUCH));
    };
    EXPECT_EQ(Frame(DOWN, 5, 5), "");
    EXPECT_EQ(std::exchange(own, {}), "ENTER1ON1DOWN1");
    EXPECT_EQ(Frame(MOVE, 55, 5), "");
    EXPECT_EQ(own, "LEAVE1LOST1");
}

TEST_F(Surface, AFailingHandlerHarmsOneFrameAtMost) {
    const Ref<TraceSurface> pad = MakeRef<TraceSurface>(0, 0, 1000, 1000);
    frames.GetSurfaceList().Add(0, pad);
    frames.areas = [&] {
        Area(1, 0, 0, 50, 50, TouchOption::Create(TouchOption::FLAG_THROUGH));
        pad->AddTouchComponent(2, 0, 0, 1000, 1000, 0, nullptr);
    };
    view->handler = [&](TouchEvent&) {
        // This lift arrives in the middle of a frame and must wait for the next one. The exception
        // cuts off the rest of the view's events, but not those of the pad.
        Touch(UP, 5, 5);
        throw FormatException("broken");
    };
    Touch(DOWN, 5, 5);
    EXPECT_THROW(Frame(), FormatException);
    EXPECT_EQ(view->Take(), "ENTER1");
    EXPECT_EQ(pad->Take(), "ENTER2 ON2 DOWN2");
    view->handler = {};
    EXPECT_EQ(Frame(), "CLICK1 UP1 LEAVE1 LOST1") << "What came in the meantime.";
    EXPECT_EQ(Frame(), "");
}

TEST_F(Surface, AClearForgetsHeldAreas) {
    frames.areas = [this] { Area(1, 0, 0, 50, 50); };
    view->handler = [&](TouchEvent& event) {
        if (event.type == TouchEvent::TYPE_DOWN) view->ClearTouchEvent();
    };
    EXPECT_EQ(Frame(DOWN, 5, 5), "ENTER1 ON1 DOWN1");
    EXPECT_EQ(Frame(), "LEAVE1 LOST1");
    EXPECT_EQ(Frame(DOWN, 5, 5), "") << "Touches stay ignored for a frame.";
    Frame(UP, 5, 5);
    EXPECT_EQ(Frame(DOWN, 5, 5), "ENTER1 ON1 DOWN1");
}

TEST_F(Surface, TheHighestPriorityIsTouched) {
    constexpr int MIN = TouchOption::FLAG_MIN_PRIORITY;
    constexpr int TOP = TouchOption::FLAG_TOP_PRIORITY;
    const Ref<TraceSurface> pad = MakeRef<TraceSurface>(0, 0, 1000, 1000);
    frames.GetSurfaceList().AddElement(pad);
    struct Case {
        int first, second, pad;  // flags of areas 1 and 2 on the view, and of area 3 on the pad
        std::string touched;
    };
    // Among equals the area registered later wins, and a surface added later beats an earlier one.
    // FLAG_THROUGH hands the touch on to the next area below, and the first area without it ends
    // the search: in the last case 2 lets it through, 1 keeps it and the pad gets nothing.
    for (const Case& c : {Case{0, 0, MIN, "2"},
                          {0, 0, 0, "3"},
                          {TOP, 0, 0, "1"},
                          {MIN | TOP, TOP, 0, "2"},
                          {0, 0, TouchOption::FLAG_THROUGH, "32"},
                          {0, TouchOption::FLAG_THROUGH, MIN, "21"}}) {
        std::string touched;
        frames.areas = [&] {
            const auto option = [&](int flag) {
                return TouchOption::Create(flag)->OnTouchEvent([&](TouchEvent& event) {
                    if (event.type == TouchEvent::TYPE_DOWN) touched += std::to_string(event.component->id);
                });
            };
            Area(1, 0, 0, 50, 50, option(c.first));
            Area(2, 0, 0, 50, 50, option(c.second));
            pad->AddTouchComponent(3, 0, 0, 1000, 1000, 0, option(c.pad));
        };
        Frame(DOWN, 5, 5);
        // Sorted downwards, so that the order in which the areas are served doesn't matter.
        std::sort(touched.rbegin(), touched.rend());
        EXPECT_EQ(touched, c.touched);
        // Without the lift the next case would start with a finger still down.
        Frame(UP, 5, 5);
    }
}

TEST_F(Surface, AControllersButtonClicksItsAreaOnce) {
    constexpr int ZR = 9;
    std::string own;
    const Ref<TouchOption> option = TouchOption::Create()->Button(ZR, 0, 0, 0, 100);
    option->OnTouchEvent([&](TouchEvent& event) { own += TraceSurface::Describe(event); });
    frames.areas = [&] { Area(1, 0, 0, 50, 50, option); };
    for (int i = 0; i < 2; i++) {
        // The text isn't emptied between the rounds, so the second press of the key must add
        // nothing. Both frames register the same option object.
        Canvas::GetInstance().KeyClickImmediate(Keys::ZR);
        Frame();
        EXPECT_EQ(own, "CLICK1");
    }
}

TEST_F(Surface, AreasAreRegisteredOnlyWhileFormsDraw) {
    EXPECT_FALSE(view->AddTouchComponent(1, 0, 0, 10, 10, 0, nullptr));
    frames.areas = [this] { EXPECT_TRUE(view->AddTouchComponent(1, 0, 0, 10, 10, 0, nullptr)); };
    Frame();
    EXPECT_EQ(view->GetComponentLength(), 1);
}

TEST(TouchOption, ThePoolGivesOutCleanOptions) {
    const Ref<TouchOption> held = TouchOption::Create();
    // Marks the option as still in use, so ReleaseAll must pass it over. The next Create then
    // gives out the second option, emptied of its arguments, keys, margin and flag.
    held->hasCount = 1;
    const Ref<TouchOption> used = TouchOption::Create({1, 2}, TouchOption::FLAG_THROUGH)->Keys(5)->Margin(1, 2, 3, 4);
    EXPECT_FALSE(TouchOption::Create() == used);
    TouchOption::ReleaseAll();
    const Ref<TouchOption> again = TouchOption::Create();
    EXPECT_TRUE(again == used);
    EXPECT_TRUE(again->args.empty() && again->keys.empty() && again->margin.empty() && again->flag == 0);
}

TEST_F(Surface, ThePadLetsGoOfAFingerWhoseLiftIsDropped) {
    struct TracePad : TraceSurface {
        using TraceSurface::TraceSurface;
    };
    frames.GetSurfaceList()[0] = view = MakeRef<TracePad>(30, 60, 600, 600, 300);
    frames.areas = [this] { Area(1, 0, 0, 100, 50); };
    Frame(DOWN, 10, 10);
    // Here the clear comes between two frames. The area is left without UP or CLICK, and unlike
    // after a clear from inside a handler, the next press counts at once.
    view->ClearTouchEvent();
    EXPECT_EQ(Frame(), "LEAVE1 LOST1");
    EXPECT_EQ(Frame(DOWN, 10, 10), "ENTER1 ON1 DOWN1");
    Touch(UP, 10, 10);
    view->ClearTouchEvent();
    EXPECT_EQ(Frame(), "CLICK1 UP1 LEAVE1 LOST1") << "A lift that has arrived still counts.";
}

}  // namespace
}  // namespace sorel
