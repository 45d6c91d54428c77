/*
 * Checks how the global settings get their values, how addresses and file names follow the package
 * type, and what the log passes on. Config and Log keep static state, so a test sees what an
 * earlier one in the same process has left unless it assigns the value itself.
 */
#include "base/runtime/Config.h"

#include <gtest/gtest.h>

#include "base/runtime/Log.h"
#include "codec/EOFException.h"

namespace sorel {
namespace {

// Stands in for a game's own assignments; Create gets it as a callback.
void AssignAsGame() {
    Config::HOST_EDITOR = false;
    Config::PRINT = false;
    Config::DEBUG = false;
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    Config::PID = 77;
    Config::APPLI_NAME = "island";
}

TEST(Config, TheGameAssignsItsValues) {
    Config::HOST_EDITOR = false;
    // With false as second argument PRINT and DEBUG end up on although the callback clears them.
    // With the default the callback's values stand.
    Config::Create(AssignAsGame, false);
    EXPECT_TRUE(Config::PRINT && Config::DEBUG && Config::LANG_HK_ENABLE);
    EXPECT_EQ(Config::PID, 77);

    Config::LANG_HK_ENABLE = false;
    Config::Create(AssignAsGame);
    EXPECT_FALSE(Config::PRINT || Config::DEBUG || Config::LANG_HK_ENABLE);
    // The callback asks for STEAM, but Create has the last word on the package type.
    EXPECT_EQ(Config::APPLI_TYPE, Config::APPLITYPE_ANDROID);
}

TEST(Config, AddressesFollowThePackage) {
    Config::Create(AssignAsGame);
    // Without an address the paths are built from PID and APPLI_NAME, here rq77 and island.
    Config::Init({});
    EXPECT_TRUE(Config::URL_PACKAGE.ends_with("/rq77/island.jar")) << Config::URL_PACKAGE;
    EXPECT_TRUE(Config::URL_DATA.ends_with("/rq77/903/"));
    EXPECT_NE(Config::URL_SITE.find("/android/"), std::string::npos) << Config::URL_SITE;

    Config::APPLI_TYPE = Config::APPLITYPE_SOFTBANK;
    // For this type the given address is the base: the site keeps its host, the ranking its
    // folder. An empty text has no such parts and throws.
    Config::Init("http://site.example/a/b/game.jar");
    EXPECT_EQ(Config::URL_SITE, "http://site.example/?&from=rq77");
    EXPECT_EQ(Config::URL_RANKING, "http://site.example/a/b/../../cgi/ranking.php?&pid=77");
    EXPECT_THROW(Config::Init(""), ArgumentOutOfRangeException);
}

TEST(Config, PhonePackagesNameFilesTheirWay) {
    // Both extensions are converted, not just the last one.
    EXPECT_EQ(Config::ConvertExtension("x.mld.gif"), "x.ogg.png");
    Config::APPLI_TYPE = Config::APPLITYPE_DOCOMO;
    EXPECT_EQ(Config::ConvertExtension("a.gif"), "a.gif");
}

TEST(Log, FailuresHaveShortNames) {
    struct LastLine : LogListener {
        void OnRecvLog(const std::string& text) override { line = text; }
        std::string line;
    } listener;
    Config::PRINT = false;
    Log::SetListener(&listener);
    // The name is the exception's class without "Exception"; its own message is left out.
    EXPECT_EQ(Log::Error("record 1", EOFException("request[4] read[1]")), "EOF:record 1");
    EXPECT_EQ(listener.line, "EOF:record 1");
    // With PRINT off an info line does not reach the listener, though an error does.
    Log::Info("quiet");
    EXPECT_EQ(listener.line, "EOF:record 1");
    // The listener is a local object, so it has to be unhooked before it goes out of scope.
    Log::SetListener(nullptr);
    EXPECT_EQ(Log::GetThrowableName(std::runtime_error("x: y")), "runtime_error");

    Log::StartLogDrawCall();
    Log::AddLogDrawCall("sky", 3);
    Log::AddLogDrawCall("sky", 4);
    // Counts under the same name add up: 3 + 4 = 7.
    EXPECT_EQ(Log::EndLogDrawCall().at("sky"), 7);
}

TEST(Log, OneLogOutlivesTheRun) {
    Config::PRINT = false;
    Log::Write("a");
    // A line break is added only where it is lacking. The exact match needs an empty log at the
    // start, which the Delete below leaves for the next run.
    Log::Write("b\n");
    EXPECT_EQ(Log::Read(), "a\nb\n");
    Log::Delete();
    EXPECT_EQ(Log::Read(), "");
}

}  // namespace
}  // namespace sorel
