/*
 * Draws the world map with marks on its islands and a plate about the island under the cursor.
 * DrawMapArea lays down the stored picture, then signs for the player and for explorations, then
 * the helicopter, and the plate and cursor last so that they lie on top. Each position is a parent
 * cell's place on the map plus the view's offset. The clip set at the start holds for all marks
 * and is cleared at the end.
 */
#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResGame.h"
#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Island.h"
#include "graphics/Graphics.h"
#include "storage/ResourceManager.h"
#include "text/layout/TextLayout.h"

namespace sorel::game {

namespace {

// Frames of RESGAME_SEB_FRONTIER_INVEST, which labels both rows of the plate.
enum { FRAME_FRONTIER, FRAME_INVEST };
constexpr int LAYER_PLATE = 0;  // without the tab for an area's level

// All of these take the corner of an island's parent cell.

void DrawPlayerIsHere(AppData& apdat, Graphics& g, int x, int y) {
    apdat.resCom_->DrawSeb(g, x, y - 12, RESCOM_SEB_POPUP, FRAME_POPUP_FACE_TAB);
    // The figure is larger than its sign, so it is cut to a window of 18 by 15. PopClip must
    // follow, or later drawing would be cut as well.
    g.ClipRect(x + 2, y - 10, 18, 15, true);
    apdat.player_->Draw(g, x + 12, y + 12, RESBODY_SEB_WALK_RIGHT, 0);
    g.PopClip();
}

// One area on the player's search course is enough; the rest aren't asked.
bool IsBeingExplored(AppData& apdat, const Island& island) {
    for (const int area : island.area_) {
        if (apdat.areaList_[area].CheckSearchCourse(apdat.player_->searchCourse_)) return true;
    }
    return false;
}

void DrawInvestGauge(AppData& apdat, Graphics& g, const Island& island, int x, int y) {
    apdat.resGame_->DrawSeb(g, x - 38, y - 13, RESGAME_SEB_FRONTIER_INVEST, FRAME_INVEST);
    g.DrawRect(x + 2, y - 13, 52, 11, Graphics::WHITE);
    // The fill starts one pixel inside the frame, and the meter has to come after it or it would
    // be covered.
    g.FillRect(x + 3, y - 12, 51, 10, Graphics::GetColorOfRGB(254, 191, 83));
    apdat.DrawMater(g, RESCOM_SEB_MATER, x + 6, y - 12, island.GetTotalInvestRatio());
}

void DrawIslandPlate(AppData& apdat, Graphics& g, const Island& island, int x, int y) {
    ResourceManager& game = *apdat.resGame_;
    game.DrawSeb(g, x - 51, y - 50, RESGAME_SEB_AREA_INFO, 0, LAYER_PLATE);
    game.DrawSeb(g, x - 35, y - 34, GameForm::GetIslandIcon(&island), 0);
    TextLayout::Draw(g, island.GetName(), x - 22, y - 46, 88, 12, AppData::COLOR_FONT_BLACK, 6,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
    // Each row has a fixed height of its own, 27 and 13 above the corner, so one can be absent
    // without moving the other.
    if (island.GetClearAreaRatio() > 0) {
        game.DrawSeb(g, x - 38, y - 27, RESGAME_SEB_FRONTIER_INVEST, FRAME_FRONTIER);
        island.DrawClearAreaRatio(g, x + 2, y - 27);
    }
    if (island.CheckInvest()) DrawInvestGauge(apdat, g, island, x, y);
}

}  // namespace

int GameForm::GetIslandIcon(Ptr<const Island> island) {
    // The colosseum is asked first and wins if both flags are set. A null island gets the plain
    // icon.
    if (island && island->colosseumFlag_ == YES) return RESGAME_SEB_BOTTOM_COLISEUM;
    if (island && island->pirateShipFlag_ == YES) return RESGAME_SEB_BOTTOM_PIRATE_SHIP;
    return RESGAME_SEB_BOTTOM_ISLAND;
}

void GameForm::DrawMapArea(Graphics& g) {
    const WorldMap& world = *apdat_->worldMap_;
    const Player& player = *apdat_->player_;
    const int ofX = GetViewOffsetX(), ofY = GetViewOffsetY();
    DrawMapImage(g);
    g.SetClip(VIEW_X, VIEW_Y, VIEW_W, VIEW_H);

    // This may be empty, and then no island gets the player's sign.
    const Ref<Map>& playerMap = player.human_->map_;
    for (const Ref<WorldChip>& parent : world.parentChips_) {
        const int x = ofX + parent->drawX_, y = ofY + parent->drawY_;
        if (playerMap && playerMap->id_ == parent->islandID_) DrawPlayerIsHere(*apdat_, g, x, y);
        const Ptr<Island> island = parent->GetIsland();
        if (island && IsBeingExplored(*apdat_, *island)) {
            apdat_->resCom_->DrawSeb(g, x + 20, y - 4, RESCOM_SEB_FEEL_ICON, FRAME_FEEL_SPYGLASS);
        }
    }
    player.DrawHeli(g, ofX, ofY, false);

    // Under another window, or once the cursor's wait has run out, neither plate nor cursor is
    // drawn.
    if (IsTopForm() && cursorHideWait_ > 0) {
        const Ref<WorldChip> cursor = GetCursorWorldChip();
        const Ref<WorldChip> parent = world.GetParentChip(cursor);
        // The parent is tested first. Without one, or on a cell that can't be selected, just the
        // cursor is drawn.
        if (parent && cursor->IsSelect(true)) {
            DrawIslandPlate(*apdat_, g, *parent->GetIsland(), ofX + parent->drawX_, ofY + parent->drawY_);
        }
        apdat_->resCom_->DrawSeb(g, mapCursorX_ + ofX, mapCursorY_ + ofY, RESCOM_SEB_CURSOR, FRAME_CURSOR_NORMAL);
    }
    g.ClearClip();
}

}  // namespace sorel::game
