#pragma once

#include <cstdint>
#include <string_view>

// How the value classes read numbers from texts.
namespace sorel::numbers {

// A number of so many bits. Radix 16 takes bare hexadecimal digits and gives their bits; every other radix reads
// decimal, with a sign and white space around.
int64_t ParseInteger(std::string_view text, int radix, int bits);

// Digits with a sign before or after them, "," between groups, "." before the fraction; white space around.
template <class T>
T ParseDecimal(std::string_view text);  // float, double

}  // namespace sorel::numbers
