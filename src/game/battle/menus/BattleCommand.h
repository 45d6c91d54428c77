#pragma once

#include <array>
#include <string>

#include "base/java/Vector.h"
#include "core/Ref.h"

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::game {

class BattleForm;
class Consumables;
class SkillEffect;

// One menu on the stack of a battle.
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

    explicit BattleCommand(int type);

    void Init();
    bool Updata();
    void Draw(varnu::ui::Graphics& g, int ofx, int ofy);
    void Finish();
    bool SetTouchValue(int type, int value);
    std::string ToString() const;

    int procMode_ = PROC_INIT;
    Ptr<BattleForm> form_;
    int type_;
    int focus_ = 0;
    int target_ = 0;
    Ptr<Consumables> item_;
    Vector<Ref<SkillEffect>> commandEffect_;
    Vector<std::array<int, 2>> focusPoint_;  // side and index of the fighters that the stage marks in this frame
};

}  // namespace sorel::game
