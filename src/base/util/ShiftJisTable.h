#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace sorel {

// The characters of consecutive Shift_JIS codes: single bytes, and lead byte times 256 plus trail byte. ASCII stands
// for itself and is left out.
struct ShiftJisRow {
    uint16_t first;
    std::u16string_view characters;
};

extern const std::span<const ShiftJisRow> SHIFT_JIS_ROWS;

}  // namespace sorel
