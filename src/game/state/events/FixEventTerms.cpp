/*
 * Decides whether the conditions of an event hold at this moment. Term hands each line to Holds,
 * which picks the value from the game state by the line's kind, and Comp does the comparisons that
 * carry a sign. All lines must hold, and the first that doesn't ends the check.
 */
#include "game/ids/Common.h"
#include "game/ids/RecordSlots.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Island.h"
#include "game/state/events/FixEvent.h"

namespace sorel::game {

namespace {

bool HasArrivedOn(const Player& player, const Island& island) {
    const Human& hero = *player.human_;
    // The hero may have no map, so that is tested before its id is read.
    return hero.state_ == Human::STATE_SEARCH_ISLAND && hero.map_ && hero.map_->id_ == island.mapIndex_;
}

bool IsIslandShown(const AppData& apdat) {
    const int shown = apdat.player_->GetCurrentMap()->id_;
    // Any island will do; the values in the line play no part.
    return std::ranges::any_of(apdat.islandList_, [&](const Island& island) { return island.mapIndex_ == shown; });
}

// One fitting monster is enough, and an empty box gives false.
bool HasMonsterOfLevel(const Player& player, int level, int sign) {
    for (const Ref<Enemy>& monster : player.enemyBox_) {
        if (FixEvent::Comp(level, sign, monster->Lv_)) return true;
    }
    return false;
}

// The layout depends on the kind: money has its value at A and the sign at B, while points have
// their sort at A, the value at B and the sign at C.
bool Holds(AppData& apdat, const Array<int>& line) {
    enum { KIND, A, B, C };
    const Player& player = *apdat.player_;
    switch (line[KIND]) {
        case FixEvent::TERM_AREA_CLEAR:
            return apdat.areaList_[line[A]].searchEnd_ != NO;
        case FixEvent::TERM_ARRIVE_ISLAND:
            return HasArrivedOn(player, apdat.islandList_[line[A]]);
        case FixEvent::TERM_FOCUS_CAMERA:
            return IsIslandShown(apdat);
        case FixEvent::TERM_YEAR:
            return apdat.save_->ints[SAVEI_YEAR] == line[A];
        case FixEvent::TERM_MONTH:
            return apdat.save_->ints[SAVEI_MONTH] == line[A];
        case FixEvent::TERM_HOUR:
            // The division drops the remainder, so this holds through the whole hour and not just
            // at its start.
            return apdat.save_->ints[SAVEI_SEC] / TIME_HOUR == line[A];
        case FixEvent::TERM_MONEY:
            return FixEvent::Comp(line[A], line[B], player.GetMoney());
        case FixEvent::TERM_POINT:
            return FixEvent::Comp(line[B], line[C], player.GetResearchPoint(line[A]));
        case FixEvent::TERM_RESIDENT_ENEMY:
            return FixEvent::Comp(line[A], line[B], apdat.humans_[HUMAN_ENEMY].Size());
        case FixEvent::TERM_MOVE_EVENT:
            return apdat.CheckEvent(line[A]);
        case FixEvent::TERM_HARD_MODE:
            return player.CheckEventFlag(Player::FLAG_HARD_MODE);
        case FixEvent::TERM_ENEMY_ALL_LV:
            return HasMonsterOfLevel(player, line[A], line[B]);
        default:
            // An unknown kind counts as met and leaves the decision to the other lines.
            return true;
    }
}

}  // namespace

bool FixEvent::Term(const Script& script) {
    // all_of is true for an empty range, so without this test a row with no conditions would
    // always qualify.
    if (script.empty()) return false;
    return std::ranges::all_of(script, [](const Array<int>& line) { return Holds(*apdat_, line); });
}

// The line's value comes first but stands on the right: with 100 in the line and 100 in the game,
// COMPARA_OVER holds and COMPARA_OVER_UP doesn't. An unknown sign never holds.
bool FixEvent::Comp(int64_t lineValue, int sign, int64_t gameValue) {
    switch (sign) {
        case COMPARA_OVER_UP:
            return gameValue > lineValue;
        case COMPARA_OVER:
            return gameValue >= lineValue;
        case COMPARA_UNDER:
            return gameValue <= lineValue;
        case COMPARA_LESS:
            return gameValue < lineValue;
        case COMPARA_EQUAL:
            return gameValue == lineValue;
        case COMPARA_NOT_EQUAL:
            return gameValue != lineValue;
        default:
            return false;
    }
}

}  // namespace sorel::game
