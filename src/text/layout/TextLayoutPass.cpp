/*
 * Breaks a text into blocks and gives them their places in the box. LayOut translates the text,
 * parses its markup once and runs a Pass over the items for each attempt, first with line rules
 * that keep sentences or phrases together, then with looser ones, and at last with smaller fonts
 * if scaling is allowed. A Pass feeds characters and elements to TextLines, which tracks the
 * current line, and starts a new block whenever a tag or a line break intervenes. Each Pass
 * replaces the blocks of the one before, so the last attempt is what stays.
 */
#include <algorithm>

#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "text/language/Language.h"
#include "text/layout/CharacterWidths.h"
#include "text/layout/LineStarts.h"
#include "text/layout/Markup.h"
#include "text/layout/PictographDrawing.h"
#include "text/layout/TextBlock.h"
#include "text/layout/TextLayout.h"
#include "text/layout/TextLines.h"

namespace sorel::varnu::ui {
namespace {

using Kind = MarkupItem::Kind;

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
    Pass(TextLayout& layout, const std::vector<MarkupItem>& items, LineRule rule);
    void Run();

private:
    void Apply(const MarkupItem& tag);
    void AddCharacter(size_t index);
    void AddElement(size_t index);
    TextBlock& AddBlock();
    void AddReading(char32_t character);

    bool BreaksBefore(size_t index, float width);
    float PhraseWidth(size_t begin, LineStart end) const;
    void WrapLine();
    void BreakLine();

    // The order of these members matters: lines_ is given blocks_, font_ copies base_, and widths_
    // measures with font_.
    TextLayout& layout_;
    const std::vector<MarkupItem>& items_;
    std::vector<TextBlock>& blocks_;
    TextLines lines_;
    Font base_;  // without tags
    const LineRule rule_;
    std::vector<LineStart> lineStarts_;

    // What the tags have set.
    Font font_;
    CharacterWidths widths_;
    std::optional<int> color_;
    std::optional<int> outline_;
    int blink_ = 0;
    bool isEmphasis_ = false;
    bool isReading_ = false;  // characters belong to the last reading

    bool newBlock_ = true;
    bool hasText_ = false;  // anything but blanks
    char32_t last_ = 0;
};

TextLayout::Pass::Pass(TextLayout& layout, const std::vector<MarkupItem>& items, LineRule rule)
    : layout_(layout),
      items_(items),
      blocks_(layout.textBlocks_),
      lines_(blocks_, {layout.width_, layout.height_, layout.lineSpace_}, layout.anchor_, layout.font_.GetHeight()),
      base_(layout.font_),
      rule_(rule),
      lineStarts_(FindLineStarts(items, rule)),
      font_(base_),
      widths_(font_) {
    // An earlier attempt may have left blocks and readings, which would otherwise pile up.
    blocks_.clear();
    layout_.macroRubies_.clear();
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
    lines_.Finish();
    layout_.textWidth_ = lines_.Width();
}

void TextLayout::Pass::Apply(const MarkupItem& tag) {
    // A block has one font, colour and style, so the characters after any tag need a new one.
    newBlock_ = true;
    switch (tag.kind) {
        case Kind::PageBreak:
            // With automatic scaling page breaks are ignored, and the whole text has to fit the
            // one box.
            if (!layout_.autoScale_) lines_.TurnPage();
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
                // If the text was asked for at 20 and is now tried at 15, a tag that gives 40
                // becomes 40 * 15 / 20 = 30. The minimum of 1 keeps the height from reaching 0.
                font_.SetHeight(std::max(1, Div(font_.GetHeight() * base_.GetHeight(), layout_.requestFontSize_)));
            }
            break;
        case Kind::SizeEnd:
            // Returns to the size of the untagged text, not to that of an enclosing tag.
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
            lines_.SetAnchor(tag.value);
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
            // Starts without a block; AddReading fills in where the word begins once its first
            // character arrives.
            layout_.macroRubies_.push_back({.readings = tag.parameters});
            break;
        case Kind::RubyEnd:
            isReading_ = false;
            break;
        default:
            break;
    }
    if (tag.kind == Kind::Size || tag.kind == Kind::SizeEnd) lines_.Raise(font_.GetHeight());
    // Widths belong to a font, which the tag may have changed.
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
    // A character without width is dropped unless it combines with the one before. last_ is
    // cleared after line breaks and elements, so that nothing combines across them.
    if (width == 0 && !Combines(character, last_)) return;
    last_ = character;
    const bool isBlank = character == U' ';
    const bool endsWord = isBlank && rule_ != LineRule::Anywhere;
    if (width > 0 && BreaksBefore(index, width)) {
        if (layout_.HangsMarks() && Hangs(character)) {
            // The mark stays on the full line and hangs over its edge, so it takes up no width and
            // doesn't wrap.
            width = 0;
            lines_.Fill();
        } else {
            WrapLine();
            // A blank that would open the new line is left out, by way of the check below. Under
            // LineRule::Anywhere blanks are kept like other characters.
            if (endsWord) width = 0;
        }
    }
    if (endsWord && width == 0) return;

    TextBlock& block = newBlock_ ? AddBlock() : blocks_.back();
    // Has to come before the append, because it records the block's present length as the index of
    // this character. It adds no block, so the reference above stays valid.
    if (isReading_ && width > 0) AddReading(character);
    text::Append(block.text, character);
    block.length++;
    lines_.Advance(width, endsWord);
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
    lines_.Advance(width);
    // An element has its block to itself, so text after it starts another.
    newBlock_ = true;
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
    // With three readings, one for each character, the word ends after its third character. With a
    // single reading it goes on until the end tag.
    isReading_ = ruby.readings.size() < 2 || ruby.word.size() < ruby.readings.size();
}

// Decides whether a line break is needed before an item of this width. Inside a phrase only the
// item itself has to fit; where a phrase begins, all of it must. A sentence moves to the next line
// if the rest of this one is too short but a whole line would do: with 150 of 200 used, one of 120
// moves, while one of 260 stays and is broken at its phrases.
bool TextLayout::Pass::BreaksBefore(size_t index, float width) {
    if (!layout_.multiLine_) return false;
    const bool breaks = lines_.Overflows(width);
    LineStart start = lineStarts_.empty() ? LineStart::No : lineStarts_[index];
    if (rule_ == LineRule::Words && !hasText_ && start != LineStart::No &&
        lines_.Overflows(PhraseWidth(index, LineStart::Phrase))) {
        // A text whose first word doesn't fit is broken anywhere.
        lineStarts_.clear();
        start = LineStart::No;
    }
    // No break at the start of a line, since an item wider than the box would only leave an empty
    // line behind.
    if (lines_.IsAtStart() || breaks || start == LineStart::No) return breaks && !lines_.IsAtStart();
    if (lines_.Overflows(PhraseWidth(index, LineStart::Phrase))) return true;
    if (start != LineStart::Sentence) return false;
    const float sentence = PhraseWidth(index, LineStart::Sentence);
    return lines_.Overflows(sentence) && lines_.FitsOnLine(sentence);
}

// Without the blanks at its end, nor the mark after a Japanese phrase, which may stand beyond the edge.
float TextLayout::Pass::PhraseWidth(size_t begin, LineStart end) const {
    float width = 0;
    float counted = 0;
    for (size_t i = begin; i < items_.size() && (i == begin || lineStarts_[i] < end); i++) {
        const MarkupItem& item = items_[i];
        const bool isElement = item.kind == Kind::Pictograph || item.kind == Kind::Button;
        if (item.character == U'\n') break;
        if (item.kind != Kind::Character && !isElement) continue;
        const float before = width;
        width += isElement ? ElementWidth(item, font_) : widths_.Of(item.character);
        if (item.character != U' ') counted = rule_ != LineRule::Words && Hangs(item.character) ? before : width;
    }
    return counted;
}

void TextLayout::Pass::WrapLine() {
    // Only wrapping drops the blanks at the end of a line; a line break in the text keeps them.
    lines_.DropBlanks();
    BreakLine();
}

void TextLayout::Pass::BreakLine() {
    lines_.Break(font_.GetHeight());
    newBlock_ = true;
}

bool TextLayout::WrapsPhrases() const { return phraseWrap_ && multiLine_ && Language::Japanese(); }

void TextLayout::LayOut() {
    const std::vector<MarkupItem> items =
        ParseMarkup(Language::UnicodeToChanakya(Language::TranslateText(text_, true)));
    // The passes read their size from font_, and shrinking changes it. The guard gives the layout
    // its nominal font back, so the next LayOut starts from full size.
    const Guard restore([this, font = font_] { font_ = font; });
    font_ = GetUsedFont();
    // Must be set before the first pass, because Apply divides by it.
    requestFontSize_ = font_.GetHeight();
    textColor_ = color_;
    textHeight_ = height_;

    const auto tooHigh = [this] { return height_ > 0 && static_cast<float>(GetHeight()) > height_; };
    const LineRule plain = Language::IsJapaneseStyleTextLayout() ? LineRule::Anywhere : LineRule::Words;
    // Each rule is tried only if the one before made the text too high. The first three need
    // phrase wrapping; the plain one always applies, and its result stays even if it is too high.
    for (const LineRule rule : {LineRule::Sentences, LineRule::Phrases, LineRule::Characters, plain}) {
        if (rule != plain && !WrapsPhrases()) continue;
        Pass(*this, items, rule).Run();
        if (!tooHigh()) break;
    }
    if (autoScale_ && height_ > 0) {
        const auto fits = [this] {
            // One unit more generous than tooHigh: in a box of 40, a height of 41 leads to the
            // next rule but not to a smaller font, while 42 shrinks it. A single line is judged by
            // its width instead.
            return multiLine_ ? static_cast<float>(GetHeight()) <= height_ + 1
                              : width_ <= 0 || textWidth_ <= width_ + TextLines::ROUNDING;
        };
        while (!fits() && font_.GetHeight() > 1) {
            font_.SetHeight(font_.GetHeight() - 1);
            // Runs the complete layout again for each size, one unit smaller each time, as line
            // breaks can move with the font.
            Pass(*this, items, plain).Run();
        }
        if (multiLine_) textHeight_ = std::max(height_, static_cast<float>(GetHeight()));
    }

    length_ = 0;
    overArea_ = false;
    for (const TextBlock& block : textBlocks_) {
        length_ += block.length;
        const float bottom = block.y + static_cast<float>(block.font.GetHeight());
        // Tells Draw to clip. Scaled texts are never clipped, nor are those in a box without a
        // width, even if they are too high.
        overArea_ |= !autoScale_ && width_ >= 0 &&
                     (block.x + block.width > width_ + TextLines::ROUNDING || (height_ >= 0 && bottom > height_));
    }
    // Comes last, since the readings refer to blocks by index and need their final places.
    if (Language::Japanese()) PlaceRubies();
}

}  // namespace sorel::varnu::ui
