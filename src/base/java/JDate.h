#pragma once

#include <cstdint>

namespace sorel::java::util {

// An instant between the years 1 and 9999, to the millisecond.
class JDate {
public:
    JDate();                         // now, by the device's clock
    explicit JDate(int64_t millis);  // since 1970 UTC

    int64_t GetTime() const { return millis_; }
    void SetTime(int64_t millis);  // ArgumentOutOfRangeException outside the years
    JDate Clone() const { return *this; }
    bool Equals(const JDate& other) const { return millis_ == other.millis_; }
    bool operator==(const JDate& other) const = default;

private:
    int64_t millis_;
};

}  // namespace sorel::java::util

namespace sorel {
using java::util::JDate;
}
