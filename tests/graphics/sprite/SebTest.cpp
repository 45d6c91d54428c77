/*
 * Builds animation files in memory with SebWriter, loads them as a Seb and asks for sprites, boxes
 * and depth groups without painting. A frame and a layer lead to one sprite: between keyframes its
 * place is computed, before the first and after the last there is none. Adding 10000 to a frame
 * asks for its mirror image. Other tests cover the cache, the first file layout, damaged files,
 * and the animation that moves on while it is drawn.
 */
#include "graphics/sprite/Seb.h"

#include <gtest/gtest.h>

#include "app/TestApplication.h"
#include "codec/ByteArrayInputStream.h"
#include "core/Argb.h"
#include "graphics/sprite/SebWriter.h"

namespace sorel {
namespace {

constexpr std::initializer_list<int> ORANGE = {0xFF, 0xFF, 0x80, 0x40};

TEST(Seb, MovesBetweenKeyframes) {
    // A picture that moves and changes its piece, and a rectangle that moves and grows; both end before the last frame.
    const Seb seb(SebWriter()
                      .Head(2, 12)
                      .Layer(2)
                      .Picture(0, 3, 0, 0, 10, 20, 8, 6)
                      .Picture(10, 3, 100, -100, 50, 60, 9, 7)
                      .Layer(3)
                      .Shape(2, Seb::TEXID_FRECT, 5, 5, 10, 10, ORANGE)
                      .Shape(4, Seb::TEXID_FRECT, 5, 5, 10, 10, ORANGE)
                      .Shape(10, Seb::TEXID_FRECT, 35, 5, 40, 10, ORANGE));

    // Three tenths of the way to 100 and -100. The piece itself isn't mixed: 10 and 8 are those of
    // the earlier keyframe and hold until the next one.
    const Sprite picture = seb.GetSprite(3, 0);
    EXPECT_EQ(picture.X(), 30);
    EXPECT_EQ(picture.Y(), -30);
    EXPECT_EQ(picture.U(), 10);
    EXPECT_EQ(picture.W(), 8);
    EXPECT_EQ(seb.GetSprite(10, 0).U(), 50);
    EXPECT_FALSE(seb.GetSprite(11, 0));

    EXPECT_FALSE(seb.GetSprite(1, 1));
    // One third of the way from frame 4 to 10: x goes from 5 to 15 and the width from 10 to 20.
    const Sprite shape = seb.GetSprite(6, 1);
    EXPECT_EQ(shape.X(), 15);
    EXPECT_EQ(shape.W(), 20);
    EXPECT_EQ(shape.Color(), Argb(0xFFFF8040));
    EXPECT_FALSE(seb.GetSprite(6, 2));
    EXPECT_THROW(seb.GetSprite(6, 2).X(), NullReferenceException);
}

TEST(Seb, Mirrors) {
    Seb seb(
        SebWriter().Head(2, 4).Layer(1).Picture(3, 0, 2, 1, 0, 0, 5, 4, 1).Layer(1).Picture(3, 0, 2, 1, 0, 0, 4, 5));
    // A piece 4 wide at 2 goes to -2 - 4 = -6. The one 5 wide goes there too, as its odd width
    // counts as one less.
    EXPECT_EQ(seb.GetSprite(10003, 0).X(), -6);
    EXPECT_EQ(seb.GetSprite(10003, 0).ReverseU(), 0);
    EXPECT_EQ(seb.GetSprite(10003, 1).X(), -6);
    EXPECT_EQ(seb.GetSprite(10003, 1).ReverseU(), 1);
    EXPECT_EQ(seb.GetBRect(3), Rect(2, 1, 5, 5));
    EXPECT_EQ(seb.GetBRect(10003), Rect(-6, 1, 5, 5));

    seb.Reverse(true, true);
    EXPECT_EQ(seb.GetSprite(3, 0).X(), -6);
    EXPECT_EQ(seb.GetSprite(3, 0).Y(), -5);
    // The mirror that the frame asks for and the one set by Reverse() cancel each other.
    EXPECT_EQ(seb.GetSprite(10003, 0).X(), 2);
    EXPECT_EQ(Seb(seb).GetSprite(3, 0).X(), 2) << "another animation of the same file has its own mirroring";
}

TEST(Seb, GivesTheSamePiecesOutOfItsCache) {
    const SebWriter file =
        SebWriter().Head(1, 4).Layer(2).Picture(0, 0, 2, 1, 0, 0, 5, 4).Picture(3, 0, 8, 1, 0, 0, 5, 4);
    Seb cached(file);
    const Seb plain(file);
    cached.SetCacheSize(2);
    // These are more different frames than the cache has places, so it has to replace what it
    // keeps, and 10001 must not be taken for 1.
    for (const int frame : {1, 2, 1, 3, 10001, 1, 10001, 4}) {
        EXPECT_EQ(cached.GetBRect(frame, 0), plain.GetBRect(frame, 0)) << frame;
    }
    // A box kept from before would be wrong now, as frame 1 has become the mirrored one.
    cached.Reverse(true, false);
    EXPECT_EQ(cached.GetBRect(1, 0), plain.GetBRect(10001, 0));
}

TEST(Seb, ReadsTheFirstLayout) {
    const Seb seb(SebWriter()
                      .Shorts({2, 1})
                      .Shorts({1, 0})
                      .Shorts({0, 1, 3, 4, 5, 6, 7, 8, 1, 0})
                      .Shorts({1, 0})
                      .Shorts({0, Seb::TEXID_FRECT, 0, 0, 5, 6, 7, 8, 0x40FF, 0x8040}));
    // In this layout the place follows the piece, so 7 and 8 are x and y. The last two numbers of
    // the rectangle hold blend 2 and the colour 0x80FF8040; the picture has no colour and gives
    // -1, opaque white.
    const Sprite picture = seb.GetSprite(0, 0);
    EXPECT_EQ(picture.ReverseU(), 1);
    EXPECT_EQ(picture.Color(), -1);
    const Sprite shape = seb.GetSprite(0, 1);
    EXPECT_EQ(shape.Blend(), 2);
    EXPECT_EQ(shape.Color(), Argb(0x80FF8040));
    EXPECT_EQ(shape.X(), 7);
}

TEST(Seb, KeepsLargeAndBlendedPieces) {
    SebWriter file;
    file.Head(1, 400).Layer(400);
    // Too much for single bytes: the texture is 200, x begins at -129 and u at 256, and the frames
    // run past 255.
    for (int i = 0; i < 400; i++) file.BlendedPicture(i, 200, -129 - i, i, 256 + i, 0, 300, 1, 2, 0x80);
    const Seb seb(file);
    for (const int i : {0, 255, 256, 399}) {
        const Sprite sprite = seb.GetSprite(i, 0);
        EXPECT_EQ(sprite.TexId(), 200);
        EXPECT_EQ(sprite.X(), -129 - i);
        EXPECT_EQ(sprite.U(), 256 + i);
        EXPECT_EQ(sprite.Blend(), 2);
        EXPECT_EQ(sprite.Color(), Argb(0x80FFFFFF));
    }
    // At full alpha there is nothing to mix, so blend 1 is read as 0.
    const Seb opaque(SebWriter().Head(1, 1).Layer(1).BlendedPicture(0, 0, 0, 0, 0, 0, 1, 1, 1, 0xFF));
    EXPECT_EQ(opaque.GetSprite(0, 0).Blend(), 0);
}

TEST(Seb, MeasuresWhatIsDrawn) {
    SebWriter file;
    file.Head(2, 4)
        .Layer(2)
        .Picture(1, 0, -10, -20, 0, 0, 30, 40)
        .Picture(2, 0, 0, 0, 0, 0, 8, 8)
        .Layer(1)
        .Marker(0, Seb::TEXID_HIDERECT, 500, 500, 500, 500);
    const Seb seb(file);
    // Frame 0 has a marker alone, and a marker isn't something drawn.
    EXPECT_EQ(seb.GetBRect(0), Rect(0, 0, 0, 0));
    EXPECT_TRUE(seb.CheckEmpty(0));
    EXPECT_FALSE(seb.CheckEmpty(1));
    EXPECT_EQ(seb.GetBRect(), Rect(-10, -20, 30, 40));
    EXPECT_EQ(seb.GetBRect(99), seb.GetBRect(3));
    EXPECT_EQ(seb.GetPixelRect(1), Rect(-10, -20, 30, 40));

    // A chunk that nobody knows, then rectangles for the first two frames.
    file.Bytes({0, 0, 0, 5, 'N', 'O', 'N', 'E', 0});
    // The length counts the name and the data, here 4 + 9 × 2 = 22. The first number says how many
    // rectangles follow; frame 2 has none and is still measured by its picture.
    file.Bytes({0, 0, 0, 22, 'R', 'E', 'C', 'T'}).Shorts({2, 1, 2, 3, 4, 5, 6, 7, 8});
    const Seb measured(file);
    EXPECT_EQ(measured.GetPixelRect(1), Rect(5, 6, 7, 8));
    EXPECT_EQ(measured.GetPixelRect(2), Rect(0, 0, 8, 8));
    EXPECT_EQ(measured.GetPixelRect(), Rect(0, 0, 12, 14));
}

TEST(Seb, RejectsDamagedFiles) {
    const SebWriter whole = SebWriter().Head(1, 1).Layer(1).Picture(0, 0, 1, 2, 3, 4, 5, 6);
    const Bytes bytes = whole;
    // Each shorter beginning of the file, the empty one included, has to end in the same
    // exception.
    for (int length = 0; length < bytes.Length(); length++) {
        EXPECT_THROW(Seb(Bytes(bytes.begin(), bytes.begin() + length)), EndOfStreamException) << length;
    }
    EXPECT_THROW(Seb(SebWriter().Bytes({0xFE}).Shorts({0, 0})), FormatException);
    EXPECT_THROW(Seb(SebWriter().Head(1, 1).Layer(-1)), FormatException);
    // Keyframes must come in rising order, and here 1 follows 5.
    EXPECT_THROW(Seb(SebWriter().Head(1, 9).Layer(2).Picture(5, 0, 0, 0, 0, 0, 1, 1).Picture(1, 0, 0, 0, 0, 0, 1, 1)),
                 FormatException);

    Seb seb(bytes);
    ByteArrayInputStream half(bytes, 0, 9);
    EXPECT_THROW(seb._load(half), EndOfStreamException);
    // The failed loading leaves none of the old layers, so the object is empty but can still be
    // asked and moved on.
    EXPECT_EQ(seb.GetLayersNum(), 0);
    EXPECT_FALSE(seb.GetSprite(0, 0));
    EXPECT_EQ(seb.GetBRect(0), Rect(0, 0, 0, 0));
    seb.Frame();
}

TEST(Seb, GroupsLayersByDepth) {
    Seb seb(SebWriter()
                .Head(5, 1)
                .Layer(1)
                .Picture(0, 0, 0, 0, 0, 0, 8, 8)
                .Layer(1)
                .Marker(0, Seb::TEXID_HIDERECT, 10, 20, 8, 30)
                .Layer(1)
                .Picture(0, 0, -3, 4, 0, 0, 10, 6)
                .Layer(1)
                .Marker(0, Seb::TEXID_HIDERECT, 0, 7, 0, 1)
                .Layer(1)
                .Picture(0, 0, 0, 0, 0, 0, 8, 8));
    EXPECT_FALSE(seb.GetDepthInfo(-1));
    EXPECT_FALSE(seb.GetDepthInfo(1));

    // Two markers divide the layers into three groups. The first has no marker and gets 2 × 5 =
    // 10. The marker at 10, 20 with 8 × 30 gives the second the depth 30 × 2 = 60, x = 10 + 8 / 2
    // and y = 20 + 30 - 1. Its box comes out one larger each way than its piece of 10 × 6.
    const auto& groups = *seb.GetDepthInfo(0, 2, 5);
    ASSERT_EQ(groups.size(), 3U);
    EXPECT_EQ(groups[0].depth, 10);
    EXPECT_EQ(groups[1].start, 2);
    EXPECT_EQ(groups[1].GetLast(), 2);
    EXPECT_EQ(groups[1].depth, 60);
    EXPECT_EQ(groups[1].x, 14);
    EXPECT_EQ(groups[1].y, 49);
    EXPECT_EQ(groups[1].GetBoundingRect(100, 0), Rect(97, 4, 11, 7));
    EXPECT_EQ(groups[2].depth, 14) << "a marker one pixel high says its depth by its place";

    // Fills the same object anew, so groups, still the old reference, shows 3 × 7 and 30 × 3.
    seb.GetDepthInfo(0, 3, 7);
    EXPECT_EQ(groups[0].depth, 21);
    EXPECT_EQ(groups[1].depth, 90);
}

TEST(SebAnimation, MovesOnWhileItIsDrawnAndStartsAgainAfterAPause) {
    struct Drawing : TestApplication {
        Seb seb{SebWriter().Head(1, 4).Layer(1).Picture(0, 0, 0, 0, 0, 0, 1, 1)};
        std::string frames;

        void OnCreate() override { forms.Push(MakeRef<TraceForm>("form")); }
        void OnDraw() override {
            const int frame = TotalFrames();
            if (frame == 7 || frame == 8) return;
            // Called twice on purpose: within one frame the animation moves on by one step.
            seb.PushThisFrameRender();
            seb.PushThisFrameRender();
            frames += std::to_string(seb.GetCurFrame());
        }
    } application;
    Seb::AutoAnimation = true;
    application.Start();
    application.Run(10);
    // Six drawn frames run through the four and begin again; after the pause it starts at 0 and
    // not at 2.
    EXPECT_EQ(application.frames, "01230101");
}

TEST(DepthInfo, MakesLines) {
    Seb seb(SebWriter().Head(0, 0));
    DepthInfo info(seb);
    // The line goes from 10, 20 to 14, 22, with y multiplied by the factor 3 and x left alone.
    info.CreateDepthLines(Sprite({0, Seb::TEXID_HIDELINE, 0, 0, 4, 2, 10, 20, 0, 0, 0, -1}), 3);
    EXPECT_EQ(info.depthLines, (std::vector<int>{10, 60, 14, 66}));
    // The third and fourth values, here 1 and 0, add a line of their own from the same start, and
    // the earlier lines are replaced.
    info.CreateDepthLines(Sprite({0, Seb::TEXID_HIDELINE, 1, 0, 0, 5, 0, 0, 0, 0, 0, -1}), 1);
    EXPECT_EQ(info.depthLines, (std::vector<int>{0, 0, 1, 0, 0, 0, 0, 5}));
}

}  // namespace
}  // namespace sorel
