#pragma once

#include "base/value/Point.h"
#include "base/value/ValueType.h"

namespace sorel::varnu::type {

struct RectF;

// Covers X up to but not including X + Width, and likewise down. A size of 0 or less contains no point.
struct Rect : ValueType<Rect> {
    int X = 0, Y = 0, Width = 0, Height = 0;

    static const Rect Null;

    constexpr Rect() = default;
    constexpr Rect(int x, int y, int width, int height, bool empty = false)
        : ValueType(empty), X(x), Y(y), Width(width), Height(height) {}
    constexpr void Set(int x, int y, int width, int height) { X = x, Y = y, Width = width, Height = height; }
    constexpr std::array<int, 4> Numbers() const { return {X, Y, Width, Height}; }

    constexpr int Left() const { return X; }
    constexpr int Top() const { return Y; }
    constexpr int Right() const { return X + Width; }
    constexpr int Bottom() const { return Y + Height; }
    constexpr void SetLeft(int left) { X = left; }
    constexpr void SetTop(int top) { Y = top; }
    constexpr void SetRight(int right) { Width = right - X; }      // X stays
    constexpr void SetBottom(int bottom) { Height = bottom - Y; }  // Y stays

    constexpr Point Center() const { return {X + Width / 2, Y + Height / 2, 0}; }
    constexpr bool Contains(int x, int y) const {
        return !IsEmpty() && X <= x && x < Right() && Y <= y && y < Bottom();
    }
};

struct RectF : ValueType<RectF> {
    float X = 0, Y = 0, Width = 0, Height = 0;

    static const RectF Null;

    constexpr RectF() = default;
    constexpr RectF(float x, float y, float width, float height, bool empty = false)
        : ValueType(empty), X(x), Y(y), Width(width), Height(height) {}
    constexpr RectF(const Rect& r)
        : RectF(static_cast<float>(r.X), static_cast<float>(r.Y), static_cast<float>(r.Width),
                static_cast<float>(r.Height), r.IsEmpty()) {}
    constexpr explicit operator Rect() const { return {ToInt(X), ToInt(Y), ToInt(Width), ToInt(Height), IsEmpty()}; }
    constexpr void Set(float x, float y, float width, float height) { X = x, Y = y, Width = width, Height = height; }
    constexpr std::array<float, 4> Numbers() const { return {X, Y, Width, Height}; }

    constexpr float Left() const { return X; }
    constexpr float Top() const { return Y; }
    constexpr float Right() const { return X + Width; }
    constexpr float Bottom() const { return Y + Height; }
    constexpr void SetLeft(float left) { X = left; }
    constexpr void SetTop(float top) { Y = top; }
    constexpr void SetRight(float right) { Width = right - X; }
    constexpr void SetBottom(float bottom) { Height = bottom - Y; }

    constexpr PointF Center() const { return {X + Width * 0.5f, Y + Height * 0.5f, 0}; }
    constexpr bool Contains(float x, float y) const {
        return !IsEmpty() && X <= x && x < Right() && Y <= y && y < Bottom();
    }
};

inline constexpr Rect Rect::Null(0, 0, 0, 0, true);
inline constexpr RectF RectF::Null(0, 0, 0, 0, true);

// All four numbers scaled, the position too; never empty. A whole rectangle stays whole with a whole factor.
constexpr Rect operator*(const Rect& r, int n) { return {r.X * n, r.Y * n, r.Width * n, r.Height * n}; }
constexpr Rect operator/(const Rect& r, int n) { return {Div(r.X, n), Div(r.Y, n), Div(r.Width, n), Div(r.Height, n)}; }
constexpr RectF operator*(const RectF& r, float n) { return {r.X * n, r.Y * n, r.Width * n, r.Height * n}; }
constexpr RectF operator/(const RectF& r, float n) { return {r.X / n, r.Y / n, r.Width / n, r.Height / n}; }
constexpr RectF operator*(const Rect& r, float n) { return RectF(r) * n; }
constexpr RectF operator/(const Rect& r, float n) { return RectF(r) / n; }

}  // namespace sorel::varnu::type

namespace sorel {
using varnu::type::Rect;
using varnu::type::RectF;
}  // namespace sorel
