/*
 * Turns a text with tags into a flat list of items in one pass. Parser takes either a tag or a
 * single character from the front until nothing is left; TakeTag looks tags up in TAGS, and what
 * matches none of them stays as plain characters. Two things carry over between items: the last
 * character, by which Korean particles are chosen, and a page break that waits for something to
 * follow it.
 */
#include "text/layout/Markup.h"

#include <array>
#include <charconv>

#include "base/util/StringUtil.h"
#include "core/Text.h"
#include "graphics/Graphics.h"

namespace sorel::varnu::ui {
namespace {

using Kind = MarkupItem::Kind;

// Counts the whole tag with its brackets and parameter, a "<br>" within it being one character.
constexpr size_t LONGEST_TAG = 33;
constexpr std::string_view BREAK = "<br>";

enum class Parameter { None, Number, Color, Anchor, List, Readings, Particle };

struct Tag {
    // For a tag without parameter this is the whole tag, with its ">", and must match exactly.
    std::string_view text;  // up to its parameter
    Kind kind;
    Parameter parameter;
};

// "<kr=" makes no item of its own: its particle is added as ordinary characters.
constexpr std::array TAGS = {
    Tag{"<co=", Kind::Color, Parameter::Color},     Tag{"</co>", Kind::ColorEnd, Parameter::None},
    Tag{"<si=", Kind::Size, Parameter::Number},     Tag{"</si>", Kind::SizeEnd, Parameter::None},
    Tag{"<st=", Kind::Style, Parameter::Number},    Tag{"</st>", Kind::StyleEnd, Parameter::None},
    Tag{"<bl=", Kind::Blink, Parameter::Number},    Tag{"</bl>", Kind::Blink, Parameter::None},
    Tag{"<po=", Kind::Position, Parameter::Anchor}, Tag{"<pic=", Kind::Pictograph, Parameter::List},
    Tag{"<bo=", Kind::Outline, Parameter::Color},   Tag{"</bo>", Kind::OutlineEnd, Parameter::None},
    Tag{"<btn=", Kind::Button, Parameter::List},    Tag{"<ff>", Kind::PageBreak, Parameter::None},
    Tag{"<FF>", Kind::PageBreak, Parameter::None},  Tag{"<kr=", Kind::Character, Parameter::Particle},
    Tag{"<em>", Kind::Emphasis, Parameter::None},   Tag{"</em>", Kind::EmphasisEnd, Parameter::None},
    Tag{"<ruby=", Kind::Ruby, Parameter::Readings}, Tag{"</ruby>", Kind::RubyEnd, Parameter::None},
};

// In characters, a line break being one.
int LengthWithFeeds(std::string_view text) {
    int length = text::Length(text);
    for (size_t at = text.find(BREAK); at != std::string_view::npos; at = text.find(BREAK, at + BREAK.size())) {
        length -= static_cast<int>(BREAK.size()) - 1;
    }
    return length;
}

const Tag* FindTag(std::string_view candidate) {
    for (const Tag& tag : TAGS) {
        if (tag.parameter == Parameter::None ? candidate == tag.text : candidate.starts_with(tag.text)) return &tag;
    }
    return nullptr;
}

// "RRGGBB" or "r,g,b".
int ToColor(const std::string& parameter) {
    // "0,112,255" isn't a hexadecimal number and yields 0, which leads to the decimal reading;
    // "000000" has no comma and stays black.
    int rgb = ParseNumber(parameter, 16).value_or(0);
    if (rgb == 0 && parameter.find(',') != std::string::npos) {
        const Array<std::string> parts = StringUtil::Split(parameter, ",");
        const auto part = [&](int i) { return i < parts.Length() ? ParseNumber(parts[i]).value_or(0) : 0; };
        rgb = (part(0) & 0xFF) << 16 | part(1) << 8 | part(2);
    }
    return Graphics::GetColorOfRGB(rgb >> 16 & 0xFF, rgb >> 8 & 0xFF, rgb & 0xFF);
}

int ToAnchor(std::string_view letters) {
    constexpr std::array<std::pair<char, int>, 3> ACROSS = {
        {{'r', Graphics::ANCHOR_RIGHT}, {'c', Graphics::ANCHOR_CENTER}, {'l', Graphics::ANCHOR_LEFT}}};
    constexpr std::array<std::pair<char, int>, 3> DOWN = {
        {{'b', Graphics::ANCHOR_BOTTOM}, {'m', Graphics::ANCHOR_MIDDLE}, {'t', Graphics::ANCHOR_TOP}}};
    int anchor = 0;
    for (const auto& letterBits : {ACROSS, DOWN}) {
        for (const auto& [letter, bits] : letterBits) {
            // The first letter of the list that occurs wins, so each direction gives at most one
            // anchor: "bc" is bottom and centre, "rl" is right.
            if (letters.find(letter) == std::string_view::npos) continue;
            anchor |= bits;
            break;
        }
    }
    return anchor;
}

// Whether a Korean word that ends so is spoken with a consonant at its end.
bool HasFinalConsonant(char32_t last) {
    constexpr char32_t FIRST_SYLLABLE = 0xAC00, LAST_SYLLABLE = 0xD7A3, FINALS = 28;
    // Hangul syllables are ordered in groups of 28 that differ in their final consonant, the first
    // having none: 가 gives remainder 0, 각 gives 1.
    if (last >= FIRST_SYLLABLE && last <= LAST_SYLLABLE) return (last - FIRST_SYLLABLE) % FINALS != 0;
    // The Korean words for 2, 4, 5 and 9 end in a vowel. Other characters count as ending in a
    // consonant; no character at all doesn't.
    return last != 0 && last != U'2' && last != U'4' && last != U'5' && last != U'9';
}

std::u32string_view ToParticle(const std::string& parameter, char32_t last) {
    constexpr std::array<std::array<std::u32string_view, 2>, 5> PARTICLES = {
        {{U"은", U"는"}, {U"이", U"가"}, {U"을", U"를"}, {U"으로", U"로"}, {U"과", U"와"}}};
    // A negative number becomes a huge index and yields no particle, like any other outside the
    // table. An unreadable one counts as 0.
    const auto index = static_cast<size_t>(ParseNumber(parameter).value_or(0));
    return index < PARTICLES.size() ? PARTICLES[index][HasFinalConsonant(last) ? 0 : 1] : U"";
}

class Parser {
public:
    std::vector<MarkupItem> Parse(std::string_view text) {
        items_.reserve(text.size());
        while (!text.empty()) {
            // When TakeTag declines, the "<" is added as a character and the search goes on right
            // behind it.
            if (text.front() == '<' && TakeTag(text)) continue;
            Add(text::TakeFirst(text));
        }
        return std::move(items_);
    }

private:
    // Takes off what begins with "<". False when that is plain text.
    bool TakeTag(std::string_view& text) {
        size_t end = text.find('>');
        // Line breaks are replaced before tags are looked for, so the ">" of a later one closes nothing.
        while (end != std::string_view::npos && end > BREAK.size() - 1 && text.substr(0, end + 1).ends_with(BREAK)) {
            end = text.find('>', end + 1);
        }
        if (end == std::string_view::npos) return false;
        const std::string_view candidate = text.substr(0, end + 1);
        if (LengthWithFeeds(candidate) > static_cast<int>(LONGEST_TAG)) {
            // Drops just the "<" and adds nothing; what follows is then read as text.
            text.remove_prefix(1);
            return true;
        }
        if (candidate == BREAK) {
            Add(U'\n');
        } else if (const Tag* tag = FindTag(candidate)) {
            // The text of a tag without parameter includes the ">", so its size is end + 1; the
            // minimum makes the parameter empty instead of letting the length wrap.
            const size_t begin = std::min(tag->text.size(), end);
            Add(*tag, std::string(candidate.substr(begin, end - begin)));
        } else {
            return false;
        }
        text.remove_prefix(end + 1);
        return true;
    }

    void Add(const Tag& tag, const std::string& parameter) {
        if (tag.kind == Kind::PageBreak) {
            // A page break before any item is ignored, and several in a row make one.
            turnsPage_ = !items_.empty();
            return;
        }
        if (tag.parameter == Parameter::Particle) {
            // The particle is chosen before its first character turns a waiting page, so it
            // follows the last character of the old page.
            for (const char32_t character : ToParticle(parameter, last_)) Add(character);
            return;
        }
        // Must come before the item is added, so that a tag behind the page break takes effect on
        // the new page.
        if (turnsPage_) TurnPage(true);
        MarkupItem& item = items_.emplace_back(MarkupItem{.kind = tag.kind});
        if (tag.parameter == Parameter::Number) item.value = ParseNumber(parameter).value_or(0);
        if (tag.parameter == Parameter::Color) item.value = ToColor(parameter);
        if (tag.parameter == Parameter::Anchor) item.value = ToAnchor(parameter);
        if (tag.parameter == Parameter::List) item.parameters = StringUtil::Split(parameter, ",");
        if (tag.parameter == Parameter::Readings) item.parameters = StringUtil::Split(parameter, "/");
    }

    void Add(char32_t character) {
        // A line feed that comes first on the new page serves as the one behind the page break, so
        // none is added.
        if (turnsPage_) TurnPage(character != U'\n');
        items_.push_back({.character = character});
        last_ = character;
    }

    // Waits for what stands on the new page: a text doesn't end with an empty one.
    void TurnPage(bool addsLine) {
        turnsPage_ = false;
        // A page break ends up between two line feeds: "a<ff>b", "a<br><ff>b" and "a<ff><br>b" all
        // give a, line feed, page break, line feed, b.
        if (last_ != U'\n') items_.push_back({.character = U'\n'});
        items_.push_back({.kind = Kind::PageBreak});
        if (addsLine) items_.push_back({.character = U'\n'});
        last_ = U'\n';
    }

    std::vector<MarkupItem> items_;
    char32_t last_ = 0;  // character
    bool turnsPage_ = false;
};

}  // namespace

// Takes a new Parser for each text, since the last character and a waiting page break would
// otherwise carry over.
std::vector<MarkupItem> ParseMarkup(const std::string& text) { return Parser().Parse(text); }

std::optional<int> ParseNumber(std::string_view text, int radix) {
    text = text::Trim(text);
    // from_chars accepts a minus but no plus.
    if (radix == 10 && text.starts_with('+')) text.remove_prefix(1);
    int64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, radix);
    // Reading into 64 bits lets too large values be noticed. Hexadecimal ones may use all 32 bits,
    // so "FFFFFFFF" returns -1, while a decimal 2147483648 is refused.
    const bool fits = radix == 16 ? value >= 0 && value <= UINT32_MAX : static_cast<int>(value) == value;
    // The number must fill the whole trimmed text: "12px" and an empty text give nothing.
    if (error != std::errc() || end != text.data() + text.size() || !fits) return {};
    return static_cast<int>(value);
}

}  // namespace sorel::varnu::ui
