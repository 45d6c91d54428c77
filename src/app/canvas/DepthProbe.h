#pragma once

namespace sorel::varnu::ui {

// Finds out by drawing whether the graphics card keeps neighbouring pieces apart in 24 bits of depth, and sets the
// DepthBits of the screen and of offscreen pictures.
void ProbeDepthBits();

}  // namespace sorel::varnu::ui
