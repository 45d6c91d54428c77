// Solids: what each pixel sees, and how the sun lights it.
#include "packer/model/Canvas.h"

#include <algorithm>

namespace sorel::packer::model {

namespace {

// Depth grows away from the viewer, so of two surfaces on one ray the one with the smaller z is
// seen.
constexpr Vec AHEAD = {0, 0, 1};

// The column and row of a pattern, so that one of its cells is about one pixel.
std::pair<double, double> Unwrap(const Shape& shape, const Frame& inverse, const Vec& point, const Vec& normal) {
    const double column = point.x - std::nearbyint(shape.frame.origin.x);
    if (!shape.HasEdges() || shape.flat) return {column, point.y - std::nearbyint(shape.frame.origin.y)};
    const auto [x, y, z] = inverse.Point(point);
    const Vec facing = shape.frame.Along(normal);
    // The transposed frame takes the normal back into the shape's own space. A face that looks
    // along z is laid out by x and y; on a side, rows count downwards as z falls.
    if (std::abs(facing.x) + std::abs(facing.y) < .05 * std::abs(facing.z)) return {x, y};
    if (shape.kind == Shape::CONE) return {column, std::hypot(x, y) * .7 - z};
    return std::abs(facing.x) > std::abs(facing.y) ? std::pair(y, std::abs(x) - z) : std::pair(x, std::abs(y) - z);
}

size_t Wrap(double place, size_t size) {
    const auto count = static_cast<long>(size);
    // C++ keeps the sign of a remainder, so the count is added before the second one: for a size
    // of 4, place -1 gives -1, then 3. The small addition lifts 2.9995 into cell 3. The size must
    // not be zero.
    return static_cast<size_t>((static_cast<long>(std::floor(place + 1e-3)) % count + count) % count);
}

}  // namespace

Canvas::Canvas(const Library& library, const std::vector<Shape>& shapes, int width, int height, Vec foot, Vec sun)
    : library_(library), shapes_(shapes), width_(width), height_(height), foot_(foot), sun_(sun) {
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) pixels_.push_back({{x + .5 - foot.x, y + .5 - foot.y, FAR}});
    }
}

// The order matters. Surfaces settle who owns a pixel before shadows and paint ask for it. Shapes
// are painted in list order, so a dye must come after its parent or be painted over. Specks go
// before stamps and decals, whose lone pixels would be smoothed away otherwise. Lines come last,
// because they follow the owners that stamps set.
Picture Canvas::Draw() {
    const int count = static_cast<int>(shapes_.size());
    for (int i = 0; i < count; i++) {
        if (shapes_[i].IsBody()) FindSurfaces(i);
    }
    DropNubs();
    FindShadows();
    for (int i = 0; i < count; i++) {
        if (!shapes_[i].solids.empty()) Paint(shapes_[i], shapes_[i].dye ? shapes_[i].parent : i);
    }
    RemoveSpecks();
    for (int i = 0; i < count; i++) {
        if (shapes_[i].kind == Shape::STAMP) Stamp(i);
        if (shapes_[i].kind == Shape::DECAL) Decal(shapes_[i]);
    }
    DrawLines();

    Picture picture(width_, height_);
    std::ranges::transform(pixels_, picture.pixels.begin(), [](const Pixel& pixel) {
        // Signs in grids and lit edges can push a tone past the ramp's ends, so it is clamped once
        // more here. A pixel without a ramp becomes 0.
        return pixel.ramp != nullptr ? (*pixel.ramp)[std::clamp(pixel.tone, 0, 5)] : 0;
    });
    return picture;
}

const Canvas::Pixel* Canvas::Beside(const std::vector<Pixel>& pixels, size_t index, Step step) const {
    const int x = static_cast<int>(index) % width_ + step.x, y = static_cast<int>(index) / width_ + step.y;
    return x < 0 || y < 0 || x >= width_ || y >= height_ ? nullptr : &pixels[y * width_ + x];
}

void Canvas::FindSurfaces(int index) {
    const Shape& shape = shapes_[index];
    const Vec centre = shape.bounds.centre + foot_;
    const double reach = shape.bounds.radius + std::abs(shape.rough) + 1;
    const auto limit = [](double place, int size) { return static_cast<int>(std::clamp<double>(place, 0, size)); };
    for (int y = limit(centre.y - reach, height_); y < limit(centre.y + reach, height_); y++) {
        for (int x = limit(centre.x - reach, width_); x < limit(centre.x + reach, width_); x++) {
            Pixel& pixel = pixels_[y * width_ + x];
            stretches_.clear();
            Trace(shape, {pixel.point.x, pixel.point.y, 0}, AHEAD, stretches_);
            for (const Stretch& stretch : stretches_) {
                // Depths within 1e-4 count as equal, and then the later shape takes the pixel.
                if (stretch.near >= pixel.point.z + 1e-4) continue;
                pixel.point.z = stretch.near;
                pixel.normal = stretch.nearNormal.Unit();
                pixel.owner = index;
            }
        }
    }
}

// A ball's lone outermost pixel.
void Canvas::DropNubs() {
    // Collected first, so that dropping one pixel doesn't bare its neighbour and eat into the
    // ball. A side beyond the canvas doesn't count as empty.
    std::vector<size_t> nubs;
    for (size_t i = 0; i < pixels_.size(); i++) {
        if (pixels_[i].owner < 0 || Owner(pixels_[i])->kind != Shape::BALL) continue;
        const auto isEmpty = [&](Step step) {
            const Pixel* other = Beside(pixels_, i, step);
            return other != nullptr && other->owner < 0;
        };
        if (std::ranges::count_if(SIDES, isEmpty) >= 3) nubs.push_back(i);
    }
    for (const size_t i : nubs) {
        pixels_[i].owner = Shape::NONE;
        pixels_[i].point.z = FAR;
    }
}

void Canvas::FindShadows() {
    std::vector<const Shape*> casters;
    for (const Shape& shape : shapes_) {
        if (shape.IsBody() && !shape.flat && !shape.bare) casters.push_back(&shape);
    }
    for (Pixel& pixel : pixels_) {
        if (pixel.owner < 0) continue;
        // The ray starts .6 off the surface and leaves out the pixel's own shape, which Colour
        // darkens by its angle to the sun instead. A stretch must end more than 1.5 along the ray,
        // so what lies behind the start or barely reaches past it casts nothing.
        pixel.shaded = std::ranges::any_of(casters, [&](const Shape* shape) {
            if (shape == Owner(pixel)) return false;
            stretches_.clear();
            Trace(*shape, pixel.point + pixel.normal * .6, sun_, stretches_);
            return std::ranges::any_of(stretches_, [](const Stretch& stretch) { return stretch.far > 1.5; });
        });
    }
}

// A body paints its own pixels, a dye those of its parent that lie inside it.
void Canvas::Paint(const Shape& shape, int owner) {
    const Frame inverse = shape.frame.Inverse();
    for (Pixel& pixel : pixels_) {
        if (pixel.owner != owner) continue;
        if (shape.dye) {
            stretches_.clear();
            Trace(shape, pixel.point, AHEAD, stretches_);
            // The ray starts at the surface, so a stretch from -2 to 3 has the point inside the
            // dye, and one from 1 to 4 doesn't.
            if (std::ranges::none_of(stretches_, [](const Stretch& s) { return s.near < 0 && s.far > 0; })) continue;
        }
        Colour(shape, inverse, pixel);
    }
}

void Canvas::Colour(const Shape& shape, const Frame& inverse, Pixel& pixel) const {
    double light = pixel.normal.Dot(sun_);
    int steps = 0;
    if (!shape.grid.empty()) {
        const auto [u, v] = Unwrap(shape, inverse, pixel.point, pixel.normal);
        steps = PatternStep(shape.grid[Wrap(v, shape.grid.size())][Wrap(u, shape.grid[0].size())]);
        if (shape.kind == Shape::BALL && !shape.flat) {  // only frays the borders between tones
            // At a light of .5 a + gives .8 and so tone 4 instead of 3; at .3 it gives .6 and
            // changes nothing.
            light += .3 * steps;
            steps = 0;
        }
    }
    int tone = shape.flat ? 3 : 2 + (light > .22) + (light > .70) + (light > .95 && shape.gloss);
    // Shade takes one tone and any gleam: 5 and 4 become 3, 3 becomes 2, and 2 stays.
    if (pixel.shaded) tone = std::max(std::min(tone, 4) - 1, 2);
    pixel.tone = std::clamp(tone + steps + shape.tone, 1, 5);
    pixel.ramp = shape.ramp;
    pixel.kept = !shape.grid.empty();
}

// A lone pixel amid one other tone of its shape takes that tone.
void Canvas::RemoveSpecks() {
    // Changes wait until all pixels are judged, so the result doesn't depend on their order. Tones
    // index the six votes, which holds because Colour clamps them and stamps, decals and lines
    // come later.
    std::vector<std::pair<size_t, int>> changes;
    for (size_t i = 0; i < pixels_.size(); i++) {
        const Pixel& pixel = pixels_[i];
        if (pixel.owner < 0 || pixel.kept) continue;
        std::array<int, 6> votes{};
        bool isAlone = true;
        for (const Step step : SIDES) {
            const Pixel* other = Beside(pixels_, i, step);
            if (other == nullptr) continue;
            isAlone &= other->tone != pixel.tone;
            // A dyed part keeps its parent as owner, so the ramp must match too.
            if (other->owner == pixel.owner && other->ramp == pixel.ramp) votes[other->tone]++;
        }
        const auto most = std::ranges::max_element(votes);
        if (isAlone && *most >= 3) changes.emplace_back(i, most - votes.begin());
    }
    for (const auto& [i, tone] : changes) pixels_[i].tone = tone;
}

}  // namespace sorel::packer::model
