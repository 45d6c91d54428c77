/*
 * Renders each page that Pages() gives as a test of its own, writes it as a PNG and requires that
 * something was drawn. The file is written before the check, so an empty page leaves its picture
 * too.
 */
#include "gallery/Gallery.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "Pixels.h"
#include "gallery/Viewer.h"
#include "host/Files.h"
#include "host/draw/Texture2D.h"
#include "host/threads/Clock.h"

namespace sorel::gallery {

// gtest finds this function through the namespace of Page, so it has to stay outside the unnamed
// one.
void PrintTo(const Page& page, std::ostream* stream) { *stream << page.name; }

namespace {

class GalleryTest : public testing::TestWithParam<Page> {};

// Leaves the pictures in the folder "gallery" of the build, for people to look at.
TEST_P(GalleryTest, Draws) {
    host::Clock::UseVirtual();
    const Ref<host::Texture2D> picture = Render(GetParam());
    host::Files::Write(std::filesystem::absolute("gallery/" + GetParam().name + ".png"), picture->EncodePng());
    EXPECT_GT(Picture(picture).Bounds().width, 0) << "The page is empty.";
}

INSTANTIATE_TEST_SUITE_P(Pages, GalleryTest, testing::ValuesIn(Pages()), [](const auto& info) {
    std::string name = info.param.name;
    // gtest takes only letters, digits and underscores in these names: "a-b" becomes "a_b".
    std::replace(name.begin(), name.end(), '-', '_');
    return name;
});

}  // namespace
}  // namespace sorel::gallery
