#pragma once

#include <array>
#include <optional>

#include "game/state/data/Amount.h"
#include "game/state/data/BaseData.h"

namespace sorel::game {

// A good that buildings yield.
class Harvest : public BaseData {
public:
    enum : int { HARVEST_TYPE_FOOD, HARVEST_TYPE_WOOD, HARVEST_TYPE_ORE, HARVEST_TYPE_END };
    enum : int { HARVEST_FLAG_FOOD = 1, HARVEST_FLAG_WOOD = 2, HARVEST_FLAG_ORE = 4 };
    enum : int { YIELD_KINDS, YIELD_CHANCE, YIELD_LOW, YIELD_HIGH };  // a row of script_

    static inline const Array<std::string> HARVEST_STR_LIST = {"食料", "木材", "鉱物"};
    static constexpr std::array<int, HARVEST_TYPE_END> HARVEST_BIT_LIST = {HARVEST_FLAG_FOOD, HARVEST_FLAG_WOOD,
                                                                           HARVEST_FLAG_ORE};

    static Ref<Harvest> UnPack(const std::string& line);

    static bool BitCheck(int flag, int bit) { return (flag & bit) != 0; }
    using Yield = std::array<std::optional<int>, HARVEST_TYPE_END>;  // by kind
    Yield GetHarvest(int index) const;                               // drawn from that yield row; never empty
    Vector<Amount> GetHarvestInfo() const;                           // the most that each row yields

    void DrawIcon(Graphics& g, int x, int y) const;
    void DrawCenterIcon(Graphics& g, int x, int y) const;  // standing on x, y

    std::string name_;
    int u_ = 0;
    int v_ = 0;
    Array<Array<int>> script_;
    int price_ = 0;
    int type_ = 0;
};

}  // namespace sorel::game
