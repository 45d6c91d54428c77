/*
 * Checks which forms of the stack are drawn in a frame and what a failing draw does. Two forms lie
 * on the surface, "b" above "a", and Frame returns the hooks of one frame, updates first and then
 * draws from the bottom up.
 */
#include <gtest/gtest.h>

#include <optional>

#include "Swallowed.h"
#include "app/TestApplication.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "host/threads/Clock.h"

namespace sorel {
namespace {

struct FormDraw : testing::Test {
    TestApplication app;
    std::optional<TestSurfaces> surfaces;
    Ref<TraceForm> a = MakeRef<TraceForm>("a");
    Ref<TraceForm> b = MakeRef<TraceForm>("b");

    FormDraw() {
        host::Clock::UseVirtual();
        app.create = [this] {
            surfaces.emplace();
            app.forms.Push(a);
            app.forms.Push(b);
        };
        app.Start();
        app.Run(1);
        // Drops the first frame with its Init calls.
        TraceForm::Take();
    }
    std::string Frame() {
        app.Run(1);
        return TraceForm::Take();
    }
};

TEST_F(FormDraw, MainWindowsAreDrawnInEveryFrame) {
    EXPECT_EQ(Frame(), "b.Update a.Draw b.Draw");
    // A lower form that isn't a main window is left out of the frame.
    a->main = false;
    EXPECT_EQ(Frame(), "b.Update b.Draw");
    // Holds for one draw: after the skipped frame below, "a" is missing again. The skip ends after
    // one frame too.
    app.forms.DrawAllForms();
    EXPECT_EQ(Frame(), "b.Update a.Draw b.Draw");
    app.forms.DrawSkip();
    EXPECT_EQ(Frame(), "b.Update");
    EXPECT_EQ(Frame(), "b.Update b.Draw");
}

TEST_F(FormDraw, OnlyTheTopFormCanBeTouched) {
    std::string touchable;
    for (const Ref<TraceForm>& form : {a, b}) {
        // The name is copied, because the loop's form is gone when the function runs; the string
        // and the surfaces outlive it.
        form->draw = [&, name = form->name](auto&) {
            if (surfaces->view->registTouch()) touchable += name;
        };
    }
    Frame();
    EXPECT_EQ(touchable, "b");
}

TEST_F(FormDraw, FormsCanDrawPicturesWhileTheyLoad) {
    app.forms.ChangeCurrentForm(MakeRef<TraceForm>("c"), true);
    const Ref<Image> image = Image::CreateImage(4, 4);
    // Draws outside of a frame, with the change of forms not yet carried out, and the picture must
    // still be filled.
    Offscreen::Render(image, [](Graphics& g, Offscreen&) {
        g.FillRect(0, 0, 4, 4, Graphics::RED);
        return true;
    });
    EXPECT_EQ(image->GetRGBPixel(1, 1), Graphics::RED);
}

TEST_F(FormDraw, AFailingDrawHarmsOneFrameAtMost) {
    ExpectSwallowed("broken");
    a->draw = [&](auto&) { throw FormatException("broken"); };
    // "a" is drawn first, so its failure also costs "b" its draw in this frame. The next frame
    // draws both, and the program isn't ended as it is after a failing update.
    EXPECT_EQ(Frame(), "b.Update a.Draw");
    a->draw = {};
    EXPECT_EQ(Frame(), "b.Update a.Draw b.Draw");
    EXPECT_FALSE(app.IsTermination());
}

}  // namespace
}  // namespace sorel
