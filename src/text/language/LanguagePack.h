#pragma once

#include <optional>

#include "core/Array.h"

namespace sorel::varnu::util {

struct LanguageData;

// Gives a language its texts: those of a pack, or without data the built-in Japanese or English. Some texts of the pack
// may lie in a companion file; the pack's own count first. Throws when the pack can't be loaded. The language is to be
// the calling thread's draft, in which files are read and texts measured.
void LoadLanguagePack(LanguageData& language, const std::optional<Bytes>& data,
                      const std::optional<Bytes>& partialData);

}  // namespace sorel::varnu::util
