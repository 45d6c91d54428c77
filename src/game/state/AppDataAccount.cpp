/*
 * Offers the deletion of the account on Android and iOS, and does nothing on other platforms.
 * Drawing registers a touch area under the same value that the event check looks for, so both
 * methods must keep sharing that value.
 */
#include "base/runtime/Config.h"
#include "game/online/RoundButton.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "graphics/Varnulib.h"
#include "platform/forms/AccountDeleteForm.h"

namespace sorel::game {
namespace {

constexpr int BUTTON_SIZE = 24;
// The touch square reaches 15 to each side of the centre, where half the button size is 12, so a
// near miss still counts.
constexpr int TOUCH_SIZE = 30;
constexpr const char* DELETE_OPERATION = "2";

}  // namespace

bool AppData::IsAccountDeleteEnable() {
    return Config::Platform() == Config::Android || Config::Platform() == Config::iOS;
}

void AppData::AccountDeleteButton(Graphics& g, int x, int y, int anchor) {
    if (!IsAccountDeleteEnable()) return;
    const auto [centerX, centerY] = Graphics::GetAnchorPosition(x, y, BUTTON_SIZE, BUTTON_SIZE, anchor);
    RoundButton::DrawPicture(g, Varnulib::ButtonStorageDelete(), centerX, centerY, BUTTON_ACCOUNTDELETE_VALUE);
    GameView::AddTouch(g, GameView::ID_DLGSEL, centerX - TOUCH_SIZE / 2, centerY - TOUCH_SIZE / 2, TOUCH_SIZE,
                       TOUCH_SIZE, BUTTON_ACCOUNTDELETE_VALUE);
}

bool AppData::AccountDeleteEvent(TouchEvent& event) {
    if (!IsAccountDeleteEnable() || !RoundButton::IsMeant(event, BUTTON_ACCOUNTDELETE_VALUE)) return false;
    if (event.type == TouchEvent::TYPE_UP) {
        FormManager::GetInstance().Push(MakeRef<AccountDeleteForm>(AccountDeleteForm::TYPE_GAME_ACCOUNT,
                                                                   DELETE_OPERATION, "", LibraryFormBase::ID_DLGCMD,
                                                                   LibraryFormBase::ID_SWITCH));
    }
    // Presses on the button are claimed as well, though the form opens on the release alone.
    return true;
}

}  // namespace sorel::game
