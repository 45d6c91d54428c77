#pragma once

#include <limits>
#include <optional>
#include <string>

#include "base/java/JString.h"
#include "base/util/Normalization.h"
#include "codec/XArrays.h"
#include "core/Ref.h"

namespace sorel::varnu::secure {

// A reference to one stored text, or null: copies share the text, and whatever gives a text gives a new holder.
// Following null throws. Indexes and lengths count characters; one outside the text is an ArgumentOutOfRangeException.
// Case and order follow the same rules in every language.
class XString {
public:
    using Plain = std::optional<std::string>;
    enum Case { MATCH_CASE, IGNORE_CASE };
    enum Pieces { ALL_PIECES, DROP_EMPTY };
    static constexpr int REST = std::numeric_limits<int>::max();  // as a count: all that there are

    XString() = default;
    XString(const std::string& value);
    XString(const char* value) : XString(std::string(value)) {}
    XString(const Plain& value) : XString(value ? XString(*value) : XString()) {}
    explicit XString(std::u32string characters) : value_(MakeRef<std::u32string>(std::move(characters))) {}
    XString(const std::u32string& characters, int startIndex, int length);
    XString(char32_t c, int count);

    static XString ValueOf(const Plain& str) { return str; }
    static XString ValueOf(const Bytes& bytes);  // UTF-8; a byte-order mark stays
    static XString ValueOf(const std::optional<Bytes>& bytes) { return bytes ? ValueOf(*bytes) : XString(); }
    static XString ValueOf(std::nullptr_t) { return "null"; }
    static XString ValueOf(const auto&... value) { return JString::ValueOf(value...); }
    static auto ToArray(const auto& array) { return XArrays<XString, Plain>::Convert(array); }

    Plain Get() const { return value_ ? Plain(ToString()) : std::nullopt; }
    operator Plain() const { return Get(); }
    bool IsNull() const { return !value_; }
    void Set(const std::string& value);  // for all that share it
    XString Clone() const { return XString(*value_); }
    std::string ToString() const;

    int Length() const { return static_cast<int>(value_->size()); }
    char32_t CharAt(int index) const { return Range(index, 1)[0]; }
    char32_t operator[](int index) const { return CharAt(index); }
    auto begin() const { return value_->cbegin(); }
    auto end() const { return value_->cend(); }
    std::u32string ToCharArray(int startIndex = 0, int length = REST) const;
    void CopyTo(int sourceIndex, std::u32string& destination, int destinationIndex, int count) const;
    Bytes GetBytes() const;  // UTF-8
    Bytes GetBytes(const std::string& enc) const;
    int GetHashCode() const;

    friend bool operator==(const XString& a, const XString& b) { return a.Get() == b.Get(); }
    bool Equals(const XString& other, Case letters = MATCH_CASE) const;
    bool EqualsIgnoreCase(const XString& other) const { return Equals(other, IGNORE_CASE); }
    int CompareTo(const XString& other) const;  // as in a dictionary: "a", "A", "b". Null comes first.

    // -1 when nothing is found. The Last forms look at count characters backwards from the start index.
    bool Contains(const XString& value) const { return IndexOf(value) >= 0; }
    int IndexOf(char32_t ch, int startIndex = 0, int count = REST) const;
    int IndexOf(const XString& value, int startIndex = 0, int count = REST, Case letters = MATCH_CASE) const;
    int IndexOfAny(std::u32string_view anyOf, int startIndex = 0, int count = REST) const;
    int LastIndexOf(char32_t ch, int startIndex = REST, int count = REST) const;
    int LastIndexOf(const XString& value, int startIndex = REST, int count = REST, Case letters = MATCH_CASE) const;
    int LastIndexOfAny(std::u32string_view anyOf, int startIndex = REST, int count = REST) const;
    bool StartsWith(const XString& prefix, Case letters = MATCH_CASE) const;
    bool StartsWith(const XString& prefix, int toffset) const;
    bool EndsWith(const XString& suffix, Case letters = MATCH_CASE) const;

    friend XString operator+(const XString& a, const XString& b) { return a.Get().value_or("") + b.Get().value_or(""); }
    XString Insert(int startIndex, const XString& value) const;
    XString Remove(int startIndex, int count = REST) const;
    XString Replace(char32_t oldChar, char32_t newChar) const {
        return Replace(XString(oldChar, 1), XString(newChar, 1));
    }
    XString Replace(const XString& oldValue, const XString& newValue) const;
    XString Substring(int startIndex, int length = REST) const { return XString(ToCharArray(startIndex, length)); }
    XString SubstringJ(int beginIndex) const { return Substring(beginIndex); }
    XString SubstringJ(int beginIndex, int endIndex) const { return Substring(beginIndex, endIndex - beginIndex); }
    XString PadLeft(int totalWidth, char32_t paddingChar = ' ') const {
        return Padding(totalWidth, paddingChar) + *this;
    }
    XString PadRight(int totalWidth, char32_t paddingChar = ' ') const {
        return *this + Padding(totalWidth, paddingChar);
    }

    // Without characters these take white space.
    XString Trim(std::u32string_view characters = {}) const { return TrimStart(characters).TrimEnd(characters); }
    XString TrimStart(std::u32string_view characters = {}) const;
    XString TrimEnd(std::u32string_view characters = {}) const;
    // The last of count pieces holds all the rest.
    Array<XString> Split(std::u32string_view separators, int count = REST, Pieces pieces = ALL_PIECES) const;
    Array<XString> Split(const Array<XString>& separators, int count = REST, Pieces pieces = ALL_PIECES) const;

    XString ToLower() const;
    XString ToUpper() const;
    XString ToLowerInvariant() const { return ToLower(); }
    XString ToUpperInvariant() const { return ToUpper(); }
    XString ToLowerCase() const { return ToLower(); }
    XString ToUpperCase() const { return ToUpper(); }
    XString Normalize(text::Normalization form = text::Normalization::C) const;
    bool IsNormalized(text::Normalization form = text::Normalization::C) const { return Normalize(form) == *this; }

private:
    std::u32string_view Range(int startIndex, int count) const;
    std::u32string_view RangeBackwards(int startIndex, int count) const;
    int IndexIn(std::u32string_view range, size_t found) const;
    const std::u32string& AsArgument() const;
    XString Folded(Case letters) const;
    XString Padding(int totalWidth, char32_t paddingChar) const;

    Ref<std::u32string> value_;
};

}  // namespace sorel::varnu::secure

namespace sorel {
using varnu::secure::XString;
}
