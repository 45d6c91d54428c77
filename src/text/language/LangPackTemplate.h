#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/Array.h"
#include "core/Ref.h"
#include "text/language/LangPackRecord.h"

namespace sorel::varnu::util {

// The list of every translatable text, which gives the texts of a language pack their places.
struct LangPackTemplate {
    static constexpr const char* FRAMEWORK_FILE = "lib.language";  // what it calls the framework's tables

    struct Line {
        std::string id;  // empty for a further text of the record above
        std::string file;
        std::string positions;
        std::string text;
    };

    std::map<int, Ref<LangPackRecord>> Records;                     // by number
    std::map<std::string, std::vector<Ref<LangPackRecord>>> Files;  // by data file, in the template's order
    int Limit = 0;                                                  // packs must use lower numbers

    // The packaged template with English or Japanese source texts: "en" or "ja". Throws an IOException without it.
    static LangPackTemplate Load(const std::string& language);
    static Bytes LoadSource(const std::string& language);
    // Throws a FormatException that names the line.
    static LangPackTemplate Read(const Bytes& source);
    static Line CutLine(std::string line);
};

}  // namespace sorel::varnu::util
