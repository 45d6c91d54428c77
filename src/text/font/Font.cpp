/*
 * Works out the pixel size of a font from its requested size and the language's scale, and finds
 * its typeface. SetSize keeps the request beside the result, so that UpdateFontScale can repeat
 * the calculation when the scale shared by all fonts changes. GetFont falls back to a default
 * typeface that is reloaded when the language changes. A stack shared by all fonts decides whether
 * texts are drawn smaller.
 */
#include "text/font/Font.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "host/draw/HostFont.h"
#include "host/threads/UiThread.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {
namespace {

std::vector<bool>& LocalizeSettings() {
    static std::vector<bool> settings;
    return settings;
}

// Goes from the closest match to the most general: "pt-BR" tries "default-pt-br", then
// "default-pt", then the Japanese font if that is the language, then "default". A code without a
// hyphen skips the first two.
Ptr<host::HostFont> LoadDefaultFont(const std::string& language) {
    const Array<std::string> parts = StringUtil::Split(StringEx::ToLowerCase(language), "-");
    Ptr<host::HostFont> font;
    if (parts.Length() >= 2) {
        font = host::HostFont::Load("Fonts/default-" + parts[0] + "-" + parts[1]);
        if (!font) font = host::HostFont::Load("Fonts/default-" + parts[0]);
    }
    if (!font && Language::Japanese()) font = host::HostFont::Load("Fonts/default-ja");
    return font ? font : host::HostFont::Load("Fonts/default");
}

bool IsAsian(const std::string& language) {
    const std::string code = StringEx::ToLowerCase(language);
    return code.starts_with("ko") || code.starts_with("zh");
}

}  // namespace

void Font::Init() {
    hostFont_ = nullptr;
    face_ = FACE_PROPORTIONAL;
    style_ = STYLE_PLAIN;
    // Must come before SetSize, which multiplies by it.
    fontScale_ = requestFontScale_;
    SetSize(SIZE_SMALL);
}

bool Font::Equals(const Font& font) const {
    return face_ == font.face_ && size_ == font.size_ && style_ == font.style_;
}

void Font::SetSize(int size, bool usePreset) {
    if (size < 0) return;
    size_ = size;
    usePreset_ = usePreset;
    // Presets are looked up, other sizes are taken as pixels. SIZE_MEDIUM at a scale of 90 gives
    // 24 * 90 / 100 = 21, cut off; 64 bits keep the product from overflowing.
    const int64_t base = usePreset && size < 3 ? HEIGHT[static_cast<size_t>(size)] : size;
    usedSize_ = static_cast<int>(base * fontScale_ / 100);
}

void Font::SetHeight(int pixels) {
    // Rounds up to a size that survives the scaling: 20 pixels at 90 percent need 23, which gives
    // 20 again, where 22 would give 19.
    SetSize(Div(pixels * 100 + fontScale_ - 1, fontScale_), false);
    // Above 100 percent the way back can miss: 20 pixels at 150 percent give size 14 and then 21.
    usedSize_ = pixels;
}

void Font::SetStyle(int style) {
    if (style >= STYLE_PLAIN && style <= STYLE_ITALIC) style_ = style;
}

void Font::UpdateFontScale() {
    if (fontScale_ == requestFontScale_) return;
    fontScale_ = requestFontScale_;
    // Needs the remembered preset flag, or SIZE_MEDIUM would turn into a height of one pixel.
    SetSize(size_, usePreset_);
}

void Font::AdjustFontSize(float scaleRatio) {
    UpdateFontScale();
    drawingScale_ = scaleRatio;
}

Ptr<host::HostFont> Font::GetDefaultGUIFont() {
    // Other threads have the UI thread do it, so the two statics below are used by that thread
    // alone and need no lock.
    if (!UiThread::IsCurrent()) return UiThread::Run(GetDefaultGUIFont, true);
    static std::optional<std::string> language;
    static Ptr<host::HostFont> font;
    const std::string now = Language::GetLanguageCode();
    if (language != now) {
        font = LoadDefaultFont(now);
        language = now;
    }
    return font;
}

Ptr<host::HostFont> Font::GetFont() const {
    if (FONT_CANCEL) return nullptr;
    return hostFont_ ? hostFont_ : GetDefaultGUIFont();
}

void Font::Draw(Graphics& g, const std::string& text, float x, float y) const {
    g.PushFont(*this);
    // Takes the font off again even if drawing throws.
    const Guard pop([&] { g.PopFont(); });
    g.DrawString(text, x, y);
}

bool Font::IsNeedLocalizeScale() const {
    const std::vector<bool>& settings = LocalizeSettings();
    // The last setting pushed counts; the configuration decides only while none is pushed.
    const bool scale = settings.empty() ? Config::LOCALIZE_FONT_SCALE : settings.back();
    return scale && !localizeSettingLock_ && !Language::Japanese() && usedSize_ > 5;
}

int Font::GetLocalizeScale() const {
    const float factor = Config::ASIA_FONT_SCALE && IsAsian(Language::GetLanguageCode()) ? 0.98F : 0.83F;
    const int scaled = ToInt(factor * static_cast<float>(usedSize_) + 0.1F);
    // Small sizes lose at most one pixel: 9 would shrink to 7 by the factor 0.83, but becomes 8. A
    // size of 24 becomes 20.
    return usedSize_ <= 9 ? std::max(scaled, usedSize_ - 1) : scaled;
}

void Font::PushLocalizeSetting(bool scale) { LocalizeSettings().push_back(scale); }
void Font::PopLocalizeSetting() {
    if (!LocalizeSettings().empty()) LocalizeSettings().pop_back();
}
void Font::ClearLocalizeSettings() {
    LocalizeSettings().clear();
    UnlockLocalizeSetting();
}

}  // namespace sorel::varnu::ui
