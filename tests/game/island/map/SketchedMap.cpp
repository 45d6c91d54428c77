/*
 * Turns a sketch of letters into a map by way of the text that Map unpacks: each letter gives a
 * cell model, a height and a place inside or outside the area. Models and the area come from the
 * running game's tables, so the constructor first sets the area to a known state.
 */
#include "game/island/map/SketchedMap.h"

#include <fmt/format.h>

namespace sorel::game {

SketchedMap::SketchedMap() {
    TheArea().forceBreak_ = TheArea().hide_ = TheArea().searchEnd_ = NO;
    Model(ChipModel::TYPE_NATURE).walkCost_ = 2;
}

ChipModel& SketchedMap::Model(int type) {
    for (ChipModel& model : AppData::GetInstance().chipModel_) {
        // A demolishing model is left out even if its type fits; Demolition looks for that one.
        if (model.CheckOriginalType(type) && model.removeChip_ != YES) return model;
    }
    throw ArgumentException(fmt::format("No cell model has the type {}.", type));
}

ChipModel& SketchedMap::Demolition() {
    for (ChipModel& model : AppData::GetInstance().chipModel_) {
        if (model.removeChip_ == YES) return model;
    }
    throw ArgumentException("No cell model demolishes.");
}

Area& SketchedMap::TheArea() { return AppData::GetInstance().areaList_[0]; }

Ref<Map> SketchedMap::Make(const Sketch& sketch) {
    struct Kind {
        int type, height;
    };
    const std::map<char, Kind> kinds{
        {'~', {ChipModel::TYPE_SEA, 0}},    {'s', {ChipModel::TYPE_BEACH, 0}},     {'.', {ChipModel::TYPE_NATURE, 1}},
        {'^', {ChipModel::TYPE_NATURE, 3}}, {'a', {ChipModel::TYPE_NATURE, 1}},    {'A', {ChipModel::TYPE_NATURE, 1}},
        {'r', {ChipModel::TYPE_ROAD, 1}},   {'w', {ChipModel::TYPE_RIVER, 1}},     {'H', {ChipModel::TYPE_HOME, 1}},
        {'W', {ChipModel::TYPE_WHARF, 0}},  {'=', {ChipModel::TYPE_RAIL_ROAD, 0}},
    };
    // The number of columns comes from the first row, so there must be one, and the others must be
    // as long.
    std::string text = fmt::format("{},{}\r\n", sketch.size(), sketch[0].size());
    for (const std::string& row : sketch) {
        for (const char letter : row) {
            const Kind kind = kinds.at(letter);
            // For A the line holds height 1, the area's ID and 0; for a it ends in 1, and letters
            // outside the area have -1 as the ID.
            text += fmt::format("{},{},{},{}\r\n", Model(kind.type).id_, kind.height,
                                letter == 'a' || letter == 'A' ? TheArea().id_ : -1, letter == 'A' ? 0 : 1);
        }
    }
    const Ref<Map> map = MakeRef<Map>();
    map->UnPack(text, true);
    map->UpdataMapInfo(true);
    return map;
}

}  // namespace sorel::game
