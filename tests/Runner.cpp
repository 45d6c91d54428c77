/*
 * Runs each named test by starting this same program again with a filter for it, its output going
 * to a temporary file. RunEachInAChild fills the free places first, and otherwise waits for
 * whichever child ends next and finds its name and file by the process id. The file is printed
 * only if the status isn't 0.
 */
#include "Runner.h"

#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <map>

namespace sorel {
namespace {

constexpr unsigned TIME_LIMIT_SECONDS = 600;

struct Child {
    std::string name;
    std::FILE* output;
};

pid_t Start(const Child& child) {
    const std::string filter = "--gtest_filter=" + child.name;
    std::fflush(nullptr);
    const pid_t id = fork();
    if (id != 0) return id;
    dup2(fileno(child.output), STDOUT_FILENO);
    dup2(fileno(child.output), STDERR_FILENO);
    // The alarm outlasts execl, so a test that hangs is ended by a signal and counts as failed.
    alarm(TIME_LIMIT_SECONDS);
    execl("/proc/self/exe", "system_tests", filter.c_str(), "--gtest_brief=1", nullptr);
    // Reached only when execl fails.
    _exit(EXIT_FAILURE);
}

void ShowFailure(const Child& child, int status) {
    fmt::print("\nFAILED {}{}\n", child.name,
               WIFSIGNALED(status) ? fmt::format(" ({})", strsignal(WTERMSIG(status))) : "");
    std::rewind(child.output);
    for (int letter; (letter = std::fgetc(child.output)) != EOF;) std::putchar(letter);
}

// On one line in a terminal, else at every tenth.
void ShowProgress(size_t done, size_t all) {
    static const bool onTerminal = isatty(STDOUT_FILENO) != 0;
    if (onTerminal) {
        fmt::print("\r{} of {} tests{}", done, all, done == all ? "\n" : "");
    } else if (done * 10 / all != (done - 1) * 10 / all) {
        fmt::print("{} of {} tests\n", done, all);
    }
    std::fflush(stdout);
}

}  // namespace

int RunEachInAChild(const std::vector<std::string>& names) {
    const char* const wanted = std::getenv("JOBS");
    // At least 1, even if JOBS is 0 or no number; with none, the loop would wait for children that
    // it never started.
    const size_t jobs = std::max(1L, wanted != nullptr ? std::atol(wanted) : sysconf(_SC_NPROCESSORS_ONLN));
    std::map<pid_t, Child> running;
    size_t done = 0, failed = 0;
    for (auto next = names.begin(); next != names.end() || !running.empty();) {
        if (next != names.end() && running.size() < jobs) {
            const Child child{*next++, std::tmpfile()};
            running.emplace(Start(child), child);
            continue;
        }
        int status = 0;
        const auto ended = running.extract(wait(&status));
        // wait gave -1 or a process that isn't in the map.
        if (!ended) return EXIT_FAILURE;
        if (status != 0) {
            failed++;
            ShowFailure(ended.mapped(), status);
        }
        std::fclose(ended.mapped().output);
        ShowProgress(++done, names.size());
    }
    fmt::print("{} passed, {} failed\n", names.size() - failed, failed);
    // A run without tests counts as failed.
    return failed == 0 && !names.empty() ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace sorel
