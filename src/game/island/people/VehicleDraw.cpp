/*
 * Shows vehicles on two views, the sea chart and the home island. The Regist methods enter objects
 * with a depth into the list that AppData keeps, while the Draw methods paint straight away. On
 * the chart, helicopters and balloons use both ways, ships only the list, and the rest only direct
 * drawing. On the island the vehicles themselves go through the list, and DrawMain adds just the
 * guest who is leaving a helicopter. The chart side reads the map position and the island side the
 * main position, and neither changes the vehicle.
 */
#include <algorithm>

#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/people/Vehicle.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/VehicleModel.h"

namespace sorel::game {

namespace {

using Model = VehicleModel;

constexpr int LAYER_BODY = 1;  // of an aircraft on the chart; its shadow is in the depth list
constexpr int OPAQUE = 255;
constexpr std::array balloonWave_{-1, -2, -1, 0, 1, 2, 1, 0};

// Integer division keeps one picture for 4000 counts: frame_ 3999 still gives 0, and 4000 gives 1.
int GetWheelFrame(const Vehicle& vehicle) { return vehicle.frame_ / 4000; }
// The result stays within OPAQUE for a life of up to 6, which gives 240.
int GetOpacity(const Vehicle::Track& track) { return track.life * 40; }

// A ship comes out of the haze at the map's border. This goes into its place in the depth list: the ratio of a blended
// object, or -1.
int GetHaze(int x, int y) {
    constexpr int BLENDED = 1000, CELL = 2 * Map::STEP_X;  // in which a side of a cell is so long
    const Map& home = Vehicle::GetHomeMap();
    // Turns the pixel position into distances along the two axes of the slanted grid, where one
    // cell measures CELL. The smallest distance to the four borders then sets the haze.
    const int column = 2 * y + x - Map::STEP_X, row = 2 * y - x + Map::STEP_X;
    const int inside = std::min({column, row, home.GetWidthNum() * CELL - column, home.GetHeightNum() * CELL - row});
    // Half a cell inside the border the ratio is 0, one cell inside it is 127, and from one and a
    // half cells the ship is opaque and gets -1. Nearer the border or beyond it, the ratio is held
    // at 0.
    const int ratio = (inside - CELL / 2) * OPAQUE / CELL;
    return ratio < OPAQUE ? BLENDED + std::max(ratio, 0) : -1;
}

bool IsOnShownIsland(const Vehicle& vehicle) {
    return !vehicle.IsMap() && AppData::GetInstance().player_->IsCurrentMapIsHome() && vehicle.GetUnderChip();
}

// Sorts the shadow by the chart cell below the aircraft, not by the aircraft's own position.
// Outside the chart there is no such cell and the depth is 0.
int GetShadowDepth(const Vehicle& vehicle, int ofY) {
    const auto [xi, yi] = WorldMap::GetCellLocation(vehicle.mapX_, vehicle.mapY_);
    const Ref<WorldChip> below = AppData::GetInstance().worldMap_->GetAryMapChip(xi, yi);
    return below ? ofY + below->drawY_ + below->height_ - WorldMap::heightList[below->height_] + 5 : 0;
}

void DrawChartTrail(const Vehicle& vehicle, Graphics& g, int ofX, int ofY) {
    for (const Vehicle::Track& track : vehicle.mapTrack_) {
        g.SetRenderMode(Graphics::OP_ADD, GetOpacity(track), OPAQUE - GetOpacity(track));
        vehicle.GetModel().DrawMap(g, ofX + ToInt(track.x), ofY + ToInt(track.y), ToInt(track.height), 0, track.dir);
        // Puts the normal mode back after each picture, or whatever is drawn next would be blended
        // too.
        g.SetRenderMode();
    }
}

void RegisterIslandTrail(const Vehicle& vehicle, int ofX, int ofY, int depth) {
    for (const Vehicle::Track& track : vehicle.mainTrack_) {
        const int height = ToInt(track.height);
        AppData::GetInstance().InsertVehicleObject(GOBJTYPE_MAIN_VEHICLE, vehicle.modelID_, depth + height,
                                                   ofX + ToInt(track.x), ofY + ToInt(track.y), height, vehicle.frame_,
                                                   track.dir, GetOpacity(track));
        // Each further picture of the trail sorts 5 lower, height aside: from a base of 100 they
        // get 100, 95, 90.
        depth -= 5;
    }
}

}  // namespace

void Vehicle::RegistMapZSort(int ofX, int ofY) {
    const int type = GetModel().vehicleType_;
    const bool flies = type == Model::TYPE_HELI || type == Model::TYPE_BALLOON;
    if (!IsMap() || !(flies || type == Model::TYPE_SHIP)) return;
    const int x = ofX + ToInt(mapX_), y = ofY + ToInt(mapY_);
    AppData::GetInstance().InsertVehicleObject(GOBJTYPE_MAP_VEHICLE, modelID_, flies ? GetShadowDepth(*this, ofY) : y,
                                               x, y, 0, 0, dir_);
}

void Vehicle::DrawMap(Graphics& g, int ofX, int ofY) {
    if (!IsMap()) return;
    const Model& model = GetModel();
    const int x = ofX + ToInt(mapX_), y = ofY + ToInt(mapY_), height = ToInt(mapH_);
    switch (model.vehicleType_) {
        case Model::TYPE_CAR:
            return model.DrawMap(g, x, y, 0, GetWheelFrame(*this), dir_);
        case Model::TYPE_TRAIN:
            return model.DrawMap(g, x, y - WorldMap::heightList[MapChip::HEIGHT_MAX] - 4, 0, GetWheelFrame(*this),
                                 dir_);
        case Model::TYPE_HELI:
            return model.DrawMap(g, x, y, height, frame_, dir_, LAYER_BODY);
        case Model::TYPE_BALLOON:
            return model.DrawMap(g, x, y, height, 0, 0, LAYER_BODY);
        case Model::TYPE_VARNUMAN:
            DrawChartTrail(*this, g, ofX, ofY);
            return model.DrawMap(g, x, y, height, 0, dir_);
        // Ships end up here because RegistMapZSort has entered them in the depth list.
        default:
            return;
    }
}

void Vehicle::RegistMainZSort(int ofX, int ofY) {
    if (!IsOnShownIsland(*this)) return;
    const int x = ofX + ToInt(mainX_), y = ofY + ToInt(mainY_), h = ToInt(mainH_);
    // Ground height is added to the depth but taken off the drawn position of cars, trains and
    // helicopters. With y 200 and ground 12, a car sorts at 212 and is drawn at 188.
    const int ground = GetGroundHeight(), base = y + ground;
    // The last value depends on the vehicle: the haze for a ship, the passenger's id for a
    // balloon, and -1 for the others.
    const auto add = [&](int depth, int atX, int atY, int height, int frame, int rider = -1) {
        AppData::GetInstance().InsertVehicleObject(GOBJTYPE_MAIN_VEHICLE, modelID_, depth, atX, atY, height, frame,
                                                   dir_, rider);
    };
    switch (GetModel().vehicleType_) {
        case Model::TYPE_SHIP:
            return add(base, x, y, 0, frame_, GetHaze(ToInt(mainX_), ToInt(mainY_)));
        case Model::TYPE_CAR:
            return add(base, x, y - ground, 0, GetWheelFrame(*this));
        case Model::TYPE_TRAIN:
            return add(base + 9, x + 6, y - ground + 3, 0, GetWheelFrame(*this));
        case Model::TYPE_HELI:
            return add(base + h, x, y - ground, h, frame_);
        case Model::TYPE_BALLOON:
            // The bobbing moves on every 4 frames and repeats after 32: frame 21 picks entry 5,
            // which is 2, and lifts the balloon by 4. The depth leaves it out, so bobbing does not
            // change the sorting.
            return add(base + h, x, y, h + 2 * balloonWave_[frame_ / 4 % balloonWave_.size()], 0, rideChar_);
        case Model::TYPE_VARNUMAN:
            RegisterIslandTrail(*this, ofX, ofY, base);
            return add(base + h, x, y, h, frame_);
        default:
            return;
    }
}

void Vehicle::DrawMain(Graphics& g, int ofX, int ofY) {
    if (GetScriptID() != SCR_ARRIVE_HELI || !IsOnShownIsland(*this)) return;
    const Command& stop = script_[0];
    // The guest's elements in the command are in use only in these two steps; CallNextJumper fills
    // them just before the first.
    if (stop[HeliStop::STEP] != HeliStop::AT_THE_DOOR && stop[HeliStop::STEP] != HeliStop::JUMPING) return;
    const Character& jumper = AppData::GetInstance().charList_[stop[HeliStop::CHARACTER]];
    jumper.Draw(g, ofX + stop[HeliStop::X], ofY + stop[HeliStop::Y] - GetGroundHeight() - stop[HeliStop::HEIGHT],
                stop[HeliStop::POSE], stop[HeliStop::FRAME]);
}

}  // namespace sorel::game
