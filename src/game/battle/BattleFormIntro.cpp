// A curtain closes over the island, and opens on the stage while that slides in.
#include <numbers>

#include "base/math/Graph.h"
#include "game/battle/BattleForm.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"

namespace sorel::game {
namespace {

// Plays the start of a battle in steps held in processStep_: reset the counters, close the curtain
// over the island, wait one step under it, then open it while the backgrounds slide in.
// ProBattleIn moves the step and the counters on, and DrawBattleIn reads them. battleInCount_
// drives the curtain, and battleInFrame_ drives the slides and the values that CountUp lets rise.
// The INTRO_ constants have to follow one another, because the step is raised by one.
constexpr int SLIDE_EDGING = 80;
constexpr int GROUND_INIT_POS = -180;
constexpr int BANDS = 7, BAND_WIDTH = 10;  // the curtain's soft edge

void TellWhoAppears(BattleForm& form) {
    if (form.firstActionState_ != BattleForm::FIRST_ACTION_STATE_NONE) {
        const bool ambushed = form.firstActionState_ == BattleForm::FIRST_ACTION_STATE_ENEMY;
        form.AddTelop("");
        form.AddTelop(ambushed ? "不意を突かれた!" : "先制攻撃のチャンスだ!");
        return;
    }
    const Array<std::string> HABITS{"朝型体質の", "健康的な", "夕暮好きの", "夜行性の"};  // by TIME_ZONE_
    // A time zone outside the list gives no habit, and the enemy is announced by its name alone.
    const std::string habit =
        AppData::CheckLength(HABITS, form.timeZone_) ? MyFormBase::LT(HABITS[form.timeZone_]) : "";
    for (const Ref<Fighter>& enemy : form.Enemies()) {
        // The tab parts the two values that go in for <0> and <1>.
        form.AddTelop(MyFormBase::LT("<co=255,255,0><0></co><1>があらわれた!", habit + '\t' + *enemy->GetName()));
    }
}

// True when all is in its place.
bool SlideIn(BattleForm& form) {
    constexpr int LAST_FRAME = BattleForm::BATTILE_IN_MAX - 1;
    // Decided before the key is read. A key press jumps to the last frame but doesn't end the
    // slide in that call; the next call does, so the final positions are always set.
    const bool over = ++form.battleInFrame_ > LAST_FRAME;
    // In the background the key is the island's.
    if (!over && !form.IsExAutoBattle() && form.canvas_->CheckKeyPulse(Keys::Select)) form.battleInFrame_ = LAST_FRAME;
    const auto slide = [&](int from) {
        // Each layer starts at its own offset and all reach 0 in the same frame.
        return Graph::Easing(from, 0, BattleForm::BATTILE_IN_MAX, form.battleInFrame_, SLIDE_EDGING);
    };
    form.farPos_ = slide(BattleForm::FAR_INIT_POS);
    form.groundPos_ = slide(GROUND_INIT_POS);
    form.nearPos_ = slide(BattleForm::NEAR_INIT_POS);
    if (!over) form.battleInCount_++;
    return over;
}

void drawBattleInSub(const BattleForm& form, Graphics& g, bool open, int red, int green, int blue) {
    const int viewW = form.view_->GetGameWidth(), viewH = form.view_->GetGameHeight();
    // The soft edge lies outside the curtain's body, so a body width of 0 would leave it in view.
    // At -70, seven bands of 10, the last band is out as well.
    const int gone = -BANDS * BAND_WIDTH;
    const int width = BattleForm::GetPosByCos(BattleForm::MaxFrameBattleIn, form.battleInCount_, open ? viewW : gone,
                                              open ? gone : viewW);
    // Closing, the body grows from the left edge; opening, it shrinks towards the right edge. The
    // curtain thus sweeps the same way both times.
    const int left = open ? viewW - width : 0;
    if (width > 0) g.FillRect(left, 0, width, viewH + 1, Graphics::GetColorOfRGB(red / 2, green / 2, blue / 2));
    for (int band = 0; band < BANDS; band++) {
        // The bands fade outwards: band 0 has alpha 255, band 3 has 145 and band 6 has 36. The two
        // weights add up to 255, which turns the adding mode into a blend.
        const int alpha = (BANDS - band) * 255 / BANDS;
        const int x = open ? left - BAND_WIDTH * band : left + width + BAND_WIDTH * band;
        g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
        g.FillRect(x, 0, BAND_WIDTH, viewH + 1, Graphics::GetColorOfRGB(red / 2, green / 2, blue / 2));
    }
    // Back to the default mode, or whatever is drawn next would be blended too.
    g.SetRenderMode();
}

}  // namespace

bool BattleForm::ProBattleIn() {
    switch (processStep_) {
        case INTRO_START:
            battleInFrame_ = battleInCount_ = 0;
            battleIn_ = Array<int>(std::max(view_->GetGameWidth(), view_->GetGameHeight()));
            break;
        case INTRO_CLOSE:
            // The names are told in the one call in which the curtain has closed, since the step
            // moves on right after.
            if (++battleInCount_ < MaxFrameBattleIn) return false;
            TellWhoAppears(*this);
            break;
        case INTRO_CLOSED:
            // The count restarts while the view is covered. The closed curtain at its last count
            // and the opening one at count 0 both fill the view, so the change can't be seen.
            battleInCount_ = 0;
            break;
        default:
            if (!SlideIn(*this)) return false;
            // The states that follow take step 0 as their first call.
            processStep_ = 0;
            return true;
    }
    processStep_++;
    return false;
}

int BattleForm::CountUp(int value) const {
    // Lets a value rise from 0 during the intro, in time with the slides. In other states it is
    // returned unchanged.
    return state_ == STATE_BATTLE_IN ? Graph::Easing(0, value, BATTILE_IN_MAX, battleInFrame_, SLIDE_EDGING) : value;
}

void BattleForm::DrawBattleIn(Graphics& g) {
    g.PushOrigin(0, 0, false);
    // The origin is restored on the early return below as well.
    const Guard restore([&] { g.PopOrigin(); });
    if (processStep_ <= INTRO_CLOSE) {
        apdat_->frmGame_->Draw(g);
    } else {
        apdat_->frmGame_->DisposeOffscreen();
    }
    if (processStep_ == INTRO_START) return;
    // The strongest colour tells who acts first: red for the enemy, green for the player, blue for
    // nobody. The drawing halves it, so an ambush gives 127, 25, 25.
    const auto shade = [this](int state) { return firstActionState_ == state ? 255 : 50; };
    drawBattleInSub(*this, g, processStep_ == INTRO_OPEN, shade(FIRST_ACTION_STATE_ENEMY),
                    shade(FIRST_ACTION_STATE_PLAYER), shade(FIRST_ACTION_STATE_NONE));
}

int BattleForm::GetPosByCos(int maxFrame, int counter, int startPos, int endPos) {
    // The last frame gives endPos exactly, and a maxFrame of 0 never reaches the division. From 0
    // to 100 in 10 frames, counter 5 gives 50 and counter 9 already gives 100.
    if (counter + 1 >= maxFrame) return endPos;
    return ToInt(startPos + (0.5 - 0.5 * std::cos(std::numbers::pi * counter / maxFrame)) * (endPos - startPos));
}

}  // namespace sorel::game
