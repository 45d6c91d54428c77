#pragma once

#include <string>

#include "game/island/player/ThePlayer.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/subscreens/ScreenParts.h"

// What several screens of the companions show alike.
namespace sorel::game::companions {

constexpr int WINDOW_WIDTH = 223, WINDOW_HEIGHT = 174;
constexpr int CENTER_X = 111;
constexpr int FOOTER_Y = 155;
constexpr int NOBODY = -1;  // in place of a box index

constexpr int COLOR_WARNING = Rgb(0xFF0000);
constexpr int COLOR_DIVIDER = Rgb(0xC9F7C1);
constexpr int COLOR_RULE = Rgb(0xB9A89F);
constexpr int COLOR_CELL = Rgb(0xDEDEDE);
constexpr int COLOR_FRONT_ROW = Rgb(0x549CF6);

// What a piece of equipment or a level can add to, in the order of Equip::PARAM_.
inline constexpr std::array GAIN_NAMES = {Enemy::NAME_HP,  Enemy::NAME_MP,  Enemy::NAME_ATK,
                                          Enemy::NAME_DEF, Enemy::NAME_SPD, Enemy::NAME_WORK};

inline const Ref<Enemy>& InBox(int index) { return ThePlayer().enemyBox_[index]; }
inline Enemy& KindOf(const Player::Master& master) {
    return AppData::GetInstance().enemyList_[master[Player::MASTER_PARAM_MODEL_ID]];
}

// The box index of the companion in each party slot. One whose slot no longer exists leaves the party.
Array<int> GetPartySlots();
void GetPartySlots(Array<int>& slots);  // for those who ask in every frame
Array<int> GetStayAtHomes();            // the box indices of those outside the party

void Tell(SubForm& form, int event, const std::string& name = {});  // runs that event, which speaks of the name

inline int& Ticks(SubForm& form) { return form.value4_; }  // of a list, for what blinks there
inline bool IsBlinkOn(int frame) { return frame / 8 % 2 == 0; }
inline bool IsLow(int now, int max) { return max == 0 || now * 100 / max <= 30; }
int PlayMonsterSeb(int seb);  // moves that animation on, and gives its frame

void DrawAcross(Graphics& g, std::string_view text, int y, int color);  // across the window
inline void DrawHint(Graphics& g, std::string_view text) { DrawAcross(g, text, FOOTER_Y, AppData::COLOR_FONT_BLUE); }
void DrawListBox(Graphics& g);

// As much of a monster as fits into the area; of a tall one, the head.
void DrawCropped(Graphics& g, Enemy& monster, const Rect& area, int seb, int frame, int sunk = 0);
void DrawFace(Graphics& g, Enemy& monster, const Rect& area, int seb, int frame);  // in an area too small for more
void DrawRowPortrait(Graphics& g, Enemy& monster, int x, int y, bool walking);     // 19 by 19, with its party plate
// None outside the party.
void DrawPartyPlate(Graphics& g, const Enemy& monster, int x, int y, int firstFrame = 0);
void DrawLevel(Graphics& g, const Enemy& monster, int centerX, int y);  // with the padlock at its limit
void DrawVital(Graphics& g, int now, int max, int rightX, int y);       // HP or MP; red when low
void DrawVitalBar(Graphics& g, int now, int max, int x, int y, int width);
void DrawCellCursor(Graphics& g, const Rect& cell, int edge = Rgb(0xFF947C), int middle = Rgb(0xFFBD49));
void DrawGainName(Graphics& g, int name, int x, int y);  // on the blue result window
void DrawGoOnMark(Graphics& g, int frame, int x, int y);

}  // namespace sorel::game::companions
