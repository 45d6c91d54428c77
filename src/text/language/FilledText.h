#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>

#include "core/Ref.h"

namespace sorel::varnu::util {

// What Language::LT gives for these tab-separated arguments, as it lies in the cache.
Ref<const std::string> FillText(std::string_view text, std::string_view args);

// The same for texts that are drawn in every frame, with an argument for each "<0>", "<1>" …:
//
//     DrawCentered(g, *Filled("<0>から<1>日", island.name_, days), …);
template <class... Args>
Ref<const std::string> Filled(std::string_view text, const Args&... args) {
    fmt::memory_buffer joined;
    (fmt::format_to(std::back_inserter(joined), "{}\t", args), ...);
    return FillText(text, {joined.data(), std::max<size_t>(joined.size(), 1) - 1});
}

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Filled;
}
