/*
 * Checks how the cursor, the camera and the zoom answer to keys, finger, mouse and wheel. A test
 * reads a position from the island, sends input over a counted number of frames and compares the
 * difference, with some tolerance where the map glides or people walk. Dragging to the right
 * lowers camX_, so its change is taken as before minus after. Touches mostly come in through the
 * host like a player's, and the frames between them count, since a map may still be coasting or a
 * window opening.
 */
#include "game/island/map/WorldMap.h"
#include "game/state/data/Area.h"
#include "game/subscreens/building/Builder.h"

namespace sorel::game {
namespace {

TEST(Cursor, GathersSpeedWhileAnArrowIsHeld) {
    Builder game(PlayedIsland{});
    game.PointAt(*game.FindCell(PEN));
    Canvas::GetInstance().KeyDown(Canvas::KEY_LEFT, true);
    // Four frames with 3 each, then 6 up to the 21st frame, then 12. Each frame is compared, so a
    // change of speed that comes one frame early or late fails.
    std::vector<int> steps, expected(4, 3);
    expected.resize(21, 6);
    expected.push_back(12);
    while (steps.size() < expected.size()) {
        const int before = game.Island().GetCursor()[0];
        game.Step();
        steps.push_back(before - game.Island().GetCursor()[0]);
    }
    EXPECT_EQ(steps, expected);
}

TEST(Cursor, FindsRaisedGroundThatCoversTheCellBehind) {
    Builder game(PlayedIsland{});
    const Ref<MapChip> behind = game.FindFree(2), front = game.Beside(*behind, 1);
    // The front cell is raised above the one behind, so its top is drawn over that cell's ground.
    behind->building_->height_ = 1;
    front->building_->height_ = 3;
    const GameForm::XY top{front->GetDrawX() + 25, front->GetDrawHeightY() + 15};
    // The flat grid must give another cell for this point, or the test would pass without any
    // regard to height.
    ASSERT_NE(Map::GetCellLocation(top[0], top[1]), (GameForm::XY{front->GetAX(), front->GetAY()}));
    // With this setting at 1 the point means the raised cell that is seen there; with 0 it
    // doesn't.
    game.State().sysSave_->ints[SYSSAVEI_CUR_SELECT_TYPE] = 1;
    EXPECT_EQ(game.Island().GetChipAt(top), front);
    game.State().sysSave_->ints[SYSSAVEI_CUR_SELECT_TYPE] = 0;
    EXPECT_NE(game.Island().GetChipAt(top), front);
}

TEST(Touch, ADragMovesTheMapCoastsOnAndOpensNothing) {
    Builder game(PlayedIsland{});
    game.PointAt(*game.FindCell(PEN));
    const int before = game.Island().camX_;
    game.Drag({60, 80}, {110, 80}, 5);
    game.Step(10);
    EXPECT_TRUE(game.IsOnIsland());
    // The finger moves 50 and the map follows; in the ten frames after it lifts, the map coasts on
    // by about 22.
    EXPECT_NEAR(before - game.Island().camX_, 50 + 22, 3);
}

TEST(Touch, ThePinchRestsAtFullSize) {
    Builder game(PlayedIsland{});
    TouchEvent pinch(TouchEvent::TYPE_PINCH, GameView::GetInstance().GetComponentId(GameView::ID_CAMERA));
    // The numbers fit a running sum with 20 of slack on each side of 100. 110 rests at 100; 30
    // more makes 140 and shows 120; 140 more is held at 220 and shows 200; 150 less makes 70 and
    // shows 90.
    for (const auto& [change, zoom] : {std::pair{10, 100}, {30, 120}, {140, 200}, {-150, 90}}) {
        pinch.pinch = change;
        game.Island().OnTouchEvent(pinch);
        EXPECT_EQ(game.Island().GetScale(), zoom);
    }
}

TEST(Wheel, EachNotchZoomsAndNoneJumpsOverFullSize) {
    Builder game(PlayedIsland{});
    // Sends the notches together and returns the zoom once the frames have run.
    const auto turn = [&](float notches, int frames = 3) {
        host::Input::GetInstance().Wheel(notches);
        game.Step(frames);
        return game.Island().GetScale();
    };
    EXPECT_EQ(turn(-1), 90);
    EXPECT_EQ(turn(-1), 80);
    // Three notches from 80 would lead to 110, but a turn that reaches 100 stops there. Two down
    // from 110 stop there as well.
    EXPECT_EQ(turn(3), 100);
    EXPECT_EQ(turn(1), 110);
    EXPECT_EQ(turn(-2), 100);
    EXPECT_EQ(turn(-1), 90);
    // Turns that follow each other frame by frame must all count: with the last one, four notches
    // lead from 90 over 100 to 130.
    for (int i = 0; i < 3; i++) turn(1, 1);
    EXPECT_EQ(turn(1), 130);
    // On the chart the wheel must leave the island's zoom alone, so the value is read after
    // switching back.
    game.Island().mode_ = GameForm::MODE_MAP;
    turn(1);
    game.Island().mode_ = GameForm::MODE_MAIN;
    EXPECT_EQ(game.Island().GetScale(), 130) << "The chart has one size.";
}

TEST(Keys, TheZoomRestsAtFullSizeWhileItsKeyIsHeldAndLeavesItWithTheNextPress) {
    Builder game(PlayedIsland{});
    const auto press = [&](int key, int frames) {
        host::Input::GetInstance().KeyDown(key);
        game.Step(frames);
        host::Input::GetInstance().KeyUp(key);
        game.Step(3);
        return game.Island().GetScale();
    };
    // A short press leads away from 100 in either direction. The opposite key, held for 8 frames,
    // comes back and must not run past 100.
    for (const auto& [away, back] : {std::pair{'+', '-'}, {'-', '+'}}) {
        const int change = press(away, 2) - 100;
        EXPECT_EQ(change > 0, away == '+');
        // Needed for the way down, where a change of 0 would satisfy the line above.
        EXPECT_NE(change, 0);
        EXPECT_EQ(press(back, 8), 100);
    }
}

TEST(Touch, AResidentIsFollowedAndThenShowsItsHouse) {
    Builder game(PlayedIsland{});
    Human& hero = *game.GetPlayer().human_;
    game.Step(5);
    game.StepUntil([&] { return hero.Visible(); });
    // Works out the place anew for each tap, because both the person and the camera move. It aims
    // at the body, 15 above the feet, and takes the height of the ground into account.
    const auto tapHero = [&] {
        game.Tap(hero.drawX_ + game.Island().GetViewOffsetX(),
                 hero.drawY_ - hero.drawH_ / Human::HEIGHT_UNIT - 15 + game.Island().GetViewOffsetY());
    };
    tapHero();
    EXPECT_EQ(game.TopType(), SubForm::TYPE_TALK) << "The first time it is explained.";
    game.PassWindows();
    EXPECT_EQ(game.Island().focus_, &hero);
    EXPECT_EQ(game.Island().cameraMode_, GameForm::CAMERA_MODE_PURSUIT);
    game.Step(10);
    // While he is followed, the cursor stays near him as he walks.
    EXPECT_NEAR(game.Island().GetCursor()[0], hero.x_, 6);
    game.Tap(120, GameView::GetInstance().GetGameHeight() - 10);  // the bar with the name means nothing behind it
    EXPECT_EQ(game.Island().focus_, &hero);
    game.Step(10);
    // Tapping the person who is already followed opens the window of his house.
    tapHero();
    ASSERT_EQ(game.TopType(), SubForm::TYPE_CHIP_INFO);
    EXPECT_EQ(game.TopScreen()->chip_, hero.GetHouseChip());
}

TEST(Touch, ADragThatAWindowBreaksOffLeavesNoMark) {
    Builder game(PlayedIsland{});
    host::Input& input = host::Input::GetInstance();
    const GameView& view = GameView::GetInstance();
    game.Step(20);
    input.TouchDown(0, view.GetX() + 200, view.GetY() + 200);
    // Moves the finger while it stays down, so that the island is in the middle of a drag when the
    // window opens.
    for (int x = 200; x < 260; x += 20) {
        game.Step();
        input.TouchMove(0, view.GetX() + x, view.GetY() + 200);
    }
    ASSERT_TRUE(game.Island().IsPointing());
    // The finger lifts while the dialog is on top, so the island doesn't get the end of its drag.
    // The mark must still be gone after a few times the usual wait.
    game.Open(SubForm::MakeDialog("Hi"));
    input.TouchUp(0);
    game.PassWindows();
    game.Step(5 * GameForm::CURSOR_HIDE_WAIT);
    EXPECT_FALSE(game.Island().IsPointing());
}

TEST(Touch, AboveAPersonsHatAMouseMeansTheHouse) {
    Builder game(PlayedIsland{});
    Human& hero = *game.GetPlayer().human_;
    game.StepUntil([&] { return hero.Visible(); });
    // The same point, 28 above the person's place, is asked for twice. Only the kind of pointer
    // changes: a finger reaches that far, a mouse doesn't.
    const auto hitsAboveHat = [&] {
        return GameForm::CheckTouchHuman(hero, {hero.drawX_, hero.drawY_ - hero.drawH_ / Human::HEIGHT_UNIT - 28});
    };
    EXPECT_TRUE(hitsAboveHat()) << "A finger covers both.";
    // Any movement of the mouse makes it the pointer in use.
    host::Input::GetInstance().MouseMove(1, 1);
    game.Step();
    EXPECT_FALSE(hitsAboveHat());
}

TEST(Touch, AnUnexploredAreaOffersItsCourses) {
    Builder game(PlayedIsland{});
    const Ref<MapChip> area = game.Home().areaParent_[0];
    game.PointAt(*area);
    // The cursor already stands on the area, so a single tap opens its courses.
    game.TapCell(*area);
    ASSERT_EQ(game.TopType(), SubForm::TYPE_AREA_SELECT);
    EXPECT_EQ(game.TopScreen()->chip_, area);
}

TEST(Keys, TheChartIsChosenPointsAtHomeAndIsLeft) {
    Builder game(PlayedIsland{.flags = {Player::FLAG_WORLD_MAP_OK}});
    // Opens the choice of maps, goes to the chart and takes it.
    game.Press(Keys::Soft1);
    game.Press(Keys::Left);
    game.Press(Keys::Select);
    ASSERT_EQ(game.Island().state_, GameForm::STATE_MAP);
    game.Press(Keys::Select);  // shows the cursor
    game.Press(Keys::Select);
    ASSERT_EQ(game.TopType(), SubForm::TYPE_ISLAND_INFO);
    game.TopScreen()->Pop();
    game.Step(3);
    game.Press(Keys::Soft2);
    EXPECT_EQ(game.Island().state_, GameForm::STATE_MAIN);
    // Back on the island the cursor must stand at home, not where it was on the chart.
    EXPECT_EQ(Map::GetCellLocation(game.Island().GetCursor()[0], game.Island().GetCursor()[1])[0],
              game.GetPlayer().human_->homeX_);
}

TEST(Touch, TheChartStaysWhereItIsWhenAnIslandsWindowCloses) {
    Builder game(PlayedIsland{.flags = {Player::FLAG_WORLD_MAP_OK}});
    GameForm& island = game.Island();
    game.Press(Keys::Soft1);
    game.Press(Keys::Left);
    game.Press(Keys::Select);
    game.Step(20);
    // Takes the chart away from its first position, so that a jump back to it would show.
    game.Drag({60, 80}, {110, 120}, 5);
    // Lets the chart coast to rest; a camera read too soon would differ from the later one even
    // without a jump.
    game.Step(60);
    const GameForm::XY camera{island.camX_, island.camY_};
    const Ref<WorldChip> home = game.State().worldMap_->GetParentChip(*game.GetPlayer().GetHomeIsland());
    game.Tap(home->GetDrawX() + island.GetViewOffsetX(), home->GetDrawY() + island.GetViewOffsetY());
    game.Step(10);
    ASSERT_EQ(game.TopType(), SubForm::TYPE_ISLAND_INFO);
    game.Press(Keys::Soft2);
    game.Step(20);
    EXPECT_EQ((GameForm::XY{island.camX_, island.camY_}), camera);
}

TEST(Touch, AnAreasPinMeansThatArea) {
    Builder game(PlayedIsland{});
    const Ref<MapChip> area = game.Home().areaParent_[0];
    // A point above the area's cell, where the ground alone belongs to another cell. It means the
    // area only once searchEnd_ is set.
    const GameForm::XY pin{area->GetDrawX() + 30, area->GetDrawHeightY() - 14};
    EXPECT_NE(game.Island().GetSeenChip(pin), area);
    area->GetArea()->searchEnd_ = YES;
    EXPECT_EQ(game.Island().GetSeenChip(pin), area);
}

TEST(Touch, ABuildingHeldAtTheEdgeScrollsTheMapAndBuildsNothing) {
    Builder game(PlayedIsland{});
    const Ref<MapChip> plot = game.Beside(*game.FindCell(HUT), 1);
    game.Island().BuildMode(HUT);
    game.PointAt(*plot);
    game.Step(5);
    const int camera = game.Island().camX_, wood = game.Wood();
    // Forty small steps lead from the plot to x 3 at the left edge. There the map scrolls by
    // itself, and lifting the finger must not count as a click that builds.
    game.Drag(game.OnScreen(*plot), {3, game.OnScreen(*plot)[1]}, 40);
    EXPECT_LT(game.Island().camX_, camera - 10);
    EXPECT_EQ(game.Wood(), wood);
}

TEST(Touch, APlotInViewIsClickedTwiceWhereItIs) {
    Builder game(PlayedIsland{.wood = 50});
    GameForm& island = game.Island();
    const Ref<MapChip> plot = game.FindFree(2);
    game.PointAt(*game.Beside(*plot, 1));
    island.BuildMode(HUT);
    game.Step(5);
    // Remembered to show that the tap brings the cursor to the plot without scrolling the map
    // under the finger.
    const std::array<int, 2> place = game.OnScreen(*plot);
    game.TapCell(*plot);
    EXPECT_EQ(island.GetCursorChip(), plot);
    EXPECT_EQ(game.OnScreen(*plot), place);

    // Arrows and zoom go on from there.
    const int camera = island.camX_, cursor = island.GetCursor()[0];
    game.Press(Keys::Right);
    // The cursor and the camera move by the same amount, so the cursor keeps its place on the
    // screen.
    EXPECT_EQ(island.GetCursor()[0] - cursor, island.camX_ - camera);
    // Brings the cursor back to the plot, so that the tap after it is the second click and builds.
    game.Press(Keys::Left);
    game.TapCell(*plot);
    EXPECT_EQ(plot->GetModelID(), HUT);
}

TEST(Touch, FromBeyondTheShoreAnArrowMovesTheMapByAStep) {
    Builder game(PlayedIsland{});
    GameForm& island = game.Island();
    island.BuildMode(HUT);
    game.Step(5);
    game.TapCell(*game.FindFree());
    // The camera is held at the edge of its range, far from the cursor. The arrow must move the
    // map from there by at most 10, not jump back to the cursor.
    island.SetCameraPosition(9999, 9999);  // as far as it can be dragged
    const GameForm::XY before{island.camX_, island.camY_};
    game.Press(Keys::Up);
    EXPECT_EQ(island.camX_, before[0]);
    EXPECT_NEAR(island.camY_, before[1], 10);
}

TEST(Touch, ASlowDragKeepsUpWithTheFingerAtAnyZoom) {
    Builder game(PlayedIsland{});
    // The finger moves one pixel a frame, which at 200 is half a unit of the map. Fractions have
    // to add up: 60 pixels make 30 units at 200 and 40 at 150.
    for (const int zoom : {200, 150}) {
        game.Island().SetScale(zoom);
        game.PointAt(*game.FindCell(PEN));
        const int before = game.Island().camX_;
        game.Drag({60, 80}, {120, 80}, 60);
        EXPECT_NEAR(before - game.Island().camX_, 60 * 100 / zoom, 4) << zoom;
    }
}

TEST(Touch, TheChartIsChosenByATap) {
    Builder game(PlayedIsland{.flags = {Player::FLAG_WORLD_MAP_OK}});
    game.Press(Keys::Soft1);
    // The touch area is registered by the row in the list of maps, so the row of the chart is
    // looked up first.
    const int entry = AppData::Search(game.Island().mapSelectList_, int{Player::MAP_TYPE_WORLD});
    game.TapArea(GameView::ID_DLGSEL, SubForm::Tv(GameView::VALUE_GAME_MAP_CHANGE_SELECT, entry));
    game.Step(2);
    ASSERT_EQ(game.Island().state_, GameForm::STATE_MAP);
    // The cursor must start on an island of the chart and not on open sea.
    EXPECT_TRUE(game.State().worldMap_->GetParentChip(game.Island().GetCursorWorldChip()));
}

}  // namespace
}  // namespace sorel::game
