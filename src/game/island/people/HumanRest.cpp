/*
 * Restores stamina, and the HP and MP of monsters, with commands that are called repeatedly and
 * keep their progress in their own slots. SearchHouseOrRest sends a human to a house or queues
 * NoHouseRest. Both NoHouseRest and RestHouse hand a hurt or dead monster over to EnemyRestHeal by
 * queueing it and finishing. Healing leaves stamina at half, so an ordinary rest still follows.
 * FirstGetHouse sets the flag that decides whether a monster may rest in the open.
 */
#include <algorithm>

#include "game/ids/Balloons.h"
#include "game/ids/Events.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEnemy.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Survival.h"
#include "game/state/data/Talk.h"
#include "game/state/events/FixEvent.h"

namespace sorel::game::humans {
namespace {

// The ways to rest in the open.
enum { EAT = 1, EAT_WITH_TOOL, SLEEP, SLEEP_WITH_TOOL };

bool NeedsHealing(const Human& human) {
    // The monster test comes first because enemyModel_ is read only behind it. A monster without a
    // home cell never counts as needing healing.
    return human.IsMonster() && human.HasHomeCell() && (!human.enemyModel_->IsLifeMax() || human.enemyModel_->IsDead());
}

// The player's food isn't for strays.
bool MayRestInTheOpen(const Human& human) {
    if (!human.IsMonster()) return true;
    return human.firstGetHouse_ == YES && human.HasHomeCell() && !human.CheckMoveHPMax() && !NeedsHealing(human);
}

// The way and its animation: a meal while there is food, else a nap.
std::array<int, 2> ChooseRest(const Human& human) {
    const Player& player = *AppData::GetInstance().player_;
    const bool eats = player.GetResearchPoint(Player::FOOD) > 0;
    if (human.type_ != Human::TYPE_RESIDENT)
        return {eats ? EAT : SLEEP, eats ? RESENEMY_SEB_MAP_EAT : RESENEMY_SEB_MAP_SLEEP};
    // Only residents get this far. A tool brings its own animation, and without one the plain way
    // below is used.
    if (const Ptr<Survival> tool = player.GetSurvival(eats ? Survival::TYPE_EAT : Survival::TYPE_SLEEP)) {
        return {eats ? EAT_WITH_TOOL : SLEEP_WITH_TOOL, tool->mainSeb_};
    }
    return {eats ? EAT : SLEEP, eats ? RESBODY_SEB_PLANE_EAT : RESBODY_SEB_NORMAL_SLEEP};
}

// Every loop of a meal costs one food, so eating with a tool takes 1 instead of 2.
int GetRestLoops(int way) { return way == EAT_WITH_TOOL ? 1 : way == SLEEP ? 3 : 2; }

// A shop with a menu shows whether its keeper is in.
void SetShopFrame(const MapChip& house, int frame) {
    if (house.GetModel().IsMenuShopChip()) house.building_->frame_ = frame;
}

void StartHealing(Human& human, Command& command) {
    using C = HealCommand;
    const Enemy& enemy = *human.enemyModel_;
    human.frame_ = 0;
    human.SetFukidashi(BALLOON_TIRYOUTYUU, UNTIL_CLEARED);
    command[C::STEP] = C::HEALING;
    if (enemy.IsDead()) {
        command[C::MODE] = C::MODE_DEAD;
        // With maxima of 30 HP and 10 MP the target is 40 * 500 = 20000, which the healing has to
        // exceed, not just reach.
        command[C::TARGET] = (enemy.GetParam(Enemy::PARAM_HP_MAX) + enemy.GetParam(Enemy::PARAM_MP_MAX)) * 500;
        AppData::GetInstance().eventList_[EV_FIRST_MAIN_HEAL_DEAD].ExeEvent();
    } else {
        command[C::MODE] = C::MODE_HURT;
        // Healing writes the battle values only at its end, so a difference from these copies in
        // the meantime means that something else changed them.
        command[C::HP_SEEN] = enemy.battleHP_;
        command[C::MP_SEEN] = enemy.battleMP_;
        // Counting in hundredths lets a power below 100 add up over the calls.
        command[C::HP] = enemy.battleHP_ * 100;
        command[C::MP] = enemy.battleMP_ * 100;
    }
}

// True when the monster is whole again.
bool Heal(const Enemy& enemy, Command& command, int power) {
    using C = HealCommand;
    if (command[C::MODE] == C::MODE_DEAD) return (command[C::REVIVE] += power) > command[C::TARGET];
    const int fullHP = enemy.GetParam(Enemy::PARAM_HP_MAX) * 100, fullMP = enemy.GetParam(Enemy::PARAM_MP_MAX) * 100;
    command[C::HP] = std::min(command[C::HP] + power, fullHP);
    // MP gains a fifth of the power in whole numbers: 5 gives 1, but 4 would give nothing. Both
    // values are capped, so the test for equality below can be met.
    command[C::MP] = std::min(command[C::MP] + power / 5, fullMP);
    return command[C::HP] == fullHP && command[C::MP] == fullMP;
}

bool WasTreatedElsewhere(const Enemy& enemy, const Command& command) {
    using C = HealCommand;
    if (command[C::MODE] == C::MODE_DEAD) return !enemy.IsDead();
    return enemy.battleHP_ != command[C::HP_SEEN] || enemy.battleMP_ != command[C::MP_SEEN];
}

}  // namespace

Outcome SearchHouseOrRest(Human& human) {
    const auto [x, y] = human.GetPosition();
    Ref<MapChip> house = human.GetHouseChip();  // the player may have found it one since it complained
    if (!house) house = human.IsMonster() ? human.map_->GetNearEnemyHouse(x, y) : human.map_->GetNearHumanHouse(x, y);
    if (house) {
        // The human moves in at once, before it has walked there; the walk and the home state are
        // only queued.
        human.MoveInto(*house);
        human.AddCommandMoveRoute(house->GetCenter());
        human.AddCommandState(human.GetHomeState());
    } else {
        human.AddCommandNoHouseRest();
    }
    return DONE;
}

Outcome NoHouseRest(Human& human, Command& command) {
    enum { STARTED = 1, WAY = 3, LOOPS, SEB };
    if (command[STARTED] == 0) {
        // Asked only at the start. Once begun, the rest runs through its loops without asking
        // again.
        if (!MayRestInTheOpen(human)) {
            if (NeedsHealing(human)) human.AddCommandEnemyRestHeal();
            return DONE;
        }
        const auto [way, seb] = ChooseRest(human);
        command[STARTED] = 1;
        command[WAY] = way;
        command[LOOPS] = 0;
        command[SEB] = seb;
        human.frame_ = 0;
        return WAITS;
    }
    PlayLoop(human, command[SEB]);
    // A frame_ of 0 after PlayLoop counts as one finished loop; food and the loop counter change
    // only then.
    if (human.frame_ != 0) return WAITS;
    if (command[WAY] == EAT || command[WAY] == EAT_WITH_TOOL) {
        AppData::GetInstance().player_->AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::FOOD, -1);
    }
    if (++command[LOOPS] < GetRestLoops(command[WAY])) return WAITS;
    human.MoveHPMax();
    return DONE;
}

Outcome RestHouse(Human& human, Command& command) {
    enum { STARTED = 1, STAMINA, TARGET };  // in hundredths
    // Tested on every call, so a monster that gets hurt during its rest changes over to healing.
    if (NeedsHealing(human)) {
        human.AddCommandEnemyRestHeal();
        return DONE;
    }
    const Ref<MapChip> house = human.GetHouseChip();
    if (!house) return DONE;
    if (house->building_->IsBuild()) {
        human.AddCommandNoHouseRest();
        return DONE;
    }
    if (command[STARTED] == 0) {
        command[STARTED] = 1;
        command[STAMINA] = human.moveHP_ * 100;
        command[TARGET] = human.GetMoveHPMax() * 100;
        human.frame_ = 0;
        SetShopFrame(*house, 1);
        return WAITS;
    }
    PlayLoop(human, human.IsMonster() ? int{RESENEMY_SEB_MAP_SLEEP} : int{RESBODY_SEB_NORMAL_SLEEP});
    command[STAMINA] += human.GetHealPow();
    // The target must be exceeded. With a maximum of 50, a stamina of 20 and a power of 10, the
    // count goes from 2000 past 5000 on the 301st call.
    if (command[STAMINA] <= command[TARGET]) return WAITS;
    SetShopFrame(*house, 0);
    AppData::GetInstance().player_->GetHomeMap()->RebuildCheck(*house, false);
    human.MoveHPMax();
    return DONE;
}

Outcome EnemyRestHeal(Human& human, Command& command) {
    if (!human.IsMonster()) return DONE;
    // Set again on each call, so the monster comes out of healing with half its stamina, whatever
    // it had before.
    human.moveHP_ = human.GetMoveHPMax() / 2;
    if (command[HealCommand::STEP] == HealCommand::STARTING) {
        StartHealing(human, command);
        return WAITS;
    }
    Enemy& enemy = *human.enemyModel_;
    PlayLoop(human, RESENEMY_SEB_MAP_SLEEP);
    // Without a house the power is a fixed 5, the smallest that still raises MP.
    if (!Heal(enemy, command, human.GetHouseChip() ? human.GetHealPow() : 5)) {
        // Treatment from elsewhere ends the command without writing the battle values, so the new
        // ones stay.
        return WasTreatedElsewhere(enemy, command) ? DONE : WAITS;
    }
    enemy.battleHP_ = enemy.GetParam(Enemy::PARAM_HP_MAX);
    enemy.battleMP_ = enemy.GetParam(Enemy::PARAM_MP_MAX);
    human.SetFukidashi(BALLOON_KAIHUKU, 20);
    return DONE;
}

Outcome FirstGetHouse(Human& human, int thisIndex) {
    const Ref<MapChip> house = human.type_ == Human::TYPE_GUEST ? nullptr : human.GetHouseChip();
    if (!house || house->building_->IsBuild() || human.firstGetHouse_ != NO) return DONE;
    // Set for residents too, since StartWork reads it before showing the no-harvest notice. A
    // house still under construction doesn't set it, so a later call can.
    human.firstGetHouse_ = YES;
    if (!human.IsMonster()) return DONE;
    const int event = FixEvent::liveHouseList[AppData::GetRandInt(FixEvent::liveHouseList.Length())];
    AppData::GetInstance().eventList_[event].ExeEvent(Talk::TYPE_RESIDENT_ENEMY, thisIndex, "");
    return DONE_FOR_NOW;
}

}  // namespace sorel::game::humans
