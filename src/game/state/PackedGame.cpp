/*
 * Turns the running game into bytes in memory and, as a separate step, writes such bytes to the
 * record store. OfNow fills the blocks of AppData's record, serialises it and drops the blocks
 * again; Write stores the result and then brings the system record up to date. Because Write uses
 * the package's own bytes, a moment can be kept, written later, or written to both saves of a
 * slot.
 */
#include "game/state/PackedGame.h"

#include <fmt/format.h>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Guard.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/online/VarnuService.h"
#include "game/state/RowBlocks.h"
#include "game/state/Safekeeping.h"
#include "game/state/SavedBlock.h"
#include "game/state/SavedTables.h"
#include "storage/RecordStore.h"

namespace sorel::game {
namespace {

// The steps that the save screen names when a save fails.
enum : int { STEP_BEGIN = 0, STEP_PLAYER = 2, STEP_HUMANS = 3, STEP_TABLES = 4, STEP_WRITE = 6, STEP_SYSTEM = 7 };

// The number of lists comes first, then for each list its size and its figures. Lists of 2 and 0
// figures give 2, 2, both figures, 0.
Bytes MakeHumanBlock(const Array<Vector<Ref<Human>>>& humans) {
    return MakeBlock([&](OutputStream& os) {
        StreamUtil::WriteInt(os, humans.Length());
        for (const Vector<Ref<Human>>& list : humans) {
            StreamUtil::WriteInt(os, list.Size());
            for (const Ref<Human>& human : list) human->Save(os);
        }
    });
}

Bytes MakeTableBlock(const auto& table) {
    return MakeBlock([&](OutputStream& os) {
        StreamUtil::WriteInt(os, table.Length());
        for (BaseData& row : table) row.Save(os);
    });
}

void LogSize(const Property& record) {
    int total = 0;
    for (const std::optional<Bytes>& block : record.bins) total += block ? block->Length() : 0;
    Log::Info(fmt::format("total byte ({}.{}kb)", total / 1024, total % 1024 * 100 / 1024));
}

}  // namespace

PackedGame PackedGame::OfNow() {
    AppData& apdat = AppData::GetInstance();
    // A reference, so each later assignment to step is at once the one that AppData shows.
    int& step = apdat.saveLine_ = STEP_BEGIN;
    Property& record = *apdat.save_;
    // Runs when the function is left, by an exception too, but after the returned bytes have been
    // made.
    const Guard forgetBlocks([&] { record.DisposeBin(); });
    record.ints[SAVEI_SAVEDATA_VERSION] = SAVEDATA_VERSION;
    record.ints[SAVEI_FORMAT_REVISION] = FORMAT_REVISION;

    const Player& player = *apdat.player_;
    step = STEP_PLAYER;
    record.bins[SAVEB_PLAYER] = MakeBlock([&](OutputStream& os) { player.Save(os); });
    step = STEP_HUMANS;
    record.bins[SAVEB_HUMAN] = MakeHumanBlock(apdat.humans_);
    step = STEP_TABLES;
    ForEachSavedTable(apdat, [&](int block, const auto& table) { record.bins[block] = MakeTableBlock(table); });
    record.bins[SAVEB_VARNU_SERVICE] = VarnuService::GetInstance().WriteGame();
    if (Config::DEBUG) LogSize(record);
    Bytes captures = MakeByteRows(
        apdat.enemyList_, [](const Enemy& kind) { return kind.isCapture_; }, static_cast<int>(NO));
    // The slot is noted now, so a later Write still goes to it when another has become current.
    return {AppData::currentSaveSlot_, apdat.Summarise(), record.ToByteArray(), std::move(captures)};
}

void PackedGame::Write(bool automatic) const {
    AppData& apdat = AppData::GetInstance();
    apdat.saveLine_ = STEP_WRITE;
    RecordStore::WriteRecord(RS_SYSTEM, GameRecordId(slot, automatic), record);

    // Only now: the title must not list a game that was never written.
    apdat.saveLine_ = STEP_SYSTEM;
    // This clears the package that Safekeeping keeps, so one that is written from there has to be
    // a copy.
    Safekeeping::GetInstance().NoteSave();
    apdat.sysSave_->bins[SYSSAVEB_CAPTURE] = captures;
    ListInSlot(slot, automatic, summary);
    apdat.SaveSystem();
}

// Changes the system record in memory only; the caller has to save it afterwards.
void ListInSlot(int slot, bool automatic, const AppData::SlotSummary& summary) {
    Property& system = *AppData::GetInstance().sysSave_;
    system.ints[SlotDate(slot, automatic)] = summary.date;
    system.strs[SlotMoney(slot, automatic)] = summary.money;
    system.strs[SlotName(slot, automatic)] = summary.name;
}

}  // namespace sorel::game
