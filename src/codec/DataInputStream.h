#pragma once

#include <string>

#include "codec/InputStream.h"

namespace sorel::java::io {

// Reads big-endian values from another stream, which must outlive it; closing it closes that one. A value that the
// data no longer holds is an EOFException.
class DataInputStream : public InputStream {
public:
    explicit DataInputStream(InputStream& source) : source_(source) {}

    using InputStream::Read;
    int Read(std::span<uint8_t> buffer) override { return source_.Read(buffer); }
    int64_t Skip(int64_t count) override { return source_.Skip(count); }
    int SkipBytes(int count) { return static_cast<int>(Skip(count)); }
    int Available() override { return source_.Available(); }
    void Close() override { source_.Close(); }
    bool CanSeek() override { return source_.CanSeek(); }
    int64_t Position() override { return source_.Position(); }
    void SetPosition(int64_t position) override { source_.SetPosition(position); }

    bool ReadBoolean();  // true for every byte but 0
    int8_t ReadByte();
    int ReadUnsignedByte();
    char32_t ReadChar();
    int16_t ReadShort();
    int ReadUnsignedShort();
    int ReadInt();
    int ReadIntLE();
    int64_t ReadLong();
    float ReadFloat();
    double ReadDouble();
    std::string ReadUTF();  // a 16-bit count of bytes, then UTF-8

    void ReadFully(std::span<uint8_t> buffer);
    void ReadFully(Bytes& buffer, int offset, int length);

private:
    InputStream& source_;
};

}  // namespace sorel::java::io

namespace sorel {
using java::io::DataInputStream;
}
