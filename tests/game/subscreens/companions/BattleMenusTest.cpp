/*
 * Plays battles through their menus by touch and keys, with a fixture that turns each order into
 * the taps it needs. Begin starts the encounter and waits until orders can be given; a test then
 * picks a main row, a command or cell, and a target, and AwaitOrders runs the round until the menu
 * is back. Values set on a companion before Begin are carried into the battle, while a Member is
 * changed after it to act on the fight in progress. Checks read the fighters, the stock of items
 * or the open menu.
 */
#include "game/island/people/Human.h"
#include "game/state/data/Skill.h"
#include "game/subscreens/companions/Keeper.h"

namespace sorel::game {
namespace {

// The values are the row numbers Choose taps, so their order has to match the main menu from top
// to bottom.
enum : int { ROW_FIGHT, ROW_EXCHANGE, ROW_ITEMS };

// Three in front, one in the cart, and a pen to spare.
PlayedIsland WithPens() {
    constexpr int PEN = 46;
    PlayedIsland island = WithCompanions({TEACRAB, WELLYHOP, SOCKLING}, 12, true);
    // Replaces the list of buildings with four pens, whatever it held before.
    island.buildings.assign(4, {PEN});
    return island;
}

struct BattleMenus : testing::Test {
    // The game is declared before the keeper because members are built in that order and the
    // keeper needs a finished game.
    RunningGame game{WithPens()};
    Keeper keeper{game};
    Ref<BattleForm> battle;

    // Must run before Attack, TapPanel or Member, which all read battle. The encounter is a copy,
    // so putting it in the foreground leaves the caller's untouched.
    void Begin(Encounter encounter) {
        encounter.foreground = true;
        battle = Meet(encounter);
        keeper.AwaitOrders();
    }
    void Choose(int row) { keeper.TapRow(GameView::VALUE_BATTLE_FOCUS, row); }
    void Command(int command) { keeper.Tap(GameView::ID_SEL, GameView::VALUE_BATTLE_INPUT_SELECT, command); }
    // Aims at the first enemy still alive, so it goes on working as foes fall. It needs the
    // command menu that Choose(ROW_FIGHT) opens, and gives the order of one member only.
    void Attack() {
        Command(Fighter::COMMAND_ATTACK);
        keeper.TapRow(GameView::VALUE_BATTLE_SUB_INPUT, Fighter::FirstLiving(battle->Enemies()));
    }
    void ChooseCell(int cell) { keeper.Tap(GameView::ID_SEL, GameView::VALUE_BATTLE_FOCUS_XY, cell); }
    // Finds the item's cell by its id, because the order of the menu isn't known to the tests. The
    // item has to be in that menu, as the search ends only on a match.
    void Use(const Consumables& item, int target) {
        Choose(ROW_ITEMS);
        int cell = 0;
        while (keeper.Menu()->dVec_[cell].id != item.id_) cell++;
        ChooseCell(cell);
        keeper.TapRow(GameView::VALUE_BATTLE_TARGET, target);
    }
    // Slots count three to a row and a row is worth 100 in the tapped value: slot 1 becomes 1 and
    // slot 3, the cart, becomes 100. Select picks up the first slot, and the tap on the other
    // completes the exchange.
    void Swap(int slot, int otherSlot) {
        const auto tapSlot = [&](int at) { keeper.TapRow(GameView::VALUE_BATTLE_EDIT_MAP, at / 3 * 100 + at % 3); };
        tapSlot(slot);
        keeper.Press({Keys::Select});
        tapSlot(otherSlot);
    }
    // Raises the maximum together with the current value. Tests then take anything below 5000 as
    // proof of a hit.
    void Toughen(Fighter& fighter) {
        fighter.paramMax_[Fighter::PARAM_HP] = fighter.paramNow_[Fighter::PARAM_HP] = 5000;
    }
    // Works out the height from the bottom of the screen and the battle's sky space, so x alone
    // decides whose panel is hit.
    void TapPanel(int x) {
        game.Tap(x, GameView::GetInstance().GetGameHeight() - GameView::DESIGN_SIZE - battle->GetSkySpace() + 25);
    }
    // Goes by place in the front row, so after an exchange the same index is another fighter.
    // keeper.Companion counts in the box instead and isn't affected.
    Fighter& Member(int index) { return *battle->Party()[index]; }
};

TEST_F(BattleMenus, AnotherClickOnACommandKeepsItsListOpen) {
    Begin({});
    Choose(ROW_FIGHT);
    // A command that toggled its list would close it on the second click.
    for (int clicks = 0; clicks < 3; clicks++) {
        Command(Fighter::COMMAND_ATTACK);
        game.Step(4);
        EXPECT_TRUE(GameView::GetInstance().GetComponent(GameView::ID_DLGSEL,
                                                         SubForm::Tv(GameView::VALUE_BATTLE_SUB_INPUT, 0)));
    }
}

TEST_F(BattleMenus, WhoLacksNothingGetsNoDrink) {
    for (const int type : {Consumables::TYPE_HP_HEAL, Consumables::TYPE_HP_ALL_HEAL, Consumables::TYPE_REVIVE}) {
        keeper.Stock(type, 1);
    }
    Begin({});
    Choose(ROW_ITEMS);
    for (int cell = 0; cell < 3; cell++) {
        // Takes the item from the cell itself, so the test doesn't depend on how the menu sorts
        // the three.
        const Consumables& drink = game.State().consList_[keeper.Menu()->dVec_[cell].id];
        ChooseCell(cell);
        keeper.TapRow(GameView::VALUE_BATTLE_TARGET, 1);
        game.Step(20);
        EXPECT_TRUE(keeper.IsInMenu(BattleCommand::TYPE_ITEM_SELECT));
        keeper.Press({Keys::Select});  // the notice
        game.Step(20);
        EXPECT_EQ(drink.GetNum(), 1) << drink.name_;
    }
}

TEST_F(BattleMenus, AClickOnWhoIsDownGivesNobodyElseTheDrink) {
    Consumables& drink = keeper.Stock(Consumables::TYPE_HP_HEAL, 1);
    keeper.Companion(0).battleHP_ = 0;
    // The second companion is the only one the drink could help, so a click that slipped to the
    // wrong target would use it up.
    keeper.Companion(1).battleHP_ = 1;
    Begin({});
    Choose(ROW_ITEMS);
    ChooseCell(0);
    const GameView& view = GameView::GetInstance();
    const Ptr<TouchComponent> second =
        view.GetComponent(GameView::ID_DLGSEL, SubForm::Tv(GameView::VALUE_BATTLE_TARGET, 1));
    ASSERT_TRUE(second);
    // Aims 5 above the second row, where the fallen first companion is listed.
    game.Tap(second->paintX + 20, second->paintY - 5);
    EXPECT_TRUE(keeper.IsInMenu(BattleCommand::TYPE_ITEM_SELECT));
    game.Step(12);
    TapPanel(74);  // at its edge
    // Gives a wrongly accepted drink time to be used before the stock is counted.
    game.Step(60);
    EXPECT_EQ(drink.GetNum(), 1);
}

TEST_F(BattleMenus, AClickOnAFriendsPanelGivesItTheDrink) {
    Consumables& drink = keeper.Stock(Consumables::TYPE_HP_HEAL, 1);
    keeper.Companion(1).battleHP_ = 1;
    Begin({});
    Choose(ROW_ITEMS);
    ChooseCell(0);
    TapPanel(120);
    keeper.AwaitOrders();
    EXPECT_EQ(drink.GetNum(), 0);
    EXPECT_GT(Member(1).GetNowParam(Fighter::PARAM_HP), 1);
}

TEST_F(BattleMenus, AClickOnAnArrowTurnsThePageOfTheItems) {
    // One of every item is enough to fill a second page.
    for (Consumables& item : game.State().consList_) item.num_ = 1;
    Begin({});
    Choose(ROW_ITEMS);
    for (const int page : {1, 0}) {
        keeper.Tap(GameView::ID_ARROW_PRESS, page == 1 ? GameView::VALUE_PAGE_RIGHT : GameView::VALUE_PAGE_LEFT, 0);
        EXPECT_EQ(keeper.Menu()->page_, page);
    }
}

TEST_F(BattleMenus, ABattleIsWonByTouchAndTheTamedOneIsNamedEquippedAndWorks) {
    Consumables& bait = keeper.Stock(Consumables::TYPE_CAPTURE, 9);
    game.GetPlayer().EventFlagOn(Player::FLAG_CAPTURE_EVENT_GROUP);
    Begin({.foes = {SOCKLING, WELLYHOP}});
    // Held by reference because Enemies() shrinks once the second foe is caught. The tough one
    // keeps the battle going until then.
    const Ref<Fighter> tough = battle->Enemies()[0], wanted = battle->Enemies()[1];
    Toughen(*tough);

    Choose(ROW_EXCHANGE);
    Swap(0, 3);
    // Leaving the list is what starts the exchange, and it passes through a state of its own
    // before orders are taken again.
    keeper.Press({Keys::Soft2});
    ASSERT_TRUE(keeper.IsInMenu(BattleCommand::TYPE_CHANGE_CHAR));
    keeper.AwaitOrders();
    ASSERT_EQ(battle->Party().Size(), 3);
    EXPECT_EQ(Member(0).model_.Get(), &keeper.Companion(3));
    EXPECT_EQ(Member(0).x_, BattleForm::GetPartyX(0, 3));

    ASSERT_FALSE(Member(0).model_->skill_.IsEmpty());
    // Read after the exchange, since Member(0) is now the companion from the cart.
    const int mp = Member(0).GetNowParam(Fighter::PARAM_MP);
    Choose(ROW_FIGHT);
    Command(Fighter::COMMAND_SKILL);
    ChooseCell(0);
    // One order for each of the three members, skill, attack and defence, completes the round.
    keeper.TapRow(GameView::VALUE_BATTLE_TARGET, 0);
    Attack();
    Command(Fighter::COMMAND_DEFENCE);
    keeper.AwaitOrders();
    EXPECT_LT(Member(0).GetNowParam(Fighter::PARAM_MP), mp);
    EXPECT_LT(tough->GetNowParam(Fighter::PARAM_HP), 5000);

    int thrown = 0;
    // Each throw costs a whole round, so the foe's HP and capture ratio are set afresh every time.
    // The loop ends when it has left the enemies or the nine baits are gone; if the second throw
    // succeeded, 7 would remain.
    for (; battle->Enemies().Contains(wanted) && thrown < 9; thrown++) {
        wanted->SetNowParam(Fighter::PARAM_HP, 1);
        wanted->captureRatio_ = 100;
        Use(bait, 1);
        keeper.AwaitOrders();
    }
    EXPECT_EQ(bait.GetNum(), 9 - thrown);

    // Taken after the capture, so the gain checked below comes from the end of the battle.
    const int exp = keeper.Companion(3).exp_;
    tough->SetNowParam(Fighter::PARAM_HP, 1);
    while (!keeper.IsInMenu(BattleCommand::TYPE_WIN)) {
        Choose(ROW_FIGHT);
        for (int i = 0; i < 3; i++) Attack();
        keeper.AwaitOrders();
    }
    keeper.TapUntil([&] { return keeper.TopType() == SubForm::TYPE_NEW_FRIEND; });
    EXPECT_GT(keeper.Companion(3).exp_, exp);

    keeper.TapRow(GameView::VALUE_RESLUT, 0);
    keeper.PassTalks();
    keeper.TapRow(GameView::VALUE_SELECT, SubForm::RESULT_YES);
    keeper.Type("Boots");
    game.PassWindows();
    // Four companions were there already, so the tamed one has index 4.
    Enemy& boots = keeper.Companion(4);
    EXPECT_EQ(boots.name_, "Boots\b");
    EXPECT_EQ(boots.id_, WELLYHOP);
    EXPECT_FALSE(boots.IsForce());
    EXPECT_TRUE(game.GetPlayer().CheckEventFlag(Player::FLAG_GOOD_BAY_OK));

    const Ref<SubForm> list = MakeRef<SubForm>(SubForm::TYPE_ENEMY_LIST);
    list->mode_ = SubForm::ENEMY_LIST_MODE_EQUIP;
    list->equipItem_ = &keeper.StockPiece(Equip::TYPE_WEPON, 1);
    keeper.Open(list);
    keeper.TapRow(GameView::VALUE_SELECT, 4);
    EXPECT_EQ(keeper.TopType(), SubForm::TYPE_ENEMY_LIST) << "One click only marks who gets it.";
    game.Step(10);
    keeper.TapRow(GameView::VALUE_SELECT, 4);
    keeper.TapUntil([&] { return game.IsOnIsland(); });
    EXPECT_EQ(boots.GetEquip(0), list->equipItem_);

    const Ref<Human> figure = game.State().humans_[HUMAN_ENEMY].LastElement();
    ASSERT_EQ(figure->enemyModel_.Get(), &boots);
    // Runs the island until the figure has started to work, for 1500 frames at the most, so that a
    // figure that never does fails the check below.
    for (int frame = 0; frame < 1500 && figure->state_ != Human::ENEMY_STATE_WORK; frame++) game.StepIsland(1);
    EXPECT_EQ(figure->state_, Human::ENEMY_STATE_WORK);
}

TEST_F(BattleMenus, AnExchangeThatIsUndoneAndARefusedEscapeCostNoTurn) {
    Begin({});
    const Ref<BattleCommand> main = keeper.Menu();
    Choose(ROW_EXCHANGE);
    Swap(1, 3);
    // The second exchange cancels the first. The menu is compared by identity, as still having the
    // same object shows that no round has passed.
    Swap(1, 3);
    keeper.Press({Keys::Soft2});
    EXPECT_EQ(keeper.Menu(), main);
    keeper.Press({Keys::Soft2, Keys::Right, Keys::Select});
    EXPECT_EQ(keeper.Menu(), main);
    // Without the step to the right, Select takes the preselected "yes". The check accepts later
    // states too, as the escape may already have moved on.
    keeper.Press({Keys::Soft2, Keys::Select});
    EXPECT_GE(battle->state_, BattleForm::STATE_ESCAPE);
}

TEST_F(BattleMenus, BackPassesOverWhoCannotActAndASkillNeedsItsMP) {
    Begin({});
    // Puts the second member to sleep, so input stops there with a notice and then goes on to the
    // third. Back from the third must skip the sleeper, reach the first and take back its order.
    Member(1).bodyStateErrTime_[Fighter::BODY_STATE_SLEEP] = 3;
    Choose(ROW_FIGHT);
    Attack();
    EXPECT_EQ(keeper.Menu()->processStep_, BattleCommand::INPUT_STATE_ERR);
    keeper.Press({Keys::Select});
    EXPECT_EQ(keeper.Menu()->inputChar_, 2);
    keeper.Press({Keys::Soft2});
    EXPECT_EQ(keeper.Menu()->inputChar_, 0);
    EXPECT_FALSE(Member(0).inputCommand_);

    const int cost = game.State().skillList_[Member(0).model_->skill_[0][Enemy::SKILL_ID]].useMP_;
    // One MP short is refused, and exactly the cost is enough.
    Member(0).SetNowParam(Fighter::PARAM_MP, cost - 1);
    keeper.Press({Keys::Down, Keys::Right, Keys::Select});
    EXPECT_EQ(battle->telop_.LastElement().text, "Not enough MP");
    Member(0).SetNowParam(Fighter::PARAM_MP, cost);
    keeper.Press({Keys::Select, Keys::Select, Keys::Select});
    EXPECT_TRUE(Member(0).inputCommand_);
    EXPECT_EQ(Member(0).mainCommand_, Fighter::COMMAND_SKILL);
}

TEST_F(BattleMenus, AHealingSkillBeginsWithWhoStands) {
    // Turns the skill into a free single heal before the battle, so that MP can't get in the way.
    // The second companion has no other, which makes cell 0 certain to be this one.
    Skill& skill = game.State().skillList_[0];
    skill.type_ = Skill::TYPE_HEAL;
    skill.range_ = Skill::RANGE_SINGLE;
    skill.useMP_ = 0;
    keeper.Companion(0).battleHP_ = 0;
    keeper.Companion(1).ClearSkill();
    keeper.Companion(1).AddSkill(&skill, false);
    Begin({});
    Choose(ROW_FIGHT);
    Command(Fighter::COMMAND_SKILL);
    ChooseCell(0);
    ASSERT_TRUE(keeper.IsInMenu(BattleCommand::TYPE_SKILL));
    // The fallen first member would be index 0, so the preselection has to start at 1.
    EXPECT_EQ(keeper.Menu()->target_, 1);
}

TEST_F(BattleMenus, ItemsHealWithOrWithoutAPictureAndNoBaitTemptsABoss) {
    Consumables& hamper = keeper.Stock(Consumables::TYPE_HP_ALL_HEAL, 2);
    Consumables& bait = keeper.Stock(Consumables::TYPE_CAPTURE);
    Begin({.level = 1});
    // The list copies the item's own effect id before the loop overwrites it, so the first round
    // runs with a picture and the second, with -1, without one. Each round uses one of the two
    // hampers.
    for (const int effect : {hamper.battleEffectID_, -1}) {
        hamper.battleEffectID_ = effect;
        for (int i = 0; i < 3; i++) Member(i).SetNowParam(Fighter::PARAM_HP, 1);
        Use(hamper, 0);
        keeper.AwaitOrders();
        for (int i = 0; i < 3; i++) EXPECT_GT(Member(i).GetParamRatio(Fighter::PARAM_HP), 50);
    }
    EXPECT_EQ(hamper.GetNum(), 0);
    // With no target row to tap, the last step of Use throws, and the bait isn't spent.
    EXPECT_THROW(Use(bait, 0), InvalidOperationException) << "It offers a target.";
    EXPECT_EQ(battle->telop_.LastElement().text, "This one won't be tamed, not yet");
    EXPECT_EQ(bait.GetNum(), 1);
}

TEST_F(BattleMenus, EverybodyGetsTheWholeExperienceAndWatchersAQuarter) {
    Begin({});
    // Gives the bonus to companions 1 and 3, one fighting and one watching.
    for (int i = 0; i < 4; i++) keeper.Companion(i).personality_ = i % 2 == 1 ? Enemy::PERSONALITY_TYPE_EXP : 0;
    Member(2).dead_ = true;
    battle->totalExp_ = 1000;
    const int before = Enemy::GetLvExp(12);
    // Pushes the victory directly, so totalExp_ stays at exactly 1000.
    const Ref<BattleCommand> victory = MakeRef<BattleCommand>(BattleCommand::TYPE_WIN);
    battle->PushBattleCommand(victory);
    keeper.TapUntil([&] { return victory->processStep_ == BattleCommand::WIN_LOOK_LV; });
    // The first gets all 1000, the second 1000 plus a fifth = 1200, the fallen third nothing, and
    // the watcher a quarter, 250, plus a fifth = 300.
    const int shares[] = {1000, 1200, 0, 300};
    for (int i = 0; i < 4; i++) EXPECT_EQ(keeper.Companion(i).exp_ - before, shares[i]) << i;
    EXPECT_EQ(keeper.Companion(1).Lv_, 13);
}

TEST_F(BattleMenus, SaltsGetTheFallenUpAndALeafCuresPoison) {
    const Consumables& salts = keeper.Stock(Consumables::TYPE_REVIVE);
    const Consumables& leaf = keeper.Stock(Consumables::TYPE_ANTIDOTE);
    Begin({.level = 1});
    Member(1).SetNowParam(Fighter::PARAM_HP, 0);
    Member(1).dead_ = true;
    Use(salts, 1);
    keeper.AwaitOrders();
    EXPECT_FALSE(Member(1).IsDead());
    EXPECT_GT(Member(1).GetParamRatio(Fighter::PARAM_HP), 30);

    Member(2).bodyStateErrTime_[Fighter::BODY_STATE_POISON] = 50;
    Use(leaf, 2);
    keeper.AwaitOrders();
    EXPECT_LE(Member(2).bodyStateErrTime_[Fighter::BODY_STATE_POISON], 0);
    // Neither count can be below zero, so a sum of 0 means that both were used.
    EXPECT_EQ(salts.GetNum() + leaf.GetNum(), 0);

    const Consumables& tonic = keeper.Stock(Consumables::TYPE_ANTIPARA);
    Member(2).bodyStateErrTime_[Fighter::BODY_STATE_PARALYSIS] = 50;
    Use(tonic, 2);
    keeper.AwaitOrders();
    EXPECT_LE(Member(2).bodyStateErrTime_[Fighter::BODY_STATE_PARALYSIS], 0);
}

TEST_F(BattleMenus, TheFallenAreExchangedLikeAnybodyElse) {
    Begin({.level = 1});
    const Ref<Fighter> fallen = battle->Party()[1];
    fallen->SetNowParam(Fighter::PARAM_HP, 0);
    fallen->dead_ = true;
    // The same exchange runs twice: the first puts the fallen one into the cart, the second brings
    // it back. The front must hold three each time.
    for (const bool inFront : {false, true}) {
        Choose(ROW_EXCHANGE);
        Swap(1, 3);
        keeper.Press({Keys::Soft2});
        keeper.AwaitOrders();
        ASSERT_EQ(battle->Party().Size(), 3);
        EXPECT_EQ(battle->Party()[1] == fallen, inFront);
        EXPECT_EQ(Member(1).x_, BattleForm::GetPartyX(1, 3));
    }
}

TEST_F(BattleMenus, AFullAuraIsReleasedByItsKeyAndABroomHitsAll) {
    Equip& broom = *std::ranges::find(game.State().equipList_, "Deck Broom", &Equip::name_);
    broom.slot_ = 1;
    broom.Add(1);
    // Equipped before the battle begins, so that the fighter enters with it.
    keeper.Companion(0).Equip(&broom);
    Begin({.foes = {SOCKLING, SOCKLING}, .level = 1});
    for (const Ref<Fighter>& foe : battle->Enemies()) Toughen(*foe);
    Member(0).auraValue_ = Fighter::AURA_VALUE_MAX;
    Choose(ROW_FIGHT);
    keeper.PassTalks();
    keeper.Press({Keys::Soft1});
    EXPECT_TRUE(Member(0).IsAuraTime());
    keeper.TapUntil([&] { return keeper.Menu()->processStep_ == BattleCommand::INPUT_STATE_INPUT; });
    Attack();
    // The others only defend, so a single attack has to account for the damage to both foes.
    for (int i = 0; i < 2; i++) Command(Fighter::COMMAND_DEFENCE);
    keeper.AwaitOrders();
    for (const Ref<Fighter>& foe : battle->Enemies()) EXPECT_LT(foe->GetNowParam(Fighter::PARAM_HP), 5000);
}

}  // namespace
}  // namespace sorel::game
