/*
 * Breaks a text into lines by measuring ever longer beginnings of it. Wrap cuts at line feeds, and
 * WrapLine cuts each piece to the width. An empty piece still gives one empty line, so blank lines
 * in a message stay.
 */
#include "host/dialogs/Wrap.h"

#include "core/Text.h"
#include "host/draw/TextStyle.h"

namespace sorel::host {
namespace {

void WrapLine(std::u32string_view line, const TextStyle& style, float width, std::vector<std::string>& lines) {
    do {
        size_t count = 0;
        size_t wordEnd = 0;  // the last place to break at
        while (count < line.size() && style.Measure(text::Encode(line.substr(0, count + 1))).x <= width) {
            // A break is allowed after a blank, which stays on its line, and after a character
            // from 0x2E80 up.
            if (line[count] == ' ' || line[count] >= 0x2E80) wordEnd = count + 1;
            count++;
        }
        // Goes back to the last such place; a word wider than the line has none and is cut where
        // the width ends.
        if (count < line.size() && wordEnd > 0) count = wordEnd;
        // One character is taken even if it is too wide, or the loop would never end.
        if (count == 0) count = std::min<size_t>(line.size(), 1);
        lines.push_back(text::Encode(line.substr(0, count)));
        line.remove_prefix(count);
    } while (!line.empty());
}

}  // namespace

std::vector<std::string> Wrap(std::string_view text, const TextStyle& style, float width) {
    std::vector<std::string> lines;
    const std::u32string characters = text::Decode(text);
    for (size_t begin = 0, end; begin <= characters.size(); begin = end + 1) {
        end = std::min(characters.find(U'\n', begin), characters.size());
        WrapLine(std::u32string_view(characters).substr(begin, end - begin), style, width, lines);
    }
    return lines;
}

}  // namespace sorel::host
