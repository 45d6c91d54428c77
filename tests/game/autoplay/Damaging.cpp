// Saved games, and now and then the system record, that are damaged behind a right checksum. A game must be refused or
// go on, and the program must start. An error later, a crash, a hang or a heap that swells is a failure.
#include <sys/resource.h>
#include <sys/time.h>
#include <unistd.h>

#include "game/autoplay/Fidget.h"
#include "game/autoplay/SavedGames.h"
#include "game/autoplay/Sight.h"
#include "game/autoplay/Starts.h"
#include "game/autoplay/Trials.h"
#include "game/state/data/Enemy.h"
#include "storage/RecordStore.h"

namespace sorel::game::play {
namespace {

constexpr int FRAMES_LEFT_ALONE = 30, FRAMES_OF_FIDGETING = 120;
constexpr int GAMES_FOR_EACH_SYSTEM_RECORD = 40;
constexpr int FIRST_COMPANION = 2;
constexpr int PROCESSOR_SECONDS = 60;  // for one game; enough under the sanitizers
constexpr int64_t MOST_GROWTH_KB = 500'000;
constexpr int AWKWARD[] = {0,          1,       -1,      -2,         2,          3,         7,
                           64,         127,     128,     255,        1000,       32767,     65536,
                           50'000'000, INT_MAX, INT_MIN, 0x7FC00000, 0x7F800000, 0x7F000000};  // as floats: no number,
                                                                                               // infinite, huge

void DamageBytes(Bytes& bytes, Fidget& chance) {
    // Below(n) gives 0 to n - 1, so at leaves room for the four bytes that the last case writes:
    // with 10 bytes it is 6 at most. Shorter blocks stay as they are.
    if (bytes.Length() < 4) return;
    const int at = chance.Below(bytes.Length() - 3);
    // Of twenty throws, one cuts the block off, one shifts its rest, five flip a bit, six replace
    // a byte and seven write an awkward number.
    const int kind = chance.Below(20);
    if (kind == 0) {
        bytes.Resize(at);
    } else if (kind == 1) {
        // Takes one byte out and puts it at the end, so that all behind it is read one place off
        // while the length stays right: 1 2 3 4 5 becomes 1 3 4 5 2 when at is 1.
        std::rotate(bytes.begin() + at, bytes.begin() + at + 1, bytes.end());
    } else if (kind < 7) {
        bytes[at] ^= static_cast<uint8_t>(1 << chance.Below(8));
    } else if (kind < 13) {
        bytes[at] = static_cast<uint8_t>(chance.Below(256));
    } else {
        const int value = AWKWARD[chance.Below(std::size(AWKWARD))];
        // The highest byte first: 1000 is written as 0, 0, 3, 232.
        for (int i = 0; i < 4; i++) bytes[at + i] = static_cast<uint8_t>(value >> (24 - 8 * i));
    }
}

// Most of what can be wrong lies with the player and the inhabitants.
Bytes DamageGame(Bytes bytes, Fidget& chance) {
    const int where = chance.Below(20);
    // One in twenty is damaged as a whole, before it is taken apart, so that even the record's own
    // layout may break. The others are loaded, damaged in one field or block, and put together
    // again.
    if (where == 0) return DamageBytes(bytes, chance), bytes;
    Property record = AppData::MakeGameRecord();
    record.Load(bytes);
    if (where == 1) {
        const int place = chance.Below(SAVEI_END);
        record.ints[place] = AWKWARD[chance.Below(std::size(AWKWARD))];
    } else {
        // Nine in twenty go to the player, four to the inhabitants and five to a block drawn by
        // lot, which may be one of these two again.
        const int block = where < 11 ? SAVEB_PLAYER : where < 15 ? SAVEB_HUMAN : chance.Below(SAVEB_END);
        for (int count = 1 + chance.Below(3); count > 0 && record.bins[block]; count--) {
            DamageBytes(*record.bins[block], chance);
        }
    }
    return record.ToByteArray();
}

Bytes DamageSystem(Bytes bytes, Fidget& chance) {
    Property record = AppData::MakeSystemRecord();
    record.Load(bytes);
    for (int count = 1 + chance.Below(4); count > 0; count--) {
        const int block = chance.Below(SYSSAVEB_END);
        if (chance.Below(2) == 0) {
            record.ints[chance.Below(SYSSAVEI_END)] = AWKWARD[chance.Below(std::size(AWKWARD))];
        } else if (record.bins[block]) {
            DamageBytes(*record.bins[block], chance);
        }
    }
    return record.ToByteArray();
}

// The highest use of memory the process has ever had. It never falls, so it catches a swelling
// that is over by the time it is asked for.
int64_t PeakKb() {
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss;
}

// The title tells of a failure, and stays.
bool Opens(const auto& open) {
    try {
        open();
        return true;
    } catch (const Exception&) {
        return false;
    }
}

void LookAtIsland(Hands& hands) {
    ShowLoadedGame(hands);
    hands.Wait(FRAMES_LEFT_ALONE);
}

// The game's own error message, or a picture that can't be drawn. What is left of this start isn't to be trusted.
bool GoesOn(Hands& hands, Fidget& fidget, int number) {
    try {
        LookAtIsland(hands);
        fidget.For(FRAMES_OF_FIDGETING);
        if (!hands.sitting.HasEnded()) LeaveForTitle(hands);
        return true;
    } catch (const Failure& failure) {
        const std::string_view text = failure.what();
        // Running out of memory isn't counted as a late failure but passed on, so that it ends the
        // whole run.
        if (text.find("bad_alloc") != text.npos) throw;
        fmt::print("Case {} loads and fails later. {}\n", number,
                   hands.sitting.options.verbose ? text : text.substr(0, text.find('\n')));
        return false;
    }
}

void TryGames(Hands& hands, const std::vector<std::string>& games) {
    const Options& options = hands.sitting.options;
    Diary::Tally& tally = hands.diary.tally;
    AwaitTitle(hands);
    // Measured once the title is up, so that what every start needs isn't held against the damaged
    // games.
    const int64_t peakAtTitle = PeakKb();
    while (tally.done < options.damages && !hands.sitting.HasEnded()) {
        // The case is counted before it is tried. If the process dies in the middle, done - 1
        // still names it: with seed 100 and seven done, this is case 107, and LoadDamagedGames
        // reports 100 + 8 - 1.
        const int number = options.seed + tally.done++;
        const itimerval limit{{}, {PROCESSOR_SECONDS, 0}};
        // Counts processor time only, and starts afresh for each game. When it runs out, SIGPROF
        // ends the process, which is how an endless loop shows.
        setitimer(ITIMER_PROF, &limit, nullptr);
        // The choice of the game, the damage and the fidgeting all draw from this one number, so
        // that a case can be repeated by its number.
        Fidget fidget(hands, number);
        const std::string& game = games[fidget.Below(static_cast<int>(games.size()))];
        RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SAVE1, DamageGame(TakeRecord(game, RSSYS_SAVE1), fidget));
        AppData::Randomize(number);
        const bool loads = Opens([] { World().LoadGame(0, false); });
        const bool failsLater = loads && !GoesOn(hands, fidget, number);
        if (PeakKb() - peakAtTitle > MOST_GROWTH_KB) throw Failure("The damaged game takes half a gigabyte.");
        tally.refused += loads ? 0 : 1;
        tally.failedLater += failsLater ? 1 : 0;
        // Leaves at once, without destructors running over the damaged state. The exit counts as a
        // success, so LoadDamagedGames makes a new start that goes on with the next case.
        if (failsLater) _exit(EXIT_SUCCESS);
    }
}

// The program has started with the record that the start before it left damaged, and leaves the next.
void TrySystemRecord(Hands& hands, const std::string& game, int number) {
    WatchSwallowed(nullptr);  // damage may be told in the log
    AwaitTitle(hands);
    World().LoadGame(0, false);
    LookAtIsland(hands);
    LeaveForTitle(hands);
    const auto beginWithHeirlooms = [] {
        World().NewGame(1, World().enemyList_[FIRST_COMPANION].GetInitEnemy(1), "Foggy", true, false);
    };
    // A new game may be refused because of the damage, but one that begins must also be shown.
    if (Opens(beginWithHeirlooms)) LookAtIsland(hands);
    Fidget chance(hands, number);
    // Damages a fresh record from the saved game and not the one in use, so that damage doesn't
    // pile up from start to start.
    RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SYSSAVE, DamageSystem(TakeRecord(game, RSSYS_SYSSAVE), chance));
    _exit(EXIT_SUCCESS);
}

}  // namespace

bool LoadDamagedGames(const Options& options, Diary& diary) {
    const std::vector<std::string> games = ListSavedGames(options.from);
    const Diary::Tally& tally = diary.tally;
    // One start tries as many games as it can; the tally carries the count over to the next, until
    // all are done.
    while (tally.done < options.damages) {
        PutOnDevice(games.back());
        if (RunOneStart(options, diary, [&](Hands& hands) { TryGames(hands, games); })) continue;
        fmt::print("That was case {}.\n", options.seed + tally.done - 1);
        return false;
    }
    fmt::print("Of {} damaged games {} were refused, {} went on, and {} loaded and failed later.\n", tally.done,
               tally.refused, tally.done - tally.refused - tally.failedLater, tally.failedLater);
    PutOnDevice(games.back());
    // One start more than there are damaged records, since the first still finds a whole one. With
    // 80 games done there are three starts and two records put to the test. A start that fails was
    // upset by the record of the number before its own.
    for (int number = options.seed; number <= options.seed + tally.done / GAMES_FOR_EACH_SYSTEM_RECORD; number++) {
        const auto start = [&](Hands& hands) { TrySystemRecord(hands, games.back(), number); };
        if (RunOneStart(options, diary, start)) continue;
        fmt::print("That was the system record of case {}.\n", number - 1);
        return false;
    }
    // Late failures don't stop the run, but they make its result false in the end.
    return tally.failedLater == 0;
}

}  // namespace sorel::game::play
