#pragma once

#include "graphics/Graphics.h"

namespace sorel::varnu::ui {

// For what is drawn in several pieces: under a local transform they turn together about (x, y), which then becomes
// 0, 0. The frame is closed at the end of the scope.
class [[nodiscard]] LocalFrame {
public:
    LocalFrame(Graphics& g, float& x, float& y) : g_(g) { g.BeginLocalCoordination(&x, &y); }
    ~LocalFrame() { g_.EndLocalCoordination(); }
    LocalFrame(const LocalFrame&) = delete;
    LocalFrame& operator=(const LocalFrame&) = delete;

private:
    Graphics& g_;
};

}  // namespace sorel::varnu::ui
