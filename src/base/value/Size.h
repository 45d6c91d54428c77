#pragma once

#include "base/value/ValueType.h"

namespace sorel::varnu::type {

struct Size : ValueType<Size> {
    int Width = 0, Height = 0;

    static const Size Null;

    constexpr Size() = default;
    constexpr Size(int width, int height, bool empty = false) : ValueType(empty), Width(width), Height(height) {}
    constexpr void Set(int width, int height) { Width = width, Height = height; }
    constexpr std::array<int, 2> Numbers() const { return {Width, Height}; }

    int GetHashCode() const { return Width + Height; }
};

struct SizeF : ValueType<SizeF> {
    float Width = 0, Height = 0;

    static const SizeF Null;

    constexpr SizeF() = default;
    constexpr SizeF(float width, float height, bool empty = false) : ValueType(empty), Width(width), Height(height) {}
    constexpr SizeF(const Size& size)
        : SizeF(static_cast<float>(size.Width), static_cast<float>(size.Height), size.IsEmpty()) {}
    constexpr void Set(float width, float height) { Width = width, Height = height; }
    constexpr std::array<float, 2> Numbers() const { return {Width, Height}; }

    int GetHashCode() const { return ToInt(Width * 10 + Height * 10); }
};

inline constexpr Size Size::Null(0, 0, true);
inline constexpr SizeF SizeF::Null(0, 0, true);

}  // namespace sorel::varnu::type

namespace sorel {
using varnu::type::Size;
using varnu::type::SizeF;
}  // namespace sorel
