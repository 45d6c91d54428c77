/*
 * Keeps a register of benches, runs the chosen ones in child processes and prints a line for each.
 * GameBench objects fill the register while the program is being initialised, and RunGameBenches
 * later walks through it in the order of the names. In the child, Report calls the bench's
 * function, which usually ends in Compare, where the rounds of both sides are timed in turn. The
 * parent learns only from the exit status whether the measuring succeeded.
 */
#include "game/GameBench.h"

#include <fmt/format.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <map>

#include "core/Exception.h"

namespace sorel::game::bench {
namespace {

struct Entry {
    double atMost;
    std::function<Comparison()> measure;
};

std::map<std::string, Entry>& Entries() {
    // Local to the function, so that it exists as soon as the first GameBench registers, whichever
    // source file is initialised first.
    static std::map<std::string, Entry> entries;
    return entries;
}

Times Now() {
    timespec own{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &own);
    rusage children{};
    // Counts only children that have ended and been waited for, so a side that starts a process
    // must wait for it within its run.
    getrusage(RUSAGE_CHILDREN, &children);
    const auto millis = [](const timeval& time) { return time.tv_sec * 1e3 + time.tv_usec / 1e3; };
    return {std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count(),
            own.tv_sec * 1e3 + own.tv_nsec / 1e6 + millis(children.ru_utime) + millis(children.ru_stime)};
}

Times MeasureRound(const Side& side) {
    side.prepare();
    const Times begin = Now();
    for (int i = 0; i < side.times; i++) side.run();
    const Times end = Now();
    return {(end.clock - begin.clock) / side.times, (end.processor - begin.processor) / side.times};
}

// Needs at least one round. Each kind is sorted by itself, so the two medians may stem from
// different rounds; of nine rounds, index 4 is taken.
Times Median(std::vector<Times> rounds) {
    Times median;
    for (double Times::*kind : {&Times::clock, &Times::processor}) {
        std::ranges::sort(rounds, {}, kind);
        median.*kind = rounds[rounds.size() / 2].*kind;
    }
    return median;
}

std::string Columns(double ours, double beside, double atMost) {
    // The widths add up to 9 + 9 + 7 + 1 = 26, as wide as HEADS. With a limit of 1.25, 3 ms beside
    // 2 ms gives 1.50 and a '!'.
    return fmt::format("{:>9.3f}{:>9.3f}{:>7.2f}{}", ours, beside, ours / beside, ours / beside > atMost ? '!' : ' ');
}

bool Report(const std::string& name, const Entry& entry) {
    try {
        const auto [ours, beside, remark] = entry.measure();
        fmt::print("{:<16}{:>7}  {}  {}  {}\n", name, entry.atMost, Columns(ours.clock, beside.clock, entry.atMost),
                   Columns(ours.processor, beside.processor, entry.atMost), remark);
        // A ratio over the limit is only marked; it doesn't count as a failure.
        return true;
    } catch (const std::exception& error) {
        fmt::print("{:<16} failed: {}\n", name, error.what());
        return false;
    }
}

bool RunInAChild(const std::string& name, const Entry& entry) {
    std::string folder = std::filesystem::temp_directory_path() / "sorel-benchXXXXXX";
    if (mkdtemp(folder.data()) == nullptr) throw IOException("There is no folder for the bench's saves: " + folder);
    // Otherwise the child would inherit text that is still buffered, and it would be printed
    // twice.
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) {
        for (const char* home : {"XDG_DATA_HOME", "XDG_CONFIG_HOME"}) setenv(home, folder.c_str(), 1);
        const bool measured = Report(name, entry);
        // _Exit doesn't flush the streams, so the report would be lost without this.
        std::fflush(nullptr);
        std::_Exit(measured ? EXIT_SUCCESS : EXIT_FAILURE);
    }
    // Stays -1 when fork fails, which WIFEXITED doesn't take for a normal exit.
    int status = -1;
    if (child > 0) waitpid(child, &status, 0);
    if (!WIFEXITED(status)) fmt::print("{:<16} crashed\n", name);
    std::filesystem::remove_all(folder);
    return status == 0;
}

}  // namespace

Comparison Compare(const Side& ours, const Side& beside, int rounds) {
    std::vector<Times> ourRounds, otherRounds;
    for (int round = 0; round < rounds; round++) {
        ourRounds.push_back(MeasureRound(ours));
        otherRounds.push_back(MeasureRound(beside));
    }
    return {Median(ourRounds), Median(otherRounds)};
}

GameBench::GameBench(std::string name, double atMost, std::function<Comparison()> measure) {
    Entries()[std::move(name)] = {atMost, std::move(measure)};
}

int RunGameBenches(const std::vector<std::string>& names) {
    // Checks the names before the first bench runs, so a mistyped one fails at once. The two start
    // names never get past StartOnce.
    for (const std::string& name : names) {
        if (name == START_TO_TITLE || name == START_TO_WINDOW) StartOnce(name == START_TO_TITLE);
        if (Entries().contains(name)) continue;
        fmt::print(stderr, "There is no bench \"{}\". These exist:\n", name);
        for (const auto& entry : Entries()) fmt::print(stderr, "  {}\n", entry.first);
        return EXIT_FAILURE;
    }
    constexpr std::string_view HEADS = "     ours   beside  ratio ";
    fmt::print("{:23}  {:^26}  {:^26}\n{:>23}  {}  {}\n", "", "ms on the clock", "ms of the processor", "at most",
               HEADS, HEADS);
    bool measured = true;
    for (const auto& [name, entry] : Entries()) {
        // The &= still runs the remaining benches after one has failed.
        if (names.empty() || std::ranges::count(names, name) > 0) measured &= RunInAChild(name, entry);
    }
    return measured ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace sorel::game::bench
