/*
 * Keeps the font state of a drawing context: the current font, the stack of pushed ones, and the
 * search for a smaller font that lets texts fit a width. GetFont adjusts the current font to the
 * context's scale whenever it is read, and the width methods go through it. The line space and the
 * default for automatic text layout are shared by all contexts, while pushed layout settings
 * belong to the thread that pushed them. InitText has to run before the other font methods, since
 * it creates the state they use.
 */
#include <algorithm>

#include "graphics/GraphicsState.h"
#include "text/font/GraphicsText.h"
#include "text/language/Language.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::ui {
namespace {

constexpr int SMALLEST = 5;  // to which texts are shrunk

int lineSpacing = 0;
bool autoTextLayout = false;
thread_local std::vector<bool> autoTextLayouts;

}  // namespace

void Graphics::InitText() {
    if (!text_) text_ = MakeRef<GraphicsText>();
    text_->font_.Init();
    text_->font_.SetUseFontTexture(DefaultUseFontTexture);
    text_->useFontTextureStack_.clear();
}

// Uses text_ before InitText is called at the end, so the state must exist already. Of the pushed
// layout settings only those of the calling thread are dropped.
void Graphics::ResetText() {
    Font::ClearLocalizeSettings();
    TextLayout::SetPictographVisible(true);
    autoTextLayouts.clear();
    text_->fontStack_.clear();
    text_->fontScaleOffsetEnable_ = true;
    InitText();
}

size_t Graphics::FontDepth() const { return text_->fontStack_.size(); }

// Whether it draws through font textures is the context's own choice.
void Graphics::SetFont(const Font& font) {
    const bool useFontTexture = text_->font_.UseFontTexture();
    text_->font_ = font;
    text_->font_.SetUseFontTexture(useFontTexture);
}

// On the screen texts are as wide as they are drawn there. Those of an offscreen are drawn with its image, at the scale
// of the display.
const Font& Graphics::GetFont() const {
    // This changes the context's font although the method is const. The caller gets a reference to
    // that live font, so a later SetFont shows through it.
    text_->font_.AdjustFontSize(state_->isGUI_ ? state_->scale_ : 0);
    return text_->font_;
}

void Graphics::PushFont() { text_->fontStack_.push_back(text_->font_); }
void Graphics::PushFont(const Font& font) {
    PushFont();
    SetFont(font);
}
void Graphics::PushFont(int fontSize) {
    PushFont();
    text_->font_.SetSize(fontSize);
}
void Graphics::PopFont() {
    if (text_->fontStack_.empty()) return;
    // Through SetFont, so that popping a font leaves the choice about font textures as it is now.
    SetFont(text_->fontStack_.back());
    text_->fontStack_.pop_back();
}

int Graphics::StringWidth(const std::string& text) { return GetFont().StringWidth(text); }
int Graphics::StringWidth(const TextFormat& format, const std::string& text) {
    return GetFont().StringWidth(format, text);
}
float Graphics::StringWidthF(const std::string& text) { return GetFont().StringWidthF(text); }
float Graphics::StringWidthF(const TextFormat& format, const std::string& text) {
    return GetFont().StringWidthF(format, text);
}

// Gives -1 when all texts fit already, which is also the case for an empty list. Otherwise a copy
// of the font shrinks step by step: from 20 it tries 19, 18 and so on until all fit. At SMALLEST
// it stops, and that size is returned even if a text is still too wide.
int Graphics::GetFontSize(int widthMax, const Array<std::string>& strings) {
    Font font = GetFont();
    const auto fits = [&] {
        return std::all_of(strings.begin(), strings.end(),
                           [&](const std::string& text) { return font.StringWidth(text) <= widthMax; });
    };
    if (fits()) return -1;
    int size = font.GetHeight();
    do {
        font.SetSize(--size);
    } while (size > SMALLEST && !fits());
    return size;
}

// Returns by how much the font got smaller, for example 3 when 20 became 17, and 0 when nothing
// was pushed.
int Graphics::BeginReduceFont(int widthMax, const Array<std::string>& strings) {
    if (Language::IsShortWords()) return 0;
    const int size = GetFontSize(widthMax, strings);
    if (size == -1) return 0;
    const int before = text_->font_.GetHeight();
    PushFont(size);
    // Tells EndReduceFont that there is a font to pop. It remembers one level only, so a second
    // begin must wait for the end of the first.
    text_->beginReduceFont_ = true;
    return before - size;
}

void Graphics::EndReduceFont() {
    if (text_->beginReduceFont_) PopFont();
    text_->beginReduceFont_ = false;
}

void Graphics::SetLineSpace(int lineSpace) { lineSpacing = lineSpace; }
int Graphics::GetLineSpace() { return lineSpacing; }

void Graphics::SetAutoTextLayout(bool enable) { autoTextLayout = enable; }
bool Graphics::IsAutoTextLayout() { return autoTextLayout; }
void Graphics::PushAutoTextLayout(bool enable) { autoTextLayouts.push_back(enable); }
// Returns the setting that was in force before the pop. With nothing pushed that is the shared
// default, which stays.
bool Graphics::PopAutoTextLayout() {
    const bool top = PeekAutoTextLayout();
    if (!autoTextLayouts.empty()) autoTextLayouts.pop_back();
    return top;
}
bool Graphics::PeekAutoTextLayout() { return autoTextLayouts.empty() ? autoTextLayout : autoTextLayouts.back(); }

}  // namespace sorel::varnu::ui
