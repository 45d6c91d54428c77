#pragma once

#include <array>
#include <initializer_list>
#include <optional>
#include <string>

#include "base/java/Vector.h"
#include "core/Array.h"
#include "core/Numbers.h"
#include "core/Ref.h"
#include "game/ids/ResBattle.h"
#include "game/state/lib/CommandQueue.h"
#include "game/state/lib/Flag.h"
#include "graphics/sprite/Sprite.h"

namespace sorel::varnu::ui {
class Graphics;
class Seb;
}  // namespace sorel::varnu::ui

namespace sorel::game {

class BattleForm;
class Consumables;
class Enemy;
class Fighter;
class Skill;

using Force = Vector<Ref<Fighter>>;  // one side of a battle, or any other list of fighters

// A monster in a battle, on either side. Its rules only decide and queue commands; its script plays them, and changes
// the numbers.
class Fighter {
public:
    enum : int { TYPE_PLAYER, TYPE_ENEMY, TYPE_END };  // also the sides: places in BattleForm::force_
    enum : int { PARAM_HP, PARAM_MP, PARAM_ATK, PARAM_DEF, PARAM_SPD, PARAM_KNOW, PARAM_END };
    enum : int { BODY_STATE_POISON, BODY_STATE_SLEEP, BODY_STATE_PARALYSIS, BODY_STATE_CONFU, BODY_STATE_END };
    enum : int {
        ERR_ACT_TYPE_CURRENT = -1,  // the gravest that it suffers from
        ERR_ACT_TYPE_DEAD,
        ERR_ACT_TYPE_SLEEP,
        ERR_ACT_TYPE_PARALYSIS,
        ERR_ACT_TYPE_CONFU,
        ERR_ACT_TYPE_POISON
    };
    enum : int { COMMAND_ATTACK, COMMAND_SKILL, COMMAND_DEFENCE, COMMAND_END };
    enum : int {
        ACTION_AI_ATTACK,
        ACTION_AI_DEFENCE,
        ACTION_AI_SKILL,
        ACTION_AI_TECHNICAL,
        ACTION_AI_HEAL,
        ACTION_ESCAPE,
        ACTION_AI_END
    };
    enum : int {
        DAMAGE_NORMAL,
        DAMAGE_SKILL,
        DAMAGE_POISON,
        DAMAGE_CRITICAL,
        DAMAGE_GOOD_ATTRIBUTE,
        DAMAGE_BAD_ATTRIBUTE
    };
    enum : int { ADD_AURA_TYPE_DAMAGE, ADD_AURA_TYPE_ATTACK };
    enum : int { FOCUS_NONE, FOCUS_OTHER, FOCUS_CHOSEN };                // inputFocusChar_
    enum : int { LAYER_MARK, LAYER_BODY };                               // of a motion
    enum : int { TRACE_DRAW = 1, TRACE_FRAME = 18, TRACE_ACTION = 22 };  // errFunc_
    enum : int {
        SCR_ATTACK,
        SCR_WAIT,
        SCR_DAMAGE,
        SCR_DEAD_CHECK,
        SCR_PLAY_MOTION,
        SCR_DEFENCE,
        SCR_START_AURA,
        SCR_DELETE_TELOP,
        SCR_HEAL,
        SCR_REVIVE,
        SCR_HEAL_MP,
        SCR_ANTI_STATE_ERR,
        SCR_CAPTURE,
        SCR_NOT_EAT,
        SCR_CAPUTRE_OK,
        SCR_MOVE_X,
        SCR_SKILL,
        SCR_STATE_ERR,
        SCR_STATE_UP,
        SCR_STATE_ALL_HEAL,
        SCR_AURA_UP,
        SCR_ENDWAIT,
        SCR_FADE_IN,
        SCR_EMOTION,
        SCR_MOTION_TO_MOTION,
        SCR_ENEMY_ESCAPE,
        SCR_WEAKNESS,
        SCR_DEAD_POP_ENEMY,
    };
    static constexpr int AURA_VALUE_MAX = 100;
    static constexpr int AURA_TIME = 3;
    static constexpr int ACTION_WAIT = 10;
    static constexpr int WEAK_HP_RATIO = 30;  // percent; at this or less a monster sweats, and food is thrown at it
    static constexpr int PLAIN_ATTACK = -1;   // in place of a skill's attribute

    struct MenuRow {
        const char* name;  // not translated
        int icon;          // a frame of RESBATTLE_MENU_ICON
    };
    static constexpr std::array<MenuRow, COMMAND_END> command_{
        {{"こうげき", FRAME_ICON_ATTACK}, {"とくぎ", FRAME_ICON_SKILL}, {"ぼうぎょ", FRAME_ICON_DEFENCE}}};

    // --- Making, values and the aura (Fighter.cpp) ---

    Fighter() = default;  // to be loaded
    Fighter(int type, Ref<Enemy> model, int nameNum, BattleForm& form);
    void SetForce(Force& player, Force& enemy);
    void Updata(int thisIndex, bool endWaitSkip);  // one step of the battle
    void Frame();
    void Dispose() { model_ = nullptr; }
    std::string ToString() const;

    int GetNowParam(int type) const { return paramNow_[type]; }
    int GetMaxParam(int type) const { return paramMax_[type]; }
    void AddNowParam(int type, int val) { SetNowParam(type, paramNow_[type] + val); }
    void SetNowParam(int type, int val);  // kept between 0 and the maximum
    int GetParamRatio(int type) const;    // in percent
    int GetHPPercent() const { return Div(paramNow_[PARAM_HP] * 100, paramMax_[PARAM_HP]); }  // may pass 100
    bool IsDead() const { return dead_; }
    bool IsWeak() const { return GetParamRatio(PARAM_HP) <= WEAK_HP_RATIO; }
    bool IsEnemy() const { return type_ == TYPE_ENEMY; }

    bool IsAuraMax() const { return auraValue_ >= AURA_VALUE_MAX; }
    bool IsAuraTime() const { return auraTime_ > 0; }
    bool StartAuraTime();  // false unless the aura is full
    void SubAuraTime();
    void AddAuraValue(int type);
    void AddStartAuraTelop();

    Ref<const std::string> GetName() const;  // an enemy's ends in its letter
    int GetExp() const;
    std::optional<Array<int>> GetCasketInfo() const;  // drawn anew
    Force& GetForce(int side) const { return side == TYPE_PLAYER ? *playerForce_ : *enemyForce_; }
    Force& GetMyForce() const { return GetForce(type_); }
    int GetOpponentSide() const { return IsEnemy() ? TYPE_PLAYER : TYPE_ENEMY; }
    bool ForceDeadCheck() const;
    static int FirstLiving(const Force& force);           // -1 when none lives
    static bool IsLiving(const Force& force, int index);  // false for an index outside it

    // --- Ailments (FighterAilments.cpp) ---

    bool BodyStateCheck(int state) const { return bodyStateErrTime_[state] > 0; }
    bool BodyStateCheck(std::initializer_list<int> states) const;  // any of them
    int CountAilments() const;
    void ClearAilments();
    bool ActCheck() const;  // it can take a command
    std::string GetActErrStr(int type = ERR_ACT_TYPE_CURRENT) const;
    std::string GetActErrReturnStr(int type = ERR_ACT_TYPE_CURRENT) const;
    std::string GetRecoveryStr(int state) const;                  // the same by BODY_STATE_
    Ref<const std::string> GetActErrAllName(bool isShort) const;  // null: it has none
    std::string GetNotEffectStr() const;

    // --- What it does in its turn (FighterChoice.cpp) ---

    bool Action();  // asked in every step of its turn; true when that is over
    void SetActionAI(int targetType, const Force& targetForce);
    static int GetRandomTarget(const Force& force);  // a living one's index, or -1
    void AimAtLivingEnemy();                         // keeps subCommand_ if that one lives
    Skill& GetSkill(int index) const;                // by its place in the monster's skills
    int GetTargetSide(const Skill& skill) const;

    // --- Hits and damage (FighterDamage.cpp), food (FighterTaming.cpp). All of them draw random numbers. ---

    static bool IsHardMode();
    bool IsAllAttack() const;
    bool HitCheck(const Fighter& target) const;
    bool CriticalCheck() const;
    int GetDamage(const Fighter& target, int skillPow = 0, int skillAttribute = PLAIN_ATTACK) const;
    static int RaiseToCritical(int damage);
    int GetDamageType(int incomingAttribute) const;  // DAMAGE_: how it takes that attribute
    bool Likes(const Consumables& food) const;
    bool FoodEatCheck(const Consumables& item) const;
    bool CheckCapture(const Consumables& item);  // raises captureRatio_ either way

    // --- The script (FighterScript.cpp; what the commands do: FighterCommands.h) ---

    void Script(int thisIndex, bool endWaitSkip);
    bool IsBusy() const { return !script_.IsEmpty(); }
    void Evade();             // steps aside, and says so
    void Recover(int state);  // from an ailment, and says so
    void AddCommand(std::initializer_list<int> command) { script_.Add(command); }
    void AddCommandAttack(int targetType, int target);
    void AddCommandWait(int wait);
    void AddCommandDamage(int damage, int damageType);
    void AddCommandDeadCheck();
    void AddCommandPlayMotion(int motion);
    void AddCommandDefence();
    void AddCommandStartAura();
    void AddCommandDeleteTelop();
    void AddCommandHeal(int point);
    void AddCommandRevive(int ratio);
    void AddCommandHealMP(int point);
    void AddCommandAntiStateErr(int state);
    void AddCommandCapture(int itemIndex, int scrType, int scrIndex);  // the food, the thrower's side and index
    void AddCommandNotEat(int itemIndex);
    void AddCommandCaptureOk();
    void AddCommandMoveX(int dest, int goalFrame);
    void AddCommandSkill(int skillIndex, int target);
    void AddCommandStateErr(int type, int time);
    void AddCommandStateUp(int type, int val);
    void AddCommandStateAllHeal();
    void AddCommandAuraUp(int val);
    void AddCommandEndWait();
    void AddCommandFadeIn();
    void AddCommandEmotion(int type, int time);
    void AddCommandMotionToMotion(int before, int after);
    void AddCommandEnemyEscape();
    void AddCommandWeakness();
    void AddCommandDeadPopEnemy();

    // --- Motions and drawing (FighterDraw.cpp) ---

    int GetMotion() const { return overwriteMotion_ != -1 ? overwriteMotion_ : motion_; }
    void SetOverwriteMotion(int motion);
    int GetSebIndex() const;  // in AppData::resEnemy_
    varnu::ui::Seb& GetSeb() const;
    Sprite GetSprite(int layer) const;  // of the frame that is shown
    bool IsAtMark() const;              // this frame is the moment of a hit or a throw, or a step
    int GetHeight() const;              // the party's is doubled
    void Draw(varnu::ui::Graphics& g, int ofx, int ofy, bool shadow);
    static void DrawHPMater(varnu::ui::Graphics& g, int x, int y, int now, int max, int type);
    void DrawHPMater(varnu::ui::Graphics& g, int x, int y, int type) const;

    // --- The record (FighterRecord.cpp) ---

    void Save(OutputStream& os) const;
    void Load(InputStream& stream, BattleForm& form);  // model_ stays null for a monster that the box doesn't have

    inline static int stateErrWaveFrame_ = 0;  // shakes the paralysed and the confused

    int errFunc_ = -1;  // what it did last, for the error report
    Ref<Enemy> model_;  // a party member's is the one in the player's box
    int type_ = TYPE_PLAYER;
    float x_ = 0, y_ = 0, z_ = 0;
    int motion_ = 0;            // Motion::…, how it stands
    int overwriteMotion_ = -1;  // played once over it
    int frame_ = 0;
    Flag hide_ = NO;
    int actionAI_ = ACTION_AI_ATTACK;
    Array<int> paramNow_ = Array<int>(PARAM_END);
    Array<int> paramMax_ = Array<int>(PARAM_END);
    bool dead_ = false;
    Array<int> bodyStateErrTime_ = Array<int>(BODY_STATE_END);  // turns left
    CommandQueue script_;

    // This turn.
    bool itemUseActNone_ = false;     // an item or an exchange took it
    bool actNoneDecide_ = false;      // it couldn't take a command when the order was made
    bool poisonDamageCheck_ = false;  // the poison has had its share
    int actionStep_ = 0;              // 0 until its action is queued
    bool inputCommand_ = false;
    int mainCommand_ = COMMAND_ATTACK;
    int subCommand_ = 0;     // an attack's target, or a place in the monster's skills
    int commandTarget_ = 0;  // a skill's target
    int inputFocusChar_ = FOCUS_NONE;
    Flag defence_ = NO;

    int auraValue_ = 0;
    int auraTime_ = 0;  // turns left
    int nameNum_ = 0;   // an enemy's letter

    // The food that was thrown at it.
    int throwItemIndex_ = -1;
    float throwItemX_ = 0, throwItemY_ = 0, throwItemZ_ = 0;
    int throwItemEatRatio_ = 0;  // percent left
    int captureRatio_ = 0;       // the chance that foods have built up in this battle

    int emotionBalloon_ = -1;
    int oldForceID_ = -1;    // its party slot when it was last placed
    Flag enterBattle_ = NO;  // it has stood on the stage
    Flag escapeFlag_ = NO;   // it has fled
    Flag weakWord_ = NO;     // its weakness has been told
    Flag allHitFlag_ = NO;   // the running attack on all has hit it

    Ptr<Force> playerForce_, enemyForce_;
    Ptr<BattleForm> form_;
};

}  // namespace sorel::game
