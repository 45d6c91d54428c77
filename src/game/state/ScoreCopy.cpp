/*
 * Brings back chosen parts of the system record from its backup and leaves its other values alone.
 */
#include "game/state/ScoreCopy.h"

#include "game/ids/RecordSlots.h"
#include "game/state/AppData.h"
#include "storage/RecordStore.h"

namespace sorel::game {

bool ScoreCopy::Restore(Property& system) {
    const Bytes stored = RecordStore(RS_SYSTEM).ReadBackup(RSSYS_SYSSAVE);
    if (stored.empty()) return false;
    // Loaded into a separate record, so a copy that fails to load leaves the system record
    // untouched.
    Property copy = AppData::MakeSystemRecord();
    copy.Load(stored);
    system.lngs = copy.lngs;
    for (const int name : {SYSSAVES_HIGHSCORE_NAME, SYSSAVES_MONEY_HIGHSCORE_NAME}) system.strs[name] = copy.strs[name];
    // Takes in whatever block is numbered between these two.
    for (int block = SYSSAVEB_SURVIVAL_LV; block <= SYSSAVEB_EQUIP_LVUP; block++) system.bins[block] = copy.bins[block];
    system.bins[SYSSAVEB_INSTALL] = copy.bins[SYSSAVEB_INSTALL];
    return true;
}

}  // namespace sorel::game
