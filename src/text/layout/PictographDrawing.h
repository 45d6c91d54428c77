#pragma once

#include <limits>
#include <string>

#include "core/Array.h"

namespace sorel::varnu::ui {

class Font;
class Graphics;

// The part of a text that is drawn, from top to bottom.
struct TextWindow {
    float top = -std::numeric_limits<float>::infinity();
    float bottom = std::numeric_limits<float>::infinity();

    bool Shows(float from, float to) const { return to >= top && from <= bottom; }
};

// Pictures and controller buttons between the characters of a text, by the parameters of their tags: a picture has
// "key,frame,wait,x,y", where "∞" plays all frames and what is missing is as registered, a button "frame,layer". The
// place is the top left corner of their line.
float GetPictographWidth(const Array<std::string>& parameters, const Font& font);
float GetButtonWidth(const Font& font);
void DrawPictograph(Graphics& g, const Array<std::string>& parameters, const Font& font, int color, float x, float y,
                    int draws, const TextWindow& window);
void DrawButton(Graphics& g, const Array<std::string>& parameters, const Font& font, float x, float y);

}  // namespace sorel::varnu::ui
