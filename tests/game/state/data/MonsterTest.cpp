/*
 * Checks how a monster kind turns into single monsters and how these change through levels,
 * personality, skills and equipment, and how they are saved. The fixture starts a played island
 * and appends its own skill group, monster kind and items to the live tables, so the expected
 * numbers come from rows written here. A test takes a monster from Make, changes it through level,
 * equipment or record calls, and reads back its parameters and its current HP and MP. The last
 * test needs no game and goes through the table of attributes.
 */
#include "game/RunningGame.h"
#include "game/state/SavedBlock.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Lines.h"
#include "game/state/data/Skill.h"
#include "game/state/data/SkillGroup.h"
#include "game/state/data/Survival.h"

namespace sorel::game {
namespace {

// A fire monster that grows in levels 10 to 12 and learns skill 0 at level 3.
class Monsters : public testing::Test {
protected:
    Ref<Enemy> Make(int lv, int personality = Enemy::PERSONALITY_TYPE_NONE) {
        const Ref<Enemy> monster = kind_.GetInitEnemy(lv);
        monster->personality_ = personality;
        return monster;
    }

    // Each call appends a new row and puts two pieces in stock. Tests hold the returned reference
    // across later calls, so appending must not move the rows already in the table.
    Equip& Stock(int type, int slots, int skill) {
        Equip& item =
            Append(state_.equipList_,
                   fmt::format("item 0 0 {} {} 0 7 20 0 9 0 0 0 5 2 2 30 0 {} 4 -1 0 -1 0 text 0", type, slots, skill));
        item.Add(2);
        return item;
    }

    // The order of these members matters: state_ needs the running game, and the text of kind_
    // contains the id that skills_ got when its row was appended.
    RunningGame game_{PlayedIsland{}};
    AppData& state_ = game_.State();
    int skills_ = Append(state_.skillGroup_, "2 1 2 3 0 1 2 1 0").id_;
    Enemy& kind_ = Append(
        state_.enemyList_,
        fmt::format("crab 1 0 0 1 50 8 95 14 30 228 0 99 1 100 1 100 1 100 1 100 1 100 a b c 0 {} 2 0 10 13", skills_));
};

TEST_F(Monsters, EveryKindReachesItsTablesEndValuesAtLevel99) {
    for (const Enemy& kind : state_.enemyList_) {
        const Ref<Enemy> monster = kind.GetInitEnemy(99);
        EXPECT_EQ(monster->exp_, 1940400);
        // defParam_ holds pairs, the start value at i and the end value at i + 1, hence the step
        // of two. For the crab's 30 and 228, level 1 gives 30 + 198 * 1 / 99 = 32, as checked
        // below.
        for (int i = 0; i < Enemy::PARAM_END; i += 2)
            EXPECT_EQ(monster->GetParam(i), kind.defParam_[i + 1]) << kind.name_;
    }
    EXPECT_EQ(Make(1)->battleHP_, 32);
}

TEST_F(Monsters, PersonalityAndTheGrowthWindowRaiseTheEndValues) {
    const Ref<Enemy> monster = Make(1, Enemy::PERSONALITY_TYPE_ATTACK);
    monster->racialLv_ = 1;
    monster->AdjustParam(9);
    // Level 9 lies before the growth window, so this is the plain line from 30 to 228: 30 + 18 =
    // 48.
    EXPECT_EQ(monster->battleHP_, 30 + 198 * 9 / 99);
    monster->AdjustParam(11);
    // Level 11 is the second level of the window, so the span grows by 2 * 13 to 224. 224 * 11 /
    // 99 is 24 in whole numbers, which gives 54.
    EXPECT_EQ(monster->battleHP_, 30 + (198 + 2 * 13) * 11 / 99);
    monster->AdjustParam(99);
    // At level 99 the three levels of the window are complete and count 6 each for this parameter.
    // The attacking personality lifts the end value from 100 to 110, while PARAM_WORK_MAX below
    // gets neither addition.
    EXPECT_EQ(monster->GetParam(Enemy::PARAM_ATK_MAX), 110 + 3 * 6);
    EXPECT_EQ(monster->GetParam(Enemy::PARAM_WORK_MAX), 100);
    EXPECT_EQ(monster->GetParam(Enemy::PARAM_WORK_HP_MAX), 100 + 3 * 6);
}

TEST_F(Monsters, TheFirstCompanionGrowsBetterThanItsKind) {
    Enemy& first = *game_.GetPlayer().enemyBox_[0];
    const int ordinary = first.GetKind().defParam_[Enemy::PARAM_HP_LIMIT];
    const int own = first.GetParamPlane()[Enemy::PARAM_HP_LIMIT];
    // The range allows for a bonus that differs from game to game: 20 to 30 percent over the
    // kind's own value, rounded down.
    EXPECT_TRUE(own >= ordinary * 120 / 100 && own <= ordinary * 130 / 100) << own << " of " << ordinary;
}

TEST_F(Monsters, ExperienceBringsLevelsAndSkillsUpToTheLimit) {
    const Ref<Enemy> monster = Make(1);
    EXPECT_FALSE(monster->DojoLvup(15));
    monster->workExp_ = 48 * 100;
    EXPECT_EQ(monster->AddExp(), 2);
    EXPECT_TRUE(monster->CheckSkill(&state_.skillList_[0]));

    const Ref<Enemy> veteran = Make(19);
    veteran->ItemLvUp();
    EXPECT_EQ(veteran->Lv_, 20);
    // Level 20 is the limit here, so this second item changes nothing. The dojo's large amount is
    // refused as well, and the experience stays at exactly what level 20 needs.
    veteran->ItemLvUp();
    EXPECT_FALSE(veteran->DojoLvup(100000));
    EXPECT_EQ(veteran->exp_, Enemy::GetLvExp(20));
    // Finding this row raises the limit, which lets the next item bring level 21.
    Append(state_.survivalList_, "badge 0 0 0 -1 14 0 text 1 0 -1 0 2 30 30").Find();
    veteran->ItemLvUp();
    EXPECT_EQ(veteran->Lv_, 21);
}

TEST_F(Monsters, ANewLevelLeavesNobodyLookingHurt) {
    const Ref<Enemy> monster = Make(5);
    ASSERT_TRUE(monster->Equip(&Stock(Equip::TYPE_ACCESSORIES, 1, -1)));
    // An accessory and an added point of MP_MAX make the maxima differ from the plain table
    // values, so refilling to the table values alone would fail the checks below.
    monster->AddParam(Enemy::PARAM_MP_MAX, 3);
    monster->ItemLvUp();
    EXPECT_EQ(monster->Lv_, 6);
    EXPECT_EQ(monster->battleHP_, monster->GetParam(Enemy::PARAM_HP_MAX));
    EXPECT_EQ(monster->battleMP_, monster->GetParam(Enemy::PARAM_MP_MAX));
}

TEST_F(Monsters, EquipmentComesFromTheStockAndGoesBack) {
    const Ref<Enemy> monster = Make(1, Enemy::PERSONALITY_TYPE_WISE);
    monster->equipMax_ = 3;
    Equip& sword = Stock(Equip::TYPE_WEPON, 2, 1);
    Equip& charm = Stock(Equip::TYPE_ACCESSORIES, 1, 1);
    ASSERT_TRUE(monster->Equip(&sword));
    EXPECT_EQ(monster->GetParam(Enemy::PARAM_WISE), 104);
    EXPECT_EQ(monster->GetAttackAttribute(), Enemy::ATTRIBUTE_STONE);
    EXPECT_EQ(monster->CheckEquip(&sword), Enemy::EQUIP_ERR_WEPON_OVER);
    // Naming place 0 asks about exchanging the sword that is there, so it does not count as a
    // second weapon.
    EXPECT_EQ(monster->CheckEquip(&sword, 0), Enemy::EQUIP_ERR_NO);
    ASSERT_TRUE(monster->Equip(&charm));
    // The sword takes two slots and the charm one, which fills equipMax_ = 3.
    EXPECT_EQ(monster->CheckEquip(&charm), Enemy::EQUIP_ERR_SLOT_OVER);
    EXPECT_EQ(monster->SubAttackAttribute(Enemy::ATTRIBUTE_WATER), 60);

    // 32 plus 20 from each item is the full HP. Taking the sword off lowers the maximum to 52, and
    // both current values must be cut to their new maxima.
    monster->battleHP_ = 32 + 2 * 20;
    monster->battleMP_ = 9999;
    monster->RemoveEquip(0);
    EXPECT_EQ(monster->battleHP_, 32 + 20);
    EXPECT_EQ(monster->battleMP_, monster->GetParam(Enemy::PARAM_MP_MAX));
    EXPECT_EQ(monster->GetAttackAttribute(), Enemy::ATTRIBUTE_FLAME);
    EXPECT_TRUE(monster->CheckSkill(&state_.skillList_[1])) << "the charm gives it too";
    // The charm has moved up to place 0 after the sword left, so the same index takes it off. With
    // it goes the last source of skill 1.
    monster->RemoveEquip(0);
    EXPECT_TRUE(monster->skill_.IsEmpty());
    EXPECT_EQ(sword.GetNum() + charm.GetNum(), 4);
    charm.Add(-2);
    EXPECT_FALSE(monster->Equip(&charm));
}

TEST_F(Monsters, ARecordGivesTheSameMonsterBackUnlessItNamesWhatNoTableHas) {
    const auto record = [](const Enemy& monster) {
        ByteArrayOutputStream os;
        monster.BoxSave(os);
        return os.ToByteArray();
    };
    const auto load = [](const Bytes& bytes) {
        SavedBlock in(bytes);
        Enemy monster;
        monster.BoxLoad(in);
        return monster;
    };
    const Ref<Enemy> won = kind_.GetGachaEnemy(12, 1);
    ASSERT_TRUE(won->Equip(&Stock(Equip::TYPE_WEPON, 1, 1)));
    EXPECT_TRUE(kind_.IsFind());
    const Enemy loaded = load(record(*won));
    // The monsters are compared through their saved bytes, so the check covers just what BoxSave
    // writes.
    EXPECT_EQ(record(loaded), record(*won));
    EXPECT_EQ(loaded.skill_.Size(), 2);
    EXPECT_FALSE(loaded.IsForce());

    // The length of the table is the first index past its end, so loading has to fail instead of
    // giving a monster with an unknown item.
    won->equip_.Add(state_.equipList_.Length());
    EXPECT_THROW(load(record(*won)), IndexOutOfRangeException);
}

TEST(Attributes, EachBeatsOneOther) {
    const char* const expected[] = {"033333", "421000", "402001", "410200", "400120", "400012"};  // [own][incoming]
    Enemy monster;
    // The monster's own attribute serves as the loop counter and picks the expected row. Leaving
    // out 0, the 1s form a ring: own 1 has it at incoming 2, 2 at 5, 5 at 4, 4 at 3, and 3 at 1.
    for (monster.attribute_ = 0; monster.attribute_ < 6; monster.attribute_++) {
        std::string results;
        for (int incoming = 0; incoming < 6; incoming++) results += std::to_string(monster.CheckAttribute(incoming));
        EXPECT_EQ(results, expected[monster.attribute_]);
    }
}

}  // namespace
}  // namespace sorel::game
