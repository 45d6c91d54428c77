/*
 * Does the arithmetic of the 2D transform in place on nine floats, and each changing method
 * returns the matrix for chaining. Translation and scale touch just the entries they need, while
 * rotation goes through the full product. Arguments are checked before the first write, so a call
 * that throws leaves the matrix as it was.
 */
#include "graphics/Matrix.h"

#include <algorithm>
#include <cmath>

#include "base/math/FastMath.h"
#include "core/Exception.h"

namespace sorel::varnu::ui {
namespace {

void CheckNumbers(float x, float y) {
    if (std::isnan(x) || std::isnan(y)) throw ArgumentException();
}

// Runs as an argument of the copy, so ten values throw before one is written. A shorter list
// leaves the entries behind it alone.
size_t CheckCount(size_t count) {
    if (count > 9) throw ArgumentException("A matrix has nine values.");
    return count;
}

// With points as rows, the first row is where (1, 0) goes: at 90 degrees to (0, 1).
Matrix Rotation(float angle) {
    if (std::isnan(angle)) throw ArgumentException();
    const float s = FastMath::Sin(angle), c = FastMath::Cos(angle);
    return Matrix().SetValues(std::array{c, s, 0.0f, -s, c, 0.0f, 0.0f, 0.0f, 1.0f});
}

}  // namespace

Matrix& Matrix::SetValues(std::span<const float> values) {
    std::copy_n(values.begin(), CheckCount(values.size()), mtx_.begin());
    return *this;
}

void Matrix::GetValues(std::span<float> values) const {
    std::copy_n(mtx_.begin(), CheckCount(values.size()), values.begin());
}

Matrix& Matrix::PostConcat(const Matrix& other) {
    // Collected apart, since the old entries are needed until the end and other may be this same
    // matrix.
    std::array<float, 9> product;
    for (size_t i = 0; i < 9; i += 3) {
        for (size_t j = 0; j < 3; j++) {
            product[i + j] =
                mtx_[i] * other.mtx_[j] + mtx_[i + 1] * other.mtx_[3 + j] + mtx_[i + 2] * other.mtx_[6 + j];
        }
    }
    mtx_ = product;
    return *this;
}

Matrix& Matrix::PreConcat(const Matrix& other) { return *this = Matrix(other).PostConcat(*this); }

Matrix& Matrix::PostTranslate(float x, float y) {
    CheckNumbers(x, y);
    for (size_t i = 0; i < 9; i += 3) {
        mtx_[i] += x * mtx_[i + 2];
        mtx_[i + 1] += y * mtx_[i + 2];
    }
    return *this;
}

// The shift passes through the matrix: after a scale by 2, x = 10 adds 20 to entry 6, where
// PostTranslate adds 10.
Matrix& Matrix::PreTranslate(float x, float y) {
    CheckNumbers(x, y);
    for (size_t i = 0; i < 3; i++) mtx_[6 + i] += x * mtx_[i] + y * mtx_[3 + i];
    return *this;
}

// A pivot moves to the origin and back; one that lies there costs nothing.
Matrix& Matrix::PostScale(float x, float y, float px, float py) {
    CheckNumbers(x, y);
    const bool pivot = px != 0 || py != 0;
    if (pivot) PostTranslate(-px, -py);
    for (size_t i = 0; i < 9; i += 3) {
        mtx_[i] *= x;
        mtx_[i + 1] *= y;
    }
    return pivot ? PostTranslate(px, py) : *this;
}

Matrix& Matrix::PreScale(float x, float y, float px, float py) {
    CheckNumbers(x, y);
    const bool pivot = px != 0 || py != 0;
    // What is prepended last acts first, so the pivot's shifts come in the opposite order to
    // PostScale.
    if (pivot) PreTranslate(px, py);
    for (size_t i = 0; i < 3; i++) {
        mtx_[i] *= x;
        mtx_[3 + i] *= y;
    }
    return pivot ? PreTranslate(-px, -py) : *this;
}

Matrix& Matrix::PostRotate(float angle, float px, float py) {
    // Made first, so that a NaN angle throws before the pivot shift has changed anything.
    const Matrix rotation = Rotation(angle);
    const bool pivot = px != 0 || py != 0;
    if (pivot) PostTranslate(-px, -py);
    PostConcat(rotation);
    return pivot ? PostTranslate(px, py) : *this;
}

Matrix& Matrix::PreRotate(float angle, float px, float py) {
    const Matrix rotation = Rotation(angle);
    const bool pivot = px != 0 || py != 0;
    if (pivot) PreTranslate(px, py);
    PreConcat(rotation);
    return pivot ? PreTranslate(-px, -py) : *this;
}

void Matrix::MapPoints(std::span<const float> source, std::span<float> target) const {
    if (source.size() % 2 != 0 || target.size() < source.size()) {
        ThrowIndexOutOfRange(static_cast<long long>(source.size()), static_cast<long long>(target.size()));
    }
    for (size_t i = 0; i < source.size(); i += 2) {
        // Both are read before either is written, so source and target may be the same span.
        float x = source[i], y = source[i + 1];
        MapPoints(x, y);
        target[i] = x;
        target[i + 1] = y;
    }
}

}  // namespace sorel::varnu::ui
