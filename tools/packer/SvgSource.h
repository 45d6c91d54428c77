#pragma once

#include <string>

#include "packer/Converter.h"

namespace sorel::packer {

// A drawing as the rasterizer of the host understands it.
struct Drawing {
    std::string svg;
    int width;  // in pixels
    int height;
};

// Checks an SVG file and writes out every <use>, which the rasterizer doesn't know. Shapes in <defs> are drawn only
// where they are used. Throws a SourceError for what it can't draw.
Drawing ReadSvg(const Source& source);

}  // namespace sorel::packer
