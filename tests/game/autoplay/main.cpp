// system_play: the plain player, or one of the trials.
#include <fmt/format.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "game/autoplay/PlainPlayer.h"
#include "game/autoplay/SavedGames.h"
#include "game/autoplay/Starts.h"
#include "game/autoplay/Trials.h"
#include "host/Files.h"

namespace sorel::game::play {
namespace {

namespace fs = std::filesystem;

constexpr int EXIT_USAGE = 2;

// Has to run before Play removes the root folder, since it copies the saved games from there.
void LeaveEvidence(const Options& options, const Diary& diary) {
    const fs::path folder = options.evidence;
    fs::create_directories(folder / "save");
    fs::copy(host::Files::Root(), folder / "save", fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    std::ofstream inputs(folder / "inputs.txt");
    inputs << fmt::format("seed {}, start {} of the program, frame {}\n", options.seed, diary.starts, diary.frames);
    // The inputs lie in a ring, where input i has the place i % KEPT_INPUTS. If 100 were kept and
    // 250 made, this would write 150 to 249, oldest first.
    for (int64_t i = std::max<int64_t>(diary.inputCount - Diary::KEPT_INPUTS, 0); i < diary.inputCount; i++) {
        inputs << diary.inputs[i % Diary::KEPT_INPUTS].data() << "\n";
    }
    fmt::print("Seed {}. The last inputs, the picture and the last saved game are in {}\n", options.seed,
               options.evidence);
}

// A folder of its own, and none of the settings of whoever runs it.
void MakeDevice() {
    std::string root = fs::temp_directory_path() / "sorel-playXXXXXX";
    // mkdtemp writes the final name over the six X in root itself, so the lines below use the real
    // folder.
    if (mkdtemp(root.data()) == nullptr) throw IOException("There is no folder for the saved games.");
    host::Files::SetRoot(root);
    setenv("XDG_CONFIG_HOME", root.c_str(), 1);
    setenv("LC_ALL", "en_US.UTF-8", 1);
    setenv("TZ", "Asia/Tokyo", 1);        // the same game everywhere
    setenv("ALSOFT_DRIVERS", "null", 1);  // no sound server is asked
    // The last 0 leaves a value that is already set, unlike the 1 in the lines above.
    setenv("LP_NUM_THREADS", "0", 0);     // a software driver has next to nothing to draw
}

// Of the largest start so far, with the driver and the libraries. A sanitizer takes memory of its own.
bool KeptToItsMemory() {
    rusage starts;
    getrusage(RUSAGE_CHILDREN, &starts);
    // Linux gives ru_maxrss in kilobytes.
    const long megabytes = starts.ru_maxrss / 1024;
    fmt::print("  {} MB of memory at most\n", megabytes);
#ifndef SOREL_SANITIZED
    constexpr long MOST_MEGABYTES = 250;
    // 249 MB still passes, 250 fails.
    if (megabytes >= MOST_MEGABYTES) {
        fmt::print("FAILED: The game is to stay under {} MB.\n", MOST_MEGABYTES);
        return false;
    }
#endif
    return true;
}

bool PlayWholeGame(const Options& options, Diary& diary) {
    if (!options.from.empty()) PutOnDevice(options.from);
    // One start needn't finish the game: the chapter in the diary carries over, and further starts
    // follow until it is OVER or one fails.
    while (diary.chapter != Diary::OVER) {
        if (!RunOneStart(options, diary, PlayPlainly)) return false;
    }
    return KeptToItsMemory();
}

// The first option that is set decides; with both random and kills, only the careless play runs.
bool PlayAsChosen(const Options& options, Diary& diary) {
    if (options.random) return PlayCarelessly(options, diary);
    if (options.impatient > 0) return PlayImpatiently(options, diary);
    if (options.reloadHours > 0) return ReloadAll(options, diary);
    if (options.kills > 0) return KillWhileSaving(options, diary);
    if (options.damages > 0) return LoadDamagedGames(options, diary);
    return PlayWholeGame(options, diary);
}

int Play(const Options& options) {
    // Shared memory, so that what a child process writes into the diary can still be read here
    // after that process has ended, even by a kill.
    void* const shared = mmap(nullptr, sizeof(Diary), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (shared == MAP_FAILED) throw IOException("There is no memory to share.");
    Diary& diary = *new (shared) Diary;
    MakeDevice();
    const bool sound = PlayAsChosen(options, diary);
    // A failed play is copied out first; the next line deletes its folder either way.
    if (!sound) LeaveEvidence(options, diary);
    fs::remove_all(host::Files::Root());
    return sound ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace
}  // namespace sorel::game::play

int main(int argc, char** argv) {
    using namespace sorel::game::play;
    // Line by line, also into a pipe or file, so finished lines are out before a process dies.
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    try {
        const std::optional<Options> options = Options::Parse(argc, argv);
        // No options means nothing to play, which has an exit code different from that of a failed
        // play.
        return options ? Play(*options) : EXIT_USAGE;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return EXIT_FAILURE;
    }
}
