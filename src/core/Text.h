#pragma once

#include <string>
#include <string_view>

// Texts are UTF-8 in std::string, counted and cut by code point. They are made valid once, where they enter the
// system (JString::New). Code that walks a text by index decodes it once.
namespace sorel::text {

bool IsValid(std::string_view bytes);
std::string MakeValid(std::string_view bytes);  // each invalid sequence becomes U+FFFD

std::u32string Decode(std::string_view text);
std::string Encode(std::u32string_view text);
void Append(std::string& text, char32_t character);

// Takes the first character off a text that isn't empty. An invalid byte counts as U+FFFD.
char32_t TakeFirst(std::string_view& text);

int Length(std::string_view text);
char32_t At(std::string_view text, int index);                     // ArgumentOutOfRangeException outside the text
std::string Substring(std::string_view text, int begin, int end);  // from begin up to but not including end
std::string Last(std::string_view text, int count);                // at most that many characters from its end

std::string_view Trim(std::string_view text);  // without blanks and control characters at its ends

}  // namespace sorel::text
