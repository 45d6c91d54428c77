/*
 * Builds a fighter from its monster and keeps its numbers, aura, name and rewards. The constructor
 * copies the maxima first, then an enemy starts fresh while a party member takes over what its
 * last battle left in the monster. SetForce has to follow before any script can play, because each
 * step in Updata moves the animation and then runs the script only if both sides are known and
 * filled. The remaining code answers questions about the fighter or its side without changing
 * either.
 */
#include "game/battle/fighter/Fighter.h"

#include "game/battle/BattleForm.h"
#include "game/state/AppData.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Group.h"
#include "game/state/data/RowTools.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

// Where the monster keeps each of a fighter's parameters.
constexpr std::array<int, Fighter::PARAM_END> MODEL_PARAMS{Enemy::PARAM_HP_MAX,  Enemy::PARAM_MP_MAX,
                                                           Enemy::PARAM_ATK_MAX, Enemy::PARAM_DEF_MAX,
                                                           Enemy::PARAM_SPD_MAX, Enemy::PARAM_WISE};

// An enemy starts at full strength, and its monster's own battle values are reset to match. The
// maxima must be filled in before this.
void InitEnemy(Fighter& fighter) {
    Enemy& model = *fighter.model_;
    const Enemy& kind = model.GetKind();
    fighter.auraValue_ = DrawBetween(kind.auraDef_);
    model.battleHP_ = fighter.GetMaxParam(Fighter::PARAM_HP);
    model.battleMP_ = fighter.GetMaxParam(Fighter::PARAM_MP);
    fighter.actionAI_ = kind.AIType_;
    // Nobody flees from a battle of the story.
    while (fighter.actionAI_ == Fighter::ACTION_ESCAPE && fighter.form_->group_->eventGroup_ == YES) {
        // Drawn again until it is something other than fleeing; every other action is equally
        // welcome.
        fighter.actionAI_ = AppData::GetRandInt(Fighter::ACTION_AI_END);
    }
}

// A member goes on from where its last battle left it.
void InitMember(Fighter& fighter) {
    // Replaces the full HP and MP that the constructor has just set, and the letter it was given,
    // as only enemies carry one.
    const Enemy& model = *fighter.model_;
    fighter.oldForceID_ = model.forceID_;
    fighter.nameNum_ = 0;
    fighter.auraValue_ = model.battleAura_;
    fighter.paramNow_[Fighter::PARAM_HP] = model.battleHP_;
    fighter.paramNow_[Fighter::PARAM_MP] = model.battleMP_;
    fighter.dead_ = model.IsDead();
    fighter.actionAI_ = model.battleAI_;
}

}  // namespace

// The model must not be null. Both branches below rely on the parameters copied here: the enemy's
// reads the maxima, the member's overwrites two of the current values.
Fighter::Fighter(int type, Ref<Enemy> model, int nameNum, BattleForm& form)
    : errFunc_(0), model_(std::move(model)), type_(type), nameNum_(nameNum), form_(&form) {
    for (int param = 0; param < PARAM_END; param++) {
        paramNow_[param] = paramMax_[param] = model_->GetParam(MODEL_PARAMS[param]);
    }
    if (IsEnemy()) {
        InitEnemy(*this);
    } else {
        InitMember(*this);
    }
}

// Keeps the addresses, not copies, so both lists have to outlive their use here and later changes
// to them are seen.
void Fighter::SetForce(Force& player, Force& enemy) {
    playerForce_ = &player;
    enemyForce_ = &enemy;
}

void Fighter::Updata(int thisIndex, bool endWaitSkip) {
    Frame();
    if (playerForce_ && enemyForce_ && !playerForce_->IsEmpty() && !enemyForce_->IsEmpty()) {
        Script(thisIndex, endWaitSkip);
    } else {
        // With a side unknown or empty there is nobody to act on, so the queued commands are
        // dropped. The animation has still moved on.
        script_.Clear();
    }
}

void Fighter::Frame() {
    errFunc_ = TRACE_FRAME;
    frame_ = Mod(frame_ + 1, GetSeb().GetMaxFrame());
    // A motion laid over the usual one lasts for a single pass; when the frame wraps, the standing
    // motion shows again.
    if (frame_ == 0) overwriteMotion_ = -1;
}

std::string Fighter::ToString() const { return fmt::format("Fighter:{},{}", type_, errFunc_); }

// With a maximum of 80, 95 becomes 80 and -5 becomes 0. Reaching 0 HP doesn't set dead_ here.
void Fighter::SetNowParam(int type, int val) { paramNow_[type] = std::min(std::max(val, 0), paramMax_[type]); }

int Fighter::GetParamRatio(int type) const { return AppData::GetRatio(paramNow_[type], paramMax_[type]); }

// --- The aura ---

bool Fighter::StartAuraTime() {
    // Spends the whole gauge for AURA_TIME turns, during which AddAuraValue gives nothing.
    if (!IsAuraMax()) return false;
    auraValue_ = 0;
    auraTime_ = AURA_TIME;
    return true;
}

void Fighter::SubAuraTime() { auraTime_ = std::max(auraTime_ - 1, 0); }

void Fighter::AddAuraValue(int type) {
    if (IsAuraTime()) return;
    int gain = type == ADD_AURA_TYPE_ATTACK ? 5 : type == ADD_AURA_TYPE_DAMAGE ? 10 : 0;
    // A percentage below 1 counts as no such personality and leaves the gain alone. At 150, an
    // attack gives 5 * 150 / 100 = 7, the half being cut off.
    if (const int percent = model_->GetPersonalityRatio(Enemy::PERSONALITY_ADD_AURA); percent >= 1) {
        gain = gain * percent / 100;
    }
    auraValue_ = std::min(auraValue_ + gain, AURA_VALUE_MAX);
}

void Fighter::AddStartAuraTelop() {
    form_->DeleteTelop();
    form_->AddTelop("");
    form_->AddTelop(MyFormBase::LT("<0>はオーラを発動した!", *GetName()));
}

// --- Name and rewards ---

Ref<const std::string> Fighter::GetName() const {
    // The number is a character code: 65 gives the letter A.
    if (IsEnemy()) return Filled("<0> <1>", model_->name_, static_cast<char>(nameNum_));
    // Shares ownership with the monster and points at its name, so nothing is copied and the
    // string lives as long as the reference does.
    return std::shared_ptr<const std::string>(model_.Shared(), &model_->name_);
}

int Fighter::GetExp() const {
    const int racialLv = model_->racialLv_;
    // Ranks 0, 1 and 2 weigh 0.6, 0.9 and 1.2, and higher ones no more. Level 10 with a base of 4
    // at rank 1 gives 10 * 0.6 * 4 * 0.9 + 1 = 22.6 before ToInt.
    const float byRank = racialLv >= 2 ? 1.2F : static_cast<float>(racialLv + 2) * 0.3F;
    return ToInt(static_cast<float>(model_->Lv_) * 0.6F * static_cast<float>(model_->battleGetExp_) * byRank + 1.0F);
}

std::optional<Array<int>> Fighter::GetCasketInfo() const {
    const Array<Array<int>>& caskets = model_->GetKind().casket_;
    // As many draws as there are rows, but each picks any row, so one may come up twice and
    // another not at all. An empty table gives no draw and no casket.
    for (int tries = caskets.Length(); tries > 0; tries--) {
        const Array<int>& row = caskets[AppData::GetRandInt(caskets.Length())];
        if (PassesChance(row[Course::FIND_CHANCE])) return Course::GetInfo(row);
    }
    return std::nullopt;
}

// True as soon as one on its own side is dead, itself included; not a test for a beaten side.
bool Fighter::ForceDeadCheck() const {
    for (const Ref<Fighter>& fighter : GetMyForce()) {
        if (fighter->dead_) return true;
    }
    return false;
}

int Fighter::FirstLiving(const Force& force) {
    for (int i = 0; i < force.Size(); i++) {
        if (!force[i]->dead_) return i;
    }
    return -1;
}

bool Fighter::IsLiving(const Force& force, int index) {
    // The index is checked first, so that a bad one is never used on the list.
    return AppData::CheckLength(force, index) && !force[index]->dead_;
}

}  // namespace sorel::game
