/*
 * Tests that keys and clicks which come too soon after a change of windows do no harm, while meant
 * ones still work. The helpers send raw input at fixed distances in steps, through host::Input,
 * and the tests then look at the top window, the money, the items or the cells. The number of
 * steps before a press is part of each case: a few steps after a window has come up a press has to
 * be ignored, and after a longer wait the same press has to act. Changing a wait can therefore
 * turn a test into another one.
 */
#include "game/screens/shell/KeyRest.h"

#include "game/battle/Arena.h"
#include "game/battle/menus/BattleCommand.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/start/TitleForm.h"
#include "game/state/data/Island.h"
#include "game/state/data/Talk.h"
#include "game/subscreens/building/Builder.h"
#include "game/subscreens/companions/Keeper.h"
#include "game/subscreens/shops/BillingForm.h"
#include "game/subscreens/shops/ShopDoors.h"
#include "game/subscreens/shops/Shopper.h"
#include "game/voyages/Resort.h"
#include "host/dialogs/Dialogs.h"
#include "host/input/HostKey.h"
#include "host/java/JavaTable.h"
#include "host/threads/Clock.h"

namespace sorel::game {
namespace {

using host::HostKey;

// Grass, and nobody on it.
Ref<MapChip> PointAtGrass(Builder& game) {
    const Ref<MapChip> grass = game.FindFree();
    // A focus on a person is dropped first, so that the cell is what the next key concerns.
    game.Island().focus_ = nullptr;
    game.PointAt(*grass);
    return grass;
}

// Whoever is in a hurry doesn't look, and presses again after 0.3 seconds.
class Hurried : public Builder {
public:
    explicit Hurried(const PlayedIsland& island = {}) : Builder(island) {
        // Stands in for the platform's dialog: it notes the text and answers no, so the game goes
        // on. It holds a pointer to this object, which must outlive the calls.
        host::JavaTable::Set("varnu.android.plugin.Utility#showDialog", [this](const host::JavaArguments& arguments) {
            questions.push_back(arguments[2].As<std::string>());
            return host::JavaValue(int{host::Dialogs::NO});
        });
    }

    void Hit(int key, int times = 1) {
        for (; times > 0; times--) {
            // Down and up arrive before the same step. Six steps follow each press, also the last,
            // so a check after Hit looks at the game six steps later.
            host::Input::GetInstance().KeyDown(key);
            host::Input::GetInstance().KeyUp(key);
            Step(6);
        }
    }

    void DoublePress(int key) {
        for (int press = 0; press < 2; press++) {
            host::Input::GetInstance().KeyDown(key);
            host::Input::GetInstance().KeyUp(key);
            // Four steps lie between the two presses, closer than the six of Hit.
            Step(press == 0 ? 4 : 6);
        }
    }

    std::vector<std::string> questions;  // whether to quit
};

// At once, other than RunningGame::Tap.
void Click(RunningGame& game, int x, int y) {
    const GameView& view = GameView::GetInstance();
    const float scale = view.GetScaleRatio() / 100;
    // From the view's units to the window's pixels. With a ratio of 200 and the view at 10, an x
    // of 120 lands at 10 + 120 * 2 = 250.
    host::Input::GetInstance().TouchDown(0, view.GetX() + x * scale, view.GetY() + y * scale);
    game.Step(2);
    host::Input::GetInstance().TouchUp(0);
    game.Step(4);
}

std::array<float, 2> MiddleOf(const SurfaceBase& surface, const TouchComponent& area) {
    const float scale = surface.GetScaleRatio() / 100;
    // The result is already in the window's pixels and must not be scaled again. It serves the pad
    // as well as the view, as each has its own offset and scale.
    return {surface.GetX() + (area.x + area.width / 2) * scale, surface.GetY() + (area.y + area.height / 2) * scale};
}

void DoubleClick(RunningGame& game, std::array<float, 2> place) {
    const auto [x, y] = place;
    for (int click = 0; click < 2; click++) {
        host::Input::GetInstance().TouchDown(0, x, y);
        // One step down and one up, so both clicks are over in four steps, where a single Click
        // takes six.
        game.Step();
        host::Input::GetInstance().TouchUp(0);
        game.Step();
    }
    game.Step(5);
}

void DoubleClick(RunningGame& game, const SurfaceBase& surface, int id) {
    // The area has to be registered by a draw before its place can be asked for.
    game.StepUntil([&] { return surface.GetComponentId(id) != nullptr; });
    DoubleClick(game, MiddleOf(surface, *surface.GetComponentId(id)));
}

TEST(KeyRest, ADoubleClickOnATalkMarksNothingBelowIt) {
    Builder game(PlayedIsland{});
    const Ref<SubForm> question = game.Open(SubForm::MakeDialog("?", SubForm::BUTTONSTR_HAI_IIE));
    game.Step(20);
    const GameView& view = GameView::GetInstance();
    const int no = SubForm::Tv(GameView::VALUE_SELECT, SubForm::RESULT_NO);
    const Ptr<TouchComponent> button = view.GetComponent(GameView::ID_DLGSEL, no);
    ASSERT_TRUE(button);
    // The place is measured while the question is on top, and used once the talk covers it.
    const auto place = MiddleOf(view, *button);
    const Ref<SubForm> talk = game.Open(SubForm::MakeTalkForm(Talk::TYPE_OPERATOR, "Hi", ""));
    // Some double clicks may be ignored, so up to five are tried. The loop ends with the one that
    // closes the talk, whose other click then mustn't have moved the mark from yes to no.
    for (int clicks = 0; clicks < 5 && game.Top() == talk; clicks++) DoubleClick(game, place);
    EXPECT_EQ(game.Top(), question);
    EXPECT_EQ(question->select_, SubForm::RESULT_YES);
}

TEST(KeyRest, ADoubleClickOnBackDoesNotOpenTheMenuInItsPlace) {
    Builder game(PlayedIsland{});
    // A mode that Back leaves. The second click then hits the same key of the pad, which would
    // open the menu on the plain island.
    game.Island().ReplaceMode(0);
    game.Step(20);
    DoubleClick(game, GamePad::GetInstance(), GamePad::ID_SOFT2);
    EXPECT_TRUE(game.IsOnIsland());
}

TEST(KeyRest, AnArrowThatWasMeantForTheMapAnswersNoQuestion) {
    Hurried game;
    game.Step(40);
    const Ref<SubForm> question = game.Open(SubForm::MakeDialog("?", SubForm::BUTTONSTR_HAI_IIE));
    // The question has hardly been seen: the arrow comes after two steps, and the two Returns six
    // and twelve steps later.
    game.Step(2);
    game.Hit(HostKey::UP);
    game.Hit(HostKey::RETURN, 2);
    EXPECT_EQ(game.Top(), question);
}

TEST(KeyRest, AQuestionThatComesUpUnderThePointerIsReadFirst) {
    Builder game(PlayedIsland{.money = 90'000, .allAreasOpen = true});
    Island& island = game.State().islandList_[SAFFRON_DUNES];
    std::ranges::fill(island.investOk_, YES);
    game.Open(SubForm::CreateIslnadInfo(Discover(game.State(), SAFFRON_DUNES)));
    game.Press(Keys::Select);  // "Invest"
    game.Step(20);
    const GameView& view = GameView::GetInstance();
    const Ptr<TouchComponent> last = view.GetComponent(GameView::ID_DLGSEL, SubForm::Tv(GameView::VALUE_2, 3));
    ASSERT_TRUE(last);
    // A fifth from the left of the button, where the question that it opens has its own yes.
    const int x = last->x + last->width / 5, y = last->y + last->height / 2;
    // The first click opens the question, the second comes 13 steps later and is ignored, and the
    // third pays. A dialog on top means that nothing is paid yet.
    for (const bool paid : {false, false, true}) {
        Click(game, x, y);  // its "Yes" lies there
        EXPECT_EQ(game.TopType() != SubForm::TYPE_DIALOG, paid);
        game.Step(7);
    }
    EXPECT_LT(game.GetPlayer().GetMoney(), 90'000);
}

TEST(KeyRest, ADoubleClickOnAKeyOfThePadLeavesItsMessage) {
    Builder game(PlayedIsland{});
    game.Step(10);
    // The first click brings the message, and the second must not close it again.
    DoubleClick(game, GamePad::GetInstance(), GamePad::ID_SOFT1);  // "Save"
    EXPECT_EQ(game.TopType(), SubForm::TYPE_SAVE);
}

TEST(KeyRest, MessagesInARowAreReadAtOnceButNoQuestionIsAnswered) {
    Hurried game;
    const Ref<SubForm> question = game.Open(SubForm::MakeDialog("?", SubForm::BUTTONSTR_HAI_IIE));
    for (int message = 0; message < 3; message++) game.Open(SubForm::MakeDialog("Hi"));
    // Three presses are enough for the three messages, and the other three reach the question,
    // which must stay.
    game.Hit(HostKey::RETURN, 6);
    EXPECT_EQ(game.Top(), question);
}

// The cursor may be on its way over the island when the question comes.
TEST(KeyRest, AnArrowAnswersNoQuestionThatComesUnasked) {
    Hurried game;
    const Ref<SubForm> question = SubForm::MakeDialog("?", SubForm::BUTTONSTR_HAI_IIE);
    // Pushed from outside, and not as the outcome of a key, which is the case that the wait has to
    // cover here.
    AppData::Push(question);
    game.Step();
    for (const int key : {HostKey::RIGHT, HostKey::RETURN}) game.Hit(key);
    EXPECT_EQ(game.Top(), question);
    game.Step(10);
    // The arrow did move the mark from yes to no, and after the wait Return takes what is marked.
    game.Hit(HostKey::RETURN);
    EXPECT_EQ(question->result_, SubForm::RESULT_NO) << "But it moves the mark.";
}

TEST(KeyRest, AClickThatBeganBeforeATalkWasSeenDoesNotCloseIt) {
    Hurried game;
    const Ref<SubForm> talk = SubForm::MakeTalkForm(Talk::TYPE_OPERATOR, "Hi", "");
    AppData::Push(talk);
    game.Step(8);
    // The press starts 8 steps after the talk came and ends 5 steps later. Its start is what
    // counts, so lifting the finger late doesn't make it valid.
    host::Input::GetInstance().TouchDown(0, 400, 300);
    game.Step(5);
    host::Input::GetInstance().TouchUp(0);
    game.Step(10);
    EXPECT_EQ(game.Top(), talk);
}

TEST(KeyRest, TheExchangesGreetingIsReadWithoutBuying) {
    Hurried game(PlayedIsland{.medals = 40});
    const Ref<BillingForm> shop = CreateGoldShop().As<BillingForm>();
    game.Top()->Push(shop);
    game.Step(5);
    EXPECT_EQ(game.TopType(), SubForm::TYPE_TALK);
    // Stops as soon as the greeting is gone, so that the presses below are the first ones the shop
    // gets.
    for (int presses = 0; presses < 20 && game.Top() != shop; presses++) game.Hit(HostKey::RETURN);
    EXPECT_EQ(shop->text_, "読むと仲間のﾚﾍﾞﾙがアップ!") << "It tells what the first row is good for.";
    game.Hit(HostKey::RETURN, 3);
    game.Step(20);
    // Even after a wait of 20 steps Return alone doesn't lead to a purchase here.
    game.Hit(HostKey::RETURN);
    EXPECT_EQ(game.Top(), shop) << "Who only presses on has said no.";
    const int firstRow = SubForm::Tv(GameView::VALUE_SELECT, 0);
    // The first tap marks the row and the second brings the question. Nothing is spent, because
    // that question is left open.
    game.TapArea(GameView::ID_SLIST, firstRow);
    EXPECT_EQ(game.Top(), shop);
    game.TapArea(GameView::ID_SLIST, firstRow);
    EXPECT_EQ(game.Top(), shop->question_);
    EXPECT_EQ(game.GetPlayer().GetGoldPoint(), 40);
}

// Each of them with two presses more than were meant.
TEST(KeyRest, PressesTooManySpendNothing) {
    Hurried game(PlayedIsland{.money = 2000, .medals = 60});
    Shopper shopper(game);

    const Ref<SubForm> store = MakeRef<SubForm>(SubForm::TYPE_ITEM_SHOP);
    shopper.Enter(store);
    game.Step(20);
    // Three presses, where one leads on to the wares. The other two must not buy the first of
    // them.
    game.Hit(HostKey::RETURN, 3);
    EXPECT_TRUE(store->ary1_) << "It shows its wares.";
    EXPECT_EQ(game.GetPlayer().GetMoney(), 2000);
    game.Step(10);
    game.Hit(HostKey::RETURN);
    EXPECT_LT(game.GetPlayer().GetMoney(), 2000);
    store->Pop();

    shopper.Enter(CreateGoldShop());
    game.Step(20);
    game.Hit(HostKey::RETURN, 3);
    EXPECT_EQ(game.GetPlayer().GetGoldPoint(), 60);
    // The same Return that spent nothing before now costs 20 medals, without any wait, because an
    // arrow came first.
    for (const int key : {HostKey::LEFT, HostKey::RETURN}) game.Hit(key);
    EXPECT_EQ(game.GetPlayer().GetGoldPoint(), 40) << "An arrow tells that the next press is meant.";
    game.Top()->Pop();

    const Ref<SubForm> companions = MakeRef<SubForm>(SubForm::TYPE_ENEMY_LIST);
    companions->mode_ = SubForm::ENEMY_LIST_MODE_USE_ITEM;
    companions->consItem_ = &Keeper(game).Stock(Consumables::TYPE_LV_UP, 3);
    game.Open(companions);
    game.Step(20);
    game.Hit(HostKey::RETURN);
    game.Step(80);
    // Four presses in all, and the stock goes from 3 to 2: the ones too many use no second item.
    // The long waits let the use run to its end.
    game.Hit(HostKey::RETURN, 3);
    game.Step(80);
    EXPECT_EQ(companions->consItem_->GetNum(), 2);
    companions->Pop();
}

TEST(KeyRest, InTheStoreEachFurtherClickBuysAnother) {
    Hurried game(PlayedIsland{.money = 90'000});
    const Ref<SubForm> store = MakeRef<SubForm>(SubForm::TYPE_ITEM_SHOP);
    Shopper(game).Enter(store);
    game.Step(20);
    game.Hit(HostKey::RETURN);
    game.Step(20);
    const Ptr<TouchComponent> row = GameView::GetInstance().GetComponentId(GameView::ID_SLIST);
    ASSERT_TRUE(row);
    const int x = row->x + row->width / 2, y = row->y + row->height / 2;
    Click(game, x, y);  // only marks it
    const int64_t before = game.GetPlayer().GetMoney();
    Click(game, x, y);
    // The price is taken from the first purchase, so the test doesn't depend on the shop's data.
    const int64_t price = before - game.GetPlayer().GetMoney();
    EXPECT_GT(price, 0);
    for (int click = 0; click < 3; click++) Click(game, x, y);
    // One click and three more make four purchases. A click lost to the rest would leave it at
    // three.
    EXPECT_EQ(game.GetPlayer().GetMoney(), before - 4 * price);
}

TEST(KeyRest, ADoublePressLeavesTheNextMessage) {
    Hurried game;
    const Ref<SubForm> question = game.Open(SubForm::MakeDialog("?", SubForm::BUTTONSTR_HAI_IIE));
    const Ref<SubForm> second = game.Open(SubForm::MakeTalkForm(Talk::TYPE_OPERATOR, "Hi", ""));
    game.Open(SubForm::MakeDialog("Hi"));
    game.Step(10);
    // The first press closes the dialog, and the second, four steps later, must leave the talk
    // below it.
    game.DoublePress(HostKey::RETURN);
    EXPECT_EQ(game.Top(), second) << "Messages in a row, too.";
    // At the slower pace of six steps the talk does close, but the question under it stays.
    game.Hit(HostKey::RETURN, 2);
    ASSERT_EQ(game.Top(), question);
    question->Pop();

    const Ref<SubForm> talk = SubForm::MakeTalkForm(Talk::TYPE_OPERATOR, "Hi", "");
    AppData::Push(talk);
    game.Step(2);
    // The talk is just two steps old, so neither of the two presses may close it.
    game.DoublePress(HostKey::RETURN);
    EXPECT_EQ(game.Top(), talk) << "It came up meanwhile.";
}

TEST(KeyRest, PressesTooManyInABattleUseNoItem) {
    Hurried game(WithParty({}, 10));
    const Consumables& drink = Keeper(game).Stock(Consumables::TYPE_HP_HEAL, 1);
    const Ref<BattleForm> battle = Meet({.foreground = true});
    // Presses Return between the checks until the battle waits for a command. The comma makes the
    // press yield false, so the waiting goes on.
    game.StepUntil([&] { return battle->GetLiveCommand() != nullptr || (game.Hit(HostKey::RETURN), false); });
    battle->Party()[0]->SetNowParam(Fighter::PARAM_HP, 1);  // or it would be refused
    game.Hit(HostKey::UP);                                  // from the first to the last, "Items"
    game.Hit(HostKey::RETURN);
    // Three presses in both rounds, first as keys and then as clicks: one chooses the item, and
    // two are too many.
    for (const bool clicks : {false, true}) {
        game.Step(20);
        const GameView& view = GameView::GetInstance();
        const Ptr<TouchComponent> row = view.GetComponentId(GameView::ID_SEL);
        const std::array<int, 2> place = {row->x + row->width / 2, row->y + row->height / 2};
        if (clicks) {  // the first press chooses the item
            DoubleClick(game, MiddleOf(view, *row));
            Click(game, place[0], place[1]);
        } else {
            game.Hit(HostKey::RETURN, 3);
        }
        EXPECT_EQ(battle->GetLiveCommand()->type_, BattleCommand::TYPE_ITEM_SELECT);
        game.Hit(HostKey::ESCAPE);
    }
    // Time for a use that was started by mistake to take effect. With a stock of 1 it would show
    // as 0.
    game.Step(60);
    EXPECT_EQ(drink.GetNum(), 1);
}

TEST(KeyRest, NoPressPullsDownWhatNoArrowHasChosen) {
    Hurried game(PlayedIsland{.buildings = {{BENCH}}});
    const Ref<MapChip> bench = game.FindCell(BENCH);
    game.PointAt(*bench);
    game.Open(MakeRef<SubForm>(SubForm::TYPE_BUILD))->select_ = 1;  // "Remove"
    game.Step(20);
    // The first press enters the demolition, and the other two must not carry it out.
    game.Hit(HostKey::RETURN, 3);
    EXPECT_EQ(game.Island().state_, GameForm::STATE_DESTRUCT);
    game.Step(40);
    // A wait of 40 steps doesn't make this press count either. It takes an arrow, after which the
    // next Return pulls the bench down.
    game.Hit(HostKey::RETURN);
    EXPECT_EQ(bench->GetModelID(), BENCH) << "The cursor only happens to stand there.";
    for (const int key : {HostKey::UP, HostKey::RETURN}) game.Hit(key);
    EXPECT_NE(bench->GetModelID(), BENCH);
}

TEST(KeyRest, OnlyAPlotThatWasChosenIsPulledDown) {
    Hurried game(PlayedIsland{.buildings = {{BENCH}, {WELL}}});
    const Ref<MapChip> bench = game.FindCell(BENCH), well = game.FindCell(WELL);
    game.PointAt(*bench);
    game.Open(MakeRef<SubForm>(SubForm::TYPE_BUILD))->select_ = 1;  // "Remove"
    game.Step(20);
    game.Hit(HostKey::RETURN);
    game.Step(20);
    const auto placeOf = [&](std::array<int, 2> point) {
        const GameView& view = GameView::GetInstance();
        const float scale = view.GetScaleRatio() / 100;
        return std::array{view.GetX() + point[0] * scale, view.GetY() + point[1] * scale};
    };
    const auto [x, y] = game.OnScreen(*bench);
    DoubleClick(game, placeOf({x, y}));
    game.Step(10);
    EXPECT_EQ(bench->GetModelID(), BENCH) << "Not by a double click where the cursor happens to stand,";
    // The cursor is moved to the other building, so that a click on the bench and the place of the
    // cursor disagree.
    game.PointAt(*well);
    DoubleClick(game, placeOf(game.OnScreen(*bench)));
    game.Step(10);
    EXPECT_EQ(well->GetModelID(), WELL) << "nor when the cursor has gone on meanwhile,";
    EXPECT_EQ(bench->GetModelID(), BENCH);
    game.Tap(GameForm::VIEW_W / 2, GameView::GetInstance().GetGameHeight() - 10);
    EXPECT_EQ(bench->GetModelID(), BENCH) << "nor by a click on the bar.";
    // The bench has been clicked since the cursor stood on the well, so this double click finds it
    // chosen and goes through.
    DoubleClick(game, placeOf(game.OnScreen(*bench)));
    EXPECT_NE(bench->GetModelID(), BENCH);
}

TEST(KeyRest, ADoubleClickOnAPlotBuildsThere) {
    Builder game(PlayedIsland{.wood = 50});
    const Ref<MapChip> plot = game.FindFree(2);
    // The cursor starts on a neighbour, so the double click has to move it as well as build.
    game.PointAt(*game.Beside(*plot, 1));
    game.Island().BuildMode(HUT);
    game.Step(20);
    const auto [x, y] = game.OnScreen(*plot);
    const GameView& view = GameView::GetInstance();
    const float scale = view.GetScaleRatio() / 100;
    const Ref<SubForm> talk = SubForm::MakeTalkForm(Talk::TYPE_OPERATOR, "Hi", "");
    AppData::Push(talk);
    game.Step(20);
    // Falls on the very plot that is to be built on, but belongs to the talk. The double click
    // after it must work all the same.
    Click(game, x, y);  // closes it
    ASSERT_NE(game.Top(), talk);
    DoubleClick(game, {view.GetX() + x * scale, view.GetY() + y * scale});
    EXPECT_EQ(plot->GetModelID(), HUT);
}

TEST(KeyRest, AClickTooManyWhereAPathBeginsDoesNotEndItThere) {
    Builder game(PlayedIsland{.wood = 50});
    const Ref<MapChip> plot = game.FindFree(2);
    game.PointAt(*game.Beside(*plot, 1));
    game.Island().BuildMode(PATH);
    game.Step(20);
    const auto [x, y] = game.OnScreen(*plot);
    // The third click comes 10 steps after the second has begun the path, on the same plot. The
    // start must remain, and no wood may be spent.
    for (int click = 0; click < 3; click++) {  // the first one marks the plot, and the second begins the path
        Click(game, x, y);
        game.Step(10);
    }
    EXPECT_TRUE(game.Island().HasRoadStart());
    EXPECT_EQ(game.Wood(), 50);
}

TEST(KeyRest, ATalkAfterABattleStaysUntilItIsRead) {
    Hurried game(WithParty({}, 10));
    const Ref<BattleForm> battle = Meet({.foreground = true});
    game.Step(60);
    const Ref<SubForm> talk = game.Open(SubForm::MakeTalkForm(Talk::TYPE_OPERATOR, "Hi", ""));
    game.Hit(HostKey::RETURN, 3);
    EXPECT_EQ(game.Top(), talk);
    // Three presses left the talk open, but nine more at the same pace get through: the rest has
    // an end even for somebody who doesn't pause.
    game.Hit(HostKey::RETURN, 9);
    EXPECT_NE(game.Top(), talk) << "Who goes on pressing means the talk.";
}

TEST(KeyRest, BackMeansNoWhileSelectRests) {
    Hurried game;
    const Ref<SubForm> question = game.Open(SubForm::MakeDialog("?", SubForm::BUTTONSTR_HAI_IIE));
    game.Step(10);
    // After 10 steps Back already closes the question, as it chooses nothing that could do harm.
    game.Hit(HostKey::ESCAPE);
    EXPECT_NE(game.Top(), question) << "Or the next keys would answer it.";
}

TEST(KeyRest, WhoReadsTheTalkBeforeABattleFightsInTheSameRhythm) {
    RunningGame game(PlayedIsland{.hour = 9});
    AppData::Push(SubForm::MakeTalkForm(0, 0, 0));
    const Ref<BattleForm> battle = Meet({.foreground = true});
    // A steady beat of eight steps, with the key held for two. Up to 20 beats must carry the
    // player through the talk and into the action, so the rest may not swallow this pace.
    for (int i = 0; i < 20 && battle->state_ < BattleForm::STATE_ACTION; i++) {
        host::Input::GetInstance().KeyDown(HostKey::RETURN);
        game.Step(2);
        host::Input::GetInstance().KeyUp(HostKey::RETURN);
        game.Step(6);
    }
    EXPECT_GE(battle->state_, BattleForm::STATE_ACTION);
}

TEST(KeyRest, ClicksThatWereMeantForABattleOpenNothingAfterIt) {
    Hurried game(WithParty({}, 10));
    PointAtGrass(game);
    const Ref<BattleForm> battle = Meet({.foreground = true});
    game.Step(60);
    // What is still queued is cleared before the state is forced, or it could lead the battle
    // elsewhere.
    battle->script_.Clear();
    battle->command_.Clear();
    battle->ChangeState(BattleForm::STATE_BATTLE_END);
    battle->endState_ = BattleForm::END_STATE_WIN;
    // Clicks until the island is on top, so the click below is the first one after the battle and
    // part of the same row.
    game.StepUntil([&] { return game.IsOnIsland() || (Click(game, 120, 150), false); });
    const auto cursor = game.Island().GetCursor();
    Click(game, 120, 150);
    EXPECT_TRUE(game.IsOnIsland());
    EXPECT_EQ(game.Island().GetCursor(), cursor) << "Nor do they mark a plot.";
    const int camera = game.Island().camX_;
    game.Drag({120, 150}, {160, 150}, 5);
    EXPECT_NE(game.Island().camX_, camera) << "A drag is meant.";
    // Twelve steps pass per round. Within six rounds a click must count again and open the window
    // of the cell.
    for (int clicks = 0; clicks < 6 && game.IsOnIsland(); clicks++) {
        game.Step(6);
        Click(game, 120, 150);
    }
    EXPECT_EQ(game.TopType(), SubForm::TYPE_CHIP_INFO) << "So is a click in the end.";
}

TEST(KeyRest, ADoubleClickOnAPersonOnlyFollowsIt) {
    Hurried game;
    const Human& hero = *game.GetPlayer().human_;
    game.GetPlayer().EventFlagOn(Player::FLAG_EXPL_CUSTOMER_FOLLOW);
    game.StepUntil([&] { return hero.Visible(); });
    game.Drag({60, 80}, {110, 80}, 5);  // or the view wouldn't move
    game.Step(30);
    const GameView& view = GameView::GetInstance();
    const float scale = view.GetScaleRatio() / 100;
    const int x = hero.drawX_ + game.Island().GetViewOffsetX();
    // Aims above the point where the person is drawn, by its height and 15 more, and adds the
    // view's offset to get from the map to the screen.
    const int y = hero.drawY_ - hero.drawH_ / Human::HEIGHT_UNIT - 15 + game.Island().GetViewOffsetY();
    DoubleClick(game, {view.GetX() + x * scale, view.GetY() + y * scale});
    game.Step(5);
    EXPECT_TRUE(game.IsOnIsland());
    // The first click makes the camera follow, and the second must not open the person's window.
    EXPECT_EQ(game.Island().cameraMode_, GameForm::CAMERA_MODE_PURSUIT);
}

TEST(KeyRest, WhoLeavesABattleByMistakeCanGoBackAtOnce) {
    Hurried game(WithParty({}, 10));
    const Ref<BattleForm> battle = Meet({.foreground = true});
    game.StepUntil([&] { return battle->GetLiveCommand() || (game.Hit(HostKey::RETURN), false); });
    game.Step(20);
    const GamePad& pad = GamePad::GetInstance();
    const auto [x, y] = MiddleOf(pad, *pad.GetComponentId(GamePad::ID_SOFT2));
    const auto click = [&] {
        host::Input::GetInstance().TouchDown(0, x, y);
        game.Step(2);
        host::Input::GetInstance().TouchUp(0);
        game.Step(10);
    };
    click();
    EXPECT_EQ(game.TopType(), SubForm::TYPE_DIALOG);
    // Ten steps later and at the same place, Back must close the question that it has just opened,
    // without the wait that Select would need.
    click();
    EXPECT_EQ(game.Top(), battle);
}

TEST(KeyRest, AFledBattleAtSeaTellsThatThePartyIsBack) {
    Hurried game(WithParty({}, 10));
    const Ref<BattleForm> battle = Meet({.foreground = true});
    game.Step(60);
    battle->script_.Clear();
    battle->command_.Clear();
    battle->ChangeState(BattleForm::STATE_ESCAPE);
    // Reaching this condition is the check: pressing on after the escape has to lead to a dialog.
    game.StepUntil([&] {
        game.Hit(HostKey::RETURN);
        return game.TopType() == SubForm::TYPE_DIALOG;
    });
}

TEST(Keys, SelectShowsTheCursorBeforeItActsOnACell) {
    Hurried game;
    PointAtGrass(game);
    // Hides the cursor, so the first press has to spend itself on showing it. The second then
    // opens the cell's window.
    game.Island().cursorHideWait_ = 0;
    game.Hit(HostKey::RETURN);
    EXPECT_TRUE(game.IsOnIsland() && game.Island().IsPointing());
    game.Hit(HostKey::RETURN);
    EXPECT_EQ(game.TopType(), SubForm::TYPE_CHIP_INFO);
}

TEST(Keys, ADoubleEscapeOnTheTitleClosesOneWindowAndAsksNothing) {
    RunningGame game;
    int questions = 0;
    host::JavaTable::Set("varnu.android.plugin.Utility#showDialog", [&](const host::JavaArguments&) {
        questions++;
        return host::JavaValue(int{host::Dialogs::NO});
    });
    game.Press(Keys::Select);
    game.Top()->Push(MakeRef<SubForm>(SubForm::TYPE_HIGH_SCORE));
    game.Step(20);
    // Four steps apart: the first press closes the high scores, and the second must neither leave
    // the title nor ask whether to quit.
    for (int press = 0; press < 2; press++) {
        host::Input::GetInstance().KeyDown(HostKey::ESCAPE);
        host::Input::GetInstance().KeyUp(HostKey::ESCAPE);
        game.Step(4);
    }
    EXPECT_EQ(game.Top(), game.State().frmTitle_);
    EXPECT_EQ(questions, 0);
}

TEST(Keys, BackLeadsHomeFromAnotherIsland) {
    Hurried game;
    Player& player = game.GetPlayer();
    player.searchIslandIndex_ = 1;
    // Loads the map of the index set above, so it comes before the index is set back to the home
    // island. The other map is then shown although the index says home.
    player.LoadSearchMap();
    player.searchIslandIndex_ = player.GetHomeIsland()->id_;
    player.currentMapIndex_ = Player::MAP_SEARCH;
    player.UpdataMapInfo();
    game.Press(Keys::Soft2);
    game.Step(10);
    // Closes the menu that Soft2 has opened. The next one comes 16 steps later and is ignored, and
    // the last, after a longer pause, leads home.
    game.Hit(HostKey::ESCAPE);
    EXPECT_TRUE(game.IsOnIsland());
    game.Step(10);
    game.Hit(HostKey::ESCAPE);
    EXPECT_FALSE(player.IsCurrentMapIsHome()) << "It was one too many.";
    game.Step(30);
    game.Hit(HostKey::ESCAPE);
    EXPECT_TRUE(player.IsCurrentMapIsHome());
    EXPECT_TRUE(game.IsOnIsland());
    EXPECT_TRUE(game.questions.empty());
}

TEST(Keys, SelectFollowsAPersonAndTellsOnceThatMoreCanBeSeen) {
    Builder game(PlayedIsland{});
    const Ref<Human> hero = game.GetPlayer().human_;
    game.StepUntil([&] { return hero->Visible(); });
    // Both rounds start alike. The talk comes in the first, and in the second the person's window
    // opens straight away.
    for (const int first : {SubForm::TYPE_TALK, SubForm::TYPE_CHIP_INFO}) {
        game.Island().cameraMode_ = GameForm::CAMERA_MODE_NORMAL;
        game.Island().focus_ = hero;
        // The cursor counts as just shown, so the first press isn't used up by making it visible.
        game.Island().cursorHideWait_ = GameForm::CURSOR_HIDE_WAIT;
        game.Press(Keys::Select);
        // The first press may merely follow the person and leave the island on top. It then takes
        // another to open a window.
        if (game.IsOnIsland()) game.Press(Keys::Select);
        EXPECT_EQ(game.TopType(), first);
        game.PassWindows();
        EXPECT_EQ(game.Island().focus_ == hero, first == SubForm::TYPE_TALK);
    }
}

TEST(Keys, BackLetsGoOfWhoIsPointedAt) {
    Hurried game;
    const Ref<Human> hero = game.GetPlayer().human_;
    game.StepUntil([&] { return hero->Visible(); });
    game.Island().focus_ = hero;
    game.Step(40);
    ASSERT_EQ(game.Island().focus_, hero);
    // Back lets go of the person first, and doesn't ask about quitting with the same press.
    game.Hit(HostKey::ESCAPE);
    EXPECT_FALSE(game.Island().focus_);
    EXPECT_TRUE(game.questions.empty());
}

TEST(Keys, BackDoesNotAskAgainRightAfterTheAnswer) {
    Hurried game;
    int questions = 0;
    host::JavaTable::Set("varnu.android.plugin.Utility#showDialog", [&](const host::JavaArguments&) {
        questions++;
        // The player takes 4 seconds to answer. The rest has to count from the answer and not from
        // the question, or it would be over before the second press.
        host::Clock::Sleep(4000);
        return host::JavaValue(int{host::Dialogs::NO});
    });
    game.Step(60);
    game.Hit(HostKey::ESCAPE, 2);
    EXPECT_EQ(questions, 1);
}

TEST(Keys, BackAsksToLeaveTheIslandOnceItIsMeantAndNeverABattle) {
    Hurried game(WithParty({}, 10));
    game.Press(Keys::Soft2);
    // The first press closes the menu, and four more follow at six steps each. They are taken for
    // a hurried player's and ask nothing.
    game.Hit(HostKey::ESCAPE, 5);
    EXPECT_TRUE(game.IsOnIsland());
    EXPECT_TRUE(game.questions.empty());
    game.Step(30);
    game.Hit(HostKey::ESCAPE);
    EXPECT_EQ(game.questions, (std::vector<std::string>{"Saved. Quit the game?"}));

    const Ref<BattleForm> battle = Meet({.foreground = true});
    game.StepUntil([&] { return battle->GetLiveCommand() != nullptr || (game.Hit(HostKey::RETURN), false); });
    game.Step(30);
    game.Hit(HostKey::ESCAPE, 3);
    EXPECT_EQ(game.Top(), battle);
    // Still the one question from the island: three presses of Back in a battle end at the battle
    // again, and none asks to quit the game.
    EXPECT_EQ(game.questions.size(), 1U);
}

}  // namespace
}  // namespace sorel::game
