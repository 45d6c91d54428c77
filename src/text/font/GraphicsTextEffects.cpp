/*
 * Draws texts with an outline or a shadow by drawing copies in the effect's colour first and the
 * text itself on top. Plain lines go through DrawLabelOver, texts with tags or layout through
 * DrawMarkupOver, and texts with a given width through DrawBoxOver; they share DrawCopies, which
 * spreads the copies and puts the context's colour back. The outline's width and quality are
 * shared by all contexts, and the quality decides how many rings of copies there are. DrawText and
 * TextWidth do without copies and shrink a font until its text fits the width.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "host/draw/Screen.h"
#include "text/font/GraphicsText.h"
#include "text/font/LocalizedFont.h"
#include "text/font/ShownText.h"
#include "text/font/TextFormat.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::ui {
namespace {

float outlineWidth = 1;
int outlineQuality = 0;

// Where the copies under a text lie, in outline widths.
using Offset = std::array<float, 2>;
constexpr std::array<Offset, 8> OUTLINE = {{{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}}};
constexpr std::array<Offset, 3> SHADOW = {{{1, 0}, {0, 1}, {1, 1}}};
// One offset of zero: a single copy exactly under the text.
constexpr std::array<Offset, 1> IN_PLACE = {};

// Ring by ring, from the inside out. They lie whole pixels apart, so that an outline is as wide on every side. The
// glyphs of buttons have colours of their own and no copies.
template <size_t N, class Draw>
void DrawCopies(Graphics& g, const std::array<Offset, N>& offsets, int rings, int color, Draw draw) {
    // Takes down colour and button setting before the lines below change them, and gives them back
    // after the last copy, so that the text on top is drawn with its own.
    const Guard restore([&, before = g.GetColor(), buttons = TextLayout::IsButtonVisible()] {
        TextLayout::SetButtonVisible(buttons);
        g.SetColor(before);
    });
    TextLayout::SetButtonVisible(false);
    g.SetColor(color);
    const float scale = g.GetFont().GetDrawingScale() / 100;
    for (int ring = 1; ring <= rings; ring++) {
        const float width = outlineWidth * static_cast<float>(ring) / static_cast<float>(rings);
        // With an outline width of 2, two rings and a scale of 1.5, the inner ring is 1 wide,
        // which is 1.5 pixels, rounded to 2, or 1.33 units. The outer one is 3 pixels, exactly 2
        // units.
        const float distance = std::round(width * scale) / scale;
        for (const auto& [x, y] : offsets) draw(x * distance, y * distance);
    }
}

// A font texture brings its outline along, so that one copy does.
template <size_t N, class Draw>
void DrawUnderText(Graphics& g, const std::array<Offset, N>& offsets, int rings, int color, Draw draw) {
    // The outline is recognized by its number of offsets, so another list of eight would be taken
    // for one. Shadows always need their copies, and so do offscreen images, since their queued
    // texts take no notice of FontTextureBold_.
    if (N != OUTLINE.size() || !g.GetFont().UseFontTexture() || !g.IsGUI())
        return DrawCopies(g, offsets, rings, color, draw);
    // Switched on for the copy only. When the function returns the flag is back, so the text on
    // top gets a picture without outline.
    const Guard plain(
        [&, before = std::exchange(g.Text().FontTextureBold_, true)] { g.Text().FontTextureBold_ = before; });
    DrawCopies(g, IN_PLACE, 1, color, draw);
}

template <size_t N>
void DrawLabelOver(Graphics& g, const std::array<Offset, N>& offsets, int rings, const TextFormat& format,
                   const std::string& text, float x, float y, int color, int anchor) {
    // Changes the context's font for the copies and the text alike, so it has to outlive both.
    const LocalizedFont font(g.Text().font_, format);
    font.Place(x, y, anchor);
    y += font.GetDrop(anchor);
    DrawUnderText(g, offsets, rings, color, [&](float dx, float dy) { DrawLabel(g, text, x + dx, y + dy, anchor); });
    // Last, so that it covers the copies.
    DrawLabel(g, text, x, y, anchor);
}

template <size_t N>
void DrawMarkupOver(Graphics& g, const std::array<Offset, N>& offsets, const TextFormat& format,
                    const std::string& text, float x, float y, int color, int anchor) {
    const LocalizedFont font(g.Text().font_, format);
    font.Place(x, y, anchor);
    y += font.GetDrop(anchor);
    // Without its colours a text isn't found in the tables any more, so it is translated before.
    const std::string plain = '\b' + TextLayout::RemoveColorTag(*ShownText(text));
    // No format is passed on here or below, because LocalizedFont has been given it already.
    DrawUnderText(g, offsets, outlineQuality + 1, color,
                  [&](float dx, float dy) { g.DrawString2(plain, x + dx, y + dy, anchor); });
    // With its tags, so the text on top keeps the colours that the copies lack.
    g.DrawString2(text, x, y, anchor);
}

// The box of a text that was given a width: to the left of x when that is negative, and in the middle of its line when
// the anchor says nothing about its height.
struct TextBox {
    float x, y, width;
    int anchor;

    // An x of 100 with a width of -40 becomes an x of 60 with a width of 40. The drop is taken for
    // the anchor as it was given, not for the one with the added middle.
    TextBox(const LocalizedFont& font, float boxX, float boxY, float boxWidth, int boxAnchor)
        : x(std::min(boxX, boxX + boxWidth)), y(boxY), width(std::abs(boxWidth)), anchor(boxAnchor) {
        constexpr int VERTICAL = Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM;
        if ((anchor & VERTICAL) == 0) anchor |= Graphics::ANCHOR_MIDDLE;
        font.Place(x, y, anchor);
        y += font.GetDrop(boxAnchor);
    }

    float Draw(Graphics& g, const std::string& text, int height, float dx = 0, float dy = 0) const {
        return TextLayout::Draw(g, text, x + dx, y + dy, width, static_cast<float>(height), g.GetColor(),
                                Graphics::GetLineSpace(), anchor, false)
            .Width;
    }
};

template <size_t N>
float DrawBoxOver(Graphics& g, const std::array<Offset, N>& offsets, const TextFormat& format, const std::string& text,
                  float x, float y, float width, int color, int anchor) {
    const LocalizedFont font(g.Text().font_, format);
    TextBox box(font, x, y, width, anchor);
    const int height = g.GetFont().GetHeight();
    // Looks at the given anchor, not at the box's. If it said nothing about the height, y is
    // already the top of the line and must not move.
    if ((anchor & Graphics::ANCHOR_MIDDLE) != 0) {
        box.y -= static_cast<float>(height / 2);
    } else if ((anchor & Graphics::ANCHOR_BOTTOM) != 0) {
        box.y -= static_cast<float>(height);
    }
    {
        const Guard show([before = TextLayout::IsPictographVisible()] { TextLayout::SetPictographVisible(before); });
        // Pictographs are left out of the copies. The block ends before the last Draw, so that the
        // text on top has them again.
        TextLayout::SetPictographVisible(false);
        DrawCopies(g, offsets, outlineQuality + 1, color,
                   [&](float dx, float dy) { box.Draw(g, text, height, dx, dy); });
    }
    return box.Draw(g, text, height);
}

// Looks for tags in the shown text, as the passed one may not have them yet. Unlike StringWidthF
// it measures tagged texts by their layout even while automatic text layout is off.
float GetWidth(const Font& font, const std::string& text) {
    const bool hasTags = (*ShownText(text)).find('<') != std::string::npos;
    return static_cast<float>(hasTags ? font.StringWidth2(text) : font.StringWidth(text));
}

// The pixels of a dense screen are too fine for one more ring.
int GetLabelRings() {
    const float display = Font().GetDrawingScale();
    // 320 dpi at a display scale of 200 and an outline width of 1 give 160, which is dense; 240
    // dpi give 120, which isn't. With a quality of 2 that means two rings or three. There is at
    // least one ring in any case.
    const bool isDense = host::Screen::GetInstance().Dpi() * 100 / display / outlineWidth > 150;
    return std::max(outlineQuality + (isDense ? 0 : 1), 1);
}

}  // namespace

void Graphics::SetOutlineWidth(float width) { outlineWidth = width; }
float Graphics::GetOutlineWidth() { return outlineWidth; }
void Graphics::SetOutlineQuality(int quality) { outlineQuality = quality; }
int Graphics::GetOutlineQuality() { return outlineQuality; }

void Graphics::DrawStringBold(const TextFormat& format, const std::string& text, float x, float y, int color,
                              int anchor) {
    const ShownText shown(text);
    if (IsLaidOut(*shown)) return DrawStringBold2(format, text, x, y, color, anchor);
    // Takes the shown text, because DrawLabel doesn't translate. The laid out way above gets the
    // original one, as DrawMarkupOver looks up the shown text itself.
    DrawLabelOver(*this, OUTLINE, GetLabelRings(), format, *shown, x, y, color, anchor);
}
void Graphics::DrawStringBold(const std::string& text, float x, float y, int color, int anchor) {
    DrawStringBold(NO_FORMAT, text, x, y, color, anchor);
}

void Graphics::DrawStringShadow(const TextFormat& format, const std::string& text, float x, float y, int color,
                                int anchor) {
    const ShownText shown(text);
    if (IsLaidOut(*shown)) return DrawStringShadow2(format, text, x, y, color, anchor);
    DrawLabelOver(*this, SHADOW, outlineQuality + 1, format, *shown, x, y, color, anchor);
}
void Graphics::DrawStringShadow(const std::string& text, float x, float y, int color, int anchor) {
    DrawStringShadow(NO_FORMAT, text, x, y, color, anchor);
}

void Graphics::DrawStringBold2(const TextFormat& format, const std::string& text, float x, float y, int color,
                               int anchor) {
    DrawMarkupOver(*this, OUTLINE, format, text, x, y, color, anchor);
}
void Graphics::DrawStringBold2(const std::string& text, float x, float y, int color, int anchor) {
    DrawStringBold2(NO_FORMAT, text, x, y, color, anchor);
}
void Graphics::DrawStringShadow2(const TextFormat& format, const std::string& text, float x, float y, int color,
                                 int anchor) {
    DrawMarkupOver(*this, SHADOW, format, text, x, y, color, anchor);
}
void Graphics::DrawStringShadow2(const std::string& text, float x, float y, int color, int anchor) {
    DrawStringShadow2(NO_FORMAT, text, x, y, color, anchor);
}

float Graphics::DrawText(const TextFormat& format, const std::string& text, float x, float y, float width, int anchor) {
    const LocalizedFont localized(text_->font_, format);
    TextBox box(localized, x, y, width, anchor);
    // A copy, taken after the localization above so that it measures with the same font. Shrinking
    // it leaves the context's font alone; TextLayout learns of the result through the height.
    Font font = GetFont();
    int height = font.GetHeight();
    // Only texts in the middle or at the bottom are shrunk here, one step at a time and down to 3
    // at the least, even if they are still too wide then.
    if ((anchor & (ANCHOR_MIDDLE | ANCHOR_BOTTOM)) != 0) {
        while (height > 3 && box.width < GetWidth(font, text)) font.SetHeight(--height);
    }
    if ((anchor & ANCHOR_MIDDLE) != 0) {
        box.y -= static_cast<float>(height) * 0.5F;
        // The position is now the top of the text: a y of 50 with a height of 20 became 40. The
        // flag has to go, or the height would count twice.
        box.anchor &= ~ANCHOR_MIDDLE;
    } else if ((anchor & ANCHOR_BOTTOM) != 0) {
        box.y -= static_cast<float>(height);
        box.anchor &= ~ANCHOR_BOTTOM;
    }
    return box.Draw(*this, text, height);
}
float Graphics::DrawText(const std::string& text, float x, float y, float width, int anchor) {
    return DrawText(NO_FORMAT, text, x, y, width, anchor);
}

float Graphics::DrawTextBold(const TextFormat& format, const std::string& text, float x, float y, float width,
                             int color, int anchor) {
    return DrawBoxOver(*this, OUTLINE, format, text, x, y, width, color, anchor);
}
float Graphics::DrawTextBold(const std::string& text, float x, float y, float width, int color, int anchor) {
    return DrawTextBold(NO_FORMAT, text, x, y, width, color, anchor);
}
float Graphics::DrawTextShadow(const TextFormat& format, const std::string& text, float x, float y, float width,
                               int color, int anchor) {
    return DrawBoxOver(*this, SHADOW, format, text, x, y, width, color, anchor);
}
float Graphics::DrawTextShadow(const std::string& text, float x, float y, float width, int color, int anchor) {
    return DrawTextShadow(NO_FORMAT, text, x, y, width, color, anchor);
}

float Graphics::TextWidth(const TextFormat& format, const std::string& text, float width) {
    const LocalizedFont localized(text_->font_, format);
    Font font = GetFont();
    float used = font.StringWidthF(text);
    // The first round measures at the full height again, this time with a look at tags, and the
    // following ones go down to 4. A text that is too wide even there returns its width at 4, so
    // the result can be more than the width asked for. A negative width counts by its size.
    for (int height = font.GetHeight(); height > 3 && std::abs(width) < used; height--) {
        font.SetHeight(height);
        used = GetWidth(font, text);
    }
    return used;
}
float Graphics::TextWidth(const std::string& text, float width) { return TextWidth(NO_FORMAT, text, width); }

}  // namespace sorel::varnu::ui
