#pragma once

#include <optional>
#include <string>

#include "codec/InputStream.h"
#include "codec/OutputStream.h"

namespace sorel::varnu::util {
class JarInflater;
}

namespace sorel::varnu::ui {

// Numbers for texts, so that a record can store a text in 32 bits. Ids below USERHEAD come from "strtbl.txt"; the
// others are given out while the program runs, and have to be saved with the records that use them.
class TextTable {
public:
    static constexpr int USERHEAD = 1'000'000;

    static void Load(const util::JarInflater& jar);  // lines of id, tab, tag, tab, text; others are skipped
    static std::optional<std::string> Get(int id);

    static void SetTag(const std::string& tag);
    static int Regist(const std::string& text);  // under the current tag
    static void Clear();                         // the texts of the current tag; their ids are given out again

    static void Serialize(OutputStream& stream);
    static void Deserialize(InputStream& stream);  // a FormatException for an index outside 0 to 999,999
};

}  // namespace sorel::varnu::ui
