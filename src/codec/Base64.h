#pragma once

#include <optional>
#include <span>
#include <string>

#include "core/Array.h"

namespace sorel::varnu::util {

// The standard Base64 with "+", "/" and "=", without line breaks.
class Base64 {
public:
    static std::string Encode(std::span<const uint8_t> bytes);
    static std::string Encode(const std::string& text);

    // White space is skipped. Null when the text is no Base64.
    static std::optional<Bytes> Decode(const std::string& text);
    static std::optional<Bytes> Decode(const Bytes& text);
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Base64;
}
