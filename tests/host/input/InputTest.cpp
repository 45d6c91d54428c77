/*
 * Feeds touches, mouse, keys and a controller into Input and runs the real loop frame by frame,
 * with a virtual clock. In each frame HostUpdate writes a bar and the touches into the log, then
 * HostGui adds the events that came of them; Step clears the log first and returns just its own
 * frames. What happens between two frames is queued or merged by Input, and that is what the
 * expected texts show. The screen is 100 high and y is turned over, so 20 from the top reads as
 * 80.
 */
#include <gtest/gtest.h>

#include <SDL.h>
#include <fmt/format.h>

#include "host/Application.h"
#include "host/Loop.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"
#include "host/threads/Clock.h"

namespace sorel::host {
namespace {

std::string Describe(const InputSnapshot& frame) {
    static constexpr const char* PHASES[] = {"began", "moved", "rests", "ended", "cancelled"};
    std::string text;
    for (const Touch& touch : frame.Touches()) {
        text += fmt::format("{} {} {},{} ", touch.id, PHASES[touch.phase], touch.x, touch.y);
    }
    return text;
}

// Runs the real loop and writes down what each frame shows.
struct LoopInput : testing::Test, Application {
    LoopInput() {
        Clock::UseVirtual();
        // Twenty frames a second make each frame 0.05 s long, which the first test expects as a
        // touch's dt.
        Loop::GetInstance().targetFrameRate = 20;
        Loop::GetInstance().Start(*this);
    }
    ~LoopInput() override { Loop::GetInstance().Finish(); }

    void HostUpdate() override { log += "| " + Describe(input.Frame()); }
    void HostGui(GuiEvent event) override {
        static constexpr const char* NAMES[] = {"(press) ", "(drag) ", "(release) ", ""};
        log += NAMES[static_cast<int>(event)];
    }
    std::string Step(int frames = 1) {
        log.clear();
        for (int i = 0; i < frames; i++) Loop::GetInstance().Step();
        return log;
    }

    // Runs while the members are initialised, before the constructor's body starts the loop, so
    // the start size is set before the screen is opened.
    static Input& Open() {
        Screen::startWidth = 480;
        Screen::startHeight = 100;
        return Input::GetInstance();
    }

    Input& input = Open();
    std::string log;
};

TEST_F(LoopInput, AFingerGoesDownDragsAndLets) {
    input.TouchDown(0, 10, 20);
    Step();
    EXPECT_EQ(log, "| 0 began 10,80 (press) ");
    input.TouchMove(0, 12, 20);
    // Both moves fall into one frame and are merged: from 10 to 15 is dx 5, and from 80 to 70 is
    // dy -10.
    input.TouchMove(0, 15, 30);
    Step();
    EXPECT_EQ(log, "| 0 moved 15,70 (drag) ");
    EXPECT_EQ(input.Frame().Touches()[0].dx, 5);
    EXPECT_EQ(input.Frame().Touches()[0].dy, -10);
    EXPECT_FLOAT_EQ(input.Frame().Touches()[0].dt, 0.05f);
    EXPECT_EQ(Step(), "| 0 rests 15,70 ");
    input.TouchUp(0);
    EXPECT_EQ(Step(2), "| 0 ended 15,70 (release) | ");
}

TEST_F(LoopInput, ATapBetweenTwoFramesIsSeenInTwo) {
    input.TouchDown(0, 10, 20);
    input.TouchMove(0, 11, 20);
    input.TouchUp(0);
    input.TouchDown(0, 50, 20);
    // Nothing is lost, but a finger can't begin and end in one frame, so the end waits for the
    // second and the new touch for the third. The move before the end shows in the place where it
    // ended.
    EXPECT_EQ(Step(4), "| 0 began 10,80 (press) | 0 ended 11,80 (release) | 0 began 50,80 (press) | 0 rests 50,80 ");
}

TEST_F(LoopInput, APinchHasBothFingersInEveryEvent) {
    input.TouchDown(7, 10, 50);
    Step();
    input.TouchDown(9, 60, 50);
    // The device's numbers 7 and 9 become 0 and 1. When one finger does something, the other is
    // told as moved even if it lies still; they rest only in a frame without any event.
    EXPECT_EQ(Step(), "| 0 moved 10,50 1 began 60,50 (press) ");
    EXPECT_EQ(Step(), "| 0 rests 10,50 1 rests 60,50 ");
    input.TouchMove(9, 70, 50);
    EXPECT_EQ(Step(), "| 0 moved 10,50 1 moved 70,50 (drag) ");
    input.TouchUp(7);
    EXPECT_EQ(Step(), "| 0 ended 10,50 1 moved 70,50 (drag) ");
    input.TouchDown(8, 20, 50);
    // The new finger is 2 although 0 has been free since the last frame, because finger 1 is still
    // down. In the tap test above all had gone, and counting began at 0 again.
    EXPECT_EQ(Step(), "| 1 moved 70,50 2 began 20,50 (press) ");
    input.ReleaseAll();
    // The finger was cancelled, so its later moves must not bring it back.
    input.TouchMove(8, 30, 50);
    EXPECT_EQ(Step(2), "| 1 cancelled 70,50 2 cancelled 20,50 (release) | ");
}

TEST_F(LoopInput, TheMouseIsAFingerAndTheWheelTurnsForOneFrame) {
    input.MouseMove(5, 5);
    input.MouseDown(0);
    input.MouseDown(1);
    input.Wheel(2);
    input.Wheel(1);
    // Only button 0 acts as a finger; button 1 is held without a touch of its own.
    EXPECT_EQ(Step(), "| 0 began 5,95 (press) ");
    EXPECT_TRUE(input.Frame().MouseWentDown(0) && input.Frame().IsMouseHeld(1));
    // The turns of one frame add up, 2 + 1 = 3, and each counts 0.1 on the axis.
    EXPECT_FLOAT_EQ(input.Frame().Axis("Mouse ScrollWheel"), 0.3f);
    EXPECT_EQ(input.Frame().Axis("no axis"), 0);
    Step();
    EXPECT_EQ(input.Frame().Scroll(), 0);
    EXPECT_FALSE(input.Frame().MouseWentDown(0));
}

TEST_F(LoopInput, AKeyThatWentDownAndUpBetweenTwoFramesIsHeldForOne) {
    const auto key = [&](int code) {
        Step();
        const InputSnapshot& frame = input.Frame();
        return std::string(frame.IsHeld(code) ? "held " : "") + (frame.WentDown(code) ? "down " : "") +
               (frame.WentUp(code) ? "up" : "");
    };
    input.KeyDown('a');
    input.KeyUp('a');
    input.KeyDown('a');
    // Down, up and down again are spread over three frames, so the game sees both presses. The
    // fourth frame only holds the key.
    EXPECT_EQ(key('a'), "held down ");
    EXPECT_EQ(input.Frame().Typed(), "a");
    EXPECT_EQ(key('a'), "up");
    EXPECT_EQ(key('a'), "held down ");
    EXPECT_EQ(key('a'), "held ");
    for (int i = 0; i < 50; i++) {
        input.KeyUp('a');
        input.KeyDown('a');
    }
    input.KeyUp('a');
    // A hundred and one changes would take as many frames if each were queued; after four nothing
    // may be left of them.
    Step(4);  // what came faster than frames doesn't pile up
    EXPECT_EQ(key('a'), "");
    input.KeyDown(HostKey::LEFT);
    Step();
    input.ReleaseAll();
    EXPECT_EQ(key(HostKey::LEFT), "up");
    EXPECT_FALSE(input.Frame().AnyHeld());
    // Codes outside the table read as not held instead of reaching past its ends.
    EXPECT_FALSE(input.Frame().IsHeld(-1) || input.Frame().IsHeld(100000));
}

TEST_F(LoopInput, AStickAtRestReadsAsZero) {
    const auto push = [&](int value) {
        SDL_Event event{};
        event.type = SDL_CONTROLLERAXISMOTION;
        event.caxis.axis = SDL_CONTROLLER_AXIS_LEFTX;
        event.caxis.value = static_cast<int16_t>(value);
        input.Handle(event);
        Step();
        return input.Frame().Axis("leftstick1horizontal");
    };
    // The range isn't even: dividing -32768 by 32767 would give a little less than -1. The -2500
    // is under 8 % of the way and counts as rest.
    EXPECT_EQ(push(-32768), -1);
    EXPECT_EQ(push(-2500), 0);
    EXPECT_EQ(push(32767), 1);
}

TEST_F(LoopInput, LettersCountByTheirPlaceWhereTheLayoutHasOthers) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = 0x44C;  // Cyrillic
    event.key.keysym.scancode = SDL_SCANCODE_M;
    input.Handle(event);
    Step();
    // The key's symbol is no Latin letter, so the place on the keyboard decides, and there lies M.
    EXPECT_TRUE(input.Frame().IsHeld('m'));
}

TEST_F(LoopInput, ShiftIsAKeyOfItsOwnOnlyWhenPressedAlone) {
    const auto report = [&](uint32_t type, int key) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.sym = key;
        input.Handle(event);
    };
    report(SDL_KEYDOWN, SDLK_LSHIFT);
    report(SDL_KEYDOWN, SDLK_EQUALS);
    Step();
    // The shift only helped to type another key, so it is left out, and its release afterwards
    // must not leave anything held.
    EXPECT_TRUE(input.Frame().IsHeld('=') && !input.Frame().IsHeld(HostKey::LEFT_SHIFT));
    report(SDL_KEYUP, SDLK_EQUALS);
    report(SDL_KEYUP, SDLK_LSHIFT);
    Step();
    EXPECT_FALSE(input.Frame().AnyHeld());

    report(SDL_KEYDOWN, SDLK_LSHIFT);
    report(SDL_KEYUP, SDLK_LSHIFT);
    Step();
    // No other key came between press and release, so the shift is told after all, though both
    // fell into one frame.
    EXPECT_TRUE(input.Frame().WentDown(HostKey::LEFT_SHIFT));
}

TEST_F(LoopInput, WithoutMultiTouchOnlyTheFirstFingerCounts) {
    input.SetMultiTouch(false);
    input.TouchDown(0, 1, 0);
    input.TouchDown(1, 2, 0);
    // The second finger is dropped, not queued: it gets no touch even though it was pressed in the
    // same frame.
    EXPECT_EQ(Step(), "| 0 began 1,100 (press) ");
}

}  // namespace
}  // namespace sorel::host
