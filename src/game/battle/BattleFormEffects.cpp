// What shows on the stage for a moment. An effect is saved as its array, whose element 0 is its EFFECT_ kind.
#include "base/math/Graph.h"
#include "game/battle/BattleForm.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResGame.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"

namespace sorel::game {
namespace {

using Effect = Array<int>;
// Place 0 belongs to the kind, which is why the enums below start at 1. Their order has to match
// the lists in the Add methods further down, and also the records already saved, since the arrays
// are stored as they are.
constexpr int KIND = 0;

// Each Step answers whether the effect stays.

namespace number {

enum { TYPE = 1, VALUE, CRITICAL, X, Y, FRAME, WAIT };
constexpr std::array<int, 4> damageTable{1, 1, 0, 0};  // the hop of a digit
constexpr int DEPTH = -100;                            // in front of all

bool Step(Effect& effect) {
    // With a WAIT of 3 the first two steps only count down, and the third falls through and makes
    // FRAME 1. WAIT then goes on below zero, which does no harm.
    if (--effect[WAIT] > 0) return true;
    // Four frames for each unit of the number's width and 16 more: a width of 3 keeps it through
    // frame 28, and the next step removes it. The sign is left out of the width.
    return ++effect[FRAME] <= AppData::GetNumWidth(std::abs(effect[VALUE])) * std::ssize(damageTable) + 16;
}

void Draw(const BattleForm& form, Graphics& g, const Effect& effect, int ofx, int ofy) {
    if (effect[WAIT] > 0) return;
    const int x = ofx + effect[X], y = ofy + effect[Y], frame = effect[FRAME];
    // The burst jolts one unit down in frame 7 and one up in frame 9.
    const int shake = frame == 7 ? 1 : frame == 9 ? -1 : 0;
    form.resBattle_->DrawSeb(g, x, y + shake, RESBATTLE_DAMAGE_BACK,
                             frame > 4 ? FRAME_BURST_FADING : FRAME_BURST_FRESH);
    const int digits = effect[CRITICAL] == static_cast<int>(YES) ? RESCOM_SEB_NUM_CRITICAL : RESCOM_SEB_NUM_BLUE;
    AppData::DrawNumAnime(g, std::to_string(effect[VALUE]), digits, x, y - 14, 0, Graphics::ANCHOR_CENTER, damageTable,
                          frame, true, 2);
}

}  // namespace number

namespace sprite {

enum { SEB = 1, X, Y, Z, FRAME };

bool Step(const AppData& apdat, Effect& effect) {
    // A return to frame 0 is the end: an effect of four frames goes through 1, 2, 3 and is removed
    // at the fourth step. The lower limit of 1 avoids a division by zero, and an effect without
    // frames goes at its first step.
    effect[FRAME] = Mod(effect[FRAME] + 1, std::max(apdat.GetEffectMaxFrame(effect[SEB]), 1));
    return effect[FRAME] != 0;
}

}  // namespace sprite

namespace beaten {

enum { SIDE = 1, MONSTER, SEB, X, Y, FROM_X, FROM_Y, Z, T, FRAME };
// T runs from -113 in steps of 170. After 24 steps it is 3967, and the 25th passes 4096 and ends
// the effect. While T is below 0 the monster still stands in its place.
constexpr int T_START = -113, T_STEP = 170, T_END = 4096;

bool Step(Effect& effect) {
    effect[FRAME]++;
    return (effect[T] += T_STEP) <= T_END;
}

// It flies away from the other side, and leaves a puff where it stood.
void Draw(AppData& apdat, Graphics& g, const Effect& effect, int ofx, int ofy) {
    const int x = effect[X], y = effect[Y];
    // A party member flies left and an enemy right. An enemy at x 100 lands at 340, with the
    // middle point of its curve at x 220 and 240 units above the ground.
    const int reach = effect[SIDE] == Fighter::TYPE_PLAYER ? -240 : 240;
    const auto [bodyX, bodyY] =
        effect[T] >= 0 ? Graph::Bezier(x, y, x + reach / 2, y - 240, x + reach, y, effect[T]) : std::array{x, y};
    // The ground line and the height above it go in separately; together they give bodyY.
    apdat.enemyList_[effect[MONSTER]].Draw(g, ofx + bodyX, ofy + y, bodyY - y, effect[SEB], 0);
    apdat.DrawEffect(g, ofx + x, ofy + y + 4, RESEFFECT_SEB_DEFEAT_SMOKE, effect[FRAME]);
}

}  // namespace beaten

namespace casket {

enum { X = 1, Y, Z, WAIT, FRAME };

// Doubled because each picture of the sparkle stays for two frames; Draw halves FRAME to match.
int SparkleFrames(const AppData& apdat) { return 2 * apdat.GetEffectMaxFrame(RESEFFECT_SEB_GET_EFFECT); }

bool Step(const AppData& apdat, Effect& effect) {
    // The second half isn't reached while WAIT is 0 or more, so FRAME stands still until then. A
    // wait of 2 passes two steps, and the third makes FRAME 1. After the sparkle the casket stays
    // for five more frames.
    return --effect[WAIT] >= 0 || ++effect[FRAME] < SparkleFrames(apdat) + 5;
}

void Draw(AppData& apdat, Graphics& g, const Effect& effect, int ofx, int ofy) {
    const int x = ofx + effect[X], y = ofy + effect[Y];
    apdat.resGame_->DrawSeb(g, x, y, RESGAME_SEB_DROPPED_CASKET, 0);
    // The casket itself is drawn above this line, so it shows during the wait and after the
    // sparkle as well.
    if (effect[WAIT] >= 0 || effect[FRAME] >= SparkleFrames(apdat)) return;
    apdat.DrawEffect(g, x, y - 23, RESEFFECT_SEB_GET_EFFECT, effect[FRAME] / 2);
    if (effect[FRAME] > 5) apdat.resCom_->DrawSeb(g, x - 15, y - 27, RESCOM_SEB_GET);
}

}  // namespace casket

bool Step(const AppData& apdat, Effect& effect) {
    switch (effect[KIND]) {
        case BattleForm::EFFECT_DAMAGE_NUM:
            return number::Step(effect);
        case BattleForm::EFFECT_NORMAL_EFFECT:
            return sprite::Step(apdat, effect);
        case BattleForm::EFFECT_POP_ENEMY:
            return beaten::Step(effect);
        case BattleForm::EFFECT_GET_CASKET:
            return casket::Step(apdat, effect);
        default:
            // An unknown kind is dropped at its first step.
            return false;
    }
}

int Depth(const Effect& effect) {
    switch (effect[KIND]) {
        case BattleForm::EFFECT_NORMAL_EFFECT:
            return effect[sprite::Z];
        case BattleForm::EFFECT_POP_ENEMY:
            return effect[beaten::Z];
        case BattleForm::EFFECT_GET_CASKET:
            return effect[casket::Z];
        default:
            // Damage numbers come here, as they keep no depth of their own.
            return number::DEPTH;
    }
}

}  // namespace

void BattleForm::AddEffDamageNum(int type, int point, Flag critical, int x, int y) {
    constexpr int WAIT = 3;
    effect_.Add({EFFECT_DAMAGE_NUM, type, point, static_cast<int>(critical), x, y, 0, WAIT});
}

void BattleForm::AddEffect(int seb, int x, int y, int z) { effect_.Add({EFFECT_NORMAL_EFFECT, seb, x, y, z, 0}); }

void BattleForm::AddEffectPopEnemy(int type, int modelID, int seb, int x, int y, int z) {
    // x and y go in twice, for X and Y and again for FROM_X and FROM_Y; leaving out one pair would
    // shift the depth, T and the frame.
    effect_.Add({EFFECT_POP_ENEMY, type, modelID, seb, x, y, x, y, z, beaten::T_START, 0});
}

void BattleForm::AddEffectGetCasket(int x, int y, int z, int wait) {
    effect_.Add({EFFECT_GET_CASKET, x, y, z, wait, 0});
}

int BattleForm::GetEffectNum(int kind) const {
    int count = 0;
    for (const Effect& effect : effect_) count += effect[KIND] == kind;
    return count;
}

void BattleForm::UpdataEffect() {
    // From the back, so that a removal doesn't make the loop skip the next effect.
    for (int i = effect_.Size() - 1; i >= 0; i--) {
        if (!Step(*apdat_, effect_[i])) effect_.RemoveElementAt(i);
    }
}

void BattleForm::RegistZsortEffect(int ofx, int ofy) {
    for (int i = effect_.Size() - 1; i >= 0; i--) {
        // The id is the place in effect_, which DrawEffect looks up later, so it holds only until
        // the next UpdataEffect. Damage numbers are marked as unscaled.
        AddZObj({ZTYPE_EFFECT, i, Depth(effect_[i]), ofx, ofy, effect_[i][KIND] == EFFECT_DAMAGE_NUM});
    }
}

void BattleForm::DrawEffect(Graphics& g, int index, int ofx, int ofy) {
    // An effect that fails to draw costs only its own picture; the rest of the stage is still
    // drawn, and UpdataEffect goes on counting the effect down.
    try {
        const Effect& effect = effect_[index];
        switch (effect[KIND]) {
            case EFFECT_DAMAGE_NUM:
                return number::Draw(*this, g, effect, ofx, ofy);
            case EFFECT_NORMAL_EFFECT:
                return apdat_->DrawEffect(g, ofx + effect[sprite::X], ofy + effect[sprite::Y], effect[sprite::SEB],
                                          effect[sprite::FRAME]);
            case EFFECT_POP_ENEMY:
                return beaten::Draw(*apdat_, g, effect, ofx, ofy);
            case EFFECT_GET_CASKET:
                return casket::Draw(*apdat_, g, effect, ofx, ofy);
            default:
                return;
        }
    } catch (const std::exception& error) {
        Swallow(error, "BattleForm::DrawEffect");
    }
}

}  // namespace sorel::game
