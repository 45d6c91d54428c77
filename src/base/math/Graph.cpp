/*
 * Computes points on quadratic curves and values between two ends, from a position that the caller
 * counts up. The Easing overloads share one template, which computes in float and converts back to
 * the caller's type.
 */
#include "base/math/Graph.h"

#include <algorithm>

#include "base/math/FastMath.h"
#include "core/Numbers.h"

namespace sorel::varnu::graph {
namespace {

constexpr float PI = 3.1415927f;

template <class T>
T Ease(T v0, T v1, T length, T frame, float edging) {
    if (frame < 0) return v0;
    // With a length of 0 one of these two returns applies, so the division below has a positive
    // length.
    if (frame >= length) return v1;
    const float p = static_cast<float>(frame) / static_cast<float>(length);
    // The sine is 0 at both ends and 1 halfway: from 0 to 100 with an edging of 100, frame 5 of 10
    // gives (0.5 + 0.318) * 100, cut to 81 for an int.
    const float bulge = edging / 314.15927f * FastMath::Sin(p * PI * 180 / PI);
    const float x = (p + bulge) * static_cast<float>(v1 - v0) + static_cast<float>(v0);
    T value;
    if constexpr (std::is_floating_point_v<T>) {
        value = x;
    } else {
        value = Truncate<T>(x);
    }
    // An edging above 100 would run past v1 before the end. The min and max let v0 be the larger
    // one.
    return std::clamp(value, std::min(v0, v1), std::max(v0, v1));
}

}  // namespace

std::array<int, 2> Graph::Bezier(int x1, int y1, int x2, int y2, int x3, int y3, int t) {
    const int64_t u = 4096 - t, v = t;
    const auto at = [=](int64_t p1, int64_t p2, int64_t p3) {
        // The weights add up to 4096 * 4096, which overflows an int from a coordinate of 128 on,
        // hence int64_t. At t = 2048 the points 0, 100, 0 give 50.
        return static_cast<int>((u * u * p1 + 2 * v * u * p2 + v * v * p3) / (4096 * 4096));
    };
    return {at(x1, x2, x3), at(y1, y2, y3)};
}

std::array<float, 2> Graph::BezierF(float x1, float y1, float x2, float y2, float x3, float y3, int t) {
    const float u = static_cast<float>(4096 - t), v = static_cast<float>(t);
    const auto at = [=](float p1, float p2, float p3) {
        return (v * p3 * v + ((p2 + p2) * v * u + u * p1 * u)) * (1.0f / (4096 * 4096));
    };
    return {at(x1, x2, x3), at(y1, y2, y3)};
}

int Graph::Easing(int v0, int v1, int length, int frame, int edging) {
    return Ease(v0, v1, length, frame, static_cast<float>(edging));
}
int64_t Graph::Easing(int64_t v0, int64_t v1, int64_t length, int64_t frame, int edging) {
    return Ease(v0, v1, length, frame, static_cast<float>(edging));
}
float Graph::Easing(float v0, float v1, float length, float frame, float edging) {
    return Ease(v0, v1, length, frame, edging);
}

int Graph::Lerp(int v1, int v2, int length, int frame) {
    constexpr int64_t SCALE = 100000000;
    const int f = std::min(frame, length - 1);
    if (f < 1) return v1;
    // The frames' steps weigh length, length - 1, and so on; this is the share that the first f of them have.
    const int64_t total = length * (length + 1) / 2;
    // For a length of 4 the total is 10 and the frames 1, 2, 3 cover 4, 7, 9: from 0 to 100 that
    // gives 40, 70, 90.
    const int64_t covered = (f - 1) * (length - 1) + length - (f - 1) * (f - 2) / 2;
    const int64_t way = static_cast<int64_t>(v2) - v1;
    return static_cast<int>((v1 * SCALE + Div(way * SCALE, total) * covered) / SCALE);
}

}  // namespace sorel::varnu::graph
