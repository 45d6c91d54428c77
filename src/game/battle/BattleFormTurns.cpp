// The round of a turn: input, order, actions, its end, recoveries.
#include "game/battle/BattleForm.h"
#include "game/ids/SoftKeys.h"
#include "game/island/player/Player.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/state/data/Consumables.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {
namespace {

bool IsBeaten(const Force& side) { return Fighter::FirstLiving(side) == -1; }

void CheckFirstStrike(BattleForm& form) {
    // After an enemy's first strike the player is not asked for input. The first-strike state is
    // left as it is, because DecideOrder still has to read it.
    const bool enemyFirst = form.firstActionState_ == BattleForm::FIRST_ACTION_STATE_ENEMY;
    if (form.firstActionState_ != BattleForm::FIRST_ACTION_STATE_NONE) {
        form.AddCommandFirstSurprise(enemyFirst ? Fighter::TYPE_PLAYER : Fighter::TYPE_ENEMY);
    }
    form.AddCommandChangeState(enemyFirst ? BattleForm::STATE_ENEMY_THINK : BattleForm::STATE_MAIN_INPUT);
}

// --- Food that a background battle throws by itself ---

// The one that seems strongest: each comparison draws both strengths anew.
Ptr<Consumables> ChooseFood(const BattleForm::AutoCapture& chance, bool onlyLiked) {
    // Stays null when only liked food counts and none is liked. Without that limit the first food
    // is always taken, so a list that is not empty gives a result.
    Ptr<Consumables> choice;
    for (const Ptr<Consumables>& food : chance.foods) {
        if (onlyLiked && !chance.enemy->Likes(*food)) continue;
        if (choice) {
            // Drawn in a statement of its own, which fixes the order of the two random draws.
            const int strength = choice->GetEffectNum();
            if (strength >= food->GetEffectNum()) continue;
        }
        choice = food;
    }
    return choice;
}

void ThrowFoodUnasked(BattleForm& form) {
    const std::optional<BattleForm::AutoCapture> chance = form.CheckAutoCapture();
    if (!chance) return;
    const int thrower = Fighter::GetRandomTarget(form.Party());
    if (thrower == -1) return;
    // Liked food comes first, any other is the fallback. CheckAutoCapture never hands over an
    // empty list, so the second choice finds something.
    Ptr<Consumables> food = ChooseFood(*chance, true);
    if (!food) food = ChooseFood(*chance, false);
    chance->enemy->AddCommandCapture(food->id_, Fighter::TYPE_PLAYER, thrower);
    // Throwing costs the whole party its turn, not just the thrower.
    form.SpendPartyTurn();
    form.AddCommandCheckEndScript(food->id_);
}

// --- Actions ---

void DecideOrder(BattleForm& form) {
    // Reads and clears in one go, so the advantage lasts for a single round.
    const int first = std::exchange(form.firstActionState_, BattleForm::FIRST_ACTION_STATE_NONE);
    form.process_.Clear();
    for (const Force& side : form.force_) {
        for (const Ref<Fighter>& fighter : side) {
            const int surprisedBy =
                fighter->IsEnemy() ? BattleForm::FIRST_ACTION_STATE_PLAYER : BattleForm::FIRST_ACTION_STATE_ENEMY;
            // The surprised side is left out of the order and so does not act in this round at
            // all.
            if (!fighter->dead_ && first != surprisedBy) form.process_.Add(fighter);
        }
    }
    // The order of equally fast fighters is the one that this very sort gives them.
    Lib::Sort(true, form.process_,
              [](const Ref<Fighter>& fighter) { return fighter->GetNowParam(Fighter::PARAM_SPD); });
    // These marks belong to one round; a poison mark left from the last one would spare the
    // fighter this round's damage.
    for (const Ref<Fighter>& fighter : form.process_) {
        fighter->actionStep_ = 0;
        fighter->poisonDamageCheck_ = false;
        fighter->actNoneDecide_ = !fighter->ActCheck();
    }
}

// Counts the dead too, so the next action also waits for a fighter who is still falling;
// IsLivingFighterBusy does not.
bool IsAnyoneBusy(const BattleForm& form) {
    for (const Force& side : form.force_) {
        for (const Ref<Fighter>& fighter : side) {
            if (fighter->IsBusy()) return true;
        }
    }
    return false;
}

int PoisonDamage(const Fighter& fighter) {
    // Dividing first drops the part below a full hundred: 250 points with a roll of 100 give 2 * 5
    // * 100 = 1000, so 10 damage. With 80 points the result is 0, and 1 to 5 is drawn instead.
    const int hundredths = fighter.GetMaxParam(Fighter::PARAM_HP) / 100 * 5 * AppData::GetRand(90, 110);
    return hundredths <= 499 ? AppData::GetRand(1, 5) : hundredths / 100;
}

// processStep_ is the place in the order.
void ProAction(BattleForm& form) {
    // A battle in the background leaves the soft keys to the island.
    if (!form.IsExAutoBattle()) form.SetSoftLabel(form.autoBattle_ ? SOFT_KAIJO : SOFT_NONE, SOFT_NONE);
    if (!form.effect_.IsEmpty()) return;
    // A side can become empty in the middle of a round when its last enemy is captured.
    if (form.Party().IsEmpty() || form.Enemies().IsEmpty()) return form.ChangeState(BattleForm::STATE_TURN_END);
    if (IsAnyoneBusy(form)) return;
    if (form.processStep_ >= form.process_.Size()) return form.ChangeState(BattleForm::STATE_TURN_END);

    Fighter& fighter = *form.process_[form.processStep_];
    // Called again in every step until the fighter reports that its action is done.
    if (!fighter.Action()) return;
    form.DeleteTelop();
    if (!fighter.dead_ && !fighter.poisonDamageCheck_ && fighter.BodyStateCheck(Fighter::BODY_STATE_POISON)) {
        // Set before leaving, because the place in the order has not moved on: the same fighter
        // comes by here again once the damage has played, and must not be hurt twice.
        fighter.poisonDamageCheck_ = true;
        return fighter.AddCommandDamage(PoisonDamage(fighter), Fighter::DAMAGE_POISON);
    }
    form.friend_ = form.apdat_->player_->SetEnemyFriend();
    // Ends the round early, so fighters later in the order do not act against a beaten side.
    if (IsBeaten(form.Party()) || IsBeaten(form.Enemies())) return form.ChangeState(BattleForm::STATE_TURN_END);
    form.processStep_++;
}

// Gives the next state.
int EndTurn(BattleForm& form) {
    form.friend_ = form.apdat_->player_->SetEnemyFriend();
    // The party is looked at first, so if both sides have fallen the battle counts as lost.
    for (const int side : {Fighter::TYPE_PLAYER, Fighter::TYPE_ENEMY}) {
        for (const Ref<Fighter>& fighter : form.force_[side]) {
            fighter->defence_ = NO;
            fighter->SubAuraTime();
            fighter->itemUseActNone_ = false;
            fighter->script_.Clear();
        }
        if (IsBeaten(form.force_[side])) {
            return side == Fighter::TYPE_PLAYER ? BattleForm::STATE_LOSE : BattleForm::STATE_WIN;
        }
    }
    return BattleForm::STATE_STATE_ERR_RETURN;
}

// --- Recoveries ---

// The size of the party when there is none.
int NextAiling(const Force& party, int from) {
    while (from < party.Size() && (party[from]->dead_ || party[from]->CountAilments() == 0)) from++;
    return from;
}

void WearOff(Fighter& fighter) {
    for (int state = 0; state < Fighter::BODY_STATE_END; state++) {
        if (!fighter.BodyStateCheck(state)) continue;
        // The countdown stands first in the condition so that it runs for enemies too; only party
        // members are recovered here when it reaches zero.
        if (--fighter.bodyStateErrTime_[state] == 0 && !fighter.IsEnemy()) fighter.Recover(state);
    }
}

}  // namespace

// Moves the battle on by one state. Some states change at once, others queue the change as a
// command behind what has to play first. A round runs from input through thinking, order, actions
// and turn end to the recoveries, and then back to input.
void BattleForm::ProTurn() {
    switch (state_) {
        case STATE_BATTLE_IN:
            AddCommandBattleIn();
            AddCommandChangeState(STATE_FIRST_CHECK);
            return AddCommandFirstTalk();
        case STATE_FIRST_CHECK:
            return CheckFirstStrike(*this);
        case STATE_MAIN_INPUT:
            if (!IsExAutoBattle()) return AddCommandInputCommand();
            ThrowFoodUnasked(*this);
            return AddCommandChangeState(STATE_ENEMY_THINK);
        case STATE_ENEMY_THINK:
            // The enemies may all have been captured before any action, which wins the battle
            // without a round.
            return ChangeState(Enemies().IsEmpty() ? STATE_WIN : STATE_ACT_DECIDE);
        case STATE_ACT_DECIDE:
            DecideOrder(*this);
            return ChangeState(STATE_ACTION);
        case STATE_ACTION:
            return ProAction(*this);
        case STATE_TURN_END:
            return ChangeState(EndTurn(*this));
        default:
            if (ProStateErrReturn()) ChangeState(STATE_MAIN_INPUT);
    }
}

// Walks through the ailing party members one at a time, a small step for each call, and gives true
// only once the enemies have been handled too. It has to start with processStep_ at 0.
bool BattleForm::ProStateErrReturn() {
    enum { FIND_FIRST, TREAT, READ, TREAT_ENEMIES };
    constexpr int READING_STEPS = 2 * FormManager::FRAME_RATE;  // then it goes on by itself on "Auto"
    switch (processStep_) {
        case FIND_FIRST: {
            const int first = NextAiling(Party(), 0);
            stateErrReturnchar_ = first < Party().Size() ? first : -1;
            processStep_ = stateErrReturnchar_ != -1 ? TREAT : TREAT_ENEMIES;
            return false;
        }
        case TREAT:
            // NextAiling answers with the party's size when nobody is left, which leads on to the
            // enemies.
            processStep_ = stateErrReturnchar_ < Party().Size() ? READ : TREAT_ENEMIES;
            if (processStep_ == READ) WearOff(*Party()[stateErrReturnchar_]);
            return false;
        case READ:
            // The wait grows only while the text is unread and "Auto" is on, because the
            // conditions before it cut the count off.
            if (!CheckTelop() && !(autoBattle_ && ++telopWait_ > READING_STEPS)) return false;
            // Needed when time ran out, since CheckTelop clears the lines only when it counts them
            // as read.
            DeleteTelop();
            telopWait_ = 0;
            // Starting one place further on keeps a member from wearing off twice in a round.
            stateErrReturnchar_ = NextAiling(Party(), stateErrReturnchar_ + 1);
            processStep_ = TREAT;
            return false;
        default:
            // Enemies are done all together, with no pause for reading.
            for (const Ref<Fighter>& enemy : Enemies()) {
                if (!enemy->dead_) WearOff(*enemy);
            }
            return true;
    }
}

void BattleForm::SetAutoBattle() {
    for (const Ref<Fighter>& member : Party()) {
        member->mainCommand_ = Fighter::COMMAND_ATTACK;
        member->subCommand_ = 0;
        member->AimAtLivingEnemy();
    }
}

void BattleForm::SpendPartyTurn() {
    // Lasts until EndTurn takes the mark off again.
    for (const Ref<Fighter>& member : Party()) member->itemUseActNone_ = true;
}

// Offers a capture only when the player has it switched on, exactly one enemy lives, that enemy is
// weak, and some capture food is in stock.
std::optional<BattleForm::AutoCapture> BattleForm::CheckAutoCapture() {
    if (apdat_->player_->autoCapture_ == NO) return std::nullopt;
    AutoCapture chance;
    for (const Ref<Fighter>& enemy : Enemies()) {
        if (enemy->dead_) continue;
        if (chance.enemy) return std::nullopt;  // only the last one is fed
        chance.enemy = enemy;
    }
    for (Consumables& item : apdat_->consList_) {
        // These point into the stock itself, so they hold only as long as that list is not
        // rebuilt.
        if (item.type_ == Consumables::TYPE_CAPTURE && item.num_ > 0) chance.foods.Add(&item);
    }
    if (!chance.enemy || !chance.enemy->IsWeak() || chance.foods.IsEmpty()) return std::nullopt;
    return chance;
}

bool BattleForm::IsLivingFighterBusy() const {
    for (const Force& side : force_) {
        for (const Ref<Fighter>& fighter : side) {
            if (!fighter->dead_ && fighter->IsBusy()) return true;
        }
    }
    return false;
}

// Taking them out of the order as well keeps a tamed monster from acting later in the round.
// captureBox_ still holds them.
void BattleForm::RemoveCaptured() {
    for (const Ref<Fighter>& tamed : captureBox_) {
        Enemies().RemoveElement(tamed);
        process_.RemoveElement(tamed);
    }
}

}  // namespace sorel::game
