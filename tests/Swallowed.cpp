/*
 * Gathers failures that were swallowed and holds them against the words a test has announced.
 * WatchForSwallowed empties both maps and registers Note, which ticks off the words that match and
 * keeps what nobody announced. ReportSwallowed turns the kept ones, and the words still not ticked
 * off, into test failures and empties the maps again. One mutex guards both.
 */
#include "Swallowed.h"

#include <gtest/gtest.h>

#include <map>
#include <mutex>

#include "core/Exception.h"
#include "core/Swallow.h"

namespace sorel {
namespace {

constexpr size_t MOST_SHOWN = 5;

std::mutex mutex;
std::map<std::string, bool> expected;           // the words, and whether they came
std::map<std::string, std::string> unexpected;  // the description, and where it was first raised

void Note(const std::exception& error, const std::string& what) {
    const std::string description = what.empty() ? Describe(error) : what + ": " + Describe(error);
    const std::lock_guard hold(mutex);
    bool announced = false;
    // Goes through all of them, as one description may fulfil several announcements.
    for (auto& [words, came] : expected) {
        if (description.find(words) != std::string::npos) announced = came = true;
    }
    if (announced || unexpected.size() == MOST_SHOWN || unexpected.contains(description)) return;
    const auto* own = dynamic_cast<const Exception*>(&error);
    unexpected[description] = own != nullptr ? own->StackTrace() : "";
}

}  // namespace

void ExpectSwallowed(const std::string& words) {
    const std::lock_guard hold(mutex);
    expected.emplace(words, false);
}

void AllowSwallowed(const std::string& words) {
    const std::lock_guard hold(mutex);
    // Counts as come from the start, so ReportSwallowed doesn't ask for it. Words that are already
    // announced keep their entry, since emplace doesn't replace one.
    expected.emplace(words, true);
}

void WatchForSwallowed() {
    const std::lock_guard hold(mutex);
    expected.clear();
    unexpected.clear();
    WatchSwallowed(Note);
}

void ReportSwallowed() {
    const std::lock_guard hold(mutex);
    for (const auto& [description, stack] : unexpected) ADD_FAILURE() << "Swallowed: " << description << "\n" << stack;
    for (const auto& [words, came] : expected) EXPECT_TRUE(came) << "No swallowed failure spoke of: " << words;
    expected.clear();
    unexpected.clear();
}

}  // namespace sorel
