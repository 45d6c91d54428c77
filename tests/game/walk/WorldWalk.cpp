// The world itself: every island, the sea chart and the battles' stages. They hold no texts of their own.
#include <gtest/gtest.h>

#include "game/battle/Arena.h"
#include "game/ids/ResChip.h"
#include "game/island/map/WorldMap.h"
#include "game/screens/island/GameForm.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/voyages/Resort.h"
#include "graphics/sprite/Seb.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"
#include "storage/ResourceManager.h"

namespace sorel::game {
namespace {

// Three frames let a moved cursor, a new hour or an opened area reach the picture.
void Look(RunningGame& game, const std::string& name) {
    game.Step(3);
    game.SavePicture(name);
}

// Overwrites the clock instead of moving it on, so the hour may also go back, as from 22 to 9
// between two islands.
void SetHour(RunningGame& game, int hour) { game.State().save_->ints[SAVEI_SEC] = hour * TIME_HOUR; }

TEST(Walk, Islands) {
    RunningGame game(PlayedIsland{});
    AppData& apdat = game.State();
    Player& player = game.GetPlayer();
    for (const Island& island : apdat.islandList_) {
        if (island.homeIsland_ == YES) continue;
        // Points at the island just long enough to load its map, since LoadSearchMap goes by this
        // index.
        player.searchIslandIndex_ = island.id_;
        Map& map = *player.LoadSearchMap();
        player.searchIslandIndex_ = player.GetHomeIsland()->id_;  // or the screen would end the stray trip
        player.currentMapIndex_ = Player::MAP_SEARCH;
        player.UpdataMapInfo();
        // Leaves the wharf's position in curX_ and curY_, which the cursor takes over in the next
        // line.
        map.SetWharfCurPos();
        apdat.frmGame_->SetCursor(map.curX_, map.curY_);
        SetHour(game, 9);
        Look(game, fmt::format("world-{}-landing", island.id_));

        // Opens up this island's areas: none hidden, each searched and cleared. The map shows this
        // after UpdataMapInfo has run again.
        for (Area& area : apdat.areaList_) {
            if (area.islandIndex_ != island.id_) continue;
            area.hide_ = NO;
            area.searchEnd_ = area.break_ = area.forceBreak_ = YES;
        }
        player.UpdataMapInfo();
        // The middle cell, rounded down: a map 7 cells wide gives column 3.
        const auto [x, y] = Map::GetCellCenter(map.GetWidthNum() / 2, map.GetHeightNum() / 2);
        apdat.frmGame_->SetCursor(x, y);
        Look(game, fmt::format("world-{}-explored", island.id_));
        SetHour(game, 22);
        Look(game, fmt::format("world-{}-night", island.id_));
        // Still on the island, so the trip set up by hand has not been ended by a screen of its
        // own.
        EXPECT_TRUE(game.IsOnIsland());
    }
}

// The map finds them by the soil's row.
TEST(Walk, SoilsAreStrewnWithTheirOwnPictures) {
    RunningGame game;
    const ResourceManager& chips = *game.State().resChip_;
    for (int row = CHIP_MODEL_FIRST_SOIL; row <= CHIP_MODEL_LAST_SOIL; row++) {
        const ChipModel& soil = game.State().chipModel_[row];
        // Each soil owns a run of RESCHIP_SOIL_FRAMES frames in the common sheet: the first starts
        // at frame 0, the third at twice that number. The first sprite of the run must share its
        // texture with the soil's own picture, so the rows and the sheet have to keep the same
        // order.
        const int frame = (row - CHIP_MODEL_FIRST_SOIL) * RESCHIP_SOIL_FRAMES;
        EXPECT_EQ(chips.seb[RESCHIP_SEB_SOILS]->GetSprite(frame, 0).TexId(),
                  chips.seb[soil.seb_]->GetSprite(0, 0).TexId())
            << soil.name_;
    }
}

// Beyond the map's corner lies nothing but sea, in which the background colour may only glitter.
TEST(Walk, OpenSea) {
    RunningGame game(PlayedIsland{});
    GameForm& screen = *game.State().frmGame_;
    for (const int hour : {5, 12, 17, 22}) {
        SetHour(game, hour);
        screen.SetCursor(0, 0);
        Look(game, fmt::format("open-sea-at-{}", hour));
    }
    SetHour(game, 9);  // without a veil
    game.Step(3);
    const auto [red, green, blue] = GameForm::GetBackColor();
    const Ref<host::Texture2D> picture = host::Screen::GetInstance().Capture();
    // Counts pixels of exactly the background colour, which a veil over the picture would tint and
    // so hide from the count.
    const auto bare = std::ranges::count_if(picture->Pixels(), [&](const host::Texture2D::Pixel& pixel) {
        return pixel.r == red && pixel.g == green && pixel.b == blue;
    });
    // Some must be found, or the limit below would also hold if the wrong colour were sought. Less
    // than a hundredth may be bare: in a picture of 480000 pixels, fewer than 4800.
    EXPECT_GT(bare, 0);
    EXPECT_LT(bare, std::ssize(picture->Pixels()) / 100);
}

TEST(Walk, Chart) {
    RunningGame game(PlayedIsland{.flags = {Player::FLAG_WORLD_MAP_OK}});
    AppData& apdat = game.State();
    // Centres on the chip that the chart keeps for the island. The chart must already be the
    // screen's state.
    const auto lookAt = [&](int island, const std::string& name) {
        const Ref<WorldChip> chip = apdat.worldMap_->GetParentChip(apdat.islandList_[island]);
        apdat.frmGame_->SetCursor(chip->drawX_, chip->drawY_);
        Look(game, name);
    };
    apdat.frmGame_->ChangeState(GameForm::STATE_MAP);
    lookAt(SAFFRON_DUNES, "chart-new");  // near an uncharted island and the chart's edge
    const auto [red, green, blue] = GameForm::GetBackColor();
    const auto isBare = [&](const host::Texture2D::Pixel& pixel) {
        return pixel.r == red && pixel.g == green && pixel.b == blue;
    };
    const Ref<host::Texture2D> picture = host::Screen::GetInstance().Capture();
    // Stricter than on the open sea: here not one pixel may show the background. It is checked
    // before the islands are discovered, while the chart is still mostly unknown.
    EXPECT_EQ(std::ranges::count_if(picture->Pixels(), isBare), 0) << "The chart's sea has a hole.";
    // Done after the first picture, which needs uncharted islands.
    for (const Island& island : apdat.islandList_) Discover(apdat, island.id_);
    for (const int flag : {Player::FLAG_ROAD_OK, Player::FLAG_RAIL_ROAD_OK}) game.GetPlayer().EventFlagOn(flag);
    for (const int hour : {9, 17, 22}) {
        SetHour(game, hour);
        lookAt(0, fmt::format("chart-at-{}", hour));
        lookAt(MITTEN_ISLE, fmt::format("chart-edge-at-{}", hour));
    }
}

// The parameter is the number of the stage.
class Stage : public testing::TestWithParam<int> {};

TEST_P(Stage, IsDrawn) {
    RunningGame game(WithParty({TEACRAB, WELLYHOP}, 10));
    const int stage = GetParam();
    // Stage 0 meets monsters 0, 1 and 2, stage 1 meets 2, 3 and 4, and stage 13 meets 26, 27 and
    // 28. Neighbours share one, so the fourteen stages together also show monsters 0 to 28 without
    // a gap.
    const Ref<BattleForm> battle =
        Meet({{2 * stage, 2 * stage + 1, 2 * stage + 2}, 9, true, true, stage, TIME_ZONE_DAY_TIME});
    // The battle's entrance covers the stage, so the picture waits until it is over.
    game.StepUntil([&] { return battle->IsAlive() && battle->state_ != BattleForm::STATE_BATTLE_IN; });
    Look(game, fmt::format("stage-{}", stage));
}

// The end is left out: stages 0 to 13.
INSTANTIATE_TEST_SUITE_P(Walk, Stage, testing::Range(0, 14));

}  // namespace
}  // namespace sorel::game
