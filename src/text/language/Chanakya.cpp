// Hindi for a font in the Chanakya encoding, whose glyphs lie at Latin code points and are written in the order in
// which they are seen, not spoken.
#include <algorithm>
#include <stdexcept>
#include <unordered_map>
#include <vector>

#include "app/IApplication.h"
#include "core/Text.h"
#include "text/language/ChanakyaTables.h"
#include "text/language/Language.h"
#include "text/language/LanguageDraft.h"

namespace sorel::varnu::util {
namespace {

using namespace chanakya;
using Text = std::u32string;
using View = std::u32string_view;

constexpr size_t NONE = Text::npos;
constexpr char32_t VIRAMA = U'\u094D';  // takes the vowel off a consonant
constexpr char32_t I_SIGN = U'\u093F';
constexpr char32_t I_GLYPH = U'ç';
constexpr char32_t REPH_GLYPH = U'ü';
constexpr char32_t KA = U'\u0915';
constexpr View REPH = U"\u0930\u094D";  // an r before a consonant, written above and behind it
// MoveRephs skips these when it looks for the letter that carries the r.
constexpr View VOWEL_SIGNS = U"\u093E\u093F\u0940\u0941\u0942\u0943\u0947\u0948\u094B\u094C\u0902:\u0901\u0945";
constexpr View JOINED_TO_KA = U"\u0930\u0935\u0937";  // these have a conjunct with it
// Both hold an r with a virama that must not become a reph, so MoveRephs replaces them before it
// searches for rephs.
constexpr Pair KEPT_RS[] = {{U"\u0936\u094D\u0930\u094D", U"\u0178"},
                            {U"\u0924\u094D\u0930\u094D\u092F", U"\u02DC\u00D8"}};
constexpr int CACHE_FRAMES = 21;

struct ChanakyaCache {
    std::string Text;
    int Frame;
};
// Keyed by the unconverted text. Only complete conversions are put in here.
std::unordered_map<std::string, ChanakyaCache> chanakyaCacheTable;
int chanakyaCacheCheckFrame = 0;

void ReplaceOnce(Text& text, size_t begin, View find, View replace) {
    if (const size_t at = text.find(find, begin); at != NONE) text.replace(at, find.size(), replace);
}

// Goes on behind each replacement, so one pass doesn't look into what it has just written. The
// result tells Convert whether another pass is needed. An empty pattern would match forever.
bool ReplaceAll(Text& text, View find, View replace) {
    size_t at = text.find(find);
    if (at == NONE) return false;
    for (; at != NONE; at = text.find(find, at + replace.size())) text.replace(at, find.size(), replace);
    return true;
}

void ReplaceAll(Text& text, Pairs pairs) {
    for (const auto& [from, to] : pairs) ReplaceAll(text, from, to);
}

// The font keeps the Latin letters, so the glyphs that had their places lie further up.
Text conv(View glyphs) {
    // Moves '@' to '}' up by 192: 'A' (65) becomes U+0101 (257). Other characters stay as they
    // are.
    Text moved(glyphs);
    for (char32_t& glyph : moved) {
        if (glyph >= U'@' && glyph <= U'}') glyph += 192;
    }
    return moved;
}

std::vector<std::pair<View, Text>> PrepareGlyphs() {
    std::vector<std::pair<View, Text>> usable;
    for (const auto& [from, to] : GLYPHS) {
        // The font's gaps are checked on the table's own characters, before conv moves them.
        // Letters whose pair is dropped stay unconverted unless another pair matches them.
        if (to.find_first_of(HINDI_EMPTY) == NONE) usable.emplace_back(from, conv(to));
    }
    return usable;
}

// The short i is written in front of the consonants that it follows.
void MoveISigns(Text& text) {
    // Takes each sign over its consonant, then over every dead consonant joined in front. From s,
    // virama, t, sign (k = 3) comes s, virama, glyph, t; text[1] is a virama, so the next swap
    // gives glyph, s, virama, t. A sign or virama with no letter before it makes at() throw, as
    // the index wraps around.
    for (size_t k = text.find(I_SIGN); k != NONE; k = text.find(I_SIGN, k)) {
        const char32_t consonant = text.at(k - 1);
        ReplaceOnce(text, k - 1, Text{consonant, I_SIGN}, Text{I_GLYPH, consonant});
        for (; k > 1 && text[k - 2] == VIRAMA; k -= 2) {
            const char32_t dead = text.at(k - 3);
            ReplaceOnce(text, k - 3, Text{dead, VIRAMA, I_GLYPH}, Text{I_GLYPH, dead, VIRAMA});
        }
    }
}

bool IsConsonant(char32_t c) { return (c >= KA && c <= U'\u0939') || (c >= U'\u0958' && c <= U'\u095F'); }

void MakeHalfForms(Text& text) {
    for (const auto& [dead, half] : HALF_FORMS) {
        for (size_t at = text.find(dead); at != NONE; at = text.find(dead, at + 1)) {
            // Throws when a dead consonant ends the text, which stops the conversion there.
            const char32_t next = text.at(at + dead.size());
            // Ka keeps its virama before these letters, so that the pair can still be replaced as
            // a whole by the table of glyphs.
            const bool isConjunct = dead[0] == KA && JOINED_TO_KA.find(next) != NONE;
            if (IsConsonant(next) && !isConjunct) text.replace(at, dead.size(), half);
        }
    }
}

void MoveRephs(Text& text) {
    // Even when a reph or its vowel signs end the text, last stops at the first space and last + 1
    // at the second, so neither at() throws.
    text += U"  ";  // room to look ahead
    ReplaceAll(text, KEPT_RS);
    for (size_t at = text.find(REPH); at != NONE && at > 0; at = text.find(REPH)) {
        const size_t first = at + REPH.size();
        size_t last = first;
        while (VOWEL_SIGNS.find(text.at(last)) != NONE) last++;
        while (text.at(last + 1) == VIRAMA) last += 2;
        // The cluster runs to the consonant that ends the chain of viramas. In dh, r, virama, m it
        // is just m, and the text becomes dh, m, glyph. Each place with the same reph and cluster
        // changes at once.
        const Text cluster = text.substr(first, last + 1 - first);
        ReplaceAll(text, Text(REPH) + cluster, cluster + REPH_GLYPH);
    }
    text.resize(text.size() - 2);
}

// Throws std::out_of_range where a sign lacks its letter.
void Convert(Text& text) {
    static const std::vector<std::pair<View, Text>> glyphs = PrepareGlyphs();
    ReplaceAll(text, NUKTA_LETTERS);
    ReplaceAll(text, I_CLUSTERS);
    // Finds the start of a cluster by its viramas, so it must run before the later steps replace
    // dead consonants with other glyphs.
    MoveISigns(text);
    ReplaceAll(text, CONJUNCTS);
    MakeHalfForms(text);
    MoveRephs(text);
    for (const auto& [from, to] : glyphs) {
        // Repeats a pair until it no longer matches, since a replacement can form a new match with
        // its neighbours. A pair whose result contains its own source would never end.
        while (ReplaceAll(text, from, to)) {
        }
    }
    ReplaceAll(text, GLYPH_ORDER);
}

// The bytes of a multi-byte UTF-8 character lie outside this range, so Hindi letters never count.
bool IsVisibleAscii(char c) { return c >= '!' && c <= '~'; }

}  // namespace

// The code must be exactly "hi"; one with a region doesn't count.
bool Language::CheckHindi() { return UnicodeToChanakyaEnable && LanguageDraft::Current()->code == "hi"; }

std::string Language::UnicodeToChanakya(const std::string& text) {
    if (text.empty() || !CheckHindi()) return text;
    const int frame = ui::IApplication::TotalFrames();
    if (const auto known = chanakyaCacheTable.find(text); known != chanakyaCacheTable.end()) {
        // A hit renews the entry's age, so texts that are drawn steadily stay in the cache.
        known->second.Frame = frame;
        return known->second.Text;
    }
    // Sweeps on a miss only, and at most once per frame. An entry last used in frame 100 goes at a
    // sweep in frame 121 or later.
    if (std::exchange(chanakyaCacheCheckFrame, frame) != frame) {
        std::erase_if(chanakyaCacheTable,
                      [=](const auto& entry) { return frame - entry.second.Frame >= CACHE_FRAMES; });
    }
    Text glyphs = text::Decode(text);
    try {
        Convert(glyphs);
    } catch (const std::out_of_range&) {
        // Not cached, so such a text is converted anew on each call.
        return text::Encode(glyphs);  // as far as it got: a typed or cut text may be like this
    }
    return (chanakyaCacheTable[text] = {text::Encode(glyphs), frame}).Text;
}

// Joins the visible ASCII characters and drops all else, spaces too: "A 1" gives "A1". Without one
// there is no value.
std::optional<std::string> Language::ExtractAlphabet(const std::string& text) {
    std::string visible;
    std::copy_if(text.begin(), text.end(), std::back_inserter(visible), IsVisibleAscii);
    return visible.empty() ? std::nullopt : std::optional(visible);
}

// True for an empty text as well.
bool Language::IsAlphabetOnly(const std::string& text) {
    return std::all_of(text.begin(), text.end(), [](char c) { return c == ' ' || IsVisibleAscii(c); });
}

bool Language::IsAlphabetInHindi(const std::string& text) {
    return CheckHindi() && std::any_of(text.begin(), text.end(), IsVisibleAscii);
}

}  // namespace sorel::varnu::util
