#pragma once

#include <cstdint>
#include <vector>

#include "core/Array.h"

namespace sorel::packer {

// A picture under construction: 0xAARRGGBB, row by row from the top.
struct Picture {
    static constexpr int MAX_SIDE = 2048;  // that a source may ask for

    Picture(int w, int h) : width(w), height(h), pixels(static_cast<size_t>(w) * h) {}

    uint32_t& At(int x, int y) { return pixels[static_cast<size_t>(y) * width + x]; }
    uint32_t At(int x, int y) const { return pixels[static_cast<size_t>(y) * width + x]; }

    struct Bounds {
        int left, top, right, bottom;
    };
    Bounds Ink() const;  // around all that isn't transparent

    // What falls outside is left out.
    void Fill(int x, int y, int w, int h, uint32_t color);
    void Paste(const Picture& other, int x, int y);  // blended over what is there
    Picture Piece(int x, int y, int w, int h) const;
    void Mirror();

    static Picture Decode(const Bytes& file);
    Bytes EncodePng() const;  // without alpha when all of it is opaque

    int width, height;
    std::vector<uint32_t> pixels;
};

}  // namespace sorel::packer
