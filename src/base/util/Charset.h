#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "core/Array.h"

// Texts in the encodings that the platform knows by name. An unknown name is an ArgumentException.
namespace sorel::charset {

std::string Decode(std::span<const uint8_t> bytes, const std::string& encoding);  // invalid bytes become U+FFFD
Bytes Encode(std::string_view text, const std::string& encoding);                 // what it lacks becomes "?"

}  // namespace sorel::charset
