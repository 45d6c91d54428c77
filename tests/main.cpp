#include <gtest/gtest.h>

#include "host/Screen.h"

int main(int argc, char** argv) {
    sorel::host::Screen::headless = true;
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
