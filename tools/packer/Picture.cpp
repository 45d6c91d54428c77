/*
 * Holds the pixel operations for pictures being built, and the way from and to image files.
 * Pictures count rows from the top and Texture2D from the bottom, so Decode and EncodePng turn
 * them over. Drawing clips to the picture, while At checks nothing.
 */
#include "packer/Picture.h"

#include <algorithm>

#include "host/draw/Texture2D.h"

namespace sorel::packer {

using host::Texture2D;

namespace {

// The lower pixel counts only as far as the upper lets it through. Half-transparent white 80FFFFFF
// over opaque black: top is 128, rest is 127, each colour becomes 255 * 128 / 255 = 128, and the
// result is FF808080. The early return also keeps the sum from being zero in the division.
uint32_t Blend(uint32_t over, uint32_t under) {
    const uint32_t top = over >> 24, rest = (under >> 24) * (255 - top) / 255;
    if (top == 0 || rest == 0) return top == 0 ? under : over;
    uint32_t mixed = (top + rest) << 24;
    for (const int shift : {0, 8, 16}) {
        mixed |= ((over >> shift & 255) * top + (under >> shift & 255) * rest) / (top + rest) << shift;
    }
    return mixed;
}

}  // namespace

// Right and bottom lie one past the last inked pixel. A picture without ink gives left = width and
// right = 0, so callers can tell it by left >= right.
Picture::Bounds Picture::Ink() const {
    Bounds ink{width, height, 0, 0};
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            if (At(x, y) >> 24 == 0) continue;
            ink = {std::min(ink.left, x), std::min(ink.top, y), std::max(ink.right, x + 1), y + 1};
        }
    }
    return ink;
}

void Picture::Fill(int x, int y, int w, int h, uint32_t color) {
    for (int row = std::max(y, 0); row < std::min(y + h, height); row++) {
        for (int column = std::max(x, 0); column < std::min(x + w, width); column++) At(column, row) = color;
    }
}

// The loops run over the target's pixels that the other picture covers. With x = -2, column 0
// takes the other's column 2.
void Picture::Paste(const Picture& other, int x, int y) {
    for (int row = std::max(y, 0); row < std::min(y + other.height, height); row++) {
        for (int column = std::max(x, 0); column < std::min(x + other.width, width); column++) {
            At(column, row) = Blend(other.At(column - x, row - y), At(column, row));
        }
    }
}

// Shifting by the negative place brings (x, y) to the corner. What lies beyond the source stays
// transparent.
Picture Picture::Piece(int x, int y, int w, int h) const {
    Picture piece(w, h);
    piece.Paste(*this, -x, -y);
    return piece;
}

void Picture::Mirror() {
    for (auto row = pixels.begin(); row != pixels.end(); row += width) std::reverse(row, row + width);
}

Picture Picture::Decode(const Bytes& file) {
    const Ref<Texture2D> texture = Texture2D::Decode({file.data(), file.size()});
    Picture picture(texture->Width(), texture->Height());
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
            const auto [r, g, b, a] =
                texture->Pixels()[static_cast<size_t>(picture.height - 1 - y) * picture.width + x];
            // Alpha is widened before the shift, since 255 << 24 doesn't fit a signed int.
            picture.At(x, y) = static_cast<uint32_t>(a) << 24 | r << 16 | g << 8 | b;
        }
    }
    return picture;
}

Bytes Picture::EncodePng() const {
    const bool isOpaque = std::ranges::all_of(pixels, [](uint32_t pixel) { return pixel >> 24 == 255; });
    Texture2D texture(width, height, isOpaque ? Texture2D::Format::RGB24 : Texture2D::Format::ARGB32);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            const uint32_t pixel = At(x, y);
            texture.Pixels()[static_cast<size_t>(height - 1 - y) * width + x] = {
                static_cast<uint8_t>(pixel >> 16), static_cast<uint8_t>(pixel >> 8), static_cast<uint8_t>(pixel),
                static_cast<uint8_t>(pixel >> 24)};
        }
    }
    return texture.EncodePng();
}

}  // namespace sorel::packer
