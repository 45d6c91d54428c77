/*
 * Checks how values, arrays and whole structures are laid out in a stream. Hex runs a writer on a
 * fresh stream and shows its bytes, and FromHex turns such text back into input, so layouts can be
 * compared as text. Other cases cover null values, limits on lengths, damaged input, and actions
 * that wait until a structure has been read completely.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "base/value/Color.h"
#include "base/value/Cylinder.h"
#include "base/value/Location.h"
#include "base/value/Rect.h"
#include "base/value/Size.h"
#include "base/value/Vector3D.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/EOFException.h"
#include "codec/ISerializable.h"
#include "codec/SecureNumber.h"
#include "codec/SecureString.h"
#include "codec/StreamUtil.h"

namespace sorel {
namespace {

// Takes any callable that accepts the stream, and gives two upper-case digits for each byte.
template <class Write>
std::string Hex(Write write) {
    ByteArrayOutputStream stream;
    write(stream);
    std::string hex;
    for (const uint8_t byte : stream.View()) hex += fmt::format("{:02X}", byte);
    return hex;
}

// Expects an even number of digits; an odd last one would be ignored.
Bytes FromHex(const std::string& hex) {
    Bytes bytes(static_cast<int>(hex.size()) / 2);
    for (size_t i = 0; i < bytes.size(); i++) {
        bytes[static_cast<long long>(i)] = static_cast<uint8_t>(std::stoi(hex.substr(2 * i, 2), nullptr, 16));
    }
    return bytes;
}

TEST(StreamUtilRecords, ValuesAndTheirSentinels) {
    // An empty value is stored as 123456789, which is 0x075BCD15, in each coordinate. As a float
    // this rounds to 123456792, hence 0x4CEB79A3.
    EXPECT_EQ(Hex([](auto& os) { StreamUtil::WritePoint(os, Point::Null); }), "075BCD15075BCD15075BCD15");
    EXPECT_EQ(Hex([](auto& os) { StreamUtil::WriteSizeF(os, SizeF::Null); }), "4CEB79A34CEB79A3");
    EXPECT_EQ(Hex([](auto& os) { StreamUtil::WriteCylinder(os, Cylinder(1, 2, 3, 4, 5)); }),
              "0000000100000002000000030000000400000005");

    ByteArrayOutputStream os;
    StreamUtil::WriteRectF(os, RectF::Null);
    // Two of the three coordinates equal the sentinel, but only all of them together mean an empty
    // value, so this one comes back as it was.
    StreamUtil::WriteLocation(os, Location(123456789, 5, 123456789));
    StreamUtil::WriteCircleF(os, CircleF(1, 2, 3, 0.5f));
    StreamUtil::WriteVector3D(os, Vector3D(1, -2, 0.5f));
    ByteArrayInputStream stream(os.ToByteArray());
    EXPECT_EQ(StreamUtil::ReadRectF(stream), nullptr);
    EXPECT_EQ(StreamUtil::ReadLocation(stream), Location(123456789, 5, 123456789));
    EXPECT_EQ(StreamUtil::ReadCircleF(stream), CircleF(1, 2, 3, 0.5f));
    EXPECT_EQ(StreamUtil::ReadVector3D(stream), Vector3D(1, -2, 0.5f));
}

TEST(StreamUtilRecords, ValuesWriteThemselvesUnlessEmpty) {
    EXPECT_EQ(Hex([](auto& os) { Point(1, 2, 3).Serialize(os); }), "000000010000000200000003");
    EXPECT_EQ(Hex([](auto& os) { Color(0x80FF0001).Serialize(os); }), "80FF0001");
    // Serialize has no form for an empty value and throws before it writes, unlike WritePoint
    // above, which stores the sentinel.
    EXPECT_EQ(Hex([](auto& os) { EXPECT_THROW(Point::Null.Serialize(os), NullReferenceException); }), "");

    ByteArrayInputStream stream(FromHex("000000010000000200000003"));
    Point point = Point::Null;
    point.Deserialize(stream);
    EXPECT_EQ(point.Y, 2);
    // Deserialize fills in the coordinates but leaves the flag, so a target that was empty still
    // counts as empty.
    EXPECT_TRUE(point.IsEmpty());
}

// A minimal object that stores itself, used to see what an array of references adds around it.
struct Note : ISerializable {
    int number = 0;
    void Serialize(OutputStream& stream) const override { StreamUtil::WriteInt(stream, number); }
    void Deserialize(InputStream& stream) override { number = StreamUtil::ReadInt(stream); }
};

// What an array writes, after reading it back and writing it again.
template <class T>
std::string Array4(const Array<T>& array) {
    const std::string hex = Hex([&](auto& os) { StreamUtil::WriteArray(os, array, 4); });
    ByteArrayInputStream stream(FromHex(hex));
    // The result is optional because a stored length of -1 stands for no array at all.
    const std::optional<Array<T>> copy = StreamUtil::ReadArray<T>(stream, 4);
    // Comparing the bytes written again also works for elements that have no equality of their
    // own, such as the references to Note.
    EXPECT_EQ(Hex([&](auto& os) { StreamUtil::WriteArray(os, copy, 4); }), hex);
    return hex;
}

TEST(StreamUtilRecords, ArraysOfEveryElement) {
    enum class Kind { A, B = 258 };
    EXPECT_EQ(Array4(Array<int>{1, 2}), "000000020000000100000002");
    EXPECT_EQ(Array4(Array<uint8_t>{200}), "00000001C8");
    EXPECT_EQ(Array4(Array<bool>{true, false}), "000000020100");
    EXPECT_EQ(Array4(Array<float>{1}), "000000013F800000");
    EXPECT_EQ(Array4(Array<Kind>{Kind::B}), "0000000100000102");
    // A null string has the length -1 and no bytes, which keeps it apart from an empty one with
    // length 0.
    EXPECT_EQ(Array4(Array<std::optional<std::string>>{"a", std::nullopt, ""}), "000000030000000161FFFFFFFF00000000");
    EXPECT_EQ(Array4(Array<SecureInt>{7, -1}), "0000000200000007FFFFFFFF");
    EXPECT_EQ(Array4(Array<SecureString>{"a"}), "000000010000000161");
    // Each reference begins with a byte that says whether an object follows: 01 and the number 0
    // for the first, a lone 00 for the null one.
    EXPECT_EQ(Array4(Array<Ref<Note>>{MakeRef<Note>(), nullptr}), "00000002010000000000");
    EXPECT_EQ(Array4(Array<std::optional<Array<int>>>{Array<int>{1}, std::nullopt}),
              "000000020000000100000001FFFFFFFF");
    EXPECT_EQ(Hex([](auto& os) {
                  StreamUtil::WriteDoubleIntArray(os, {{{7}, {}}});
              }),
              "0000000002000000010000000700000000");
}

TEST(StreamUtilRecords, LengthsOfArrays) {
    // Returns the number of bytes written, two hex digits each, with the length field included.
    const auto write = [](int length, int width) {
        return Hex([=](auto& os) { StreamUtil::WriteArray(os, Array<uint8_t>(length), width); }).size() / 2;
    };
    // The length field takes as many bytes as the width says: 1 + 126 here and 2 + 32766 below.
    EXPECT_EQ(write(126, 1), 127);
    EXPECT_EQ(write(32766, 2), 32768);
    try {
        // The largest signed number of a width is refused as a length, so one byte reaches only to
        // 126.
        write(127, 1);
        FAIL();
    } catch (const ArgumentException& e) {
        EXPECT_EQ(e.Message(), "StreamUtil.WriteArray : out of range 127 >= 127");
    }
    // A null array is the length -1 in the width asked for, here a single byte.
    EXPECT_EQ(Hex([](auto& os) { StreamUtil::WriteArray(os, std::optional<Array<int>>(), 1); }), "FF");

    // Reading into an existing array never changes its length. Three elements are stored: an array
    // of two drops the last, and an array of four keeps its own last.
    const auto fill = [](Array<int> array) {
        ByteArrayInputStream stream(FromHex("00000003000000050000000600000007"));
        EXPECT_TRUE(StreamUtil::ReadArray(stream, array, 4));
        // This call also shows that the dropped element was consumed. If the 7 were still in the
        // stream, it would be taken for a length.
        EXPECT_TRUE(StreamUtil::ReadArray(stream, array, 4)) << "nothing is left, nothing is changed";
        return array;
    };
    EXPECT_EQ(fill({0, 0}), (Array<int>{5, 6}));
    EXPECT_EQ(fill({9, 9, 9, 9}), (Array<int>{5, 6, 7, 9}));
}

TEST(StreamUtilRecords, DamagedLengthsEndAtOnce) {
    // The second argument only supplies the element type; its value is not used.
    const auto read = [](const char* hex, auto element) {
        ByteArrayInputStream stream(FromHex(hex));
        StreamUtil::ReadArray<decltype(element)>(stream, 4);
    };
    // The length claims over two billion elements while four bytes are left. It must fail on the
    // missing data, not try to allocate room for all of them first.
    EXPECT_THROW(read("7FFFFFFF00000001", 0), EOFException);
    EXPECT_THROW(read("7FFFFFFFFFFFFFFF", std::optional<Array<int>>()), EOFException);
    EXPECT_THROW(read("7FFFFFFF00", std::string()), EOFException);
    // A negative length other than -1 is no valid length and is reported as an overflow.
    EXPECT_THROW(read("80000000", 0), OverflowException);
}

TEST(StreamUtilRecords, WhatWaitsForTheEndOfAStructure) {
    std::string order;
    // The name is captured by value because the action runs after this call has returned.
    const auto add = [&](const char* name) { StreamUtil::AddFinalDeserialize([&order, name] { order += name; }); };
    StreamUtil::AddFinalDeserialize([&] {
        order += "A";
        add("B");
    });
    // Opens an inner scope. The pop runs what was added inside it, here C, and leaves A waiting
    // for the outer one.
    StreamUtil::PushFinalDeserialize();
    add("C");
    StreamUtil::PopFinalDeserialize();
    EXPECT_EQ(order, "C");
    StreamUtil::ExecuteFinalDeserialize();
    // B is added while A is running and must still get its turn, and a second call must not run
    // either of them again.
    StreamUtil::ExecuteFinalDeserialize();
    EXPECT_EQ(order, "CAB");
}

}  // namespace
}  // namespace sorel
