#pragma once

#include "core/Array.h"

namespace sorel::java::util {

class JTool {
public:
    // Nested arrays, one count for each level: MakeArray<Array<Array<int>>>({2, 3}) is two arrays of three zeros.
    // Levels without a count stay empty; counts beyond the last level are ignored.
    template <class T>
    static T MakeArray(const Array<int>& counts) {
        return MakeLevel<T>(counts, 0);
    }

private:
    template <class T>
    static T MakeLevel(const Array<int>& counts, int level) {
        if (level >= counts.Length()) return T{};
        T array(counts[level]);
        if constexpr (requires(typename T::value_type row) { row.Resize(0); }) {
            for (auto& row : array) row = MakeLevel<typename T::value_type>(counts, level + 1);
        }
        return array;
    }
};

}  // namespace sorel::java::util

namespace sorel {
using java::util::JTool;
}
