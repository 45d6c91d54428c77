#pragma once

#include <cstdint>
#include <vector>

#include "core/Array.h"

namespace sorel::packer {

// A picture under construction: 0xAARRGGBB, row by row from the top.
struct Picture {
    Picture(int w, int h) : width(w), height(h), pixels(static_cast<size_t>(w) * h) {}

    uint32_t& At(int x, int y) { return pixels[static_cast<size_t>(y) * width + x]; }
    uint32_t At(int x, int y) const { return pixels[static_cast<size_t>(y) * width + x]; }

    Bytes EncodePng() const;  // without alpha when all of it is opaque

    int width, height;
    std::vector<uint32_t> pixels;
};

}  // namespace sorel::packer
