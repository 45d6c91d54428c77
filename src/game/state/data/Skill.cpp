/*
 * Turns a text row into a skill, keeps its two flags in the save, and works out its effect,
 * strength, target side and explanation. UnPack has to fill the row first, because those answers
 * come from its cells, while Load restores just the flags. The animation is looked up by number in
 * the list that apdat_ holds.
 */
#include "game/state/data/Skill.h"

#include "game/state/data/Enemy.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/SkillEffect.h"

namespace sorel::game {
namespace {

// What follows "1体" or "全体" in the explanation of a skill that has none of its own.
std::string DescribeEffect(const Skill& skill) {
    const auto value = [](int name) { return "の" + Enemy::GetParamName(name, false); };
    switch (skill.type_) {
        case Skill::TYPE_ATTACK:
            return "に" + Enemy::attributeStrList_[skill.attribute_] + "属性攻撃";
        case Skill::TYPE_HEAL:
            return "を回復";
        case Skill::TYPE_REVIVE:
            return "を大ケガから復帰";
        case Skill::TYPE_ANTIDOTE:
            return "の毒をなおします";
        case Skill::TYPE_ANTICONFU:
            return "の混乱をなおします";
        case Skill::TYPE_ANTIPARA:
            return "の麻痺をなおします";
        case Skill::TYPE_ANTISLEEP:
            return "を起こします";
        case Skill::TYPE_POISON:
            return "を毒にします";
        case Skill::TYPE_CONFU:
            return "を混乱にします";
        case Skill::TYPE_PARALYSIS:
            return "を麻痺にします";
        case Skill::TYPE_SLEEP:
            return "を眠らせます";
        case Skill::TYPE_ATK_UP:
            return value(Enemy::NAME_ATK) + "をアップ";
        case Skill::TYPE_DEF_UP:
            return value(Enemy::NAME_DEF) + "をアップ";
        case Skill::TYPE_SPD_UP:
            return value(Enemy::NAME_SPD) + "をアップ";
        case Skill::TYPE_ATK_DOWN:
            return value(Enemy::NAME_ATK) + "をダウン";
        case Skill::TYPE_DEF_DOWN:
            return value(Enemy::NAME_DEF) + "をダウン";
        case Skill::TYPE_SPD_DOWN:
            return value(Enemy::NAME_SPD) + "をダウン";
        case Skill::TYPE_ALL_STATE_HEAL:
            return "の状態異常をすべてなおします";
        case Skill::TYPE_AURA_UP:
            return "のオーラをアップ";
        default:
            // A type without a case adds nothing, so the explanation is then just "1体" or "全体".
            return {};
    }
}

}  // namespace

// The cells are taken one after another, so these lines must stay in the column order of the
// table.
Ref<Skill> Skill::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Skill> row = MakeRef<Skill>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->type_ = cells.GetInt();
    row->range_ = cells.GetInt();
    row->attribute_ = cells.GetInt();
    row->effectNum_ = cells.GetIntArray();
    row->useMP_ = cells.GetInt();
    row->effectID_ = cells.GetInt();
    row->hitRatio_ = cells.GetInt();
    row->explain_ = cells.GetString();
    return row;
}

void Skill::NewGame() {
    find_ = NO;
    new_ = YES;
}

// Load must read the flags in this same order. The other fields aren't saved, since UnPack fills
// them from the table.
void Skill::Save(OutputStream& os) const {
    WriteFlag(os, find_);
    WriteFlag(os, new_);
}

void Skill::Load(InputStream& in) {
    find_ = ReadFlag(in);
    new_ = ReadFlag(in);
}

// The copy carries the pattern alone. It needs PushScript before its first Updata, or it counts as
// over at once.
Ref<SkillEffect> Skill::GetEffectCopy() const { return apdat_->skillEffectList_[effectID_].GetCopy(); }

int Skill::GetEffectNum() const { return DrawBetween(effectNum_); }

// Leans on the numbering of TYPE_: ailments are 7 to 10 and the lowering types 14 to 16, so type
// 10 goes to the opponents and type 11 to the own side. A number outside the list also ends up as
// own side.
int Skill::GetTargetType() const {
    const bool ailment = type_ >= TYPE_POISON && type_ <= TYPE_SLEEP;
    const bool lowers = type_ >= TYPE_ATK_DOWN && type_ <= TYPE_SPD_DOWN;
    return type_ == TYPE_ATTACK || ailment || lowers ? TARGET_OPPONENTS : TARGET_OWN_SIDE;
}

// A text from the table wins. Otherwise the range and the effect are joined: TYPE_HEAL with
// RANGE_ALL gives "全体を回復".
std::string Skill::GetExplain() const {
    if (!explain_.empty()) return explain_;
    return (range_ == RANGE_SINGLE ? "1体" : "全体") + DescribeEffect(*this);
}

}  // namespace sorel::game
