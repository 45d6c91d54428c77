// Monsters that run at the walker from either side of the strip.
#include <climits>

#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResEnemy.h"
#include "game/state/AppData.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Group.h"
#include "game/state/data/Pieces.h"

namespace sorel::game {

namespace {

using Run = SearchCourse;

constexpr int START_DISTANCE = 240;
constexpr int SAFE_PERCENT = 90;   // none comes near the end
constexpr int NO_VALID_RATE = -1;  // of surpriseEnemy_: it would divide by zero

bool IsFromBehind(const Array<int>& dash) { return dash[Run::DASH_ANGLE] == Run::ANGLE_FROM_BEHIND; }

// The wait is renewed before anything else, so a rate that makes GetDashEnemyNextTime throw leaves
// no half-made monster behind. The row is read back through the DASH_ indexes, which ties the
// order of its values to them; the closing 1 marks a monster that isn't in battle yet.
void Spawn(Run& run) {
    run.dashEnemyWait_ = run.GetDashEnemyNextTime();
    const bool behind = AppData::GetRandInt(100) > 50;
    const auto [group, timeZone] = run.course_->ChoiceEnemyGroupIndex();
    const int x = run.GetPlayerX() + (behind ? -START_DISTANCE : START_DISTANCE);
    run.dashEnemy_.Add({behind ? Run::ANGLE_FROM_BEHIND : Run::ANGLE_FROM_AHEAD, x, 0, group, timeZone, 0, 1});
}

// True when it has reached the walker.
bool Charge(const Run& run, Array<int>& dash) {
    const int speed = ToInt(run.course_->GetMoveSpeed() * 4);
    dash[Run::DASH_X] += IsFromBehind(dash) ? speed : -speed;
    // Counts from 1 up to INT_MAX - 1 and then starts at 1 again, so the addition can't overflow:
    // INT_MAX - 1 leaves a remainder of 0, and 0 + 1 gives 1.
    dash[Run::DASH_FRAME] = dash[Run::DASH_FRAME] % (INT_MAX - 1) + 1;
    return std::abs(run.playerPosX_ - dash[Run::DASH_X]) <= Run::REACH;
}

void DrawDash(Graphics& g, const Array<int>& dash, int x, int y) {
    AppData& apdat = AppData::GetInstance();
    const bool behind = IsFromBehind(dash);
    const int puffFrames = apdat.GetEffectMaxFrame(RESEFFECT_SEB_DASH_LEFT);
    const int phase = Mod(dash[Run::DASH_FRAME], puffFrames);
    // The flip is taken back after each puff, or the monster drawn between the puffs would be
    // mirrored as well.
    const auto drawPuff = [&](int dx, int dy, int frame) {
        if (behind) g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
        apdat.DrawEffect(g, x + dx, y + dy, behind ? RESEFFECT_SEB_DASH_RIGHT : RESEFFECT_SEB_DASH_LEFT,
                         Mod(frame, puffFrames));
        g.SetFlipMode(Graphics::FLIP_NONE);
    };

    // Drawn before the monster, so it lies under it, while the two later puffs lie over it. At
    // phase 4 it stands 4 pixels up and asks for frame 8, which Mod brings back into the cycle.
    drawPuff(behind ? 10 : -10, -phase / 2 - 2, phase + 4);
    const int seb = behind ? RESENEMY_SEB_DASH_RIGHT : RESENEMY_SEB_DASH_LEFT;
    Enemy& leader = apdat.enemyList_[apdat.groupList_[dash[Run::DASH_INDEX]].GetGroupLeader()];
    leader.Draw(g, x, y, 0, seb, WrapFrame(*apdat.resEnemy_, seb, dash[Run::DASH_FRAME]));
    drawPuff(0, 0, phase);
    drawPuff(behind ? -8 : 8, 2 - phase, 2 * phase);
}

}  // namespace

// Returns true from the step in which a monster touches the walker for as long as its row keeps
// DASH_BATTLE_IN at 0. Meanwhile no monster moves or appears, unless the check at the top clears
// them all.
bool SearchCourse::UpdataDashEnemy() {
    if (event_.Size() < 2 || AppData::GetRatio(GetPlayerX(), course_->searchLength_) >= SAFE_PERCENT) {
        dashEnemy_.Clear();
        return false;
    }
    for (const Array<int>& dash : dashEnemy_) {
        if (dash[DASH_BATTLE_IN] == 0) return true;
    }
    // With a rate of 0 the && stops before the countdown, so the wait isn't used up on a course
    // without such monsters.
    if (course_->surpriseEnemy_ != 0 && --dashEnemyWait_ <= 0) Spawn(*this);
    // The first monster found to reach the walker ends the step, so one step queues at most one
    // battle, and the rows before it don't move in that step.
    for (int i = dashEnemy_.Size() - 1; i >= 0; i--) {
        Array<int>& dash = dashEnemy_[i];
        if (!Charge(*this, dash)) continue;
        dash[DASH_BATTLE_IN] = 0;
        InsertCommandDashBattle(i, dash[DASH_INDEX], dash[DASH_TIME_ZONE]);
        return true;
    }
    return false;
}

// A higher rate gives a shorter wait: 4 asks for a number between 2000 / 4 = 500 and 2000 / 5 =
// 400. A rate of 0 must leave before the division.
int SearchCourse::GetDashEnemyNextTime() const {
    constexpr int SPAN = 2000;
    const int rate = course_->surpriseEnemy_;
    if (rate == 0) return INT_MAX;
    if (rate == NO_VALID_RATE) throw FormatException("The course has -1 as its rate of dashing monsters.");
    return AppData::GetRand(SPAN / rate, SPAN / (rate + 1));
}

// A bad rate fails in the first running step, where failures are handled.
void SearchCourse::ResetDashEnemies() {
    dashEnemy_.Clear();
    // The 0 makes the countdown in UpdataDashEnemy run out on its first turn, so Spawn asks for
    // the next wait and the exception is thrown there instead of here.
    dashEnemyWait_ = course_->surpriseEnemy_ == NO_VALID_RATE ? 0 : GetDashEnemyNextTime();
}

// DASH_X and DASH_Y are places on the course, so the caller passes the screen position of the
// course's start. Going backwards leaves the earliest monster on top.
void SearchCourse::DrawDashEnemy(Graphics& g, int ofx, int ofy) const {
    for (int i = dashEnemy_.Size() - 1; i >= 0; i--) {
        DrawDash(g, dashEnemy_[i], ofx + dashEnemy_[i][DASH_X], ofy + dashEnemy_[i][DASH_Y]);
    }
}

}  // namespace sorel::game
