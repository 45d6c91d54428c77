/*
 * Tests the program from its start to its closing: exit codes and messages, damaged settings,
 * fatal failures, and whether closing saves or asks. Tests of Launch run it inside AskOneStart and
 * compare the string that comes back. The tests of closing leave Launch out: they start a
 * SavingGame, feed it keys or SDL events and step it by a few frames, while its counter shows how
 * often saving was tried.
 */
#include "host/Launcher.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <unistd.h>

#include <vector>

#include "ProgramStart.h"
#include "Swallowed.h"
#include "app/TestApplication.h"
#include "host/FailureReport.h"
#include "host/Files.h"
#include "host/Settings.h"
#include "host/dialogs/Dialogs.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"
#include "host/threads/Clock.h"

namespace sorel::host {
namespace {

// Starts the program in a child; gives its exit code, a blank, and what it printed.
std::string Launched(std::vector<const char*> options, const std::function<Own<Application>()>& create = {},
                     const std::function<void()>& before = {}) {
    return AskOneStart([&] {
        Clock::UseVirtual();
        // This runs in the child too, so the settings or folders it changes in memory don't reach
        // the other launches.
        if (before) before();
        // Launch takes its arguments as main does, with the program's name first: {"--help"}
        // becomes {"sorel", "--help"}.
        options.insert(options.begin(), "sorel");
        testing::internal::CaptureStderr();
        testing::internal::CaptureStdout();
        const int code = Launch(static_cast<int>(options.size()), const_cast<char**>(options.data()), 205, create);
        // Standard output comes before the errors, in whatever order they were printed.
        return std::to_string(code) + " " + testing::internal::GetCapturedStdout() +
               testing::internal::GetCapturedStderr();
    });
}

// Compares only as many characters as start has, so a failure shows the beginning of the text. As
// a macro it reports the caller's line, and it evaluates start twice.
#define EXPECT_BEGINS(text, start) EXPECT_EQ((text).substr(0, std::string(start).size()), start)

TEST(Launcher, TellsWhatKeepsItFromStarting) {
    EXPECT_BEGINS(Launched({"--version"}), "0 Sorel 2.05");
    EXPECT_BEGINS(Launched({"--help"}), "0 Sorel: ");
    EXPECT_BEGINS(Launched({"--fast"}), "2 There is no option \"--fast\"");
    EXPECT_BEGINS(Launched({}, {}, [] { Settings::Set("window-width", "0"); }), "1 The setting window-width = 0");
    EXPECT_BEGINS(Launched({}, {}, [] { Files::SetPackageFolder("/nowhere"); }),
                  "1 The game's files are missing in /nowhere");
    // The test process holds the lock itself and so plays the running game. This comes last
    // because the test doesn't give the lock back.
    ASSERT_TRUE(Files::LockRoot());
    EXPECT_BEGINS(Launched({}), "1 Sorel is already running");
}

// From a desktop menu nobody sees what is printed.
TEST(Launcher, ABoxTellsOfSettingsThatCantBeRead) {
    const auto told = [](const std::function<void()>& spoil) {
        return AskOneStart([&] {
            spoil();
            // A box now throws instead of waiting for a click, and the exception carries its text,
            // which is what this function returns.
            Dialogs::ExpectNone();
            try {
                char name[] = "sorel";
                char* arguments[] = {name};
                return std::to_string(Launch(1, arguments, 205, {}));
            } catch (const InvalidOperationException& unexpectedBox) {
                return std::string(unexpectedBox.what());
            }
        });
    };
    const std::string preferences = told([] {
        symlink("preferences", (Files::Root() + "/preferences").c_str());  // it leads to itself
    });
    EXPECT_NE(preferences.find("preferences: Too many levels"), std::string::npos) << preferences;
    const std::string settings = told([] {
        // The missing "d" is intended: an unknown name has to be told with its file and line.
        const std::string text = "window-with = 3";
        Files::Write(Settings::UserFile(), Bytes(text.begin(), text.end()));
    });
    EXPECT_NE(settings.find("settings:1: \"window-with\" is no setting."), std::string::npos) << settings;
}

TEST(Launcher, StartsWithClosedStreamsAndOutlivesItsReader) {
    const std::string answer = AskOneStart([] {
        for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO}) close(stream);
        char name[] = "sorel", option[] = "--version", mistyped[] = "--fast";
        char* arguments[] = {name, option};
        const int code = Launch(2, arguments, 205, {});
        // dup gives the lowest free number. If Launch has filled 0 to 2 again, that is 3 or more;
        // otherwise it lands in a gap or fails with -1, and the answer says "closed".
        const int next = dup(STDERR_FILENO);

        int ends[2];
        EXPECT_EQ(pipe(ends), 0);
        // With no reader left, a write to the pipe raises SIGPIPE, which by default ends the
        // process. Getting as far as the exit code 2 shows that the launch survives it.
        close(ends[0]);
        dup2(ends[1], STDERR_FILENO);
        Dialogs::ExpectNone();
        arguments[1] = mistyped;
        const int usage = Launch(2, arguments, 205, {});
        return std::to_string(code) + (next > STDERR_FILENO ? " open " : " closed ") + std::to_string(usage);
    });
    EXPECT_EQ(answer, "0 open 2");
}

TEST(Launcher, AFatalFailureLeavesItsTrace) {
    struct Failing : TestApplication {
        std::optional<TestSurfaces> surfaces;  // gone before the canvas is
        void OnCreate() override {
            surfaces.emplace();
            // The surfaces go while the canvas is still there, so the failure below comes when the
            // canvas has no surface manager.
            surfaces.reset();
            EXPECT_EQ(Canvas::GetInstance().GetSurfaceManager(), nullptr);
            throw FormatException("a damaged sound");
        }
    };
    EXPECT_BEGINS(Launched({}, [] { return MakeOwn<Failing>(); }), "1 FormatException: a damaged sound\n  at ");
    // The child wrote this report, and it is read here in the parent, so both have to use the same
    // root.
    const Bytes report = Files::Read("last-error.txt").value();
    EXPECT_NE(std::string(report.begin(), report.end()).find("a damaged sound\n  at "), std::string::npos);
}

struct SavingGame : TestApplication {
    bool canSave = false;
    int saves = 0;
    // The comma counts the attempt first and then answers with canSave.
    bool OnSaveBeforeClose() override { return saves++, canSave; }
};

TEST(Launcher, ASurvivedFailureIsToldOnce) {
    testing::internal::CaptureStderr();
    // The same failure comes back in three frames, but one line is expected.
    for (int frame = 0; frame < 3; frame++) FailureReport::Note(IOException("gone"), "a.ogg");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "a.ogg: IOException: gone\n");
}

TEST(Launcher, EscapeSavesBeforeItAsks) {
    Clock::UseVirtual();
    SavingGame game;
    game.create = [&] { game.forms.Push(MakeRef<TraceForm>("a")); };
    game.Start();
    game.Run(2);
    Input::GetInstance().KeyDown(HostKey::ESCAPE);
    // The answer is laid ready before the frames run. canSave is still false, so Escape leads to
    // one attempt to save and then to the question.
    Dialogs::Answer({Dialogs::YES});
    game.Run(3);
    EXPECT_EQ(game.saves, 1);
    EXPECT_TRUE(Loop::GetInstance().IsQuitting());
}

TEST(Launcher, ClosingTheWindowSavesOrAsks) {
    struct Case {
        bool byWindow, canSave;
        int answer;  // 0: no question is expected
        bool ends;
    };
    // A save that works closes without a question. If it fails, closing by the window asks, and
    // the answer decides; a bare SDL_QUIT ends the game without asking.
    for (const Case& c : {Case{true, true, 0, true},
                          {true, false, Dialogs::NO, false},
                          {true, false, Dialogs::YES, true},
                          {false, false, 0, true}}) {
        // The loop is a singleton and three of the four cases leave it quitting, so each case
        // needs a start of its own.
        RunOneStart([&] {
            Clock::UseVirtual();
            SavingGame game;
            game.canSave = c.canSave;
            game.create = [&] { game.forms.Push(MakeRef<TraceForm>("a")); };
            game.Start();
            game.Run(2);
            if (c.answer != 0) Dialogs::Answer({c.answer});
            // The scripted answer still counts after this call. A question beyond it throws, which
            // the failure count below would show.
            Dialogs::ExpectNone();
            SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_CLOSE}};
            // SDL sends both events in this order when the last window is closed, yet only one
            // save may follow. SDL_PushEvent copies the event, so the variable can be used again.
            if (c.byWindow) SDL_PushEvent(&event);
            event.type = SDL_QUIT;
            SDL_PushEvent(&event);
            game.Run(1);
            EXPECT_EQ(game.saves, 1);
            EXPECT_EQ(Loop::GetInstance().IsQuitting(), c.ends);
            EXPECT_EQ(Loop::GetInstance().Failures(), 0);
        });
    }
}

}  // namespace
}  // namespace sorel::host
