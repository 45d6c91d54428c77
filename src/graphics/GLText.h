#pragma once

#include <string>

#include "graphics/Graphics.h"
#include "host/draw/TextStyle.h"

namespace sorel::varnu::ui {

// A text that waits for the end of a batching section. The records are used again by the next section.
struct Graphics::GLText {
    float X = 0;  // relative to the clip region
    float Y = 0;
    std::string Text;
    host::TextStyle Style;
    Rectangle Clip;
    bool IsClip = false;
    bool Log = false;

    void Init(float x, float y, const std::string& text, const host::TextStyle& style, const Rectangle* clip);
};

}  // namespace sorel::varnu::ui
