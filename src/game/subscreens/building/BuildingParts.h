#pragma once

#include <optional>
#include <string>

#include "game/subscreens/SubForm.h"

// What the screens about buildings share.
namespace sorel::game {

class ChipModel;
class Human;
class Rebuild;

// The build list: cells are numbered row by row.
constexpr int BUILD_COLUMNS = 2, BUILD_ROWS = 3;
constexpr int BUILD_OPEN_FRAMES = 3;  // the window grows; keys but "back" and "details" wait
enum : int { BUILD_ENTRY_REMOVE = -1, BUILD_ENTRY_REPLACE = -2 };  // in place of a count
std::optional<SubForm::BuildEntry> GetBuildEntry(const SubForm& form, int cell);
bool HasNone(const ChipModel& model);  // it is found one by one, and all of them stand

enum : int { CHIP_INFO_STEP_INFO, CHIP_INFO_STEP_REBUILD, CHIP_INFO_STEP_REBUILD_DECIDE };
enum : int { CHIP_COMMAND_FACILITY, CHIP_COMMAND_REBUILD };  // selectX_, when a building offers both

// The screen that a building leads to.
struct Facility {
    int modelType;
    int screen;
    const char* command;
};
const Facility* FindFacility(const ChipModel& model);  // most have none
bool IsStaffed(const MapChip& chip);                   // somebody lives there, and it is complete

void PushModelInfo(SubForm& form, int modelID);  // of a building that stands nowhere yet
const std::string& GetDwellerName(const Human& human);

// Of the book, or those that apply to a building.
inline Vector<Ptr<Rebuild>>& Recipes(SubForm& form) { return form.ary1_.As<Ptr<Rebuild>>(); }

// The page's other steps (RebuildChoice.cpp).
void FindRebuilds(SubForm& form);  // fills ary1_ with the recipes that apply to its building
void OpenRebuildChoice(SubForm& form);
void ProRebuildChoice(SubForm& form);
void DrawRebuildChoice(SubForm& form, Graphics& g);

void DrawBecomes(Graphics& g, int x, int y);  // the arrows from a building to what it turns into
void DrawGrade(Graphics& g, const ChipModel& model, int x, int y);
void DrawPictureFrame(Graphics& g, int x, int y, int width, int height);

}  // namespace sorel::game
