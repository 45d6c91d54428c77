#pragma once

#include <map>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "base/Array.h"
#include "base/Ref.h"
#include "text/language/LangPackRecord.h"

namespace sorel::varnu::util {

// Everything that the chosen language consists of. It is built beside the one in use, swapped in whole when it is
// complete, and never changed afterwards: readers on any thread keep the one that they took. Its tables are shared, so
// a copy with one table replaced costs little.
struct LanguageData {
    // Rows of a source text, its translation, and the pack's, by the length of the source text in characters.
    using Row = Array<std::string>;
    using TextTable = std::unordered_map<int, std::vector<Row>>;
    using Texts = std::unordered_map<std::string, std::string>;

    // A place of a data file's line at which a pack puts other texts.
    struct RecordPosition {
        int Segment;
        Ref<const LangPackRecord> Record;
    };
    using Lines = std::map<int, std::vector<RecordPosition>>;

    int language = 0;   // 0 Japanese, 1 any other
    int priority = -1;  // what the chosen pack asks for; -1: nothing
    std::string file;   // "*Japanese", "*English", a pack, or where the player's own pack came from
    std::string code;   // "ja-JP"
    std::string title;
    std::string author;
    int scale = -1;              // of fonts, in percent; -1 for the built-in languages
    Array<std::string> folders;  // of the pack's own resources, the most specific first

    Ref<const std::unordered_map<std::string, Lines>> lines;  // by data file; null without a pack
    Ref<const std::unordered_set<std::string>> defines;       // source texts that the pack translates
    Ref<const TextTable> textTable;                           // of the game
    Ref<const TextTable> builtInTextTable;                    // of the framework
    Ref<const std::vector<Row>> softLabelTable;
    Ref<const std::vector<Row>> builtInSoftLabelTable;
    Ref<const Texts> multiLangTable;    // framework texts in many languages
    Ref<const Texts> consoleTextTable;  // wording while a controller is in use

    bool HasPack() const { return static_cast<bool>(lines); }
};

}  // namespace sorel::varnu::util
