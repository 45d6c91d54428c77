/*
 * Reads from a view of bytes in memory, moving position_ forward. Every change of position_ is
 * limited to the size of the view, so the unsigned subtractions that compute the rest can't wrap.
 */
#include "codec/ByteArrayInputStream.h"

#include <algorithm>

namespace sorel::java::io {

ByteArrayInputStream::ByteArrayInputStream(const Bytes& data, int offset, int length) {
    // Subtracting on the right avoids the overflow that offset + length could have.
    if (offset < 0 || length < 0 || offset > data.Length() - length) ThrowArgumentOutOfRange(offset, data.Length());
    data_ = std::span(data.data() + offset, static_cast<size_t>(length));
}

int ByteArrayInputStream::Read(std::span<uint8_t> buffer) {
    CheckOpen();
    const size_t count = std::min(buffer.size(), data_.size() - position_);
    // An empty buffer gives -1 too, even when bytes are left.
    if (count == 0) return -1;
    std::copy_n(data_.begin() + static_cast<std::ptrdiff_t>(position_), count, buffer.begin());
    position_ += count;
    return static_cast<int>(count);
}

int64_t ByteArrayInputStream::Skip(int64_t count) {
    CheckOpen();
    // A negative count moves nothing; one beyond the end stops there.
    const int64_t passed = std::clamp<int64_t>(count, 0, Available());
    position_ += static_cast<size_t>(passed);
    return passed;
}

int ByteArrayInputStream::Available() {
    CheckOpen();
    return static_cast<int>(data_.size() - position_);
}

void ByteArrayInputStream::SetPosition(int64_t position) {
    CheckOpen();
    if (position < 0) ThrowArgumentOutOfRange(position, 0);
    // A position behind the end becomes the end itself, where the next read gives -1.
    position_ = std::min(static_cast<size_t>(position), data_.size());
}

void ByteArrayInputStream::CheckOpen() const {
    if (closed_) throw IOException("A closed stream was asked for more.");
}

}  // namespace sorel::java::io
