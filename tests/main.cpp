#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "host/Files.h"
#include "host/Screen.h"
#include "host/Thread.h"

// The drivers of graphics and sound aren't built for the thread sanitizer, which doesn't see how their threads wait for
// each other.
extern "C" const char* __tsan_default_suppressions();
extern "C" const char* __tsan_default_suppressions() {
    return "race:swrast_dri.so\nrace:libEGL\nrace:libopenal\nrace:libpulse\n";
}

int main(int argc, char** argv) {
    using namespace sorel::host;
    testing::InitGoogleTest(&argc, argv);
    Screen::headless = true;
    // Many tests run side by side; a software driver with a thread per core would only make them wait for each other.
    setenv("LP_NUM_THREADS", "1", 0);
    setenv("LC_ALL", "C.UTF-8", 1);  // the device speaks Japanese, whoever runs the tests
    std::string root = testing::TempDir() + "sorelXXXXXX";
    if (mkdtemp(root.data()) == nullptr) return EXIT_FAILURE;
    Files::SetRoot(root);

    const int result = RUN_ALL_TESTS();

    // What a test left running ends here, as it does when the program ends.
    Thread::AbortAll();
    const bool ended = Thread::WaitForAll(5000);
    std::filesystem::remove_all(root);
    if (!ended) std::_Exit(EXIT_FAILURE);
    return result;
}
