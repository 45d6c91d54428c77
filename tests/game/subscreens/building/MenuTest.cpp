/*
 * Drives the menus, save screen, settings, medal exchange, recipe book, research and building
 * pages through a Builder, which presses keys, taps and runs frames. Each test builds its own game
 * from a PlayedIsland, reaches a form through the menus or opens it directly, and then reads the
 * form's result or the game state behind it. Forms are held by Ref, so their results can still be
 * read once they have left the screen. Where an effect needs frames, the steps between input and
 * check are part of the test, and windows are passed before the next input so that it reaches the
 * right screen.
 */
#include "game/ids/Events.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Rebuild.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/building/Builder.h"
#include "game/subscreens/research/ResearchParts.h"
#include "storage/SoundPlayer.h"

namespace sorel::game {
namespace {

using Form = SubForm;

// Looks at the top screen alone, so an open submenu hides its parent's entries. The ids keep their
// order, which lets a comparison catch a missing, extra or misplaced entry.
std::vector<int> Entries(Builder& game) {
    std::vector<int> ids;
    for (const int id : game.TopScreen()->menus_) ids.push_back(id);
    return ids;
}

// Checks just the first script row of each project's first step and returns the first match. The
// reference points into the game's own list, so changes made through it are seen by the screens.
Research& ProjectYielding(Builder& game, int kind) {
    for (Research& research : game.State().researchList_) {
        if (research.info_[0].findScript_[0][Research::ResearchInfo::REWARD_KIND] == kind) return research;
    }
    throw ArgumentException("no such project");
}

TEST(Menu, EntriesComeWithTheirFlagsAndFacilitiesNeedTheirBuildings) {
    Builder game(PlayedIsland{});
    game.Press(Keys::Soft2);
    EXPECT_EQ(Entries(game), (std::vector<int>{Form::MAIN_MENU_BUILD, Form::MAIN_MENU_ENEMY, Form::MAIN_MENU_ITEM,
                                               Form::MAIN_MENU_INFO, Form::MENU_SYSTEM}));
    // The first entry is selected on opening, so Down reaches the enemy entry and Right opens its
    // submenu. Left then returns to the main menu, and the tap beside it closes that as well.
    game.Press(Keys::Down);
    game.Press(Keys::Right);
    EXPECT_EQ(Entries(game), (std::vector<int>{Form::MENU_BATTLE_EDIT, Form::MENU_ENEMY_LIST}));
    game.Press(Keys::Left);
    game.Tap(200, 200);
    ASSERT_TRUE(game.IsOnIsland());

    // The main menu above had no action entry; with these flags set it can be tapped and holds
    // both facilities.
    for (const int flag : {Player::FLAG_RESEARCH_OK, Player::FLAG_GACHA_OK}) game.GetPlayer().EventFlagOn(flag);
    for (const auto& [entry, event] : {std::pair<int, int>{Form::MENU_RESEARCH, EV_BREAK_RESEARCH_HOUSE},
                                       {Form::MENU_GACHA, EV_DESTRUCT_GACHA_SHOP}}) {
        // Taken before the click, because the events are compared by how often they ran: choosing
        // a facility without its building must add exactly one run.
        const int told = game.State().eventList_[event].exeNum_;
        game.Press(Keys::Soft2);
        game.TapEntry(Form::MAIN_MENU_ACTION);
        EXPECT_EQ(Entries(game), (std::vector<int>{Form::MENU_RESEARCH, Form::MENU_GACHA}));
        game.TapEntry(entry);
        EXPECT_EQ(game.State().eventList_[event].exeNum_, told + 1);
        // The event's windows must be gone before the next round's Soft2 can open the menu again.
        game.PassWindows();
    }
}

TEST(Menu, ASlotIsDeletedOnlyAfterAYes) {
    Builder game(PlayedIsland{});
    const Ref<SubForm> menu = game.Open(MakeRef<SubForm>(Form::TYPE_SAVE_MENU, 136, 152));
    game.TapEntry(Form::MENU_DELETE);
    game.Press(Keys::Select);  // "no" is preselected
    // Answering "no" leads back to the save menu, so one more key is needed to leave it, and its
    // result stays at none.
    game.Press(Keys::Soft2);
    EXPECT_TRUE(game.IsOnIsland());
    EXPECT_EQ(menu->result_, Form::RESULT_NONE);

    const Ref<SubForm> again = game.Open(MakeRef<SubForm>(Form::TYPE_SAVE_MENU, 136, 152));
    game.TapEntry(Form::MENU_DELETE);
    // Moves from the preselected "no" to "yes"; otherwise the keys are those of the first attempt.
    game.Press(Keys::Left);
    game.Press(Keys::Select);
    game.Step(2);
    EXPECT_TRUE(game.IsOnIsland());
    EXPECT_EQ(again->result_, Form::SAVE_MENU_DELETE);
}

TEST(Menu, AnItemIsUsedOnlyWhenHeldAndNotMeantForBattles) {
    Builder game(PlayedIsland{});
    Consumables& item = game.State().consList_[0];
    struct Case {
        int held, limit, result;
    };
    // The first two cases each break one condition, nothing held or battle use only, and the third
    // meets both. A use that checked just one of them would fail here.
    for (const Case& c : {Case{0, Consumables::USE_LIMIT_NONE, Form::RESULT_NONE},
                          Case{1, Consumables::USE_LIMIT_BATTLE, Form::RESULT_NONE},
                          Case{1, Consumables::USE_LIMIT_NONE, Form::USE_MENU_USED}}) {
        item.num_ = c.held;
        item.limit_ = c.limit;
        const Ref<SubForm> menu = MakeRef<SubForm>(Form::TYPE_ITEM_LIST_USE_ITEM, 136, 117);
        // The form has to know its item before it is opened.
        menu->consItem_ = &item;
        game.Open(menu);
        game.PassWindows();
        EXPECT_EQ(menu->result_, c.result);
    }
}

TEST(SaveScreen, SaysDoneOnlyOnceTheGameIsWritten) {
    Builder game(PlayedIsland{.money = 1});
    // Three different amounts tell the sources apart: 1 is what the island began with, 777 is what
    // must be written, and 2 is set after the save. Only a load of the finished save can give 777.
    game.GetPlayer().money_ = 777;
    const Ref<SubForm> screen = MakeRef<SubForm>(Form::TYPE_SAVE);
    game.Top()->Push(screen);
    // Stops in the saving state itself, since a single further step already changes the text to
    // done.
    game.StepUntil([&] { return screen->saveState_ == Form::SAVE_STATE_SAVING; });
    EXPECT_EQ(screen->text_, "ゲームセーブ中");
    game.Step();
    EXPECT_EQ(screen->text_, "ゲームセーブ完了");
    game.GetPlayer().money_ = 2;
    game.PassWindows();
    game.Continue();
    EXPECT_EQ(game.GetPlayer().GetMoney(), 777);
}

TEST(Settings, ChangeAtOnceAndFastSpeedIsLockedUntilBought) {
    Builder game(PlayedIsland{});
    auto& system = game.State().sysSave_->ints;
    game.Open(MakeRef<SubForm>(Form::TYPE_CONFIG));
    game.Press(Keys::Down);
    game.Press(Keys::Left);
    // The same key on the same row has no effect while the lock is on and raises the speed to 1
    // once it is off, so the flag alone makes the difference.
    EXPECT_EQ(game.State().save_->ints[SAVEI_GAME_SPEED], 0);
    system[SYSSAVEI_OPEN_HIGHSPEED] = 1;
    game.Press(Keys::Left);
    EXPECT_EQ(game.State().save_->ints[SAVEI_GAME_SPEED], 1);

    system[SYSSAVEI_BGM_LEVEL] = 5;
    // Level 5 is the top one: another plus must neither raise it nor wrap round to 0.
    game.TapArea(GameView::ID_PLUS, Form::Tv(GameView::VALUE_SELECT, 2));
    EXPECT_EQ(system[SYSSAVEI_BGM_LEVEL], 5) << "Nothing is louder, and it doesn't fall silent.";
    game.Step(2);
    const TouchComponent& knob =
        *GameView::GetInstance().GetComponent(GameView::ID_TRACKBAR, GameView::VALUE_BGM_VOLUME);
    // Grabs the knob 15 to the right of its left edge and at half its height, then pulls it 52 to
    // the left. Its position is read after the steps above, when the screen has been drawn with
    // level 5.
    const int x = knob.x + 15, y = knob.y + knob.height / 2;
    game.Drag({x, y}, {x - 52, y}, 3);
    EXPECT_EQ(SoundPlayer::GetInstance().GetVolume(SoundPlayer::TYPE_BGM), 51) << "The knob stays under the pointer.";
    game.Press(Keys::Soft2);
    // Reads the settings back from storage, which shows that leaving the screen wrote them. The
    // level is then fetched through State again and not through the reference taken before the
    // load.
    game.State().LoadSystem();
    EXPECT_EQ(game.State().sysSave_->ints[SYSSAVEI_BGM_LEVEL], 1);
}

TEST(MedalExchange, AsksOneMedalMoreThanTheQuotientAndOnlyForWhatCanBeHad) {
    Builder game(PlayedIsland{.wood = 0});
    const int cap = game.GetPlayer().GetResearchPointMax(Player::WOOD);
    struct Case {
        int64_t missing;
        int point, medals;
    };
    // Money goes by hundreds: 200 / 100 + 1 = 3 medals and 99'999 / 100 + 1 = 1000, while 100'000
    // is refused. The low 32 bits of 100 << 32 are all zero, so cutting the amount to an int would
    // turn it into a cheap request for nothing. Wood goes by threes and is refused from one above
    // what the player can hold.
    for (const Case& c : {Case{200, Form::EXCHANGE_MONEY, 3}, Case{99'999, Form::EXCHANGE_MONEY, 1000},
                          Case{100'000, Form::EXCHANGE_MONEY, 0}, Case{int64_t{100} << 32, Form::EXCHANGE_MONEY, 0},
                          Case{cap, Player::WOOD, cap / 3 + 1}, Case{cap + 1, Player::WOOD, 0}}) {
        const Ref<SubForm> form = MakeRef<SubForm>();
        // A refusal counts as 0, so needCoin_ is read only after a true return.
        EXPECT_EQ(form->GetDialogExchangeMoney(c.missing, c.point) ? form->needCoin_ : 0, c.medals) << c.missing;
    }
}

TEST(RebuildBook, RevealsARecipeForMedalsWhileTheyLast) {
    Builder game(PlayedIsland{.medals = 9});
    const Ref<SubForm> book = game.Open(MakeRef<SubForm>(Form::TYPE_REBUILD_PICTURE_BOOK));
    for (const Keys key :
         {Keys::Select, Keys::Select, Keys::Right, Keys::Soft2, Keys::Down, Keys::Select, Keys::Select}) {
        game.Press(key);
        game.Step();
    }
    EXPECT_EQ(game.State().rebuildList_[0].find_, YES);
    EXPECT_EQ(game.State().rebuildList_[1].find_, NO);
    // The first recipe took 9 - 4 = 5 medals. The 4 that remain don't buy the second, which stays
    // hidden behind a dialog.
    EXPECT_EQ(game.GetPlayer().GetGoldPoint(), 4);
    EXPECT_EQ(game.TopType(), Form::TYPE_DIALOG);
}

TEST(Research, WoodIsPaidInHoursPassAndTheReportBringsABuilding) {
    Builder game(PlayedIsland{.wood = 50, .buildings = {{LAB}}, .flags = {Player::FLAG_RESEARCH_OK}});
    Research& research = ProjectYielding(game, Research::ResearchInfo::GET_BUILD);
    // Leaves one project on the list, so the first row tapped below is sure to be this one.
    for (Research& other : game.State().researchList_) other.find_ = &other == &research ? YES : NO;
    const ChipModel& reward =
        game.State().chipModel_[research.info_[0].findScript_[0][Research::ResearchInfo::REWARD_ID]];
    ASSERT_EQ(reward.find_, NO);
    game.TapTopBar();
    game.TapEntry(Form::MAIN_MENU_ACTION);
    game.TapEntry(Form::MENU_RESEARCH);
    game.PassUntil(Form::TYPE_DEVELOP);
    const Ref<SubForm> lab = game.TopScreen();
    const int wood = game.Wood();
    game.TapArea(GameView::ID_SLIST, GameView::VALUE_SELECT);
    game.TapArea(GameView::ID_KEYCLICK);
    game.Press(Keys::Soft2);
    EXPECT_EQ(lab->processStep_, RESEARCH_STEP_CONTENTS) << "Nothing was changed, so there is no question.";
    game.Press(Keys::Select);
    // Changes the amount, and from here on going back raises a question.
    game.TapArea(GameView::ID_ARROW_PRESS, Canvas::KEYID_RIGHT);
    EXPECT_EQ(WoodToInvest(*lab), 2);
    game.Press(Keys::Soft2);
    EXPECT_EQ(game.TopType(), Form::TYPE_DIALOG);
    game.Step(12);
    game.Press(Keys::Soft2);
    game.Step(12);
    EXPECT_EQ(lab->processStep_, RESEARCH_STEP_CONTENTS) << "Whoever goes back once more means it.";
    game.Press(Keys::Select);
    // Holds the key for 60 frames so that the amount climbs until it stops at the wood in stock.
    // The release must follow, as Canvas is shared and would go on reporting the key as down.
    // Nothing is paid yet; that happens with the tap on invest.
    Canvas::GetInstance().KeyDown(Canvas::KEY_UP, true);
    game.Step(60);
    Canvas::GetInstance().KeyUp(Canvas::KEY_UP);
    EXPECT_EQ(WoodToInvest(*lab), wood);
    EXPECT_EQ(game.Wood(), wood);
    game.TapArea(GameView::ID_DLGSEL, Form::Tv(GameView::VALUE_FOCUS, RESEARCH_FOCUS_INVEST));
    EXPECT_EQ(game.Wood(), 0);
    for (const Keys key : {Keys::Select, Keys::Select, Keys::Soft2}) game.Press(key);
    ASSERT_TRUE(game.IsOnIsland());
    EXPECT_EQ(research.new_, NO);

    game.StepIsland(TIME_HOUR / FRAME_TIME);
    EXPECT_EQ(reward.find_, NO);
    // The division comes first and rounds down: a cost of 120 with 50 wood would give 2 hours, and
    // the hour already passed makes it 3.
    game.StepIsland(research.GetCost() / wood * TIME_HOUR / FRAME_TIME);
    EXPECT_EQ(reward.find_, YES);
    EXPECT_EQ(research.end_, 1);
    EXPECT_FALSE(research.IsExeNow());
}

TEST(Research, ACrawlingProjectFallsBackAndALastStepEndsIt) {
    Builder game(PlayedIsland{});
    Research& research = ProjectYielding(game, Research::ResearchInfo::GET_BUILD);
    research.find_ = YES;
    // end_ counts the finished steps and so is also the index of the current one; this puts the
    // project at its last step.
    research.end_ = research.info_.Length() - 1;
    research.investPoint_ = 1;
    game.Open(Form::CreateResearchEnd(&research));
    game.PassWindows();
    // An investment of 1 doesn't finish the step: the report sets progress to seven tenths of the
    // cost, for example 140 of 200.
    EXPECT_EQ(research.progressPoint_, research.GetCost() * 7 / 10);

    research.investPoint_ = research.GetCost();
    // Without a script the last step yields nothing further. It is emptied before the report
    // opens, while end_ still points at it.
    research.info_[research.end_].findScript_ = {};
    game.Open(Form::CreateResearchEnd(&research));
    game.PassWindows();
    EXPECT_FALSE(CanStart(research));
}

TEST(Research, BrowsingSkipsFinishedProjectsAndAnEmptyListIsHarmless) {
    Builder game(PlayedIsland{});
    Table<Research>& table = game.State().researchList_;
    for (Research& research : table) research.find_ = NO;
    game.Open(MakeRef<SubForm>(Form::TYPE_DEVELOP));
    for (const Keys key : {Keys::Down, Keys::Select, Keys::Soft2}) game.Press(key);
    EXPECT_TRUE(game.IsOnIsland());

    for (int id = 0; id < 3; id++) table[id].find_ = YES;
    // With end_ equal to the number of steps the project is finished, so Right must go from the
    // first straight to the third.
    table[1].end_ = table[1].info_.Length();
    table[1].endBreak_ = NO;
    const Ref<SubForm> lab = game.Open(MakeRef<SubForm>(Form::TYPE_DEVELOP));
    game.Press(Keys::Select);
    game.Press(Keys::Right);
    EXPECT_EQ(&ChosenProject(*lab), &table[2]);
}

TEST(Menu, QuittingEndsTheGameAfterAYes) {
    Builder game(PlayedIsland{});
    game.Press(Keys::Soft2);
    game.TapEntry(Form::MENU_SYSTEM);
    game.TapEntry(Form::MENU_EXIT);
    game.Press(Keys::Select);
    // The first question was answered with the preselected "no", which leaves the menu open for a
    // second try.
    game.TapEntry(Form::MENU_EXIT);
    EXPECT_FALSE(game.HasEnded());
    game.Press(Keys::Left);
    // The "yes" goes straight to Canvas, and frames then run just until the game has ended.
    Canvas::GetInstance().KeyClick(Keys::Select);
    game.StepUntil([&] { return game.HasEnded(); }, 20);
}

TEST(BuildingPage, LeadsIntoTheShopOfWhoeverLivesThere) {
    Builder game(PlayedIsland{});
    const Ref<MapChip> home = game.FindCell(HUT);
    for (const auto& [model, screen] :
         {std::pair<int, std::string>{STORE, "51"}, {AGENCY, "43"}, {EXCHANGE, "Billing"}}) {
        // Rebuilds the same hut as each kind of shop in turn. The tenant moves in after the
        // change, and the page is created last, so it shows both.
        home->Destruct(game.Home(), model, false);
        game.GetPlayer().human_->MoveInto(*home);
        game.Open(Form::CreateChipInfo(home));
        game.TapArea(GameView::ID_KEYCLICK);
        game.Step(8);
        while (game.TopType() == Form::TYPE_TALK) game.Press(Keys::Select);
        EXPECT_TRUE(game.Top()->ToString().find(screen) != std::string::npos) << game.Top()->ToString();
        game.Step(2);
        game.Press(Keys::Soft2);
        game.PassWindows();
    }
}

}  // namespace
}  // namespace sorel::game
