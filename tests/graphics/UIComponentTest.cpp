/*
 * Checks the component tree: lookup, drawing order, touch areas, offscreens, key input and
 * disposal. The Components fixture runs a small app whose form forwards drawing and updating to
 * its components, so a test changes the tree, runs some frames, then looks at the screen or at
 * counters. Box and Scene supply those counters, and they register or render only when the form
 * reaches them.
 */
#include "graphics/component/UIComponent.h"

#include <gtest/gtest.h>

#include "Pixels.h"
#include "app/OneScreen.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"

namespace sorel {
namespace {

// Adds nothing; it exists so that a lookup by class can tell it from a plain UIComponent.
struct Button : UIComponent {
    using UIComponent::UIComponent;
};

TEST(UIComponent, FindsItsOwnChildrenByClassAndName) {
    UIComponent window("window");
    const Ref<UIComponent> panel = window.AddComponent(MakeRef<UIComponent>("panel"));
    const Ref<Button> yes = window.AddComponent(MakeRef<Button>("yes"), UIComponent::DisplayModes::Float, 2);
    const Ref<Button> no = window.AddComponent(MakeRef<Button>("no"));
    panel->AddComponent(MakeRef<Button>("inner"));

    EXPECT_EQ(yes->Parent, &window);
    EXPECT_EQ(yes->Layer, 2);
    // Without a name the first match in the order of adding wins.
    EXPECT_EQ(window.GetComponent<Button>(), yes);
    EXPECT_EQ(window.GetComponent<Button>("no"), no);
    // Only direct children are searched; this one sits inside the panel.
    EXPECT_FALSE(window.GetComponent<Button>("inner"));
    EXPECT_EQ(window.GetComponents<Button>(), (Array<Ref<Button>>{yes, no}));
}

using Modes = UIComponent::DisplayModes;

// A rectangle that can be touched, and counts the presses of the select key.
struct Box : UIComponent {
    int selects = 0, disposals = 0;

    Box(int color, float x, float y) {
        ForeColor = color;
        Enable = true;
        SetPosition(x, y, 64, 64);
    }
    void OnDraw(Graphics& g, float x, float y, float width, float height) override {
        g.FillRect(x, y, width, height, ForeColor);
        // Registered while drawing, so the number of touch components on a surface tells how many
        // boxes that frame has drawn.
        SurfaceManagerBase::CurrentSurface()->AddTouchComponent(ToInt(x), ToInt(x), ToInt(y), 64, 64, 0, nullptr);
    }
    void OnUpdate() override { selects += Canvas::GetInstance().CheckKeyPulse(Keys::Select); }
    void OnDispose() override { disposals++; }
};

// Its left half is white, through an offscreen.
struct Scene : Box {
    int statics = 0, dynamics = 0;

    Scene() : Box(0, 0, 0) {
        // The dynamic part paints only the left 32 columns, so the right half shows this colour.
        BackColor = Graphics::BLUE;
        Offscreen().SetEnable(true);
    }
    void OnStaticRender(Graphics&, sorel::Offscreen&) override { statics++; }
    void OnDynamicRender(Graphics& g, sorel::Offscreen&) override {
        dynamics++;
        g.FillRect(0, 0, 32, 64, Graphics::WHITE);
    }
    // Shows the finished offscreen image and renders nothing, which keeps the counters independent
    // of how often the screen is drawn.
    void OnDraw(Graphics& g, float x, float y, float, float) override { g.DrawImage(Offscreen().Image(), x, y); }
};

struct Components : testing::Test {
    OneScreen app;
    TraceForm& form = *app.form;
    int formSelects = 0;

    Components() {
        form.draw = [this](Graphics& g) { form.DrawComponents(g); };
        form.update = [this] {
            // Components come before the form's own key check, so a modal one can take the pulse
            // before the form asks for it.
            form.UpdateComponents();
            formSelects += Canvas::GetInstance().CheckKeyPulse(Keys::Select);
            return true;
        };
        app.Start();
    }
};

TEST_F(Components, NestFloatAndShineThrough) {
    const auto window = MakeRef<Box>(Graphics::RED, 0, 0);
    const auto glass = window->AddComponent(MakeRef<Box>(Graphics::BLUE, 32, 0));
    // In Manual mode it is not drawn by its parent: the pixel at (10, 110) stays black, and it
    // adds no touch area.
    window->AddComponent(MakeRef<Box>(Graphics::WHITE, 0, 100), Modes::Manual, 0);
    glass->Alpha = 128;
    form.AddComponent(window);
    const auto badge = MakeRef<Box>(Graphics::LIME, 150, 0);
    badge->DefaultDisplayMode = Modes::Float;
    glass->AddComponent(badge);
    // A floating component gets no Parent, even though it was added to glass.
    EXPECT_FALSE(badge->Parent);
    app.Run(1);
    EXPECT_TRUE(Picture::OfScreen().Shows(10, 10, 0xFFFF0000));
    // Blue with alpha 128 over red leaves 127 of red, 0x7F, and brings 128 of blue, 0x80.
    EXPECT_TRUE(Picture::OfScreen().Shows(40, 10, 0xFF7F0080));
    EXPECT_TRUE(Picture::OfScreen().Shows(10, 110, 0xFF000000));
    EXPECT_EQ(app.surfaces->view->GetComponentLength(), 3);

    const auto above = MakeRef<TraceForm>("above");
    above->draw = [](Graphics& g) { g.FillRect(100, 0, 140, 100, Graphics::GRAY); };
    app.forms.Push(above);
    app.Run(1);
    // The grey rectangle of the upper form covers this point, but the floating badge is drawn over
    // it.
    EXPECT_TRUE(Picture::OfScreen().Shows(160, 10, 0xFF00FF00));
    EXPECT_EQ(app.surfaces->view->GetComponentLength(), 1) << "only the floating one can be touched";
    EXPECT_TRUE(window->Enable);
    EXPECT_EQ(form.GetContinuousUpdate(), 0);
    EXPECT_EQ(above->GetContinuousUpdate(), 1);
}

TEST_F(Components, AnOffscreenIsDrawnWhenNeededAndBlurs) {
    const auto scene = MakeRef<Scene>();
    form.AddComponent(scene);
    app.Run(3);
    EXPECT_TRUE(Picture::OfScreen().Shows(31, 30, 0xFFFFFFFF));
    EXPECT_TRUE(Picture::OfScreen().Shows(32, 30, 0xFF0000FF));

    app.forms.Push(MakeRef<TraceForm>("above"));
    scene->statics = scene->dynamics = 0;
    // The comma runs the three frames before the counters are read. The counters are not reset
    // between calls, so the later pairs are running totals.
    const auto renders = [&] { return app.Run(3), std::pair(scene->statics, scene->dynamics); };
    EXPECT_EQ(renders(), std::pair(0, 0));
    scene->Refresh(true);
    EXPECT_EQ(renders(), std::pair(0, 1));
    // The two requests are served by one rendering: a static and a dynamic pass, which brings the
    // totals to 1 and 2. The second request does not take back the static part of the first.
    scene->Refresh();
    scene->Refresh(true);
    EXPECT_EQ(renders(), std::pair(1, 2));

    scene->SetBlur(true);
    app.Run(3);
    // Column 32 borders on the white half, so blurring mixes white into it.
    EXPECT_FALSE(Picture::OfScreen().Shows(32, 30, 0xFF0000FF));
    scene->SetBlur(false);
    app.Run(1);
    EXPECT_TRUE(Picture::OfScreen().Shows(32, 30, 0xFF0000FF));
    // The offscreen goes with the removal, although scene is still referenced here.
    form.RemoveComponent(scene);
    EXPECT_TRUE(Offscreen::All().empty());
}

TEST_F(Components, AModalOneTakesTheKeysAndLeavesNoneHeld) {
    const auto modal = MakeRef<Box>(Graphics::RED, 0, 0);
    modal->KeyInputMode = UIComponent::KeyInputModes::Modal;
    app.Input().KeyDown(host::HostKey::RETURN);
    app.Run(1);
    // The key is still down at this point, and the form has counted it once. Neither its release
    // nor the hold may count as a press for the modal box; only the fresh press afterwards does.
    form.AddComponent(modal);
    app.Input().KeyUp(host::HostKey::RETURN);
    app.Run(1);
    app.Press(host::HostKey::RETURN);
    EXPECT_EQ(std::pair(formSelects, modal->selects), std::pair(1, 1));
    // Hidden, the modal box no longer holds back the keys, so the next press reaches the form.
    modal->SetVisible(false);
    app.Press(host::HostKey::RETURN);
    EXPECT_EQ(std::pair(formSelects, modal->selects), std::pair(2, 1));
}

TEST_F(Components, LiveWhileSomethingHoldsOrKeepsThem) {
    const auto shared = MakeRef<Box>(0, 0, 0);
    const auto kept = shared->AddComponent(MakeRef<Box>(0, 0, 0));
    const auto child = shared->AddComponent(MakeRef<Box>(0, 0, 0));
    kept->SetKeep(true);
    auto other = MakeRef<TraceForm>("other");
    other->AddComponent(shared);
    form.AddComponent(shared);
    // The other form still holds shared, so leaving this one does not dispose of it.
    form.RemoveComponent(shared);
    EXPECT_TRUE(form.Components().IsEmpty());
    EXPECT_FALSE(shared->IsDispose());
    EXPECT_EQ(kept->Form, other.Get());
    // With the last form gone, shared and child are disposed of once each, though local references
    // remain. The kept one is merely detached from its form and parent.
    other = nullptr;
    EXPECT_EQ(shared->disposals + child->disposals, 2);
    EXPECT_FALSE(kept->IsDispose() || kept->Form || kept->Parent);
    // Ends the life of kept components that no longer belong to a form.
    UIComponent::RemoveKeepComponents();
    EXPECT_TRUE(kept->IsDispose());
}

}  // namespace
}  // namespace sorel
