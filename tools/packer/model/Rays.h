#pragma once

#include <vector>

#include "packer/model/Shape.h"

namespace sorel::packer::model {

constexpr double FAR = 1e9;

// Every solid is convex, so a ray is inside it for one stretch.
struct Stretch {
    double near = -FAR, far = FAR;
    Vec nearNormal, farNormal;
};

// Adds a stretch for each solid of the shape that the ray passes. The way has length 1.
void Trace(const Shape& shape, Vec start, const Vec& way, std::vector<Stretch>& stretches);

}  // namespace sorel::packer::model
