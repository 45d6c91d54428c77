#include "game/battle/BattleForm.h"
#include "game/battle/RecordFields.h"
#include "game/battle/fighter/Fighter.h"
#include "game/island/player/Player.h"
#include "game/state/data/Enemy.h"

namespace sorel::game {
namespace {

// All that follows the side and the monster.
void ListFields(auto& f, auto fields) {
    fields(f.x_, f.y_, f.z_, f.motion_, f.overwriteMotion_, f.frame_, f.hide_, f.actionAI_, f.paramNow_, f.paramMax_);
    fields(f.dead_, f.itemUseActNone_, f.actNoneDecide_, f.poisonDamageCheck_, f.actionStep_, f.bodyStateErrTime_);
    fields(f.script_, f.inputCommand_, f.mainCommand_, f.subCommand_, f.commandTarget_, f.inputFocusChar_);
    fields(f.auraValue_, f.auraTime_, f.defence_, f.nameNum_);
    fields(f.throwItemIndex_, f.throwItemX_, f.throwItemY_, f.throwItemZ_, f.throwItemEatRatio_);
    fields(f.emotionBalloon_, f.captureRatio_, f.oldForceID_);
    fields(f.enterBattle_, f.escapeFlag_, f.weakWord_, f.allHitFlag_, f.script_.insertScriptIndex_);
}

bool IsSound(const Fighter& f) {
    const Table<Motion>& motions = AppData::GetInstance().motionList_;
    return f.paramNow_.Length() == Fighter::PARAM_END && f.paramMax_.Length() == Fighter::PARAM_END &&
           f.bodyStateErrTime_.Length() == Fighter::BODY_STATE_END && motions.Has(f.motion_) &&
           motions.Has(f.GetMotion()) && f.mainCommand_ >= 0 && f.mainCommand_ < Fighter::COMMAND_END;
}

}  // namespace

void Fighter::Save(OutputStream& os) const {
    StreamUtil::WriteInt(os, type_);
    if (IsEnemy()) {
        model_->BoxSave(os);
    } else {
        StreamUtil::WriteInt(os, AppData::GetInstance().player_->enemyBox_.IndexOf(model_));
    }
    ListFields(*this, FieldWriter(os));
}

void Fighter::Load(InputStream& stream, BattleForm& form) {
    type_ = ReadIndex(stream, TYPE_ENEMY, "side of a fighter");
    if (IsEnemy()) {
        model_ = MakeRef<Enemy>();
        model_->BoxLoad(stream);
    } else {
        const Vector<Ref<Enemy>>& box = AppData::GetInstance().player_->enemyBox_;
        const int index = StreamUtil::ReadInt(stream);
        model_ = AppData::CheckLength(box, index) ? box[index] : nullptr;
    }
    ListFields(*this, FieldReader(stream));
    if (!IsSound(*this)) throw FormatException("A saved fighter lacks values, or has an unknown motion or command.");
    SetForce(form.Party(), form.Enemies());
    form_ = &form;
}

}  // namespace sorel::game
