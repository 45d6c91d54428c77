/*
 * Builds the lookup table for whole texts and normalizes their markup. MakeTextTable brings a
 * source to lower-case hexadecimal colours, cuts its position tag and enters it under three
 * spellings, all with the same translation. The colour conversions share RewriteColors, which
 * finds the tags and leaves a value alone when the conversion declines it. Text that is looked up
 * must have no position tag at its start and its colour letters in lower case, or it misses the
 * keys.
 */
#include "text/language/TextTable.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <optional>

#include "base/util/StringUtil.h"
#include "core/Text.h"

namespace sorel::varnu::util {
namespace {

constexpr std::string_view COLOR = "<co=";

// Rewrites the value of every colour tag for which rewrite gives another one.
template <class Rewrite>
std::string RewriteColors(const std::string& text, Rewrite rewrite) {
    std::string result;
    size_t position = 0;
    for (size_t tag = text.find(COLOR); tag != std::string::npos; tag = text.find(COLOR, tag + 1)) {
        const size_t begin = tag + COLOR.size();
        const size_t end = text.find('>', begin);
        if (end == std::string::npos) break;
        if (const std::optional<std::string> value = rewrite(std::string_view(text).substr(begin, end - begin))) {
            // Copies from the end of the last replaced value up to this one. Position moves only
            // on a replacement, so declined values are copied along with the text around them, and
            // the ">" follows with the next piece.
            result.append(text, position, begin - position).append(*value);
            position = end;
        }
    }
    return result.append(text, position);
}

// Whether a value consists of digits and of letters in this range.
bool IsMadeOf(std::string_view value, char first, char last) {
    return !value.empty() && std::all_of(value.begin(), value.end(),
                                         [=](char c) { return (c >= '0' && c <= '9') || (c >= first && c <= last); });
}

// "0070FF" to "0070ff".
std::optional<std::string> ToLower(std::string_view value) {
    // A value that already has a lower-case letter is declined as a whole and keeps its spelling.
    if (!IsMadeOf(value, 'A', 'Z')) return std::nullopt;
    std::string lower(value);
    // Digits come before 'A' in the character set and pass unchanged.
    for (char& c : lower) c = c >= 'A' ? static_cast<char>(c - 'A' + 'a') : c;
    return lower;
}

// "0, 112,255" to "0070ff".
std::optional<std::string> ToHexadecimal(std::string_view value) {
    std::string result;
    for (int i = 0; i < 3; i++) {
        // The third part takes all that is left, so a fourth number leaves a comma in it and fails
        // the check for a full parse below.
        const size_t end = i < 2 ? value.find(',') : value.size();
        if (end == std::string_view::npos) return std::nullopt;
        const std::string_view part = text::Trim(value.substr(0, end));
        int number = 0;
        const auto [rest, error] = std::from_chars(part.data(), part.data() + part.size(), number);
        if (error != std::errc() || rest != part.data() + part.size() || number < 0) return std::nullopt;
        result += fmt::format("{:02x}", number);
        // The last part ends at the end of the value, where end + 1 would reach beyond it.
        value.remove_prefix(std::min(end + 1, value.size()));
    }
    return result;
}

// "0070ff" to "0,112,255".
std::optional<std::string> ToDecimal(std::string_view value) {
    if (value.size() != 6 || !IsMadeOf(value, 'a', 'f')) return std::nullopt;
    std::array<int, 3> parts{};
    // The errors of from_chars need no check, since the line above admits just six hexadecimal
    // digits.
    for (size_t i = 0; i < parts.size(); i++) std::from_chars(&value[2 * i], &value[2 * i] + 2, parts[i], 16);
    return fmt::format("{},{},{}", parts[0], parts[1], parts[2]);
}

}  // namespace

TextTable MakeTextTable(const std::vector<TextRow>& rows, bool yen) {
    const auto finish = [=](const std::string& text) { return yen ? StringUtil::Replace(text, "\\", "¥") : text; };
    TextTable table;
    for (const TextRow& row : rows) {
        std::string source = RewriteColors(LowerColors(row.source), ToHexadecimal);
        source.erase(0, PositionTag(source).size());
        const size_t tag = PositionTag(row.translation).size();
        const std::string translation =
            finish(tag > 0 ? AdjustMacroScope(row.translation.substr(tag)) : row.translation);

        const std::string closed = RewriteColors(AdjustMacroScope(source), ToDecimal);
        // A source "<co=0070FF>～" is entered as "<co=0070ff>～", "<co=0,112,255>～</co>" and
        // "<co=0,112,255>〜</co>". try_emplace ignores spellings that are already there, so equal
        // ones do no harm and earlier rows win.
        for (const std::string& spelling : {source, closed, StringUtil::Replace(closed, "～", "〜")}) {
            table.try_emplace(finish(spelling), translation);
        }
    }
    return table;
}

std::string LowerColors(const std::string& text) { return RewriteColors(text, ToLower); }

std::string AdjustMacroScope(const std::string& text) {
    constexpr std::string_view NAMES[] = {"co", "si", "st"};
    std::vector<std::string_view> open;
    for (size_t tag = text.find('<'); tag != std::string::npos; tag = text.find('<', tag + 1)) {
        const std::string_view rest = std::string_view(text).substr(tag + 1);
        for (const std::string_view name : NAMES) {
            if (rest.starts_with(name) && rest.substr(name.size()).starts_with('=')) open.push_back(name);
            // The names have two letters, so the ">" of a closing tag stands at index 3 behind its
            // "<".
            if (!rest.starts_with('/') || !rest.substr(1).starts_with(name) || rest.substr(3, 1) != ">") continue;
            const auto last = std::find(open.rbegin(), open.rend(), name);
            // Takes out the latest open tag of this name, even when others were opened after it:
            // "<co=1><si=2></co>" leaves "si" open. std::next(last).base() is the forward iterator
            // to the element that last points to.
            if (last != open.rend()) open.erase(std::next(last).base());
        }
    }
    std::string result = text;
    for (const std::string_view name : open) result.append("</").append(name).append(">");
    return result;
}

std::string_view PositionTag(std::string_view text) {
    // A tag without ">" counts as none. The result looks into the given text and must not outlive
    // it.
    const size_t end = text.starts_with("<po=") ? text.find('>') : std::string_view::npos;
    return end == std::string_view::npos ? std::string_view() : text.substr(0, end + 1);
}

}  // namespace sorel::varnu::util
