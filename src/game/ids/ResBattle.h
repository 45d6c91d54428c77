#pragma once

namespace sorel::game {

// The animations of battle.dat (BattleForm::resBattle_).
enum : int {
    RESBATTLE_SELECT_POINT = 0,   // under the chosen enemy
    RESBATTLE_SELECT_PLAYER = 1,  // at the chosen party member
    RESBATTLE_DAMAGE_BACK = 2,
    RESBATTLE_AURA = 3,
    RESBATTLE_MENU_ICON = 4,
};

enum : int { RESBATTLE_IMG_YOHAKU = 4 };    // fills tall screens above the battle
enum : int { RESBATTLE_SEB_BACKDROP = 0 };  // the one animation of each backdrop layer

enum : int {
    // MENU_ICON
    FRAME_ICON_FIGHT = 0,
    FRAME_ICON_CHANGE = 1,
    FRAME_ICON_ITEM = 2,
    FRAME_ICON_ATTACK = 4,
    FRAME_ICON_SKILL = 5,
    FRAME_ICON_DEFENCE = 6,
    // DAMAGE_BACK
    FRAME_BURST_FRESH = 0,
    FRAME_BURST_FADING = 1,
};

}  // namespace sorel::game
