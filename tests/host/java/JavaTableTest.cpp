#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <tuple>

#include "host/Files.h"
#include "host/draw/Screen.h"
#include "host/java/JavaTable.h"
#include "host/threads/Clock.h"

namespace sorel::host {
namespace {

const JavaClass UTILITY = {"varnu.android.plugin.Utility"};

TEST(JavaTable, FailsForUnknownNamesAndWrongArguments) {
    EXPECT_THROW(JavaTable::Bind("no.such.Class"), JavaException);
    EXPECT_THROW(JavaTable::CallStatic(UTILITY, "noSuchMethod"), JavaException);
    EXPECT_THROW(JavaTable::CallStatic(UTILITY, "getParam"), JavaException);
    EXPECT_THROW(JavaTable::CallStatic(UTILITY, "getParam", 5), InvalidCastException);
    EXPECT_THROW(JavaTable::CallStatic<int>(UTILITY, "getPackageName"), InvalidCastException);
    EXPECT_EQ(JavaTable::Bind("varnu.android.plugin.Config").name, "varnu.android.plugin.Config");
}

TEST(JavaTable, ATestAnswersForTheDevice) {
    JavaTable::Set("varnu.android.plugin.Utility#isTablet", [](const JavaArguments&) { return true; });
    EXPECT_TRUE(JavaTable::CallStatic<bool>(UTILITY, "isTablet"));
}

TEST(JavaTable, TheLocaleIsTheDesktops) {
    const struct {
        const char* all;
        const char* messages;
        const char* lang;
        const char* answer;
    } cases[] = {{"", "", "", "en US"},
                 {"", "en_US.UTF-8", "fr_FR", "en US"},
                 {"C.UTF-8", "", "de", "en US"},
                 {"", "", "zh_TW@x", "zh TW"},
                 {"eo", "", "", "eo "}};
    const JavaClass locale = JavaTable::Bind("java.util.Locale");
    for (const auto& c : cases) {
        setenv("LC_ALL", c.all, 1);
        setenv("LC_MESSAGES", c.messages, 1);
        setenv("LANG", c.lang, 1);
        const auto object = JavaTable::CallStatic<Ref<JavaObject>>(locale, "getDefault");
        EXPECT_EQ(JavaTable::Call<std::string>(object, "getLanguage") + " " +
                      JavaTable::Call<std::string>(object, "getCountry"),
                  c.answer);
    }
}

TEST(JavaTable, KeepsTimeAndPreferencesForTheApplication) {
    Clock::UseVirtual();
    EXPECT_EQ(JavaTable::CallStatic<int64_t>(UTILITY, "getClockTime"), Clock::Millis());
    JavaTable::CallStatic(UTILITY, "setClockTime", int64_t{1000}, 10);
    Clock::Shift(-5000);
    Clock::Sleep(70);
    EXPECT_EQ(JavaTable::CallStatic<int64_t>(UTILITY, "getClockTime"), 1070);

    JavaTable::CallStatic(UTILITY, "putPreference", "a/1", Bytes{0, 255});
    JavaTable::CallStatic(UTILITY, "putPreference", "b", Bytes());
    EXPECT_EQ(JavaTable::CallStatic<std::string>(UTILITY, "getPreferenceKeys"), "\"a/1\",\"b\"");
    EXPECT_EQ(JavaTable::CallStatic<Bytes>(UTILITY, "getPreference", "a/1"), (Bytes{0, 255}));
    JavaTable::CallStatic(UTILITY, "removePreference", "b");
    EXPECT_FALSE(JavaTable::CallStatic<bool>(UTILITY, "existPreference", "b"));
}

TEST(JavaTable, SavesPicturesOnlyWhereTheyBelong) {
    EXPECT_TRUE(JavaTable::CallStatic<bool>(UTILITY, "saveToSd", "shot.png", Bytes{1}));
    EXPECT_EQ(Files::Read("sd/pemberlow/shot.png"), Bytes{1});
    for (const char* name : {"", "../x", "a/b", ".."}) {
        EXPECT_FALSE(JavaTable::CallStatic<bool>(UTILITY, "saveToSd", name, Bytes{1})) << name;
    }
}

TEST(JavaTable, AGameFillsTheScreenAtTheRatioOfItsTighterSide) {
    EXPECT_EQ(JavaTable::CallStatic<float>(UTILITY, "getScaleRatio", 240, 240, 0, 0), 200);
    EXPECT_EQ(JavaTable::CallStatic<float>(UTILITY, "getScaleRatio", 240, 427, 0, -427), 100);
}

TEST(JavaTable, AWidePictureEndsWithAWholeUnitOnBothSides) {
    for (const auto& [width, height, banner] : {std::tuple{1280, 720, 75}, {1366, 701, 73}, {1920, 1080, 112}}) {
        Screen::startWidth = width;
        Screen::startHeight = height;
        const float ratio = JavaTable::CallStatic<float>(UTILITY, "getScaleRatio", 240, 240, 0, -banner);
        for (const int side : {width, height}) {
            const float units = static_cast<float>(side) * 100 / ratio;
            EXPECT_LT((units - std::floor(units + 0.01F)) * ratio / 100, 0.5F) << side << " at " << ratio;
        }
    }
}

}  // namespace
}  // namespace sorel::host
