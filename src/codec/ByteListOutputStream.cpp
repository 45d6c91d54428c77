/*
 * Stores written bytes in a list of fixed blocks and copies ranges back out. count_ alone tells
 * what is valid: dividing it by BUFFER_SIZE gives the block, and the remainder gives the place
 * inside it.
 */
#include "codec/ByteListOutputStream.h"

#include <algorithm>

namespace sorel::varnu::io {

ByteListOutputStream::ByteListOutputStream(int size)
    : list_(static_cast<size_t>((std::max(size, 0) + BUFFER_SIZE - 1) / BUFFER_SIZE)) {}

void ByteListOutputStream::Write(std::span<const uint8_t> bytes) {
    while (!bytes.empty()) {
        const size_t block = count_ / BUFFER_SIZE;
        const size_t offset = count_ % BUFFER_SIZE;
        // The blocks made in advance are used up first; a new one is needed only when count_ has
        // reached the end of the last.
        if (block == list_.size()) list_.emplace_back();
        // With 250 bytes stored, 10 more are split into 6 for this block and 4 for the next.
        const size_t fitting = std::min(bytes.size(), BUFFER_SIZE - offset);
        std::copy_n(bytes.begin(), fitting, list_[block].begin() + offset);
        count_ += static_cast<int>(fitting);
        bytes = bytes.subspan(fitting);
    }
}

void ByteListOutputStream::Close() {
    list_.clear();
    count_ = 0;
}

void ByteListOutputStream::Reset() {
    // Keeps one block for the next writes, or makes one if there was none. Its old bytes remain
    // but are out of reach with count_ at 0.
    list_.resize(1);
    count_ = 0;
}

Bytes ByteListOutputStream::ToByteArray(int index, int length) const {
    Bytes bytes(length);
    ToByteArray(index, length, bytes);
    return bytes;
}

Bytes& ByteListOutputStream::ToByteArray(int index, int length, Bytes& dst) const {
    if (index < 0 || index > count_) ThrowArgumentOutOfRange(index, count_);
    // The range must fit both what was written behind index and dst, which is filled from its own
    // start.
    if (const int most = std::min(count_ - index, dst.Length()); length > most) ThrowArgumentOutOfRange(length, most);
    for (int done = 0; done < length;) {
        const int offset = (index + done) % BUFFER_SIZE;
        const int run = std::min(length - done, BUFFER_SIZE - offset);
        std::copy_n(list_[(index + done) / BUFFER_SIZE].begin() + offset, run, dst.begin() + done);
        done += run;
    }
    return dst;
}

}  // namespace sorel::varnu::io
