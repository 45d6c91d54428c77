#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace sorel::host {

struct TextStyle;

// The lines of a text, no wider than that many pixels. Latin words stay whole where they fit.
std::vector<std::string> Wrap(std::string_view text, const TextStyle& style, float width);

}  // namespace sorel::host
