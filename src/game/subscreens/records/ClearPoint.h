#pragma once

#include "game/subscreens/SubForm.h"

// What the ending's steps and its drawing share.
namespace sorel::game::clear_point {

enum Step { FIRST_TALK, WINDOW_OPEN, PARTY_APPEARS, LIGHTS_ON, BAR_OPEN, POINT_COL, TOTAL_POINT, END };
enum Line { LINE_TROPHIES, LINE_MONEY, LINE_DEFEATS, LINES };  // places in clearPoint_

constexpr int WINDOW_FRAMES = 15, FADE_FRAMES = 10, LIGHT_FRAMES = 20, BAR_FRAMES = 8, LINE_FRAMES = 10;

// A member of the party on the stage.
struct Member {
    int kind = 0;
    int x = 0, y = 0;  // from the player's figure
    int seb = 0, frame = 0;
    int opacity = 0;
    int countdown = 0;
};

inline Vector<Member>& PartyOf(SubForm& form) { return form.ary1_.As<Member>(); }
inline int& StepFrame(SubForm& form) { return form.value1_; }
inline int& BarsShown(SubForm& form) { return form.value2_; }

}  // namespace sorel::game::clear_point
