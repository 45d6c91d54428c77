#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace sorel::varnu::util {

using TextTable = std::unordered_map<std::string, std::string>;  // a text, its translation

struct TextRow {
    std::string source, translation;
};

// The table by which whole texts are translated. Each source answers in the common spellings of its markup: colours in
// hexadecimal and in decimal, tags open or closed at the end, either wave dash. Of two rows with one source the first
// counts. With yen, backslashes become "¥", the sign as which texts are drawn.
TextTable MakeTextTable(const std::vector<TextRow>& rows, bool yen);

// The text with the letters of its colour tags in lower case, as tables have them.
std::string LowerColors(const std::string& text);

// The text with its colour, size and style tags closed at the end.
std::string AdjustMacroScope(const std::string& text);

// The position tag at the start of a text, such as "<po=c>", or nothing.
std::string_view PositionTag(std::string_view text);

}  // namespace sorel::varnu::util
