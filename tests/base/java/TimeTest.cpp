/*
 * Checks calendars, time zones, the clock that follows the server, and small helpers of the
 * runtime. Time comes from a virtual clock wherever a test depends on it, so pauses and shifts are
 * exact. Zones come from a fixed table of offsets, or from the device once Config::HOST_EDITOR is
 * off. The tests change settings of the whole process, such as the environment, the Java table and
 * that switch, so each sets what it needs before it asks.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "base/java/JCalendar.h"
#include "base/java/JLocale.h"
#include "base/java/JSystem.h"
#include "base/java/TimeZones.h"
#include "base/math/Extensions.h"
#include "base/runtime/ClockTime.h"
#include "base/runtime/Config.h"
#include "base/runtime/EngineUtil.h"
#include "base/runtime/JavaPlugin.h"
#include "base/runtime/NotPermitException.h"
#include "host/java/JavaTable.h"
#include "host/threads/Clock.h"
#include "host/threads/Thread.h"
#include "online/client/VarnuBase.h"

namespace sorel {
namespace {

constexpr const char* FORMAT = "[YYYY]-[MM]-[DD] [HH]:[mm]:[ss].[ms]";

std::string Local(const JCalendar& calendar) { return calendar.GetString(FORMAT); }

TEST(JCalendar, ReadsInstantsInTheirZones) {
    // The offsets are fixed: Caracas is four and a half hours behind UTC here, and an unknown zone
    // counts as UTC. HOUR runs from 0 to 11, so noon is hour 0 of PM. Negative times must round
    // down, or the millisecond before 1900 would land in the wrong year.
    const struct {
        const char* zone;
        int64_t millis;
        const char* text;
        int dayOfYear, dayOfWeek, amPm, hour;
    } cases[] = {
        {"Asia/Tokyo", 0, "1970-01-01 09:00:00.000", 1, JCalendar::THURSDAY, JCalendar::AM, 9},
        {"America/Caracas", 1709164799999, "2024-02-28 19:29:59.999", 59, JCalendar::WEDNESDAY, JCalendar::PM, 7},
        {"UTC", 1735646400000, "2024-12-31 12:00:00.000", 366, JCalendar::TUESDAY, JCalendar::PM, 0},
        {"Pacific/Kiritimati", -1, "1970-01-01 13:59:59.999", 1, JCalendar::THURSDAY, JCalendar::PM, 1},
        {"UTC", -2208988800001, "1899-12-31 23:59:59.999", 365, JCalendar::SUNDAY, JCalendar::PM, 11},
        {"nowhere", 0, "1970-01-01 00:00:00.000", 1, JCalendar::THURSDAY, JCalendar::AM, 0},
    };
    for (const auto& c : cases) {
        JCalendar calendar{JTimeZone(c.zone)};
        calendar.SetTimeInMillis(c.millis);
        EXPECT_EQ(Local(calendar), c.text);
        EXPECT_EQ(calendar.Get(JCalendar::DAY_OF_YEAR), c.dayOfYear) << c.text;
        EXPECT_EQ(calendar.Get(JCalendar::DAY_OF_WEEK), c.dayOfWeek) << c.text;
        EXPECT_EQ(calendar.Get(JCalendar::AM_PM), c.amPm) << c.text;
        EXPECT_EQ(calendar.Get(JCalendar::HOUR), c.hour) << c.text;
    }
}

TEST(JCalendar, MovesByFieldsAndRunsOver) {
    // Setting a month or year cuts the day to the length of the new month, so January 31 becomes
    // February 28. Other values run over: day 31 of February 2023 is March 3, and month 13,
    // counted from 0, is February of the next year. A day of the week is looked for in the week
    // that starts on Sunday, here five days back.
    const struct {
        const char* from;
        int field, value;
        const char* to;
    } cases[] = {
        {"2023-01-31 10:15", JCalendar::MONTH, JCalendar::FEBRUARY, "2023-02-28 10:15:00.000"},
        {"2023-02-28 10:15", JCalendar::DATE, 31, "2023-03-03 10:15:00.000"},
        {"2024-02-29 10:15", JCalendar::YEAR, 2025, "2025-02-28 10:15:00.000"},
        {"2023-11-30 10:15", JCalendar::MONTH, 13, "2024-02-29 10:15:00.000"},
        {"2023-01-31 10:15", JCalendar::HOUR_OF_DAY, 24, "2023-02-01 00:15:00.000"},
        {"2023-01-31 03:00", JCalendar::AM_PM, JCalendar::PM, "2023-01-31 15:00:00.000"},
        {"2023-02-10 10:15", JCalendar::DAY_OF_YEAR, 1, "2023-01-01 10:15:00.000"},
        {"2023-02-10 10:15", JCalendar::DAY_OF_WEEK, JCalendar::SUNDAY, "2023-02-05 10:15:00.000"},
        {"2023-02-10 10:15", JCalendar::MINUTE, 105, "2023-02-10 11:45:00.000"},
        {"2023-02-10 10:15", JCalendar::MILLISECOND, -1, "2023-02-10 10:14:59.999"},
    };
    for (const auto& c : cases) {
        int year, month, date, hour, minute;
        ASSERT_EQ(std::sscanf(c.from, "%d-%d-%d %d:%d", &year, &month, &date, &hour, &minute), 5);
        JCalendar calendar{JTimeZone("Asia/Tokyo")};
        // The Set below gives no seconds or milliseconds; this makes them zero.
        calendar.SetTimeInMillis(0);
        calendar.Set(year, month - 1, date, hour, minute);
        calendar.Set(c.field, c.value);
        EXPECT_EQ(Local(calendar), c.to) << c.from << ", field " << c.field;
    }
}

TEST(JCalendar, RefusesUnknownFieldsAndYearsWithoutAChange) {
    JCalendar calendar{JTimeZone("UTC")};
    calendar.SetTimeInMillis(5);
    for (const int field : {0, 3, 4, 8, 15}) EXPECT_THROW(calendar.Set(field, 1), NotSupportedException);
    EXPECT_THROW(calendar.Set(JCalendar::YEAR, 10000), ArgumentOutOfRangeException);
    EXPECT_THROW(calendar.Set(JCalendar::YEAR, 0), ArgumentOutOfRangeException);
    // 800,000 days are about 2190 years, which leads from 1970 to before year 1.
    EXPECT_THROW(calendar.Set(JCalendar::DATE, -800'000), ArgumentOutOfRangeException);
    // A refused change must leave the time as it was.
    EXPECT_EQ(calendar.GetTimeInMillis(), 5);
}

TEST(JCalendar, FillsEveryToken) {
    JCalendar calendar{JTimeZone("Japan")};
    calendar.SetTimeInMillis(1715139307008);
    // The instant is 12:35:07.008 in Japan. Doubled letters pad to two digits, and the twelve-hour
    // tokens show noon as 00 and 0. An unknown token such as [x] stays in the text.
    EXPECT_EQ(calendar.GetString("[YY][M]/[MM] [D] [H] [hh] [h][ap] [m] [s] [w][wj][we] [tz] [tzs] [tzd] [date] [x]"),
              "245/05 8 12 00 0PM 35 7 Wed.水Wed. Japan Japan Japan 1715139307008 [x]");
}

TEST(JTimeZone, KnowsEveryZoneOfTheTable) {
    // Names of the form Etc/GMT+12 have their sign turned round and lie behind UTC. Offsets
    // needn't be whole hours: Asia/Riyadh87 is 3 hours and 7 minutes.
    const std::pair<const char*, int> cases[] = {
        {"Etc/GMT+12", -43200000},   {"JST", 32400000}, {"Asia/Kathmandu", 20700000},
        {"Asia/Riyadh87", 11220000}, {"Zulu", 0},       {"Pacific/Kiritimati", 50400000}};
    for (const auto& [id, offset] : cases) EXPECT_EQ(FindUtcOffset(id), offset) << id;
    EXPECT_EQ(FindUtcOffset("asia/tokyo"), std::nullopt);
    EXPECT_EQ(FindUtcOffset(""), std::nullopt);
    // Unlike the constructor, which falls back to UTC, this gives nothing for an id it doesn't
    // know.
    EXPECT_FALSE(JTimeZone::GetTimeZone(""));
    EXPECT_EQ(JTimeZone::GetTimeZone("Asia/Tokyo")->UtcOffset(), 32400000);
}

TEST(JLocale, WritesItselfAndTakesTheEditorsDefault) {
    EXPECT_EQ(JLocale::JAPAN.ToString(), "ja-JP");
    EXPECT_EQ(JLocale::ENGLISH.ToString(), "en");
    // With HOST_EDITOR off, the default is the device's locale instead, as a test below shows.
    EXPECT_EQ(JLocale::GetDefault(), JLocale::JAPAN);
}

TEST(ClockTime, GoesOnFromTheServersTimeWhateverTheDeviceShows) {
    host::Clock::UseVirtual();
    EXPECT_EQ(ClockTime::GetTime(), JSystem::CurrentTimeMillis());
    ClockTime::SetTime(5000, 10);
    // Setting the device's clock back a day must not count; only the 2500 ms that really pass are
    // added to 5000.
    host::Clock::Shift(-86'400'000);
    host::Clock::Sleep(2500);
    EXPECT_EQ(ClockTime::GetTime(), 7500);
}

// A server that can't be reached at first.
struct LateServer : VarnuBase {
    // Makes this object the server that ClockTime asks.
    LateServer() { instance_ = this; }
    void ConnectTime() override {
        asked += std::to_string(host::Clock::Micros() / 1000000) + " ";
        // With failures at 6, six calls throw and the seventh sets the time.
        if (--failures >= 0) throw IOException(message);
        ClockTime::SetTime(1000, 10);
    }
    void Save() override {}
    void SaveAll() override {}

    std::string asked;  // at which seconds
    std::string message = "500";
    int failures = 6;
};

TEST(ClockTime, AsksTheServerAgainAfterLongerAndLongerPauses) {
    host::Clock::UseVirtual();
    LateServer server;
    ClockTime::UpdateServerTime();  // nothing to update yet
    EXPECT_TRUE(host::Thread::WaitForAll(1'000'000));
    ClockTime::SetTime(0, 10);
    ClockTime::UpdateServerTime();
    // A second call while the first is still trying adds no requests of its own.
    ClockTime::UpdateServerTime();
    EXPECT_TRUE(host::Thread::WaitForAll(1'000'000));
    // The pauses are 5, 15, 30 and then 60 seconds each time. The threads must have ended before
    // this text is read.
    EXPECT_EQ(server.asked, "0 5 20 50 110 170 230 ");
    EXPECT_EQ(ClockTime::GetTime(), 1000);
    server.message = "404 Not Found";  // it has no time to tell
    // A second request would succeed and be listed, so its absence shows that a 404 ends the
    // attempts.
    server.failures = 1;
    ClockTime::UpdateServerTime();
    EXPECT_TRUE(host::Thread::WaitForAll(1'000'000));
    EXPECT_EQ(server.asked, "0 5 20 50 110 170 230 230 ");
}

// The table knows neither summer time nor this name.
TEST(JavaPlugin, TheMachinesOwnZoneHasTodaysOffset) {
    constexpr int64_t HOUR = 3600000, HALF_A_YEAR = 182 * 24 * HOUR;
    Config::HOST_EDITOR = false;
    host::Clock::UseVirtual();  // in winter
    // In this notation the sign is turned round, so -2 means two hours ahead of UTC. Summer time
    // adds an hour from the last Sunday of March to the last Sunday of October.
    setenv("TZ", "KIV-2KID,M3.5.0/3,M10.5.0/4", 1);
    EXPECT_EQ(JTimeZone::GetDefault().UtcOffset(), 2 * HOUR);
    host::Clock::Shift(HALF_A_YEAR);
    EXPECT_EQ(JTimeZone::GetDefault().UtcOffset(), 3 * HOUR);
    // The clock is in summer by now, but a zone taken from the table keeps its one hour.
    EXPECT_EQ(JTimeZone("Europe/Oslo").UtcOffset(), HOUR);
    setenv("TZ", "UTC0", 1);
    EXPECT_EQ(JTimeZone::GetDefault().UtcOffset(), 0);
}

TEST(JavaPlugin, AsksTheDeviceAndPassesItsFailuresOn) {
    using host::JavaArguments;
    using host::JavaTable;
    Config::HOST_EDITOR = false;
    host::Clock::UseVirtual();
    setenv("TZ", "Europe/Oslo", 1);
    setenv("LC_ALL", "th_TH.UTF-8", 1);
    EXPECT_EQ(JTimeZone::GetDefault().UtcOffset(), 3600000);
    EXPECT_EQ(JLocale::GetDefault().ToString(), "th-TH");
    EXPECT_GT(JavaPlugin::TotalMemory(), JavaPlugin::FreeMemory());
    JavaTable::Set("java.util.TimeZone#getRawOffset",
                   [](const JavaArguments&) -> host::JavaValue { throw host::JavaException("gone"); });
    // A failure of the device passes through GetDefault, while GetTimeZone turns it into an empty
    // result.
    EXPECT_THROW(JTimeZone::GetDefault(), host::JavaException);
    EXPECT_FALSE(JTimeZone::GetTimeZone("Asia/Tokyo"));
    // An offset of 15 hours is beyond what GetTimeZone accepts; the widest in the tests is 14.
    JavaTable::Set("java.util.TimeZone#getRawOffset", [](const JavaArguments&) { return 15 * 3600000; });
    EXPECT_FALSE(JTimeZone::GetTimeZone("Asia/Tokyo"));
}

TEST(EngineUtil, ComparesTheComponentsThatBothVersionsHave) {
    // True means the engine is at least the version asked for. "2021" has one component, so only
    // the year is compared.
    const std::pair<const char*, bool> cases[] = {
        {"2021.3.11", true}, {"2021.3.99", false}, {" 2018.1.0b2", true}, {"6000.0.0", false}, {"2021", true}};
    for (const auto& [version, answer] : cases) EXPECT_EQ(EngineUtil::CheckEngineVersion(version), answer) << version;
    // The empty component is refused even though the 5 before it would already decide.
    EXPECT_THROW(EngineUtil::CheckEngineVersion("5..1"), FormatException);
}

TEST(JSystem, CopiesOverlappingRangesAndRefusesOthersWhole) {
    Array<int> numbers = {1, 2, 3, 4};
    // Copying one element after another from the front would read values already overwritten and
    // give 1, 1, 1, 1.
    JSystem::Arraycopy(numbers, 0, numbers, 1, 3);
    EXPECT_EQ(numbers, (Array<int>{1, 1, 2, 3}));
    JSystem::Arraycopy(numbers, 1, numbers, 0, 3);
    EXPECT_EQ(numbers, (Array<int>{1, 2, 3, 3}));
    EXPECT_THROW(JSystem::Arraycopy(numbers, 2, numbers, 0, 3), IndexOutOfRangeException);
    EXPECT_THROW(JSystem::Arraycopy(numbers, -1, numbers, 0, 1), IndexOutOfRangeException);
    EXPECT_THROW(JSystem::Arraycopy(numbers, 0, numbers, 0, -1), IndexOutOfRangeException);
    EXPECT_EQ(JSystem::GetProperty("platform"), std::nullopt);
}

TEST(Extensions, CutsNumbersOff) {
    const struct {
        double value;
        int figures, decimals;
        const char* text;
    } cases[] = {{12.345, 3, 2, " 12.34"}, {5.0, 3, 2, "  5.00"}, {1.5, 0, 0, "1"}, {2.999, 1, 2, "2.99"}};
    // Figures is the least width of the whole part, filled with blanks, and no decimals means no
    // point. 2.999 shows that digits are cut off and not rounded.
    for (const auto& c : cases) EXPECT_EQ(varnu::util::Extensions::ToString(c.value, c.figures, c.decimals), c.text);
}

TEST(NotPermitException, TellsThePlayerWhatToDoAndTheLogWhatHappened) {
    const auto cause = std::make_exception_ptr(IOException("disk"));
    const NotPermitException error(NotPermitException::PermissionType::Storage, "X", cause);
    EXPECT_EQ(error.DisplayMessage(),
              "デバイスに設定済みのメインアカウントに切り替えてゲームを再起動してください。<br>X");
    // The log gets the cause, not the advice shown to the player.
    EXPECT_EQ(error.ToString(), "IOException: disk");
}

}  // namespace
}  // namespace sorel
