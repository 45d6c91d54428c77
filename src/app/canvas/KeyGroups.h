#pragma once

#include <array>
#include <vector>

#include "host/input/HostKey.h"

namespace sorel::varnu::ui {

// Host keys that count as one key. The first one is reported for all of them.
struct KeyGroup {
    std::array<int, 4> keys;  // NONE fills up

    int First() const { return keys[0]; }
};

inline constexpr KeyGroup KEY_GROUPS[] = {
    {{host::HostKey::KEYPAD_0, '0'}},
    {{host::HostKey::KEYPAD_0 + 1, '1'}},
    {{host::HostKey::KEYPAD_0 + 2, '2'}},
    {{host::HostKey::KEYPAD_0 + 3, '3'}},
    {{host::HostKey::KEYPAD_0 + 4, '4'}},
    {{host::HostKey::KEYPAD_0 + 5, '5'}},
    {{host::HostKey::KEYPAD_0 + 6, '6'}},
    {{host::HostKey::KEYPAD_0 + 7, '7'}},
    {{host::HostKey::KEYPAD_0 + 8, '8'}},
    {{host::HostKey::KEYPAD_0 + 9, '9'}},
    {{'*'}},
    {{'#'}},
    {{host::HostKey::KEYPAD_MULTIPLY}},
    {{host::HostKey::KEYPAD_DIVIDE}},
    {{host::HostKey::UP, 'w'}},
    {{host::HostKey::RIGHT, 'd'}},
    {{host::HostKey::DOWN, 's'}},
    {{host::HostKey::LEFT, 'a'}},
    {{host::HostKey::ESCAPE}},
    {{host::HostKey::HOME}},
    {{host::HostKey::BACKSPACE}},
    {{'m'}},
    {{host::HostKey::F11, 'z'}},
    {{host::HostKey::F12, 'c'}},
};

// Those above, then the two soft keys and the select key, which depend on the development switches.
std::vector<KeyGroup> MakeKeyGroups();

}  // namespace sorel::varnu::ui
