#pragma once

#include <cstdint>
#include <map>

#include "core/Array.h"

namespace sorel::packer {

// What a layer of a sprite animation shows from a frame on, until the next one: it moves there on the way.
struct Keyframe {
    int kind = -1;  // the number of an image, or what a Seb calls a TEXID
    int x = 0, y = 0, u = 0, v = 0, w = 0, h = 0;
    bool flipX = false, flipY = false;
    int blend = 0;
    uint32_t color = 0xFFFFFFFF;  // its alpha is the strength of the blend
};

// Marks aren't drawn: the game waits for them, or reads their place and their corner in the picture.
constexpr int MARK = -99;
constexpr int LIGHT_MARK = -100;

using Layers = std::map<int, std::map<int, Keyframe>>;  // by layer and frame

// Only the first layout of the file has room for a mark's corner, and it has none for blends and shapes.
bool NeedsFirstLayout(const Keyframe& keyframe);
bool FitsFirstLayout(const Keyframe& keyframe);

// The file that a Seb reads.
Bytes WriteSprite(const Layers& layers, int frames);

}  // namespace sorel::packer
