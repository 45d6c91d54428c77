/*
 * Carries out the use of an item on the focused companion. BeginItemUse refuses items without
 * effect or starts the sequence, and ProItemUse then runs it in tmpStep_ order: sparkles, raising
 * the value, waiting for a confirmation. Plan fixes the goals in Notes once between the first two
 * steps, and Raise moves the companion's values towards them frame by frame. The item is taken
 * from the stock only at the end.
 */
#include "base/math/Graph.h"
#include "game/ids/ResEffect.h"
#include "game/ids/SoftKeys.h"
#include "game/state/data/Consumables.h"
#include "game/subscreens/companions/EnemyListScreen.h"

namespace sorel::game::companions::list {
namespace {

constexpr int WISE_MAX = 99;

// Relies on the types from HP to SPD being consecutive, and on the names from NAME_HP on having
// the same order.
bool RaisesMaximum(int type) { return type >= Consumables::TYPE_PARAM_UP_HP && type <= Consumables::TYPE_PARAM_UP_SPD; }
int RaisedName(int type) { return Enemy::NAME_HP + type - Consumables::TYPE_PARAM_UP_HP; }
// Each name owns two neighbouring parameters: 2 * name is the value and 2 * name + 1 its limit.
// Inserting a parameter between them would make the wrong ones rise.
int RaisedParam(int type) { return 2 * RaisedName(type); }  // its limit follows it

bool HasEffect(int type, const Enemy& companion) {
    // Death is settled first, so below this line the companion is alive and a revival has nothing
    // to do.
    if (companion.IsDead()) return type == Consumables::TYPE_REVIVE;
    switch (type) {
        case Consumables::TYPE_HP_HEAL:
            return companion.battleHP_ < companion.GetParam(Enemy::PARAM_HP_MAX);
        case Consumables::TYPE_MP_HEAL:
            return companion.battleMP_ < companion.GetParam(Enemy::PARAM_MP_MAX);
        case Consumables::TYPE_REVIVE:
            return false;
        case Consumables::TYPE_LV_UP:
            return !companion.IsLvMax() && !companion.IsLvLimit();
        case Consumables::TYPE_PARAM_UP_WISE:
            return companion.GetParam(Enemy::PARAM_WISE, false) < WISE_MAX;
        case Consumables::TYPE_SLOT_UP:
            return companion.equipMax_ < Enemy::EQUIP_MAX;
        // Items that raise a maximum have no ceiling here and can be used at any time.
        default:
            return true;
    }
}

// The list switches to the column where the player can watch the change. Attack, defence, speed
// and wisdom fall to the default.
int ColumnThatShows(int type) {
    switch (type) {
        case Consumables::TYPE_HP_HEAL:
        case Consumables::TYPE_MP_HEAL:
        case Consumables::TYPE_REVIVE:
        case Consumables::TYPE_PARAM_UP_HP:
        case Consumables::TYPE_PARAM_UP_MP:
        case Consumables::TYPE_LV_UP:
            return ENEMY_LIST_PAGE_HP_MP;
        case Consumables::TYPE_SLOT_UP:
            return ENEMY_LIST_PAGE_SLOT;
        default:
            return ENEMY_LIST_PAGE_PARAM;
    }
}

// Sets the goals, and gives the line that tells of them.
std::string Plan(Notes& notes, int type, int amount, const Enemy& companion) {
    // Name and amount travel in one string, parted by a tab, for the places <0> and <1>.
    const auto named = [&](int name) { return fmt::format("{}\t{}", Enemy::GetParamName(name, false), amount); };
    if (RaisesMaximum(type)) {
        // The goals are totals, not increments, and are taken before anything rises. Recomputing
        // them during the raise would add the amount again and again.
        notes.goal = companion.GetAddParam(RaisedParam(type)) + amount;
        notes.limitGoal = companion.GetAddParam(RaisedParam(type) + 1) + amount;
        return SubForm::LT("<0>の最大値が<1>上昇した", named(RaisedName(type)));
    }
    switch (type) {
        case Consumables::TYPE_HP_HEAL:
            // At 90 of 100 HP an amount of 30 gives the goal 100, while the message still says 30.
            notes.goal = std::min(companion.battleHP_ + amount, companion.GetParam(Enemy::PARAM_HP_MAX));
            return SubForm::LT("HPが<0>回復した", amount);
        case Consumables::TYPE_MP_HEAL:
            notes.goal = std::min(companion.battleMP_ + amount, companion.GetParam(Enemy::PARAM_MP_MAX));
            return SubForm::LT("MPが<0>回復した", amount);
        case Consumables::TYPE_REVIVE:
            // For a revival the amount is a percentage of the maximum: 50 with 75 HP at most gives
            // 37.
            notes.goal = amount * companion.GetParam(Enemy::PARAM_HP_MAX) / 100;
            return SubForm::LT("<0>は復帰した", companion.name_);
        case Consumables::TYPE_PARAM_UP_WISE:
            notes.goal = companion.GetAddParam(Enemy::PARAM_WISE) + amount;
            return SubForm::LT("<0>が<1>上昇した", named(Enemy::NAME_WISE));
        case Consumables::TYPE_LV_UP:
            return SubForm::LT("<0>のレベルが上がった", companion.name_);
        case Consumables::TYPE_SLOT_UP:
            return SubForm::LT("<0>の装備ｽﾛｯﾄ数が上がった", companion.name_);
        default:
            return {};
    }
}

void Raise(const Notes& notes, int type, Enemy& companion, int frame) {
    const auto raiseBonus = [&](int param, int goal) {
        // Each frame eases from the value reached so far, not from the one at the start, so only
        // the goal has to be remembered.
        companion.SetAddParam(param, Graph::Easing(companion.GetAddParam(param), goal, RAISE_FRAMES, frame, 100));
    };
    if (RaisesMaximum(type)) {
        raiseBonus(RaisedParam(type), notes.goal);
        raiseBonus(RaisedParam(type) + 1, notes.limitGoal);
    } else if (type == Consumables::TYPE_PARAM_UP_WISE) {
        companion.SetAddParam(Enemy::PARAM_WISE, notes.goal);
    } else if (type == Consumables::TYPE_HP_HEAL || type == Consumables::TYPE_REVIVE) {
        companion.battleHP_ = Graph::Easing(companion.battleHP_, notes.goal, RAISE_FRAMES, frame, 80);
    } else if (type == Consumables::TYPE_MP_HEAL) {
        companion.battleMP_ = Graph::Easing(companion.battleMP_, notes.goal, RAISE_FRAMES, frame, 80);
    }
}

void ProSparkle(SubForm& form, Enemy& companion) {
    companion.workFlash_ = 0;
    companion.SetFlash(form.apdat_->CheckEffectHit(RESEFFECT_SEB_HEAL, form.frame_));
    // The effect plays to its end and 5 frames more before the value begins to move.
    if (form.frame_ <= form.apdat_->GetEffectMaxFrame(RESEFFECT_SEB_HEAL) + 5) return;
    form.tmpStep_ = ITEM_RAISES;
    form.frame_ = 0;
    form.text_ = Plan(form.Kept<Notes>(), form.consItem_->type_, form.consItem_->GetEffectNum(), companion);
}

void ProRaise(SubForm& form, Enemy& companion) {
    const int type = form.consItem_->type_;
    // Gradual changes happen up to frame 20. The first frame after that applies the one-off gains,
    // a slot or a level, and leaves this step, so they can't happen twice.
    if (form.frame_ <= RAISE_FRAMES) return Raise(form.Kept<Notes>(), type, companion, form.frame_);
    if (type == Consumables::TYPE_SLOT_UP) companion.equipMax_++;
    if (type == Consumables::TYPE_LV_UP) companion.ItemLvUp();
    form.tmpStep_ = ITEM_WAITS;
}

}  // namespace

void BeginItemUse(SubForm& form) {
    // Needs a companion in the focused row; Choose is called only with one.
    const Enemy& companion = *Focused(form);
    if (!HasEffect(form.consItem_->type_, companion)) {
        form.Push(SubForm::LT("<0>に効果はありません", companion.name_));
        return;
    }
    Column(form) = ColumnThatShows(form.consItem_->type_);
    form.tmpStep_ = ITEM_SPARKLES;
    form.frame_ = 0;
    form.processStep_ = ENEMY_LIST_USE_ITEM;
}

void ProItemUse(SubForm& form) {
    form.SetSoftLabel(SOFT_NONE, SOFT_NONE);
    SubForm::Count(form.frame_);
    if (form.tmpStep_ == ITEM_SPARKLES) return ProSparkle(form, *Focused(form));
    if (form.tmpStep_ == ITEM_RAISES) return ProRaise(form, *Focused(form));
    if (!form.IsDecide()) return;
    // The stock shrinks after the effect has been applied. While some remain, the list returns to
    // selection for the next companion; with the last one gone, it closes.
    form.consItem_->Add(-1);
    form.processStep_ = ENEMY_LIST_MAIN_SELECT;
    if (form.consItem_->GetNum() < 1) form.Pop();
}

}  // namespace sorel::game::companions::list
