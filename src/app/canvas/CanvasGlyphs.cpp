/*
 * Passes button glyphs on to the glyph list: SetJoystickButtonDraw places one, DrawJoystickButtons
 * draws them at a common scale. Without a glyph list these calls do nothing. The throb follows
 * screenCursorDrawFrame_, which DrawScreenCursor advances.
 */
#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormBase.h"
#include "app/joystick/GlyphList.h"
#include "app/joystick/SteamInputManager.h"
#include "base/runtime/Config.h"
#include "host/draw/Screen.h"

namespace sorel::varnu::ui {
namespace {

// Frames 168 to 191 of 192 are the larger ones, 24 in each cycle.
constexpr int THROB_FRAME = 168;  // of the cursor's cycle: from here on the glyphs are a little larger
constexpr float THROB_SCALE = 1.1F;

bool IsDesktopEdition() { return Config::APPLI_TYPE == Config::APPLITYPE_STEAM; }

// R is shown only while the right soft key reads back or menu, the latter in full or half width.
bool IsShownWithoutController(int button, const Canvas::SoftLabel& right) {
    if (button == Canvas::JOYSTICK_INDEX_R) return right == "戻る" || right == "メニュー" || right == "ﾒﾆｭｰ";
    return button == Canvas::JOYSTICK_INDEX_X || button == Canvas::JOYSTICK_INDEX_Y;
}

}  // namespace

void Canvas::SetJoystickButtonDraw(int button, int x, int y, int registerID, int scale) {
    if (!joystickButtonDraw_) return;
    if (IsDesktopEdition()) {
        if (!SteamInputManager::HasController() && !IsShownWithoutController(button, GetSoftLabelR())) return;
        if (steamOffsetEnable_) {
            x += (host::Screen::GetInstance().Width() - IApplication::GetCurrentApp()->GetWidth()) / 2;
            y += (host::Screen::GetInstance().Height() - IApplication::GetCurrentApp()->GetHeight()) / 2;
        }
    }
    // The form hears of the button only when Show answers true.
    if (joystickButtonDraw_->Show(button, x, y, registerID, scale) && TopForm()) {
        TopForm()->SetAutoCancelJoystick(button);
    }
}

void Canvas::ResetJoystickButtonDraw() {
    if (joystickButtonDraw_) joystickButtonDraw_->HideAll();
}

void Canvas::RaiseJoystickButtonDraw() {
    if (joystickButtonDraw_) joystickButtonDraw_->ReviveAll();
}

void Canvas::DrawJoystickButtons(Graphics& g) {
    if (!joystickButtonDraw_) return;
    float scale = screenCursorDrawFrame_ >= THROB_FRAME ? THROB_SCALE : 1;
    // A ratio of 450 gives 4.5 * 240 / 1080 = 1, which leaves the scale as it is.
    if (IsDesktopEdition()) scale *= IApplication::GetCurrentApp()->GetScaleRatio(false) / 100 * 240 / 1080;
    joystickButtonDraw_->Draw(g, scale);
}

}  // namespace sorel::varnu::ui
