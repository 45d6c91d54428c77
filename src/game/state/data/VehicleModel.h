#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

// A ship, bus, train or flying thing.
class VehicleModel : public BaseData {
public:
    enum : int { MOVE_TYPE_SEA, MOVE_TYPE_ROAD, MOVE_TYPE_RAILROAD, MOVE_TYPE_SKY };
    enum : int { TYPE_SHIP, TYPE_CAR, TYPE_TRAIN, TYPE_HELI, TYPE_BALLOON, TYPE_VARNUMAN };
    enum : int { ANGLE_UP, ANGLE_RIGHT, ANGLE_DOWN, ANGLE_LEFT };
    enum : int { ID_BALLOON = 5, ID_VARNUMAN = 7 };  // the rows in which the player travels too

    static inline const Array<Array<int>> angle = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};

    static Ref<VehicleModel> UnPack(const std::string& line);

    int GetPortType() const;  // ChipModel::VEHICLE_PORT_

    void DrawMap(Graphics& g, int x, int y, int height, int frame, int dir, int layer = 0) const;  // on the chart
    // opt: the character who rides the balloon, or the strength of the flying mascot's trail.
    void DrawMain(Graphics& g, int x, int y, int height, int frame, int dir, int opt = -1) const;

    std::string name_;
    int moveType_ = 0;
    int lv_ = 0;
    int vehicleType_ = 0;
    int seb_ = 0;
};

}  // namespace sorel::game
