/*
 * Turns the player's keys and taps into host input and lets the frames pass that the game needs to
 * notice them. Press and Tap first wait until keys are accepted again and note what they do, while
 * Hold and Release act at once and leave the frames to the caller, who has to pair them.
 */
#include "game/autoplay/Hands.h"

#include "game/screens/shell/GameView.h"
#include "game/screens/shell/KeyRest.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"

namespace sorel::game::play {
namespace {

using host::HostKey;

struct Key {
    int code;
    const char* name;
};

const Key& OnKeyboard(Keys key) {
    static const std::map<Keys, Key> KEYS = {
        {Keys::Select, {HostKey::RETURN, "return"}},
        {Keys::Up, {HostKey::UP, "up"}},
        {Keys::Down, {HostKey::DOWN, "down"}},
        {Keys::Left, {HostKey::LEFT, "left"}},
        {Keys::Right, {HostKey::RIGHT, "right"}},
        {Keys::Soft1, {HostKey::LEFT_SHIFT, "left shift"}},
        {Keys::Soft2, {HostKey::RIGHT_SHIFT, "right shift"}},
    };
    // A key that is not in the table throws.
    return KEYS.at(key);
}

}  // namespace

void Hands::Hold(Keys key) {
    sitting.Note(OnKeyboard(key).name);
    host::Input::GetInstance().KeyDown(OnKeyboard(key).code);
}

void Hands::Release(Keys key) { host::Input::GetInstance().KeyUp(OnKeyboard(key).code); }

bool Hands::MayPress() { return KeyRest::GetInstance().DoKeysCount(); }

void Hands::Press(Keys key) {
    while (!MayPress() && !sitting.HasEnded()) Wait();
    // Down and up are both sent before the first frame; the two frames then pass before the caller
    // looks at the game again.
    Hold(key);
    Release(key);
    Wait(2);
}

void Hands::Tap(int x, int y) {
    while (!MayPress() && !sitting.HasEnded()) Wait();
    sitting.Note(fmt::format("tap {},{}", x, y));
    const GameView& view = GameView::GetInstance();
    // The ratio is in percent: at 200, an x of 30 lies 60 to the right of the view's edge.
    const float scale = view.GetScaleRatio() / 100;
    host::Input& input = host::Input::GetInstance();
    input.TouchDown(0, view.GetX() + x * scale, view.GetY() + y * scale);
    Wait(2);
    input.TouchUp(0);
    Wait(3);
}

bool Hands::TapArea(int id, int value) {
    const Ptr<TouchComponent> area = GameView::GetInstance().GetComponent(id, value);
    // Aims at the middle: an x of 10 and a width of 25 give 22.
    if (area) Tap(area->x + area->width / 2, area->y + area->height / 2);
    return area != nullptr;
}

}  // namespace sorel::game::play
