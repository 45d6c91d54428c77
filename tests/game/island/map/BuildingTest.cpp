/*
 * Checks what buildings give each other and what follows from it: gains, ranks and prices,
 * building and demolishing, upgrades and downgrades. The fixture reduces the models it uses to
 * known values, and the tests place them on small sketched maps. A giver's parameters reach the
 * houses near it, the gain decides whether a recipe holds, and RebuildCheck acts on that.
 */
#include "game/ids/Events.h"
#include "game/island/map/SketchedMap.h"
#include "game/state/data/Rebuild.h"
#include "game/state/events/DelayEvent.h"
#include "game/state/events/FixEvent.h"

namespace sorel::game {
namespace {

class Buildings : public SketchedMap {
protected:
    Buildings() {
        grass.param_ = house.param_ = {0, 0, 0, 0};
        grass.circleEffect_ = giver.circleEffect_ = NO;
        house.circleEffect_ = YES;
        giver.param_ = {4, 0, 0, 8};
        // Switches off the game's own recipes, so that just those of SetRecipe can match.
        for (Rebuild& recipe : game.State().rebuildList_) recipe.srcChip_ = -1;
    }

    // From one model to another, while the building's first parameter is high enough.
    void SetRecipe(int row, const ChipModel& from, ChipModel& to, int needed) {
        Rebuild& recipe = game.State().rebuildList_[row];
        recipe.srcChip_ = from.id_;
        recipe.dstChip_ = to.id_;
        recipe.requirePoint_ = {needed};
        recipe.requireChips_ = recipe.useChar_ = {};
        // The target brings no points of its own but takes gains as the house does, so after a
        // rebuild its first parameter is again just what the giver adds.
        to.param_ = {0, 0, 0, 0};
        to.circleEffect_ = YES;
    }

    static void Put(Map& map, int x, int y, const ChipModel& model) {
        // Places the finished model at once, where Build would leave a building site.
        map.mapchips_[y][x]->Destruct(map, model.id_, false);
        map.UpdataMapInfo(false);
    }

    ChipModel& grass = Model(ChipModel::TYPE_NATURE);
    ChipModel& house = Model(ChipModel::TYPE_HOME);
    ChipModel& giver = Model(ChipModel::TYPE_DYNAMO);
};

TEST_F(Buildings, GainsHalveWithEachStep) {
    const Ref<Map> map = Make({".HHHH", ".H..."});
    const auto gain = [&](int x, int y) { return *map->mapchips_[y][x]->building_->param_; };
    map->mapchips_[0][0]->Build(giver.id_);
    map->ColParam(false);
    EXPECT_EQ(gain(1, 0), Building::Params{}) << "a building site gives nothing";

    map->mapchips_[0][0]->building_->build_ = NO;
    const Vector<Map::ParamChange> changes = map->ColParam(true);
    // One step away the gain is whole, 4 and 8; at two steps it is 2 and 4, at three 1 and 2. At
    // four it ends, although 8 could be halved once more.
    EXPECT_EQ(gain(1, 0), (Building::Params{4, 0, 0, 8}));
    EXPECT_EQ(gain(1, 1), (Building::Params{2, 0, 0, 4}));
    EXPECT_EQ(gain(3, 0), (Building::Params{1, 0, 0, 2}));
    EXPECT_EQ(gain(4, 0), Building::Params{});
    EXPECT_EQ(changes[1].change, (std::array{2, 0, 0, 4}));

    giver.param_ = {-4, 0, 0, 2};
    // The first value drops from 4 to 0, not to -4, and the fourth from 8 to 2, hence -4 and -6.
    EXPECT_EQ(map->ColParam(true)[0].change, (std::array{-4, 0, 0, -6})) << "a gain never falls below 0";
}

TEST_F(Buildings, ValuesHaveRanksAndRaiseThePrice) {
    const Ref<Map> map = Make({"H"});
    const Building& building = *map->mapchips_[0][0]->building_;
    struct Case {
        int type, value, rank, ratio;
    };
    // The cases write to the model, and the building answers from it without a new ColParam. At
    // the ends the ratio is capped: -30 gives 0 and 250 gives 100.
    for (const Case c : {Case{1, 80, 40, 53}, {1, -30, -20, 0}, {1, 9, 0, 100}, {0, 20, 20, 80}, {0, 250, 50, 100}}) {
        house.param_[c.type] = static_cast<int16_t>(c.value);
        EXPECT_EQ(building.GetParamRank(c.type), c.rank) << c.value;
        EXPECT_EQ(building.GetParamRatio(c.type), c.ratio) << c.value;
    }
    house.param_ = {10, 0, 0, 10};
    house.guestPrice_ = 10;
    EXPECT_EQ(building.GetGuestPrice(), 11);
}

TEST_F(Buildings, WhatIsDemolishedGivesTheGroundBack) {
    const Ref<Map> map = Make({"~sss", "~sss", "~.aH"});
    MapChip &sea = *map->mapchips_[0][0], &shore = *map->mapchips_[0][2], &closed = *map->mapchips_[2][2];
    const ChipModel& bridge = Model(ChipModel::TYPE_BUID_BRIDGE);
    EXPECT_TRUE(map->mapchips_[2][1]->CheckBuild(&house));
    EXPECT_FALSE(sea.CheckBuild(&house));
    EXPECT_FALSE(closed.CheckBuild(&house));
    TheArea().forceBreak_ = YES;
    EXPECT_TRUE(closed.CheckBuild(&house));

    sea.Build(bridge.id_);
    EXPECT_EQ(sea.GetHeight(), 2);
    sea.Destruct(*map, Demolition().id_, false);
    EXPECT_FALSE(sea.building_);

    // Taken before the house stands, to show that demolition brings back the same shore picture.
    const int frame = shore.GetFrame();
    shore.Build(house.id_);
    EXPECT_EQ(shore.GetHeight(), 1);
    shore.Destruct(*map, Demolition().id_, false);
    EXPECT_TRUE(shore.IsBeach());
    EXPECT_EQ(shore.GetHeight(), 0);
    EXPECT_EQ(shore.GetFrame(), frame);
}

TEST_F(Buildings, ARebuildIsOfferedAfterItsWait) {
    SetRecipe(0, house, Model(ChipModel::TYPE_HOTEL), 4);
    game.State().eventList_[EV_NATURE_REBUILD].exeNum_ = 0;
    const Ref<Map> map = Make({"H.H"});
    Put(*map, 1, 0, giver);
    MapChip &left = *map->mapchips_[0][0], &right = *map->mapchips_[0][2];
    // With false the check stays with the left house; the right one also gains 4 from the giver
    // between them but isn't marked.
    map->RebuildCheck(left, false);
    EXPECT_EQ(right.building_->rebuild_, NO);
    for (int step = 0; step < 4; step++) map->Updata();
    EXPECT_EQ(left.building_->rebuildOk_, NO);
    map->Updata();
    EXPECT_EQ(left.building_->rebuildOk_, YES);
    EXPECT_TRUE(game.State().CheckEvent(EV_NATURE_REBUILD));

    map->RebuildCheck(left);
    // The check around the left house now marks the right one too, with a wait of 127. A second
    // check cuts that short, and the next Updata makes the offer.
    EXPECT_EQ(right.building_->rebuildWait_, 127);
    EXPECT_EQ(right.building_->rebuildOk_, NO);
    map->RebuildCheck(left);
    EXPECT_EQ(right.building_->rebuildOk_, NO) << "The mark comes with the offer,";
    map->Updata();
    EXPECT_EQ(right.building_->rebuildOk_, YES) << "and building next to it ends the wait.";
    EXPECT_EQ(right.building_->rebuildWait_, 0);
}

TEST_F(Buildings, ADowngradeGoesBackAsFarAsTheRecipesFail) {
    ChipModel &better = Model(ChipModel::TYPE_HOTEL), &best = Model(ChipModel::TYPE_SHOP);
    SetRecipe(0, house, better, 2);
    SetRecipe(1, better, best, 4);
    const Ref<Map> map = Make({"..."});
    MapChip& chip = *map->mapchips_[0][0];
    Put(*map, 0, 0, best);
    chip.building_->buildHistory_.Add(static_cast<int16_t>(house.id_));
    chip.building_->buildHistory_.Add(static_cast<int16_t>(better.id_));

    // From two steps away 4 arrives as 2: too little for the second recipe, which needs 4, but
    // enough for the first, which needs 2. So the building falls back one stage and its history
    // loses the last entry.
    Put(*map, 2, 0, giver);
    map->RebuildCheck(*map->mapchips_[0][2]);
    EXPECT_EQ(chip.GetModelID(), better.id_);
    EXPECT_EQ(chip.building_->buildHistory_.Size(), 1);
    EXPECT_FALSE(chip.building_->IsBuild());

    // Without the giver the gain is 0, so the first recipe fails too and the house returns.
    Put(*map, 2, 0, grass);
    map->RebuildCheck(*map->mapchips_[0][2]);
    EXPECT_EQ(chip.GetModelID(), house.id_);
    EXPECT_FALSE(chip.building_->IsRebuild());
}

}  // namespace
}  // namespace sorel::game
