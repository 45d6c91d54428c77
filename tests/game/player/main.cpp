// system_play. One application fits into a process, so each start of the game is a child of this one.
#include <fmt/format.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>
#include <fstream>

#include "game/player/PlainPlayer.h"
#include "game/player/Sight.h"
#include "host/Files.h"
#include "host/threads/Thread.h"

namespace sorel::game::play {
namespace {

namespace fs = std::filesystem;

constexpr int EXIT_USAGE = 2;
constexpr int WORKERS_MAY_TAKE = 5000;  // milliseconds

void ExplainFailure(Sitting& sitting, const std::exception& error) {
    // The cast gives null for exceptions of the standard library, which carry no stack trace, so
    // none is printed for them.
    const auto* own = dynamic_cast<const Exception*>(&error);
    fmt::print("FAILED at {}: {}\n{}On the screen: {}\n", Date(), error.what(), own != nullptr ? own->StackTrace() : "",
               DescribeForms());
    std::fflush(nullptr);
    sitting.PictureNow(sitting.options.evidence + "/picture.png");
}

[[noreturn]] void BeOneStart(const Options& options, Diary& diary) {
    int result = EXIT_SUCCESS;
    Sitting sitting(options, diary);
    try {
        Hands hands(sitting);
        PlayPlainly(hands);
        sitting.End();
        // The result is still open here: a worker that outlasts the 5 seconds throws into the
        // handler below and makes this start a failure.
        if (!host::Thread::WaitForAll(WORKERS_MAY_TAKE)) throw Failure("A worker doesn't end.");
    } catch (const std::exception& error) {
        ExplainFailure(sitting, error);
        result = EXIT_FAILURE;
    }
    std::fflush(nullptr);
    // The child leaves without destructors of statics or exit handlers. _exit doesn't flush stdio
    // either, hence the flush before it.
    _exit(result);
}

bool RunOneStart(const Options& options, Diary& diary) {
    // What is still buffered would be copied into the child and printed twice.
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) BeOneStart(options, diary);
    // Stays -1 if fork fails, so that counts as a failed start, as does a signal or any exit code
    // but 0.
    int status = -1;
    if (child > 0) waitpid(child, &status, 0);
    if (child > 0 && WIFSIGNALED(status)) {
        fmt::print("FAILED: {}\n", WTERMSIG(status) == SIGALRM ? "A frame doesn't end." : strsignal(WTERMSIG(status)));
    }
    return status == 0;
}

void LeaveEvidence(const Options& options, const Diary& diary) {
    const fs::path folder = options.evidence;
    fs::create_directories(folder / "save");
    fs::copy(host::Files::Root(), folder / "save", fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    std::ofstream inputs(folder / "inputs.txt");
    inputs << fmt::format("seed {}, start {} of the program, frame {}\n", options.seed, diary.starts, diary.frames);
    // The inputs lie in a ring, and this walks it from the oldest kept to the newest. If 4 were
    // kept of 10, i would run from 6 to 9 and read the slots 2, 3, 0 and 1.
    for (int64_t i = std::max<int64_t>(diary.inputCount - Diary::KEPT_INPUTS, 0); i < diary.inputCount; i++) {
        inputs << diary.inputs[i % Diary::KEPT_INPUTS].data() << "\n";
    }
    fmt::print("Seed {}. The last inputs, the picture and the last saved game are in {}\n", options.seed,
               options.evidence);
}

// A folder of its own, and none of the settings of whoever runs it.
void MakeDevice(const Options& options) {
    // mkdtemp replaces the six X in place, so they must stay at the end, and root then holds the
    // real name.
    std::string root = fs::temp_directory_path() / "sorel-playXXXXXX";
    if (mkdtemp(root.data()) == nullptr) throw IOException("There is no folder for the saved games.");
    host::Files::SetRoot(root);
    if (!options.from.empty()) fs::copy(options.from, root, fs::copy_options::recursive);
    setenv("XDG_CONFIG_HOME", root.c_str(), 1);
    setenv("LC_ALL", "en_US.UTF-8", 1);
    setenv("ALSOFT_DRIVERS", "null", 1);  // no sound server is asked
    // The last argument, 0, keeps a value that is already set, while the settings above replace
    // theirs.
    setenv("LP_NUM_THREADS", "0", 0);     // a software driver has next to nothing to draw
}

int Play(const Options& options) {
    void* const shared = mmap(nullptr, sizeof(Diary), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (shared == MAP_FAILED) throw IOException("There is no memory to share.");
    // Made once in shared memory, before the first fork. What a child notes in it outlives that
    // child, and the next start goes on from there.
    Diary& diary = *new (shared) Diary;
    MakeDevice(options);
    bool sound = true;
    while (sound && diary.chapter != Diary::OVER) sound = RunOneStart(options, diary);
    // The evidence includes a copy of the device's folder, so it has to be gathered before that
    // folder is removed.
    if (!sound) LeaveEvidence(options, diary);
    fs::remove_all(host::Files::Root());
    return sound ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace
}  // namespace sorel::game::play

int main(int argc, char** argv) {
    using namespace sorel::game::play;
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    try {
        const std::optional<Options> options = Options::Parse(argc, argv);
        return options ? Play(*options) : EXIT_USAGE;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return EXIT_FAILURE;
    }
}
