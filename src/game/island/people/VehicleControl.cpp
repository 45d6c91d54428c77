// The three legs of a vehicle's round trip, each planned when the one before has ended.
#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/people/Vehicle.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Island.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/VehicleModel.h"

namespace sorel::game {

namespace {

using Model = VehicleModel;
using XY = Vehicle::XY;

// Passed to the wait command that closes the leg home, before the state goes back to the tour.
constexpr int REST_AT_HOME = 20;

const WorldMap& GetChart() { return *AppData::GetInstance().worldMap_; }
const Map::Chips& GetStops(int kind) { return Vehicle::GetHomeMap().ports_[kind]; }
XY CellOf(const WorldChip& chip) { return {chip.GetAX(), chip.GetAY()}; }

Ref<WorldChip> GetHomePort() { return GetChart().GetPortChip(AppData::GetInstance().player_->GetHomeIsland()->id_); }

// A wharf is drawn only when the draw among the heliports gives nothing. The result is null when
// neither kind of stop exists, and both callers allow for that.
Ref<MapChip> ChooseLandingPlace() {
    const Ref<MapChip> heliport = DrawOneOf(GetStops(ChipModel::VEHICLE_PORT_HELIPORT));
    return heliport ? heliport : DrawOneOf(GetStops(ChipModel::VEHICLE_PORT_WHARF));
}

// Takes a cell of the chart, not pixels. Aircraft rise, move straight to the cell's center and
// come down again; the other vehicles follow a route. This only adds commands, so whatever a
// caller adds next comes after the arrival.
void TravelTo(Vehicle& vehicle, XY chartCell) {
    const auto [x, y] = WorldMap::GetCellCenter(chartCell[0], chartCell[1]);
    if (vehicle.GetModel().moveType_ != Model::MOVE_TYPE_SKY) return vehicle.AddCommandMapMoveRoute(x, y);
    vehicle.AddCommandFloatBalloon();
    vehicle.AddCommandMapMove(x, y, Vehicle::MOVE_BETWEEN);
    vehicle.AddCommandDownBalloon();
}

void EnterAt(Vehicle& vehicle, XY position, int height = 0) {
    vehicle.AddCommandsetMainPos(position[0], position[1], height);
}

// --- To the home island ---

void SailIn(Vehicle& ship) {
    const Map& home = Vehicle::GetHomeMap();
    TravelTo(ship, Vehicle::GetPortCircleSea(*GetHomePort()));
    // Ships enter one cell in from the corner, buses at the corner itself: on a map of 20 by 20
    // cells that is cell (18, 18) for a ship and (19, 19) for a bus.
    EnterAt(ship, Map::GetCellCenter(home.GetWidthNum() - 2, home.GetHeightNum() - 2));
}

void DriveIn(Vehicle& bus) {
    const Map& home = Vehicle::GetHomeMap();
    const Ref<WorldChip> roadEnd = GetChart().GetRoadChip(true).FirstElement();
    // Without a road on the chart the bus gets neither a journey nor a position, and Plan's change
    // of state is all that the leg holds.
    if (!roadEnd) return;
    TravelTo(bus, CellOf(*roadEnd));
    EnterAt(bus, Map::GetCellCenter(home.GetWidthNum() - 1, home.GetHeightNum() - 1));
}

void RollIn(Vehicle& train) {
    const WorldMap::Chips& rails = GetChart().GetRoadChip(false);
    // The train heads for the last but one of the rail cells, so the list must hold at least two.
    TravelTo(train, CellOf(*rails[rails.Size() - 2]));
    const Ref<MapChip> entry = Vehicle::GetRailEnd();
    // The throw skips the change of state at the end of Plan, so state_ still names this leg when
    // Control next plans.
    if (!entry) throw InvalidOperationException("The home island has no rail in its first row.");
    EnterAt(train, entry->GetCenter());
}

void HoverIn(Vehicle& helicopter) {
    TravelTo(helicopter, CellOf(*GetHomePort()));
    if (const Ref<MapChip> place = ChooseLandingPlace()) EnterAt(helicopter, place->GetCenter(), Vehicle::HELI_HEIGHT);
}

void FloatIn(Vehicle& aircraft) {
    TravelTo(aircraft, CellOf(*GetHomePort()));
    const Ref<MapChip> sea = DrawOneOf(Vehicle::GetHomeMap().GetCircleSea());
    EnterAt(aircraft, sea ? sea->GetCenter() : Map::GetCellCenter(0, 0), Vehicle::SKY_HEIGHT);
    // Only a balloon carries a passenger. It is drawn from the guests of the balloon's own island,
    // with -1 for nobody, and BalloonStop lets this person off before choosing others.
    if (aircraft.GetModel().vehicleType_ != Model::TYPE_BALLOON) return;
    const Ptr<Character> passenger = DrawOneOf(aircraft.GetIsland().GetGuest());
    aircraft.rideChar_ = passenger ? passenger->id_ : -1;
}

void PlanTour(Vehicle& vehicle) {
    switch (vehicle.GetModel().vehicleType_) {
        case Model::TYPE_SHIP:
            return SailIn(vehicle);
        case Model::TYPE_CAR:
            return DriveIn(vehicle);
        case Model::TYPE_TRAIN:
            return RollIn(vehicle);
        case Model::TYPE_HELI:
            return HoverIn(vehicle);
        default:
            return FloatIn(vehicle);
    }
}

// --- To the stop ---

void QueueAt(Vehicle& vehicle, const Ref<MapChip>& stop, int dir = Model::ANGLE_UP) {
    // With a null stop nothing is queued. The change of state that Plan adds then follows at once,
    // and the vehicle turns for home without a visit.
    if (stop) vehicle.AddCommandQueue(stop->GetAX(), stop->GetAY(), dir);
}

// The water on that side of the wharf which faces away from its pier.
XY GetBerth(const MapChip& wharf) {
    for (int dir = 0; dir < Model::angle.Length(); dir++) {
        const Ref<MapChip>& neighbor = Vehicle::GetHomeMap().GetNeighbor(wharf, dir);
        if (!neighbor || !neighbor->GetModel().CheckType(ChipModel::TYPE_BRIDGE)) continue;
        // The step towards the pier is subtracted instead of added: with the wharf at (5, 7) and a
        // bridge one cell on at (6, 7), the berth is (4, 7). The first bridge found decides.
        return {wharf.GetAX() - Model::angle[dir][0], wharf.GetAY() - Model::angle[dir][1]};
    }
    return {wharf.GetAX(), wharf.GetAY() - 1};
}

void QueueAtWharf(Vehicle& ship) {
    const Ref<MapChip> wharf = DrawOneOf(GetStops(ChipModel::VEHICLE_PORT_WHARF));
    if (!wharf) {
        Log::Info("港がないので帰る");
        return;
    }
    const auto [x, y] = GetBerth(*wharf);
    ship.AddCommandQueue(x, y, Model::ANGLE_UP);
}

void PlanStop(Vehicle& vehicle) {
    switch (vehicle.GetModel().vehicleType_) {
        case Model::TYPE_SHIP:
            return QueueAtWharf(vehicle);
        case Model::TYPE_CAR:
        case Model::TYPE_TRAIN:
            // Cars and trains take the first stop of their port type, not a drawn one, so vehicles
            // with the same port type share one line.
            return QueueAt(vehicle, GetStops(vehicle.GetModel().GetPortType()).FirstElement());
        case Model::TYPE_HELI:
            // HoverIn has already placed the helicopter over its landing place, so the cell below
            // it is the stop.
            return QueueAt(vehicle, vehicle.GetUnderChip(), Model::ANGLE_LEFT);
        default:
            return QueueAt(vehicle, ChooseLandingPlace());
    }
}

// Each leg ends with a command that changes the state, not with a direct change, so state_ keeps
// its value until the commands before it have run.
void Plan(Vehicle& vehicle) {
    switch (vehicle.state_) {
        case Vehicle::STATE_GO_TOUR_ISLAND:
            PlanTour(vehicle);
            return vehicle.AddCommandChangeState(Vehicle::STATE_GO_PORT);
        case Vehicle::STATE_GO_PORT:
            PlanStop(vehicle);
            return vehicle.AddCommandChangeState(Vehicle::STATE_RETURN_HOME_ISLAND);
        default:
            TravelTo(vehicle, {vehicle.homeX_, vehicle.homeY_});
            vehicle.AddCommandLvupCheck();
            vehicle.AddCommandWait(REST_AT_HOME);
            return vehicle.AddCommandChangeState(Vehicle::STATE_GO_TOUR_ISLAND);
    }
}

}  // namespace

void Vehicle::Control() {
    // A leg is planned only when the script has run out, so the commands of two legs are not
    // mixed.
    if (!script_.IsEmpty()) return;
    try {
        Plan(*this);
    } catch (const std::exception& error) {
        Swallow(error, fmt::format("state={} model={}", state_, GetModel().name_));
    }
}

// Trains both enter and leave here. It takes the first rail of row 0 and gives null if there is
// none; RollIn treats that as an error, while LeaveBy lets the train stay where it is.
Ref<MapChip> Vehicle::GetRailEnd() {
    for (const Ref<MapChip>& chip : GetHomeMap().mapchips_[0]) {
        if (chip->GetModel().CheckType(ChipModel::TYPE_RAIL_ROAD)) return chip;
    }
    return nullptr;
}

}  // namespace sorel::game
