/*
 * Tests how settings are read from a file and how preferences survive from one object to the next.
 * Settings hold one state for the whole process, which Load and Set change and later reads see.
 * Preferences are objects opened by name, so the test writes with one and opens a second to see
 * what Save has really stored.
 */
#include <gtest/gtest.h>
#include <pwd.h>
#include <unistd.h>

#include <cstdlib>

#include "host/Files.h"
#include "host/Preferences.h"
#include "host/Settings.h"

namespace sorel::host {
namespace {

// Replaces the same file on each call and gives its full path, ready for Load.
std::string Write(const std::string& text) {
    Files::Write("settings", Bytes(text.begin(), text.end()));
    return Files::Root() + "/settings";
}

TEST(Settings, AreReadFromAFileOverTheirDefaults) {
    EXPECT_EQ(Settings::Get("window-width"), "");
    EXPECT_EQ(Settings::GetKey("record-key").Length(), 52);
    EXPECT_EQ(Settings::GetKey("packing-key").Length(), 44);
    // Puts the permitted oddities into one text: a byte order mark, a comment, an empty line,
    // blanks around names and values, and a last line without a break. A value runs on after the
    // first equals sign, hence "a = b".
    Settings::Load(Write("\xEF\xBB\xBF# mine\n\n window-width = 600 \ngame-server=a = b\nliteral-key = 0aFF"));
    EXPECT_EQ(Settings::GetInt("window-width"), 600);
    EXPECT_EQ(Settings::Get("game-server"), "a = b");
    // Two hex digits of either case make a byte: 0a is 10 and FF is 255.
    EXPECT_EQ(Settings::GetKey("literal-key"), (Bytes{10, 255}));
    EXPECT_THROW(Settings::Get("nothing"), ArgumentException);
}

TEST(Settings, SayWhereAFileIsWrong) {
    // Both mistakes stand after an empty line, which has to be counted for the message to say 2.
    // The first is an unknown name, the second a missing equals sign.
    for (const char* text : {"\nwindow-with = 3", "\nwindow-width"}) {
        try {
            Settings::Load(Write(text));
            ADD_FAILURE() << text;
        } catch (const FormatException& e) {
            EXPECT_NE(e.Message().find("settings:2: "), std::string::npos) << e.Message();
        }
    }
    for (const char* key : {"", "abc", "xy", "1", "0x"}) {
        // Set takes the text unchecked; only GetKey refuses it, for an odd length as in "abc" or
        // for a character that is no hex digit as in "0x".
        Settings::Set("literal-key", key);
        EXPECT_THROW(Settings::GetKey("literal-key"), FormatException) << key;
    }
}

TEST(Settings, LieInTheAccountsFolderWithoutHome) {
    unsetenv("XDG_CONFIG_HOME");
    unsetenv("HOME");
    EXPECT_EQ(Settings::UserFile(), std::string(getpwuid(getuid())->pw_dir) + "/.config/sorel/settings");
}

TEST(Preferences, OutliveTheRun) {
    // The length is given because the text holds a zero byte, at which it would otherwise end. A
    // backslash before an "n" and a real line break stand side by side, so escaping must keep them
    // apart.
    const std::string text("a\tb\\n\n\0c", 8);
    {
        Preferences first("values");
        first.SetInt("number", -5);
        first.SetFloat("float", 0.1f);
        first.SetString("key\twith=\n", text);
        first.SetString("empty", "");
        first.SetInt("gone", 1);
        first.Save();
        first.DeleteKey("gone");
        // Saved a second time, so that the deleted key has to leave the file as well.
        first.Save();
        first.SetInt("number", 6);  // not saved
    }
    Preferences second("values");
    EXPECT_EQ(second.GetInt("number"), -5);
    EXPECT_EQ(second.GetFloat("float"), 0.1f);
    EXPECT_EQ(second.GetString("key\twith=\n"), text);
    EXPECT_TRUE(second.HasKey("empty"));
    EXPECT_EQ(second.Keys().size(), 4u);
    EXPECT_EQ(second.GetInt("empty", 7), 7);  // of another kind
    EXPECT_EQ(second.GetString("gone", "default"), "default");
}

}  // namespace
}  // namespace sorel::host
