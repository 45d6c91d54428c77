/*
 * Draws the island's panels one after another in a running game, each from a form that is pushed
 * on top and popped again. A panel passes if its drawing comes to an end and leaves the origin of
 * the graphics where it was. The game's state is bent just for the moment of drawing where a panel
 * needs it, and a picture of each is saved.
 */
#include <gtest/gtest.h>

#include "game/RunningGame.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {
namespace {

// Draws one panel over the island, whatever the cursor does.
struct Overlay : MyFormBase {
    explicit Overlay(std::function<void(Graphics&)> draw) : MyFormBase(FORMID_DEBUG), panel(std::move(draw)) {}
    void Draw(Graphics& g) override { panel(g); }
    bool CheckMainWindow() override { return false; }

    std::function<void(Graphics&)> panel;
};

// A panel that fails would end the game, or be swallowed, which fails the test too.
TEST(IslandPanels, AreDrawnForEveryStateAndInhabitant) {
    RunningGame game(PlayedIsland{.wood = 0, .residents = {1}, .flags = {Player::FLAG_WORLD_MAP_OK}});
    GameForm& island = *game.State().frmGame_;
    game.StepIsland(70);
    const auto show = [&](const std::string& name, const std::function<void(Graphics&)>& panel) {
        // Set after the panel has returned, so it stays false if the panel throws. The origin must
        // be back at 0, 0, or whatever is drawn next would be shifted.
        bool drawn = false;
        const Ref<Overlay> overlay = MakeRef<Overlay>([&](Graphics& g) {
            panel(g);
            drawn = g.GetOriginX() == 0 && g.GetOriginY() == 0;
        });
        FormManager::GetInstance().Push(overlay);
        game.Step(3);
        game.SavePicture("panel-" + name);
        // Taken away before the next one comes, so that no two panels lie over each other.
        overlay->Pop();
        game.Step(2);
        EXPECT_TRUE(drawn) << name;
    };
    const Map& map = *game.GetPlayer().GetHomeMap();
    const Ref<MapChip> house = map.housePos_.ElementAt(0);
    const int ofX = island.GetViewOffsetX(), ofY = island.GetViewOffsetY();

    show("cell", [&](Graphics& g) { island.DrawChipInfo(g, house, ofX, ofY, true, 0); });
    const Ref<MapChip> area = map.areaParent_.ElementAt(0);
    // Subtracting the area's own position brings it to 100, 150 on the screen, wherever it lies on
    // the map.
    show("area",
         [&](Graphics& g) { island.DrawChipInfo(g, area, 100 - area->GetDrawX(), 150 - area->GetDrawY(), true, 0); });
    for (const int kind : {HUMAN_RESIDENT, HUMAN_ENEMY}) {
        show("human" + std::to_string(kind),
             [&](Graphics& g) { island.DrawHumanInfo(g, game.State().humans_[kind].ElementAt(0)); });
    }
    // Finds the first model that stands for a removal, which the state of demolition needs as its
    // build number, where the others take the house's.
    int demolition = 0;
    while (game.State().chipModel_[demolition].removeChip_ != YES) demolition++;
    for (const int state :
         {GameForm::STATE_BUILD, GameForm::STATE_DESTRUCT, GameForm::STATE_BUILD_ROAD, GameForm::STATE_REPLACE}) {
        show("state" + std::to_string(state), [&](Graphics& g) {
            // Changed inside the drawing and set back at its end, so the game's updates between
            // the frames don't run in a building state.
            island.state_ = state;
            island.buildNo_ = state == GameForm::STATE_DESTRUCT ? demolition : house->GetModelID();
            island.DrawBottomChipInfo(g, ofX, ofY, house);
            island.state_ = GameForm::STATE_MAIN;
        });
    }
    island.mapSelectList_ = {Player::MAP_TYPE_HOME, Player::MAP_TYPE_WORLD};
    show("maps", [&](Graphics& g) {
        island.DrawMapSelect(g, 0, 130);
        EXPECT_EQ(GameView::GetInstance().GetComponentId(GameView::ID_DLGSEL)->paintX, 120 - 47 + 2);
    });
    show("trophy", [&](Graphics& g) {
        // Added and cleared in every frame, as this runs once per draw: the events don't pile up,
        // and the island finds none afterwards.
        game.GetPlayer().trophyEvent_.Add(MakeRef<Array<int>>(Array<int>{0, 2, 4}));
        island.DrawTrophyEvent(g, 0, 70);
        game.GetPlayer().trophyEvent_.Clear();
        island.showIslandNameTime_ = 1;
        island.DrawIslandName(g);
    });
}

}  // namespace
}  // namespace sorel::game
