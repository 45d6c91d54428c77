/*
 * Checks the affine matrix and the fixed-point image transform by sending points through them and
 * comparing the results. Map is the common path: it builds nothing itself, it only passes a point
 * through a finished matrix. The expected numbers pin down the order in which chained steps act,
 * because most of them would differ if two steps changed places.
 */
#include "graphics/Matrix.h"

#include <gtest/gtest.h>

#include <limits>

#include "core/Exception.h"
#include "graphics/image/ImageTransform.h"

namespace sorel {
namespace {

std::array<float, 2> Map(const Matrix& matrix, float x, float y) {
    matrix.MapPoints(x, y);
    return {x, y};
}
using P = std::array<float, 2>;

TEST(Matrix, OrderOfItsSteps) {
    EXPECT_TRUE(Matrix::Rotate(0, 0, 0).IsIdentity());
    EXPECT_EQ(Map(Matrix::Translate(5, 7).PostScale(2, 2, 0, 0), 0, 0), (P{10, 14}));
    EXPECT_EQ(Map(Matrix::Translate(5, 7).PreScale(2, 2, 0, 0), 1, 1), (P{7, 9}));
    // Pre steps act on the point before what is already there, the last one first: (3, 4) is
    // scaled about (3, 3) to (3, 5), moved to (4, 6), then to (9, 13).
    EXPECT_EQ(Map(Matrix::Translate(5, 7).PreTranslate(1, 1).PreScale(2, 2, 3, 3), 3, 4), (P{9, 13}));
    EXPECT_EQ(Map(Matrix::Scale(2, 3, 10, 10), 11, 11), (P{12, 13}));
    EXPECT_EQ(Map(Matrix().SetConcat(Matrix::Translate(1, 0), Matrix::Scale(2, 2, 0, 0)), 0, 0), (P{2, 0}));

    const P turned = Map(Matrix::Rotate(90, 10, 10), 15, 10);
    EXPECT_NEAR(turned[0], 10, 1e-5);
    EXPECT_NEAR(turned[1], 15, 1e-5) << "the x axis turns towards y";
    Matrix pre = Matrix::Scale(2, 2, 0, 0);
    EXPECT_NEAR(Map(pre.PreRotate(90, 10, 10), 15, 10)[1], 30, 1e-5);

    float points[] = {0, 0, 1, 1};
    Matrix::Translate(3, 4).MapPoints(points);
    EXPECT_EQ(points[2], 4);
    EXPECT_EQ(points[3], 5);
}

TEST(Matrix, NoNumberChangesNothing) {
    constexpr float NONE = std::numeric_limits<float>::quiet_NaN();
    Matrix matrix = Matrix::Translate(1, 2);
    const Matrix before = matrix;
    EXPECT_THROW(matrix.PostTranslate(NONE, 0), ArgumentException);
    EXPECT_THROW(matrix.PreScale(1, 1, 0, NONE), ArgumentException);
    EXPECT_THROW(matrix.PostRotate(NONE, 5, 5), ArgumentException);
    EXPECT_THROW(matrix.SetValues(std::array<float, 10>{}), ArgumentException);
    // Equality with the copy proves that each rejected call threw before it had written anything.
    EXPECT_EQ(matrix, before);
    EXPECT_NO_THROW(matrix.PostTranslate(std::numeric_limits<float>::infinity(), 0));
}

TEST(ImageTransform, PlacesAPicture) {
    using varnu::ui::ImageTransform;
    ImageTransform transform;
    EXPECT_EQ(transform.GetTransform(), (std::array{4096, 0, 0, 0, 4096, 0}));
    transform.SetPosition(10, 20);
    transform.SetRotate(90);
    // 4096 stands for one, so position 10 is stored as 40960 and 20 as 81920.
    EXPECT_EQ(transform.GetTransform(), (std::array{0, -4096, 40960, 4096, 0, 81920}));
    EXPECT_EQ(ImageTransform::GetPoint(10, 20, 2, 2, 0, 3, -4), (std::array{16, 12}));
}

}  // namespace
}  // namespace sorel
