#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <filesystem>

#include "gallery/Gallery.h"
#include "gallery/Viewer.h"
#include "host/Files.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"
#include "host/threads/Clock.h"

namespace sorel::gallery {
namespace {

// A display of its own that nobody sees, by the server that the package xvfb brings.
class HiddenDisplay {
public:
    HiddenDisplay() {
        int ends[2];
        if (pipe(ends) != 0) throw IOException("No pipe for the display's number.");
        server_ = fork();
        if (server_ == 0) {
            dup2(ends[1], STDOUT_FILENO);
            execlp("Xvfb", "Xvfb", "-displayfd", "1", "-screen", "0", "1000x1000x24", "-nolisten", "tcp", nullptr);
            _exit(EXIT_FAILURE);
        }
        close(ends[1]);
        std::string number;
        for (char digit; read(ends[0], &digit, 1) == 1 && digit != '\n';) number += digit;
        close(ends[0]);
        setenv("DISPLAY", (":" + number).c_str(), 1);
    }
    ~HiddenDisplay() {
        kill(server_, SIGTERM);
        waitpid(server_, nullptr, 0);
    }

private:
    pid_t server_;
};

TEST(WindowTest, ShowsTheSamePixelsAsWithoutAWindow) {
    const Page& page = *std::ranges::find(Pages(), "blend", &Page::name);
    const std::string file = host::Files::Root() + "/headless.png";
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

TEST(WindowTest, SaysThatThereIsNoDisplay) {
    unsetenv("DISPLAY");
    unsetenv("XDG_RUNTIME_DIR");
    host::Screen::headless = false;
    EXPECT_THROW(host::Screen::GetInstance(), IOException);
}

}  // namespace
}  // namespace sorel::gallery
