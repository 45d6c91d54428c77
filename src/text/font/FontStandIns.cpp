/*
 * Measures and draws texts with the host's default TextStyle. The calls that set, push or pop a
 * font change nothing, so they have no influence on widths or on what is drawn.
 */
#include "base/NotYet.h"
#include "base/Numbers.h"
#include "graphics/Graphics.h"
#include "host/Painter.h"
#include "host/TextStyle.h"
#include "text/font/Font.h"

namespace sorel::varnu::ui {

NOT_YET Font::Font() {}
NOT_YET int Font::StringWidth(const std::string& text) const { return ToInt(host::TextStyle{}.Measure(text).x); }

NOT_YET void Graphics::InitText() {}
NOT_YET void Graphics::ResetText() {}
NOT_YET size_t Graphics::FontDepth() const { return 0; }
NOT_YET void Graphics::SetFont(const Font&) {}
NOT_YET const Font& Graphics::GetFont() const {
    // Built at the first call and kept from then on, so the returned reference stays valid.
    static const Font font;
    return font;
}
NOT_YET void Graphics::PushFont() {}
NOT_YET void Graphics::PushFont(const Font&) {}
NOT_YET void Graphics::PushFont(int) {}
NOT_YET void Graphics::PopFont() {}

NOT_YET float Graphics::StringWidthF(const std::string& text) { return host::TextStyle{}.Measure(text).x; }
NOT_YET int Graphics::StringWidth(const std::string& text) { return ToInt(StringWidthF(text)); }

NOT_YET void Graphics::DrawString(const std::string& text, float x, float y, int anchor) {
    host::TextStyle style;
    style.color = ArgbToColor(GetColor());
    // Measured before the size is scaled, because the anchor is applied in drawing units. Only the
    // corner and the size then go to screen pixels: at a scale of 200 the size doubles.
    const auto [width, height] = style.Measure(text);
    const auto [left, top] = GetAnchorPositionF(x, y, width, height, anchor);
    const auto [screenX, screenY] = GetTransPointGUI(left, top);
    style.size = ToInt(static_cast<float>(style.size) * GetScale() / 100);
    UpdateGUIGroup();
    host::Painter::GetInstance().DrawLabel(text, style, screenX, screenY);
}
NOT_YET void Graphics::DrawString(const std::string& text, float x, float y, int anchor, int color) {
    const int before = GetColor();
    SetColor(color);
    DrawString(text, x, y, anchor);
    SetColor(before);
}

}  // namespace sorel::varnu::ui
