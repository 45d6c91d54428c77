// The highway or the railway opens: its cells drop onto the sea chart one after another, and the line gets its vehicle.
#include "base/math/Graph.h"
#include "game/ids/Events.h"
#include "game/ids/ResWorldChip.h"
#include "game/ids/Sounds.h"
#include "game/island/map/WorldMap.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/Island.h"
#include "game/state/data/Talk.h"
#include "game/state/data/VehicleModel.h"
#include "game/state/data/WorldChipModel.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/islands/IslandScenes.h"

namespace sorel::game {

namespace {

// The scene runs through these in order, from the fade to black to the falling cells, but starts
// at CAMERA if the chart is already open. DrawOpenRoad relies on both fades coming before CAMERA.
enum { OPEN_ROAD_STEP_FADE_IN, OPEN_ROAD_STEP_FADE_OUT, OPEN_ROAD_STEP_CAMERA, OPEN_ROAD_STEP_FALL_CHIP };

// How far above its place on the chart a cell starts, in pixels.
constexpr int DROP_HEIGHT = 200;

struct FallingCell {
    // Move steps to the next state by adding 1, so the order here is the order of the fall.
    enum State { WAITING, FALLING, BOUNCING, LANDED };

    Ref<WorldChip> chip;
    // The current height on the chart, which ends at the chip's own drawY_; `wait` counts down the
    // frames before the fall.
    int y;
    int wait;
    State state = WAITING;
    int frame = 0;
};

// This and the next four give names to the form's general fields: mode_ tells road from rail,
// value1_ holds the client, value2_ the island's index, ary1_ the route and ary2_ the falling
// cells.
bool IsHighway(const SubForm& form) { return form.mode_ == SubForm::OPEN_ROAD_TYPE_CAR; }
int GetClient(const SubForm& form) { return form.value1_; }
Island& GetIsland(const SubForm& form) { return form.apdat_->islandList_[form.value2_]; }
WorldMap::Chips& Route(SubForm& form) { return form.ary1_.As<Ref<WorldChip>>(); }
Vector<FallingCell>& FallingCells(SubForm& form) { return form.ary2_.As<FallingCell>(); }

// Both are laid towards the home island.
WorldChip& GetStart(SubForm& form) { return *(IsHighway(form) ? Route(form).LastElement() : Route(form)[0]); }
// The highway's route is stored from the home end outwards, so its start is the last cell; the
// railway's is the other way round. Both functions need a route that isn't empty.
WorldChip& GetEnd(SubForm& form) { return *(IsHighway(form) ? Route(form)[0] : Route(form).LastElement()); }

// Reached when all cells have landed, or at once if there is no route. The map info is updated
// after the flag and the vehicle are in place, and Pop comes last, since the client and the island
// are read from this form.
void OpenLine(SubForm& form) {
    AppData& apdat = *form.apdat_;
    const bool highway = IsHighway(form);
    apdat.player_->EventFlagOn(highway ? Player::FLAG_ROAD_OK : Player::FLAG_RAIL_ROAD_OK);
    apdat.eventList_[highway ? EV_CAR_ROAD_OPEN_OK : EV_TRAIN_ROAD_OPEN_OK].ExeEvent(Talk::TYPE_CLIENT, GetClient(form),
                                                                                     "");
    GetIsland(form).AddNewVehicle(highway ? VehicleModel::MOVE_TYPE_ROAD : VehicleModel::MOVE_TYPE_RAILROAD);
    apdat.player_->UpdataMapInfo();
    form.Pop();
}

// Called when the first fade has finished, so the change to the chart is hidden. The fade counter
// returns to 0 for the second fade.
void ShowChart(SubForm& form) {
    GameForm& chart = *form.apdat_->frmGame_;
    form.apdat_->PlayBgm(RESSND_NONE);
    chart.ChangeState(GameForm::STATE_MAP);
    chart.SetCursor(chart.mapCursorX_, chart.mapCursorY_, false);  // the camera still stands on the island
    form.fadeFrame_ = 0;
    form.processStep_ = OPEN_ROAD_STEP_FADE_OUT;
}

void GlideToStart(SubForm& form) {
    constexpr int LENGTH = 20, INTERVAL = 3;
    const WorldMap::Chips& route = Route(form);
    // Without cells there is nothing to show, and GetStart would have no cell to return.
    if (route.IsEmpty()) return OpenLine(form);
    // The cursor glides for 19 frames; the 20th call sets up the cells.
    if (++form.frame_ < LENGTH) return GlideChartTo(GetStart(form), LENGTH, form.frame_);

    Vector<FallingCell>& cells = form.ary2_.New<FallingCell>();
    for (int i = 0; i < route.Size(); i++) {
        // Cells fall 3 frames apart, starting at the line's start. Four railway cells wait 0, 3, 6
        // and 9 frames; for a highway they wait 12, 9, 6 and 3, so the last in the list falls
        // first.
        cells.Add({route[i], route[i]->drawY_ - DROP_HEIGHT, INTERVAL * (IsHighway(form) ? route.Size() - i : i)});
    }
    // The same counter now times the camera's way along the route in LayRoute.
    form.frame_ = 0;
    form.processStep_ = OPEN_ROAD_STEP_FALL_CHIP;
}

// False when the move is over, and the cell is in its next state.
bool Move(FallingCell& cell, int from, int to, int length) {
    cell.y = Graph::Easing(from, to, length, ++cell.frame, SCENE_EDGING);
    // With a length of 10, ten calls return true; the eleventh moves the cell on and clears its
    // counter for the next move.
    if (cell.frame <= length) return true;
    cell.state = static_cast<FallingCell::State>(cell.state + 1);
    cell.frame = 0;
    return false;
}

void Fall(FallingCell& cell) {
    // The cell sinks 5 pixels below its place, then springs back up to it.
    const int ground = cell.chip->drawY_, dip = ground + 5;
    if (cell.state == FallingCell::WAITING) {
        if (--cell.wait <= 0) cell.state = FallingCell::FALLING;
    } else if (cell.state == FallingCell::FALLING) {
        // Move returns false once for each fall, so each cell sounds once, at its lowest point.
        if (!Move(cell, ground - DROP_HEIGHT, dip, 10)) AppData::GetInstance().PlaySe(RESSND_SE_DESTRUCT);
    } else if (cell.state == FallingCell::BOUNCING) {
        Move(cell, dip, ground, 5);
    }
}

void LayRoute(SubForm& form) {
    bool begun = false, landed = true;
    for (FallingCell& cell : FallingCells(form)) {
        // Both flags are taken before Fall moves the cell, so they describe the frame before.
        begun |= cell.state != FallingCell::WAITING;
        landed &= cell.state == FallingCell::LANDED;
        Fall(cell);
    }
    // The camera's clock stands still until the first cell has left its waiting state.
    if (!begun) return;
    const int count = Route(form).Size(), frame = ++form.frame_;
    const WorldChip &start = GetStart(form), &end = GetEnd(form);
    form.apdat_->frmGame_->SetCursor(Graph::Easing(start.drawX_, end.drawX_, 5 * count, frame, SCENE_EDGING),
                                     Graph::Easing(start.drawY_, end.drawY_, 5 * count, frame, SCENE_EDGING), false);
    // The camera takes 5 frames for each cell, but the scene lasts at least 15: with four cells it
    // arrives after 20 frames and the line opens at 60 or later, once the last cell lies still.
    if (landed && frame >= 15 * count) OpenLine(form);
}

// A smaller y is further back and must be drawn first, so that nearer cells cover it. The heights
// change during the fall, hence the new sort in every draw.
void SortFromBackToFront(Vector<FallingCell>& cells) {
    for (int i = 0; i < cells.Size() - 1; i++) {
        for (int j = cells.Size() - 1; j > i; j--) {
            if (cells[j].y < cells[i].y) std::swap(cells[i], cells[j]);
        }
    }
}

void DrawCells(SubForm& form, Graphics& g) {
    const GameForm& chart = *form.apdat_->frmGame_;
    ResourceManager& sprites = *form.apdat_->resWorldChip_;
    g.SetClip(GameForm::VIEW_X, GameForm::VIEW_Y, GameForm::VIEW_W, GameForm::VIEW_H);
    // Reorders the form's own list. LayRoute can go on with it, as each cell carries its chip,
    // wait and state and doesn't depend on its place.
    SortFromBackToFront(FallingCells(form));
    for (const FallingCell& cell : FallingCells(form)) {
        const int height = cell.chip->height_;
        const int x = chart.GetViewOffsetX() + cell.chip->drawX_;
        // A cell on raised ground is drawn higher up by the amount for its height, on top of the
        // piece of ground drawn first.
        const int y = chart.GetViewOffsetY() + cell.y - WorldMap::heightList[height];
        if (height != 0) sprites.DrawSeb(g, x, y, RESWORLDCHIP_SEB_HEIGHT, height);
        sprites.DrawSeb(g, x, y, cell.chip->GetModel()->seb_, 0);
    }
    g.ClearClip();
}

const SubScreen OPEN_ROAD({SubForm::TYPE_OPEN_ROAD}, &SubForm::InitOpenRoad, &SubForm::ProOpenRoad,
                          &SubForm::DrawOpenRoad);

}  // namespace

void SubForm::InitOpenRoad() {
    // With the chart already open there is no change of screen to hide, so both fades are skipped.
    processStep_ = apdat_->frmGame_->mode_ == GameForm::MODE_MAP ? OPEN_ROAD_STEP_CAMERA : OPEN_ROAD_STEP_FADE_IN;
    ary1_ = apdat_->worldMap_->GetRoadChip(IsHighway(*this));
}

bool SubForm::ProOpenRoad() {
    KeepIslandDrawn(*this);
    SetSoftlabel();
    switch (processStep_) {
        case OPEN_ROAD_STEP_FADE_IN:
            if (++fadeFrame_ > FADE_FRAMES) ShowChart(*this);
            break;
        case OPEN_ROAD_STEP_FADE_OUT:
            if (++fadeFrame_ > FADE_FRAMES) processStep_ = OPEN_ROAD_STEP_CAMERA;
            break;
        case OPEN_ROAD_STEP_CAMERA:
            GlideToStart(*this);
            break;
        default:
            LayRoute(*this);
    }
    return true;
}

void SubForm::DrawOpenRoad(Graphics& g) {
    // One counter serves both fades; the flag tells FadeEffect which of the two is running.
    if (processStep_ < OPEN_ROAD_STEP_CAMERA) FadeEffect(g, processStep_ == OPEN_ROAD_STEP_FADE_IN, fadeFrame_);
    if (processStep_ == OPEN_ROAD_STEP_FALL_CHIP) DrawCells(*this, g);
}

}  // namespace sorel::game
