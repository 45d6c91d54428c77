#include <algorithm>

#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "text/language/Language.h"
#include "text/layout/CharacterWidths.h"
#include "text/layout/Markup.h"
#include "text/layout/PhraseBreaks.h"
#include "text/layout/PictographDrawing.h"
#include "text/layout/TextBlock.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::ui {
namespace {

using Kind = MarkupItem::Kind;

constexpr int ACROSS = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT;
constexpr int DOWN = Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM;
constexpr float ROUNDING = 0.01F;

// How far a length is moved to lie in the middle or at the end of a room. An open room ends at the origin.
float Shift(int anchor, int middle, int end, float room, float length) {
    const float rest = std::max(room, 0.0F) - length;
    return anchor == middle ? rest / 2 : anchor == end ? rest : 0;
}

float ElementWidth(const MarkupItem& element, const Font& font) {
    return element.kind == Kind::Button ? GetButtonWidth(font) : GetPictographWidth(element.parameters, font);
}

bool Hangs(char32_t character) { return character == U'、' || character == U'。'; }

// Vowel signs and the like, which stand on the character before them.
bool Combines(char32_t character, char32_t before) {
    const char32_t limit = Language::GetLanguageCode() == "hi" ? 128 : 255;
    return character > limit && before > limit;
}

}  // namespace

// Turns the text into runs that have their place in the box, in the size that the layout's font has now.
class TextLayout::Pass {
public:
    Pass(TextLayout& layout, const std::vector<MarkupItem>& items, PhraseWrap wrap = PhraseWrap::Off);
    void Run();

private:
    void Apply(const MarkupItem& tag);
    void AddCharacter(size_t index);
    void AddElement(size_t index);
    TextBlock& AddBlock();
    void AddReading(char32_t character);
    void Advance(float width);

    bool Overflows(float width) const {
        return layout_.width_ >= 0 && (lineFull_ || x_ + width > layout_.width_ + ROUNDING);
    }
    bool BreaksBefore(size_t index, float width);
    float WordWidth(size_t begin) const;
    float PhraseWidth(size_t begin, LineStart end) const;
    void WrapLine();
    void BreakLine();
    void TurnPage();
    void AlignLine();
    void AlignText();

    TextLayout& layout_;
    const std::vector<MarkupItem>& items_;
    std::vector<TextBlock>& blocks_;
    Font base_;                                // without tags
    const std::vector<LineStart> lineStarts_;  // empty: a word begins after a blank
    const bool hasSpaces_;
    bool wrapsWords_;

    // What the tags have set.
    Font font_;
    CharacterWidths widths_;
    std::optional<int> color_;
    std::optional<int> outline_;
    int blink_ = 0;
    bool isEmphasis_ = false;
    bool isReading_ = false;  // characters belong to the last reading
    bool pageBreak_ = false;
    int horizontal_;
    int vertical_;

    float x_ = 0;
    float y_ = 0;
    int lineHeight_;
    size_t lineStart_ = 0;  // the line's first run
    bool lineFull_ = false;
    bool newBlock_ = true;
    bool wordStart_ = true;
    bool hasText_ = false;  // anything but blanks
    float blanks_ = 0;      // width of those at the pen
    char32_t last_ = 0;
};

TextLayout::Pass::Pass(TextLayout& layout, const std::vector<MarkupItem>& items, PhraseWrap wrap)
    : layout_(layout),
      items_(items),
      blocks_(layout.textBlocks_),
      base_(layout.font_),
      lineStarts_(FindLineStarts(items, wrap)),
      hasSpaces_(!lineStarts_.empty() || !Language::IsJapaneseStyleTextLayout()),
      wrapsWords_(hasSpaces_ && layout.multiLine_),
      font_(base_),
      widths_(font_),
      horizontal_(layout.anchor_ & ACROSS),
      vertical_(layout.anchor_ & DOWN),
      lineHeight_(base_.GetHeight()) {
    blocks_.clear();
    layout_.macroRubies_.clear();
    layout_.textWidth_ = 0;
}

void TextLayout::Pass::Run() {
    for (size_t i = 0; i < items_.size(); i++) {
        switch (items_[i].kind) {
            case Kind::Character:
                AddCharacter(i);
                break;
            case Kind::Pictograph:
            case Kind::Button:
                AddElement(i);
                break;
            default:
                Apply(items_[i]);
                break;
        }
    }
    AlignText();
}

void TextLayout::Pass::Apply(const MarkupItem& tag) {
    newBlock_ = true;
    switch (tag.kind) {
        case Kind::PageBreak:
            pageBreak_ = true;
            break;
        case Kind::Color:
            color_ = tag.value;
            break;
        case Kind::ColorEnd:
            color_.reset();
            break;
        case Kind::Size:
            font_.SetSize(tag.value);
            // Shrinks with the rest of the text.
            if (base_.GetHeight() != layout_.requestFontSize_) {
                font_.SetHeight(std::max(1, Div(font_.GetHeight() * base_.GetHeight(), layout_.requestFontSize_)));
            }
            break;
        case Kind::SizeEnd:
            font_.SetHeight(base_.GetHeight());
            break;
        case Kind::Style:
            font_.SetStyle(tag.value);
            break;
        case Kind::StyleEnd:
            font_.SetStyle(base_.GetStyle());
            break;
        case Kind::Blink:
            blink_ = tag.value;
            break;
        case Kind::Position:
            if ((tag.value & ACROSS) != 0) horizontal_ = tag.value & ACROSS;
            if ((tag.value & DOWN) != 0) vertical_ = tag.value & DOWN;
            y_ = 0;
            break;
        case Kind::Outline:
            outline_ = tag.value;
            break;
        case Kind::OutlineEnd:
            outline_.reset();
            break;
        case Kind::Emphasis:
            isEmphasis_ = true;
            break;
        case Kind::EmphasisEnd:
            isEmphasis_ = false;
            break;
        case Kind::Ruby:
            isReading_ = true;
            layout_.macroRubies_.push_back({.readings = tag.parameters});
            break;
        case Kind::RubyEnd:
            isReading_ = false;
            break;
        default:
            break;
    }
    if (tag.kind == Kind::Size || tag.kind == Kind::SizeEnd) lineHeight_ = std::max(lineHeight_, font_.GetHeight());
    widths_ = CharacterWidths(font_);
}

void TextLayout::Pass::AddCharacter(size_t index) {
    const char32_t character = items_[index].character;
    if (character == U'\n') {
        BreakLine();
        last_ = 0;
        return;
    }
    float width = widths_.Of(character);
    if (width == 0 && !Combines(character, last_)) return;
    last_ = character;
    const bool isBlank = character == U' ';
    const bool endsWord = isBlank && hasSpaces_;
    if (width > 0 && BreaksBefore(index, width)) {
        if (layout_.HangsMarks() && Hangs(character)) {
            width = 0;
            lineFull_ = true;
        } else {
            WrapLine();
            if (endsWord) width = 0;
        }
    }
    if (endsWord) wordStart_ = true;
    if (endsWord && width == 0) return;

    TextBlock& block = newBlock_ ? AddBlock() : blocks_.back();
    if (isReading_ && width > 0) AddReading(character);
    text::Append(block.text, character);
    block.length++;
    Advance(width);
    blanks_ = endsWord ? blanks_ + width : 0;
    if (!isBlank) hasText_ = true;
}

void TextLayout::Pass::AddElement(size_t index) {
    const MarkupItem& element = items_[index];
    const float width = ElementWidth(element, font_);
    if (BreaksBefore(index, width)) WrapLine();
    TextBlock& block = AddBlock();
    block.kind = element.kind == Kind::Button ? TextBlock::Kind::Button : TextBlock::Kind::Pictograph;
    block.parameters = element.parameters;
    block.length = 1;
    Advance(width);
    newBlock_ = true;
    blanks_ = 0;
    last_ = 0;
}

TextBlock& TextLayout::Pass::AddBlock() {
    newBlock_ = false;
    return blocks_.emplace_back(
        TextBlock{.font = font_, .color = color_, .blink = blink_, .borderColor = outline_, .isEmphasis = isEmphasis_});
}

void TextLayout::Pass::AddReading(char32_t character) {
    MacroRuby& ruby = layout_.macroRubies_.back();
    if (ruby.block == -1) {
        ruby.block = static_cast<int>(blocks_.size()) - 1;
        ruby.character = blocks_.back().length;
    }
    ruby.word += character;
    isReading_ = ruby.readings.size() < 2 || ruby.word.size() < ruby.readings.size();
}

void TextLayout::Pass::Advance(float width) {
    blocks_.back().width += width;
    x_ += width;
    layout_.textWidth_ = std::max(layout_.textWidth_, x_);
}

bool TextLayout::Pass::BreaksBefore(size_t index, float width) {
    if (!layout_.multiLine_) return false;
    bool breaks = Overflows(width);
    if (!lineStarts_.empty()) {
        const LineStart start = lineStarts_[index];
        if (x_ <= 0 || breaks || start == LineStart::No) return breaks && x_ > 0;
        if (Overflows(PhraseWidth(index, LineStart::Phrase))) return true;
        if (start != LineStart::Sentence) return false;
        const float sentence = PhraseWidth(index, LineStart::Sentence);
        return Overflows(sentence) && sentence <= layout_.width_ + ROUNDING;
    }
    if (wordStart_ && items_[index].character != U' ') {
        wordStart_ = false;
        if (wrapsWords_ && Overflows(WordWidth(index))) {
            // A text whose first word doesn't fit is broken anywhere.
            wrapsWords_ = hasText_;
            breaks |= hasText_;
        }
    }
    return breaks && x_ > 0;
}

float TextLayout::Pass::WordWidth(size_t begin) const {
    float width = 0;
    for (size_t i = begin; i < items_.size(); i++) {
        const MarkupItem& item = items_[i];
        if (item.kind == Kind::Pictograph || item.kind == Kind::Button) width += ElementWidth(item, font_);
        if (item.kind != Kind::Character) continue;
        if (item.character == U' ' || item.character == U'\n') break;
        width += widths_.Of(item.character);
    }
    return width;
}

// Without a blank or a mark at its end, which may stand beyond the edge.
float TextLayout::Pass::PhraseWidth(size_t begin, LineStart end) const {
    float width = 0;
    float hanging = 0;
    for (size_t i = begin; i < items_.size() && (i == begin || lineStarts_[i] < end); i++) {
        const MarkupItem& item = items_[i];
        const bool isElement = item.kind == Kind::Pictograph || item.kind == Kind::Button;
        if (item.character == U'\n') break;
        if (item.kind != Kind::Character && !isElement) continue;
        const float length = isElement ? ElementWidth(item, font_) : widths_.Of(item.character);
        hanging = Hangs(item.character) ? length : item.character == U' ' ? hanging + length : 0;
        width += length;
    }
    return width - hanging;
}

void TextLayout::Pass::WrapLine() {
    x_ -= blanks_;
    BreakLine();
}

void TextLayout::Pass::BreakLine() {
    AlignLine();
    if (pageBreak_ && !layout_.autoScale_) TurnPage();
    pageBreak_ = false;
    y_ += static_cast<float>(layout_.lineSpace_ + lineHeight_);
    lineHeight_ = font_.GetHeight();
    lineStart_ = blocks_.size();
    lineFull_ = false;
    newBlock_ = true;
    x_ = blanks_ = 0;
}

// The line after this one then is the first of a page.
void TextLayout::Pass::TurnPage() {
    const auto space = static_cast<float>(layout_.lineSpace_);
    const float step = space + static_cast<float>(lineHeight_);
    const int lines = step > 0 ? ToInt((layout_.height_ + space) / step) : 0;
    if (lines < 1) return;
    const int line = ToInt(y_ / step + 0.1F);
    y_ += step * static_cast<float>((lines - line % lines) % lines - 1);
}

void TextLayout::Pass::AlignLine() {
    float x = Shift(horizontal_, Graphics::ANCHOR_CENTER, Graphics::ANCHOR_RIGHT, layout_.width_, x_);
    for (size_t i = lineStart_; i < blocks_.size(); i++) {
        TextBlock& block = blocks_[i];
        block.x = x;
        block.y = y_ + static_cast<float>((lineHeight_ - block.font.GetHeight()) / 2);
        x += block.width;
    }
}

void TextLayout::Pass::AlignText() {
    if (lineStart_ < blocks_.size()) {
        AlignLine();
        y_ += static_cast<float>(lineHeight_);
    }
    float shift = Shift(vertical_, Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_BOTTOM, layout_.height_, y_);
    if (layout_.height_ >= 0) shift = std::max(shift, 0.0F);
    for (TextBlock& block : blocks_) block.y += shift;
}

bool TextLayout::WrapsPhrases() const { return phraseWrap_ && multiLine_ && Language::Japanese(); }

void TextLayout::LayOut() {
    const std::vector<MarkupItem> items =
        ParseMarkup(Language::UnicodeToChanakya(Language::TranslateText(text_, true)));
    const Guard restore([this, font = font_] { font_ = font; });
    font_ = GetUsedFont();
    requestFontSize_ = font_.GetHeight();
    textColor_ = color_;
    textHeight_ = height_;

    const auto tooHigh = [this] { return height_ > 0 && static_cast<float>(GetHeight()) > height_; };
    for (const PhraseWrap wrap :
         {PhraseWrap::Sentences, PhraseWrap::Phrases, PhraseWrap::Characters, PhraseWrap::Off}) {
        if (wrap != PhraseWrap::Off && !WrapsPhrases()) continue;
        Pass(*this, items, wrap).Run();
        if (!tooHigh()) break;
    }
    if (autoScale_ && height_ > 0) {
        const auto fits = [this] {
            return multiLine_ ? static_cast<float>(GetHeight()) <= height_ + 1
                              : width_ <= 0 || textWidth_ <= width_ + ROUNDING;
        };
        while (!fits() && font_.GetHeight() > 1) {
            font_.SetHeight(font_.GetHeight() - 1);
            Pass(*this, items).Run();
        }
        if (multiLine_) textHeight_ = std::max(height_, static_cast<float>(GetHeight()));
    }

    length_ = 0;
    overArea_ = false;
    for (const TextBlock& block : textBlocks_) {
        length_ += block.length;
        const float bottom = block.y + static_cast<float>(block.font.GetHeight());
        overArea_ |= !autoScale_ && width_ >= 0 &&
                     (block.x + block.width > width_ + ROUNDING || (height_ >= 0 && bottom > height_));
    }
    if (Language::Japanese()) PlaceRubies();
}

}  // namespace sorel::varnu::ui
