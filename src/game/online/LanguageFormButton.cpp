/*
 * Draws the button that opens the language form and answers its touches. Drawing also adds the
 * touch area and stores the callback that runs after a change, so a screen has to draw the button
 * and pass its touches to OnButtonEvent. The touch value ties the two halves together.
 */
#include "app/touch/TouchComponent.h"
#include "app/touch/TouchEvent.h"
#include "base/runtime/Config.h"
#include "game/online/LanguageForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::game {
namespace {

constexpr int BUTTON_VALUE = 20160614;  // that no other touch area has
constexpr int MARGIN = 20;              // from the view's edges to the button's middle
constexpr int SIDE_TAB = 17;
constexpr float PRESSED_SCALE = 1.1F;

// The middle wins over the end. For a length of 240 the results are 120 in the middle, 220 at the
// end and 20 at the start.
int Place(int length, bool inMiddle, bool atEnd) { return inMiddle ? length / 2 : atEnd ? length - MARGIN : MARGIN; }

void DrawGlobe(Graphics& g, int x, int y, bool pressed) {
    // The picture is drawn at half size, and at 1.1 / 2 = 0.55 under the finger.
    const float scale = pressed ? PRESSED_SCALE / 2 : 0.5F;
    g.PushBlendMode();
    g.PushMatrix(Matrix::Scale(scale, scale, 0, 0));
    // Undoes both pushes in reverse order however the function is left, so the pressed look
    // doesn't spread to later drawing.
    const Guard restore([&] {
        g.PopMatrix();
        g.PopBlendMode();
    });
    if (pressed) g.SetBlendMode(Graphics::BLEND_COLOR, 255, 255, 255, 128);
    IApplication::GetCurrentApp()->GetResource()->DrawSeb(g, x, y, Varnulib::BUTTON_LANGUAGE);
}

// Texts of language packs have tags, which would show.
void WarnOfPlainTexts() {
    static bool warned = false;
    // The exchange stands last, so the single warning isn't used up while the other conditions
    // rule it out.
    if (!Config::DEBUG || Graphics::IsAutoTextLayout() || std::exchange(warned, true)) return;
    VarnuPlugin::ShowToast(
        "自動テキストレイアウトが無効になっています。\nGraphics.SetAutoTextLayout() を使って有効にする事を推奨します。",
        0);
}

}  // namespace

void LanguageForm::DrawButton(Graphics& g, std::function<void()> callback, int anchor) {
    const auto has = [&](int bit) { return (anchor & bit) != 0; };
    GameView& view = GameView::GetInstance();
    // At the right edge of a wide view, the side pad's tab would cover the mark under the globe.
    const bool besideTab = has(Graphics::ANCHOR_RIGHT) && GamePad::GetInstance().GetMode() == GamePad::MODE_OVERLAP;
    // At the right edge of a view 240 wide, the middle of the button moves from 220 to 203. The
    // height needs no such change.
    const int width = view.GetGameWidth() - (besideTab ? SIDE_TAB : 0);
    DrawButton(g, Place(width, has(Graphics::ANCHOR_CENTER), has(Graphics::ANCHOR_RIGHT)),
               Place(view.GetGameHeight(), has(Graphics::ANCHOR_MIDDLE), has(Graphics::ANCHOR_BOTTOM)),
               std::move(callback));
}

void LanguageForm::DrawButton(Graphics& g, int x, int y, std::function<void()> callback) {
    if (!Language::IsLanguageSwitch()) return;
    // There is one callback for all buttons, so the last one drawn decides what runs after a
    // change. Where languages can't be switched, the old one stays and no touch area is added.
    callback_ = std::move(callback);
    g.PushOrigin(0, 0, false);
    const Guard restore([&] { g.PopOrigin(); });
    DrawGlobe(g, x, y, GameView::GetInstance().CheckTouch(GameView::ID_DLGSEL, BUTTON_VALUE));
    Language::DrawNewLanguage(g, x, y, -1, 8);
    const Sprite globe = Varnulib::ButtonLanguage().GetSprite(0, 0);
    // The sprite's offset and size are halved like its picture. The area keeps this size while the
    // pressed globe is larger.
    GameView::AddTouch(g, GameView::ID_DLGSEL, x + globe[Sprite::SP_TRANS_X] / 2, y + globe[Sprite::SP_TRANS_Y] / 2,
                       globe[Sprite::SP_W] / 2, globe[Sprite::SP_H] / 2, BUTTON_VALUE);
    WarnOfPlainTexts();
}

bool LanguageForm::OnButtonEvent(TouchEvent& event) {
    // True lets the screen go on with a touch that isn't the button's. The button's own touches
    // give false, but the form opens on release alone.
    if (event.component->id != GameView::ID_DLGSEL || event.component->value != BUTTON_VALUE) return true;
    if (event.type == TouchEvent::TYPE_UP) FormManager::GetInstance().Push(MakeRef<LanguageForm>());
    return false;
}

}  // namespace sorel::game
