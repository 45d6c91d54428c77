/*
 * Gathers static helpers for limits, searches, sums and blocks of stored arrays. The templates and
 * one-line functions have their bodies here, the others in Values.cpp. The functions that give a
 * lowest or highest value look up its index first, so they share its rule for equals.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <type_traits>
#include <utility>

#include "core/Array.h"
#include "core/Numbers.h"
#include "core/Ref.h"

namespace sorel::game {

// Numbers and arrays. Called as AppData's.
class Values {
public:
    // The lower bound wins over the upper one.
    template <class T>
    static T Clamp(T val, std::type_identity_t<T> min, std::type_identity_t<T> max) {
        // The upper bound is applied first. With crossed bounds, as in Clamp(5, 10, 3), the 5
        // becomes 3 and then 10.
        return std::max(std::min(val, max), min);
    }
    // Only val decides T and the bound is converted to it, so an int64_t can be limited by a plain
    // int.
    template <class T>
    static T ClampMax(T val, std::type_identity_t<T> max) {
        return std::min(val, max);
    }
    template <class T>
    static T ClampMin(T val, std::type_identity_t<T> min) {
        return std::max(val, min);
    }
    static int Max(int a, int b) { return std::max(a, b); }
    static int Min(int a, int b) { return std::min(a, b); }
    static int RoundFloat(float value);  // halves away from zero
    static int RotaryMotion(int angle, int scale);
    static int GetRatio(int64_t now, int64_t max);  // in percent, 0 to 100
    static int GetPageMax(int size, int onePageMax);
    static int Easing2(int start, int end, int length, int frame, int edging);  // there and back

    static int GetMinIndex(const Array<int>& list);  // the first of equals; -1 in an empty list
    static int GetMaxIndex(const Array<int>& list);
    static int GetMinAbsIndex(const Array<int>& list);
    static int GetMaxAbsIndex(const Array<int>& list);
    // The list must not be empty here or in the three functions below: the index would be -1 and
    // is used without a check.
    static int GetMinValue(const Array<int>& list) { return list[GetMinIndex(list)]; }
    static int GetMaxValue(const Array<int>& list) { return list[GetMaxIndex(list)]; }
    // Gives the element with its sign, not its magnitude: {-2, 5} gives -2.
    static int GetMinAbsValue(const Array<int>& list) { return list[GetMinAbsIndex(list)]; }
    static int GetMaxAbsValue(const Array<int>& list) { return list[GetMaxAbsIndex(list)]; }
    static int Sum(const Array<int>& list);
    static int64_t Sum(const Array<int64_t>& list);
    static int64_t IntsToLong(int hi, int lo) { return hi | lo; }
    // The sum is formed in int before the division, so the total has to fit in one.
    static int Avg(const Array<int>& list) { return Div(Sum(list), list.Length()); }
    static int Search(const Array<int>& array, int key, int none = -1);
    static int Search(const Array<std::string>& array, const std::string& key, int none = -1);
    static void Sort(Array<int>& list, bool ascending = true);
    // Sorts from high to low, unlike the default of Sort: 3, 1, 2 becomes 3, 2, 1.
    static void BubbleSort(Array<int>& list) { Sort(list, false); }
    static Array<int> ExpandArray(Array<int> list, int newLength);
    template <class List>
    static void ArrayChange(List& list, int index1, int index2) {
        std::swap(list[index1], list[index2]);
    }
    template <class T>
    static void ArrayInit(Array<T>& list, const auto& value) {
        for (T& item : list) {
            // Elements of a class type are filled in turn, down to plain values, so they have to
            // be Arrays themselves. Nothing is resized: the rows of an Array of Arrays must
            // already have their length.
            if constexpr (std::is_class_v<T>) {
                ArrayInit(item, value);
            } else {
                item = value;
            }
        }
    }
    template <class T>
    static int IndexOf(const Array<Ref<T>>& ary, const Ref<T>& obj) {
        const auto found = std::find(ary.begin(), ary.end(), obj);
        // A null obj gives -1 even if the array has null entries, which the search alone could
        // match.
        return obj && found != ary.end() ? static_cast<int>(found - ary.begin()) : -1;
    }
    static bool CheckLength(const auto& list, int index) {
        // Chosen at compile time: Size() where the type has it, otherwise Length(). The valid
        // indexes of a list of 3 are 0 to 2.
        if constexpr (requires { list.Size(); }) {
            return index >= 0 && index < list.Size();
        } else {
            return index >= 0 && index < list.Length();
        }
    }

    // Blocks of a count and the elements. Reading gives size elements; -1: as many as are stored.
    static Bytes BooleanToByteArray(const Array<bool>& bools);
    static Array<bool> SbyteArrayToBoolean(const Bytes& src, int size = -1);
    static Bytes IntToByteArray(const Array<int>& ints);
    static Array<int> SbyteArrayToInt(const Bytes& src, int size = -1);
};

}  // namespace sorel::game
