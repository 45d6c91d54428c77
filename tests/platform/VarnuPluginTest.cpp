/*
 * Calls the plugin's static functions and checks what they make of the device's answers. The
 * device is played by JavaTable, which maps a class and member name to a function; dialogs and
 * text entry take answers queued beforehand. The fixture switches the developer's run off, so that
 * calls go to that table, and the tests of the built-in answers switch it on again. Several values
 * are kept after the first question, which the tests prove by counting calls or by changing the
 * answer between two reads.
 */
#include <gtest/gtest.h>

#include "app/TestApplication.h"
#include "base/java/JThread.h"
#include "base/value/Size.h"
#include "host/Preferences.h"
#include "host/dialogs/Dialogs.h"
#include "host/dialogs/TextEntry.h"
#include "host/draw/Screen.h"
#include "host/java/JavaTable.h"
#include "host/threads/Clock.h"
#include "platform/bridge/AsyncThread.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel {
namespace {

using host::JavaArguments;
using host::JavaTable;
using host::JavaValue;

// The class comes before the # and the method after it; fields such as SDK_INT are named in the
// same way.
const std::string UTILITY = "varnu.android.plugin.Utility#";

struct Bridge : testing::Test {
    int calls = 0;

    Bridge() { Config::HOST_EDITOR = Config::PRINT = false; }

    // The device answers so, and the calls are counted.
    void Answer(const std::string& method, const JavaValue& value) {
        // The value is captured by copy, since the function runs long after Answer has returned.
        // Setting a name again replaces its earlier answer.
        JavaTable::Set(method, [=, this](const JavaArguments&) {
            calls++;
            return value;
        });
    }
};

TEST_F(Bridge, ShowsDialogs) {
    host::Dialogs::Answer({host::Dialogs::YES, host::Dialogs::CANCEL});
    EXPECT_EQ(VarnuPlugin::ShowDialog(3, "title", "text", std::nullopt), host::Dialogs::YES);
    EXPECT_EQ(VarnuPlugin::ShowDialog(4, "title", "text", "a,b,c"), host::Dialogs::CANCEL);
    host::Dialogs::ExpectNone();
    Config::GUI_DIALOG = true;
    // With GUI_DIALOG set the call gives -1 at once. Both queued answers are used up by then, so
    // it can't have taken one.
    EXPECT_EQ(VarnuPlugin::ShowDialog(0, "title", "text", std::nullopt), -1);
}

TEST_F(Bridge, AsksForATextAlsoInADevelopersRun) {
    Config::HOST_EDITOR = true;
    host::TextEntry::Answer("typed");
    // Text entry goes to the host even with HOST_EDITOR set.
    EXPECT_EQ(VarnuPlugin::ImeOnBlock("text", 0, 1), "typed");
}

TEST_F(Bridge, AWorkerGetsAnswersAndFailures) {
    host::Clock::UseVirtual();
    TestApplication app;
    app.create = [&] { app.forms.Push(MakeRef<TraceForm>("a")); };
    app.Start();
    host::Dialogs::Answer({host::Dialogs::NO});
    // The exception has to surface in the worker that made the call, where EXPECT_THROW waits for
    // it, and not in the thread that runs the frames.
    JavaTable::Set(UTILITY + "showToast", [](const JavaArguments&) -> JavaValue { throw host::JavaException("no"); });
    bool done = false;
    JThread([&] {
        EXPECT_EQ(VarnuPlugin::ShowDialog(3, "title", "text", std::nullopt), host::Dialogs::NO);
        EXPECT_THROW(VarnuPlugin::ShowToast("text", 0), host::JavaException);
        // Set last, so true proves that both calls came back to the worker.
        done = true;
    }).Start();
    app.Run(4);
    EXPECT_TRUE(done);
}

TEST_F(Bridge, WaitsForAWorkerOfTheDevice) {
    TestApplication app;
    app.Start();
    int left = 3;
    JavaTable::Set("device.Tool#start", [](const JavaArguments& arguments) {
        return arguments.at(0).As<int>() == 0 ? JavaValue() : MakeRef<host::JavaObject>("device.Worker");
    });
    // With left at 3 the answers are true, true, false. The caller asks three times, then fetches
    // the result, and left ends at 0.
    JavaTable::Set("device.Worker#isRunning", [&](const JavaArguments&) { return --left > 0; });
    Answer("device.Worker#getResult", "result");
    using varnu::native::util::AsyncThread;
    EXPECT_EQ(AsyncThread::CallStatic({"device.Tool"}, "start", {1}), "result");
    EXPECT_EQ(left, 0);
    // For 0 start returns no worker, so there is nothing to wait for and the result is missing,
    // although getResult would have an answer.
    EXPECT_EQ(AsyncThread::CallStatic({"device.Tool"}, "start", {0}), std::nullopt);
}

TEST_F(Bridge, ScalesTheGameToTheAppArea) {
    TestApplication app;
    app.create = [&] { app.forms.Push(MakeRef<TraceForm>("a")); };
    app.Start();
    app.Run(1);
    // The ratio is a percentage: 240 at 200 and 480 at 100 both come to a width of 480.
    EXPECT_EQ(VarnuPlugin::GetScaleRatio(240, 240), 200);
    EXPECT_EQ(VarnuPlugin::GetScaleRatio(480, 427), 100);

    // The device is asked once in each frame.
    Answer(UTILITY + "getScaleRatio", 150.0F);
    // The new answer is 150, but the ratio of this frame is already known and stays until the next
    // one.
    EXPECT_EQ(VarnuPlugin::GetScaleRatio(480, 427), 100);
    app.Run(1);
    EXPECT_EQ(VarnuPlugin::GetScaleRatio(480, 427), 150);
}

TEST_F(Bridge, TurnsTheAppAreaWithTheScreen) {
    Answer(UTILITY + "getAppWidth", 854);
    Answer(UTILITY + "getAppHeight", 440);
    EXPECT_EQ(VarnuPlugin::GetAppWidth(), 854);
    EXPECT_EQ(VarnuPlugin::GetAppHeight(), 440);
    // Swaps the two kept sizes without asking the device, so the count below is still 2.
    VarnuPlugin::UpdateAppSize();
    EXPECT_EQ(VarnuPlugin::GetAppWidth(), 440);
    EXPECT_EQ(VarnuPlugin::GetAppHeight(), 854);
    EXPECT_EQ(calls, 2);
    VarnuPlugin::ResetAppSize();
    EXPECT_EQ(VarnuPlugin::GetAppWidth(), 854);
    // The reset forgets both sizes, and both are fetched again although just the width is read: 2
    // and 2 make 4.
    EXPECT_EQ(calls, 4);
}

TEST_F(Bridge, OnlyOldSystemsHaveAStatusBar) {
    Answer("android.os.Build$VERSION#SDK_INT", 25);
    Answer(UTILITY + "getStatusBarHeight", 48);
    EXPECT_EQ(VarnuPlugin::GetStatusBarHeight(), 48);
    Answer(UTILITY + "getStatusBarHeight", -3);
    // A negative height is cut to 0. The new answer counts at once, so this value isn't kept
    // between calls.
    EXPECT_EQ(VarnuPlugin::GetStatusBarHeight(), 0);
}

TEST_F(Bridge, LimitsTheShapeOfADesktopWindow) {
    const struct {
        int width, height;
        bool limit;
        Size size;
    } cases[] = {{1920, 1080, true, {1920, 1080}},
                 {3840, 1080, true, {2700, 1080}},
                 {3840, 1080, false, {3840, 1080}},
                 {1000, 1000, true, {1000, 750}}};
    host::Screen& screen = host::Screen::GetInstance();
    for (const auto& c : cases) {
        IApplication::screenLimit_ = c.limit;
        screen.SetResolution(c.width, c.height);
        screen.BeginFrame();
        EXPECT_EQ(VarnuPlugin::GetSteamScreenSize(), c.size);
    }
}

TEST_F(Bridge, ReducesAReleaseToItsNumber) {
    Answer("android.os.Build$VERSION#RELEASE", "12 beta");
    EXPECT_EQ(VarnuPlugin::GetReleaseNumber(), "12");
    EXPECT_EQ(VarnuPlugin::GetRelease(), "12 beta");
    // Both functions share one kept answer: the number is cut out of the full text, not asked for
    // separately.
    EXPECT_EQ(calls, 1);
    EXPECT_GT(VarnuPlugin::GetEngineVersion(), 1000000);
}

TEST_F(Bridge, KeepsPreferencesOverARestart) {
    using Keys = std::vector<std::string>;
    EXPECT_EQ(VarnuPlugin::GetPreferenceKeys(), Keys());
    EXPECT_EQ(VarnuPlugin::GetPreference("0001"), std::nullopt);
    VarnuPlugin::PutPreference("0001", Bytes{0, 10, 255});
    VarnuPlugin::PutPreference("empty", Bytes());
    // Another root folder has keys of its own, so the 0001 written and removed under it leaves the
    // first one untouched.
    Config::ROOT_FOLDER = "app1/";
    VarnuPlugin::PutPreference("0001", Bytes{1});
    EXPECT_EQ(VarnuPlugin::GetPreferenceKeys(), Keys{"0001"});
    EXPECT_EQ(VarnuPlugin::GetPreference("0001"), Bytes{1});
    VarnuPlugin::RemovePreference("0001");
    EXPECT_EQ(VarnuPlugin::GetPreferenceKeys(), Keys());
    Config::ROOT_FOLDER = "";
    EXPECT_EQ(VarnuPlugin::GetPreferenceKeys(), (Keys{"0001", "empty"}));
    // An empty value is still a value; a missing key gives nullopt, as the first lines show.
    EXPECT_EQ(VarnuPlugin::GetPreference("empty"), Bytes());

    // What the next start reads.
    EXPECT_EQ(host::Preferences("device-preferences").GetString("0001"), std::string("\0\n\xFF", 3));

    // A device that has none answers with nothing at all.
    Answer(UTILITY + "getPreferenceKeys", nullptr);
    EXPECT_EQ(VarnuPlugin::GetPreferenceKeys(), Keys());
}

TEST_F(Bridge, AnswersWithoutAJavaSide) {
    Config::HOST_EDITOR = true;
    // In a developer's run these are fixed answers; no entry is put into the table for them.
    EXPECT_EQ(VarnuPlugin::GetSDK(), 21);
    EXPECT_EQ(VarnuPlugin::GetReleaseNumber(), "5.0");
    EXPECT_FALSE(VarnuPlugin::SetClockTime(1, 0));
    EXPECT_EQ(VarnuPlugin::GetParam("ENGINE_VERSION"), "");
    EXPECT_EQ(VarnuPlugin::GetScaleRatio(240, 240), 200);
    host::Dialogs::Answer({host::Dialogs::YES});
    EXPECT_EQ(VarnuPlugin::ShowDialog(3, "title", "text", std::nullopt), host::Dialogs::YES);
}

}  // namespace
}  // namespace sorel
