/*
 * Turns formulas in the records of a language pack into the texts they stand for. ResolveFormulas
 * queues the records and hands them in turn to a Resolver, which reads them through the shared
 * number map. A formula that is only a reference makes its record share the other record's list of
 * texts; the rest are put together from cut parts and quoted literals. A record whose source is
 * still a formula goes back to the end of the queue, so the order of the numbers doesn't matter.
 */
#include "text/language/LangPackFormula.h"

#include <fmt/format.h>

#include <deque>
#include <optional>

#include "base/java/JInteger.h"
#include "base/java/StringEx.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "core/Text.h"
#include "text/language/TextTable.h"

namespace sorel::varnu::util {
namespace {

using Records = std::map<int, Ref<LangPackRecord>>;

// Compared with the size of the encoded result in bytes, after each piece that is added.
constexpr size_t LONGEST = 10000;  // formulas on formulas could grow without end
constexpr const char* WIDE_BLANK = "　";

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// Plain and wide blanks can alternate, so this repeats until a pass removes nothing. The wide
// blank takes three bytes in UTF-8.
std::string_view TrimBlanks(std::string_view text) {
    for (size_t length = 0; length != text.size();) {
        length = text.size();
        text = text::Trim(text);
        if (text.starts_with(WIDE_BLANK)) text.remove_prefix(3);
        if (text.ends_with(WIDE_BLANK)) text.remove_suffix(3);
    }
    return text;
}

// The number behind the first "#" that has one.
std::optional<int> FindReference(std::string_view text) {
    for (size_t mark = text.find('#'); mark != std::string_view::npos; mark = text.find('#', mark + 1)) {
        size_t end = mark + 1;
        while (end < text.size() && IsDigit(text[end])) end++;
        // Up to eight digits count, which always fit an int. A "#" with no digits or with more is
        // passed over, and the search goes on behind it.
        if (end > mark + 1 && end - mark < 10)
            return JInteger::ParseInt(std::string(text.substr(mark + 1, end - mark - 1)));
    }
    return std::nullopt;
}

constexpr std::string_view END_TAG = "</po>";

std::string_view EndTag(std::string_view text) { return text.ends_with(END_TAG) ? END_TAG : ""; }

// What follows the "=" of a formula, which may stand between position tags.
std::optional<std::string_view> FindFormula(std::string_view text) {
    // The tags come off first, or the "=" wouldn't be at the front. A text such as "= end =" has
    // no reference and stays an ordinary text. The result is a view into the given text and is
    // valid only as long as that is unchanged.
    text.remove_prefix(PositionTag(text).size());
    text.remove_suffix(EndTag(text).size());
    text = TrimBlanks(text);
    if (!text.starts_with('=') || !FindReference(text)) return std::nullopt;
    while (text.starts_with('=')) text.remove_prefix(1);
    return TrimBlanks(text);
}

bool IsPlainReference(std::string_view formula) {
    return formula.size() > 1 && formula[0] == '#' && formula.find_first_not_of("0123456789", 1) == formula.npos;
}

enum class Outcome { DONE, WAITS };

class Resolver {
public:
    explicit Resolver(const Records& records) : records_(records) {}

    Outcome Resolve(LangPackRecord& record) {
        for (std::string& text : *record.To) {
            const std::optional<std::string_view> formula = FindFormula(text);
            if (!formula) continue;
            if (IsPlainReference(*formula)) {
                // FindFormula has already found a usable number in this text, and a plain
                // reference contains no other, so there is a value to dereference.
                const Ref<LangPackRecord> source = Find(*FindReference(*formula));
                if (!source) return Outcome::DONE;
                if (IsWaiting(*source)) return Outcome::WAITS;
                // Both records share one list from here on. The assignment may free the list that
                // the loop runs over, so the method must return at once.
                record.To = source->To;
                return Outcome::DONE;
            }
            // Texts worked out earlier in the list stay replaced when this one has to wait; the
            // next try goes on from there.
            const std::optional<std::string> result = Evaluate(*formula);
            if (!result) return Outcome::WAITS;
            // The new string is complete before the assignment, as the tags are still read from
            // the old text.
            text = std::string(PositionTag(text)).append(*result).append(EndTag(text));
        }
        return Outcome::DONE;
    }

private:
    Ref<LangPackRecord> Find(int number) const {
        const auto record = records_.find(number);
        return record == records_.end() ? nullptr : record->second;
    }

    // Only the first text decides, which is also the only one that TakePart uses. An empty list
    // doesn't wait.
    static bool IsWaiting(const LangPackRecord& record) {
        return !record.To->empty() && FindFormula(record.To->front());
    }

    // None while a record that it needs isn't resolved.
    std::optional<std::string> Evaluate(std::string_view formula) const {
        // Says what the token is collecting. In "MID(#12,1,-2)&'+2'" the word MID starts a PART
        // that ends at ")", then "&" starts a LITERAL that ends at the second quote.
        enum { NOTHING, PART, LITERAL } item = NOTHING;
        std::string result, token;
        while (!formula.empty()) {
            // Blanks are dropped only ahead of a token, so those inside a literal survive.
            if (token.empty() && (formula[0] == ' ' || formula.starts_with(WIDE_BLANK))) {
                formula.remove_prefix(formula[0] == ' ' ? 1 : 3);
                continue;
            }
            const char c = formula[0];
            formula.remove_prefix(1);
            token += c;
            if (item == NOTHING) {
                if (token == "&") item = LITERAL;
                if (StringEx::EqualsIgnoreCase(token, "MID")) item = PART;
                if (item != NOTHING) token.clear();
            } else if (token.size() >= 2 && c == (item == PART ? ')' : '\'')) {
                const std::string content = Unwrap(token);
                const std::optional<std::string> text = item == PART ? TakePart(content) : content;
                if (!text) return std::nullopt;
                result += *text;
                if (result.size() > LONGEST)
                    throw FormatException("A formula of the language pack makes an endless text.");
                token.clear();
                item = NOTHING;
            }
        }
        return result;
    }

    static std::string Unwrap(std::string_view token) {
        constexpr const char* WRAPPING = "()'\"";
        token = TrimBlanks(token);
        // Strips every bracket and quote at both ends, not just one pair. An empty literal ''
        // consists of nothing else and gives an empty text.
        const size_t begin = token.find_first_not_of(WRAPPING);
        if (begin == std::string_view::npos) return {};
        return std::string(token.substr(begin, token.find_last_not_of(WRAPPING) + 1 - begin));
    }

    // "#12,1,-2": of record 12 from the first character, without the last two.
    std::optional<std::string> TakePart(const std::string& item) const {
        const Array<std::string> parts = StringUtil::Split(item, ",");
        if (parts.Length() < 2) throw FormatException("A part of a text needs a start: " + item);
        std::string source = parts[0];
        if (const std::optional<int> number = FindReference(source)) {
            const Ref<LangPackRecord> record = Find(*number);
            if (record && IsWaiting(*record)) return std::nullopt;
            if (record && !record->To->empty()) source = record->To->front();
        }
        // Decoded, so that positions count characters and not bytes.
        const std::u32string text = text::Decode(source);
        const auto size = static_cast<long long>(text.size());
        // A start counts from 1, a negative one from the end: of five characters, "1" begins at
        // index 0 and "-2" at index 3.
        const long long begin = JInteger::ParseInt(parts[1]) + (parts[1].starts_with('-') ? size : -1);
        long long length = size - begin;
        if (parts.Length() > 2) {
            const int asked = JInteger::ParseInt(parts[2]);
            // The sign is tested in the text, not the number, because "-0" must mean "cut nothing"
            // and not "take nothing". With five characters from the start, "-2" leaves three and
            // "2" takes two.
            length = parts[2].starts_with('-') ? length + asked : asked;
        }
        if (begin < 0 || length < 0 || begin + length > size) {
            throw FormatException(fmt::format("\"{}\" has no part ({})", source, item));
        }
        return text::Encode(std::u32string_view(text).substr(static_cast<size_t>(begin), static_cast<size_t>(length)));
    }

    const Records& records_;
};

}  // namespace

void ResolveFormulas(const Records& records) {
    Resolver resolver(records);
    std::deque<Ref<LangPackRecord>> open;
    for (const auto& [number, record] : records) open.push_back(record);
    // Counts the records put back since the last success. Once it reaches the length of the queue,
    // all of them have been tried in vain. With #1 on #2 and #2 on #3, record 3 is done first,
    // then 2, then 1.
    for (size_t waiting = 0; !open.empty() && waiting < open.size();) {
        const Ref<LangPackRecord> record = open.front();
        open.pop_front();
        if (resolver.Resolve(*record) == Outcome::DONE) {
            waiting = 0;
        } else {
            open.push_back(record);
            waiting++;
        }
    }
    // What is left is part of a circle or depends on one. Such a record has at least one text, as
    // only a formula in its list can make it wait.
    for (const Ref<LangPackRecord>& record : open) {
        Log::Info(fmt::format("Record {} of the language pack refers to itself: {}", record->Id, record->To->front()));
        record->To = MakeRef<LangPackRecord::Texts>();
    }
}

}  // namespace sorel::varnu::util
