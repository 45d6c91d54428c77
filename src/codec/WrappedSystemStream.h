#pragma once

#include <cstdint>
#include <iostream>

#include "core/Ref.h"

namespace sorel::java::io {

class InputStream;
class OutputStream;

// One of our streams as one of the standard library's, for code that takes those. It doesn't own our stream, whose
// failures reach the caller.
class WrappedSystemStream : private std::streambuf, public std::iostream {
public:
    explicit WrappedSystemStream(InputStream& source);
    explicit WrappedSystemStream(OutputStream& target);

    bool CanRead() const { return ist_ != nullptr; }
    bool CanWrite() const { return ost_ != nullptr; }
    int64_t Position() const;  // of a seekable source, else the bytes that passed through
    void Close();              // the wrapped stream

private:
    using Buffer = std::streambuf;  // both bases have these names
    using int_type = Buffer::int_type;
    using pos_type = Buffer::pos_type;
    using off_type = Buffer::off_type;
    using traits_type = Buffer::traits_type;

    int_type underflow() override;
    std::streamsize xsgetn(char* buffer, std::streamsize count) override;
    int_type overflow(int_type byte) override;
    std::streamsize xsputn(const char* bytes, std::streamsize count) override;
    int sync() override;
    pos_type seekoff(off_type offset, std::ios::seekdir from, std::ios::openmode which) override;
    pos_type seekpos(pos_type position, std::ios::openmode which) override;

    Ptr<InputStream> ist_;
    Ptr<OutputStream> ost_;
    int64_t position_ = 0;
    char peeked_ = 0;  // the byte that was looked at, but not taken yet
};

}  // namespace sorel::java::io

namespace sorel {
using java::io::WrappedSystemStream;
}
