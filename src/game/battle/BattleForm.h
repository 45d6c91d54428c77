#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "base/java/Vector.h"
#include "core/Array.h"
#include "game/battle/fighter/Fighter.h"
#include "game/ids/Common.h"
#include "game/screens/shell/MyFormBase.h"
#include "game/state/lib/CommandQueue.h"

namespace sorel::varnu::graphics {
class Offscreen;
}
namespace sorel::varnu::ui {
class ResourceManager;
}

namespace sorel::game {

class BattleCommand;
class Consumables;
class Course;
class Group;
class SkillEffect;

// A battle of the party against one group. In the foreground it is AppData::frmBattle_ and the only current form, and
// the player gives commands. In the background it is Player::frmBattle_: the island steps and draws it, and the party
// fights by itself. A state acts only while the script is empty.
class BattleForm : public MyFormBase {
public:
    enum : int {
        STATE_BATTLE_IN,
        STATE_FIRST_CHECK,
        STATE_MAIN_INPUT,
        STATE_ENEMY_THINK,
        STATE_ACT_DECIDE,
        STATE_ACTION,
        STATE_TURN_END,
        STATE_STATE_ERR_RETURN,
        STATE_WIN,
        STATE_LOSE,
        STATE_ESCAPE,
        STATE_FADE_OUT,
        STATE_BATTLE_END
    };
    enum : int { INTRO_START, INTRO_CLOSE, INTRO_CLOSED, INTRO_OPEN };  // processStep_ of STATE_BATTLE_IN: the curtain
    enum : int { END_STATE_LOSE, END_STATE_WIN, END_STATE_ESCAPE };
    enum : int { FIRST_ACTION_STATE_NONE, FIRST_ACTION_STATE_PLAYER, FIRST_ACTION_STATE_ENEMY };
    enum : int { FADE_NONE = -1, FADE_IN, FADE_OUT };
    enum : int { STAGE_FADE_NONE, STAGE_FADE_IN, STAGE_FADE_OUT };
    enum : int { BGM_INTORO, BGM_MAIN };  // places in sound_
    enum : int {
        SCR_BATTLE_IN,
        SCR_CHANGE_STATE,
        SCR_INPUT_COMMAND,
        SCR_ITEM_EFFECT,
        SCR_CHANGE_CHAR,
        SCR_WIN,
        SCR_FIRST_SURPRISE,
        SCR_FIRST_TALK,
        SCR_END_TALK,
        SCR_CHECK_END_SCRIPT
    };
    enum : int { EFFECT_DAMAGE_NUM, EFFECT_NORMAL_EFFECT, EFFECT_POP_ENEMY, EFFECT_GET_CASKET };
    enum : int { ZTYPE_PLAYER, ZTYPE_ENEMY, ZTYPE_SKILL_EFFECT, ZTYPR_COMMAND_EFFECT, ZTYPE_FOOD_ITEM, ZTYPE_EFFECT };

    static constexpr int PLAYER_BASE_POS = 157, ENEMY_BASE_POS = 115, ENEMY_BASE_Z = 42;
    static constexpr int MINI_SCREEN_OFFSET = 25;  // the party stands that much higher in the background
    static constexpr int FAR_INIT_POS = 20, NEAR_INIT_POS = 180;
    static constexpr int BATTILE_IN_MAX = 40;    // frames in which the stage slides in
    static constexpr int MaxFrameBattleIn = 15;  // of the curtain
    static constexpr int FADE_MAX_FRAME = 5;
    static constexpr int TOP_HEIGHT = 52, BOTTOM_HEIGHT = 76;
    static constexpr int SAILING_STRIP_HEIGHT = 33;  // what shows of it above the top panel
    static constexpr int TELOP_HEIGHT = 16, TELOP_SPEED = 2;

    struct Telop {
        std::string text;
        int y = 0;
    };
    struct AutoCapture {
        Ref<Fighter> enemy;
        Vector<Ptr<Consumables>> foods;
    };
    struct ZObj {
        int type, id, depth, x, y;
        bool unscaled = false;
        int opt = 0;
    };

    // --- Life and the step (BattleForm.cpp, BattleFormSetUp.cpp) ---

    BattleForm();
    ~BattleForm() override;

    // Makes a battle and sets it going. The time zone is -1 at sea.
    static Ref<BattleForm> Start(Ref<Course> course, Group& group, int timeZone, bool foreground);
    static void TakeToForeground();  // the one that runs in the background

    void SetArea(Ref<Course> course, Group& group, int timeZone);  // before Init
    bool Init() override;
    bool Update() override;
    bool Finish() override;
    bool ProcessBackKey() override { return true; }  // nobody leaves the game from here
    bool SpendsAtOnce() const override;
    std::string ToString() override;
    void _init();
    void LoadResource();
    char GetEnemyNumbar(int id);  // the letter of one more enemy of that kind
    static int GetPartyX(int index, int count) { return 18 + 29 * (3 - count) + 58 * index; }

    bool _updata();  // one step; false when stepping stops
    void ChangeState(int state);
    bool IsExAutoBattle() const;  // it runs in the background
    void PlayBgm(int bgm) const;  // there the island's goes on
    bool IsHighSpeed() const { return state_ == STATE_ACTION && (frameSkip_ || autoBattle_); }
    Ptr<Fighter> FindFighter(int side, int index) const;  // null when there is none
    Force& Party() { return force_[Fighter::TYPE_PLAYER]; }
    Force& Enemies() { return force_[Fighter::TYPE_ENEMY]; }

    // --- Turns (BattleFormTurns.cpp, BattleFormSkills.cpp) and the end (BattleFormEnd.cpp) ---

    void ProTurn();  // the states up to STATE_STATE_ERR_RETURN
    bool ProStateErrReturn();
    void SetAutoBattle();   // every member attacks the first living enemy
    void SpendPartyTurn();  // on an item or an exchange
    std::optional<AutoCapture> CheckAutoCapture();
    bool IsLivingFighterBusy() const;  // one of either side still has commands
    void RemoveCaptured();             // the tamed leave the enemy side and the turn
    void UpdataSkill();

    bool ProEnd();  // the states from STATE_WIN on; as _updata
    void ReflectionParam();
    void Abandon();  // ends a battle that can't go on, as an escape does

    // --- The script and the menus (BattleFormScript.cpp) ---

    bool Script();  // true while commands remain
    void AddCommand(std::initializer_list<int> command) { script_.Add(command); }
    void AddCommandBattleIn() { AddCommand({SCR_BATTLE_IN}); }
    void AddCommandChangeState(int state) { AddCommand({SCR_CHANGE_STATE, state}); }
    void AddCommandInputCommand() { AddCommand({SCR_INPUT_COMMAND, 0}); }
    void AddCommandItemEffect(int itemID, int target) { AddCommand({SCR_ITEM_EFFECT, 0, itemID, target}); }
    void AddCommandChangeChar() { AddCommand({SCR_CHANGE_CHAR, 0}); }
    void AddCommandWin() { AddCommand({SCR_WIN, 0}); }
    void AddCommandFirstSurprise(int type) { AddCommand({SCR_FIRST_SURPRISE, 0, 1, type}); }
    void AddCommandFirstTalk() { AddCommand({SCR_FIRST_TALK, 0}); }
    void AddCommandEndTalk() { AddCommand({SCR_END_TALK, 0}); }
    void AddCommandCheckEndScript(int itemID) { AddCommand({SCR_CHECK_END_SCRIPT, itemID}); }
    char GetEnemyNumChar(int id, int row) const;  // the letter of a row of the group

    bool PushBattleCommand(Ref<BattleCommand> command);
    bool PopBattleCommand();
    Ref<BattleCommand> GetLiveCommand() const;  // the top menu; null while that comes or goes
    bool ExecuteCommand();                      // one step of the top menu; false when there is none

    // --- Telops, the lines of the bottom panel (BattleFormTelops.cpp), and the intro (BattleFormIntro.cpp) ---

    void AddTelop(std::string text);  // translated already
    void DeleteTelop() { telop_.Clear(); }
    bool CheckTelop();  // true when there are none, or the player has read them
    void UpdataTelop();
    void DrawTelop(varnu::ui::Graphics& g);
    void DrawTelop(varnu::ui::Graphics& g, int x, int y, int w, int h);

    bool ProBattleIn();            // true when it is over
    int CountUp(int value) const;  // the gauges fill during the intro
    void DrawBattleIn(varnu::ui::Graphics& g);
    static int GetPosByCos(int maxFrame, int counter, int startPos, int endPos);

    // --- Short effects (BattleFormEffects.cpp) ---

    void AddEffDamageNum(int type, int point, Flag critical, int x, int y);
    void AddEffect(int seb, int x, int y, int z);
    void AddEffectPopEnemy(int type, int modelID, int seb, int x, int y, int z);  // a beaten monster flies off
    void AddEffectGetCasket(int x, int y, int z, int wait);
    int GetEffectNum(int kind) const;
    void UpdataEffect();
    void RegistZsortEffect(int ofx, int ofy);
    void DrawEffect(varnu::ui::Graphics& g, int index, int ofx, int ofy);

    // --- Drawing (BattleFormDraw.cpp, BattleFormStage.cpp, BattleFormPanels.cpp) ---

    void Draw(varnu::ui::Graphics& g) override;
    bool DynamicRender(varnu::ui::Graphics& g);
    void MakeOffscreen();
    void DisposeOffscreen();
    void DrawAutoBattle(varnu::ui::Graphics& g, int x, int y, int w, int h);
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;
    int GetSkySpace() const;  // what a tall view shows above the stage
    int GetFillWidth() const;
    int GetLowerEdge() const;  // of the bottom panel, which a low view pushes over the stage
    bool IsOverlap() const;    // the pad lies over the view

    void DrawStage(varnu::ui::Graphics& g, int ofx, int ofy);
    void DrawAutoBattleStage(varnu::ui::Graphics& g, int ofx, int ofy);
    void SetStageFade(int type);
    void AddZObj(const ZObj& obj) { zObj_.push_back(obj); }

    void DrawUpinfo(varnu::ui::Graphics& g);
    void DrawBottomInfo(varnu::ui::Graphics& g);
    void AddMemberTouch(varnu::ui::Graphics& g, int member, int value) const;  // on its panel above the stage

    // --- The record (BattleFormRecord.cpp) ---

    bool IsWhole() const;  // false when a party member isn't in the box: such a battle is neither saved nor kept
    void Save(OutputStream& os) const;
    void Load(InputStream& is);

    inline static int flash_ = 0;  // frames for which the stage is white

    int errFunc_ = -1;    // what it did last, for the error report
    Ref<Course> course_;  // at sea one without an area
    Ptr<Group> group_;
    int timeZone_ = -1;
    Ref<varnu::ui::ResourceManager> resFar_, resGround_, resLeft_, resNear_, resBattle_;

    std::array<Force, Fighter::TYPE_END> force_;  // who stands on the stage
    Force playerAllForce_;                        // with the reserves
    Force process_;                               // this turn's order
    Force captureBox_;                            // tamed in this battle
    Vector<int> enemyNumbar_;                     // the kinds, in the order of their making

    int state_ = STATE_BATTLE_IN;
    int processStep_ = 0;
    CommandQueue script_;
    Vector<Ref<BattleCommand>> command_;  // the menus; the top one comes first
    int firstActionState_ = FIRST_ACTION_STATE_NONE;
    int stateErrReturnchar_ = -1;  // the member whose recoveries are being told
    int endState_ = END_STATE_LOSE;
    int totalExp_ = 0;
    bool friend_ = false;             // the three in front share an attribute
    bool autoBattle_ = false;         // the player has switched the menus off
    bool frameSkip_ = false;          // select is held
    bool initCansel_ = false;         // it comes from the background: Init only attaches it
    bool drawRefreshCansel_ = false;  // only stored
    Array<int> sound_;
    bool battleIntroBgm_ = false;  // the opening tune has played out

    Vector<Telop> telop_;
    bool telopBlinkFlag_ = false;  // they wait for a key
    int telopSteps_ = 0;           // since the last line came
    int telopWait_ = 0;            // steps for which a recovery has been told
    Vector<Array<int>> effect_;
    Vector<Ref<SkillEffect>> skillEffect_;

    int loopFrame_ = 0;
    int farPos_ = 0, groundPos_ = 0, nearPos_ = 0;  // of the layers, while they slide in
    int battleInCount_ = 0, battleInFrame_ = 0;
    std::optional<Array<int>> battleIn_;  // only stored
    int fadeType_ = FADE_NONE, fadeFrame_ = 0;
    int stageFadeMode_ = STAGE_FADE_NONE, stageFadeFrame_ = 0;
    int highSpeedArrow_ = 0;
    Ref<varnu::graphics::Offscreen> imgGameScreen_;
    std::vector<ZObj> zObj_;  // what stands on the stage; made anew for each picture
};

}  // namespace sorel::game
