/*
 * Runs the profiler through its display modes on a workload of known length and compares the
 * tables as text. Samples are scoped objects: they end with their block, FrameUpdate closes a
 * frame, and SecondUpdate makes the lines that Logs returns. The virtual clock must be set before
 * the first sample, as the tables expect exact times.
 */
#include "base/runtime/Profiler.h"

#include <gtest/gtest.h>

#include "Allocations.h"
#include "host/threads/Clock.h"

namespace sorel {
namespace {

// In each frame a section of 5 ms, of which 3 are two calls of another one; and once a short one.
std::string MeasureASecond() {
    for (int frame = 0; frame < 60; frame++) {
        {
            // The block ends the sample before FrameUpdate. The parent has 2 ms of its own, and
            // its children add 1 + 2.
            const auto parent = Profiler::BeginSample("parent");
            host::Clock::Sleep(2);
            for (const int millis : {1, 2}) {
                const auto child = Profiler::BeginSample("child");
                host::Clock::Sleep(millis);
            }
        }
        if (frame == 0) {
            // Spread over 60 frames this is 0.5 ms a frame, yet no table may list it.
            const auto rare = Profiler::BeginSample("rare");
            host::Clock::Sleep(30);
        }
        Profiler::FrameUpdate();
    }
    Profiler::SecondUpdate();
    std::string table;
    for (const Profiler::Line& line : Profiler::Logs()) table += line.label + line.duration + ";";
    return table;
}

TEST(Profiler, GoesThroughItsModesAndCostsNothingWhileOff) {
    host::Clock::UseVirtual();
    // The modes differ in two ways: the parent with its children (5 ms) or without them (2 ms),
    // and children indented or flat.
    for (const char* table :
         {"parent (1)  5.00 ms ;　child (2)  3.00 ms ;", "parent (1)  2.00 ms ;　child (2)  3.00 ms ;",
          "parent (1)  2.00 ms ;child (2)  3.00 ms ;"}) {
        // Each mode takes two calls, one to start and one to stop; a seventh call hides the
        // display.
        Profiler::ChangePattern();
        EXPECT_EQ(MeasureASecond(), table);
        Profiler::ChangePattern();
        EXPECT_FALSE(Profiler::Enabled());
        EXPECT_EQ(Profiler::GetSampleTime("child"), 3) << "the stopped table stays";
    }
    Profiler::ChangePattern();
    EXPECT_FALSE(Profiler::Visible());

    const long before = Allocations();
    { const auto sample = Profiler::BeginSample("a name that is too long for a string's own buffer"); }
    EXPECT_EQ(Allocations(), before);
    EXPECT_EQ(MeasureASecond(), "");
}

}  // namespace
}  // namespace sorel
