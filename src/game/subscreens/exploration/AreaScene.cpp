/*
 * Takes the view to an area's cell and then shows a scene's own picture over the island. Begin
 * notes slot, scale and cursor in the SubForm and picks the first step: ChangeMap fades over to
 * the area's island if it isn't in view, and MoveCamera then zooms and glides to the parent cell.
 * The progress is kept in the form, so Begin must come before the other steps, and End after them
 * to free the offscreen and leave the temporary map. While bDrawGameOffscreen_ is set,
 * DynamicRender fills the picture and DrawPicture shows it.
 */
#include "game/subscreens/exploration/AreaScene.h"

#include <set>

#include "base/math/Graph.h"
#include "game/ids/ResGame.h"
#include "game/island/map/Map.h"
#include "game/island/map/Scatter.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/island/IslandPicture.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/islands/IslandScenes.h"

namespace sorel::game {

namespace area_scene {

namespace {

// The slot of the area's island. One that no slot holds is loaded into the temporary one.
int ProvideMap(Player& player, const Area& area) {
    // A map with the right id but a width of 0 doesn't count as held, and the search goes on.
    for (int slot = Player::MAP_END - 1; slot >= 0; slot--) {
        if (player.map_[slot] && player.map_[slot]->id_ == area.islandIndex_ && player.map_[slot]->GetWidthNum() > 0) {
            return slot;
        }
    }
    Ref<Map>& temporary = player.map_[Player::MAP_TMP];
    if (temporary) temporary->Dispose();
    temporary = Map::CreateMap(area.islandIndex_, false);
    return Player::MAP_TMP;
}

// The noted point is where MoveCamera's glide starts, so it has to be taken anew whenever the view
// has moved by other means.
void NoteCursor(SubForm& form) {
    const auto [x, y] = form.apdat_->player_->GetCursor();
    form.selectX_ = x;
    form.selectY_ = y;
}

}  // namespace

void Begin(SubForm& form) {
    const Player& player = *form.apdat_->player_;
    const GameForm& island = *form.apdat_->frmGame_;
    // Only the form holds the offscreen, so its callbacks can't outlive the form.
    form.imgGameScreenFindArea_ = Offscreen::CreateOffscreen(
        [&form](Graphics& g, Offscreen& offscreen) { return form.DynamicRender(g, offscreen); }, nullptr,
        [&form] { return form.GetLayout(); });
    form.oldCurrentMapIndex_ = form.reserveMapType_ = player.currentMapIndex_;
    form.orgScale_ = island.scale_;
    NoteCursor(form);
    // Even on the right island the map mode needs the fade, since ShowMap is what brings the
    // screen back to its main state.
    const bool shown =
        player.GetCurrentMap()->id_ == form.breakArea_->islandIndex_ && island.mode_ != GameForm::MODE_MAP;
    form.processStep_ = shown ? STEP_MOVE_CAMERA : STEP_CHANGE_MAP_FADE_IN;
}

void End(SubForm& form) {
    if (form.imgGameScreenFindArea_) std::exchange(form.imgGameScreenFindArea_, nullptr)->Dispose();
    form.bDrawGameOffscreen_ = false;
    // A scene that was cut short must not leave the view on the temporary map, which goes with it.
    if (form.oldCurrentMapIndex_ != -1 && form.apdat_->player_ &&
        form.apdat_->player_->currentMapIndex_ == Player::MAP_TMP) {
        ShowMap(form, form.oldCurrentMapIndex_);
    }
}

// True for FADE_FRAMES calls; the next one sets the count back to 0 and returns false. The reset
// lets the second fade of ChangeMap start from the beginning.
bool Fade(SubForm& form) {
    KeepIslandDrawn(form);
    if (++form.fadeFrame_ <= SubForm::FADE_FRAMES) return true;
    form.fadeFrame_ = 0;
    return false;
}

// The slot is switched first, so that the cursor is noted with the new map as the current one.
void ShowMap(SubForm& form, int slot) {
    GameForm& island = *form.apdat_->frmGame_;
    form.apdat_->player_->currentMapIndex_ = slot;
    island.ChangeState(GameForm::STATE_MAIN);
    NoteCursor(form);
    island.SetCursor(form.selectX_, form.selectY_, false);
}

// The map is fetched only now: any window that closes above the waiting scene drops the temporary one.
void ChangeMap(SubForm& form) {
    if (Fade(form)) return;
    // The step is raised after both fades, but the map is changed only after the first: -2 becomes
    // -1 and the map is fetched, then -1 becomes 0, which is STEP_MOVE_CAMERA.
    if (form.processStep_++ != STEP_CHANGE_MAP_FADE_IN) return;
    form.reserveMapType_ = ProvideMap(*form.apdat_->player_, *form.breakArea_);
    ShowMap(form, form.reserveMapType_);
}

// True for 20 calls and false from the 21st on. The count isn't set back here, so a second zoom
// needs scaleFrame_ at 0 first.
bool Zoom(SubForm& form, int scale) {
    constexpr int LENGTH = 20;
    if (++form.scaleFrame_ > LENGTH) return false;
    GameForm& island = *form.apdat_->frmGame_;
    island.SetScale(Graph::Easing(island.scale_, scale, LENGTH, form.scaleFrame_, 100));
    return true;
}

Approach MoveCamera(SubForm& form) {
    constexpr int GLIDE = 40, GLIDE_AND_REST = 60;
    if (Zoom(form, USUAL_SCALE)) {
        // Noted at every frame of the zoom, so the glide starts from where the cursor is when the
        // zoom ends.
        NoteCursor(form);
        return UNDER_WAY;
    }
    const Ref<MapChip> parent = GetParentCell(form);
    if (!parent) return NO_PARENT_CELL;
    // Frames 1 to 40 are the glide and 41 to 59 the rest; the 60th reports the arrival. Frames
    // count only once the zoom is over.
    if (++form.frame_ >= GLIDE_AND_REST) return ARRIVED;
    const auto [x, y] = parent->GetCenter();
    form.apdat_->frmGame_->SetCursor(Graph::Easing(form.selectX_, x, GLIDE, form.frame_, SCENE_EDGING),
                                     Graph::Easing(form.selectY_, y, GLIDE, form.frame_, SCENE_EDGING), false);
    return UNDER_WAY;
}

Ref<MapChip> GetParentCell(const SubForm& form) {
    return form.apdat_->player_->GetCurrentMap()->GetAreaParent(form.breakArea_, true);
}

// The set sorts the keys and drops repeated ones, so a key's place in it is its rank: 7, 3, 7, 10
// gives 1, 0, 1, 2. Gaps between keys thus cause no pause in the wave.
Array<int> RankKeys(const Array<int>& keys) {
    const std::set<int> different(keys.begin(), keys.end());
    Array<int> ranks = keys;
    for (int& rank : ranks) rank = static_cast<int>(std::distance(different.begin(), different.find(rank)));
    return ranks;
}

void ClipToWorld(Graphics& g, int freeBelow) {
    const GameForm& island = *AppData::GetInstance().frmGame_;
    g.SetClip(GameForm::VIEW_X, GameForm::VIEW_Y, island.GetGameWidth(), island.GetGameHeight() - freeBelow);
}

// The two ratios matter only when CheckQuality() allows blending. The render mode is set back at
// the end in either case, so that later drawing isn't blended.
void DrawCover(Graphics& g, const MapChip& chip, int x, int y, int srcRatio, int dstRatio) {
    const AppData& apdat = AppData::GetInstance();
    if (apdat.CheckQuality()) g.SetRenderMode(Graphics::OP_ADD, srcRatio, dstRatio);
    if (chip.GetHeight() > 0) apdat.resGame_->DrawSeb(g, x, y, RESGAME_SEB_HIDE_HEIGHT, chip.GetHeight());
    apdat.resGame_->DrawSeb(g, x, y, RESGAME_SEB_HIDE_CHIP, Scatter(chip, RESGAME_HIDE_CHIP_FRAMES));
    g.SetRenderMode();
}

bool DrawMapChange(const SubForm& form, Graphics& g) {
    // Relies on both fade steps being numbered below STEP_MOVE_CAMERA.
    if (form.processStep_ >= STEP_MOVE_CAMERA) return false;
    SubForm::FadeEffect(g, form.processStep_ == STEP_CHANGE_MAP_FADE_IN, form.fadeFrame_);
    return true;
}

void DrawPicture(const SubForm& form, Graphics& g) {
    if (!form.bDrawGameOffscreen_) return;
    const GameForm& island = *form.apdat_->frmGame_;
    g.DrawScaledImage(form.imgGameScreenFindArea_->Image(), GameForm::VIEW_X, GameForm::VIEW_Y, GameForm::VIEW_W,
                      GameForm::VIEW_H, GameForm::VIEW_X, GameForm::VIEW_Y, island.GetGameWidth(),
                      island.GetGameHeight());
}

}  // namespace area_scene

// A scene sets bDrawGameOffscreen_ for the steps in which its own picture is shown.
bool SubForm::DynamicRender(Graphics& g, Offscreen&) {
    if (!bDrawGameOffscreen_) return true;
    DrawIslandPicture(*apdat_->frmGame_, g, [&] {
        // The clip is cleared after either scene, since ClipToWorld leaves one set.
        type_ == TYPE_BREAK_AREA ? DrawOffScreenBreak(*this, g) : DrawOffScreen(*this, g);
        g.ClearClip();
    });
    return true;
}

}  // namespace sorel::game
