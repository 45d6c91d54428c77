#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "game/RunningGame.h"
#include "game/island/map/Map.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {

// Small maps, drawn with a letter for each cell, in a running game:
//     ~ sea    s beach    . grass    ^ grass three high    a grass in the area (A: its parent cell)
//     r road   w river    H house    W wharf               = rail
class SketchedMap : public testing::Test {
protected:
    using Sketch = std::vector<std::string>;

    SketchedMap();

    static Ref<Map> Make(const Sketch& sketch);
    static ChipModel& Model(int type);  // the first of that type
    static ChipModel& Demolition();
    static Area& TheArea();  // closed at first, but not hidden
    static Map::XY Cell(const Ref<MapChip>& chip) { return {chip->GetAX(), chip->GetAY()}; }

    RunningGame game{PlayedIsland{}};
};

}  // namespace sorel::game
