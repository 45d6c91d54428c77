/*
 * Carries out changes to the home island by way of the game's own menus. WishToBuild and
 * WishToRebuild only describe a change and pack it up; no key is pressed until the wish is
 * fulfilled. Building goes through the build list, then to the cell, with a demolition by the same
 * path beforehand if the cell isn't free for the model. Rebuilding starts from the cell's own page
 * instead. Each path presses a key until the game's state shows the effect, and throws Interrupted
 * when an entry isn't offered.
 */
#include "game/autoplay/Construction.h"

#include "game/autoplay/Pointing.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Rebuild.h"
#include "game/subscreens/building/BuildingParts.h"

namespace sorel::game::play {
namespace {

// Finds the entry's index first, then steers to it: Right until category and column agree, then
// Down until the row does too. With four columns, index 14 lies in column 2 of row 3. Ends with
// the island in building mode, which WorkOn relies on.
void ChooseInBuildList(Hands& hands, int category, const std::function<bool(const SubForm::BuildEntry&)>& isWanted) {
    ShowMap(hands, Player::MAP_TYPE_HOME);
    OpenMainMenu(hands, SubForm::MAIN_MENU_BUILD);
    const Ref<SubForm> list = Await(hands, SubForm::TYPE_BUILD);
    const int cell = FindRow(list->buildList_[category], isWanted);
    if (cell == -1) throw Interrupted("the building isn't listed");
    PressUntil(hands, list, Keys::Right, [&] {
        return list->buildCategory_ == category && list->select_ % BUILD_COLUMNS == cell % BUILD_COLUMNS;
    });
    PressUntil(hands, list, Keys::Down, [&] { return list->select_ == cell; });
    PressUntil(hands, list, Keys::Select, [] { return IslandScreen().IsBuildState(); });
}

void WorkOn(Hands& hands, const MapChip& cell) {
    PointAt(hands, cell);
    if (!IslandScreen().IsBuildState()) throw Interrupted("the island has left the building mode");
    // The change of model is the only sign that the work is done, so the chosen entry must differ
    // from what stands there, or the pressing would have no end in sight.
    const int before = cell.GetModelID();
    PressUntil(hands, World().frmGame_, Keys::Select, [&] { return cell.GetModelID() != before; });
    ReturnToIsland(hands);
}

void Demolish(Hands& hands, const MapChip& cell) {
    // The entry for removing is known by its count, not by a model.
    ChooseInBuildList(hands, SubForm::BCATEGORY_ENVIRONMENT,
                      [](const SubForm::BuildEntry& entry) { return entry.count == BUILD_ENTRY_REMOVE; });
    hands.Press(Keys::Up);  // the cursor may be there already, but has to choose
    WorkOn(hands, cell);
}

void Build(Hands& hands, const ChipModel& model, const MapChip& cell) {
    // Demolish ends back on the island, so the list has to be opened once more for the building
    // itself.
    if (!cell.CheckBuild(&model)) Demolish(hands, cell);
    ChooseInBuildList(hands, model.Category(),
                      [&](const SubForm::BuildEntry& entry) { return entry.model == model.id_; });
    if (model.CheckType(ChipModel::TYPE_ROAD)) PointAt(hands, cell);
    WorkOn(hands, cell);
}

void RebuildInto(Hands& hands, const MapChip& cell, int model) {
    ShowMap(hands, Player::MAP_TYPE_HOME);
    const Ref<SubForm> page = OpenCell(hands, cell, SubForm::TYPE_CHIP_INFO);
    const int recipe =
        FindRow(page->ary1_.As<Ptr<Rebuild>>(), [&](Ptr<Rebuild> row) { return row->dstChip_ == model; });
    // Without this check the page would be searched for row -1, which the selection can't reach.
    if (recipe == -1) throw Interrupted("the rebuild isn't offered");
    if (FindFacility(cell.GetModel()) != nullptr) hands.Press(Keys::Right);
    PressUntil(hands, page, Keys::Select, [&] { return page->processStep_ == CHIP_INFO_STEP_REBUILD; });
    // value1_ is compared with the index in the page's own list of rebuilds, not with the model's
    // number.
    PressUntil(hands, page, Keys::Right, [&] { return page->value1_ == recipe; });
    PressUntil(hands, page, Keys::Select, [&] { return cell.GetModelID() == model; });
}

std::string Describe(const char* verb, const ChipModel& model, const MapChip& cell) {
    return fmt::format("{} {} at {},{}", verb, Language::LT(model.name_), cell.GetAX(), cell.GetAY());
}

}  // namespace

MaybeWish WishToBuild(Ptr<const ChipModel> model, const Ref<MapChip>& cell) {
    if (!model || !cell) return std::nullopt;
    // The wish is fulfilled after this function has returned, so it takes its own copies of the
    // pointer and the reference to the cell.
    return Wish{Describe("builds", *model, *cell), model->buildCost_,
                [=](Hands& hands) { Build(hands, *model, *cell); }};
}

Wish WishToRebuild(const Ref<MapChip>& cell, int model) {
    return {Describe("rebuilds into", World().chipModel_[model], *cell), 0,
            [=](Hands& hands) { RebuildInto(hands, *cell, model); }};
}

}  // namespace sorel::game::play
