/*
 * Runs inhabitants inside the full game, once to compare saved records and otherwise to draw their
 * activities. The first test plays the same stretch twice, straight on and after a load, and
 * expects identical records. The others bring an inhabitant to a chosen point of a command and
 * save a picture there; their scenes build on one another, so the order within a test matters.
 */
#include <gtest/gtest.h>

#include "game/island/people/Homestead.h"
#include "game/island/people/HumanCommands.h"
#include "game/screens/island/GameForm.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Survival.h"
#include "storage/RecordStore.h"

// Inhabitants in the whole game, with its clock and its pictures.
namespace sorel::game {
namespace {

using H = Homestead;

// A mixed village, with fields, a pen, a hut and a shop that takes harvests, so that the record
// made halfway holds many kinds of unfinished activity.
PlayedIsland Village() {
    return {
        .buildings = {{H::POTATOES}, {H::POTATOES}, {H::PEN}, {H::POTATOES}, {H::HUT}, {H::JUICE_STAND}, {H::POTATOES}},
        .residents = {1, 2},
        .monsters = {1, 2},
        .flags = {Player::FLAG_SHOP_HARVEST_OK}};
}

// The steps count from seven o'clock and not from the present moment: after StepTo(500),
// StepTo(1000) plays 500 more. Windows are passed before each look at the clock, and a screen
// other than the island gets an ordinary step, since the loop would otherwise wait on it.
void StepTo(RunningGame& game, int steps) {
    const int second = 7 * TIME_HOUR + steps * FRAME_TIME;
    for (game.PassWindows(); game.State().save_->ints[SAVEI_SEC] < second; game.PassWindows()) {
        game.State().frmGame_->_update(0);  // a step without its picture
        if (!game.IsOnIsland()) game.Step();
    }
}

Bytes SavedGame(RunningGame& game) {
    game.State().SaveGame(false);
    return RecordStore::ReadRecord(RS_SYSTEM, RSSYS_SAVE1);
}

TEST(Life, GoesOnAfterALoadAsItWouldHaveWithoutTheBreak) {
    RunningGame game(Village());
    StepTo(game, 500);
    const Bytes halfway = SavedGame(game);
    // The same seed is set here and again before the loaded half; with different random numbers
    // the two runs would part even if the load were perfect.
    AppData::Randomize(7);
    StepTo(game, 1000);
    const Bytes unbroken = SavedGame(game);

    // The unbroken run has saved over the slot, so the halfway record must be put back before the
    // game is continued.
    RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SAVE1, halfway);
    AppData::Randomize(7);
    game.Continue();
    StepTo(game, 1000);
    const Bytes continued = SavedGame(game);
    EXPECT_TRUE(continued == unbroken);
}

// Plays until the inhabitant is some steps into that step of a command, and takes its picture.
void Watch(Homestead& home, const Human& human, const std::string& name, int code, int place, int step, int later) {
    SCOPED_TRACE(name);
    // Place 0 asks for the command alone. Any other place is an index into the head command, whose
    // value there must equal the wanted step.
    home.LiveUntil([&] { return human.script_.HeadCode() == code && (place == 0 || human.script_[0][place] == step); });
    home.Live(later);
    home.PassWindows();
    home.State().frmGame_->SetScale(200);
    home.State().frmGame_->SetCursor(human.drawX_, human.drawY_ - 40);
    home.Step(2);
    // The command must still be running once the picture's two steps are over, so a value for
    // later has to leave room for them before the command ends.
    EXPECT_EQ(human.script_.HeadCode(), code);
    home.SavePicture("life-" + name);
}

TEST(Life, EveryActivityIsDrawn) {
    using namespace humans;
    Homestead home({.hour = 9});
    Human &hero = home.Hero(), &monster = home.Monster();
    // One field yields the next five pictures, as the hero works it, sees it ripen, picks it,
    // gains the food and goes to sleep.
    home.Put(H::POTATOES, 0, 1);
    Watch(home, hero, "work", Human::SCR_WORK, 0, 0, 5);
    Watch(home, hero, "ripe", Human::SCR_FIND_HARVEST_ICON, FindHarvestIconCommand::STEP,
          FindHarvestIconCommand::ICON_DROPS, 5);
    Watch(home, hero, "pick", Human::SCR_PLACE_ANIME, PlaceAnimeCommand::STEP, PlaceAnimeCommand::ICON_RISES, 3);
    Watch(home, hero, "gain", Human::SCR_HARVEST, 0, 0, 6);
    Watch(home, hero, "sleep", Human::SCR_REST_HOUSE, 0, 0, 5);

    home.Order(H::JUICE_STAND, 1, 2);
    Watch(home, hero, "build", Human::SCR_BUILD, BuildCommand::STEP, BuildCommand::BUILDING, 10);
    // Tiredness interrupts the building. The hero returns to it after the meal, and the finished
    // stand is what the carrying below needs.
    hero.moveHP_ = 1;
    Watch(home, hero, "eat", Human::SCR_NO_HOUSE_REST, 0, 0, 5);
    // Switched on only now, because the harvest pictured above had to go to the player and not to
    // a shop.
    home.GetPlayer().EventFlagOn(Player::FLAG_SHOP_HARVEST_OK);
    Watch(home, hero, "carry", Human::SCR_CARRY_HARVEST, CarryHarvestCommand::STEP, CarryHarvestCommand::PASSING, 0);
    Watch(home, hero, "stock", Human::SCR_CARRY_HARVEST, CarryHarvestCommand::STEP, CarryHarvestCommand::SHOWING, 15);

    Survival& tool = home.FindTool(Survival::TYPE_BREAK_WOOD);
    tool.UseSubLife(tool.life_);
    Watch(home, hero, "repair", Human::SCR_REPAIR_SURVIVAL, RepairCommand::STEP, RepairCommand::REPAIRING, 100);

    home.HouseMonster(2, 0);
    // Hurt and without stamina, the monster chooses its pen. The field and the hall come after
    // this picture, when it has rest behind it.
    monster.enemyModel_->battleHP_ = 1;
    monster.moveHP_ = 0;
    Watch(home, monster, "heal", Human::SCR_ENEMY_REST_HEAL, 0, 0, 30);
    home.Put(H::POTATOES, 2, -1);
    home.PlaceMaster(home.Put(H::DOJO, 2, 1));
    Watch(home, monster, "experience", Human::SCR_DOJO, DojoCommand::STEP, DojoCommand::SHOWING_EXP, 14);
    Watch(home, monster, "level", Human::SCR_DOJO, DojoCommand::STEP, DojoCommand::LEVEL_UP, 8);
}

TEST(Life, EveryRideIsDrawn) {
    Homestead home({.hour = 9});
    Human& hero = home.Hero();
    const auto [x, y] = home.Home().ports_[1][0]->GetCenter();
    const auto [seaX, seaY] = home.Home().GetNearCircleSea(x, y)->GetCenter();
    // No vehicle is set for this picture; the hero simply waits on a sea cell. The two flights
    // below set theirs explicitly.
    hero.SetPosition({seaX, seaY}, Human::DIR_DOWN);
    hero.AddCommandWait(30);
    Watch(home, hero, "raft", Human::SCR_WAIT, 0, 0, 15);
    hero.AddCommandSetVehicle(Human::VEHICLE_TYPE_BALLOON);
    hero.AddCommandBalloonFloatToMove(x, y);
    Watch(home, hero, "balloon", Human::SCR_BALLOON_FLOAT_TO_MOVE, 0, 0, 30);
    hero.AddCommandSetVehicle(Human::VEHICLE_TYPE_VARNUMAN);
    hero.AddComamndVarnuManFloatToMove(seaX, seaY);
    Watch(home, hero, "mascot", Human::SCR_VARNUMAN_FLOAT_TO_MOVE, 0, 0, 10);
    home.Step(10);
    EXPECT_EQ(hero.varnumanTrack_.Size(), 6);
}

}  // namespace
}  // namespace sorel::game
