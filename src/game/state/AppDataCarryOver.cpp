/*
 * Carries progress from one game into the next through blocks in the system save. SaveNextGame
 * packs the tables and the player's data into these blocks, and LoadNextGame unpacks them into a
 * game that has already been set up. The helpers come in pairs of writer and reader that must
 * agree on order and width, since the hand-written blocks hold bare values without names.
 */
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/RowBlocks.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Install.h"
#include "game/state/data/Rebuild.h"
#include "game/state/data/Survival.h"
#include "game/state/data/Trophy.h"
#include "game/state/lib/Lib.h"
#include "storage/RecordStore.h"

namespace sorel::game {
namespace {

// These numbers are stored in the saved book, so renumbering them would change the meaning of
// existing saves.
enum : int { BOOK_UNKNOWN = 0, BOOK_FOUND = 1, BOOK_CAPTURED = 2 };
// The order is the layout of the flag block, which has one byte per flag and no ids. Swapping two
// entries would swap their saved values.
constexpr int CARRIED_FLAGS[] = {Player::FLAG_CAPTURE_EVENT_GROUP, Player::FLAG_HIGH_SPEED};

// Capture outranks a mere find, so a kind that is both is stored as 2.
int BookEntry(const Enemy& kind) {
    if (kind.isCapture_ == YES) return BOOK_CAPTURED;
    return kind.IsFind() ? BOOK_FOUND : BOOK_UNKNOWN;
}

// An unknown entry changes nothing, so whatever the new game already knows about a kind survives.
void TakeBookEntry(Enemy& kind, int entry) {
    if (entry == BOOK_CAPTURED) kind.isCapture_ = YES;
    if (entry == BOOK_FOUND) kind.otherFind_ = YES;
}

Bytes MakeMasters(const Player& player) {
    return MakeBlock([&](OutputStream& os) {
        StreamUtil::WriteInt(os, player.masterList_.Size());
        for (const Ref<Player::Master>& master : player.masterList_) Lib::WriteShortArray(os, *master);
    });
}

// Mirrors MakeMasters: the count first, then one array of shorts per master. Masters are added to
// the player's list and don't replace those in it.
void ReadMasters(const Bytes& block, Player& player) {
    ByteArrayInputStream in(block);
    const int count = Lib::ReadCount(in);
    for (int i = 0; i < count; i++) {
        const Ref<Player::Master> master = MakeRef<Player::Master>(Lib::ReadShortArray(in));
        (*master)[Player::MASTER_HOME_X] = (*master)[Player::MASTER_HOME_Y] = -1;  // its hall was on the old island
        player.masterList_.Add(master);
    }
    // An empty list leaves the flag as it was.
    if (count > 0) player.EventFlagOn(Player::FLAG_MASTER_OK);
}

// Keeps the ids of the main force, in the order of the force. NewGame also tests this block for
// being empty to decide whether there is anything to carry over.
Bytes MakeFrontLine(const Player& player) {
    Vector<int> kinds;
    for (const Ref<Enemy>& member : player.GetForce()) {
        if (member->IsMainForce()) kinds.Add(member->id_);
    }
    return AppData::IntToByteArray(kinds.ToArray());
}

Bytes MakeFlags(const Player& player) {
    return MakeBlock([&](OutputStream& os) {
        for (const int flag : CARRIED_FLAGS)
            StreamUtil::WriteByte(os, static_cast<int>(ToFlag(player.CheckEventFlag(flag))));
    });
}

void ReadFlags(const Bytes& block, Player& player) {
    ByteArrayInputStream in(block);
    for (const int flag : CARRIED_FLAGS) {
        // The byte is read whether or not the flag is set, to stay in step with the next one.
        // Flags are switched on here, never off.
        if (Flag{StreamUtil::ReadByte(in)} == YES) player.EventFlagOn(flag);
    }
}

Bytes MakeInstallTimes(const Table<Install>& installs) {
    return MakeBlock([&](OutputStream& os) {
        StreamUtil::WriteInt(os, installs.Length());
        for (const Install& install : installs) StreamUtil::WriteLong(os, install.getTime_.Get());
    });
}

void ReadInstallTimes(const Bytes& block, const Table<Install>& installs) {
    ByteArrayInputStream in(block);
    const int count = StreamUtil::ReadInt(in);
    // Either side may be longer. With 5 saved times and 7 rows, rows 5 and 6 stay untouched; with
    // 7 times and 5 rows, the last two times are left unread.
    for (int id = 0; id < count && id < installs.Length(); id++) {
        installs[id].getTime_.Set(StreamUtil::ReadLong(in));
        if (installs[id].IsGet()) installs[id].new_ = YES;
    }
}

}  // namespace

void AppData::SaveNextGame() {
    // Working on a copy also keeps the blocks that aren't rebuilt here.
    auto blocks = sysSave_->bins;  // all of them are replaced, or none
    const auto found = [](const auto& row) { return row.find_; };
    const auto owned = [](const auto& row) { return row.GetNum(); };
    blocks[SYSSAVEB_ENEMY_BOOK] = MakeByteRows(enemyList_, BookEntry);
    blocks[SYSSAVEB_SURVIVAL_LV] = MakeByteRows(survivalList_, [](const Survival& tool) { return tool.GetLv(); });
    blocks[SYSSAVEB_TROPHY] = MakeByteRows(trophyList_, found);
    blocks[SYSSAVEB_CONS_ITEM] = MakeByteRows(consList_, owned);
    blocks[SYSSAVEB_EQUIP_ITEM] = MakeByteRows(equipList_, owned);
    blocks[SYSSAVEB_REBUILD] = MakeByteRows(rebuildList_, found);
    blocks[SYSSAVEB_MASTER] = MakeMasters(*player_);
    blocks[SYSSAVEB_MAIN_MEMBAR] = MakeFrontLine(*player_);
    blocks[SYSSAVEB_FLAG] = MakeFlags(*player_);
    blocks[SYSSAVEB_EQUIP_LVUP] = MakeByteRows(equipList_, [](const Equip& equip) { return equip.strengthen_; });
    blocks[SYSSAVEB_INSTALL] = MakeInstallTimes(installList_);
    // Reached once each block has been built, so an exception before this leaves the old set in
    // place.
    sysSave_->bins = std::move(blocks);
    SaveSystem();
    // Has to follow SaveSystem, or the backup would miss the blocks just written.
    RecordStore::Backup(RS_SYSTEM, RSSYS_SYSSAVE);
}

void AppData::LoadNextGame() {
    const auto found = [](auto& row, int8_t flag) { row.find_ = Flag{flag}; };
    // Counts go through Add and not an assignment, so what the new game already gave is taken into
    // account. Loading belongs once in a fresh game.
    const auto owned = [](auto& row, int count) { row.Add(count); };
    // Without a saved book, the new game's own entries stay as they are.
    if (!SystemBlock(SYSSAVEB_ENEMY_BOOK).empty())
        ReadByteRows(SystemBlock(SYSSAVEB_ENEMY_BOOK), enemyList_, TakeBookEntry);
    ReadByteRows(SystemBlock(SYSSAVEB_SURVIVAL_LV), survivalList_, [](Survival& tool, int lv) { tool.SetLv(lv); });
    ReadByteRows(SystemBlock(SYSSAVEB_TROPHY), trophyList_, found);
    ReadByteRows(SystemBlock(SYSSAVEB_CONS_ITEM), consList_, owned);
    ReadByteRows(SystemBlock(SYSSAVEB_EQUIP_ITEM), equipList_, owned);
    ReadByteRows(SystemBlock(SYSSAVEB_REBUILD), rebuildList_, found);
    ReadMasters(SystemBlock(SYSSAVEB_MASTER), *player_);
    ReadFlags(SystemBlock(SYSSAVEB_FLAG), *player_);
    ReadByteRows(SystemBlock(SYSSAVEB_EQUIP_LVUP), equipList_, [](Equip& equip, int lv) { equip.strengthen_ = lv; });
    ReadInstallTimes(SystemBlock(SYSSAVEB_INSTALL), installList_);
}

}  // namespace sorel::game
