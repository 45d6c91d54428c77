#pragma once

#include <vector>

#include "text/layout/Markup.h"

namespace sorel::varnu::ui {

// How the lines of a Japanese text break. Japanese has no blanks between its words, so phrases are told by their
// script: they begin with a word and end in hiragana. That is right often enough to read well.
enum class PhraseWrap {
    Sentences,   // before phrases, and a sentence that fits on a line isn't spread over two
    Phrases,     // before phrases
    Characters,  // before any character that may begin a line: no closing mark and no small letter
    Off
};

enum class LineStart { No, Phrase, Sentence };

// Whether a line may begin with each item. Empty when that doesn't matter.
std::vector<LineStart> FindLineStarts(const std::vector<MarkupItem>& items, PhraseWrap wrap);

}  // namespace sorel::varnu::ui
