/*
 * Reads vehicle rows and draws a vehicle either on the chart or in the main view. vehicleType_
 * chooses how direction and frame pick the picture, while moveType_ decides the kind of port.
 * Types that fly are lifted by height, whereas ships, cars and trains ignore it.
 */
#include "game/state/data/VehicleModel.h"

#include "game/ids/ResBody.h"
#include "game/ids/ResGame.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/RowTools.h"

namespace sorel::game {
namespace {

// Layers of the balloon picture in DrawMain, drawn apart because only the body leaves the ground.
enum { LAYER_SHADOW, LAYER_BODY };

// Four directions fold into two headings: down goes with right, and up with left.
bool HeadsRight(int dir) { return dir == VehicleModel::ANGLE_RIGHT || dir == VehicleModel::ANGLE_DOWN; }

// Buses and trains have two frames for each way along their line.
int RollingFrame(int frame, int dir) { return (HeadsRight(dir) ? 2 : 0) + frame % 2; }

// Only the head and shoulders show above the basket.
void DrawRider(Graphics& g, const Character& rider, int x, int y) {
    // The window reaches from y - 28 to y - 8, so the rider's lower part is cut off.
    g.PushImageClip(x - 12, y - 28, 24, 20);
    const Guard pop([&] { g.PopImageClip(); });
    rider.Draw(g, x, y, RESBODY_SEB_WALK_RIGHT, 0);
}

}  // namespace

Ref<VehicleModel> VehicleModel::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<VehicleModel> row = MakeRef<VehicleModel>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->moveType_ = cells.GetInt();
    row->lv_ = cells.GetInt();
    row->vehicleType_ = cells.GetInt();
    row->seb_ = cells.GetInt();
    return row;
}

// An unknown move type ends at the wharf, as sea does.
int VehicleModel::GetPortType() const {
    switch (moveType_) {
        case MOVE_TYPE_SKY:
            return ChipModel::VEHICLE_PORT_HELIPORT;
        case MOVE_TYPE_RAILROAD:
            return ChipModel::VEHICLE_PORT_STATION;
        case MOVE_TYPE_ROAD:
            return ChipModel::VEHICLE_PORT_BUSSTOP;
        default:
            return ChipModel::VEHICLE_PORT_WHARF;
    }
}

void VehicleModel::DrawMap(Graphics& g, int x, int y, int height, int frame, int dir, int layer) const {
    ResourceManager& small = *apdat_->resGame_;
    switch (vehicleType_) {
        case TYPE_SHIP:
            // Here up is paired with right, unlike in HeadsRight, so that helper can't be used.
            return small.DrawSeb(g, x, y, RESGAME_SEB_MAP_SHIP, dir == ANGLE_UP || dir == ANGLE_RIGHT ? 1 : 0);
        case TYPE_CAR:
        case TYPE_TRAIN:
            return apdat_->resVehicle_->DrawSeb(g, x, y, seb_, RollingFrame(frame, dir));
        case TYPE_HELI: {
            const int seb = HeadsRight(dir) ? RESGAME_SEB_MINI_HELI_RIGHT : RESGAME_SEB_MINI_HELI_LEFT;
            return small.DrawSeb(g, x, y - height, seb, frame, layer);
        }
        case TYPE_BALLOON:
            return small.DrawSeb(g, x, y - height, RESGAME_SEB_MINI_BALLOON, 0, layer);
        case TYPE_VARNUMAN:
            return small.DrawSeb(g, x, y - height, RESGAME_SEB_MINI_VARNUMAN, HeadsRight(dir) ? frame + 1 : frame);
        default:
            return;
    }
}

void VehicleModel::DrawMain(Graphics& g, int x, int y, int height, int frame, int dir, int opt) const {
    ResourceManager& package = *apdat_->resVehicle_;
    switch (vehicleType_) {
        case TYPE_SHIP:
            // The direction itself is the frame, so the ship's picture must follow the order of
            // the ANGLE_ values.
            return package.DrawSeb(g, x, y, seb_, dir);
        case TYPE_CAR:
        case TYPE_TRAIN:
            return package.DrawSeb(g, x, y, seb_, RollingFrame(frame, dir));
        case TYPE_HELI:
            return package.DrawSeb(g, x, y - height, seb_, frame % 2);
        // The shadow stays at y while the body and the rider go up by height.
        case TYPE_BALLOON:
            package.DrawSeb(g, x, y, seb_, 0, LAYER_SHADOW);
            package.DrawSeb(g, x, y - height, seb_, 0, LAYER_BODY);
            // Any opt but -1 is an index into charList_. The rider comes last, so he lies over the
            // body.
            if (opt != -1) DrawRider(g, apdat_->charList_[opt], x, y - height);
            return;
        case TYPE_VARNUMAN:
            // An opt of 100 gives the ratios 100 and 155; at 0 or below, the picture is drawn in
            // the mode already set.
            if (opt > 0) g.SetRenderMode(Graphics::OP_ADD, opt, 255 - opt);
            package.DrawSeb(g, x, y - height, seb_, dir);
            if (opt > 0) g.SetRenderMode();
            return;
        default:
            return;
    }
}

}  // namespace sorel::game
