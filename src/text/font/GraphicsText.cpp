/*
 * Draws texts in the context's font and colour. DrawString sends a text that needs layout to
 * TextLayout by way of DrawString2; any other one gets its localized font and position and goes to
 * DrawLabel as a single line. DrawLabel then either draws it on the screen, as a font texture, a
 * queued GL text or a host label, or queues it as a task for an offscreen image. Line holds the
 * measures that both ways share, taken from the context's transform. The overloads with a colour
 * set it on the context for the time of the call.
 */
#include "text/font/GraphicsText.h"

#include <algorithm>
#include <cmath>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/runtime/Profiler.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "graphics/FoldedPosition.h"
#include "graphics/GraphicsState.h"
#include "graphics/image/Image.h"
#include "host/draw/Painter.h"
#include "text/font/LocalizedFont.h"
#include "text/font/ShownText.h"
#include "text/font/TextFormat.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::ui {
namespace {

// A line of the context's font on its target. Texts keep their proportions there: where a transform squeezes one
// direction more, they get smaller in the other one, too.
struct Line {
    float height;  // in drawing units
    float scaleX;  // from those to pixels
    float scale;   // of the text
    float slack;   // above and below a text that is smaller than its line

    // Sends the origin and the points one font height to the right and below through the transform
    // and takes the distances, so a rotation does no harm. With a height of 20, scaleX 1 and
    // scaleY 2, the scale is 1: the text is 20 pixels high, which is 10 drawing units in that
    // direction, and the slack is 5. The height is a divisor and must not be 0; DrawLabel turns
    // such fonts away before.
    explicit Line(const Graphics& g) : height(static_cast<float>(g.GetFont().GetHeight())) {
        const auto [x, y] = g.GetTransPoint(0, 0);
        const auto [rightX, rightY] = g.GetTransPoint(height, 0);
        const auto [bottomX, bottomY] = g.GetTransPoint(0, height);
        scaleX = std::hypot(rightX - x, rightY - y) / height;
        const float scaleY = std::hypot(bottomX - x, bottomY - y) / height;
        scale = std::min(scaleX, scaleY);
        slack = (height - scale * height / scaleY) * 0.5F;
    }
};

// The source ratio of the render mode goes into the alpha when adding and into the colour channels
// when replacing. A ratio of 51 leaves a fifth of them. For other modes the colour stays as it is.
host::Color GetTextColor(const GraphicsState& s) {
    host::Color color = Graphics::ArgbToColor(s.color_);
    const float ratio = static_cast<float>(s.renderMode_.srcRatio) / 255;
    if (s.renderMode_.op == Graphics::OP_ADD) color.a *= ratio;
    if (s.renderMode_.op == Graphics::OP_REPL) {
        color.r *= ratio;
        color.g *= ratio;
        color.b *= ratio;
    }
    return color;
}

host::TextStyle GetStyle(const Graphics& g, const Line& line) {
    host::TextStyle style = g.GetFont().GetTextStyle();
    // Replaces the size that the font worked out from its drawing scale, since here the context's
    // transform decides.
    style.size = ToInt(line.scale * line.height + 0.001F);
    style.color = GetTextColor(g.State());
    return style;
}

void DrawOnScreen(Graphics& g, const std::string& text, float x, float y, int anchor) {
    GraphicsState& s = g.State();
    const Line line(g);
    const Font& font = g.GetFont();
    const host::TextStyle style = GetStyle(g, line);
    if (style.size < 1) return;

    if ((anchor & (Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT)) != 0) {
        // The width comes in pixels and x is in drawing units: 60 pixels at a scaleX of 2 are 30
        // units, so a centred text moves left by 15.
        const float width = MeasureLabel(font, style, text) / line.scaleX;
        x -= (anchor & Graphics::ANCHOR_CENTER) != 0 ? width * 0.5F : width;
    }
    if ((anchor & Graphics::ANCHOR_MIDDLE) != 0) {
        y -= line.height * 0.5F;
    } else if ((anchor & Graphics::ANCHOR_BOTTOM) != 0) {
        y -= line.height;
    } else if (g.Text().fontScaleOffsetEnable_) {
        // A font height of 18 at a font scale of 90 stands for a full height of 20, so the text
        // goes down by 1.
        y += static_cast<float>((Div(font.GetHeight() * 100, Font::GetScale()) - font.GetHeight()) / 2);
    }

    const auto [screenX, screenY] = g.GetTransPointGUI(x, y + line.slack);
    if (font.UseFontTexture()) {
        // Takes drawing units, because DrawScaledImage applies the transform itself. The two other
        // ways need the screen position from above.
        DrawFontTexture(g, text, x, y + line.slack, line.scale);
    } else if (s.glRender_) {
        // Entries are used again: glTextCount_ says how many are taken, and the list grows only
        // when all of them are.
        if (s.glTextCount_ == s.glTextList_.size()) s.glTextList_.emplace_back();
        s.glTextList_[s.glTextCount_++].Init(screenX, screenY, text, style, &s.clipRegion_);
    } else {
        g.UpdateGUIGroup();
        host::Painter::GetInstance().DrawLabel(text, style, screenX, screenY);
        if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* DrawString", 1);
    }
    if (Config::COUNT_ENABLE) Config::drawStringCount_++;
}

// The anchor isn't worked out here but goes along with the task, as do the position and the height
// in pixels of the image. Only the slack has to be settled now: a text at the bottom moves up by
// it, one at the top moves down, and one in the middle needs none.
void QueueOnImage(Graphics& g, const std::string& text, float x, float y, int anchor) {
    const GraphicsState& s = g.State();
    const Line line(g);
    const int height = ToInt(line.scale * line.height + 0.001F);
    if (height < 1) return;
    if ((anchor & Graphics::ANCHOR_BOTTOM) != 0) {
        y -= line.slack;
    } else if ((anchor & Graphics::ANCHOR_MIDDLE) == 0) {
        y += line.slack;
    }
    Image::TextRenderTask& task = s.render_->AddTextRenderTask();
    const auto [imageX, imageY] = g.GetTransPoint(x, y);
    task.Text = text;
    task.X = imageX;
    task.Y = imageY;
    task.Anchor = anchor;
    task.Color = s.color_;
    task.Font = g.GetFont();
    // The task has its own copy of the font, so the height in pixels doesn't reach the context's
    // font.
    task.Font.SetHeight(height);
}

// Draws with another colour and sets the context's back.
template <class Draw>
void InColor(Graphics& g, int color, Draw draw) {
    // The old colour is captured here, before SetColor below replaces it.
    const Guard restore([&, before = g.GetColor()] { g.SetColor(before); });
    g.SetColor(color);
    draw();
}

}  // namespace

host::TextStyle GetLabelStyle(const Graphics& g) { return GetStyle(g, Line(g)); }

void DrawLabel(Graphics& g, const std::string& text, float x, float y, int anchor) {
    if (Language::CheckHindi()) {
        const std::string glyphs = Language::UnicodeToChanakya(text);
        // Has to live through the call below: that call comes to an end only if CheckHindi says no
        // by then.
        const ConvertedTexts converted;
        return DrawLabel(g, glyphs, x, y, anchor);
    }
    const GraphicsState& s = g.State();
    if (g.GetFont().GetHeight() < 1) return;
    // Called before the target is looked at, so the watcher also hears of lines for a context that
    // has neither a screen nor an image to draw on.
    if (labelWatcher != nullptr) labelWatcher(text);
    const auto sample = Profiler::BeginSample("DrawString");
    const FoldedPosition folded(g, x, y);
    if (s.isGUI_) {
        DrawOnScreen(g, text, x, y, anchor);
    } else if (s.render_) {
        QueueOnImage(g, text, x, y, anchor);
    }
}

bool IsLaidOut(const std::string& text) {
    const auto has = [&](char character) { return text.find(character) != std::string::npos; };
    return (Graphics::PeekAutoTextLayout() && has('<')) || (Graphics::GetLineSpace() != 0 && has('\n'));
}

void Graphics::DrawString(const TextFormat& format, const std::string& text, float x, float y, int anchor) {
    const ShownText shown(text);
    // TextLayout gets the text as it was passed in, not the shown one.
    if (IsLaidOut(*shown)) return DrawString2(format, text, x, y, anchor);
    // Works on the context's own font, which DrawLabel reads, so it must be there until the line
    // is drawn.
    const LocalizedFont font(text_->font_, format);
    font.Place(x, y, anchor);
    DrawLabel(*this, *shown, x, y + font.GetDrop(anchor), anchor);
}
void Graphics::DrawString(const std::string& text, float x, float y, int anchor) {
    DrawString(NO_FORMAT, text, x, y, anchor);
}
void Graphics::DrawString(const std::string& text, float x, float y, int anchor, int color) {
    DrawString(NO_FORMAT, text, x, y, anchor, color);
}
void Graphics::DrawString(const TextFormat& format, const std::string& text, float x, float y, int anchor, int color) {
    InColor(*this, color, [&] { DrawString(format, text, x, y, anchor); });
}
void Graphics::DrawString(long long number, float x, float y, int anchor) {
    DrawString(NO_FORMAT, std::to_string(number), x, y, anchor);
}
void Graphics::DrawString(const TextFormat& format, long long number, float x, float y, int anchor) {
    DrawString(format, std::to_string(number), x, y, anchor);
}

void Graphics::DrawChars(const Array<char32_t>& data, float x, float y, int off, int len) {
    std::string text;
    // Without a check of the range: off and off + len must lie within the data. A len of 0 gives
    // an empty text.
    for (int i = off; i < off + len; i++) text::Append(text, data[i]);
    DrawString(text, x, y);
}

void Graphics::DrawString2(const TextFormat& format, const std::string& text, float x, float y, int anchor) {
    // The colour is read at the time of the call, which is why InColor works for these texts, too.
    TextLayout::Draw(format, *this, text, x, y, GetColor(), anchor, false);
}
void Graphics::DrawString2(const std::string& text, float x, float y, int anchor) {
    DrawString2(NO_FORMAT, text, x, y, anchor);
}
void Graphics::DrawString2(const std::string& text, float x, float y, int anchor, int color) {
    DrawString2(NO_FORMAT, text, x, y, anchor, color);
}
void Graphics::DrawString2(const TextFormat& format, const std::string& text, float x, float y, int anchor, int color) {
    InColor(*this, color, [&] { DrawString2(format, text, x, y, anchor); });
}

}  // namespace sorel::varnu::ui
