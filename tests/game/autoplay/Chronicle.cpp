/*
 * Reads the state of the game after a frame and turns it into diary entries, pictures and copies
 * of saved games, without pressing a key. Look leads the way: the screen on top is noted even at
 * the title, all else waits until there is a game. Battles and months are told by comparing with
 * what the last look left in the members, so that each change counts once. The lowest health
 * gathers in the diary during battles, until the turn of the month reports it and sets it back to
 * 100.
 */
#include "game/autoplay/Chronicle.h"

#include "game/autoplay/Milestones.h"
#include "game/autoplay/SavedGames.h"
#include "game/autoplay/Sight.h"
#include "game/autoplay/Sitting.h"
#include "game/battle/BattleForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/Enemy.h"

namespace sorel::game::play {
namespace {

constexpr int FRAMES_BETWEEN_LOOKS = 20;
constexpr int NOON = 12 * TIME_HOUR;

std::string DescribeMonth(int lowestHealth) {
    std::string party;
    for (const Ref<Enemy>& member : Me().GetForce()) {
        party += fmt::format(" #{} L{} {}/{}/{}", member->id_, member->Lv_, member->GetParam(Enemy::PARAM_HP_MAX),
                             member->GetParam(Enemy::PARAM_ATK_MAX), member->GetParam(Enemy::PARAM_DEF_MAX));
    }
    return fmt::format(
        "== month {}: {} G, food {}/{}, wood {}/{}, {} medals, {} guests so far, {} monsters, health down to {}%;{}",
        MonthsBegun(), Me().GetMoney(), Food(), Me().GetResearchPointMax(Player::FOOD), Wood(),
        Me().GetResearchPointMax(Player::WOOD), Medals(), Me().allGuestVisitNum_, Me().enemyBox_.Size(), lowestHealth,
        party);
}

}  // namespace

void Chronicle::Look() {
    LookAtScreen();
    if (!HasGame()) return;
    if (sitting_.diary.frames % FRAMES_BETWEEN_LOOKS == 0) NoteMilestones(sitting_.diary.game);
    const bool fighting = Me().frmBattle_ || FormManager::GetInstance().GetDownForm() == World().frmBattle_;
    // The exchange has to stand first, so that fighting_ is renewed in peace as well. Behind the
    // other condition it would stay true after the first battle, and no later one would be
    // counted.
    if (!std::exchange(fighting_, fighting) && fighting) sitting_.diary.game.battles++;
    if (fighting) LookAtParty();
    const int before = std::exchange(month_, MonthsBegun());
    // Only a step of exactly one is a turn of the month. The first look, with -1 before it, and a
    // jump to another game's month, such as from 4 to 9, are passed over.
    if (before != -1 && month_ == before + 1) TurnMonth();
    // The exchange comes last, so the month is ticked off only when the picture is really wanted.
    // If another screen covers the island at noon, the first later frame on the island serves.
    if (IsOnIsland() && World().save_->ints[SAVEI_SEC] >= NOON && std::exchange(monthPictured_, month_) != month_)
        sitting_.WantPicture(NameMonth());
}

std::string Chronicle::NameMonth() const {
    return fmt::format("{}month-{:02}", sitting_.diary.chapter == Diary::SECOND_GAME ? "second-" : "", month_);
}

void Chronicle::LookAtScreen() {
    const int type = TopType();
    if (type != -1) sitting_.diary.screensMet.set(type);
    if (type == SubForm::TYPE_CLEARPOINT) sitting_.diary.game.score = TopScreen()->totalPoint_;
}

// Lost battles are too rare to tell whether the foes are a match for the party.
void Chronicle::LookAtParty() {
    int life = 0, full = 0;
    for (const Ref<Enemy>& member : Me().GetForce()) {
        if (!member->IsMainForce()) continue;
        life += member->battleHP_;
        full += member->GetParam(Enemy::PARAM_HP_MAX);
    }
    int& lowest = sitting_.diary.game.lowestHealth;
    // Whole percent of the front row taken together: 90 left of 200 gives 45. Without anyone in
    // front there is nothing to divide by, and the lowest value stays.
    if (full > 0) lowest = std::min(lowest, 100 * life / full);
}

// The game has saved itself at midnight, in this very frame.
void Chronicle::TurnMonth() {
    // month_ has moved on already, so the line and the copy bear the number of the month that
    // begins, while the health is that of the month gone by.
    sitting_.Tell(DescribeMonth(std::exchange(sitting_.diary.game.lowestHealth, 100)));
    if (!sitting_.options.saves.empty()) CopyDevice(sitting_.options.saves + "/" + NameMonth());
}

}  // namespace sorel::game::play
