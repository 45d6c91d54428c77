/*
 * Finds the extremes of int arrays and where they stand, and the bounds of the filled cells in a
 * grid. The index methods first find the value, then look for it in a second pass.
 */
#include "base/util/ArrayUtil.h"

#include <limits>

namespace sorel::varnu::util {
namespace {

Array<int> IndicesOf(const Array<int>& numbers, int value) {
    std::vector<int> indices;
    for (int i = 0; i < numbers.Length(); i++) {
        if (numbers[i] == value) indices.push_back(i);
    }
    return Array<int>(indices.begin(), indices.end());
}

}  // namespace

int ArrayUtil::GetHigh(const Array<int>& numbers) {
    return numbers.empty() ? std::numeric_limits<int>::min() : *std::max_element(numbers.begin(), numbers.end());
}
int ArrayUtil::GetLow(const Array<int>& numbers) {
    return numbers.empty() ? std::numeric_limits<int>::max() : *std::min_element(numbers.begin(), numbers.end());
}
// On a tie the first position wins: {3, 7, 7} gives 1 here, while GetHighIndices gives {1, 2}.
int ArrayUtil::GetHighIndex(const Array<int>& numbers) { return Search(numbers, GetHigh(numbers)); }
int ArrayUtil::GetLowIndex(const Array<int>& numbers) { return Search(numbers, GetLow(numbers)); }
Array<int> ArrayUtil::GetHighIndices(const Array<int>& numbers) { return IndicesOf(numbers, GetHigh(numbers)); }
Array<int> ArrayUtil::GetLowIndices(const Array<int>& numbers) { return IndicesOf(numbers, GetLow(numbers)); }

Rect ArrayUtil::GetTrimArea(int width, int height, const std::function<bool(int xi, int yi)>& isBlank) {
    // The bounds start inside out, so the first filled cell sets all four.
    int left = width, top = height, right = -1, bottom = -1;
    for (int yi = 0; yi < height; yi++) {
        for (int xi = 0; xi < width; xi++) {
            if (isBlank(xi, yi)) continue;
            left = std::min(left, xi);
            top = std::min(top, yi);
            right = std::max(right, xi);
            // Rows only go up, so the latest filled one is the lowest.
            bottom = yi;
        }
    }
    if (right < 0) return Rect(-1, -1, 1, 1);
    // Both edges are inclusive, hence the + 1: cells (2, 1) and (4, 3) give Rect(2, 1, 3, 3).
    return Rect(left, top, right - left + 1, bottom - top + 1);
}

}  // namespace sorel::varnu::util
