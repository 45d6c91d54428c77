/*
 * Checks when button glyphs appear, fade and go away, and which key they give the form that shows
 * them. The form draws them in its draw callback, some frames run, and the tests then measure
 * light on the screen, read the stored preferences or count touch components. Preferences outlast
 * a program start, which is why one test runs two of them.
 */
#include <gtest/gtest.h>

#include "Pixels.h"
#include "ProgramStart.h"
#include "app/OneScreen.h"
#include "app/joystick/Joystick.h"
#include "app/joystick/SteamInputManager.h"
#include "host/Preferences.h"

namespace sorel {
namespace {

using Buttons = Joystick::Buttons;
constexpr int BUTTON_A = host::HostKey::PAD_BUTTON_0;

struct Console : OneScreen {
    explicit Console(Config::Platforms platform = Config::NSwitch) {
        configure = [platform] {
            Config::HOST_EDITOR = Config::JOYSTICK_ENABLE = true;
            Config::editorPlatform_ = platform;
        };
        Start();
    }
};

// Of the black screen's part around a point.
int Light(int x, int y) {
    const Picture picture = Picture::OfScreen();
    int sum = 0;
    // Goes over the 20 by 20 pixels from x - 10 to x + 9 and adds up their lowest bytes, so black
    // gives 0 and full light 400 * 255 = 102000.
    for (int i = 0; i < 400; i++) sum += static_cast<int>(picture.At(x - 10 + i % 20, y - 10 + i / 20) & 0xFF);
    return sum;
}

TEST(Glyphs, FadeWithEachOfFourPressesOfTheirButton) {
    Console app;
    app.form->draw = [](Graphics& g) {
        Joystick::ShowFadeButton(g, Buttons::A, 60, 60, 1, 100);
        Joystick::ShowFadeButton(g, Buttons::B, 160, 60, 1, 100);
    };
    app.Run(1);
    app.SavePicture("glyphs");
    const int full = Light(60, 60);
    const int other = Light(160, 60);
    for (int last = full, presses = 0; presses < 4; presses++) {
        app.Press(BUTTON_A);
        // exchange hands back the light after the press before and keeps the new one, so each
        // press must leave less than the last. No frame runs between the two readings, so their
        // order doesn't matter.
        EXPECT_LT(Light(60, 60), std::exchange(last, Light(60, 60))) << presses;
    }
    EXPECT_EQ(Light(60, 60), 0);
    EXPECT_EQ(Light(160, 60), other);
    Canvas::GetInstance().RaiseJoystickButtonDraw();
    app.Run(1);
    EXPECT_EQ(Light(60, 60), full);
}

TEST(Glyphs, AOnceGlyphStaysAwayAfterARestart) {
    const auto show = [](Graphics& g) { Joystick::ShowOnceButton(g, Buttons::X, 60, 60, "help,1", 100); };
    RunOneStart([&] {
        Console app;
        app.form->draw = show;
        app.Run(5);
        EXPECT_GT(Light(60, 60), 0);
        app.form->draw = nullptr;
        app.Run(2);
        // The entry is the form's class name, an underscore and the id. The id has a comma of its
        // own, as the list has between its parts, and the next start must still recognise it.
        EXPECT_EQ(host::Preferences::GetInstance().GetString("@ONCE_BUTTONS2"), "2,TraceForm_help,1,0");
    });
    RunOneStart([&] {
        Console app;
        app.form->draw = show;
        app.Run(1);
        EXPECT_EQ(Light(60, 60), 0);
        Joystick::ResetOnceButtons();
        app.Run(1);
        EXPECT_GT(Light(60, 60), 0);
    });
}

TEST(Glyphs, APhoneShowsThemOnceAControllerIsUsedAndTheyTakeTheirButtonsKey) {
    OneScreen app;
    app.Start();
    EXPECT_FALSE(Joystick::IsShown());
    app.Press(BUTTON_A);
    EXPECT_TRUE(Joystick::IsShown());

    Joystick::AutoDisplayAssign = true;
    app.form->SetJoystickBKeycode('b');
    app.form->draw = [](Graphics& g) {
        for (const Buttons button : {Buttons::A, Buttons::B}) Joystick::ShowButton(g, button, 60, 60, 100);
    };
    app.Run(1);
    app.form->draw = nullptr;
    // Four frames after the glyphs were last drawn A still has no key, and the fifth brings it. B
    // keeps the 'b' that was set on the form.
    app.Run(4);
    EXPECT_EQ(app.form->JoystickAKeycode(), host::HostKey::NONE);
    EXPECT_EQ(app.form->JoystickBKeycode(), 'b');
    app.Run(1);
    EXPECT_EQ(app.form->JoystickAKeycode(), host::HostKey::KEYPAD_ENTER);
}

TEST(Glyphs, TheDesktopsReviewButtonGoesOnceItWasUsed) {
    Console app(Config::x86);
    const auto addTouch = [&](Graphics&, int id, int x, int y, int w, int h, int value, const auto& option) {
        return app.surfaces->view->AddTouchComponent(id, x, y, w, h, value, option);
    };
    app.form->draw = [&](Graphics& g) {
        SteamInputManager::DrawButton(g, 60, 60, 1, addTouch);
        SteamInputManager::DrawKeyboardButton(g, 160, 60, 2, addTouch);
        SteamInputManager::DrawReviewButton(g, 120, 200, Graphics::ANCHOR_CENTER, 3, addTouch, Buttons::Y);
    };
    app.Run(1);
    app.SavePicture("desktop-buttons");
    EXPECT_EQ(app.surfaces->view->GetComponentLength(), 3);
    host::Input::SetDesktop(true);
    // The review button is anchored by its centre, so its own coordinates hit it. Down and up come
    // within one frame and still make a click.
    app.Input().MouseMove(120, 200);
    app.Input().MouseDown(0);
    app.Input().MouseUp(0);
    app.Run(4);
    EXPECT_EQ(host::Preferences::GetInstance().GetInt("@STEAM_THANKS"), 1);
    EXPECT_EQ(app.surfaces->view->GetComponentLength(), 2);
}

}  // namespace
}  // namespace sorel
