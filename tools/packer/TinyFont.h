#pragma once

#include <string_view>

#include "packer/Picture.h"

namespace sorel::packer {

// Capitals of 3 x 5 pixels, for the labels of placeholders and contact sheets.
struct TinyFont {
    static constexpr int PITCH = 4;
    static constexpr int HEIGHT = 5;

    static void Draw(Picture& picture, std::string_view text, int x, int y, uint32_t color);
};

}  // namespace sorel::packer
