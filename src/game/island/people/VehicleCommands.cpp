/*
 * Queues a vehicle's script and runs it. A command is a list of integers: its code, then its
 * arguments or the counters it keeps while running. Script hands commands that take time to a
 * function that answers WAITS until it has finished, and lets RunAtOnce deal with the rest. Some
 * of these expand into others: a route command looks for the way when its turn comes and adds a
 * move for each leg, so it starts from where the vehicle then is.
 */
#include "game/island/people/Human.h"
#include "game/island/people/Vehicle.h"
#include "game/state/AppData.h"
#include "game/state/data/Island.h"
#include "game/state/data/VehicleModel.h"

namespace sorel::game {

namespace {

using Model = VehicleModel;

enum { X = 1, Y, MODE };  // of every command that moves; also the height of SCR_SET_MAIN_POS and the side of SCR_QUEUE

constexpr float CRUISING_HEIGHT = 40;  // above the sea chart

// Three legs give setting off, between and arriving. The last leg is tested first, so a route with
// a single leg counts as arriving and can brake.
int GetLegMode(int leg, int legs) {
    if (leg == legs - 1) return Vehicle::MOVE_ARRIVING;
    return leg == 0 ? Vehicle::MOVE_SETTING_OFF : Vehicle::MOVE_BETWEEN;
}

void MapMoveRoute(Vehicle& vehicle, const Command& command) {
    Vector<Point>& route = vehicle.route_;
    // The route search is shared with people; only the move type makes it a vehicle's route.
    Human::MoveStartWorld(ToInt(vehicle.mapX_), ToInt(vehicle.mapY_), command[X], command[Y], 0, 0,
                          vehicle.GetMapMoveType(), route);
    for (int i = 0; i < route.Size(); i++)
        vehicle.AddCommandMapMove(route[i].X, route[i].Y, GetLegMode(i, route.Size()));
}

// Splits a slanted leg into two moves along the grid. Which way it bends depends on whether the
// vehicle faces along the left and right axis at this moment, so it can't be worked out when the
// leg is queued.
void MainMoveStep(Vehicle& vehicle, const Command& command) {
    const auto [x, y] = vehicle.GetMainPosition();
    const bool side = vehicle.dir_ == Model::ANGLE_RIGHT || vehicle.dir_ == Model::ANGLE_LEFT;
    vehicle.AddMainMoveCommand(x, y, command[X], command[Y], side, command[MODE]);
}

void SetMainPos(Vehicle& vehicle, const Command& command) {
    enum { HEIGHT = 3 };
    vehicle.mainX_ = static_cast<float>(command[X]);
    vehicle.mainY_ = static_cast<float>(command[Y]);
    vehicle.mainH_ = static_cast<float>(command[HEIGHT]);
}

// Serves both maps, since Move chooses the position by state_. A change of state therefore has to
// run before the first move on the other map.
Outcome Travel(Vehicle& vehicle, const Command& command) {
    return vehicle.Move(static_cast<float>(command[X]), static_cast<float>(command[Y]), command[MODE]) ? DONE : WAITS;
}

// Each step covers a growing share of the height still missing. From 0 to 40 the first step adds
// 40 * 1/40 = 1 and the second 39 * 2/40 = 1.95. The 40th call sets the height exactly, so no
// rounding error remains.
Outcome ChangeAltitude(Vehicle& vehicle, Command& command, float height) {
    enum { COUNTER = 1 };
    constexpr int LENGTH = 40;
    if (++command[COUNTER] >= LENGTH) {
        vehicle.mapH_ = height;
        return DONE;
    }
    vehicle.mapH_ += (height - vehicle.mapH_) * static_cast<float>(command[COUNTER]) / LENGTH;
    return WAITS;
}

// Lowers the count before testing it: a wait of 3 answers WAITS twice and is done at the third
// call, and 0 is done at the first.
Outcome Wait(Command& command) {
    enum { FRAMES = 1 };
    return --command[FRAMES] > 0 ? WAITS : DONE;
}

int GetLineLevel(const Island& island, int moveType) {
    switch (moveType) {
        case Model::MOVE_TYPE_SEA:
            return island.visitShipLv_;
        case Model::MOVE_TYPE_ROAD:
            return island.visitCarLv_;
        case Model::MOVE_TYPE_RAILROAD:
            return island.visitTrainLv_;
        case Model::MOVE_TYPE_SKY:
            return island.visitSkyLv_;
        default:
            // A model of level 0 or more already meets this, so LvUpCheck leaves it as it is.
            return -1;
    }
}

// One level for each return home.
void LvUpCheck(Vehicle& vehicle) {
    const Model& old = vehicle.GetModel();
    // old refers to the entry in the list, not to the vehicle, so it stays the same model when
    // modelID_ changes below.
    if (old.lv_ >= GetLineLevel(vehicle.GetIsland(), old.moveType_)) return;
    for (const Model& model : AppData::GetInstance().vehicleList_) {
        // Looks for exactly the next level. A level 1 vehicle whose line has reached 3 becomes
        // level 2 now and level 3 at a later check; without a model of that level it stays as it
        // is.
        if (model.moveType_ != old.moveType_ || model.lv_ != old.lv_ + 1) continue;
        vehicle.modelID_ = model.id_;
        return;
    }
}

// False for a command that takes time.
bool RunAtOnce(Vehicle& vehicle, const Command& command) {
    enum { STATE = 1 };
    switch (command[0]) {
        case Vehicle::SCR_MAP_MOVE_ROUTE:
            MapMoveRoute(vehicle, command);
            return true;
        case Vehicle::SCR_CHANGE_STATE:
            vehicle.ChangeState(command[STATE]);
            return true;
        case Vehicle::SCR_SET_MAIN_POS:
            SetMainPos(vehicle, command);
            return true;
        case Vehicle::SCR_MAIN_MOVE_ROUTE:
            // Has to come before AddMainLegs, which reads the route_ filled here.
            vehicle.FindMainRoute(command[X], command[Y], vehicle.dir_);
            vehicle.AddMainLegs();
            return true;
        case Vehicle::SCR_MAIN_MOVE_STEP:
            MainMoveStep(vehicle, command);
            return true;
        case Vehicle::SCR_QUEUE:
            vehicle.SetQueue(command[X], command[Y], command[MODE]);
            return true;
        case Vehicle::SCR_CLEAR_QUEUE:
            vehicle.ClearQueue();
            return true;
        case Vehicle::SCR_LV_UP_CHECK:
            LvUpCheck(vehicle);
            return true;
        default:
            return false;
    }
}

}  // namespace

void Vehicle::Script() {
    // The command is passed by reference, so the counters that a handler changes are still there
    // in the next step.
    script_.Run([this](Command& command) {
        switch (command[0]) {
            case SCR_MAP_MOVE:
            case SCR_MAIN_MOVE:
                return Travel(*this, command);
            case SCR_FLOAT_BALLOON:
                return ChangeAltitude(*this, command, CRUISING_HEIGHT);
            case SCR_DOWN_BALLOON:
                return ChangeAltitude(*this, command, 0);
            case SCR_WAIT:
                return Wait(command);
            case SCR_QUEUE_WAIT:
                return WaitInQueue();
            case SCR_SHIP_IN_QUAY:
                return ShipInQuay(command);
            case SCR_CAR_STOP:
            case SCR_STATION:
                return RollingStop(command);
            case SCR_BALLOON_STOP:
                return BalloonStop(command);
            case SCR_ARRIVE_HELI:
                return ArriveHeli(command);
            default:
                // RunAtOnce also returns false for a code it does not know, so such a command
                // answers WAITS in every step and is never done.
                return RunAtOnce(*this, command) ? DONE : WAITS;
        }
    });
}

void Vehicle::AddCommandMapMoveRoute(int x, int y) { AddCommand({SCR_MAP_MOVE_ROUTE, x, y}); }
void Vehicle::AddCommandMapMove(int x, int y, int mode) { AddCommand({SCR_MAP_MOVE, x, y, mode}); }
void Vehicle::AddCommandChangeState(int state) { AddCommand({SCR_CHANGE_STATE, state}); }
void Vehicle::AddCommandsetMainPos(int x, int y, int h) { AddCommand({SCR_SET_MAIN_POS, x, y, h}); }
// The 0 is the counter that ChangeAltitude raises, so every climb or descent starts from the
// beginning.
void Vehicle::AddCommandFloatBalloon() { AddCommand({SCR_FLOAT_BALLOON, 0}); }
void Vehicle::AddCommandDownBalloon() { AddCommand({SCR_DOWN_BALLOON, 0}); }
void Vehicle::AddCommandMainMoveRoute(int x, int y) { AddCommand({SCR_MAIN_MOVE_ROUTE, x, y}); }
void Vehicle::AddCommandMainMove(int x, int y, int type) { AddCommand({SCR_MAIN_MOVE, x, y, type}); }
void Vehicle::AddCommandMainMoveStep(int x, int y, int type) { AddCommand({SCR_MAIN_MOVE_STEP, x, y, type}); }
// The elements after the code are room for what ShipInQuay keeps between steps, with their
// starting values. Their number and order have to suit its reading of them.
void Vehicle::AddCommandShipInQuay() { AddCommand({SCR_SHIP_IN_QUAY, 0, 0, 0, 0, 0, 0, 0, -1, 0}); }
void Vehicle::AddCommandWait(int wait) { AddCommand({SCR_WAIT, wait}); }
void Vehicle::AddCommandQueue(int x, int y, int dir) { AddCommand({SCR_QUEUE, x, y, dir}); }
void Vehicle::AddCommandQueueWait(int dir) { AddCommand({SCR_QUEUE_WAIT, dir}); }
void Vehicle::AddCommandClearQueue() { AddCommand({SCR_CLEAR_QUEUE}); }
void Vehicle::AddCommandCarStop() { AddCommand({SCR_CAR_STOP, 0, 0, 0}); }
void Vehicle::AddCommandStation() { AddCommand({SCR_STATION, 0, 0, 0}); }
void Vehicle::AddCommandBalloonStop() { AddCommand({SCR_BALLOON_STOP, 0, 0, 0}); }
void Vehicle::AddCommandLvupCheck() { AddCommand({SCR_LV_UP_CHECK}); }
// Nine elements after the code, one for each from HeliStop::STEP to HeliStop::HEIGHT. A step of 0
// is DESCENDING, so the visit begins there.
void Vehicle::AddCommandArriveHeli() { AddCommand({SCR_ARRIVE_HELI, 0, 0, 0, 0, 0, 0, 0, 0, 0}); }

// A half without length is left out. Both halves carry the same type, so an arriving vehicle slows
// down before the corner as well as before the end.
void Vehicle::AddMainMoveCommand(int x1, int y1, int x2, int y2, bool side, int type) {
    const XY corner = AppData::GetCrossPoint(x1, y1, x2, y2, side);
    if (corner != XY{x1, y1}) AddCommandMainMove(corner[0], corner[1], type);
    if (corner != XY{x2, y2}) AddCommandMainMove(x2, y2, type);
}

// Only finds the way and queues nothing. It starts from whole pixels, as the route is made of
// whole points.
void Vehicle::FindMainRoute(int x, int y, int dir) {
    const auto [fromX, fromY] = GetMainPosition();
    Human::MoveStart(GetHomeMap(), false, GetMainMoveType(), fromX, fromY, x, y, dir, ToInt(GetMainMoveSpeed()), 0,
                     route_);
}

void Vehicle::AddMainLegs() {
    Point from(ToInt(mainX_), ToInt(mainY_));
    // from moves on to the end of each leg, so a leg is judged from where the one before it ends
    // and not from where the vehicle stands now.
    for (int i = 0; i < route_.Size(); from = route_[i++]) {
        const Point& to = route_[i];
        if (Human::IsAlongAxis(from, to)) {
            AddCommandMainMove(to.X, to.Y, GetLegMode(i, route_.Size()));
        } else {
            // A leg off the axes is queued whole and is split by MainMoveStep only when its turn
            // comes.
            AddCommandMainMoveStep(to.X, to.Y, GetLegMode(i, route_.Size()));
        }
    }
}

}  // namespace sorel::game
