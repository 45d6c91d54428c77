#pragma once

#include <cstdint>

namespace sorel {

// A colour as the int that drawing takes: Argb(0x80FF0000) is half-transparent red, Rgb(0xF5B569) is opaque.
constexpr int Argb(uint32_t argb) { return static_cast<int>(argb); }
constexpr int Rgb(uint32_t rgb) { return Argb(0xFF000000 | rgb); }

}  // namespace sorel
