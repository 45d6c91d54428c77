#pragma once

#include "game/island/map/MapChip.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

// The screen from which an area is explored, as its step and its picture see it at one moment.
struct AreaSelect {
    enum : int { STEP_MAIN, STEP_COURSE, STEP_GO, STEP_GO_FINAL };
    enum : int { BUTTON_LEFT, BUTTON_RIGHT };
    enum : int { PAGE_AREA, PAGE_CLIENT, PAGE_END };
    static constexpr int RESUME = -99;  // in place of a course: the suspended run goes on

    static bool CanShow(const SubForm& form) { return form.resEvent_ && form.chip_->GetArea(); }

    bool IsRunHere() const { return area.CheckSearchCourse(player.searchCourse_); }
    bool IsExploring() const { return IsRunHere() && player.state_ != Player::STATE_NORMAL; }
    bool IsSuspended() const { return IsRunHere() && player.state_ == Player::STATE_NORMAL; }

    SubForm& form;
    AppData& apdat = *form.apdat_;
    Player& player = *apdat.player_;
    Area& area = *form.chip_->GetArea();
    int& step = form.processStep_;
    int& course = form.value1_;  // a place in courses
    int& button = form.value2_;
    int& page = form.scrollValue_;
    std::string& title = form.text_;                              // the area's name and level
    Vector<Ref<Course>>& courses = form.ary1_.As<Ref<Course>>();  // the open ones
};

}  // namespace sorel::game
