#pragma once

#include <cstdint>
#include <span>

#include "core/Array.h"

namespace sorel::java::io {

// Where every record is written to. A kind of stream gives the block write. A stream that writes into another one
// doesn't own it.
class OutputStream {
public:
    OutputStream() = default;
    OutputStream(const OutputStream&) = delete;
    OutputStream& operator=(const OutputStream&) = delete;
    virtual ~OutputStream() = default;

    virtual void Write(std::span<const uint8_t> bytes) = 0;
    void Write(const Bytes& bytes, int offset, int length);
    void Write(int byte);  // its low 8 bits

    virtual void Flush() {}
    virtual void Close() {}
    void Dispose() { Close(); }
};

}  // namespace sorel::java::io

namespace sorel {
using java::io::OutputStream;
}
