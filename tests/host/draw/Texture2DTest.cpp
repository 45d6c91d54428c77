/*
 * Takes textures through the picture formats and back and reads their pixels, with small pictures
 * written out as bytes for the formats that are only decoded. Rows are kept from the bottom up
 * while the files' rows run from the top, so a decoder has to turn them over. Damaged input must
 * end in a FormatException and nothing else. Some tests draw through the painter in between,
 * because a texture may be decoded only when it is needed.
 */
#include "host/draw/Texture2D.h"

#include <gtest/gtest.h>

#include <array>

#include "Pixels.h"
#include "host/draw/Painter.h"

namespace sorel::host {
namespace {

using Pixel = Texture2D::Pixel;

TEST(Texture2DTest, PngKeepsEveryPixelAndItsPlace) {
    Texture2D texture(3, 2);
    // Red and alpha differ in every pixel, so a swapped row or column is noticed. The first pixel
    // has alpha 0 but a colour, which must survive too: multiplying colours by alpha on the way
    // would lose it.
    for (int i = 0; i < 6; i++)
        texture.Pixels()[i] = {static_cast<uint8_t>(i * 40), 7, 200, static_cast<uint8_t>(i * 50)};
    const Ref<Texture2D> back = Texture2D::Decode(texture.EncodePng());
    EXPECT_TRUE(std::ranges::equal(back->Pixels(), texture.Pixels()));

    // Without an alpha channel the file must come back opaque, not transparent; a new texture of
    // this format is black.
    Texture2D solid(1, 1, Texture::Format::RGB24);
    EXPECT_EQ(Texture2D::Decode(solid.EncodePng())->GetPixel(0, 0), (Color{0, 0, 0, 1}));
}

TEST(Texture2DTest, APngThatIsDecodedLaterKeepsItsPixelsAndTheirChanges) {
    Texture2D source(2, 1);
    source.SetPixel(1, 0, {0, 1, 0, 1});
    Bytes png = source.EncodePng();
    const Ref<Texture2D> later = Texture2D::DecodeLater(png);
    // Drawing uses the pixels in another way than GetPixel does. It is done before each reading,
    // to show that the pixels can still be read and changed once the texture has been drawn.
    const auto draw = [&] { Painter::GetInstance().DrawTexture(later, 0, 0, 2, 1, 0, 0, 1, 1, false); };
    ASSERT_EQ(later->Width(), 2);
    draw();
    EXPECT_EQ(later->GetPixel(1, 0), (Color{0, 1, 0, 1}));

    // Only one pixel changes. The other must keep what came from the file, so a later decoding may
    // not start afresh.
    later->SetPixel(0, 0, {1, 0, 0, 1});
    later->Apply();
    draw();
    EXPECT_EQ(later->GetPixel(0, 0), (Color{1, 0, 0, 1}));
    EXPECT_EQ(later->GetPixel(1, 0), (Color{0, 1, 0, 1}));

    png.Resize(png.Length() / 2);
    // The damage is told at once, not when the pixels are first needed, where a caller wouldn't
    // expect it.
    EXPECT_THROW(Texture2D::DecodeLater(png), FormatException);
}

TEST(Texture2DTest, GifStandsUprightWithItsTransparentColour) {
    // 1 × 2: red above a transparent pixel.
    const uint8_t GIF[] = {'G', 'I', 'F', '8', '9',  'a',  1, 0, 2, 0,    0x80, 0, 0,    255, 0,
                           0,   0,   0,   0,   0x21, 0xF9, 4, 1, 0, 0,    1,    0, 0x2C, 0,   0,
                           0,   0,   1,   0,   2,    0,    0, 2, 2, 0x44, 0x0A, 0, 0x3B};
    const Ref<Texture2D> texture = Texture2D::Decode(GIF);
    // The upper pixel has y 1, as y counts upwards.
    EXPECT_EQ(texture->GetPixel(0, 1), (Color{1, 0, 0, 1}));
    EXPECT_EQ(texture->GetPixel(0, 0).a, 0);
}

// 24 × 20, interlaced, with codes of 3 to 7 bits. Then with each byte changed.
TEST(Texture2DTest, GifsAreUnpackedAndDamagedOnesSaySo) {
    constexpr int COLORS[] = {0xFF0000, 0x00FF00, 0x0000FF, 0x090909};
    const Bytes file = {0x47, 0x49, 0x46, 0x38, 0x39, 0x61, 0x18, 0,    0x14, 0,    0x81, 0,    0,    0xff, 0,    0,
                        0,    0xff, 0,    0,    0,    0xff, 9,    9,    9,    0x2c, 0,    0,    0,    0,    0x18, 0,
                        0x14, 0,    0x40, 2,    0x83, 0x84, 0x8f, 0xa9, 0x28, 1,    0xfd, 0x1c, 0x9c, 0xb2, 0x82, 0x20,
                        0x6e, 0xc6, 0xba, 0xf3, 0xbf, 0x85, 0x9e, 8,    0x76, 0xcb, 0x89, 0x6a, 0xc2, 0x60, 0x60, 0x6b,
                        0x2b, 0xbc, 0x2a, 0x9b, 0xd5, 0xcf, 0x6d, 0xe7, 0x38, 0x30, 0xc4, 0xe,  0xef, 0x33, 0xf4, 0x20,
                        0x40, 0xe2, 0xc,  0x26, 0x73, 0xb1, 0x8e, 0xba, 0xe6, 0x4e, 0xd7, 0xa,  0xb8, 0x56, 0x83, 0xe5,
                        0x45, 0x1a, 0xa3, 0xb2, 0x30, 0xdb, 0x17, 0x57, 0xd3, 0xd,  0x5f, 6,    0x9c, 0x55, 0x80, 0x36,
                        0x2e, 0x93, 0xd1, 0x99, 0x75, 0xed, 0x2c, 0xe1, 0x9d, 0xdf, 0x64, 0xa0, 0xa3, 0x77, 0x87, 0xe0,
                        0xed, 0xfc, 0xea, 0xb0, 0x21, 0x75, 0xe0, 0x97, 0x25, 0xf5, 0x73, 0x50, 0x98, 0xe5, 0x77, 0x88,
                        0x15, 0xa3, 0xf8, 0xf5, 0xe8, 0x15, 0x29, 6,    0x57, 0xb3, 0x76, 0x43, 0xf9, 0x60, 0x69, 0xe3,
                        0x16, 0x51, 0xd7, 0x36, 0xd7, 0x19, 0x50, 0,    0,    0x3b};
    const Ref<Texture2D> texture = Texture2D::Decode(file);
    for (int y = 0; y < 20; y++) {
        for (int x = 0; x < 24; x++) {
            // The pattern counts y from the top, the texture from the bottom, hence 19 - y: the
            // picture's first row starts at index 456. At x 5 and y 4, for example, 20 / 3 = 6 and
            // 6 % 4 = 2, which is blue.
            const Texture2D::Pixel pixel = texture->Pixels()[static_cast<size_t>((19 - y) * 24 + x)];
            EXPECT_EQ(pixel.r << 16 | pixel.g << 8 | pixel.b, COLORS[x * y / 3 % 4]) << x << "," << y;
        }
    }
    for (int i = 0; i < file.Length(); i++) {
        // Flips the lowest bit, the highest bit, or all eight. Many of these files can still be
        // unpacked, so no exception is fine as well; a crash, an endless loop or another exception
        // is not.
        for (const int change : {0x01, 0x80, 0xFF}) {
            Bytes damaged = file;
            damaged[i] = static_cast<uint8_t>(damaged[i] ^ change);
            try {
                Texture2D::Decode(damaged);
            } catch (const FormatException&) {
            }
        }
    }
}

TEST(Texture2DTest, JpegIsOpaque) {
    // 16 × 8: dark beside light.
    const uint8_t JPEG[] = {
        0xFF, 0xD8, 0xFF, 0xDB, 0,    0x43, 0,    0x1B, 0x12, 0x14, 0x17, 0x14, 0x11, 0x1B, 0x17, 0x16, 0x17, 0x1E,
        0x1C, 0x1B, 0x20, 0x28, 0x42, 0x2B, 0x28, 0x25, 0x25, 0x28, 0x51, 0x3A, 0x3D, 0x30, 0x42, 0x60, 0x55, 0x65,
        0x64, 0x5F, 0x55, 0x5D, 0x5B, 0x6A, 0x78, 0x99, 0x81, 0x6A, 0x71, 0x90, 0x73, 0x5B, 0x5D, 0x85, 0xB5, 0x86,
        0x90, 0x9E, 0xA3, 0xAB, 0xAD, 0xAB, 0x67, 0x80, 0xBC, 0xC9, 0xBA, 0xA6, 0xC7, 0x99, 0xA8, 0xAB, 0xA4, 0xFF,
        0xC0, 0,    0x0B, 8,    0,    8,    0,    0x10, 1,    1,    0x11, 0,    0xFF, 0xC4, 0,    0x15, 0,    1,
        1,    0,    0,    0,    0,    0,    0,    0,    0,    0,    0,    0,    0,    0,    0,    5,    6,    0xFF,
        0xC4, 0,    0x14, 0x10, 1,    0,    0,    0,    0,    0,    0,    0,    0,    0,    0,    0,    0,    0,
        0,    0,    0,    0xFF, 0xDA, 0,    8,    1,    1,    0,    0,    0x3F, 0,    0x15, 0x5E, 0xFF, 0xD9};
    const Ref<Texture2D> texture = Texture2D::Decode(JPEG);
    ASSERT_EQ(texture->Width(), 16);
    // JPEG loses a little and decoders round differently, so a distance of 2 is allowed. Index 15
    // is the right end of the same row.
    EXPECT_NEAR(texture->Pixels()[0].r, 40, 2);
    EXPECT_NEAR(texture->Pixels()[15].g, 200, 2);
    EXPECT_EQ(texture->Pixels()[15].a, 255);
}

TEST(Texture2DTest, BrokenPicturesSaySo) {
    Bytes png = Texture2D(9, 9).EncodePng();
    png.Resize(png.Length() / 2);
    EXPECT_THROW(Texture2D::Decode(png), FormatException);
    // Empty input counts as a broken file, while a size of zero is an error of the caller and has
    // another exception.
    EXPECT_THROW(Texture2D::Decode({}), FormatException);
    EXPECT_THROW(Texture2D(0, 5), ArgumentOutOfRangeException);
}

TEST(Texture2DTest, OutsideReadsTheEdgeAndWritesNothing) {
    Texture2D texture(2, 2);
    const std::array<Color, 4> colors = {{{1, 0, 0, 1}, {0, 1, 0, 1}, {0, 0, 1, 1}, {1, 1, 1, 1}}};
    // Only the first colour lands inside, at (1, 1); the other three would lie at x 2 or y 2 and
    // are dropped without an error.
    texture.SetPixels(1, 1, 2, 2, colors);
    EXPECT_EQ(texture.GetPixel(1, 1), colors[0]);
    EXPECT_EQ(texture.GetPixel(9, 9), colors[0]);
    // The nearest pixel is (0, 0), which was never written and so is still clear.
    EXPECT_EQ(texture.GetPixel(-5, 0), Color());
    // The place is the share times the size, without half a pixel taken off: 0.5 × 2 = 1 hits
    // pixel (1, 1) exactly. With 0.25 it is x 0.5, halfway between a clear pixel and the red one,
    // so red is 0.5.
    EXPECT_EQ(texture.GetPixelBilinear(0.5f, 0.5f), colors[0]);
    EXPECT_EQ(texture.GetPixelBilinear(0.25f, 0.5f).r, 0.5f);
    // Lying partly outside is allowed, but 3 × 2 pixels need six colours and only four are given.
    EXPECT_THROW(texture.SetPixels(0, 0, 3, 2, colors), IndexOutOfRangeException);
}

}  // namespace
}  // namespace sorel::host
