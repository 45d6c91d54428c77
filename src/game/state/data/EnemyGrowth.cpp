/*
 * Makes single monsters from a kind and raises their levels, experience and values. GetInitEnemy
 * copies the kind and sets values for the level, and GetGachaEnemy adds the racial level, random
 * bonuses and the find record. Experience arrives through workExp_, which ItemLvUp and DojoLvup
 * set before AddExp turns it into levels. A gained level leads to AdjustParam, which works the
 * values out afresh from originParam and the limits in defParam_, and then to LearnSkill. GetParam
 * puts the added points and worn equipment on top when a value is read.
 */
#include "game/island/player/Player.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/Survival.h"

namespace sorel::game {
namespace {

// 4 * 99 * 4900 = 1,940,400, as 99 * 99 / 2 is cut to 4900.
constexpr int EXP_MAX = Enemy::GetLvExp(Enemy::LV_MAX);
constexpr int WORK_EXP_UNIT = 100;

// The chances of the five racial levels, for every four levels of an area.
const Array<Array<int>> RACIAL_CHANCES = {
    {80, 15, 5, 0, 0},  {40, 40, 5, 0, 0},  {20, 60, 10, 0, 0}, {5, 70, 18, 2, 0},
    {0, 60, 25, 10, 0}, {0, 20, 30, 10, 0}, {0, 10, 40, 15, 5}, {0, 5, 50, 20, 5},
    {0, 5, 50, 30, 5},  {0, 0, 50, 40, 10}, {0, 0, 50, 40, 15},
};

struct Trait {
    int personality, effect, ratio;
};
constexpr Trait TRAITS[] = {
    {Enemy::PERSONALITY_TYPE_SPEEDY, Enemy::PERSONALITY_ADD_SPD, 110},
    {Enemy::PERSONALITY_TYPE_WORK, Enemy::PERSONALITY_ADD_WORK, 130},
    {Enemy::PERSONALITY_TYPE_DEFENCE, Enemy::PERSONALITY_ADD_DEF, 110},
    {Enemy::PERSONALITY_TYPE_WISE, Enemy::PERSONALITY_ADD_WISE, 10},  // points, not percent
    {Enemy::PERSONALITY_TYPE_ATTACK, Enemy::PERSONALITY_ADD_ATK, 110},
    {Enemy::PERSONALITY_TYPE_ATTACK, Enemy::PERSONALITY_ADD_AURA, 150},
    {Enemy::PERSONALITY_TYPE_EXP, Enemy::PERSONALITY_ADD_EXP, 120},
};

// The pairs of defParam_ from HP to work stand in the order of both PERSONALITY_ADD_ and Equip::PARAM_.
int PairOf(int index) { return index / 2; }

// Personalities are tried in turn, so a later one gets its chance only when those before it have
// failed. The fixed number of passes makes sure that the draw ends.
int DrawPersonality() {
    static const Array<int> CHANCES = {60, 40, 40, 40, 40, 40, 40};
    constexpr int PASSES = 100;
    for (int pass = 0; pass < PASSES; pass++) {
        for (int personality = 0; personality < CHANCES.Length(); personality++) {
            if (PassesChance(CHANCES[personality])) return personality;
        }
    }
    return Enemy::PERSONALITY_TYPE_NONE;
}

// Multiplies before dividing, to keep the fraction until the end: from 20 to 50 at level 33 it is
// 20 + 30 * 33 / 99 = 30.
int ValueAt(int lv, int first, int last) { return first + (last - first) * lv / Enemy::LV_MAX; }

// What the levels within the kind's growth window add to a value of level 99.
int GrowthOf(int last, const Enemy& kind, int racialLv, int lv) {
    if (lv < kind.growStart_ || kind.growStart_ >= kind.growEnd_) return 0;
    // Level growStart_ already counts as one, and the count stops at growEnd_ - growStart_. A
    // window of 10 to 20 gives 3 levels at level 12 and 10 from level 19 on.
    const int levels = std::min(kind.growEnd_ - kind.growStart_ - 1, lv - kind.growStart_) + 1;
    // For a limit of 200 and racial level 1 each level adds 200 * 6 / 100 = 12. Small limits still
    // gain 1.
    return std::max(1, last * (3 * racialLv + 3) / 100) * levels;
}

int WornBonus(const Enemy& monster, int equipParam) {
    int sum = 0;
    for (int i = 0; i < monster.equip_.Size(); i++) sum += monster.GetEquip(i)->GetParam(equipParam);
    return sum;
}

// True for a monster that can't rise any more.
bool HoldAtTop(Enemy& monster) {
    // Has a side effect: at the top it also pins level and experience to their maximum, so callers
    // need only return.
    if (!monster.IsLvMax()) return false;
    monster.Lv_ = Enemy::LV_MAX;
    monster.exp_ = EXP_MAX;
    return true;
}

}  // namespace

Ref<Enemy> Enemy::GetInitEnemy(int lv) const {
    const Ref<Enemy> monster = MakeRef<Enemy>();
    monster->id_ = id_;
    monster->name_ = name_;
    monster->Lv_ = std::min(lv, LV_MAX);
    monster->exp_ = GetLvExp(monster->Lv_);
    monster->imgID_ = imgID_;
    monster->size_ = size_;
    monster->attribute_ = attribute_;
    monster->defWise_ = defWise_;
    monster->skillType_ = skillType_;
    monster->AIType_ = AIType_;

    // originParam keeps the level 0 values, since the even places of defParam_ are overwritten
    // just below and AdjustParam needs the start of the line again.
    monster->originParam = defParam_;
    monster->defParam_ = defParam_;
    for (int i = 0; i + 1 < defParam_.Length(); i += 2)
        monster->defParam_[i] = ValueAt(lv, defParam_[i], defParam_[i + 1]);
    monster->addParam_.Resize(defParam_.Length());
    monster->battleHP_ = monster->defParam_[PARAM_HP_MAX];
    monster->battleMP_ = monster->defParam_[PARAM_MP_MAX];
    // The personality doesn't touch the values in defParam_ yet; AdjustParam applies it.
    monster->personality_ = DrawPersonality();
    return monster;
}

Ref<Enemy> Enemy::GetGachaEnemy(int lv, int racialLv) {
    const Ref<Enemy> monster = GetInitEnemy(lv);
    monster->racialLv_ = racialLv;
    monster->battleGetExp_ = exp_;

    const int perRacialLv = AppData::GetRand(10, 15);
    const int percent = racialLv * perRacialLv + AppData::GetRand(0, 10) + 100;
    // Racial level 2 with draws of 12 and 5 gives 2 * 12 + 5 + 100 = 129 percent. What lasts is
    // the change to the limits, because AdjustParam then recomputes the current values from the
    // unscaled originParam. It also reads racialLv_, which therefore has to be set earlier.
    for (int& value : monster->defParam_) value = percent * value / 100;
    monster->AdjustParam(lv);
    monster->SetAddParam(PARAM_WISE, AppData::GetRand(1, racialLv * RACIAL_WISE_ADD + 2));
    monster->equipMax_ = std::min(EQUIP_MAX, AppData::GetRand(1, racialLv + 2));

    // The find is noted on the shared row, and the records only ever rise.
    Enemy& kind = GetKind();
    kind.otherFind_ = YES;
    kind.lastFindLv_ = std::max(kind.lastFindLv_, monster->Lv_);
    kind.lastFindRacialLv_ = std::max(kind.lastFindRacialLv_, racialLv);
    monster->LearnSkill(true);
    return monster;
}

int Enemy::GetRacialLv(int areaLv) {
    // Area level 13 uses row 3, and from 40 on the last row serves.
    const Array<int>& chances = RACIAL_CHANCES[std::clamp(areaLv / 4, 0, RACIAL_CHANCES.Length() - 1)];
    while (true) {
        const int racialLv = AppData::GetRandInt(RACIAL_MAX_LV);
        // A level is drawn first and then accepted by its chance, so a row holds relative weights
        // and needn't add up to 100. Each row needs at least one chance above zero, or the loop
        // would never end.
        if (chances[racialLv] > 0 && PassesChance(chances[racialLv])) return racialLv;
    }
}

int Enemy::GetExpLv() const {
    int lv = 1;
    while (lv < LV_MAX && exp_ >= GetLvExp(lv + 1)) lv++;
    return lv;
}

int Enemy::AddExp(int) {
    // At the current limit the experience falls back to the start of the level, and what waits in
    // workExp_ is not taken over.
    if (ChekcLimit()) {
        exp_ = GetLvExp(Lv_);
        return 0;
    }
    if (HoldAtTop(*this)) return 0;
    // workExp_ is the new total, not a gain, so it replaces exp_: 5099 becomes 50.
    exp_ = std::min(workExp_ / WORK_EXP_UNIT, EXP_MAX);
    const int gained = GetExpLv() - Lv_;
    if (gained <= 0) return 0;
    Lv_ += gained;
    AdjustParam(Lv_);
    LearnSkill(true);
    return gained;
}

void Enemy::ItemLvUp() {
    constexpr int STEP = 5 * WORK_EXP_UNIT;
    if (HoldAtTop(*this)) return;
    workExp_ = exp_ * WORK_EXP_UNIT;
    // Feeds 5 points of experience per round until a level is gained. From level 3 with 48 points
    // it takes 16 rounds to reach 128. At the limit the loop doesn't run.
    while (!ChekcLimit()) {
        workExp_ += STEP;
        if (AddExp() > 0) return;
    }
}

bool Enemy::DojoLvup(int exp) {
    if (HoldAtTop(*this)) return false;
    workExp_ = (exp_ + exp) * WORK_EXP_UNIT;
    return AddExp() > 0;
}

bool Enemy::IsLvLimit() const {
    const Ptr<Survival> tool = apdat_->player_->GetSurvival(Survival::TYPE_LV_LIMIT);
    // Without the tool the player has the first limit applies.
    return Lv_ >= (tool ? tool->GetSearchEffectValue() : Player::ENEMY_LV_FIRST_LIMIT);
}

bool Enemy::IsGrowUp() const { return Lv_ >= GetKind().growStart_ && Lv_ <= GetKind().growEnd_; }

void Enemy::AdjustParam(int lv) {
    const Enemy& kind = GetKind();
    for (int i = PARAM_HP_LIMIT; i < defParam_.Length(); i += 2) {
        int last = defParam_[i];
        // The pair after work is left out because its number, 6, is PERSONALITY_ADD_WISE, whose
        // ratio is in points.
        const int ratio = i <= PARAM_WORK_LIMIT ? GetPersonalityRatio(PairOf(i)) : 0;
        if (ratio > 0) last = last * ratio / 100;
        // last is a local copy, so the stored limit stays as it was and repeated calls don't pile
        // up bonuses. The work value gets no growth.
        if (i != PARAM_WORK_LIMIT) last += GrowthOf(last, kind, racialLv_, lv);
        defParam_[i - 1] = ValueAt(lv, originParam[i - 1], last);
    }
    battleHP_ = GetParam(PARAM_HP_MAX);
    battleMP_ = GetParam(PARAM_MP_MAX);
}

int Enemy::GetParam(int index, bool withEquip) const {
    constexpr int WISE_MAX = 99;
    if (index == PARAM_WISE) {
        // The cap covers only the monster's own wisdom: 85 + 8 + 10 is cut to 99, and a worn bonus
        // of 5 still makes 104.
        const int own = std::min(WISE_MAX, defWise_ + addWise_ + GetPersonalityRatio(PERSONALITY_ADD_WISE));
        return own + (withEquip ? WornBonus(*this, game::Equip::PARAM_WISE) : 0);
    }
    // Equipment counts for the current values from HP to work, not for limits or the work HP pair.
    const bool worn = withEquip && index % 2 == 0 && index <= PARAM_WORK_MAX;
    return defParam_[index] + addParam_[index] + (worn ? WornBonus(*this, PairOf(index)) : 0);
}

// Added points never go below zero: AddParam with -5 on 3 leaves 0.
void Enemy::SetAddParam(int index, int value) {
    (index == PARAM_WISE ? addWise_ : addParam_[index]) = std::max(0, value);
}

int Enemy::GetPersonalityRatio(int effect) const {
    for (const Trait& trait : TRAITS) {
        // Both fields have to match, as the attack personality has two entries. The 0 for no match
        // is what AdjustParam tests before it scales, and it adds nothing to wisdom in GetParam.
        if (trait.personality == personality_ && trait.effect == effect) return trait.ratio;
    }
    return 0;
}

}  // namespace sorel::game
