#include "host/Launcher.h"

#include <fmt/format.h>

#include <csignal>
#include <cstdlib>
#include <string_view>

#include "host/Application.h"
#include "host/Device.h"
#include "host/Files.h"
#include "host/Loop.h"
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
        fmt::print(stderr, "There is no option \"{}\". See sorel --help.\n", option);
        return EXIT_USAGE;
    }
    return EXIT_SUCCESS;
}

// Who starts the game from a desktop menu has no terminal, so the reason goes into a box too.
int Refuse(const std::string& reason) {
    fmt::print(stderr, "{}\n", reason);
    Dialogs::Show(Dialogs::ERROR, std::string(device::PRODUCT_NAME), reason);
    return EXIT_FAILURE;
}

int Run(const std::function<Own<Application>()>& create) {
    Settings::Check();
    if (!Files::ReadPackaged("Data/filelist")) {
        return Refuse(fmt::format("The game's files are missing in {}. ./play makes them.", Files::PackageFolder()));
    }
    if (!Files::LockRoot()) return Refuse("Sorel is already running. Two at once would overwrite each other's saves.");
    std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });  // a terminal that is closed lets the game save too
    Input::SetDesktop(Settings::GetInt("desktop-host") != 0);
    return Loop::GetInstance().Run(Ref<Application>(std::shared_ptr<Application>(create().Release())));
}

}  // namespace

int Launch(int argc, char** argv, int version, const std::function<Own<Application>()>& create) {
    try {
        if (argc > 2) return fmt::print(stderr, "One option at most. See sorel --help.\n"), EXIT_USAGE;
        if (argc == 2) return Answer(argv[1], version);
        return Run(create);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return EXIT_FAILURE;
    }
}

}  // namespace sorel::host
