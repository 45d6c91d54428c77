/*
 * Writes an inhabitant to a stream and reads it back field by field, in the same order and widths.
 * The common part comes first, followed by a part chosen by type_, so type_ must be known before
 * those branches. The map and the monster's model are saved as indexes into the player's lists:
 * Load keeps the indexes, and DeserializeFinal turns them into references later. Scripts are
 * checked against tables of formats on loading, since some of their operands serve as list indexes
 * when the commands run.
 */
#include <algorithm>
#include <optional>

#include "codec/StreamUtil.h"
#include "game/ids/Balloons.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/RowTools.h"
#include "game/state/lib/Lib.h"
#include "game/state/lib/SavedCommands.h"

namespace sorel::game {
namespace {

using S = StreamUtil;

// RepairSurvival uses its operand directly as an index into survivalList_, so this check leaves no
// room for "none", unlike the next one.
constexpr auto TOOL = IsRow<&AppData::survivalList_>;
constexpr auto TOOL_OR_NONE = IsRowOrNone<&AppData::survivalList_>;
constexpr auto HARVEST = IsRow<&AppData::harvestList_>;
constexpr auto DIRECTION = IsWithin<Human::DIR_UP, Human::DIR_LEFT>;
// Admits -1 besides the balloon IDs, whose upper limit BALLOON_ID_MAX is itself excluded.
constexpr auto BALLOON = IsWithin<-1, BALLOON_ID_MAX - 1>;
constexpr auto PURSE = IsWithin<Player::FOOD, Player::END - 1>;

// People and monsters have their animations in packages of their own.
std::vector<CommandFormat> ListCommands(CommandFormat::Check animation) {
    // The checks stand in the order of the command's slots, counted from 1. In SCR_NO_HOUSE_REST
    // the fifth is the animation, matching SEB = 5 in NoHouseRest. An entry here therefore has to
    // change together with the slots of its command.
    return {
        {Human::SCR_MOVE, {ANY, ANY, ANY}},
        {Human::SCR_MOVE_STEP, {ANY, ANY, ANY, ANY}},
        {Human::SCR_MOVE_ROUTE, {ANY, ANY, ANY, ANY}},
        {Human::SCR_ROTATE, {DIRECTION, ANY}},
        {Human::SCR_STATE, {ANY, ANY}},
        {Human::SCR_REMOVE},
        {Human::SCR_WAIT, {ANY, ANY}},
        {Human::SCR_ANIMATION, {animation, ANY, ANY}},
        {Human::SCR_FUKIDASHI, {BALLOON, ANY}},
        {Human::SCR_HIDE, {ANY}},
        {Human::SCR_KYORO_KYORO, {ANY, ANY, ANY}},
        {Human::SCR_CHANGE_MOVE_STATE, {ANY}},
        {Human::SCR_SET_PROCESS_STEP, {ANY}},
        {Human::SCR_SET_MAP_MOVE_MODE, {ANY}},
        {Human::SCR_SET_VEHICLE, {ANY}},

        {Human::SCR_WORK, {ANY, ANY}},
        {Human::SCR_FIND_HARVEST_ICON, {ANY, ANY, ANY, ANY}},
        {Human::SCR_PLACE_ANIME, {TOOL_OR_NONE, ANY, ANY, ANY}},
        {Human::SCR_HARVEST, {PURSE, ANY, ANY, ANY, ANY}},
        {Human::SCR_WORK_CHIP_FRAME_RESET},
        {Human::SCR_RESET_WORKER_SEB},
        {Human::SCR_HARVEST_ALL_END_CHECK},
        {Human::SCR_CARRY_HARVEST, {HARVEST, ANY, ANY, ANY, ANY}},
        {Human::SCR_BUILD, {ANY, ANY}},

        {Human::SCR_SEARCH_HOUSE_OR_REST},
        {Human::SCR_NO_HOUSE_REST, {ANY, ANY, ANY, ANY, animation}},
        {Human::SCR_REST_HOUSE, {ANY, ANY, ANY}},
        {Human::SCR_ENEMY_REST_HEAL, {ANY, ANY, ANY, ANY, ANY, ANY, ANY, ANY, ANY}},
        {Human::SCR_FIRST_GET_HOUSE},
        {Human::SCR_REPAIR_SURVIVAL, {TOOL, ANY, ANY, ANY}},
        {Human::SCR_DOJO, {ANY, ANY, ANY}},

        {Human::SCR_GO_PORT, {ANY}},
        {Human::SCR_MEET_PORT},
        {Human::SCR_ISLAND_OUT, {ANY}},
        {Human::SCR_SAILING},
        {Human::SCR_ISLAND_IN},
        {Human::SCR_GO_AREA},
        {Human::SCR_START_SEARCH, {ANY}},
        {Human::SCR_BALLOON_FLOAT_TO_MOVE, {ANY, ANY, ANY, ANY, ANY}},
        {Human::SCR_MAP_MOVE_BALLOON, {ANY, ANY, ANY, ANY, ANY}},
        {Human::SCR_BALLOON_ARRIVE_DOWN, {ANY, ANY, ANY, ANY, ANY}},
        {Human::SCR_VARNUMAN_FLOAT_TO_MOVE, {ANY, ANY, ANY, ANY, ANY}},

        {Human::SCR_VISIT_QUEUE, {ANY, ANY}},
        {Human::SCR_VISIT_QUEUE_WAIT},
        {Human::SCR_VISIT_ACTION, {ANY, ANY, ANY, ANY}},
        {Human::SCR_VISIT_HOTEL, {ANY, ANY}},
        {Human::SCR_ADD_MONEY, {ANY}},
        {Human::SCR_ADD_HARVEST_MONEY, {HARVEST}},
    };
}

void CheckScript(const Human& human) {
    // Both tables are built on the first call and reused for each inhabitant loaded after that.
    static const std::vector<CommandFormat> OF_PEOPLE = ListCommands(IsAnimation<&AppData::resBody_>);
    static const std::vector<CommandFormat> OF_MONSTERS = ListCommands(IsAnimation<&AppData::resEnemy_>);
    // The table depends on type_, so the type has to be loaded before the script is checked.
    CheckCommands(human.script_, human.type_ == Human::TYPE_ENEMY ? OF_MONSTERS : OF_PEOPLE, "an inhabitant");
}

// Copies a saved list into an array whose length is part of its type. A list that is shorter or
// longer throws FormatException, so nothing is cut off or left unfilled. For a cell of
// guestActHistory_ exactly two values are accepted.
template <class Fixed, class T>
Fixed ToFixed(const Array<T>& saved) {
    Fixed fixed;
    if (saved.size() != fixed.size()) throw FormatException("A saved inhabitant has a list of another length.");
    std::ranges::copy(saved, fixed.begin());
    return fixed;
}

// LoadWorker must read the same fields in the same order and widths. Nothing in the stream names a
// field, so a change on one side alone would shift everything read after it.
void SaveWorker(const Human& human, OutputStream& os) {
    S::WriteShort(os, human.workX_);
    S::WriteShort(os, human.workY_);
    Lib::WriteByteDoubleArray(os, human.workArea_);
    S::WriteByte(os, human.workMode_);
    S::WriteInt(os, human.workerSeb_);
    S::WriteInt(os, human.workerFrame_);
    S::WriteInt(os, human.workChipModelID_);
    // Each sign is copied into a plain array, the form in which Lib writes nested lists. An empty
    // list is written as nullopt rather than as an array of length zero.
    Array<Array<int>> signs(human.workGetEffect_.Size());
    for (int i = 0; i < signs.Length(); i++) signs[i] = Array<int>(human.workGetEffect_[i]);
    Lib::WriteArray(os, signs.empty() ? std::nullopt : std::optional(signs));
    S::WriteByte(os, human.mapMoveMode_);
    S::WriteShort(os, human.shopHarvest_);
    WriteFlag(os, human.firstGetHouse_);
    S::WriteByte(os, human.vehicleType_);
}

void LoadWorker(Human& human, InputStream& is) {
    human.workX_ = S::ReadShort(is);
    human.workY_ = S::ReadShort(is);
    human.workArea_ = Lib::ReadByteDoubleArray(is);
    human.workMode_ = S::ReadByte(is);
    human.workerSeb_ = S::ReadInt(is);
    human.workerFrame_ = S::ReadInt(is);
    human.workChipModelID_ = S::ReadInt(is);
    // The signs are added to the list instead of replacing it, so loading expects a Human whose
    // list is still empty.
    for (const Array<int>& sign : Lib::ReadIntDoubleArray(is)) human.workGetEffect_.Add(ToFixed<Human::Sign>(sign));
    human.mapMoveMode_ = S::ReadByte(is);
    human.shopHarvest_ = S::ReadShort(is);
    human.firstGetHouse_ = ReadFlag(is);
    human.vehicleType_ = S::ReadByte(is);
}

// The counterpart of LoadGuest, with the same demand on order and widths as the worker part.
void SaveGuest(const Human& guest, OutputStream& os) {
    S::WriteShort(os, guest.guestMoveCount_);
    S::WriteInt(os, guest.guestVehicleModelID_);
    // The number of cells goes first, because the loader needs it to know how many arrays follow.
    S::WriteInt(os, guest.guestActHistory_.Size());
    for (const auto& cell : guest.guestActHistory_) Lib::WriteShortArray(os, Array<int16_t>(cell));
    S::WriteShort(os, guest.visitModelID_);
    S::WriteShort(os, guest.visitChipAx_);
    S::WriteShort(os, guest.visitChipAy_);
    S::WriteShort(os, guest.visitQueueIndex_);
    S::WriteByte(os, guest.visitQueueDir_);
}

void LoadGuest(Human& guest, InputStream& is) {
    guest.guestMoveCount_ = S::ReadShort(is);
    guest.guestVehicleModelID_ = S::ReadInt(is);
    // A count of zero skips the loop and leaves the history as it was. Cells are appended in saved
    // order.
    for (int left = Lib::ReadCount(is); left > 0; left--) {
        guest.guestActHistory_.Add(ToFixed<std::array<int16_t, 2>>(Lib::ReadShortArray(is)));
    }
    guest.visitModelID_ = S::ReadShort(is);
    guest.visitChipAx_ = S::ReadShort(is);
    guest.visitChipAy_ = S::ReadShort(is);
    guest.visitQueueIndex_ = S::ReadShort(is);
    guest.visitQueueDir_ = S::ReadByte(is);
}

}  // namespace

void Human::Save(OutputStream& os) const {
    // The player is needed because map_ and enemyModel_ are saved as positions in its lists, not
    // as objects.
    const Player& player = *AppData::GetInstance().player_;
    S::WriteInt(os, id_);
    S::WriteShort(os, characterIndex_);
    S::WriteByte(os, type_);
    for (const float value : {x_, y_, vx_, vy_}) S::WriteFloat(os, value);
    S::WriteByte(os, dir_);
    for (const int value : {frame_, flag_, drawH_, overwriteSeb_}) S::WriteInt(os, value);
    WriteFlag(os, hide_);
    // The map's index is the third value here, and Load puts the third value into mapIndexTmp_.
    // Both lists must keep the same order.
    for (const int value : {hideCount_, state_, player.MapIndexOf(map_), moveState_, processStep_, fukidashiTime_,
                            fukidashiTimeMax_, fukidashiNo_}) {
        S::WriteInt(os, value);
    }
    script_.Save(os);
    S::WriteInt(os, moveHP_);
    S::WriteShort(os, homeX_);
    S::WriteShort(os, homeY_);

    // Residents and monsters share the worker part, and monsters add the index of their model
    // behind it. Load has to branch in the same way.
    if (type_ == TYPE_RESIDENT || type_ == TYPE_ENEMY) SaveWorker(*this, os);
    if (type_ == TYPE_ENEMY) S::WriteInt(os, player.enemyBox_.IndexOf(enemyModel_));
    if (type_ == TYPE_GUEST) SaveGuest(*this, os);
}

void Human::Load(InputStream& is) {
    id_ = S::ReadInt(is);
    characterIndex_ = S::ReadShort(is);
    type_ = S::ReadByte(is);
    // Walking over pointers to the fields lets the list mirror the one in Save, which makes the
    // order easy to compare.
    for (float* value : {&x_, &y_, &vx_, &vy_}) *value = Lib::ReadFloat(is);
    dir_ = S::ReadByte(is);
    for (int* value : {&frame_, &flag_, &drawH_, &overwriteSeb_}) *value = S::ReadInt(is);
    hide_ = ReadFlag(is);
    for (int* value : {&hideCount_, &state_, &mapIndexTmp_, &moveState_, &processStep_, &fukidashiTime_,
                       &fukidashiTimeMax_, &fukidashiNo_}) {
        *value = S::ReadInt(is);
    }
    script_.Load(is);
    // Checked as soon as the script is read, so a bad command is met before the rest of the record
    // is loaded.
    CheckScript(*this);
    moveHP_ = S::ReadInt(is);
    homeX_ = S::ReadShort(is);
    homeY_ = S::ReadShort(is);

    if (type_ == TYPE_RESIDENT || type_ == TYPE_ENEMY) LoadWorker(*this, is);
    // Read for monsters only. For other types the field keeps its earlier value, and
    // DeserializeFinal relies on -1 there to mean no model.
    if (type_ == TYPE_ENEMY) enemyModelIndexTmp_ = S::ReadInt(is);
    if (type_ == TYPE_GUEST) LoadGuest(*this, is);
    // Comes last, when the position and direction hold their loaded values.
    SetPosition(x_, y_, dir_);
}

// Has to run after the player's enemyBox_ and map_ have been filled, since it indexes both. An
// index of -1 leaves the reference untouched.
void Human::DeserializeFinal() {
    const Player& player = *AppData::GetInstance().player_;
    if (enemyModelIndexTmp_ != -1) enemyModel_ = player.enemyBox_[enemyModelIndexTmp_];
    if (mapIndexTmp_ != -1) map_ = player.map_[mapIndexTmp_];
}

}  // namespace sorel::game
