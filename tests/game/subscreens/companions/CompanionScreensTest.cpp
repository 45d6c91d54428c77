/*
 * Takes the companion screens through their rules: party editor, items, equipment, tamed monsters,
 * masters and their spells, orders and status pages. Most tests open a form directly with Keeper,
 * send it a run of keys or taps, and then read the companions, the stock or the player. Refusals
 * show up as events, which Starts detects by their run count before it clears the talk. Since keys
 * go to whatever is on top, each sequence depends on where the one before it ended.
 */
#include "game/ids/Events.h"
#include "game/island/people/Human.h"
#include "game/screens/island/GameForm.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/companions/Keeper.h"
#include "game/subscreens/companions/SecretSpell.h"
#include "host/java/JavaTable.h"

namespace sorel::game {
namespace {

// Three in the party and one at home.
struct CompanionScreens : testing::Test {
    // All four start at level 5, and the one at home is Companion(3).
    RunningGame game{WithCompanions({TEACRAB, WELLYHOP, SOCKLING}, 5)};
    Keeper keeper{game};

    Player& GetPlayer() { return game.GetPlayer(); }
    int Runs(int event) { return game.State().eventList_[event].exeNum_; }
    // Whether the keys start that event, whose talk is then read.
    bool Starts(int event, std::initializer_list<Keys> keys) {
        // Counts from before the keys, since an event may have run earlier in the test. The talk
        // is read before returning, so the caller's next keys reach the screen beneath it.
        const int before = Runs(event);
        keeper.Press(keys);
        keeper.PassTalks();
        return Runs(event) > before;
    }
    // Ends on the island whether or not the item was used: the second Select closes what followed
    // the first, and Soft2 is needed only if the list is still open. Mode and item are set before
    // the list opens.
    void UseOnFirst(Consumables& item) {
        const Ref<SubForm> list = MakeRef<SubForm>(SubForm::TYPE_ENEMY_LIST);
        list->mode_ = SubForm::ENEMY_LIST_MODE_USE_ITEM;
        list->consItem_ = &item;
        keeper.Open(list);
        keeper.Press({Keys::Select});
        game.Step(80);
        keeper.Press({Keys::Select});
        if (!game.IsOnIsland()) keeper.Press({Keys::Soft2});
    }
    // Puts a level 9 monster among the captured ones and waits for the screen that offers it,
    // which is then on top.
    void Capture() {
        GetPlayer().captureEnemy_.Add(game.State().enemyList_[TEACRAB].GetInitEnemy(9));
        keeper.TapUntil([&] { return keeper.TopType() == SubForm::TYPE_NEW_FRIEND; });
    }
};

TEST_F(CompanionScreens, TheEditorKeepsSomebodyInThePartyAndFillsASlotFromTheList) {
    keeper.Open(SubForm::CreateBattleEdit(SubForm::BATTLE_EDIT_MODE_ALL));
    keeper.Press({Keys::Soft1, Keys::Right, Keys::Soft1, Keys::Right});
    // Two of the three have been taken out, so removing the last one must start the event instead.
    EXPECT_TRUE(Starts(EV_BATTLE_EDIT_LAST_REMOVE, {Keys::Soft1}));
    keeper.TapRow(GameView::VALUE_2, 0);
    // Companions 0 and 1 are free again and listed first, which makes row 2 the one from home.
    keeper.TapRow(GameView::VALUE_SELECT, 2);
    EXPECT_EQ(keeper.TopType(), SubForm::TYPE_ENEMY_LIST) << "The first click only marks.";
    keeper.TapRow(GameView::VALUE_SELECT, 2);
    EXPECT_EQ(keeper.Companion(3).GetForceID(), 0);
    // Picks the companion up and sets it down one slot further right.
    keeper.Press({Keys::Select, Keys::Select, Keys::Right, Keys::Select});
    EXPECT_EQ(keeper.Companion(3).GetForceID(), 1);
    keeper.Press({Keys::Soft2});
    EXPECT_TRUE(game.IsOnIsland());
}

TEST_F(CompanionScreens, OnATripThePartyIsFixedAndNeedsAFitFront) {
    // Leaves nobody in front able to fight, so even going back is refused and the editor stays
    // open.
    for (int i = 0; i < 3; i++) keeper.Companion(i).battleHP_ = 0;
    keeper.Open(SubForm::CreateBattleEdit(SubForm::BATTLE_EDIT_MODE_SEARCH));
    GetPlayer().state_ = Player::STATE_GOING;
    EXPECT_TRUE(Starts(EV_BATTLE_EDIT_MEMBER_NOT_REMOVE, {Keys::Soft1}));
    EXPECT_TRUE(Starts(EV_BATTLE_EDIT_ALL_DEAD, {Keys::Soft2}));
    EXPECT_EQ(keeper.TopType(), SubForm::TYPE_BATTLE_EDIT);
}

TEST_F(CompanionScreens, AnItemIsUsedUpOnlyWhenItHasHelped) {
    Enemy& first = keeper.Companion(0);
    Consumables& drink = keeper.Stock(Consumables::TYPE_HP_HEAL);
    UseOnFirst(drink);
    // At full health the drink has no effect and is kept.
    EXPECT_EQ(drink.GetNum(), 1);

    first.battleHP_ = 0;
    UseOnFirst(keeper.Stock(Consumables::TYPE_REVIVE));
    EXPECT_EQ(first.battleHP_, first.GetParam(Enemy::PARAM_HP_MAX) / 2);

    Consumables& snap = keeper.Stock(Consumables::TYPE_PARAM_UP_ATK);
    UseOnFirst(snap);
    EXPECT_EQ(snap.GetNum(), 0);
    // A strength item raises the attack and its limit by the same amount.
    EXPECT_EQ(first.GetAddParam(Enemy::PARAM_ATK_MAX), snap.GetEffectNum());
    EXPECT_EQ(first.GetAddParam(Enemy::PARAM_ATK_LIMIT), snap.GetEffectNum());

    const int slots = first.equipMax_;
    UseOnFirst(keeper.Stock(Consumables::TYPE_SLOT_UP));
    UseOnFirst(keeper.Stock(Consumables::TYPE_LV_UP));
    EXPECT_EQ(first.equipMax_, slots + 1);
    EXPECT_EQ(first.Lv_, 6);
}

TEST_F(CompanionScreens, AWeaponReplacesAWeaponButIsNoSecondOne) {
    Enemy& wearer = keeper.Companion(1);
    wearer.equipMax_ = 3;
    // Clears the stock so that the choice holds just the two weapons added below.
    for (Equip& piece : game.State().equipList_) piece.num_ = 0;
    Equip& worn = keeper.StockPiece(Equip::TYPE_WEPON, 2);
    Equip& better = keeper.StockPiece(Equip::TYPE_WEPON, 3);
    wearer.Equip(&worn);
    const Ref<SubForm> status = SubForm::CreateEnemyState({1}, 0, false);
    status->scrollValue_ = SubForm::ENEMY_STATE_PAGE_EQUIP;
    keeper.Open(status);
    // Tries to put a second weapon beside the worn one, which is refused with a message. The keys
    // further down start from the worn weapon itself, so there the new one takes its place.
    keeper.Press({Keys::Select, Keys::Select});
    EXPECT_EQ(game.TopScreen()->text_, "武器は二つ装備できません");
    keeper.Press({Keys::Select});
    keeper.PassTalks();
    keeper.Press({Keys::Soft2, Keys::Up, Keys::Select, Keys::Select, Keys::Select, Keys::Select});
    EXPECT_EQ(game.TopScreen(), status);
    EXPECT_EQ(wearer.GetEquip(0), &better);
    // The replaced weapon is back in stock, and taking off the new one returns that as well.
    EXPECT_EQ(worn.GetNum(), 1);
    keeper.Press({Keys::Soft1});
    EXPECT_EQ(better.GetNum(), 1);
}

TEST_F(CompanionScreens, ATamedMonsterTakesTheFirstFreeSlotOrGoesFree) {
    // Opens a gap in the middle of the party, the first free slot that the second monster must
    // later take.
    keeper.Companion(1).RemoveForce();
    Capture();
    keeper.Tap(GameView::ID_DRUG_SEL, GameView::VALUE_RESLUT, 1);
    EXPECT_EQ(keeper.TopType(), SubForm::TYPE_NEW_FRIEND) << "One click only marks it.";
    keeper.Tap(GameView::ID_DRUG_SEL, GameView::VALUE_RESLUT, 1);
    game.PassWindows();
    // The first monster was let go, so the box still holds the original four.
    EXPECT_EQ(GetPlayer().enemyBox_.Size(), 4);
    Capture();
    keeper.TapRow(GameView::VALUE_RESLUT, 0);
    EXPECT_EQ(keeper.Companion(4).GetForceID(), 1);
}

TEST_F(CompanionScreens, AFullBoxTakesNobodyUntilOneHasLeft) {
    while (GetPlayer().enemyBox_.Size() < Player::ENEMY_BOX_MAX)
        GetPlayer().AddEnemyBox(game.State().enemyList_[0].GetInitEnemy(1));
    // Keeps hold of the companion that will be sent away, so that its absence can be checked
    // afterwards.
    const Ref<Enemy> leaving = GetPlayer().enemyBox_[3];
    Capture();
    EXPECT_TRUE(Starts(EV_CAPTURE_LIMIT_OVER_TALK, {Keys::Select}));
    // Backing out without choosing anyone returns to the offer, so the monster isn't lost.
    keeper.Press({Keys::Soft2});
    ASSERT_EQ(keeper.TopType(), SubForm::TYPE_NEW_FRIEND);
    EXPECT_TRUE(Starts(EV_CAPTURE_LIMIT_OVER_TALK, {Keys::Select}));
    keeper.Press({Keys::Select, Keys::Left, Keys::Select});
    // One leaves and one joins, so the box stays full, with the newcomer at its end.
    EXPECT_EQ(GetPlayer().enemyBox_.Size(), Player::ENEMY_BOX_MAX);
    EXPECT_FALSE(GetPlayer().enemyBox_.Contains(leaving));
    EXPECT_EQ(GetPlayer().enemyBox_.LastElement()->Lv_, 9);
}

TEST_F(CompanionScreens, ACompanionLeavesToBeAMasterUnlessThereIsOneJustLikeIt) {
    GetPlayer().EventFlagOn(Player::FLAG_MASTER_OK);
    // Adds an exact copy of a companion, five in the box. The first round makes one of the pair a
    // master, leaving four; the second is refused because its twin already is one, so both rounds
    // end with the same counts.
    GetPlayer().AddEnemyBox(MakeRef<Enemy>(keeper.Companion(3)));
    for (const int event : {EV_IS_MASTER, EV_EQUAL_MASTER_PARAM}) {
        keeper.Open(SubForm::CreateEnemyGoodBay(SubForm::ENEMY_GOOD_BAY_MODE_DEL));
        EXPECT_TRUE(Starts(event, {Keys::Select, Keys::Select}));
        EXPECT_EQ(GetPlayer().GetMasterSize(), 1);
        EXPECT_EQ(GetPlayer().enemyBox_.Size(), 4);
    }
}

TEST_F(CompanionScreens, ASpellWithASlashBringsTheMasterIntoAnotherSave) {
    // Wisdom is raised until the written spell contains a slash, so that this character is sure to
    // be carried through sharing and typing. The search fails at 100, a value Read doesn't accept.
    SecretSpell spell{TEACRAB, 40, Enemy::PERSONALITY_TYPE_WISE, 0};
    while (spell.Write().find('/') == std::string::npos) ASSERT_LT(++spell.wisdom, 100);
    std::string shared;
    // Takes the place of the mailer and keeps its second argument, the text that would have been
    // sent.
    host::JavaTable::Set("plugin.Utility#launchMailer", [&](const host::JavaArguments& arguments) {
        shared = arguments.at(1).As<std::string>();
        return 0;
    });
    keeper.Open(SubForm::CreateMasterList(SubForm::MASTER_LIST_MODE_LIST));
    keeper.Press({Keys::Select});
    keeper.Type(spell.Write());
    keeper.PassTalks();
    keeper.Press({Keys::Select, Keys::Select, Keys::Select, Keys::Soft2});

    game.Play({.slot = 1});
    keeper.Open(SubForm::CreateMasterList(SubForm::MASTER_LIST_MODE_LIST));
    keeper.Press({Keys::Left, Keys::Down, Keys::Select});
    // The added space checks that blanks after the spell do no harm.
    keeper.Type(shared + " ");
    // Braces don't allow an int variable to be narrowed, hence the conversion first.
    const int16_t wisdom = static_cast<int16_t>(spell.wisdom);
    ASSERT_EQ(GetPlayer().GetMasterSize(), 1);
    EXPECT_EQ(*GetPlayer().GetMaster()[0],
              (Player::Master{TEACRAB, 40, Enemy::PERSONALITY_TYPE_WISE, wisdom, -1, -1, 29}));
}

TEST_F(CompanionScreens, MistypedAndForgedSpellsAreRefused) {
    const std::string good = SecretSpell{TEACRAB, 99, 0, 99}.Write();
    EXPECT_TRUE(SecretSpell::Read(good));
    for (size_t i = 0; i + 4 < good.size(); i++) {
        std::string typed = good;
        // Swaps in a character that is certain to differ. The loop leaves out the last four.
        typed[i] = typed[i] == 'A' ? 'B' : 'A';
        EXPECT_FALSE(SecretSpell::Read(typed)) << typed;
    }
    for (const char* text : {"", "AAAA", "open sesame!"}) EXPECT_FALSE(SecretSpell::Read(text));
    // These are written by the same code as a good spell, so what must stop them is a value out of
    // range: an unknown id, level 0 or 100, personality 7, and wisdom 100 or -1. Level and wisdom
    // 99 passed above.
    for (const SecretSpell forged :
         {SecretSpell{999, 1, 0, 0}, {1, 0, 0, 0}, {1, 100, 0, 0}, {1, 1, 7, 0}, {1, 1, 0, 100}, {1, 1, 0, -1}}) {
        EXPECT_FALSE(SecretSpell::Read(forged.Write()));
    }
}

TEST_F(CompanionScreens, OrdersTakeEffectAtOnce) {
    // Sets the order to a known value so that the change to skills can be seen.
    keeper.Companion(1).battleAI_ = Fighter::ACTION_AI_ATTACK;
    keeper.Open(MakeRef<SubForm>(SubForm::TYPE_OPERATIONS));
    keeper.Press({Keys::Left, Keys::Select});
    keeper.PassTalks();
    keeper.Press(
        {Keys::Select, Keys::Down, Keys::Right, Keys::Select, Keys::Down, Keys::Left, Keys::Down, Keys::Select});
    EXPECT_TRUE(game.IsOnIsland());
    EXPECT_EQ(GetPlayer().autoBattleMode_, YES);
    EXPECT_EQ(GetPlayer().autoCapture_, YES);
    EXPECT_EQ(keeper.Companion(1).battleAI_, Fighter::ACTION_AI_SKILL);
}

TEST_F(CompanionScreens, AMasterStaysAfterShowingItsSpellAndLeavesOnlyAfterAYes) {
    GetPlayer().AddMaster(-1, "", TEACRAB, 9, 0, 3);
    game.PassWindows();
    keeper.Open(SubForm::CreateMasterList(SubForm::MASTER_LIST_MODE_LIST));
    keeper.Press({Keys::Select, Keys::Select, Keys::Select});
    // Ends on the preselected "no". The next sequence differs by the Left before its last Select,
    // which turns the answer into "yes".
    keeper.Press({Keys::Select, Keys::Down, Keys::Select, Keys::Select});
    EXPECT_EQ(GetPlayer().GetMasterSize(), 1);
    EXPECT_TRUE(Starts(EV_CAPTURE_NOT_FRIEND, {Keys::Select, Keys::Down, Keys::Select, Keys::Left, Keys::Select}));
    EXPECT_EQ(GetPlayer().GetMasterSize(), 0);
}

TEST_F(CompanionScreens, ATapOnTheStatusTurnsItsPagesOrFollowsTheCompanionOnTheIsland) {
    const Ref<Human> figure = game.State().humans_[HUMAN_ENEMY][0];
    // A figure can be followed only while it is visible, so the test waits for that before it
    // opens the status.
    game.StepUntil([&] { return figure->Visible(); });
    const Ref<SubForm> status = keeper.Open(SubForm::CreateEnemyState({0, 1}, 1, false));
    keeper.Tap(GameView::ID_DLGPAGE, 0, Canvas::KEYID_RIGHT);
    ASSERT_EQ(game.TopScreen(), status);
    // The second of two was shown, so turning right wraps round to the first.
    EXPECT_EQ(status->focus_, 0);
    figure->hide_ = YES;
    game.Tap(120, 200);
    game.Step(2);
    EXPECT_EQ(game.TopScreen(), status) << "Who is away can't be followed.";
    // Shows the figure again; the same tap now closes the status and makes the camera pursue it.
    figure->hide_ = NO;
    game.Step(10);
    game.Tap(120, 200);
    game.Step(2);
    ASSERT_TRUE(game.IsOnIsland());
    EXPECT_EQ(game.State().frmGame_->focus_, figure);
    EXPECT_EQ(game.State().frmGame_->cameraMode_, GameForm::CAMERA_MODE_PURSUIT);
}

}  // namespace
}  // namespace sorel::game
