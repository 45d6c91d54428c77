/*
 * Writes, reads and deletes files through Storage and checks the rules for their names. One set of
 * checks runs on three media, which have to behave alike; the rest look at the data folder, at
 * media that can't be opened, and at the keys of PlayerPrefs. A fresh Sandbox starts each test,
 * and the storages that are written to are opened with true.
 */
#include "storage/Storage.h"

#include <gtest/gtest.h>

#include "storage/PlayerPrefs.h"
#include "storage/Sandbox.h"

namespace sorel {
namespace {

// The parameter is the number of a medium, as Storage::Open takes it.
class StorageMedia : public testing::TestWithParam<int> {};

TEST_P(StorageMedia, KeepsFilesByName) {
    const Sandbox sandbox;
    const Ref<Storage> storage = Storage::Open(GetParam(), true);
    EXPECT_TRUE(storage->GetFiles().empty());
    EXPECT_EQ(storage->Read("news/1.gif"), std::nullopt);
    EXPECT_EQ(storage->GetSize("news/1.gif"), -1);

    storage->Write("news/1.gif", ToBytes("picture"));
    storage->Write("news/1.gif", ToBytes("newer"));
    storage->Write("list", {});
    // A name ending in .png finds what was written as .gif: the two count as one file, for Delete
    // as well. So GetFiles has two entries and not three.
    EXPECT_EQ(storage->Read("news/1.png"), ToBytes("newer"));
    // An empty file has size 0, which tells it from a missing one with -1.
    EXPECT_EQ(storage->GetSize("list"), 0);
    EXPECT_EQ(storage->GetFiles().Length(), 2);

    storage->Delete("news/1.png");
    EXPECT_FALSE(storage->Exists("news/1.png"));
    EXPECT_TRUE(Storage::Exists(GetParam(), "list"));
}
INSTANTIATE_TEST_SUITE_P(All, StorageMedia,
                         testing::Values(Storage::MEDIA_DATAFOLDER, Storage::MEDIA_HEAP, Storage::MEDIA_RECORDSTORE));

TEST(Storage, ANameCannotLeaveItsFolder) {
    const Sandbox sandbox;
    const Ref<Storage> storage = Storage::Open(Storage::MEDIA_DATAFOLDER, true);
    storage->Write("kept", ToBytes("kept"));
    using namespace std::string_literals;
    // Some of these climb out of the folder, others such as "a/.." end at the folder itself and
    // name no file. The s suffix matters for the last one: it keeps the zero byte and what
    // follows, where a plain literal would be cut off after the dots.
    for (const std::string& name : {""s, "/"s, "."s, "a/.."s, "../rs/0000"s, "a/../../x"s, "..\0/x"s}) {
        EXPECT_THROW(storage->Write(name, {}), ArgumentException) << name;
        EXPECT_THROW(storage->Delete(name), ArgumentException) << name;
        EXPECT_THROW(storage->Read(name), ArgumentException) << name;
    }
    // Never a path of the device.
    storage->Write("/etc:1", ToBytes("inside"));
    // The leading slash is dropped, so the file lies in the storage's own folder, and the refused
    // names above have left nothing behind.
    EXPECT_EQ(storage->GetFiles(), (Array<std::string>{"etc:1", "kept"}));
}

TEST(Storage, AFolderIsNamedWithASlash) {
    const Sandbox sandbox;
    const Ref<Storage> storage = Storage::Open(Storage::MEDIA_DATAFOLDER, true);
    storage->Write("sub/a/b", ToBytes("x"));
    EXPECT_FALSE(storage->Exists("sub"));
    // Without the slash this names a file that isn't there, so the folder stays, with everything
    // in it.
    storage->Delete("sub");
    EXPECT_TRUE(storage->Exists("sub/a/"));
    storage->Delete("sub/");
    EXPECT_FALSE(storage->Exists("sub/"));
    // Writing to a name with a slash at its end makes the folder itself; GetFiles lists files and
    // leaves it out.
    storage->Write("empty/", {});
    EXPECT_TRUE(storage->Exists("empty/"));
    EXPECT_TRUE(storage->GetFiles().empty());
}

TEST(Storage, MediaThatAreNotThere) {
    const Sandbox sandbox;
    // One medium that can't be had gives null, the other an exception, so callers of Open have to
    // be ready for both.
    EXPECT_EQ(Storage::Open(Storage::MEDIA_MEMORY, false), nullptr);
    Config::USE_HEAP_STORAGE = false;
    EXPECT_THROW(Storage::Open(Storage::MEDIA_HEAP, false), IOException);
}

TEST(PlayerPrefs, KeysOfAContainedApplicationAreItsOwn) {
    const Sandbox sandbox;
    PlayerPrefs::SetInt("x", 1);
    Config::ROOT_FOLDER = "a/b/";
    // The root folder becomes a prefix with its slashes turned into underscores. The value 1
    // stored under the plain key is then out of sight, and GetInt returns the default 5.
    EXPECT_EQ(PlayerPrefs::GetKey("x"), "a_b_x");
    EXPECT_EQ(PlayerPrefs::GetInt("x", 5), 5);
    Config::ROOT_FOLDER = "";
    EXPECT_EQ(PlayerPrefs::GetInt("x", 5), 1);
    Config::MULTIPLE_PACKAGE = true;
    // With several packages the plain key is out of sight again, and DeleteAll refuses to run.
    EXPECT_FALSE(PlayerPrefs::HasKey("x"));
    EXPECT_THROW(PlayerPrefs::DeleteAll(), Exception);
}

}  // namespace
}  // namespace sorel
