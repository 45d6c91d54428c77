/*
 * Feeds the game random keys, touches, mouse moves and text for a given number of frames. For
 * draws one act after another by weight and pauses between them, while the acts send their input
 * straight to the host and mostly write it to the sitting's notes first. Keys and fingers can stay
 * down from one act to the next, so keys_ and fingers_ remember them, and each press or release
 * has to keep these sets in step with the host. LetGo empties both at the end. The seed fixes the
 * sequence of draws, though what they hit depends on the screen.
 */
#include "game/autoplay/Fidget.h"

#include "game/autoplay/Screens.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "host/dialogs/Dialogs.h"
#include "host/draw/Screen.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"
#include "host/java/JavaTable.h"

namespace sorel::game::play {
namespace {

using host::HostKey;

constexpr int FINGERS = 3;
// Repeated entries weigh more: return comes up three times in eleven, down twice.
constexpr int USUAL_KEYS[] = {HostKey::RETURN,     HostKey::RETURN,      HostKey::RETURN,   HostKey::UP,
                              HostKey::DOWN,       HostKey::DOWN,        HostKey::LEFT,     HostKey::RIGHT,
                              HostKey::LEFT_SHIFT, HostKey::RIGHT_SHIFT, HostKey::BACKSPACE};
constexpr std::pair<int, int> WINDOWS[] = {{480, 800}, {720, 1280}, {1280, 720}, {640, 640}, {240, 320}, {1600, 600}};
const char* const TEXTS[] = {"a", "WWWWWWWWWWWWWWWWWWWW", "<br>", "<co=", "<0>", "\t", " ", "%s{}", "島😀é", ","};

host::Input& Input() { return host::Input::GetInstance(); }

// The dialog is known only by the start of its text, so a change of that wording must be made here
// too.
bool IsAskedToQuit() {
    return TopType() == SubForm::TYPE_DIALOG && TopScreen()->text_.starts_with("ゲームを終了します");
}

}  // namespace

Fidget::Fidget(Hands& hands, int seed) : hands_(hands), chance_(static_cast<unsigned>(seed)) {
    // The device's boxes ask whether to quit. Those that tell of an error come with a failure, which the watchdog sees.
    host::JavaTable::Set("varnu.android.plugin.Utility#showDialog",
                         [](const host::JavaArguments&) { return host::JavaValue(int{host::Dialogs::NO}); });
}

void Fidget::For(int frames) {
    const int64_t end = hands_.diary.frames + frames;
    // Drawn once, so that a whole call keeps one pace, from hectic to slow. The pause after an act
    // may be 0 frames, and then the next act follows at once.
    const int longestPause = std::array{1, 2, 4, 12}[Below(4)];
    // The frames are checked only between acts, so the last act may run somewhat past the end.
    while (hands_.diary.frames < end && !hands_.sitting.HasEnded()) {
        // Else no sitting would be long enough to show memory that grows.
        if (IsAskedToQuit() && !OneIn(20)) {
            // Held keys and fingers go first, so that they do not mix with the answer. One time in
            // twenty the question is left to the random acts, which may well accept it.
            LetGo();
            hands_.Press(Keys::Soft2);
            continue;
        }
        Act();
        hands_.Wait(Below(longestPause + 1));
    }
    LetGo();
}

void Fidget::Act() {
    // The shares add up to 100, so each draw finds an act; a new one must take its share from the
    // others. A draw of 45 leaves 5 after ClickKey's 40, falls below zero with ToggleKey's 6 and
    // picks that.
    static constexpr std::pair<int, void (Fidget::*)()> ACTS[] = {
        {40, &Fidget::ClickKey},    {6, &Fidget::ToggleKey}, {35, &Fidget::Tap},     {5, &Fidget::Drag},
        {4, &Fidget::ToggleFinger}, {2, &Fidget::Pinch},     {3, &Fidget::UseMouse}, {1, &Fidget::Type},
        {1, &Fidget::LoseFocus},    {3, &Fidget::LetGo}};
    int percent = Below(100);
    for (const auto& [share, act] : ACTS) {
        if ((percent -= share) < 0) return (this->*act)();
    }
}

// Seven of eight come from the usual keys. The others are drawn from two ranges of codes, both
// ends included.
int Fidget::AnyKey() {
    if (!OneIn(8)) return USUAL_KEYS[Below(std::size(USUAL_KEYS))];
    return OneIn(2) ? HostKey::KEYPAD_0 + Below(HostKey::LEFT_CONTROL - HostKey::KEYPAD_0 + 1)
                    : HostKey::BACKSPACE + Below(HostKey::DELETE - HostKey::BACKSPACE + 1);
}

Fidget::Spot Fidget::AnySpot() {
    constexpr int BEYOND = 20;  // a finger that is down can leave the window
    const host::Screen& screen = host::Screen::GetInstance();
    // Runs from 20 before the left edge to 19 past the right one.
    const int x = Below(screen.Width() + 2 * BEYOND) - BEYOND;
    const int y = Below(screen.Height() + 2 * BEYOND) - BEYOND;
    return {static_cast<float>(x), static_cast<float>(y)};
}

Fidget::Spot Fidget::AnyTouchArea() {
    // Before the game has its data and a screen, there is nothing to aim at. One in five goes
    // anywhere even later.
    if (!AppData::CheckInstance() || !Top() || OneIn(5)) return AnySpot();
    const SurfaceBase& surface = OneIn(6) ? static_cast<SurfaceBase&>(GamePad::GetInstance()) : GameView::GetInstance();
    if (surface.GetComponentLength() == 0) return AnySpot();
    const TouchComponent& area = surface.GetComponent(Below(surface.GetComponentLength()));
    // An area without width or height still needs a count of 1, as Below divides by it.
    const int x = area.x + Below(std::max(area.width, 1));
    const int y = area.y + Below(std::max(area.height, 1));
    // The ratio is in percent: at 150, an x of 10 lies 15 to the right of the surface's edge.
    const float scale = surface.GetScaleRatio() / 100;
    return {surface.GetX() + x * scale, surface.GetY() + y * scale};
}

void Fidget::ClickKey() {
    const int key = AnyKey();
    hands_.sitting.Note(fmt::format("key {}", key));
    Input().KeyDown(key);
    Input().KeyUp(key);
    // ToggleKey may have left this key down. It is up now, and LetGo must not release it again.
    keys_.erase(key);
}

void Fidget::ToggleKey() {
    const int key = AnyKey();
    // If the key was held, erase finds it and this is a release; otherwise insert records it as
    // down.
    const bool down = keys_.erase(key) == 0 && keys_.insert(key).second;
    hands_.sitting.Note(fmt::format("key {} {}", key, down ? "down" : "up"));
    down ? Input().KeyDown(key) : Input().KeyUp(key);
}

void Fidget::PutFinger(int finger, Spot spot) {
    hands_.sitting.Note(fmt::format("finger {} at {:.0f},{:.0f}", finger, spot.x, spot.y));
    // Only the first spot of a finger is a touch; until it lifts, the following ones are moves.
    fingers_.insert(finger).second ? Input().TouchDown(finger, spot.x, spot.y)
                                   : Input().TouchMove(finger, spot.x, spot.y);
}

void Fidget::LiftFinger(int finger) {
    // Lifting a finger that is not down does nothing, so the callers need not ask.
    if (fingers_.erase(finger) == 0) return;
    hands_.sitting.Note(fmt::format("finger {} up", finger));
    Input().TouchUp(finger);
}

// A key may come while the finger is down, so that it lifts on another screen than the one that it touched.
void Fidget::Tap() {
    const Spot spot = AnyTouchArea();
    for (int taps = OneIn(3) ? 2 : 1; taps > 0; taps--) {
        PutFinger(0, spot);
        hands_.Wait(Below(3));
        if (OneIn(10)) ClickKey();
        LiftFinger(0);
        if (taps > 1) hands_.Wait(1 + Below(3));
    }
}

void Fidget::Drag() {
    const Spot from = AnyTouchArea(), to = AnyTouchArea();
    const int steps = 1 + Below(10);
    // Both ends are included: four steps from 0 to 100 put the finger at 0, 25, 50, 75 and 100.
    for (int step = 0; step <= steps; step++) {
        PutFinger(0, {from.x + (to.x - from.x) * step / steps, from.y + (to.y - from.y) * step / steps});
        if (OneIn(15)) ClickKey();
        hands_.Wait();
    }
    LiftFinger(0);
}

void Fidget::ToggleFinger() {
    const int finger = Below(FINGERS);
    fingers_.contains(finger) ? LiftFinger(finger) : PutFinger(finger, AnyTouchArea());
}

void Fidget::Pinch() {
    const Spot still = AnyTouchArea();
    PutFinger(0, still);
    for (int steps = 1 + Below(6); steps > 0; steps--) {
        // Now and then both fingers share one spot, so that their distance is zero.
        PutFinger(1, OneIn(8) ? still : AnyTouchArea());
        hands_.Wait();
    }
    // Either finger may lift first, with the other in the same frame or one later.
    const int first = Below(2);
    LiftFinger(first);
    hands_.Wait(Below(2));
    LiftFinger(1 - first);
}

void Fidget::UseMouse() {
    const Spot spot = AnyTouchArea();
    const int button = Below(3), wheel = Below(11) - 5;
    hands_.sitting.Note(fmt::format("button {} and wheel {} at {:.0f},{:.0f}", button, wheel, spot.x, spot.y));
    Input().MouseMove(spot.x, spot.y);
    Input().Wheel(static_cast<float>(wheel));
    Input().MouseDown(button);
    hands_.Wait(Below(3));
    // No set remembers mouse buttons, so the button has to come up within this act.
    Input().MouseUp(button);
}

void Fidget::Type() {
    const char* const text = TEXTS[Below(std::size(TEXTS))];
    hands_.sitting.Note(fmt::format("types {}", text));
    Input().Type(text);
}

void Fidget::LoseFocus() {
    hands_.sitting.Note("focus lost");
    // The host lets go of everything itself. The sets must follow, or ToggleKey would take the
    // next press of a held key for a release.
    Input().ReleaseAll();
    keys_.clear();
    fingers_.clear();
}

void Fidget::LetGo() {
    for (const int key : std::exchange(keys_, {})) Input().KeyUp(key);
    for (int finger = 0; finger < FINGERS; finger++) LiftFinger(finger);
}

void Fidget::ResizeWindow() {
    const auto [width, height] = WINDOWS[Below(std::size(WINDOWS))];
    hands_.sitting.Note(fmt::format("window {} by {}", width, height));
    host::Screen::GetInstance().SetResolution(width, height);
}

}  // namespace sorel::game::play
