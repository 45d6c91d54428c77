// The server is told the medals gained and spent on each day of the calendar in Tokyo.
#include <algorithm>

#include "base/java/JCalendar.h"
#include "base/java/JLocale.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"
#include "host/Settings.h"
#include "online/client/VarnuBase.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::system {
namespace {

// A row's amounts stay at or below this bound and so fit the 32 bits that MakeBody writes. A full
// step is already above LARGEST_SUM, so it gets a row of its own.
constexpr int64_t LARGEST_STEP = 1'000'000'000;
constexpr int64_t LARGEST_SUM = 999'999'999;

struct Row {
    int64_t time;
    int day;
    int64_t gained, spent;
};

// Adds a change to the last row if that is of the same day and has room, else appends rows. A gain
// of 2,500,000,000 gives three: twice 1,000,000,000 and then 500,000,000. A change of zero adds
// none.
void Fold(std::vector<Row>& rows, int64_t time, int day, int64_t change) {
    while (change != 0) {
        const int64_t step = std::clamp(change, -LARGEST_STEP, LARGEST_STEP);
        change -= step;
        const Row row = {time, day, std::max<int64_t>(step, 0), std::max<int64_t>(-step, 0)};
        Row* const last = rows.empty() ? nullptr : &rows.back();
        // Just the last row is looked at, so the log should be in order of time for a day to end
        // up in one row. The row keeps the time of its first entry.
        if (last && last->day == day && std::max(last->gained + row.gained, last->spent + row.spent) <= LARGEST_SUM) {
            last->gained += row.gained;
            last->spent += row.spent;
        } else {
            rows.push_back(row);
        }
    }
}

int DayOf(JCalendar& calendar, int64_t time) {
    calendar.SetTimeInMillis(time);
    // A day of the year has at most three digits, so days of different years can't coincide: 1
    // February 2024 is 2024032.
    return calendar.Get(JCalendar::YEAR) * 1000 + calendar.Get(JCalendar::DAY_OF_YEAR);
}

Bytes MakeBody(const std::vector<Row>& rows) {
    ByteArrayOutputStream body;
    for (const Row& row : rows) {
        for (const int64_t field : {row.time / 1000, row.gained, row.spent}) {
            StreamUtil::WriteInt(body, static_cast<int32_t>(field));
        }
    }
    return body.ToByteArray();
}

}  // namespace

void VarnuBase::SendCoinLog(std::span<const CoinLogEntry> log, bool async) {
    if (log.empty()) return;
    JCalendar tokyo(JTimeZone("Asia/Tokyo"));
    std::vector<Row> rows;
    for (const CoinLogEntry& entry : log) {
        // Entries up to the time of the last report are left out, so a caller may pass its whole
        // log again.
        if (entry.time > lastCoinTime_) Fold(rows, entry.time, DayOf(tokyo, entry.time), entry.change);
    }
    if (rows.empty() || !ConnectCoinLog(MakeBody(rows), async)) return;
    // Moves on only after a report was accepted, so a refused one is included next time. With
    // async, that means the request was handed over, not that it was answered.
    lastCoinTime_ = std::ranges::max(log, {}, &CoinLogEntry::time).time;
}

bool VarnuBase::ConnectCoinLog(const Bytes& send, bool async) {
    // Offline the entries count as reported and aren't sent later. Without a user id they stay
    // due.
    if (OfflineMode) return true;
    if (!CheckUserId()) return false;
    const std::string server = IsDebugLike() ? GetCommonServer() : host::Settings::GetServer("coin-log-server");
    const std::string cgi = server + "com/cgi/coin.php" + MakeQuery("userid", GetUserId()) +
                            MakeQuery("pkg", VarnuPlugin::GetPackageName()) +
                            MakeQuery("c", JLocale::GetDefault().GetCountry());
    if (async) {
        ConnectAsync(cgi, send, NO_LIMIT, NO_LIMIT);
    } else {
        Connect(cgi, send);
    }
    return true;
}

}  // namespace sorel::varnu::system
