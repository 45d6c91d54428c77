/*
 * Draws one fighter in layers: the aura under the body, the body, then ailment marks, sweat and
 * balloon, and last the HP gauge. Draw works out the sideways shake and passes it on, so that
 * aura, body and marks sway together while the gauge stays still. Marks and gauge are drawn with
 * MyConfig::sebScaleDraw_ switched off, and Draw puts the shared flag back even after a
 * std::exception. The getters find the picture through the motion table, where the motion and the
 * fighter's side give the Seb and frame_ gives the frame in it.
 */
#include "game/MyConfig.h"
#include "game/battle/BattleForm.h"
#include "game/battle/fighter/Fighter.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEffect.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Motion.h"

namespace sorel::game {
namespace {

// Sideways offsets in pixels, each held for STEPS_PER_WAVE counts, so one wave lasts 32. At count
// 18 the index is 18 / 4 = 4, which moves the fighter one pixel to the right.
constexpr std::array<int, 8> stateErrWaveTable_{-1, -1, 0, 0, 1, 1, 0, 0};
constexpr int STEPS_PER_WAVE = 4;

// The member whose command is asked rises; the others duck.
int Lift(int focus) { return focus == Fighter::FOCUS_OTHER ? 8 : focus == Fighter::FOCUS_CHOSEN ? -4 : 0; }

// Under the body, wherever the motion has moved that.
void DrawAura(Graphics& g, const Fighter& fighter, int x, int y, int frame) {
    for (const Sprite& part : fighter.GetSeb().GetSprites(frame)) {
        if (!part || part.TexId() < 0) continue;
        // The first part with a texture decides. If it has no size there is no aura in this frame;
        // otherwise the aura goes to the middle of its lower edge.
        if (part.W() == 0 || part.H() == 0) return;
        x += part.X() + part.W() / 2;
        y += part.Y() + part.H();
        break;
    }
    fighter.form_->resBattle_->DrawSeb(g, x, y, RESBATTLE_AURA);
}

void DrawMarks(Graphics& g, const Fighter& fighter, int x, int y, bool scaled) {
    AppData& apdat = AppData::GetInstance();
    const int h = fighter.model_->GetSizeHeight(Enemy::scaleDraw_);
    const auto mark = [&](int state, int seb, int dx, int dy) {
        if (fighter.BodyStateCheck(state)) apdat.DrawEffect(g, x + dx, y + dy, seb);
    };
    // The marks are measured upwards from the feet at y. With h = 40, poison hangs 36 above them,
    // paralysis 10 and confusion 40.
    mark(Fighter::BODY_STATE_POISON, RESEFFECT_SEB_POISON, 0, 4 - h);
    mark(Fighter::BODY_STATE_SLEEP, RESEFFECT_SEB_SLEEP, -4, 4 - h);
    mark(Fighter::BODY_STATE_PARALYSIS, RESEFFECT_SEB_PARALYSIS, 0, -h / 4);
    mark(Fighter::BODY_STATE_CONFU, RESEFFECT_SEB_CONFUSION, 0, -h);

    if (fighter.IsWeak()) {
        const int frames = apdat.GetEffectMaxFrame(RESEFFECT_SEB_SWEAT);
        // An effect without frames would otherwise divide by zero here.
        const int frame = frames > 0 ? fighter.form_->loopFrame_ % frames : 0;
        // The flag itself is already off by now, so its former value comes in as an argument to
        // set the distance from the body.
        apdat.DrawEffect(g, x + (scaled ? 20 : 12), y - 3 * h / 4, RESEFFECT_SEB_SWEAT, frame);
    }
    if (const int balloon = fighter.emotionBalloon_; balloon != -1) {
        apdat.resCom_->DrawSeb(g, x, y - h + (balloon == EMOTION_ICON_IMPACT ? -8 : 4), RESCOM_SEB_FEEL_ICON, balloon);
    }
}

// The top panel has the party's HP in a full-screen battle; an enemy's is known once its kind has been tamed.
void DrawGauge(Graphics& g, const Fighter& fighter, int x, int y) {
    const BattleForm& form = *fighter.form_;
    const Enemy& kind = fighter.model_->GetKind();
    if (fighter.IsEnemy() ? kind.isCapture_ != YES : !form.IsExAutoBattle()) return;
    if (!fighter.IsEnemy()) y -= 3;
    // CountUp works on hundredths of a point, so the maximum is multiplied by 100 too and the
    // ratio holds.
    Fighter::DrawHPMater(g, x, y + 2, form.CountUp(fighter.GetNowParam(Fighter::PARAM_HP) * 100),
                         fighter.GetMaxParam(Fighter::PARAM_HP) * 100, fighter.type_);
    if (!form.command_.IsEmpty() || form.IsExAutoBattle()) kind.DrawAttribute(g, x + 4, y - 8);
}

}  // namespace

// Rewinds as well, because a frame left from a longer motion could lie past the end of the new
// one.
void Fighter::SetOverwriteMotion(int motion) {
    overwriteMotion_ = motion;
    frame_ = 0;
}

int Fighter::GetSebIndex() const { return AppData::GetInstance().motionList_[GetMotion()].seb_[type_]; }
Seb& Fighter::GetSeb() const { return *AppData::GetInstance().resEnemy_->seb[GetSebIndex()]; }
Sprite Fighter::GetSprite(int layer) const { return GetSeb().GetSprite(frame_, layer); }
bool Fighter::IsAtMark() const { return AppData::IsMark(GetSprite(LAYER_MARK)); }
int Fighter::GetHeight() const { return model_->GetSizeHeight(!IsEnemy()); }

void Fighter::Draw(Graphics& g, int ofx, int ofy, bool shadow) {
    if (hide_ == YES) return;
    errFunc_ = TRACE_DRAW;
    const bool scaled = MyConfig::sebScaleDraw_;
    try {
        const int x = ofx + ToInt(x_), y = ofy + ToInt(y_);
        const bool shakes = BodyStateCheck({BODY_STATE_PARALYSIS, BODY_STATE_CONFU});
        const int dx = shakes ? stateErrWaveTable_[stateErrWaveFrame_ / STEPS_PER_WAVE % stateErrWaveTable_.size()] : 0;
        // While it shakes, a waiting fighter is held on its first frame; other motions play on.
        const int frame = shakes && GetMotion() == Motion::WAIT ? 0 : frame_;
        if (IsAuraTime()) DrawAura(g, *this, x + dx, y, frame);
        model_->Draw(g, x + dx, y, Lift(inputFocusChar_), GetSebIndex(), frame, shadow, true);

        MyConfig::sebScaleDraw_ = false;
        DrawMarks(g, *this, x + dx, y, scaled);
        DrawGauge(g, *this, x, y);
    } catch (const std::exception& error) {
        Swallow(error, "Fighter::Draw");
    }
    MyConfig::sebScaleDraw_ = scaled;
}

void Fighter::DrawHPMater(Graphics& g, int x, int y, int now, int max, int type) {
    constexpr int WIDTH = 24;
    g.DrawRect(x - 14, y, 27, 6, Rgb(0x8CB48A));
    g.DrawRect(x - 13, y + 1, 25, 4, Rgb(0x0B560A));
    g.FillRect(x - 12, y + 2, WIDTH, 3, Rgb(0x340034));
    if (now < 1) return;
    // The percentage is rounded down first, then the width: 37 of 80 HP arrives as 3700 of 8000,
    // gives 46 percent and 11 of 24 pixels. The product is taken in 64 bits because the values are
    // already hundredths. Whoever has HP left shows at least one pixel.
    const int filled = std::max(static_cast<int>(Div(int64_t{now} * 100, max)) * WIDTH / 100, 1);
    g.FillRect(x - 12, y + 2, filled, 3, type == TYPE_PLAYER ? Rgb(0x6AE364) : Rgb(0xDD64E3));
}

void Fighter::DrawHPMater(Graphics& g, int x, int y, int type) const {
    DrawHPMater(g, x, y, GetNowParam(PARAM_HP) * 100, GetMaxParam(PARAM_HP) * 100, type);
}

}  // namespace sorel::game
