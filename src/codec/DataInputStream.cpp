/*
 * Offers typed reads on a stream by passing itself to StreamUtil, which does the decoding. Strings
 * are put together here from a length and that many bytes, and each read moves the same underlying
 * stream, so values must be read in the order in which they were written.
 */
#include "codec/DataInputStream.h"

#include "base/runtime/Config.h"
#include "codec/StreamUtil.h"
#include "core/Text.h"

namespace sorel::java::io {

// Any byte other than 0 counts as true.
bool DataInputStream::ReadBoolean() { return StreamUtil::ReadByte(*this) != 0; }
int8_t DataInputStream::ReadByte() { return StreamUtil::ReadByte(*this); }
int DataInputStream::ReadUnsignedByte() { return StreamUtil::ReadUnsignedByte(*this); }
// Takes a single 16-bit unit, so the result is at most 0xFFFF although the type could hold more.
char32_t DataInputStream::ReadChar() { return StreamUtil::ReadUnsignedShort(*this); }
int16_t DataInputStream::ReadShort() { return StreamUtil::ReadShort(*this); }
int DataInputStream::ReadUnsignedShort() { return StreamUtil::ReadUnsignedShort(*this); }
int DataInputStream::ReadInt() { return StreamUtil::ReadInt(*this); }
int DataInputStream::ReadIntLE() { return StreamUtil::ReadIntLE(*this); }
int64_t DataInputStream::ReadLong() { return StreamUtil::ReadLong(*this); }
float DataInputStream::ReadFloat() { return StreamUtil::ReadFloat(*this); }
double DataInputStream::ReadDouble() { return StreamUtil::ReadDouble(*this); }

std::string DataInputStream::ReadUTF() {
    // The length in front counts bytes, not characters, and can be 65535 at most.
    std::string bytes(static_cast<size_t>(ReadUnsignedShort()), '\0');
    ReadFully(std::span(reinterpret_cast<uint8_t*>(bytes.data()), bytes.size()));
    // The bytes are made valid text before the translation sees them; with SAVEDATA_LOCALIZE off
    // that text is returned directly.
    const std::string text = text::MakeValid(bytes);
    return Config::SAVEDATA_LOCALIZE ? StreamUtil::ReadTranslate(text) : text;
}

void DataInputStream::ReadFully(std::span<uint8_t> buffer) { StreamUtil::ReadFully(*this, buffer); }

void DataInputStream::ReadFully(Bytes& buffer, int offset, int length) {
    // Written with a subtraction because offset + length could overflow; an empty range at the
    // very end is allowed.
    if (offset < 0 || length < 0 || offset > buffer.Length() - length) ThrowArgumentOutOfRange(offset, buffer.Length());
    ReadFully(std::span(buffer.data() + offset, static_cast<size_t>(length)));
}

}  // namespace sorel::java::io
