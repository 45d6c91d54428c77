/*
 * Checks the templates that pick a stored form from a value's type, the arrays indexed by an enum,
 * and the two ways of putting a version in front of data. Tide serves as the enum for the first
 * two; its values have a gap at 1 and a negative member. Versions behave like a stack: opening a
 * record makes its version current, and disposing it brings back the one before.
 */
#include "codec/StreamUtilObjects.h"

#include <gtest/gtest.h>

#include "codec/EOFException.h"
#include "codec/StoredEnumArray.h"
#include "codec/VersionCode.h"
#include "codec/VersionObject.h"
#include "codec/XNumber.h"
#include "packer/ArchiveWriter.h"
#include "storage/JarInflater.h"

namespace sorel {
namespace {

enum class Tide { NONE = -1, LOW = 0, HIGH = 2 };
// Gives the names that WriteEnum and ReadEnum use. A value not listed here, such as 1, has no name
// and cannot be written by name.
constexpr auto MembersOf(Tide) {
    return std::to_array<EnumMember<Tide>>({{Tide::HIGH, "HIGH"}, {Tide::LOW, "LOW"}, {Tide::NONE, "NONE"}});
}

// Reads from the expected bytes, not from the written ones, so each direction is checked alone.
// Nothing may be left over.
template <class T>
void ExpectStoredAs(const T& value, const Bytes& bytes) {
    ByteArrayOutputStream out;
    WriteObject(out, value);
    EXPECT_EQ(out.ToByteArray(), bytes);
    ByteArrayInputStream in(bytes);
    EXPECT_TRUE(ReadObject<T>(in) == value);
    EXPECT_EQ(in.Available(), 0);
}

TEST(StreamUtilObjects, ValuesAreStoredByTheirType) {
    ExpectStoredAs(XShort(-2), {0xFF, 0xFE});
    ExpectStoredAs(Tide::HIGH, {0, 0, 0, 2});
    ExpectStoredAs(std::optional<std::string>(), {0xFF, 0xFF, 0xFF, 0xFF});
    // A byte says that the array is there, then come its length and eight bytes for each number:
    // 1.5 is 150 hundredths, 0x96.
    ExpectStoredAs(Array<FixedFloat>{1.5f}, {1, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0x96});
    ExpectStoredAs(std::optional<Array<int>>(), {0});
    ExpectStoredAs(Ref<FixedFloat>(), {0});

    ByteArrayInputStream cut(Bytes{0, 0});
    EXPECT_THROW(ReadObject<int>(cut), EOFException);
}

TEST(StreamUtilObjects, EnumeratorsAreStoredByName) {
    ByteArrayOutputStream out;
    WriteEnum(out, Tide::LOW);
    EXPECT_THROW(WriteEnum(out, Tide{1}), ArgumentException);
    // The refused value has left no bytes behind.
    EXPECT_EQ(out.ToByteArray(), (Bytes{0, 0, 0, 3, 'L', 'O', 'W'}));
    StreamUtil::WriteString(out, "low");
    ByteArrayInputStream in(out.ToByteArray());
    EXPECT_EQ(ReadEnum<Tide>(in), Tide::LOW);
    // Names must match in case.
    EXPECT_THROW(ReadEnum<Tide>(in), ArgumentException);
}

TEST(EnumArray, LoadsWhatAShorterOrLongerOneStored) {
    EnumInts<Tide> depths(Array<int>{1, 1, 1, 1});
    depths[Tide::HIGH] = 5;
    // Members are used directly as indexes, so -1 has no place. The array runs from 0 to the
    // highest member, 2, and includes the unused 1.
    EXPECT_THROW(depths[Tide::NONE], IndexOutOfRangeException);
    const auto before = depths.Clone();

    ByteArrayOutputStream out;
    // Two records in a row, each with its length first. The shorter leaves the third element at 5;
    // the longer has its fourth element read and dropped, so the stream ends up behind it.
    for (const int number : {2, 7, 8, 4, 1, 2, 3, 4}) StreamUtil::WriteInt(out, number);
    ByteArrayInputStream in(out.ToByteArray());
    depths.Deserialize(in);
    EXPECT_EQ(depths.ToArray(), (Array<int>{7, 8, 5}));
    depths.Deserialize(in);
    EXPECT_EQ(depths.ToArray(), (Array<int>{1, 2, 3}));
    EXPECT_EQ(in.Available(), 0);
    EXPECT_EQ(before[Tide::HIGH], 5);

    const auto storage = MakeRef<Array<std::optional<std::string>>>(2);
    EnumStrs<Tide> names(storage);
    (*storage)[0] = "a";
    out.Reset();
    names.Serialize(out);
    EXPECT_EQ(out.ToByteArray(), (Bytes{0, 0, 0, 2, 0, 0, 0, 1, 'a', 0xFF, 0xFF, 0xFF, 0xFF}));
}

TEST(VersionCode, AnOldRecordLoadsAndANewerOneIsRefused) {
    VersionCode code(5);
    const auto out = code.OpenWrite();
    StreamUtil::WriteInt(*out, 7);
    EXPECT_EQ(out->ToByteArray(), (Bytes{0, 0, 0, 5, 0, 0, 0, 7}));

    // The version, 3, comes first, and the single byte 9 is the content.
    const JarInflater archive(packer::WriteArchive({{"old.bin", {0, 0, 0, 3, 9}}}));
    EXPECT_TRUE(code.OpenRead(archive, "none.bin") == nullptr);
    const auto old = code.OpenRead(archive, "old.bin");
    EXPECT_EQ(old->Read(), 9);
    {
        const auto inner = code.OpenRead({0, 0, 0, 4});
        EXPECT_EQ(code.Version(), 4);
        inner->Dispose();
    }
    try {
        code.OpenRead({0, 0, 0, 6});
        ADD_FAILURE();
    } catch (const Exception& error) {
        // The limit is the program's version 5, not the version 3 that is current while the old
        // record is open.
        EXPECT_TRUE(error.Message().ends_with("データバージョン[6] > アプリバージョン[5]"));
    }
    // The inner record and the refused one have both left the outer record's version in place.
    EXPECT_EQ(code.Version(), 3);
    old->Dispose();
    EXPECT_EQ(code.Version(), 5);
}

TEST(VersionObject, ARecordWithoutAMarkHasVersionZero) {
    ByteArrayOutputStream out;
    WriteVersion(out, 2);
    // 1000 is the highest version allowed, and a refused one writes nothing.
    EXPECT_THROW(WriteVersion(out, 1001), ArgumentOutOfRangeException);
    EXPECT_EQ(out.ToByteArray(), (Bytes{'V', 'E', 'R', 0, 0, 0, 2}));
    // Without a valid mark the stream goes back to where it was, so those bytes can be read as
    // content. The second case holds 0x3E9 = 1001, which is out of range and so does not count as
    // a mark.
    const struct {
        Bytes data;
        int version, position;
    } cases[] = {
        {out.ToByteArray(), 2, 7},
        {{'V', 'E', 'R', 0, 0, 3, 0xE9}, 0, 0},
        {{1, 2, 3, 0, 0, 0, 7}, 0, 0},
        {{'V', 'E', 'R', 0, 0, 0}, 0, 0},
    };
    for (const auto& c : cases) {
        ByteArrayInputStream in(c.data);
        in.PushVersion(9);
        {
            VersionObject scope = ReadVersion(in);
            EXPECT_EQ(in.Version(), c.version);
            EXPECT_EQ(in.Position(), c.position);
            // After an explicit Dispose the destructor must not take a second version off, or the
            // 9 would be gone.
            if (c.version != 0) scope.Dispose();
        }
        EXPECT_EQ(in.Version(), 9);
    }
}

}  // namespace
}  // namespace sorel
