/*
 * Sets up battles for the tests and steps them without the island. WithParty describes the
 * player's side and Meet starts a battle from an Encounter; Arena::Begin does the latter and goes
 * on to the first turn. RunUntil is the one loop underneath: it steps the battle and lets the
 * Transcript listen after each step, so that heard follows the battle.
 */
#include "game/battle/Arena.h"

#include <algorithm>

#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Group.h"

namespace sorel::game {

PlayedIsland WithParty(std::vector<int> kinds, int level) {
    const auto formParty = [level](AppData& apdat) {
        int slot = 0;
        for (const Ref<Enemy>& monster : apdat.player_->enemyBox_) {
            monster->SetForceID(slot++);
            monster->Lv_ = level;
            // Experience has to fit the level set above.
            monster->exp_ = Enemy::GetLvExp(level);
            monster->AdjustParam(level);
            monster->LearnSkill(true);
        }
    };
    return {.monsters = std::move(kinds), .more = formParty};
}

Ref<BattleForm> Meet(const Encounter& encounter) {
    // Changes the shared table itself: the entry stays altered for later battles of the same game.
    Group& group = AppData::GetInstance().groupList_[0];
    group.eventGroup_ = ToFlag(encounter.story);
    group.data_.Resize(static_cast<int>(encounter.foes.size()));
    for (int i = 0; i < group.data_.Length(); i++) group.data_[i] = {encounter.foes[i], 1, 1};
    const Ref<Course> sea = MakeRef<Course>();
    sea->areaTmpLv_ = encounter.level;
    sea->battleBack_ = encounter.stage;
    // Seeded right before the start, so that the draws made while the battle is set up repeat as
    // well.
    AppData::Randomize(encounter.seed);
    return BattleForm::Start(sea, group, encounter.timeZone, encounter.foreground);
}

Consumables& FirstTamingFood() {
    return *std::ranges::find(AppData::GetInstance().consList_, int{Consumables::TYPE_CAPTURE}, &Consumables::type_);
}

// New lines are those behind the ones that are still there.
void Transcript::Listen(const BattleForm& battle) {
    std::vector<std::string> now;
    for (const BattleForm::Telop& line : battle.telop_) now.push_back(line.text);
    // Looks for the longest end of the old lines that begins the new ones. From a, b, c to b, c,
    // d, three don't match but two do, so only d is new. At 0 the comparison holds by itself.
    size_t kept = std::min(shown_.size(), now.size());
    while (!std::equal(now.begin(), now.begin() + kept, shown_.end() - kept)) kept--;
    std::copy_if(now.begin() + kept, now.end(), std::back_inserter(lines), [](auto& line) { return !line.empty(); });
    shown_ = std::move(now);
}

int Transcript::Count(const std::string& words) const {
    return static_cast<int>(std::ranges::count_if(lines, [&](auto& line) { return line.find(words) != line.npos; }));
}

void Arena::Begin(const Encounter& encounter) {
    battle = Meet(encounter);
    heard = {};
    RunUntil([&] { return battle->state_ == BattleForm::STATE_FIRST_CHECK; });
    battle->Script();
}

void Arena::RunUntil(const std::function<bool()>& done, int mostSteps) {
    // The condition is asked before the first step, so nothing moves if it holds already.
    for (int step = 0; !done(); step++) {
        if (step == mostSteps) throw InvalidOperationException("The test waited in vain, at " + battle->ToString());
        battle->_updata();
        heard.Listen(*battle);
    }
}

void Arena::RunToDecision() {
    // Relies on the order of the states: those from STATE_WIN on count as decided.
    RunUntil([&] { return battle->state_ >= BattleForm::STATE_WIN; });
}

void Arena::PlayScripts() {
    const auto isBusy = [&] {
        bool busy = !battle->skillEffect_.IsEmpty();
        for (const Force& side : battle->force_) {
            for (const Ref<Fighter>& fighter : side) busy = busy || fighter->IsBusy();
        }
        return busy;
    };
    // Asking the condition also puts the state back, so before each step the battle is held at the
    // same place while scripts and effects run out.
    RunUntil([&] {
        battle->state_ = BattleForm::STATE_STATE_ERR_RETURN;  // whose first step changes nobody
        battle->processStep_ = 0;
        return !isBusy();
    });
    battle->state_ = BattleForm::STATE_MAIN_INPUT;
}

}  // namespace sorel::game
