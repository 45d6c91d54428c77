/*
 * Checks battle rules by driving Fighter objects in an Arena: damage, hitting, taming, choice of
 * action, skills, blows and experience. All but the last test begin a battle, then either call one
 * method directly or queue a command and let the arena play it out. Results that depend on chance
 * are drawn thousands of times, RangeOf giving the extremes and PercentOf the share of successes.
 * Settings pile up within a test, so the order of its steps matters.
 */
#include <gtest/gtest.h>

#include <climits>

#include "game/battle/Arena.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Skill.h"

namespace sorel::game {
namespace {

using Range = std::pair<int, int>;
// At 20000 draws the standard deviation of a share is at most about 0.35 points, so the tolerance
// of 1.2 used below is more than three of them. Fewer draws would need a wider one.
constexpr int DRAWS = 20000;

// The tests compare both ends exactly, which works because the ranges are narrow: the widest, 310
// to 390, has 81 values, so with an even spread 2000 draws practically cannot miss an end.
Range RangeOf(const std::function<int()>& draw) {
    Range range{INT_MAX, INT_MIN};
    for (int i = 0; i < 2000; i++) {
        const int value = draw();
        range = {std::min(range.first, value), std::max(range.second, value)};
    }
    return range;
}

double PercentOf(const std::function<bool()>& happens) {
    int count = 0;
    for (int i = 0; i < DRAWS; i++) count += happens();
    return 100.0 * count / DRAWS;
}

// Fills the fighter up to the new maximum. For a hurt one, SetNowParam has to come after this
// call, which would overwrite the lower value.
void Set(Fighter& fighter, int param, int value) { fighter.paramNow_[param] = fighter.paramMax_[param] = value; }

// Its only skill, which never misses and has that strength.
void Teach(Fighter& fighter, int type, int strength, int range = Skill::RANGE_SINGLE) {
    Skill& skill = AppData::GetInstance().skillList_[0];
    skill.type_ = type;
    skill.range_ = range;
    skill.effectNum_ = {strength, strength};
    skill.hitRatio_ = 100;
    skill.useMP_ = 1;
    fighter.model_->ClearSkill();
    fighter.model_->AddSkill(&skill, false);
}

// The first ends fit one sum: 200 attack times a factor for the attributes, give or take a tenth,
// less half of the 100 defence. Flame on wind doubles: 360 - 50 to 440 - 50. Flame on flame
// halves: 90 - 50 to 110 - 50. Guarding takes 75 in place of 50.
TEST(Fighter, DamageFollowsAttributeGuardAuraAndFriendship) {
    Arena arena;
    arena.Begin();
    Fighter &hero = arena.Member(), &foe = arena.Foe();
    Set(hero, Fighter::PARAM_ATK, 200);
    Set(foe, Fighter::PARAM_DEF, 100);
    hero.model_->attribute_ = Enemy::ATTRIBUTE_FLAME;
    const auto against = [&](int attribute) {
        foe.model_->attribute_ = attribute;
        return RangeOf([&] { return hero.GetDamage(foe); });
    };
    EXPECT_EQ(against(Enemy::ATTRIBUTE_WIND), Range(310, 390));
    EXPECT_EQ(against(Enemy::ATTRIBUTE_FLAME), Range(40, 60));
    EXPECT_EQ(against(Enemy::ATTRIBUTE_NONE), Range(166, 214));
    EXPECT_EQ(against(Enemy::ATTRIBUTE_STONE), Range(130, 170));
    foe.defence_ = YES;
    EXPECT_EQ(against(Enemy::ATTRIBUTE_STONE), Range(105, 145));
    hero.auraTime_ = 1;
    EXPECT_EQ(against(Enemy::ATTRIBUTE_STONE), Range(225, 285));
    hero.model_->friend_ = YES;
    EXPECT_EQ(against(Enemy::ATTRIBUTE_STONE), Range(285, 357));
    Set(foe, Fighter::PARAM_DEF, 9999);
    EXPECT_EQ(against(Enemy::ATTRIBUTE_STONE), Range(1, 2));

    EXPECT_EQ(RangeOf([] { return Fighter::RaiseToCritical(1); }), Range(4, 6));
    EXPECT_EQ(Fighter::RaiseToCritical(2), 3);
}

TEST(Fighter, ASkillGrowsWithLevelAndInHardModePassesDefence) {
    Arena arena;
    arena.Begin();
    Fighter &hero = arena.Member(), &foe = arena.Foe();
    Set(foe, Fighter::PARAM_DEF, 100);
    // AddParam takes a difference, so subtracting the present value lands on exactly 10: from 13
    // it would add -3.
    hero.model_->AddParam(Enemy::PARAM_WISE, 10 - hero.model_->GetParam(Enemy::PARAM_WISE));
    ASSERT_EQ(hero.model_->GetParam(Enemy::PARAM_WISE), 10);
    const auto damage = [&] { return hero.GetDamage(foe, 90, Skill::ATTRIBUTE_NONE); };
    EXPECT_EQ(RangeOf(damage), Range(99 - 50, 121 - 50));
    arena.GetPlayer().EventFlagOn(Player::FLAG_HARD_MODE);
    EXPECT_EQ(RangeOf(damage), Range(162, 198));
}

TEST(Fighter, AFasterTargetIsHarderToHit) {
    Arena arena;
    arena.Begin();
    Set(arena.Member(), Fighter::PARAM_SPD, 100);
    // The hits are out of 101, as for a roll from 0 to 100. The speeds stand at the edges of the
    // steps: one point above the attacker's 100 already lowers 96 to 91, and three times its speed
    // lowers 71 to 51. An aura at equal speed counts as much as speed 199.
    const struct {
        int speed, auraTime, hitsIn101;
    } CASES[] = {{100, 0, 96}, {101, 0, 91}, {149, 0, 91}, {100, 1, 81}, {199, 0, 81}, {299, 0, 71}, {300, 0, 51}};
    for (const auto& [speed, auraTime, hitsIn101] : CASES) {
        Set(arena.Foe(), Fighter::PARAM_SPD, speed);
        arena.Foe().auraTime_ = auraTime;
        EXPECT_NEAR(PercentOf([&] { return arena.Member().HitCheck(arena.Foe()); }), hitsIn101 / 1.01, 1.2) << speed;
    }
}

TEST(Fighter, FoodBuildsUpTheChanceOfTaming) {
    Arena arena;
    arena.Begin();
    Fighter& foe = arena.Foe();
    Consumables& food = FirstTamingFood();
    food.effectNum_ = {14, 14};
    Set(foe, Fighter::PARAM_HP, 100);
    // Food worth 14 raises an empty ratio by 14, or by 70 if it is liked, but by 40 if the rank is
    // 4. The rise also depends on the ratio itself: 90 goes to 200, yet 140 only to 142.
    const struct {
        int rank, hp;
        bool liked;
        int before, after;
    } CASES[] = {{0, 100, false, 0, 14},   {0, 100, true, 0, 70},  {0, 100, true, 90, 200},
                 {0, 100, true, 140, 142}, {3, 20, false, 10, 44}, {4, 100, true, 0, 40}};
    for (const auto& [rank, hp, liked, before, after] : CASES) {
        foe.model_->racialLv_ = rank;
        foe.SetNowParam(Fighter::PARAM_HP, hp);
        food.captureType_ = foe.model_->attribute_ + (liked ? 0 : 1);
        const double tamed = PercentOf([&, before = before] {
            // CheckCapture raises the ratio, so without this reset the rises of all the draws
            // would pile up.
            foe.captureRatio_ = before;
            return foe.CheckCapture(food);
        });
        EXPECT_EQ(foe.captureRatio_, after);
        // A ratio of 14 succeeds in 15 of 101 rolls; from 100 upwards success is certain, hence
        // the cap.
        EXPECT_NEAR(tamed, std::min(after + 1, 101) / 1.01, 1.2) << after;
    }
}

TEST(Fighter, AHurtMonsterOfANewKindEatsMostReadily) {
    Arena arena;
    arena.Begin({.foes = {SOCKLING, TEACRAB}});
    const auto eats = [&](Fighter& foe, int hp) {
        Set(foe, Fighter::PARAM_HP, 100);
        foe.SetNowParam(Fighter::PARAM_HP, hp);
        return PercentOf([&] { return foe.FoodEatCheck(FirstTamingFood()); });
    };
    EXPECT_NEAR(eats(arena.Foe(0), 100), 49 / 1.5, 1.2);
    EXPECT_NEAR(eats(arena.Foe(0), 14), 90, 1.2);
    arena.State().enemyList_[TEACRAB].captureRatio_ = 50;  // the first companion is one
    // For a known kind the 90 percent is cut by a further chance of 51 in 101, which leaves about
    // 45 percent.
    EXPECT_NEAR(eats(arena.Foe(1), 14), 90 * 51 / 101.0, 1.2);
}

TEST(Fighter, EachTemperHasItsHabits) {
    Arena arena;
    arena.Begin();
    Fighter& foe = arena.Foe();
    Teach(foe, Skill::TYPE_HEAL, 10);
    const struct {
        int temper, hp, code;
        double percent;
    } CASES[] = {
        {Fighter::ACTION_AI_ATTACK, 100, Fighter::SCR_SKILL, 29},
        {Fighter::ACTION_AI_DEFENCE, 100, Fighter::SCR_DEFENCE, 24},
        {Fighter::ACTION_AI_TECHNICAL, 100, Fighter::SCR_SKILL, 79},
        {Fighter::ACTION_AI_HEAL, 51, Fighter::SCR_SKILL, 0},
        {Fighter::ACTION_AI_HEAL, 50, Fighter::SCR_SKILL, 79},
        {Fighter::ACTION_ESCAPE, 100, Fighter::SCR_ENEMY_ESCAPE, 11},
    };
    Set(foe, Fighter::PARAM_HP, 100);
    const auto share = [&](int code) {
        return PercentOf([&] {
            foe.script_.Clear();
            foe.SetActionAI(Fighter::TYPE_PLAYER, arena.battle->Party());
            return foe.script_.HeadCode() == code;
        });
    };
    for (const auto& [temper, hp, code, percent] : CASES) {
        foe.actionAI_ = temper;
        foe.SetNowParam(Fighter::PARAM_HP, hp);
        EXPECT_NEAR(share(code), percent, 1.2) << temper;
    }
    foe.SetNowParam(Fighter::PARAM_MP, 0);
    EXPECT_EQ(share(Fighter::SCR_SKILL), 0);
}

TEST(Fighter, AConfusedOneStrikesAtTheLivingOfEitherSide) {
    Arena arena(WithParty({WELLYHOP}, 10));
    arena.Begin({.foes = {SOCKLING, SOCKLING}});
    // With the first of each side dead, index 1 is the expected target on both sides, and among
    // the enemies that is the confused fighter itself. The two shares add up to 100, leaving no
    // room for a blow at the dead.
    arena.Member(0).dead_ = arena.Foe(0).dead_ = true;
    Fighter& foe = arena.Foe(1);
    foe.bodyStateErrTime_[Fighter::BODY_STATE_CONFU] = 9;
    const auto strikesAt = [&](int side) {
        return PercentOf([&, side] {
            foe.script_.Clear();
            foe.actionStep_ = 0;
            foe.Action();
            return foe.script_.HeadCode() == Fighter::SCR_ATTACK && foe.script_[0][1] == side && foe.script_[0][2] == 1;
        });
    };
    EXPECT_NEAR(strikesAt(Fighter::TYPE_PLAYER), 51, 1.2);
    EXPECT_NEAR(strikesAt(Fighter::TYPE_ENEMY), 49, 1.2);
}

// The user always aims at index 1, and the type of the skill decides whose: harmful ones reach the
// second foe, helpful ones the second party member. State carries over between casts, so the
// blocks depend on their order.
TEST(Fighter, EveryKindOfSkillReachesItsTarget) {
    Arena arena(WithParty({WELLYHOP}, 10));
    arena.Begin({.foes = {SOCKLING, WELLYHOP}});
    Fighter &user = arena.Member(0), &ally = arena.Member(1), &foe = arena.Foe(1);
    Set(user, Fighter::PARAM_MP, 99);
    const auto use = [&](int type, int strength, int range = Skill::RANGE_SINGLE) {
        Teach(user, type, strength, range);
        user.AddCommandSkill(0, 1);
        arena.PlayScripts();
    };
    const struct {
        int inflicts, cures, state;
    } AILMENTS[] = {{Skill::TYPE_POISON, Skill::TYPE_ANTIDOTE, Fighter::BODY_STATE_POISON},
                    {Skill::TYPE_CONFU, Skill::TYPE_ANTICONFU, Fighter::BODY_STATE_CONFU},
                    {Skill::TYPE_PARALYSIS, Skill::TYPE_ANTIPARA, Fighter::BODY_STATE_PARALYSIS},
                    {Skill::TYPE_SLEEP, Skill::TYPE_ANTISLEEP, Fighter::BODY_STATE_SLEEP}};
    for (const auto& [inflicts, cures, state] : AILMENTS) {
        // All four ailments are set again for each pair, so curing the right one leaves exactly
        // three.
        ally.bodyStateErrTime_ = {2, 2, 2, 2};
        use(inflicts, 3);
        use(cures, 0);
        EXPECT_EQ(foe.bodyStateErrTime_[state], 3);
        EXPECT_FALSE(ally.BodyStateCheck(state));
        EXPECT_EQ(ally.CountAilments(), 3);
    }
    EXPECT_EQ(user.GetNowParam(Fighter::PARAM_MP), 99 - 8);
    use(Skill::TYPE_ALL_STATE_HEAL, 0);
    EXPECT_EQ(ally.CountAilments(), 0);

    Set(ally, Fighter::PARAM_SPD, 10);
    use(Skill::TYPE_SPD_UP, 7);
    use(Skill::TYPE_DEF_DOWN, 500);
    EXPECT_EQ(ally.GetNowParam(Fighter::PARAM_SPD), 17);
    EXPECT_EQ(foe.GetNowParam(Fighter::PARAM_DEF), 1);
    ally.auraValue_ = 90;
    use(Skill::TYPE_AURA_UP, 30);
    EXPECT_EQ(ally.auraValue_, 100);

    Set(ally, Fighter::PARAM_HP, 200);
    ally.AddCommandDamage(200, Fighter::DAMAGE_NORMAL);
    arena.PlayScripts();
    EXPECT_TRUE(ally.dead_);
    EXPECT_EQ(ally.auraValue_, 0);
    // A revival's strength is a percentage of the maximum: 30 with a maximum of 200 gives 60.
    use(Skill::TYPE_REVIVE, 30);
    EXPECT_FALSE(ally.dead_);
    EXPECT_EQ(ally.GetNowParam(Fighter::PARAM_HP), 60);
    use(Skill::TYPE_HEAL, 999);
    EXPECT_EQ(ally.GetNowParam(Fighter::PARAM_HP), 200);

    use(Skill::TYPE_ATTACK, 999, Skill::RANGE_ALL);
    EXPECT_EQ(Fighter::FirstLiving(arena.battle->Enemies()), -1);
    EXPECT_EQ(arena.battle->totalExp_, arena.Foe(0).GetExp() + foe.GetExp());
}

// The foe's HP run 100, 31, 30, 29, back to 100, 99, 19. The message comes at 30, is not repeated
// at 29, and comes again at 19 because of the recovery in between. What was heard is not emptied
// here, so the counts are running totals.
TEST(Fighter, ABlowWakesChargesAndTellsWeaknessOnce) {
    Arena arena;
    arena.Begin();
    Fighter& foe = arena.Foe();
    Set(foe, Fighter::PARAM_HP, 100);
    foe.model_->personality_ = Enemy::PERSONALITY_TYPE_NONE;
    foe.auraValue_ = 0;
    foe.bodyStateErrTime_ = {2, 2, 2, 2};
    const auto hurt = [&](int damage) {
        foe.AddCommandDamage(damage, Fighter::DAMAGE_NORMAL);
        arena.PlayScripts();
        return arena.heard.Count("is flagging");
    };
    EXPECT_EQ(hurt(69), 0);
    EXPECT_EQ(foe.bodyStateErrTime_, (Array<int>{2, 0, 2, 0}));
    EXPECT_EQ(foe.auraValue_, 10);
    EXPECT_EQ(hurt(1), 1);
    EXPECT_EQ(hurt(1), 1);
    foe.SetNowParam(Fighter::PARAM_HP, 100);
    EXPECT_EQ(hurt(1), 1);
    EXPECT_EQ(hurt(80), 2);
}

TEST(Fighter, AWideWeaponHurtsExactlyThoseThatDoNotDodge) {
    Arena arena;
    arena.Begin({.foes = {SOCKLING, SOCKLING, SOCKLING}});
    const Equip& broom = *std::ranges::find(arena.State().equipList_, int{Equip::ATTACK_AREA_ALL}, &Equip::effectArea_);
    arena.Member().model_->equip_.Add(broom.id_);
    arena.Foe(2).dead_ = true;
    int dodges = 0;
    for (int round = 0; round < 12; round++) {
        for (const int i : {0, 1, 2}) {
            Set(arena.Foe(i), Fighter::PARAM_HP, 9999);
            Set(arena.Foe(i), Fighter::PARAM_SPD, 999);
        }
        arena.battle->DeleteTelop();
        arena.heard = {};
        arena.Member().AddCommandAttack(Fighter::TYPE_ENEMY, 0);
        arena.PlayScripts();
        for (const int i : {0, 1}) {
            const bool dodged = arena.heard.Count(*arena.Foe(i).GetName() + " skips aside") == 1;
            EXPECT_EQ(arena.Foe(i).GetNowParam(Fighter::PARAM_HP) == 9999, dodged);
            dodges += dodged;
        }
        EXPECT_EQ(arena.Foe(2).GetNowParam(Fighter::PARAM_HP), 9999);
    }
    // Two foes over 12 rounds give 24 chances. Both outcomes must turn up, or the comparison above
    // proves half as much.
    EXPECT_GT(dodges, 0);
    EXPECT_LT(dodges, 24);
}

TEST(Fighter, AnEnemyThatFleesLeavesTheTurnAndPaysNothing) {
    Arena arena;
    arena.Begin({.foes = {SOCKLING, WELLYHOP}});
    // The flight is queued once the turn is under way, so that process_ already lists the fighters
    // and has one to lose.
    arena.RunUntil([&] { return arena.battle->state_ == BattleForm::STATE_ACTION; });
    arena.Foe(0).AddCommandEnemyEscape();
    arena.RunUntil([&] { return arena.battle->Enemies().Size() == 1; }, 100);
    EXPECT_EQ(arena.battle->process_.Size(), 2);
    arena.RunToDecision();
    EXPECT_EQ(arena.battle->totalExp_, arena.Foe().GetExp());
}

TEST(Fighter, MPComeBackUpToTheirMaximum) {
    Arena arena;
    arena.Begin();
    Fighter& member = arena.Member();
    member.SetNowParam(Fighter::PARAM_HP, 1);
    member.SetNowParam(Fighter::PARAM_MP, 0);
    for (const auto& [points, mp] : {Range{3, 3}, {999, member.GetMaxParam(Fighter::PARAM_MP)}}) {
        member.AddCommandHealMP(points);
        arena.PlayScripts();
        EXPECT_EQ(member.GetNowParam(Fighter::PARAM_MP), mp);
    }
    EXPECT_EQ(member.GetNowParam(Fighter::PARAM_HP), 1);
}

// Needs no battle, since the model is enough. Rank 1 pays about half more than rank 0, rank 2
// about double, and rank 4 no more than rank 2.
TEST(Fighter, ExperienceGrowsWithLevelAndRank) {
    Fighter foe;
    foe.model_ = MakeRef<Enemy>();
    foe.model_->Lv_ = 7;
    foe.model_->battleGetExp_ = 14;
    for (const auto& [rank, exp] : {Range{0, 36}, {1, 53}, {2, 71}, {4, 71}}) {
        foe.model_->racialLv_ = rank;
        EXPECT_EQ(foe.GetExp(), exp);
    }
}

}  // namespace
}  // namespace sorel::game
