/*
 * Compares what Graphics paints with expected pixels, read back from a small headless picture.
 * Each shape, the figure clip and each render mode are drawn twice, once directly and once between
 * BeginGLRender and EndGLRender, and both ways must give the same result. A new Painting for each
 * run keeps colour, clip and matrix from leaking into the next.
 */
#include <gtest/gtest.h>

#include <functional>

#include "graphics/Matrix.h"
#include "graphics/Painting.h"

namespace sorel {
namespace {

struct ShapeCase {
    const char* name;
    std::function<void(Graphics&)> draw;
    // Starts with a line break, as Painting::Rows puts one before each row.
    std::string rows;  // from (8, 8) on
};

TEST(Shapes, CoverExactlyTheirPixels) {
    // The rectangles differ in what their numbers mean: DrawRect with 4 by 2 covers 5 by 3 pixels,
    // DrawRect2 covers just its size, and DrawRectPoint leaves out its end point. For filled
    // shapes the pixel's centre decides: the triangle's first row has centres up to 3.5 + 0.5 = 4,
    // still below 4.5, hence four pixels.
    const ShapeCase cases[] = {
        {"FillRect", [](Graphics& g) { g.FillRect(10, 9, 3, 1); }, R"(
........
..###...
........
........
........
........)"},
        {"DrawRect", [](Graphics& g) { g.DrawRect(10, 10, 4, 2); }, R"(
........
........
..#####.
..#...#.
..#####.
........)"},
        {"DrawRect2", [](Graphics& g) { g.DrawRect2(10, 10, 4, 3); }, R"(
........
........
..####..
..#..#..
..####..
........)"},
        {"DrawRectPoint", [](Graphics& g) { g.DrawRectPoint(10, 10, 14, 13); }, R"(
........
........
..####..
..#..#..
..####..
........)"},
        {"an upright line has both its ends", [](Graphics& g) { g.DrawLine(9, 9, 13, 9, 1); }, R"(
........
.#####..
........
........
........
........)"},
        {"a wide line lies more on its left side", [](Graphics& g) { g.DrawLine(10, 11, 14, 11, 3); }, R"(
........
..####..
..####..
..####..
........
........)"},
        {"FillTriangle", [](Graphics& g) { g.FillTriangle(8, 8, 12.5F, 8, 8, 12.5F); }, R"(
####....
###.....
##......
#.......
........
........)"},
        {"a pie is a quarter", [](Graphics& g) { g.FillArc(4, 8, 8, 8, 0, 90); }, R"(
##......
###.....
####....
####....
........
........)"},
        {"a round rectangle without a radius", [](Graphics& g) { g.FillRoundRect(9, 9, 4, 3, 0); }, R"(
........
.####...
.####...
.####...
........
........)"},
        {"under a matrix about its own position",
         [](Graphics& g) {
             // The scale names (0, 0) as its centre, yet the rectangle still starts at column 10,
             // not 20. Only its extent doubles, from 3 columns to 6.
             g.PushMatrix(Matrix::Scale(2, 1, 0, 0));
             g.DrawRect(10, 10, 2, 2);
             g.PopMatrix();
         },
         R"(
........
........
..######
..##..##
..######
........)"},
        {"inside the clip only",
         [](Graphics& g) {
             g.SetClip(10, 9, 3, 2);
             g.FillRect(0, 0, 60, 60);
             g.ClearClip();
             // Lies outside the former clip, so it appears only if ClearClip took effect.
             g.FillRect(8, 13, 1, 1);
         },
         R"(
........
..###...
..###...
........
........
#.......)"},
    };
    for (const ShapeCase& shape : cases) {
        for (const bool batched : {false, true}) {
            Painting picture;
            Graphics& g = picture.G();
            if (batched) g.BeginGLRender(true);
            g.SetColor(Graphics::RED);
            shape.draw(g);
            // Called in both modes, and before the pixels are read.
            g.EndGLRender(true);
            EXPECT_EQ(picture.Rows(8, 8, 8, 6), shape.rows) << shape.name << (batched ? ", batched" : "");
        }
    }
}

TEST(Shapes, AFigureClipsWhatFollows) {
    for (const bool batched : {false, true}) {
        Painting picture;
        Graphics& g = picture.G();
        if (batched) g.BeginGLRender(true);
        g.SetColor(Graphics::RED);
        g.SetClip(8, 8, 7, 5);
        // What is drawn between Begin and End shapes the clip and leaves no colour. With the mode
        // set to false the 2 by 2 rectangle is cut out, so the later fill covers the 7 by 5 clip
        // except for columns 10 and 11 of rows 9 and 10.
        g.SetFigureClipBegin(false);
        g.SetFigureClipMode(false);
        g.FillRect(10, 9, 2, 2);  // a hole
        g.SetFigureClipEnd();
        g.FillRect(0, 0, 60, 60);
        g.ClearFigureClip();
        g.EndGLRender(true);
        EXPECT_EQ(picture.Rows(8, 8, 8, 6), R"(
#######.
##..###.
##..###.
#######.
#######.
........)") << batched;
    }
}

// What one white rectangle makes of a grey target.
TEST(Shapes, RenderModesMixAsTheySay) {
    struct Mode {
        int op, src, dst;
        int expected;
    };
    const int source = 180;
    const int target = 150;
    // With source 180 and target 150, adding with 100 and 200 gives 48000 / 255 = 188, and
    // subtracting gives 12000 / 255 = 47. The full sum of 330 has to stop at 255.
    const Mode modes[] = {
        {Graphics::OP_REPL, 255, 0, source},
        {Graphics::OP_REPL, 128, 0, source * 128 / 255},
        {Graphics::OP_ADD, 100, 200, (target * 200 + source * 100) / 255},
        {Graphics::OP_ADD, 255, 255, 255},
        {Graphics::OP_ADD, 128, 128, (target * 127 + source * 128) / 255},
        {Graphics::OP_SUB, 100, 200, (target * 200 - source * 100) / 255},
        {Graphics::OP_SUB, 100, 255, target - source * 100 / 255},
        {Graphics::OP_SUB, 0, 255, target},
    };
    for (const Mode& mode : modes) {
        for (const bool batched : {false, true}) {
            Painting picture({target / 255.0F, 0, 0, 1});
            Graphics& g = picture.G();
            if (batched) g.BeginGLRender(true);
            g.SetRenderMode(mode.op, mode.src, mode.dst);
            g.SetColor(source, 0, 0);
            g.FillRect(0, 0, 4, 4);
            g.EndGLRender(true);
            // Allows one step either way, as the expected values are cut off by integer division.
            EXPECT_NEAR(picture.At(1, 1).r, mode.expected, 1)
                << mode.op << ' ' << mode.src << ' ' << mode.dst << (batched ? ", batched" : "");
            EXPECT_EQ(g.GetRenderModeOperator(), mode.op);
        }
    }
}

}  // namespace
}  // namespace sorel
