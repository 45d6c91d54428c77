#pragma once

#include <cstdint>

namespace sorel::host {

// Time and waiting of the whole system; threads, locks and conditions wait by it too. On the real clock threads run
// side by side. On the virtual one exactly one runs at a time, the next goes on when it waits or ends, and when all
// wait the clock jumps to the earliest deadline: a minute passes in an instant, and two runs do the same in the same
// order. Code that polls without sleeping never ends there.
class Clock {
public:
    static int64_t Millis();  // since 1970 UTC, as the device's own clock shows it
    static int64_t Micros();  // since the start, never set back; for measuring and for pacing
    static int64_t SteadyMillis() { return Micros() / 1000; }
    static int64_t MillisWithSleep();  // as SteadyMillis, but it also counts while the machine sleeps

    // A worker's sleep ends with a ThreadAbort once AbortAll was called, and with an InterruptedException when the
    // thread is interrupted (Thread.h). Negative sleeps for ever.
    static void Sleep(int64_t millis);
    static void Yield();

    // For tests, before the first thread starts. The calling thread becomes the main one.
    static void UseVirtual();
    static bool IsVirtual();

    // What a person does who sets the device's clock: Millis jumps, nothing that waits notices.
    static void Shift(int64_t millis);
};

}  // namespace sorel::host
