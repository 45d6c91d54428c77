/*
 * Runs a start of the game in a forked child and turns its end into a verdict. The child builds
 * its own Sitting, lets the conduct play through Hands, and reports by its exit code alone. The
 * parent either waits at once through RunOneStart, or keeps the pid from BeginStart and passes the
 * status from waitpid to IsSoundEnd itself.
 */
#include "game/autoplay/Starts.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstring>

#include "game/autoplay/Sight.h"
#include "host/threads/Thread.h"

namespace sorel::game::play {
namespace {

constexpr int WORKERS_MAY_TAKE = 5000;  // milliseconds

void ExplainFailure(Sitting& sitting, const std::exception& error) {
    const auto* own = dynamic_cast<const Exception*>(&error);
    fmt::print("FAILED at {}: {}\n{}On the screen: {}\n", Date(), error.what(), own != nullptr ? own->StackTrace() : "",
               DescribeForms());
    // The words go out before the picture, which runs more frames and might not come back.
    std::fflush(nullptr);
    sitting.PictureNow(sitting.options.evidence + "/picture.png");
}

[[noreturn]] void BeOneStart(const Options& options, Diary& diary, const Conduct& conduct) {
    int result = EXIT_SUCCESS;
    Sitting sitting(options, diary);
    try {
        Hands hands(sitting);
        conduct(hands);
        sitting.End();
        if (!host::Thread::WaitForAll(WORKERS_MAY_TAKE)) throw Failure("A worker doesn't end.");
    } catch (const std::exception& error) {
        ExplainFailure(sitting, error);
        result = EXIT_FAILURE;
    }
    std::fflush(nullptr);
    // Skips destructors and exit handlers, which the child has inherited from its parent. It
    // doesn't flush either, hence the line before.
    _exit(result);
}

}  // namespace

pid_t BeginStart(const Options& options, Diary& diary, const Conduct& conduct) {
    // Otherwise text still in the buffers would be copied into the child and printed twice.
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child < 0) throw IOException("There is no process for the game.");
    if (child == 0) BeOneStart(options, diary, conduct);
    return child;
}

bool RunOneStart(const Options& options, Diary& diary, const Conduct& conduct) {
    // Stays -1 if waitpid fails, and that counts as a failure too.
    int status = -1;
    waitpid(BeginStart(options, diary, conduct), &status, 0);
    return IsSoundEnd(status);
}

bool IsSoundEnd(int status) {
    if (WIFSIGNALED(status)) {
        const bool timedOut = WTERMSIG(status) == SIGALRM || WTERMSIG(status) == SIGPROF;
        fmt::print("FAILED: {}\n", timedOut ? "A frame doesn't end." : strsignal(WTERMSIG(status)));
    }
    return status == 0;
}

}  // namespace sorel::game::play
