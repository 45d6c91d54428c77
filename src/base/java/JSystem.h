#pragma once

#include <algorithm>
#include <optional>
#include <string>

#include "core/Array.h"

namespace sorel::java::lang {

// The system as older phones knew it.
class JSystem {
public:
    // Copies as if through a temporary. A range outside either array throws and copies nothing.
    template <class T>
    static void Arraycopy(const Array<T>& src, int srcPosition, Array<T>& dst, int dstPosition, int length) {
        CheckRange(src.Length(), srcPosition, length);
        CheckRange(dst.Length(), dstPosition, length);
        const T* from = src.data() + srcPosition;
        T* to = dst.data() + dstPosition;
        if (to <= from) {
            std::copy(from, from + length, to);
        } else {
            std::copy_backward(from, from + length, to + length);
        }
    }

    static int64_t CurrentTimeMillis();  // since 1970 UTC, by the device's clock
    static void Exit(int status);
    static void Gc();
    static std::optional<std::string> GetProperty(const std::string& key);

private:
    static void CheckRange(int size, int position, int length) {
        if (position < 0 || length < 0 || length > size - position) ThrowIndexOutOfRange(position, size);
    }
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JSystem;
}
