/*
 * Drives a ListForm with made-up touches and checks which line it has on top or how many clicks it
 * counted. The fixture starts an application on the virtual clock, whose create hook builds the
 * surfaces and pushes the form. The tests then send touches to the view of those surfaces and read
 * the form's fields.
 */
#include "ListForm.h"

#include <gtest/gtest.h>

#include <optional>

#include "TestApplication.h"
#include "host/Clock.h"

namespace sorel {
namespace {

constexpr int DOWN = MotionEvent::ACTION_DOWN;
constexpr int MOVE = MotionEvent::ACTION_MOVE;
constexpr int UP = MotionEvent::ACTION_UP;

// A form of real frames under a finger.
struct ListFormTest : testing::Test {
    TestApplication app;
    std::optional<TestSurfaces> surfaces;
    Ref<ListForm> form;

    ListFormTest() {
        host::Clock::UseVirtual();
        app.create = [this] {
            surfaces.emplace();
            form = MakeRef<ListForm>(surfaces->view);
            app.forms.Push(form);
        };
        app.Start();
        app.Run(2);
    }
    // Runs a frame after the event, so the form has had its turn before the test looks.
    void Touch(int action, int x, int y) {
        surfaces->view->OnReceiveTouchEvent(MotionEvent(action, {{0, static_cast<float>(x), static_cast<float>(y)}}));
        app.Run(1);
    }
};

TEST_F(ListFormTest, TheListFollowsTheFinger) {
    Touch(DOWN, 50, 100);
    Touch(MOVE, 50, 100 - 3 * ListForm::LINE_HEIGHT - 5);
    EXPECT_EQ(form->top, 3);
    Touch(MOVE, 50, 100 - 2 * ListForm::LINE_HEIGHT);
    EXPECT_EQ(form->top, 2);
    Touch(MOVE, 50, 120);
    EXPECT_EQ(form->top, 0);
}

TEST_F(ListFormTest, TheScrollBarComesToTheFingerAndFollowsIt) {
    const auto y = [](int line) {
        return ListForm::Y + (line * ListForm::HEIGHT + ListForm::LINES - 1) / ListForm::LINES;
    };
    Touch(DOWN, ListForm::BAR_X + 2, y(10));
    EXPECT_EQ(form->top, 6);
    app.Run(1);
    EXPECT_TRUE(surfaces->view->CheckFirstTouch(ListForm::BAR));
    Touch(MOVE, ListForm::BAR_X + 2, y(11));
    Touch(MOVE, ListForm::BAR_X + 2, y(12));
    EXPECT_EQ(form->top, 8);
    Touch(MOVE, ListForm::BAR_X + 2, y(19));
    EXPECT_EQ(form->top, ListForm::LINES - ListForm::VISIBLE);
    Touch(MOVE, ListForm::BAR_X + 2, y(13));
    EXPECT_EQ(form->top, 10) << "The way past the end doesn't count.";
}

TEST_F(ListFormTest, FormsBelowAreNotTouched) {
    app.forms.Push(MakeRef<TraceForm>("above"));
    app.Run(2);
    Touch(DOWN, 50, ListForm::BUTTON_Y + 5);
    Touch(UP, 50, ListForm::BUTTON_Y + 5);
    EXPECT_EQ(form->clicks, 0);
}

}  // namespace
}  // namespace sorel
