#pragma once

#include <array>
#include <span>

namespace sorel::varnu::ui {

// The 2D transform of all drawing: nine floats row by row. A point is a row, (x, y, 1) times the matrix, so the
// translation stands in entries 6 and 7, and there is no perspective. A matrix is a value.
//
// Post... acts after what the matrix does already, Pre... before it, Set... instead of it. Angles are degrees and turn
// the x axis towards y: clockwise on the screen. A NaN fails with an ArgumentException and changes nothing.
class Matrix {
public:
    Matrix() = default;  // the identity

    Matrix& Reset() { return *this = Matrix(); }
    Matrix& Set(const Matrix& other) { return *this = other; }
    Matrix& SetValues(std::span<const float> values);  // as many as there are, at most nine
    void GetValues(std::span<float> values) const;
    const std::array<float, 9>& Values() const { return mtx_; }
    bool IsIdentity() const { return mtx_ == Matrix().mtx_; }
    bool operator==(const Matrix&) const = default;

    Matrix& PostConcat(const Matrix& other);
    Matrix& PreConcat(const Matrix& other);
    Matrix& SetConcat(const Matrix& a, const Matrix& b) { return Set(Matrix(a).PostConcat(b)); }  // first a, then b

    Matrix& PostTranslate(float x, float y);
    Matrix& PreTranslate(float x, float y);
    Matrix& SetTranslate(float x, float y) { return Reset().PostTranslate(x, y); }

    // About the pivot (px, py).
    Matrix& PostScale(float x, float y, float px, float py);
    Matrix& PreScale(float x, float y, float px, float py);
    Matrix& SetScale(float x, float y, float px, float py) { return Reset().PostScale(x, y, px, py); }
    Matrix& PostRotate(float angle, float px, float py);
    Matrix& PreRotate(float angle, float px, float py);
    Matrix& SetRotate(float angle, float px, float py) { return Reset().PostRotate(angle, px, py); }

    static Matrix Translate(float x, float y) { return Matrix().PostTranslate(x, y); }
    static Matrix Scale(float x, float y, float px, float py) { return Matrix().PostScale(x, y, px, py); }
    static Matrix Rotate(float angle, float px, float py) { return Matrix().PostRotate(angle, px, py); }

    // For a matrix that only the next call needs.
    static Matrix TranslateTemporary(float x, float y) { return Translate(x, y); }
    static Matrix ScaleTemporary(float x, float y, float px, float py) { return Scale(x, y, px, py); }
    static Matrix RotateTemporary(float angle, float px, float py) { return Rotate(angle, px, py); }

    void MapPoints(float& x, float& y) const {
        const float mappedX = mtx_[6] + (x * mtx_[0] + y * mtx_[3]);
        y = mtx_[7] + (x * mtx_[1] + y * mtx_[4]);
        x = mappedX;
    }
    void MapPoints(std::span<float> points) const { MapPoints(points, points); }  // x and y by turns
    void MapPoints(std::span<const float> source, std::span<float> target) const;

private:
    std::array<float, 9> mtx_{1, 0, 0, 0, 1, 0, 0, 0, 1};
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Matrix;
}
