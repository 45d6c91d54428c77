/*
 * Draws small images through Graphics and compares the resulting pixels. A table pairs each
 * drawing with the picture it should leave, and each case runs three ways: directly, batched
 * between BeginGLRender and EndGLRender, and into an offscreen whose image is then drawn onto a
 * painting. The colour tests look at single pixels over a grey ground instead, and the last test
 * uses an image as a clip for another.
 */
#include <gtest/gtest.h>

#include <functional>

#include "core/Argb.h"
#include "graphics/Matrix.h"
#include "graphics/OptionWriter.h"
#include "graphics/Painting.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"

namespace sorel {
namespace {

constexpr int RED = Graphics::RED;

// As it is written: a red pixel for each #.
Ref<Image> Make(const std::string& rows) {
    const int width = static_cast<int>(rows.find('\n'));
    // Needs rows of equal width that each end in a newline. A 4 × 2 picture is a text of 10
    // characters, and 10 / 5 gives 2 rows of 4 pixels; without the last newline 9 / 5 would give
    // one row, too few for the loop below.
    Array<int> pixels(static_cast<int>(rows.size()) / (width + 1) * width);
    int next = 0;
    for (const char c : rows) {
        if (c != '\n') pixels[next++] = c == '#' ? RED : 0;
    }
    const Ref<Image> image = Image::CreateImage(width, next / width, Image::Format::ARGB32);
    image->SetARGBPixels(0, 0, width, image->Height(), pixels);
    return image;
}

// Looks different after each mirroring or turn, so a wrong one cannot pass unnoticed.
Ref<Image> Letter() {
    return Make(
        "####\n"
        "#...\n");
}

// A picture of 6 × 2 pixels: the left half of its blocks from itself, the right one, upside down, from another image.
Ref<Image> Assembled() {
    // Static, so that the pointer given to LoadOptimize stays valid after the return.
    static const Array<Ref<Image>> sources = {
        Make("#..\n"
             "###\n")};
    const Ref<Image> image = Make(
        "..###\n"
        "..#..\n");
    // Blocks of 3 × 2 pixels, two columns, one row, then the number of pieces before each block. A
    // piece names its source (-1 is the image itself), its place in the block, its place in the
    // source and its size. The first takes columns 2 to 4 of the image, the other two swap the
    // rows of the source. Both halves thus become ### over #.., and the result is 6 wide although
    // the image has just 5 columns.
    image->LoadOptimize(OptionWriter()
                            .Bytes({3, 2, 2, 1, 1})
                            .Piece({-1, 0, 0, 2, 0, 3, 2})
                            .Bytes({2})
                            .Piece({0, 0, 1, 0, 0, 3, 1})
                            .Piece({0, 0, 0, 0, 1, 3, 1}),
                        &sources);
    return image;
}

struct DrawCase {
    const char* name;
    std::function<void(Graphics&)> draw;
    // Begins with a newline, as the first row of each raw string stands on the line after its
    // bracket. Rows returns its text in the same form.
    std::string rows;  // from (8, 8) on
};

// Mirroring keeps the area of 4 × 2 pixels. The turn goes about its middle, (11, 10), and so
// covers 2 × 4 pixels from (10, 8), with the upper row of the letter as the left column.
void DrawFlipped(Graphics& g, int mode) {
    g.SetFlipMode(mode);
    g.DrawImage(Letter(), 9, 9);
    g.SetFlipMode(Graphics::FLIP_NONE);
}

TEST(ImageDrawing, CoversExactlyItsPixels) {
    // An image at (9, 9) leaves a row and a column of dots before it, so a shift by one pixel
    // shows. When repeated, the pattern starts at column 1 of the letter, so the # of its second
    // row appears at 4 - 1 = 3, and the area is cut after 7 columns and 5 rows. The quarter that
    // begins at 90 degrees is the upper left one.
    const DrawCase CASES[] = {
        {"whole", [](Graphics& g) { g.DrawImage(Letter(), 9, 9); }, R"(
........
.####...
.#......
........
........)"},
        {"a part", [](Graphics& g) { g.DrawImage(Letter(), 9, 9, 2, 0, 2, 2); }, R"(
........
.##.....
........
........
........)"},
        {"scaled", [](Graphics& g) { g.DrawScaledImage(Letter(), 8, 8, 8, 4, 0, 0, 4, 2); }, R"(
########
########
##......
##......
........)"},
        {"mirrored", [](Graphics& g) { DrawFlipped(g, Graphics::FLIP_HORIZONTAL); }, R"(
........
.####...
....#...
........
........)"},
        {"upside down", [](Graphics& g) { DrawFlipped(g, Graphics::FLIP_VERTICAL); }, R"(
........
.#......
.####...
........
........)"},
        {"both", [](Graphics& g) { DrawFlipped(g, Graphics::FLIP_ROTATE); }, R"(
........
....#...
.####...
........
........)"},
        {"turned", [](Graphics& g) { DrawFlipped(g, Graphics::FLIP_ROTATE_RIGHT); }, R"(
..#.....
..#.....
..#.....
..##....
........)"},
        {"at half its size, mirrored where it lies",
         [](Graphics& g) {
             const Ref<Image> image = Make("########\n########\n##......\n##......\n");
             // Makes the 8 × 4 pixels count as 4 × 2, which is the size drawn when none is given.
             image->SetStandardResolution(4, 2);
             g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
             g.DrawImage(image, 9, 9);
             g.SetFlipMode(Graphics::FLIP_NONE);
             g.DrawImage(image, 9, 12, 0, 0, 2, 2);
         },
         R"(
........
.####...
....#...
........
.##.....)"},
        {"inside the image clip",
         [](Graphics& g) {
             g.SetImageClip(10, 8, 2, 2);
             g.DrawImage(Letter(), 9, 9);
             g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
             // The clip is not mirrored with the image: of columns 9 to 12, those from 11 on
             // remain.
             g.SetImageClip(11, 0, 20, 50);
             g.DrawImage(Letter(), 9, 11);
         },
         R"(
........
..##....
........
...##...
....#...)"},
        {"under a matrix about its own corner",
         [](Graphics& g) {
             // Scales from the corner of the image. About the origin of the target, y = 8 would
             // become 16 and leave the compared rows.
             g.PushMatrix(Matrix::Scale(1, 2, 0, 0));
             g.DrawImage(Letter(), 9, 8);
             g.PopMatrix();
         },
         R"(
.####...
.####...
.#......
.#......
........)"},
        {"not where it is culled, but under a matrix",
         [](Graphics& g) {
             g.SetCulling(30, 30, 10, 10);
             g.DrawImage(Letter(), 8, 8);
             // Even a matrix pushed without arguments turns culling off, so this copy appears
             // although it also lies outside the area.
             g.PushMatrix();
             g.DrawImage(Letter(), 8, 11);
             g.PopMatrix();
         },
         R"(
........
........
........
####....
#.......)"},
        {"put together from two images", [](Graphics& g) { g.DrawImage(Assembled(), 8, 9); }, R"(
........
######..
#..#....
........
........)"},
        {"put together under a matrix",
         [](Graphics& g) {
             // (3, 1) is the middle of the 6 × 2 picture, so half a turn leaves it in its place.
             g.PushMatrix(Matrix::Rotate(180, 3, 1));
             g.DrawImage(Assembled(), 8, 8);
             g.PopMatrix();
         },
         R"(
..#..#..
######..
........
........
........)"},
        {"put together and mirrored",
         [](Graphics& g) {
             // Applies to the pieces as well as to their places: in the second row the # moves
             // from columns 0 and 3 to 5 and 2.
             g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
             g.DrawImage(Assembled(), 8, 9);
         },
         R"(
........
######..
..#..#..
........
........)"},
        {"put together and disposed",
         [](Graphics& g) {
             const Ref<Image> image = Assembled();
             image->Dispose();
             // Neither the whole nor a part may draw anything now, not even the half that comes
             // from the other image.
             g.DrawImage(image, 8, 9);
             g.DrawImage(image, 8, 9, 0, 0, 3, 2);
         },
         R"(
........
........
........
........
........)"},
        {"repeated", [](Graphics& g) { g.DrawImageRepeat(Letter(), 8, 8, 1, 0, 7, 5); }, R"(
#######.
...#....
#######.
...#....
#######.)"},
        {"a quarter", [](Graphics& g) { g.DrawImageArc(Make("####\n####\n####\n####\n"), 8, 8, 90, 90); }, R"(
##......
##......
........
........
........)"},
    };
    for (const DrawCase& test : CASES) {
        for (const bool batched : {false, true}) {
            // New for each run, since some cases leave a flip mode, a clip or a culling area
            // behind.
            Painting picture;
            Graphics& g = picture.G();
            if (batched) g.BeginGLRender(true);
            test.draw(g);
            g.EndGLRender(true);
            EXPECT_EQ(picture.Rows(8, 8, 8, 5), test.rows) << test.name << (batched ? ", batched" : "");
        }
        Painting picture;
        // As large as a painting, so the positions used by a case mean the same in both.
        const Ref<Image> target = Image::CreateImage(Painting::SIZE, Painting::SIZE, Image::Format::ARGB32);
        Offscreen::Render(target, [&](Graphics& g, Offscreen&) {
            test.draw(g);
            return true;
        });
        picture.G().DrawImage(target, 0, 0);
        EXPECT_EQ(picture.Rows(8, 8, 8, 5), test.rows) << test.name << ", in an offscreen";
    }
}

// What becomes of one pixel, and of the next one, for which the passes are remembered.
TEST(ImageDrawing, FollowsTheModes) {
    using Pixel = host::Texture2D::Pixel;
    // The colour is (200, 100, 50) over a ground of 100. The two numbers of SetRenderMode weigh
    // source and ground out of 255: 51 and 204 give red 200 × 0.2 + 100 × 0.8 = 120, and OP_SUB
    // with 102 gives 100 - 200 × 0.4 = 20. Sums stop at 255. Grey is the plain mean, 350 / 3 or
    // about 117.
    const struct {
        const char* name;
        std::function<void(Graphics&)> set;
        int source;
        Pixel expected;
    } CASES[] = {
        {"opaque", [](Graphics&) {}, Argb(0xFFC86432), {200, 100, 50, 255}},
        {"translucent", [](Graphics&) {}, Argb(0x80C86432), {150, 100, 75, 255}},
        {"half as strong",
         [](Graphics& g) { g.SetRenderMode(Graphics::OP_ADD, 128, 127); },
         Argb(0xFFC86432),
         {150, 100, 75, 255}},
        {"added",
         [](Graphics& g) { g.SetRenderMode(Graphics::OP_ADD, 255, 255); },
         Argb(0xFFC86432),
         {255, 200, 150, 255}},
        {"added in two passes",
         [](Graphics& g) { g.SetRenderMode(Graphics::OP_ADD, 51, 204); },
         Argb(0xFFC86432),
         {120, 100, 90, 255}},
        {"taken away",
         [](Graphics& g) { g.SetRenderMode(Graphics::OP_SUB, 102, 255); },
         Argb(0xFFC86432),
         {20, 60, 80, 255}},
        {"tinted",
         [](Graphics& g) { g.SetBlendMode(Graphics::BLEND_COLOR, 0, 0, 250, 128); },
         Argb(0xFFC86432),
         {100, 50, 150, 255}},
        {"darkened",
         [](Graphics& g) { g.SetBlendMode(Graphics::BLEND_LIGHT, 128, 255, 255, 255); },
         Argb(0xFFC86432),
         {100, 100, 50, 255}},
        {"grey",
         [](Graphics& g) { g.SetBlendMode(Graphics::BLEND_GRAYSCALE, 0); },
         Argb(0xFFC86432),
         {117, 117, 117, 255}},
    };
    for (const auto& [name, set, source, expected] : CASES) {
        for (const bool batched : {false, true}) {
            Painting picture({100 / 255.0F, 100 / 255.0F, 100 / 255.0F, 1});
            Graphics& g = picture.G();
            const Ref<Image> image = Image::CreateImage(1, 1, Image::Format::ARGB32);
            image->EraseColor(source);
            if (batched) g.BeginGLRender(true);
            set(g);
            g.DrawImage(image, 2, 2);
            g.DrawImage(image, 4, 2);
            g.EndGLRender(true);
            for (const int x : {2, 4}) {
                const Pixel pixel = picture.At(x, 2);
                // One step is allowed for rounding, as 128 / 255 is not quite a half: 200 becomes
                // 100.4.
                EXPECT_NEAR(pixel.r, expected.r, 1) << name << x << (batched ? ", batched" : "");
                EXPECT_NEAR(pixel.g, expected.g, 1) << name << x << (batched ? ", batched" : "");
                EXPECT_NEAR(pixel.b, expected.b, 1) << name << x << (batched ? ", batched" : "");
            }
        }
    }
}

// Its opaque and its translucent pixels are drawn one after the other.
TEST(ImageDrawing, AMixedPictureDimsItsTargetBeforeItIsAdded) {
    const Ref<Image> image = Image::CreateImage(2, 1, Image::Format::ARGB32);
    image->SetARGBPixels(0, 0, 2, 1, {Argb(0xFF643200), Argb(0x80643200)});
    Painting picture({100 / 255.0F, 100 / 255.0F, 100 / 255.0F, 1});
    Graphics& g = picture.G();
    g.BeginGLRender(true);
    g.SetRenderMode(Graphics::OP_ADD, 255, 128);
    g.DrawImage(image, 2, 2);
    g.EndGLRender(true);
    // The opaque pixel halves the ground to 50 and adds 100. The other covers by half, so the
    // ground loses a quarter and 50 is added. Each pass may dim just the ground under its own
    // pixels, or one of them would come out too dark.
    EXPECT_NEAR(picture.At(2, 2).r, 50 + 100, 1);
    EXPECT_NEAR(picture.At(3, 2).r, 75 + 50, 1);
}

TEST(ImageDrawing, AnImageClipsWhatFollows) {
    for (const bool batched : {false, true}) {
        Painting picture;
        Graphics& g = picture.G();
        if (batched) g.BeginGLRender(true);
        g.SetFigureClipBegin(true);
        g.DrawImage(Letter(), 9, 9);
        g.SetFigureClipEnd();
        // One red pixel stretched over 60 × 60. Red outside the shape of the letter would mean
        // that its transparent pixels had opened the clip too.
        g.DrawScaledImage(Make("#\n"), 0, 0, 60, 60, 0, 0, 1, 1);
        g.ClearFigureClip();
        g.EndGLRender(true);
        EXPECT_EQ(picture.Rows(8, 8, 8, 3), R"(
........
.####...
.#......)") << batched;
    }
}

}  // namespace
}  // namespace sorel
