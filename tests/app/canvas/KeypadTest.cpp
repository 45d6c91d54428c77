/*
 * Checks the key states of a Keypad by itself, with neither canvas nor host. Reports and presses
 * by program gather between frames, DecideKeyState turns them into the state of the next frame,
 * and the questions are asked after that. In the strings of the tests a character is one frame, so
 * held keys and answers line up.
 */
#include <gtest/gtest.h>

#include "app/canvas/Keypad.h"
#include "app/canvas/Keys.h"

namespace sorel {
namespace {

// The keys are bits, so several can be joined with | and asked for at once.
constexpr int FIVE = static_cast<int>(Keys::Num5);
constexpr int SIX = static_cast<int>(Keys::Num6);
constexpr int SELECT = static_cast<int>(Keys::Select);
constexpr int SOFT1 = static_cast<int>(Keys::Soft1);
constexpr int BACK = static_cast<int>(Keys::Back);

struct KeypadState : testing::Test {
    Keypad keypad;

    // Latches a frame for each character, in which 5 and 6 are held as written, and asks one question in each.
    template <class Ask>
    std::string Play(const char* held, Ask ask) {
        std::string answers;
        for (const char* frame = held; *frame; frame++) {
            // The letter b holds both keys, and a dot neither.
            keypad.ReportKey(FIVE, *frame == '5' || *frame == 'b', true);
            keypad.ReportKey(SIX, *frame == '6' || *frame == 'b', true);
            // Has to come between the reports and the question, which would otherwise be answered
            // from the frame before.
            keypad.DecideKeyState();
            answers += ask() ? 'x' : '.';
        }
        return answers;
    }
};

TEST_F(KeypadState, RepeatsAfterTenFramesAlone) {
    const auto repeats = [&] { return keypad.CheckKeyRepeat(FIVE, 10); };
    // Pressed in frame 1, the key answers again from frame 11 on, ten frames later, and then in
    // each frame until it is let go.
    EXPECT_EQ(Play("555555555555555..5", repeats),  //
              "x.........xxxxx..x");
    // The 6 joins in frames 4 to 6. The wait starts over when 5 is alone again in frame 7, so the
    // repeat comes in frame 17 and not in frame 12.
    EXPECT_EQ(Play(".55bbb555555555555", repeats),  //
              ".x..............xx");
    // Without the wait each held frame counts. The flag is static and is set back below, or it
    // would change the tests that follow.
    Keypad::InvalidKeyRepeat = true;
    EXPECT_EQ(Play(".555", repeats), ".xxx");
    Keypad::InvalidKeyRepeat = false;
}

TEST_F(KeypadState, TwoPressesCountAsDoubleWhenTheyAreClose) {
    const auto doubles = [&] { return keypad.CheckKeyDouble(FIVE, 4); };
    // The second press comes 3 frames after the first and counts. The next ones come 7 frames
    // later and don't, and the last is close enough but has a 6 in between.
    EXPECT_EQ(Play("5..5......5......5.6.5", doubles),  //
              "...x..................");
    // The time runs from the release and not from the press: four empty frames still make a
    // double, five don't.
    EXPECT_EQ(Play("........55....5", doubles),  //
              "..............x");
    EXPECT_EQ(Play("........55.....5", doubles),  //
              "................");
}

TEST_F(KeypadState, APulseIsTakenOnceAndBackHasItsOwn) {
    keypad.ReportKey(FIVE, true, true);
    keypad.ReportBack();
    keypad.DecideKeyState();
    // GetKeyPulse looks without taking, so it answers twice. CheckKeyPulse takes the pulse, even
    // when asked for one of several keys, and the same question then fails.
    EXPECT_TRUE(keypad.GetKeyPulse(FIVE) && keypad.GetKeyPulse(FIVE));
    EXPECT_TRUE(keypad.CheckKeyPulse(FIVE | SIX));
    EXPECT_FALSE(keypad.CheckKeyPulse(FIVE));
    EXPECT_TRUE(keypad.CheckKeyPulse(BACK));
    EXPECT_FALSE(keypad.GetKeyPulse(BACK));
    EXPECT_TRUE(keypad.IsPhysicalInput());
}

TEST_F(KeypadState, PressesByProgram) {
    keypad.KeyClick(SELECT, false);
    // Held without a pulse, unlike the soft key below, which is pressed with true.
    keypad.KeyDown(FIVE, false, false);
    keypad.KeyDown(SOFT1, true, false);
    keypad.DecideKeyState();
    EXPECT_EQ(keypad.GetKeyState(), SELECT | FIVE | SOFT1);
    EXPECT_TRUE(keypad.CheckKeyPulse(SELECT) && keypad.CheckKeyPulse(SOFT1));
    EXPECT_FALSE(keypad.CheckKeyPulse(FIVE));
    keypad.DecideKeyState();
    EXPECT_EQ(keypad.GetKeyState(), FIVE) << "a soft key lasts for one frame, like a click";
    // Gives its pulse at once, without waiting for DecideKeyState.
    keypad.KeyClickImmediate(SIX, false);
    EXPECT_TRUE(keypad.CheckKeyPulse(SIX));
}

}  // namespace
}  // namespace sorel
