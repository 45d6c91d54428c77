/*
 * Paints the sea chart in three ways. Draw works in two passes: the offscreen one paints shores
 * and flat pictures, the other registers in the depth list what stands up, along with the marks of
 * the cursor's island. DrawAll paints everything at once and is the one that handles cells moved
 * by a scene, which are those with a clip_. DrawIslandGroup paints a single island relative to its
 * parent cell. In each of them the shores come before the land that lies on them.
 */
#include "game/ids/ResGame.h"
#include "game/ids/ResWorldChip.h"
#include "game/island/map/WorldMap.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Island.h"
#include "game/state/data/WorldChipModel.h"
#include "graphics/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

namespace {

ResourceManager& Sprites() { return *AppData::GetInstance().resWorldChip_; }

// So are islands that haven't risen yet, and the highway and railway until they open.
bool ShowsAsSea(const WorldChip& chip) {
    const WorldChipModel& model = *chip.GetModel();
    const Ptr<Island> island = chip.GetIsland();
    const Player& player = *AppData::GetInstance().player_;
    return model.sea_ == YES || (island && island->IsHideSea()) ||
           (model.road_ == YES && !player.CheckEventFlag(Player::FLAG_ROAD_OK)) ||
           (model.railroad_ == YES && !player.CheckEventFlag(Player::FLAG_RAIL_ROAD_OK));
}

bool IsWay(const WorldChipModel& model) { return model.road_ == YES || model.railroad_ == YES; }

// CHIP_H for a flat picture, more for one that stands.
int Extent(const WorldChipModel& model) {
    // A picture with Y 0 and Height 9 yields 9 and is flat; a Y of -6 would make it 15, and it
    // stands.
    const Rect bounds = Sprites().seb[model.seb_]->GetBoundingRect();
    return bounds.Height - bounds.Y;
}

// Ports, roads and rails get no shore, nor do the cells of an island with pirateShipFlag_ set.
// Land without an island does.
bool HasShore(const WorldChip& chip) {
    const WorldChipModel& model = *chip.GetModel();
    if (model.sea_ == YES || model.port_ == YES || IsWay(model)) return false;
    const Ptr<Island> island = chip.GetIsland();
    return !island || island->pirateShipFlag_ == NO;
}

enum { SHALLOWS, SURF, SAND, RINGS };

// Ring by ring under all the land, so that the cells of an island have one round shore.
template <class Shown>
void DrawShores(Graphics& g, const Array<Array<Ref<WorldChip>>>& chips, int ofX, int ofY, const Shown& isShown) {
    // The ring is also the frame of the shore sprite. Each ring is finished for all cells before
    // the next begins, so a cell's shallows can't cover its neighbour's surf or sand.
    for (int ring = SHALLOWS; ring < RINGS; ring++) {
        for (const auto& row : chips) {
            for (const Ref<WorldChip>& chip : row) {
                if (!HasShore(*chip) || !isShown(*chip) || (ring == SAND && chip->GetModel()->beach_ == NO)) continue;
                Sprites().DrawSeb(g, chip->drawX_ + ofX, chip->drawY_ + ofY, RESWORLDCHIP_SEB_SHORE, ring);
            }
        }
    }
}

// But for what a scene moves.
void DrawAllShores(Graphics& g, const Array<Array<Ref<WorldChip>>>& chips, int ofX, int ofY) {
    // Moved cells are left out because DrawMoved paints their shores inside the hole.
    DrawShores(g, chips, ofX, ofY,
               [](const WorldChip& chip) { return !chip.IsHidden() && !chip.clip_ && !ShowsAsSea(chip); });
}

void DrawFlat(Graphics& g, const WorldChip& chip, int x, int y) {
    const WorldChipModel& model = *chip.GetModel();
    if (ShowsAsSea(chip)) return;  // the open sea already lies there
    // The counterpart of the choice in RegisterStanding: a cell with height, a way or a tall
    // picture goes to the depth list instead. The two tests must stay exclusive, or a cell would
    // be drawn twice.
    if (chip.height_ == 0 && !IsWay(model) && Extent(model) == WorldMap::CHIP_H) {
        Sprites().DrawSeb(g, x, y, model.seb_, 0);
    }
}

void RegisterStanding(const WorldChip& chip, int x, int groundY) {
    if (ShowsAsSea(chip)) return;
    const WorldChipModel& model = *chip.GetModel();
    const auto add = [&](int depth, int seb, int frame) {
        AppData::GetInstance().InsertGameObject(ZLIST_NORMAL, GOBJTYPE_WORLD_CHIP, model.id_, groundY + depth, seb,
                                                frame, x, groundY - WorldMap::heightList[chip.height_]);
    };
    if (chip.height_ > 0) {
        add(chip.height_ + 4, RESWORLDCHIP_SEB_HEIGHT, chip.height_);
        add(chip.height_ + 4, model.seb_, 0);
    } else if (IsWay(model)) {
        add(12, model.seb_, 0);
    } else if (Extent(model) > WorldMap::CHIP_H) {
        add(4, model.seb_, 0);
    }
}

// The mark is lifted like the cell's picture and gets a greater depth, height + 9 against height +
// 4. A way of height 0 has depth 12 and so stays beyond its mark's 9. The frame comes from the
// shared sprite, which keeps all marks in step.
void RegisterMark(const WorldChip& chip, int x, int groundY) {
    AppData& apdat = AppData::GetInstance();
    const int seb = chip.areaParent_ == YES ? RESGAME_SEB_MAP_AREA_PAR_CUR : RESGAME_SEB_MAP_AREA_CURSOR;
    apdat.InsertGameObject(ZLIST_NORMAL, GOBJTYPE_GAME, -1, groundY + chip.height_ + WorldMap::CHIP_H, seb,
                           apdat.resGame_->seb[seb]->GetCurFrame(), x, groundY - WorldMap::heightList[chip.height_]);
}

void DrawLand(Graphics& g, const WorldChip& chip, int x, int groundY, int frame) {
    const int y = groundY - WorldMap::heightList[chip.height_];
    if (chip.height_ > 0) Sprites().DrawSeb(g, x, y, RESWORLDCHIP_SEB_HEIGHT, chip.height_);
    Sprites().DrawSeb(g, x, y, chip.GetModel()->seb_, frame);
}

template <class Visit>
void ForEachMoved(const Array<Array<Ref<WorldChip>>>& chips, const Visit& visit) {
    for (const auto& row : chips) {
        for (const Ref<WorldChip>& chip : row) {
            if (chip->clip_ && !chip->IsHidden()) visit(*chip);
        }
    }
}

// Where the moved cells lay.
void DrawHole(Graphics& g, const Array<Array<Ref<WorldChip>>>& chips, int ofX, int ofY, int seb, int frame) {
    ForEachMoved(chips, [&](const WorldChip& chip) {
        // The hole stays at the cell's place in the grid, while drawX_ and drawY_ go with the
        // scene.
        const auto [x, y] = WorldMap::GetIsometric(chip.GetAX(), chip.GetAY());
        Sprites().DrawSeb(g, x + ofX, y + ofY, seb, frame);
    });
}

void DrawMovedWater(Graphics& g, const Array<Array<Ref<WorldChip>>>& chips, int ofX, int ofY, int frame) {
    ForEachMoved(chips, [&](const WorldChip& chip) {
        if (!ShowsAsSea(chip)) return;
        // On its way it is two pixels taller, or the hole's surf would show above its edge.
        for (const int y : {chip.drawY_ - 2, chip.drawY_ - 1, chip.drawY_}) {
            Sprites().DrawSeb(g, chip.drawX_ + ofX, y + ofY, RESWORLDCHIP_SEB_PARTED, frame);
        }
    });
}

// What a scene moves is seen through the hole that it has left in the sea, and what stands there rises above its edge.
void DrawMoved(Graphics& g, const Array<Array<Ref<WorldChip>>>& chips, int ofX, int ofY) {
    enum { WALL, FLOOR, WATER, FOAM };
    // The first clip has the shape of the holes alone. It confines the wall, the floor and the
    // moved water, so none of them spills over the sea around.
    g.PushClipEnable(true);
    g.SetFigureClipBegin(true);
    DrawHole(g, chips, ofX, ofY, RESWORLDCHIP_SEB_SHORE, SURF);
    g.SetFigureClipEnd();
    // The same shapes once more, now as a picture instead of a clip.
    DrawHole(g, chips, ofX, ofY, RESWORLDCHIP_SEB_SHORE, SURF);
    DrawHole(g, chips, ofX, ofY, RESWORLDCHIP_SEB_PARTED, WALL);
    DrawHole(g, chips, ofX, ofY + WorldMap::STEP_Y, RESWORLDCHIP_SEB_PARTED, FLOOR);
    // All foam is painted before any water, so the foam of one cell doesn't lie on the water of
    // the next.
    for (const int frame : {FOAM, WATER}) DrawMovedWater(g, chips, ofX, ofY, frame);

    // The second clip is larger: the holes, and above each moved land cell a box that lets tall
    // pictures rise out of its hole.
    g.SetFigureClipBegin(true);
    DrawHole(g, chips, ofX, ofY, RESWORLDCHIP_SEB_SHORE, SURF);
    ForEachMoved(chips, [&](const WorldChip& chip) {
        if (ShowsAsSea(chip)) return;
        const auto [x, y] = WorldMap::GetIsometric(chip.GetAX(), chip.GetAY());
        const int top = (*chip.clip_)[1];
        // The box reaches from the top of the cell's clip down to the middle of the hole. With the
        // hole at 40 and the top at 10 it is 35 pixels high and ends at 45.
        g.FillRect(x + ofX, top + ofY, WorldMap::CHIP_W, y + WorldMap::STEP_Y - top);
    });
    g.SetFigureClipEnd();
    DrawShores(g, chips, ofX, ofY, [](const WorldChip& chip) { return chip.clip_ && !ShowsAsSea(chip); });
    ForEachMoved(chips, [&](const WorldChip& chip) {
        if (!ShowsAsSea(chip)) DrawLand(g, chip, chip.drawX_ + ofX, chip.drawY_ + ofY, chip.height_);
    });
    // What DrawAll paints next must not be confined to the holes.
    g.ClearFigureClip();
    g.PopClipEnable();
}

}  // namespace

void WorldMap::Draw(Graphics& g, int ofX, int ofY, Ptr<const WorldChip> cursor, bool offscreen, bool parentArea) const {
    // Without a cursor, or with one on an island that can't be seen, nothing is marked. A sea cell
    // of a visible island will do as cursor.
    const bool marks = parentArea && cursor && cursor->IsSelect(false);
    // All shores come first, so that none is painted over the picture of a neighbouring cell.
    if (offscreen) DrawAllShores(g, mapchips_, ofX, ofY);
    for (const auto& row : mapchips_) {
        for (const Ref<WorldChip>& chip : row) {
            if (chip->IsHidden()) continue;
            const int x = chip->drawX_ + ofX, y = chip->drawY_ + ofY;
            if (offscreen) {
                DrawFlat(g, *chip, x, y);
                continue;
            }
            RegisterStanding(*chip, x, y);
            if (marks && chip->islandID_ == cursor->islandID_) RegisterMark(*chip, x, y);
        }
    }
}

void WorldMap::DrawAll(Graphics& g, int ofX, int ofY) const {
    // The hole goes first, so that the cells that stay put are painted over its edges.
    DrawMoved(g, mapchips_, ofX, ofY);
    DrawAllShores(g, mapchips_, ofX, ofY);
    for (const auto& row : mapchips_) {
        for (const Ref<WorldChip>& chip : row) {
            if (chip->IsHidden() || ShowsAsSea(*chip) || chip->clip_) continue;
            DrawLand(g, *chip, chip->drawX_ + ofX, chip->drawY_ + ofY, chip->height_);
        }
    }
}

// Doesn't ask whether the island is hidden or still shows as sea, so it can picture one that the
// chart doesn't show yet.
void WorldMap::DrawIslandGroup(Graphics& g, const WorldChip& parent, int ofX, int ofY) const {
    const auto isPart = [&](const WorldChip& chip) { return chip.islandID_ == parent.islandID_; };
    // Puts the parent cell at the given offset and the rest around it. With the parent drawn at
    // 120, 60 and an offset of 50, 40, a cell drawn at 130, 65 lands at 60, 45.
    ofX -= parent.drawX_, ofY -= parent.drawY_;
    DrawShores(g, mapchips_, ofX, ofY, isPart);
    for (const auto& row : mapchips_) {
        for (const Ref<WorldChip>& chip : row) {
            if (!isPart(*chip) || chip->GetModel()->sea_ == YES) continue;  // the open sea already lies there
            DrawLand(g, *chip, chip->drawX_ + ofX, chip->drawY_ + ofY, 0);
        }
    }
}

}  // namespace sorel::game
