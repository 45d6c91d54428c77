#pragma once

namespace sorel::game {

// Set before the RunningGame is made: its workers then really run beside the frames, which the thread sanitizer needs
// to see a race. Every frame takes its time.
inline bool playInRealTime = false;

}  // namespace sorel::game
