/*
 * Covers texts drawn from a texture instead of as labels: the bytes such a texture comes in,
 * whether it lands where the label does, and how long Graphics keeps it. The comparison reads
 * pixels back from a Painting, while the lifetime test needs the running frames of a
 * TestApplication, because age counts in frames.
 */
#include <gtest/gtest.h>

#include "Pixels.h"
#include "app/TestApplication.h"
#include "base/value/Size.h"
#include "codec/EOFException.h"
#include "graphics/Painting.h"
#include "graphics/image/Image.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel {
namespace {

TEST(FontTextures, ComeAsBytesFromTheTopRowDown) {
    const Painting painting;
    // Width 1 and height 2 come as big-endian integers, then alpha, red, green and blue for each
    // pixel: 128, 0, 0, 255 is 0x800000FF.
    const Ref<Image> image = VarnuPlugin::MakeFontTexture({0, 0, 0, 1, 0, 0, 0, 2, 255, 255, 0, 0, 128, 0, 0, 255});
    EXPECT_EQ(image->GetARGBPixel(0, 0), Argb(0xFFFF0000));
    EXPECT_EQ(image->GetARGBPixel(0, 1), Argb(0x800000FF));
    EXPECT_FALSE(VarnuPlugin::MakeFontTexture(Bytes()));
    EXPECT_FALSE(VarnuPlugin::MakeFontTexture("", Graphics::RED, 12));
    // The header promises far more pixels than the four bytes behind it hold.
    EXPECT_THROW(VarnuPlugin::MakeFontTexture({127, 0, 0, 0, 127, 0, 0, 0, 1, 2, 3, 4}), EOFException);
    EXPECT_EQ(VarnuPlugin::GetFontTextureSize("国国", 20), SizeF(40, 25));
}

TEST(FontTextures, StandWhereLabelsDo) {
    Config::HOST_EDITOR = false;
    Painting painting;
    Graphics& g = painting.G();
    g.Scale(200);
    // The texture switch is pushed before the font, so a font pushed later has to take it over,
    // which the check in between confirms. The pops run in reverse order.
    const auto show = [&](bool useTexture, int color, bool bold) {
        g.GLClear(false, true, false);
        g.SetColor(color);
        g.PushFontTexture(useTexture);
        g.PushFont(Font());
        if (bold) g.DrawStringBold("国g", 26, 8, Graphics::RED, Graphics::ANCHOR_RIGHT);
        if (!bold) g.DrawString("国g", 26, 8, Graphics::ANCHOR_RIGHT);
        EXPECT_EQ(g.GetFont().UseFontTexture(), useTexture);
        g.PopFont();
        g.PopFontTexture();
        return Picture(host::Painter::GetInstance().Target());
    };
    // The faint one comes first: its picture has to serve the solid one too.
    for (const auto& [color, bold] : {std::pair(0x80FFFFFF, false), {0xFFFFFFFF, false}, {0xFFFFFFFF, true}}) {
        const Picture label = show(false, Argb(color), bold), texture = show(true, Argb(color), bold);
        const Picture::Box ink = label.Bounds();
        EXPECT_NEAR(texture.Bounds().x, ink.x, 1);
        EXPECT_NEAR(texture.Bounds().y, ink.y, 1);
        EXPECT_NEAR(texture.Bounds().width, ink.width, 1);
        EXPECT_NEAR(texture.Bounds().height, ink.height, 1);
        // Adds up the lowest byte of each pixel. Two pictures can share the same bounds and still
        // differ in how strong the strokes are, which this sum shows.
        const auto light = [](const Picture& picture) {
            int sum = 0;
            for (int i = 0; i < 64 * 64; i++) sum += static_cast<int>(picture.At(i % 64, i / 64) & 0xFF);
            return sum;
        };
        EXPECT_NEAR(light(texture), light(label), light(label) / 10);
    }
    EXPECT_FALSE(g.GetFont().UseFontTexture());
}

TEST(FontTextures, AreKeptWhileTheyAreInUse) {
    TestApplication app([&] { app.forms.Push(MakeRef<TraceForm>("a")); });
    app.Start();
    app.Run(2);
    Graphics g;
    const Ref<Image> first = g.GetFontTexture("first");
    EXPECT_NE(g.GetFontTextureBold("first"), first);
    EXPECT_EQ(g.GetFontTexture("first"), first);
    g.SetColor(Graphics::BLUE);
    const Ref<Image> blue = g.GetFontTexture("first");
    EXPECT_NE(blue, first);

    // With the three above this makes 113 textures. One more is simply added while all are recent;
    // a frame later each new one pushes out the one unused for longest. That is the bold one
    // first, since "first" was asked for again after it, and then "first" itself.
    for (int i = 0; i < 110; i++) g.GetFontTexture(std::to_string(i));
    app.Run(5);
    g.GetFontTexture("while all are recent");
    app.Run(1);
    g.GetFontTexture("takes the place of the bold one");
    EXPECT_FALSE(first->IsDisposed());
    g.GetFontTexture("takes that of the first");
    EXPECT_TRUE(first->IsDisposed());

    // No new texture comes now, so only age can remove the blue one. It is still there 5 + 1 + 34
    // = 40 frames after its last use and gone at 42.
    app.Run(34);
    EXPECT_FALSE(blue->IsDisposed());
    app.Run(2);
    EXPECT_TRUE(blue->IsDisposed());
}

}  // namespace
}  // namespace sorel
