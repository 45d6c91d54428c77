// What is drawn over the island, into its picture: marks on buildings and areas, and the preview of a building.
#include "game/ids/ResCom.h"
#include "game/ids/ResGame.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/AreaPin.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/island/RoadLine.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {

namespace {

// The preview is lit for counts 0 to 9 and dark for 10 to 19 of this cycle.
constexpr int BLINK_FRAMES = 20;
enum : int { FRAME_CAN_REBUILD, FRAME_FELL_BACK };  // of RESGAME_SEB_REBUILD_OK

// The picture that is being drawn, with the world's origin in it.
struct Picture {
    Graphics& g;
    AppData& apdat;
    const Map& map;
    int ofX, ofY;

    int X(const MapChip& chip) const { return ofX + chip.GetDrawX(); }
    int Y(const MapChip& chip) const { return ofY + chip.GetDrawHeightY(); }
    // dx and dy are pixels added to the cell's place in the picture. Y() takes the cell's height
    // into account, so a mark rises with raised ground.
    void Mark(const MapChip& chip, int dx, int dy, int seb, int frame = 0, int layer = -1) const {
        apdat.resGame_->DrawSeb(g, X(chip) + dx, Y(chip) + dy, seb, frame, layer);
    }
    void Highlight(const MapChip& chip) const { Mark(chip, 0, 0, RESGAME_SEB_AREA_CURSOR); }
};

// Run this once a frame: it counts the buildings' downGradeFrame_ down while it draws, so a second
// call would shorten the animation.
void DrawBuildingMarks(const Picture& p) {
    for (const Ref<MapChip>& chip : p.map.AllChips()) {
        if (!chip->building_) continue;
        Building& building = *chip->building_;
        // This test stands apart from the two below, so a dojo without a master can carry a second
        // mark as well.
        if (building.GetModel().CheckOriginalType(ChipModel::TYPE_DOJO) &&
            !p.apdat.player_->GetMaster(chip->GetAX(), chip->GetAY())) {
            p.Mark(*chip, 6, -12, RESGAME_SEB_EMPTY_HOUSE);
        }
        // The rebuild mark wins over the other one, and while it shows, downGradeFrame_ stands
        // still.
        if (building.rebuildOk_ == YES) {
            p.Mark(*chip, Map::STEP_X, 0, RESGAME_SEB_REBUILD_OK, FRAME_CAN_REBUILD);
        } else if (building.downGradeFrame_ > 0) {
            // The mark sinks to its place as the count runs out: at 20 it is drawn 10 pixels up,
            // at 10 it is 5 up, and at 1 the division gives 0.
            p.Mark(*chip, Map::STEP_X, -building.downGradeFrame_ / 2, RESGAME_SEB_REBUILD_OK, FRAME_FELL_BACK);
            building.downGradeFrame_--;
        }
    }
}

// Captives, caskets and monsters that can be seen waiting in an unexplored area.
void DrawAreaObjects(const Picture& p, int frame) {
    for (const Ref<MapChip>& chip : p.map.noLimitAreaParent_) {
        const Ptr<Area> area = chip->GetArea();
        if (!area || area->IsHide() || area->searchEnd_ == YES || area->drawObject_ == NO) continue;
        for (int i = 0; i < area->eventObj_.Length(); i++) {
            // All objects of an area get the same anchor and differ only in the index, so any
            // space between them has to come from DrawObject.
            area->DrawObject(p.g, i, p.X(*chip) + Map::STEP_X, p.Y(*chip) + Map::STEP_Y, frame);
        }
    }
}

// Visits up to eight cells, row by row. Coordinates that yield no cell are passed over, so the
// centre may lie at the edge of the map.
template <class Visit>
void ForEachNeighbour(const Map& map, const MapChip& centre, Visit visit) {
    for (int y = centre.GetAY() - 1; y <= centre.GetAY() + 1; y++) {
        for (int x = centre.GetAX() - 1; x <= centre.GetAX() + 1; x++) {
            // The centre is recognised by its address, so it must be the map's own cell and not a
            // copy.
            if (const Ref<MapChip>& chip = map.GetAryMapChip(x, y); chip && chip != &centre) visit(*chip);
        }
    }
}

// Inhabitants work only around their homes: these are the cells on which the model would be used.
void HighlightWorkplaces(const Picture& p, const ChipModel& model, int list) {
    // list picks whose homes count: HUMAN_RESIDENT or HUMAN_ENEMY. A cell that borders two homes
    // is highlighted once for each of them.
    for (const Ref<Human>& human : p.apdat.humans_[list]) {
        const Ref<MapChip> home = human->HasHomeCell() ? human->GetHouseChip() : nullptr;
        if (!home) continue;
        ForEachNeighbour(p.map, *home, [&](const MapChip& chip) {
            // Accepting the model is not enough: the cell must already hold a building, and one
            // that houses nobody. Bare ground therefore stays unmarked.
            if (chip.CheckBuild(&model) && chip.building_ && !chip.building_->GetHouseHuman()) p.Highlight(chip);
        });
    }
}

// A house shows the cells around the cursor, whatever stands on them. Harvest buildings and mines
// show cells around the homes of residents and of enemies, a dojo only those around enemies'
// homes. Other models show nothing.
void HighlightReach(const Picture& p, const ChipModel& model, const MapChip& cursor) {
    if (model.IsHouseChip()) return ForEachNeighbour(p.map, cursor, [&](const MapChip& chip) { p.Highlight(chip); });
    const bool yields = model.IsExHarvestChip() || model.CheckType(ChipModel::TYPE_MINE);
    if (yields) HighlightWorkplaces(p, model, HUMAN_RESIDENT);
    if (yields || model.CheckType(ChipModel::TYPE_DOJO)) HighlightWorkplaces(p, model, HUMAN_ENEMY);
}

// Works only in STATE_BUILD and STATE_REPLACE. The blink counter moves on with each call in these
// states and keeps its value in the others.
void DrawPreview(GameForm& form, const Picture& p, const MapChip& cursor) {
    const bool replacing = form.state_ == GameForm::STATE_REPLACE;
    if (!replacing && form.state_ != GameForm::STATE_BUILD) return;
    form.constructBlinkWait_ = (form.constructBlinkWait_ + 1) % BLINK_FRAMES;
    const Ptr<ChipModel> model = p.apdat.chipModel_.Find(replacing ? form.replaceModel_ : form.buildNo_);
    if (!model) return;
    const int x = p.X(cursor), y = p.Y(cursor);
    const bool lit = form.constructBlinkWait_ < BLINK_FRAMES / 2;
    if (lit) model->Draw(p.g, x, y);
    // A building that is being moved shows only its own picture; reach, waiting inhabitants and
    // stock belong to a new one.
    if (replacing) return;
    if (lit) {
        HighlightReach(p, *model, cursor);
        GameForm::DrawNoHouseInfo(p.g, *model, x + 6, y - 22);
    }
    // Kept outside the lit test, so the number stays readable while the building blinks.
    if (model->noNumLimit_ == 1) {
        p.apdat.DrawNumImage(p.g, RESCOM_SEB_NUM4, ":", model->num_, "", x + 71, y - 14, 2, Graphics::ANCHOR_RIGHT);
    }
}

// The cells come from the same ForEachCellOfRoad that GetBuildRoadPrice, BuildRoad and
// DestructRoad use, so the highlighted line is the one that is priced and worked on.
void DrawRoadLine(const GameForm& form, const Picture& p) {
    if (form.state_ != GameForm::STATE_DESTRUCT && form.state_ != GameForm::STATE_BUILD_ROAD) return;
    ForEachCellOfRoad(form, [&](const MapChip& chip) { p.Highlight(chip); });
}

void DrawAreaPins(const Picture& p, Ptr<const MapChip> cursor) {
    // One frame is read for all pins, so they move in step. HitsPin tests against the same current
    // frame, AreaPin::LAYER and AreaPin::RISE; a change to one side must be made on the other, or
    // clicks miss the visible pin.
    const int frame = p.apdat.resGame_->seb[RESGAME_SEB_AREA_PARENT_CUR]->GetCurFrame();
    for (const Ref<MapChip>& chip : p.map.areaParent_) {
        // The cell under the cursor goes without its pin. With a null cursor none is left out for
        // that reason.
        if (cursor == chip.Get() || !AreaPin::StandsOn(*chip)) continue;
        p.Mark(*chip, 0, -AreaPin::RISE, RESGAME_SEB_AREA_PARENT_CUR, frame, AreaPin::LAYER);
    }
}

// Abroad, the player's figure carries the sign for "go home".
void DrawFocusMark(const Picture& p, const Human& human, int frame) {
    const Player& player = *p.apdat.player_;
    // The feet in the picture: drawH_ is kept in finer units and lifts the figure, as in
    // HitsHuman.
    const int x = p.ofX + human.drawX_, y = p.ofY + human.drawY_ - human.drawH_ / Human::HEIGHT_UNIT;
    if (player.human_ == &human && player.IsCharSearchMap() && player.state_ == Player::STATE_NORMAL) {
        // The sign bobs by 0, 1 and 2 pixels, changing after 12 frames and starting over after 36:
        // frame 25 gives 25 / 12 % 3 = 2, so it is drawn at y - 52.
        p.apdat.resGame_->DrawSeb(p.g, x - 12, y + frame / 12 % 3 - 54, RESGAME_SEB_MAPCHANGE, Player::MAP_TYPE_HOME);
    } else {
        p.apdat.resCom_->DrawSeb(p.g, x, y - 30, RESCOM_SEB_FINGER_D, 0);
    }
}

}  // namespace

// The order of the calls is the order of the layers, later ones on top. Several of them also
// advance counters, so this must run once for each frame. A null cursor is allowed: it drops the
// preview, and the pointer and pins cope with it themselves.
void GameForm::DrawOverlays(Graphics& g, int ofX, int ofY, Ptr<MapChip> cursor) {
    const Player& player = *apdat_->player_;
    const Picture picture{g, *apdat_, *player.GetCurrentMap(), ofX, ofY};
    if (player.IsCurrentMapIsHome()) DrawBuildingMarks(picture);
    DrawAreaObjects(picture, frame_);
    if (player.currentMapIndex_ == Player::MAP_HOME) apdat_->DrawMainAreaEffect(g, ofX, ofY);
    if (cursor) DrawPreview(*this, picture, *cursor);
    DrawRoadLine(*this, picture);
    DrawPointer(g, ofX, ofY, cursor);
    if (state_ == STATE_MAIN) DrawAreaPins(picture, cursor);
    if (focus_) DrawFocusMark(picture, *focus_, frame_);
}

// Shows how many inhabitants still lack a home while a house is being placed. Enemies are counted
// for TYPE_ENEMY_HOUSE and residents for any other house; if nobody waits, nothing is drawn.
void GameForm::DrawNoHouseInfo(Graphics& g, const ChipModel& model, int x, int y) {
    if (!model.IsHouseChip()) return;
    AppData& apdat = AppData::GetInstance();
    const bool monsters = model.CheckType(ChipModel::TYPE_ENEMY_HOUSE);
    int waiting = 0;
    for (const Ref<Human>& human : apdat.humans_[monsters ? HUMAN_ENEMY : HUMAN_RESIDENT]) {
        if (!human->GetHouseChip()) waiting++;
    }
    if (waiting == 0) return;
    apdat.resGame_->DrawSeb(g, x, y, RESGAME_SEB_HOUSE_WAIT, 0);
    // The number ends at x + 37 and its unit begins at x + 38, so more digits grow to the left and
    // the unit stays put.
    apdat.DrawNumImage(g, RESCOM_SEB_NUM_BLUE, waiting, x + 37, y + 1, 0, Graphics::ANCHOR_RIGHT);
    apdat.resCom_->DrawSeb(g, x + 38, y + 1, RESCOM_SEB_NUM_BLUE, monsters ? FRAME_NUM_MONSTER : FRAME_NUM_PERSON);
}

}  // namespace sorel::game
