/*
 * Turns the command line into an Options value, or prints the usage and returns none. Parse()
 * sorts the options into three tables, by whether they take no value, a number or a folder, and
 * each table points at the field to fill. Fields that aren't named keep their defaults, apart from
 * the evidence folder, which gets its own once the words are read.
 */
#include "game/autoplay/Options.h"

#include <fmt/format.h>

#include <charconv>
#include <filesystem>
#include <map>

namespace sorel::game::play {
namespace {

// This text is kept by hand beside the tables in Parse(): a new option needs an entry in both, and
// a changed default has to be changed here too.
constexpr const char* USAGE = R"(system_play: plays Sorel without a window, by keys and touches.

  --seed N           the same seed gives the same game (1)
  --months M         plays until so many months of the game are over (60). From 60 on it sees the ending,
                     and then begins a new game with what carries over
  --hard             that second game is in hard mode, and is played as long as the first
  --must-win         it is a failure when the last boss isn't beaten by the ending
  --from FOLDER      goes on from a saved game, as --saves leaves them
  --saves FOLDER     leaves the saved game of each month there, as month-01 and so on.
                     XDG_DATA_HOME=FOLDER/month-01 build/release/sorel opens it in the window
  --pictures FOLDER  leaves a picture of each month there, and of each screen when it is first met
  --evidence FOLDER  where a failure leaves its inputs, picture and saved game (play-failed-SEED beside the program)
  --verbose          tells what it does, and the state of each month
  --moments FOLDER   leaves saved games from the middle of things there: battles, runs, voyages, queues, talks

The trials begin from each of the saved games that --saves or --moments has left in the folder named by --from:

  --random           a careless player presses and touches anything, for so many --months in all
  --impatient N      a player presses select and back too often whenever something closes, in N of the games. Each is
                     played a second time with pauses in place of these presses, and must come out the same
  --reload H         each game is loaded, must be saved as the same bytes, and is played on for H of its hours
  --kill N           N starts are killed while they save; the next one must offer the game and load it
  --damage N         N games are damaged behind a right checksum, and a few system records. Each game must be refused
                     or go on, and the program must start. Case K is the first of --seed K
)";

// The whole word must be a number from 0 up that fits an int. "12x" fails because reading stops
// before its end, "-3" because it is negative, and an empty word because it has no digits.
bool ReadNumber(std::string_view text, int& number) {
    const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
    return error == std::errc() && end == text.end() && number >= 0;
}

}  // namespace

std::optional<Options> Options::Parse(int argc, char** argv) {
    Options options;
    // The tables point into the local options above, so they are of use only within this call.
    const std::map<std::string_view, bool*> switches = {{"--hard", &options.hard},
                                                        {"--must-win", &options.mustWin},
                                                        {"--verbose", &options.verbose},
                                                        {"--random", &options.random}};
    const std::map<std::string_view, int*> numbers = {
        {"--seed", &options.seed},          {"--months", &options.months}, {"--impatient", &options.impatient},
        {"--reload", &options.reloadHours}, {"--kill", &options.kills},    {"--damage", &options.damages}};
    const std::map<std::string_view, std::string*> folders = {{"--pictures", &options.pictures},
                                                              {"--saves", &options.saves},
                                                              {"--moments", &options.moments},
                                                              {"--from", &options.from},
                                                              {"--evidence", &options.evidence}};
    for (int i = 1; i < argc; i++) {
        const std::string_view name = argv[i];
        const bool hasValue = i + 1 < argc;
        // The index moves on only when a known option takes its value, and name is read before
        // that. So for "--seed x" the message names --seed and not x. An option given twice keeps
        // its last value.
        if (switches.contains(name)) {
            *switches.at(name) = true;
        } else if (hasValue && folders.contains(name)) {
            *folders.at(name) = std::filesystem::absolute(argv[++i]);
        } else if (!hasValue || !numbers.contains(name) || !ReadNumber(argv[++i], *numbers.at(name))) {
            // --help is in none of the tables and ends up here like an unknown word; it is merely
            // spared the complaint.
            if (name != "--help") fmt::print(stderr, "\"{}\" is no option, or lacks its value.\n\n", name);
            fmt::print(stderr, "{}", USAGE);
            return std::nullopt;
        }
    }
    // Waits until the loop is over, because --seed may come anywhere on the line. With --seed 7
    // the folder is play-failed-7, beside the program and not in the working directory.
    if (options.evidence.empty()) {
        const auto beside = std::filesystem::read_symlink("/proc/self/exe").parent_path();
        options.evidence = beside / fmt::format("play-failed-{}", options.seed);
    }
    return options;
}

}  // namespace sorel::game::play
