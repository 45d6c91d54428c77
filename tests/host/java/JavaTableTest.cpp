/*
 * Calls the table that answers for Java classes by name, as code written for the device would, and
 * checks its answers and its errors. A call names class, method and the type of its result; the
 * table looks the method up and checks arguments and result against what the method takes and
 * gives. Answers can be replaced with Set under "class#method".
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "host/Files.h"
#include "host/java/JavaTable.h"
#include "host/threads/Clock.h"

namespace sorel::host {
namespace {

const JavaClass UTILITY = {"varnu.android.plugin.Utility"};

TEST(JavaTable, FailsForUnknownNamesAndWrongArguments) {
    EXPECT_THROW(JavaTable::Bind("no.such.Class"), JavaException);
    EXPECT_THROW(JavaTable::CallStatic(UTILITY, "noSuchMethod"), JavaException);
    // A missing argument counts as an unknown method, while one of the wrong type, or a result
    // asked for as the wrong type, is a failed cast.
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
    // The first variable that says something wins, from left to right: en_US beats fr_FR, and C in
    // LC_ALL beats de and stands for English. What follows a dot or an @ is cut off. A language
    // without a country leaves the country empty, hence the space at the end of "eo ".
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
    // Once set, the clock goes on by the time that really passes, 1000 + 70, and a jump of the
    // system's time doesn't move it. The virtual clock makes the sum exact.
    Clock::Shift(-5000);
    Clock::Sleep(70);
    EXPECT_EQ(JavaTable::CallStatic<int64_t>(UTILITY, "getClockTime"), 1070);

    // A slash in a key and bytes such as 0 and 255 must come back unchanged, so neither may be
    // taken for a folder or the end of a text.
    JavaTable::CallStatic(UTILITY, "putPreference", "a/1", Bytes{0, 255});
    JavaTable::CallStatic(UTILITY, "putPreference", "b", Bytes());
    // The key with an empty value is listed too: existing depends on the key, not on its content.
    EXPECT_EQ(JavaTable::CallStatic<std::string>(UTILITY, "getPreferenceKeys"), "\"a/1\",\"b\"");
    EXPECT_EQ(JavaTable::CallStatic<Bytes>(UTILITY, "getPreference", "a/1"), (Bytes{0, 255}));
    JavaTable::CallStatic(UTILITY, "removePreference", "b");
    EXPECT_FALSE(JavaTable::CallStatic<bool>(UTILITY, "existPreference", "b"));
}

TEST(JavaTable, SavesPicturesOnlyWhereTheyBelong) {
    EXPECT_TRUE(JavaTable::CallStatic<bool>(UTILITY, "saveToSd", "shot.png", Bytes{1}));
    EXPECT_EQ(Files::Read("sd/pemberlow/shot.png"), Bytes{1});
    // A name may only be a plain file name in the one folder; anything else is answered with false
    // instead of an exception.
    for (const char* name : {"", "../x", "a/b", ".."}) {
        EXPECT_FALSE(JavaTable::CallStatic<bool>(UTILITY, "saveToSd", name, Bytes{1})) << name;
    }
}

TEST(JavaTable, AGameFillsTheScreenWithWholePixels) {
    // The answer is in percent: 240 at 200 % and 480 at 100 % both fill 480 pixels.
    EXPECT_EQ(JavaTable::CallStatic<float>(UTILITY, "getScaleRatio", 240, 240, 0, 0), 200);
    EXPECT_EQ(JavaTable::CallStatic<float>(UTILITY, "getScaleRatio", 480, 480, 0, 0), 100);
}

}  // namespace
}  // namespace sorel::host
