#pragma once

#include "base/value/Size.h"
#include "base/value/ValueType.h"

namespace sorel::varnu::type {

// Four margins around a box.
struct Padding : ValueType<Padding> {
    int Left = 0, Top = 0, Right = 0, Bottom = 0;

    static const Padding Null;

    constexpr Padding() = default;
    constexpr explicit Padding(int all) : Padding(all, all, all, all) {}
    constexpr Padding(int left, int top, int right, int bottom, bool empty = false)
        : ValueType(empty), Left(left), Top(top), Right(right), Bottom(bottom) {}
    constexpr void Set(int all) { Set(all, all, all, all); }
    constexpr void Set(int left, int top, int right, int bottom) {
        Left = left, Top = top, Right = right, Bottom = bottom;
    }
    constexpr std::array<int, 4> Numbers() const { return {Left, Top, Right, Bottom}; }

    constexpr type::Size Size() const { return {Left + Right, Top + Bottom}; }
};

struct PaddingF : ValueType<PaddingF> {
    float Left = 0, Top = 0, Right = 0, Bottom = 0;

    static const PaddingF Null;

    constexpr PaddingF() = default;
    constexpr explicit PaddingF(float all) : PaddingF(all, all, all, all) {}
    constexpr PaddingF(float left, float top, float right, float bottom, bool empty = false)
        : ValueType(empty), Left(left), Top(top), Right(right), Bottom(bottom) {}
    constexpr PaddingF(const Padding& p)
        : PaddingF(static_cast<float>(p.Left), static_cast<float>(p.Top), static_cast<float>(p.Right),
                   static_cast<float>(p.Bottom), p.IsEmpty()) {}
    constexpr explicit operator Padding() const {
        return {ToInt(Left), ToInt(Top), ToInt(Right), ToInt(Bottom), IsEmpty()};
    }
    constexpr void Set(float all) { Set(all, all, all, all); }
    constexpr void Set(float left, float top, float right, float bottom) {
        Left = left, Top = top, Right = right, Bottom = bottom;
    }
    constexpr std::array<float, 4> Numbers() const { return {Left, Top, Right, Bottom}; }

    constexpr SizeF Size() const { return {Left + Right, Top + Bottom}; }
};

inline constexpr Padding Padding::Null(0, 0, 0, 0, true);
inline constexpr PaddingF PaddingF::Null(0, 0, 0, 0, true);

}  // namespace sorel::varnu::type

namespace sorel {
using varnu::type::Padding;
using varnu::type::PaddingF;
}  // namespace sorel
