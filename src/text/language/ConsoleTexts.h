#pragma once

#include <string>

#include "core/Ref.h"
#include "text/language/TextTable.h"

namespace sorel::varnu::util {

// What texts say in place of "touch" and "tap" while a controller is in use; null where none can be. The first code
// names the language's own file, the second its lines in the archive of languages.
Ref<const TextTable> MakeConsoleTextTable(const std::string& fileCode, const std::string& textCode);

}  // namespace sorel::varnu::util
