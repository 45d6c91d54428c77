// The choice of what to build, in three categories. It hands the choice to the island screen, which takes the wood.
#include "game/ids/Events.h"
#include "game/ids/SoftKeys.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/TouchEffect.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Survival.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/building/BuildingParts.h"

namespace sorel::game {

namespace {

using Entry = SubForm::BuildEntry;

// What is explained when a building of that type is chosen.
constexpr std::pair<int, int> LESSONS[] = {
    {ChipModel::TYPE_HOME, EV_FIRST_BUILD_SELECT_HOUSE},
    {ChipModel::TYPE_ENEMY_HOUSE, EV_FIRST_BUILD_SELECT_ENEMY_HOUSE},
    {ChipModel::TYPE_SOIL, EV_FIRST_BUILD_SELECT_SOIL},
    {ChipModel::TYPE_NATURE, EV_FIRST_BUILD_SELECT_NATURE},
    {ChipModel::TYPE_WOOT_TREE, EV_FIRST_BUILD_SELECT_WOOD_TREE},
    {ChipModel::TYPE_DYNAMO, EV_FIRST_BUILD_SELECT_DYNAMO},
};

// The tools stand at the top of the right column.
void AddTools(Vector<Entry>& list, const Player& player, int removalModel) {
    // Index 1 is the right cell of the first row; an empty list takes the tool at 0. From A, B, C
    // this makes A, remove, B, C.
    list.InsertElementAt({BUILD_ENTRY_REMOVE, removalModel}, std::min(1, list.Size()));
    if (!player.GetSurvival(Survival::TYPE_MAPCHIP_CHANGE)) return;
    // Goes in second, one row lower: A, remove, B, replace, C. In the other order the removal tool
    // would push this one on into the left column.
    list.InsertElementAt({BUILD_ENTRY_REPLACE, removalModel}, std::min(1 + BUILD_COLUMNS, list.Size()));
}

void TurnCategory(SubForm& form, int change, int cell) {
    const int category = SubForm::Wrap(form.buildCategory_ + change, SubForm::BCATEGORY_END);
    // Without a real change the cursor and the scroll position stay as they are.
    if (std::exchange(form.buildCategory_, category) == category) return;
    form.select_ = cell;
    form.scrollValue_ = 0;
}

// The cursor may rest on empty cells, since the grid always has whole rows and fills the window.
void MoveSelection(SubForm& form) {
    const int count = form.buildList_[form.buildCategory_].Size();
    // Adding 1 rounds up for two columns: 7 entries give 4 rows, and so do 8.
    const int rows = std::max((count + 1) / BUILD_COLUMNS, BUILD_ROWS);
    const int row = SubForm::Wrap(form.select_ / BUILD_COLUMNS + form.RepeatY(), rows);
    const int column = form.select_ % BUILD_COLUMNS + form.RepeatX();
    // Stepping out on the left lands in the right cell of the neighboring category's top row, and
    // stepping out on the right in the left cell, so the cursor seems to walk on. TurnCategory
    // sets the scroll position itself, so the update below is skipped.
    if (column < 0) return TurnCategory(form, -1, 1);
    if (column >= BUILD_COLUMNS) return TurnCategory(form, 1, 0);
    form.select_ = row * BUILD_COLUMNS + column;
    form.ScrollUpdate(rows, BUILD_ROWS, row);
}

void ReturnToIsland(SubForm& form) { form.formMan_->ChangeCurrentForm(form.apdat_->frmGame_); }

void ChooseModel(SubForm& form, const ChipModel& model) {
    AppData& apdat = *form.apdat_;
    if (HasNone(model)) {
        form.Push(Language::LT("<0>を持っていません", model.name_));
        return;
    }
    // A cost of 30 with 12 wood leaves 18 missing; with exactly enough wood it is 0 and building
    // goes on.
    const int missing = model.buildCost_ - apdat.player_->GetResearchPoint(Player::WOOD);
    if (missing > 0) {
        form.Push(SubForm::CreatePointCheckDialog(Player::WOOD));
        // The offer to exchange money for the missing wood can be null. It is pushed after the
        // notice and so comes up first.
        form.dialogExchangeMoney_ = form.GetDialogExchangeMoney(missing, Player::WOOD);
        if (form.dialogExchangeMoney_) form.Push(form.dialogExchangeMoney_);
        return;
    }
    apdat.frmGame_->BuildMode(model.id_);
    apdat.frmGame_->buildEffectWait_ = 0;
    // The island is the current form before the lessons run. The loop does not stop at a match, so
    // a model of several types starts several lessons.
    ReturnToIsland(form);
    for (const auto& [type, event] : LESSONS) {
        if (model.CheckType(type)) apdat.eventList_[event].ExeEvent();
    }
    // Also clears popups that the lessons may have added, so that the explanation stands alone.
    apdat.RemoveAllPopup();
    apdat.AddPopup(model.explain_);
}

void Choose(SubForm& form, const Entry& entry) {
    AppData& apdat = *form.apdat_;
    // The count doubles as the sign of a tool: 0 or more is the stock of a model, while the
    // BUILD_ENTRY marks are negative.
    if (entry.count >= 0) return ChooseModel(form, apdat.chipModel_[entry.model]);
    if (entry.count == BUILD_ENTRY_REMOVE) {
        apdat.frmGame_->DestructMode(entry.model);
    } else if (apdat.player_->GetResearchPoint(Player::WOOD) >= ChipModel::REPLACE_COST) {
        apdat.frmGame_->ReplaceMode(entry.model);
    } else {
        form.Push(SubForm::CreatePointCheckDialog(Player::WOOD));
        // Leaves the building screen open under the notice, since no mode was started on the
        // island.
        return;
    }
    ReturnToIsland(form);
}

void TouchCategory(SubForm& form, int change) {
    TurnCategory(form, change, 0);
    // Built after the turn, so it names the category now shown. The view may have no such tab, in
    // which case the effect is left out.
    const int value = SubForm::Tv(GameView::VALUE_BUILDCATEGORY, form.buildCategory_);
    if (const Ptr<TouchComponent> tab = form.view_->GetComponent(GameView::ID_DLGSEL, value)) {
        form.view_->AddEffect(TouchEffect::ID_BUILDTAB, tab->paintX, tab->paintY, -1, tab);
    }
}

const SubScreen BUILD({SubForm::TYPE_BUILD}, &SubForm::InitBuild, &SubForm::ProBuild, &SubForm::DrawBuild,
                      {.touch = &SubForm::OnTouchBuild});

}  // namespace

// Stock matters only where noNumLimit_ is 1: such a model with num_ = 0 gives true, while any
// other value of noNumLimit_ gives false whatever num_ is.
bool HasNone(const ChipModel& model) { return model.noNumLimit_ == 1 && model.num_ < 1; }

// Gives nothing for the empty cells on which the cursor may rest, so callers must test the result
// before they use it.
std::optional<Entry> GetBuildEntry(const SubForm& form, int cell) {
    const Vector<Entry>& list = form.buildList_[form.buildCategory_];
    return AppData::CheckLength(list, cell) ? std::optional(list[cell]) : std::nullopt;
}

void SubForm::InitBuild() {
    std::vector<const ChipModel*> found;
    // Stays -1 if no model is marked for removal; if several are, the last one counts. That model
    // is kept out of the lists and serves the tools instead.
    int removalModel = -1;
    for (const ChipModel& model : apdat_->chipModel_) {
        if (model.removeChip_ == YES) {
            removalModel = model.id_;
        } else if (model.find_ != NO) {
            found.push_back(&model);
        }
    }
    // Stable, so models with the same sortID_ keep their order from chipModel_.
    std::ranges::stable_sort(found, {}, &ChipModel::sortID_);
    buildList_ = Array<Vector<Entry>>(BCATEGORY_END);
    // A negative num_ is raised to 0, as it would otherwise be taken for a tool.
    for (const ChipModel* model : found) buildList_[model->Category()].Add({std::max(model->num_, 0), model->id_});
    // Must follow the models, because the tools are inserted at fixed places among them.
    AddTools(buildList_[BCATEGORY_ENVIRONMENT], *apdat_->player_, removalModel);
    buildCategory_ = BCATEGORY_ENVIRONMENT;
}

bool SubForm::ProBuild() {
    formMan_->DrawAllForms();
    // DrawBuild advances frame_. Until the window is fully open the cursor and the choice are
    // locked, but going back already works.
    const bool open = frame_ >= BUILD_OPEN_FRAMES;
    if (open) MoveSelection(*this);
    // Read after the move, so label, choice and details all concern the cell where the cursor now
    // is.
    const std::optional<Entry> entry = GetBuildEntry(*this, select_);
    SetSoftLabel(entry && entry->count >= 0 ? SOFT_SYOUSAI : SOFT_NONE, SOFT_MODORU);  // a tool has no details
    if (open && entry && IsDecide()) {
        Choose(*this, *entry);
    } else if (IsBack()) {
        return Pop();
    } else if (AppData::IsPushSoftLabel(SOFT_SYOUSAI) && entry && entry->count >= 0) {
        PushModelInfo(*this, entry->model);
    }
    return true;
}

bool SubForm::OnTouchBuild(TouchEvent& e) {
    const TouchComponent& area = *e.component;
    if (area.id == GameView::ID_DLGSEL && Kind(area.value) == GameView::VALUE_BUILDCATEGORY) {
        // The distance from the shown tab to the touched one: from tab 0 to tab 2 it is 2, and the
        // turn ends exactly there.
        const int change = Number(area.value) - buildCategory_;
        const bool chooses = e.type == TouchEvent::TYPE_UP || e.type == TouchEvent::TYPE_ENTER;
        if (chooses && change != 0) TouchCategory(*this, change);
        // Touches on the tabs end here even when nothing changes, so the view does not treat them
        // as an ordinary dialog choice.
        return false;
    }
    if (area.id != GameView::ID_ARROW_PRESS || e.type != TouchEvent::TYPE_CLICK) return true;
    const int change = area.value == GameView::VALUE_BUILDCATEGORY_LEFT ? -1 : 1;
    const int picture = GameView::GetArrowTexture(area.paintFrame, true);
    // Throws a copy of the arrow's picture off in its own direction, with a speed of -10 or 10.
    view_->AddEffect(TouchEffect::ID_BUTTON, area.paintX, area.paintY, picture, &area).vx_ = 10 * change;
    TouchCategory(*this, change);
    return false;
}

}  // namespace sorel::game
