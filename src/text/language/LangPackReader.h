#pragma once

#include "core/Array.h"

namespace sorel::varnu::util {

inline constexpr int SCALE_AUTO = -1;  // the scale that follows from the widths of the texts

struct LangPackTemplate;
struct LanguageData;

// Reads the lines of a pack: its header into the language, its texts into the records, in place of what they had.
// Throws a FormatException for a record that the template doesn't know, and for what is no pack at all.
void ReadLanguagePack(LanguageData& language, const LangPackTemplate& records, const Bytes& source);

}  // namespace sorel::varnu::util
