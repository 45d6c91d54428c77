#pragma once

#include "graphics/Graphics.h"

namespace sorel::game {

// Narrows the clip until the end of the block.
class ScopedClip {
public:
    ScopedClip(Graphics& g, int x, int y, int w, int h) : g_(g) {
        g.PushClip();
        g.ClipRect(x, y, w, h);
    }
    ScopedClip(const ScopedClip&) = delete;
    ScopedClip& operator=(const ScopedClip&) = delete;
    ~ScopedClip() { g_.PopClip(); }

private:
    Graphics& g_;
};

}  // namespace sorel::game
