#pragma once

#include <string>
#include <vector>

#include "base/value/Rect.h"
#include "graphics/atlas/AtlasMap.h"

namespace sorel::varnu::ui {

// The layout of an atlas, kept as a text from one start to the next: its height map, one point for each pixel column,
// and the place of each image.
struct AtlasHint {
    struct Place {
        std::string name;
        Rect area;  // at -1, -1 when the image found no room
        int alphaType = 0;
    };

    std::vector<AtlasMap::HeightPoint> heightMap;
    std::vector<Place> places;

    static AtlasHint Parse(const std::string& text);  // throws when the text is damaged
    std::string ToString() const;
};

}  // namespace sorel::varnu::ui
