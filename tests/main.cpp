#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "Runner.h"
#include "Swallowed.h"
#include "host/Files.h"
#include "host/draw/Screen.h"
#include "host/threads/Thread.h"

// The drivers and the test server's library aren't built for the thread sanitizer, which doesn't see how their threads
// wait for each other.
extern "C" const char* __tsan_default_suppressions();
extern "C" const char* __tsan_default_suppressions() {
    return "race:swrast_dri.so\nrace:libEGL\nrace:libopenal\nrace:libpulse\nrace:libcpp-httplib\n";
}

namespace {

// One application fits into a process, so a run of several tests is handed to children as soon as the filter is known.
class Listener : public testing::EmptyTestEventListener {
public:
    explicit Listener(std::vector<std::string> folders) : folders_(std::move(folders)) {}

    void OnTestProgramStart(const testing::UnitTest& all) override {
        if (all.test_to_run_count() <= 1) return;
        std::vector<std::string> names;
        for (int s = 0; s < all.total_test_suite_count(); s++) {
            const testing::TestSuite& suite = *all.GetTestSuite(s);
            for (int t = 0; t < suite.total_test_count(); t++) {
                const testing::TestInfo& test = *suite.GetTestInfo(t);
                if (test.should_run() && IsWanted(test.file()))
                    names.push_back(suite.name() + ("." + std::string(test.name())));
            }
        }
        std::filesystem::remove_all(sorel::host::Files::Root());
        std::exit(sorel::RunEachInAChild(names));
    }
    void OnTestStart(const testing::TestInfo&) override { sorel::WatchForSwallowed(); }
    void OnTestEnd(const testing::TestInfo&) override { sorel::ReportSwallowed(); }

private:
    bool IsWanted(const std::string& file) const {
        const auto holds = [&](const std::string& folder) { return file.find("tests/" + folder) != std::string::npos; };
        return folders_.empty() || std::ranges::any_of(folders_, holds);
    }

    std::vector<std::string> folders_;
};

// Each --folder=NAME chooses the tests below tests/NAME.
std::vector<std::string> ChosenFolders(int argc, char** argv) {
    constexpr std::string_view OPTION = "--folder=";
    std::vector<std::string> folders;
    for (int i = 1; i < argc; i++) {
        if (std::string_view(argv[i]).starts_with(OPTION)) folders.emplace_back(argv[i] + OPTION.size());
    }
    return folders;
}

}  // namespace

int main(int argc, char** argv) {
    using namespace sorel::host;
    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new Listener(ChosenFolders(argc, argv)));
    std::filesystem::current_path(std::filesystem::read_symlink("/proc/self/exe").parent_path());  // pictures go there
    Screen::headless = true;
    // No threads for the software driver: many tests run side by side, and on a busy machine its drawing thread
    // unlocks a fence that the driver has just freed, which damages the heap.
    setenv("LP_NUM_THREADS", "0", 0);
    setenv("LC_ALL", "ja_JP.UTF-8", 1);  // the device speaks Japanese, whoever runs the tests
    setenv("TZ", "Asia/Tokyo", 1);
    std::string root = testing::TempDir() + "sorelXXXXXX";
    if (mkdtemp(root.data()) == nullptr) return EXIT_FAILURE;
    Files::SetRoot(root);
    setenv("XDG_CONFIG_HOME", root.c_str(), 1);  // not the settings of whoever runs the tests

    const int result = RUN_ALL_TESTS();

    // What a test left running ends here, as it does when the program ends.
    Thread::AbortAll();
    const bool ended = Thread::WaitForAll(5000);
    std::filesystem::remove_all(root);
    if (!ended) std::_Exit(EXIT_FAILURE);
    return result;
}
