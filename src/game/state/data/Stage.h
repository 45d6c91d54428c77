#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

// The backdrop of a battle: a picture number for each of four layers, -1 for none.
class Stage : public BaseData {
public:
    enum : int {
        TYPE_GRASSLAND,
        TYPE_WATER_SIDE,
        TYPE_BEACH,
        TYPE_SNOW,
        TYPE_MARSH,
        TYPE_MOUNTAIN,
        TYPE_JUNGLE,
        TYPE_DESERT,
        TYPE_VOLCANO,
        TYPE_CAVE,
        TYPE_PIRATE,
        TYPE_COLOSSEUM,
        TYPE_SEA,
        TYPE_SKY
    };

    static const Array<std::string> typeName;

    static Ref<Stage> UnPack(const std::string& line);

    bool IsShadow() const { return type_ != TYPE_WATER_SIDE && type_ != TYPE_SEA && type_ != TYPE_SKY; }

    int type_ = 0;
    int farID_ = -1;
    int groundID_ = -1;
    int nearID_ = -1;
    int leftID_ = -1;
};

}  // namespace sorel::game
