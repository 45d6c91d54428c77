#pragma once

#include <string>

#include "core/Array.h"

namespace sorel::varnu::util {

struct LanguageData;

// A data file with the texts of that language's pack in place; the same bytes when the pack doesn't touch it.
Bytes ConvertDataFile(const LanguageData& language, const std::string& file, Bytes data);

}  // namespace sorel::varnu::util
