#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "core/Ref.h"
#include "game/state/lib/Flag.h"

namespace sorel::game {

class Island;
class WorldChipModel;

// One cell of the sea chart.
class WorldChip {
public:
    WorldChip(int x, int y);
    void UnPack(const std::string& line);

    int GetAX() const { return address_ & 0xFF; }
    int GetAY() const { return address_ >> 8; }
    int GetDrawX() const { return drawX_; }
    int GetDrawY() const { return drawY_; }
    Ptr<WorldChipModel> GetModel() const;
    Ptr<Island> GetIsland() const;
    bool IsSelect(bool seaCheck) const;  // its island can be seen; with seaCheck it must be land too
    bool IsHidden() const;               // with its island: not even sea is drawn there

    uint16_t address_;  // y in the high byte
    int modelId_ = -1;
    int8_t height_ = 0;
    int islandID_ = -1;
    Flag areaParent_ = NO;  // it stands for its island
    int drawX_;             // the top-left corner of its sprite; moved while an island rises
    int drawY_;
    std::optional<std::array<int, 4>> clip_;  // x, y, width, height; a scene moves it
};

}  // namespace sorel::game
