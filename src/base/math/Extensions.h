#pragma once

#include <string>

namespace sorel::varnu::util {

class Extensions {
public:
    static float GetDecimals(float value);  // the part behind the point, with the sign of the value
    static double GetDecimals(double value);

    // So many places before and behind the point, cut off rather than rounded: 12.345 with 3 and 2 is " 12.34".
    static std::string ToString(double value, int figures, int decimals);
};

}  // namespace sorel::varnu::util
