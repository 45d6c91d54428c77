#include "base/java/NumberText.h"

#include <fmt/format.h>

#include <charconv>
#include <string>

#include "core/Exception.h"

namespace sorel::numbers {
namespace {

constexpr std::string_view BLANKS = " \t\n\v\f\r";

std::string_view Trim(std::string_view text) {
    const size_t first = text.find_first_not_of(BLANKS);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(BLANKS) - first + 1);
}

[[noreturn]] void ThrowFormat(std::string_view text) {
    throw FormatException(fmt::format("\"{}\" is not a number.", text));
}

}  // namespace

int64_t ParseInteger(std::string_view text, int radix, int bits) {
    const bool hexadecimal = radix == 16;
    std::string_view digits = hexadecimal ? text : Trim(text);
    const bool negative = !hexadecimal && digits.starts_with('-');
    if (!hexadecimal && (negative || digits.starts_with('+'))) digits.remove_prefix(1);

    uint64_t value = 0;
    const auto [end, error] =
        std::from_chars(digits.data(), digits.data() + digits.size(), value, hexadecimal ? 16 : 10);
    if (error == std::errc::invalid_argument || end != digits.data() + digits.size()) ThrowFormat(text);

    const uint64_t highest = hexadecimal ? ~uint64_t{0} >> (64 - bits) : (uint64_t{1} << (bits - 1)) - !negative;
    if (error == std::errc::result_out_of_range || value > highest)
        throw OverflowException(fmt::format("{} does not fit into {} bits.", text, bits));
    if (!hexadecimal) return static_cast<int64_t>(negative ? 0 - value : value);
    return static_cast<int64_t>(value << (64 - bits)) >> (64 - bits);
}

template <class T>
T ParseDecimal(std::string_view text) {
    std::string_view rest = Trim(text);
    const bool negative = rest.starts_with('-') || rest.ends_with('-');
    if (rest.starts_with('-') || rest.starts_with('+')) {
        rest.remove_prefix(1);
    } else if (rest.ends_with('-') || rest.ends_with('+')) {
        rest = Trim(rest.substr(0, rest.size() - 1));
    }

    std::string digits;
    bool fraction = false;
    for (const char c : rest) {
        if (c == ',' && !digits.empty() && !fraction) continue;
        if (c == '.' && !fraction) {
            fraction = true;
        } else if (c < '0' || c > '9') {
            ThrowFormat(text);
        }
        digits += c;
    }
    T value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (error == std::errc::invalid_argument || end != digits.data() + digits.size()) ThrowFormat(text);
    // Out of range is also what lies too close to 0; that is 0.
    if (error == std::errc::result_out_of_range && digits[digits.find_first_not_of('0')] != '.')
        throw OverflowException(fmt::format("{} is too large.", text));
    return negative ? -value : value;
}

template float ParseDecimal<float>(std::string_view text);
template double ParseDecimal<double>(std::string_view text);

}  // namespace sorel::numbers
