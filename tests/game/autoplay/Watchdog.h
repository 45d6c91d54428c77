#pragma once

#include <cstdint>
#include <stdexcept>

#include "game/autoplay/Lingering.h"

namespace sorel::game::play {

// Ends the play. It is thrown between frames, so nothing of the game can swallow it.
struct Failure : std::runtime_error {
    using runtime_error::runtime_error;
};

// Throws a Failure when the game has had one, swallowed or not, and when it stands still.
class Watchdog {
public:
    Watchdog();
    void Look();  // after each frame
    static void ThrowFailures();

private:
    void LookAtClock();
    void LookAtTrip();

    int64_t frames_ = 0;
    int64_t lastSeconds_ = -1, clockMoved_ = 0;
    int64_t tripBegan_ = -1;
    Lingering lingering_;
};

}  // namespace sorel::game::play
