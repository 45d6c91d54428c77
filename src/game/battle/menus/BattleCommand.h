#pragma once

#include <array>
#include <string>

#include "base/java/Vector.h"
#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::game {

class BattleForm;
class Consumables;
class Fighter;
class SkillEffect;
class SubForm;

// One menu on the stack of a battle; only the top one is stepped and drawn. A menu answers the one below it in result_,
// and the battle by what it writes into the fighters and the script.
class BattleCommand {
public:
    enum : int { PROC_INIT, PROC_UPDATA, PROC_DRAW, PROC_FINISH };
    enum : int {
        TYPE_MAIN_COMMAND,
        TYPE_ITEM_SELECT,
        TYPE_INPUT,
        TYPE_ITEM_EFFECT,
        TYPE_CHANGE_CHAR,
        TYPE_WIN,
        TYPE_SKILL
    };
    enum : int { COMMAND_ATTACK, COMMAND_CHANGE, COMMAND_ITEM };  // the rows of the main menu
    enum : int {
        INPUT_STATE_INIT,
        INPUT_STATE_CHECK,
        INPUT_STATE_ERR,
        INPUT_STATE_INPUT,
        INPUT_STATE_SELECT_ATTACK,
        INPUT_STATE_SELECT_SKILL,
        INPUT_STATE_SELECT_DEFENCE,
        INPUT_STATE_SELECT_AURA
    };
    enum : int {
        WIN_TELOP,
        WIN_WINDOW_OPEN,
        WIN_APPEAR_CHAR,
        WIN_ADD_EXP,
        WIN_LVUP_WINDOW_OPEN,
        WIN_LVUP_CHECK,
        WIN_LOOK_LV
    };
    enum : int { ITEM_CANCELLED = -1, ITEM_CHOSEN = 0 };  // result_, by type
    enum : int { INPUT_CANCELLED = 0, INPUT_COMPLETE = 1 };
    enum : int { SKILL_CHOSEN = 0, SKILL_CANCELLED = 1 };

    static constexpr int WIN_OPENING_FRAMES = 6, WIN_SLIDE_FRAMES = 8, WIN_COUNT_FRAMES = 20;

    // A cell of the list of items or skills.
    struct Entry {
        int id;  // in its table
        std::string name, explanation;
        int number;  // the stock, or the cost in MP
    };
    // A party member on the victory screen.
    struct Winner {
        Ref<Fighter> fighter;
        Array<int> paramsBefore;
        int skillsBefore;
        int exp;
        int wait;  // frames until it slides in
        int seb;
        int frame = 0;
        int slide = -60, slideFrame = 0;
        int levels = 0;  // gained so far
    };

    // --- The menu (BattleCommand.cpp) ---

    explicit BattleCommand(int type);
    static Ref<BattleCommand> CreateSkillCommand(const Ref<Fighter>& f, int inputChar);

    void Init();
    bool Updata();  // false when the victory screen of a background battle has ended
    void Draw(varnu::ui::Graphics& g, int ofx, int ofy);
    void Finish();
    bool SetTouchValue(int type, int value);  // false for a kind that isn't the battle's
    std::string ToString() const;

    void AddFocus(int type, int index) { focusPoint_.Add({type, index}); }
    void FocusMember(int index);                     // marks it, and the others step back
    void FocusLiving(int side);                      // marks them all
    void Open(Ref<BattleCommand> menu);              // above this one; kept in command_
    void Notify(const std::string& text, int step);  // shows a line, and goes to the step that waits for it

    // --- The main menu (BattleCommandMain.cpp) and the members' commands (BattleCommandInput.cpp) ---

    void InitMainCommand();
    void ProMainCommand();
    void DrawMainCommand(varnu::ui::Graphics& g, int ofx, int ofy);
    void InitInput();
    void ProInput();
    void DrawInput(varnu::ui::Graphics& g, int ofx, int ofy);

    // --- Skills (BattleCommandSkills.cpp) and items (BattleCommandItems.cpp) ---

    void InitSkill();
    void ProSkill();
    void DrawSkill(varnu::ui::Graphics& g, int ofx, int ofy);
    bool CheckTouchSkillTarget(int index) const;
    void InitSelectItem();
    void ProSelectItem();
    void DrawSelectItem(varnu::ui::Graphics& g, int ofx, int ofy);
    bool CheckTouchItemTarget(int index) const;
    bool UsesItemAtOnce() const;  // by the next press of select
    void ProItemEffect();

    // --- Their lists of two columns, and their targets (BattleCommandLists.cpp) ---

    void TurnListPage(int move);
    void MoveListCursor();
    int GetListIndex() const;  // of the cursor; it may stand past the last entry
    bool CheckTouchTarget(int value) const;
    void DrawBottomList(varnu::ui::Graphics& g, int ofx, int ofy);
    void DrawBottomTarget(varnu::ui::Graphics& g, int type, bool targetAll, int ofx, int ofy,
                          const std::string& explain);
    void SetListCursor(int index);

    // --- The exchange (BattleCommandExchange.cpp) and the victory (BattleCommandVictory.cpp, …VictoryDraw.cpp) ---

    void ProChangeChar();
    void InitWin();
    bool ProWin();
    void DrawWin(varnu::ui::Graphics& g);

    int errFunc_ = -1;  // what it did last, for the error report
    int procMode_ = PROC_INIT;
    Ptr<BattleForm> form_;
    int type_;
    int processStep_ = 0;
    int result_ = 0;
    int draw_ = 0;
    int focus_ = 0;   // the row of the main menu; the winner whose new level is shown
    int target_ = 0;  // a place on its side
    Ref<BattleCommand> command_;
    Ref<SubForm> dialog_;
    Vector<std::array<int, 2>> focusPoint_;  // side and index of the fighters that the stage marks in this frame

    Array<int> useCommand_;   // COMMAND_, by row
    int inputChar_ = 0;       // the member who is asked
    int inputSelect_ = 0;     // Fighter::COMMAND_
    int inputSubSelect_ = 0;  // the enemy to attack

    Vector<Entry> dVec_;
    int focusX_ = 0, focusY_ = 0, page_ = 0;
    Ref<Fighter> targetFighter_;  // whose skills are listed
    Ptr<Consumables> item_;
    Vector<Ref<SkillEffect>> commandEffect_;

    Vector<Winner> vec_;
    int frame_ = 0;
    int value1_ = 0;      // counts the steps, for blinking
    bool blink_ = false;  // it waits for a key
};

}  // namespace sorel::game
