#pragma once

#include <array>
#include <atomic>
#include <string>
#include <utility>

#include "core/Ref.h"

namespace sorel::host {
class HostFont;
struct TextStyle;
}  // namespace sorel::host

namespace sorel::varnu::ui {

class Graphics;
class TextFormat;

// How texts look and how wide they are: a size, a style and a typeface. A plain value. Sizes and widths are drawing
// units. Texts are translated before they are measured, exactly as when they are drawn.
class Font {
public:
    enum : int { SIZE_SMALL = 0, SIZE_MEDIUM = 1, SIZE_LARGE = 2 };
    enum : int { STYLE_PLAIN = 0, STYLE_BOLD = 1, STYLE_ITALIC = 2 };
    enum : int { FACE_SYSTEM = 0, FACE_MONOSPACE = 1, FACE_PROPORTIONAL = 2 };
    static constexpr std::array<int, 3> HEIGHT = {12, 24, 30};  // of the three preset sizes
    static constexpr std::array<int, 3> WIDTH = {6, 12, 15};

    Font() { Init(); }
    void Init();  // small, plain, in the typeface of the current language

    bool Equals(const Font& font) const;  // face, size value and style

    // With presets allowed, a size below 3 is one of SIZE_SMALL to SIZE_LARGE; every other is a height in pixels. Texts
    // set sizes and styles, too: one that there isn't changes nothing.
    void SetSize(int size, bool usePreset = true);
    void SetStyle(int style);
    void SetFace(int face) { face_ = face; }
    int GetSize() const { return size_; }  // as last set: keep this one to set the font back
    bool UsePreset() const { return usePreset_; }
    int GetStyle() const { return style_; }
    int GetFace() const { return face_; }

    // The pixels in use, after the language's font scale.
    int GetHeight() const { return usedSize_; }
    void SetHeight(int pixels);
    float GetWidth() const { return static_cast<float>(usedSize_) * 0.5F; }

    // Takes over the language's font scale, when it has changed.
    void UpdateFontScale();
    // The same for texts that are drawn at that scale in percent, where widths come out a little different. Without it,
    // or with 0, that is the scale of the display.
    void AdjustFontSize(float scaleRatio);
    float GetDrawingScale() const;
    static void SetScale(int percent) { requestFontScale_ = percent; }  // of every font, for the current language
    static int GetScale() { return requestFontScale_; }
    static void SetOffset(float offset) { requestFontOffset_ = offset; }  // vertical, of texts 12 pixels high
    float GetOffset() const { return requestFontOffset_ * static_cast<float>(usedSize_) / 12; }

    // The typeface of the current language. A font follows it, unless it was given one of its own.
    static Ptr<host::HostFont> GetDefaultGUIFont();
    Ptr<host::HostFont> GetFont() const;
    void SetHostFont(Ptr<host::HostFont> font) { hostFont_ = font; }
    host::TextStyle GetTextStyle() const;    // what the host draws and measures with
    inline static bool FONT_CANCEL = false;  // while set no font has a typeface, and the host takes its built-in one

    // Font textures: the device draws each text into a picture, and measures it.
    bool UseFontTexture() const { return useFontTexture_; }
    void SetUseFontTexture(bool use) { useFontTexture_ = use; }
    static int GetFontTextureScale();  // percent of the font's size at which they are drawn

    void Draw(Graphics& g, const std::string& text, float x, float y) const;

    // The forms ending in 2 take the markup of TextLayout; the others only while automatic text layout is on. A width
    // asked for by another thread than the UI thread is worked out there.
    int StringWidth(const std::string& text) const;
    int StringWidth(const TextFormat& format, const std::string& text) const;
    float StringWidthF(const std::string& text) const;
    float StringWidthF(const TextFormat& format, const std::string& text) const;
    int StringWidth2(const std::string& text) const;
    int StringWidth2(const TextFormat& format, const std::string& text) const;
    float StringWidthF2(const std::string& text) const;
    float StringWidthF2(const TextFormat& format, const std::string& text) const;

    // Languages whose texts run longer than Japanese are drawn a little smaller: LocalizedFont does it. What is pushed
    // here decides whether that goes for the texts that follow.
    bool IsNeedLocalizeScale() const;
    int GetLocalizeScale() const;  // the smaller size
    static void PushLocalizeSetting(bool scale);
    static void PopLocalizeSetting();
    static void ClearLocalizeSettings();  // and the lock
    // Locked, none is drawn smaller, whatever is pushed: the size in force has been fitted. False when it was locked.
    static bool LockLocalizeSetting() { return !std::exchange(localizeSettingLock_, true); }
    static void UnlockLocalizeSetting() { localizeSettingLock_ = false; }

private:
    inline static std::atomic<int> requestFontScale_ = 100;  // workers make fonts, too
    inline static float requestFontOffset_ = 0;
    inline static bool localizeSettingLock_ = false;

    int size_ = SIZE_SMALL;
    int style_ = STYLE_PLAIN;
    int face_ = FACE_PROPORTIONAL;
    int usedSize_ = 0;
    int fontScale_ = 100;
    float drawingScale_ = 0;
    bool usePreset_ = true;
    bool useFontTexture_ = false;
    Ptr<host::HostFont> hostFont_;  // null: that of the current language
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Font;
}
