// What a building becomes: a recipe is chosen, confirmed, and the work begins on the spot.
#include "base/math/Graph.h"
#include "game/ids/Events.h"
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Rebuild.h"
#include "game/state/data/Talk.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/building/BuildingParts.h"

namespace sorel::game {

namespace {

// Length of the panels' slide in frames. It is also the gate of the confirmation: ProConfirmation
// accepts a decision, and DrawRebuildChoice offers the button, only when frame_ has reached it.
constexpr int DECIDE_FRAMES = 20;

// The index lives in the form's general value1_. A reference is returned so that callers can set
// it through this function.
int& RecipeIndex(SubForm& form) { return form.value1_; }
// Indexes the list directly, so the list must hold at least one recipe before the choice is
// processed or drawn.
Rebuild& ShownRecipe(SubForm& form) { return *Recipes(form)[RecipeIndex(form)]; }

void ProRecipes(SubForm& form) {
    // Wrapping makes the choice circular: with three recipes, a step right from index 2 gives 3,
    // which becomes 0.
    RecipeIndex(form) = SubForm::Wrap(RecipeIndex(form) + form.RepeatX(), Recipes(form).Size());
    if (form.IsDecide()) {
        form.apdat_->PlaySe(RESSND_SE_KIRAN);
        // The slide and the gate in ProConfirmation both count from frame_, so it has to restart
        // on each entry to the confirmation.
        form.frame_ = 0;
        form.processStep_ = CHIP_INFO_STEP_REBUILD_DECIDE;
    } else if (form.IsBack()) {
        form.processStep_ = CHIP_INFO_STEP_INFO;
    } else if (AppData::IsPushSoftLabel(SOFT_SYOUSAI)) {
        PushModelInfo(form, ShownRecipe(form).dstChip_);
    }
}

// An empty house gets the plain event. Otherwise the speaker is named by an index whose meaning
// depends on the type: the place in the enemy list for a monster, the character index for a
// resident. A dweller of another type triggers no event.
void AnnounceRebuild(AppData& apdat, const Ref<Human>& dweller) {
    FixEvent& event = apdat.eventList_[EV_REBUILD_START];
    if (!dweller) {
        event.ExeEvent();
    } else if (dweller->type_ == Human::TYPE_ENEMY) {
        event.ExeEvent(Talk::TYPE_RESIDENT_ENEMY, apdat.humans_[HUMAN_ENEMY].IndexOf(dweller), "");
    } else if (dweller->type_ == Human::TYPE_RESIDENT) {
        event.ExeEvent(Talk::TYPE_CHARACTER, dweller->characterIndex_, "");
    }
}

void StartRebuild(AppData& apdat, MapChip& chip, Rebuild& recipe) {
    recipe.new_ = NO;
    // The old building and its dweller are taken before Build, because chip.building_ stands for
    // the new building afterwards.
    const Ref<Building> old = chip.building_;
    const Ref<Human> dweller = old->GetHouseHuman();
    chip.Build(recipe.dstChip_);
    chip.building_->buildHistory_ = old->buildHistory_;
    // The model just replaced goes to the end of the inherited history. If model 7 had the history
    // 3, its successor gets 3, 7.
    chip.building_->buildHistory_.Add(static_cast<int16_t>(old->modelID_));
    // -1 marks a house without a dweller.
    chip.building_->humanHouseID_ = dweller ? dweller->id_ : -1;
    apdat.player_->UpdataMapInfo();
    AnnounceRebuild(apdat, dweller);
}

void ProConfirmation(SubForm& form) {
    // The count stops at DECIDE_FRAMES, so the equality tests here and in the drawing stay true
    // once the slide is over. Going back is possible even during the slide.
    form.frame_ = std::min(form.frame_ + 1, DECIDE_FRAMES);
    if (form.frame_ == DECIDE_FRAMES && form.IsDecide()) {
        StartRebuild(*form.apdat_, *form.chip_, ShownRecipe(form));
        form.Pop();
    } else if (form.IsBack()) {
        form.processStep_ = CHIP_INFO_STEP_REBUILD;
    }
}

// How far the panels have slid to the left, of that distance.
int Slide(const SubForm& form, int distance) {
    // Zero while choosing, so going back puts the panels in their places at once, without a return
    // slide.
    if (form.processStep_ != CHIP_INFO_STEP_REBUILD_DECIDE) return 0;
    return Graph::Easing(0, distance, DECIDE_FRAMES, form.frame_, 80);
}

void DrawPresent(const SubForm& form, Graphics& g) {
    // The clip is set before the origin moves, so it stays fixed while the panel slides beneath
    // it. After the full 88 pixels the panel's right edge is at 11 + 87 - 88 = 10, left of the
    // clip's edge at 12, and the panel is gone.
    g.PushClip(12, 43, 87, 105);
    g.PushOrigin(-Slide(form, 88), 0, true);
    g.FillRect(11, 43, 87, 105, Rgb(0xC1B4B7));
    DrawCentered(g, "現在", 52, 53, 80, Graphics::WHITE);
    DrawPictureFrame(g, 21, 70, 63, 53);
    form.chip_->GetModel().Draw(g, 22, 93);
    DrawCentered(g, form.chip_->GetName(), 54, 130, 85, Graphics::WHITE);
    g.FillRect(97, 42, 2, 107, Rgb(0xEBE3E5));
    g.PopOrigin();
    g.PopClip();
}

void DrawFuture(SubForm& form, Graphics& g, const ChipModel& model) {
    const bool choosing = form.processStep_ == CHIP_INFO_STEP_REBUILD;
    // The 42 pixels bring the centre from 155 to 113, close to the middle of the window, once the
    // present building has slid away.
    g.PushOrigin(-Slide(form, 42), 0, true);
    if (choosing) {
        const Ref<const std::string> count = Filled("<0>/<1>", RecipeIndex(form) + 1, Recipes(form).Size());
        DrawCentered(g, *Filled("アフター<0>", *count), 155, 54, 93, COLOR_FONT_BROWN);
    } else if (form.frame_ == DECIDE_FRAMES) {
        DrawCentered(g, "改築決定", 155, 54, 93, COLOR_FONT_BROWN);
    }
    SubForm::DrawExBox(g, 109, 70, 93, 54);
    g.PushClip(109, 70, 93, 54);
    model.Draw(g, 125, 94);
    if (ShownRecipe(form).new_ == YES) DrawCommon(g, 112, 72, RESCOM_SEB_NEW);
    DrawGrade(g, model, 118, 112);
    g.PopClip();
    DrawCentered(g, model.name_, 155, 130, 80, choosing ? AppData::COLOR_FONT_BLUE : AppData::COLOR_FONT_BLACK);
    g.PopOrigin();
}

}  // namespace

// Fills the form's list with the recipes that fit this building and its dweller now. The entries
// are pointers into rebuildList_, so that list must not be rearranged while the form uses them.
// Each match is also marked as found.
void FindRebuilds(SubForm& form) {
    const Building& building = *form.chip_->building_;
    // The new list is made before the early return, so a building that can't be rebuilt, or still
    // has to wait, ends with an empty list and not with the one before.
    auto& recipes = form.ary1_.New<Ptr<Rebuild>>();
    if (building.rebuild_ != YES || building.rebuildWait_ > 0) return;
    for (Rebuild& recipe : form.apdat_->rebuildList_) {
        if (recipe.CheckRebuild(building.GetHouseHuman(), *form.apdat_->player_->GetHomeMap(), form.chip_, false,
                                form.chip_->GetModelID())) {
            recipe.find_ = YES;
            recipes.Add(&recipe);
        }
    }
}

void OpenRebuildChoice(SubForm& form) {
    RecipeIndex(form) = 0;
    form.processStep_ = CHIP_INFO_STEP_REBUILD;
}

// Every step other than the choosing one is treated as the confirmation, so call this only in
// those two steps.
void ProRebuildChoice(SubForm& form) {
    (form.processStep_ == CHIP_INFO_STEP_REBUILD ? ProRecipes : ProConfirmation)(form);
}

void DrawRebuildChoice(SubForm& form, Graphics& g) {
    AppData& apdat = *form.apdat_;
    const ChipModel& model = apdat.chipModel_[ShownRecipe(form).dstChip_];
    apdat.DrawWindow(g, 223, 174, SubForm::WINDOW_OFFSET_Y, "改築の選択", true);
    if (const Ref<Human> dweller = form.chip_->building_->GetHouseHuman()) {
        DrawTextIn(g, "住民", SubForm::En() ? 40 : 63, 26, 50, AppData::COLOR_FONT_BLUE);
        DrawTextIn(g, GetDwellerName(*dweller), 94, 26, 115, COLOR_FONT_BROWN);
    }
    apdat.DrawBox(g, 9, 41, 204, 109);
    DrawPresent(form, g);
    DrawFuture(form, g, model);
    if (form.processStep_ == CHIP_INFO_STEP_REBUILD) {
        DrawBecomes(g, 92, 97);
        SubForm::AddFillTouch(g, 115, 128, 80, 15);
        // The touch area is the same rectangle as the picture box in DrawFuture; move both
        // together.
        SubForm::AddTouch(g, {109, 70, 93, 54}, SubForm::Click());
        // With a single recipe there is nothing to page through, so the arrows are left out.
        if (Recipes(form).Size() > 1) form.AddTouchLRPress(g, 112, 126, 96);
        DrawCentered(g, model.explain_, 111, 155, 204, COLOR_FONT_BROWN);
    } else if (form.frame_ == DECIDE_FRAMES) {
        form.DrawCommand(g, "了解", 111, 155, Graphics::ANCHOR_CENTER, true, false, SubForm::Click());
    }
}

}  // namespace sorel::game
