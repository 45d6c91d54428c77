/*
 * Appends written bytes to one growing vector and can show them as text.
 */
#include "codec/ByteArrayOutputStream.h"

#include "core/Text.h"

namespace sorel::java::io {

ByteArrayOutputStream::ByteArrayOutputStream(int bufferSize) {
    if (bufferSize < 0) ThrowArgumentOutOfRange(bufferSize, 0);
    // Only sets room aside: the size stays 0, and writing more than bufferSize still works.
    data_.reserve(static_cast<size_t>(bufferSize));
}

void ByteArrayOutputStream::Write(std::span<const uint8_t> bytes) {
    data_.insert(data_.end(), bytes.begin(), bytes.end());
}

std::string ByteArrayOutputStream::ToString() const {
    return text::MakeValid({reinterpret_cast<const char*>(data_.data()), data_.size()});
}

}  // namespace sorel::java::io
