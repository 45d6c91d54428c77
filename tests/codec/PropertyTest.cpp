/*
 * Checks the bag of five sections (child bags, ints, longs, strings, byte arrays) that holds a
 * save, and its stored form. Loading fills a bag in place: a section that is present keeps its
 * length, and an absent one takes the length stored. Pack and Unpack then wrap the bytes in
 * compression, a checksum and scrambling, and must undo each other in reverse order. The last
 * tests feed damaged bytes to every layer.
 */
#include "codec/Property.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "base/runtime/Config.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/CRC64.h"
#include "codec/Compressor.h"
#include "codec/EOFException.h"
#include "codec/Encrypter.h"
#include "codec/StreamUtil.h"

namespace sorel {
namespace {

// Covers the cases that are easily lost: an empty child bag, an empty string, absent sections, and
// a null byte array next to an empty one.
Property MakeSave() {
    const Property player({}, Array<int>{50, -1}, Array<int64_t>{1LL << 40}, Array<std::string>{"島", ""}, {});
    return Property(Array<Property>{player, Property()}, Array<int>{1, 2, 3}, {}, Array<std::string>{"なまえ"},
                    Array<std::optional<Bytes>>{Bytes{1, 2, 3}, std::nullopt, Bytes()});
}

TEST(Property, StoredFormIsFixed) {
    // The number of sections comes first, then for each section its index, its length and its
    // elements, all as big-endian ints. Here only section 1 has any: 1 and 2.
    const Bytes stored{0, 0, 0, 5, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 2, 0, 0, 0, 1, 0, 0,
                       0, 2, 0, 0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 3, 0, 0, 0, 0, 0, 0, 0, 4, 0, 0, 0, 0};
    EXPECT_EQ(Property({}, Array<int>{1, 2}, {}, {}, {}).ToByteArray(), stored);
    const struct {
        Section<int> before;
        // Stored elements beyond the section are dropped, and elements beyond the stored ones
        // stay: {7, 8, 9} loads {1, 2} and becomes {1, 2, 9}.
        Array<int> after;
    } cases[] = {{{}, {1, 2}}, {Array<int>{7, 8, 9}, {1, 2, 9}}, {Array<int>{7}, {1}}, {Array<int>(), {}}};
    for (const auto& c : cases) {
        Property bag({}, c.before, {}, {}, {});
        bag.Load(stored);
        EXPECT_EQ(bag.ints, c.after);
        EXPECT_TRUE(bag.strs.present);
    }
}

TEST(Property, EverythingComesBack) {
    const Property save = MakeSave();
    Property loaded;
    loaded.Load(save.ToByteArray());
    EXPECT_EQ(loaded.ToByteArray(), save.ToByteArray());
    EXPECT_EQ(loaded.pros[0].strs[0], "島");
    EXPECT_EQ(loaded.pros[0].lngs[0], 1LL << 40);
    EXPECT_EQ(loaded.bins, save.bins);

    // Children beyond the section are passed over, and what follows is still read.
    Property one(Array<Property>(1), {}, {}, {}, {});
    // The child is loaded in place too, so its third number survives a record that has only two.
    one.pros[0].ints = Array<int>{0, 0, 7};
    one.Load(save.ToByteArray());
    EXPECT_EQ(one.pros.Length(), 1);
    EXPECT_EQ(one.pros[0].ints, (Array<int>{50, -1, 7}));
    EXPECT_EQ(one.strs[0], "なまえ");
}

TEST(Property, OldDataMayEndEarly) {
    const Bytes stored = Property({}, Array<int>{1}, Array<int64_t>{2}, {}, {}).ToByteArray();
    // The last 16 bytes are the index and length of the two empty sections at the end.
    const Bytes cut(stored.begin(), stored.end() - 16);
    Property bag;
    bag.Load_iOS_OLD(cut);
    EXPECT_EQ(bag.lngs[0], 2);
    EXPECT_THROW(bag.Load(cut), EOFException);
}

// What a save goes through on its way to the disk and back.
Bytes Pack(const Property& save) {
    // The checksum covers the compressed bytes, so Unpack can refuse damage before it expands
    // anything.
    const Bytes data = Compressor::Compress(save.ToByteArray());
    ByteArrayOutputStream file;
    StreamUtil::WriteLong(file, CRC64::GetValue(data));
    StreamUtil::Write(file, data);
    Bytes bytes = file.ToByteArray();
    Encrypter::Encode(bytes, Bytes{3, 1, 4, 1, 5});
    return bytes;
}

// Taken by value because Decode works in place and the caller still needs its bytes.
Property Unpack(Bytes bytes) {
    Encrypter::Decode(bytes, Bytes{3, 1, 4, 1, 5});
    ByteArrayInputStream file(bytes);
    const int64_t checksum = StreamUtil::ReadLong(file);
    const Bytes data = StreamUtil::Read(file);
    if (CRC64::GetValue(data) != checksum) throw FormatException("The save is damaged.");
    Property save;
    save.Load(Compressor::Expand(data));
    return save;
}

TEST(Property, AnotherProcessReadsTheSave) {
    Config::PRINT = false;
    const std::filesystem::path path =
        std::filesystem::temp_directory_path() / ("sorel-save-" + std::to_string(getpid()));
    const pid_t writer = fork();
    if (writer == 0) {
        const Bytes bytes = Pack(MakeSave());
        std::ofstream(path, std::ios::binary).write(reinterpret_cast<const char*>(bytes.data()), bytes.Length());
        // Leaves without running the test framework's exit code a second time. The stream above is
        // a temporary, so it has already been flushed and closed.
        _exit(0);
    }
    // Stays -1 if the fork or the wait fails, which the assertion then reports.
    int status = -1;
    waitpid(writer, &status, 0);
    ASSERT_EQ(status, 0);
    std::ifstream file(path, std::ios::binary);
    const Bytes bytes{std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()};
    std::filesystem::remove(path);
    EXPECT_EQ(Unpack(bytes).ToByteArray(), MakeSave().ToByteArray());

    for (int i = 0; i < bytes.Length(); i++) {
        Bytes damaged = bytes;
        // Scrambling is an XOR, so this flips the same bit in the plain bytes, be it in the
        // checksum, the length or the data.
        damaged[i] ^= 0x40;
        EXPECT_THROW(Unpack(damaged), Exception) << i;
    }
}

// Without a checksum before them, damaged bytes reach the readers themselves.
TEST(Property, DamageNeverGetsOutOfHand) {
    Config::PRINT = false;
    const Bytes good = MakeSave().ToByteArray();
    const auto damageEach = [](const Bytes& bytes, const std::function<void(const Bytes&)>& read) {
        for (int i = 0; i < bytes.Length(); i++) {
            // In the high byte of a length, 0x7F makes it huge and 0x80 or 0xFF makes it negative.
            for (const int value : {0x00, 0x01, 0x7F, 0x80, 0xFF}) {
                Bytes damaged = bytes;
                damaged[i] = static_cast<uint8_t>(value);
                // Either outcome is fine, a result or the library's own exception. Anything else,
                // such as a failed allocation or a crash, fails the test.
                try {
                    read(damaged);
                } catch (const Exception&) {
                }
            }
        }
    };
    damageEach(good, [](const Bytes& bytes) { Property().Load(bytes); });
    damageEach(Compressor::Compress(good), [](const Bytes& bytes) { Compressor::Expand(bytes); });

    Property deep;
    // Writing 40 levels works, but reading them must stop at a depth limit before the recursion
    // uses up the stack.
    for (int i = 0; i < 40; i++) deep = Property(Array<Property>{deep}, {}, {}, {}, {});
    EXPECT_THROW(Property().Load(deep.ToByteArray()), FormatException);
}

}  // namespace
}  // namespace sorel
