#pragma once

#include <string_view>

#include "core/Ref.h"
#include "host/draw/Color.h"
#include "host/draw/Vec2.h"

namespace sorel::host {

class HostFont;

// How a label looks. A line is exactly as high as the font size, and its baseline lies 0.88 of it below the top. A
// line feed starts the next line below.
struct TextStyle {
    enum class Weight { NORMAL, BOLD, ITALIC };

    Ptr<HostFont> font;  // null is the built-in one
    int size = 12;       // pixels; held between 1 and 256
    Weight weight = Weight::NORMAL;
    Color color = {0, 0, 0, 1};

    Vec2 Measure(std::string_view text) const;  // what Painter::DrawLabel covers
};

}  // namespace sorel::host
