#include "base/java/JDate.h"

#include "core/Exception.h"
#include "host/threads/Clock.h"

namespace sorel::java::util {
namespace {

constexpr int64_t FIRST = -62'135'596'800'000;  // 0001-01-01 00:00
constexpr int64_t LAST = 253'402'300'799'999;   // 9999-12-31 23:59:59.999

}  // namespace

JDate::JDate() : millis_(host::Clock::Millis()) {}

JDate::JDate(int64_t millis) { SetTime(millis); }

void JDate::SetTime(int64_t millis) {
    if (millis < FIRST || millis > LAST) ThrowArgumentOutOfRange(millis, LAST);
    millis_ = millis;
}

}  // namespace sorel::java::util
