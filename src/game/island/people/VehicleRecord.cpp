/*
 * Writes a vehicle to a save stream and reads it back in the same order. Runs of plain fields come
 * from lists that both directions share, while the other values are written out in each method and
 * must be kept in step by hand. Load checks the model, island, state and heading as it reads them,
 * and then the commands of the script. It looks things up in the model, island and character lists
 * and on the chart, so these must be in place before vehicles are loaded.
 */
#include "game/island/map/WorldMap.h"
#include "game/island/people/Vehicle.h"
#include "game/state/AppData.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/VehicleModel.h"
#include "game/state/lib/Lib.h"
#include "game/state/lib/SavedCommands.h"

namespace sorel::game {

namespace {

using S = StreamUtil;

constexpr auto STATE = IsWithin<0, Vehicle::STATE_RETURN_HOME_ISLAND>;
constexpr auto HEADING = IsWithin<0, VehicleModel::ANGLE_LEFT>;
// In a mooring command -1 means that no facing is set, and ShipInQuay then leaves the heading
// alone.
constexpr auto HEADING_OR_NONE = IsWithin<-1, VehicleModel::ANGLE_LEFT>;
constexpr auto CHARACTER = IsRow<&AppData::charList_>;
constexpr auto POSE = IsAnimation<&AppData::resBody_>;

// The checks follow a command's elements after its id, starting with the step for stop commands.
// In the mooring command the eighth and ninth are Quay::FACING and Quay::WHARF_DIR. A command that
// gains an element needs a further check here.
const CommandFormat COMMANDS[] = {
    {Vehicle::SCR_MAP_MOVE_ROUTE, {ANY, ANY}},
    {Vehicle::SCR_MAP_MOVE, {ANY, ANY, ANY}},
    {Vehicle::SCR_CHANGE_STATE, {STATE}},
    {Vehicle::SCR_SET_MAIN_POS, {ANY, ANY, ANY}},
    {Vehicle::SCR_FLOAT_BALLOON, {ANY}},
    {Vehicle::SCR_DOWN_BALLOON, {ANY}},
    {Vehicle::SCR_MAIN_MOVE_ROUTE, {ANY, ANY}},
    {Vehicle::SCR_MAIN_MOVE, {ANY, ANY, ANY}},
    {Vehicle::SCR_MAIN_MOVE_STEP, {ANY, ANY, ANY}},
    {Vehicle::SCR_SHIP_IN_QUAY, {ANY, ANY, ANY, ANY, ANY, ANY, ANY, HEADING_OR_NONE, HEADING}},
    {Vehicle::SCR_WAIT, {ANY}},
    {Vehicle::SCR_QUEUE, {ANY, ANY, ANY}},
    {Vehicle::SCR_QUEUE_WAIT, {ANY}},
    {Vehicle::SCR_CLEAR_QUEUE},
    {Vehicle::SCR_CAR_STOP, {ANY, ANY, ANY}},
    {Vehicle::SCR_STATION, {ANY, ANY, ANY}},
    {Vehicle::SCR_BALLOON_STOP, {ANY, ANY, ANY}},
    {Vehicle::SCR_LV_UP_CHECK},
    {Vehicle::SCR_ARRIVE_HELI, {ANY, ANY, ANY, CHARACTER, POSE, ANY, ANY, ANY, ANY}},
};

// The runs of fields that Save and Load share, in the record's order.
auto PlaceFields(auto& v) {
    // The parameter may be const or not, so one list serves for writing and reading. Reordering it
    // changes the record and misreads existing saves.
    return std::array{&v.mainX_, &v.mainY_,  &v.mainH_,  &v.mapX_,  &v.mapY_,
                      &v.mapH_,  &v.mainVx_, &v.mainVy_, &v.mapVx_, &v.mapVy_};
}
auto PlanFields(auto& v) { return std::array{&v.script_.insertScriptIndex_, &v.processStep_, &v.homeX_, &v.homeY_}; }
auto QueueFields(auto& v) { return std::array{&v.queueIndex_, &v.queueX_, &v.queueY_, &v.queueModelID_}; }

}  // namespace

void Vehicle::Save(OutputStream& os) const {
    for (const int value : {modelID_, islandID_, humanNum_, state_}) S::WriteInt(os, value);
    for (const float* field : PlaceFields(*this)) S::WriteFloat(os, *field);
    S::WriteInt(os, dir_);
    S::WriteInt(os, frame_);
    WriteFlag(os, hide_);
    script_.Save(os);
    for (const int* field : PlanFields(*this)) S::WriteInt(os, *field);
    S::WriteFloat(os, accele_);
    for (const int* field : QueueFields(*this)) S::WriteInt(os, *field);
    S::WriteInt(os, rideChar_);
}

void Vehicle::Load(InputStream& is) {
    const AppData& apdat = AppData::GetInstance();
    modelID_ = ReadIndex(is, apdat.vehicleList_.Length() - 1, "model of a vehicle");
    islandID_ = ReadIndex(is, apdat.islandList_.Length() - 1, "island of a vehicle");
    humanNum_ = S::ReadInt(is);
    state_ = ReadIndex(is, STATE_RETURN_HOME_ISLAND, "state of a vehicle");
    for (float* field : PlaceFields(*this)) *field = Lib::ReadFloat(is);
    dir_ = ReadIndex(is, VehicleModel::ANGLE_LEFT, "heading of a vehicle");
    frame_ = S::ReadInt(is);
    hide_ = ReadFlag(is);
    script_.Load(is);
    // Done before any command can run, because some elements later serve as indices, such as the
    // jumper's character in charList_.
    CheckCommands(script_, COMMANDS, "a vehicle");
    for (int* field : PlanFields(*this)) *field = S::ReadInt(is);
    accele_ = Lib::ReadFloat(is);
    for (int* field : QueueFields(*this)) *field = S::ReadInt(is);
    rideChar_ = S::ReadInt(is);
    // The passenger's id is used as an index when the balloon lets its guest off; -1 stands for an
    // empty basket.
    if (rideChar_ != -1 && !apdat.charList_.Has(rideChar_)) {
        throw FormatException(fmt::format("The saved passenger of a balloon is {}.", rideChar_));
    }

    // An older game's ferry moors where its port is on the present chart.
    const Ref<WorldChip> port = apdat.worldMap_->GetPortChip(islandID_);
    // Must come after the saved home position has been read, as it replaces it. Without a port on
    // the chart the saved one stays.
    if (!port || GetModel().moveType_ != VehicleModel::MOVE_TYPE_SEA) return;
    const auto [x, y] = GetPortCircleSea(*port);
    homeX_ = x;
    homeY_ = y;
}

}  // namespace sorel::game
