/*
 * Keeps the system record, which holds the settings and a summary of every save slot. OpenSystem
 * loads it at the start; if it is missing or damaged, a new one is made and the slot dates are
 * read back from the saved games. That leaves the other summary texts at their defaults, which
 * RepairSlotSummaries fills in from the games. Changes live in sysSave_ and reach the store only
 * through SaveSystem.
 */
#include "app/IApplication.h"
#include "base/runtime/Config.h"
#include "base/runtime/IllegalFileException.h"
#include "base/runtime/Log.h"
#include "codec/EOFException.h"
#include "core/Swallow.h"
#include "core/Text.h"
#include "game/online/VarnuService.h"
#include "game/state/AppData.h"
#include "game/state/PackedGame.h"
#include "game/state/ScoreCopy.h"
#include "storage/RecordStore.h"
#include "storage/Storage.h"

namespace sorel::game {
namespace {

constexpr int ERROR_LOG_LENGTH = 8192;

// Whoever helps the player may still want to look into it.
void KeepDamagedRecord(const std::exception& damage) {
    SwallowAsError(damage, "The system record is set aside");
    const std::string file = RecordStore::GetFileName(RS_SYSTEM, RSSYS_SYSSAVE);
    // Copies the stored bytes as they are, without parsing them. It has to happen before
    // OpenSystem saves the new record over them.
    if (const std::optional<Bytes> stored = Storage::Read(Storage::MEDIA_RECORDSTORE, true, file)) {
        Storage::Write(Storage::MEDIA_RECORDSTORE, true, file + ".damaged", *stored);
    }
}

int DateOfStoredGame(int slot, bool automatic) {
    // A slot without a record is simply empty, and no error is logged for it.
    if (RecordStore(RS_SYSTEM).GetRecordSize(GameRecordId(slot, automatic)) <= 0) return EMPTY_SLOT;
    try {
        const Property record = AppData::ReadGameRecord(slot, automatic);
        return AppData::GetSaveTime(record.ints[SAVEI_YEAR], record.ints[SAVEI_MONTH], record.ints[SAVEI_SEC]);
    } catch (const std::exception& error) {
        Swallow(error, "A saved game can't be listed");
        // One unreadable game counts as an empty slot, so the others can still be listed.
        return EMPTY_SLOT;
    }
}

}  // namespace

Property AppData::MakeSystemRecord() {
    Array<int> ints(SYSSAVEI_END);
    ints[SYSSAVEI_VER] = APPLI_VERSION;
    ints[SYSSAVEI_BGM_LEVEL] = ints[SYSSAVEI_SE_LEVEL] = 3;
    ints[SYSSAVEI_SCREEN_ORIENTATION] = -1;
    for (const int on : {SYSSAVEI_CUR_SELECT_TYPE, SYSSAVEI_PADMODE, SYSSAVEI_SPARE_ON, SYSSAVEI_USER_AGREEMENT,
                         SYSSAVEI_INSTALL_BONUS_TALK}) {
        ints[on] = 1;
    }
    Array<std::string> strs(SYSSAVES_END);
    strs[SYSSAVES_HIGHSCORE_NAME] = strs[SYSSAVES_MONEY_HIGHSCORE_NAME] = "記録がありません";
    for (int slot = 0; slot < SAVE_SLOTS; slot++) {
        for (const bool automatic : {false, true}) {
            // Dates start as EMPTY_SLOT because RepairSlotSummaries takes any other value for a
            // saved game.
            ints[SlotDate(slot, automatic)] = EMPTY_SLOT;
            strs[SlotMoney(slot, automatic)] = "50";
        }
    }
    return {Array<Property>(), ints, Array<int64_t>(SYSSAVEL_END), strs,
            Array<std::optional<Bytes>>(SYSSAVEB_END, Bytes())};
}

void AppData::InitSystemSaveData() {
    sysSave_ = MakeOwn<Property>(MakeSystemRecord());
    if (Config::MUTE_SE && platform_.starts_with("ap")) sysSave_->ints[SYSSAVEI_SE_LEVEL] = 0;
}

bool AppData::LoadSystem() {
    // An empty record is what a first start leaves that was cut short.
    const Bytes stored = RecordStore::ReadRecord(RS_SYSTEM, RSSYS_SYSSAVE);
    // Returns before sysSave_ is touched, and OpenSystem then goes on as if there were no record.
    if (stored.empty()) return false;
    InitSystemSaveData();
    sysSave_->Load(stored);
    return true;
}

void AppData::SaveSystem() {
    IApplication::RunOnUiThread(
        [this] {
            VarnuService& service = VarnuService::GetInstance();
            // The service holds the current state of its block, so it is fetched at each save.
            // Until the service is initialised, the block that was loaded is written back
            // unchanged.
            if (service.IsInit()) sysSave_->bins[SYSSAVEB_VARNU_SERVICE] = service.Write();
            RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SYSSAVE, sysSave_->ToByteArray());
        },
        true);
}

// A disk that can't be read is no damage: that failure goes on, and the record stays.
void AppData::OpenSystem() {
    try {
        if (LoadSystem()) return;
    } catch (const IllegalFileException& damage) {
        KeepDamagedRecord(damage);
    } catch (const EOFException& damage) {
        KeepDamagedRecord(damage);
    } catch (const OverflowException& damage) {  // a negative length
        KeepDamagedRecord(damage);
    } catch (const FormatException& damage) {
        KeepDamagedRecord(damage);
    }
    const RecordStore store = RecordStore::OpenRecordStore(RS_SYSTEM);
    // Adds empty records until each id below RSSYS_END exists. Records that are there already,
    // such as saved games, stay.
    for (int count = store.GetNumRecords(); count < RSSYS_END; count++) store.AddRecord(0);
    // Needed even after LoadSystem has made a record, since a load that failed midway may have
    // left it half filled.
    InitSystemSaveData();
    for (int slot = 0; slot < SAVE_SLOTS; slot++) {
        for (const bool automatic : {false, true}) {
            sysSave_->ints[SlotDate(slot, automatic)] = DateOfStoredGame(slot, automatic);
        }
    }
    // The copy is a help, not a condition: without it the start goes on with the new record.
    try {
        ScoreCopy::isShown = ScoreCopy::Restore(*sysSave_);
    } catch (const std::exception& error) {
        Swallow(error, "The system record's copy can't be read either");
    }
    SaveSystem();
}

void AppData::RepairSlotSummaries() {
    for (int slot = 0; slot < SAVE_SLOTS; slot++) {
        for (const bool automatic : {false, true}) {
            const bool listed = sysSave_->ints[SlotDate(slot, automatic)] != EMPTY_SLOT;
            // A slot with a date but no name was listed by OpenSystem from the date alone, or was
            // never completed. Empty slots and complete ones are passed over.
            if (!listed || !sysSave_->strs[SlotName(slot, automatic)].empty()) continue;
            try {
                ListInSlot(slot, automatic, TryGame(ReadGameRecord(slot, automatic)));
                // Saved after each slot, so a later game that can't be read doesn't undo this one.
                SaveSystem();
            } catch (const std::exception& error) {
                Swallow(error, "A saved game can't be listed");
            }
        }
    }
}

// Gives a reference, so an absent block needs an empty one that outlives the call. A reference to
// a real block holds only until sysSave_ or that block is replaced.
const Bytes& AppData::SystemBlock(int slot) const {
    static const Bytes NONE;
    const std::optional<Bytes>& block = sysSave_->bins[slot];
    return block ? *block : NONE;
}

void AppData::AddErrorLog(const std::string& log) {
    Log::Info(log);
    try {
        std::string& errors = sysSave_->strs[SYSSAVES_ERROR];
        // When the text grows beyond 8192, its oldest part is dropped.
        errors = text::Last(errors + log, ERROR_LOG_LENGTH);
        SaveSystem();
    } catch (const std::exception& error) {
        // A failure to save ends here, so that reporting an error never raises another one in the
        // caller.
        Swallow(error, "AddErrorLog");
    }
}

}  // namespace sorel::game
