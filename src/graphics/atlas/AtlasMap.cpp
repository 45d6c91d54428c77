/*
 * Finds room for rectangles by trying a list of candidate points, one for each pixel column, and
 * checking each against the areas already taken. The height map only proposes points; the grid of
 * cells decides, so a height map set from outside can't make areas overlap. Freed areas wait in a
 * list of their own and stay in the grid until Place hands them out again.
 */
#include "graphics/atlas/AtlasMap.h"

#include <algorithm>
#include <limits>

namespace sorel::varnu::ui {
namespace {

constexpr int SNUG = 4;  // a freed space that leaves so little over is taken at once

Rect Grown(const Rect& area, int by) { return {area.X - by, area.Y - by, area.Width + 2 * by, area.Height + 2 * by}; }

bool Overlap(const Rect& a, const Rect& b) {
    return a.X < b.Right() && b.X < a.Right() && a.Y < b.Bottom() && b.Y < a.Bottom();
}

}  // namespace

AtlasMap::AtlasMap(int width, int height) : width_(width), height_(height) {
    for (int x = 0; x < width; x++) heightMap_.push_back({x, 0});
    // Rounded up so that a strip at the edge has a cell too: a width of 100 gives (100 + 31) / 32
    // = 4 columns.
    const int columns = (width + BSP_WIDTH - 1) / BSP_WIDTH;
    const int rows = (height + BSP_HEIGHT - 1) / BSP_HEIGHT;
    bspMap_.resize(static_cast<size_t>(columns) * static_cast<size_t>(rows));
}

void AtlasMap::Clear() {
    for (size_t i = 0; i < heightMap_.size(); i++) heightMap_[i] = {static_cast<int>(i), 0};
    for (std::vector<Rect>& cell : bspMap_) cell.clear();
    spaces_.clear();
}

template <class Handle>
void AtlasMap::ForCells(const Rect& area, Handle handle) {
    const int columns = (width_ + BSP_WIDTH - 1) / BSP_WIDTH;
    // Right and Bottom lie just past the area, hence the - 1: an area from 0 to 32 touches only
    // cell 0. What sticks out of the atlas is cut off, since there are no cells for it.
    const int right = (std::min(area.Right(), width_) - 1) / BSP_WIDTH;
    const int bottom = (std::min(area.Bottom(), height_) - 1) / BSP_HEIGHT;
    for (int row = std::max(area.Y, 0) / BSP_HEIGHT; row <= bottom; row++) {
        for (int column = std::max(area.X, 0) / BSP_WIDTH; column <= right; column++) {
            handle(bspMap_[static_cast<size_t>(row * columns + column)]);
        }
    }
}

void AtlasMap::Take(const Rect& area) {
    ForCells(area, [&](std::vector<Rect>& cell) { cell.push_back(area); });
}

void AtlasMap::Free(const Rect& area) { spaces_.push_back(area); }

bool AtlasMap::IsFree(const Rect& area) {
    // Only one of the two areas is grown, which leaves a gap of one pixel. Next to an area that
    // ends at 10, a place at 10 grows to 9 and overlaps, while one at 11 grows to 10 and is free.
    const Rect withMargin = Grown(area, MARGIN);
    bool free = true;
    ForCells(withMargin, [&](const std::vector<Rect>& cell) {
        free = free && std::ranges::none_of(cell, [&](const Rect& taken) { return Overlap(withMargin, taken); });
    });
    return free;
}

std::optional<Rect> AtlasMap::Place(int width, int height) {
    auto best = spaces_.end();
    int64_t leastLeft = std::numeric_limits<int64_t>::max();
    for (auto space = spaces_.begin(); space != spaces_.end(); ++space) {
        if (space->Width < width || space->Height < height) continue;
        // The product is 0 as soon as one side fits exactly: a space of 40x100 counts as a perfect
        // fit for 40x10.
        const int64_t left = static_cast<int64_t>(space->Width - width) * (space->Height - height);
        if (left >= leastLeft) continue;
        best = space;
        leastLeft = left;
    }
    if (leastLeft <= SNUG) return TakeSpace(best, width, height);

    for (const HeightPoint& point : heightMap_) {
        const Rect area(point.X, point.Y, width, height);
        if (area.Right() > width_ || area.Bottom() > height_ || !IsFree(area)) continue;
        Take(area);
        // This changes the list being walked, which is harmless only because the method returns
        // right after the sort.
        for (HeightPoint& covered : heightMap_) {
            if (covered.X >= area.X && covered.X < area.Right()) covered.Y = area.Bottom() + MARGIN;
        }
        SortHeightMap();
        return area;
    }
    if (best != spaces_.end()) return TakeSpace(best, width, height);
    return {};
}

Rect AtlasMap::TakeSpace(std::vector<Rect>::iterator space, int width, int height) {
    // Copied first, because erasing invalidates the iterator. What the new picture leaves over
    // doesn't go back into the list of spaces.
    const Rect area = *space;
    spaces_.erase(space);
    ForCells(area, [&](std::vector<Rect>& cell) { std::erase(cell, area); });
    const Rect taken(area.X, area.Y, width, height);
    Take(taken);
    return taken;
}

void AtlasMap::Raise() {
    int lowest = 0;
    for (const HeightPoint& point : heightMap_) lowest = std::max(lowest, point.Y);
    for (HeightPoint& point : heightMap_) point.Y = lowest;
    SortHeightMap();
}

// A column far to the right comes after one that is a little lower.
void AtlasMap::SortHeightMap() {
    // With 100 * Y + X, column 0 at row 2 (200) comes before column 250 at row 0 (250). On a tie
    // the higher row wins.
    std::ranges::sort(heightMap_, {}, [](const HeightPoint& p) { return std::pair(100LL * p.Y + p.X, p.Y); });
}

int AtlasMap::FreedPixels() const {
    int pixels = 0;
    for (const Rect& space : spaces_) pixels += space.Width * space.Height;
    return pixels;
}

void AtlasMap::SetHeightMap(const std::vector<HeightPoint>& points) {
    std::copy_n(points.begin(), std::min(points.size(), heightMap_.size()), heightMap_.begin());
}

}  // namespace sorel::varnu::ui
