/*
 * Tests that pictures survive encoding and decoding, that damaged data is refused and what happens
 * beyond the edges. Rows count from the bottom: the upper pixel of the GIF is read at y = 1 and
 * the lower one at y = 0.
 */
#include "host/Texture2D.h"

#include <gtest/gtest.h>

#include <array>

#include "Pixels.h"

namespace sorel::host {
namespace {

using Pixel = Texture2D::Pixel;

TEST(Texture2DTest, PngKeepsEveryPixelAndItsPlace) {
    Texture2D texture(3, 2);
    // Red and alpha differ in each pixel, so a swapped row or column shows. Pixel 0 is fully
    // transparent, and its green and blue must be kept all the same.
    for (int i = 0; i < 6; i++)
        texture.Pixels()[i] = {static_cast<uint8_t>(i * 40), 7, 200, static_cast<uint8_t>(i * 50)};
    const Ref<Texture2D> back = Texture2D::Decode(texture.EncodePng());
    EXPECT_TRUE(std::ranges::equal(back->Pixels(), texture.Pixels()));

    Texture2D solid(1, 1, Texture::Format::RGB24);
    // RGB24 stores no alpha, so the pixel comes back opaque.
    EXPECT_EQ(Texture2D::Decode(solid.EncodePng())->GetPixel(0, 0), (Color{0, 0, 0, 1}));
}

TEST(Texture2DTest, GifStandsUprightWithItsTransparentColour) {
    // 1 × 2: red above a transparent pixel.
    const uint8_t GIF[] = {'G', 'I', 'F', '8', '9',  'a',  1, 0, 2, 0,    0x80, 0, 0,    255, 0,
                           0,   0,   0,   0,   0x21, 0xF9, 4, 1, 0, 0,    1,    0, 0x2C, 0,   0,
                           0,   0,   1,   0,   2,    0,    0, 2, 2, 0x44, 0x0A, 0, 0x3B};
    const Ref<Texture2D> texture = Texture2D::Decode(GIF);
    EXPECT_EQ(texture->GetPixel(0, 1), (Color{1, 0, 0, 1}));
    EXPECT_EQ(texture->GetPixel(0, 0).a, 0);
}

TEST(Texture2DTest, BrokenPicturesSaySo) {
    Bytes png = Texture2D(9, 9).EncodePng();
    // Half of the file still begins as a PNG but breaks off.
    png.Resize(png.Length() / 2);
    EXPECT_THROW(Texture2D::Decode(png), FormatException);
    EXPECT_THROW(Texture2D::Decode({}), FormatException);
    EXPECT_THROW(Texture2D(0, 5), ArgumentOutOfRangeException);
}

TEST(Texture2DTest, OutsideReadsTheEdgeAndWritesNothing) {
    Texture2D texture(2, 2);
    const std::array<Color, 4> colors = {{{1, 0, 0, 1}, {0, 1, 0, 1}, {0, 0, 1, 1}, {1, 1, 1, 1}}};
    // The 2 × 2 block starts at the last pixel, so only its first colour lands inside; the other
    // three are dropped.
    texture.SetPixels(1, 1, 2, 2, colors);
    EXPECT_EQ(texture.GetPixel(1, 1), colors[0]);
    // Reading moves to the nearest pixel: (9, 9) to (1, 1), and (-5, 0) to (0, 0), which was never
    // written.
    EXPECT_EQ(texture.GetPixel(9, 9), colors[0]);
    EXPECT_EQ(texture.GetPixel(-5, 0), Color());
    EXPECT_EQ(texture.GetPixelBilinear(0.5f, 0.5f), colors[0]);
    // The position is multiplied by the size: 0.25 × 2 = 0.5 lies halfway between columns 0 and 1,
    // so red is (0 + 1) / 2. Above, 0.5 × 2 = 1 hits the pixel itself.
    EXPECT_EQ(texture.GetPixelBilinear(0.25f, 0.5f).r, 0.5f);
    // 3 × 2 needs six colours and only four are given, which throws, unlike an area beyond the
    // edge.
    EXPECT_THROW(texture.SetPixels(0, 0, 3, 2, colors), IndexOutOfRangeException);
}

}  // namespace
}  // namespace sorel::host
