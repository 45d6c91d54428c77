#pragma once

#include <cstdint>
#include <iosfwd>
#include <span>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::java::io {

class WrappedSystemStream;

// Where every record is written to. A kind of stream gives the block write. A stream that writes into another one
// doesn't own it.
class OutputStream {
public:
    OutputStream() = default;
    OutputStream(const OutputStream&) = delete;
    OutputStream& operator=(const OutputStream&) = delete;
    virtual ~OutputStream() = default;

    // From one of the standard library's, which must outlive it, and back.
    static Own<OutputStream> Wrap(std::ostream& target);
    Own<WrappedSystemStream> GetWrappedStream();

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
