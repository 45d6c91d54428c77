#pragma once

#include <array>
#include <deque>

#include "codec/OutputStream.h"

namespace sorel::varnu::io {

// Collects what is written in small blocks, so that growing never copies, and hands out any range of it.
class ByteListOutputStream : public OutputStream {
public:
    static constexpr int BUFFER_SIZE = 256;

    explicit ByteListOutputStream(int size = BUFFER_SIZE);

    using OutputStream::Write;
    void Write(std::span<const uint8_t> bytes) override;
    void Close() override;
    void Reset();

    int Size() const { return count_; }
    Bytes ToByteArray() const { return ToByteArray(0, count_); }
    Bytes ToByteArray(int index, int length) const;
    Bytes& ToByteArray(int index, int length, Bytes& dst) const;  // ArgumentOutOfRangeException beyond what was written

private:
    std::deque<std::array<uint8_t, BUFFER_SIZE>> list_;
    int count_ = 0;
};

}  // namespace sorel::varnu::io

namespace sorel {
using varnu::io::ByteListOutputStream;
}
