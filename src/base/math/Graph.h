#pragma once

#include <array>
#include <cstdint>

namespace sorel::varnu::graph {

// Animation paths and value transitions. Every result reaches the screen, so the steps of the arithmetic are fixed.
class Graph {
public:
    // The point of a quadratic curve at t, which runs from 0 to 4096: auto [x, y] = Graph::Bezier(...).
    static std::array<int, 2> Bezier(int x1, int y1, int x2, int y2, int x3, int y3, int t);
    static std::array<float, 2> BezierF(float x1, float y1, float x2, float y2, float x3, float y3, int t);

    // From v0 (frame below 0) to v1 (frame at length and above), never outside the two. An edging of 0 is a straight
    // line; a positive one starts fast and ends gently, by edging / (100 pi) of the way at half time.
    static int Easing(int v0, int v1, int length, int frame, int edging);
    static int64_t Easing(int64_t v0, int64_t v1, int64_t length, int64_t frame, int edging);
    static long long Easing(long long v0, long long v1, long long length, long long frame, int edging) {
        return Easing(int64_t{v0}, int64_t{v1}, int64_t{length}, int64_t{frame}, edging);
    }
    static float Easing(float v0, float v1, float length, float frame, float edging);

    // From v1 towards v2 in ever smaller steps; the last frame, length - 1, is one small step short of v2.
    static int Lerp(int v1, int v2, int length, int frame);
};

}  // namespace sorel::varnu::graph

namespace sorel {
using varnu::graph::Graph;
}
