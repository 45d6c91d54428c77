/*
 * Wraps a number in a std::atomic and gives it back the copying, arithmetic and conversions of a
 * plain number. Reads load the value and writes store it; assignment and most arithmetic go
 * through Get and Set.
 */
#pragma once

#include <atomic>
#include <concepts>
#include <cstdint>
#include <string>

namespace sorel::varnu::util {

// One stored number. It is a value that changes from and to the plain number by itself, and may be read and written by
// several threads.
template <class T>
class SecureNumber {
public:
    SecureNumber(T value = 0) : value_(value) {}
    // A std::atomic can't be copied, so the copy is built from the value read out of the other.
    SecureNumber(const SecureNumber& other) : value_(other.Get()) {}
    // Lets a SecureByte turn into a SecureInt implicitly, which would otherwise take two
    // user-defined conversions. Only widening is accepted, so no value is cut.
    template <class U>
    requires(sizeof(U) < sizeof(T)) SecureNumber(const SecureNumber<U>& narrower) : value_(narrower.Get()) {}
    SecureNumber& operator=(const SecureNumber& other) { return Set(other.Get()); }

    SecureNumber& Set(T value) {
        value_ = value;
        return *this;
    }
    T Get() const { return value_; }
    operator T() const { return value_; }

    // Bytes and shorts are computed as int and cast back: a SecureByte of 127 becomes -128.
    SecureNumber& operator++() { return Set(static_cast<T>(Get() + 1)); }
    SecureNumber& operator--() { return Set(static_cast<T>(Get() - 1)); }
    // Returns the value from before the change.
    T operator++(int) { return value_++; }
    T operator--(int) { return value_--; }
    SecureNumber& operator+=(T amount) { return Set(static_cast<T>(Get() + amount)); }
    SecureNumber& operator-=(T amount) { return Set(static_cast<T>(Get() - amount)); }

    // A SecureChar holding 65 gives "65", not a letter.
    std::string ToString() const { return std::to_string(static_cast<int64_t>(Get())); }
    // The shift comes before the exclusive or, folding the upper half into the lower: 4294967297
    // gives 1 ^ 1 = 0. Narrower types are sign-extended first, so -5 gives -5 ^ -1 = 4.
    int GetHashCode() const { return static_cast<int>(Get() ^ static_cast<int64_t>(Get()) >> 32); }

private:
    std::atomic<T> value_;
};

using SecureByte = SecureNumber<int8_t>;
using SecureShort = SecureNumber<int16_t>;
using SecureChar = SecureNumber<uint16_t>;
using SecureInt = SecureNumber<int32_t>;
using SecureLong = SecureNumber<int64_t>;

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::SecureByte;
using varnu::util::SecureChar;
using varnu::util::SecureInt;
using varnu::util::SecureLong;
using varnu::util::SecureShort;
}  // namespace sorel
