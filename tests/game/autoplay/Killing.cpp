// A game that keeps saving is killed. The next start offers it, loads it, and has lost no save that was finished.
#include <signal.h>
#include <sys/wait.h>

#include <chrono>
#include <random>
#include <thread>

#include "game/autoplay/SavedGames.h"
#include "game/autoplay/Screens.h"
#include "game/autoplay/Starts.h"
#include "game/autoplay/Title.h"
#include "game/autoplay/Trials.h"

namespace sorel::game::play {
namespace {

using Clock = std::chrono::steady_clock;  // the real one: the kills come from outside
using std::chrono::microseconds;

// So many kills in a row hit one saved game, each start having to load what the kill before it
// left.
constexpr int KILLS_OF_A_GAME = 25;
constexpr int ONE_IN_THE_BOOT = 4;  // of so many; the boot writes the system record
constexpr microseconds LONGEST_SAVING{60'000};

// Both slots must hold at least the second noted after the last finished pair of saves. A later
// second passes too, since a kill may fall between a save and its note.
void ExpectNothingLost(Hands& hands) {
    AwaitTitle(hands);
    for (const bool automatic : {true, false}) {
        if (World().sysSave_->ints[SlotDate(0, automatic)] == EMPTY_SLOT) throw Failure("The game isn't offered.");
        World().LoadGame(0, automatic);
        if (Seconds() < hands.diary.tally.secondSaved) throw Failure("A finished save is lost.");
        World().DropGame();
    }
}

[[noreturn]] void KeepSaving(Hands& hands) {
    Diary::Tally& tally = hands.diary.tally;
    ExpectNothingLost(hands);
    EnterGame(hands);
    ReturnToIsland(hands);
    for (tally.saving = true;; ReturnToIsland(hands)) {
        World().SaveGame(true);
        World().SaveGame(false);
        // Noted after both saves: if it came between them, a kill during the second would leave
        // that slot behind the mark and look like a loss.
        tally.secondSaved = Seconds();
        hands.Wait();
    }
}

class Killer {
public:
    Killer(const Options& options, Diary& diary)
        : options_(options), diary_(diary), chance_(static_cast<unsigned>(options.seed)) {}

    bool KillOneStart() {
        // The start sets this flag in its own process and the loop below polls it, so the diary
        // must lie in memory that both share. Left true by the start before, it would end the
        // polling at once.
        diary_.tally.saving = false;
        const Clock::time_point begin = Clock::now();
        const pid_t child = BeginStart(options_, diary_, KeepSaving);
        int status = -1;
        // About one kill in four falls at a random moment within the last measured boot. Until a
        // boot has been measured, lastBoot_ is 0 and the kill comes without a delay.
        if (chance_() % ONE_IN_THE_BOOT == 0) {
            SleepUpTo(lastBoot_);
        } else {
            while (!diary_.tally.saving) {
                if (waitpid(child, &status, WNOHANG) == child) return IsSoundEnd(status);
                std::this_thread::sleep_for(microseconds(5000));
            }
            lastBoot_ = std::chrono::duration_cast<microseconds>(Clock::now() - begin);
            SleepUpTo(LONGEST_SAVING);
        }
        kill(child, SIGKILL);
        waitpid(child, &status, 0);
        // The start may have ended by itself before the signal came; then its own status decides.
        return (WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) || IsSoundEnd(status);
    }

private:
    void SleepUpTo(microseconds longest) {
        std::this_thread::sleep_for(microseconds(chance_() % (longest.count() + 1)));
    }

    const Options& options_;
    Diary& diary_;
    std::mt19937 chance_;
    microseconds lastBoot_{0};
};

}  // namespace

bool KillWhileSaving(const Options& options, Diary& diary) {
    const std::vector<std::string> games = ListSavedGames(options.from);
    Killer killer(options, diary);
    for (int& done = diary.tally.done; done < options.kills;) {
        const int last = std::min(done + KILLS_OF_A_GAME, options.kills);
        // Takes the game at the middle of the batch's share. With 100 kills and 8 games, the
        // batches play games 1, 3, 5 and 7.
        PutOnDevice(games[games.size() * (done + last) / 2 / options.kills]);
        diary.tally.secondSaved = -1;
        for (; done < last; done++) {
            if (!killer.KillOneStart()) return false;
        }
        // The last kill of a batch has no further start to check it, and the next batch puts
        // another game on the device.
        if (!RunOneStart(options, diary, ExpectNothingLost)) return false;
    }
    fmt::print("{} kills have lost nothing.\n", options.kills);
    return true;
}

}  // namespace sorel::game::play
