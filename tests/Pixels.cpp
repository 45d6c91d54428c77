/*
 * Copies a render target's pixels into a texture of the same size and format, and answers
 * questions about them. Shows and Bounds read through At, so both share its rows counted from the
 * top and its ARGB packing.
 */
#include "Pixels.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>

#include "host/draw/RenderTarget.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"

namespace sorel {

Picture Picture::OfScreen() { return Picture(host::Screen::GetInstance().Capture()); }

Picture::Picture(host::RenderTarget& target)
    : pixels_(MakeRef<host::Texture2D>(target.Width(), target.Height(), target.GetFormat())) {
    target.ReadPixels(0, 0, target.Width(), target.Height(), *pixels_);
}

uint32_t Picture::At(int x, int y) const {
    // The texture has its bottom row first: in a picture 100 high, y = 0 reads row 99.
    const auto row = static_cast<size_t>(pixels_->Height() - 1 - y);
    const host::Texture2D::Pixel pixel = pixels_->Pixels()[row * pixels_->Width() + x];
    return static_cast<uint32_t>(pixel.a) << 24 | pixel.r << 16 | pixel.g << 8 | pixel.b;
}

testing::AssertionResult Picture::Shows(int x, int y, uint32_t color) const {
    const uint32_t found = At(x, y);
    // Compares each channel by itself, as a carry between them would make one step look large:
    // 0x00FF and 0x0100 are neighbours as numbers only.
    for (int shift : {0, 8, 16, 24}) {
        if (std::abs(static_cast<int>(found >> shift & 255) - static_cast<int>(color >> shift & 255)) > 1) {
            return testing::AssertionFailure()
                   << fmt::format("({}, {}) is {:08X} and should be {:08X}", x, y, found, color);
        }
    }
    return testing::AssertionSuccess();
}

Picture::Box Picture::Bounds() const { return Bounds({0, 0, pixels_->Width(), pixels_->Height()}); }

Picture::Box Picture::Bounds(const Box& part) const {
    const uint32_t ground = At(part.x, part.y);
    // An inside-out box, which the first differing pixel turns into a real one. Right and bottom
    // lie one past that pixel: a single one at (3, 4) gives left 3, right 4 and a width of 1.
    int left = part.x + part.width, right = part.x, top = part.y + part.height, bottom = part.y;
    for (int y = part.y; y < part.y + part.height; y++) {
        for (int x = part.x; x < part.x + part.width; x++) {
            if (At(x, y) == ground) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = std::max(bottom, y + 1);
        }
    }
    return left < right ? Box{left, top, right - left, bottom - top} : Box{part.x, part.y, 0, 0};
}

void PrintTo(const Picture::Box& box, std::ostream* stream) {
    *stream << fmt::format("({}, {}) {} × {}", box.x, box.y, box.width, box.height);
}

}  // namespace sorel
