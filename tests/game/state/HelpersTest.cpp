/*
 * Checks the small helpers of AppData and Lib: random draws, dates in the player's zone, number
 * and text formats, isometric geometry, extra steps for slow frames, and arrays in save records.
 * Most checks call a static function and compare its result with a worked value, often at an edge
 * such as a zero, a negative number or crossed limits. Tests that read settings, the stored zone
 * or a loaded save need a RunningGame first, and the random tests set the seed themselves.
 */
#include <gtest/gtest.h>
#include <set>

#include "base/java/JCalendar.h"
#include "base/java/JRandom.h"
#include "base/runtime/Config.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "game/RunningGame.h"
#include "game/state/lib/Lib.h"
#include "host/threads/Clock.h"

namespace sorel::game {
namespace {

using XY = AppData::XY;

// With 500 draws from a few values, a possible one is practically sure to turn up, so the set
// shows both what can come and what can't.
std::set<int> Outcomes(const std::function<int()>& draw) {
    std::set<int> seen;
    for (int i = 0; i < 500; i++) seen.insert(draw());
    return seen;
}

// A negative count works like its positive one, and bounds in the wrong order are accepted.
// RandomChoice returns an index: weights of 0 are never chosen, and with weight 5 out of a total
// of 10 the rest gives -1.
TEST(Chance, StaysInItsRangeAndNeverHangs) {
    AppData::Randomize(7);
    EXPECT_EQ(Outcomes([] { return AppData::GetRand(-3); }), (std::set{0, 1, 2}));
    EXPECT_EQ(Outcomes([] { return AppData::GetRand(9, 7); }), (std::set{7, 8, 9}));
    EXPECT_EQ(Outcomes([] { return AppData::GetRand(-4, 2); }), (std::set{0, 1, 2}));
    EXPECT_EQ(Outcomes([] { return AppData::GetRand(-9, -5); }), (std::set{-5}));
    EXPECT_EQ(Outcomes([] { return AppData::RandomChoice(Array<int>{0, 5, 0, 1}); }), (std::set{1, 3}));
    EXPECT_EQ(Outcomes([] { return AppData::RandomChoice(Array<int>{5}, 10); }), (std::set{-1, 0}));
    EXPECT_EQ(Outcomes([] { return Lib::GetRatioValue(-3, 5, 10); }), (std::set{-1}));
}

// The calls must leave the sequence of seed 7 untouched, so the next draw is still its very first
// number. GetRand(0) gives that number raw, without a range.
TEST(Chance, ACertainAnswerDrawsNothing) {
    AppData::Randomize(7);
    AppData::GetRandInt(0), AppData::GetRand(5, 5), AppData::RandomChoice(Array<int>{0, 0}), Lib::GetRand(10);
    EXPECT_EQ(AppData::GetRand(0), JRandom(7).NextInt());
}

TEST(Chance, ABadRangeIsLoggedOnce) {
    RunningGame game;
    for (int i = 0; i < 3; i++) AppData::RandomChoice(Array<int>{-2});
    // Loading the record again shows that the error text was stored and isn't just in memory.
    ASSERT_TRUE(game.State().LoadSystem());
    EXPECT_EQ(game.State().sysSave_->strs[SYSSAVES_ERROR], "random(-2)");
}

// Four o'clock itself belongs to the new day: one second before it the next start is at 4 hours,
// exactly at it the next is at 28.
TEST(RealDate, ADayBeginsAtFourInTheZoneOfTheFirstStart) {
    RunningGame game;
    game.State().sysSave_->strs[SYSSAVES_TIME_ZONE] = "Asia/Tokyo";
    constexpr int64_t NEW_YEAR = 1704034800;  // 2024, at midnight in Tokyo
    const auto next = [&](int64_t time) {
        return game.State().GetNextDay4Hour(time).GetTimeInMillis() / 1000 - NEW_YEAR;
    };
    EXPECT_EQ(next(NEW_YEAR - 60), 4 * 3600);
    EXPECT_EQ(next(NEW_YEAR + 4 * 3600 - 1), 4 * 3600);
    EXPECT_EQ(next(NEW_YEAR + 4 * 3600), 28 * 3600);
    EXPECT_EQ(Lib::GetRealTimeStr(NEW_YEAR + 3725), "2024年1月01日01時02分05秒");
}

TEST(RealDate, AZoneThatOnlyAnotherMachineKnowsIsReplaced) {
    setenv("TZ", "UTC0", 1);
    RunningGame game;
    const auto keptAs = [&](const char* stored) {
        game.State().sysSave_->strs[SYSSAVES_TIME_ZONE] = stored;
        return std::string(game.State().GetCalendarTimeZone().GetID());
    };
    EXPECT_EQ(keptAs("Europe/Oslo"), "Europe/Oslo");
    EXPECT_EQ(keptAs("KIV-2KID,M3.5.0/3,M10.5.0/4"), "UTC0");
    // Once a zone has been replaced, the replacement stays, even though Tokyo is a zone that the
    // test above can use.
    EXPECT_EQ(keptAs("Asia/Tokyo"), "UTC0");
}

TEST(Helpers, Numbers) {
    EXPECT_EQ(AppData::Clamp(5, 10, 0), 10);
    EXPECT_EQ(AppData::RoundFloat(-2.5F), -3);
    EXPECT_EQ(AppData::GetRatio(5, 0), 0);
    EXPECT_EQ(AppData::GetPageMax(11, 10), 2);
    EXPECT_EQ(AppData::GetMaxIndex({3, 7, 7}), 1);
    EXPECT_EQ(AppData::GetMaxAbsValue({2, -5, 5}), -5);
    // Two days of 86400 seconds and 100 more. Index 7 wraps round to 1 and gives a single day.
    EXPECT_EQ(AppData::GetSeasonTime(2, 100), 172900);
    EXPECT_EQ(AppData::GetSeasonTime(7, 0), 86400);
    // 86399 seconds is 23:59:59, and the minutes are cut to the ten, which gives 2350.
    EXPECT_EQ(AppData::SplitSaveTime(AppData::GetSaveTime(12, 11, 86399)), (std::array{12, 11, 2350}));
    // A span from 22 to 5 runs over midnight. One that starts and ends at the same hour is empty.
    EXPECT_TRUE(AppData::CheckTimeZone(23, 22, 5));
    EXPECT_FALSE(AppData::CheckTimeZone(5, 5, 5));
    EXPECT_EQ(Lib::Sin(210), -0.5F);
    EXPECT_EQ(Lib::Sin(-90), -1);
    EXPECT_EQ(Lib::Cos(359), 0.9998F);
    // 140 of 100 would be 210 on a scale of 150 and is held at 150.
    EXPECT_EQ(Lib::GetRatio(140, 100, 150), 150);
    EXPECT_EQ(Lib::GetRatio(80, 100, 150), 120) << "A gauge isn't full too early.";
    EXPECT_EQ(Lib::Col(Lib::COL_MOD, -7, 3), -1);
    // The last number is the one that must exceed the first.
    EXPECT_TRUE(Lib::Comp(10, Lib::COMPARA_OVER_UP, 11));
    ExByte small(127);
    small.Add(1);
    EXPECT_EQ(small.ToString(), "-128");
}

TEST(Helpers, Texts) {
    EXPECT_EQ(AppData::CommaSeparate(-123456), "-123,456");
    EXPECT_EQ(AppData::CommaSeparate(1000), "1,000");
    EXPECT_EQ(AppData::GetInt3Array("1, 2&3@4"), (Array<Array<Array<int>>>{{{1, 2}, {3}}, {{4}}}));
    EXPECT_EQ(Lib::GetTimeStr(3605), "1時間00分05秒");
    EXPECT_EQ(Lib::GetTimeStr(-8), "00秒");
    EXPECT_EQ(Lib::ConvBlockWord("このクタバレ!"), "このクタバレ!");
    // Words are masked only in language 0, with one star for each character, so the unmasked check
    // has to come before this line.
    Config::LANGUAGE = 0;
    EXPECT_EQ(Lib::ConvBlockWord("このクタバレ!"), "この****!");
    Lib::SetHost("game.example/");
    EXPECT_EQ(Lib::GetCgiUrl("a.php"), "http://game.example/android/gm25/cgi/a.php/newHost");
}

TEST(Helpers, Geometry) {
    EXPECT_EQ(AppData::GetCellCenter(3, 1, 2, 1), (XY{92, 78}));
    // Lines that fall or rise one unit in two meet halfway, at x 60, and so 30 above and below.
    EXPECT_EQ(AppData::GetCrossPoint(0, 0, 120, 0), (std::array{XY{60, 30}, XY{60, -30}}));
    EXPECT_EQ(AppData::RotateCellPoint(10, 5, 1), (XY{48, 5}));
    // Two gaps of 10 leave 80 for three parts of 26 each; part 1 starts at 26 + 10 = 36 and ends
    // at 62.
    EXPECT_EQ(AppData::GetEvenlyDivisionArea(0, 100, 10, 1, 3), (XY{36, 62}));
    const Array<XY> diamond = {{30, 0}, {60, 15}, {30, 30}, {0, 15}};
    EXPECT_TRUE(AppData::CheckPointInPolygon(45, 10, diamond));
    // Both outside points lie within the diamond's 60 by 30 box, so a test of the box alone would
    // not do.
    EXPECT_FALSE(AppData::CheckPointInPolygon(55, 5, diamond));
    EXPECT_FALSE(AppData::CheckPointInPolygon(5, 5, diamond));
}

TEST(Helpers, SlowFramesGetMoreSteps) {
    host::Clock::UseVirtual();
    const auto stepsAt = [](int rate) {
        Lib::InitFpsBoost();
        for (int frame = 0; frame < 7 * rate; frame++) {
            Lib::CheckFpsBoost();
            // The division cuts off, so the extra millisecond keeps a frame from being shorter
            // than its rate allows.
            host::Clock::Sleep(1000 / rate + 1);
        }
        int steps = 0;
        for (int frame = 0; frame < rate; frame++) steps += Lib::GetFpsSkipNum();
        return steps;
    };
    EXPECT_EQ(stepsAt(20), 20);
    EXPECT_EQ(stepsAt(16), 18);
    EXPECT_EQ(stepsAt(10), 20);
}

TEST(RecordArrays, HaveANullMarkACountAndTheirElements) {
    using Rows = Array<std::optional<Array<int>>>;
    const Rows rows = {std::nullopt, Array<int>{-7}};
    // A mark of 0 comes before an array that exists and a mark of 1 stands for null. So this is a
    // count of 2, a null row, and a row with the one number -7.
    const Bytes stored = {0, 0, 0, 0, 2, 1, 0, 0, 0, 0, 1, 0xFF, 0xFF, 0xFF, 0xF9};
    ByteArrayOutputStream os;
    Lib::WriteArray(os, rows);
    EXPECT_EQ(os.ToByteArray(), stored);
    ByteArrayInputStream in(stored), again(stored);
    EXPECT_EQ(Lib::ReadArray<Rows>(in), rows);
    EXPECT_EQ(Lib::ReadIntDoubleArray(again), (Array<Array<int>>{{}, {-7}}));

    // A count of 0x7FFFFFFF with one byte behind it must end in an exception.
    ByteArrayInputStream huge(Bytes{0, 0x7F, 0xFF, 0xFF, 0xFF, 0});
    EXPECT_THROW(Lib::ReadLongArray(huge), IOException);
}

// The length comes from the array passed in, but the stored one is read to its end: the surplus 6
// is skipped, or the second read would start in the wrong place. Missing elements keep the passed
// value, here 3.
TEST(RecordArrays, OfAnotherLengthLeaveTheStreamAtTheNextField) {
    ByteArrayOutputStream os;
    for (int i = 0; i < 2; i++) Lib::WriteIntArrayLength(os, {5, 6});
    ByteArrayInputStream in(os.View());
    EXPECT_EQ(Lib::ReadIntArrayLength(in, {1}), (Array<int>{5}));
    EXPECT_EQ(Lib::ReadIntArrayLength(in, {1, 2, 3}), (Array<int>{5, 6, 3}));
}

TEST(RecordArrays, OfAConvertedSaveHaveNoMark) {
    RunningGame game;
    game.State().save_ = MakeOwn<Property>(AppData::MakeGameRecord());
    game.State().save_->ints[SAVEI_RESTORE_OLD_LOAD] = 1;
    // The int array starts at once with its count of 1, while the ExInt array still has a 0 before
    // its count. The last four bytes are 15000, which is read as 1.5 in ten-thousandths.
    ByteArrayInputStream in(Bytes{0, 0, 0, 1, 0, 0, 0, 9, 0, 0, 0, 0, 1, 0, 0, 0, 4, 0, 0, 0x3A, 0x98});
    EXPECT_EQ(Lib::ReadIntArray(in), (Array<int>{9}));
    EXPECT_EQ(Lib::ReadExIntArray(in)[0].Get(), 4);
    EXPECT_EQ(Lib::ReadFloat(in), 1.5F);
}

}  // namespace

}  // namespace sorel::game
