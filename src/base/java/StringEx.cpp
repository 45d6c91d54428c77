#include "base/java/StringEx.h"

#include <algorithm>

#include "base/java/JCharacter.h"
#include "base/util/Charset.h"
#include "core/Text.h"

namespace sorel::java::lang {
namespace {

template <char32_t (*Map)(char32_t)>
std::string MapCharacters(const std::string& str) {
    std::string mapped;
    mapped.reserve(str.size());
    for (std::string_view rest = str; !rest.empty();) text::Append(mapped, Map(text::TakeFirst(rest)));
    return mapped;
}

}  // namespace

char32_t StringEx::CharAt(const std::string& str, int index) { return text::At(str, index); }

int StringEx::Length(const std::string& str) { return text::Length(str); }

Bytes StringEx::GetBytes(const std::string& str) { return Bytes(str.begin(), str.end()); }

Bytes StringEx::GetBytes(const std::string& str, const std::string& encoding) { return charset::Encode(str, encoding); }

int StringEx::IndexOf(const std::string& str, char32_t character, int fromIndex) {
    const std::u32string characters = text::Decode(str);
    if (fromIndex < 0 || fromIndex > static_cast<int>(characters.size()))
        ThrowArgumentOutOfRange(fromIndex, static_cast<int>(characters.size()));
    return static_cast<int>(characters.find(character, static_cast<size_t>(fromIndex)));
}

int StringEx::LastIndexOf(const std::string& str, char32_t character) {
    return static_cast<int>(text::Decode(str).rfind(character));
}

int StringEx::LastIndexOf(const std::string& str, char32_t character, int fromIndex) {
    const std::u32string characters = text::Decode(str);
    if (characters.empty()) return -1;
    if (fromIndex < 0 || fromIndex >= static_cast<int>(characters.size()))
        ThrowArgumentOutOfRange(fromIndex, static_cast<int>(characters.size()));
    return static_cast<int>(characters.rfind(character, static_cast<size_t>(fromIndex)));
}

bool StringEx::StartsWith(const std::string& str, const std::string& prefix, int offset) {
    if (prefix.empty()) return true;
    if (offset < 0) ThrowArgumentOutOfRange(offset, 0);
    if (offset == 0) return str.starts_with(prefix);
    if (offset >= Length(str)) return false;
    return SubstringJ(str, offset).starts_with(prefix);
}

bool StringEx::EqualsIgnoreCase(const std::string& str, const std::string& other) {
    return str == other || (Length(str) == Length(other) && ToUpperCase(str) == ToUpperCase(other));
}

std::string StringEx::ToLowerCase(const std::string& str) { return MapCharacters<JCharacter::ToLowerCase>(str); }
std::string StringEx::ToUpperCase(const std::string& str) { return MapCharacters<JCharacter::ToUpperCase>(str); }

std::string StringEx::SubstringJ(const std::string& str, int beginIndex, int endIndex) {
    return text::Substring(str, beginIndex, endIndex);
}

std::string StringEx::SubstringJ(const std::string& str, int beginIndex) {
    return text::Substring(str, beginIndex, Length(str));
}

}  // namespace sorel::java::lang
