// The line at a stop is all vehicles that name its cell, each with the number of its place.
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/Vehicle.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/VehicleModel.h"

namespace sorel::game {

namespace {

// The cell must still hold the chip model that SetQueue noted, so a stop that has been replaced
// counts as gone, as does one whose building reports IsBuild.
bool IsStopStillThere(const Vehicle& vehicle) {
    const Ref<MapChip>& stop = Vehicle::GetHomeMap().GetAryMapChip(vehicle.queueX_, vehicle.queueY_, true);
    return stop && stop->GetModelID() == vehicle.queueModelID_ && !(stop->building_ && stop->building_->IsBuild());
}

void CloseGap(Vehicle& vehicle) {
    // Copied because the second loop also lowers the vehicle's own place. If place 0 has left a
    // line of 0, 1 and 2, the vehicle at 1 finds nobody ahead, and 1 and 2 become 0 and 1.
    const int place = vehicle.queueIndex_;
    const auto isInLine = [&](const Vehicle& other) { return other.IsQueueingAt(vehicle.queueX_, vehicle.queueY_); };
    for (const Ref<Vehicle>& other : Vehicle::GetFleet()) {
        if (isInLine(*other) && other->queueIndex_ == place - 1) return;
    }
    for (const Ref<Vehicle>& other : Vehicle::GetFleet()) {
        if (isInLine(*other) && other->queueIndex_ >= place) other->queueIndex_--;
    }
}

void AddStopCommand(Vehicle& vehicle) {
    switch (vehicle.GetModel().vehicleType_) {
        case VehicleModel::TYPE_SHIP:
            return vehicle.AddCommandShipInQuay();
        case VehicleModel::TYPE_CAR:
            return vehicle.AddCommandCarStop();
        case VehicleModel::TYPE_TRAIN:
            return vehicle.AddCommandStation();
        case VehicleModel::TYPE_HELI:
            return vehicle.AddCommandArriveHeli();
        default:
            return vehicle.AddCommandBalloonStop();
    }
}

}  // namespace

void Vehicle::SetQueue(int x, int y, int dir) {
    // Leaves any earlier line before the new cell is noted.
    ClearQueue();
    queueX_ = x;
    queueY_ = y;
    if (const Ref<MapChip>& stop = GetHomeMap().GetAryMapChip(x, y, true)) queueModelID_ = stop->GetModelID();

    const auto [goalX, goalY] = Map::GetCellCenter(x, y);
    FindMainRoute(goalX, goalY, -1);
    Human::Smooth(route_, ToInt(mainX_), ToInt(mainY_));
    AddMainLegs();
    AddCommandQueueWait(dir);
}

Outcome Vehicle::WaitInQueue() {
    if (!IsStopStillThere(*this)) {
        ReturnQueue();
        return DONE_FOR_NOW;
    }
    // A place is given on reaching the stop, not when the journey is planned, so the line follows
    // the order of arrival. An empty line gives -1, and the first vehicle gets 0.
    if (queueIndex_ == -1) queueIndex_ = GetLastLineQueueIndex(queueX_, queueY_) + 1;
    const auto [x, y] = GetOrderPosition(queueX_, queueY_, queueIndex_);
    // A vehicle must stand at its place before it may close a gap or be served.
    if (!Move(static_cast<float>(x), static_cast<float>(y), MOVE_SETTING_OFF)) return WAITS;
    if (queueIndex_ > 0) {
        CloseGap(*this);
        return WAITS;
    }
    ArriveQueue();
    return DONE;
}

void Vehicle::ArriveQueue() {
    if (state_ != STATE_GO_PORT) return;
    AddStopCommand(*this);
    AddCommandClearQueue();
    AddCommandChangeState(STATE_RETURN_HOME_ISLAND);
}

void Vehicle::ReturnQueue() {
    ClearQueue();
    // The script is emptied first, since the new change of state would otherwise be wiped out with
    // the rest.
    ClearScript();
    AddCommandChangeState(STATE_RETURN_HOME_ISLAND);
}

int Vehicle::GetLastLineQueueIndex(int x, int y) {
    int last = -1;
    for (const Ref<Vehicle>& vehicle : GetFleet()) {
        if (vehicle->IsQueueingAt(x, y)) last = std::max(last, vehicle->queueIndex_);
    }
    return last;
}

Vehicle::XY Vehicle::GetOrderPosition(int x, int y, int index) {
    const auto [centerX, centerY] = Map::GetCellCenter(x, y);
    // Each place lies 48 pixels further left and 24 further down, so place 2 is 96 left of the
    // stop's center and 48 below it.
    return {centerX - 48 * index, centerY + 24 * index};
}

}  // namespace sorel::game
