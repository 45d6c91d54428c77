/*
 * Writes nested lists of nullable texts as one text and reads such texts back. Join and ReadPieces
 * each handle one level of nesting, and the public functions stack them with a separator per
 * level, down to Escape and Unescape for the single element. This works because Split passes over
 * escaped separators and leaves their backslashes in place for the levels below.
 */
#include "platform/bridge/StringUtil.h"

#include "core/Text.h"

namespace sorel::varnu::native::util {
namespace {

constexpr char ESCAPE = '\\';

bool IsSpecial(char c) { return c == ',' || c == '&' || c == '@' || c == ESCAPE; }

template <class Item, class Write>
std::string Join(const std::vector<Item>& items, char separator, Write write) {
    std::string text;
    for (size_t i = 0; i < items.size(); i++) {
        if (i > 0) text += separator;
        text += write(items[i]);
    }
    return text;
}

// The element type is whatever read returns, so passing GetStrArray yields a list of lists.
template <class Read>
auto ReadPieces(const std::string& text, char separator, Read read) {
    std::vector<decltype(read(text))> items;
    for (const std::string& piece : StringUtil::Split(text, separator)) items.push_back(read(piece));
    return items;
}

}  // namespace

// Null gives no quotes at all while an empty text gives two quotes, which is how Unescape tells
// them apart. A quote inside the text isn't escaped, since Unescape removes the outer ones by
// position.
std::string StringUtil::Escape(const Element& element) {
    if (!element) return {};
    std::string text = "\"";
    for (const char c : *element) {
        if (IsSpecial(c)) text += ESCAPE;
        text += c;
    }
    return text + '"';
}

StringUtil::Element StringUtil::Unescape(const std::string& element) {
    if (element.empty()) return std::nullopt;
    const int length = text::Length(element);
    const std::string quoted = length > 2 ? text::Substring(element, 1, length - 1) : "";
    std::string text;
    for (size_t i = 0; i < quoted.size(); i++) {
        // The character after a backslash is copied untested: in b\,c the index moves from the
        // backslash to the comma, giving b,c. A backslash at the very end is dropped.
        if (IsSpecial(quoted[i]) && ++i == quoted.size()) break;
        text += quoted[i];
    }
    return text;
}

std::vector<std::string> StringUtil::Split(const std::string& src, char separator) {
    // Starting with one piece means that n separators give n + 1 pieces, and the empty text gives
    // one empty piece.
    std::vector<std::string> pieces(1);
    for (size_t i = 0; i < src.size(); i++) {
        if (src[i] == separator) {
            pieces.emplace_back();
            continue;
        }
        pieces.back() += src[i];
        if (src[i] == ESCAPE && i + 1 < src.size()) pieces.back() += src[++i];
    }
    return pieces;
}

std::string StringUtil::GetString(const List& list) { return Join(list, ',', Escape); }

std::string StringUtil::GetString(const List2& list) {
    return Join(list, ',', [](const List& inner) { return Join(inner, '&', Escape); });
}

std::string StringUtil::GetString(const List3& list) {
    return Join(list, ',', [](const List2& middle) {
        return Join(middle, '&', [](const List& inner) { return Join(inner, '@', Escape); });
    });
}

StringUtil::List StringUtil::GetStrArray(const std::string& text) { return ReadPieces(text, ',', Unescape); }
StringUtil::List2 StringUtil::GetStrArray2(const std::string& text) { return ReadPieces(text, '&', GetStrArray); }
StringUtil::List3 StringUtil::GetStrArray3(const std::string& text) { return ReadPieces(text, '@', GetStrArray2); }

}  // namespace sorel::varnu::native::util
