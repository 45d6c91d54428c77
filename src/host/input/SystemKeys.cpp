/*
 * Translates the window system's key codes into the host's own numbers, going from the cheapest
 * rule to the last resort. Codes that are characters pass unchanged, runs of consecutive codes are
 * shifted, and single keys are looked up in a table. Only what is left is judged by its place on
 * the keyboard, so a layout with Latin letters keeps its own arrangement.
 */
#include "host/input/SystemKeys.h"

#include <SDL_keyboard.h>
#include <SDL_keycode.h>
#include <SDL_scancode.h>

#include <utility>

#include "host/input/HostKey.h"

namespace sorel::host {
namespace {

// Keys outside the runs that ToHostKey shifts. The keypad's 0 is here because SDL numbers it after
// the 9. The back button of a phone counts as Escape.
constexpr std::pair<int32_t, int> KEYS[] = {
    {SDLK_KP_PERIOD, HostKey::KEYPAD_PERIOD},
    {SDLK_KP_DIVIDE, HostKey::KEYPAD_DIVIDE},
    {SDLK_KP_MULTIPLY, HostKey::KEYPAD_MULTIPLY},
    {SDLK_KP_MINUS, HostKey::KEYPAD_MINUS},
    {SDLK_KP_PLUS, HostKey::KEYPAD_PLUS},
    {SDLK_KP_ENTER, HostKey::KEYPAD_ENTER},
    {SDLK_KP_EQUALS, HostKey::KEYPAD_EQUALS},
    {SDLK_KP_0, HostKey::KEYPAD_0},
    {SDLK_UP, HostKey::UP},
    {SDLK_DOWN, HostKey::DOWN},
    {SDLK_RIGHT, HostKey::RIGHT},
    {SDLK_LEFT, HostKey::LEFT},
    {SDLK_INSERT, HostKey::INSERT},
    {SDLK_HOME, HostKey::HOME},
    {SDLK_END, HostKey::END},
    {SDLK_PAGEUP, HostKey::PAGE_UP},
    {SDLK_PAGEDOWN, HostKey::PAGE_DOWN},
    {SDLK_RSHIFT, HostKey::RIGHT_SHIFT},
    {SDLK_LSHIFT, HostKey::LEFT_SHIFT},
    {SDLK_RCTRL, HostKey::RIGHT_CONTROL},
    {SDLK_LCTRL, HostKey::LEFT_CONTROL},
    {SDLK_AC_BACK, HostKey::ESCAPE},
};

}  // namespace

// The test for the semicolon has to come first, since the next one would return that key as it is.
int ToHostKey(int32_t systemKey, int place) {
    // The system tells a key's lower character. Japanese keyboards have the "+" above their semicolon, beside a colon.
    if (systemKey == SDLK_SEMICOLON && SDL_GetKeyFromScancode(SDL_SCANCODE_APOSTROPHE) == SDLK_COLON) return '+';
    // Zero is SDL's unknown key and must go on to the lookup by place.
    if (systemKey > 0 && systemKey <= HostKey::DELETE) return systemKey;
    // Keypad 5 is four after keypad 1, so it gives KEYPAD_0 + 1 + 4.
    if (systemKey >= SDLK_KP_1 && systemKey <= SDLK_KP_9) return HostKey::KEYPAD_0 + 1 + systemKey - SDLK_KP_1;
    if (systemKey >= SDLK_F1 && systemKey <= SDLK_F12) return HostKey::F1 + systemKey - SDLK_F1;
    for (const auto& [from, to] : KEYS) {
        if (from == systemKey) return to;
    }
    // With a Cyrillic layout the key codes lie above the range that passes unchanged, and the key
    // at the place of the A gives 'a' + 0.
    if (place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z) return 'a' + place - SDL_SCANCODE_A;
    return HostKey::NONE;
}

}  // namespace sorel::host
