/*
 * Reads and writes the basic fields of the stored form: numbers, byte blocks and texts. Numbers
 * pass through ReadFully, which asks the stream again until all bytes are there or throws at its
 * end; blocks and texts with a stored length pass through ReadBlock, which grows its buffer as
 * data arrives. Nothing stored tells the kind of a field, so reads must follow the order and
 * widths of the writes. With SAVEDATA_LOCALIZE on, texts also pass through the translation hooks.
 */
#include "codec/StreamUtil.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>

#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "codec/EOFException.h"

namespace sorel::varnu::util {
namespace {

// What a read takes at once from a stream that doesn't tell how much it holds.
constexpr int CHUNK = 64 * 1024;

[[noreturn]] void ThrowEnd(size_t wanted, size_t read) {
    throw EOFException(fmt::format("request[{}] read[{}]", wanted, read));
}

// The most significant byte first.
template <class T>
T ReadNumber(InputStream& stream) {
    uint8_t bytes[sizeof(T)];
    StreamUtil::ReadFully(stream, bytes);
    std::make_unsigned_t<T> value = 0;
    // Each byte pushes the earlier ones up by eight bits: 01 02 gives 1, then 1 * 256 + 2 = 258.
    // The work is done unsigned, and the sign appears only in the final cast.
    for (const uint8_t byte : bytes) value = static_cast<std::make_unsigned_t<T>>(value << 8 | byte);
    return static_cast<T>(value);
}

template <class T>
T ReadNumberLE(InputStream& stream) {
    uint8_t bytes[sizeof(T)];
    StreamUtil::ReadFully(stream, bytes);
    std::make_unsigned_t<T> value = 0;
    // The first byte is the lowest: 01 02 gives 1 + 2 * 256 = 513. The cast comes before the shift
    // because a byte is promoted only to int, too narrow for the upper bytes of a 64-bit number.
    for (size_t i = 0; i < sizeof(T); i++) value |= static_cast<std::make_unsigned_t<T>>(bytes[i]) << 8 * i;
    return static_cast<T>(value);
}

// Reads a block of that size into a buffer that Resize makes longer. The size may be damaged, so room is made only for
// what is there.
template <class Resize>
void ReadBlock(InputStream& stream, int size, Resize resize) {
    // Callers take out the -1 for null beforehand, so a negative size here is damage. A size of 0
    // skips the loop and leaves the buffer empty.
    if (size < 0) throw OverflowException(fmt::format("{} can't be the length of a block.", size));
    int read = 0;
    while (read < size) {
        // Takes what the stream reports or one CHUNK, whichever is more, but never past the block.
        // For 100000 bytes and a stream that reports 0, the first room is 65536 and, once that is
        // filled, the next is 34464.
        const int room = std::min(size - read, std::max(stream.Available(), CHUNK));
        // Growing may move the buffer, so its address is taken anew in each round. The loop ends
        // only when the last room is filled, which leaves the buffer exactly size long.
        const int count = stream.Read(std::span(resize(read + room) + read, static_cast<size_t>(room)));
        if (count < 0) ThrowEnd(static_cast<size_t>(size), static_cast<size_t>(read));
        read += count;
    }
}

template <class T>
void WriteNumber(OutputStream& os, T value) {
    uint8_t bytes[sizeof value];
    // Shifts an int by 24, 16, 8 and 0 bits, so 258 is written as 00 00 01 02. Callers pass
    // unsigned types.
    for (size_t i = 0; i < sizeof value; i++) bytes[i] = static_cast<uint8_t>(value >> 8 * (sizeof value - 1 - i));
    os.Write(bytes);
}

}  // namespace

std::optional<Bytes> StreamUtil::Read(InputStream& stream, int size) {
    // Null is only -1; a size of 0 gives a present, empty block.
    if (size == -1) return std::nullopt;
    Bytes data;
    ReadBlock(stream, size, [&](int length) {
        data.Resize(length);
        return data.data();
    });
    return data;
}

Bytes& StreamUtil::Read(InputStream& stream, Bytes& buffer, int size) {
    if (size == -1) return buffer;
    // Checked before anything is read, so a size that doesn't fit leaves stream and buffer
    // untouched. A smaller one fills the front and keeps the rest.
    if (size < 0 || size > buffer.Length()) ThrowArgumentOutOfRange(size, buffer.Length());
    ReadFully(stream, std::span(buffer.data(), static_cast<size_t>(size)));
    return buffer;
}

void StreamUtil::ReadFully(InputStream& stream, std::span<uint8_t> buffer) {
    size_t read = 0;
    while (read < buffer.size()) {
        // A stream may deliver fewer bytes than asked for, so the rest is requested again; only a
        // negative count is the end.
        const int count = stream.Read(buffer.subspan(read));
        if (count < 0) ThrowEnd(buffer.size(), read);
        read += static_cast<size_t>(count);
    }
}

Bytes StreamUtil::Read(InputStream& stream) {
    Bytes data;
    int read = 0;
    // The end is expected here and throws nothing: its negative count adds 0 to read and stops the
    // loop. Every round makes room before it knows what comes, so the buffer ends up too long and
    // is cut to read afterwards.
    for (int count = 0; count >= 0; read += std::max(count, 0)) {
        data.Resize(read + std::max(stream.Available(), CHUNK));
        count = stream.Read(std::span(data.data() + read, data.size() - static_cast<size_t>(read)));
    }
    data.Resize(read);
    return data;
}

std::optional<Bytes> StreamUtil::Read(InputStream& stream, bool withSize) {
    if (!withSize) return Read(stream);
    // The stored length may be -1, which gives null; without a length the result is never null.
    return Read(stream, ReadInt(stream));
}

void StreamUtil::Write(OutputStream& os, const Bytes& data, bool withSize) {
    if (withSize) WriteInt(os, data.Length());
    if (!data.empty()) os.Write(data);
}

void StreamUtil::Write(OutputStream& os, const std::optional<Bytes>& data, bool withSize) {
    if (data) return Write(os, *data, withSize);
    // Without a length in front, null couldn't be told from an empty block.
    if (!withSize) ThrowNullReference();
    WriteInt(os, -1);
}

int8_t StreamUtil::ReadByte(InputStream& stream) { return static_cast<int8_t>(ReadUnsignedByte(stream)); }
uint8_t StreamUtil::ReadUnsignedByte(InputStream& stream) { return ReadNumber<uint8_t>(stream); }
int16_t StreamUtil::ReadShort(InputStream& stream) { return ReadNumber<int16_t>(stream); }
int16_t StreamUtil::ReadShortLE(InputStream& stream) { return ReadNumberLE<int16_t>(stream); }
uint16_t StreamUtil::ReadUnsignedShort(InputStream& stream) { return ReadNumber<uint16_t>(stream); }
int32_t StreamUtil::ReadInt(InputStream& stream) { return ReadNumber<int32_t>(stream); }
int32_t StreamUtil::ReadIntLE(InputStream& stream) { return ReadNumberLE<int32_t>(stream); }
uint32_t StreamUtil::ReadUnsignedInt(InputStream& stream) { return ReadNumber<uint32_t>(stream); }
int64_t StreamUtil::ReadLong(InputStream& stream) { return ReadNumber<int64_t>(stream); }
int64_t StreamUtil::ReadLongLE(InputStream& stream) { return ReadNumberLE<int64_t>(stream); }
uint64_t StreamUtil::ReadUnsignedLong(InputStream& stream) { return ReadNumber<uint64_t>(stream); }
bool StreamUtil::ReadBoolean(InputStream& stream) { return ReadByte(stream) == 1; }
// The stored integer is the bit pattern of the float, not its value: 1.0f is 0x3F800000.
float StreamUtil::ReadFloat(InputStream& stream) { return std::bit_cast<float>(ReadInt(stream)); }
// A stored 15000 gives 1.5.
float StreamUtil::ReadFloat_iOS_OLD(InputStream& stream) { return static_cast<float>(ReadInt(stream)) / 10000.0f; }
double StreamUtil::ReadDouble(InputStream& stream) { return std::bit_cast<double>(ReadLong(stream)); }

void StreamUtil::WriteByte(OutputStream& os, int value) { os.Write(value); }
// -1 and 65535 are both written as FF FF; the reader decides, ReadShort giving -1 and
// ReadUnsignedShort 65535.
void StreamUtil::WriteShort(OutputStream& os, int value) { WriteNumber(os, static_cast<uint16_t>(value)); }
void StreamUtil::WriteInt(OutputStream& os, int32_t value) { WriteNumber(os, static_cast<uint32_t>(value)); }
void StreamUtil::WriteLong(OutputStream& os, int64_t value) { WriteNumber(os, static_cast<uint64_t>(value)); }
void StreamUtil::WriteBoolean(OutputStream& os, bool value) { os.Write(value ? 1 : 0); }
void StreamUtil::WriteFloat(OutputStream& os, float value) { WriteNumber(os, std::bit_cast<uint32_t>(value)); }
void StreamUtil::WriteDouble(OutputStream& os, double value) { WriteNumber(os, std::bit_cast<uint64_t>(value)); }

std::optional<std::string> StreamUtil::ReadString(InputStream& stream) {
    const int size = ReadInt(stream);
    // Null returns before decoding and translation.
    if (size == -1) return std::nullopt;
    std::string bytes;
    ReadBlock(stream, size, [&](int length) {
        bytes.resize(static_cast<size_t>(length));
        return reinterpret_cast<uint8_t*>(bytes.data());
    });
    // The length counts stored bytes, so all of them are read before decoding, and translation
    // then gets the decoded text.
    std::string text = StringUtil::GetString(std::move(bytes));
    if (Config::SAVEDATA_LOCALIZE) text = ReadTranslate(text);
    return text;
}

void StreamUtil::WriteString(OutputStream& os, const std::string& text) {
    // Only shows the text to the translation table; what is stored stays the text as given.
    if (Config::SAVEDATA_LOCALIZE) WriteTranslate(text);
    // Counts bytes, not characters, as ReadString expects. An empty text is a lone 0 and so
    // differs from null.
    WriteInt(os, static_cast<int>(text.size()));
    if (!text.empty()) os.Write(std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
}

void StreamUtil::WriteString(OutputStream& os, const std::optional<std::string>& text) {
    if (text) {
        WriteString(os, *text);
    } else {
        WriteInt(os, -1);
    }
}

}  // namespace sorel::varnu::util
