#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Skill.h"
#include "game/state/data/SkillGroup.h"

namespace sorel::game {

bool Enemy::_addSkill(Ptr<Skill> skill, bool find, int source) {
    if (!skill || CheckSkill(skill)) return false;
    if (find) skill->find_ = YES;
    skill_.Add({skill->id_, source});
    return true;
}

void Enemy::LearnSkill(bool find) {
    const Array<Array<int>>& list = apdat_->skillGroup_[GetKind().skillType_].list_[racialLv_];
    try {
        for (const Array<int>& lesson : list) {
            if (Lv_ >= lesson[SkillGroup::LEARN_LV])
                AddSkill(&apdat_->skillList_[lesson[SkillGroup::LEARN_SKILL]], find);
        }
    } catch (const std::exception& error) {
        Swallow(error, "add skill err");
    }
}

bool Enemy::CheckSkill(Ptr<Skill> skill) const {
    for (const Array<int>& known : skill_) {
        if (known[SKILL_ID] == skill->id_) return true;
    }
    return false;
}

void Enemy::FindSkill() const {
    for (const Array<int>& known : skill_) apdat_->skillList_[known[SKILL_ID]].find_ = YES;
}

}  // namespace sorel::game
