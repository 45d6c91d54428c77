/*
 * Does the text operations on a string kept in UTF-8, while callers count in characters. Most
 * members hand the string to the text and StringEx helpers; those that work on bytes or on decoded
 * characters themselves convert on the way in and out. No method here changes the text: those that
 * alter it return a new one.
 */
#include "codec/SecureString.h"

#include <algorithm>

#include "base/java/StringEx.h"
#include "core/Text.h"

namespace sorel::varnu::util {

SecureString::SecureString(std::u32string_view characters) : value_(text::Encode(characters)) {}
SecureString::SecureString(const Bytes& bytes) : value_(JString::New(bytes)) {}
SecureString::SecureString(const Bytes& bytes, int offset, int count) : value_(JString::New(bytes, offset, count)) {}
SecureString::SecureString(const Bytes& bytes, const std::string& encoding) : value_(JString::New(bytes, encoding)) {}
SecureString::SecureString(const Bytes& bytes, int offset, int count, const std::string& encoding)
    : value_(JString::New(bytes, offset, count, encoding)) {}

int SecureString::Length() const { return text::Length(value_); }
char32_t SecureString::CharAt(int index) const { return text::At(value_, index); }
std::u32string SecureString::ToCharArray() const { return text::Decode(value_); }

// dst must already have the room. With srcBegin 2, srcEnd 5 and dstBegin 1, characters 2, 3 and 4
// go to slots 1, 2 and 3; an srcEnd at or before srcBegin copies nothing.
void SecureString::GetChars(int srcBegin, int srcEnd, Array<char32_t>& dst, int dstBegin) const {
    for (int i = srcBegin; i < srcEnd; i++) dst[dstBegin + i - srcBegin] = CharAt(i);
}

Bytes SecureString::GetBytes() const { return StringEx::GetBytes(value_); }
Bytes SecureString::GetBytes(const std::string& encoding) const { return StringEx::GetBytes(value_, encoding); }
// The order of characters doesn't count and equal pairs cancel out: "ab" and "ba" both give 97 ^
// 98 = 3, "aa" and the empty text give 0.
int SecureString::GetHashCode() const {
    char32_t hash = 0;
    for (const char32_t character : ToCharArray()) hash ^= character;
    return static_cast<int>(hash);
}

// Compares bytes as unsigned values, which for UTF-8 is the order of the code points. Only the
// sign of the result has a meaning.
int SecureString::CompareTo(const std::string& other) const { return value_.compare(other); }
bool SecureString::RegionMatches(bool ignoreCase, int offset, const std::string& other, int otherOffset,
                                 int length) const {
    // text::Substring takes an end index, so the length is added to each offset.
    const std::string a = text::Substring(value_, offset, offset + length);
    const std::string b = text::Substring(other, otherOffset, otherOffset + length);
    return ignoreCase ? StringEx::EqualsIgnoreCase(a, b) : a == b;
}
bool SecureString::StartsWith(const std::string& prefix, int offset) const {
    return StringEx::StartsWith(value_, prefix, offset);
}
// Comparing bytes is enough, since a UTF-8 character can't begin inside another. An empty suffix
// matches.
bool SecureString::EndsWith(const std::string& suffix) const { return value_.ends_with(suffix); }
int SecureString::IndexOf(char32_t character, int fromIndex) const {
    return StringEx::IndexOf(value_, character, fromIndex);
}
int SecureString::IndexOf(const std::string& text, int fromIndex) const {
    // std::string::find counts bytes, so fromIndex becomes the byte length of the characters
    // before it, and the hit is counted back into characters. In a two-byte character followed by
    // "bc", "c" is found at byte 3 and returned as index 2. The parameter named text doesn't hide
    // the namespace, because a name before :: is never looked up as a variable.
    const size_t from = text::Substring(value_, 0, fromIndex).size();
    const size_t found = value_.find(text, from);
    return found == std::string::npos ? -1 : text::Length(std::string_view(value_).substr(0, found));
}
int SecureString::LastIndexOf(char32_t character) const { return StringEx::LastIndexOf(value_, character); }
int SecureString::LastIndexOf(char32_t character, int fromIndex) const {
    return StringEx::LastIndexOf(value_, character, fromIndex);
}

SecureString SecureString::Substring(int beginIndex) const { return StringEx::SubstringJ(value_, beginIndex); }
SecureString SecureString::Substring(int beginIndex, int length) const {
    return StringEx::SubstringJ(value_, beginIndex, beginIndex + length);
}
SecureString SecureString::SubstringJ(int beginIndex, int endIndex) const {
    return StringEx::SubstringJ(value_, beginIndex, endIndex);
}
SecureString SecureString::Replace(char32_t oldCharacter, char32_t newCharacter) const {
    // Works on decoded characters because the old and the new one may differ in their number of
    // bytes.
    std::u32string characters = ToCharArray();
    std::replace(characters.begin(), characters.end(), oldCharacter, newCharacter);
    return SecureString(characters);
}
SecureString SecureString::ToLowerCase() const { return StringEx::ToLowerCase(value_); }
SecureString SecureString::ToUpperCase() const { return StringEx::ToUpperCase(value_); }
SecureString SecureString::Trim() const { return std::string(text::Trim(value_)); }

}  // namespace sorel::varnu::util
