// The backup of a game's data on the makers' save server, and its schedule.
#include <algorithm>

#include "base/java/JRandom.h"
#include "base/java/JString.h"
#include "base/java/JSystem.h"
#include "base/java/JThread.h"
#include "base/runtime/ClockTime.h"
#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "host/Settings.h"
#include "host/threads/UiThread.h"
#include "online/client/VarnuBase.h"
#include "platform/bridge/VarnuPlugin.h"
#include "storage/PlayerPrefs.h"

namespace sorel::varnu::system {
namespace {

// Preferences; their times are seconds of the server's clock.
constexpr const char* DUE = "BACKUP_RESERVE";
constexpr const char* PERIOD_START = "BACKUP_LASTTIME";
// Exists from SetBackupMethod until the period has run out. After that WatchPeriod uses the length
// passed to it, until the next SetBackupMethod stores one.
constexpr const char* PERIOD_LENGTH = "BACKUP_INTERVAL";
constexpr const char* LAST_SUCCESS = "BACKUP_LASTDATE";

// These lengths are milliseconds, unlike the preferences, and are divided by 1000 before they are
// stored there.
constexpr int MINUTE = 60'000;
constexpr int DAY = 24 * 60 * MINUTE;
constexpr int PAUSE_AFTER_SUCCESS = 3 * MINUTE;
constexpr int PAUSE_WITHOUT_DATA = MINUTE / 2;
// Indexed by the failures in a row: 5, 10, 30 and 60 minutes, and 60 again for each further one.
constexpr std::array PAUSES_AFTER_FAILURES = {5 * MINUTE, 10 * MINUTE, 30 * MINUTE, 60 * MINUTE};
constexpr int CLUB_PRODUCT = 418;  // the companion application keeps its data under the net user id

int Now() { return static_cast<int>(ClockTime::GetTime() / 1000); }

std::string SaveHost() { return host::Settings::GetServer("save-server", VarnuBase::IsDebugLike()); }

void BeginPeriod() {
    PlayerPrefs::SetInt(PERIOD_START, Now());
    PlayerPrefs::Save();
}

// Sets the due mark once the period has run out and begins the next. It uses the preferences
// directly, where the worker goes through UiThread::Run, so UpdateBackupReserve belongs on the UI
// thread.
void WatchPeriod(int usualLength) {
    if (!PlayerPrefs::HasKey(PERIOD_START)) BeginPeriod();
    const int passed = Now() - PlayerPrefs::GetInt(PERIOD_START);
    // The start lies in the future if the clock has gone back. Without a new start, no backup
    // would fall due until the clock had caught up.
    if (passed < 0) {
        BeginPeriod();
    } else if (passed > PlayerPrefs::GetInt(PERIOD_LENGTH, usualLength)) {
        PlayerPrefs::SetInt(DUE, 1);
        PlayerPrefs::DeleteKey(PERIOD_LENGTH);
        // This also saves the two changes above it.
        BeginPeriod();
    }
}

// An exception from the game's method counts as having no data: RunBackup then waits half a minute
// and doesn't raise the failure count.
std::optional<Bytes> Collect(const VarnuBase::BackupDelegate& method) {
    try {
        return method();
    } catch (const std::exception& error) {
        Swallow(error, "The data for a backup");
        return std::nullopt;
    }
}

}  // namespace

void VarnuBase::SetBackupMethod(BackupDelegate method) {
    // The mask clears the sign bit, so the remainder can't be negative. The interval runs from 3
    // days to a millisecond short of 7, at most 604,799,999, which fits an int.
    const int chance = JRandom(JSystem::CurrentTimeMillis()).NextInt() & INT32_MAX;
    SetBackupMethod(std::move(method), 3 * DAY + chance % (4 * DAY));
}

// A period that has begun keeps its length, also across starts of the program.
void VarnuBase::SetBackupMethod(BackupDelegate method, int64_t autoBackupInterval) {
    Store(backupMethod_, method ? MakeRef<BackupDelegate>(std::move(method)) : nullptr);
    autoBackupInterval_ = autoBackupInterval;
    // An interval of zero or less turns the schedule off; a backup asked for by
    // BackupUploadReserve is still made.
    if (autoBackupInterval <= 0 || PlayerPrefs::HasKey(PERIOD_LENGTH)) return;
    PlayerPrefs::SetInt(PERIOD_LENGTH, static_cast<int>(autoBackupInterval / 1000));
    PlayerPrefs::Save();
}

// Made to be called again and again: it returns at once while a worker runs, before the start or
// without a method. The schedule merely sets the due mark, and the mark starts the worker.
void VarnuBase::UpdateBackupReserve() {
    if (thBackupThread_ || !start_ || !Locked(backupMethod_)) return;
    if (autoBackupInterval_ > 0 && IsAutoBackup()) WatchPeriod(static_cast<int>(autoBackupInterval_ / 1000));
    if (PlayerPrefs::GetInt(DUE) != 1) return;
    // Set before the thread starts, so that the next call can't start a second one. RunBackup
    // clears it.
    thBackupThread_ = true;
    JThread([this] { RunBackup(); }).Start();
}

// The worker's sleep at its end is the pause before the next attempt.
void VarnuBase::RunBackup() {
    // Runs after the sleep and also on an exception; otherwise no further backup could start.
    const Guard end([&] { thBackupThread_ = false; });
    UiThread::Run([] { PlayerPrefs::DeleteKey(DUE); }, true);
    bool sent = false;
    int pause = PAUSE_WITHOUT_DATA;
    try {
        sent = BackupUpload();
    } catch (const std::exception& error) {
        Swallow(error, "The backup");
        // The count is raised after its use, so the first failure takes index 0, five minutes. The
        // minimum keeps later ones on the last entry.
        pause = PAUSES_AFTER_FAILURES[std::min<size_t>(failedBackupCount_++, PAUSES_AFTER_FAILURES.size() - 1)];
    }
    if (sent) {
        failedBackupCount_ = 0;
        pause = PAUSE_AFTER_SUCCESS;
    } else {
        // Without data or after a failure the mark is put back, so the first UpdateBackupReserve
        // after the pause tries again.
        UiThread::Run([] { PlayerPrefs::SetInt(DUE, 1); }, true);
    }
    JThread::Sleep(pause);
}

// Leaves the mark for UpdateBackupReserve and starts nothing itself. Saving it lets the request
// outlast the program's end.
void VarnuBase::BackupUploadReserve() {
    UiThread::Run(
        [] {
            PlayerPrefs::SetInt(DUE, 1);
            PlayerPrefs::Save();
        },
        true);
}

bool VarnuBase::BackupUpload() {
    // The reference keeps the method alive during the call, even if SetBackupMethod replaces it
    // meanwhile.
    const Ref<BackupDelegate> method = Locked(backupMethod_);
    const std::optional<Bytes> data = method ? Collect(*method) : std::nullopt;
    if (!data) return false;
    // Failure is reported by an exception, which skips the lines below and reaches RunBackup.
    ConnectSaveSet(*data);
    UiThread::Run(
        [] {
            PlayerPrefs::SetInt(LAST_SUCCESS, Now());
            PlayerPrefs::DeleteKey(DUE);
            // A success restarts the period whoever asked for the backup, and this call saves the
            // preferences changed above.
            BeginPeriod();
        },
        true);
    Save();
    return true;
}

int64_t VarnuBase::GetLastBackupTime() {
    // The factor is 64 bits wide because the milliseconds wouldn't fit an int.
    return UiThread::Run([] { return PlayerPrefs::GetInt(LAST_SUCCESS); }, true) * int64_t{1000};
}

// Asks which host takes this user's data. A missing reply becomes an empty text, on which
// ConnectSaveSet stays with the configured server.
std::string VarnuBase::ConnectSaveServer() {
    const std::string query = MakeQuery("pid", Config::PID) + MakeQuery("userid", GetUserId());
    return JString::New(Connect(SaveHost() + "cgi/server.php" + query).value_or(Bytes()));
}

void VarnuBase::ConnectSaveSet(const Bytes& data) {
    const Bytes body = Compress(data, true);
    const std::string other = ConnectSaveServer();
    const std::string query = MakeQuery("mode", "set") + MakeQuery("pkg", VarnuPlugin::GetPackageName()) +
                              MakeQuery("userid", Config::PID == CLUB_PRODUCT ? GetNetUserId() : GetUserId());
    // The reply is a bare host name, so the scheme and the closing slash are added here; the
    // configured address has to bring both itself.
    Connect((other.empty() ? SaveHost() : "https://" + other + "/") + "cgi/savedata.php" + query, body);
}

}  // namespace sorel::varnu::system
