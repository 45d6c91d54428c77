#pragma once

#include <string>
#include <vector>

#include "codec/OutputStream.h"

namespace sorel::java::io {

// Collects what is written in memory. Every record is saved through it. Closing it changes nothing.
class ByteArrayOutputStream : public OutputStream {
public:
    ByteArrayOutputStream() = default;
    explicit ByteArrayOutputStream(int bufferSize);

    using OutputStream::Write;
    void Write(std::span<const uint8_t> bytes) override;

    int64_t Size() const { return static_cast<int64_t>(data_.size()); }
    Bytes ToByteArray() const { return Bytes(std::span<const uint8_t>(data_)); }
    std::span<const uint8_t> View() const { return data_; }  // until the next write
    std::string ToString() const;                            // decoded as UTF-8
    void Reset() { data_.clear(); }

private:
    std::vector<uint8_t> data_;
};

}  // namespace sorel::java::io

namespace sorel {
using java::io::ByteArrayOutputStream;
}
