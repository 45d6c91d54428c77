/*
 * Puts a finger on a list form and checks how far the list scrolls, how the scroll bar follows and
 * which form gets the click. The fixture's create callback makes the surfaces and then the form on
 * their view; each test feeds touches to the shared Input and runs frames before it looks at the
 * form.
 */
#include "app/ListForm.h"

#include <gtest/gtest.h>

#include <optional>

#include "app/TestApplication.h"
#include "host/input/Input.h"
#include "host/threads/Clock.h"

namespace sorel {
namespace {

// A form of real frames under a finger.
struct ListFormTest : testing::Test {
    TestApplication app;
    // Optional, so that they come into being inside create and not with the fixture; the form
    // takes its view from them.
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
        app.Run(11);  // until touches count
    }
    // What a finger does in one frame reaches the forms in the next.
    void Touch(void (host::Input::*action)(int finger, float x, float y), int x, int y) {
        (host::Input::GetInstance().*action)(0, static_cast<float>(x), static_cast<float>(y));
        app.Run(2);
    }
};

TEST_F(ListFormTest, TheListFollowsTheFinger) {
    Touch(&host::Input::TouchDown, 50, 100);
    Touch(&host::Input::TouchMove, 50, 100 - 3 * ListForm::LINE_HEIGHT - 5);
    EXPECT_EQ(form->top, 3);
    Touch(&host::Input::TouchMove, 50, 100 - 2 * ListForm::LINE_HEIGHT);
    EXPECT_EQ(form->top, 2);
    // The finger is now 20 pixels below its start, and top stops at 0 instead of going negative.
    Touch(&host::Input::TouchMove, 50, 120);
    EXPECT_EQ(form->top, 0);
}

TEST_F(ListFormTest, TheScrollBarComesToTheFingerAndFollowsIt) {
    const auto y = [](int line) {
        return ListForm::Y + (line * ListForm::HEIGHT + ListForm::LINES - 1) / ListForm::LINES;
    };
    Touch(&host::Input::TouchDown, ListForm::BAR_X + 2, y(10));
    EXPECT_EQ(form->top, 6);
    app.Run(1);
    EXPECT_TRUE(surfaces->view->CheckFirstTouch(ListForm::BAR));
    Touch(&host::Input::TouchMove, ListForm::BAR_X + 2, y(11));
    Touch(&host::Input::TouchMove, ListForm::BAR_X + 2, y(12));
    EXPECT_EQ(form->top, 8);
    Touch(&host::Input::TouchMove, ListForm::BAR_X + 2, y(19));
    EXPECT_EQ(form->top, ListForm::LINES - ListForm::VISIBLE);
    Touch(&host::Input::TouchMove, ListForm::BAR_X + 2, y(13));
    EXPECT_EQ(form->top, 10) << "The way past the end doesn't count.";
}

TEST_F(ListFormTest, OnlyTheTopFormIsClicked) {
    const auto tap = [&] {
        Touch(&host::Input::TouchDown, 50, ListForm::BUTTON_Y + 5);
        host::Input::GetInstance().TouchUp(0);
        app.Run(2);
    };
    tap();
    EXPECT_EQ(form->clicks, 1);
    const Ref<TraceForm> above = MakeRef<TraceForm>("above");
    app.forms.Push(above);
    app.Run(4);
    tap();
    EXPECT_EQ(form->clicks, 1);
    // The covered form kept its count at 1; it counts again once the form above is gone.
    above->Pop();
    app.Run(4);
    tap();
    EXPECT_EQ(form->clicks, 2);
}

}  // namespace
}  // namespace sorel
