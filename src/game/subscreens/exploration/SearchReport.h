#pragma once

#include "game/battle/exploration/SearchCourse.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Course.h"
#include "game/state/data/Island.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

// The report at the end of an exploration, as its step and its picture see it.
struct SearchReport {
    enum : int {
        STEP_END_TITLE,
        STEP_WINDOW_OPEN,
        STEP_BAR_OPEN,
        STEP_STR_OPEN,
        STEP_FIRST_PERFECT,
        STEP_CASKET_CHECK,
        STEP_AREA_CHECK,
        STEP_ACHIEVE,
        STEP_END
    };
    // The phases of STEP_CASKET_CHECK, and of STEP_ACHIEVE.
    enum : int { CASKET_PAUSE = -2, CASKET_PULL_IN, CASKET_SHUT, CASKET_OPEN, CASKET_NEXT };
    enum : int { ACHIEVE_COUNT_UP, ACHIEVE_MEDALS };
    enum : int { OPENED, SHUT };  // in list1_, for each casket

    static constexpr int ROWS = 3;
    static constexpr int ROW_FRAMES = 8;
    static constexpr int COUNT_UP_FRAMES = 5;
    static constexpr int CENTER_X = 107;

    // From the walker to the first casket.
    int GetTowLength() const { return player.CheckEnemyTruck() ? 46 : 23; }

    SubForm& form;
    AppData& apdat = *form.apdat_;
    Player& player = *apdat.player_;
    Course& course = *form.endCourse_->course_;
    Area& area = *course.GetArea();
    Island& island = *area.GetIsLand();
    int& step = form.processStep_;
    int& phase = form.tmpStep_;
    int& counter = form.value1_;  // updates of the step or phase
    int& rows = form.value2_;     // how many are shown
    int& casket = form.value2_;   // which one is being opened
    int& walkerStart = form.value3_;
    int& achieveBefore = form.value4_;
};

}  // namespace sorel::game
