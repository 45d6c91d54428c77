/*
 * Adds to RunningGame the moves that the building and cursor tests share: finding cells on the
 * home island, pointing at them, and tapping, dragging or walking through menus as a player would.
 * A test usually finds a cell, brings the cursor there with PointAt and then presses or taps.
 * Screen positions come from OnScreen, which reads the camera when it is called, so they hold only
 * until the map moves. The helpers run frames themselves, and those that assert end only
 * themselves on failure, not the calling test.
 */
#pragma once

#include <gtest/gtest.h>

#include "game/RunningGame.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Survival.h"
#include "game/subscreens/SubForm.h"
#include "host/input/Input.h"

namespace sorel::game {

// Rows of the cell models.
enum : int {
    BEACH = 2,
    PATH = 30,
    WELL = 34,
    GRANARY = 36,
    BENCH = 42,
    HUT = 43,
    COTTAGE = 44,
    PEN = 46,
    LAB = 49,
    STORE = 51,
    AGENCY = 52,
    EXCHANGE = 53,
    DOJO = 54,
    POTATOES = 55,
    GRILL = 74
};

// A running game, with a player's hands.
class Builder : public RunningGame {
public:
    using RunningGame::RunningGame;

    GameForm& Island() { return *State().frmGame_; }
    Map& Home() { return *GetPlayer().GetHomeMap(); }
    int Wood() { return GetPlayer().GetResearchPoint(Player::WOOD); }
    // -1 stands for no window on top, so callers can compare without a null check.
    int TopType() { return TopScreen() ? TopScreen()->type_ : -1; }

    // Cells that belong to an area are passed over. Null if no other cell has the model.
    Ref<MapChip> FindCell(int model) {
        for (const Ref<MapChip>& chip : Home().AllChips()) {
            if (chip->GetModelID() == model && !chip->GetArea()) return chip;
        }
        return nullptr;
    }
    // The first of so many cells in a row on which a hut may be built.
    Ref<MapChip> FindFree(int length = 1) {
        for (const Ref<MapChip>& chip : Home().AllChips()) {
            int free = 0;
            // The run is counted from this cell on and ends where Beside gives no cell or a hut
            // can't stand.
            while (free < length && Beside(*chip, free) && Beside(*chip, free)->CheckBuild(&State().chipModel_[HUT]))
                free++;
            if (free == length) return chip;
        }
        return nullptr;
    }
    Ref<MapChip> Beside(const MapChip& chip, int cells) {
        return Home().GetAryMapChip(chip.GetAX() + cells, chip.GetAY());
    }
    // Only the first tool of that type is found; without one nothing happens.
    void GiveTool(int type) {
        for (Survival& tool : State().survivalList_) {
            if (tool.searchPlace_ == type) return tool.Find();
        }
    }

    void PointAt(const MapChip& chip) {
        // Drops what an earlier drag left behind and marks the plot as chosen, so that the next
        // Select acts on it. The offsets 30 and 15 lead to the middle of the cell.
        Island().drugEndPos_.reset();
        Island().isPlotChosen_ = true;
        Island().SetCursor(chip.GetDrawX() + 30, chip.GetDrawHeightY() + 15);
        Step();
    }
    void SelectAt(const MapChip& chip) {
        PointAt(chip);
        Press(Keys::Select);
    }
    std::array<int, 2> OnScreen(const MapChip& chip) {
        return {chip.GetDrawX() + 30 + Island().GetViewOffsetX(),
                chip.GetDrawHeightY() + 15 + Island().GetViewOffsetY()};
    }
    void TapTopBar() {
        Step(5);
        Tap(120, 10);
    }
    void TapCell(const MapChip& chip) { Tap(OnScreen(chip)[0], OnScreen(chip)[1]); }
    void TapArea(int id, int value = 0) {
        Step(4);
        const Ptr<TouchComponent> area = GameView::GetInstance().GetComponent(id, value);
        ASSERT_TRUE(area) << "no touch area " << id << " with the value " << value;
        Tap(area->x + area->width / 2, area->y + area->height / 2);
    }
    // A window must be open, as the entry's row is looked up in its menus_. The main menu and the
    // others register their touch areas under different ids and values.
    void TapEntry(int menuId) {
        Step(4);
        const bool main = TopType() == SubForm::TYPE_MAIN_MENU;
        TapArea(main ? GameView::ID_MAINMENU : GameView::ID_SUBMENU,
                SubForm::Tv(main ? GameView::VALUE_MAIN_MENU_FOCUS : GameView::VALUE_SELECT,
                            TopScreen()->menus_.IndexOf(menuId)));
    }
    // In equal steps, one in each frame; the finger lifts at once after the last.
    void Drag(std::array<int, 2> from, std::array<int, 2> to, int steps) {
        const GameView& view = GameView::GetInstance();
        host::Input& input = host::Input::GetInstance();
        for (int i = 0; i <= steps; i++) {
            // Turns a point of the game into one of the host, with the scale in percent; the half
            // aims at the middle of a game pixel. From 60 to 110 in 5 steps the finger goes down
            // at 60 and moves to 60 + 50 * i / 5, that is 70, 80 and so on. steps must not be 0.
            const float x = view.GetX() + (from[0] + (to[0] - from[0]) * i / steps + 0.5F) * view.GetScaleRatio() / 100;
            const float y = view.GetY() + (from[1] + (to[1] - from[1]) * i / steps + 0.5F) * view.GetScaleRatio() / 100;
            i == 0 ? input.TouchDown(0, x, y) : input.TouchMove(0, x, y);
            Step(i == 0 ? 2 : 1);
        }
        input.TouchUp(0);
        Step(2);
    }
    Ref<SubForm> Open(const Ref<SubForm>& screen) {
        Top()->Push(screen);
        Step(5);
        return screen;
    }
    // Confirms talks and messages, until a screen of that type is on top.
    void PassUntil(int type) {
        // The limit ends a wait for a screen that doesn't come, and the assertion names the type
        // that is there instead.
        for (int i = 0; i < 400 && TopType() != type; i++) Press(Keys::Select);
        ASSERT_EQ(TopType(), type);
    }
};

}  // namespace sorel::game
