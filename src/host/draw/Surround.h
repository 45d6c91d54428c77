#pragma once

#include <optional>

#include "core/Ref.h"

namespace sorel::host {

class RenderTarget;
class Texture2D;

// What lies beside the picture in a window of another shape: two equal bars, tiled with the package's "surround.png".
class Surround {
public:
    // A bar of this size; pixel is how large the tile's pixels are. Null without that picture.
    Ptr<RenderTarget> Bar(int width, int height, int pixel);

private:
    std::optional<Ref<Texture2D>> tile_;  // once it was looked for
    Ref<RenderTarget> bar_;
    int pixel_ = 0;
};

}  // namespace sorel::host
