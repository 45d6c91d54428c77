#include "game/subscreens/ScreenParts.h"

namespace sorel::game {

namespace {

// A layout shrinks only translations. A long Japanese name would wrap, and lose what falls out of the line.
void DrawLine(const TextFormat& format, Graphics& g, std::string_view line, int x, int y, int width, int color,
              int anchor) {
    constexpr int LINE_HEIGHT = 12;
    static std::string text;  // keeps its memory, so that a long literal takes none in every frame
    text = line;
    const int needed = Language::Japanese() ? TextLayout::StringWidth(format, g.GetFont(), text) : 0;
    const bool shrinks = needed > std::max(width, 0);
    if (shrinks) g.PushFont(std::max(g.GetFont().GetHeight() * width / needed, 1));
    TextLayout::Draw(format, g, text, x, y, width, LINE_HEIGHT, color, 0, anchor | Graphics::ANCHOR_MIDDLE, false);
    if (shrinks) g.PopFont();
}

}  // namespace

void DrawTextIn(Graphics& g, std::string_view text, int x, int y, int width, int color, int anchor) {
    DrawLine(varnu::ui::NO_FORMAT, g, text, x, y, width, color, anchor);
}

void DrawSmallTextIn(Graphics& g, std::string_view text, int x, int y, int width, int color, int anchor) {
    static const TextFormat SMALL("10,,");
    DrawLine(SMALL, g, text, x, y, width, color, anchor);
}

}  // namespace sorel::game
