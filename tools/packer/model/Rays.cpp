/*
 * Finds where a ray runs inside a shape's solids, as stretches from an entry to an exit. Trace
 * drops rays that pass the bounding spheres, then takes the ray into each solid's own space, where
 * Cross clips it by planes or solves a quadratic. Carve sends the ray back through Trace for the
 * shape's cuts and moves the entry behind them. Stretches are appended in the order of the solids,
 * not sorted by depth.
 */
#include "packer/model/Rays.h"

namespace sorel::packer::model {

namespace {

double NotZero(double number) { return number == 0 ? 1e-9 : number; }

// The inside is where a point's product with the normal is at most distance, so a ray against the
// normal enters. From z = -2 along {0, 0, 1}, the plane {0, 0, -1} at 0 gives near = 2. A parallel
// ray gets a tiny speed instead of 0, so a start well outside pulls far to a huge negative t and
// empties the stretch.
void ClipByPlane(Stretch& stretch, const Vec& start, const Vec& way, const Vec& normal, double distance) {
    const double speed = NotZero(way.Dot(normal));
    const double t = (distance - start.Dot(normal)) / speed;
    if (speed < 0 && t > stretch.near) {
        stretch.near = t;
        stretch.nearNormal = normal;
    } else if (speed > 0 && t < stretch.far) {
        stretch.far = t;
        stretch.farNormal = normal;
    }
}

// The inside of x² + y² + square.z z² + 2 linear.z z = 1: a ball, or an endless cone.
Stretch CrossQuadric(const Vec& start, const Vec& way, const Vec& square, const Vec& linear) {
    const double a = NotZero(way.Times(way).Dot(square));
    const double b = (start.Times(square) + linear).Dot(way);
    const double root = b * b - a * (start.Times(start).Dot(square) + 2 * start.Dot(linear) - 1);
    if (root < 0) return {FAR, -FAR};
    // A negative a swaps the roots, so near is the later crossing and far the earlier; the
    // branches below keep the one that bounds the inside.
    Stretch stretch{(-b - std::sqrt(root)) / a, (-b + std::sqrt(root)) / a};
    if (a < 0 && way.z * linear.z < 0) {  // steeper than the cone's side: inside from one crossing on
        stretch.far = FAR;
    } else if (a < 0) {
        stretch.near = -FAR;
    }
    stretch.nearNormal = (start + way * stretch.near).Times(square) + linear;
    stretch.farNormal = (start + way * stretch.far).Times(square) + linear;
    return stretch;
}

// In the solid's own space. Top is its size at z = 1.
Stretch Cross(Solid::Kind kind, const Vec& top, const Vec& start, const Vec& way) {
    if (kind == Solid::BALL) return CrossQuadric(start, way, {1, 1, 1}, {});
    const double slopeX = top.x - 1, slopeY = top.y - 1;
    Stretch stretch;
    if (kind == Solid::CONE) stretch = CrossQuadric(start, way, {1, 1, -slopeX * slopeX}, {0, 0, -slopeX});
    ClipByPlane(stretch, start, way, {0, 0, 1}, 1);
    ClipByPlane(stretch, start, way, {0, 0, -1}, 0);
    if (kind == Solid::CONE) return stretch;
    // The sides lean with the top: x is at most 1 + slopeX z, so a top.x of .5 leaves x within .5
    // at z = 1.
    for (const double side : {1, -1}) ClipByPlane(stretch, start, way, {side, 0, -slopeX}, 1);
    for (const double side : {1, -1}) ClipByPlane(stretch, start, way, {0, side, -slopeY}, 1);
    if (kind == Solid::RIB) stretch.nearNormal = {0, 0, way.z < 0 ? 1. : -1.};  // a leaf has no thickness
    return stretch;
}

// Smooth, between -1 and 1, and the same in every ground cell, so that rough edges meet.
double Noise(double x, double y, int grain) {
    constexpr int CELL = 30;
    const int period = CELL / grain;
    const auto wrap = [&](int i) { return (i % period + period) % period; };
    const double u = (y + x / 2) / grain, v = (y - x / 2) / grain;
    double total = 0;
    for (int corner = 0; corner < 4; corner++) {
        const int i = static_cast<int>(std::floor(u)) + corner / 2, j = static_cast<int>(std::floor(v)) + corner % 2;
        const int seed = wrap(i) * 37 + wrap(j) * 101 + 11;
        total += (1 - std::abs(u - i)) * (1 - std::abs(v - j)) * (seed * seed * 31 % 97 / 48. - 1);
    }
    return total;
}

bool Misses(const Sphere& sphere, double margin, const Vec& start, const Vec& way) {
    const Vec to = sphere.centre - start;
    const double along = to.Dot(way), radius = sphere.radius + margin;
    return to.Dot(to) - along * along > radius * radius;
}

void Carve(const Shape& shape, const Vec& start, const Vec& way, Stretch& stretch) {
    std::vector<Stretch> holes;
    for (const Shape& cut : shape.cuts) Trace(cut, start, way, holes);
    // Holes from 4 to 7 and from -1 to 5 move an entry at 0 to 5 in the first round and to 7 in
    // the second. A hole that starts behind the entry changes nothing.
    for (int round = 0; round < 2; round++) {  // one hole may end inside another
        for (const Stretch& hole : holes) {
            if (hole.near > stretch.near || stretch.near >= hole.far) continue;
            stretch.near = hole.far;
            stretch.nearNormal = -hole.farNormal;
        }
    }
}

}  // namespace

void Trace(const Shape& shape, Vec start, const Vec& way, std::vector<Stretch>& stretches) {
    // The shift below moves the ray by up to rough in x and in y, together about 1.42 times rough,
    // so the margin has to cover that.
    if (Misses(shape.bounds, std::abs(shape.rough) * 1.5, start, way)) return;
    if (shape.rough != 0) {
        const int grain = shape.flat ? 5 : 3;
        start = start + Vec{Noise(start.x + 14, start.y + 9, grain), Noise(start.x, start.y, grain)} * shape.rough;
    }
    for (const Solid& solid : shape.solids) {
        if (Misses(solid.bounds, 0, start, way)) continue;
        Stretch stretch = Cross(solid.kind, shape.top, solid.inverse.Point(start), solid.inverse.Way(way));
        if (stretch.near >= stretch.far) continue;
        stretch.nearNormal = solid.inverse.Along(stretch.nearNormal);
        stretch.farNormal = solid.inverse.Along(stretch.farNormal);
        if (!shape.cuts.empty()) Carve(shape, start, way, stretch);
        if (stretch.near < stretch.far) stretches.push_back(stretch);
    }
}

}  // namespace sorel::packer::model
