#pragma once

#include <vector>

#include "text/font/Font.h"

namespace sorel::varnu::ui {

// What a drawing context holds for its texts.
struct GraphicsText {
    Font font_;
    std::vector<Font> fontStack_;
    std::vector<bool> useFontTextureStack_;
    bool FontTextureBold_ = false;  // font textures are drawn with their outline
    bool beginReduceFont_ = false;
    // Texts that hang from their top go down by half of what the language's font scale takes off them.
    bool fontScaleOffsetEnable_ = true;
};

// One line as it stands, without a look at translation, tags and language: in the context's font and colour. On the
// image of an offscreen it waits until the image is drawn.
void DrawLabel(Graphics& g, const std::string& text, float x, float y, int anchor);

// How the context's labels look on the screen now.
host::TextStyle GetLabelStyle(const Graphics& g);

// In pixels. The device measures what it draws itself.
float MeasureLabel(const Font& font, const host::TextStyle& style, const std::string& text);

// A label as a picture with its corner at (x, y). Scale: from drawing units to pixels.
void DrawFontTexture(Graphics& g, const std::string& text, float x, float y, float scale);

// Hears of every line that is drawn; tests look for untranslated ones with it.
inline void (*labelWatcher)(const std::string& text) = nullptr;

// Whether TextLayout draws this text, because automatic text layout or a line space is on.
bool IsLaidOut(const std::string& text);

}  // namespace sorel::varnu::ui
