/*
 * Tests what IApplication and Canvas do for the game outside its own screens: posts to a server,
 * permissions, the advertising id, launch arguments and store links. Calls to the device end in
 * JavaTable, where a test puts its answers before the code that asks for them runs. Time passes as
 * the game is stepped, so replies and polls are checked after a number of steps or once a
 * condition holds.
 */
#include <gtest/gtest.h>

#include "DeviceDialogs.h"
#include "ProgramStart.h"
#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "game/online/Advertising.h"
#include "game/online/ServedGame.h"
#include "host/threads/Clock.h"
#include "host/web/WebRequest.h"
#include "server/scripts/Accounts.h"

namespace sorel::game {
namespace {

using server::Reply;

// The answer is worked out anew at each call and the arguments are ignored, so a captured counter
// can both count the calls and change the result.
void AnswerForTheDevice(const std::string& method, std::function<host::JavaValue()> answer) {
    host::JavaTable::Set("varnu.android.plugin.Utility#" + method,
                         [=](const host::JavaArguments&) { return answer(); });
}

TEST(ApplicationServices, EachPostedFormGetsItsOwnReplyAndAnEmptyOneAfterAFailure) {
    server::TestServer server;
    ServedGame game(server);
    // Sends back the two posted values. One holds the separator of form fields and the other a
    // letter outside ASCII, so both survive only if they are escaped and read back properly.
    server.Answer("/echo", [](const server::Request& request, server::TestServer&) {
        const server::Fields fields = server::ReadFields(request.body.value());
        return Reply::Raw(fields.at("keyword1") + "|" + fields.at("keyword2"));
    });
    server.Answer("/silent", Reply::Silence());
    std::map<std::string, std::string> replies;
    const auto post = [&](const std::string& path) {
        IApplication::DoProcOnSrv("http://" + server.Host() + path, {"a&b", "é"},
                                  [&replies, path](const std::string& reply) { replies[path] = reply; });
    };
    // Nothing answers at this path. Its failure must not disturb the reply to the post that
    // follows.
    post("/missing");
    post("/echo");
    game.Step();
    EXPECT_EQ(IApplication::GetRetOfSrvProc(), "a&b|é");

    host::WebRequest::virtualPatienceMillis = 100;
    const int64_t start = host::Clock::Millis();
    post("/silent");
    game.StepUntil([&] { return replies.size() == 3; });
    // The silent post is given up after ten seconds by the host's clock, 200 milliseconds more or
    // less.
    EXPECT_NEAR(host::Clock::Millis() - start, 10'000, 200);
    EXPECT_EQ(replies, (std::map<std::string, std::string>{{"/echo", "a&b|é"}, {"/missing", ""}, {"/silent", ""}}));
    // The failure has also replaced the last reply, which was that of "/echo".
    EXPECT_EQ(IApplication::GetRetOfSrvProc(), "");
}

TEST(ApplicationServices, APermissionIsAskedForUntilTheSystemWontAskAgain) {
    int requests = 0, settingsPages = 0;
    AnswerForTheDevice("hasPermission", [] { return false; });
    AnswerForTheDevice("checkPermissionConfirmAfter", [] { return true; });
    AnswerForTheDevice("requestPermission", [&] { return requests++; });
    AnswerForTheDevice("showDetailsSettings", [&] { return settingsPages++; });
    DeviceDialogs dialogs;
    RunningGame game;
    IApplication& app = *IApplication::GetCurrentApp();
    std::string answers;
    // The comma lets the function return true after it has added its word.
    const auto hear = [&](bool granted) { return answers += granted ? "yes " : "no ", true; };
    const auto storage = IApplication::Permissions::WRITE_EXTERNAL_STORAGE;

    app.RequestPermission(storage, "For pictures.", false, hear);
    app.OnNotPermit(IApplication::GetPermissionName(storage));
    // The refusal is reported twice but heard once.
    app.OnNotPermit(IApplication::GetPermissionName(storage));
    EXPECT_EQ(answers, "no ");
    // This time the answer comes within the call, with no report from the system: requests stays
    // at 1, and the settings page is opened once.
    app.RequestPermission(storage, "For pictures.", false, hear);
    EXPECT_EQ(answers, "no no ");
    EXPECT_EQ(requests, 1);
    EXPECT_EQ(settingsPages, 1);
    ASSERT_EQ(dialogs.shown.size(), 3);
    EXPECT_EQ(dialogs.shown[2], "Confirm: For pictures.");

    // With true as the third argument, the grant is followed by a notice to restart, and the game
    // ends.
    app.RequestPermission("CAMERA", std::nullopt, true, hear);
    app.OnPermit("CAMERA");
    EXPECT_EQ(answers, "no no yes ");
    EXPECT_EQ(dialogs.shown.back(), "Confirm: Please restart the app.");
    game.StepUntil([&] { return game.HasEnded(); }, 10);
}

TEST(ApplicationServices, TheAdvertisingIdIsPolledUntilItIsFetched) {
    int polls = 0;
    // Gives 2, 2 and then 1. The id is fetched at the 1, and polls staying at 3 shows that the
    // asking stops there.
    AnswerForTheDevice("checkAdvertisingId", [&] { return ++polls < 3 ? 2 : 1; });
    AnswerForTheDevice("getAdvertisingId", [] { return "id-1"; });
    RunningGame game(RunningGame::AT_BOOT);
    game.Step(2);
    EXPECT_EQ(IApplication::GetAdvertisingId(), "");
    game.Step(5);
    EXPECT_EQ(IApplication::GetAdvertisingId(), "id-1");
    EXPECT_EQ(polls, 3);
}

TEST(ApplicationServices, LaunchArgumentsAreSplitAtBlanksOutsideQuotes) {
    // Empty quotes make one empty argument, while an empty text makes none. The wide Japanese
    // blank separates like the ordinary one, blanks at the ends add nothing, and a quote opens a
    // new argument even in the middle of a word.
    const std::pair<const char*, Array<std::string>> cases[] = {{R"(a "b c" d)", {"a", "b c", "d"}},
                                                                {R"("")", {""}},
                                                                {" x　y ", {"x", "y"}},
                                                                {R"(a"b")", {"a", "b"}},
                                                                {"", {}}};
    for (const auto& c : cases) {
        RunOneStart([&] {
            Config::HOST_EDITOR = false;
            AnswerForTheDevice("getLaunchArguments", [&] { return c.first; });
            EXPECT_EQ(IApplication::GetLaunchArguments(), c.second) << c.first;
        });
    }
}

TEST(ApplicationServices, OnAnIphoneAStoreLinkLeadsToItsOwnStore) {
    server::TestServer server;
    server.State<server::Accounts>().appListDate = 1;
    // The columns are language, package, package on the iPhone and number in the store. Rows
    // without a number lead nowhere.
    server.State<server::Accounts>().appList =
        "1,10,23,20\nen,game.tea,,\nja,game.tea,,11\nen,game.tea,phone.tea,12\nja,game.leek,,21\nja,game.leek,,22";
    ServedGame game(server);
    DeviceDialogs dialogs;
    const Ref<std::vector<std::string>> pages = WatchBrowser(game);
    const std::string link = "market://details?id=", store = "https://phone-store.sorel.example";
    Canvas::OpenBrowser(link + "game.tea");
    Config::APPLI_TYPE = Config::APPLITYPE_IPHONE;
    // "Game.Tea&more" is cut at the "&" and matched without regard to case. It finds 12 and not
    // 11, since the English row wins over the earlier Japanese one. "game.leek" is Japanese only,
    // so its first number, 21, is used with "/jp". "game.none" has no row and keeps its link.
    for (const char* package : {"Game.Tea&more", "phone.tea", "game.leek", "game.none"}) {
        EXPECT_TRUE(Canvas::OpenBrowser(link + package));
    }
    // In debug mode an unknown package gives a dialog and a false result, and no page is opened.
    Config::DEBUG = true;
    EXPECT_FALSE(Canvas::OpenBrowser(link + "game.none"));
    EXPECT_EQ(dialogs.shown.size(), 1U);
    EXPECT_EQ(*pages, (std::vector{link + "game.tea", store + "/app/id12?mt=8", store + "/app/id12?mt=8",
                                   store + "/jp/app/id21?mt=8", link + "game.none"}));
}

}  // namespace
}  // namespace sorel::game
