#pragma once

#include <optional>
#include <string_view>

namespace sorel {

// The raw distance of a zone from UTC in milliseconds, without daylight saving. None for an id that no table of the
// system knows; letter case counts.
std::optional<int> FindUtcOffset(std::string_view id);

}  // namespace sorel
