/*
 * Draws the blocks that LayOut has placed, up to the number of characters revealed so far. Draw
 * first lays the text out again if the font scale has changed, then sets up transform, settings
 * and clipping, each undone by a guard in reverse order. It walks the blocks in text order and
 * passes each to the drawing of pictographs, buttons or text. DrawText cuts a block that is only
 * partly revealed and adds emphasis dots or readings above it.
 */
#include <algorithm>
#include <limits>
#include <utility>

#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/LocalFrame.h"
#include "graphics/Matrix.h"
#include "text/font/ShownText.h"
#include "text/language/Language.h"
#include "text/layout/CharacterWidths.h"
#include "text/layout/PictographDrawing.h"
#include "text/layout/TextBlock.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::ui {
namespace {

// One switch for all layouts.
bool renderRectVisible = false;

// Below 1, characters get narrower than their places, because the transform squeezes their height more.
float GetSqueeze(const Graphics& g, const Font& font) {
    // A font of 10 by 20 that the transform shows as 10 by 10 has its height halved and its width
    // kept, which gives 0.5. The result never exceeds 1, and without a local matrix, or with a
    // shown width of 0, it is 1.
    if (!g.CheckLocalMatrix() || font.GetHeight() < 1) return 1;
    const auto height = static_cast<float>(font.GetHeight());
    const RectangleF shown = g.GetTransRectGUI(0, 0, font.GetWidth(), height);
    return shown.Width() == 0 ? 1 : std::min(1.0F, shown.Height() / height / (shown.Width() / font.GetWidth()));
}

Font Smaller(const Font& font, int percent) {
    Font smaller = font;
    smaller.SetHeight(font.GetHeight() * percent / 100);
    return smaller;
}

// Puts one small dot over each character, centred on the character's width. With a line spacing of
// 20 and dots of height 10 the gap is 4, so they are drawn 14 above y; without line spacing they
// sit one unit lower than their own height would put them.
void DrawEmphasis(Graphics& g, const Font& font, std::string_view text, int lineSpace, float x, float y) {
    static const std::string DOT = "・";
    const Font small = Smaller(font, TextLayout::GetEmphasisFontScale());
    const int size = small.GetHeight();
    const float gap = lineSpace == 0 ? -1 : static_cast<float>((lineSpace - size) / 2 - 1);
    const CharacterWidths widths(font);
    const float half = CharacterWidths(small).Of(DOT) / 2;
    while (!text.empty()) {
        const float width = widths.Of(text::TakeFirst(text));
        small.Draw(g, DOT, x + width / 2 - half, y - static_cast<float>(size) - gap);
        x += width;
    }
}

// Those of them that begin left of the revealed text's end.
void DrawRubies(Graphics& g, const TextBlock& block, int lineSpace, float x, float y, float end) {
    const Font small = Smaller(block.font, TextLayout::GetRubyFontScale());
    const int size = small.GetHeight();
    const float gap = (lineSpace == 0 ? 0 : static_cast<float>((lineSpace - size) / 2)) - 0.25F;
    const CharacterWidths widths(small);
    for (const TextBlock::TextRuby& ruby : block.textRubies) {
        // ruby.x is the middle of the reading, relative to the block. A reading appears whole as
        // soon as its left edge is passed, even if the characters below it are still being
        // revealed.
        const float left = ruby.x - widths.Of(ruby.text) / 2;
        if (left < end) small.Draw(g, ruby.text, x + left, y - static_cast<float>(size) - gap);
    }
}

}  // namespace

void TextLayout::Draw(Graphics& g, float dx, float dy, int scrollV) {
    const float scale = g.GetFont().GetDrawingScale();
    // Has to come before anything that reads the blocks or overArea_, because LayOut replaces
    // them.
    if (scale != scaleRatio_) {
        scaleRatio_ = scale;
        LayOut();
    }

    const float squeeze = GetSqueeze(g, font_);
    if (squeeze < 1) g.PushMatrix(Matrix::Scale(squeeze, 1, 0, 0));
    const Guard unsqueeze([&] {
        if (squeeze < 1) g.PopMatrix();
    });
    const LocalFrame frame(g, dx, dy);
    Font::PushLocalizeSetting(false);
    Graphics::PushAutoTextLayout(false);
    const ConvertedTexts converted;
    // LayOut has already translated the text, so translation stays off while the pieces are drawn.
    // The guard below restores the earlier value.
    const bool translates = std::exchange(Language::InternalTranslateEnable, false);
    const Guard end([&] {
        Language::InternalTranslateEnable = translates;
        Graphics::PopAutoTextLayout();
        Font::PopLocalizeSetting();
    });

    OutlineBox(g, dx, dy);
    if (overArea_) ClipToBox(g, dx, dy);
    // Tests overArea_ a second time, so the flag must not change while the blocks are drawn, or
    // pushes and pops of the clip would no longer match.
    const Guard unclip([&] {
        if (overArea_) g.PopClip();
    });
    const TextWindow window = textHeight_ < 0 ? TextWindow() : TextWindow{dy, dy + textHeight_};
    // pos_ counts thousandths of a character. With 5 revealed and blocks of 3 and 4 characters,
    // the first is drawn whole and the second gets a count of 2.
    int left = pos_ / 1000;
    for (const TextBlock& block : textBlocks_) {
        if (left <= 0) break;
        const float x = dx + block.x;
        const float y = dy + block.y - static_cast<float>(scrollV);
        if (block.kind == TextBlock::Kind::Pictograph) {
            // Pictographs are given the window themselves; text and buttons are tested against it
            // here.
            DrawPictograph(g, block.parameters, block.font, block.color.value_or(textColor_), x, y, draw_, window);
        } else if (window.Shows(y, y + static_cast<float>(block.font.GetHeight()))) {
            if (block.kind == TextBlock::Kind::Button) {
                DrawButton(g, block.parameters, block.font, x, y);
            } else if (block.blink < 1 || block.blinkCnt < block.blink) {
                DrawText(g, block, x, y, left);
            }
        }
        // Blocks that are hidden or outside the window use up their characters too, so scrolling
        // and blinking don't change what is revealed.
        left -= block.length;
    }
    // Stops at the largest int instead of overflowing.
    if (draw_ < std::numeric_limits<int>::max()) draw_++;
}

// Marks the box for debugging: lime if the switch is on, a double red frame if automatic scaling
// went below the wanted size. With a font of 24 and a check size of 18, a rendered size of 16 is
// marked and 20 is not. A check size of -1 stands for the font's own height, and 0 turns the red
// frame off.
void TextLayout::OutlineBox(Graphics& g, float x, float y) const {
    if (width_ < 0 || textHeight_ < 0) return;
    const auto outline = [&](float border, int color) {
        g.DrawRect2(x - border, y - border, width_ + 2 * border, textHeight_ + 2 * border, color);
    };
    if (renderRectVisible) outline(2, Graphics::LIME);
    const int wanted = textCheckSize_ == -1 ? font_.GetHeight() : textCheckSize_;
    const int size = GetRenderingFontSize();
    if (textCheckSize_ != 0 && autoScale_ && size != -1 && size < wanted && size != font_.GetHeight()) {
        outline(2, Graphics::RED);
        outline(3, Graphics::RED);
    }
}

// Called only when overArea_ is set, which LayOut does only for a width that isn't negative.
void TextLayout::ClipToBox(Graphics& g, float x, float y) const {
    constexpr float FAR = 10000;
    float top = y;
    float bottom = textHeight_ < 0 ? FAR : y + textHeight_ + (Language::Japanese() ? 0 : 2);
    // Readings and dots stand above the first line.
    if (std::any_of(textBlocks_.begin(), textBlocks_.end(),
                    [](const TextBlock& block) { return block.isEmphasis || !block.textRubies.empty(); })) {
        top -= static_cast<float>(lineSpace_);
    }
    const auto hanging = static_cast<float>(HangsMarks() ? font_.GetHeight() : 0);  // marks over the edge
    g.ClipRect(x, top, width_ + hanging, bottom - top, true);
}

void TextLayout::DrawText(Graphics& g, const TextBlock& block, float x, float y, int count) const {
    const int color = block.color.value_or(textColor_);
    g.SetColor(color);
    const bool isWhole = count >= block.length;
    const std::string part(isWhole ? std::string_view() : block.First(count));
    // Refers to the block's own text when all of it is shown, so only a partly revealed block is
    // copied.
    const std::string& text = isWhole ? block.text : part;
    // The border is drawn only behind a fully opaque text colour; otherwise the text goes without
    // it.
    if (block.borderColor && Graphics::GetColorElements(color).A == 255) {
        g.PushFont(block.font);
        const Guard pop([&] { g.PopFont(); });
        g.DrawStringBold(text, x, y, *block.borderColor);
    } else {
        block.font.Draw(g, text, x, y);
    }
    if (block.isEmphasis && Language::Japanese()) {
        DrawEmphasis(g, block.font, text, lineSpace_, x, y);
    } else if (!block.textRubies.empty()) {
        DrawRubies(g, block, lineSpace_, x, y, isWhole ? block.width : CharacterWidths(block.font).Of(text));
    }
}

void TextLayout::SetRenderRectVisible(bool visible) { renderRectVisible = visible; }
bool TextLayout::GetRenderRectVisible() { return renderRectVisible; }
void TextLayout::SetTextCheckSize(int size) {
    // Has no effect unless the debug configuration is on.
    if (Config::DEBUG) textCheckSize_ = size;
}

}  // namespace sorel::varnu::ui
