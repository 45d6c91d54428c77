/*
 * Converts saves of the old format, built byte by byte in memory, and checks what arrives in the
 * new records. The fixture holds the images by name; a test puts numbers at fixed offsets, calls
 * Convert, and reads the system record or a game record. The last test stands apart: it checks how
 * the game frees resources when a record can't be written.
 */
#include <gtest/gtest.h>

#include <cstring>

#include "Swallowed.h"
#include "codec/DataOutputStream.h"
#include "game/RunningGame.h"
#include "game/online/VarnuService.h"
#include "game/state/RowBlocks.h"
#include "storage/RecordStore.h"
#include "storage/RecordStoreListener.h"

namespace sorel::game {
namespace {

struct OldSaves : testing::Test {
    OldSaves() {
        VarnuService::GetInstance().Reboot();
        images["CONFIGDATA"] = Bytes(7200);
        images["SAVEDATA2"] = Bytes(4600);
        images["SAVEBINS2"] = {1, 2, 3, 4, 5};
    }
    // Writes in the byte order of the machine, so on a little-endian one 'A' becomes a one-letter
    // text with its closing zero. The four bytes must lie inside the image.
    void Put(const std::string& image, int offset, int value) { std::memcpy(&images[image][offset], &value, 4); }
    void Convert(bool force = false) {
        // An image that no test has filled comes out empty, since the map creates it on demand.
        game.State().RestorationData(force, [&](const std::string& name) { return images[name]; });
        // Reads the record again, so references taken from System() before a conversion shouldn't
        // be used after it.
        game.State().LoadSystem();
    }
    Property& System() { return *game.State().sysSave_; }

    RunningGame game;
    std::map<std::string, Bytes> images;
};

TEST_F(OldSaves, AreConvertedOnce) {
    Put("CONFIGDATA", 40 + 4 * 8, 2050700);  // the second slot's automatic save
    Put("CONFIGDATA", 40 + 4 * 10, 2);
    Put("CONFIGDATA", 168 + 64 * 4, 'A');
    for (const int block : {4, 5}) {
        Put("CONFIGDATA", 936 + 4 * block, 2);
        Put("CONFIGDATA", 984 + 256 * block, 0x0907);
    }
    Put("SAVEDATA2", 76 + 4 * 538, 6);
    Put("SAVEDATA2", 4388 + 4 * SAVEI_YEAR, 2);
    // Block lengths stand in a row while the bytes lie end to end in SAVEBINS2: block 0 takes 1
    // and 2, so block 19 with length 3 gets 3, 4 and 5.
    Put("SAVEDATA2", 4520, 2);
    Put("SAVEDATA2", 4520 + 4 * 19, 3);
    const Bytes client = MakeBlock([](OutputStream& os) {
        os.Write(0);
        for (const char* id : {"17", "18"}) StreamUtil::WriteString(os, id);
        os.Write(Bytes(17));
    });
    images["MEMO_DATE"] = MakeBlock([&](OutputStream& os) {
        for (const int number : {1, 99, 0, 0, 3, 0, 0}) StreamUtil::WriteInt(os, number);
        StreamUtil::Write(os, client, true);
    });
    Convert();
    EXPECT_EQ(System().ints[SYSSAVEI_AUTO2_DATE], 2050700);
    EXPECT_EQ(System().ints[SYSSAVEI_CURRENT_SAVE], 1);
    EXPECT_EQ(System().strs[SYSSAVES_AUTO2_NAME], "A");
    EXPECT_EQ(System().bins[4], (Bytes{7, 9}));
    // Block 5 had the same bytes as block 4, but the conversion keeps only its length and fills it
    // with zeros.
    EXPECT_EQ(System().bins[5], (Bytes{0, 0}));
    VarnuService::GetInstance().Load(game.State().SystemBlock(SYSSAVEB_VARNU_SERVICE));
    EXPECT_EQ(VarnuService::GetInstance().GetFriendId(), "18");

    const Property record = AppData::ReadGameRecord(1, true);
    EXPECT_EQ(record.pros[SAVEP_EVENT_NUM].ints[538], 6);
    EXPECT_EQ(record.ints[SAVEI_YEAR], 2);
    EXPECT_EQ(record.ints[SAVEI_RESTORE_OLD_LOAD], 1);
    EXPECT_EQ(record.bins[19], (Bytes{3, 4, 5}));

    Put("CONFIGDATA", 168 + 64 * 4, 'B');
    // The changed name must be ignored here, because the conversion has already been done; only
    // force repeats it.
    Convert();
    EXPECT_EQ(System().strs[SYSSAVES_AUTO2_NAME], "A");
    Convert(true);
    EXPECT_EQ(System().strs[SYSSAVES_AUTO2_NAME], "B");
}

TEST_F(OldSaves, ADamagedOneLeavesTheSystemRecordAsItWas) {
    System().lngs[SYSSAVEL_HIGHSCORE] = 250;
    // A length of 6 is more than the 5 bytes of SAVEBINS2, so the conversion breaks off.
    Put("SAVEDATA2", 4520, 6);
    ExpectSwallowed("An old save has no 6 bytes");
    Convert();
    EXPECT_EQ(System().lngs[SYSSAVEL_HIGHSCORE], 250);
    EXPECT_EQ(System().ints[SYSSAVEI_RESTORATION_DATA], 1);
}

TEST(RecordStoreResume, FreesOnePackageAfterTheOtherUntilTheWriteSucceeds) {
    struct Medium : ByteArrayOutputStream {
        void Flush() override {
            // Counts down on each flush, even below zero, so the number has to be set anew before
            // the second recovery.
            if (failures-- > 0) throw IOException("full");
        }
        int failures = 0;
    } medium;
    java::io::DataOutputStream stream(medium);
    RunningGame game;
    const auto recover = [&] { return RecordStore::GetListener()->OnWriteRecordError(stream, IOException()); };
    EXPECT_TRUE(recover());
    EXPECT_FALSE(game.State().resGame_->IsLoaded());
    EXPECT_TRUE(game.State().resCom_->IsLoaded());
    // Now the writes keep failing, so the recovery frees the common package too and then gives up.
    medium.failures = 2;
    ExpectSwallowed("full");
    EXPECT_FALSE(recover());
    EXPECT_FALSE(game.State().resCom_->IsLoaded());
}

}  // namespace
}  // namespace sorel::game
