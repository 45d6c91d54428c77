/*
 * Plays two battles and captures them at chosen moments. The first goes through the intro, an auto
 * battle with a skill and a defeat, and ends with a taming; the second, a background battle, gives
 * one picture after its first hit. The waits watch the battle's own counters, and each stage of a
 * battle builds on the state that the one before it left.
 */
#include <gtest/gtest.h>

#include "game/battle/Arena.h"
#include "game/screens/island/GameForm.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/walk/Walk.h"

namespace sorel::game {
namespace {

void ShowIntro(Walk& walk, const BattleForm& battle) {
    // These waits test for equality, so call this straight after Meet: a counter already past its
    // value would miss the moment.
    walk.StepUntil([&] { return battle.battleInCount_ == 7; });
    walk.Glimpse("battle-curtain");
    walk.StepUntil([&] { return battle.battleInFrame_ == 8; });
    walk.Glimpse("battle-opening");
    walk.StepUntil([&] { return battle.battleInFrame_ == 36; });
    walk.Glimpse("battle-appear");
}

void ShowTaming(Walk& walk, Fighter& foe) {
    // HP goes to 1 and not 0, so the foe is weak but still alive when the food is thrown.
    foe.SetNowParam(Fighter::PARAM_HP, 1);
    foe.AddCommandCapture(FirstTamingFood().id_, Fighter::TYPE_PLAYER, 0);
    walk.StepUntil([&] { return foe.throwItemIndex_ != -1 && foe.throwItemZ_ > 15; });
    walk.Glimpse("battle-throw");
    // Both -1 and the HATENA balloon are passed over, so the wait ends at the first other
    // reaction.
    walk.StepUntil([&] { return foe.emotionBalloon_ != -1 && foe.emotionBalloon_ != EMOTION_ICON_HATENA; });
    walk.Step(3);
    walk.Glimpse("battle-eat");
}

TEST(Walk, Battle) {
    WalkScreens(WithParty({WELLYHOP, SOCKLING}, 10), [](Walk& walk) {
        const Ref<BattleForm> battle = Meet({{SOCKLING, WELLYHOP, TEACRAB}, 9, true, true, 0, TIME_ZONE_DAY_TIME});
        ShowIntro(walk, *battle);
        battle->autoBattle_ = true;
        walk.StepUntil([&] { return battle->GetEffectNum(BattleForm::EFFECT_DAMAGE_NUM) > 0; });
        walk.Step(5);
        walk.Glimpse("battle-damage");

        Force& party = battle->Party();
        party[0]->auraTime_ = 2;
        party[0]->AddCommandSkill(0, 0);
        // This member gets timers 0 and 3 and the foe below gets 1 and 2, so together they cover
        // all four states in one picture.
        party[1]->bodyStateErrTime_ = {3, 0, 0, 3};
        party[1]->SetNowParam(Fighter::PARAM_HP, 9);
        party[2]->AddCommandDamage(999, Fighter::DAMAGE_CRITICAL);
        battle->Enemies()[2]->bodyStateErrTime_ = {0, 3, 3, 0};
        walk.StepUntil([&] { return battle->stageFadeFrame_ == 5 && !battle->skillEffect_.IsEmpty(); });
        walk.Step(2);
        walk.Glimpse("battle-skill");
        walk.StepUntil([&] { return battle->GetEffectNum(BattleForm::EFFECT_POP_ENEMY) > 0; });
        walk.Step(2);
        walk.Glimpse("battle-beaten");
        // ShowTaming queues a command of its own, so the fighters must have finished theirs first.
        walk.StepUntil([&] { return !battle->IsLivingFighterBusy(); });
        ShowTaming(walk, *battle->Enemies()[1]);
    });
}

TEST(Walk, BackgroundBattle) {
    WalkScreens(WithParty({WELLYHOP}, 10), [](Walk& walk) {
        const Ref<BattleForm> battle = Meet({{SOCKLING, WELLYHOP}, 9, false, true, 2, TIME_ZONE_DAY_TIME});
        walk.StepUntil([&] { return battle->GetEffectNum(BattleForm::EFFECT_DAMAGE_NUM) > 0; });
        walk.Step(10);
        walk.Glimpse("battle-background");
    });
}

}  // namespace
}  // namespace sorel::game
