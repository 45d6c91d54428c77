#include <gtest/gtest.h>

#include <cstdlib>

#include "host/Thread.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    const int result = RUN_ALL_TESTS();
    // What a test left running ends here, as it does when the program ends.
    sorel::host::Thread::AbortAll();
    if (!sorel::host::Thread::WaitForAll(5000)) std::_Exit(1);
    return result;
}
