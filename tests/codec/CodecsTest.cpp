/*
 * Checks the checksum, the XOR scrambler, the compressor, Base64 and MD5 against fixed results.
 * Stored data depends on these exact bytes, so a changed expectation means that existing data no
 * longer reads. The scrambler's key is static state shared by all callers, so the steps of its
 * test build on each other and cannot be reordered.
 */
#include <gtest/gtest.h>

#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "codec/Base64.h"
#include "codec/CRC64.h"
#include "codec/Compressor.h"
#include "codec/Encrypter.h"
#include "codec/MD5.h"

namespace sorel {
namespace {

Bytes Text(const std::string& text) { return StringEx::GetBytes(text); }

TEST(Codecs, Checksum) {
    const std::pair<Bytes, int64_t> cases[] = {
        {{}, 0}, {Text("abc"), 0x359A67D0}, {{0}, 0xFF000000}, {Text("123456789"), 0xC6DD3518}};
    for (const auto& [bytes, value] : cases) EXPECT_EQ(CRC64::GetValue(bytes), value);
}

TEST(Codecs, ChecksumOfLongDataIsThatOfItsBytesOneByOne) {
    Bytes data;
    // Update works on the raw running state. GetValue starts it at 0xFFFFFFFF and inverts the low
    // 32 bits at the end, so the test has to do both itself.
    int64_t oneByOne = 0xFFFFFFFF;
    for (int length = 1; length <= 600; length++) {
        data.Resize(length);
        data[length - 1] = static_cast<uint8_t>(length * length / 3);
        oneByOne = CRC64::Update(oneByOne, std::span<const uint8_t>(data).last(1));
        ASSERT_EQ(CRC64::GetValue(data), oneByOne ^ 0xFFFFFFFF) << length;
    }
}

TEST(Codecs, ScramblerKeepsItsKeys) {
    Bytes key{1, 2};
    const auto scrambled = [] {
        Bytes data{0x10, 0x20, 0x30};
        Encrypter::Encode(data);
        return data;
    };
    EXPECT_EQ(scrambled(), (Bytes{0x10, 0x20, 0x30}));
    Encrypter::SetEncryptionKey(key);
    key[0] = 9;  // the caller's array is used again for something else
    // The key repeats over the data: 0x10 ^ 1, 0x20 ^ 2, 0x30 ^ 1. The 9 has no effect because the
    // scrambler holds its own copy.
    EXPECT_EQ(scrambled(), (Bytes{0x11, 0x22, 0x31}));

    Encrypter::BackupKey();
    // A signed -1 is used as the byte 0xFF, which inverts the data.
    Encrypter::PushEncryptionKey(Array<int8_t>{-1});
    EXPECT_EQ(scrambled(), (Bytes{0xEF, 0xDF, 0xCF}));
    Encrypter::PopEncryptionKey();
    // One pop more than there were pushes leaves the bottom key in place.
    Encrypter::PopEncryptionKey();
    EXPECT_EQ(scrambled(), (Bytes{0x11, 0x22, 0x31}));
    Encrypter::PushEncryptionKey(Bytes{0});
    // Setting a key replaces the whole stack, so the pop after it does not bring {1, 2} back. Only
    // RestoreKey does, from the backup taken above.
    Encrypter::SetEncryptionKey(Bytes{0});
    Encrypter::PopEncryptionKey();
    EXPECT_EQ(scrambled(), (Bytes{0x10, 0x20, 0x30}));
    Encrypter::RestoreKey();
    EXPECT_EQ(scrambled(), (Bytes{0x11, 0x22, 0x31}));
    EXPECT_THROW(Encrypter::Encode(key, Bytes()), ArgumentException);
}

TEST(Codecs, TheKeyRepeatsOverDataOfAnyLength) {
    const Bytes key{3, 5, 7, 11, 13};
    for (int length = 0; length < 200; length++) {
        // Zeros XORed with the key show the key itself, and the lengths end at every position
        // within it.
        Bytes data(length, 0);
        Encrypter::Encode(data, key);
        for (int i = 0; i < length; i++) ASSERT_EQ(data[i], key[i % 5]) << i << " of " << length;
    }
}

TEST(Codecs, CompressedBytesAreFixed) {
    Config::PRINT = false;
    // The first four bytes are the number of bits that follow, high byte first. "a" takes 0x15 =
    // 21 and "aaa" 0x17 = 23, so even a lone symbol costs one bit each time.
    const std::pair<Bytes, Bytes> cases[] = {
        {Text("a"), {0, 0, 0, 0x15, 0x86, 0x19, 0x06}},
        {Text("aaa"), {0, 0, 0, 0x17, 0x86, 0x19, 0x06}},
        {Text("aab"), {0, 0, 0, 0x17, 0x86, 0x29, 0x46}},
        {Text("abc"), {0, 0, 0, 0x24, 0x14, 0x73, 0xCC, 0xB0, 0x08}},
        {{}, {}},
    };
    for (const auto& [plain, compressed] : cases) {
        EXPECT_EQ(Compressor::Compress(plain), compressed);
        EXPECT_EQ(Compressor::Expand(compressed), plain);
    }
    Bytes all(256);
    for (int i = 0; i < 256; i++) all[i] = static_cast<uint8_t>(i);
    // Equal counts give every byte an eight-bit code, so nothing is saved and the length and the
    // tree come on top.
    EXPECT_EQ(Compressor::Compress(all).Length(), 612);

    // Counts that grow like Fibonacci's numbers give the longest codes.
    std::vector<uint8_t> skewed;
    // The counts run 1, 1, 2, 3, 5 and so on. Each merge then joins only the next symbol, so 24
    // symbols reach codes of 23 bits.
    for (int value = 0, count = 1, next = 1; value < 24; value++) {
        skewed.insert(skewed.end(), static_cast<size_t>(count), static_cast<uint8_t>(value));
        next += std::exchange(count, next);
    }
    const Bytes longCodes{std::span<const uint8_t>(skewed)};
    EXPECT_EQ(Compressor::Expand(Compressor::Compress(longCodes)), longCodes);
}

TEST(Codecs, DamagedCompressionIsAnError) {
    Config::PRINT = false;
    const Bytes good = Compressor::Compress(Text("abracadabra"));
    const Bytes damaged[] = {
        {0x7F, 0xFF, 0xFF, 0xFF, 0xC3, 0x00},  // a root without children: its symbol takes no bits
        Bytes(5000),                           // a tree that only goes left
        Bytes(good.begin(), good.end() - 1),
        Bytes(good.begin(), good.begin() + 3),
    };
    // Each input must end in an exception rather than in huge output or endless recursion; the
    // last one is cut inside the bit count.
    for (const Bytes& data : damaged) EXPECT_THROW(Compressor::Expand(data), FormatException);
}

TEST(Codecs, Base64AndDigest) {
    const std::pair<std::string, std::string> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foobar", "Zm9vYmFy"}};
    for (const auto& [plain, encoded] : cases) {
        EXPECT_EQ(Base64::Encode(plain), encoded);
        EXPECT_EQ(Base64::Decode(encoded), Text(plain));
    }
    EXPECT_EQ(Base64::Encode(Bytes{0xFB, 0xFF}), "+/8=");
    EXPECT_EQ(Base64::Decode("Zm\r\n 9v\tYmFy"), Text("foobar"));
    // Padding must be complete and last, and only the standard alphabet is accepted. A bad text
    // gives nullopt, not an exception.
    for (const char* bad : {"Zg=", "Zg", "Z===", "====", "Zg==Zg==", "Zm-v", "Zé=="})
        EXPECT_EQ(Base64::Decode(bad), std::nullopt);
    EXPECT_EQ(MD5::GetValue({}), "d41d8cd98f00b204e9800998ecf8427e");
}

}  // namespace
}  // namespace sorel
