#pragma once

#include <string_view>

#include "game/ids/ResCom.h"
#include "game/ids/ResWindow.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "text/language/FilledText.h"

// Short words for what every sub-screen draws.
namespace sorel::game {

constexpr int COLOR_FONT_BROWN = Rgb(0x865C48);

// Frame -1 is the one that the animation has reached: the frame of a sub-screen moves the hands and NEW on.
inline void DrawCommon(Graphics& g, int x, int y, int seb, int frame = -1) {
    ResourceManager& common = *AppData::GetInstance().resCom_;
    frame < 0 ? common.DrawSeb(g, x, y, seb) : common.DrawSeb(g, x, y, seb, frame);
}

inline void DrawWindowItem(Graphics& g, int x, int y, int seb, int frame = 0) {
    AppData::GetInstance().resWindowItem_->DrawSeb(g, x, y, seb, frame);
}

inline void DrawNumber(Graphics& g, int seb, int64_t value, int x, int y, int anchor = Graphics::ANCHOR_LEFT) {
    AppData::GetInstance().DrawNumImage(g, seb, value, x, y, 0, anchor);
}

// One line in a box of that width; a text that is too long shrinks.
void DrawTextIn(Graphics& g, std::string_view text, int x, int y, int width, int color,
                int anchor = Graphics::ANCHOR_LEFT);
// The same in the smaller font that translations get in narrow columns.
void DrawSmallTextIn(Graphics& g, std::string_view text, int x, int y, int width, int color,
                     int anchor = Graphics::ANCHOR_LEFT);

inline void DrawCentered(Graphics& g, std::string_view text, int centerX, int y, int width, int color) {
    DrawTextIn(g, text, centerX - width / 2, y, width, color, Graphics::ANCHOR_CENTER);
}

}  // namespace sorel::game
