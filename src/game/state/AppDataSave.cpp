#include <fmt/format.h>
#include <mutex>

#include "app/IApplication.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Guard.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/online/VarnuService.h"
#include "game/state/AppData.h"
#include "game/state/RowBlocks.h"
#include "game/state/SavedBlock.h"
#include "game/state/SavedTables.h"
#include "storage/RecordStore.h"

namespace sorel::game {
namespace {

// The steps that the save screen names when a save fails.
enum : int { STEP_BEGIN = 0, STEP_PLAYER = 2, STEP_HUMANS = 3, STEP_TABLES = 4, STEP_WRITE = 6, STEP_SYSTEM = 7 };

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

void SendCoinLog(const Player& player) {
    std::vector<VarnuService::CoinLogEntry> changes;
    for (const Player::CoinHistory& row : player.EnumerateCoinLog()) {
        if (row.before != row.after) changes.push_back({row.time, row.after - row.before});
    }
    VarnuService::GetInstance().SendCoinLog(changes, true);
}

}  // namespace

void AppData::SaveGame(bool automatic) {
    IApplication::RunOnUiThread(
        [&] {
            {
                const std::lock_guard hold(stateLock_);
                if (automatic) SendCoinLog(*player_);
                OnSaveGame(automatic);
            }
            IApplication::GetCurrentApp()->StartAsyncConnectThread();
        },
        true);
}

void AppData::Unlock() {
    if (stateLock_.IsHeld()) stateLock_.unlock();
}

void AppData::OnSaveGame(bool automatic) {
    int step = STEP_BEGIN;
    try {
        Property& record = *save_;
        const Guard forgetBlocks([&] { record.DisposeBin(); });
        record.ints[SAVEI_SAVEDATA_VERSION] = SAVEDATA_VERSION;
        record.ints[SAVEI_FORMAT_REVISION] = FORMAT_REVISION;

        step = STEP_PLAYER;
        record.bins[SAVEB_PLAYER] = MakeBlock([&](OutputStream& os) { player_->Save(os); });
        step = STEP_HUMANS;
        record.bins[SAVEB_HUMAN] = MakeHumanBlock(humans_);
        step = STEP_TABLES;
        ForEachSavedTable(*this, [&](int block, const auto& table) { record.bins[block] = MakeTableBlock(table); });
        record.bins[SAVEB_VARNU_SERVICE] = VarnuService::GetInstance().WriteGame();
        if (Config::DEBUG) LogSize(record);

        step = STEP_WRITE;
        RecordStore::WriteRecord(RS_SYSTEM, GameRecordId(currentSaveSlot_, automatic), record.ToByteArray());

        // Only now: the title must not list a game that was never written.
        step = STEP_SYSTEM;
        sysSave_->bins[SYSSAVEB_CAPTURE] = MakeByteRows(
            enemyList_, [](const Enemy& kind) { return kind.isCapture_; }, static_cast<int>(NO));
        NoteSlotSummary(currentSaveSlot_, automatic);
        SaveSystem();
    } catch (const std::exception&) {
        saveLine_ = step;
        if (Config::DEBUG) Log::Info(fmt::format("セーブエラー:{}", step));
        throw;
    }
}

void AppData::NoteSlotSummary(int slot, bool automatic) {
    sysSave_->ints[SlotDate(slot, automatic)] = GetSaveTime();
    sysSave_->strs[SlotMoney(slot, automatic)] = std::to_string(player_->GetMoney());
    sysSave_->strs[SlotName(slot, automatic)] = player_->GetHomeIsland()->GetName();
}

int AppData::GetSaveTime() const {
    return GetSaveTime(save_->ints[SAVEI_YEAR], save_->ints[SAVEI_MONTH], save_->ints[SAVEI_SEC]);
}

int AppData::GetSaveTime(int year, int month, int second) {
    const int tensOfMinutes = second % TIME_HOUR / (10 * TIME_MINUTE);
    return year * 1000000 + month * 10000 + second / TIME_HOUR * 100 + tensOfMinutes * 10;
}

std::array<int, 3> AppData::SplitSaveTime(int code) { return {code / 1000000, code % 1000000 / 10000, code % 10000}; }

}  // namespace sorel::game
