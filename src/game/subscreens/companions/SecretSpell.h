#pragma once

#include <optional>
#include <string>

#include "game/island/player/Player.h"

namespace sorel::game {

// A master as a short text that players pass on to each other.
struct SecretSpell {
    static SecretSpell Of(const Player::Master& master);
    static std::optional<SecretSpell> Read(const std::string& text);  // none for a mistyped or forged one
    std::string Write() const;

    int kind, level, personality, wisdom;
};

}  // namespace sorel::game
