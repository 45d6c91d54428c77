/*
 * Checks durations as text, the language they are written in, and time parts and dates that run
 * over their range. Language, time zone and time offset are static settings that outlast a test,
 * so a case sets the one it needs before it formats or converts.
 */
#include "base/util/TimeUtil.h"

#include <gtest/gtest.h>

#include "base/java/JSystem.h"
#include "base/runtime/Config.h"
#include "codec/Encrypter.h"
#include "host/Settings.h"
#include "host/threads/Clock.h"
#include "storage/AssetReader.h"
#include "text/language/Language.h"

namespace sorel {
namespace {

int64_t Millis(int days, int hours, int minutes, int seconds) {
    // The last factor is 64 bits wide, as about 25 days in milliseconds would already overflow an
    // int.
    return (((days * 24 + hours) * 60 + minutes) * 60 + seconds) * int64_t{1000};
}

std::string Countdown(int64_t time, int unitMax) { return TimeUtil::GetTimeTextUnit(time, true, unitMax, false, ' '); }

TEST(TimeUtil, DurationsAsTexts) {
    // Has to come before the table, whose texts are made while it is being filled.
    Config::LANGUAGE = Language::JAPANESE;
    // GetTimeText shows at most two neighbouring units and cuts the rest. The countdown rounds up
    // instead: 1:02:05 in two units is 1 hour 3 minutes, and 23:59:59 carries over to a whole day.
    // Milliseconds are cut, so 59999 stays 59 seconds. A unit of zero is skipped but still counts
    // towards the limit.
    const struct {
        std::string text, wanted;
    } cases[] = {
        {TimeUtil::GetTimeText(-5000), "0秒"},
        {TimeUtil::GetTimeText(90'000), "1分と30秒"},
        {TimeUtil::GetTimeText(Millis(0, 1, 0, 9)), "1時間"},
        {TimeUtil::GetTimeText(Millis(1, 2, 59, 0)), "1日と2時間"},
        {TimeUtil::GetTimeText(90'000'000, true), "1d 01:00:00"},
        {TimeUtil::GetTimeText(61'000, true), "00:01:01"},
        {TimeUtil::GetTimeDigital(5000, false, false), "05"},
        {TimeUtil::GetTimeDigital(5000, false, true), "0:05"},
        {TimeUtil::GetTimeDigital(309'000, true, false), "0:05:09"},
        {TimeUtil::GetTimeDigital(Millis(1, 2, 3, 4), false, false), "1d 02:03:04"},
        {Countdown(0, 2), "0秒"},
        {Countdown(59'999, 2), "59秒"},
        {Countdown(3'725'000, 2), "1時間3分"},
        {Countdown(Millis(0, 1, 59, 5), 2), "2時間"},
        {Countdown(Millis(1, 0, 5, 5), 3), "1日6分"},
        {Countdown(Millis(0, 23, 59, 59), 2), "1日"},
        {TimeUtil::GetTimeTextUnit(3'605'000, true, 3, true, '0'), "1時間00分05秒"},
        {TimeUtil::GetTimeTextUnit(Millis(2, 1, 0, 0), false, 2, false, '0'), "49時間"},
    };
    for (const auto& c : cases) EXPECT_EQ(c.text, c.wanted);
}

TEST(TimeUtil, ACountdownFollowsTheLanguage) {
    // The key and the reader come first, because loading a language pack depends on them.
    varnu::util::Encrypter::SetEncryptionKey(host::Settings::GetKey("record-key"));
    AssetReader::SetSecurity({}, true);
    // With -1 the wording comes from the loaded pack instead of a fixed language.
    Config::LANGUAGE = -1;  // the player chooses
    ASSERT_TRUE(Language::SetLanguagePack(Language::VARNU_JAPANESE, {}, false));
    EXPECT_EQ(Countdown(Millis(1, 2, 3, 4), 4), "1日2時間3分4秒");
    ASSERT_TRUE(Language::SetLanguagePack(Language::VARNU_ENGLISH, {}, false));
    EXPECT_EQ(Countdown(Millis(1, 2, 3, 4), 4), "1 d 2 hr 3 min 4 sec");
    EXPECT_EQ(TimeUtil::GetTimeText(90'000), "1 min 30 sec");
}

TEST(TimeUtil, PartsAndDatesRunOver) {
    TimeElements parts = TimeUtil::GetTimeElements(TimeElements::DAY);
    // 1 day + 25 hours is 49 hours, that is 2 days and 1 hour, or 176400000 ms.
    parts.SetHour(25);
    EXPECT_EQ(std::tuple(parts.Days(), parts.Hour(), parts.GetTime()), std::tuple(2, 1, 176'400'000));
    // One minute and -1 seconds come out as 59 seconds.
    parts.Set(0, 0, 1, -1, 7);
    EXPECT_EQ(std::tuple(parts.Minute(), parts.Second(), parts.Milisecond()), std::tuple(0, 59, 7));

    // February 2020 has 29 days, so the 30th becomes 1 March, a Sunday, which is day 0. Setting
    // day 6 moves on to the Saturday of that week, the 7th.
    Calendar date(2020, 2, 30, 12, 0, 0, 5);
    EXPECT_EQ(std::tuple(date.Month(), date.Day(), date.Hour(), date.DeyOfWeek()), std::tuple(3, 1, 12, 0));
    date.SetDeyOfWeek(6);
    EXPECT_EQ(date.Day(), 7);
    // The zone counts when the date is converted, not when it is made: noon in Tokyo is 3 o'clock
    // UTC.
    TimeUtil::SetTimeZone(JTimeZone("Asia/Tokyo"));
    EXPECT_EQ(date.GetTime(), 1'583'550'000'005);
    EXPECT_EQ(TimeUtil::GetCalendar(-1).Hour(), 9);

    // The virtual clock keeps both readings below at the same moment, so they differ by exactly
    // the offset.
    host::Clock::UseVirtual();
    TimeUtil::TimeOffset = 500;
    EXPECT_EQ(TimeUtil::GetTimeMillis(), JSystem::CurrentTimeMillis() + 500);
}

}  // namespace
}  // namespace sorel
