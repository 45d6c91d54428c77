#pragma once

#include "graphics/Graphics.h"

namespace sorel::varnu::ui {

// Keeps the position of a primitive folded into the local transform, if there is one, for as long as it is drawn.
class FoldedPosition {
public:
    FoldedPosition(Graphics& g, float& x, float& y) : g_(g), folded_(g.BeginRenderMatrix(x, y)) {}
    ~FoldedPosition() {
        if (folded_) g_.EndRenderMatrix();
    }
    FoldedPosition(const FoldedPosition&) = delete;
    FoldedPosition& operator=(const FoldedPosition&) = delete;

    explicit operator bool() const { return folded_; }

private:
    Graphics& g_;
    const bool folded_;
};

}  // namespace sorel::varnu::ui
