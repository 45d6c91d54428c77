/*
 * Keeps the battle's message lines, scrolls them when more than three are waiting, and decides
 * when they have been read. Adding a line restarts the step count that delays the arrow keys. The
 * update clears the blink flag and the check sets it again while it waits, so the check has to
 * follow the update for the drawn sign to appear.
 */
#include "game/battle/BattleForm.h"
#include "game/ids/ResCom.h"
#include "game/state/AppData.h"

namespace sorel::game {
namespace {

constexpr int LINES_THAT_FIT = 3;

// An arrow reads on, too, but at first it is still meant for the menu that was there before.
bool IsReadOn(Canvas& canvas, int steps) {
    constexpr int ARROWS_REST = 10;
    if (canvas.CheckKeyPulse(Keys::Select)) return true;
    return steps > ARROWS_REST &&
           canvas.CheckKeyPulse(Canvas::KEY_UP | Canvas::KEY_DOWN | Canvas::KEY_LEFT | Canvas::KEY_RIGHT);
}

}  // namespace

void BattleForm::AddTelop(std::string text) {
    // Hangs below the last line wherever that is now, so adding during a scroll leaves no gap.
    telop_.Add({std::move(text), telop_.IsEmpty() ? 0 : telop_.LastElement().y + TELOP_HEIGHT});
    telopSteps_ = 0;
}

bool BattleForm::CheckTelop() {
    telopBlinkFlag_ = !telop_.IsEmpty() && !IsExAutoBattle() && !IsReadOn(*canvas_, telopSteps_);
    if (!telopBlinkFlag_) DeleteTelop();
    return !telopBlinkFlag_;
}

void BattleForm::UpdataTelop() {
    telopBlinkFlag_ = false;
    telopSteps_++;
    apdat_->resCom_->seb[RESCOM_SEB_PUSHBLINK_2]->Frame();
    if (telop_.Size() <= LINES_THAT_FIT) return;
    for (int i = telop_.Size() - 1; i >= 0; i--) {
        telop_[i].y -= TELOP_SPEED;
        if (telop_[i].y <= -TELOP_HEIGHT) telop_.RemoveElementAt(i);
    }
    if (telop_.Size() > LINES_THAT_FIT) return;
    // Scrolling may overshoot by part of a step, so the remaining lines are set to exact places.
    for (int i = 0; i < telop_.Size(); i++) telop_[i].y = TELOP_HEIGHT * i;
}

void BattleForm::DrawTelop(Graphics& g) { DrawTelop(g, 7, GetLowerEdge() - 63, 226, 52); }

void BattleForm::DrawTelop(Graphics& g, int x, int y, int w, int h) {
    g.SetClip(x, y + 3, w, h - 2);
    // One line more than fits is drawn, so that the next slides in; the clip cuts it.
    for (int i = 0; i < std::min(telop_.Size(), LINES_THAT_FIT + 1); i++) {
        TextLayout::Draw(g, telop_[i].text, x + 2, y + telop_[i].y + 6, w - 4, 12, AppData::DEF_COLOR_WHITE, 6,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
    }
    g.ClearClip();
    if (telopBlinkFlag_) apdat_->resCom_->DrawSeb(g, 220, GetLowerEdge() - 12, RESCOM_SEB_PUSHBLINK_2);
}

}  // namespace sorel::game
