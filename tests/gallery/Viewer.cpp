/*
 * Runs the gallery's pages, either one at a time in a window or without a window to save their
 * pictures. Only one page can run in a process, and both ways are built around that: saving forks
 * a child for each page, and turning a page starts the program afresh with the next number. Create
 * prepares the global settings before a page is made, and Render drives the loop for a fixed
 * number of frames. Each run gets a temporary folder that has to outlive its page.
 */
#include "gallery/Viewer.h"

#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <span>
#include <string_view>

#include "codec/Encrypter.h"
#include "gallery/Gallery.h"
#include "host/Application.h"
#include "host/Files.h"
#include "host/Loop.h"
#include "host/Settings.h"
#include "host/draw/PictureSize.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"
#include "host/threads/Clock.h"
#include "storage/AssetReader.h"

namespace sorel::gallery {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view FIRST_PAGE = "inn";  // the example that shows everything together

// What pages save is kept away from the player's own things and goes with the page.
class TemporaryRoot {
public:
    TemporaryRoot() {
        // mkdtemp replaces the six X in this string itself, so folder_ holds the real name
        // afterwards.
        folder_ = fs::temp_directory_path() / "sorelXXXXXX";
        if (mkdtemp(folder_.data()) == nullptr)
            throw IOException("The folder for temporary files can't be written to.");
        host::Files::SetRoot(folder_);
    }
    ~TemporaryRoot() {
        std::error_code ignored;
        // The overload with an error code is used because a destructor must not throw; a folder
        // that can't be removed is left behind.
        fs::remove_all(folder_, ignored);
    }

private:
    std::string folder_;
};

// The pages are made for an upright phone, and a window only scales them. Some choose another size.
Own<host::Application> Create(const Page& page) {
    // Comes before page.create(), so that a page which wants another size can overwrite it there.
    host::Screen::startWidth = host::PictureSize().width;
    host::Screen::startHeight = host::PictureSize().height;
    varnu::util::Encrypter::SetEncryptionKey(host::Settings::GetKey("record-key"));
    AssetReader::SetSecurity({}, true);
    return page.create();
}

int Save(const Page& page, const fs::path& folder) {
    try {
        const TemporaryRoot root;
        // The headless screen and the virtual clock have to be chosen before Render creates the
        // page and starts the loop.
        host::Screen::headless = true;
        setenv("LC_ALL", "ja_JP.UTF-8", 1);  // the pictures don't depend on who saves them
        host::Clock::UseVirtual();
        // The path is made absolute from the working folder, so it doesn't depend on the root that
        // was just set.
        host::Files::Write(fs::absolute(folder / (page.name + ".png")), Render(page)->EncodePng());
        return EXIT_SUCCESS;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}: {}\n", page.name, Describe(error));
        return EXIT_FAILURE;
    }
}

int SaveAll(const fs::path& folder, std::span<char*> names) {
    int result = EXIT_SUCCESS;
    for (const Page& page : Pages()) {
        if (!names.empty() && std::find(names.begin(), names.end(), page.name) == names.end()) continue;
        const pid_t child = fork();
        // _exit skips the exit handlers and stream buffers the child has copied from its parent.
        // Save has returned by then, so its temporary folder is already removed; _exit itself
        // would run no destructors.
        if (child == 0) _exit(Save(page, folder));
        int status = 0;
        // Waiting here means that pages are saved one after another. An exit code other than 0 and
        // a death by signal both give a status other than 0; the remaining pages are still saved.
        waitpid(child, &status, 0);
        if (status != 0) result = EXIT_FAILURE;
    }
    return result;
}

// Lets a page run and watches for the keys that turn it.
class Turner : public host::Application {
public:
    explicit Turner(Own<host::Application> page) : page_(std::move(page)) {}

    int Step() const { return step_; }

    void HostCreate() override { page_->HostCreate(); }
    void HostStart() override { page_->HostStart(); }
    void HostFocus(bool focused) override { page_->HostFocus(focused); }
    void HostPause(bool paused) override { page_->HostPause(paused); }
    void HostUpdate() override {
        const host::InputSnapshot& input = host::Input::GetInstance().Frame();
        // Page Down wins if both keys go down in one frame. The step is kept for Show to read
        // after the loop has ended.
        step_ = input.WentDown(host::HostKey::PAGE_DOWN) ? 1 : input.WentDown(host::HostKey::PAGE_UP) ? -1 : 0;
        if (step_ != 0) host::Loop::GetInstance().Quit();
        page_->HostUpdate();
    }
    void HostLateUpdate() override { page_->HostLateUpdate(); }
    void HostBeforeRender() override { page_->HostBeforeRender(); }
    void HostGui(host::GuiEvent event) override { page_->HostGui(event); }
    void HostSpareTime() override { page_->HostSpareTime(); }
    void HostQuit() override { page_->HostQuit(); }

private:
    Own<host::Application> page_;
    int step_ = 0;
};

// Gives the number of the page to turn to, or -1.
int Show(int number) {
    // Declared before the turner and so destroyed after it: the page can still use its files while
    // it is taken down.
    const TemporaryRoot root;
    const int count = static_cast<int>(Pages().size());
    const Page& page = Pages()[static_cast<size_t>(number)];
    host::Screen::title = fmt::format("{} ({} of {}) · Page Down turns the page", page.name, number + 1, count);
    Turner turner(Create(page));
    host::Loop::GetInstance().Run(turner);
    // The count is added because % keeps the sign: from page 0 of 5, a step of -1 gives (0 - 1 +
    // 5) % 5 = 4. The last page leads to 0 in the same way.
    return turner.Step() == 0 ? -1 : (number + turner.Step() + count) % count;
}

}  // namespace

Ref<host::Texture2D> Render(const Page& page) {
    const Own<host::Application> application = Create(page);
    host::Loop& loop = host::Loop::GetInstance();
    loop.Start(*application);
    loop.Step(page.frames);
    // Captured while the page is still running; the failures are counted only after Finish, so
    // those from quitting are included.
    Ref<host::Texture2D> picture = host::Screen::GetInstance().Capture();
    loop.Finish();
    if (loop.Failures() > 0) throw Exception(fmt::format("The page {} failed.", page.name));
    return picture;
}

int View(int argc, char** argv) {
    const std::span<char*> arguments(argv + 1, static_cast<size_t>(argc) - 1);
    if (arguments.size() >= 2 && std::string_view(arguments[0]) == "--save") {
        return SaveAll(arguments[1], arguments.subspan(2));
    }
    const auto first = std::ranges::find(Pages(), FIRST_PAGE, &Page::name);
    // A missing first page gives the end position, which equals the count, and the check below
    // turns it into 0. Text that isn't a number gives 0 as well.
    int number = arguments.empty() ? static_cast<int>(first - Pages().begin()) : std::atoi(arguments[0]);
    if (number < 0 || number >= static_cast<int>(Pages().size())) number = 0;
    try {
        number = Show(number);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return EXIT_FAILURE;
    }
    if (number < 0) return EXIT_SUCCESS;
    // Replaces this process by a new run of the same program with the page's number as its
    // argument. It returns only if that fails, hence the failure code after it.
    execl("/proc/self/exe", argv[0], std::to_string(number).c_str(), nullptr);
    return EXIT_FAILURE;
}

}  // namespace sorel::gallery
