#pragma once

#include <optional>
#include <string>
#include <vector>

namespace sorel::host {

// How the Java side writes a list of texts into one.
inline std::string WriteJavaList(const std::vector<std::optional<std::string>>& items) {
    std::string list;
    for (size_t i = 0; i < items.size(); i++) {
        if (i > 0) list += ',';
        if (!items[i]) continue;
        list += '"';
        for (const char c : *items[i]) {
            if (c == ',' || c == '&' || c == '@' || c == '\\') list += '\\';
            list += c;
        }
        list += '"';
    }
    return list;
}

}  // namespace sorel::host
