#pragma once

#include <functional>
#include <string>
#include <vector>

namespace sorel::game::bench {

// One side of a comparison.
struct Side {
    std::function<void()> run;              // the thing, once
    int times = 1;                          // in each round
    std::function<void()> prepare = [] {};  // before each round, with the watch stopped
};

// Milliseconds for one run: on the clock, and of the processor in all threads and ended children.
struct Times {
    double clock = 0, processor = 0;
};

struct Comparison {
    Times ours, beside;
    std::string remark;
};

// The sides take turns, and the median round of each counts: a living island never does the same twice.
Comparison Compare(const Side& ours, const Side& beside, int rounds = 9);

// Registers itself. One game fits into a process, so each bench runs in a child, with a fresh folder for its saves.
struct GameBench {
    GameBench(std::string name, double atMost, std::function<Comparison()> measure);
};

// Those that are named, or all. Gives the exit code: a failure when one couldn't be measured.
int RunGameBenches(const std::vector<std::string>& names);

// What the bench Boot starts the program with, in place of names, and what it then does.
inline constexpr const char *START_TO_TITLE = "--start-to-title", *START_TO_WINDOW = "--start-to-window";
[[noreturn]] void StartOnce(bool toTitle);

}  // namespace sorel::game::bench
