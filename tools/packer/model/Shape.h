#pragma once

#include <vector>

#include "packer/model/Geometry.h"
#include "packer/model/Library.h"
#include "packer/model/Value.h"

// Camera space: x right, y down, z away; a unit is a pixel.
namespace sorel::packer::model {

struct Sphere {
    Vec centre;
    double radius = 0;
};

// A ball of radius 1, or a box or cone from -1 to 1 that is 1 high, somewhere in camera space.
struct Solid {
    enum Kind { BOX, CONE, BALL, RIB };

    Kind kind;
    Frame inverse;  // from camera space into its own
    Sphere bounds;
};

// One line of a model where it has come to lie.
struct Shape {
    enum Kind { BOX, CONE, BALL, LIMB, LEAF, STAMP, DECAL };
    static constexpr int NONE = -1;

    Kind kind;
    const Line* line;
    Names names;
    Frame frame;
    int parent = NONE;

    const Ramp* ramp = nullptr;
    Grid grid;  // a stamp's or decal's pixels, else the pattern
    bool dye = false, join = false, bare = false, flat = false, gloss = false, flip = false, lying = false;
    int tone = 0;
    double rough = 0;
    Vec top, nudge;

    std::vector<Solid> solids;
    Sphere bounds;
    std::vector<Shape> cuts;

    bool IsBody() const { return !solids.empty() && !dye; }
    bool HasEdges() const { return kind == BOX || kind == CONE; }
};

// All shapes below a picture's line, in the order in which they are written.
std::vector<Shape> Unfold(const Library& library, const Line& picture, const Frame& camera, const Names& names);

}  // namespace sorel::packer::model
