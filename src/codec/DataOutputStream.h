#pragma once

#include <string>

#include "codec/OutputStream.h"

namespace sorel::java::io {

// Writes big-endian values into another stream, which must outlive it; closing it closes that one.
class DataOutputStream : public OutputStream {
public:
    explicit DataOutputStream(OutputStream& target) : target_(target) {}

    using OutputStream::Write;
    void Write(std::span<const uint8_t> bytes) override { target_.Write(bytes); }
    void Flush() override { target_.Flush(); }
    void Close() override { target_.Close(); }

    void WriteBoolean(bool value);
    void WriteByte(int value);
    void WriteChar(int value) { WriteShort(value); }
    void WriteShort(int value);
    void WriteUnsignedShort(int value) { WriteShort(value); }
    void WriteInt(int value);
    void WriteLong(int64_t value);
    void WriteFloat(float value);
    void WriteDouble(double value);
    // A 16-bit count of bytes, then UTF-8. A text above 65,535 bytes is an ArgumentException; nothing is written.
    void WriteUTF(const std::string& text);

private:
    OutputStream& target_;
};

}  // namespace sorel::java::io

namespace sorel {
using java::io::DataOutputStream;
}
