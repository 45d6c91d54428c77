/*
 * Checks which picture size and zoom a window of a given size gets, first for single sizes while
 * compiling, so that In has to stay constexpr, and then for a grid of sizes at run time.
 */
#include "host/draw/PictureSize.h"

#include <gtest/gtest.h>

namespace sorel::host {
namespace {

// Nine tenths of the usual desktops, and what they show when they are maximised.
static_assert(PictureSize::In(1229, 691) == PictureSize{1229, 691, 2});
static_assert(PictureSize::In(1366, 768) == PictureSize{1366, 768, 2});
static_assert(PictureSize::In(1728, 972) == PictureSize{1728, 972, 3});
static_assert(PictureSize::In(1920, 1080) == PictureSize{1920, 1080, 3});
static_assert(PictureSize::In(2560, 1440) == PictureSize{2560, 1440, 4});
static_assert(PictureSize::In(3840, 2160) == PictureSize{3840, 2160, 6});
static_assert(PictureSize::In(640, 480) == PictureSize{640, 480, 2});
// A square counts as wide, and the picture must be wider than high, so it gets one column more
// than the window has.
static_assert(PictureSize::In(1000, 1000) == PictureSize{1001, 1000, 3});
// One row more makes it upright, and the width shrinks to 240 × 3 = 720.
static_assert(PictureSize::In(1000, 1001) == PictureSize{720, 1001, 3});
static_assert(PictureSize::In(480, 854) == PictureSize{480, 854, 2});
static_assert(PictureSize::In(1080, 1920) == PictureSize{960, 1920, 4});

TEST(PictureSize, LeavesTheGameItsRoomInEveryWindow) {
    for (int width = 240; width <= 4000; width += 7) {
        for (int height = 240; height <= 2500; height += 3) {
            const PictureSize size = PictureSize::In(width, height);
            const bool isWide = width >= height;
            ASSERT_EQ(size.width > size.height, isWide) << width << " × " << height;
            ASSERT_EQ(size.height, height);
            ASSERT_LE(size.width, width == height ? width + 1 : width);
            // Unzoomed pictures are exempt: a window of 240 × 240 has no room for 320 across at
            // any zoom.
            if (size.zoom == 1) continue;
            // The room is counted in whole zoomed pixels, at least 320 × 240 or, upright, 240 ×
            // 320. So 640 × 480 at zoom 2 just passes.
            ASSERT_GE(size.width / size.zoom, isWide ? 320 : 240) << width << " × " << height;
            ASSERT_GE(size.height / size.zoom, isWide ? 240 : 320) << width << " × " << height;
        }
    }
}

}  // namespace
}  // namespace sorel::host
