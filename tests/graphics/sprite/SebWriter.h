/*
 * Builds the bytes of sprite-animation files for tests, numbers being written big-endian. Each
 * writing method appends to one vector and returns the writer, so a file is a single chain in file
 * order: the head, then for each layer its keyframe count and the keyframes themselves. No count
 * is checked against what follows, so a test can also write a file that contradicts itself. The
 * conversion copies the bytes, and the writer can go on afterwards.
 */
#pragma once

#include <initializer_list>
#include <vector>

#include "core/Array.h"

namespace sorel {

// Writes sprite-animation files, number by number.
class SebWriter {
public:
    SebWriter& Shorts(std::initializer_list<int> values) {
        // High byte first: 258 becomes 1, 2. Bytes keeps the low eight bits of each number, so -1
        // becomes 0xFF, 0xFF.
        for (const int value : values) Bytes({value >> 8, value});
        return *this;
    }
    SebWriter& Bytes(std::initializer_list<int> values) {
        for (const int value : values) bytes_.push_back(static_cast<uint8_t>(value));
        return *this;
    }

    // The start of a file of version 1, and of one of its layers.
    SebWriter& Head(int layers, int frames) { return Bytes({0xFF}).Shorts({layers, frames}); }
    SebWriter& Layer(int keyframes) { return Shorts({keyframes}); }
    SebWriter& Picture(int frame, int tex, int x, int y, int u, int v, int w, int h, int flip = 0) {
        return Shorts({frame, tex, x, y}).Bytes({0}).Shorts({u, v, w, h}).Bytes({flip});
    }
    SebWriter& BlendedPicture(int frame, int tex, int x, int y, int u, int v, int w, int h, int blend, int alpha) {
        return Shorts({frame, tex, x, y}).Bytes({blend, alpha, 255, 255, 255}).Shorts({u, v, w, h}).Bytes({0});
    }
    SebWriter& Shape(int frame, int kind, int x, int y, int w, int h, std::initializer_list<int> argb) {
        return Shorts({frame, kind, x, y}).Bytes({0}).Bytes(argb).Shorts({w, h});
    }
    SebWriter& Marker(int frame, int kind, int x, int y, int w, int h) {
        return Shorts({frame, kind, x, y}).Bytes({0}).Shorts({w, h});
    }

    operator Array<uint8_t>() const { return Array<uint8_t>(bytes_.begin(), bytes_.end()); }

private:
    std::vector<uint8_t> bytes_;
};

}  // namespace sorel
