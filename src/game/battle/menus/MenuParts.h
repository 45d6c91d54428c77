#pragma once

#include <string>

#include "game/battle/BattleForm.h"
#include "game/battle/menus/BattleCommand.h"
#include "game/ids/SoftKeys.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/subscreens/ScreenParts.h"

// The keys and the drawing that the menus of a battle share.
namespace sorel::game::battle_menu {

constexpr int PARTY = Fighter::TYPE_PLAYER, ENEMIES = Fighter::TYPE_ENEMY;
constexpr int ROW_HEIGHT = 16;
constexpr int FIRST_ROW_Y = 6, RULE_Y = 55;  // in the panel
constexpr int COLOR_LINE = Rgb(0x0B3E63);

// Each takes the press that it asks for. Moves are -1, 0 or 1.
bool IsDecide();
inline bool IsBack() { return AppData::IsPushSoftLabel(SOFT_MODORU); }
int RepeatX();
int RepeatY();
int RepeatAny();  // left and up go back, right and down go on

// From that place in steps of move to the next one who lives; the same place when there is no move, or nobody.
int NextLiving(const Force& side, int index, int move);
int FirstToHelp(const Force& party, bool fallen);  // 0 when there is none

struct CommandRow {
    int index, count;
    const char* name;
    int icon;
    bool chosen, finger;
    int barWidth, touchId, touchKind;
};
void DrawCommandRow(Graphics& g, BattleForm& form, const CommandRow& row, int ofx, int ofy);
void DrawNotice(Graphics& g, BattleForm& form);  // the telop, which a tap anywhere confirms
void DrawRule(Graphics& g, int x, int y, int width);
void DrawLvInfo(Graphics& g, int x, int y, int w, const Fighter& f);
void DrawAilments(Graphics& g, const Fighter& fighter, bool isShort, int x, int y, int width);
void AddFighterTouch(Graphics& g, const Fighter& fighter, const Rect& row, int value);  // on its row and its body

}  // namespace sorel::game::battle_menu
