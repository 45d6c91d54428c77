/*
 * Builds the descriptions of text pictures from colours, ARGB numbers or strings, and computes the
 * hash by which an outdated picture is noticed. The constructors for numbers and strings convert
 * their arguments and delegate to the one that takes colours, which cuts the file name and
 * translates the text. GetHashCode then covers the translated text and the whole look, so a
 * changed translation also calls for a new picture.
 */
#include <fmt/format.h>

#include <algorithm>

#include "base/java/JInteger.h"
#include "base/java/StringEx.h"
#include "base/util/StringUtil.h"
#include "codec/CRC64.h"
#include "graphics/Graphics.h"
#include "graphics/image/Image.h"
#include "text/font/bitmap/GraphicsFont.h"
#include "text/language/Language.h"

namespace sorel::varnu::util {
namespace {

template <class To, class From, class Convert>
Array<To> Map(const Array<From>& items, Convert convert) {
    // Sized beforehand, since transform writes into existing elements and doesn't append.
    Array<To> result(items.Length());
    std::transform(items.begin(), items.end(), result.begin(), convert);
    return result;
}

GraphicsFont::Colors FromArgb(const Array<int>& colors) { return Map<host::Color>(colors, Graphics::ArgbToColor); }

GraphicsFont::Colors FromText(const std::string& colors) {
    return Map<host::Color>(StringUtil::Split(colors, "|"), GraphicsFont::GetColor);
}

std::string Describe(const host::Color& c) {
    return fmt::format(",RGBA({:.3f}, {:.3f}, {:.3f}, {:.3f})", c.r, c.g, c.b, c.a);
}

}  // namespace

Array<int> GraphicsFont::GetInts(const std::string& text) {
    return Map<int>(StringUtil::Split(text, ","), [](const std::string& part) { return JInteger::ParseInt(part); });
}

host::Color GraphicsFont::GetColor(const std::string& text) {
    const Array<int> parts = GetInts(text);
    if (parts.empty()) return {};
    const auto channel = [&](int i) { return static_cast<float>(parts[i]) / 255; };
    // Needs at least three numbers. "255,128,0" gives 1, 0.502 and 0, and is opaque because the
    // fourth is left out.
    return {channel(0), channel(1), channel(2), parts.Length() > 3 ? channel(3) : 1};
}

// Remembers the language at creation; GraphicsFont's search compares it with the current one.
GraphicsFont::Data::Data() : langCode_(StringEx::ToLowerCase(Language::GetLanguageCode())) {}

GraphicsFont::Data::Data(const std::string& file, const std::string& text, int fontSize, int wideSize,
                         Colors fontColors, Array<int> fontColorEasing, host::Color shadowColor, Colors outlineColors)
    : Data() {
    // Cuts at the first dot, so "title.png" becomes "title", and a name without a dot stays whole.
    File = file.substr(0, file.find('.'));
    Text = Language::TranslateText(text, true);
    FontSize = fontSize;
    WideSize = wideSize;
    FontColors = std::move(fontColors);
    FontColorEasing = std::move(fontColorEasing);
    ShadowColor = shadowColor;
    OutlineColors = std::move(outlineColors);
}

GraphicsFont::Data::Data(const std::string& file, const std::string& text, int fontSize, int wideSize,
                         const Array<int>& fontColors, Array<int> fontColorEasing, int shadowColor,
                         const Array<int>& outlineColors)
    : Data(file, text, fontSize, wideSize, FromArgb(fontColors), std::move(fontColorEasing),
           Graphics::ArgbToColor(shadowColor), FromArgb(outlineColors)) {}

GraphicsFont::Data::Data(const std::string& file, const std::string& text, int fontSize, int wideSize,
                         const std::string& fontColors, const std::string& fontColorEasing,
                         const std::string& shadowColor, const std::string& outlineColors)
    : Data(file, text, fontSize, wideSize, FromText(fontColors), GetInts(fontColorEasing), GetColor(shadowColor),
           FromText(outlineColors)) {}

void GraphicsFont::Data::Dispose() {
    if (image_) image_->Dispose();
    // Makes a second call harmless and lets Draw see that there is no picture.
    image_ = nullptr;
}

int GraphicsFont::Data::GetHashCode() const {
    // A Data loaded from storage holds only its file name and picture, not its look, so the stored
    // hash has to take precedence over a computed one.
    if (hashCode_ != 0) return hashCode_;
    // The stored hashes depend on this exact string: another order, separator or number of
    // decimals makes the packaged pictures count as outdated. Three decimals still tell
    // neighbouring channel values apart, such as 127 (0.498) and 128 (0.502).
    std::string look = fmt::format("{},{},{},{}", File, Text, FontSize, WideSize) + Describe(ShadowColor);
    for (const host::Color& color : FontColors) look += Describe(color);
    for (const int easing : FontColorEasing) look += fmt::format(",{}", easing);
    for (const host::Color& color : OutlineColors) look += Describe(color);
    return static_cast<int>(CRC64::GetValue(StringEx::GetBytes(look)));
}

}  // namespace sorel::varnu::util
