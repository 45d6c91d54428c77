#pragma once

#include <span>
#include <vector>

#include "game/state/AppData.h"
#include "game/state/lib/CommandQueue.h"

namespace sorel::game {

// What the elements of a saved command may be. The record of each script's owner has a table of these, in which every
// command stands as AddCommand makes it. A check is null where any number will do.
struct CommandFormat {
    using Check = bool (*)(int element);

    int code;
    std::vector<Check> elements = {};  // those behind the code
};

inline constexpr CommandFormat::Check ANY = nullptr;

template <auto TABLE>
bool IsRow(int id) {
    return (AppData::GetInstance().*TABLE).Has(id);
}

template <auto TABLE>
bool IsRowOrNone(int id) {
    return id == -1 || IsRow<TABLE>(id);
}

template <auto PACKAGE>
bool IsAnimation(int seb) {
    const auto& animations = (AppData::GetInstance().*PACKAGE)->seb;
    return AppData::CheckLength(animations, seb) && animations[seb];
}

template <int FIRST, int LAST>
bool IsWithin(int value) {
    return value >= FIRST && value <= LAST;
}

// Throws a FormatException for a command that is unknown, too short, or names what there isn't. Run, it would end the
// game.
void CheckCommands(const CommandQueue& script, std::span<const CommandFormat> formats, const char* owner);

}  // namespace sorel::game
