#pragma once

#include <string>
#include <vector>

#include "core/Ref.h"

namespace sorel::varnu::util {

// How a data file is cut into lines and segments.
struct LangPackFormat {
    std::string File;
    std::string LineCode = "\n";  // one character each
    std::string SegCode = "\t";
};

// One translatable text of the game, and its translation once a pack is loaded.
struct LangPackRecord {
    struct Position {
        int Line;
        int Segment;
    };
    using Texts = std::vector<std::string>;

    int Id;
    std::string File;                  // lower case, without extension; "lib.language" for the framework's tables
    std::vector<Position> Positions;   // every place of the text in its file
    Texts From;                        // one for each segment it covers
    Ref<Texts> To = MakeRef<Texts>();  // shared by records that refer to each other; empty: not translated
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::LangPackFormat;
using varnu::util::LangPackRecord;
}  // namespace sorel
