/*
 * Turns bytes from a server into a system record, games and scratch pads, and later writes them to
 * this device. The two factories read the blocks in a fixed order and load each record that isn't
 * empty as a test; a bad one throws before anything is stored. Write then stores the scratch pads,
 * the games with their summaries and, last, the system record.
 */
#include "game/online/ReceivedSave.h"

#include "base/runtime/Config.h"
#include "codec/ByteArrayInputStream.h"
#include "game/screens/start/BootForm.h"
#include "storage/RecordStore.h"
#include "storage/ScratchPad.h"

namespace sorel::game {
namespace {

using SlotSummary = AppData::SlotSummary;

// A missing block reads as an empty one. AddSystem refuses that, while ReadAllRecords takes it for
// an empty slot.
Bytes ReadBlock(InputStream& stream) { return StreamUtil::Read(stream, true).value_or(Bytes()); }

bool IsContainer(const Bytes& file) {
    constexpr std::string_view MARK = SaveContainer::MARK;
    // The length test comes first, and it also makes the kind byte and the rest of the file valid
    // to read in FromSupport.
    return file.Length() >= SaveContainer::HEADER_SIZE && std::equal(MARK.begin(), MARK.end(), file.begin());
}

// After a start that failed there are no tables to load a game with. The next start then finds its name and money.
SlotSummary Examine(const Bytes& stored) {
    Property record = AppData::MakeGameRecord();
    record.Load(stored);
    const std::optional<Bytes>& player = record.bins[SAVEB_PLAYER];
    // A record may load and still have no player block, and then there is nothing to play.
    if (!player || player->empty()) throw FormatException("A received record holds no game.");
    AppData& apdat = AppData::GetInstance();
    if (apdat.frmBoot_->state_ == BootForm::STATE_FINISH) return apdat.TryGame(std::move(record));
    return {AppData::GetSaveTime(record.ints[SAVEI_YEAR], record.ints[SAVEI_MONTH], record.ints[SAVEI_SEC]), "",
            std::to_string(record.lngs[SAVEL_MONEY])};
}

SlotSummary GetSummary(const Property& system, int slot, bool automatic) {
    return {system.ints[SlotDate(slot, automatic)], system.strs[SlotName(slot, automatic)],
            system.strs[SlotMoney(slot, automatic)]};
}

void SetSummary(Property& system, int slot, bool automatic, const SlotSummary& summary) {
    system.ints[SlotDate(slot, automatic)] = summary.date;
    system.strs[SlotName(slot, automatic)] = summary.name;
    system.strs[SlotMoney(slot, automatic)] = summary.money;
}

}  // namespace

ReceivedSave ReceivedSave::FromSupport(const Bytes& file) {
    ReceivedSave save;
    if (!IsContainer(file)) {
        save.AddGame(0, false, file);
        return save;
    }
    // The kind is a signed byte: 0xFF means -1, all records. Without the cast it would read as 255
    // and pass for a single game.
    const int kind = static_cast<int8_t>(file[SaveContainer::HEADER_SIZE - 1]);
    ByteArrayInputStream stream(std::span<const uint8_t>(file).subspan(SaveContainer::HEADER_SIZE));
    if (kind >= SaveContainer::KIND_SAVE) {
        // A single game goes to the first manual slot wherever it came from: kind 13, the
        // automatic save of slot 3, lands there too.
        save.AddGame(0, false, ReadBlock(stream));
    } else if (kind == SaveContainer::KIND_SCRATCH_PADS) {
        // The position in the list is the pad's number, so a missing block must still be added to
        // hold its place.
        for (int pad = 0; pad < 2; pad++) save.scratchPads_.push_back(StreamUtil::Read(stream, true));
    } else if (kind != SaveContainer::KIND_ALL) {
        throw FormatException(fmt::format("A received save is of the unknown kind {}.", kind));
    } else if (Config::APPLI_TYPE == Config::APPLITYPE_DOCOMO) {
        save.scratchPads_.push_back(StreamUtil::Read(stream, true));
    } else {
        save.ReadAllRecords(stream);
    }
    return save;
}

ReceivedSave ReceivedSave::FromMigration(const Bytes& blocks) {
    ReceivedSave save;
    ByteArrayInputStream stream(blocks);
    save.AddSystem(ReadBlock(stream));
    save.AddGame(0, false, ReadBlock(stream));
    return save;
}

// The blocks follow one another without labels: the system record, the manual slots, then the
// automatic ones. Each has to be read even when it is empty, or the later ones would land in the
// wrong slots.
void ReceivedSave::ReadAllRecords(InputStream& stream) {
    AddSystem(ReadBlock(stream));
    for (const bool automatic : {false, true}) {
        for (int slot = 0; slot < SAVE_SLOTS; slot++) {
            if (Bytes record = ReadBlock(stream); !record.empty()) {
                AddGame(slot, automatic, std::move(record));
            } else {
                // An empty slot is listed too, so that Write replaces this device's game there
                // with an empty record and the summary of a fresh system record.
                games_.push_back({slot, automatic, {}, GetSummary(AppData::MakeSystemRecord(), slot, automatic)});
            }
        }
    }
}

void ReceivedSave::AddSystem(const Bytes& record) {
    if (record.empty()) throw FormatException("A received system record is empty.");
    system_ = AppData::MakeSystemRecord();
    system_->Load(record);
}

void ReceivedSave::AddGame(int slot, bool automatic, Bytes record) {
    // Examine uses the application's state, so it runs on the UI thread while the calling thread
    // waits. The record may be moved only after that.
    SlotSummary summary = UiThread::Run([&] { return Examine(record); }, true);
    games_.push_back({slot, automatic, std::move(record), std::move(summary)});
}

// The slots that don't come with a foreign system record keep this device's games, and so its summaries.
void ReceivedSave::Write() const {
    for (int pad = 0; pad < std::ssize(scratchPads_); pad++) ScratchPad::WriteByteArray(pad, 0, scratchPads_[pad]);
    // Scratch pads alone leave the system record untouched.
    if (games_.empty()) return;
    AppData& apdat = AppData::GetInstance();
    // The device's own system record must be open even after a failed start, as its summaries are
    // needed below.
    if (!apdat.sysSave_) apdat.OpenSystem();
    Property& system = *apdat.sysSave_;
    for (const Game& game : games_) {
        RecordStore::WriteRecord(RS_SYSTEM, GameRecordId(game.slot, game.automatic), game.record);
        SetSummary(system, game.slot, game.automatic, game.summary);
    }
    if (system_) {
        // The received games' summaries are already in the own record when it is swapped out, so
        // copying all summaries back covers old and new games alike. If a migration brings a
        // system record and slot 0, slot 0 shows the new game and slot 1 still shows this
        // device's.
        const Property own = std::exchange(system, *system_);
        for (const bool automatic : {false, true}) {
            for (int slot = 0; slot < SAVE_SLOTS; slot++) {
                SetSummary(system, slot, automatic, GetSummary(own, slot, automatic));
            }
        }
    }
    apdat.SaveSystem();
}

}  // namespace sorel::game
