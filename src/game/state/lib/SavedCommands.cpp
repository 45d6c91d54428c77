/*
 * Checks a saved script before it is run, command by command, and throws at the first that doesn't
 * match its owner's table.
 */
#include "game/state/lib/SavedCommands.h"

#include <fmt/format.h>

#include <algorithm>

namespace sorel::game {
namespace {

bool IsSound(const Command& command, std::span<const CommandFormat> formats) {
    const auto format = std::ranges::find(formats, command[0], &CommandFormat::code);
    if (format == formats.end()) return false;
    const int length = static_cast<int>(format->elements.size());
    // The code takes place 0, so two elements need a length of 3 or more; extra elements are let
    // through unchecked.
    if (command.Length() <= length) return false;
    for (int i = 0; i < length; i++) {
        const CommandFormat::Check check = format->elements[i];
        if (check && !check(command[i + 1])) return false;
    }
    return true;
}

}  // namespace

void CheckCommands(const CommandQueue& script, std::span<const CommandFormat> formats, const char* owner) {
    for (int i = 0; i < script.Size(); i++) {
        if (IsSound(script[i], formats)) continue;
        throw FormatException(fmt::format("The saved script of {} has a damaged command {}.", owner, script[i][0]));
    }
}

}  // namespace sorel::game
