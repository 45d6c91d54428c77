// A member's skill, and its target.
#include "game/battle/menus/MenuParts.h"
#include "game/ids/Events.h"
#include "game/state/data/Skill.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

using namespace battle_menu;

// InitSkill sets a step only when there is nothing to list, so SKILL_STEP_SELECT has to equal the
// value that processStep_ starts with. From NO_MP the menu returns to the list; from NO_SKILL it
// closes.
enum : int {
    SKILL_STEP_SELECT,
    SKILL_STEP_NO_MP,
    SKILL_STEP_SELECT_TARGET,
    SKILL_STEP_INPUT_CHECK,
    SKILL_STEP_NO_SKILL
};

// Reads the row under the list cursor, which must hold a skill. ProSkillList checks that before
// leaving the list, and the target step does not move the cursor, so the answer stays the same
// there.
const Skill& Chosen(const BattleCommand& menu) {
    return AppData::GetInstance().skillList_[menu.dVec_[menu.GetListIndex()].id];
}
bool Revives(const Skill& skill) { return skill.type_ == Skill::TYPE_REVIVE; }
int SideOf(const Skill& skill) { return skill.GetTargetType() == Skill::TARGET_OWN_SIDE ? PARTY : ENEMIES; }

void ChooseSkill(BattleCommand& menu) {
    const Skill& skill = Chosen(menu);
    // Having exactly the cost is enough: 5 MP pay for a skill of 5. Nothing is deducted here.
    if (menu.targetFighter_->GetNowParam(Fighter::PARAM_MP) < skill.useMP_)
        return menu.Notify("MPがたりません", SKILL_STEP_NO_MP);
    // The cursor starts on somebody useful: the first living enemy, or in the party the first
    // fallen member for a reviving skill and the first living one for others.
    menu.target_ = SideOf(skill) == ENEMIES ? Fighter::FirstLiving(menu.form_->Enemies())
                                            : FirstToHelp(menu.form_->Party(), Revives(skill));
    menu.processStep_ = SKILL_STEP_SELECT_TARGET;
}

void ProSkillList(BattleCommand& menu) {
    menu.form_->apdat_->eventList_[EV_FIRST_SELECT_SKILL].ExeEvent();
    menu.form_->SetSoftLabel(SOFT_NONE, SOFT_MODORU);
    menu.FocusMember(menu.inputChar_);
    menu.MoveListCursor();
    if (IsDecide()) {
        // The cursor can stand on a place past the last skill, where a press does nothing.
        if (menu.GetListIndex() < menu.dVec_.Size()) ChooseSkill(menu);
    } else if (IsBack()) {
        // Backing out forgets the remembered row, so the list opens at the top next time.
        menu.targetFighter_->subCommand_ = 0;
        menu.form_->PopBattleCommand();
    }
}

// In the party the fallen can be chosen too: somebody may get them up before.
void ProSkillTarget(BattleCommand& menu) {
    const Skill& skill = Chosen(menu);
    // With RANGE_ALL there is nobody to choose, so target_ keeps its first value and the arrow
    // keys are not read.
    if (skill.range_ == Skill::RANGE_ALL) {
        menu.FocusLiving(SideOf(skill));
    } else if (SideOf(skill) == PARTY) {
        // Goes round at the ends: in a party of three, one step on from 2 leads to 0.
        menu.target_ = SubForm::Wrap(menu.target_ + RepeatAny(), menu.form_->Party().Size());
        menu.FocusMember(menu.target_);
    } else {
        menu.target_ = NextLiving(menu.form_->Enemies(), menu.target_, RepeatAny());
        menu.AddFocus(ENEMIES, menu.target_);
    }
    if (IsDecide()) {
        // The choice is stored in the next call of ProSkill, which handles this step.
        menu.processStep_ = SKILL_STEP_INPUT_CHECK;
    } else if (IsBack()) {
        menu.processStep_ = SKILL_STEP_SELECT;
    }
}

}  // namespace

void BattleCommand::InitSkill() {
    form_->DeleteTelop();
    // Cancelled until proven otherwise: only SKILL_STEP_INPUT_CHECK changes it, so backing out and
    // having no skills both leave the right answer.
    result_ = SKILL_CANCELLED;
    for (const Array<int>& known : targetFighter_->model_->skill_) {
        const Skill& skill = form_->apdat_->skillList_[known[Enemy::SKILL_ID]];
        dVec_.Add({skill.id_, skill.name_, skill.GetExplain(), skill.useMP_});
    }
    if (dVec_.IsEmpty()) return Notify("とくぎを覚えていません", SKILL_STEP_NO_SKILL);
    // subCommand_ is the row chosen last time, not a skill's ID, so the list opens where the
    // member left it.
    SetListCursor(targetFighter_->subCommand_);
    targetFighter_->commandTarget_ = 0;
}

void BattleCommand::ProSkill() {
    switch (processStep_) {
        case SKILL_STEP_SELECT:
            return ProSkillList(*this);
        case SKILL_STEP_SELECT_TARGET:
            return ProSkillTarget(*this);
        case SKILL_STEP_INPUT_CHECK:
            targetFighter_->subCommand_ = GetListIndex();
            targetFighter_->commandTarget_ = target_;
            result_ = SKILL_CHOSEN;
            form_->PopBattleCommand();
            return;
    }
    // Just the two notices get this far, as the other steps return above. They wait for the telop
    // to finish.
    form_->SetSoftLabel(SOFT_NONE, SOFT_NONE);
    if (!form_->CheckTelop()) return;
    if (processStep_ == SKILL_STEP_NO_MP) {
        processStep_ = SKILL_STEP_SELECT;
    } else {
        form_->PopBattleCommand();
    }
}

// Follows the rules of ProSkillTarget: a fallen enemy cannot be touched as a single target, but a
// fallen party member can. With RANGE_ALL the index does not matter.
bool BattleCommand::CheckTouchSkillTarget(int index) const {
    if (processStep_ != SKILL_STEP_SELECT_TARGET) return false;
    const Skill& skill = Chosen(*this);
    return SideOf(skill) == PARTY || skill.range_ == Skill::RANGE_ALL || Fighter::IsLiving(form_->Enemies(), index);
}

void BattleCommand::DrawSkill(Graphics& g, int ofx, int ofy) {
    // SKILL_STEP_INPUT_CHECK draws nothing; the next ProSkill closes the menu.
    switch (processStep_) {
        case SKILL_STEP_SELECT:
            return DrawBottomList(g, ofx, ofy);
        case SKILL_STEP_NO_MP:
        case SKILL_STEP_NO_SKILL:
            return DrawNotice(g, *form_);
        case SKILL_STEP_SELECT_TARGET:
            const Skill& skill = Chosen(*this);
            return DrawBottomTarget(g, SideOf(skill), skill.range_ == Skill::RANGE_ALL, ofx, ofy, skill.name_);
    }
}

}  // namespace sorel::game
