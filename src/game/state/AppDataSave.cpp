/*
 * Saves the running game and turns its date into a single number for the slot list. SaveGame does
 * its work on the UI thread and holds the state lock while the game is written; the connection
 * thread starts only after the lock is released.
 */
#include <fmt/format.h>
#include <mutex>

#include "app/IApplication.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "game/island/player/Player.h"
#include "game/online/VarnuService.h"
#include "game/state/AppData.h"
#include "game/state/PackedGame.h"
#include "game/state/data/Island.h"

namespace sorel::game {
namespace {

void SendCoinLog(const Player& player) {
    std::vector<VarnuService::CoinLogEntry> changes;
    for (const Player::CoinHistory& row : player.EnumerateCoinLog()) {
        // A row that left the money as it was isn't sent.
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
    try {
        PackedGame::OfNow().Write(automatic);
    } catch (const std::exception&) {
        if (Config::DEBUG) Log::Info(fmt::format("セーブエラー:{}", saveLine_));
        throw;
    }
}

AppData::SlotSummary AppData::Summarise() const {
    return {GetSaveTime(), player_->GetHomeIsland()->GetName(), std::to_string(player_->GetMoney())};
}

int AppData::GetSaveTime() const {
    return GetSaveTime(save_->ints[SAVEI_YEAR], save_->ints[SAVEI_MONTH], save_->ints[SAVEI_SEC]);
}

// The digits are year, month, hour and minute, with the minutes rounded down to tens. Year 2,
// month 3 at 12:34 gives 2031230, and SplitSaveTime makes 2, 3 and 1230 of it. Later dates give
// larger numbers.
int AppData::GetSaveTime(int year, int month, int second) {
    const int tensOfMinutes = second % TIME_HOUR / (10 * TIME_MINUTE);
    return year * 1000000 + month * 10000 + second / TIME_HOUR * 100 + tensOfMinutes * 10;
}

std::array<int, 3> AppData::SplitSaveTime(int code) { return {code / 1000000, code % 1000000 / 10000, code % 10000}; }

}  // namespace sorel::game
