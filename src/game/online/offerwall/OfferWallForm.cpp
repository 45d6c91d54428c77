/*
 * Shows one of two forms, told apart by type_. The wall form opens the offers in Init and then
 * polls their state in Update until they are closed or have failed. The report form reads the
 * balance in Init, plays an animation driven by frame_, and on confirmation turns the amount into
 * tickets and opens a save form. ShowOfferwall and AcquireBalance push them, and neither adds a
 * second form of its type while one is open.
 */
#include "game/online/offerwall/OfferWallForm.h"

#include "base/math/Graph.h"
#include "game/ids/ResBilling.h"
#include "game/ids/ResCom.h"
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/island/player/Player.h"
#include "game/online/ConnectForm.h"
#include "game/online/VarnuText.h"
#include "game/online/offerwall/MyOfferWall.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/lib/Package.h"
#include "game/subscreens/SubForm.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

constexpr int MAKET_ITEM_GET_END_FRAME = 25;   // the closing text begins to show
constexpr int MAKET_ITEM_GET_END_FRAME2 = 50;  // the report can be confirmed
constexpr int SPARKLE_FRAME = 4, JUMP_FRAME = 20;

}  // namespace

bool OfferWallForm::IsOpen(int type) {
    const FormManager& forms = FormManager::GetInstance();
    for (int i = 0; i < forms.GetFormsNum(); i++) {
        const Ref<OfferWallForm> form = forms.GetForm(i).As<OfferWallForm>();
        if (form && form->type_ == type) return true;
    }
    return false;
}

bool OfferWallForm::AcquireBalance() {
    // A second report would show the same balance again, as it is only subtracted on confirmation.
    if (MyOfferWall::GetInstance().GetBalance() < 1 || IsOpen(TYPE_GET_OFFER_WALL)) return false;
    return FormManager::GetInstance().Push(MakeRef<OfferWallForm>(TYPE_GET_OFFER_WALL));
}

void OfferWallForm::ShowOfferwall() {
    if (IsOpen(TYPE_OFFERWALL)) return;
    if (!VarnuPlugin::IsOfferWallRestriction()) {
        FormManager::GetInstance().Push(MakeRef<OfferWallForm>(TYPE_OFFERWALL));
        return;
    }
    FormManager::GetInstance().Push(SubForm::MakeDialog(
        VarnuText::LT("オファーウォールの機能をご利用する際には\n追跡型広告制限を解除し、アプリを再起動してください。\n"
                      "設定アプリ > プライバシー > 広告 > 追跡型広告制限")));
}

bool OfferWallForm::Init() {
    MyFormBase::Init();
    SetSoftLabel(SOFT_NONE, SOFT_NONE);
    if (type_ == TYPE_OFFERWALL) {
        // This sets the state to Start or Failed, so a None that UpdateWall sees later means the
        // content was closed.
        MyOfferWall::GetInstance().ShowOffers();
        return Push(MakeRef<SubForm>(SubForm::TYPE_SAVE));  // the player may not come back from an offer
    }
    balance_ = MyOfferWall::GetInstance().GetBalance();
    // The balance is read anew here, and a report of nothing closes itself before it loads
    // pictures.
    if (balance_ < 1) return Pop();
    countText_ = Language::LT("ﾒﾀﾞﾙ <0>枚", balance_);
    resBilling_ = LoadPackage("billing.dat");
    return true;
}

bool OfferWallForm::Finish() {
    MyFormBase::Finish();
    // Null for the wall form and for a report that closed itself in Init, as neither loads the
    // package.
    if (resBilling_) std::exchange(resBilling_, nullptr)->Dispose();
    return true;
}

bool OfferWallForm::Update() {
    MyFormBase::Update();
    type_ == TYPE_OFFERWALL ? UpdateWall() : UpdateReport();
    return true;
}

void OfferWallForm::UpdateWall() {
    using State = OfferWall::OfferState;
    const State state = MyOfferWall::GetInstance().GetOfferState();
    // The form leaves first, and then the dialog takes its place on top.
    if (state == State::None || state == State::Failed) Pop();
    if (state == State::Failed) formMan_->Push(SubForm::MakeDialog(LT("通信に失敗しました")));
}

void OfferWallForm::UpdateReport() {
    // Tested before Count moves frame_ on, so the sound goes with the very first frame.
    if (frame_ == 0) apdat_->PlaySe(RESSND_SE_01);
    SubForm::Count(frame_);
    const bool complete = frame_ >= MAKET_ITEM_GET_END_FRAME2;
    if (complete) apdat_->resCom_->seb[RESCOM_SEB_PUSH_BLINK_OFFERWALL]->Frame();
    if (!canvas_->CheckKeyPulse(Keys::Select)) return;
    // An early press only skips to the end of the animation; the next one confirms.
    if (!complete) {
        frame_ = MAKET_ITEM_GET_END_FRAME2;
        return;
    }
    apdat_->AddTicket(balance_, Player::RESEARCH_ADD_OTHER, SubForm::OFFER_WALL);
    // Only the reported amount is taken: with 30 shown and 50 held by now, 20 stay for another
    // report.
    MyOfferWall::GetInstance().SubBalance(balance_);
    Pop();
    formMan_->Push(MakeRef<SubForm>(SubForm::TYPE_SAVE));
}

void OfferWallForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    g.PushOrigin(0, 0, false);
    const Guard pop([&] { g.PopOrigin(); });
    if (type_ == TYPE_OFFERWALL) {
        ConnectForm::DrawConnect(g);
    } else if (resBilling_) {
        DrawReport(g);
    }
}

void OfferWallForm::DrawReport(Graphics& g) {
    const WindowRect window = DrawWindow(g, 214, 118, "報告", 6, 4, 7, WNDFLAG_BOX);
    const int left = window[WNDRET_BOX_LEFT], top = window[WNDRET_BOX_TOP];
    DrawStage(g, left, top);
    DrawCount(g, top);
    if (frame_ >= MAKET_ITEM_GET_END_FRAME) DrawDelivery(g, left, top);
    if (frame_ >= MAKET_ITEM_GET_END_FRAME2) {
        apdat_->resCom_->DrawSeb(g, window[WNDRET_RIGHT] - 17, window[WNDRET_BOTTOM] - 14,
                                 RESCOM_SEB_PUSH_BLINK_OFFERWALL);
    }
    GameView::AddTouch(GameView::ID_DLGCMD);
}

void OfferWallForm::DrawStage(Graphics& g, int left, int top) {
    ResourceManager& pictures = *resBilling_;
    const int jumpFrames = pictures.seb[RESBILLING_JUMP_ASSIST01]->GetMaxFrame();
    // The check keeps an animation without frames from dividing by zero. With 12 frames, a frame_
    // of 20 shows 8 and 24 shows 0; before JUMP_FRAME the figure holds its frame 0.
    const int jump = jumpFrames == 0 ? frame_ : frame_ % jumpFrames;
    pictures.DrawSeb(g, left + 4, top + 6, RESBILLING_FOUNDATION, 0);
    pictures.DrawSeb(g, left + 46, top + 70, RESBILLING_JUMP_ASSIST01, frame_ < JUMP_FRAME ? 0 : jump);
    pictures.DrawSeb(g, left + 24, top + 15, RESBILLING_TICKET);
    pictures.DrawSeb(g, left + 44, top + 18, RESBILLING_GET);
    if (frame_ >= SPARKLE_FRAME && frame_ < JUMP_FRAME) {
        // Each picture stays for 4 frames: 4 to 7 show 0, and 16 to 19 show 3.
        pictures.DrawSeb(g, left + 32, top + 23, RESBILLING_EFFECT00, (frame_ - SPARKLE_FRAME) / 4);
    }
}

// It slides in from the left.
void OfferWallForm::DrawCount(Graphics& g, int top) {
    g.PushClip(117, top + 16, 100, 16);
    const Guard pop([&] { g.PopClip(); });
    // At 0 the text is centred at 167, the middle of the clip from 117 to 217; at -80 its centre
    // is at 87, left of the clip.
    const int slide = Graph::Easing(-80, 0, 10, frame_, -80);
    g.DrawString(countText_, slide + 167, top + 16, Graphics::ANCHOR_CENTER, Rgb(0x0080FF));
}

// It opens by a row of pixels in each frame.
void OfferWallForm::DrawDelivery(Graphics& g, int left, int top) {
    const int y = top + 41;
    // At a frame_ of 25 the height is 0, and at 35 it is 10; the cap keeps the clip from reaching
    // below the screen.
    g.PushClip(0, y, view_->GetGameWidth(), std::min(frame_ - MAKET_ITEM_GET_END_FRAME, view_->GetGameHeight() - y));
    const Guard pop([&] { g.PopClip(); });
    TextLayout::Draw(g, *Filled("アイテムが無事に\n届きました"), left + 98, y, 100, 30, Rgb(0x373737), 4,
                     Graphics::ANCHOR_LEFT, false);
}

}  // namespace sorel::game
