// What is drawn by hand, and the lines between shapes.
#include <algorithm>

#include "packer/model/Canvas.h"

namespace sorel::packer::model {

namespace {

// A stamp's grid as it lies on the screen, with its place in the middle.
Grid Arrange(const Shape& shape) {
    Grid grid = shape.grid;
    // The place is the middle of the grid, so twice the nudge in empty cells on one side moves the
    // drawing by the nudge itself: with 3, a row of 5 gets 6 dots in front, and its middle lands
    // in cell 8, 3 right of the new middle 5. Rows grow first, since the added ones copy their
    // width.
    const int right = 2 * static_cast<int>(shape.nudge.x), down = 2 * static_cast<int>(shape.nudge.y);
    for (std::string& row : grid) row.insert(right > 0 ? 0 : row.size(), std::abs(right), '.');
    grid.insert(down > 0 ? grid.begin() : grid.end(), std::abs(down), std::string(grid[0].size(), '.'));
    if (shape.lying) {
        Grid turned(grid[0].size());
        // A quarter turn clockwise: columns are read from the bottom up, so ab over cd becomes ca
        // over db.
        for (size_t row = grid.size(); row-- > 0;) {
            for (size_t column = 0; column < turned.size(); column++) turned[column] += grid[row][column];
        }
        grid = std::move(turned);
    }
    // So a positive determinant means that the shape is mirrored, which together with a flip
    // cancels out.
    if ((shape.frame.Determinant() > 0) != shape.flip) {  // the camera itself mirrors once
        for (std::string& row : grid) std::ranges::reverse(row);
    }
    return grid;
}

}  // namespace

// A digit is a tone of the shape's ramp; =, - and + change what is there.
void Canvas::Put(const Shape& shape, Pixel& pixel, char letter, int darker) const {
    // Signs keep the ramp and may leave the range of tones until Draw clamps them.
    if (letter == '.' || PatternStep(letter) != 0) {
        pixel.tone += PatternStep(letter);
        return;
    }
    pixel.ramp = shape.ramp;
    if (letter < '0' || letter > '5') {
        const Line& meaning = library_.Find("letter", std::string(1, letter), *shape.line);
        pixel.ramp = library_.FindRamp(Evaluate(meaning.words[2], shape.names, *shape.line).word, meaning);
        letter = meaning.words[3][0];
    }
    const int tone = letter - '0';
    // Darkening stops at tone 1 and leaves 0 alone: 3 becomes 2, while 1 and 0 stay.
    pixel.tone = std::max(tone - darker, std::min(tone, 1));
}

// Faces the viewer. Below a shape it shows only on that shape.
void Canvas::Stamp(int index) {
    constexpr double LIFT = 4;  // towards the viewer, out of what it is pinned to
    const Shape& shape = shapes_[index];
    const bool hasParent = shape.parent != Shape::NONE;
    if (hasParent && shape.frame.y.z >= .2 && !shapes_[shape.parent].flat) return;  // on the far side

    const Grid grid = Arrange(shape);
    const int rows = static_cast<int>(grid.size()), columns = static_cast<int>(grid[0].size());
    const Vec place = shape.frame.origin + foot_;
    // Rounds to the nearest pixel, halves upwards, with .001 to absorb rounding errors: a place of
    // 10 with 5 columns gives 8.001 and so 8.
    const int left = static_cast<int>(std::floor(place.x - columns / 2. + .501));
    const int top = static_cast<int>(std::floor(place.y - rows / 2. + .501));
    for (int y = std::max(top, 0); y < std::min(top + rows, height_); y++) {
        for (int x = std::max(left, 0); x < std::min(left + columns, width_); x++) {
            const char letter = grid[y - top][x - left];
            Pixel& pixel = pixels_[y * width_ + x];
            if (letter == '.') continue;
            // A pinned stamp leaves the owner as it is and shows nothing where another shape
            // covers the parent. A free one competes by depth. An empty pixel has the depth FAR,
            // so a stamp nearer than that passes the first test there, and the null owner isn't
            // followed.
            if (hasParent) {
                if (pixel.owner == shape.parent) Put(shape, pixel, letter);
            } else if (shape.frame.origin.z - LIFT < pixel.point.z || Owner(pixel)->flat) {
                pixel.point.z = shape.frame.origin.z - LIFT;
                pixel.owner = index;
                Put(shape, pixel, letter);
            }
        }
    }
}

// Thrown onto its parent along y, standing on its place: it leans and darkens with the wall.
void Canvas::Decal(const Shape& shape) {
    const Frame inverse = shape.frame.Inverse();
    const int rows = static_cast<int>(shape.grid.size()), columns = static_cast<int>(shape.grid[0].size());
    for (Pixel& pixel : pixels_) {
        if (pixel.owner != shape.parent) continue;
        const auto [x, y, z] = inverse.Point(pixel.point);
        const int column = static_cast<int>(std::floor(x + columns / 2 + 1e-3));
        // The bottom row stands on z from 0 to 1: of 8 rows, z .5 gives row 7 and z 7.5 gives row
        // 0.
        const int row = static_cast<int>(std::floor(rows - z + 1e-3));
        if (std::abs(y) >= 3 || column < 0 || column >= columns || row < 0 || row >= rows) continue;
        Put(shape, pixel, shape.grid[row][shape.flip ? columns - 1 - column : column], pixel.normal.Dot(sun_) < .1);
    }
}

void Canvas::DrawLines() {
    std::vector<int> families;  // joined shapes have no line between them
    for (const Shape& shape : shapes_) {
        // A parent must come before the shapes joined to it, because its family is looked up here.
        families.push_back(shape.join ? families[shape.parent] : static_cast<int>(families.size()));
    }
    const auto family = [&](const Pixel& pixel) { return pixel.owner < 0 ? Shape::NONE : families[pixel.owner]; };
    const auto isLined = [&](const Pixel& p) { return p.owner >= 0 && !Owner(p)->bare && !Owner(p)->flat; };

    // Decisions read this copy, so a line just drawn doesn't breed another beside it.
    const std::vector<Pixel> before = pixels_;
    for (size_t i = 0; i < pixels_.size(); i++) {
        const Pixel& was = before[i];
        Pixel& pixel = pixels_[i];
        const auto turnsFromSun = [&](Step step) {
            const Pixel* other = Beside(before, i, step);
            // Where light falls from .8 to .3 towards the right or below, the sunny side of the
            // edge gets a tone brighter.
            return other != nullptr && other->owner == was.owner && (was.normal - other->normal).Dot(sun_) > .45;
        };
        if (isLined(was) && Owner(was)->HasEdges() && !was.shaded && (turnsFromSun({1, 0}) || turnsFromSun({0, 1}))) {
            pixel.tone++;
        }
        for (const Step step : SIDES) {
            const Pixel* other = Beside(before, i, step);
            if (other == nullptr || !isLined(*other) || family(*other) == family(was)) continue;
            // The line goes on the farther pixel, so the shape in front keeps its size. Over
            // emptiness or a flat shape it is tone 0 of the neighbour's ramp, beyond a gap of 4
            // tone 1. Smaller gaps darken the pixel's own ramp, counted from the tone before, so
            // two neighbours take 4 to 3 and not to 2.
            const double gap = was.point.z - other->point.z;
            const bool isOpen = was.owner < 0 || Owner(was)->flat;
            if (isOpen || gap > 4) {
                pixel.ramp = other->ramp;
                pixel.tone = isOpen ? 0 : 1;
            } else if (gap > 1) {
                pixel.tone = std::min(pixel.tone, std::max(was.tone - 1, 1));
            }
        }
    }
}

}  // namespace sorel::packer::model
