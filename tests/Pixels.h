#pragma once

#include <gtest/gtest.h>

#include <cstdint>

#include "core/Ref.h"

namespace sorel {

namespace host {
class RenderTarget;
class Texture2D;
}  // namespace host

// The pixels of a finished picture, counted from its top left corner, for tests to look at.
class Picture {
public:
    struct Box {
        int x, y, width, height;
        bool operator==(const Box&) const = default;
    };

    static Picture OfScreen();  // the last finished frame
    explicit Picture(host::RenderTarget& target);
    explicit Picture(Ref<host::Texture2D> pixels) : pixels_(std::move(pixels)) {}

    uint32_t At(int x, int y) const;  // ARGB

    // Whether a pixel has a colour (ARGB), give or take one step of rounding.
    testing::AssertionResult Shows(int x, int y, uint32_t color) const;

    // What differs from the colour at the top left corner, within some part of the picture.
    Box Bounds() const;
    Box Bounds(const Box& part) const;

private:
    Ref<host::Texture2D> pixels_;
};

void PrintTo(const Picture::Box& box, std::ostream* stream);

}  // namespace sorel
