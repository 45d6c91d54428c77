/*
 * Opens real windows on a hidden X server and checks their pixels, size, focus and end. Each
 * HiddenDisplay starts a server and points DISPLAY at it, which has to happen before the screen is
 * made. Screens and loops exist once in a process, so work that needs a fresh one runs in a start
 * of its own, by fork or through UseWindow and the helpers of ProgramStart. What one start saves
 * is found by the next, so the order of the starts within a test matters.
 */
#include <SDL.h>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <filesystem>

#include "ProgramStart.h"
#include "gallery/Gallery.h"
#include "gallery/Viewer.h"
#include "host/Application.h"
#include "host/Files.h"
#include "host/Loop.h"
#include "host/Preferences.h"
#include "host/Settings.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"
#include "host/threads/Clock.h"

namespace sorel::gallery {
namespace {

// A display of its own that nobody sees, by the server that the package xvfb brings.
class HiddenDisplay {
public:
    // The server picks a free display number itself and writes it to its standard output, here the
    // pipe, once it is ready. Reading the number is therefore also the wait for the server.
    HiddenDisplay() {
        int ends[2];
        if (pipe(ends) != 0) throw IOException("No pipe for the display's number.");
        server_ = fork();
        if (server_ == 0) {
            prctl(PR_SET_PDEATHSIG, SIGTERM);  // a test that ends early would leave it, and wait for it
            dup2(ends[1], STDOUT_FILENO);
            execlp("Xvfb", "Xvfb", "-displayfd", "1", "-screen", "0", "1000x1000x24", "-nolisten", "tcp", nullptr);
            // Reached only if the server couldn't be started. A plain exit would run the test
            // program's own cleanup a second time, in the child.
            _exit(EXIT_FAILURE);
        }
        // While this end stayed open here, the read below would wait forever if the server died
        // without writing a number.
        close(ends[1]);
        std::string number;
        for (char digit; read(ends[0], &digit, 1) == 1 && digit != '\n';) number += digit;
        close(ends[0]);
        setenv("DISPLAY", (":" + number).c_str(), 1);
    }
    ~HiddenDisplay() {
        kill(server_, SIGTERM);
        // Waits until the server has really gone, so that callers can count on a dead display, and
        // leaves no zombie.
        waitpid(server_, nullptr, 0);
    }

private:
    pid_t server_;
};

TEST(WindowTest, ShowsTheSamePixelsAsWithoutAWindow) {
    const Page& page = *std::ranges::find(Pages(), "blend", &Page::name);
    const std::string file = host::Files::Root() + "/headless.png";
    // The child draws without a window, so this process can still make its first screen with one.
    // They meet only in the file.
    const pid_t headless = fork();
    if (headless == 0) {
        host::Clock::UseVirtual();
        host::Files::Write(file, Render(page)->EncodePng());
        _exit(EXIT_SUCCESS);
    }
    waitpid(headless, nullptr, 0);

    static const HiddenDisplay display;  // outlives the screen, which closes at the end
    host::Screen::headless = false;
    EXPECT_TRUE(Render(page)->EncodePng() == host::Files::Read(file));
}

// Opens the window, lets the player do something with it, and tells its size.
std::string UseWindow(const std::function<void(SDL_Window*)>& use) {
    return AskOneStart([&] {
        host::Screen::headless = false;
        host::Application application;
        host::Loop& loop = host::Loop::GetInstance();
        loop.Start(application);
        // SDL numbers its windows from 1, so this is the one the loop has opened.
        SDL_Window* const window = SDL_GetWindowFromID(1);
        loop.Step(2);
        use(window);
        // A new size comes back from the display as an event, so the loop needs some frames to
        // take it in before it is compared and kept.
        loop.Step(20);
        int width = 0, height = 0;
        SDL_GetWindowSize(window, &width, &height);
        const host::Screen& screen = host::Screen::GetInstance();
        EXPECT_EQ(screen.Height(), height);
        loop.Finish();
        return fmt::format("{}x{}", width, height);
    });
}

TEST(WindowTest, OpensAsItWasLeftOrAsItIsSet) {
    const HiddenDisplay display;
    const auto leave = [](SDL_Window*) {};
    // Nine tenths of the hidden screen's 1000 × 1000.
    EXPECT_EQ(UseWindow(leave), "900x900");
    EXPECT_EQ(UseWindow([](SDL_Window* window) { SDL_SetWindowSize(window, 800, 600); }), "800x600");
    EXPECT_EQ(UseWindow(leave), "800x600");
    host::Settings::Set("window-width", "640");
    // The setting wins over the width that was kept, while the height still comes from the last
    // start.
    EXPECT_EQ(UseWindow(leave), "640x600");
    host::Settings::Set("window-width", "");
    host::Preferences kept("preferences");
    kept.SetInt("window-width", 3000);  // on a larger desktop
    kept.Save();
    // Only the kept width is too large for a screen of 1000, yet width and height both go back to
    // the usual size.
    EXPECT_EQ(UseWindow(leave), "900x900");
}

TEST(WindowTest, TheScreenStaysOnWhileTheWindowHasTheFocus) {
    const HiddenDisplay display;
    UseWindow([](SDL_Window*) {
        EXPECT_FALSE(SDL_IsScreenSaverEnabled());
        // The hidden display has no other window to take the focus, so its loss is put into SDL's
        // queue by hand; the next step handles it.
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}};
        SDL_PushEvent(&event);
        host::Loop::GetInstance().Step(1);
        EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    });
}

// For either, its library would end the program on the spot.
TEST(WindowTest, AGameOutlivesAFailedRequestAndIsToldToEndWhenItsDisplayGoes) {
    struct Game : host::Application {
        // Told means asked with mayAsk false, when the game can't refuse any more. The value
        // assigned is also the answer.
        bool HostClose(bool mayAsk) override { return isTold = !mayAsk; }
        bool isTold = false;
    };
    RunOneStart([] {
        alarm(60);  // else its end would hang
        std::optional<HiddenDisplay> display(std::in_place);
        host::Screen::headless = false;
        Game game;
        host::Loop& loop = host::Loop::GetInstance();
        loop.Start(game);
        SDL_DestroyWindow(SDL_CreateWindowFrom(reinterpret_cast<void*>(0x7777777)));  // there is no such window
        // X reports a failed request only later, while other calls are made, so the loop has to
        // run on before the error can show.
        loop.Step(2);
        EXPECT_FALSE(loop.IsQuitting());
        display.reset();
        loop.Step(2);
        EXPECT_TRUE(game.isTold && loop.IsQuitting());
    });
}

TEST(WindowTest, SaysThatThereIsNoDisplay) {
    unsetenv("DISPLAY");
    // Wayland's socket is looked for in this folder, so without it neither kind of display can be
    // found.
    unsetenv("XDG_RUNTIME_DIR");
    host::Screen::headless = false;
    EXPECT_THROW(host::Screen::GetInstance(), IOException);
}

}  // namespace
}  // namespace sorel::gallery
