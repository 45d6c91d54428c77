// The saves of the game's previous generation: images of its memory, little-endian, with everything at a fixed place.
#include "base/java/JString.h"
#include "base/runtime/Config.h"
#include "game/state/AppData.h"
#include "game/state/RowBlocks.h"
#include "game/state/lib/Lib.h"
#include "platform/bridge/OtherPlatforms.h"
#include "storage/RecordStore.h"

namespace sorel::game {
namespace {

// The old order of the slots was: automatic and manual of the first, then of the second.
constexpr std::array SLOT_TO_RECORD = {RSSYS_AUTO1, RSSYS_SAVE1, RSSYS_AUTO2, RSSYS_SAVE2};
// The index is the old place and the value the new one: old int 6 goes to place 8, old 7 to 6, old
// 8 to 9 and old 9 to 7. The rest stay. No value occurs twice, so no int overwrites another.
constexpr std::array INT_MAP = {0, 1, 2, 3, 4, 5, 8, 6, 9, 7, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23};
// Read like INT_MAP. Old texts 2 to 9 alternated between two groups, which are now apart: the even
// ones go to places 6 to 9, the odd ones to 2 to 5.
constexpr std::array STR_MAP = {0, 1, 6, 2, 7, 3, 8, 4, 9, 5, 10, 11};
constexpr int TEXT_SIZE = 64;

// Places of the system record that nothing reads.
constexpr int SYSSAVEB_OLD_SPARE = 11, SYSSAVEB_OLD_PURCHASES = 13, SYSSAVEB_OLD_EXTRA = 15;

// Offsets in "CONFIGDATA".
namespace config {
// The tables follow each other without gaps up to the blocks: 24 ints of 4 bytes from 40 end at
// 136, and 12 texts of 64 bytes from 168 end at 936, where the 12 block sizes begin.
constexpr int BOOK_SIZE = 32, EXTRA_SIZE = 36, INTS = 40, LONGS = 136, TEXTS = 168, BLOCK_SIZES = 936, BLOCKS = 984,
              BOOK = 6104, EXTRA = 7128;
constexpr int BLOCK_COUNT = 12, BLOCK_STRIDE = 256;
}  // namespace config

// Offsets in a "SAVEDATA".
namespace slot {
// The 15 ints end at 4448, where the long begins. The text's 64 bytes from 4456 end at 4520, where
// the block sizes begin.
constexpr int EVENTS = 76, INTS = 4388, LONG = 4448, TEXT = 4456, BLOCK_SIZES = 4520;
constexpr int EVENT_COUNT = 539, INT_COUNT = 15, BLOCK_COUNT = 20;
}  // namespace slot

// Lengths come from the image itself, so a negative or excessive one has to be expected. The check
// subtracts instead of adding the two numbers, because a huge length could overflow the sum and
// pass. The result only views the image: whoever keeps it makes Bytes of it.
std::span<const uint8_t> Slice(const Bytes& image, int offset, int length) {
    if (length < 0 || offset > image.Length() || length > image.Length() - offset) {
        throw FormatException(fmt::format("An old save has no {} bytes at {}.", length, offset));
    }
    return std::span<const uint8_t>(image).subspan(offset, length);
}

// The index counts values, not bytes: index 3 at offset 40 reads the four bytes from 52.
int IntAt(const Bytes& image, int offset, int index = 0) {
    ByteArrayInputStream in(Slice(image, offset + 4 * index, 4));
    return StreamUtil::ReadIntLE(in);
}

int64_t LongAt(const Bytes& image, int offset, int index = 0) {
    ByteArrayInputStream in(Slice(image, offset + 8 * index, 8));
    return StreamUtil::ReadLongLE(in);
}

std::string TextAt(const Bytes& image, int offset, int index = 0) {
    return JString::New(Bytes(Slice(image, offset + TEXT_SIZE * index, TEXT_SIZE)));
}

void LogValues(const std::string& name, const auto& values) {
    for (int i = 0; i < values.Length(); i++) Log::Info(fmt::format("{}[{}] {}", name, i, values[i]));
}

// Blocks are logged by length only, and an absent one counts as 0 bytes.
void LogRecord(const std::string& prefix, const Property& record) {
    if (!Config::PRINT) return;
    LogValues(prefix + "ints", record.ints);
    for (const Property& counts : record.pros) LogValues("eventNum", counts.ints);
    LogValues(prefix + "lngs", record.lngs);
    LogValues(prefix + "strs", record.strs);
    for (int i = 0; i < record.bins.Length(); i++) {
        Log::Info(fmt::format("{}bins[{}] {} bytes", prefix, i, record.bins[i] ? record.bins[i]->Length() : 0));
    }
}

// Writes into arrays that must have their full size already, which is why ConvertAll calls
// InitSystemSaveData first.
void ConvertSystem(const Bytes& image, Property& system) {
    for (int i = 0; i < std::ssize(INT_MAP); i++) system.ints[INT_MAP[i]] = IntAt(image, config::INTS, i);
    // The old number counted automatic and manual saves separately, as in SLOT_TO_RECORD. So 0 and
    // 1 become the first slot, 2 and 3 the second.
    system.ints[SYSSAVEI_CURRENT_SAVE] = system.ints[SYSSAVEI_CURRENT_SAVE] > 1 ? 1 : 0;
    for (int i = 0; i < SYSSAVEL_END; i++) system.lngs[i] = LongAt(image, config::LONGS, i);
    for (int i = 0; i < std::ssize(STR_MAP); i++) {
        const std::string padded = TextAt(image, config::TEXTS, i);
        // Cuts the zeros that fill the field up. For a text of zeros alone the search gives npos,
        // and npos + 1 wraps to 0, which leaves an empty string.
        system.strs[STR_MAP[i]] = padded.substr(0, padded.find_last_not_of('\0') + 1);
    }
    for (int i = 0; i < config::BLOCK_COUNT; i++) {
        // Each block has a fixed place but its own length: block 2 begins at 984 + 2 * 256 = 1496,
        // and its size is the third int from 936.
        const Bytes block(
            Slice(image, config::BLOCKS + config::BLOCK_STRIDE * i, IntAt(image, config::BLOCK_SIZES, i)));
        // These two keep their length but not their content.
        system.bins[i] = i == SYSSAVEB_MASTER || i == SYSSAVEB_OLD_SPARE ? Bytes(block.Length()) : block;
    }
    system.bins[SYSSAVEB_ENEMY_BOOK] = Bytes(Slice(image, config::BOOK, IntAt(image, config::BOOK_SIZE)));
    system.bins[SYSSAVEB_OLD_EXTRA] = Bytes(Slice(image, config::EXTRA, IntAt(image, config::EXTRA_SIZE)));
    LogRecord("sysSave_.", system);
}

// The client's record began as it does now. Its newer half is given without counters, tasks or lineup.
Bytes ConvertClient(const Bytes& old) {
    ByteArrayInputStream in(old);
    return MakeBlock([&](OutputStream& os) {
        // Each line reads a field and writes it at once, so the order of the lines is the layout
        // of both records and can't be changed.
        StreamUtil::WriteByte(os, StreamUtil::ReadByte(in));      // version
        StreamUtil::WriteString(os, StreamUtil::ReadString(in));  // user id
        StreamUtil::WriteString(os, StreamUtil::ReadString(in));  // friend id
        StreamUtil::WriteByte(os, StreamUtil::ReadByte(in));      // account type
        StreamUtil::WriteInt(os, StreamUtil::ReadInt(in));        // start count
        StreamUtil::WriteLong(os, StreamUtil::ReadLong(in));      // reserved
        StreamUtil::WriteInt(os, StreamUtil::ReadInt(in));        // flags
        os.Write(Bytes(2));                                       // the two lists of counters
        StreamUtil::WriteInt(os, 0);                              // the queue
        for (const int emptyBlock : {0, 6, 2}) StreamUtil::Write(os, Bytes(emptyBlock), true);
    });
}

void ConvertMemo(const Bytes& image, Property& system) {
    constexpr int PURCHASES = 0, CLIENT = 2;
    ByteArrayInputStream in(image);
    // The three lists aren't kept, but they have to be read through, since the blocks begin only
    // where the last string ends.
    for (int left = Lib::ReadCount(in); left > 0; left--) StreamUtil::ReadInt(in);
    for (int left = Lib::ReadCount(in); left > 0; left--) StreamUtil::ReadLong(in);
    for (int left = Lib::ReadCount(in); left > 0; left--) StreamUtil::ReadString(in);
    for (int i = 0, count = Lib::ReadCount(in); i < count; i++) {
        // Read for every index, also for those that aren't kept, because the next block begins
        // where this one ends.
        const Bytes block = StreamUtil::Read(in, true).value_or(Bytes());
        if (i == PURCHASES) system.bins[SYSSAVEB_OLD_PURCHASES] = block;
        if (i == CLIENT) system.bins[SYSSAVEB_VARNU_SERVICE] = ConvertClient(block);
    }
}

Property ConvertGame(const Bytes& image, const Bytes& blocks) {
    Property record = AppData::MakeGameRecord();
    // Replaces the ints of the new record, so none of its starting values remain beyond the 15
    // that are copied.
    record.ints = Array<int>(SAVEI_END);
    for (int i = 0; i < slot::INT_COUNT; i++) record.ints[i] = IntAt(image, slot::INTS, i);
    // These two are set after the copy, so that no old int stays in their places.
    record.ints[SAVEI_FORMAT_REVISION] = 0;
    record.ints[SAVEI_RESTORE_OLD_LOAD] = 1;
    Array<int> counts(slot::EVENT_COUNT);
    for (int i = 0; i < counts.Length(); i++) counts[i] = IntAt(image, slot::EVENTS, i);
    record.pros[SAVEP_EVENT_NUM].ints = counts;
    record.lngs[SAVEL_MONEY] = LongAt(image, slot::LONG);
    record.strs[SAVES_NAME] = TextAt(image, slot::TEXT);
    record.bins.Resize(slot::BLOCK_COUNT);
    // The blocks lie end to end in the second image, while their sizes are in the first. With
    // sizes of 100 and 40, the third block begins at 140.
    for (int i = 0, offset = 0; i < slot::BLOCK_COUNT; i++) {
        record.bins[i] = Bytes(Slice(blocks, offset, IntAt(image, slot::BLOCK_SIZES, i)));
        offset += record.bins[i]->Length();
    }
    LogRecord("", record);
    return record;
}

// A source without a value counts as an empty image and is passed over. The system record has to
// come before the memo: InitSystemSaveData makes a new record, and blocks that ConvertMemo had put
// in would be lost.
void ConvertAll(AppData& apdat, const AppData::OldSaveSource& source) {
    const auto imageOf = [&](const std::string& name) { return source(name).value_or(Bytes()); };
    if (const Bytes image = imageOf("CONFIGDATA"); !image.empty()) {
        apdat.InitSystemSaveData();
        ConvertSystem(image, *apdat.sysSave_);
        apdat.SaveSystem();
    }
    if (const Bytes image = imageOf("MEMO_DATE"); !image.empty()) ConvertMemo(image, *apdat.sysSave_);
    for (size_t n = 0; n < SLOT_TO_RECORD.size(); n++) {
        const Bytes image = imageOf(fmt::format("SAVEDATA{}", n));
        const Bytes blocks = imageOf(fmt::format("SAVEBINS{}", n));
        // A slot needs both of its images, since neither holds a whole game.
        if (image.empty() || blocks.empty()) continue;
        Log::Info(fmt::format("--- OLD_DATA[{}]\t{}/{} ---", n, image.Length(), blocks.Length()));
        RecordStore::WriteRecord(RS_SYSTEM, SLOT_TO_RECORD[n], ConvertGame(image, blocks).ToByteArray());
    }
}

}  // namespace

void AppData::RestorationData(bool forcingRestore) { RestorationData(forcingRestore, RecordUtil::GetOldSave); }

void AppData::RestorationData(bool forcingRestore, const OldSaveSource& source) {
    Log::Info("[ 復旧処理確認 ]");
    if (!forcingRestore && sysSave_->ints[SYSSAVEI_RESTORATION_DATA] != 0) {
        Log::Info("[ 復旧済み ]");
        return;
    }
    Log::Info("[ 復旧処理開始 ]");
    // Taken before ConvertAll, which may replace the record and then fail halfway. Only the system
    // record is put back from it; games already written to the store stay there.
    const Property before = *sysSave_;
    try {
        ConvertAll(*this, source);
        Log::Info("RestorationData[OK]");
    } catch (const std::exception& error) {
        Swallow(error, "The old saves can't be converted");
        *sysSave_ = before;
    }
    Log::Info("[ 復旧処理終了 ]");
    // Set after a failure too, so that the conversion isn't tried again at the next start unless
    // it is forced. It has to follow ConvertAll, whose new system record would lose it. The save
    // also stores what ConvertMemo changed.
    sysSave_->ints[SYSSAVEI_RESTORATION_DATA] = 1;
    SaveSystem();
}

}  // namespace sorel::game
