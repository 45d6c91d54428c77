/*
 * Moves a vehicle on two separate maps, the sea chart and the home island, each with its own
 * position, velocity and speed; state_ decides through IsMap which set is in use. In each step
 * Updata runs the script, whose move commands set a velocity through Move, then derives picture
 * and direction, and at last adds the velocity and clears it. Init has to place the vehicle on the
 * chart first. The other methods look up its model, the ground below it or the water beside a
 * port.
 */
#include "game/island/people/Vehicle.h"

#include <climits>

#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/VehicleModel.h"
#include "game/state/data/WorldChipModel.h"

namespace sorel::game {

namespace {

using Model = VehicleModel;

// In steps. A track is removed at its fifth ageing, so a trail holds at most five.
constexpr int TRACK_LIFE = 5;

// Pixels a step.
struct Speed {
    float chart, island;
};

// Road and rail speeds scale with accele_, the others are fixed. At 0.5 a level 1 train covers
// 2.23 pixels of the island in a step instead of 4.46.
Speed GetSpeed(const Vehicle& vehicle) {
    const Model& model = vehicle.GetModel();
    switch (model.moveType_) {
        case Model::MOVE_TYPE_SEA:
            return {0.5575f, 2.23f};
        case Model::MOVE_TYPE_ROAD:
        case Model::MOVE_TYPE_RAILROAD:
            if (model.lv_ == 1) return {1.115f * vehicle.accele_, 4.46f * vehicle.accele_};
            return {0.5575f * vehicle.accele_, 2.23f * vehicle.accele_};
        case Model::MOVE_TYPE_SKY:
            if (model.lv_ == 1) return {0.5575f, 2.23f};
            return model.lv_ == 2 ? Speed{4.46f, 8.92f} : Speed{0.27875f, 1.784f};
        default:
            return {2.23f, 2.23f};
    }
}

float GetNextAccele(float accele, int mode, float wayLeft) {
    // Gaining speed from 0 to 1 takes 40 steps. Braking begins within 90 pixels of the leg's end
    // and stops at half speed, so the vehicle still gets there. Otherwise it runs at full speed at
    // once.
    constexpr float CHANGE = 0.025f, SLOWEST = 0.5f, BRAKING_WAY = 90;
    if (mode == Vehicle::MOVE_SETTING_OFF) return std::min(accele + CHANGE, 1.0f);
    if (mode == Vehicle::MOVE_ARRIVING && wayLeft < BRAKING_WAY) return std::max(accele - CHANGE, SLOWEST);
    return 1;
}

Ref<WorldChip> FindStart(const Vehicle& vehicle) {
    const WorldMap& chart = *AppData::GetInstance().worldMap_;
    switch (vehicle.GetModel().moveType_) {
        case Model::MOVE_TYPE_ROAD:
            return chart.GetRoadChip(true).LastElement();
        case Model::MOVE_TYPE_RAILROAD:
            return chart.GetRoadChip(false).FirstElement();
        default:
            return chart.GetPortChip(vehicle.islandID_);
    }
}

void AgeTrail(Vector<Vehicle::Track>& trail) {
    // Runs backwards, so that a removal does not shift the elements still to be visited.
    for (int i = trail.Size() - 1; i >= 0; i--) {
        if (--trail[i].life <= 0) trail.RemoveElementAt(i);
    }
}

void LeaveTrails(Vehicle& v) {
    // Ageing comes first, so a new track starts with its full life. It records the place and
    // direction before this step's movement, and standing still leaves none.
    AgeTrail(v.mapTrack_);
    AgeTrail(v.mainTrack_);
    if (v.mapVx_ != 0 || v.mapVy_ != 0) v.mapTrack_.Add({v.mapX_, v.mapY_, v.mapH_, v.dir_, TRACK_LIFE});
    if (v.mainVx_ != 0 || v.mainVy_ != 0) v.mainTrack_.Add({v.mainX_, v.mainY_, v.mainH_, v.dir_, TRACK_LIFE});
}

void Animate(Vehicle& vehicle) {
    int& frame = vehicle.frame_;
    switch (vehicle.GetModel().vehicleType_) {
        case Model::TYPE_HELI:
            frame = (frame + 1) % 2;
            break;
        case Model::TYPE_BALLOON:
            // The modulo brings the counter back to 0 before it could overflow.
            frame = vehicle.GetScriptID() == Vehicle::SCR_BALLOON_STOP ? 0 : (frame + 1) % INT_MAX;
            break;
        case Model::TYPE_VARNUMAN:
            LeaveTrails(vehicle);
            break;
        case Model::TYPE_CAR:
        case Model::TYPE_TRAIN:
            // The picture advances in proportion to the pace: 1000 a step at full speed, 500 at
            // half.
            frame += ToInt(vehicle.accele_ * 1000);
            break;
        default:
            break;
    }
}

}  // namespace

bool Vehicle::Init() {
    mainX_ = mainY_ = 0;
    const Ref<WorldChip> start = FindStart(*this);
    if (!start) return false;
    const auto [x, y] = WorldMap::GetCellCenter(start->GetAX(), start->GetAY());
    mapX_ = static_cast<float>(x);
    mapY_ = static_cast<float>(y);
    const bool sails = GetModel().moveType_ == Model::MOVE_TYPE_SEA;
    // A ship starts at the centre of the port but has the water cell beside it as its home; other
    // vehicles return to the very cell they start from.
    const XY home = sails ? GetPortCircleSea(*start) : XY{start->GetAX(), start->GetAY()};
    homeX_ = home[0];
    homeY_ = home[1];
    ChangeState(STATE_GO_TOUR_ISLAND);
    return true;
}

void Vehicle::Updata(int /*index*/) {
    // The order counts: Script sets the velocities, Animate and SetAngle read them, and only then
    // are they added. Clearing them in the same go makes a vehicle stand still in any step in
    // which no command moves it.
    Script();
    Animate(*this);
    SetAngle();
    mainX_ += std::exchange(mainVx_, 0.0f);
    mainY_ += std::exchange(mainVy_, 0.0f);
    mapX_ += std::exchange(mapVx_, 0.0f);
    mapY_ += std::exchange(mapVy_, 0.0f);
}

void Vehicle::ChangeState(int state) {
    state_ = state;
    processStep_ = frame_ = 0;
}

bool Vehicle::Move(float x, float y, int mode) {
    const bool onChart = IsMap();
    const float dx = x - (onChart ? mapX_ : mainX_), dy = y - (onChart ? mapY_ : mainY_);
    // Updated before the speed is asked for, because road and rail speeds depend on it. The way
    // left is the sum of both axes, not the straight distance.
    accele_ = onChart ? 1 : GetNextAccele(accele_, mode, std::abs(dx) + std::abs(dy));
    const float squared = dx * dx + dy * dy;
    if (squared < 0.25f) return true;

    const float way = std::sqrt(squared);
    // Never longer than the way left, so the target is met exactly and the next call returns true.
    const float step = std::min(onChart ? GetMapMoveSpeed() : GetMainMoveSpeed(), way);
    (onChart ? mapVx_ : mainVx_) = dx * step / way;
    (onChart ? mapVy_ : mainVy_) = dy * step / way;
    return false;
}

void Vehicle::SetAngle() {
    if (!IsMap() && GetModel().vehicleType_ == Model::TYPE_SHIP && GetScriptID() == SCR_QUEUE_WAIT) {
        dir_ = Model::ANGLE_UP;
        return;
    }
    const float vx = IsMap() ? mapVx_ : mainVx_, vy = IsMap() ? mapVy_ : mainVy_;
    const float speed = IsMap() ? GetMapMoveSpeed() : GetMainMoveSpeed();
    // Below half its speed, as when standing or on a short last step, the vehicle keeps its
    // direction.
    if (vx * vx + vy * vy < speed * speed / 4) return;

    // Splits the velocity along the two slanted axes of the grid. A velocity of STEP_X, STEP_Y
    // gives right = 2 * STEP_X and down = 0, so it faces right; -STEP_X, STEP_Y gives right = 0
    // and down = 2 * STEP_Y, so it faces down. A tie changes nothing.
    const float right = vx + vy * WorldMap::STEP_X / WorldMap::STEP_Y;
    const float down = vy - vx * WorldMap::STEP_Y / WorldMap::STEP_X;
    if (std::abs(right) > std::abs(down)) dir_ = right < 0 ? Model::ANGLE_LEFT : Model::ANGLE_RIGHT;
    if (std::abs(right) < std::abs(down)) dir_ = down < 0 ? Model::ANGLE_UP : Model::ANGLE_DOWN;
}

// Looked up anew each time, so a change of modelID_ takes effect at once in speed, picture and
// route type.
VehicleModel& Vehicle::GetModel() const { return AppData::GetInstance().vehicleList_[modelID_]; }
Island& Vehicle::GetIsland() const { return AppData::GetInstance().islandList_[islandID_]; }
Map& Vehicle::GetHomeMap() { return *AppData::GetInstance().player_->GetHomeMap(); }
const Vector<Ref<Vehicle>>& Vehicle::GetFleet() { return AppData::GetInstance().player_->tourVehicle_; }

int Vehicle::GetMapMoveType() const {
    switch (GetModel().moveType_) {
        case Model::MOVE_TYPE_SEA:
            return Map::C3TYPE_SEA;
        case Model::MOVE_TYPE_ROAD:
            return Map::C3TYPE_ROAD;
        case Model::MOVE_TYPE_RAILROAD:
            return Map::C3TYPE_RAIL;
        case Model::MOVE_TYPE_SKY:
            return Map::C3TYPE_SKY;
        default:
            return Map::C3TYPE_FORCE;
    }
}

float Vehicle::GetMapMoveSpeed() const { return GetSpeed(*this).chart; }
float Vehicle::GetMainMoveSpeed() const { return GetSpeed(*this).island; }

Vehicle::XY Vehicle::GetMainPosition() const { return {ToInt(mainX_), ToInt(mainY_)}; }
Vehicle::XY Vehicle::GetMainCell() const { return Map::GetCellLocation(mainX_, mainY_); }

Ref<MapChip> Vehicle::GetUnderChip() const {
    const auto [xi, yi] = GetMainCell();
    return GetHomeMap().GetAryMapChip(xi, yi, true);
}

int Vehicle::GetGroundHeight() const {
    const Ref<MapChip> chip = GetUnderChip();
    return chip ? ChipModel::heightList[chip->GetHeight()] : 0;
}

Vehicle::XY Vehicle::GetPortCircleSea(const WorldChip& port) {
    // The order decides when several sides have water or beach: the first match wins. Without a
    // match the result is cell 0, 0.
    for (const auto [dx, dy] : {XY{1, 0}, XY{0, -1}, XY{0, 1}, XY{-1, 0}}) {
        const XY cell{port.GetAX() + dx, port.GetAY() + dy};
        const Ref<WorldChip> chip = AppData::GetInstance().worldMap_->GetAryMapChip(cell[0], cell[1]);
        const Ptr<WorldChipModel> model = chip ? chip->GetModel() : nullptr;
        if (model && (model->sea_ == YES || model->beach_ == YES)) return cell;
    }
    return {0, 0};
}

}  // namespace sorel::game
