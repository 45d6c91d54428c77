#pragma once

#include <optional>
#include <string>

#include "packer/Converter.h"

namespace sorel::packer {

// A drawing as the rasterizer of the host understands it.
struct Drawing {
    std::string svg;
    int width;  // in pixels
    int height;
};

// Checks an SVG file and writes out every <use>, which the rasterizer doesn't know; also of shapes in a file beside it
// (href="letters.svg#A"). Shapes in <defs> are drawn only where they are used. A file without a width only has shapes
// for others and is no picture. Throws a SourceError for what can't be drawn.
std::optional<Drawing> ReadSvg(const Source& source);

}  // namespace sorel::packer
