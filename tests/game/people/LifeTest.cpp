/*
 * Plays a village up to a moment of its clock, saves it, and plays on once without a break and
 * once from the saved record. Both runs start from the same random seed and end at the same
 * moment, so their saved games must be equal byte for byte.
 */
#include <gtest/gtest.h>

#include <set>

#include "ProgramStart.h"
#include "game/people/Homestead.h"
#include "game/screens/island/GameForm.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Survival.h"
#include "storage/RecordStore.h"

// Inhabitants in the whole game, with its clock and its pictures.
namespace sorel::game {
namespace {

using H = Homestead;

PlayedIsland Village() {
    return {.buildings = {{H::POTATOES}, {H::POTATOES}, {H::PEN}, {H::POTATOES}, {H::HUT}, {H::JUICE_STAND}, {H::POTATOES}},
            .residents = {1, 2},
            .monsters = {1, 2},
            .flags = {Player::FLAG_SHOP_HARVEST_OK}};
}

void StepTo(RunningGame& game, int steps) {
    const int second = 7 * TIME_HOUR + steps * FRAME_TIME;
    while (game.State().save_->ints[SAVEI_SEC] < second) {
        game.PassWindows();
        // Closing windows may already have moved the clock to the mark, so it is read again before
        // another step.
        if (game.State().save_->ints[SAVEI_SEC] < second) game.Step();
    }
}

std::string SavedGame(RunningGame& game) {
    game.State().SaveGame(false);
    const Bytes record = RecordStore::ReadRecord(RS_SYSTEM, RSSYS_SAVE1);
    return {record.begin(), record.end()};
}

TEST(Life, GoesOnAfterALoadAsItWouldHaveWithoutTheBreak) {
    RunningGame game(Village());
    StepTo(game, 500);
    // SavedGame runs for its effect on the store, and the bytes are then read for writing back
    // later.
    const Bytes halfway = (SavedGame(game), RecordStore::ReadRecord(RS_SYSTEM, RSSYS_SAVE1));
    AppData::Randomize(7);
    StepTo(game, 1000);
    const std::string unbroken = SavedGame(game);

    RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SAVE1, halfway);
    AppData::Randomize(7);
    game.Continue();
    StepTo(game, 1000);
    EXPECT_TRUE(SavedGame(game) == unbroken);
}

}  // namespace
}  // namespace sorel::game
