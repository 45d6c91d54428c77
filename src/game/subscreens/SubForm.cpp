/*
 * Carries a sub-screen through Init, Update, Draw and Finish and lets the hooks that SubScreen::Of
 * finds for type_ do the screen's own part. Update handles the wait, keys, sound and money dialog
 * before the step, and any of these may end the update early only where it returns. Draw sets the
 * origin for the draw hook and takes it back afterwards. Work that StartWorker starts runs beside
 * the updates, and th_ tells when it has ended.
 */
#include "game/subscreens/SubForm.h"

#include "app/form/FormWorker.h"
#include "game/ids/Common.h"
#include "game/island/map/Map.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/ListFrame.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

// Update, Draw and Finish ask this before they rely on the island's form. Without any form at the
// bottom the answer is no.
bool IsOverIsland() {
    const Ref<FormBase> bottom = FormManager::GetInstance().GetDownForm();
    return bottom && bottom->GetId() == FORMID_GAME;
}

// For these types Update leaves out its call of the island's PlayBGM.
bool HasOwnMusic(int type) {
    return type == SubForm::TYPE_CLEARPOINT || type == SubForm::TYPE_SEARCH_END || type == SubForm::TYPE_OPEN_ROAD ||
           type == SubForm::TYPE_FIND_ISLAND;
}

bool IsCenterMenu(int type) {
    return type == SubForm::TYPE_SAVE_MENU || type == SubForm::TYPE_ITEM_LIST_USE_ITEM ||
           type == SubForm::TYPE_BATTLE_EDIT_CHANGE_MENU || type == SubForm::TYPE_ITEM_LIST_EQUIP_MENU ||
           type == SubForm::TYPE_MASTER_MENU;
}

// The area scenes load the map of another island into this slot.
void DropTemporaryMap(Player& player) {
    Ref<Map>& map = player.map_[Player::MAP_TMP];
    if (map) {
        Log::Info("マップ削除");
        map->Dispose();
    }
    map = nullptr;
}

}  // namespace

SubForm::SubForm(int type, int x, int y) : MyFormBase(FORMID_SUB), type_(type), x_(x), y_(y) {}

SubForm::~SubForm() = default;

std::string SubForm::ToString() { return fmt::format("SubForm:{},{}", type_, processStep_); }

bool SubForm::Init() {
    MyFormBase::Init();
    // Cleared before the init hook runs, so that a jingle or frame set there lasts. Dropping kept_
    // makes the next Kept call create a fresh struct.
    jingle_ = -1;
    frame_ = 0;
    kept_ = nullptr;
    if (imgGameScreenFindArea_) imgGameScreenFindArea_->Dispose();
    if (const auto& init = SubScreen::Of(type_).init) init(*this);
    SetSoftlabel();
    return true;
}

bool SubForm::Update() {
    MyFormBase::Update();
    untilActiveHide_ = false;
    // With a wait of 3, two updates return here and the third goes on to the step. Draw shows
    // nothing of this form as long as wait_ is above 0.
    if (wait_ > 0) {
        formMan_->DrawAllForms();
        if (--wait_ > 0) return true;
    }
    IgnoreDiagonals(*canvas_);
    Count(loopCounter_);
    // Emptied while it is read, so one setting plays once.
    if (jingle_ != -1) apdat_->PlayJingle(std::exchange(jingle_, -1));
    if (!HasOwnMusic(type_) && IsOverIsland()) apdat_->frmGame_->PlayBGM();
    // A true result keeps the step from running in this update. The type that is there only for
    // this question also closes itself.
    if (UpdateDialogExchangeMoney()) {
        if (type_ == TYPE_GOTO_EXCHANGE_MONEY) Pop();
        return true;
    }
    PlayListMarks(*apdat_);

    if (const auto& step = SubScreen::Of(type_).step) return step(*this);
    // Reached only by types without a step; for the others the step's result is the result of the
    // update.
    SetSoftlabel();
    return true;
}

void SubForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    // These three are shared by all sub-forms, so they are set anew before each draw hook, which
    // may read them.
    WINDOW_OFFSET_Y = IsOverIsland() ? GameForm::VIEW_Y / 2 : 0;
    SCREEN_WIDTH = view_->GetGameWidth();
    SCREEN_HEIGHT = view_->GetGameHeight();
    if (IsCenterMenu(type_)) {
        // Half of what the view has beyond the design size goes to each side, which centres a
        // layout of that size.
        g.SetOrigin(x_ + (SCREEN_WIDTH - GameView::DESIGN_SIZE) / 2, y_ + (SCREEN_HEIGHT - GameView::DESIGN_SIZE) / 2);
    } else {
        g.SetOrigin(x_ + (IsMenu() ? view_->GetSidePadX() : 0), y_);
    }
    // Undoes the origin and clip on every way out, so that the next form drawn doesn't inherit
    // them.
    const Guard reset([&] {
        g.SetOrigin(0, 0);
        g.ClearClip();
    });
    if (const auto& draw = SubScreen::Of(type_).draw; draw && IsVisible()) draw(*this, g);
}

// Menus stay visible under what they open, and a screen stays visible under its menus.
bool SubForm::IsVisible() const {
    if (untilActiveHide_ || wait_ > 0) return false;
    if (IsTopForm() || IsMenu()) return true;
    // Goes down from the top to this form. Whatever lies above must be a menu, except that the
    // topmost may also be of this form's own type. A list under a menu shows, but a dialog of
    // another type on top of that menu hides the list.
    const int topIndex = formMan_->GetFormsNum() - 1;
    for (int i = topIndex; i >= 0; i--) {
        const Ref<SubForm> above = Of(formMan_->GetForm(i));
        if (above == this) return true;
        if (!above || !(above->IsMenu() || (i == topIndex && above->type_ == type_))) return false;
    }
    return false;
}

bool SubForm::Finish() {
    MyFormBase::Finish();
    // A form can be popped before its Init has set apdat_.
    AppData& apdat = AppData::GetInstance();
    // The field is emptied before Dispose, so a second Finish finds nothing to release.
    if (resEvent_) std::exchange(resEvent_, nullptr)->Dispose();
    if (apdat.player_) DropTemporaryMap(*apdat.player_);
    // Runs after the event pictures and the temporary map are gone, so a finish hook can't use
    // either.
    if (const auto& finish = SubScreen::Of(type_).hooks.finish) finish(*this);
    if (IsOverIsland()) apdat.frmGame_->InitOffscreen();
    return true;
}

void SubForm::StartWorker() {
    // Set before the thread starts; otherwise a step could see false and read results that aren't
    // there yet.
    th_ = true;
    StartFormWorker(Of(Self()), &SubForm::Run);
}

void SubForm::Run() {
    // Clears th_ after the work, also when it throws, or a step that waits for it would wait for
    // good.
    const Guard ended([&] { th_ = false; });
    try {
        if (const auto& work = SubScreen::Of(type_).hooks.work) work(*this);
    } catch (const std::exception& error) {
        Swallow(error, "SubForm::Run");
    }
}

Offscreen::Layout SubForm::GetLayout() const {
    constexpr int SMALLEST_ZOOM = 60;
    // The zoom is in percent, so the view's size is divided by 0.6. The 1 makes up for the
    // fraction that is cut off: 250 gives 416 + 1 = 417.
    return {view_->GetGameWidth() * 100 / SMALLEST_ZOOM + 1, view_->GetGameHeight() * 100 / SMALLEST_ZOOM + 1,
            static_cast<int>(Image::Format::ARGB32), static_cast<int>(Image::Filter::Point)};
}

}  // namespace sorel::game
