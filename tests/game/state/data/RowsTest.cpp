/*
 * Checks table rows by themselves, without a running game. NewRow builds a row from one line of
 * text, and the test then calls its methods or sends it through Saved and LoadInto. The first
 * tests fix the saved bytes and what happens when a save and its table disagree. The others go
 * through the arithmetic of levels, costs, wear and random finds with rows chosen so that the
 * results can be worked out by hand.
 */
#include "game/state/data/Area.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Group.h"
#include "game/state/data/Harvest.h"
#include "game/state/data/Install.h"
#include "game/state/data/Island.h"
#include "game/state/data/Lines.h"
#include "game/state/data/Rebuild.h"
#include "game/state/data/Research.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/data/Skill.h"
#include "game/state/data/Survival.h"
#include "game/state/data/Talk.h"
#include "game/state/data/Trophy.h"

namespace sorel::game {
namespace {

const std::string AXE = "0 axe 0 0 0 3 1 7 0 -2 10 50 0 0 0 0 0 -1 -1 -1 0 -1 2 1 19 +<attack>/<defence> 0";
const std::string SOUP = "0 soup 0 0 0 120 1 -1 0 2 5 9 0 0 3 0 4 0 12 text";
const std::string SICKLE =
    "0 sickle 0 0 0 14 1 0 text 3"
    " 2 0 7 5 1 2 0 3 2 1 1"
    " 1 9 5 2 2 0 3 3 1 1 2 2 1 1"
    " 0 -1 0 2 1 1";
const std::string MEADOW = "0 meadow 0 1 10 4 0 before 0 after 0 -1 0";
const std::string PATH = "0 path 0 0 0 0 480 0 0 0 0 0 0 1 2 4 100 0 0 1 5 100 0 3 5 9 1 3 100 7 1 0 0";
const std::string ATOLL = "0 atoll 0 1 1 1 1 1 0 0 0 0 2 2 20 7 2 40 8 0 2 1 1 2 1 1 1 0 0 1 0 1 0";

// Older saves are read by position, so these bytes must never change.
TEST(Rows, KeepTheirSavedFormAndForgetItForANewGame) {
    // fresh is what a new row saves, and played is a state that a save may hold. Whole numbers
    // take four bytes with the highest first: the trophy's 0, 0, 1, 55 is 311, and four times 255
    // is -1.
    struct Case {
        Ref<BaseData> row;
        Bytes fresh, played;
    };
    const Case cases[] = {
        {NewRow<ChipModel>("0 hut 0 0 1 0 0 0 0 1 0 0 2 0 0 0 0 0 0 0 1 1 1 0 0 0 0 0 text 0 0 0 0"),
         {1, 0, 0, 0, 0, 2},
         {0, 1, 0, 0, 1, 7}},
        {NewRow<Equip>(AXE), {0, 1, 0, 1, 0}, {1, 0, 99, 0, 2}},
        {NewRow<Consumables>(SOUP), {0, 0, 99}, {1, 1, 3}},
        {NewRow<Survival>(SICKLE), {1, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0}, {0, 1, 0, 0, 0, 0, 2, 0, 0, 0, 9}},
        {NewRow<Area>(MEADOW), {0, 1, 4, 1, 0, 0, 0, 0, 30, 1, 1, 1}, {1, 0, 9, 0, 1, 0, 0, 1, 2, 0, 0, 0}},
        {NewRow<Course>(PATH), {0, 0, 0, 0, 0}, {1, 0, 0, 0, 3}},
        {NewRow<Skill>("0 heal 1 1 0 2 1 1 0 0 0 text"), {1, 0}, {0, 1}},
        {NewRow<Character>("0 koma 0 0 0 0 1 1 1 1"), {0}, {1}},
        {NewRow<Group>("0 1 1 0 -1 0 0"), {1}, {0}},
        {NewRow<Rebuild>("0 1 2 0 0 0"), {0, 1}, {1, 0}},
        {NewRow<SearchEvent>("0 0 0 0 0 0 0"), {0, 0, 0, 0}, {0, 0, 0, 2}},
        {NewRow<Trophy>("0 cup 1 0 0 text -1 0 1"), {1, 0, 255, 255, 255, 255}, {0, 1, 0, 0, 1, 55}},
        {NewRow<Install>("0 5 1 0 2|a|b 2|c|d"), Bytes(9), {0, 0, 0, 0, 0, 0, 1, 2, 1}},
        {NewRow<Research>("0 raft 0 0 1 1 0 1 10 0 -1 text"),
         {1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0},
         {0, 0, 0, 0, 1, 0, 0, 0, 2, 0, 0, 0, 3, 0, 0, 0, 4, 1}},
        {NewRow<Enemy>("0 crab 1 0 0 0 0 0 0 0 a b c 0 0 0 0 0 0"),
         {255, 255, 255, 255, 255, 255, 255, 255, 0, 0, 0, 1, 0, 0, 0, 0, 1, 1, 255, 255},
         {0, 0, 0, 1, 0, 0, 0, 2, 0, 0, 0, 3, 0, 0, 0, 4, 0, 1, 0, 5}},
    };
    for (const auto& [row, fresh, played] : cases) {
        const BaseData& kind = *row;
        // typeid on a reference to the base gives the class of the actual row, so a failure names
        // the kind of row it came from.
        SCOPED_TRACE(typeid(kind).name());
        EXPECT_EQ(Saved(*row), fresh);
        LoadInto(*row, played);
        EXPECT_EQ(Saved(*row), played);
        // Starting from the played state shows whether NewGame resets every saved field; one that
        // it forgot would keep its played bytes here.
        row->NewGame();
        EXPECT_EQ(Saved(*row), fresh);
    }
}

TEST(Rows, ASavedLevelThatTheTableLacksFailsTheLoad) {
    // The sickle's row has two levels. Level 2 loads in the test above, and the 3 here must be
    // refused before it is used to look up a level.
    EXPECT_THROW(LoadInto(*NewRow<Survival>(SICKLE), {0, 1, 1, 0, 0, 0, 3, 0, 0, 0, 9}), FormatException);
}

TEST(Rows, AnIslandSavedBeforeItsTableGrewHasTheNewGoalsAhead) {
    // This row has one goal and no investments, while ATOLL has two goals and one investment. The
    // save is therefore shorter in both lists, and the missing entries must become NO and 0
    // without disturbing the other values.
    const Ref<Island> older = NewRow<Island>("0 atoll 0 1 1 1 1 1 0 0 0 0 1 2 20 7 0 2 1 1 2 1 1 0 0 1 0 1 0");
    older->exeAchieveEvent_[0] = YES;
    older->visitTrainLv_ = 1;
    const Ref<Island> island = NewRow<Island>(ATOLL);
    LoadInto(*island, Saved(*older));
    EXPECT_EQ(island->exeAchieveEvent_, (Array<Flag>{YES, NO}));
    EXPECT_EQ(island->investEnventStep_, Array<int>{0});
    EXPECT_EQ(island->visitTrainLv_, 1);
    island->NewGame();
    // Equal bytes show that the loaded row has kept the list lengths of its own table and not
    // those of the older save.
    EXPECT_EQ(Saved(*island), Saved(*NewRow<Island>(ATOLL)));
}

TEST(Rows, StrengtheningRaisesValuesFreesSlotsAndCostsMore) {
    const Ref<Equip> axe = NewRow<Equip>(AXE);
    axe->strengthen_ = 1;
    EXPECT_EQ(axe->GetStrengthenCost(), 22);
    axe->effectArea_ = Equip::ATTACK_AREA_ALL;
    EXPECT_EQ(axe->GetStrengthenCost(), 54);
    axe->strengthen_ = 2;
    // The text's placeholders are filled with the strengthened values: after two steps attack 10
    // reads 16 and defence 50 reads 60. The negative MP value stays at -2.
    EXPECT_EQ(*axe->GetExplain(), "+16/60");
    EXPECT_EQ(axe->GetParam(Equip::PARAM_MP), -2);
    EXPECT_EQ(axe->GetStrengthenStr(), "防御力");
    axe->strengthen_ = 9;
    axe->type_ = Equip::TYPE_ACCESSORIES;
    // The row asks for 3 slots. After nine steps 1 is left.
    EXPECT_EQ(axe->GetSlotNum(), 1);
    EXPECT_EQ(axe->GetStrengthenCost(), 30);
    EXPECT_EQ(axe->GetSalePrice(), (std::array{+Equip::PRICE_GOLD, 1}));
}

TEST(Rows, AToolWorksOnlyWhileItIsFoundAndWhole) {
    const Ref<Survival> sickle = NewRow<Survival>(SICKLE);
    EXPECT_EQ(sickle->GetHarvestSpeed(), 0);
    // Until it is found a tool counts as absent, so its speed was 0 above although the row gives
    // 3.
    sickle->Find();
    EXPECT_EQ(sickle->GetHarvestSpeed(), 3);
    EXPECT_EQ(sickle->GetLvupPoint().ToArray(), (Array<Amount>{{1, 7}}));
    EXPECT_EQ(sickle->GetAddLvName(), "sickle Lv 2");
    EXPECT_EQ(sickle->AddLvText(), Array<std::string>{"収穫量があがった"});
    sickle->LvUp();
    EXPECT_EQ(sickle->GetHarvestAdd(), (std::array{1, 2}));
    EXPECT_EQ(sickle->GetAddLvName(), "sickleLv Max");
    EXPECT_FALSE(sickle->UseSubLife(4));
    // One of five points of life is left, which is 20 percent. UseSubLife returns true only for
    // the call that uses up the last one.
    EXPECT_EQ(sickle->GetLifeRatio(), 20);
    EXPECT_TRUE(sickle->UseSubLife(1));
    EXPECT_EQ(sickle->GetHarvestAdd(), (std::array{0, 0}));
    // A worn tool adds nothing to the harvest but still has its animation.
    EXPECT_EQ(sickle->GetHarvestSeb(), 11);
    sickle->LvUp();
    sickle->LvUp();
    EXPECT_EQ(sickle->GetLv(), 2);
    // The two further level-ups stop at level 2, and they do not mend the tool either.
    EXPECT_TRUE(sickle->IsNotLife());
}

TEST(Rows, AnAreaRisesWithItsExperienceUpToLevel99) {
    const Ref<Area> area = NewRow<Area>(MEADOW);
    EXPECT_FALSE(area->AddExp(14));
    // The values fit 3 * n * (n + 1) / 2 points for level n: 30 for level 4, where the meadow
    // starts, and 45 for level 5. The step takes 15 points, so 14 are not enough.
    EXPECT_EQ(area->GetNowExp(), 14);
    EXPECT_TRUE(area->AddExp(1));
    EXPECT_EQ(area->lv_, 5);
    EXPECT_TRUE(area->AddExp(100000));
    EXPECT_EQ(area->lv_, 99);
    // 3 * 99 * 100 / 2 = 14850. The surplus of the large amount is dropped, and at level 99
    // nothing more is accepted.
    EXPECT_EQ(area->exp_, 14850);
    EXPECT_FALSE(area->AddExp(1));
}

TEST(Rows, AHarvestYieldsEveryKindOfItsRow) {
    const Ref<Harvest> good = NewRow<Harvest>("0 egg 0 0 2 4 5 80 4 4 4 0 80 2 4 10 0");
    EXPECT_EQ(good->GetHarvest(0), (Harvest::Yield{4, std::nullopt, 4}));
    for (const int other : {1, 2, -5}) EXPECT_EQ(good->GetHarvest(other), Harvest::Yield{1});
}

TEST(Rows, ACourseDrawsItsFindsAndRefusesDrawsThatCannotEnd) {
    const Ref<Course> path = NewRow<Course>(PATH);
    // Each list of this row that is drawn from has a single entry of weight 100, so the draw is
    // certain. Only the amount, from 5 to 9, is left to chance.
    EXPECT_EQ(path->ChoiceEnemyGroupIndex(), (std::array{4, -1}));
    const Array<int> find = path->GetCasketInfo().value();
    EXPECT_TRUE(find[Course::INFO_VALUE] == 3 && find[Course::INFO_AMOUNT] >= 5 && find[Course::INFO_AMOUNT] <= 9);
    EXPECT_FALSE(path->GetRockInfo()) << "an unknown kind";
    EXPECT_FALSE(path->GetWoodInfo()) << "an empty list";
    // The first row has -1 where PATH names enemy group 4, the second -1 in place of the weight of
    // a find. Both are refused while the row is read, not at the first draw.
    EXPECT_THROW(NewRow<Course>("0 a 0 0 0 0 480 0 0 0 0 0 0 1 2 -1 100 0 0 0 0 0 0"), FormatException);
    EXPECT_THROW(NewRow<Course>("0 a 0 0 0 0 480 0 0 0 0 0 0 0 0 0 1 3 -1 1 1 0 0 0"), FormatException);
}

TEST(Rows, ASkillWithoutATextExplainsItself) {
    // The space at the end of the row makes an empty last cell. With no text there, the sentence
    // is put together from the skill's other fields.
    EXPECT_EQ(NewRow<Skill>("0 a 0 0 2 0 0 0 0 ")->GetExplain(), "1体に水属性攻撃");
    EXPECT_EQ(NewRow<Skill>("0 a 16 1 0 0 0 0 0 ")->GetExplain(), "全体の素早さをダウン");
}

TEST(Rows, ATalkEndsEachPageWithATab) {
    const Ref<Talk> talk = NewRow<Talk>("0 -1 2 one two");
    EXPECT_EQ(talk->txt_, "one\ttwo\t");
    EXPECT_EQ(talk->GetTalkType(), Talk::TALK_DEFAULT);
}

TEST(Rows, ObjectsOfAStripTakeTheOffsetsThatTheirLinesHave) {
    // After "0 1" comes the number of lines, 4, and each line starts with its own length. "2 4 12"
    // is kind 4 with 12 and no offset, and "4 4 12 30 -8" adds 30 and -8, which gives 530, 52. In
    // "2 7 5" the 5 moves x to 505, while the 9 of "2 2 9" has no effect on the result.
    const Ref<SearchEvent> event = NewRow<SearchEvent>("0 1 4 2 4 12 4 4 12 30 -8 2 7 5 2 2 9 0 0 0 0");
    EXPECT_EQ(event->GetEventObj(500, 60), (Array<Array<int>>{{4, 500, 60, 0, 12, 0, 0, 1, 0, 0},
                                                              {4, 530, 52, 0, 12, 0, 0, 1, 0, 0},
                                                              {7, 505, 60, 0, 0, 0, 0, 1, 0, 0},
                                                              {2, 500, 60, 0, 0, 0, 0, 1, 0, 0}}));
}

}  // namespace
}  // namespace sorel::game
