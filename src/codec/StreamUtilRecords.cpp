// Value types, the lengths of arrays, and what waits for the end of a structure.

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <tuple>

#include "base/value/Cylinder.h"
#include "base/value/Location.h"
#include "base/value/Rect.h"
#include "base/value/Size.h"
#include "base/value/Vector3D.h"
#include "codec/SecureString.h"
#include "codec/StreamUtil.h"

namespace sorel::varnu::util {
namespace {

using namespace type;
using Callbacks = std::vector<StreamUtil::FinalDeserialize>;

// What waits for the structure now being read, in the order it was added. It belongs to the whole
// program and not to one stream, so whoever starts a structure inside another must call
// PushFinalDeserialize first and PopFinalDeserialize after it.
Callbacks finalDeserializer_;
// The lists of the outer structures, the innermost last.
std::vector<Callbacks> finalDeserializeStack_;

// The order and the types of Numbers() are the stored layout, so a change there makes older data
// unreadable. An empty value puts the null number in each place instead of a flag, so a value
// takes the same room whether it is empty or not.
template <class T>
void WriteValue(OutputStream& os, const T& value) {
    for (const auto number : value.Numbers()) {
        if constexpr (std::integral<decltype(number)>) {
            StreamUtil::WriteInt(os, value.IsEmpty() ? StreamUtil::INT_NULL : number);
        } else {
            StreamUtil::WriteFloat(os, value.IsEmpty() ? StreamUtil::FLOAT_NULL : number);
        }
    }
}

// The counterpart of WriteValue. Numbers() of a default value serves only for the count and the
// type of the numbers, each of which is then overwritten from the stream.
template <class T>
T ReadValue(InputStream& stream) {
    auto numbers = T().Numbers();
    bool empty = true;
    for (auto& number : numbers) {
        if constexpr (std::same_as<decltype(number), int&>) {
            number = StreamUtil::ReadInt(stream);
            empty = empty && number == StreamUtil::INT_NULL;
        } else {
            number = StreamUtil::ReadFloat(stream);
            empty = empty && number == StreamUtil::FLOAT_NULL;
        }
    }
    // Only a value whose numbers are all null is empty. If just one of two is null, both are kept
    // as they were read.
    if (empty) return T::Null;
    // The array is filled before this call, since the order in which arguments are evaluated is
    // not fixed. The constructor must take the numbers in the order of Numbers().
    return std::apply([](auto... each) { return T(each...); }, numbers);
}

}  // namespace

void StreamUtil::WriteString(OutputStream& os, const SecureString& text) { WriteString(os, text.Get()); }

// Each of these must be read by the method of the same type: nothing in the stream tells which
// type was written.
void StreamUtil::WritePoint(OutputStream& os, const Point& value) { WriteValue(os, value); }
void StreamUtil::WritePointF(OutputStream& os, const PointF& value) { WriteValue(os, value); }
void StreamUtil::WriteLocation(OutputStream& os, const Location& value) { WriteValue(os, value); }
void StreamUtil::WriteCircle(OutputStream& os, const Circle& value) { WriteValue(os, value); }
void StreamUtil::WriteCircleF(OutputStream& os, const CircleF& value) { WriteValue(os, value); }
void StreamUtil::WriteCylinder(OutputStream& os, const Cylinder& value) { WriteValue(os, value); }
void StreamUtil::WriteCylinderF(OutputStream& os, const CylinderF& value) { WriteValue(os, value); }
void StreamUtil::WriteRect(OutputStream& os, const Rect& value) { WriteValue(os, value); }
void StreamUtil::WriteRectF(OutputStream& os, const RectF& value) { WriteValue(os, value); }
void StreamUtil::WriteSize(OutputStream& os, const Size& value) { WriteValue(os, value); }
void StreamUtil::WriteSizeF(OutputStream& os, const SizeF& value) { WriteValue(os, value); }

Point StreamUtil::ReadPoint(InputStream& stream) { return ReadValue<Point>(stream); }
PointF StreamUtil::ReadPointF(InputStream& stream) { return ReadValue<PointF>(stream); }
Location StreamUtil::ReadLocation(InputStream& stream) { return ReadValue<Location>(stream); }
Circle StreamUtil::ReadCircle(InputStream& stream) { return ReadValue<Circle>(stream); }
CircleF StreamUtil::ReadCircleF(InputStream& stream) { return ReadValue<CircleF>(stream); }
Cylinder StreamUtil::ReadCylinder(InputStream& stream) { return ReadValue<Cylinder>(stream); }
CylinderF StreamUtil::ReadCylinderF(InputStream& stream) { return ReadValue<CylinderF>(stream); }
Rect StreamUtil::ReadRect(InputStream& stream) { return ReadValue<Rect>(stream); }
RectF StreamUtil::ReadRectF(InputStream& stream) { return ReadValue<RectF>(stream); }
Size StreamUtil::ReadSize(InputStream& stream) { return ReadValue<Size>(stream); }
SizeF StreamUtil::ReadSizeF(InputStream& stream) { return ReadValue<SizeF>(stream); }

// Has no null form, unlike the values above: the three numbers are stored as they are.
void StreamUtil::WriteVector3D(OutputStream& os, const Vector3D& value) {
    WriteFloat(os, value.x_);
    WriteFloat(os, value.y_);
    WriteFloat(os, value.z_);
}
Vector3D StreamUtil::ReadVector3D(InputStream& stream) {
    // Each declarator is finished before the next begins, so the reads follow the order of
    // writing.
    const float x = ReadFloat(stream), y = ReadFloat(stream), z = ReadFloat(stream);
    return {x, y, z};
}
Vector3D StreamUtil::ReadVector3D_iOS_OLD(InputStream& stream) {
    const float x = ReadFloat_iOS_OLD(stream), y = ReadFloat_iOS_OLD(stream), z = ReadFloat_iOS_OLD(stream);
    return {x, y, z};
}

// The width is 1, 2 or 8 bytes, and anything else counts as 4. ReadArrayLength chooses in the same
// way, so both sides must be given the same width.
void StreamUtil::WriteArrayLength(OutputStream& os, int length, int arrayLengthBytes) {
    const int limit = arrayLengthBytes == 1   ? std::numeric_limits<int8_t>::max()
                      : arrayLengthBytes == 2 ? std::numeric_limits<int16_t>::max()
                                              : std::numeric_limits<int>::max();
    // The limit itself is refused too: in one byte 126 passes and 127 throws. With 8 bytes an int
    // always fits, so the limit doesn't apply.
    if (length >= limit && arrayLengthBytes != 8) {
        throw ArgumentException(fmt::format("StreamUtil.WriteArray : out of range {} >= {}", length, limit));
    }
    switch (arrayLengthBytes) {
        case 1:
            return WriteByte(os, length);
        case 2:
            return WriteShort(os, length);
        case 8:
            return WriteLong(os, length);
        default:
            return WriteInt(os, length);
    }
}

// The result has 64 bits so that a length of 8 bytes isn't cut.
int64_t StreamUtil::ReadArrayLength(InputStream& stream, int arrayLengthBytes) {
    const int64_t length = arrayLengthBytes == 1   ? ReadByte(stream)
                           : arrayLengthBytes == 2 ? ReadShort(stream)
                           : arrayLengthBytes == 8 ? ReadLong(stream)
                                                   : ReadInt(stream);
    // -1 gets through, so a caller must deal with it before it makes room for elements.
    if (length < -1) throw OverflowException(fmt::format("An array can't have {} elements.", length));
    return length;
}

void StreamUtil::WriteDoubleIntArray(OutputStream& os, const std::optional<Array<Array<int>>>& data) {
    // True stands for null here, the reverse of the byte that WriteObject puts before an array.
    WriteBoolean(os, !data);
    if (data) WriteArray(os, *data, 4);
}

void StreamUtil::AddFinalDeserialize(FinalDeserialize method) { finalDeserializer_.push_back(std::move(method)); }
// Runs the methods in the order they were added. One that is added meanwhile runs in the same
// pass, as the size is asked anew each time; an iterator would not survive the growth of the list.
void StreamUtil::ExecuteFinalDeserialize() {
    for (size_t i = 0; i < finalDeserializer_.size(); i++) {
        const FinalDeserialize method = finalDeserializer_[i];  // a copy: it may add others
        method();
    }
    finalDeserializer_.clear();
}
// Drops what waits without running it. The lists on the stack stay.
void StreamUtil::ClearFinalDeserialize() { finalDeserializer_.clear(); }
// Puts the outer list aside, so that the end of an inner structure doesn't run it too early. With
// A waiting, a push, an added B and a pop run B alone, and A waits again.
void StreamUtil::PushFinalDeserialize() {
    finalDeserializeStack_.push_back(std::move(finalDeserializer_));
    finalDeserializer_.clear();
}
// Without a matching push it does nothing, and what waits is not run either.
void StreamUtil::PopFinalDeserialize() {
    if (finalDeserializeStack_.empty()) return;
    // Must come before the outer list returns, or the inner methods would be lost and never run.
    ExecuteFinalDeserialize();
    finalDeserializer_ = std::move(finalDeserializeStack_.back());
    finalDeserializeStack_.pop_back();
}

}  // namespace sorel::varnu::util
