// Save, load, save gives the same bytes, and the loaded game goes on.
#include "game/autoplay/SavedGames.h"
#include "game/autoplay/Screens.h"
#include "game/autoplay/Starts.h"
#include "game/autoplay/Trials.h"

namespace sorel::game::play {
namespace {

// Sends the first slot through the game's own load and save, then reads the record back from
// storage, so the comparison sees what was really written.
Property LoadAndSave() {
    World().LoadGame(0, false);
    World().SaveGame(false);
    return AppData::ReadGameRecord(0, false);
}

// Goes block by block first, so that a failure can name the place. If 5 bytes have become 3 and
// those 3 agree, the message says byte 3. A missing block counts as an empty one here.
void ExpectSame(const Property& before, const Property& after) {
    for (int block = 0; block < SAVEB_END; block++) {
        const Bytes was = before.bins[block].value_or(Bytes()), is = after.bins[block].value_or(Bytes());
        if (was == is) continue;
        throw Failure(fmt::format("Block {} had {} bytes, has {} now, and differs from byte {} on.", block,
                                  was.Length(), is.Length(), std::ranges::mismatch(was, is).in1 - was.begin()));
    }
    if (before.ToByteArray() != after.ToByteArray()) throw Failure("The record differs outside of its blocks.");
}

// The hours are those of the game's clock. On the island Answer merely waits, which lets them
// pass.
void PlayOn(Hands& hands, int hours) {
    for (const int64_t end = Seconds() + hours * TIME_HOUR; Seconds() < end;) Answer(hands);
}

void Reload(Hands& hands, const std::string& game) {
    hands.sitting.Note("loads " + game.substr(game.rfind('/') + 1));
    hands.sitting.Tell(game);
    // Has to come first, because the reads and loads below take the game from the device.
    TakeRecord(game, RSSYS_SAVE1);
    Property before = AppData::ReadGameRecord(0, false);
    // The first load of a game adds a row to its medal history, by design.
    if (before.ints[SAVEI_ADDED_INIT_COIN_LOG] == 1) before = LoadAndSave();
    ExpectSame(before, LoadAndSave());
    ShowLoadedGame(hands);
    PlayOn(hands, hands.sitting.options.reloadHours);
    LeaveForTitle(hands);
}

}  // namespace

bool ReloadAll(const Options& options, Diary& diary) {
    const std::vector<std::string> games = ListSavedGames(options.from);
    // The start needs a whole device folder, so one game provides it. After that each game, this
    // one included, only brings its record.
    PutOnDevice(games.back());
    return RunOneStart(options, diary, [&](Hands& hands) {
        AwaitTitle(hands);
        for (const std::string& game : games) Reload(hands, game);
        fmt::print("{} games were saved again as the same bytes, and went on.\n", games.size());
    });
}

}  // namespace sorel::game::play
