/*
 * Paints small animations built by SebWriter and compares the pixels, the larger part of them as
 * rows of text with # for a covered one. Sheet() holds the picture from which the pieces are cut,
 * and Package makes the animations and serves as their resource. An entry of CASES names a way of
 * drawing and the rows it must give; SebDraw runs these entries. The tests after it look at
 * blending, replaced images, RenderContents and anchors.
 */
#include <gtest/gtest.h>

#include <functional>

#include "graphics/Painting.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/RenderContents.h"
#include "graphics/sprite/Seb.h"
#include "graphics/sprite/SebWriter.h"
#include "storage/ResourceManager.h"

namespace sorel {
namespace {

// A letter L of 4 × 3 pixels, lying on its back, and a frame of 3 × 3 around a hole.
Ref<Image> Sheet() {
    // The letter takes columns 0 to 3 and the frame columns 5 to 7; the clear column 4 keeps them
    // apart.
    const std::string rows =
        "####.###"
        "#....#.#"
        "#....###";
    Array<int> pixels(8 * 3);
    for (int i = 0; i < pixels.Length(); i++) pixels[i] = rows[static_cast<size_t>(i)] == '#' ? Graphics::RED : 0;
    return MakeRef<Image>(pixels, 8, 3, Image::Format::ARGB32);
}

struct Package : ResourceManager {
    Package() { img = {Sheet()}; }

    Ref<Seb> Make(const SebWriter& file) {
        const Ref<Seb> made = MakeRef<Seb>(file);
        made->Resource = this;
        return made;
    }
    Ref<Seb> Letter() {
        // Both frames lie one column to the right of the origin; the 3 at the end flips the second
        // both ways.
        return Make(SebWriter().Head(1, 2).Layer(2).Picture(0, 0, 1, 0, 0, 0, 4, 3).Picture(1, 0, 1, 0, 0, 0, 4, 3, 3));
    }
    // Its nine pieces lie as in the picture, or around the place that they frame.
    Ref<Seb> Window(bool outside) {
        SebWriter file;
        file.Head(9, 1);
        for (int i = 0; i < 9; i++) {
            const int x = i % 3, y = i / 3;
            // Layer 5 has x = 2 and y = 1 and so takes the pixel at 7, 1, the middle of the right
            // side. Outside, the pieces move one up and one left, which puts the middle one on the
            // origin.
            file.Layer(1).Picture(0, 0, outside ? x - 1 : x, outside ? y - 1 : y, 5 + x, y, 1, 1);
        }
        return Make(file);
    }
    // The same pieces as nine frames, or the middle column as three layers.
    Ref<Seb> WindowOfFrames() {
        SebWriter file;
        file.Head(1, 9).Layer(9);
        for (int i = 0; i < 9; i++) file.Picture(i, 0, 0, 0, 5 + i % 3, i / 3, 1, 1);
        return Make(file);
    }
    Ref<Seb> Column() {
        SebWriter file;
        file.Head(3, 1);
        // Column 6 is red above and below and clear between, so a drawn column shows its two ends.
        for (int i = 0; i < 3; i++) file.Layer(1).Picture(0, 0, 0, i, 6, i, 1, 1);
        return Make(file);
    }
};

struct DrawCase {
    const char* name;
    std::function<void(Graphics&, Package&)> draw;
    std::string rows;
};

// GoogleTest finds this overload and prints the name for a failed case, not the bytes of the
// object.
void PrintTo(const DrawCase& drawCase, std::ostream* stream) { *stream << drawCase.name; }

class SebDraw : public testing::TestWithParam<DrawCase> {};

TEST_P(SebDraw, Covers) {
    Painting painting;
    Package package;
    GetParam().draw(painting.G(), package);
    EXPECT_EQ(painting.Rows(8, 8, 10, 7), GetParam().rows);
}

// The rows show 10 × 7 pixels from 8, 8. Mirrored draws at 16 with frame 10002: 10000 asks for the
// mirror, 2 wraps to frame 0, and the 4 columns at 1 move to -5, so the letter begins at 11, the
// fourth column shown. In Ratio, 150 is a percentage that makes 6 columns of 4, and -1 keeps the 3
// rows. The window's corners keep their size, so 1 × 1 still gives 2 × 2.
const DrawCase CASES[] = {
    {"Plain", [](Graphics& g, Package& p) { p.Letter()->Draw(g, 8, 8, 0); }, R"(
.####.....
.#........
.#........
..........
..........
..........
..........)"},
    {"Mirrored", [](Graphics& g, Package& p) { p.Letter()->Draw(g, 16, 8, 10002); }, R"(
...####...
......#...
......#...
..........
..........
..........
..........)"},
    {"BothFlips", [](Graphics& g, Package& p) { p.Letter()->Draw(g, 8, 8, 1); }, R"(
....#.....
....#.....
.####.....
..........
..........
..........
..........)"},
    {"Anchored",
     [](Graphics& g, Package& p) {
         // The place is the edge just past the piece, which ends in column 17 and row 14; its own
         // offset of 1 is taken out.
         p.Letter()->DrawAnchor(g, 18, 15, 0, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
     },
     R"(
..........
..........
..........
..........
......####
......#...
......#...)"},
    {"Tiled", [](Graphics& g, Package& p) { p.Letter()->DrawRepeat(g, 7, 8, 9, 5, 0); }, R"(
#########.
#...#...#.
#...#...#.
#########.
#...#...#.
..........
..........)"},
    {"Stretched", [](Graphics& g, Package& p) { p.Letter()->DrawRect(g, 7, 8, 8, 6, 0, Seb::Scale, Seb::Scale); }, R"(
########..
########..
##........
##........
##........
##........
..........)"},
    {"Clamped", [](Graphics& g, Package& p) { p.Letter()->DrawRect(g, 7, 8, 8, 6, 0, Seb::Clamp, Seb::Clamp); }, R"(
########..
#.........
#.........
#.........
#.........
#.........
..........)"},
    {"Ratio", [](Graphics& g, Package& p) { p.Letter()->DrawRect(g, 7, 8, 150, -1, 0, Seb::Ratio, Seb::Repeat); }, R"(
######....
#.........
#.........
..........
..........
..........
..........)"},
    {"Window", [](Graphics& g, Package& p) { p.Window(false)->DrawRectLayer(g, 9, 9, 7, 5, 0, 0); }, R"(
..........
.#######..
.#.....#..
.#.....#..
.#.....#..
.#######..
..........)"},
    {"SmallestWindow", [](Graphics& g, Package& p) { p.Window(false)->DrawRectLayer(g, 9, 9, 1, 1, 0, 0); }, R"(
..........
.##.......
.##.......
..........
..........
..........
..........)"},
    {"WindowAround", [](Graphics& g, Package& p) { p.Window(true)->DrawRectLayer(g, 9, 9, 7, 5, 0, 0); }, R"(
#########.
#.......#.
#.......#.
#.......#.
#.......#.
#.......#.
#########.)"},
    {"Bar", [](Graphics& g, Package& p) { p.Window(false)->DrawHorizontalLayer(g, 9, 9, 7, 0, 3); }, R"(
..........
.#.....#..
..........
..........
..........
..........
..........)"},
    {"ThickBar", [](Graphics& g, Package& p) { p.Window(false)->DrawHorizontalRectLayer(g, 9, 9, 7, 3, 0, 3); }, R"(
..........
.#.....#..
.#.....#..
.#.....#..
..........
..........
..........)"},
    {"Column", [](Graphics& g, Package& p) { p.Column()->DrawVerticalLayer(g, 9, 9, 5, 0, 0); }, R"(
..........
.#........
..........
..........
..........
.#........
..........)"},
    {"ThickColumn", [](Graphics& g, Package& p) { p.Column()->DrawVerticalRectLayer(g, 9, 9, 3, 5, 0, 0); }, R"(
..........
.###......
..........
..........
..........
.###......
..........)"},
    {"WindowOfFrames", [](Graphics& g, Package& p) { p.WindowOfFrames()->DrawRect(g, 9, 9, 7, 5, 0); }, R"(
..........
.#######..
.#.....#..
.#.....#..
.#.....#..
.#######..
..........)"},
};

// The name becomes part of the test's name, so it has to be unique and without spaces or signs.
INSTANTIATE_TEST_SUITE_P(Pieces, SebDraw, testing::ValuesIn(CASES), [](const auto& info) { return info.param.name; });

// Over half red: translucent, added and subtracted, each by its alpha and by what the context lets through.
TEST(SebBlend, FollowsItsStrengthAndTheContexts) {
    // The red below is 127. Blend 1 mixes, 127 + (255 - 127) × 64 / 255 = 159; blend 2 adds 64 and
    // blend 3 takes it away. In the last case the ratio halves the alpha of 128, so 64 are added
    // again.
    struct {
        int blend, alpha, ratio, red;
    } const cases[] = {{1, 64, 255, 159}, {2, 64, 255, 191}, {3, 64, 255, 63}, {2, 128, 128, 191}};
    for (const auto& [blend, alpha, ratio, red] : cases) {
        Painting painting({127 / 255.0F, 0, 0, 1});
        Package package;
        const Ref<Seb> seb =
            package.Make(SebWriter().Head(1, 1).Layer(1).BlendedPicture(0, 0, 0, 0, 0, 0, 4, 1, blend, alpha));
        painting.G().SetRenderMode(Graphics::OP_REPL, ratio, 0);
        seb->Draw(painting.G(), 8, 8, 0);
        EXPECT_NEAR(painting.At(9, 8).r, red, 1) << blend << " " << alpha << " " << ratio;
        // The piece's own blending must not stay behind in the context.
        EXPECT_EQ(painting.G().GetRenderModeOperator(), Graphics::OP_REPL);
    }
}

TEST(SebImages, MayBeReplacedOrMissing) {
    Painting painting;
    Package package;
    // The package holds one image, so number 7 is missing, and the first drawing leaves the pixel
    // black without an exception.
    const Ref<Seb> seb = package.Make(SebWriter().Head(1, 1).Layer(1).Picture(0, 7, 0, 0, 0, 0, 4, 3));
    seb->Draw(painting.G(), 8, 8, 0);
    EXPECT_EQ(painting.At(8, 8).r, 0);
    package.CustomImages()[7] = Sheet();
    // The same animation now finds its image, so the number is looked up when it is drawn and not
    // when it is loaded.
    seb->Draw(painting.G(), 8, 8, 0);
    EXPECT_EQ(painting.At(8, 8).r, 255);
}

TEST(RenderContents, GiveTheirMethodItsPlace) {
    Painting painting;
    RectF place;
    const RenderContents contents([&](Graphics&, const RectF& rect) { place = rect; }, Rect(2, 3, 10, 10));
    contents.Draw(painting.G(), 100, 50);
    EXPECT_EQ(place, RectF(102, 53, 10, 10));
    // Made from an animation, the contents take the bounds of its picture, with the offset of 1.
    EXPECT_EQ(RenderContents(Package().Letter()).Rectangle, Rect(1, 0, 4, 3));
}

TEST(SebAnchor, WrapsTheFrameBeforeItMeasures) {
    Painting painting;
    Package package;
    const Ref<Seb> seb =
        package.Make(SebWriter().Head(1, 2).Layer(2).Picture(0, 0, 0, 0, 0, 0, 1, 1).Picture(1, 0, 3, 0, 0, 0, 1, 1));
    // Frame 2 of two is frame 0 again, whose piece lies at 0. Measured by frame 1, the piece would
    // be moved by 3 and miss 8, 8.
    seb->DrawAnchor(painting.G(), 8, 8, 2, Graphics::ANCHOR_DEFAULT);
    EXPECT_GT(painting.At(8, 8).r, 0);
}

}  // namespace
}  // namespace sorel
