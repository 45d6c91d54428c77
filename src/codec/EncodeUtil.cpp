#include "codec/EncodeUtil.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>
#include <cstring>

namespace sorel::varnu::util {
namespace {

static_assert(std::endian::native == std::endian::little);

template <class T>
Bytes& ToBytes(T value, Bytes& buffer, bool endian) {
    uint8_t bytes[sizeof value];
    std::memcpy(bytes, &value, sizeof value);
    if (endian) std::reverse(std::begin(bytes), std::end(bytes));
    for (int i = 0; i < static_cast<int>(sizeof value); i++) buffer[i] = bytes[i];
    return buffer;
}

template <class T>
Bytes ToBytes(T value, bool endian) {
    Bytes bytes(sizeof value);
    return ToBytes(value, bytes, endian);
}

void CheckLength(std::span<const uint8_t> data, size_t length) {
    if (data.size() < length)
        throw ArgumentException(fmt::format("{} bytes are too few where {} are needed.", data.size(), length));
}

template <class T>
T FromBytes(std::span<const uint8_t> data, bool endian) {
    CheckLength(data, sizeof(T));
    uint8_t bytes[sizeof(T)];
    std::copy_n(data.begin(), sizeof(T), bytes);
    if (endian) std::reverse(std::begin(bytes), std::end(bytes));
    T value;
    std::memcpy(&value, bytes, sizeof(T));
    return value;
}

}  // namespace

Bytes EncodeUtil::ShortToByteAry(int value, bool endian) { return ToBytes(static_cast<int16_t>(value), endian); }
Bytes EncodeUtil::IntToByteAry(int value, bool endian) { return ToBytes(value, endian); }
Bytes EncodeUtil::LongToByteAry(int64_t value, bool endian) { return ToBytes(value, endian); }
Bytes EncodeUtil::FloatToByteAry(float value, bool endian) { return ToBytes(value, endian); }
Bytes EncodeUtil::DoubleToByteAry(double value, bool endian) { return ToBytes(value, endian); }

Bytes& EncodeUtil::ShortToByteAry(int value, Bytes& buffer, bool endian) {
    return ToBytes(static_cast<int16_t>(value), buffer, endian);
}
Bytes& EncodeUtil::IntToByteAry(int value, Bytes& buffer, bool endian) { return ToBytes(value, buffer, endian); }
Bytes& EncodeUtil::LongToByteAry(int64_t value, Bytes& buffer, bool endian) { return ToBytes(value, buffer, endian); }
Bytes& EncodeUtil::FloatToByteAry(float value, Bytes& buffer, bool endian) { return ToBytes(value, buffer, endian); }
Bytes& EncodeUtil::DoubleToByteAry(double value, Bytes& buffer, bool endian) { return ToBytes(value, buffer, endian); }

int16_t EncodeUtil::ByteAryToShort(std::span<const uint8_t> data, bool endian) {
    return FromBytes<int16_t>(data, endian);
}
uint16_t EncodeUtil::ByteAryToUShort(std::span<const uint8_t> data, bool endian) {
    return FromBytes<uint16_t>(data, endian);
}
int32_t EncodeUtil::ByteAryToInt(std::span<const uint8_t> data, bool endian) {
    return FromBytes<int32_t>(data, endian);
}
uint32_t EncodeUtil::ByteAryToUInt(std::span<const uint8_t> data, bool endian) {
    return FromBytes<uint32_t>(data, endian);
}
int64_t EncodeUtil::ByteAryToLong(std::span<const uint8_t> data, bool endian) {
    return FromBytes<int64_t>(data, endian);
}
uint64_t EncodeUtil::ByteAryToULong(std::span<const uint8_t> data, bool endian) {
    return FromBytes<uint64_t>(data, endian);
}
float EncodeUtil::ByteAryToFloat(std::span<const uint8_t> data, bool endian) { return FromBytes<float>(data, endian); }
double EncodeUtil::ByteAryToDouble(std::span<const uint8_t> data, bool endian) {
    return FromBytes<double>(data, endian);
}

Bytes EncodeUtil::ConvertEndian(std::span<const uint8_t> data, int length) {
    Bytes reversed(length);
    CheckLength(data, reversed.size());
    std::reverse_copy(data.begin(), data.begin() + length, reversed.begin());
    return reversed;
}

}  // namespace sorel::varnu::util
