#pragma once

#include <cstdint>

namespace sorel::varnu::util {

// The clock that the game trusts. Once the server has told the time, setting the device's clock doesn't move it; before
// that it is the device's clock.
class ClockTime {
public:
    static void SetTime(int64_t time, int precision);  // milliseconds since 1970 UTC; milliseconds between its steps
    static int64_t GetTime();

    static void UpdateServerTime();  // the application resumed: asks the server again
    static void Destroy();           // the application ends
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::ClockTime;
}
