/*
 * Walks the screens of islands, arrivals, sailing and vehicles and leaves pictures of them. Three
 * of the tests hand a visit to WalkScreens, which repeats it for each wanted variant; the visit
 * writes the state it needs straight into the game's data, opens a form over it and takes the
 * pictures. The vehicles run in a single Resort game instead, whose lines stay open from one model
 * to the next.
 */
#include <gtest/gtest.h>

#include "game/island/map/WorldMap.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/island/SeaEncounter.h"
#include "game/state/data/Character.h"
#include "game/voyages/Resort.h"
#include "game/walk/Walk.h"

namespace sorel::game {
namespace {

// For screens still in motion, where Look would fail on the memory that a changing picture may
// take. Glimpse steps once more by itself, so the picture lies a little later than the given
// frames.
void GlimpseAfter(Walk& walk, int frames, const std::string& name) {
    walk.Step(frames);
    walk.Glimpse(name);
}

TEST(Walk, IslandWindows) {
    WalkScreens({.money = 20000, .residents = {1, 2, 3}}, [](Walk& walk) {
        AppData& apdat = walk.State();
        for (const int id : {0, +COCKLE_KEY, +MOSSBACK, +ODD_SOCK, +TEACUP_ARENA}) {
            walk.Show(fmt::format("island-{}", id), SubForm::CreateIslnadInfo(Discover(apdat, id)), 3);
        }
        Island& island = apdat.islandList_[MITTEN_ISLE];
        const Ref<WorldChip> chip = Discover(apdat, MITTEN_ISLE);
        island.GetGuest()[3]->find_ = NO;
        island.investOk_ = {YES, YES, YES, YES};
        // Four steps beside the four investOk_ flags above; they differ so that one window shows
        // investments at several stages. They have to be set before the form opens.
        island.investEnventStep_ = {0, 2, 1, 0};
        island.achieveNow_ = island.achieveMax_;
        walk.Open(SubForm::CreateIslnadInfo(chip), 3);
        walk.Look("island-investments");
        // One Select leads to each picture, so the names must keep the order in which the form
        // goes through its stages.
        for (const char* name : {"invest-list", "invest-question", "invest-send-off", "invest-take-off"}) {
            walk.Press(Keys::Select);
            GlimpseAfter(walk, 2, name);
        }
        walk.Close();
        walk.Open(MakeRef<SubForm>(SubForm::TYPE_INVEST_ISLAND), 165);
        walk.Look("invest-arrives");
        GlimpseAfter(walk, 120, "invest-result");
        walk.Close();

        walk.Open(MakeRef<SubForm>(SubForm::TYPE_MONEY_TABLE), 3);
        walk.Look("accounts");
        walk.Press(Keys::Down);
        walk.Press(Keys::Right);
        walk.Look("accounts-trade");
        walk.Close();
        walk.Show("my-island", MakeRef<SubForm>(SubForm::TYPE_MY_ISLAND_INFO), 3);

        Player& player = walk.GetPlayer();
        // LoadSearchMap takes no island as an argument, so the index has to be set before the
        // call.
        player.searchIslandIndex_ = COCKLE_KEY;
        player.human_->SetMap(player.LoadSearchMap());
        apdat.frmGame_->ChangeState(GameForm::STATE_MAP_SELECT);
        walk.Press(Keys::Left);
        GlimpseAfter(walk, 2, "map-choice-abroad");
    });
}

TEST(Walk, IslandScenes) {
    WalkScreens({}, [](Walk& walk) {
        AppData& apdat = walk.State();
        walk.Show("arrival", SubForm::CreateArriveIsland(&apdat.islandList_[COCKLE_KEY], true), 80);
        walk.Show("arrival-ship", SubForm::CreateArriveIsland(&apdat.islandList_[ODD_SOCK], false), 80);
        // One form is caught three times on its way: after 70 frames, 70 later and 55 later, so
        // roughly at 70, 140 and 195. A change in the scene's timing moves what these pictures
        // show.
        walk.Open(SubForm::CreateFindIsland(apdat.worldMap_->GetParentChip(apdat.islandList_[SAFFRON_DUNES])), 70);
        walk.Glimpse("find-island-sea-parts");
        GlimpseAfter(walk, 70, "find-island-rises");
        GlimpseAfter(walk, 55, "find-island-name");
        walk.Close();
        walk.Show("open-road", SubForm::CreateOpenRoad(SubForm::OPEN_ROAD_TYPE_CAR, 3, SAFFRON_DUNES), 42);
    });
}

TEST(Walk, Sailing) {
    WalkScreens({.allAreasOpen = true, .flags = {Player::FLAG_WORLD_MAP_OK}}, [](Walk& walk) {
        Player& player = walk.GetPlayer();
        Discover(walk.State(), SAFFRON_DUNES);
        player.GoSearchMap(SAFFRON_DUNES);
        // Empties the script first, so that the sailing commands do not queue up behind older
        // ones.
        player.human_->ClearScript();
        player.human_->ChangeState(Human::STATE_GO_ISLAND);
        player.human_->moveState_ = Map::C3TYPE_SEA;
        player.human_->vehicleType_ = Human::VEHICLE_TYPE_RAFT;
        player.human_->AddCommandSailing();
        walk.State().frmGame_->ChangeState(GameForm::STATE_MAP);
        walk.State().frmGame_->SetCursor(30, 240);
        walk.Step(70);
        // The vessel's place on the same scale as an encounter's position: the length sailed,
        // turned into strip units, plus the shore it set out from. The encounters below are placed
        // relative to it.
        const int vessel = SeaEncounter::ToStrip(player.sailingMoveLengthNow_) + SeaEncounter::HOME_SHORE;
        player.mapEnemy_.Add(MakeRef<Array<int>>(Array<int>{0, vessel + 100, 30, 0, Human::DIR_LEFT, 0, 1, 0, 1}));
        GlimpseAfter(walk, 3, "sailing");
        // Replaces the first encounter instead of adding a second, so index 0 is still the one
        // that gets moved onto the vessel below.
        player.mapEnemy_[0] = MakeRef<Array<int>>(Array<int>{1, vessel + 60, 110, 20, Human::DIR_LEFT, 10, 1, 0, 1});
        player.human_->moveState_ = Map::C3TYPE_SKY;
        // Dropped between the change from sea to sky and the next frame, so that the flight does
        // not go on with the background of the voyage.
        walk.State().frmGame_->resSailingBack_ = nullptr;
        walk.Glimpse("flying");

        (*player.mapEnemy_[0])[SeaEncounter::POSITION] = vessel;
        // The encounter now has the vessel's own position, so the two meet and the battle comes up
        // by itself; the walk waits for its form instead of counting frames.
        walk.StepUntil([&] { return walk.Top()->GetId() == FORMID_BATTLE; }, 10);
        GlimpseAfter(walk, 60, "sky-battle");
    });
}

// No text to translate here, so one start is enough.
TEST(Walk, Vehicles) {
    Resort game;
    GameForm& screen = *game.State().frmGame_;
    for (const int model : {FERRY, BUS, STEAM_TRAIN, BALLOON, HELICOPTER, MASCOT}) {
        // The train gets its line on MITTEN_ISLE, the five other models on SAFFRON_DUNES.
        const Ref<Vehicle> vehicle = OpenLine(game.State(), model == STEAM_TRAIN ? MITTEN_ISLE : SAFFRON_DUNES, model);
        const int guests = game.GetPlayer().allGuestVisitNum_;
        // A larger guest count than before shows that guests have come since the line opened, and
        // queueIndex_ 0 that this vehicle is first in its queue. Either alone could hold too
        // early.
        game.LiveUntil([&] { return vehicle->queueIndex_ == 0 && game.GetPlayer().allGuestVisitNum_ > guests; });
        screen.SetCursor(ToInt(vehicle->mainX_), ToInt(vehicle->mainY_) - 30);
        game.Step(model == HELICOPTER ? 60 : 18);
        game.SavePicture(fmt::format("vehicle-{}", model));
    }
    // The same game has opened all six lines by now, so one picture of the chart can show them
    // together.
    screen.ChangeState(GameForm::STATE_MAP);
    screen.SetCursor(40, 220);
    game.Step(3);
    game.SavePicture("vehicles-on-the-chart");
    EXPECT_TRUE(game.IsOnIsland());
}

}  // namespace
}  // namespace sorel::game
