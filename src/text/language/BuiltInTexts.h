#pragma once

#include <array>
#include <span>

// The framework's own texts. Each table stands in a file of its own.
namespace sorel::varnu::util {

using BuiltInText = std::array<const char*, 2>;       // Japanese, English
using BuiltInMultiText = std::array<const char*, 6>;  // and both Chinese, Korean, Thai; null: as in English

extern const std::span<const BuiltInText> BUILTIN_TRANSLATE_TABLE;
extern const std::span<const BuiltInText> BUILTIN_SOFTLABEL_TABLE;
extern const std::span<const BuiltInMultiText> BUILTIN_MULTI_LANG_TABLE;

}  // namespace sorel::varnu::util
