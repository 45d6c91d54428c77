#pragma once

#include <optional>
#include <vector>

#include "base/value/Rect.h"

namespace sorel::varnu::ui {

// Knows which areas of an atlas are taken, and finds room for others with a gap of one pixel around each.
class AtlasMap {
public:
    struct HeightPoint {
        int X, Y;  // a pixel column and its first free row
    };

    AtlasMap(int width, int height);

    std::optional<Rect> Place(int width, int height);  // takes an area of that size; null when there is none
    void Take(const Rect& area);
    void Free(const Rect& area);  // one that was taken: a later picture may get it
    void Raise();                 // from now on looks only below everything
    void Clear();

    int FreedPixels() const;
    const std::vector<HeightPoint>& HeightMap() const { return heightMap_; }
    void SetHeightMap(const std::vector<HeightPoint>& points);  // as many as both have

private:
    static constexpr int BSP_WIDTH = 32;
    static constexpr int BSP_HEIGHT = 32;
    static constexpr int MARGIN = 1;

    template <class Handle>
    void ForCells(const Rect& area, Handle handle);
    bool IsFree(const Rect& area);
    Rect TakeSpace(std::vector<Rect>::iterator space, int width, int height);
    void SortHeightMap();

    int width_;
    int height_;
    std::vector<HeightPoint> heightMap_;     // in the order in which places are tried
    std::vector<Rect> spaces_;               // left behind by removed pictures
    std::vector<std::vector<Rect>> bspMap_;  // the taken areas in each cell of a grid, row by row
};

}  // namespace sorel::varnu::ui
