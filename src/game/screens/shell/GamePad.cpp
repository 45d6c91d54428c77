/*
 * Turns touches on the on-screen pad into key presses and pad settings. OnTouchEvent gets every
 * event of a button: held keys go down and up with the finger, the web key and the mode switch
 * also watch for a long press, and a click that KeyRest lets count goes to OnClick and leaves an
 * echo on the screen. The mode is stored in the system save, and together with the view's width it
 * decides how large the soft keys are.
 */
#include "game/screens/shell/GamePad.h"

#include <limits>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/java/JSystem.h"
#include "base/runtime/Config.h"
#include "core/Swallow.h"
#include "game/MyConfig.h"
#include "game/ids/SoftKeys.h"
#include "game/online/offerwall/OfferWall.h"
#include "game/online/offerwall/OfferWallForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/KeyRest.h"
#include "game/screens/shell/PadPictures.h"
#include "game/screens/shell/SurfaceManager.h"
#include "game/screens/shell/TouchEffectManager.h"
#include "game/state/AppData.h"
#include "text/language/Language.h"

namespace sorel::game {
namespace {

constexpr int FONT_SIZE = 14;

// At the game's own resolution: an entry with a size would leave the canvas in that shape.
void CaptureView() {
    const Ref<SurfaceBase>& view = SurfaceManager::instance_->GetSurfaceList().ElementAt(0);
    FormManager::GetInstance().Capture(view, std::vector<std::string>{""}, nullptr, false, false);
}

// True once, when the button has been held that long. begin is 0 while it isn't held.
bool WatchLongPress(const GamePad& pad, const TouchEvent& event, int64_t& begin, int millis) {
    // A press sets begin and a release clears it. Between them the hold events compare the time,
    // which must be more than millis, not equal to it. Clearing begin on success keeps a longer
    // hold from reporting again until the next press.
    const int64_t now = JSystem::CurrentTimeMillis();
    if (event.type == TouchEvent::TYPE_DOWN) begin = now;
    if (GameView::LetsGo(event)) begin = 0;
    const bool isHeld = event.type == TouchEvent::TYPE_ON && begin != 0 && pad.CheckFirstTouch(event.component->id);
    if (!isHeld || now - begin <= millis) return false;
    begin = 0;
    return true;
}

// keepsDown: the key is pressed again when a change of forms has released it under the finger.
void HoldKey(const GamePad& pad, const TouchEvent& event, bool keepsDown) {
    Canvas& canvas = Canvas::GetInstance();
    const TouchComponent& button = *event.component;
    // Direction keys pass false for keepsDown, so after such a release they stay up until a new
    // touch.
    const bool slipped = keepsDown && event.type == TouchEvent::TYPE_ON && pad.CheckFirstTouch(button.id) &&
                         !canvas.CheckKeyState(button.value);
    if (event.type == TouchEvent::TYPE_DOWN || slipped) canvas.KeyDown(button.value, true);
    if (GameView::LetsGo(event)) canvas.KeyUp(button.value);
}

void SaveMode(int mode) {
    AppData& data = AppData::GetInstance();
    // Without a system save the mode still holds for this run, since the caller has set mode_
    // already.
    if (!data.sysSave_) return;
    data.sysSave_->ints[SYSSAVEI_PADMODE] = mode;
    try {
        data.SaveSystem();
    } catch (const std::exception& error) {
        Swallow(error, "The pad's mode can't be saved.");
    }
}

void StartEcho(GamePad& surface, const TouchComponent& button) {
    // A button that was registered without being painted has no place for an echo.
    if (button.paintX == TouchComponent::NO_PAINT) return;
    const SurfacePictures::Piece pressed = pad::GetTexture(pad::GetComponent(button.id).texOn);
    // The echo takes the size of the small side keys when these are in use, so that it matches the
    // button under it.
    const float size = surface.IsSmallSideView() ? surface.GetSideViewRatio() : 1;
    TouchEffectManager::GetInstance().AddEffect(surface, TouchEffect::ID_BUTTON, button.paintX + pressed.x,
                                                button.paintY + pressed.y, &button,
                                                pad::Pictures().GetEcho(pressed, size));
}

}  // namespace

const Ref<GamePad>& GamePad::Instance() {
    static const Ref<GamePad>* const instance = new Ref<GamePad>(MakeRef<GamePad>());
    return *instance;
}

GamePad::GamePad() {
    font_.SetSize(FONT_SIZE);
    SetScaleRatio(GetAutoScaleRatio());
}

float GamePad::GetAutoScaleRatio() {
    // 320 pad units at this ratio are as wide as DESIGN_SIZE units at the application's ratio.
    return IApplication::GetCurrentApp()->GetScaleRatio(false) * GameView::DESIGN_SIZE / 100 * 100 / DESIGN_WIDTH;
}

// A function rather than a constant, as the height depends on the background picture.
int GamePad::SIZE_FULL() { return MyConfig::PAD_AD_OFF_H + pad::GetTexture(pad::TEX_BG_SHOW).h; }

float GamePad::GetSideViewRatio() const {
    // The width left between two soft keys of 82, measured against the game's square. Only the
    // overlap mode uses it, and only below 0.9; from there on the keys keep their full size and 0
    // is returned.
    const float ratio = static_cast<float>(GameView::GetInstance().GetGameWidth() - 2 * SOFT_W) / GameView::DESIGN_SIZE;
    return mode_ == MODE_OVERLAP && ratio < 0.9F ? ratio : 0;
}

// At a ratio of 0.5 the 82 units become 41.
int GamePad::GetSideSize() const { return IsSmallSideView() ? ToInt(GetSideViewRatio() * SOFT_W) : SOFT_W; }

void GamePad::UpdateSoftLabelBonasVisible(const std::optional<std::string>& rightLabel) {
    // Both labels are translated before they are compared, so the match doesn't depend on which
    // language the caller's label is in.
    const bool opensMenu = rightLabel && Language::TranslateSoftLabel(*rightLabel) ==
                                             Language::TranslateSoftLabel(AppData::softLabels_[SOFT_MENU]);
    strSoftLabelBonus_ = opensMenu && OfferWall::IsAvailable() ? std::optional(Language::LT("ﾎﾞｰﾅｽ")) : std::nullopt;
}

void GamePad::OnTouchEvent(TouchEvent& event) {
    // Asked for every event, before the cases below can return.
    const bool counts = KeyRest::GetInstance().DoesClickCount(event);
    switch (event.component->id) {
        case ID_UP:
        case ID_DOWN:
        case ID_LEFT:
        case ID_RIGHT:
            HoldKey(*this, event, false);
            break;
        case ID_SKIP:
        case ID_DIALOG:
        case ID_SLOW:
            HoldKey(*this, event, true);
            break;
        case ID_WEB:
            // A short touch of the web key isn't used up here: its click goes on to OnClick and
            // presses the soft key.
            OnWebTouch(event);
            break;
        case ID_PAUSE:
            // Pause reacts to the press, not to the click. Running touch effects are removed at
            // each change.
            if (event.type != TouchEvent::TYPE_DOWN) break;
            FormManager::GetInstance().SetPause(!FormManager::GetInstance().IsPause());
            TouchEffectManager::GetInstance().Clear();
            break;
        case ID_PAD_ON:
        case ID_PAD_OFF:
            // Returns at once, so the switch has neither a key click nor an echo.
            return OnModeTouch(event);
        case ID_SOFT_BONUS:
            OfferWallForm::ShowOfferwall();
            break;
    }
    if (event.type != TouchEvent::TYPE_CLICK || !counts) return;
    OnClick(*event.component);
    StartEcho(*this, *event.component);
}

// The upper group sends the key stored in the button's value when it was drawn. The others change
// the pad itself and send no key.
void GamePad::OnClick(const TouchComponent& button) {
    switch (button.id) {
        case ID_SOFT1:
        case ID_SOFT2:
        case ID_SOFT3:
        case ID_SOFT4:
        case ID_SOFTM:
        case ID_WEB:
        case ID_SELECT:
        case ID_DEBUG:
            Canvas::GetInstance().KeyClick(button.value);
            break;
        case ID_HITTEST:
            visibleTouchRange_ = !visibleTouchRange_;
            break;
        case ID_HIDE:
            hide_ = !hide_;
            break;
        case ID_OPTION:
            // With two pages this goes from 0 to 1 and back.
            optionPage_ = (optionPage_ + 1) % optionPageMax_;
            break;
        case ID_LAYOUT:
            layoutMode_ = !layoutMode_;
            SurfaceManager::instance_->SetLayoutMode(layoutMode_);
            if (!layoutMode_) IApplication::GetCurrentApp()->SetScaleRatio(std::numeric_limits<float>::quiet_NaN());
            break;
        case ID_CAPTCHA:
            CaptureView();
            break;
    }
}

// Held on the title, the web key opens the support form.
void GamePad::OnWebTouch(const TouchEvent& event) {
    constexpr int SUPPORT_MILLIS = 5000;
    // The press is watched first, so its timer is kept up to date even when there is no support
    // form to create.
    if (!WatchLongPress(*this, event, webTouchBegin_, SUPPORT_MILLIS) || !IApplication::CreateSupportForm) return;
    FormManager& forms = FormManager::GetInstance();
    // The form is checked when the time is up, not when the press began. On other forms the long
    // press is used up without effect.
    if (forms.GetTopForm()->GetId() == FORMID_TITLE) forms.Push(IApplication::CreateSupportForm());
}

// Held, the switch hides the developer's buttons or shows them again.
void GamePad::OnModeTouch(const TouchEvent& event) {
    constexpr int HIDE_MILLIS = 1000;
    if (event.type == TouchEvent::TYPE_CLICK) {
        // The switch to the full pad and the switch back are two buttons with separate ids, and
        // each sets its mode outright instead of toggling.
        mode_ = event.component->id == ID_PAD_ON ? MODE_FULL : MODE_PLAIN;
        SaveMode(mode_);
    } else if (Config::DEBUG && !Config::PTW && WatchLongPress(*this, event, padTouchBegin_, HIDE_MILLIS)) {
        hideDebugButton_ = !hideDebugButton_;
        // A click that followed from the same press would change the mode in the branch above.
        ClearTouchEvent();
    }
}

}  // namespace sorel::game
