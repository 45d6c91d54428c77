#pragma once

#include <string>
#include <string_view>

namespace sorel::text {

// Unicode's normalisation forms: composed, decomposed, and the two that also replace compatibility characters.
enum class Normalization { C, D, KC, KD };

std::string Normalize(std::string_view text, Normalization form);

}  // namespace sorel::text
