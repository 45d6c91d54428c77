#pragma once

#include <atomic>
#include <string>
#include <vector>

#include "base/value/Rect.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "text/font/Font.h"

namespace sorel::varnu::ui {

class Graphics;
class Pictograph;
class Seb;
class TextFormat;
struct TextBlock;

// A text with markup, laid out in a box and revealed like typing. It is translated first, wraps, and shrinks until it
// fits (outside Japanese, unless told otherwise). The box may be open to the right or below: -1.
//
// Markup: <br> line break, <ff> page break, <co=RRGGBB>…</co> or <co=r,g,b> colour, <si=n>…</si> size, <st=n>…</st>
// style, <bl=n>…</bl> blinking, <bo=RRGGBB>…</bo> outline, <em>…</em> emphasis dots, <po=rb> alignment, <kr=n> Korean
// particle, <pic=key> picture, <btn=n> controller button, <ruby=reading>…</ruby> reading.
//
// For the UI thread only.
class TextLayout {
public:
    TextLayout();
    explicit TextLayout(bool autoScale, bool localizeFontEnable = true);
    TextLayout(const TextLayout&) = delete;
    TextLayout& operator=(const TextLayout&) = delete;
    ~TextLayout();
    void Init();
    void Dispose();

    // --- The text and its box. Settings take effect at the next SetText. ---

    void SetText(const std::string& text);  // lays out, and starts the reveal anew
    const std::string& GetText() const { return text_; }
    void SetSize(float w, float h);
    void SetLineSpace(int lineSpace) { lineSpace_ = lineSpace; }
    int GetLineSpace() const { return lineSpace_; }
    void SetTextFormat(bool enable) { format_ = enable; }  // "、" and "。" hang over the edge, never begin a line
    // The lines of all Japanese texts break between phrases where their boxes have room, and not in mid-word.
    static void SetPhraseWrap(bool enable) { phraseWrap_ = enable; }
    void SetFont(const Font& font) { font_ = font; }
    const Font& GetFont() const { return font_; }
    void SetFontSize(int size) { font_.SetSize(size); }
    void SetColor(int color) { color_ = color; }
    int GetColor() const { return color_; }
    void SetAnchor(int anchor) { anchor_ = anchor; }
    int GetAnchor() const { return anchor_; }
    void SetLocalizeFontEnable(bool enable) { localizeFontEnable_ = enable; }
    void SetGraphicsScale(float scaleRatio) { scaleRatio_ = scaleRatio; }
    void SetRubyEnable(bool enable) { rubyEnable_ = enable; }  // registered words get their readings

    // --- Reveal (TextLayoutReveal.cpp) ---

    void Frame();  // once an update; more often reveals faster
    void Reset();
    void Flush();  // all at once
    bool IsEnd() const;
    void SetSpeed(int speed);  // 1000: twenty characters a second in Japanese
    int GetSpeed() const { return speed_; }
    int GetNextHeight() const;  // the bottom of what is revealed now

    // --- Drawing (TextLayoutDraw.cpp) ---

    void Draw(Graphics& g, float dx, float dy, int scrollV = 0);

    // One call for a text that nobody keeps (TextLayoutCache.cpp): it is laid out once and remembered while it is
    // drawn. The result is as wide as the text. A line space of 0 never wraps. Only the size of the context's font
    // counts.
    static RectF Draw(const TextFormat& format, Graphics& g, const std::string& text, float x, float y, float w,
                      float h, int color, int lineSpace, int anchor, bool ruby);
    static RectF Draw(Graphics& g, const std::string& text, float x, float y, float w, float h, int color,
                      int lineSpace, int anchor, bool ruby);
    static RectF Draw(const TextFormat& format, Graphics& g, const std::string& text, float x, float y, int color,
                      int anchor, bool ruby);
    static RectF Draw(Graphics& g, const std::string& text, float x, float y, int color, int anchor, bool ruby);
    static void SetCacheSize(int size);
    static void ClearCache();

    static void SetRenderRectVisible(bool visible);  // outlines every box
    static bool GetRenderRectVisible();
    void SetTextCheckSize(int size);  // outlines the box when the text had to shrink below that size

    // --- Measures (TextLayoutMeasure.cpp) ---

    // Of marked-up text on one line.
    static float StringWidthF(const TextFormat& format, const Font& font, const std::string& text);
    static float StringWidthF(const Font& font, const std::string& text);
    static int StringWidth(const TextFormat& format, const Font& font, const std::string& text);
    static int StringWidth(const Font& font, const std::string& text);

    int GetHeight() const;
    int GetTextWidth() const;
    float GetTextWidthF() const { return textWidth_; }
    int StringWidth() const;  // of the revealed part
    int GetLineHeight() const;
    int GetLineStep() const { return GetLineHeight() + lineSpace_; }
    void AdjustSize();                        // the box height down to whole lines
    int GetRenderingFontSize() const;         // after shrinking; -1 without a text
    int GetRenderingRequestFontSize() const;  // before
    int GetRenderingWidth() const;
    int GetRenderingHeight() const;
    float GetRenderingWidthF() const { return width_; }
    float GetRenderingHeightF() const { return height_; }

    // --- Markup ---

    static std::string Replace(const std::string& text, const std::string& args = {});
    static void SetReplaceWord(const std::string& from, const std::string& to);  // in every text from now on
    static std::string RemoveTag(const std::string& text);
    static std::string RemovePositionTag(const std::string& text);
    static std::string RemoveColorTag(const std::string& text);

    // --- Pictures and buttons in texts (Pictograph.cpp) ---

    static Ref<Pictograph> AddPictograph(const std::string& key, const Ref<Seb>& seb, int frame, int wait, int x, int y,
                                         int margin, int scale, bool enableColor);
    static Ref<Pictograph> GetPictograph(const std::string& key);  // null when there is none
    static void RemovePictograph(const std::string& key);
    static void ClearPictographs();
    static void SetPictographVisible(bool visible);  // hidden ones keep their place
    static bool IsPictographVisible();
    static void SetButtonVisible(bool visible);
    static bool IsButtonVisible();

    // --- Readings above Japanese words (Ruby.cpp) ---

    static void AddRuby(const std::string& word, const std::string& ruby);
    static void AddRuby(const std::string& source);  // lines of "word|readings"
    static void ClearRuby();
    static int GetEmphasisFontScale() { return 75; }  // percent of the text's size
    static int GetRubyFontScale() { return 40; }

private:
    class Pass;    // TextLayoutPass.cpp
    struct Cache;  // TextLayoutCache.cpp

    // A reading in the text: which characters it stands above, from which on.
    struct MacroRuby {
        std::u32string word;
        Array<std::string> readings;
        int block = -1;
        int character = 0;
    };

    inline static std::atomic<bool> phraseWrap_ = false;  // workers lay out texts, too

    bool WrapsPhrases() const;
    bool HangsMarks() const { return format_ || WrapsPhrases(); }
    Font GetUsedFont() const;  // what the text is laid out in, before it shrinks
    void LayOut();
    void PlaceRubies();
    void OutlineBox(Graphics& g, float x, float y) const;
    void ClipToBox(Graphics& g, float x, float y) const;
    void DrawText(Graphics& g, const TextBlock& block, float x, float y, int count) const;

    std::vector<TextBlock> textBlocks_;  // the runs of the last pass, in text order
    Font font_;
    int color_;
    int textColor_;  // of what is laid out
    std::string text_;
    int length_ = 0;  // characters that can be revealed
    float width_ = -1;
    float height_ = -1;
    float textHeight_ = -1;  // the box, grown for a text that is too high at every size
    int pos_ = 0;            // thousandths of a character
    int speed_ = 1000;
    long long beginTime_ = 0;
    int timeOffset_ = 0;
    int lastAppFrame_ = 0;
    int lineSpace_ = 0;
    int anchor_ = 17;
    float textWidth_ = 0;
    bool format_ = false;
    int draw_ = 0;
    bool autoScale_;
    float scaleRatio_ = 100;
    int textCheckSize_ = 0;
    bool multiLine_ = true;
    bool localizeFontEnable_;
    bool overArea_ = false;
    int requestFontSize_ = -1;
    bool rubyEnable_ = false;
    std::vector<MacroRuby> macroRubies_;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::TextLayout;
}
