#pragma once

#include <cstdint>
#include <string>

#include "codec/SecureNumber.h"

namespace sorel::game {

// A stored number that isn't kept in a plain field.
class ExSecureNumber {
public:
    explicit ExSecureNumber(int64_t value) : value_(value) {}

    void SetLong(int64_t value) { value_.Set(value); }
    int64_t GetLong() const { return value_.Get(); }
    std::string ToString() const { return value_.ToString(); }

private:
    SecureLong value_;
};

// The same in the width of T; sums wrap.
template <class T>
class ExNumber : public ExSecureNumber {
public:
    ExNumber() : ExSecureNumber(0) {}
    explicit ExNumber(T value) : ExSecureNumber(value) {}

    void Set(T value) { SetLong(value); }
    T Get() const { return static_cast<T>(GetLong()); }
    void Add(T value) { Set(static_cast<T>(GetLong() + value)); }
};

using ExByte = ExNumber<int8_t>;
using ExInt = ExNumber<int32_t>;
using ExLong = ExNumber<int64_t>;

}  // namespace sorel::game
