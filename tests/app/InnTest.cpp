#include <gtest/gtest.h>

#include <algorithm>

#include "Pixels.h"
#include "gallery/Gallery.h"
#include "gallery/Viewer.h"
#include "host/draw/Texture2D.h"
#include "host/threads/Clock.h"

namespace sorel::gallery {
namespace {

// A finger opens the list of guests, scrolls it, asks one in and goes back.
TEST(InnTest, AWelcomeGuestLightsAWindow) {
    host::Clock::UseVirtual();
    const Picture evening(Render(*std::ranges::find(Pages(), "inn-evening", &Page::name)));
    EXPECT_TRUE(evening.Shows(192, 495, 0xFFFFD24A));
    EXPECT_TRUE(evening.Shows(232, 495, 0xFF14697A));
}

}  // namespace
}  // namespace sorel::gallery
