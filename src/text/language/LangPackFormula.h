#pragma once

#include <map>

#include "core/Ref.h"
#include "text/language/LangPackRecord.h"

namespace sorel::varnu::util {

// Works out the translations that are written as formulas on other records: "= #12" takes over all of record 12,
// "=MID(#12,1,-2)&'+2'" is its text without the last two characters and with "+2" behind it. Formulas that wait for
// each other leave their records untranslated. Throws a FormatException for a part that lies outside its text.
void ResolveFormulas(const std::map<int, Ref<LangPackRecord>>& records);

}  // namespace sorel::varnu::util
