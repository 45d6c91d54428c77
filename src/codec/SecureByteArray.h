/*
 * Holds one byte block and hands it out as Bytes, with implicit conversion both ways, so it can
 * stand wherever plain bytes are wanted. Reading gives a reference into the object rather than a
 * copy, so a later Set shows through it and it must not outlive the object.
 */
#pragma once

#include <optional>
#include <utility>

#include "base/java/JSystem.h"
#include "core/Array.h"

namespace sorel::varnu::util {

// One stored byte block, such as a key: a value that changes from and to the plain bytes by itself.
class SecureByteArray {
public:
    SecureByteArray() = default;
    SecureByteArray(Bytes bytes) : value_(std::move(bytes)) {}
    SecureByteArray& Set(Bytes bytes) {
        value_ = std::move(bytes);
        return *this;
    }

    const Bytes& Get() const { return value_; }
    const Bytes& ToArray() const { return value_; }
    operator const Bytes&() const { return value_; }
    uint8_t operator[](int index) const { return value_[index]; }
    bool operator==(const SecureByteArray&) const = default;

    // A null stays null, while an empty block becomes a present, empty SecureByteArray.
    static std::optional<SecureByteArray> ValueOf(const std::optional<Bytes>& bytes) {
        return bytes ? std::optional<SecureByteArray>(*bytes) : std::nullopt;
    }
    static void Arraycopy(const SecureByteArray& src, int srcIndex, SecureByteArray& dst, int dstIndex, int length) {
        JSystem::Arraycopy(src.value_, srcIndex, dst.value_, dstIndex, length);
    }

private:
    Bytes value_;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::SecureByteArray;
}
