/*
 * Reads and writes the pixels of an image and checks what their alpha values say about drawing,
 * what keying and fading change, and what scaling keeps. Make() fills an image row by row from the
 * top and Pixels() reads it back whole, so a test can compare plain arrays. The last test also
 * scales host textures directly.
 */
#include <gtest/gtest.h>

#include "core/Argb.h"
#include "core/Exception.h"
#include "graphics/image/Image.h"
#include "host/draw/Texture2D.h"

namespace sorel {
namespace {

// Zero alpha above a colour that isn't black, so a test sees whether the colour under a clear
// pixel survives.
constexpr int CLEAR = 0x00102030;
constexpr int HALF = Argb(0x80FF0000);
constexpr int RED = Argb(0xFFFF0000);
constexpr int BLUE = Argb(0xFF0000FF);
constexpr int PINK = Argb(0xFFFF00FF);

Ref<Image> Make(const Array<int>& argb, int width, Image::Format format = Image::Format::ARGB32) {
    const Ref<Image> image = Image::CreateImage(width, argb.Length() / width, format);
    image->SetARGBPixels(0, 0, width, image->Height(), argb);
    return image;
}
Array<int> Pixels(const Image& image) { return image.GetARGBPixels(0, 0, image.Width(), image.Height()); }

TEST(ImagePixels, CountRowsFromTheTop) {
    const Ref<Image> image = Make({RED, BLUE, HALF, CLEAR}, 2);
    EXPECT_EQ(image->GetARGBPixel(0, 0), RED);
    EXPECT_EQ(image->GetARGBPixel(0, 1), HALF);
    // Three places stay free in front, and alpha is forced to 0xFF: HALF comes back as RED, and
    // CLEAR as 0xFF102030, less 2^32 to make it a negative int.
    EXPECT_EQ(image->GetRGBPixels(0, 0, 2, 2, {}, 3), (Array<int>{0, 0, 0, RED, BLUE, RED, 0xFF102030 - (1LL << 32)}));
    EXPECT_EQ(image->GetNativePixels(0, 0, 1, 2)[1], (host::Color{1, 0, 0, 1})) << "the host's rows begin below";
    image->Clear(1, 0, 1, 2, PINK);
    EXPECT_EQ(Pixels(*image), (Array<int>{RED, PINK, HALF, PINK}));
    EXPECT_THROW(image->SetRGBPixels(0, 0, 2, 2, {1, 2, 3}), IndexOutOfRangeException);
    EXPECT_EQ(MakeRef<Image>()->GetARGBPixel(0, 0), -1) << "white where there are none";
}

TEST(ImagePixels, TellHowTheImageIsDrawn) {
    // Alpha 2 still counts as clear, but 3 already as translucent. RGB24 keeps no alpha, so the
    // same pixels are opaque there.
    const struct {
        Array<int> pixels;
        int type;
    } CASES[] = {
        {{RED, BLUE}, Image::ALPHATYPE_OPAQUE},          {{RED, CLEAR}, Image::ALPHATYPE_ALPHATEST},
        {{HALF, CLEAR}, Image::ALPHATYPE_TRANSPARENT},   {{HALF, RED, CLEAR}, Image::ALPHATYPE_OPATRANS},
        {{RED, 0x02000000}, Image::ALPHATYPE_ALPHATEST}, {{RED, 0x03000000}, Image::ALPHATYPE_OPATRANS},
    };
    for (const auto& [pixels, type] : CASES) {
        EXPECT_EQ(Make(pixels, 1)->GetAlphaType(), type);
        EXPECT_EQ(Make(pixels, 1, Image::Format::RGB24)->GetAlphaType(), Image::ALPHATYPE_OPAQUE);
    }
}

TEST(ImagePixels, AColourIsKeyedOut) {
    const Ref<Image> image = Make({PINK, RED}, 2, Image::Format::RGB24);
    image->SetTransparentColor(0xFF00FF);
    image->SetTransparentEnabled(true);
    // The keyed pixel loses its alpha but not its colour, and switching the key off brings PINK
    // back.
    EXPECT_EQ(Pixels(*image), (Array<int>{0x00FF00FF, RED}));
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_ALPHATEST);
    image->SetTransparentEnabled(false);
    EXPECT_EQ(Pixels(*image), (Array<int>{PINK, RED}));
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPAQUE);
}

TEST(ImagePixels, TheWholeImageFades) {
    const Ref<Image> image = Make({RED, CLEAR}, 2);
    image->SetAlpha(128);
    // The alpha is set, not multiplied: CLEAR had 0 and gets 0x80 too. At 255 the whole image is
    // therefore opaque.
    EXPECT_EQ(Pixels(*image), (Array<int>{HALF, Argb(0x80102030)}));
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_TRANSPARENT);
    image->SetAlpha(255);
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPAQUE);
}

TEST(ImagePixels, AreResampled) {
    const Ref<Image> image = Make({RED, RED, BLUE, BLUE, RED, RED, BLUE, BLUE}, 4);
    // Copied first, since Resize() changes the image in place.
    const Ref<Image> part = Make(Pixels(*image), 4);
    image->Resize(50);
    EXPECT_EQ(Pixels(*image), (Array<int>{RED, BLUE}));
    part->Resize(2, 2, 2, 0, 2, 2);
    EXPECT_EQ(Pixels(*part), (Array<int>{BLUE, BLUE, BLUE, BLUE}));

    // From one pixel nothing can be mixed; a large picture is shared among threads.
    host::Texture2D point(1, 1);
    point.SetPixel(0, 0, {1, 0, 0, 1});
    Image::ThreadedScale(point, 3, 40, true);
    EXPECT_EQ(point.GetPixel(2, 39), (host::Color{1, 0, 0, 1}));
    host::Texture2D rows(1, 100);
    // Each row carries its number as red, so a row lost or doubled where the work is divided
    // shows: row 49 of the halved picture must be row 98.
    for (int y = 0; y < 100; y++) rows.SetPixel(0, y, {static_cast<float>(y) / 255, 0, 0, 1});
    Image::ThreadedScale(rows, 1, 50, false);
    ASSERT_EQ(rows.Height(), 50);
    for (int y = 0; y < 50; y++) EXPECT_EQ(rows.Pixels()[static_cast<size_t>(y)].r, y * 2);
}

}  // namespace
}  // namespace sorel
