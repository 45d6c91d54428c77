/*
 * Checks that a save is found although the preference "_storage_path" is wrong: the first start
 * writes a record and changes the stored 1 to 0, and the second must still read that record.
 */
#include <gtest/gtest.h>

#include "ProgramStart.h"
#include "storage/PlayerPrefs.h"
#include "storage/RecordStore.h"
#include "storage/Sandbox.h"

namespace sorel {
namespace {

TEST(RecordFolder, ADamagedPreferenceHidesNoSaves) {
    RunOneStart([] {
        const Sandbox sandbox;
        RecordStore::Setup();
        RecordStore::WriteRecord(0, 0, ToBytes("ten hours"));
        ASSERT_EQ(PlayerPrefs::GetInt("_storage_path"), 1);
        PlayerPrefs::SetInt("_storage_path", 0);
        PlayerPrefs::Save();
    });
    RunOneStart([] {
        const Sandbox sandbox;
        RecordStore::Setup();
        EXPECT_EQ(ToText(RecordStore::ReadRecord(0, 0)), "ten hours");
    });
}

}  // namespace
}  // namespace sorel
