#include "host/Launcher.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "core/Exception.h"
#include "host/Application.h"
#include "host/Device.h"
#include "host/Files.h"
#include "host/Loop.h"
#include "host/Preferences.h"
#include "host/Settings.h"
#include "host/dialogs/Dialogs.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"

namespace sorel::host {
namespace {

constexpr int EXIT_USAGE = 2;

constexpr const char* HELP = R"(Sorel: build up a tropical island, and sail out to explore the others.

Usage: sorel [--help | --version]

Saves:     {}
Settings:  {}
           lines of "name = value", such as window-width = 1280 and window-height = 720
)";

int Answer(std::string_view option, int version) {
    if (option == "--help" || option == "-h") {
        fmt::print(HELP, Files::Root(), Settings::UserFile());
    } else if (option == "--version") {
        fmt::print("{} {}.{:02}\n", device::PRODUCT_NAME, version / 100, version % 100);
    } else {
        std::fputs(fmt::format("There is no option \"{}\". See sorel --help.\n", option).c_str(), stderr);
        return EXIT_USAGE;
    }
    return EXIT_SUCCESS;
}

// Who starts the game from a desktop menu has no terminal, so the reason goes into a box too.
int Refuse(const std::string& reason) {
    std::fprintf(stderr, "%s\n", reason.c_str());
    try {
        Dialogs::Show(Dialogs::ERROR, std::string(device::PRODUCT_NAME), reason);
    } catch (const IOException&) {  // there is no display for it
    }
    return EXIT_FAILURE;
}

// Small launchers close these, and the connection to the display would then be where errors are written to.
void OpenStandardStreams() {
    for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO}) {
        if (fcntl(stream, F_GETFD) < 0) open("/dev/null", O_RDWR);  // it gets the lowest free number
    }
}

int Run(const std::function<Own<Application>()>& create) {
    Settings::Check();
    if (!Files::ReadPackaged("Data/filelist")) {
        return Refuse(fmt::format("The game's files are missing in {}. ./play makes them.", Files::PackageFolder()));
    }
    if (!Files::LockRoot()) return Refuse("Sorel is already running. Two at once would overwrite each other's saves.");
    Preferences::GetInstance().Keys();                      // for the failure, if they can't be read
    std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });  // a terminal that is closed lets the game save too
    Input::SetDesktop(Settings::GetInt("desktop-host") != 0);
    return Loop::GetInstance().Run(Ref<Application>(std::shared_ptr<Application>(create().Release())));
}

}  // namespace

int Launch(int argc, char** argv, int version, const std::function<Own<Application>()>& create) {
    OpenStandardStreams();
    // Whoever reads our output may go away. A browser that we start would inherit it if the signal were ignored.
    std::signal(SIGPIPE, [](int) {});
    try {
        if (argc > 2) return std::fputs("One option at most. See sorel --help.\n", stderr), EXIT_USAGE;
        if (argc == 2) return Answer(argv[1], version);
        return Run(create);
    } catch (const std::exception& error) {
        Settings::UseDefaults();  // a setting may be what is wrong, and the box needs some
        return Refuse(error.what());
    }
}

}  // namespace sorel::host
