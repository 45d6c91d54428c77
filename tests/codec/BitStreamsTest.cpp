/*
 * Checks the in-memory streams: one collects bytes and gives back any range of them, and a pair
 * writes and reads single bits, lowest bit of each byte first.
 */
#include <gtest/gtest.h>

#include "codec/BitArrayInputStream.h"
#include "codec/BitArrayOutputStream.h"
#include "codec/ByteListOutputStream.h"

namespace sorel {
namespace {

TEST(ByteListOutputStream, GivesRangesAcrossItsBlocks) {
    Bytes written(700);
    // Repeating every 251 bytes makes bytes that are 256 or 512 apart differ, so a mix-up would
    // show.
    for (int i = 0; i < written.Length(); i++) written[i] = i % 251;
    ByteListOutputStream stream;
    for (int i = 0; i < 3; i++) stream.Write(written[i]);
    stream.Write(written, 3, 697);
    EXPECT_EQ(stream.ToByteArray(), written);
    EXPECT_EQ(stream.ToByteArray(250, 300), Bytes(written.begin() + 250, written.begin() + 550));
    EXPECT_THROW(stream.ToByteArray(690, 11), ArgumentOutOfRangeException);
    stream.Reset();
    stream.Write(0x1FF);
    EXPECT_EQ(stream.ToByteArray(), Bytes{0xFF});
}

TEST(BitArrayStreams, BeginWithTheLowestBit) {
    BitArrayOutputStream out;
    for (const int bit : {1, 0, 1, 1, 0, 0, 0, 0, 1, 3, 1}) out.Write(bit);
    // Only full bytes are counted; the last three bits are still waiting, yet ToByteArray includes
    // them and can be repeated.
    EXPECT_EQ(out.Size(), 1);
    EXPECT_EQ(out.ToByteArray(), (Bytes{13, 7}));
    EXPECT_EQ(out.ToByteArray(), (Bytes{13, 7}));

    // Reading begins at byte 1, 0x80, whose only set bit comes last.
    BitArrayInputStream in({0xFF, 0x80, 0x00}, 1);
    EXPECT_EQ(in.Skip(6), 6);
    EXPECT_EQ(in.Read(), 0);
    EXPECT_EQ(in.Read(), 1);
    EXPECT_EQ(in.Skip(100), 8);
    EXPECT_EQ(in.Read(), -1);
}

}  // namespace
}  // namespace sorel
