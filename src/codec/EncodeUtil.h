#pragma once

#include <cstdint>
#include <span>

#include "core/Array.h"

namespace sorel::varnu::util {

// Numbers as bytes and back: with endian the most significant byte first, the form of everything stored and sent. The
// signed and the unsigned reader of a width share one writer. A reader takes the first bytes and leaves them as they
// are; too few are an ArgumentException.
class EncodeUtil {
public:
    static Bytes ShortToByteAry(int value, bool endian);
    static Bytes IntToByteAry(int value, bool endian);
    static Bytes LongToByteAry(int64_t value, bool endian);
    static Bytes FloatToByteAry(float value, bool endian);
    static Bytes DoubleToByteAry(double value, bool endian);

    // Into the first bytes of a buffer that is long enough.
    static Bytes& ShortToByteAry(int value, Bytes& buffer, bool endian);
    static Bytes& IntToByteAry(int value, Bytes& buffer, bool endian);
    static Bytes& LongToByteAry(int64_t value, Bytes& buffer, bool endian);
    static Bytes& FloatToByteAry(float value, Bytes& buffer, bool endian);
    static Bytes& DoubleToByteAry(double value, Bytes& buffer, bool endian);

    static int16_t ByteAryToShort(std::span<const uint8_t> data, bool endian);
    static uint16_t ByteAryToUShort(std::span<const uint8_t> data, bool endian);
    static int32_t ByteAryToInt(std::span<const uint8_t> data, bool endian);
    static uint32_t ByteAryToUInt(std::span<const uint8_t> data, bool endian);
    static int64_t ByteAryToLong(std::span<const uint8_t> data, bool endian);
    static uint64_t ByteAryToULong(std::span<const uint8_t> data, bool endian);
    static float ByteAryToFloat(std::span<const uint8_t> data, bool endian);
    static double ByteAryToDouble(std::span<const uint8_t> data, bool endian);

    static Bytes ConvertEndian(std::span<const uint8_t> data, int length);  // the first bytes in reverse order
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::EncodeUtil;
}
