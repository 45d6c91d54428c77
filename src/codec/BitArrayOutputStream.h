#pragma once

#include "codec/ByteListOutputStream.h"

namespace sorel::varnu::io {

// Single bits, which fill each byte from its lowest bit.
class BitArrayOutputStream {
public:
    void Write(int bit) {
        buf_ |= (bit & 1) << len_;
        count_++;
        if (++len_ == 8) EndByte();
    }
    void Flush() {}
    void Reset() {  // the bits of the byte being filled stay
        blos_.Reset();
        count_ = len_;
    }
    void Close() { blos_.Close(); }

    int Size() const { return blos_.Size(); }  // of the complete bytes
    int BitCount() const { return count_; }

    // They fill the last byte with zeros first.
    Bytes ToByteArray() { return EndByte().ToByteArray(); }
    Bytes ToByteArray(int index, int length) { return EndByte().ToByteArray(index, length); }
    Bytes& ToByteArray(int index, int length, Bytes& dst) { return EndByte().ToByteArray(index, length, dst); }

private:
    const ByteListOutputStream& EndByte() {
        if (len_ > 0) blos_.Write(buf_);
        buf_ = len_ = 0;
        return blos_;
    }

    ByteListOutputStream blos_;
    int buf_ = 0;
    int len_ = 0;
    int count_ = 0;
};

}  // namespace sorel::varnu::io

namespace sorel {
using varnu::io::BitArrayOutputStream;
}
