/*
 * Collects a file's bytes in memory through chained calls and hands them over as an Array by
 * implicit conversion.
 */
#pragma once

#include <vector>

#include "graphics/image/Image.h"

namespace sorel {

// Writes optimisation files: bytes, and pieces of seven numbers.
class OptionWriter {
public:
    OptionWriter& Bytes(std::initializer_list<int> values) {
        for (const int value : values) file_.push_back(static_cast<uint8_t>(value));
        return *this;
    }
    OptionWriter& Piece(const Image::Piece& piece) {
        // High byte first; Bytes keeps the low eight bits, so 300 becomes 1, 44.
        for (const int value : piece) Bytes({value >> 8, value});
        return *this;
    }
    operator Array<uint8_t>() const { return Array<uint8_t>(file_.begin(), file_.end()); }

private:
    std::vector<uint8_t> file_;
};

}  // namespace sorel
