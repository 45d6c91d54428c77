#pragma once

// Arrays of holders (XNumber, XString) to and from arrays of their plain values.

#include <optional>

#include "core/Array.h"

namespace sorel::varnu::secure {

// Turns holders into plain values and plain values into holders, through arrays in arrays of any depth. A null array
// stays null.
template <class Holder, class Plain>
struct XArrays {
    static Plain Convert(const Holder& holder) { return holder.Get(); }
    static Holder Convert(const Plain& plain) { return plain; }

    template <class T>
    static auto Convert(const Array<T>& array) {
        Array<decltype(Convert(array[0]))> converted(array.Length());
        for (int i = 0; i < array.Length(); i++) converted[i] = Convert(array[i]);
        return converted;
    }
    template <class T>
    static auto Convert(const std::optional<Array<T>>& array) {
        return array ? std::optional(Convert(*array)) : std::nullopt;
    }
};

// As JSystem::Arraycopy, between holders and plain values. What lies before a bad index has been copied when it fails.
template <class From, class To>
void Arraycopy(const Array<From>& src, int srcPosition, Array<To>& dst, int dstPosition, int length) {
    for (int i = 0; i < length; i++) dst[dstPosition + i] = src[srcPosition + i];
}

}  // namespace sorel::varnu::secure
