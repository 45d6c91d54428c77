// After the party editor: those who have lost their slot walk off the stage, and those with a new one walk on.
#include "game/battle/menus/MenuParts.h"
#include "game/state/data/Motion.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

// ProChangeChar() takes these steps in turn. CHANGE_CALL_BACK has to be the first, because
// processStep_ starts at 0.
enum : int { CHANGE_CALL_BACK, CHANGE_WALK_OFF, CHANGE_WALK_ON };

constexpr int DELAY_PER_SLOT = 5;
// A newcomer begins ten strides back, 100 to the left of its slot and 50 further down in y, and
// each mark of its motion brings it 10 and -5 nearer.
constexpr int STRIDE_X = 10, STRIDE_Y = -5;  // towards the enemies, at each mark of the motion
constexpr int STRIDES = 10;
constexpr int SIDESTEP_FRAMES = 31;

// A member who has only switched slots counts as well. It leaves the party in WalkOff(), and
// CallForward() adds it again on its new slot as long as the model is still in the main force.
bool HasMoved(const Fighter& member) { return member.oldForceID_ != member.model_->GetForceID(); }

void Shout(BattleForm& form, const std::array<const char*, 3>& shouts, const Fighter& member) {
    const std::string name = *member.GetName();
    form.AddTelop(SubForm::LT(shouts.at(AppData::GetRandInt(3))) + (Language::Japanese() ? name : " " + name + "!"));
}

void Walk(Fighter& member, int strides) {
    member.x_ += strides * STRIDE_X;
    member.y_ += strides * STRIDE_Y;
}

void PutOnSlot(Fighter& member, int slot, int count) {
    member.x_ = BattleForm::GetPartyX(slot, count);
    member.y_ = BattleForm::PLAYER_BASE_POS;
    member.z_ = 0;
}

void CallBack(BattleForm& form) {
    form.SetSoftLabel(SOFT_NONE, SOFT_NONE);
    form.DeleteTelop();
    for (int i = 0; i < form.Party().Size(); i++) {
        Fighter& member = *form.Party()[i];
        if (!HasMoved(member)) continue;
        if (!member.IsDead()) Shout(form, {"さがれ!", "交代だ!", "よくやった!"}, member);
        // The wait comes before the motion and grows with the slot, so they leave one after
        // another: slot 0 at once, slot 2 after a wait of 10.
        member.AddCommandWait(DELAY_PER_SLOT * i);
        member.AddCommandPlayMotion(Motion::ESCAPE);
    }
}

// True once they are all gone.
bool WalkOff(Force& party) {
    // It goes from the back because removing an element shifts those behind it. The step that
    // removes the last one still answers false; only the next step, which finds nobody who has
    // moved, answers true.
    bool gone = true;
    for (int i = party.Size() - 1; i >= 0; i--) {
        Fighter& member = *party[i];
        if (!HasMoved(member)) continue;
        gone = false;
        if (!member.IsBusy() || member.IsDead()) {
            party.RemoveElementAt(i);
        } else if (member.IsAtMark()) {
            Walk(member, -1);
        }
    }
    return gone;
}

void CallForward(BattleForm& form) {
    Force& party = form.Party();
    form.DeleteTelop();
    for (const Ref<Fighter>& member : form.playerAllForce_) {
        if (!member->model_->IsMainForce() || party.Contains(member)) continue;
        member->enterBattle_ = YES;
        party.Add(member);
    }
    // The index in the party is used as the slot from here on, so the sort has to come before
    // anyone is placed.
    Enemy::ForceIDSort(party);
    for (int i = 0; i < party.Size(); i++) {
        Fighter& member = *party[i];
        if (!HasMoved(member)) {
            // The x of a slot depends on how many stand on the stage, so those who keep their slot
            // may have to step aside too.
            member.AddCommandMoveX(BattleForm::GetPartyX(i, party.Size()), SIDESTEP_FRAMES);
            continue;
        }
        // Everyone new is put on the slot first. The dead stay there, and the living are then
        // moved back by the whole walk.
        PutOnSlot(member, i, party.Size());
        member.AddCommandWait(DELAY_PER_SLOT * i);
        member.AddCommandPlayMotion(Motion::CHANGE_FORWARD);
        if (member.IsDead()) continue;
        Walk(member, -STRIDES);
        Shout(form, {"行け!", "頼むぞ!", "がんばれ!"}, member);
    }
}

// True once they all stand.
bool WalkOn(BattleForm& form) {
    const Force& party = form.Party();
    bool standing = true;
    for (const Ref<Fighter>& member : party) {
        if (HasMoved(*member) && member->IsAtMark()) Walk(*member, 1);
        if (member->IsBusy()) standing = false;
    }
    if (!standing) return false;
    for (int i = 0; i < party.Size(); i++) {
        // This sets the exact place once the walk is over, whatever number of marks the motion
        // had.
        if (HasMoved(*party[i])) PutOnSlot(*party[i], i, party.Size());
    }
    // HasMoved() must stay true during the whole walk, so the old slots are overwritten only now.
    // The reserves are included, or the next exchange would compare them with an outdated slot.
    for (const Ref<Fighter>& member : form.playerAllForce_) member->oldForceID_ = member->model_->GetForceID();
    return true;
}

}  // namespace

void BattleCommand::ProChangeChar() {
    if (processStep_ == CHANGE_CALL_BACK) {
        CallBack(*form_);
        processStep_ = CHANGE_WALK_OFF;
    } else if (processStep_ == CHANGE_WALK_OFF) {
        if (!WalkOff(form_->Party())) return;
        CallForward(*form_);
        processStep_ = CHANGE_WALK_ON;
    } else if (WalkOn(*form_)) {
        form_->PopBattleCommand();
    }
}

}  // namespace sorel::game
