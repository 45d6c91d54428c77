#pragma once

#include "gallery/Gallery.h"

namespace sorel::gallery {

// Where the page shows its pictures: 0 is the scene on the screen, 1 the same in an offscreen picture.
struct OffscreenPage {
    static constexpr int WIDTH = 224, HEIGHT = 190;
    static constexpr float X[] = {8, 248, 8, 248, 8};
    static constexpr float Y[] = {30, 30, 250, 250, 470};

    static const Page PAGE;
};

}  // namespace sorel::gallery
