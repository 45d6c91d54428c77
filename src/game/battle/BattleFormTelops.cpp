#include "game/battle/BattleForm.h"
#include "game/ids/ResCom.h"
#include "game/state/AppData.h"

namespace sorel::game {
namespace {

constexpr int LINES_THAT_FIT = 3;

bool IsAnyKeyPressed(Canvas& canvas) {
    for (const Keys key : {Keys::Select, Keys::Up, Keys::Down, Keys::Left, Keys::Right}) {
        if (canvas.CheckKeyPulse(key)) return true;
    }
    return false;
}

}  // namespace

void BattleForm::AddTelop(std::string text) {
    telop_.Add({std::move(text), telop_.IsEmpty() ? 0 : telop_.LastElement().y + TELOP_HEIGHT});
}

bool BattleForm::CheckTelop() {
    telopBlinkFlag_ = !telop_.IsEmpty() && !IsExAutoBattle() && !IsAnyKeyPressed(*canvas_);
    if (!telopBlinkFlag_) DeleteTelop();
    return !telopBlinkFlag_;
}

void BattleForm::UpdataTelop() {
    telopBlinkFlag_ = false;
    apdat_->resCom_->seb[RESCOM_SEB_PUSHBLINK_2]->Frame();
    if (telop_.Size() <= LINES_THAT_FIT) return;
    for (int i = telop_.Size() - 1; i >= 0; i--) {
        telop_[i].y -= TELOP_SPEED;
        if (telop_[i].y <= -TELOP_HEIGHT) telop_.RemoveElementAt(i);
    }
    if (telop_.Size() > LINES_THAT_FIT) return;
    for (int i = 0; i < telop_.Size(); i++) telop_[i].y = TELOP_HEIGHT * i;
}

void BattleForm::DrawTelop(Graphics& g) { DrawTelop(g, 7, GetLowerEdge() - 63, 226, 52); }

void BattleForm::DrawTelop(Graphics& g, int x, int y, int w, int h) {
    g.SetClip(x, y + 3, w, h - 2);
    for (int i = 0; i < std::min(telop_.Size(), LINES_THAT_FIT + 1); i++) {
        TextLayout::Draw(g, telop_[i].text, x + 2, y + telop_[i].y + 6, w - 4, 12, AppData::DEF_COLOR_WHITE, 6,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
    }
    g.ClearClip();
    if (telopBlinkFlag_) apdat_->resCom_->DrawSeb(g, 220, GetLowerEdge() - 12, RESCOM_SEB_PUSHBLINK_2);
}

}  // namespace sorel::game
