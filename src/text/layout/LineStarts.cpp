/*
 * Judges for the items of a parsed text whether a line may begin with them. FindLineStarts lines
 * up the visible items, so that tags between two characters don't part them, and gives Judge a
 * window of four characters around each place. Judge first asks MayBeginLine, which holds for all
 * rules it serves, and then looks for sentences and phrases. The result has one element for each
 * item, with No for those that aren't visible, except under Anywhere, where it is empty.
 */
#include "text/layout/LineStarts.h"

#include <string_view>

namespace sorel::varnu::ui {
namespace {

constexpr std::u32string_view OPENING = U"「『（(【〈《“‘";
constexpr std::u32string_view CLOSING = U"」』）)】〉》”’";
constexpr std::u32string_view STOPS = U"、。，．,.!?！？…";
constexpr std::u32string_view SENTENCE_ENDS = U"。!?！？";
constexpr std::u32string_view NEVER_FIRST = U"ー・々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ゛゜ﾞﾟｰｧｨｩｪｫｬｭｮｯ♪%％";
constexpr std::u32string_view HONORIFICS = U"おご";
constexpr std::u32string_view RELATIONS = U"中上下前後間先外内奥横方";           // 霧の中
constexpr std::u32string_view VERB_STEMS = U"きぎしちびみりえけげせてねべめれ";  // 引き継ぐ, 流れ星

bool IsIn(std::u32string_view set, char32_t character) { return set.find(character) != std::u32string_view::npos; }
bool IsHiragana(char32_t character) { return character >= 0x3041 && character <= 0x309F; }
bool IsKanji(char32_t character) { return character >= 0x4E00 && character <= 0x9FFF; }
// Covers digits, accented letters and other scripts below the CJK blocks as well, brackets
// included.
bool IsLatin(char32_t character) { return character > U' ' && character < 0x2E80 && !IsIn(STOPS, character); }

// The characters around a place in the text; 0 is none.
struct Neighbours {
    char32_t beforeLast = 0, last = 0, next = 0, afterNext = 0;
};

bool MayBeginLine(const Neighbours& at) {
    return at.next != U' ' && !IsIn(CLOSING, at.next) && !IsIn(STOPS, at.next) && !IsIn(NEVER_FIRST, at.next) &&
           !IsIn(OPENING, at.last) && !(IsLatin(at.last) && IsLatin(at.next) && !IsIn(OPENING, at.next));
}

bool BeginsPhrase(const Neighbours& at) {
    if (at.last == U' ' || IsIn(STOPS, at.last) || IsIn(OPENING, at.next)) return true;
    // A particle in hiragana stays with the bracket before it, as in 「犬」が.
    if (IsIn(CLOSING, at.last)) return !IsHiragana(at.next);
    // From here on a phrase can begin only after hiragana: 私は犬を見た gets its breaks before 犬 and 見.
    if (!IsHiragana(at.last)) return false;
    // Between two hiragana the script tells nothing, so just を and an honorific before a kanji, as
    // in はお金, count as a border.
    if (IsHiragana(at.next)) return at.last == U'を' || (IsIn(HONORIFICS, at.next) && IsKanji(at.afterNext));
    // The honorific belongs to the word behind it: no break within お金.
    if (IsIn(HONORIFICS, at.last)) return false;
    if (at.last == U'の' && IsIn(RELATIONS, at.next)) return false;
    return !(IsKanji(at.beforeLast) && IsIn(VERB_STEMS, at.last) && IsKanji(at.next));
}

LineStart Judge(const Neighbours& at, LineRule rule) {
    if (!MayBeginLine(at)) return LineStart::No;
    if (rule == LineRule::Characters) return LineStart::Phrase;
    // Looks past one blank, so that a sentence after "! " is recognized too.
    const char32_t last = at.last == U' ' ? at.beforeLast : at.last;
    if (rule == LineRule::Sentences && IsIn(SENTENCE_ENDS, last)) return LineStart::Sentence;
    return BeginsPhrase(at) ? LineStart::Phrase : LineStart::No;
}

bool IsVisible(const MarkupItem& item) {
    return item.kind == MarkupItem::Kind::Character || item.kind == MarkupItem::Kind::Pictograph ||
           item.kind == MarkupItem::Kind::Button;
}

std::vector<LineStart> FindWords(const std::vector<MarkupItem>& items) {
    std::vector<LineStart> starts(items.size());
    bool inWord = false;
    for (size_t i = 0; i < items.size(); i++) {
        if (!IsVisible(items[i]) || items[i].character == U'\n') continue;
        const bool isBlank = items[i].character == U' ';
        if (!isBlank && !inWord) starts[i] = LineStart::Phrase;
        inWord = !isBlank;
    }
    return starts;
}

}  // namespace

std::vector<LineStart> FindLineStarts(const std::vector<MarkupItem>& items, LineRule rule) {
    if (rule == LineRule::Anywhere) return {};
    if (rule == LineRule::Words) return FindWords(items);
    std::vector<size_t> places;
    for (size_t i = 0; i < items.size(); i++) {
        if (IsVisible(items[i])) places.push_back(i);
    }
    // For the first places i - 2 and i - 1 wrap round to huge numbers, which fail the comparison
    // and give 0 like places beyond the end.
    const auto character = [&](size_t place) { return place < places.size() ? items[places[place]].character : 0; };
    std::vector<LineStart> starts(items.size());
    for (size_t i = 0; i < places.size(); i++) {
        starts[places[i]] = Judge({character(i - 2), character(i - 1), character(i), character(i + 1)}, rule);
    }
    return starts;
}

}  // namespace sorel::varnu::ui
