// Texts that the device draws into pictures. That is dear, so they are kept while they are in use.
#include <algorithm>
#include <list>

#include "app/IApplication.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/image/Image.h"
#include "host/draw/TextStyle.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/font/GraphicsText.h"

namespace sorel::varnu::ui {
namespace {

constexpr size_t MOST_TEXTURES = 100;  // more are kept only while they were drawn in the last frames
constexpr int RECENT_FRAMES = 5;
constexpr int EXPIRY_FRAMES = 40;

struct FontTexture {
    std::string Text;
    int Color;
    int Size;
    bool Bold;
    Ref<ui::Image> Image;
    int LastFrame;
};

// The last used first. Never destroyed: at the program's end the textures are gone before it.
std::list<FontTexture>& FontTextureList() {
    static auto& list = *new std::list<FontTexture>;
    return list;
}

void DropUnusedLast(int frames) {
    std::list<FontTexture>& list = FontTextureList();
    if (IApplication::TotalFrames() - list.back().LastFrame <= frames) return;
    list.back().Image->Dispose();
    list.pop_back();
}

// Pictures are opaque and get their alpha when they are drawn, so that one serves a text that fades.
Ref<Image> LookUp(Graphics& g, const std::string& text, bool bold) {
    const host::TextStyle style = GetLabelStyle(g);
    const int size = style.size * Font::GetFontTextureScale() / 100;
    const int color = Graphics::ColorToArgb(style.color) | Graphics::BLACK;
    std::list<FontTexture>& list = FontTextureList();
    const auto known = std::ranges::find_if(list, [&](const FontTexture& t) {
        return t.Bold == bold && t.Size == size && t.Color == color && t.Text == text;
    });
    if (known != list.end()) {
        known->LastFrame = IApplication::TotalFrames();
        list.splice(list.begin(), list, known);
        return known->Image;
    }
    if (list.size() > MOST_TEXTURES) DropUnusedLast(RECENT_FRAMES);
    const int outline = ToInt(Graphics::GetOutlineWidth() * g.GetScale() / 100);
    const Ref<Image> image =
        bold ? VarnuPlugin::MakeFontTextureBold(text, color, size, outline, Graphics::GetOutlineQuality())
             : VarnuPlugin::MakeFontTexture(text, color, size);
    if (!image) return nullptr;
    list.push_front({text, color, size, bold, image, IApplication::TotalFrames()});
    IApplication::AddUpdatedEvent(&list, Graphics::RemoveExpiredFontTextures);
    return image;
}

}  // namespace

Ref<Image> Graphics::GetFontTexture(const std::string& text) { return LookUp(*this, text, false); }
Ref<Image> Graphics::GetFontTextureBold(const std::string& text) { return LookUp(*this, text, true); }

void Graphics::RemoveExpiredFontTextures() {
    const std::list<FontTexture>& list = FontTextureList();
    for (size_t before = 0; !list.empty() && std::exchange(before, list.size()) != list.size();) {
        DropUnusedLast(EXPIRY_FRAMES);
    }
}

void Graphics::PushFontTexture(bool use) {
    text_->useFontTextureStack_.push_back(text_->font_.UseFontTexture());
    text_->font_.SetUseFontTexture(use);
}

void Graphics::PopFontTexture() {
    if (text_->useFontTextureStack_.empty()) return;
    text_->font_.SetUseFontTexture(text_->useFontTextureStack_.back());
    text_->useFontTextureStack_.pop_back();
}

void DrawFontTexture(Graphics& g, const std::string& text, float x, float y, float scale) {
    const bool bold = g.Text().FontTextureBold_;
    const Ref<Image> image = LookUp(g, text, bold);
    if (!image) return;
    // The picture's colour has the render mode in it already.
    const int alpha = ToInt(GetLabelStyle(g).color.a * 255 + 0.001F);
    g.PushRenderMode(alpha < 255 ? Graphics::OP_ADD : Graphics::OP_REPL, alpha, 255 - alpha);
    const Guard pop([&] { g.PopRenderMode(); });
    const float outline = bold ? Graphics::GetOutlineWidth() : 0;
    g.DrawScaledImage(image, x - outline, y - outline, static_cast<float>(image->Width()) / scale,
                      static_cast<float>(image->Height()) / scale, 0, 0, image->Width(), image->Height());
}

}  // namespace sorel::varnu::ui
