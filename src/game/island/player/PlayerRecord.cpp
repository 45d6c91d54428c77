/*
 * Writes the player's part of a saved game and reads it back. The record carries no field names,
 * so Save and Load must go through the same fields in the same order and form; the field lists and
 * the paired helpers keep the two in step. Most parts are restored at once, but the player's
 * character is only an index into the residents. LoadFinal turns that into a reference, and has to
 * be called after the residents have been loaded.
 */
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "codec/StreamUtil.h"
#include "game/battle/BattleForm.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/Vehicle.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/RowTools.h"
#include "game/state/events/DelayEvent.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {
namespace {

using S = StreamUtil;

// The fields that lie side by side in the record as plain ints, for a Player and for a const one.
auto TripFields(auto& p) {
    // The order in these lists is the order in the record, for both directions. Moving, adding or
    // removing an entry shifts everything behind it, and records already saved would be misread.
    return std::array{&p.currentMapIndex_, &p.state_, &p.searchIslandIndex_, &p.searchAreaIndex_};
}
auto StripFields(auto& p) {
    return std::array{&p.sailingBottomState_, &p.sailingBottomHeight_, &p.sailingBottomFrame_};
}
auto HeliCursorShopFields(auto& p) {
    return std::array{&p.heliState_,        &p.heliGoIsland_,     &p.heliStep_,        &p.heliPosX_,
                      &p.heliPosY_,         &p.heliHeight_,       &p.heliFrame_,       &p.heliWait_,
                      &p.heliGoalX_,        &p.heliGoalY_,        &p.heliGoalHeight_,  &p.heliInvestType_,
                      &p.searchMapCursorX_, &p.searchMapCursorY_, &p.shoppingEquipLv_, &p.shoppingItemLv_,
                      &p.shoppingChipLv_};
}
auto CounterFields(auto& p) { return std::array{&p.searchIslandReturnTime_, &p.allCaptureNum_, &p.allGuestVisitNum_}; }
auto PlayFields(auto& p) { return std::array{&p.playTime_, &p.destroyTeam_}; }
auto PointBooks(auto& p) { return std::array{&p.foodPointTable_, &p.woodPointTable_, &p.goldPointTable_}; }

void WriteInts(OutputStream& os, const auto& fields) {
    for (const int* field : fields) S::WriteInt(os, *field);
}
void ReadInts(InputStream& is, const auto& fields) {
    for (int* field : fields) *field = S::ReadInt(is);
}

// The last argument is a pointer to a member function, so one loop serves enemies, events and
// vehicles. The count goes first, because nothing marks the end of a list.
template <class T, class Write>
void WriteObjects(OutputStream& os, const Vector<Ref<T>>& list, Write write) {
    S::WriteInt(os, list.Size());
    for (const Ref<T>& item : list) ((*item).*write)(os);
}
// Each item is made empty and then reads its own fields. Items are added behind those already in
// the list.
template <class T, class Read>
void ReadObjects(InputStream& is, Vector<Ref<T>>& list, Read read) {
    for (int left = Lib::ReadCount(is); left > 0; left--) {
        const Ref<T> item = MakeRef<T>();
        ((*item).*read)(is);
        list.Add(item);
    }
}

template <class Row>
void WriteRows(OutputStream& os, const Vector<Ref<Row>>& rows) {
    S::WriteInt(os, rows.Size());
    for (const Ref<Row>& row : rows) Lib::WriteArray(os, *row);
}
// Unlike the objects above, a row is nothing but an array, so it is built straight from the array
// that was read.
template <class Row>
void ReadRows(InputStream& is, Vector<Ref<Row>>& rows) {
    for (int left = Lib::ReadCount(is); left > 0; left--) rows.Add(MakeRef<Row>(Lib::ReadArray<Row>(is)));
}

void WriteCaskets(OutputStream& os, const Player& player) {
    S::WriteInt(os, player.reserveCasket_.Size());
    for (const Player::Casket& casket : player.reserveCasket_) {
        S::WriteInt(os, casket.type);
        Lib::WriteIntArray(os, casket.contents);
    }
}
void ReadCaskets(InputStream& is, Player& player) {
    for (int left = Lib::ReadCount(is); left > 0; left--) {
        const int type = S::ReadInt(is);
        player.reserveCasket_.Add({type, Lib::ReadIntArray(is)});
    }
}

void WriteEventFlags(OutputStream& os, const Player& player) {
    S::WriteInt(os, player.eventFlag_.Length());
    for (const Flag flag : player.eventFlag_) WriteFlag(os, flag);
}
// A flag that the record doesn't know yet is off.
void ReadEventFlags(InputStream& is, Player& player) {
    player.eventFlag_ = Array<Flag>(Player::FLAG_END, NO);
    const int count = Lib::ReadCount(is);
    // All stored flags are read, even those from FLAG_END on, or the next field would start in the
    // middle of them. If the record has two more flags than FLAG_END, those two are read and
    // dropped.
    for (int i = 0; i < count; i++) {
        const Flag flag = ReadFlag(is);
        if (i < Player::FLAG_END) player.eventFlag_[i] = flag;
    }
}

void WriteBooks(OutputStream& os, const Player& player) {
    // The point books are interleaved: row 0 of food, wood and gold, then row 1 of each, and so
    // on. The money rows follow in a run of their own. ReadBooks needs the same nesting.
    for (int row = 0; row < Player::BOOK_ROWS; row++) {
        for (const Player::Book<int>* book : PointBooks(player)) Lib::WriteIntDoubleArray(os, (*book)[row]);
    }
    for (int row = 0; row < Player::BOOK_ROWS; row++) Lib::WriteLongDoubleArray(os, player.moneyTable_[row]);
}
void ReadBooks(InputStream& is, Player& player) {
    // The books get their full size first, as the rows are then assigned by index.
    for (Player::Book<int>* book : PointBooks(player)) book->Resize(Player::BOOK_ROWS);
    player.moneyTable_.Resize(Player::BOOK_ROWS);
    for (int row = 0; row < Player::BOOK_ROWS; row++) {
        for (Player::Book<int>* book : PointBooks(player)) (*book)[row] = Lib::ReadIntDoubleArray(is);
    }
    for (int row = 0; row < Player::BOOK_ROWS; row++) player.moneyTable_[row] = Lib::ReadLongDoubleArray(is);
}

// Up to 65,536 rows are written in the middle of play, so they go out as one block, each in the form of a long array.
void WriteCoinHistory(OutputStream& os, const Player& player) {
    constexpr uint8_t ROW_HEAD[] = {0, 0, 0, 0, 4};  // not null, four elements
    // That is 5 + 4 * 8 = 37 bytes a row, so 65,536 rows make a block of 2,424,832 bytes.
    constexpr int ROW_BYTES = sizeof ROW_HEAD + 4 * sizeof(int64_t);
    const int count = static_cast<int>(player.coinHistory_.size());
    Bytes block(count * ROW_BYTES);
    uint8_t* out = block.data();
    for (const Player::CoinHistory& row : player.coinHistory_) {
        out = std::ranges::copy(ROW_HEAD, out).out;
        for (const int64_t value : {row.time, row.source, row.before, row.after}) {
            // The highest byte goes first: 258 becomes six zero bytes, then 1 and 2.
            for (int shift = 56; shift >= 0; shift -= 8) *out++ = static_cast<uint8_t>(value >> shift);
        }
    }
    S::WriteInt(os, count);
    S::Write(os, block);
}
// A damaged row is left out: no calendar could name its day, and the game could never be saved again.
void ReadCoinHistory(InputStream& is, Player& player) {
    constexpr int64_t END_OF_CALENDAR = 253'402'300'800'000;
    for (int left = Lib::ReadCount(is); left > 0; left--) {
        const Array<int64_t> row = Lib::ReadLongArray(is);
        // The row has been read in full by now, so skipping it leaves the stream at the start of
        // the next one. The rows kept stay in their saved order.
        if (row.empty() || row[0] < 0 || row[0] >= END_OF_CALENDAR) continue;
        player.coinHistory_.push_back({row[0], row[1], row[2], row[3]});
    }
}

void SkipReservedTexts(InputStream& is) {
    if (is.Available() <= 0) return;
    // Save writes a count of 0 here. Texts in a record that has some are read and dropped, so that
    // the fields behind them are found.
    for (int left = Lib::ReadCount(is); left > 0; left--) S::ReadString(is);
}

// Only its id is stored: another island looks the same at every visit.
Ref<Map> ReadSearchMap(InputStream& is) {
    const int id = S::ReadInt(is);
    if (id == -1) return nullptr;
    if (Config::DEBUG) Log::Info("マップロード");
    return Map::CreateMap(id, false);
}

}  // namespace

void Player::Save(OutputStream& os) const {
    S::WriteLong(os, money_);
    Lib::WriteIntArray(os, researchPoint_);
    WriteObjects(os, enemyBox_, &Enemy::BoxSave);
    S::WriteInt(os, forceIndex_);
    GetHomeMap()->Save(os);
    S::WriteInt(os, GetSearchMap() ? GetSearchMap()->id_ : -1);
    WriteInts(os, TripFields(*this));
    // The character is saved with the residents, so only its place in that list goes here. Storing
    // it whole would give two separate people after loading. LoadFinal takes -1 as nobody.
    S::WriteInt(os, AppData::GetInstance().humans_[HUMAN_RESIDENT].IndexOf(human_));
    S::WriteFloat(os, sailingMoveLengthNow_);
    S::WriteFloat(os, sailingMoveLengthMax_);
    WriteInts(os, StripFields(*this));
    WriteObjects(os, delayEventStock_, &DelayEvent::Save);
    // The flag tells Load whether a run follows, as the bytes themselves wouldn't show it.
    WriteFlag(os, ToFlag(searchCourse_ != nullptr));
    if (searchCourse_) searchCourse_->Save(os);
    WriteCaskets(os, *this);
    WriteEventFlags(os, *this);
    WriteObjects(os, captureEnemy_, &Enemy::BoxSave);
    WriteInts(os, HeliCursorShopFields(*this));
    WriteObjects(os, tourVehicle_, &Vehicle::Save);
    WriteInts(os, CounterFields(*this));
    WriteRows(os, trophyEvent_);
    WriteBooks(os, *this);
    WriteInts(os, PlayFields(*this));
    WriteRows(os, masterList_);
    WriteRows(os, mapEnemy_);
    S::WriteInt(os, mapApperEnemyCount_);
    S::WriteString(os, islandName_);
    Lib::WriteIntArray(os, guestNum_);
    S::WriteInt(os, 0);  // the reserved texts
    WriteFlag(os, autoBattleMode_);
    // A battle that isn't whole is saved as if there were none.
    const bool fighting = frmBattle_ && frmBattle_->IsWhole();
    WriteFlag(os, ToFlag(fighting));
    if (fighting) frmBattle_->Save(os);
    WriteFlag(os, autoCapture_);
    // This has to stay behind the other fields: Load reads it only from version 1 on, and a record
    // of version 0 ends before it.
    WriteCoinHistory(os, *this);
}

// Mirrors Save step by step. Lists are added to, and a run or battle missing from the record
// leaves its pointer untouched, so this expects a Player that holds no game yet.
void Player::Load(InputStream& is) {
    money_ = S::ReadLong(is);
    researchPoint_ = Lib::ReadIntArray(is);
    ReadObjects(is, enemyBox_, &Enemy::BoxLoad);
    forceIndex_ = S::ReadInt(is);
    map_[MAP_HOME] = Map::Load(is);
    map_[MAP_SEARCH] = ReadSearchMap(is);
    ReadInts(is, TripFields(*this));
    // Kept as a number until LoadFinal, when the residents can be looked up.
    loadHumanTmpIndex_ = S::ReadInt(is);
    sailingMoveLengthNow_ = Lib::ReadFloat(is);
    sailingMoveLengthMax_ = Lib::ReadFloat(is);
    ReadInts(is, StripFields(*this));
    ReadObjects(is, delayEventStock_, &DelayEvent::Load);
    if (ReadFlag(is) == YES) searchCourse_ = SearchCourse::Load(is);
    ReadCaskets(is, *this);
    ReadEventFlags(is, *this);
    ReadObjects(is, captureEnemy_, &Enemy::BoxLoad);
    ReadInts(is, HeliCursorShopFields(*this));
    ReadObjects(is, tourVehicle_, &Vehicle::Load);
    ReadInts(is, CounterFields(*this));
    ReadRows(is, trophyEvent_);
    ReadBooks(is, *this);
    ReadInts(is, PlayFields(*this));
    ReadRows(is, masterList_);
    ReadRows(is, mapEnemy_);
    mapApperEnemyCount_ = S::ReadInt(is);
    islandName_ = S::ReadString(is).value_or("");
    guestNum_ = Lib::ReadIntArray(is);
    SkipReservedTexts(is);
    autoBattleMode_ = ReadFlag(is);
    if (ReadFlag(is) == YES) {
        frmBattle_ = MakeRef<BattleForm>();
        frmBattle_->Load(is);
        // The battle has read all its bytes before it is judged, so dropping it doesn't disturb
        // the fields behind it.
        if (!frmBattle_->IsWhole()) frmBattle_ = nullptr;
    }
    autoCapture_ = ReadFlag(is);
    if (is.Version() >= 1) ReadCoinHistory(is, *this);

    // Told now it is a failed load; later it would be an error in every frame.
    if (researchPoint_.Length() < END || currentMapIndex_ < 0 || currentMapIndex_ >= MAP_END) {
        throw FormatException("The saved game has no purses, or shows a map that there isn't.");
    }
}

void Player::LoadFinal() {
    // The residents must stand in the order they were saved in, or the index would pick another
    // person.
    if (loadHumanTmpIndex_ != -1) human_ = AppData::GetInstance().humans_[HUMAN_RESIDENT][loadHumanTmpIndex_];
}

}  // namespace sorel::game
