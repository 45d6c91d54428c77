#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <iterator>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/java/JRandom.h"
#include "base/value/Rect.h"
#include "core/Array.h"

namespace sorel::varnu::util {

// Helpers over arrays and lists. A compare method gives a number below 0 when its first argument sorts first, 0 when
// the two are equal; a change method exchanges two positions in the caller's way, and what else belongs to them.
class ArrayUtil {
public:
    // The natural order, for callers without a compare method of their own.
    struct NaturalOrder {
        template <class T>
        int64_t operator()(const T& x, const T& y) const {
            return x < y ? -1 : y < x ? 1 : 0;
        }
    };

    // New arrays, made from the given one.
    template <class T>
    static Array<T> Expand(Array<T> array, int newLength) {
        array.Resize(newLength);
        return array;
    }
    template <class T>
    static Array<T> Insert(const Array<T>& array, int index, std::type_identity_t<T> item) {
        if (index < 0 || index > array.Length()) ThrowIndexOutOfRange(index, array.Length());
        Array<T> result(array.Length() + 1);
        std::copy(array.begin(), array.begin() + index, result.begin());
        std::copy(array.begin() + index, array.end(), result.begin() + index + 1);
        result[index] = std::move(item);
        return result;
    }
    template <class T>
    static Array<T> Add(const Array<T>& array, std::type_identity_t<T> item) {
        return Insert(array, array.Length(), std::move(item));
    }
    template <class T>
    static Array<T> Remove(const Array<T>& array, int index) {
        if (index < 0 || index >= array.Length()) ThrowIndexOutOfRange(index, array.Length());
        Array<T> result(array.Length() - 1);
        std::copy(array.begin(), array.begin() + index, result.begin());
        std::copy(array.begin() + index + 1, array.end(), result.begin() + index);
        return result;
    }

    template <class List, class T>
    static void Init(List& list, const T& value) {
        for (int i = 0; i < Count(list); i++) list[i] = value;
    }

    // The first position where compare gives 0, or where equals gives true; else -1. A length of -1 is all the rest.
    template <class List, class Key, class Compare = NaturalOrder>
    static int Search(const List& list, const Key& key, Compare compare = {}) {
        return Search(list, key, 0, -1, compare);
    }
    template <class List, class Key, class Compare = NaturalOrder>
    static int Search(const List& list, const Key& key, int index, int length, Compare compare = {}) {
        const int end = index + (length == -1 ? Count(list) - index : length);
        for (int i = index; i < end; i++) {
            if constexpr (std::is_same_v<decltype(compare(list[i], key)), bool>) {
                if (compare(list[i], key)) return i;
            } else {
                if (compare(list[i], key) == 0) return i;
            }
        }
        return -1;
    }

    // Keeps the order of equal elements. Slow for long lists.
    template <class List, class Compare = NaturalOrder, class ChangeMethod = std::nullptr_t>
    static void Sort(List& list, Compare compare = {}, ChangeMethod change = {}) {
        Sort(list, 0, -1, compare, change);
    }
    template <class List, class Compare = NaturalOrder, class ChangeMethod = std::nullptr_t>
    static void Sort(List& list, int index, int length, Compare compare = {}, ChangeMethod change = {}) {
        const int last = index + (length == -1 ? Count(list) - index : length) - 1;
        for (int i = index; i < last; i++) {
            for (int b = last; b > i; b--) {
                if (compare(list[b - 1], list[b]) > 0) Exchange(list, b - 1, b, change);
            }
        }
    }

    // For long lists. Equal elements may change their order, always in the same way.
    template <class List, class Compare = NaturalOrder, class ChangeMethod = std::nullptr_t>
    static void QuickSort(List& list, Compare compare = {}, ChangeMethod change = {}) {
        QuickSort(list, 0, -1, compare, change);
    }
    template <class List, class Compare = NaturalOrder, class ChangeMethod = std::nullptr_t>
    static void QuickSort(List& list, int index, int length, Compare compare = {}, ChangeMethod change = {}) {
        const int end = index + (length == -1 ? Count(list) - index : length);
        if (end <= index) return;
        std::vector<std::pair<int, int>> ranges{{index, end - 1}};
        while (!ranges.empty()) {
            const auto [first, last] = ranges.back();
            ranges.pop_back();

            // The larger of the first two different values parts the range, so neither side is empty.
            int other = first + 1;
            while (other <= last && compare(list[first], list[other]) == 0) other++;
            if (other > last) continue;
            const auto pivot = list[compare(list[first], list[other]) < 0 ? other : first];

            int low = first, high = last;
            while (true) {
                while (low <= high && compare(list[low], pivot) < 0) low++;
                while (high >= first && compare(list[high], pivot) >= 0) high--;
                if (low > high) break;
                Exchange(list, low++, high--, change);
                if (low > high) break;
            }
            ranges.emplace_back(low, last);
            ranges.emplace_back(first, low - 1);
        }
    }

    template <class List>
    static void Change(List& list, int i, int j) {
        std::swap(list[i], list[j]);
    }
    template <class List>
    static void Shuffle(List& list) {
        java::util::JRandom random;  // seeded by the clock
        for (int i = 0; i < Count(list); i++) Change(list, i, random.NextInt(Count(list)));
    }

    // Over ints: an empty array gives the lowest int as its highest, the highest as its lowest, and the index -1.
    static int GetHigh(const Array<int>& numbers);
    static int GetLow(const Array<int>& numbers);
    static int GetHighIndex(const Array<int>& numbers);
    static int GetLowIndex(const Array<int>& numbers);
    static Array<int> GetHighIndices(const Array<int>& numbers);
    static Array<int> GetLowIndices(const Array<int>& numbers);

    // The smallest rectangle around the cells of a grid that aren't blank; (-1, -1, 1, 1) when all are.
    static Rect GetTrimArea(int width, int height, const std::function<bool(int xi, int yi)>& isBlank);

private:
    template <class List>
    static int Count(const List& list) {
        if constexpr (requires { list.Size(); }) {
            return list.Size();
        } else {
            return static_cast<int>(std::size(list));
        }
    }
    template <class List, class ChangeMethod>
    static void Exchange(List& list, int i, int j, ChangeMethod& change) {
        if constexpr (std::is_null_pointer_v<ChangeMethod>) {
            Change(list, i, j);
        } else {
            change(i, j);
        }
    }
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::ArrayUtil;
}
