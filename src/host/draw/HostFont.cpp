/*
 * Keeps four fonts, made together at the first Load, and finds them by path in a fixed table where
 * several paths share one font.
 */
#include "host/draw/HostFont.h"

#include <algorithm>
#include <array>

namespace sorel::host {

Ptr<HostFont> HostFont::Load(const std::string& path) {
    // The file has the same characters in the shapes that each language is used to.
    static HostFont japanese("Noto Sans CJK JP", 0), korean("Noto Sans CJK KR", 1), simplified("Noto Sans CJK SC", 2),
        traditional("Noto Sans CJK TC", 3);
    static const std::pair<std::string_view, HostFont*> FONTS[] = {
        {"Fonts/default", &japanese},          {"Fonts/default-ja", &japanese},
        {"Fonts/default-ko", &korean},         {"Fonts/default-zh", &simplified},
        {"Fonts/default-zh-tw", &traditional}, {"Fonts/default-zh-hk", &traditional},
        {"Fonts/default-zh-mo", &traditional},
    };
    // Only an exact path matches: an unlisted language gives null, not the default font.
    const auto* font =
        std::find_if(std::begin(FONTS), std::end(FONTS), [&](auto& entry) { return entry.first == path; });
    return font == std::end(FONTS) ? nullptr : font->second;
}

// Relies on this path staying in the table of Load.
HostFont& HostFont::BuiltIn() { return *Load("Fonts/default"); }

}  // namespace sorel::host
