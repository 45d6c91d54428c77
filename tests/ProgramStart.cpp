/*
 * Runs a start function in a forked child and hands its answer back through a pipe. The child ends
 * within BeTheChild and never returns into the test; its exit status tells whether it added
 * failures. The parent reads to the end of the pipe, collects the child and turns a signal or a
 * nonzero status into a failure of its own test.
 */
#include "ProgramStart.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "Swallowed.h"
#include "core/Exception.h"
#include "host/Files.h"
#include "host/threads/Thread.h"

namespace sorel {
namespace {

int Failures() { return testing::UnitTest::GetInstance()->current_test_info()->result()->total_part_count(); }

[[noreturn]] void BeTheChild(const std::function<std::string()>& start, int answers) {
    // The fork copies the failures that the test already had; only later ones count against the
    // child.
    const int before = Failures();
    WatchForSwallowed();
    try {
        const std::string answer = start();
        EXPECT_EQ(write(answers, answer.data(), answer.size()), static_cast<ssize_t>(answer.size()));
    } catch (const std::exception& error) {
        const auto* own = dynamic_cast<const Exception*>(&error);
        ADD_FAILURE() << Describe(error) << "\n" << (own != nullptr ? own->StackTrace() : "");
    }
    host::Thread::AbortAll();
    EXPECT_TRUE(host::Thread::WaitForAll(5000)) << "A worker doesn't end.";
    ReportSwallowed();
    // _exit doesn't flush, so messages still in a buffer would be lost.
    std::fflush(nullptr);
    _exit(Failures() == before ? EXIT_SUCCESS : EXIT_FAILURE);
}

}  // namespace

std::string AskOneStart(const std::function<std::string()>& start, const std::string& dataFolder) {
    int ends[2];
    if (pipe(ends) != 0) throw IOException("There is no pipe to a child.");
    // What is still buffered would be copied by the fork and come out twice.
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) {
        if (!dataFolder.empty()) host::Files::SetRoot(dataFolder);
        BeTheChild(start, ends[1]);
    }
    // While the parent held a writing end itself, read would never report the end.
    close(ends[1]);
    std::string answer;
    char piece[4096];
    for (ssize_t size; (size = read(ends[0], piece, sizeof piece)) > 0;) answer.append(piece, size);
    close(ends[0]);
    int status = -1;
    // Only after reading: a child with more to say than the pipe holds would block, and both would
    // wait forever.
    waitpid(child, &status, 0);
    if (WIFSIGNALED(status))
        ADD_FAILURE() << "A start of the program crashed: " << strsignal(WTERMSIG(status));
    else if (status != 0)
        ADD_FAILURE() << "A start of the program failed, as told above.";
    return answer;
}

void RunOneStart(const std::function<void()>& start, const std::string& dataFolder) {
    AskOneStart([&] { return start(), std::string(); }, dataFolder);
}

}  // namespace sorel
