#pragma once

#include "host/draw/Texture.h"

namespace sorel::host {

class Texture2D;

// A texture that can be drawn into, with depth (24 bits) and stencil. Its colours stay until something is drawn over
// them; a new one is transparent black.
class RenderTarget final : public Texture {
public:
    RenderTarget(int width, int height, Format format = Format::ARGB32, Filter filter = Filter::POINT);
    ~RenderTarget() override;

    static int MaxSize();  // of a side

    // Copies a block into a texture of any format and applies it there. All coordinates count from the bottom.
    void ReadPixels(int x, int y, int width, int height, Texture2D& to, int toX = 0, int toY = 0);

    // Drawn whole in every frame: a frame that nobody looks at leaves it out, as it does the window's picture.
    bool fleeting = false;

private:
    friend class Painter;
    uint32_t framebuffer_ = 0;
    uint32_t depth_ = 0;
};

}  // namespace sorel::host
