// Tells that a connection failed: at length the first time in a run, and briefly after that.
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"
#include "text/language/FilledText.h"

namespace sorel::game {

namespace {

// Draws the long text through textLay_, so InitHttpConnectErr has to have run before.
void DrawAdvice(SubForm& form, Graphics& g) {
    form.apdat_->DrawWindow(g, 190, 180, SubForm::WINDOW_OFFSET_Y, "メッセージ", true);
    form.apdat_->DrawBox(g, 8, 27, 176, 127);
    form.textLay_->Draw(g, 18, 41);
    form.DrawCommand(g, "了解", 95, 160, Graphics::ANCHOR_CENTER, true, true, SubForm::Click());
}

// Does without textLay_: the short text is handed over as a string at each drawing.
void DrawNotice(SubForm& form, Graphics& g) {
    form.DrawWindow(g, 210, 110, "メッセージ", 12, 9, 28, SubForm::WNDFLAG_BOX);
    // Comes after the window, so only the text and the button are placed from the new origin.
    Lib::SetCenterOrigin(g);
    TextLayout::Draw(g, *Filled("通信に失敗しました"), 30, 105, 180, 32, Rgb(0x060606), 6,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
    form.DrawCommand(g, "了解", 120, 155, Graphics::ANCHOR_CENTER, true, false, SubForm::Click());
}

const SubScreen NETWORK_ERROR({SubForm::TYPE_HTTP_CONNECT_ERR}, &SubForm::InitHttpConnectErr,
                              &SubForm::ProHttpConnectErr, &SubForm::DrawHttpConnectErr);

}  // namespace

void SubForm::InitHttpConnectErr() {
    textLay_ = CreateTextLayout(166, 124, 0, AppData::COLOR_FONT_BLACK, 6,
                                "通信を許可し電波を確認して再起動してください。\n"
                                "通信OFFの場合は一部の機能がご利用頂けない場合がございます。");
    // No step of this screen calls Frame() on the layout, so the text is completed at once.
    textLay_->Flush();
}

bool SubForm::ProHttpConnectErr() {
    SetSoftlabel();
    if (!IsDecide() && !IsBack()) return true;
    // Cleared only when the window closes, as DrawHttpConnectErr reads it at each drawing. An
    // earlier change would swap the long text for the brief one under the reader's eyes.
    httpConnectErrFirst_ = false;
    return Pop();
}

void SubForm::DrawHttpConnectErr(Graphics& g) { httpConnectErrFirst_ ? DrawAdvice(*this, g) : DrawNotice(*this, g); }

}  // namespace sorel::game
