/*
 * Hands out the bits of a byte array one at a time, the lowest of each byte first, with index_ and
 * bit_ marking the next one.
 */
#pragma once

#include <cstdint>
#include <utility>

#include "core/Array.h"

namespace sorel::varnu::io {

// Reads what BitArrayOutputStream writes.
class BitArrayInputStream {
public:
    // The offset counts bytes, not bits.
    explicit BitArrayInputStream(Bytes bytes, int offset = 0) : buf_(std::move(bytes)), index_(offset) {}

    int Read() {  // -1 at the end
        if (index_ >= buf_.Length()) return -1;
        // A byte of 6 gives 0, 1, 1 and then five zeros.
        const int bit = buf_[index_] >> bit_ & 1;
        bit_ = (bit_ + 1) % 8;
        if (bit_ == 0) index_++;
        return bit;
    }
    int64_t Skip(int64_t n) {  // gives how many there were
        int64_t skipped = 0;
        while (skipped < n && Read() != -1) skipped++;
        // Less than n if the end came first, and 0 for a negative n.
        return skipped;
    }
    void Close() { buf_ = {}; }

private:
    Bytes buf_;
    int index_;
    int bit_ = 0;
};

}  // namespace sorel::varnu::io

namespace sorel {
using varnu::io::BitArrayInputStream;
}
