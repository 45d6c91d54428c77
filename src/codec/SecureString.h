/*
 * Declares a text value that converts implicitly from and to std::string, so it can replace a
 * plain string in fields and calls. The string inside is UTF-8; indexes and lengths are translated
 * to its bytes by the methods that take them. Set and assignment are the ways to change it, and
 * the other operations give results of their own.
 */
#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "base/java/JString.h"
#include "core/Array.h"

namespace sorel::varnu::util {

// One stored text: a value that changes from and to the plain text by itself. Indexes and lengths count characters;
// one outside the text is an ArgumentOutOfRangeException.
class SecureString {
public:
    SecureString() = default;
    SecureString(std::string text) : value_(std::move(text)) {}
    // Lets a literal convert in one step; through std::string it would take two user-defined
    // conversions. The pointer must not be null.
    SecureString(const char* text) : value_(text) {}
    // Explicit, like the constructor from bytes below, so that raw characters or bytes don't
    // become a text unnoticed in a call.
    explicit SecureString(std::u32string_view characters);
    explicit SecureString(const Bytes& bytes);  // as JString::New decodes them, here and below
    SecureString(const Bytes& bytes, int offset, int count);
    SecureString(const Bytes& bytes, const std::string& encoding);
    SecureString(const Bytes& bytes, int offset, int count, const std::string& encoding);
    template <class T>
    static SecureString ValueOf(const T& value) {
        return java::lang::JString::ValueOf(value);
    }
    SecureString& Set(std::string text) {
        // Replaces the whole text, which also changes what references from Get show.
        value_ = std::move(text);
        return *this;
    }

    // A reference into this object, not a copy: it must not outlive the object.
    const std::string& Get() const { return value_; }
    const std::string& ToString() const { return value_; }
    operator const std::string&() const { return value_; }

    int Length() const;
    char32_t CharAt(int index) const;
    std::u32string ToCharArray() const;
    void GetChars(int srcBegin, int srcEnd, Array<char32_t>& dst, int dstBegin) const;  // without srcEnd itself
    Bytes GetBytes() const;                                                             // UTF-8
    Bytes GetBytes(const std::string& encoding) const;
    int GetHashCode() const;  // all characters under exclusive or

    // Texts compare character by character.
    friend bool operator==(const SecureString& a, const SecureString& b) { return a.value_ == b.value_; }
    // Below 0, 0 or above 0, as this text comes before, equals or comes after the other.
    int CompareTo(const std::string& other) const;
    bool RegionMatches(bool ignoreCase, int offset, const std::string& other, int otherOffset, int length) const;
    bool StartsWith(const std::string& prefix, int offset = 0) const;
    bool EndsWith(const std::string& suffix) const;
    int IndexOf(char32_t character, int fromIndex = 0) const;
    int IndexOf(const std::string& text, int fromIndex = 0) const;
    int LastIndexOf(char32_t character) const;
    int LastIndexOf(char32_t character, int fromIndex) const;

    // As a friend it converts either operand, so a literal or a std::string may stand on the left
    // as well.
    friend SecureString operator+(const SecureString& a, const SecureString& b) { return a.value_ + b.value_; }
    SecureString Concat(const std::string& text) const { return value_ + text; }
    SecureString Substring(int beginIndex) const;
    // The second argument is a number of characters, where SubstringJ takes an end index: on
    // "abcdef", Substring(2, 3) gives "cde" and SubstringJ(2, 3) gives "c".
    SecureString Substring(int beginIndex, int length) const;
    SecureString SubstringJ(int beginIndex) const { return Substring(beginIndex); }
    SecureString SubstringJ(int beginIndex, int endIndex) const;  // without endIndex itself
    SecureString Replace(char32_t oldCharacter, char32_t newCharacter) const;
    SecureString ToLowerCase() const;
    SecureString ToUpperCase() const;
    SecureString Trim() const;

private:
    // Its size() counts bytes and exceeds Length() once a character takes more than one.
    std::string value_;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::SecureString;
}
