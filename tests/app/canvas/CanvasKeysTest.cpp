/*
 * Checks how keys, the wheel, the right mouse button and a controller of the host arrive as keys
 * of the canvas. Each test puts host input in, runs frames, and then asks the canvas or reads the
 * trace of the form "a". Input between two Run calls belongs to the next frame, so the number of
 * frames between a press and a release matters.
 */
#include <gtest/gtest.h>

#include "app/TestApplication.h"
#include "app/canvas/KInput.h"
#include "host/dialogs/Dialogs.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"
#include "host/threads/Clock.h"

namespace sorel {
namespace {

using host::HostKey;

struct CanvasKeys : testing::Test {
    TestApplication app;
    std::optional<TestSurfaces> surfaces;
    Ref<TraceForm> form = MakeRef<TraceForm>("a");
    host::Input& input = host::Input::GetInstance();

    CanvasKeys() {
        host::Clock::UseVirtual();
        app.create = [this] {
            // Built in the create hook, in place, and ahead of the first form, so that there is a
            // surface when the form draws.
            surfaces.emplace();
            app.forms.Push(form);
        };
        app.Start();
        app.Run(2);
        // Drops the Init and the first hooks of the form, so that a test finds in the trace what
        // it caused itself.
        TraceForm::Take();
    }

    // What a form sees of the key in each of the next frames: P pressed, h held, - up.
    std::string Frames(int count, Keys key) {
        std::string seen;
        for (int i = 0; i < count; i++) {
            app.Run(1);
            // The pulse is asked first, because a key in its first frame can be held as well and
            // would show as h. A key pressed and kept down reads "Ph".
            seen += Canvas::GetInstance().CheckKeyPulse(key)   ? 'P'
                    : Canvas::GetInstance().CheckKeyState(key) ? 'h'
                                                               : '-';
        }
        return seen;
    }
};

// The key is up again before a frame has run, and still the press must not get lost: one frame
// sees it, the next ones see nothing.
TEST_F(CanvasKeys, ATapBetweenTwoFramesGivesOnePulse) {
    input.KeyDown('5');
    input.KeyUp('5');
    EXPECT_EQ(Frames(3, Keys::Num5), "P--");
    EXPECT_EQ(Canvas::GetInstance().GetCurrentInputDevice(), InputDevices::Keyboard);
}

TEST_F(CanvasKeys, TwoHostKeysCanBeOneKey) {
    input.KeyDown('w');
    input.KeyDown(HostKey::UP);
    EXPECT_EQ(Frames(2, Keys::Up), "Ph");
    // Letting go of one of the two leaves the key held, without a new pulse. It is up when the
    // second one is let go as well.
    input.KeyUp('w');
    EXPECT_EQ(Frames(1, Keys::Up), "h");
    input.KeyUp(HostKey::UP);
    EXPECT_EQ(Frames(1, Keys::Up), "-");
}

TEST_F(CanvasKeys, ShiftIsTheLeftSoftKeyForOneFrame) {
    // Shift stays down for all three frames, and yet the soft key is seen in the first alone.
    // Letting go must not press it again.
    input.KeyDown(HostKey::LEFT_SHIFT);
    EXPECT_EQ(Frames(3, Keys::Soft1), "P--");
    input.KeyUp(HostKey::LEFT_SHIFT);
    EXPECT_EQ(Frames(1, Keys::Soft1), "-");
}

TEST_F(CanvasKeys, FurtherSoftKeysNeedAKeyboardThatWasUsed) {
    const auto press = [&](int key) {
        input.KeyDown(key);
        input.KeyUp(key);
    };
    // The same F11 is pressed twice. The first time it gives nothing; after RETURN has been seen
    // as Select it gives Soft3.
    press(HostKey::F11);
    EXPECT_EQ(Frames(2, Keys::Soft3), "--");
    press(HostKey::RETURN);
    EXPECT_EQ(Frames(2, Keys::Select), "P-");
    press(HostKey::F11);
    EXPECT_EQ(Frames(2, Keys::Soft3), "P-");
}

TEST_F(CanvasKeys, BackPressesItsSoftKeyOrGoesToTheForms) {
    const auto back = [&](int key) {
        input.KeyDown(key);
        input.KeyUp(key);
    };
    // The form takes the back key, so that it doesn't go on to the question whether to end the
    // program.
    form->takesBack = true;
    back(HostKey::BACKSPACE);
    EXPECT_EQ(Frames(2, Keys::Back), "P-");
    // Take also empties the trace, so the search at the end covers the presses of the labelled
    // soft keys alone.
    EXPECT_NE(TraceForm::Take().find("a.Back"), std::string::npos);

    Canvas& canvas = Canvas::GetInstance();
    // With a label for back on a soft key, ESCAPE presses that soft key and the form hears
    // nothing. The label "menu" does the same for the key m, here on the fourth soft key.
    canvas.SetSoftLabel(Canvas::SOFT_KEY_2, "Back");
    back(HostKey::ESCAPE);
    EXPECT_EQ(Frames(2, Keys::Soft2), "P-");
    canvas.SetSoftLabel(Canvas::SOFT_KEY_4, "menu");
    back('m');
    EXPECT_EQ(Frames(2, Keys::Soft4), "P-");
    EXPECT_EQ(TraceForm::Take().find("a.Back"), std::string::npos);
}

TEST_F(CanvasKeys, GuardsHoldAllKeysBack) {
    Canvas& canvas = Canvas::GetInstance();
    input.KeyDown('5');
    canvas.SetInputGuard(500);
    // A frame lasts 50 ms at 20 frames a second. The key was pressed under the guard, so it comes
    // back as h and not as P: its pulse is gone.
    EXPECT_EQ(Frames(12, Keys::Num5), "---------hhh") << "for half a second";
    // A guard this long doesn't hold the key back at all.
    canvas.SetInputGuard(20000);
    EXPECT_EQ(Frames(1, Keys::Num5), "h");
    // This guard has no time limit here: the key that is down stays hidden until it has been let
    // go and pressed anew.
    canvas.SetInputGuardKey();
    EXPECT_EQ(Frames(2, Keys::Num5), "--");
    input.KeyUp('5');
    // Gives the release a frame of its own; without it, up and down would fall into the same
    // frame.
    Frames(1, Keys::Num5);
    input.KeyDown('5');
    EXPECT_EQ(Frames(1, Keys::Num5), "P");

    // This guard is tied to the form. It holds while "a" is on top, and a press after "b" was
    // pushed above it gets through.
    canvas.SetInputGuard(form, true);
    EXPECT_EQ(Frames(1, Keys::Num5), "-");
    app.forms.Push(MakeRef<TraceForm>("b"));
    app.Run(1);
    input.KeyUp('5');
    app.Run(1);
    input.KeyDown('5');
    EXPECT_EQ(Frames(1, Keys::Num5), "P");
}

TEST_F(CanvasKeys, TheWheelMovesWhereFormsAskForUpAndDown) {
    input.Wheel(-1);
    EXPECT_EQ(Frames(1, Keys::Right), "P");
    EXPECT_EQ(Frames(1, Keys::Right), "-");
    input.KeyDown('x');  // any key ends the sideways way
    input.KeyUp('x');
    // Asking for Down is itself the step that matters: from then on the wheel moves down instead
    // of to the right.
    Frames(2, Keys::Down);
    // Sets the wheel again in each frame, like a steady turn, so the key is pressed once and then
    // held.
    app.update = [] { KInput::wheel = -0.1F; };
    EXPECT_EQ(Frames(2, Keys::Down), "Ph");
}

TEST_F(CanvasKeys, AControllerRepeatsAndStandsForKeys) {
    Canvas& canvas = Canvas::GetInstance();
    input.KeyDown(HostKey::PAD_BUTTON_0);
    app.Run(1);
    // With the controller switched off its button isn't reported as pressed, but the canvas still
    // notices that a controller is in use.
    EXPECT_FALSE(canvas.GetJoystickPress(Canvas::JOYSTICK_INDEX_A));
    EXPECT_TRUE(KInput::anyJoystick);
    EXPECT_EQ(canvas.GetCurrentInputDevice(), InputDevices::Joystick);

    Config::JOYSTICK_ENABLE = true;
    std::string seen;
    for (int i = 1; i <= 14; i++) {
        if (i == 13) input.KeyUp(HostKey::PAD_BUTTON_0);
        app.Run(1);
        // The button is down in frames 1 to 12 and let go before frame 13. It fires in frame 1,
        // repeats in 11 and 12, and on release gives the pulse of the key A. The button is asked
        // first, so u shows the pulse in a frame without d.
        seen += canvas.GetJoystickDown(Canvas::JOYSTICK_INDEX_A) ? 'd' : canvas.CheckKeyPulse(Keys::A) ? 'u' : '-';
        EXPECT_EQ(canvas.CheckKeyPulse(Keys::Select), i == 13) << "the button confirms when it is let go";
    }
    EXPECT_EQ(seen, "d---------ddu-");

    input.KeyDown('c');
    app.Run(1);
    EXPECT_FALSE(canvas.GetJoystickPress(Canvas::JOYSTICK_INDEX_ZR));
    // The key c is still down from before. It counts as the controller's button as soon as the
    // flag is on, without a new press.
    Config::USE_FORMEDITOR = true;
    app.Run(1);
    EXPECT_TRUE(canvas.GetJoystickPress(Canvas::JOYSTICK_INDEX_ZR));
}

TEST_F(CanvasKeys, HostKeysHaveTheirNumbers) {
    // The number -1 means that the host key has no id. The first case relies on the keypad's
    // digits having consecutive codes.
    const std::pair<int, int> CASES[] = {
        {HostKey::KEYPAD_0 + 9, 9}, {'5', -1},          {HostKey::KEYPAD_DIVIDE, 11}, {HostKey::DOWN, 19},
        {HostKey::RETURN, 20},      {'c', 24},          {HostKey::BACKSPACE, 31},     {HostKey::ESCAPE, -1},
        {HostKey::RIGHT_SHIFT, 22}, {HostKey::F11, 23},
    };
    for (const auto& [key, id] : CASES) EXPECT_EQ(Canvas::GetKeyID(key), id) << key;
    EXPECT_EQ(Canvas::GetJoystickIndex(static_cast<int>(Keys::LStickUp)), Canvas::JOYSTICK_INDEX_StickLUp);
    EXPECT_EQ(Canvas::GetJoystickIndex(Canvas::KEY_SELECT), -1);
}

// One right click is heard twice: the form gets its back hook, and the surface gets the id of the
// back button through OnKeyDown.
TEST_F(CanvasKeys, TheRightButtonGoesBackAndSurfacesHearTheKeysId) {
    struct Listening : TestSurfaces::GameView {
        int key = -1;
        void OnKeyDown(int id) override { key = id; }
    };
    const auto listening = MakeRef<Listening>();
    surfaces->GetSurfaceList().AddElement(listening);
    // The form doesn't take the back key here, and still no dialog may open to ask whether to end.
    host::Dialogs::ExpectNone();
    input.MouseDown(1);
    app.Run(2);
    EXPECT_NE(TraceForm::Take().find("a.Back"), std::string::npos);
    EXPECT_EQ(listening->key, Canvas::KEYID_B_BACK);
}

TEST_F(CanvasKeys, AnAreaThatASurfaceRegisteredOutlivesTheTopForm) {
    struct Panel : TestSurfaces::GameView {
        Ptr<TouchComponent> area;
        // Registered in the surface's own Draw and not while a form draws, so the area belongs to
        // no form, although "a" is on top.
        void Draw(Graphics&) override { area = AddTouchComponent(1, 0, 0, 10, 10, 0, nullptr); }
    };
    const auto panel = MakeRef<Panel>();
    surfaces->GetSurfaceList().AddElement(panel);
    app.Run(1);
    EXPECT_EQ(panel->area->GetForm(), nullptr);
}

}  // namespace
}  // namespace sorel
