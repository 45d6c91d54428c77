/*
 * Runs through the game's tables of events, islands and encounters, so that a broken row fails a
 * test even if play seldom reaches it. Each test starts from a played island and, where needed,
 * changes the loaded tables in place before walking over them. Counts at the end of the event
 * tests make sure that the loops really met the rows they are about.
 */
#include <gtest/gtest.h>

#include "game/RunningGame.h"
#include "game/battle/BattleForm.h"
#include "game/battle/exploration/Expedition.h"
#include "game/island/map/Map.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Island.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/data/Talk.h"
#include "game/state/events/DelayEvent.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

TEST(WorldEvents, EveryOneRunsToItsEnd) {
    RunningGame game(PlayedIsland{});
    AppData& apdat = game.State();
    int windows = 0;
    for (const FixEvent& event : apdat.eventList_) {
        DelayEvent cursor(event.id_);
        for (int step = 0; !cursor.IsEnd(); step++) {
            // The cursor keeps the place in the event's script, and each call moves on from there.
            // A script that never reaches its end fails here by its id and doesn't hang the test.
            ASSERT_LT(step, 1000) << "event " << event.id_;
            if (FixEvent::ExeEvent(cursor, true)) windows++;
        }
    }
    EXPECT_GT(windows, apdat.talkList_.Length() / 2);
    // Lasting effects of the scripts: they show that the commands were carried out, not just
    // stepped over.
    EXPECT_EQ(game.GetPlayer().shoppingEquipLv_, 1);
    EXPECT_FALSE(apdat.islandList_[8].IsHide());
}

TEST(WorldEvents, WhoClearsItLateStillGetsEachBuilding) {
    RunningGame game(PlayedIsland{.year = 7, .story = true});  // a year that no event names
    AppData& apdat = game.State();
    // With all areas explored and each event marked as having run once, what can still hold an
    // event back is mostly the date and the hour.
    for (Area& area : apdat.areaList_) area.searchEnd_ = YES;
    for (FixEvent& event : apdat.eventList_) event.exeNum_ = 1;
    const auto comesInAYear = [&](const FixEvent& event) {
        // Tries each hour of one day in each of the 12 months, 288 in all. Hour 30 becomes month
        // 2, six o'clock: 30 / 24 + 1 and 30 % 24.
        for (int hour = 0; hour < 12 * 24; hour++) {
            apdat.save_->ints[SAVEI_MONTH] = hour / 24 + 1;
            apdat.save_->ints[SAVEI_SEC] = hour % 24 * TIME_HOUR;
            if (FixEvent::Term(event.termScript_)) return true;
        }
        return false;
    };
    int buildings = 0;
    for (const FixEvent& event : apdat.eventList_) {
        const bool gives = AppData::SearchScript(event.moveScript_, FixEvent::EVENT_TYPE_GET_CHIP) != nullptr;
        // An event without a term has no condition that could be missed, so it isn't tested.
        if (!gives || event.termScript_.empty()) continue;
        buildings++;
        EXPECT_TRUE(comesInAYear(event)) << "event " << event.id_;
    }
    EXPECT_GT(buildings, 10);
}

TEST(WorldMaps, EveryIslandLoadsWithItsWharfAndAreas) {
    RunningGame game(PlayedIsland{});
    AppData& apdat = game.State();
    // Done before the maps are created, so that the count below can be compared with the island's
    // full list of areas.
    for (Area& area : apdat.areaList_) area.hide_ = NO;
    for (const Island& island : apdat.islandList_) {
        const Ref<Map> map = Map::CreateMap(island.id_, false);
        EXPECT_EQ(map->ports_[ChipModel::VEHICLE_PORT_WHARF].Size(), 1) << island.name_;
        EXPECT_EQ(map->areaParent_.Size(), island.area_.Length()) << island.name_;
    }
}

TEST(WorldEncounters, ABossSpeaksBeforeAndAfterItsBattleAndItsRematch) {
    constexpr int BOSUN_BARREL = 6;
    RunningGame game(WithExplorers(60));
    std::vector<int> meetings;
    // Collects the encounters whose first shown object is this enemy, the rematch among them.
    for (const SearchEvent& event : game.State().searchEventList_) {
        const Array<int>& shown = event.showObj_[0];
        if (shown[0] == SearchEvent::SHOW_ENEMY && shown[1] == BOSUN_BARREL) meetings.push_back(event.id_);
    }
    LayOutBeach(meetings, 240);
    SetOut(game);
    std::vector<std::string> heard;
    ConfirmUntil(game, [&] {
        // Asked again and again while the battle and the talks go by, so it notes only changes: a
        // talk that stays up for many frames enters once, and moments with neither talk nor battle
        // are passed over. Eleven characters are enough to tell the talks apart.
        const bool speaks = IsShowing(game, SubForm::TYPE_TALK) && game.TopScreen()->talkType_ == Talk::TYPE_ENEMY;
        const std::string now = speaks                                  ? game.TopScreen()->textAry_[0].substr(0, 11)
                                : game.Top() == game.State().frmBattle_ ? "battle"
                                                                        : "";
        if (!now.empty() && (heard.empty() || heard.back() != now)) heard.push_back(now);
        return IsShowing(game, SubForm::TYPE_SEARCH_END);
    });
    // Two rounds of talk, battle, talk. The closing words of the first and the opening words of
    // the second follow each other directly.
    EXPECT_EQ(heard, (std::vector<std::string>{"You laughed", "battle", "Oh. I'm on ", "Slept like ", "battle",
                                               "Ooh, I'm gi"}));
}

}  // namespace
}  // namespace sorel::game
