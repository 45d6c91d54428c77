/*
 * Pins down how Graphics turns drawing units into screen points, and how its clips, colours and
 * blend modes behave. Each test draws on a Painting of its own and mostly asks GetTransPoint where
 * a point would land, so the order in which origin, scale, matrices and frames act can be read
 * from the numbers.
 */
#include "graphics/Graphics.h"

#include <gtest/gtest.h>

#include "graphics/Matrix.h"
#include "graphics/Painting.h"

namespace sorel {
namespace {

using Point2 = std::array<float, 2>;

void ExpectNear(const Point2& point, float x, float y) {
    EXPECT_NEAR(point[0], x, 0.001);
    EXPECT_NEAR(point[1], y, 0.001);
}

// The point (1, 1) moves by the origin to (11, 21), doubles at 200 percent to (22, 42) and moves
// by the render rect's corner to (27, 48).
TEST(Graphics, OriginThenScaleThenRenderRect) {
    Painting picture;
    Graphics& g = picture.G();
    g.SetRenderRect(5, 6, 20, 20);
    g.SetOrigin(10, 20);
    ExpectNear(g.GetTransPoint(0, 0), 15, 26);
    g.Scale(200);
    ExpectNear(g.GetTransPoint(1, 1), 27, 48);

    // A new rect is measured in scaled units, so all four numbers double. It does not start from
    // the old rect's corner, and it sets the origin back to 0.
    g.SetRenderRect(10, 10, 100, 50);
    EXPECT_EQ(g.GetRenderRect(), (std::array<float, 4>{20, 20, 200, 100}));
    EXPECT_EQ(g.GetOriginX(), 0);
}

TEST(Graphics, TheLastMatrixActsFirst) {
    Painting picture;
    Graphics& g = picture.G();
    g.SetOrigin(1, 0);
    g.PushMatrix(Matrix::Translate(10, 0));
    g.PushMatrix(Matrix::Scale(2, 2, 0, 0));
    // The scale, pushed last, makes (3, 4) into (6, 8); the translation then gives (16, 8), and
    // the origin comes after the matrices with (17, 8).
    ExpectNear(g.GetTransPoint(3, 4), 17, 8);
    // Goes between the two: after the scale but before the first translation, so its 5 is not
    // doubled.
    g.InsertMatrix(1, Matrix::Translate(0, 5));
    ExpectNear(g.GetTransPoint(3, 4), 17, 13);
    g.RemoveMatrix(0);
    ExpectNear(g.GetTransPoint(3, 4), 7, 13);
    g.PopMatrix();
    g.PopMatrix();
    // Two matrices are left after RemoveMatrix, so this third pop meets an empty stack and must
    // change nothing.
    g.PopMatrix();
    ExpectNear(g.GetTransPoint(3, 4), 4, 4);
}

TEST(Graphics, AMatrixActsAboutThePrimitive) {
    Painting picture;
    Graphics& g = picture.G();
    float x = 20;
    float y = 30;
    EXPECT_FALSE(g.BeginRenderMatrix(x, y));
    EXPECT_EQ(x, 20);

    g.PushMatrix(Matrix::Scale(2, 2, 0, 0));
    const Matrix before = g.GetScreenMatrix();
    // With a matrix pushed, the position moves into the transform and the caller draws at 0. So
    // (1, 1) doubles to (2, 2) and lands at (22, 32); scaled about the screen's corner, (21, 31)
    // would have gone to (42, 62).
    EXPECT_TRUE(g.BeginRenderMatrix(x, y));
    EXPECT_EQ(x, 0);
    ExpectNear(g.GetTransPoint(1, 1), 22, 32);
    g.EndRenderMatrix();
    EXPECT_EQ(g.GetScreenMatrix(), before);
}

TEST(Graphics, FramesLieUnderTheirMatrices) {
    Painting picture;
    Graphics& g = picture.G();
    g.PushMatrix(Matrix::Scale(2, 2, 0, 0));
    g.BeginLocalCoordination(10, 20);
    ExpectNear(g.GetTransPoint(1, 1), 12, 22);
    g.PushMatrix(Matrix::Scale(3, 3, 0, 0));
    g.BeginLocalCoordination(1, 0);  // moves what was pushed in the frame, in the frame's own units
    // From the inside out: times 3 gives (3, 3), the inner frame (4, 3), the outer scale (8, 6)
    // and the outer frame (18, 26).
    ExpectNear(g.GetTransPoint(1, 1), 18, 26);
    g.EndLocalCoordination();
    g.PopMatrix();
    g.EndLocalCoordination();
    ExpectNear(g.GetTransPoint(1, 1), 2, 2);
    EXPECT_FALSE(g.CheckLocalCoordinate());
}

TEST(Graphics, ColoursAndAnchors) {
    EXPECT_EQ(Graphics::GetColorOfRGB(300, -5, 128), Argb(0xFFFF0080));
    // Parts above 1 are cut to 1, and a half is rounded down: 127.5 becomes 7F.
    EXPECT_EQ(Graphics::ColorToArgb({1.5F, 0.5F, 0, 1}), Argb(0xFFFF7F00));
    EXPECT_EQ(Graphics::ColorToArgb(Graphics::ArgbToColor(0x12345678)), 0x12345678);
    // Centre wins over right, which would give 5. Half of 5 is taken as 2, hence 8 on both axes.
    EXPECT_EQ(Graphics::GetAnchorPosition(10, 10, 5, 5,
                                          Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE),
              (std::array{8, 8}));
}

TEST(Graphics, RenderModeFillsInItsRatios) {
    Painting picture;
    Graphics& g = picture.G();
    const auto ratios = [&] { return std::array{g.GetRenderModeSrcRatio(), g.GetRenderModeDstRatio()}; };
    g.SetRenderMode(Graphics::OP_ADD, 128, 128);
    // For OP_ADD the second ratio comes out as what is left of 255, even where 128 was asked for;
    // OP_SUB below gets the full 255.
    EXPECT_EQ(ratios(), (std::array{128, 127}));
    g.SetRenderMode(Graphics::OP_ADD, 100);
    EXPECT_EQ(ratios(), (std::array{100, 155}));
    g.SetRenderMode(Graphics::OP_SUB, 100);
    EXPECT_EQ(ratios(), (std::array{100, 255}));
    EXPECT_THROW(g.SetBlendMode(4, 0), ArgumentException);
    EXPECT_THROW(g.SetBlendMode(-1, 0), ArgumentException);
}

TEST(Graphics, EndStatePopsWhatWasPushedSince) {
    Painting picture;
    Graphics& g = picture.G();
    g.PushClip(1, 1, 30, 30);
    g.BeginState();
    g.PushClip(2, 2, 20, 20);
    g.ClipRect(10, 10, 50, 50, true);
    // The pushed clip ends at 22, so starting from 10 there are 12 left.
    EXPECT_EQ(g.GetRenderRect(), (std::array<float, 4>{10, 10, 12, 12}));
    g.ClipRect(40, 40, 5, 5, true);
    // A clip that misses the present one gives a width of 0, not a negative one.
    EXPECT_EQ(g.GetRenderRect()[2], 0);
    g.PushBlendMode(Graphics::BLEND_LIGHT, Graphics::RED);
    g.PushMatrix();
    // Undoes a clip, a blend mode and a matrix that were never popped, and keeps the clip pushed
    // before BeginState.
    g.EndState();
    EXPECT_EQ(g.GetRenderRect(), (std::array<float, 4>{1, 1, 30, 30}));
    EXPECT_EQ(g.GetBlendMode(), Graphics::BLEND_NONE);
    EXPECT_FALSE(g.CheckLocalMatrix());
}

TEST(Graphics, StretchAreaSqueezesItsContent) {
    Painting picture;
    Graphics& g = picture.G();
    int x = 10;
    int width = 100;
    // Rewrites x and width for the caller, who then draws 200 units from 0. They are halved into
    // the 100 that were given: 200 lands at 10 + 100 = 110, and heights stay as they are.
    g.BeginStretchArea(x, width, 200);
    EXPECT_EQ(x, 0);
    EXPECT_EQ(width, 200);
    ExpectNear(g.GetTransPoint(0, 3), 10, 3);
    ExpectNear(g.GetTransPoint(200, 3), 110, 3);
    g.EndStretchArea();
    ExpectNear(g.GetTransPoint(200, 3), 200, 3);
}

}  // namespace
}  // namespace sorel
