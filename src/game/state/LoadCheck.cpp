/*
 * Checks a freshly read game against the tables and picture packages in AppData, changing nothing
 * and throwing at the first thing that doesn't fit. CheckLoadedGame goes through the date, the
 * player's trip and the player's lists, then the monsters and the figures on the island. The
 * helpers hand their conditions to Require, whose text names the damaged part. Later checks lean
 * on earlier ones, so a test for null or for length has to come before the value behind it is
 * read.
 */
#include "game/state/LoadCheck.h"

#include <fmt/format.h>

#include "game/ids/Balloons.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/SeaEncounter.h"
#include "game/state/SavedTables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Harvest.h"
#include "game/state/data/VehicleModel.h"
#include "game/state/events/DelayEvent.h"
#include "storage/ResourceManager.h"

namespace sorel::game {
namespace {

constexpr int NONE = -1;

// Both arguments are worked out before the call. A guard and the access that it protects must
// therefore stand in one && condition, or the guard in an earlier Require.
void Require(bool sound, const char* what) {
    if (!sound) throw FormatException(fmt::format("The saved game has a damaged {}.", what));
}

// Both ends are allowed, so a limit that is a count is passed less one, as in BALLOON_ID_MAX - 1.
bool IsWithin(int64_t value, int first, int last) { return value >= first && value <= last; }
// NONE passes without asking the table; another id has to name an existing row, not merely lie
// below the length.
bool IsRowOrNone(const auto& table, int id) { return id == NONE || table.Has(id); }

void CheckClock(const Array<int>& ints) {
    constexpr int LAST_YEAR = 2000;  // the code of a slot's date holds no later one
    Require(IsWithin(ints[SAVEI_YEAR], 1, LAST_YEAR) && IsWithin(ints[SAVEI_MONTH], 1, 12) &&
                IsWithin(ints[SAVEI_SEC], 0, TIME_WEEK),
            "date");
}

void CheckPlaceOfFind(const AppData& apdat, int island, int area) {
    Require(IsRowOrNone(apdat.islandList_, island) && IsRowOrNone(apdat.areaList_, area), "place of a find");
}

// The three value arrays must be as long as that of the monster's kind: if the kind has 8 values,
// a monster saved with 7 is refused.
void CheckMonster(const AppData& apdat, const Enemy& monster) {
    const int values = monster.GetKind().defParam_.Length();
    Require(monster.defParam_.Length() == values && monster.addParam_.Length() == values &&
                monster.originParam.Length() == values && IsWithin(monster.Lv_, 0, Enemy::LV_MAX) &&
                AppData::CheckLength(apdat.resEnemy_->img, monster.imgID_),
            "monster");
    CheckPlaceOfFind(apdat, monster.captureIsland_, monster.captureArea_);
}

// The type decides which package the animation numbers index, so the same number can be sound for
// a monster and damaged for a person.
void CheckLooks(const AppData& apdat, const Human& human) {
    const bool isMonster = human.type_ == Human::TYPE_ENEMY;
    const ResourceManager& package = *(isMonster ? apdat.resEnemy_ : apdat.resBody_);
    // A number inside the array isn't enough, because its place may be empty. The length is tested
    // first, so that the array isn't read beyond its end.
    const auto isAnimationOrNone = [&](int seb) {
        return seb == NONE || (AppData::CheckLength(package.seb, seb) && package.seb[seb]);
    };
    // workerSeb_ counts only while workerFrame_ is set; a stale number in an idle figure doesn't
    // cost the player the game.
    Require((isMonster ? human.enemyModel_ != nullptr : apdat.charList_.Has(human.characterIndex_)) &&
                IsWithin(human.dir_, Human::DIR_UP, Human::DIR_LEFT) && isAnimationOrNone(human.overwriteSeb_) &&
                (human.workerFrame_ == NONE || isAnimationOrNone(human.workerSeb_)) &&
                IsWithin(human.fukidashiNo_, NONE, BALLOON_ID_MAX - 1),
            "figure");
}

void CheckHuman(const AppData& apdat, const Human& human, int list) {
    // The type chooses the checks that follow, so it must first agree with the list in which the
    // figure was found.
    Require(human.type_ == list, "kind of inhabitant");
    CheckLooks(apdat, human);
    if (human.type_ == Human::TYPE_GUEST) {
        Require(apdat.vehicleList_.Has(human.guestVehicleModelID_) && human.visitQueueIndex_ >= NONE &&
                    IsWithin(human.visitQueueDir_, Human::DIR_UP, Human::DIR_LEFT),
                "guest");
    } else {
        // Used on the outer array and then on each of its rows: the work area has to be a square
        // of WORK_AREA_SIZE.
        const auto isWhole = [](const auto& row) { return row.Length() == Human::WORK_AREA_SIZE; };
        Require(isWhole(human.workArea_) && std::ranges::all_of(human.workArea_, isWhole) &&
                    IsRowOrNone(apdat.harvestList_, human.shopHarvest_),
                "worker");
    }
}

void CheckBook(const auto& book) {
    // BOOK_EXPENSE is used as the highest index needed, hence "greater than"; longer rows pass.
    const auto isWhole = [](const auto& period) { return period.Length() > Player::BOOK_EXPENSE; };
    for (const auto& source : book) {
        Require(source.Length() > Player::PERIOD_MONTH && std::ranges::all_of(source, isWhole), "account book");
    }
}

void CheckTrip(const AppData& apdat, const Player& player) {
    // The map is asked for only when there is a character, as && stops at the first false.
    Require(player.human_ && player.human_->map_, "player character");
    Require(IsRowOrNone(apdat.islandList_, player.searchIslandIndex_) &&
                IsRowOrNone(apdat.courseList_, player.searchAreaIndex_),
            "trip");
    // Without a helicopter under way its destination is ignored, whatever number it holds.
    Require(player.heliState_ == Player::HELI_STATE_NONE ||
                (IsRowOrNone(apdat.islandList_, player.heliGoIsland_) &&
                 IsWithin(player.heliState_, Player::HELI_STATE_GO_ISLAND, Player::HELI_STATE_RETURN_HOME)),
            "helicopter");
    for (const Ref<Array<int>>& foe : player.mapEnemy_) {
        // The exact length comes first, since the group is then read from the array by index.
        Require(foe->Length() == SeaEncounter::LENGTH && apdat.groupList_.Has((*foe)[SeaEncounter::GROUP]),
                "monster at sea");
    }
}

// The kind of a find decides which table its value is an id of, so the array must be long enough
// for both before either is used.
bool CanBeHandedOut(const AppData& apdat, const Array<int>& find) {
    if (find.Length() <= Course::INFO_VALUE) return false;
    const int value = find[Course::INFO_VALUE];
    switch (find[Course::INFO_KIND]) {
        case Course::GET_EVENT_TYPE_POINT:
            // Points also need an amount, which takes a longer array; for them the value is a
            // purse and not a row.
            return IsWithin(value, Player::FOOD, Player::END - 1) && find.Length() > Course::INFO_AMOUNT;
        case Course::GET_EVENT_TYPE_ITEM:
            return apdat.consList_.Has(value);
        case Course::GET_EVENT_TYPE_EQUIP:
            return apdat.equipList_.Has(value);
        case Course::GET_EVENT_TYPE_BUILD:
            return apdat.chipModel_.Has(value);
        case Course::GET_EVENT_TYPE_RESEARCH:
            return apdat.researchList_.Has(value);
        default:
            // Other kinds pass with whatever value they carry, so that a game isn't refused over a
            // number that no table here explains.
            return true;
    }
}

void CheckLists(const AppData& apdat, const Player& player) {
    for (const Player::Casket& casket : player.reserveCasket_) {
        Require(CanBeHandedOut(apdat, casket.contents), "find");
    }
    for (const Ref<DelayEvent>& cursor : player.delayEventStock_) {
        Require(apdat.eventList_.Has(cursor->eventID_) && cursor->exeLine_ >= 0, "event");
    }
    for (const Ref<Array<int>>& trophy : player.trophyEvent_) {
        Require(trophy->Length() > Player::TROPHY_EVENT_FRAME &&
                    apdat.trophyList_.Has((*trophy)[Player::TROPHY_EVENT_INDEX]),
                "trophy");
    }
    for (const Ref<Player::Master>& master : player.masterList_) {
        // A master has exactly MASTER_PARAM_END values, whereas a trophy's array above may be
        // longer than needed.
        Require(master->Length() == Player::MASTER_PARAM_END &&
                    apdat.enemyList_.Has((*master)[Player::MASTER_PARAM_MODEL_ID]),
                "master");
    }
    Require(player.guestNum_.Length() > Player::PERIOD_MONTH, "count of guests");
    for (const auto* book : {&player.foodPointTable_, &player.woodPointTable_, &player.goldPointTable_})
        CheckBook(*book);
    CheckBook(player.moneyTable_);
}

}  // namespace

void CheckLoadedGame(const AppData& apdat) {
    const Player& player = *apdat.player_;
    CheckClock(apdat.save_->ints);
    CheckTrip(apdat, player);
    CheckLists(apdat, player);
    for (const auto* monsters : {&player.enemyBox_, &player.captureEnemy_}) {
        for (const Ref<Enemy>& monster : *monsters) CheckMonster(apdat, *monster);
    }
    // The kinds carry a saved place of their own, besides those of the single monsters.
    for (const Enemy& kind : apdat.enemyList_) CheckPlaceOfFind(apdat, kind.lastFindIsland_, kind.lastFindArea_);
    // The index of the list is passed on because it is also the type that its figures must have.
    for (int list = 0; list < HUMAN_END; list++) {
        for (const Ref<Human>& human : apdat.humans_[list]) CheckHuman(apdat, *human, list);
    }
}

}  // namespace sorel::game
