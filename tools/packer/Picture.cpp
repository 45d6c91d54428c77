#include "packer/Picture.h"

#include <algorithm>

#include "host/draw/Texture2D.h"

namespace sorel::packer {

Bytes Picture::EncodePng() const {
    using host::Texture2D;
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
