/*
 * Measures texts in pixels on the UI thread and turns the result into drawing units by dividing by
 * the drawing scale. The whole-number widths are made from the float ones. StringWidthF measures
 * one line through MeasureLabel, while StringWidthF2 leaves the text to TextLayout. Called on
 * another thread, both run themselves again on the UI thread and return what that run gives.
 */
#include "app/IApplication.h"
#include "base/runtime/Config.h"
#include "base/value/Size.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "host/draw/HostFont.h"
#include "host/draw/TextStyle.h"
#include "host/threads/UiThread.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/font/Font.h"
#include "text/font/GraphicsText.h"
#include "text/font/LocalizedFont.h"
#include "text/font/ShownText.h"
#include "text/font/TextFormat.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::ui {

// In percent. A scale set on the font itself wins, 0 means that none is set, and without an
// application the answer is 100.
float Font::GetDrawingScale() const {
    if (drawingScale_ != 0) return drawingScale_;
    const Ptr<IApplication> app = IApplication::GetCurrentApp();
    return app ? app->GetScaleRatio(false) : 100;
}

host::TextStyle Font::GetTextStyle() const {
    using Weight = host::TextStyle::Weight;
    constexpr std::array STYLE = {Weight::NORMAL, Weight::BOLD, Weight::ITALIC};
    // A used size of 20 at a scale of 150 gives 30 pixels. style_ picks from STYLE without a
    // check, so it has to stay within 0 to 2.
    return {.font = GetFont(),
            .size = ToInt(GetDrawingScale() * static_cast<float>(usedSize_) / 100 + 0.001F),
            .weight = STYLE[static_cast<size_t>(style_)]};
}

int Font::GetFontTextureScale() { return Config::HOST_EDITOR ? 75 : 100; }

float MeasureLabel(const Font& font, const host::TextStyle& style, const std::string& text) {
    if (!font.UseFontTexture()) return style.Measure(text).x;
    // The size is reduced just as LookUp does it for the picture: 40 becomes 30 at a texture scale
    // of 75.
    return VarnuPlugin::GetFontTextureSize(text, style.size * Font::GetFontTextureScale() / 100).Width;
}

float Font::StringWidthF(const TextFormat& format, const std::string& text) const {
    if (!UiThread::IsCurrent()) {
        return UiThread::Run([&] { return StringWidthF(format, text); }, true);
    }
    const ShownText shown(text);
    if (Graphics::PeekAutoTextLayout() && (*shown).find('<') != std::string::npos) return StringWidthF2(format, text);
    // LocalizedFont takes its font by reference, so it gets a copy here, and the style is read
    // from that copy afterwards.
    Font font = *this;
    const LocalizedFont localized(font, format);
    const host::TextStyle style = font.GetTextStyle();
    const float pixels = Language::CheckHindi() ? MeasureLabel(font, style, Language::UnicodeToChanakya(*shown))
                                                : MeasureLabel(font, style, *shown);
    // 60 pixels at a scale of 150 are 40 drawing units.
    return pixels * 100 / font.GetDrawingScale();
}

float Font::StringWidthF2(const TextFormat& format, const std::string& text) const {
    if (!UiThread::IsCurrent()) {
        return UiThread::Run([&] { return StringWidthF2(format, text); }, true);
    }
    return TextLayout::StringWidthF(format, *this, text);
}

float Font::StringWidthF(const std::string& text) const { return StringWidthF(NO_FORMAT, text); }
float Font::StringWidthF2(const std::string& text) const { return StringWidthF2(NO_FORMAT, text); }

int Font::StringWidth(const std::string& text) const { return StringWidth(NO_FORMAT, text); }
int Font::StringWidth(const TextFormat& format, const std::string& text) const {
    return ToInt(StringWidthF(format, text) + 0.01F);
}
int Font::StringWidth2(const std::string& text) const { return StringWidth2(NO_FORMAT, text); }
int Font::StringWidth2(const TextFormat& format, const std::string& text) const {
    return ToInt(StringWidthF2(format, text) + 0.01F);
}

}  // namespace sorel::varnu::ui
