#include <gtest/gtest.h>

#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "game/RunningGame.h"
#include "game/screens/shell/GameBanner.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/start/TitleForm.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"
#include "host/java/JavaTable.h"

namespace sorel::game {
namespace {

void ChooseWindow(int width, int height) {
    host::Screen::startWidth = width;
    host::Screen::startHeight = height;
}

// In the middle of a button that was registered in the last frame.
void TapButton(RunningGame& game, const SurfaceBase& surface, Ptr<TouchComponent> area) {
    ASSERT_TRUE(area);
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
    std::array<int, 4> view;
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
    EXPECT_EQ(GameBanner::GetInstance().current_ == GameBanner::FRIEND_BANNER, window.showsBanner);

    game.Press(Keys::Select);
    game.SavePicture(std::string("slots-") + window.name);
    EXPECT_FALSE(GamePad::GetInstance().GetComponentId(GamePad::ID_SOFT1));  // it has no label here
    TapPad(game, GamePad::ID_SOFT2);
    EXPECT_EQ(game.State().frmTitle_->state_, TitleForm::STATE_MENU);

    game.Play({.money = 12345, .food = 7});
    game.StepIsland(10);
    game.SavePicture(std::string("island-") + window.name);
}

INSTANTIATE_TEST_SUITE_P(Windows, SurfaceLayout,
                         testing::Values(Window{"upright", 480, 854, GamePad::MODE_PLAIN, {0, 0, 480, 685}, true},
                                         Window{"low", 480, 600, GamePad::MODE_PLAIN, {0, 0, 480, 480}, true},
                                         Window{"stout", 800, 600, GamePad::MODE_OVERLAP, {0, 0, 800, 600}, false},
                                         Window{"wide", 1280, 720, GamePad::MODE_OVERLAP, {0, 0, 1280, 720}, false}),
                         [](const auto& info) { return info.param.name; });

TEST(GamePad, TheSwitchBringsTheDirectionKeysAndIsKept) {
    ChooseWindow(480, 854);
    RunningGame game;
    game.Press(Keys::Select);
    TapPad(game, GamePad::ID_PAD_ON);
    game.SavePicture("full-pad");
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
    TapButton(game, view, view.GetComponentId(GameView::ID_SIDE_PAD_OPEN));
    game.Step(5);
    game.SavePicture("side-keys");
    const int band = (view.GetGameWidth() - GameView::DESIGN_SIZE) / 2;
    EXPECT_EQ(view.GetSidePadX(), band);
    EXPECT_LE(GameView::GetRect(*view.GetComponent(GameView::ID_SIDE_KEY, Canvas::KEYID_RIGHT)).Right(), band);
    EXPECT_GE(view.GetComponent(GameView::ID_SIDE_KEY, Canvas::KEYID_SELECT)->x, band + GameView::DESIGN_SIZE);
    TapButton(game, view, view.GetComponent(GameView::ID_SIDE_KEY, Canvas::KEYID_DOWN));
    EXPECT_EQ(game.State().frmTitle_->selMenu_, TitleForm::MENU_HIGH_SCORE);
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
