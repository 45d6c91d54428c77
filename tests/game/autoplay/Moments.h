#pragma once

#include <cstdint>
#include <string>

namespace sorel::game::play {

// Saves the game in the middle of things, whoever plays it, and keeps those saves: a few in each month, and of each
// kind in turn.
class Moments {
public:
    void Look(const std::string& folder);  // after each frame

private:
    int64_t due_ = -1;  // by the game's clock
    int kind_ = 0;
    bool wasOnIsland_ = false;
};

}  // namespace sorel::game::play
