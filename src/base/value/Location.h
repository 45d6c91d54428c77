#pragma once

#include "base/value/Point.h"

namespace sorel::varnu::type {

// A cell of a grid map and its level. It changes from and to a Point by itself.
struct Location : Coordinates<Location, int> {
    int Xi = 0, Yi = 0, Hi = 0;

    static const Location Null;

    constexpr Location() = default;
    constexpr Location(int xi, int yi, int hi = 0, bool empty = false) : Coordinates(empty), Xi(xi), Yi(yi), Hi(hi) {}
    constexpr Location(const Point& p) : Location(p.X, p.Y, p.H, p.IsEmpty()) {}
    constexpr operator Point() const { return {Xi, Yi, Hi, IsEmpty()}; }
    constexpr void Set(int xi, int yi, int hi) { Xi = xi, Yi = yi, Hi = hi; }
    constexpr std::array<int, 3> Numbers() const { return {Xi, Yi, Hi}; }

    int GetHashCode() const { return Xi * 1000000 + Yi * 1000 + Hi; }
};

inline constexpr Location Location::Null(0, 0, 0, true);

}  // namespace sorel::varnu::type

namespace sorel {
using varnu::type::Location;
}
