/*
 * Holds the byte streams to exact stored bytes and to what happens when data runs out. StreamUtil
 * and the data streams work over streams in memory, which for piecemeal reading are hidden behind
 * SlowStream. Several reads share one stream, so they must come in the order of its bytes: a read
 * starts where the last one stopped.
 */
#include <gtest/gtest.h>

#include "base/java/StringEx.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/DataInputStream.h"
#include "codec/DataOutputStream.h"
#include "codec/EOFException.h"
#include "codec/EncodeUtil.h"
#include "codec/StreamUtil.h"
#include "codec/WrappedSystemStream.h"

namespace sorel {
namespace {

// Turns just EOFException into text; another exception passes through and fails the test. The
// closing text can't match a "request[..] read[..]" message, so an action that ends quietly fails
// as well.
std::string MessageOf(const std::function<void()>& action) {
    try {
        action();
    } catch (const EOFException& e) {
        return e.Message();
    }
    return "no end of data";
}

// Gives at most two bytes at once and doesn't tell how many remain.
class SlowStream : public InputStream {
public:
    explicit SlowStream(const Bytes& data) : data_(data) {}
    using InputStream::Read;
    // The span is cut to two, so a caller who wants more must loop. Without the using above, this
    // override would hide the base's other overloads.
    int Read(std::span<uint8_t> buffer) override {
        return data_.Read(buffer.first(std::min<size_t>(buffer.size(), 2)));
    }

private:
    ByteArrayInputStream data_;
};

TEST(Streams, WriteTheStoredForms) {
    ByteArrayOutputStream os;
    StreamUtil::WriteByte(os, -1);
    // 32769 is 0x8001, stored high byte first; read back as a signed short it is 32769 - 65536 =
    // -32767.
    StreamUtil::WriteShort(os, 32769);
    StreamUtil::WriteInt(os, 0x01020304);
    StreamUtil::WriteLong(os, -2);
    StreamUtil::WriteBoolean(os, true);
    StreamUtil::WriteFloat(os, 1.0f);
    StreamUtil::WriteDouble(os, 1.0);
    // A string is a four-byte count of its UTF-8 bytes and then those bytes: "é" gives 0, 0, 0, 2,
    // 0xC3, 0xA9. Null is the count -1 with nothing after it.
    StreamUtil::WriteString(os, "é");
    StreamUtil::WriteString(os, std::nullopt);
    // With true a four-byte count goes first, so even empty bytes leave four zeros.
    StreamUtil::Write(os, Bytes(), true);
    StreamUtil::Write(os, Bytes{7});
    const Bytes expected{0xFF, 0x80, 0x01, 1,    2,    3,    4,    0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFE,
                         1,    0x3F, 0x80, 0,    0,    0x3F, 0xF0, 0,    0,    0,    0,    0,    0,    0,    0,
                         0,    2,    0xC3, 0xA9, 0xFF, 0xFF, 0xFF, 0xFF, 0,    0,    0,    0,    7};
    EXPECT_EQ(os.ToByteArray(), expected);

    ByteArrayInputStream in(expected);
    EXPECT_EQ(StreamUtil::ReadByte(in), -1);
    EXPECT_EQ(StreamUtil::ReadShort(in), -32767);
    EXPECT_EQ(StreamUtil::ReadInt(in), 0x01020304);
    EXPECT_EQ(StreamUtil::ReadLong(in), -2);
    EXPECT_TRUE(StreamUtil::ReadBoolean(in));
    EXPECT_EQ(StreamUtil::ReadFloat(in), 1.0f);
    EXPECT_EQ(StreamUtil::ReadDouble(in), 1.0);
    EXPECT_EQ(StreamUtil::ReadString(in), "é");
    EXPECT_EQ(StreamUtil::ReadString(in), std::nullopt);
    EXPECT_EQ(StreamUtil::Read(in, true), Bytes());
    EXPECT_EQ(StreamUtil::Read(in), Bytes{7});
    EXPECT_EQ(StreamUtil::Read(in), Bytes());
}

TEST(Streams, OldAndLittleForms) {
    // The old form is an int of ten-thousandths: 0x2710 is 10000, thus 1.0, and 0xFFFFD8F0 is
    // -10000. The two last bytes are both 2, which StreamUtil takes for false and DataInputStream
    // for true.
    ByteArrayInputStream in(Bytes{0, 0, 0x27, 0x10, 0xFF, 0xFF, 0xD8, 0xF0, 4, 3, 2, 1, 2, 2});
    EXPECT_EQ(StreamUtil::ReadFloat_iOS_OLD(in), 1.0f);
    EXPECT_EQ(StreamUtil::ReadFloat_iOS_OLD(in), -1.0f);
    EXPECT_EQ(StreamUtil::ReadIntLE(in), 0x01020304);
    EXPECT_FALSE(StreamUtil::ReadBoolean(in));
    EXPECT_TRUE(DataInputStream(in).ReadBoolean());
}

TEST(Streams, ShortDataTellsWhatWasMissing) {
    ByteArrayInputStream two(Bytes{1, 2});
    EXPECT_EQ(MessageOf([&] { StreamUtil::ReadInt(two); }), "request[4] read[2]");
    EXPECT_EQ(two.Available(), 0);
    ByteArrayInputStream block(Bytes{0, 0, 0, 5, 1, 2, 3});
    EXPECT_EQ(MessageOf([&] { StreamUtil::Read(block, true); }), "request[5] read[3]");
    ByteArrayInputStream huge(Bytes{0x7F, 0xFF, 0xFF, 0xFF, 1});
    EXPECT_EQ(MessageOf([&] { StreamUtil::ReadString(huge); }), "request[2147483647] read[1]");
    // 0x80000000 is a negative count, told as an overflow and not as missing data.
    ByteArrayInputStream negative(Bytes{0x80, 0, 0, 0, 1});
    EXPECT_THROW(StreamUtil::Read(negative, true), OverflowException);
    ByteArrayInputStream text(Bytes{0, 3, 'a', 'b'});
    EXPECT_EQ(MessageOf([&] { DataInputStream(text).ReadUTF(); }), "request[3] read[2]");
}

TEST(Streams, PiecesAreReadUntilAllIsThere) {
    Bytes data(3000);
    for (int i = 0; i < data.Length(); i++) data[i] = static_cast<uint8_t>(i * 7);
    SlowStream toEnd(data);
    EXPECT_EQ(StreamUtil::Read(toEnd), data);
    SlowStream counted(data);
    EXPECT_EQ(StreamUtil::Read(counted, data.Length()), data);
    SlowStream fully(data);
    // An odd size makes the last piece a single byte and leaves one of the 3000 for Skip.
    Bytes buffer(2999);
    DataInputStream(fully).ReadFully(buffer);
    EXPECT_EQ(buffer[2998], data[2998]);
    EXPECT_EQ(fully.Skip(5), 1);
}

TEST(Streams, BytesInMemory) {
    const Bytes data{0, 1, 2, 3, 4, 5};
    // Just 2, 3 and 4 are within reach. The mark lies before 3, so the read after it finds two
    // bytes, and so does Skip(9) after Reset.
    ByteArrayInputStream in(data, 2, 3);
    EXPECT_EQ(in.Read(), 2);
    in.Mark();
    Bytes buffer(8);
    EXPECT_EQ(in.Read(buffer, 1, 7), 2);
    EXPECT_EQ(in.Read(buffer), -1);
    EXPECT_EQ(buffer[2], 4);
    in.Reset();
    EXPECT_EQ(in.Skip(9), 2);
    in.Close();
    EXPECT_THROW(in.Read(), IOException);

    in.PushVersion(3);
    in.PushVersion(7);
    in.PopVersion();
    EXPECT_EQ(in.Version(), 3);
    in.PopVersion();
    in.PopVersion();
    EXPECT_EQ(in.Version(), 0);

    ByteArrayOutputStream out;
    DataOutputStream over(out);
    over.WriteShort(0x12345);
    // The length before such a text has two bytes, hence 65535 at most. The throw comes before
    // anything is written, as the final bytes show.
    EXPECT_THROW(over.WriteUTF(std::string(65536, 'x')), ArgumentException);
    over.Close();
    EXPECT_EQ(out.ToByteArray(), (Bytes{0x23, 0x45}));
}

TEST(Streams, NumbersAsBytes) {
    EXPECT_EQ(EncodeUtil::IntToByteAry(0x01020304, false), (Bytes{4, 3, 2, 1}));
    EXPECT_EQ(EncodeUtil::ByteAryToInt(Bytes{0, 0, 0, 42, 99, 99}, true), 42);
    EXPECT_EQ(EncodeUtil::ByteAryToUShort(Bytes{0xFF, 0xFE}, true), 65534);
    EXPECT_EQ(EncodeUtil::ConvertEndian(Bytes{1, 2, 3, 4, 5}, 3), (Bytes{3, 2, 1}));
    EXPECT_THROW(EncodeUtil::ByteAryToLong(Bytes(7), true), ArgumentException);
}

// Text read by the standard library from a stream of ours that only trickles, and written through one into another.
TEST(Streams, AndTheStandardLibrarysWrapEachOther) {
    const Bytes text = StringEx::GetBytes("12 -7\nrest");
    SlowStream slow(text);
    const Own<WrappedSystemStream> in = slow.GetWrappedStream();
    int a = 0, b = 0;
    *in >> a >> b;
    EXPECT_EQ(a * 100 + b, 1193);
    // Five characters, "12 -7", have been taken, so the stream wrapped back goes on at the line
    // break and has five bytes left.
    EXPECT_EQ(in->Position(), 5);
    const Own<InputStream> back = InputStream::Wrap(*in);
    Bytes rest(9);
    EXPECT_EQ(back->Read(rest, 0, 9), 5);
    EXPECT_EQ(rest[4], 't');
    EXPECT_EQ(back->Read(), -1);

    ByteArrayOutputStream bytes;
    const Own<WrappedSystemStream> out = bytes.GetWrappedStream();
    *out << "ab" << 12;
    OutputStream::Wrap(*out)->Write('c');
    EXPECT_EQ(bytes.ToString(), "ab12c");
    EXPECT_EQ(out->Position(), 5);

    ByteArrayInputStream data(Bytes{1, 2, 3, 4});
    const Own<WrappedSystemStream> seekable = data.GetWrappedStream();
    EXPECT_EQ(seekable->peek(), 1);
    seekable->seekg(2);
    EXPECT_EQ(seekable->get(), 3);
    // Byte 4 is still unread. The closed source's exception must come out through the standard
    // stream and not end as a mere error flag.
    data.Close();
    EXPECT_THROW(seekable->get(), IOException);
}

}  // namespace
}  // namespace sorel
