/*
 * Checks the island map piece by piece: how pixels and cells translate into each other, which
 * picture a cell gets from its neighbours, which cells enter the map's lists, how the nearest cell
 * is found, and how a map is saved and loaded. Lists and road frames are worked out by
 * UpdataMapInfo, so it has to follow a change made to the cells by hand.
 */
#include "codec/ByteArrayOutputStream.h"
#include "game/island/map/MapTiling.h"
#include "game/island/map/SketchedMap.h"
#include "game/island/map/WorldMap.h"
#include "game/state/SavedBlock.h"

namespace sorel::game {
namespace {

using XY = Map::XY;
using IslandMap = SketchedMap;

Bytes Saved(const Map& map) {
    ByteArrayOutputStream out;
    map.Save(out);
    return out.ToByteArray();
}

Ref<Map> Loaded(const Bytes& record) {
    SavedBlock in(record);
    return Map::Load(in);
}

std::vector<int> Frames(const Map& map) {
    std::vector<int> frames;
    for (const Ref<MapChip>& chip : map.AllChips()) frames.push_back(chip->GetFrame());
    return frames;
}

TEST(MapGeometry, APixelFindsItsCell) {
    for (int x = 0; x < Map::MAX_SIDE; x++) {
        for (int y = 0; y < Map::MAX_SIDE; y++) {
            const auto [px, py] = Map::GetCellCenter(x, y);
            // Points 26 to either side or 13 above or below the centre still belong to the cell.
            for (const auto [dx, dy] : {XY{0, 0}, XY{-26, 0}, XY{26, 0}, XY{0, -13}, XY{0, 13}}) {
                ASSERT_EQ(Map::GetCellLocation(px + dx, py + dy), (XY{x, y}));
            }
            const auto [chartX, chartY] = WorldMap::GetCellCenter(x, y);
            ASSERT_EQ(WorldMap::GetCellLocation(chartX, chartY), (XY{x, y}));
        }
    }
    // Outside the map the cell numbers go on below 0 instead of being clamped.
    EXPECT_EQ(Map::GetCellLocation(-100, -100), (XY{-5, -1}));
    EXPECT_EQ(WorldMap::GetCellCenter(3, 1), (XY{30, 25}));
}

TEST(MapGeometry, APixelLeansTowardsANeighbour) {
    const auto lean = [](int alongX, int alongY) {
        // Shifted by 3 towards a neighbour, the centre gives that side: 0 up, 1 right, 2 down, 3
        // left, or -1 when it isn't shifted.
        const auto [x, y] = Map::GetCellCenter(4, 2, alongX, alongY);
        return Map::GetPreferenceDirection(x, y);
    };
    EXPECT_EQ((std::array{lean(0, -3), lean(3, 0), lean(0, 3), lean(-3, 0), lean(0, 0)}), (std::array{0, 1, 2, 3, -1}));
}

TEST_F(IslandMap, ShoresAndWaysJoin) {
    // Beach at the edge of the map gets shore pictures as if water lay outside; only the middle
    // cell, with beach all around, has 0.
    EXPECT_EQ(Frames(*Make({"sss", "sss", "sss"})), (std::vector{23, 5, 19, 7, 0, 3, 17, 1, 21}));
    EXPECT_EQ(Make({"~ss", "sss", "sss"})->mapchips_[1][1]->GetFrame(), 15);
    EXPECT_EQ(Make({"ss~", "sss", "sss"})->mapchips_[1][1]->GetFrame(), 11);
    EXPECT_EQ(Make({"sss", "sss", "~ss"})->mapchips_[1][1]->GetFrame(), 9);
    EXPECT_EQ(Make({"sss", "sss", "ss="})->mapchips_[1][1]->GetFrame(), 13) << "a closed railway is water";

    EXPECT_EQ(Frames(*Make({"rrr", "rrr", "rrr"})), (std::vector{14, 9, 13, 8, 3, 11, 12, 10, 15}));
    // Ways join only their own kind: the road at (2,0) has frame 6, an end open to the left,
    // although a river lies on its right.
    EXPECT_EQ(Frames(*Make({"rrrw", "r~~w", "~r~w"})), (std::vector{14, 1, 6, 5, 7, 0, 0, 2, 0, 0, 0, 7}));

    const Ref<Map> steps = Make({"wwrrr"});
    steps->mapchips_[0][1]->building_->height_ = 2;
    steps->mapchips_[0][3]->building_->height_ = 3;
    steps->mapchips_[0][4]->building_->height_ = 0;
    steps->UpdataMapInfo(false);
    // The heights are 1 and 2 for the river, then 1, 3 and 0 for the road. The road joins from 1
    // to 3 (frames 4 and 6) but not from 3 to 0.
    EXPECT_EQ(Frames(*steps), (std::vector{0, 0, 4, 6, 0})) << "roads climb two levels, rivers none";
}

TEST_F(IslandMap, AHiddenAreaShowsAShoreAroundOpenLand) {
    const Ref<Map> map = Make({"Aaaaa", "aaaaa", "aa^aa", "aaaaa"});
    const auto shown = [&](int row) {
        std::vector<int> frames;
        for (const Ref<MapChip>& chip : map->mapchips_[row])
            frames.push_back(GetBorderBeachFrame(*map, *chip).value_or(-1));
        return frames;
    };
    EXPECT_EQ(shown(1), std::vector(5, -1)) << "fog covers an area that isn't hidden";
    TheArea().hide_ = YES;
    EXPECT_EQ(shown(0), std::vector(5, -1));
    // The hidden cells around the open one at (2,2) show the frames of a small beach: 23, 5, 19
    // above it, 7 and 3 beside it.
    EXPECT_EQ(shown(1), (std::vector{-1, 23, 5, 19, -1}));
    EXPECT_EQ(shown(2), (std::vector{-1, 7, -1, 3, -1}));
}

TEST_F(IslandMap, SurfLiesAroundHighLand) {
    const Ref<Map> map = Make({"~~~~", "~.~~", "~~~~"});
    std::vector<int> frames;
    for (const Ref<MapChip>& chip : map->AllChips()) {
        if (chip->IsWater()) frames.push_back(GetSurfFrame(*map, *chip).value_or(-1));
    }
    EXPECT_EQ(frames, (std::vector{38, 8, 36, -1, 2, 4, -1, 34, 16, 32, -1}));
}

TEST_F(IslandMap, ListsHoldOnlyWhatIsFinishedAndOpen) {
    const Ref<Map> map = Make({"HHHWA"});
    const auto& row = map->mapchips_[0];
    row[1]->Build(Model(ChipModel::TYPE_HOME).id_);
    row[2]->areaID_ = row[3]->areaID_ = TheArea().id_;
    const auto counts = [&] {
        map->UpdataMapInfo(false);
        return std::array{map->housePos_.Size(), map->buildPos_.Size(),
                          map->ports_[ChipModel::VEHICLE_PORT_WHARF].Size(), map->areaParent_.Size(),
                          map->GetHouseChip(ChipModel::TYPE_HOME).Size()};
    };
    // Closed but visible: the first house alone is both finished and open, the second is a
    // building site, and the wharf is listed although its area is closed. GetHouseChip counts all
    // three houses.
    EXPECT_EQ(counts(), (std::array{1, 1, 1, 1, 3}));
    TheArea().hide_ = YES;
    // Hiding the area takes out the third house, the wharf and the parent cell.
    EXPECT_EQ(counts(), (std::array{1, 1, 0, 0, 2}));
    EXPECT_FALSE(map->GetAryMapChip(2, 0));
    EXPECT_EQ(map->bboxW_, 90);
    TheArea().forceBreak_ = YES;
    // An area forced open counts as open even while hide_ is set, so its house now enters
    // housePos_ as well.
    EXPECT_EQ(counts(), (std::array{2, 1, 1, 1, 3}));

    map->Dispose();
    EXPECT_EQ(counts(), (std::array{0, 0, 0, 0, 0})) << "a disposed map stays in its slot and is refreshed";
}

TEST_F(IslandMap, QueriesFindTheNearest) {
    const Ref<Map> map = Make({"~aaaa.", "~aAaa.", "~aaaa^", "H.H.H~"});
    const auto [x, y] = Map::GetCellCenter(0, 1);
    // In the grid (1,2) is closer, but it touches the sea, so the answer is the cell beside it.
    EXPECT_EQ(Cell(map->GetNearAreaChip(TheArea(), x, y)), (XY{2, 2})) << "not from the sea";
    EXPECT_EQ(Cell(map->GetNearCircleSea(x, y)), (XY{0, 1}));
    EXPECT_EQ(map->GetAreChips(map->mapchips_[0][1]).Size(), 12);

    const Ref<MapChip>& middle = map->mapchips_[3][2];
    EXPECT_EQ(map->GetNearHumanHouse(middle->GetDrawX(), middle->GetDrawY()), middle);
    middle->building_->humanHouseID_ = 7;
    // A house that has an ID entered is passed over; (0,3) and (4,3) are equally far, and the
    // first wins.
    EXPECT_EQ(Cell(map->GetNearHumanHouse(middle->GetDrawX(), middle->GetDrawY())), (XY{0, 3}));

    // With no border to choose from, the answer is the area's parent cell.
    EXPECT_EQ(Cell(Make({"aa", "aA"})->GetNearAreaChip(TheArea(), 0, 0)), (XY{1, 1})) << "an area without a border";
}

TEST_F(IslandMap, TheRecordKeepsTheBuildingsAndRefusesDamage) {
    Map& home = *game.GetPlayer().GetHomeMap();
    Building& house = *home.housePos_[0]->building_;
    house.buildHistory_.Add(static_cast<int16_t>(Demolition().id_));
    house.shopHarvest_.Add(1);
    house.harvestIcon_ = -1;
    // 70000 doesn't fit into 16 bits, nor does 300 below fit into a byte, so a record that cut
    // them short would show.
    house.workProgressNow_ = 70000;
    house.reserveHarvest_ = 3;
    house.rebuild_ = YES;
    house.rebuildOk_ = NO;
    house.param_ = Building::Params{1, 2, 3, 300};

    const Bytes record = Saved(home);
    const Ref<Map> loaded = Loaded(record);
    EXPECT_EQ(Saved(*loaded), record);
    const Building& again = *loaded->housePos_[0]->building_;
    EXPECT_EQ(again.mapChip_, loaded->housePos_[0].Get());
    EXPECT_EQ(again.workProgressNow_, 70000);
    EXPECT_EQ(again.reserveHarvest_, 3);
    EXPECT_EQ(again.rebuildOk_, NO);
    EXPECT_EQ(&again.GetDestructModel(), &Demolition());

    EXPECT_ANY_THROW(Loaded(Bytes(record.begin(), record.end() - 1)));
    house.height_ = 6;
    EXPECT_THROW(Loaded(Saved(home)), FormatException);
    // Put right again, so that the next refusal can come only from the history.
    house.height_ = 1;
    house.buildHistory_.Add(30000);
    EXPECT_THROW(Loaded(Saved(home)), FormatException);
    house.buildHistory_.Clear();
}

}  // namespace
}  // namespace sorel::game
