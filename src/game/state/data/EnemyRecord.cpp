#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/Skill.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {

void Enemy::BoxSave(OutputStream& os) const {
    StreamUtil::WriteInt(os, id_);
    StreamUtil::WriteString(os, name_);
    StreamUtil::WriteInt(os, imgID_);
    StreamUtil::WriteInt(os, size_);
    StreamUtil::WriteInt(os, attribute_);
    StreamUtil::WriteInt(os, defWise_);
    Lib::WriteArray(os, defParam_);
    StreamUtil::WriteInt(os, battleHP_);
    StreamUtil::WriteInt(os, battleMP_);
    StreamUtil::WriteInt(os, battleAura_);
    StreamUtil::WriteInt(os, boxID_);
    WriteFlag(os, work_);
    StreamUtil::WriteByte(os, forceID_);
    StreamUtil::WriteInt(os, Lv_);
    StreamUtil::WriteInt(os, exp_);
    StreamUtil::WriteInt(os, racialLv_);
    StreamUtil::WriteInt(os, equipMax_);
    StreamUtil::WriteInt(os, equip_.Size());
    for (const int item : equip_) StreamUtil::WriteInt(os, item);
    Lib::WriteArray(os, addParam_);
    StreamUtil::WriteInt(os, personality_);
    StreamUtil::WriteInt(os, skill_.Size());
    for (const Array<int>& known : skill_) Lib::WriteArray(os, known);
    StreamUtil::WriteInt(os, captureIsland_);
    StreamUtil::WriteInt(os, captureArea_);
    Lib::WriteArray(os, originParam);
    StreamUtil::WriteInt(os, addWise_);
    StreamUtil::WriteInt(os, battleGetExp_);
    StreamUtil::WriteByte(os, battleAI_);
}

// Ids are looked up as they are read: a damaged record fails here, and not in the middle of a battle.
void Enemy::BoxLoad(InputStream& in) {
    id_ = StreamUtil::ReadInt(in);
    skillType_ = GetKind().skillType_;
    AIType_ = GetKind().AIType_;
    name_ = StreamUtil::ReadString(in).value_or("");
    imgID_ = StreamUtil::ReadInt(in);
    size_ = ReadIndex(in, SIZE_L, "size of a monster");
    attribute_ = ReadIndex(in, ATTRIBUTE_THUNDER, "attribute of a monster");
    defWise_ = StreamUtil::ReadInt(in);
    defParam_ = Lib::ReadIntArray(in);
    battleHP_ = StreamUtil::ReadInt(in);
    battleMP_ = StreamUtil::ReadInt(in);
    battleAura_ = StreamUtil::ReadInt(in);
    boxID_ = StreamUtil::ReadInt(in);
    work_ = ReadFlag(in);
    forceID_ = StreamUtil::ReadByte(in);
    Lv_ = StreamUtil::ReadInt(in);
    exp_ = StreamUtil::ReadInt(in);
    racialLv_ = ReadIndex(in, RACIAL_MAX_LV - 1, "racial level of a monster");
    equipMax_ = StreamUtil::ReadInt(in);
    equip_.Clear();
    for (int left = Lib::ReadCount(in); left > 0; left--) equip_.Add(apdat_->equipList_[StreamUtil::ReadInt(in)].id_);
    addParam_ = Lib::ReadIntArray(in);
    personality_ = ReadIndex(in, PERSONALITY_TYPE_EXP, "personality of a monster");
    skill_.Clear();
    for (int left = Lib::ReadCount(in); left > 0; left--) {
        const Array<int> known = Lib::ReadIntArray(in);
        skill_.Add({apdat_->skillList_[known[SKILL_ID]].id_, known[SKILL_EQUIP]});
    }
    captureIsland_ = StreamUtil::ReadInt(in);
    captureArea_ = StreamUtil::ReadInt(in);
    originParam = Lib::ReadIntArray(in);
    addWise_ = StreamUtil::ReadInt(in);
    battleGetExp_ = StreamUtil::ReadInt(in);
    battleAI_ = StreamUtil::ReadByte(in);
}

}  // namespace sorel::game
