// An area that was searched to its end comes out of its fog, ring by ring around its parent cell.
#include "base/math/Graph.h"
#include "game/ids/Events.h"
#include "game/ids/ResBody.h"
#include "game/island/map/Map.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Island.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/exploration/AreaScene.h"

namespace sorel::game {

namespace {

using namespace area_scene;

// Lets a searched area come out of its fog. ProBreakArea walks through the steps: change of map,
// camera, rings, and a zoom back if the scale differs from the one before. CollectRings fills the
// Rings kept in the form, SpreadRings advances their one frame counter, and DrawOffScreenBreak
// works out each cell's fading from it. Meanwhile the cells are hidden on the map itself, so
// OpenArea or FinishBreakArea has to show them again.
enum { STEP_ALPHA_ANIME = STEP_ARRIVED, STEP_END };
enum { FRAME_CASTAWAY_OVER = 2, FRAME_CASTAWAY_UNDER = 3 };
constexpr int FADE_LENGTH = 12;
constexpr int RING_DELAY = 3;  // updates from one ring's start to the next one's
constexpr int OPAQUE = 255;

struct Rings {
    struct Cell {
        Ref<MapChip> chip;
        int ring;
    };
    Vector<Cell> cells;  // from the back to the front
    Ref<MapChip> parent;
    int lastRing = 0;
    int frame = 0;

    // One counter serves all rings: at frame 10, ring 2 is at its own frame 4, while ring 4, which
    // starts after 12, is held at 0.
    int GetFrameOf(int ring) const { return std::max(frame - RING_DELAY * ring, 0); }
    void HideFromMap(Flag hide) {
        for (const Cell& cell : cells) cell.chip->hide_ = hide;
    }
};

// False when the area has no cells.
bool CollectRings(SubForm& form) {
    Rings& rings = form.Kept<Rings>();
    rings.parent = GetParentCell(form);
    Array<Ref<MapChip>> chips = form.apdat_->player_->GetCurrentMap()->GetAreChips(rings.parent).ToArray();
    // DrawOffScreenBreak paints in this order, so nearer cells must come later. Cells at the same
    // y keep the order in which the map gave them.
    std::ranges::stable_sort(chips, {}, [](const Ref<MapChip>& chip) { return chip->GetDrawY(); });
    Array<int> distances(chips.Length());
    for (int i = 0; i < chips.Length(); i++) {
        // The distance counts steps along both axes, not the straight line: 2 across and 1 up make
        // 3.
        distances[i] =
            std::abs(chips[i]->GetAX() - rings.parent->GetAX()) + std::abs(chips[i]->GetAY() - rings.parent->GetAY());
    }
    const Array<int> ranks = RankKeys(distances);
    for (int i = 0; i < chips.Length(); i++) {
        rings.cells.Add({chips[i], ranks[i]});
        rings.lastRing = std::max(rings.lastRing, ranks[i]);
    }
    rings.HideFromMap(YES);
    return !chips.empty();
}

// The first wharf that lies in no area any more is announced.
void AnnounceWharf(AppData& apdat, const Area& area) {
    FixEvent& found = apdat.eventList_[EV_FIND_PORT];
    if (found.CheckEvent() || area.GetIsLand()->homeIsland_ != YES) return;
    for (const Ref<MapChip>& wharf : apdat.player_->GetHomeMap()->ports_[ChipModel::VEHICLE_PORT_WHARF]) {
        if (wharf->GetArea()) continue;
        found.ExeEvent();
        return;
    }
}

void OpenArea(SubForm& form) {
    AppData& apdat = *form.apdat_;
    Area& area = *form.breakArea_;
    form.Kept<Rings>().HideFromMap(NO);
    // Set before UpdataMapInfo and ExeEvent, so that both find the area already searched.
    area.searchEnd_ = YES;
    if (area.break_ == YES) area.forceBreak_ = YES;
    apdat.player_->UpdataMapInfo();
    apdat.ExeEvent(FORMID_SUB);
    AnnounceWharf(apdat, area);
}

bool CloseAndOfferWayHome(SubForm& form) {
    form.processStep_ = STEP_END;
    if (form.apdat_->player_->IsCharSearchMap()) form.Push(SubForm::CreateReturnHome(true));
    return form.Pop();
}

bool StartRings(SubForm& form) {
    const Approach approach = MoveCamera(form);
    if (approach == UNDER_WAY) return true;
    if (approach == NO_PARENT_CELL) form.breakArea_->searchEnd_ = YES;
    // CollectRings reads the parent cell's place and must not run without one; the || sees to
    // that. An area without cells closes here too.
    if (approach == NO_PARENT_CELL || !CollectRings(form)) return form.Pop();
    form.processStep_ = STEP_ALPHA_ANIME;
    form.bDrawGameOffscreen_ = true;
    return true;
}

bool SpreadRings(SubForm& form) {
    Rings& rings = form.Kept<Rings>();
    rings.frame++;
    // With a lastRing of 4, frame 25 is the first to go on: that ring is held until 12 and then
    // needs more than 12 frames of its own.
    if (rings.GetFrameOf(rings.lastRing) <= FADE_LENGTH) return true;
    OpenArea(form);
    form.bDrawGameOffscreen_ = false;  // the island screen shows the same from now on
    if (form.apdat_->frmGame_->scale_ == form.orgScale_) return CloseAndOfferWayHome(form);
    form.scaleFrame_ = 0;
    form.processStep_ = STEP_RETURN_SCALE;
    return true;
}

void DrawCastaway(const SubForm& form, Graphics& g, int x, int y, int frame) {
    const int castaway = form.breakArea_->clearFindChar_;
    if (castaway == -1) return;
    form.apdat_->charList_[castaway].Draw(g, x + Map::STEP_X, y + Map::STEP_Y, RESBODY_SEB_CASTAWAY, frame);
}

void FinishBreakArea(SubForm& form) {
    // An end in the middle of the fading would otherwise leave the cells hidden. After OpenArea
    // this merely writes the same value again.
    form.Kept<Rings>().HideFromMap(NO);
    End(form);
}

const SubScreen BREAK_AREA({SubForm::TYPE_BREAK_AREA}, &SubForm::InitBreakArea, &SubForm::ProBreakArea,
                           &SubForm::DrawBreakArea, {.finish = FinishBreakArea});

}  // namespace

void SubForm::InitBreakArea() { Begin(*this); }

bool SubForm::ProBreakArea() {
    SetSoftlabel();
    formMan_->DrawAllForms();
    // The switch below reads the step afresh, so if ChangeMap reaches STEP_MOVE_CAMERA, the camera
    // starts in the same update.
    if (processStep_ < STEP_MOVE_CAMERA) ChangeMap(*this);
    switch (processStep_) {
        case STEP_MOVE_CAMERA:
            return StartRings(*this);
        case STEP_ALPHA_ANIME:
            return SpreadRings(*this);
        case STEP_RETURN_SCALE:
            // Zoom answers true while it is under way, and the || then holds back the closing.
            return Zoom(*this, orgScale_) || CloseAndOfferWayHome(*this);
        default:
            return true;
    }
}

void SubForm::DrawBreakArea(Graphics& g) {
    if (!DrawMapChange(*this, g)) DrawPicture(*this, g);
}

void DrawOffScreenBreak(SubForm& form, Graphics& g) {
    const Rings& rings = form.Kept<Rings>();
    const int ofX = form.apdat_->frmGame_->GetViewOffsetX(), ofY = form.apdat_->frmGame_->GetViewOffsetY();
    ClipToWorld(g);
    DrawCastaway(form, g, ofX + rings.parent->GetDrawX(), ofY + rings.parent->GetDrawHeightY(), FRAME_CASTAWAY_UNDER);
    for (const auto& [chip, ring] : rings.cells) {
        const int x = ofX + chip->GetDrawX(), y = ofY + chip->GetDrawHeightY();
        if (const int land = Graph::Easing(0, OPAQUE, FADE_LENGTH, rings.GetFrameOf(ring), 80); land > 0) {
            // The two weights add up to 255, so the land replaces what lies behind it gradually,
            // from 0 against 255 to 255 against 0.
            g.SetRenderMode(Graphics::OP_ADD, land, OPAQUE - land);
            if (!chip->IsWater()) chip->Draw(g, x, ofY + chip->GetDrawY(), YES);  // the sea is there already
            g.SetRenderMode();
            // Drawn right after the parent cell and not after the loop, so that cells further in
            // front can still cover the castaway.
            if (chip == rings.parent) DrawCastaway(form, g, x, y, FRAME_CASTAWAY_OVER);
        }
        // The fog starts at 200 against 55, the weights with which DrawOffScreen in
        // FindAreaScreen.cpp leaves it lying, and thins out to 0 against 255.
        if (const int fog = Graph::Easing(200, 0, FADE_LENGTH, rings.GetFrameOf(ring), 80); fog > 0) {
            DrawCover(g, *chip, x, y, fog, OPAQUE - fog);
        }
    }
}

}  // namespace sorel::game
