// The frame of a battle. The stage and the top panel go through an offscreen picture; the rest is drawn over it.
#include "game/battle/BattleForm.h"
#include "game/battle/BattlePaint.h"
#include "game/battle/menus/BattleCommand.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"

namespace sorel::game {
namespace {

constexpr int SIZE = GameView::DESIGN_SIZE;
constexpr int SPACE_H_MAX = 30;

// The battle's square lies at the bottom of the view, and in the middle of a wide one, which the stage fills.
void PushBattleOrigin(const BattleForm& form, Graphics& g) {
    const int x = form.IsOverlap() ? (form.view_->GetGameWidth() - SIZE) / 2 : 0;
    g.PushOrigin(x, form.view_->GetGameHeight() - form.GetLowerEdge(), false);
}

// During the intro the stage stays hidden until the curtain opens.
bool IsStageShown(const BattleForm& form) {
    return form.state_ != BattleForm::STATE_BATTLE_IN || form.processStep_ == BattleForm::INTRO_OPEN;
}

// A menu names its marks anew in every step.
void ForgetMarks(BattleForm& form) {
    // Clears only the top menu's marks. Both ways of drawing call this even while the stage is
    // hidden, so that the marks don't pile up.
    if (!form.command_.IsEmpty()) form.command_[0]->focusPoint_.Clear();
}

void DrawEndFade(const BattleForm& form, Graphics& g, int x, int y, int width) {
    if (form.fadeType_ == BattleForm::FADE_NONE) return;
    const bool out = form.fadeType_ == BattleForm::FADE_OUT;
    // Fading out goes from clear to black, 0 to 255, and fading in goes back, over FADE_MAX_FRAME
    // frames.
    const int strength = Graph::Easing(out ? 0 : 255, out ? 255 : 0, BattleForm::FADE_MAX_FRAME, form.fadeFrame_, 0);
    battle_paint::Veil(g, Graphics::BLACK, strength, x, y, width, form.view_->GetGameHeight());
}

}  // namespace

bool BattleForm::IsOverlap() const { return pad_->GetMode() == GamePad::MODE_OVERLAP; }

// One unit more on a wide view, whose last pixels lie outside the last whole unit.
int BattleForm::GetFillWidth() const {
    const int width = view_->GetGameWidth();
    return width > SIZE ? width + 1 : SIZE;
}

// Under an overlapping pad a view lower than SIZE answers with its own height, so PushBattleOrigin
// gets y 0 and the top of the battle stays in view. The bottom panel then moves up over the stage.
int BattleForm::GetLowerEdge() const { return IsOverlap() ? std::min(view_->GetGameHeight(), SIZE) : SIZE; }

// Under an overlapping pad all the height above the square counts. Otherwise it ends at 30: in a
// mode other than MODE_PLAIN a view 50 units higher than SIZE gives 30, one 20 higher gives 20,
// and a lower one gives 0. MODE_PLAIN first takes off the strip at the bottom.
int BattleForm::GetSkySpace() const {
    if (IsOverlap()) return std::max(view_->GetGameHeight() - SIZE, 0);
    const int strip = pad_->GetMode() == GamePad::MODE_PLAIN ? Player::BOTTOM_HEIGHT : 0;
    return std::clamp(view_->GetGameHeight() - SIZE - strip, 0, SPACE_H_MAX);
}

// Disposes of the old picture first, so a second call leaves none behind. The callback holds this
// form's pointer, so the picture must not outlive the form.
void BattleForm::MakeOffscreen() {
    DisposeOffscreen();
    imgGameScreen_ = Offscreen::CreateOffscreen([this](Graphics& g, Offscreen&) { return DynamicRender(g); }, nullptr,
                                                &GameForm::GetLayout);
}

void BattleForm::DisposeOffscreen() {
    if (imgGameScreen_) imgGameScreen_->Dispose();
    imgGameScreen_ = nullptr;
}

bool BattleForm::DynamicRender(Graphics& g) {
    g.FillRect(0, 0, view_->GetGameWidth() + 1, view_->GetGameHeight() + 1, Graphics::BLACK);
    PushBattleOrigin(*this, g);
    // Pops the origin even when drawing throws; otherwise whatever is drawn next would be shifted.
    const Guard restore([&] { g.PopOrigin(); });
    if (IsStageShown(*this)) DrawStage(g, 0, TOP_HEIGHT);
    ForgetMarks(*this);
    return true;
}

void BattleForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (!imgGameScreen_) {
        g.FillRect(0, 0, view_->GetGameWidth() + 1, view_->GetGameHeight() + 1, Graphics::BLACK);  // it has ended
        return;
    }
    // Drawn before the origin is pushed, because DynamicRender has already applied that origin
    // inside the picture.
    g.DrawImage(imgGameScreen_->Image(), 0, 0);
    PushBattleOrigin(*this, g);
    const Guard restore([&] { g.PopOrigin(); });
    DrawBottomInfo(g);
    if (state_ == STATE_LOSE || state_ == STATE_STATE_ERR_RETURN) GameView::AddTouch(GameView::ID_KEYCLICK);
    if (state_ == STATE_BATTLE_IN) DrawBattleIn(g);
    // Comes last, to cover the panel and the intro too. The negative origin leads back to the left
    // edge of the view: with an origin at 60, x is -60.
    DrawEndFade(*this, g, -g.GetOriginX(), -GetSkySpace(), GetFillWidth());
}

// The background's counterpart of Draw, without an offscreen picture or a bottom panel. In the
// intro it also waits until battleInFrame_ has left 0.
void BattleForm::DrawAutoBattle(Graphics& g, int x, int y, int, int) {
    MyFormBase::Draw(g);
    if (IsStageShown(*this) && (state_ != STATE_BATTLE_IN || battleInFrame_ > 0)) DrawAutoBattleStage(g, x, y);
    ForgetMarks(*this);
    DrawEndFade(*this, g, 0, 0, GetFillWidth());
    g.ClearImageClip();
}

int BattleForm::GetTouchValue(int type, int index) {
    if (Kind(type) != GameView::VALUE_BATTLE_FOCUS) return MyFormBase::GetTouchValue(Kind(type), index);
    // -1 stands for no menu, and so for no focus.
    return command_.IsEmpty() ? -1 : command_[0]->focus_;
}

void BattleForm::SetTouchValue(int type, int value) {
    // The top menu is asked first; a value it takes doesn't reach the base form.
    if (!command_.IsEmpty() && command_[0]->SetTouchValue(Kind(type), value)) return;
    MyFormBase::SetTouchValue(Kind(type), value);
}

}  // namespace sorel::game
