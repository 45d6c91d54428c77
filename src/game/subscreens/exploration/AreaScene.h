#pragma once

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::ui {
class Graphics;
}

// What the two scenes on the island itself share: an explored area comes out of its fog, and a hidden one is found.
// Each takes the view to the area, and then shows a picture of its own in place of the island screen's.
namespace sorel::game {

class MapChip;
class SubForm;

namespace area_scene {

// The steps that both begin with, and the last one. Their own follow from STEP_ARRIVED on.
enum : int {
    STEP_CHANGE_MAP_FADE_IN = -2,
    STEP_CHANGE_MAP_FADE_OUT,
    STEP_MOVE_CAMERA,
    STEP_ARRIVED,
    STEP_RETURN_SCALE = 100
};
inline constexpr int USUAL_SCALE = 100;

void Begin(SubForm& form);
void End(SubForm& form);  // however it was closed

enum Approach { UNDER_WAY, ARRIVED, NO_PARENT_CELL };
void ChangeMap(SubForm& form);  // one update of the first two steps
Approach MoveCamera(SubForm& form);
bool Zoom(SubForm& form, int scale);  // false once it is there
bool Fade(SubForm& form);             // false once it is over
void ShowMap(SubForm& form, int slot);
Ref<MapChip> GetParentCell(const SubForm& form);

// A wave runs over the cells by rising key. Gives each the number of different keys that come before its own.
Array<int> RankKeys(const Array<int>& keys);

void ClipToWorld(varnu::ui::Graphics& g, int freeBelow = 0);
void DrawCover(varnu::ui::Graphics& g, const MapChip& chip, int x, int y, int srcRatio, int dstRatio);
bool DrawMapChange(const SubForm& form, varnu::ui::Graphics& g);  // true in the steps that have that fade
void DrawPicture(const SubForm& form, varnu::ui::Graphics& g);

}  // namespace area_scene

// The cells of each scene, into its picture.
void DrawOffScreenBreak(SubForm& form, varnu::ui::Graphics& g);
void DrawOffScreen(SubForm& form, varnu::ui::Graphics& g);

}  // namespace sorel::game
