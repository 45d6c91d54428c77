#pragma once

#include <array>

#include "game/subscreens/SubForm.h"

// What the lottery's draw, its steps and its drawing share.
namespace sorel::game::gacha {

enum Step { GREETING, COURSE_SELECT, CURTAIN_OPEN, ITEM_SELECT, RESULT };
enum ResultStep { WAITING = -1, CAPSULES_RISE, PRIZE_SLIDES, PRIZE_SHOWN };  // tmpStep_
enum Course { COURSE_CHEAP, COURSE_DEAR, COURSE_END };                       // select_

constexpr std::array<int, COURSE_END> GACHA_COST = {5, 12};  // medals
constexpr int CAPSULES = 3;
constexpr int FLOOR_Y = 102;

struct Prize {
    enum Kind { NONE = -1, MONSTER, EQUIP, ITEM };

    const std::string& Name() const;

    Kind kind = NONE;
    int id = -1;
    int level = 1;  // of a monster
};

struct Capsule {
    Prize prize;
    int homeX = 0;
    int prizeX = 0, prizeFrame = 0;
    bool prizeShown = false;
    int y = FLOOR_Y;
    bool open = false;
};

inline Vector<Capsule>& CapsulesOf(SubForm& form) { return form.ary1_.As<Capsule>(); }
inline int& CurtainFrame(SubForm& form) { return form.value1_; }
inline int& Choice(SubForm& form) { return form.value2_; }
inline Capsule& Chosen(SubForm& form) { return CapsulesOf(form)[Choice(form)]; }

Prize ChoiceGachaItem(bool highPrice);
void FillCapsules(Vector<Capsule>& capsules, bool highPrice);  // nearly always with a monster among them
void Award(Prize& prize, bool highPrice);                      // a monster's level becomes the one that it joins with

}  // namespace sorel::game::gacha
