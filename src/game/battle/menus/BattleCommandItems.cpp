// Choosing an item and its target, and using it.
#include "game/battle/menus/MenuParts.h"
#include "game/island/player/Player.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Group.h"
#include "game/state/data/SkillEffect.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

using namespace battle_menu;

// The list comes first because processStep_ starts at 0. The last three steps wait for a notice:
// after ITEM_SELECT_STEP_NO_ITEM the menu closes, and after the other two the list returns.
enum : int {
    ITEM_SELECT_STEP_MAIN_SELECT,
    ITEM_SELECT_STEP_SELECT_TARGET,
    ITEM_SELECT_STEP_NO_ITEM,
    ITEM_SELECT_NO_CAPTURE,
    ITEM_SELECT_NO_EFFECT
};
enum : int { ITEM_EFFECT_INIT, ITEM_EFFECT_CHECK_EFFECT, ITEM_EFFECT_TELOPCHECK };

bool IsForAll(const Consumables& item) {
    return item.type_ == Consumables::TYPE_HP_ALL_HEAL || item.type_ == Consumables::TYPE_MP_ALL_HEAL;
}
// The target alone decides this: whatever is aimed at an enemy is handled by StartUse() as a
// capture.
bool IsThrown(const Consumables& item) { return item.BattleUseTarget() == Consumables::BATTLE_USE_TARGET_ENEMY; }
bool IsUseless(const Consumables& item) { return item.BattleUseTarget() == Consumables::BATTLE_USE_TARGET_NONE; }
bool Revives(const Consumables& item) { return item.type_ == Consumables::TYPE_REVIVE; }

// Whoever lacks nothing gets nothing, and the item stays in stock.
bool Helps(const Consumables& item, const Fighter& member) {
    const auto isLow = [&](int param) { return member.GetNowParam(param) < member.GetMaxParam(param); };
    switch (item.type_) {
        case Consumables::TYPE_HP_HEAL:
        case Consumables::TYPE_HP_ALL_HEAL:
            return isLow(Fighter::PARAM_HP);
        case Consumables::TYPE_MP_HEAL:
        case Consumables::TYPE_MP_ALL_HEAL:
            return isLow(Fighter::PARAM_MP);
        case Consumables::TYPE_REVIVE:
            return member.IsDead();
        case Consumables::TYPE_ANTIDOTE:
            return member.BodyStateCheck(Fighter::BODY_STATE_POISON);
        case Consumables::TYPE_ANTICONFU:
            return member.BodyStateCheck(Fighter::BODY_STATE_CONFU);
        case Consumables::TYPE_ANTIPARA:
            return member.BodyStateCheck(Fighter::BODY_STATE_PARALYSIS);
        // A kind without a condition above is never refused here.
        default:
            return true;
    }
}

bool HelpsAnybody(const Consumables& item, const Force& party) {
    for (const Ref<Fighter>& member : party) {
        // The dead are left out to match StartUse(), which gives an item for all to the living
        // only. Without this test, a dead member with no HP would make a useless healing item look
        // useful.
        if (!member->IsDead() && Helps(item, *member)) return true;
    }
    return false;
}

// --- The choice ---

void Cancel(BattleCommand& menu) {
    // ITEM_CHOSEN is 0, the value result_ starts with, so only giving up has to be written down.
    menu.result_ = BattleCommand::ITEM_CANCELLED;
    menu.form_->PopBattleCommand();
}

int FirstTarget(BattleForm& form, const Consumables& item) {
    if (IsThrown(item)) return Fighter::FirstLiving(form.Enemies());
    return FirstToHelp(form.Party(), Revives(item));
}

void ChooseItem(BattleCommand& menu) {
    BattleForm& form = *menu.form_;
    // The id of the entry, which InitSelectItem() took from id_, serves as an index here. Each
    // item must therefore stand in consList_ at the place of its own id_.
    menu.item_ = &form.apdat_->consList_[menu.dVec_[menu.GetListIndex()].id];
    if (IsUseless(*menu.item_)) return Cancel(menu);
    // In an event group nothing can be thrown until the player's flag is set. The refusal comes
    // before a target is asked for, and leads back to the list.
    if (IsThrown(*menu.item_) && form.group_->eventGroup_ == YES &&
        !form.apdat_->player_->CheckEventFlag(Player::FLAG_CAPTURE_EVENT_GROUP)) {
        return menu.Notify("今は捕獲できない", ITEM_SELECT_NO_CAPTURE);
    }
    // MoveTarget() and the drawing use target_ as soon as the step changes, so it has to be on a
    // suitable fighter by then.
    menu.target_ = FirstTarget(form, *menu.item_);
    menu.processStep_ = ITEM_SELECT_STEP_SELECT_TARGET;
}

void ProItemList(BattleCommand& menu) {
    menu.form_->SetSoftLabel(SOFT_NONE, SOFT_MODORU);
    menu.MoveListCursor();
    if (IsDecide()) {
        // The cursor can stand on an empty cell of the last page, where the key does nothing.
        if (menu.GetListIndex() < menu.dVec_.Size()) ChooseItem(menu);
    } else if (IsBack()) {
        Cancel(menu);
    }
}

void MoveTarget(BattleCommand& menu) {
    const Force& party = menu.form_->Party();
    if (IsThrown(*menu.item_)) {
        menu.target_ = NextLiving(menu.form_->Enemies(), menu.target_, RepeatAny());
        menu.AddFocus(ENEMIES, menu.target_);
    } else if (IsForAll(*menu.item_)) {
        menu.FocusLiving(PARTY);
    } else {
        // To revive someone the cursor must reach the dead, so it goes through every place. In a
        // party of three with member 1 dead, it moves from 0 to 1 for such an item, but from 0 to
        // 2 for healing.
        menu.target_ = Revives(*menu.item_) ? SubForm::Wrap(menu.target_ + RepeatAny(), party.Size())
                                            : NextLiving(party, menu.target_, RepeatAny());
        menu.FocusMember(menu.target_);
    }
}

// Needed whenever the choice of a target is left without a use, so that no member keeps the focus
// that MoveTarget() gave it.
void FocusNobody(const Force& party) {
    for (const Ref<Fighter>& member : party) member->inputFocusChar_ = Fighter::FOCUS_NONE;
}

void ProItemTarget(BattleCommand& menu) {
    menu.form_->SetSoftLabel(SOFT_NONE, SOFT_MODORU);
    MoveTarget(menu);
    const Force& party = menu.form_->Party();
    if (IsDecide()) {
        // An item for all is refused only if it would help nobody; one member in need is enough.
        // Thrown items pass both this test and the next.
        if (IsForAll(*menu.item_) && !HelpsAnybody(*menu.item_, party)) {
            FocusNobody(party);
            return menu.Notify("だれにも効果はありません", ITEM_SELECT_NO_EFFECT);
        }
        const bool isForOne = !IsThrown(*menu.item_) && !IsForAll(*menu.item_);
        if (isForOne && !Helps(*menu.item_, *party[menu.target_])) {
            FocusNobody(party);
            return menu.Notify(SubForm::LT("<0>に効果はありません", *party[menu.target_]->GetName()),
                               ITEM_SELECT_NO_EFFECT);
        }
        // result_ is still ITEM_CHOSEN, and item_ and target_ stay in this menu as the rest of the
        // answer.
        menu.form_->PopBattleCommand();
    } else if (IsBack()) {
        FocusNobody(party);
        menu.processStep_ = ITEM_SELECT_STEP_MAIN_SELECT;
    }
}

// --- The use ---

void Apply(const Consumables& item, Fighter& member) {
    // The amount matters to healing and reviving only; the cures name the state that they remove.
    // Everything is given to the fighter as a command, which is why ProItemEffect() also waits for
    // busy fighters.
    const int amount = item.GetEffectNum();
    switch (item.type_) {
        case Consumables::TYPE_HP_HEAL:
        case Consumables::TYPE_HP_ALL_HEAL:
            return member.AddCommandHeal(amount);
        case Consumables::TYPE_MP_HEAL:
        case Consumables::TYPE_MP_ALL_HEAL:
            return member.AddCommandHealMP(amount);
        case Consumables::TYPE_REVIVE:
            return member.AddCommandRevive(amount);
        case Consumables::TYPE_ANTIDOTE:
            return member.AddCommandAntiStateErr(Fighter::BODY_STATE_POISON);
        case Consumables::TYPE_ANTICONFU:
            return member.AddCommandAntiStateErr(Fighter::BODY_STATE_CONFU);
        case Consumables::TYPE_ANTIPARA:
            return member.AddCommandAntiStateErr(Fighter::BODY_STATE_PARALYSIS);
    }
}

// An item without a picture acts at once.
void StartEffect(BattleCommand& menu, int index, int delay) {
    Fighter& member = *menu.form_->Party()[index];
    const Ref<SkillEffect> effect = menu.item_->GetBattleEffect();
    if (!effect) return Apply(*menu.item_, member);
    effect->PushScript();
    // Only an item for all is staggered; an item for one member starts straight away.
    if (IsForAll(*menu.item_)) effect->InsertCommandWait(delay);
    // The index goes along with the place on the stage, since StepEffects() has to find the member
    // again through hitIndex_.
    effect->SetTarget(PARTY, index, member.x_, member.y_, member.z_ - 1);
    menu.commandEffect_.Add(effect);
}

// False when it can't be used, and stays in stock.
bool StartUse(BattleCommand& menu) {
    constexpr int DELAY_PER_SLOT = 10;
    BattleForm& form = *menu.form_;
    const Consumables& item = *menu.item_;
    if (IsUseless(item)) return false;
    if (IsThrown(item)) {
        // The thrower is picked at random from the party. If nobody qualifies the result is -1,
        // and the item isn't used.
        const int thrower = Fighter::GetRandomTarget(form.Party());
        if (thrower == -1) return false;
        form.Enemies()[menu.target_]->AddCommandCapture(item.id_, PARTY, thrower);
        form.AddTelop(SubForm::LT("<0>を投げた", item.name_));
    } else if (IsForAll(item)) {
        for (int i = 0; i < form.Party().Size(); i++) {
            // The delay follows the slot and not the number of those helped. With member 1 dead,
            // members 0 and 2 start after 0 and 20, leaving a gap.
            if (Fighter::IsLiving(form.Party(), i)) StartEffect(menu, i, DELAY_PER_SLOT * i);
        }
    } else {
        StartEffect(menu, menu.target_, 0);
    }
    return true;
}

// One effect ends in a step at most; the older ones go on in the next.
void StepEffects(BattleCommand& menu) {
    for (int i = menu.commandEffect_.Size() - 1; i >= 0; i--) {
        const Ref<SkillEffect> effect = menu.commandEffect_[i];
        Fighter& member = *menu.form_->Party()[effect->hitIndex_];
        // The flash is decided after the step but before the effect is dropped, so a hit in its
        // last step still shows.
        const bool over = effect->Updata();
        if (effect->hitTiming_) member.model_->SetFlash(true);
        if (!over) continue;
        menu.commandEffect_.RemoveElementAt(i);
        // The item acts on this member only when its picture has ended. Returning here also keeps
        // the loop off a list that has just changed.
        return Apply(*menu.item_, member);
    }
}

}  // namespace

void BattleCommand::InitSelectItem() {
    for (const Consumables& item : form_->apdat_->consList_) {
        // Items that are out of stock or limited to use outside battle are left out, so a place in
        // dVec_ isn't an id, and the entry has to carry its own.
        if (item.GetNum() > 0 && item.limit_ != Consumables::USE_LIMIT_MAIN) {
            dVec_.Add({item.id_, item.name_, item.explain_, item.GetNum()});
        }
    }
    if (dVec_.IsEmpty()) Notify("アイテムを持っていません", ITEM_SELECT_STEP_NO_ITEM);
}

void BattleCommand::ProSelectItem() {
    if (processStep_ == ITEM_SELECT_STEP_MAIN_SELECT) return ProItemList(*this);
    if (processStep_ == ITEM_SELECT_STEP_SELECT_TARGET) return ProItemTarget(*this);
    // Only the notices get here. No key is offered until the line has been shown.
    form_->SetSoftLabel(SOFT_NONE, SOFT_NONE);
    if (!form_->CheckTelop()) return;
    if (processStep_ == ITEM_SELECT_STEP_NO_ITEM) return Cancel(*this);
    processStep_ = ITEM_SELECT_STEP_MAIN_SELECT;
}

bool BattleCommand::CheckTouchItemTarget(int index) const {
    if (processStep_ != ITEM_SELECT_STEP_SELECT_TARGET) return false;
    if (IsThrown(*item_)) return Fighter::IsLiving(form_->Enemies(), index);
    // For an item for all any touch will do, since no single target is used. For reviving the
    // living are accepted too, and ProItemTarget() then says that it has no effect on them.
    return IsForAll(*item_) || Revives(*item_) || Fighter::IsLiving(form_->Party(), index);
}

bool BattleCommand::UsesItemAtOnce() const {
    return type_ == TYPE_ITEM_SELECT && processStep_ == ITEM_SELECT_STEP_SELECT_TARGET;
}

void BattleCommand::DrawSelectItem(Graphics& g, int ofx, int ofy) {
    if (processStep_ == ITEM_SELECT_STEP_MAIN_SELECT) return DrawBottomList(g, ofx, ofy);
    // item_ is set only by a choice from the list, so the notices are drawn without touching it.
    if (processStep_ != ITEM_SELECT_STEP_SELECT_TARGET) return DrawNotice(g, *form_);
    DrawBottomTarget(g, IsThrown(*item_) ? ENEMIES : PARTY, IsForAll(*item_), ofx, ofy, item_->name_);
}

void BattleCommand::ProItemEffect() {
    // item_ and target_ must be filled in before the first step, as nothing here sets them.
    switch (processStep_) {
        case ITEM_EFFECT_INIT:
            form_->SetSoftLabel(SOFT_NONE, SOFT_NONE);
            form_->DeleteTelop();
            processStep_ = ITEM_EFFECT_CHECK_EFFECT;
            // A refused use closes the menu at once and never gets to the last step, so the stock
            // stays as it was.
            if (!StartUse(*this)) form_->PopBattleCommand();
            break;
        case ITEM_EFFECT_CHECK_EFFECT:
            // This looks at the state before StepEffects() runs. An effect that ends in this step
            // gives its member a command, and the test in the next step then still waits for that
            // member.
            if (commandEffect_.IsEmpty() && !form_->IsLivingFighterBusy()) processStep_ = ITEM_EFFECT_TELOPCHECK;
            StepEffects(*this);
            break;
        case ITEM_EFFECT_TELOPCHECK:
            if (!form_->CheckTelop()) break;
            // The captured leave and the stock goes down only after the effects, the fighters and
            // the line are all done.
            form_->RemoveCaptured();
            item_->Add(-1);
            form_->PopBattleCommand();
    }
}

}  // namespace sorel::game
