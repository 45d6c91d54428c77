// A hidden area is found: its fog falls into place, a flash runs over it, what waits there pops up, and its name rises.
#include "base/math/Graph.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResGame.h"
#include "game/island/map/Map.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/exploration/AreaScene.h"

namespace sorel::game {

namespace {

using namespace area_scene;

// Plays the discovery of a hidden area as a chain of steps. ProFindArea changes the map and moves
// the camera, CollectCells draws up the cells in a Finding kept in the form, and then the cells
// fall, flash, and make way for the objects and the name plate. It ends with a zoom back, or with
// a fade to the former map if the player isn't on the one shown. DrawOffScreen paints the fog
// cells and DrawFindArea what lies above them, both from the counters in Finding.
enum {
    STEP_FALL_CHIP = STEP_ARRIVED,
    STEP_CHIP_FLASH,
    STEP_EVENT_CHAR,
    STEP_RISE_TITLE,
    STEP_END_FADE_IN,
    STEP_END_FADE_OUT
};

constexpr int FALL_LENGTH = 10, BOUNCE_LENGTH = 5, FLASH_LENGTH = 2;
constexpr int FOG_RATIO = 55;  // of what lies behind it; the flash raises that
constexpr int HOP_LENGTH = 30;

// Everything follows from the frames that a step has run.
struct Finding {
    struct Cell {
        Ref<MapChip> chip;
        int start;       // the frame of its step at which it begins to fall
        int column = 0;  // how many the flash passes before
        int y = 0;
    };
    Vector<Cell> cells;
    int lastStart = 0, lastColumn = 0;
    int parentX = 0, parentY = 0, parentTopY = 0;  // the middle of the parent cell, on the ground and lifted
    int frame = 0;
    int objectFrame = 0;  // goes on under the title
};

// A puff that stops short of that frame sets its contents free when it ends.
int GetSmokeLength() { return AppData::GetInstance().GetEffectMaxFrame(RESEFFECT_SEB_CHANGE_SMOKE_CENTER); }
// How long a puff runs before what it hides appears: an effect of 12 frames gives 12, one of 30
// gives 16, and one of 0 still gives 1.
int GetSmokeDelay() { return std::clamp(GetSmokeLength(), 1, 16); }

// Objects follow each other at 10 frames: the puffs start at 2, 12 and 22, and with a delay of 16
// the hops at 18, 28 and 38.
int GetSmokeStart(int object) { return 10 * object + 2; }
int GetHopStart(int object) { return GetSmokeStart(object) + GetSmokeDelay(); }
// The y of a Bezier curve through the heights 0, peak and end, where peak pulls the curve but
// isn't reached. The parameter hits its cap of 4096 at frame 21, so from then on the height stands
// still.
int GetCurveY(int peak, int end, int frame) {
    return Graph::Bezier(0, 0, 0, peak, 0, end, std::min(204 * frame, 4096))[1];
}

// For the steps that are timed by Finding::frame. The zoom and fade steps set processStep_
// directly, as they don't read that counter.
void BeginStep(SubForm& form, int step) {
    form.processStep_ = step;
    form.Kept<Finding>().frame = 0;
}

// In a random order: three at once, and then two in each frame. False when the area has no cells.
bool CollectCells(SubForm& form) {
    Finding& finding = form.Kept<Finding>();
    const Ref<MapChip> parent = GetParentCell(form);
    Map::Chips chips = form.apdat_->player_->GetCurrentMap()->GetAreChips(parent);
    Array<int> columns(chips.Size());
    for (int taken = 0; !chips.IsEmpty(); taken++) {
        const int drawn = AppData::GetRandInt(chips.Size());
        // Cells taken as 0, 1 and 2 start at frame 1, 3 and 4 at frame 2, 5 and 6 at frame 3. The
        // value doesn't fall, so after the loop it is the start of the last cell.
        finding.lastStart = std::max((taken + 1) / 2, 1);
        finding.cells.Add({chips[drawn], finding.lastStart});
        columns[taken] = chips[drawn]->GetAX();
        chips.RemoveElementAt(drawn);
    }
    // Ranks are matched to cells by index, so this has to be done before DropCells sorts them;
    // afterwards the column travels inside the cell.
    const Array<int> ranks = RankKeys(columns);
    for (int i = 0; i < ranks.Length(); i++) {
        finding.cells[i].column = ranks[i];
        finding.lastColumn = std::max(finding.lastColumn, ranks[i]);
    }
    finding.parentX = parent->GetDrawX() + Map::STEP_X;
    finding.parentY = parent->GetDrawY() + Map::STEP_Y;
    finding.parentTopY = parent->GetDrawHeightY() + Map::STEP_Y;
    return !ranks.empty();
}

void Reveal(SubForm& form) {
    form.breakArea_->hide_ = NO;
    form.breakArea_->drawObject_ = YES;
    form.apdat_->player_->UpdataMapInfo();
    form.bDrawGameOffscreen_ = false;
}

// The island screen goes on in the same frame.
bool Close(SubForm& form) {
    form.Pop();
    return false;
}

bool Arrive(SubForm& form) {
    const Approach approach = MoveCamera(form);
    if (approach == UNDER_WAY) return true;
    if (approach == NO_PARENT_CELL) {
        form.breakArea_->hide_ = NO;
        form.apdat_->player_->UpdataMapInfo();
        Log::Info("エリア解禁エラー終了");
        return form.Pop();
    }
    if (!CollectCells(form)) {
        Log::Info("エリア解禁済");
        return form.Pop();
    }
    form.bDrawGameOffscreen_ = true;
    BeginStep(form, STEP_FALL_CHIP);
    return true;
}

// A cell falls a little too deep, and springs back.
int GetFallY(int frame) {
    constexpr int HEIGHT = 200, OVERSHOOT = 5;
    if (frame <= FALL_LENGTH) return Graph::Easing(-HEIGHT, OVERSHOOT, FALL_LENGTH, frame, 80);
    // The fall goes from -200 to 5 in frames 0 to 10. The way back begins at frame 11 and reaches
    // 0 at frame 16, counted from the cell's own start.
    return Graph::Easing(OVERSHOOT, 0, BOUNCE_LENGTH, frame - FALL_LENGTH - 1, 80);
}

void DropCells(SubForm& form, Finding& finding) {
    for (Finding::Cell& cell : finding.cells) cell.y = cell.chip->GetDrawY() + GetFallY(finding.frame - cell.start);
    // Sorted again on each update, since cells in mid-fall change places in the drawing order.
    Lib::Sort(false, finding.cells, [](const Finding::Cell& cell) { return cell.y; });
    // With a lastStart of 4 the flash follows at frame 22, when the last cell has sprung back.
    if (finding.frame > finding.lastStart + FALL_LENGTH + BOUNCE_LENGTH + 2) BeginStep(form, STEP_CHIP_FLASH);
}

bool IsPlayersMapShown(const Player& player) {
    return (player.IsCharHomeMap() && player.currentMapIndex_ == Player::MAP_HOME) ||
           (player.IsCharSearchMap() && player.currentMapIndex_ == Player::MAP_SEARCH);
}

// With a delay of 16 the plate has its frame 1 at frame 16 of the step. RaiseTitle goes on at
// plate frame 41, so the plate rests for about 20 frames after its curve has ended.
int GetPlateFrame(const Finding& finding) { return finding.frame - GetSmokeDelay() + 1; }

bool RaiseTitle(SubForm& form, const Finding& finding) {
    if (GetPlateFrame(finding) <= 40) return true;
    if (!IsPlayersMapShown(*form.apdat_->player_)) {
        form.processStep_ = STEP_END_FADE_IN;
        return true;
    }
    Reveal(form);
    if (form.apdat_->frmGame_->scale_ == form.orgScale_) return Close(form);
    form.scaleFrame_ = 0;
    form.processStep_ = STEP_RETURN_SCALE;
    return true;
}

void DrawSmoke(Graphics& g, int x, int y, int frame) {
    if (frame >= 0) AppData::GetInstance().DrawEffect(g, x, y, RESEFFECT_SEB_CHANGE_SMOKE_CENTER, frame);
}

void DrawObjects(Graphics& g, const Area& area, int x, int y, int frame) {
    for (int i = 0; i < area.eventObj_.Length(); i++) {
        // Before its hop an object isn't drawn. For hops 0 to 30 it follows the curve in its first
        // frame, and from 31 on it stands on the cell and its animation runs from 0.
        if (const int hop = frame - GetHopStart(i); hop > HOP_LENGTH) {
            area.DrawObject(g, i, x, y, hop - HOP_LENGTH - 1);
        } else if (hop >= 0) {
            area.DrawObject(g, i, x, y + GetCurveY(-40, 0, hop), 0);
        }
        DrawSmoke(g, x + area.eventObj_[i][Area::OBJ_X], y, frame - GetSmokeStart(i));
    }
}

void DrawPlate(Graphics& g, const Area& area, int centerX, int y) {
    AppData::GetInstance().resGame_->DrawSeb(g, centerX - 61, y, RESGAME_SEB_AREA_INFO, 0);
    DrawNumber(g, RESCOM_SEB_NUM_YELLOW_2, area.lv_, centerX + 8, y + 21, Graphics::ANCHOR_CENTER);
    DrawCentered(g, area.name_, centerX, y + 4, 112, AppData::COLOR_FONT_BLACK);
}

const SubScreen FIND_AREA({SubForm::TYPE_FIND_AREA}, &SubForm::InitFindArea, &SubForm::ProFindArea,
                          &SubForm::DrawFindArea, {.finish = End});

}  // namespace

void SubForm::InitFindArea() { Begin(*this); }

bool SubForm::ProFindArea() {
    // An area that is already open needs no show. The zoom back is left out of this check because
    // RaiseTitle reveals the area before it, and the zoom would otherwise be cut off at once.
    if (processStep_ != STEP_RETURN_SCALE && breakArea_->hide_ == NO) return Close(*this);
    SetSoftlabel();
    formMan_->DrawAllForms();
    Finding& finding = Kept<Finding>();
    const int objects = breakArea_->eventObj_.Length();
    // Counted before the switch, so a step that began with 0 sees 1 in its first update, the frame
    // at which the first cells fall.
    finding.frame++;
    if (processStep_ >= STEP_EVENT_CHAR) finding.objectFrame++;
    switch (processStep_) {
        case STEP_MOVE_CAMERA:
            return Arrive(*this);
        case STEP_FALL_CHIP:
            DropCells(*this, finding);
            return true;
        case STEP_CHIP_FLASH:
            // With a lastColumn of 5 the step lasts up to frame 7, so the flash has passed the
            // last column. Without objects the next step is skipped, and objects - 1 stays a valid
            // index there.
            if (finding.frame - finding.lastColumn <= FLASH_LENGTH) return true;
            BeginStep(*this, objects > 0 ? STEP_EVENT_CHAR : STEP_RISE_TITLE);
            return true;
        case STEP_EVENT_CHAR:
            // Two objects and a delay of 16: the second hops at 28, and the title follows at frame
            // 60.
            if (finding.frame > GetHopStart(objects - 1) + HOP_LENGTH + 1) BeginStep(*this, STEP_RISE_TITLE);
            return true;
        case STEP_RISE_TITLE:
            return RaiseTitle(*this, finding);
        case STEP_END_FADE_IN:
            if (Fade(*this)) return true;
            // Scale and map are switched between the two fades, where the change isn't seen.
            apdat_->frmGame_->SetScale(orgScale_);
            ShowMap(*this, oldCurrentMapIndex_);
            bDrawGameOffscreen_ = oldCurrentMapIndex_ == reserveMapType_;  // else the fog would lie on another island
            processStep_ = STEP_END_FADE_OUT;
            return true;
        case STEP_END_FADE_OUT:
            if (Fade(*this)) return true;
            Reveal(*this);
            return Close(*this);
        case STEP_RETURN_SCALE:
            return Zoom(*this, orgScale_) || Close(*this);
        default:
            ChangeMap(*this);
            return true;
    }
}

void SubForm::DrawFindArea(Graphics& g) {
    if (DrawMapChange(*this, g)) return;
    DrawPicture(*this, g);
    const Finding& finding = Kept<Finding>();
    const int x = apdat_->frmGame_->GetViewOffsetX() + finding.parentX, ofY = apdat_->frmGame_->GetViewOffsetY();
    if (processStep_ == STEP_EVENT_CHAR || processStep_ == STEP_RISE_TITLE) {
        DrawObjects(g, *breakArea_, x, ofY + finding.parentTopY, finding.objectFrame);
    }
    if (processStep_ == STEP_RISE_TITLE) {
        if (const int frame = GetPlateFrame(finding); frame > 0) {
            DrawPlate(g, *breakArea_, x, ofY + finding.parentTopY - Map::STEP_Y + GetCurveY(-80, -42, frame));
        }
        // Painted after the plate, so that the puff hides the moment at which it appears.
        DrawSmoke(g, x, ofY + finding.parentY, finding.frame);
    }
    if (processStep_ == STEP_END_FADE_IN || processStep_ == STEP_END_FADE_OUT) {
        FadeEffect(g, processStep_ == STEP_END_FADE_IN, fadeFrame_);
    }
}

void DrawOffScreen(SubForm& form, Graphics& g) {
    const Finding& finding = form.Kept<Finding>();
    const GameForm& island = *form.apdat_->frmGame_;
    const Ref<SearchCourse>& run = form.apdat_->player_->searchCourse_;
    ClipToWorld(g, run ? run->openHeight_ : 0);
    for (const Finding::Cell& cell : finding.cells) {
        if (form.processStep_ == STEP_FALL_CHIP && finding.frame < cell.start) continue;
        // A column lights up for one frame, when the counter is 1 past its rank: column 0 at frame
        // 1, column 4 at frame 5. In the other steps flash stays 0 and the fog keeps its usual
        // ratio.
        const int flash = form.processStep_ == STEP_CHIP_FLASH ? finding.frame - cell.column : 0;
        DrawCover(g, *cell.chip, island.GetViewOffsetX() + cell.chip->GetDrawX(),
                  island.GetViewOffsetY() + cell.y - ChipModel::heightList[cell.chip->GetHeight()], 200,
                  flash == FLASH_LENGTH / 2 ? 255 : FOG_RATIO);
    }
}

}  // namespace sorel::game
