/*
 * Plain forms of some TextLayout functions, which neither wrap nor cache. The drawing overloads
 * drop the format and all end in the one that takes a graphics and a box, which passes the text to
 * Graphics::DrawString.
 */
#include "base/NotYet.h"
#include "graphics/Graphics.h"
#include "host/TextStyle.h"
#include "text/layout/TextBlock.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::ui {

NOT_YET void TextLayout::ClearCache() {}
NOT_YET void TextLayout::SetPictographVisible(bool) {}
NOT_YET bool TextLayout::IsPictographVisible() { return true; }
NOT_YET void TextLayout::SetButtonVisible(bool) {}
// The tags stay in the text.
NOT_YET std::string TextLayout::RemoveColorTag(const std::string& text) { return text; }
NOT_YET float TextLayout::StringWidthF(const TextFormat&, const Font& font, const std::string& text) {
    // Takes the drawing scale as a percentage out of the measured width: 60 at a scale of 200
    // gives 30.
    return font.GetTextStyle().Measure(text).x * 100 / font.GetDrawingScale();
}

NOT_YET RectF TextLayout::Draw(Graphics& g, const std::string& text, float x, float y, float w, float h, int color, int,
                               int anchor, bool) {
    g.SetColor(color);
    g.DrawString(text, x, y, anchor == 0 ? Graphics::ANCHOR_DEFAULT : anchor);
    // Returns the box as it was passed, not the extent of the text; the overloads without a size
    // therefore return -1 for both width and height.
    return {x, y, w, h};
}
NOT_YET RectF TextLayout::Draw(const TextFormat&, Graphics& g, const std::string& text, float x, float y, float w,
                               float h, int color, int lineSpace, int anchor, bool ruby) {
    return Draw(g, text, x, y, w, h, color, lineSpace, anchor, ruby);
}
NOT_YET RectF TextLayout::Draw(Graphics& g, const std::string& text, float x, float y, int color, int anchor,
                               bool ruby) {
    return Draw(g, text, x, y, -1, -1, color, 0, anchor, ruby);
}
NOT_YET RectF TextLayout::Draw(const TextFormat&, Graphics& g, const std::string& text, float x, float y, int color,
                               int anchor, bool ruby) {
    return Draw(g, text, x, y, color, anchor, ruby);
}

}  // namespace sorel::varnu::ui
