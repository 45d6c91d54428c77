/*
 * Tests the records that hold the saves: their form in a file, damage, counting and removal, the
 * bundle of all records, the move from preferences to files, and saving while the process is
 * killed. Several tests write through RecordStore and then inspect or spoil the files beneath it
 * through Storage. Each test makes its Sandbox first and calls RecordStore::Setup before it
 * touches a record.
 */
#include "storage/RecordStore.h"

#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>

#include <atomic>
#include <random>

#include "base/runtime/IllegalFileException.h"
#include "codec/CRC64.h"
#include "codec/EncodeUtil.h"
#include "platform/bridge/VarnuPlugin.h"
#include "storage/Sandbox.h"
#include "storage/Storage.h"

namespace sorel {
namespace {

TEST(RecordStore, AFileIsTheEncipheredChecksumAndPayload) {
    const Sandbox sandbox;
    RecordStore::Setup();
    RecordStore::WriteRecord(0, 2, ToBytes("abc"));
    const Ref<Storage> folder = Storage::Open(Storage::MEDIA_RECORDSTORE, true);
    // The first digit is the store and the other three are the record.
    EXPECT_EQ(folder->GetFiles(), Array<std::string>{"0002"});

    Bytes file = folder->Read("0002").value();
    // Decode works in place; afterwards the first 8 bytes are the checksum and the rest is the
    // payload.
    varnu::util::Encrypter::Decode(file, sandbox.key);
    EXPECT_EQ(EncodeUtil::ByteAryToLong(file, true), CRC64::GetValue(ToBytes("abc")));
    EXPECT_EQ(ToText(file).substr(8), "abc");
    EXPECT_EQ(RecordStore::ReadRecord(0, 2), ToBytes("abc"));
}

TEST(RecordStore, ADamagedRecordIsTold) {
    const Sandbox sandbox;
    RecordStore::Setup();
    RecordStore::WriteRecord(0, 0, ToBytes("payload"));
    const Ref<Storage> folder = Storage::Open(Storage::MEDIA_RECORDSTORE, true);
    const Bytes whole = folder->Read("0000").value();
    // Each byte in turn gets one flipped bit, so damage has to be noticed in the checksum as well
    // as in the payload.
    for (int i = 0; i < whole.Length(); i++) {
        Bytes flipped = whole;
        flipped[i] ^= 4;
        folder->Write("0000", flipped);
        EXPECT_THROW(RecordStore::ReadRecord(0, 0), IllegalFileException) << i;
        Bytes cut = whole;
        cut.Resize(i);
        folder->Write("0000", cut);
        // A file cut to nothing is left out, since an empty record may be read without an error,
        // as the next test does.
        if (i > 0) {
            EXPECT_THROW(RecordStore::ReadRecord(0, 0), IllegalFileException) << i;
        }
    }
    folder->Write("0000", whole);
    // The file is whole again, but the other key deciphers it to bytes that don't match their
    // checksum.
    EXPECT_THROW(RecordStore::OpenRecordStore(0, "", ToBytes("other key")).ReadRecord(0), IllegalFileException);
    EXPECT_EQ(RecordStore::ReadRecord(0, 0), ToBytes("payload"));
}

TEST(RecordStore, CountsOnlyItsOwnRecords) {
    const Sandbox sandbox;
    RecordStore::Setup();
    const RecordStore saves = RecordStore::OpenRecordStore(0);
    EXPECT_EQ(saves.GetNumRecords(), 0);
    for (int i = 0; i < 3; i++) EXPECT_EQ(saves.AddRecord(0), i);
    EXPECT_TRUE(saves.ReadRecord(1).empty());

    const Ref<Storage> folder = Storage::Open(Storage::MEDIA_RECORDSTORE, true);
    for (const char* name : {"0003", "0007_backup", "1005", "0x09", "0012.tmp"}) folder->Write(name, {});
    // The count is the highest number plus one, with gaps included: 0012.tmp gives 12 + 1 for
    // store 0, and 1005 gives 5 + 1 for store 1.
    EXPECT_EQ(saves.GetNumRecords(), 13);
    EXPECT_EQ(RecordStore::OpenRecordStore(1).GetNumRecords(), 6);
    saves.RemoveLastRecord();
    EXPECT_TRUE(saves.ExistRecord(3));
    // This empties the whole folder, the file 1005 of store 1 included.
    saves.RemoveAllRecord();
    EXPECT_TRUE(folder->GetFiles().empty());
}

TEST(RecordStore, StoreOneIsThePackagedArchives) {
    const Sandbox sandbox;
    sandbox.Source("Data/xls.dat/text.txt", "a\tb");
    sandbox.Pack();
    RecordStore::Setup();
    RecordStore::SetResourceFiles({"xls"});
    const RecordStore archives = RecordStore::OpenRecordStore(1);
    EXPECT_EQ(archives.ReadRecord(0), packer::WriteArchive({{"text.txt", ToBytes("a\tb")}}));
    // Writing and removing have no effect on this store: record 0 can be read afterwards, although
    // the count is 0 and AddRecord answers -1.
    archives.WriteRecord(0, ToBytes("lost"));
    archives.RemoveAllRecord();
    EXPECT_EQ(archives.AddRecord(0), -1);
    EXPECT_EQ(archives.GetNumRecords(), 0);
    EXPECT_FALSE(archives.ReadRecord(0).empty());
    EXPECT_THROW(archives.ReadRecord(1), ArgumentException);
}

TEST(RecordStore, AllRecordsTravelInOnePiece) {
    const Sandbox sandbox;
    RecordStore::Setup();
    const RecordStore saves = RecordStore::OpenRecordStore(0);
    for (const char* text : {"system", "slot one", "slot two"}) saves.AddRecord(ToBytes(text));
    for (const bool compress : {false, true}) {
        // The list names the records to leave out. Number 1 comes back empty, and "slot two" keeps
        // its number 2.
        const Bytes all = RecordStore::ReadAllRecords({1}, compress);
        saves.RemoveAllRecord();
        RecordStore::WriteAllRecords(all);
        EXPECT_EQ(saves.ReadRecord(0), ToBytes("system"));
        EXPECT_TRUE(saves.ReadRecord(1).empty());
        EXPECT_EQ(saves.ReadRecord(2), ToBytes("slot two"));
    }
    Bytes cut = RecordStore::ReadAllRecords({}, false);
    cut.Resize(cut.Length() - 1);
    saves.WriteRecord(0, ToBytes("newer"));
    // The bundle still has "system" for record 0. As its last byte is missing, it has to fail
    // before a single record is replaced.
    EXPECT_THROW(RecordStore::WriteAllRecords(cut), Exception);
    EXPECT_EQ(saves.ReadRecord(0), ToBytes("newer"));
}

TEST(RecordStore, RecordsOfAnOlderInstallationMoveToFiles) {
    const Sandbox sandbox;
    RecordStore::Setup();
    const RecordStore saves = RecordStore::OpenRecordStore(0);
    saves.WriteRecord(0, ToBytes("system"));
    saves.WriteRecord(1, ToBytes("newer"));
    // These are the bytes as they lie in the file, enciphered and with their checksum, which is
    // the form the preferences hold.
    const Bytes stored = Storage::Read(Storage::MEDIA_RECORDSTORE, true, "0000").value();
    Storage::Delete(Storage::MEDIA_RECORDSTORE, "0000");

    for (const char* key : {"0000", "0001", "0002"}) VarnuPlugin::PutPreference(key, stored);
    RecordStore::PreferencesToFile();
    EXPECT_FALSE(saves.ExistRecord(0));  // so few keys are no saves

    // The fourth key sets off the move; its empty value makes no record 3.
    VarnuPlugin::PutPreference("0003", {});
    RecordStore::PreferencesToFile();
    EXPECT_EQ(saves.ReadRecord(0), ToBytes("system"));
    // The file of record 1 was there already, so it wins over the preference, which would have
    // made it "system".
    EXPECT_EQ(saves.ReadRecord(1), ToBytes("newer"));
    EXPECT_FALSE(saves.ExistRecord(3));
    EXPECT_TRUE(VarnuPlugin::GetPreferenceKeys().empty());
}

// A record that tells its own number, long enough to be caught half written.
Bytes NumberedRecord(int number) {
    // Neighbouring numbers get different letters, so a mixture of two saves equals neither of
    // them.
    return ToBytes(std::to_string(number) + std::string(200000, static_cast<char>('a' + number % 26)));
}

[[noreturn]] void SaveForEver(std::atomic<int>& saved) {
    for (int number = saved + 1;; number++) {
        RecordStore::WriteRecord(0, 1, NumberedRecord(number));
        // The number is noted after the write, so a kill between the two leaves the file one ahead
        // of it.
        saved = number;
    }
}

TEST(RecordStore, AHundredKillsWhileSavingLoseNothing) {
    const Sandbox sandbox;
    RecordStore::Setup();
    // Shared memory stays common to both processes after fork; an ordinary variable would be
    // copied, and the parent would not see the child's progress.
    void* shared = mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    std::atomic<int>& saved = *new (shared) std::atomic<int>(0);
    RecordStore::WriteRecord(0, 1, NumberedRecord(0));

    std::mt19937 random(1);
    for (int i = 0; i < 100; i++) {
        const pid_t child = fork();
        if (child == 0) SaveForEver(saved);
        // Every second one has saved before it is killed, however slow the machine is.
        for (const int before = saved; i % 2 == 0 && saved == before;) usleep(100);
        // The random wait of up to 20 ms lets the kill strike at different points of a save.
        usleep(random() % 20000);
        kill(child, SIGKILL);
        // The child is gone once this returns, so nobody writes while the record is read.
        waitpid(child, nullptr, 0);

        const Bytes record = RecordStore::ReadRecord(0, 1);
        // stoi stops at the first letter and so returns the number at the front.
        const int number = std::stoi(ToText(record));
        ASSERT_TRUE(number == saved || number == saved + 1) << number << " after " << saved;
        ASSERT_EQ(record, NumberedRecord(number));
        // If the last write was finished but not noted, this catches up, so the next child goes on
        // with a fresh number.
        saved = number;
    }
    // The 50 children with an even i have each saved at least once.
    EXPECT_GE(saved, 50);
    // Record 1 alone gives 1 + 1 = 2, so the killed saves have left nothing that counts as a
    // higher record.
    EXPECT_EQ(RecordStore::OpenRecordStore(0).GetNumRecords(), 2);
}

}  // namespace
}  // namespace sorel
