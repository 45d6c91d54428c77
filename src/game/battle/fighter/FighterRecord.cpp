/*
 * Writes a fighter into a saved battle and reads it back. ListFields names the fields once, and
 * both Save and Load go through it, so that their order cannot drift apart. The side and the
 * monster come before them, since the side decides how the monster is stored. Load checks the
 * values with IsSound and the script against COMMANDS before it ties the fighter to its forces and
 * its form.
 */
#include "game/battle/BattleForm.h"
#include "game/battle/RecordFields.h"
#include "game/battle/fighter/Fighter.h"
#include "game/island/player/Player.h"
#include "game/state/data/Enemy.h"
#include "game/state/lib/SavedCommands.h"

namespace sorel::game {
namespace {

constexpr auto SIDE = IsWithin<Fighter::TYPE_PLAYER, Fighter::TYPE_ENEMY>;
// The upper bound is the last parameter itself, hence the - 1. Scripts use this number as an index
// into paramNow_.
constexpr auto PARAM = IsWithin<Fighter::PARAM_HP, Fighter::PARAM_END - 1>;
constexpr auto MOTION = IsRow<&AppData::motionList_>;
constexpr auto FOOD = IsRow<&AppData::consList_>;

// Each row lists the elements after the command's number and must match what the AddCommand
// methods in FighterScript.cpp build: SCR_HEAL has five, the last a parameter. An ailment's number
// passes as ANY, and the handlers that index with it test it themselves.
const CommandFormat COMMANDS[] = {
    {Fighter::SCR_ATTACK, {SIDE, ANY, ANY, ANY, ANY, ANY, ANY}},
    {Fighter::SCR_WAIT, {ANY}},
    {Fighter::SCR_DAMAGE, {ANY, ANY, ANY, ANY, ANY}},
    {Fighter::SCR_DEAD_CHECK, {ANY, ANY}},
    {Fighter::SCR_PLAY_MOTION, {MOTION, ANY}},
    {Fighter::SCR_DEFENCE, {ANY, ANY}},
    {Fighter::SCR_START_AURA},
    {Fighter::SCR_DELETE_TELOP},
    {Fighter::SCR_HEAL, {ANY, ANY, ANY, ANY, PARAM}},
    {Fighter::SCR_REVIVE, {ANY, ANY, ANY, ANY, ANY}},
    {Fighter::SCR_HEAL_MP, {ANY, ANY, ANY, ANY, PARAM}},
    {Fighter::SCR_ANTI_STATE_ERR, {ANY}},
    {Fighter::SCR_CAPTURE, {FOOD, SIDE, ANY, ANY, ANY, ANY, ANY, ANY, ANY}},
    {Fighter::SCR_NOT_EAT, {ANY, ANY, ANY, ANY, ANY, FOOD}},
    {Fighter::SCR_CAPUTRE_OK, {ANY, ANY}},
    {Fighter::SCR_MOVE_X, {ANY, ANY, ANY, ANY, ANY}},
    {Fighter::SCR_SKILL, {ANY, ANY, ANY, ANY}},
    {Fighter::SCR_STATE_ERR, {ANY, ANY}},
    {Fighter::SCR_STATE_UP, {PARAM, ANY}},
    {Fighter::SCR_STATE_ALL_HEAL},
    {Fighter::SCR_AURA_UP, {ANY}},
    {Fighter::SCR_ENDWAIT, {ANY}},
    {Fighter::SCR_FADE_IN},
    {Fighter::SCR_EMOTION, {ANY, ANY}},
    {Fighter::SCR_MOTION_TO_MOTION, {ANY, MOTION, MOTION}},
    {Fighter::SCR_ENEMY_ESCAPE, {ANY}},
    {Fighter::SCR_WEAKNESS, {ANY, ANY}},
    {Fighter::SCR_DEAD_POP_ENEMY, {ANY, ANY}},
};

// All that follows the side and the monster.
void ListFields(auto& f, auto fields) {
    // This order is the layout of the record. Adding, dropping or moving a field puts the reading
    // of existing saves out of step.
    fields(f.x_, f.y_, f.z_, f.motion_, f.overwriteMotion_, f.frame_, f.hide_, f.actionAI_, f.paramNow_, f.paramMax_);
    fields(f.dead_, f.itemUseActNone_, f.actNoneDecide_, f.poisonDamageCheck_, f.actionStep_, f.bodyStateErrTime_);
    fields(f.script_, f.inputCommand_, f.mainCommand_, f.subCommand_, f.commandTarget_, f.inputFocusChar_);
    fields(f.auraValue_, f.auraTime_, f.defence_, f.nameNum_);
    fields(f.throwItemIndex_, f.throwItemX_, f.throwItemY_, f.throwItemZ_, f.throwItemEatRatio_);
    fields(f.emotionBalloon_, f.captureRatio_, f.oldForceID_);
    fields(f.enterBattle_, f.escapeFlag_, f.weakWord_, f.allHitFlag_, f.script_.insertScriptIndex_);
}

bool IsSound(const Fighter& f) {
    const AppData& apdat = AppData::GetInstance();
    const Table<Motion>& motions = apdat.motionList_;
    const bool hasPicture = !f.model_ || AppData::CheckLength(apdat.resEnemy_->img, f.model_->imgID_);
    // -1 stands for no food in the air.
    const bool throwsFood = f.throwItemIndex_ == -1 || apdat.consList_.Has(f.throwItemIndex_);
    // The arrays are indexed by fixed numbers, so a wrong length is refused here. The stored
    // motion and the one GetMotion gives must both be rows of motionList_, as drawing looks the
    // latter up.
    return hasPicture && throwsFood && f.paramNow_.Length() == Fighter::PARAM_END &&
           f.paramMax_.Length() == Fighter::PARAM_END && f.bodyStateErrTime_.Length() == Fighter::BODY_STATE_END &&
           motions.Has(f.motion_) && motions.Has(f.GetMotion()) && f.mainCommand_ >= 0 &&
           f.mainCommand_ < Fighter::COMMAND_END;
}

}  // namespace

void Fighter::Save(OutputStream& os) const {
    StreamUtil::WriteInt(os, type_);
    if (IsEnemy()) {
        model_->BoxSave(os);
    } else {
        // A party monster belongs to the player's box. Saving its place there lets the loaded
        // fighter share that monster again instead of holding a copy.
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
        // The player must have been read before the fighters, or the place would be looked up in
        // the wrong box.
        const Vector<Ref<Enemy>>& box = AppData::GetInstance().player_->enemyBox_;
        const int index = StreamUtil::ReadInt(stream);
        model_ = AppData::CheckLength(box, index) ? box[index] : nullptr;
    }
    ListFields(*this, FieldReader(stream));
    if (!IsSound(*this))
        throw FormatException("A saved fighter lacks values, or has an unknown picture, food, motion or command.");
    // The handlers read elements at fixed places, so a command that is too short has to be caught
    // before it runs.
    CheckCommands(script_, COMMANDS, "a fighter");
    SetForce(form.Party(), form.Enemies());
    form_ = &form;
}

}  // namespace sorel::game
