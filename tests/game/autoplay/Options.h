#pragma once

#include <optional>
#include <string>

namespace sorel::game::play {

constexpr int MONTHS_TO_ENDING = 60;

// The command line of system_play. Folders are absolute, and empty when they weren't named.
struct Options {
    static std::optional<Options> Parse(int argc, char** argv);  // none, after a word on what is wrong

    int seed = 1;
    int months = MONTHS_TO_ENDING;
    bool hard = false;
    bool mustWin = false;
    bool verbose = false;
    std::string pictures, saves, moments, from, evidence;

    bool random = false;
    int impatient = 0, reloadHours = 0, kills = 0, damages = 0;
};

}  // namespace sorel::game::play
