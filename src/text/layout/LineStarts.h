#pragma once

#include <vector>

#include "text/layout/Markup.h"

namespace sorel::varnu::ui {

// Before what the lines of a text break. Japanese has no blanks between its words, so phrases are told by their script:
// they begin with a word and end in hiragana. That is right often enough to read well.
enum class LineRule {
    Sentences,   // phrases, and a sentence that fits on a line isn't spread over two
    Phrases,     // Japanese phrases
    Characters,  // any character that may begin a line: no closing mark and no small letter
    Words,       // what follows a blank
    Anywhere
};

enum class LineStart { No, Phrase, Sentence };  // a word is a phrase

// Whether a line may begin with each item. Empty when that doesn't matter.
std::vector<LineStart> FindLineStarts(const std::vector<MarkupItem>& items, LineRule rule);

}  // namespace sorel::varnu::ui
