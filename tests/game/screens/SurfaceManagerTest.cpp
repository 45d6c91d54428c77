/*
 * Runs the game in windows of several sizes and checks where its view lies, how far it is
 * magnified, and which touch controls and banners appear. Each test sets the start size before it
 * builds a RunningGame. The surfaces are singletons that are read after the game has been stepped,
 * since buttons are registered frame by frame. Touches are sent in window pixels, so a button's
 * own coordinates are converted before it is pressed.
 */
#include <gtest/gtest.h>

#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "game/battle/Arena.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameBanner.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/start/TitleForm.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"
#include "host/java/JavaTable.h"

namespace sorel::game {
namespace {

// The size is static and carries over from test to test, so each one sets its own. Once a game
// runs, Screen::Turn changes the size instead.
void ChooseWindow(int width, int height) {
    host::Screen::startWidth = width;
    host::Screen::startHeight = height;
}

// In the middle of a button that was registered in the last frame.
void TapButton(RunningGame& game, const SurfaceBase& surface, Ptr<TouchComponent> area) {
    ASSERT_TRUE(area);
    // The ratio is in percent: at 200, a button at x 10 with width 20 is hit (10 + 10) * 2 = 40
    // pixels right of the surface's edge.
    const float scale = surface.GetScaleRatio() / 100;
    host::Input& input = host::Input::GetInstance();
    input.TouchDown(0, surface.GetX() + (area->x + area->width / 2) * scale,
                    surface.GetY() + (area->y + area->height / 2) * scale);
    game.Step(2);
    input.TouchUp(0);
    game.Step(3);
}

void TapPad(RunningGame& game, int id) {
    TapButton(game, GamePad::GetInstance(), GamePad::GetInstance().GetComponentId(id));
}

struct Window {
    const char* name;
    int width, height;
    int padMode;
    // x, y, width and height in window pixels. The view can be wider than the window: at 300
    // percent, 1366 isn't a multiple of 3, and 1368 = 456 * 3 is the next one.
    std::array<int, 4> view;
    int titleRatio, islandRatio;
    bool showsBanner;
};

struct SurfaceLayout : testing::TestWithParam<Window> {};

TEST_P(SurfaceLayout, FitsTheWindowAndItsSoftKeysWork) {
    const Window& window = GetParam();
    ChooseWindow(window.width, window.height);
    RunningGame game;
    game.Press(Keys::Select);
    game.SavePicture(std::string("title-") + window.name);
    const GameView& view = GameView::GetInstance();
    EXPECT_EQ(GamePad::GetInstance().GetMode(), window.padMode);
    EXPECT_EQ((std::array{view.GetX(), view.GetY(), view.GetWidth(), view.GetHeight()}), window.view);
    EXPECT_EQ(view.GetScaleRatio(), window.titleRatio);
    EXPECT_EQ(GameBanner::GetInstance().current_ == GameBanner::FRIEND_BANNER, window.showsBanner);

    game.Press(Keys::Select);
    game.SavePicture(std::string("slots-") + window.name);
    EXPECT_FALSE(GamePad::GetInstance().GetComponentId(GamePad::ID_SOFT1));  // it has no label here
    game.Step(5);
    TapPad(game, GamePad::ID_SOFT2);
    EXPECT_EQ(game.State().frmTitle_->state_, TitleForm::STATE_MENU);

    // The island replaces the title in the same window, so only the form can account for a new
    // ratio, such as 200 after 300 in the laptop row.
    game.Play({.money = 12345, .food = 7});
    game.StepIsland(10);
    game.SavePicture(std::string("island-") + window.name);
    EXPECT_EQ(view.GetScaleRatio(), window.islandRatio);
}

// With the plain pad the view gives up height, 854 - 686 = 168 and 640 - 494 = 146 pixels; with
// the overlapping pad it takes the full height.
INSTANTIATE_TEST_SUITE_P(
    Windows, SurfaceLayout,
    testing::Values(Window{"upright", 480, 854, GamePad::MODE_PLAIN, {0, 0, 480, 686}, 200, 200, true},
                    Window{"low", 480, 640, GamePad::MODE_PLAIN, {0, 0, 480, 494}, 200, 200, true},
                    Window{"stout", 800, 600, GamePad::MODE_OVERLAP, {0, 0, 800, 600}, 200, 200, false},
                    Window{"laptop", 1366, 768, GamePad::MODE_OVERLAP, {0, 0, 1368, 768}, 300, 200, false},
                    Window{"wide", 1920, 1080, GamePad::MODE_OVERLAP, {0, 0, 1920, 1080}, 400, 300, false}),
    [](const auto& info) { return info.param.name; });

// The world's point in the middle of the view.
std::array<int, 2> GetMiddle(const GameForm& island) {
    // The game's width and height change with window and ratio, so the camera has to move for this
    // point to stay. Halving odd sizes rounds down, hence the tolerance of 1 in the test.
    return {island.camX_ + island.GetGameWidth() / 2, island.camY_ + island.GetGameHeight() / 2};
}

TEST(SurfaceLayoutTurned, TheIslandKeepsItsMiddleAlsoThroughABattle) {
    ChooseWindow(1280, 720);
    RunningGame game(WithParty({WELLYHOP}, 10));
    const GameForm& island = *game.State().frmGame_;
    const auto middle = GetMiddle(island);
    const auto expectMiddle = [&](const char* when) {
        const auto now = GetMiddle(island);
        EXPECT_NEAR(now[0], middle[0], 1) << when;
        EXPECT_NEAR(now[1], middle[1], 1) << when;
    };
    host::Screen& screen = host::Screen::GetInstance();
    for (const auto& [width, height] : {std::pair{1920, 1080}, {720, 1280}, {1001, 777}}) {
        screen.Turn(width, height);
        game.Step(2);
        expectMiddle("after a turn");
    }

    const Ref<BattleForm> battle = Meet({.foreground = true});
    const GameView& view = GameView::GetInstance();
    // The window is still 1001 x 777 from the last turn. The island's ratio holds while the intro
    // closes, and the battle's own has begun when it opens.
    game.StepUntil([&] { return battle->processStep_ == BattleForm::INTRO_CLOSE; });
    EXPECT_EQ(view.GetScaleRatio(), 200);
    game.StepUntil([&] { return battle->processStep_ == BattleForm::INTRO_OPEN; });
    EXPECT_EQ(view.GetScaleRatio(), 300);
    screen.Turn(2560, 1440);
    game.Step(2);
    EXPECT_EQ(view.GetScaleRatio(), 600);
    FormManager::GetInstance().ChangeCurrentForm(game.State().frmGame_);
    game.Step(2);
    EXPECT_EQ(view.GetScaleRatio(), 400);
    expectMiddle("after a battle");

    // A touch held during a turn is dropped, although no TouchUp has come.
    host::Input::GetInstance().TouchDown(0, 300, 300);
    game.Step(2);
    EXPECT_TRUE(view.IsTouch());
    screen.Turn(1280, 720);
    game.Step(2);
    EXPECT_FALSE(view.IsTouch());
}

TEST(GamePad, TheSwitchBringsTheDirectionKeysAndIsKept) {
    ChooseWindow(480, 854);
    RunningGame game;
    game.Press(Keys::Select);
    TapPad(game, GamePad::ID_PAD_ON);
    game.SavePicture("full-pad");
    // LoadSystem reads the system save back, so the stored mode is checked and not the one left in
    // memory.
    game.State().LoadSystem();
    EXPECT_EQ(game.State().sysSave_->ints[SYSSAVEI_PADMODE], GamePad::MODE_FULL);

    const TitleForm& title = *game.State().frmTitle_;
    TapPad(game, GamePad::ID_SELECT);
    EXPECT_EQ(title.state_, TitleForm::STATE_SAVESLOT);
    TapPad(game, GamePad::ID_RIGHT);
    EXPECT_EQ(title.selectSave_, 1);
    TapPad(game, GamePad::ID_PAD_OFF);
    EXPECT_EQ(GamePad::GetInstance().GetMode(), GamePad::MODE_PLAIN);
}

TEST(SideKeys, SlideInBesideTheGameAndPressKeys) {
    ChooseWindow(1280, 720);
    RunningGame game;
    game.Press(Keys::Select);
    GameView& view = GameView::GetInstance();
    EXPECT_FALSE(view.GetComponentId(GameView::ID_SIDE_KEY));
    for (int click = 0; click < 2; click++) {  // the second half of a double click doesn't close them
        // The button is looked up anew for each tap, because TapButton steps the game and the
        // areas are registered again.
        TapButton(game, view, view.GetComponentId(GameView::ID_SIDE_PAD_OPEN));
    }
    game.Step(5);
    game.SavePicture("side-keys");
    // What DESIGN_SIZE leaves of the width is split into two equal bands. The right key must end
    // within the left band and Select must start in the right one, so that neither covers the
    // game.
    const int band = (view.GetGameWidth() - GameView::DESIGN_SIZE) / 2;
    EXPECT_EQ(view.GetSidePadX(), band);
    EXPECT_LE(GameView::GetRect(*view.GetComponent(GameView::ID_SIDE_KEY, Canvas::KEYID_RIGHT)).Right(), band);
    EXPECT_GE(view.GetComponent(GameView::ID_SIDE_KEY, Canvas::KEYID_SELECT)->x, band + GameView::DESIGN_SIZE);
    TapButton(game, view, view.GetComponent(GameView::ID_SIDE_KEY, Canvas::KEYID_DOWN));
    EXPECT_EQ(game.State().frmTitle_->selMenu_, TitleForm::MENU_HIGH_SCORE);
    // Lifting the finger must also release the key, or the game would go on seeing Down held.
    EXPECT_FALSE(Canvas::GetInstance().CheckKeyState(Canvas::KEY_DOWN));
}

TEST(GameBanner, ItsOnlyPictureStaysWithoutAGap) {
    ChooseWindow(480, 854);
    RunningGame game(RunningGame::AT_TITLE);
    for (int frame = 0; frame < 21 * 20; frame++) {
        game.Step();
        ASSERT_EQ(GameBanner::GetInstance().current_, GameBanner::FRIEND_BANNER) << frame;
    }
}

TEST(GameBanner, MakesWayForAnAdvert) {
    ChooseWindow(480, 854);
    static bool started = false;
    const std::string banner = "varnu.android.plugin.ad.AdMobView#";
    host::JavaTable::Set(banner + "start", [](const host::JavaArguments&) { return started = true; });
    // Both questions get the same answer: the advert counts as loaded as soon as it has been
    // started.
    for (const char* question : {"isStart", "isLoad"}) {
        host::JavaTable::Set(banner + question, [](const host::JavaArguments&) { return started; });
    }
    RunningGame game;
    EXPECT_FALSE(started);
    game.Step(10 * 20);
    EXPECT_TRUE(started);
    EXPECT_EQ(GameBanner::GetInstance().current_, GameBanner::NO_BANNER);

    Config::ADMOB_ENABLE = false;
    Canvas::GetInstance().UpdateAdMobView();
    EXPECT_FALSE(Canvas::GetInstance().GetAdMobView());
    EXPECT_EQ(Canvas::GetAdUnitId("@ja japan @en  world"), "world");
}

}  // namespace
}  // namespace sorel::game
