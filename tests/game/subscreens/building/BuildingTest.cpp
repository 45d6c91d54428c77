/*
 * Follows buildings and roads through their life on the island: chosen, placed, finished, moved,
 * rebuilt and demolished. Most tests set a mode with BuildMode, DestructMode or ReplaceMode and
 * then click cells; in replace mode one click takes a building up and a later one sets it down.
 * What is checked is the cell's model together with what hangs on it, such as wood, stock,
 * residents, goods and the home of a master. Costs are mostly read from the models, and wood is
 * set so that each payment shows in what is left.
 */
#include "ProgramStart.h"
#include "game/ids/Events.h"
#include "game/state/data/Rebuild.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/building/Builder.h"
#include "game/subscreens/building/BuildingParts.h"

namespace sorel::game {
namespace {

// Finds the model by its flag and not by a row number. Demolition and replace mode are started
// with its id, and it is also the model that a demolished cell gets. -1 if no model has the flag.
int RemovalModel(Builder& game) {
    for (const ChipModel& model : game.State().chipModel_) {
        if (model.removeChip_ == YES) return model.id_;
    }
    return -1;
}

// The hut that a played island starts with is counted too, so 1 means that nothing was built.
int CountHuts(Builder& game) {
    return std::ranges::count(game.Home().AllChips(), HUT, [](const Ref<MapChip>& chip) { return chip->GetModelID(); });
}

void ChooseByTouch(Builder& game, int model) {
    game.TapTopBar();
    game.TapEntry(SubForm::MAIN_MENU_BUILD);
    ASSERT_EQ(game.TopType(), SubForm::TYPE_BUILD);
    const Ref<SubForm> screen = game.TopScreen();
    // The list shows one category at a time, so the model's own has to be opened before its cell
    // can be looked for.
    game.TapArea(GameView::ID_DLGSEL,
                 SubForm::Tv(GameView::VALUE_BUILDCATEGORY, game.State().chipModel_[model].Category()));
    // No bound is needed: value() throws at a cell without an entry, so a model that isn't offered
    // ends the test.
    int cell = 0;
    while (GetBuildEntry(*screen, cell).value().model != model) cell++;
    // One tap marks the cell and the other chooses it.
    for (int tap = 0; tap < 2; tap++) game.TapArea(GameView::ID_SLIST, SubForm::Tv(GameView::VALUE_SELECT, cell));
}

TEST(Building, AHouseIsChosenPlacedBuiltAndKeptByTouch) {
    // Two starts of the program in a row: the first builds and saves, the second continues from
    // that save.
    RunOneStart([] {
        Builder game(PlayedIsland{.wood = 50, .residents = {1}});
        const Ref<Human> homeless = game.State().humans_[HUMAN_RESIDENT][1];
        ASSERT_FALSE(homeless->GetHouseChip());
        ChooseByTouch(game, HUT);
        game.PassWindows();
        ASSERT_EQ(game.Island().state_, GameForm::STATE_BUILD);
        const int wood = game.Wood();

        // A tap beside the cursor only fetches it, however close; the next one builds.
        const Ref<MapChip> marked = game.FindFree(2);
        // The cursor stands on the first of two free cells, and the tap goes 25 right and 9 down
        // from its middle. That already belongs to the neighbour, so the cursor moves there and
        // nothing is built.
        game.PointAt(*marked);
        game.Tap(game.OnScreen(*marked)[0] + 25, game.OnScreen(*marked)[1] + 9);
        EXPECT_EQ(CountHuts(game), 1);
        EXPECT_EQ(game.Island().GetCursorChip(), game.Beside(*marked, 1));
        const Ref<MapChip> plot = game.FindFree();
        // Puts the cursor two cells away, so that the first tap on the plot has to fetch it.
        game.PointAt(*game.Beside(*plot, 2));
        game.TapCell(*plot);
        game.StepUntil([&] { return game.IsOnIsland(); });
        EXPECT_EQ(CountHuts(game), 1);
        game.Step(2);
        game.TapCell(*plot);
        ASSERT_EQ(plot->GetModelID(), HUT);
        EXPECT_EQ(game.Wood(), wood - game.State().chipModel_[HUT].buildCost_);
        // The resident moves in when the house is placed, while it is still being built.
        EXPECT_EQ(homeless->GetHouseChip(), plot);

        game.Press(Keys::Soft2);
        // IsBuild holds until the house is finished. The count limits the wait, and the check
        // after it tells whether the time was enough.
        for (int i = 0; i < 60 && plot->building_->IsBuild(); i++) game.StepIsland(50);
        EXPECT_FALSE(plot->building_->IsBuild());
        game.TapTopBar();
        game.TapEntry(SubForm::MENU_SYSTEM);
        game.TapEntry(SubForm::MENU_SAVE);
        game.PassWindows();
    });
    RunOneStart([] {
        Builder game;
        game.Continue();
        // The hut from the beginning and the new one.
        EXPECT_EQ(CountHuts(game), 2);
        EXPECT_TRUE(game.State().humans_[HUMAN_RESIDENT][1]->GetHouseChip());
    });
}

TEST(Building, AClickOnARoofMeansItsHouse) {
    Builder game(PlayedIsland{.wood = 50, .buildings = {{COTTAGE}}});
    const Ref<MapChip> cottage = game.FindCell(COTTAGE);
    game.PointAt(*cottage);
    const auto [x, y] = game.OnScreen(*cottage);
    constexpr int ROOF = 22;  // above the middle of its plot, and so over the one behind
    // Makes sure that the point really lies over another cell's ground; otherwise the taps below
    // would prove nothing about roofs.
    ASSERT_NE(game.Island().GetChipAt({cottage->GetDrawX() + 30, cottage->GetDrawHeightY() + 15 - ROOF}), cottage);
    game.Tap(x, y - ROOF);
    game.Step(5);
    ASSERT_EQ(game.TopType(), SubForm::TYPE_CHIP_INFO);
    EXPECT_EQ(game.TopScreen()->chip_, cottage);
    game.PassWindows();

    game.Island().ReplaceMode(RemovalModel(game));
    // replaceModel_ is -1 as long as nothing is taken up. The second tap at the same point takes
    // the cottage, again by its roof.
    for (const int taken : {-1, int{COTTAGE}}) {  // the first click only marks it
        game.Step(20);
        game.Tap(x, y - ROOF);
        game.Step(5);
        EXPECT_EQ(game.Island().GetCursorChip(), cottage);
        EXPECT_EQ(game.Island().replaceModel_, taken);
    }

    const Ref<MapChip> plot = game.FindFree();
    game.PointAt(*plot);
    for (int click = 0; click < 3; click++) {  // the third one doesn't take it up again
        game.TapCell(*plot);
        game.Step(20);
    }
    EXPECT_EQ(plot->GetModelID(), COTTAGE);
    EXPECT_EQ(game.Island().replaceModel_, -1);
}

TEST(Building, NeedsWoodAndStock) {
    Builder game(PlayedIsland{.wood = 0});
    ChipModel& hut = game.State().chipModel_[HUT];
    const Ref<MapChip> plot = game.FindFree();
    // With this set to 1 the hut's num_ counts as stock and is used up by building.
    hut.noNumLimit_ = 1;
    game.Island().BuildMode(HUT);
    // Tries to build with just this wood and stock. A refused try leaves the plot as it was, so
    // the three tries can share it.
    const auto builds = [&](int wood, int stock) {
        game.GetPlayer().researchPoint_[Player::WOOD] = wood;
        hut.num_ = stock;
        game.SelectAt(*plot);
        return plot->GetModelID() == HUT;
    };
    // First one wood too few, then no stock, then exactly enough of both, which leaves 0 of each.
    EXPECT_FALSE(builds(hut.buildCost_ - 1, 1));
    EXPECT_FALSE(builds(hut.buildCost_, 0));
    EXPECT_EQ(game.State().popupBuff_.Size(), 1);
    EXPECT_TRUE(builds(hut.buildCost_, 1));
    EXPECT_EQ(game.Wood(), 0);
    EXPECT_EQ(hut.num_, 0);
}

TEST(Building, DemolishingGivesBackTheOriginalsStockAndHalfItsWood) {
    Builder game(PlayedIsland{.wood = 0, .buildings = {{COTTAGE}, {DOJO}}});
    ChipModel& hut = game.State().chipModel_[HUT];
    hut.noNumLimit_ = 1;
    hut.num_ = 0;
    const Ref<MapChip> cottage = game.FindCell(COTTAGE), dojo = game.FindCell(DOJO);
    // The history says that the cottage began as a hut, so demolishing it must return a hut to
    // stock and count the hut's price.
    cottage->building_->buildHistory_.Add(HUT);
    const Ref<Player::Master> master = MakeRef<Player::Master>(Player::MASTER_PARAM_END);
    (*master)[Player::MASTER_HOME_X] = dojo->GetAX();
    (*master)[Player::MASTER_HOME_Y] = dojo->GetAY();
    game.GetPlayer().masterList_.Add(master);

    game.Island().DestructMode(RemovalModel(game));
    game.SelectAt(*dojo);
    game.PassWindows();
    EXPECT_EQ((*master)[Player::MASTER_HOME_X], -1);
    // Without the recycling tool no wood comes back. With it, the cottage below brings half of the
    // hut's cost.
    EXPECT_EQ(game.Wood(), 0);

    game.GiveTool(Survival::TYPE_RECYCLE);
    game.SelectAt(*cottage);
    EXPECT_EQ(cottage->GetModelID(), RemovalModel(game));
    EXPECT_EQ(hut.num_, 1);
    EXPECT_EQ(game.Wood(), hut.buildCost_ / 2);
}

TEST(Building, ARoadIsDraggedPaidByItsNewCellsAndTakenUpAgain) {
    Builder game(PlayedIsland{.wood = 50});
    const Ref<MapChip> start = game.FindFree(4);
    // Sets the price as well as reading it, so that the sums below don't depend on the game's
    // data.
    const int cost = game.State().chipModel_[PATH].buildCost_ = 4;
    const auto countRoad = [&] {
        int cells = 0;
        for (int i = 0; i < 4; i++) cells += game.Beside(*start, i)->GetModelID() == PATH;
        return cells;
    };
    game.Island().BuildMode(PATH);
    game.Step(2);
    game.PassWindows();
    game.PointAt(*start);
    // The drag only lays out the road from cell 0 to cell 2. The tap on its end builds it: 3 cells
    // at 4 wood, which leaves 38 of 50.
    game.Drag(game.OnScreen(*start), game.OnScreen(*game.Beside(*start, 2)), 6);
    EXPECT_EQ(countRoad(), 0);
    game.TapCell(*game.Beside(*start, 2));
    EXPECT_EQ(countRoad(), 3);
    EXPECT_EQ(game.Wood(), 50 - 3 * cost);

    game.SelectAt(*game.Beside(*start, 3));
    game.Press(Keys::Soft2);  // cancels the start, and stays
    EXPECT_FALSE(game.Island().HasRoadStart());
    // The second road runs from cell 3 back to cell 0, but three of its cells are road already.
    // Only one is paid, which leaves 34.
    game.SelectAt(*game.Beside(*start, 3));
    game.SelectAt(*start);
    EXPECT_EQ(countRoad(), 4);
    EXPECT_EQ(game.Wood(), 50 - 4 * cost);

    game.GiveTool(Survival::TYPE_RECYCLE);
    game.Island().DestructMode(RemovalModel(game));
    // Removal works on a stretch too, from its first click to its second. Cells 0 to 2 go, cell 3
    // stays, and half of 3 * 4 comes back: 34 + 6 = 40.
    game.SelectAt(*start);
    game.SelectAt(*game.Beside(*start, 2));
    EXPECT_EQ(countRoad(), 1);
    EXPECT_EQ(game.Wood(), 50 - 4 * cost + 3 * cost / 2);
}

TEST(Building, AMovedHouseSwapsWithTheGroundAndKeepsGoodsAndResident) {
    Builder game(PlayedIsland{.wood = 25});
    const Ref<MapChip> from = game.FindCell(HUT), to = game.FindFree();
    // Remembered because the two cells swap: the ground of the new place must turn up where the
    // house stood.
    const int ground = to->GetModelID();
    from->building_->shopHarvest_.Add(1);
    game.Island().ReplaceMode(RemovalModel(game));
    game.SelectAt(*from);
    game.SelectAt(*to);
    EXPECT_EQ(from->GetModelID(), ground);
    ASSERT_EQ(to->GetModelID(), HUT);
    // A moved house has to be built again, yet its goods and its resident are there at once.
    EXPECT_TRUE(to->building_->IsBuild());
    EXPECT_EQ(to->building_->shopHarvest_.Size(), 1);
    EXPECT_TRUE(from->building_->shopHarvest_.IsEmpty());
    EXPECT_EQ(game.GetPlayer().human_->GetHouseChip(), to);
    // The move cost 20 of the 25 wood.
    EXPECT_EQ(game.Wood(), 5);

    game.Island().SetCursor(-9999, -9999);  // "back" works over the open sea too
    game.Press(Keys::Soft2);
    EXPECT_EQ(game.Island().state_, GameForm::STATE_MAIN);
}

TEST(Building, AMovedCottageKeepsItsResidentAndGoesBackToAHutOnlyWhereItLacksWhatItNeeds) {
    Builder game(PlayedIsland{.wood = 50, .allAreasOpen = true});
    Human& hero = *game.GetPlayer().human_;
    hero.GetHouseChip()->building_->humanHouseID_ = -1;  // a vacant hut, and he stands on it
    // Seven free cells in a row: the cottage on 0, wells on 1 and 2, near on 3 right beside a
    // well, and far on 6, three cells beyond near.
    const Ref<MapChip> cottage = game.FindFree(7), near = game.Beside(*cottage, 3), far = game.Beside(*cottage, 6);
    cottage->Destruct(game.Home(), COTTAGE, false);
    cottage->building_->buildHistory_.Add(HUT);
    hero.MoveInto(*cottage);
    hero.firstGetHouse_ = YES;
    for (const int cells : {1, 2}) game.Beside(*cottage, cells)->Destruct(game.Home(), WELL, false);
    // The cells were changed directly and not through the island's modes, so the map's information
    // is brought up to date by hand.
    game.GetPlayer().UpdataMapInfo();

    game.Island().ReplaceMode(RemovalModel(game));
    // Two moves, from the cottage's cell to far and from far to near. The building work at far
    // never finishes, so the cottage is still one when it reaches near.
    for (const Ref<MapChip>& plot : {cottage, far, far, near}) game.SelectAt(*plot);  // misplaced, and put right
    EXPECT_EQ(near->GetModelID(), COTTAGE);
    EXPECT_EQ(hero.GetHouseChip(), near);
    // Just enough for one more move, whatever the two before it have cost.
    game.GetPlayer().researchPoint_[Player::WOOD] = ChipModel::REPLACE_COST;
    for (const Ref<MapChip>& plot : {near, far}) game.SelectAt(*plot);
    game.Press(Keys::Soft2);
    // The change back to a hut shows once the work at far is finished, which is why the test waits
    // for it here. The resident stays through the change.
    for (int i = 0; i < 200 && far->building_->IsBuild(); i++) game.StepIsland(50);
    EXPECT_FALSE(far->building_->IsBuild());
    EXPECT_EQ(far->GetModelID(), HUT);
    EXPECT_EQ(hero.GetHouseChip(), far);
}

TEST(Building, AMovedGranaryKeepsWhatIsInIt) {
    Builder game(PlayedIsland{.wood = 25, .buildings = {{GRANARY}}});
    // The amount must come through unchanged, although the granary leaves one cell and is set down
    // on another.
    game.GetPlayer().researchPoint_[Player::FOOD] = 140;
    game.Island().ReplaceMode(RemovalModel(game));
    const Ref<MapChip> to = game.FindFree();
    game.SelectAt(*game.FindCell(GRANARY));
    game.SelectAt(*to);
    EXPECT_EQ(to->GetModelID(), GRANARY);
    EXPECT_EQ(game.GetPlayer().GetResearchPoint(Player::FOOD), 140);
}

TEST(Building, ARebuiltHouseKeepsItsResident) {
    Builder game(PlayedIsland{});
    const Ref<MapChip> home = game.FindCell(HUT);
    game.StepUntil([&] { return game.GetPlayer().human_->firstGetHouse_ == YES; });
    game.PassWindows();
    // Buildings around the hut become benches, which prepares the ground for the rebuild. The
    // square includes the hut's own cell, so that one is left out.
    for (const Ref<MapChip>& chip : game.Home().GetSquare(*home, 1)) {
        if (chip != home && chip->building_) chip->Destruct(game.Home(), BENCH, false);
    }
    game.GetPlayer().UpdataMapInfo();
    game.Home().RebuildCheck(*home);
    game.PassWindows();
    ASSERT_EQ(home->building_->rebuild_, YES);
    // Skips the waiting time, so that the rebuild can be carried out from the window at once.
    home->building_->rebuildWait_ = 0;
    const Ref<SubForm> screen = game.Open(SubForm::CreateChipInfo(home));
    game.TapArea(GameView::ID_KEYCLICK);
    game.TapArea(GameView::ID_KEYCLICK);
    // After two taps the window takes no answer for a while, so this key must change nothing. The
    // same step works 20 frames later.
    game.Press(Keys::Select);  // too early
    EXPECT_EQ(home->GetModelID(), HUT);
    game.Step(20);
    game.TapArea(GameView::ID_KEYCLICK);
    ASSERT_EQ(home->GetModelID(), COTTAGE);
    EXPECT_EQ(home->building_->GetHouseHuman(), game.GetPlayer().human_);
    // The hut is still known as the origin of the cottage, and it is what a demolition goes by.
    EXPECT_EQ(home->building_->GetDestructModel().id_, HUT);
    EXPECT_EQ(game.State().rebuildList_[0].find_, YES);
    game.PassWindows();
}

TEST(BuildList, ToolsStandInTheRightColumnAndTheCursorWrapsThroughCategories) {
    Builder game(PlayedIsland{});
    game.GiveTool(Survival::TYPE_MAPCHIP_CHANGE);
    const Ref<SubForm> screen = game.Open(MakeRef<SubForm>(SubForm::TYPE_BUILD));
    // The list has two columns, so odd cells stand in the right one. For a tool, count holds a
    // code and not a number of buildings.
    EXPECT_EQ(GetBuildEntry(*screen, 1)->count, BUILD_ENTRY_REMOVE);
    EXPECT_EQ(GetBuildEntry(*screen, 3)->count, BUILD_ENTRY_REPLACE);
    screen->buildList_[0].SetSize(9);
    game.Press(Keys::Right);
    // Up from the top row goes round to the bottom and stays in the right column: cell 1 becomes
    // 9, and the list scrolls along.
    game.Press(Keys::Up);
    EXPECT_EQ(screen->select_, 9);
    EXPECT_EQ(screen->scrollValue_, 2);
    game.Press(Keys::Select);  // an empty cell
    // The first Left goes from cell 9 to the left column. The second leaves the list there and
    // enters the category before, from 0 round to 2, in its right column.
    game.Press(Keys::Left);
    game.Press(Keys::Left);
    EXPECT_EQ(screen->buildCategory_, 2);
    EXPECT_EQ(screen->select_, 1);
    game.TapArea(GameView::ID_ARROW_PRESS, GameView::VALUE_BUILDCATEGORY_RIGHT);
    EXPECT_EQ(screen->buildCategory_, 0);
}

TEST(BuildList, MissingWoodIsOfferedForMedals) {
    // A hut for 10 wood lacks 7. Three of the five medals bring 9, so 12 wood and 2 medals are
    // left: whole medals are spent, even if that gives more than is missing.
    Builder game(PlayedIsland{.wood = 3, .medals = 5});
    game.State().chipModel_[HUT].buildCost_ = 10;
    ChooseByTouch(game, HUT);
    game.Press(Keys::Select);
    game.Press(Keys::Left);  // from "No", which is marked
    game.PassUntil(SubForm::TYPE_BUILD);
    EXPECT_EQ(game.Wood(), 12);
    EXPECT_EQ(game.GetPlayer().GetGoldPoint(), 2);
}

TEST(Building, AMasterMovesWithItsDojoAndLosesItToADemolition) {
    Builder game(PlayedIsland{.buildings = {{DOJO}}});
    const Ref<MapChip> from = game.FindCell(DOJO), to = game.FindFree();
    const auto master = MakeRef<Player::Master>(Player::Master{0, 5, 0, 5, 0, 0, 0});
    (*master)[Player::MASTER_HOME_X] = from->GetAX();
    (*master)[Player::MASTER_HOME_Y] = from->GetAY();
    game.GetPlayer().masterList_.Add(master);
    game.Island().ReplaceMode(RemovalModel(game));
    game.SelectAt(*from);
    game.SelectAt(*to);
    // Looked up by the new cell, the same master must be found, so its home has moved along with
    // the dojo.
    EXPECT_EQ(game.GetPlayer().GetMaster(to->GetAX(), to->GetAY()), master);
    game.Island().DestructMode(RemovalModel(game));
    // Clears the wait that follows building, so that the next click takes effect at once.
    game.Island().buildEffectWait_ = 0;
    game.SelectAt(*to);
    EXPECT_EQ((*master)[Player::MASTER_HOME_X], -1);
}

TEST(Building, AHouseThatMovesToTheBeachLeavesNoSandBehind) {
    Builder game(PlayedIsland{.allAreasOpen = true});
    const Ref<MapChip> from = game.FindCell(HUT);
    // Looks for a beach cell that can be selected and on which this very model may stand.
    const auto beach = std::ranges::find_if(game.Home().AllChips(), [&](const Ref<MapChip>& chip) {
        return chip->GetModelID() == BEACH && chip->IsSelectChip() && chip->CheckBuild(&from->GetModel());
    });
    ASSERT_NE(beach, game.Home().AllChips().end());
    game.Island().ReplaceMode(RemovalModel(game));
    game.SelectAt(*from);
    game.SelectAt(**beach);
    // An ordinary move swaps the ground, but here that would carry sand inland. The old place gets
    // the removal model's ground instead.
    EXPECT_EQ(from->GetModelID(), RemovalModel(game));
    EXPECT_EQ(game.GetPlayer().human_->GetHouseChip(), *beach);
}

TEST(Building, AStoreThatMovesToTheBeachStandsThereAtOnceAndMayBeClickedPast) {
    Builder game(PlayedIsland{.allAreasOpen = true, .buildings = {{GRANARY}}});
    const Ref<MapChip> from = game.FindCell(GRANARY);
    const auto shore = std::ranges::find_if(game.Home().AllChips(), [&](const Ref<MapChip>& chip) {
        return chip->IsBeach() && chip->CheckBuild(&from->GetModel());
    });
    ASSERT_NE(shore, game.Home().AllChips().end());
    game.Island().ReplaceMode(RemovalModel(game));
    game.SelectAt(*from);
    game.SelectAt(**shore);
    EXPECT_EQ((*shore)->GetModelID(), GRANARY);
    EXPECT_EQ((*shore)->GetFrame(), 0);
    game.Step(20);
    // The cell diagonally behind the store. A click there must not end the replace mode.
    game.TapCell(*game.Home().GetAryMapChip((*shore)->GetAX() - 1, (*shore)->GetAY() - 1));
    EXPECT_EQ(game.Island().state_, GameForm::STATE_REPLACE);
}

}  // namespace
}  // namespace sorel::game
