// Whole processes, from their start on. On the virtual clock the boot's fixed waits take no time, but the frames that
// are shown meanwhile are drawn, and the loader doesn't run beside them.
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "game/FrameQuads.h"
#include "game/GameBench.h"
#include "game/RunningGame.h"
#include "host/draw/Painter.h"
#include "host/draw/Screen.h"

namespace sorel::game::bench {
namespace {

void StartProgram(const char* how) {
    const char* const arguments[] = {"/proc/self/exe", "--game", how, nullptr};
    pid_t child = 0;
    int status = -1;
    if (posix_spawn(&child, arguments[0], nullptr, nullptr, const_cast<char**>(arguments), environ) == 0) {
        waitpid(child, &status, 0);
    }
    if (status != 0) throw InvalidOperationException(std::string("The program failed with ") + how + ".");
}

const GameBench BOOT("Boot", 2, [] {
    StartProgram(START_TO_TITLE);  // the very first start makes the records
    return Compare({[] { StartProgram(START_TO_TITLE); }}, {[] { StartProgram(START_TO_WINDOW); }});
});

[[noreturn]] void ShowAndEnd() {
    FinishDrawing();
    std::_Exit(EXIT_SUCCESS);
}

}  // namespace

void StartOnce(bool toTitle) {
    if (toTitle) {
        const RunningGame game(RunningGame::AT_TITLE);
        ShowAndEnd();
    }
    host::Painter::GetInstance().BeginPicture({0, 0, 0, 1});
    host::Screen::GetInstance().Present(0);
    ShowAndEnd();
}

}  // namespace sorel::game::bench
