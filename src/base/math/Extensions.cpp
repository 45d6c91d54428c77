/*
 * Splits numbers at the decimal point, by cutting towards zero, and writes them with fixed places.
 */
#include "base/math/Extensions.h"

#include <cmath>

#include "base/util/StringUtil.h"
#include "core/Numbers.h"

namespace sorel::varnu::util {

float Extensions::GetDecimals(float value) { return value - std::trunc(value); }
double Extensions::GetDecimals(double value) { return value - std::trunc(value); }

std::string Extensions::ToString(double value, int figures, int decimals) {
    const int64_t whole = ToLong(value);
    std::string text = StringUtil::FormatString(whole, figures);
    if (decimals < 1) return text;
    // An int holds this power of ten for up to 9 decimals.
    int factor = 1;
    for (int i = 0; i < decimals; i++) factor *= 10;
    const int64_t rest = ToLong((value - static_cast<double>(whole)) * factor);
    // The zeros keep the place value: 3.0625 with 2 decimals leaves 6, written as "06".
    return text + "." + StringUtil::FormatString(rest, decimals, '0');
}

}  // namespace sorel::varnu::util
