// The columns of the players' shared tables. Texts travel as quoted SQL literals and conditions as the caller wrote
// them, since the server expects that: it has to treat both as data, and no player's text belongs into a condition.
#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "base/java/JString.h"
#include "base/util/StringUtil.h"
#include "codec/Compressor.h"
#include "core/Swallow.h"
#include "core/Text.h"
#include "online/client/VarnuBase.h"
#include "online/http/Utf8.h"

namespace sorel::varnu::system {
namespace {

// These values are stored in the players' tables, so changing them would make existing columns
// unreadable.
enum : uint8_t { RAW = 0, COMPRESSED = 1 };  // the first byte in a data column

// "s", "str" and "s12", for that word "str".
bool IsPrefixOf(std::string_view prefix, std::string_view word) {
    // An empty prefix fails here, so a column name that starts with an underscore is a number.
    if (!prefix.starts_with(word[0])) return false;
    if (prefix.size() == 1 || prefix == word) return true;
    int number;
    // Beyond the full word and its first letter, digits alone may follow that letter, up to the
    // end: "s12" passes, "st" and "s1x" don't.
    const auto [end, error] = std::from_chars(prefix.data() + 1, prefix.data() + prefix.size(), number);
    return error == std::errc() && end == prefix.data() + prefix.size();
}

Bytes Flagged(uint8_t flag, const Bytes& bytes) {
    Bytes flagged(bytes.Length() + 1, flag);
    std::ranges::copy(bytes, flagged.begin() + 1);
    return flagged;
}

// Compresses when that saves space, and otherwise, or if it fails, stores the bytes as they are.
// The flag goes in front either way, so even an empty value becomes one byte.
Bytes PackData(const Bytes& value) {
    try {
        const Bytes compressed = Compressor::Compress(value);
        if (compressed.size() < value.size()) return Flagged(COMPRESSED, compressed);
    } catch (const std::exception& error) {
        Swallow(error, "Compressing a column");
    }
    return Flagged(RAW, value);
}

// Doubles the quotation marks inside the text, as SQL literals need it: "O'Neil " becomes
// 'O''Neil'. The one function name stays unquoted, since as a literal it would be mere text.
std::string Quoted(const std::string& value) {
    const std::string trimmed(text::Trim(value));
    return trimmed == "CURRENT_TIMESTAMP()" ? value : "'" + StringUtil::Replace(trimmed, "'", "''") + "'";
}

std::string CorrectTerm(const std::string& term) {
    // The order matters: "=" is part of "<=>" and "!=", and tried first it would split those in
    // the middle.
    for (const std::string_view comparison : {"<=>", "<>", "!=", "="}) {
        const size_t at = term.find(comparison);
        if (at == std::string::npos || at == 0 || at == term.size() - 1) continue;
        // Values of other columns stay as they are: "str_name=Bob" becomes "str_name='Bob'", while
        // "num_1=5" isn't changed.
        if (VarnuBase::GetColumnType(VarnuBase::GAMEDATA_TABLE, term.substr(0, at)) != VarnuBase::COLUMN_TEXT) continue;
        return term.substr(0, at + comparison.size()) + Quoted(term.substr(at + comparison.size()));
    }
    return term;
}

}  // namespace

// Derives the type from the name alone, by the part before the first underscore: "s12_x" is text,
// "d_x" data and other names of the game data table numbers. The fixed names come first, because
// their beginnings would make them numbers.
int VarnuBase::GetColumnType(const Given& table, const Given& column) {
    if (!table || !column) return COLUMN_NONE;
    const std::string_view name = text::Trim(*column);
    if (table != GAMEDATA_TABLE) return table == "t_user" && name == "name" ? COLUMN_TEXT : COLUMN_NONE;
    if (name == "country" || name == "ins_date" || name == "login" || name == "upload") return COLUMN_TEXT;
    const std::string_view prefix = name.substr(0, name.find('_'));
    if (IsPrefixOf(prefix, "str")) return COLUMN_TEXT;
    return IsPrefixOf(prefix, "dat") ? COLUMN_DATA : COLUMN_NUMBER;
}

// Turns a value into what goes to the server; null stays null, and numbers pass unchanged.
Body VarnuBase::ToDBValue(const Given& table, const Given& column, const Body& value) {
    if (!value) return value;
    const int type = GetColumnType(table, column);
    if (type == COLUMN_TEXT) return ToUtf8(Quoted(JString::New(*value)));
    return type == COLUMN_DATA ? PackData(*value) : value;
}

// Reverses the packing of data columns. Texts need no unquoting, since the quotation marks belong
// to the SQL literal and not to the stored value.
Body VarnuBase::FromDBValue(const Given& table, const Given& column, const Body& value) {
    if (!value || value->empty()) return value;
    const int type = GetColumnType(table, column);
    if (type == COLUMN_TEXT) return ToUtf8(JString::New(*value));
    if (type != COLUMN_DATA) return value;
    const Bytes rest(value->begin() + 1, value->end());
    // The first byte decides; anything but COMPRESSED hands out the rest as it is.
    return (*value)[0] == COMPRESSED ? Compressor::Expand(rest) : rest;
}

VarnuBase::Given VarnuBase::CorrectGetGameData(const Given& get) {
    if (!get) return get;
    return fmt::format("{}", fmt::join(StringUtil::Split(*get, ","), ","));
}

VarnuBase::Given VarnuBase::CorrectWhereGameData(const Given& where) {
    if (!where) return where;
    // Terms are parted at commas before they are quoted, so a value in a condition mustn't contain
    // one.
    Array<std::string> terms = StringUtil::Split(*where, ",");
    for (std::string& term : terms) term = CorrectTerm(term);
    return fmt::format("{}", fmt::join(terms, ","));
}

}  // namespace sorel::varnu::system
