#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/Array.h"

namespace sorel::varnu::util {
class JarInflater;
}

namespace sorel::varnu::ui {

// A list of a package: which number each file has. A line is a number, a tab and an item, or an item alone, which gets
// the lowest number that is free.
struct ResourceList {
    // The trimmed lines of an archive's list, empty when it has none. Where a language pack brings a list of its own,
    // the archive's fills in the numbers that are missing there.
    static Array<std::string> Read(util::JarInflater& archive, const std::string& name);

    // Throws a FormatException for a number that is none or too high.
    explicit ResourceList(const Array<std::string>& lines);

    Array<std::string> items;  // by number; empty where there is none
    std::vector<int> numbers;  // of each line, -1 when a later line took its number
};

}  // namespace sorel::varnu::ui
