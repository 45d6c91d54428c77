#include "codec/OutputStream.h"

namespace sorel::java::io {

void OutputStream::Write(const Bytes& bytes, int offset, int length) {
    if (offset < 0 || length < 0 || offset > bytes.Length() - length) ThrowArgumentOutOfRange(offset, bytes.Length());
    Write(std::span<const uint8_t>(bytes.data() + offset, static_cast<size_t>(length)));
}

void OutputStream::Write(int byte) {
    const auto low = static_cast<uint8_t>(byte);
    Write(std::span(&low, 1));
}

}  // namespace sorel::java::io
