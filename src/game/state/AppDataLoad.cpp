/*
 * Rebuilds a game from its saved record. ReadGame does the work for both callers: LoadGame makes
 * the result the current game, while TryGame keeps a summary and drops the rest. The objects are
 * read first and finished in a second pass, and the whole is checked last. Either caller leaves no
 * half-read game behind if a step throws.
 */
#include "base/runtime/ClockTime.h"
#include "base/runtime/Log.h"
#include "core/Guard.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/online/VarnuService.h"
#include "game/state/AppData.h"
#include "game/state/LoadCheck.h"
#include "game/state/SavedBlock.h"
#include "game/state/SavedTables.h"
#include "game/state/lib/Lib.h"
#include "storage/RecordStore.h"

namespace sorel::game {
namespace {

// A missing block is stored as an empty one in the record itself, so the returned reference lasts
// as long as that block does.
const Bytes& Block(Property& record, int slot) {
    std::optional<Bytes>& block = record.bins[slot];
    return block ? *block : block.emplace();
}

// The block is told the revision it was written in, so that number must stay unchanged until the
// last block is open.
SavedBlock Open(Property& record, int slot) {
    return SavedBlock(Block(record, slot), record.ints[SAVEI_FORMAT_REVISION]);
}

void ReadHumans(InputStream& in, Array<Vector<Ref<Human>>>& humans) {
    if (StreamUtil::ReadInt(in) != HUMAN_END)
        throw FormatException("The saved game hasn't three lists of inhabitants.");
    for (Vector<Ref<Human>>& list : humans) {
        for (int count = Lib::ReadCount(in); count > 0; count--) {
            const auto human = MakeRef<Human>();
            human->Load(in);
            list.Add(human);
        }
    }
}

// Rows that were appended to the table since the save keep the state of a new game.
void ReadTable(InputStream& in, const auto& table) {
    // If the save has more rows than the table, the surplus stays unread. An id without a row
    // takes nothing from the stream.
    const int count = StreamUtil::ReadInt(in);
    for (int id = 0; id < count && id < table.Length(); id++) {
        if (table.Has(id)) table[id].Load(in);
    }
}

// A game from before there was a medal history gets the row of the medals that every game starts with.
void AddFirstCoinRow(Player& player) {
    const int64_t time = player.coinHistory_.empty() ? ClockTime::GetTime() : player.coinHistory_.back().time;
    player.AddCoinHistory(time, Player::COIN_IN_GAME, 0, Player::START_GOLD_NUM, false);
}

}  // namespace

Property AppData::ReadGameRecord(int slot, bool automatic) {
    Property record = MakeGameRecord();
    record.Load(RecordStore::ReadRecord(RS_SYSTEM, GameRecordId(slot, automatic)));
    return record;
}

void AppData::LoadGame(int slot, bool automatic) {
    // A slot out of range throws here, before the guard exists, so the game in memory is kept.
    ChooseSlot(slot);
    bool loaded = false;
    const Guard dropHalfGame([&] {
        if (!loaded) DropGame();
    });
    ReadGame(ReadGameRecord(slot, automatic));
    VarnuService::GetInstance().LoadGame(Block(*save_, SAVEB_VARNU_SERVICE));

    Array<int>& ints = save_->ints;
    // Safe to raise only now that everything has been read under the old revision. The blocks are
    // released after their last reader, the service above.
    ints[SAVEI_FORMAT_REVISION] = FORMAT_REVISION;
    save_->DisposeBin();
    if (ints[SAVEI_RESTORE_OLD_LOAD] == 1) ints[SAVEI_RESTORE_OLD_LOAD] = ints[SAVEI_RESTORE_SPARE] = 0;
    if (ints[SAVEI_ADDED_INIT_COIN_LOG] == 1) {
        AddFirstCoinRow(*player_);
        // Cleared so that the next load doesn't add the row again.
        ints[SAVEI_ADDED_INIT_COIN_LOG] = 0;
    }
    OpenAreaEvent();
    loaded = true;
}

AppData::SlotSummary AppData::TryGame(Property record) {
    // Runs after the summary has been built, and also on an exception. The game that was in memory
    // before is gone too, since ReadGame starts by dropping it.
    const Guard drop([&] { DropGame(); });
    ReadGame(std::move(record));
    return Summarise();
}

void AppData::ReadGame(Property record) {
    Log::Info(record.ints[SAVEI_RESTORE_OLD_LOAD] == 1 ? "LoadGame[OLD_LOAD]" : "LoadGame[NORMAL]");
    InitGameData(std::move(record), false);
    // Checked before any block is opened, because a newer layout can't be read here.
    if (save_->ints[SAVEI_FORMAT_REVISION] > FORMAT_REVISION)
        throw FormatException("The game was saved by a newer version of the program.");
    SavedBlock player = Open(*save_, SAVEB_PLAYER);
    player_->Load(player);
    SavedBlock humans = Open(*save_, SAVEB_HUMAN);
    ReadHumans(humans, humans_);
    ForEachSavedTable(*this, [&](int slot, const auto& table) {
        SavedBlock block = Open(*save_, slot);
        // An empty block has no row count to read, so this table keeps the state that InitGameData
        // gave it.
        const bool fromBeforeBonuses = slot == SAVEB_INSTALL && block.Available() == 0;
        if (!fromBeforeBonuses) ReadTable(block, table);
    });
    // Waits until the player, the inhabitants and the tables have all been read, so the final
    // steps can rely on them.
    for (const Vector<Ref<Human>>& list : humans_) {
        for (int i = 0; i < list.Size(); i++) list[i]->DeserializeFinal();
    }
    player_->LoadFinal();
    CheckLoadedGame(*this);
}

}  // namespace sorel::game
