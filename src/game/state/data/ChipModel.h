/*
 * Describes one kind of thing that a cell can hold, with its table columns and the player's stock
 * of it. Questions about the type come in two sorts: CheckType and GetVehiclePort take closed
 * routes into account, while the other tests look at type_ as the table gives it. NewGame or Load
 * sets the saved state, and Add changes the stock afterwards. For a harvest, the result of
 * GetHarvestReserve is the entry to hand to GetHarvest.
 */
#pragma once

#include <cstdint>
#include "game/state/data/BaseData.h"

namespace sorel::game {

// What a cell of an island can hold: ground, water, roads, houses, shops, ports.
class ChipModel : public BaseData {
public:
    // The table stores these numbers in its type column, so an existing value can't be changed
    // without changing the table.
    enum : int {
        TYPE_NATURE = 0,
        TYPE_HOME = 1,
        TYPE_HOTEL = 2,
        TYPE_FARM = 3,
        TYPE_SHOP = 4,
        TYPE_TOUR = 5,
        TYPE_ROAD = 6,
        TYPE_BRIDGE = 7,
        TYPE_ENEMY_HOUSE = 8,
        TYPE_DYNAMO = 9,
        TYPE_FOOD = 10,
        TYPE_MATERIAL = 11,
        TYPE_MINE = 12,
        TYPE_RESEARCH = 13,
        TYPE_WHARF = 14,
        TYPE_HELIPORT = 15,
        TYPE_BUSSTOP = 16,
        TYPE_STATION = 17,
        TYPE_HEIGHT = 18,
        TYPE_BEACH = 19,
        TYPE_SEA = 20,
        TYPE_RIVER = 21,
        TYPE_DOJO = 22,
        TYPE_SETUBI = 23,
        TYPE_FRUIT_TREE = 24,
        TYPE_WOOT_TREE = 25,
        TYPE_SOIL = 26,
        TYPE_RAIL_ROAD = 27,
        TYPE_PAVED_ROAD = 28,
        TYPE_GACHA_SHOP = 29,
        TYPE_GOLD_SHOP = 30,
        TYPE_ITEM_SHOP = 31,
        TYPE_BUID_BRIDGE = 32,
        TYPE_PIRATE_SHIP = 33,
        TYPE_PERFECT_BLUE = 34,
        TYPE_MATERIAL_2 = 35,
        TYPE_FOOD_2 = 36,
    };
    enum : int {
        VEHICLE_PORT_NONE,
        VEHICLE_PORT_WHARF,
        VEHICLE_PORT_HELIPORT,
        VEHICLE_PORT_BUSSTOP,
        VEHICLE_PORT_STATION,
        VEHICLE_PORT_END
    };
    enum : int { BUILD_TYPE_BUILD, BUILD_TYPE_PLANT };
    enum : int { PARAM_CIVILIZATION, PARAM_AT_HOME, PARAM_ENERGY, PARAM_SEE, PARAM_END };
    enum : int { BUILD_INFO_BUILD_OK = 1, BUILD_INFO_REMOVE = 2 };
    // Single bits that are added up in buildPlace_: 6 means sea or river.
    enum : int { BUILD_PLACE_BEACH = 1, BUILD_PLACE_SEA = 2, BUILD_PLACE_RIVER = 4, BUILD_PLACE_BUILD = 8 };
    enum : int { CATEGORY_BUILD, CATEGORY_NATURE, CATEGORY_CARD, CATEGORY_END };
    // The order of the columns within a row, so it must match the table.
    enum : int { HARVEST_CHANCE, HARVEST_ID };  // an entry of harvest_
    static constexpr int REPLACE_COST = 20;

    static inline const Array<std::string> CATEGORY_STR = {"設備", "建物", "自然"};
    // The last entry is also the highest value in GetDepthHeight; change both together.
    static inline const Array<int> heightList = {0, 4, 10, 22, 34, 46};  // pixels by height
    // One value for all rows. Drawing a river uses it as an index into chipModel_, so it must be
    // set before then.
    static inline int SEA_INDEX = 0;                                     // the id of the last sea row

    static Ref<ChipModel> UnPack(const std::string& line);

    void NewGame() override;
    // Writes new_, find_ and num_, in the order in which Load reads them.
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    // A negative amount takes from the stock.
    void Add(int amount);

    // Highways, tracks and stations count as far water until their route opens.
    bool CheckType(int type) const;
    // Ignores whether a route has opened.
    bool CheckOriginalType(int type) const { return type_ == type; }
    int GetOriginalType() const { return type_; }
    bool IsHouseChip() const { return type_ == TYPE_HOME || type_ == TYPE_ENEMY_HOUSE; }
    bool IsExHarvestChip() const { return type_ == TYPE_FRUIT_TREE || type_ == TYPE_WOOT_TREE || type_ == TYPE_SOIL; }
    bool IsMenuShopChip() const {
        return type_ == TYPE_GACHA_SHOP || type_ == TYPE_GOLD_SHOP || type_ == TYPE_ITEM_SHOP;
    }
    bool IsNoAnimeModel() const;
    int GetVehiclePort() const;
    // Only TYPE_NATURE is planted; fruit trees and soil have types of their own and count as
    // built.
    int GetBuildType() const { return type_ == TYPE_NATURE ? BUILD_TYPE_PLANT : BUILD_TYPE_BUILD; }
    int Category() const { return menuTypeID_; }
    // One shared bit is enough: flags 4 with bit 6 is true. To demand several bits, ask for each
    // one separately.
    static bool BitCheck(int flags, int bit) { return (flags & bit) != 0; }
    bool CheckBuildInfo(int bits) const { return BitCheck(buildInfo_, bits); }
    bool CheckBuildPlace(int bits) const { return BitCheck(buildPlace_, bits); }
    // A negative value in any of the three columns keeps it out of the shop, while 0 is allowed.
    bool IsShop() const { return shopRank_ >= 0 && shopBuyPrice_ >= 0 && shopSalePrice_ >= 0; }

    bool IsHarvest() const { return !harvest_.empty(); }
    // Random, so two calls may differ: keep the result if it is needed again.
    int GetHarvestReserve() const;      // draws an entry of harvest_
    // Gives 0 when the draw fails as well, which can't be told from a drawn row 0.
    int GetHarvest(int entry) const;    // draws a yield row of that entry's good
    // Indexed by kind when not empty, with 0 for the kinds that it doesn't yield.
    Array<int> GetHarvestList() const;  // the usual yield by kind; empty when nothing grows here

    void Draw(Graphics& g, int x, int y) const;
    void Draw(Graphics& g, int x, int y, int frame) const;
    void DrawHarvestIcon(Graphics& g, int entry, int x, int y) const;
    void DrawType(Graphics& g, int x, int y) const;
    void DrawBuildIcon(Graphics&, int, int) const {}
    // Takes pixels, such as a value of heightList, not an index into it.
    static int GetDepthHeight(int height);

    std::string name_;
    int menuTypeID_ = 0;
    int sortID_ = 0;
    int type_ = 0;
    int heightType_ = 0;  // the model that is drawn as the cell's walls
    int seb_ = 0;
    int walkCost_ = 0;
    int typeIcon_ = 0;
    Flag removeChip_ = NO;
    int buildInfo_ = 0;
    int buildPlace_ = 0;
    int firstGet_ = 0;
    int noNumLimit_ = 0;  // 1: on
    int buildCost_ = 0;
    // UnPack turns a 0 into 1.
    int buildTime_ = 1;
    int harvestTime_ = 0;
    int useSurvivalItem_ = 0;
    // Each row pairs a chance with the id of a good; no rows means no harvest.
    Array<Array<int>> harvest_;
    // Indexed by PARAM_.
    Array<int16_t> param_;
    Flag inHide_ = NO;
    Flag circleEffect_ = NO;
    Flag guestBuilding_ = NO;
    int guestPrice_ = 0;
    int maintenanceCost_ = 0;
    int shopRank_ = 0;
    int shopBuyPrice_ = 0;
    int shopSalePrice_ = 0;
    std::string explain_;
    int houseHealPow_ = 0;
    int houseAddWorkPow_ = 0;
    int houseGrade_ = 0;
    int findEvMsg_ = 0;

    Flag new_ = YES;
    // Stays set when the stock runs out; Add never clears it.
    Flag find_ = NO;
    int num_ = 0;

    // Not saved, and neither NewGame nor Load resets it.
    Flag newDelete_ = NO;  // a menu has shown its mark
};

}  // namespace sorel::game
