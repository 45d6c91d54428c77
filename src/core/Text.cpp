/*
 * Works on UTF-8 by code point. Counting and cutting rest on one fact: a character has exactly one
 * byte that isn't a continuation byte, so they scan the bytes from an end and take time in
 * proportion to the length. They expect valid text; IsValid and MakeValid establish that, and
 * Decode sees to it itself before it uses the unchecked decoder.
 */
#include "core/Text.h"

#include <utf8.h>

#include <iterator>

#include "core/Exception.h"

namespace sorel::text {
namespace {

constexpr char32_t REPLACEMENT = 0xFFFD;

bool IsContinuation(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; }

// The byte at which the given character begins; the text's size for the position after its last one.
size_t ByteOffset(std::string_view text, int index) {
    if (index < 0) ThrowArgumentOutOfRange(index, 0);
    int count = 0;
    for (size_t i = 0; i < text.size(); i++) {
        if (IsContinuation(text[i])) continue;
        if (count == index) return i;
        count++;
    }
    if (count != index) ThrowArgumentOutOfRange(index, count);
    return text.size();
}

}  // namespace

// Every text that is read comes through here.
bool IsValid(std::string_view bytes) {
    const auto* next = reinterpret_cast<const unsigned char*>(bytes.data());
    const auto* const end = next + bytes.size();
    while (next < end) {
        const unsigned char lead = *next++;
        if (lead < 0x80) continue;
        const int rest = lead < 0xE0 ? 1 : lead < 0xF0 ? 2 : 3;
        // 0x80 to 0xC1 can't begin a character, and nothing above 0xF4 does. The length test keeps
        // the reads below inside the text.
        if (lead < 0xC2 || lead > 0xF4 || end - next < rest) return false;
        // Overlong forms, surrogates and what lies beyond the last character show in the second byte.
        const int lowest = lead == 0xE0 ? 0xA0 : lead == 0xF0 ? 0x90 : 0x80;
        const int highest = lead == 0xED ? 0x9F : lead == 0xF4 ? 0x8F : 0xBF;
        if (*next < lowest || *next > highest) return false;
        // The second byte has passed the narrower range above, so this starts at the third.
        for (int i = 1; i < rest; i++) {
            if ((next[i] & 0xC0) != 0x80) return false;
        }
        next += rest;
    }
    return true;
}

std::string MakeValid(std::string_view bytes) {
    if (IsValid(bytes)) return std::string(bytes);
    std::string text;
    utf8::replace_invalid(bytes.begin(), bytes.end(), std::back_inserter(text), REPLACEMENT);
    return text;
}

std::u32string Decode(std::string_view text) {
    std::u32string characters;
    // There are never more characters than bytes, so this is room enough.
    characters.reserve(text.size());
    if (IsValid(text)) {
        utf8::unchecked::utf8to32(text.begin(), text.end(), std::back_inserter(characters));
    } else {
        const std::string valid = MakeValid(text);
        utf8::unchecked::utf8to32(valid.begin(), valid.end(), std::back_inserter(characters));
    }
    return characters;
}

char32_t TakeFirst(std::string_view& text) {
    const char* end = text.data();
    char32_t character = REPLACEMENT;
    try {
        character = utf8::next(end, text.data() + text.size());
    } catch (const utf8::exception&) {
        // Steps over one byte after a failure, so that a loop over the text always gets on.
        end = text.data() + 1;
    }
    text.remove_prefix(static_cast<size_t>(end - text.data()));
    return character;
}

std::string Encode(std::u32string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    for (const char32_t character : text) Append(bytes, character);
    return bytes;
}

void Append(std::string& text, char32_t character) {
    // The unchecked append writes whatever it is given, so surrogates and values past the last
    // code point are replaced first.
    const bool isCharacter = character <= 0x10FFFF && (character < 0xD800 || character > 0xDFFF);
    utf8::unchecked::append(isCharacter ? character : REPLACEMENT, std::back_inserter(text));
}

int Length(std::string_view text) {
    int count = 0;
    for (const char byte : text) count += !IsContinuation(byte);
    return count;
}

char32_t At(std::string_view text, int index) {
    const size_t offset = ByteOffset(text, index);
    // ByteOffset accepts the position after the last character, where there is nothing to read.
    // The index then equals the length, hence both arguments.
    if (offset >= text.size()) ThrowArgumentOutOfRange(index, index);
    auto next = text.begin() + static_cast<std::ptrdiff_t>(offset);
    return utf8::next(next, text.end());
}

std::string Substring(std::string_view text, int begin, int end) {
    if (end < begin) ThrowArgumentOutOfRange(end, begin);
    const size_t first = ByteOffset(text, begin);
    // The second search starts at the first cut: for "aéb" from 1 to 3, first is 1, two characters
    // of "éb" end at byte 3, and "éb" is the result.
    return std::string(text.substr(first, ByteOffset(text.substr(first), end - begin)));
}

std::string Last(std::string_view text, int count) {
    size_t offset = text.size();
    // Walks backwards and counts a character on reaching its first byte, so the cut never splits
    // one. A count of zero or less gives an empty text.
    while (count > 0 && offset > 0) {
        offset--;
        if (!IsContinuation(text[offset])) count--;
    }
    return std::string(text.substr(offset));
}

std::string_view Trim(std::string_view text) {
    // Without the cast, bytes from 0x80 up would be negative where char is signed, and count as
    // blanks.
    const auto isBlank = [](char c) { return static_cast<unsigned char>(c) <= ' '; };
    while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
    return text;
}

}  // namespace sorel::text
