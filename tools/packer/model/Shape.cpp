/*
 * Unfolds the lines of a picture into a flat list of shapes, each with its frame, names and
 * solids. The Unfolder goes down the tree: AddChildren passes each line to AddCopies, which
 * repeats it for rings, rows and mirrored sides, and Add makes the shape or follows a use, then
 * goes on to the lines below. A shape enters the list before its children, which refer to it by
 * index. Solids keep the inverse of their frame and a bounding sphere, for tracing rays.
 */
#include "packer/model/Shape.h"

#include <algorithm>

#include "packer/model/Settings.h"

namespace sorel::packer::model {

namespace {

// Counts every nested line, groups and shapes as well as uses, but only along one branch, since
// AddChildren takes its place by value.
constexpr int MAX_DEPTH = 64;
constexpr int MAX_COPIES = 1000;

struct Grammar {
    std::vector<std::string_view> arguments;
    Shape::Kind kind;
};

const std::map<std::string, Grammar> GRAMMARS = {{"box", {{"paint", "at", "size"}, Shape::BOX}},
                                                 {"cone", {{"paint", "at", "size"}, Shape::CONE}},
                                                 {"ball", {{"paint", "at", "size"}, Shape::BALL}},
                                                 {"limb", {{"paint", "from", "to", "size"}, Shape::LIMB}},
                                                 {"leaf", {{"paint", "from", "to", "size"}, Shape::LEAF}},
                                                 {"stamp", {{"name", "paint", "at"}, Shape::STAMP}},
                                                 {"decal", {{"name", "paint", "at"}, Shape::DECAL}},
                                                 {"use", {{"name", "at"}}},
                                                 {"group", {{"at"}}}};

// The bounds must not be too small, or Trace would skip solids that the ray hits. For all but
// balls the axis lengths are simply added, and a top wider than 1 widens them in full: half axes 2
// and 3 with height 4 give 5 + 2 = 7.
void AddSolid(Shape& shape, Solid::Kind kind, const Frame& frame) {
    if (std::abs(frame.Determinant()) < 1e-12) return;  // shrunk to nothing
    const double x = frame.x.Length(), y = frame.y.Length(), z = frame.z.Length();
    const double wider = std::max({1.0, shape.top.x, shape.top.y});
    const Sphere bounds = kind == Solid::BALL ? Sphere{frame.origin, std::hypot(x, y, z)}
                                              : Sphere{frame.Point({0, 0, .5}), (x + y) * wider + z / 2};
    shape.solids.push_back({kind, frame.Inverse(), bounds});
}

// Two halves of a roof, across the leaf's spine.
void AddRibs(Shape& shape, const Vec& point, const Vec& way, double width) {
    // Brings the local y axis onto the way, of which only the direction counts, not the length.
    const Frame spine = Frame::Move(point) * Frame::Turn(Degrees(std::atan2(-way.x, way.y))) *
                        Frame::Pitch(-Degrees(std::atan2(way.z, std::hypot(way.x, way.y))));
    for (const int side : {-1, 1}) {
        // Each half is moved by half its width, so with width 4 they reach from -4 to 0 and from 0
        // to 4 before they tilt about the spine.
        AddSolid(shape, Solid::RIB,
                 shape.frame * spine * Frame::Roll(28 * side) * Frame::Move({side * width / 2, 0, -.4}) *
                     Frame::Scale({width / 2, .6, .8}));
    }
}

// A limb is a row of balls along its curve, a leaf a row of ribs.
void AddCurve(Shape& shape, const Settings& settings) {
    const Vec from = settings.Point("from"), to = settings.Point("to"), size = settings.Pair("size");
    const Vec via = settings.Point("via", (from + to) * .5);
    const int steps = static_cast<int>(std::ceil(1.5 * ((via - from).Length() + (to - via).Length())));
    for (int step = 0; step <= steps; step++) {
        // If from, via and to are one point, there are no steps; the 1 avoids 0 / 0 and leaves
        // that single point.
        const double t = step / std::max<double>(steps, 1);
        const Vec point = from * ((1 - t) * (1 - t)) + via * (2 * t * (1 - t)) + to * (t * t);
        if (shape.kind == Shape::LIMB) {
            const double radius = (size.x + (size.y - size.x) * t) / 2;
            AddSolid(shape, Solid::BALL, shape.frame * Frame::Move(point) * Frame::Scale({radius, radius, radius}));
            continue;
        }
        // The width of one half: 15% at both ends and full near t = .42, so a size of 10 gives .75
        // at the tips and 5 at the widest.
        double width = size.x / 2 * (.15 + .85 * std::sin(std::numbers::pi * std::pow(t, .8)));
        if (settings.Has("teeth")) width *= .45 + .55 * std::fmod(t * settings.Number("teeth", 0), 1);
        AddRibs(shape, point, (via - from) * (1 - t) + (to - via) * t, width);
    }
}

void AddSolids(Shape& shape, const Settings& settings) {
    if (shape.kind == Shape::LIMB || shape.kind == Shape::LEAF) {
        AddCurve(shape, settings);
    } else if (shape.kind == Shape::BALL) {
        AddSolid(shape, Solid::BALL, shape.frame * Frame::Scale(settings.Point("size") * .5));
    } else {
        // In its own space the solid is 2 wide but 1 high, so x and y are halved and z is not. It
        // stands on the frame's origin instead of around it.
        AddSolid(shape, shape.kind == Shape::BOX ? Solid::BOX : Solid::CONE,
                 shape.frame * Frame::Scale(settings.Point("size").Times({.5, .5, 1})));
    }
    if (shape.solids.empty()) return;
    shape.bounds.centre = shape.solids[shape.solids.size() / 2].bounds.centre;
    for (const Solid& solid : shape.solids) {
        const double reach = (solid.bounds.centre - shape.bounds.centre).Length() + solid.bounds.radius;
        shape.bounds.radius = std::max(shape.bounds.radius, reach);
    }
}

class Unfolder {
public:
    explicit Unfolder(const Library& library) : library_(library) {}

    // Where the lines below a line come to lie.
    struct Place {
        Frame frame;
        Names names;
        int parent = Shape::NONE;
        int depth = 0;
    };

    void AddChildren(const Line& line, Place place) {
        if (++place.depth > MAX_DEPTH) line.Fail("it uses itself without end");
        for (const Line& child : line.children) AddCopies(child, place);
    }

    std::vector<Shape> shapes;

private:
    void AddCopies(const Line& line, const Place& outer) {
        const auto grammar = GRAMMARS.find(line.words[0]);
        if (grammar == GRAMMARS.end()) line.Fail("\"" + line.words[0] + "\" is no shape");
        int count = -1;  // neither a ring nor a row, so $i stays what it is
        bool both = false;
        // ring and row are read ahead of the other settings, since they decide the count and with
        // it $i, which the others may use. They see only the names from outside.
        for (const std::string_view word : line.words) {
            both |= word == "both";
            if (!word.starts_with("ring=") && !word.starts_with("row=")) continue;
            const Value value = Evaluate(word.substr(word.find('=') + 1), outer.names, line);
            if (value.count != 1 || value.numbers[0] < 0 || value.numbers[0] > MAX_COPIES) {
                line.Fail("there can't be " + value.Text() + " copies");
            }
            count = static_cast<int>(value.numbers[0]);
        }
        for (int i = 0; i < std::abs(count); i++) {
            const Names counted = count < 0 ? outer.names : outer.names.With("i", i);
            for (int side = 1; side >= (both ? -1 : 1); side -= 2) {
                const Names names = both ? counted.With("side", side) : counted;
                // Made anew for each copy, as values may depend on $i and $side: if=$i<2 keeps the
                // first two of a row and drops the rest with all lines below them.
                const Settings settings(line, 1, grammar->second.arguments, names);
                if (settings.Number("if", 1) == 0) continue;
                // Works from right to left: the shape is scaled, turned and moved to its place
                // first and copied after that, so a mirrored copy has its at and step mirrored
                // too.
                const Frame frame = outer.frame * CopyFrame(settings, i, side) * OwnFrame(settings);
                Add(line, grammar->second.kind, settings, {frame, settings.Over(names), outer.parent, outer.depth});
            }
        }
    }

    static Frame CopyFrame(const Settings& settings, int i, double side) {
        const Frame moved = Frame::Scale({side, 1, 1}) * Frame::Move(settings.Point("step", {}) * i);
        // As at is applied before this turn, it sets how far the copies stand from the ring's
        // middle. ring=4 puts them 90 degrees apart.
        return settings.Has("ring") ? moved * Frame::Turn(360 * i / settings.Number("ring", 1)) : moved;
    }

    static Frame OwnFrame(const Settings& settings) {
        return Frame::Move(settings.Point("at", {})) * Frame::Turn(settings.Number("turn", 0)) *
               Frame::Pitch(settings.Number("pitch", 0)) * Frame::Roll(settings.Number("roll", 0)) *
               Frame::Scale(settings.Point("scale", {1, 1, 1}));
    }

    void Add(const Line& line, Shape::Kind kind, const Settings& settings, Place place) {
        if (line.words[0] == "use") {
            const Line& thing = library_.Find("thing", settings.Word("name"), line);
            Place inside = place;
            // Starts behind the thing's first two words. place.names already holds what the use
            // line sets, so the thing's own values only fill the gaps.
            inside.names = Settings(thing, 2, {}, place.names).Under(place.names);
            AddChildren(thing, inside);
        } else if (line.words[0] != "group") {
            Shape shape = MakeShape(line, kind, settings, place);
            const bool needsParent = settings.Has("cut") || shape.dye || shape.join || kind == Shape::DECAL;
            if (needsParent && place.parent == Shape::NONE) line.Fail("it must stand below a shape");
            // A cut goes into its parent's list and not among the shapes, so nothing can hang from
            // it, and the lines below it aren't unfolded.
            if (settings.Has("cut")) return shapes[place.parent].cuts.push_back(std::move(shape));
            // An index and not a pointer, since shapes may move in memory as it grows.
            place.parent = static_cast<int>(shapes.size());
            shapes.push_back(std::move(shape));
        }
        AddChildren(line, place);
    }

    Shape MakeShape(const Line& line, Shape::Kind kind, const Settings& settings, const Place& place) const {
        Shape shape{kind, &line, place.names, place.frame, place.parent};
        const std::string paint = settings.Word("paint");
        const size_t slash = paint.find('/');
        shape.ramp = library_.FindRamp(paint.substr(0, slash), line);
        if (slash != std::string::npos) shape.grid = library_.FindGrid("pattern", paint.substr(slash + 1), line);
        shape.dye = settings.Has("dye");
        shape.join = settings.Has("join");
        shape.bare = settings.Has("bare");
        shape.flat = settings.Has("flat");
        shape.gloss = settings.Has("gloss");
        shape.flip = settings.Has("flip");
        shape.lying = settings.Has("lying");
        shape.tone = static_cast<int>(settings.Number("tone", 0));
        shape.rough = settings.Number("rough", 0);
        // Must be set before AddSolids, whose bounds depend on it.
        shape.top = settings.Pair("top", {1, 1});
        shape.nudge = settings.Pair("nudge", {});
        if (kind == Shape::STAMP || kind == Shape::DECAL) {
            shape.grid = library_.FindGrid("grid", settings.Word("name"), line);
        } else {
            AddSolids(shape, settings);
        }
        return shape;
    }

    const Library& library_;
};

}  // namespace

// The shapes keep pointers to lines and ramps, and their names are views of texts, so the library,
// the picture and those texts must outlive them.
std::vector<Shape> Unfold(const Library& library, const Line& picture, const Frame& camera, const Names& names) {
    Unfolder unfolder(library);
    unfolder.AddChildren(picture, {camera, names});
    return std::move(unfolder.shapes);
}

}  // namespace sorel::packer::model
