// The walker: his steps and animations, his hunger, and how the things on the course answer to him.
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/Events.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEnemy.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/data/Survival.h"
#include "game/state/events/FixEvent.h"

namespace sorel::game {

namespace {

using Obj = SearchEvent;

// Steps of Control that a full walker takes before a meal falls due; a lunchbox adds its effect to
// this.
constexpr int HUNGRY_BASE = 300;
constexpr int BATTLE_DISTANCE = 50;  // a monster is noticed earlier than a thing
// The last event is set at 100 percent of the length, so a walker this far along has missed them
// all.
constexpr int LOST_PERCENT = 120;

// Needs at least one object, since the first one is the starting guess. On a tie the earlier
// object stays.
int GetNearestX(const SearchCourse::Objects& objects, int x) {
    int nearest = objects[0][Obj::OBJ_X];
    for (const Array<int>& object : objects) {
        if (std::abs(x - object[Obj::OBJ_X]) < std::abs(x - nearest)) nearest = object[Obj::OBJ_X];
    }
    return nearest;
}

// False once all of them are out of sight.
bool Sink(SearchCourse::Objects& passed, int walkerX) {
    bool inSight = false;
    for (Array<int>& object : passed) {
        // Measured from the point where the thing left the walker's reach. It sinks one pixel for
        // every four walked: 100 behind gives 25, and at 240 it is 60 down and counts as gone. One
        // object short of 240 keeps its whole group alive.
        const int behind = walkerX - SearchCourse::REACH - object[Obj::OBJ_X];
        object[Obj::OBJ_Y] = behind / 4;
        if (behind < 240) inSight = true;
    }
    return inSight;
}

bool IsShovelStroke(const SearchCourse& run) {
    constexpr int STROKE_MARK = -99;
    // Sprite 0 of a shovel frame can be a marker, told by its texture id. The frame number is the
    // walker's own, so the answer only means something while he plays the shovel animation.
    const Sprite mark = AppData::GetInstance().resBody_->seb[RESBODY_SEB_SHOVEL_RIGHT]->GetSprite(run.playerFrame_, 0);
    return mark && mark.TexId() == STROKE_MARK;
}

// From 20 pixels under the ground at a distance of 120 to 10 at 52.
int GetDepthAt(int distance) {
    const int far = distance * 100 - 4800;
    // Beyond 52 the rise falls off from 100, and the clamp below stops it at 0. At 52, far is 400,
    // risen stays 100 and the depth is 20 - 10 = 10.
    const int risen = far > 431 ? 100 + far / -SearchCourse::PLAYER_VIEW_AREA : 100;
    return 20 - std::max(risen, 0) * 10 / 100;
}

// A buried thing peeps out as the walker comes near, and comes up as he digs. Its frame is its depth.
void Unearth(const SearchCourse& run, Array<int>& object) {
    // Control sets the view area to 0 once the walker is near enough; until then the state holds
    // the thing still.
    if (object[Obj::OBJ_VIEW_AREA] == 0) object[Obj::OBJ_STATE] = 1;
    if (object[Obj::OBJ_STATE] != 1) return;
    int& depth = object[Obj::OBJ_FRAME];
    if (run.playerOverwriteSeb_ == RESBODY_SEB_SHOVEL_RIGHT) {
        // Five up for each marked stroke, so a thing at depth 10 is out after two. The harvest
        // below lifts by one in every fourth frame instead.
        if (IsShovelStroke(run)) depth = std::max(depth - 5, 0);
    } else if (run.playerOverwriteSeb_ == RESBODY_SEB_HARVEST_RIGHT) {
        if (run.playerFrame_ % 4 == 0) depth = std::max(depth - 1, 0);
    } else if (run.playerOverwriteSeb_ == SearchCourse::NO_SEB) {
        // Only without an overriding animation does the distance rule. Any other animation leaves
        // the depth as it is, so what was dug up doesn't slip back while it plays.
        depth = GetDepthAt(std::abs(run.GetPlayerX() - object[Obj::OBJ_X]));
    }
}

void Animate(const SearchCourse& run, Array<int>& object) {
    const AppData& apdat = AppData::GetInstance();
    int& frame = object[Obj::OBJ_FRAME];
    switch (object[Obj::OBJ_TYPE]) {
        case Obj::SHOW_OBJ_NAZO_ICON:
        case Obj::SHOW_OBJ_BURIED:
            return Unearth(run, object);
        case Obj::SHOW_ENEMY:
            frame = WrapFrame(*apdat.resEnemy_, RESENEMY_SEB_WALK_DOWN, frame + 1);
            return;
        case Obj::SHOW_CAUGHT:
            frame = WrapFrame(*apdat.resBody_,
                              object[Obj::OBJ_CAUGHT] == 0 ? RESBODY_SEB_TIED_UP : RESBODY_SEB_TALK_WAIT, frame + 1);
            return;
        default:
            return;
    }
}

}  // namespace

// One step of free walking. It stands still while a script or an effect runs, and the check for
// events also protects event_[0] and the first object, which are read further down.
void SearchCourse::Control() {
    if (!script_.IsEmpty() || !HasEvents() || !effect_.IsEmpty()) return;
    playerPosX_ += course_->GetMoveSpeed();
    if (course_->searchLength_ == 0) throw FormatException("The course has no length.");
    // Widened to 64 bits so that the product can't overflow. On a course of 1000 the walker is
    // lost at 1200.
    if (int64_t{GetPlayerX()} * 100 / course_->searchLength_ >= LOST_PERCENT) throw Exception("通り過ぎ");
    // Hunger goes before the event: a meal or a suspension ends this step, and the event is looked
    // at again in a later one.
    if (CheckHungry()) return;

    const float distance = std::abs(playerPosX_ - GetNearestX(GetObjects(), GetPlayerX()));
    if (distance <= PLAYER_VIEW_AREA) {
        // The whole event is revealed as soon as its nearest object is in view.
        for (Array<int>& object : GetObjects()) object[Obj::OBJ_VIEW_AREA] = 0;
    }
    if (distance > (event_[0].index == EVENT_PLAIN_BATTLE ? BATTLE_DISTANCE : REACH)) return;
    // The order of queueing is the order of play: the find itself, then the check of the term,
    // then the end of the event.
    GetEventRow().AddCommandFind(*this);
    AddCommandCheckTerm();
    AddCommandEventEnd();
}

void SearchCourse::UpdataEventObj() {
    // Backwards, as a removal shifts the later groups down by one.
    for (int i = dummyEvObj_.Size() - 1; i >= 0; i--) {
        if (!Sink(dummyEvObj_[i], GetPlayerX())) dummyEvObj_.RemoveElementAt(i);
    }
    for (Event& event : event_) {
        for (Array<int>& object : event.objects) Animate(*this, object);
    }
}

bool SearchCourse::CheckHungry() {
    // With 300 left, 300 calls pass quietly and the next one brings the meal.
    if (--playerHungry_ >= 0) return false;
    AppData& apdat = AppData::GetInstance();
    apdat.eventList_[EV_SEARCH_FIRST_EAT].ExeEvent();
    if (apdat.player_->GetResearchPoint(Player::FOOD) < GetEatNum()) {
        apdat.eventList_[EV_SEARCH_NOT_FOOD].ExeEvent();
        // The counter stays below zero here, so the next check asks for food again.
        InsertCommandSuspend();
    } else {
        playerHungry_ = 0;
        InsertCommandDinner();
    }
    return true;
}

int SearchCourse::GetHungryMax() {
    const Ptr<Survival> lunchbox = AppData::GetInstance().player_->GetSurvival(Survival::TYPE_HUNGRY);
    return HUNGRY_BASE + (lunchbox ? lunchbox->GetSearchEffectValue() : 0);
}

int SearchCourse::GetEatNum() {
    // One for the walker, and for each member an eighth of its level but at least one. Members of
    // level 5 and 20 make 1 + 1 + 2 = 4.
    int food = 1;
    for (const Ref<Enemy>& member : AppData::GetInstance().player_->GetForce()) food += std::max(member->Lv_ / 8, 1);
    return food;
}

int SearchCourse::GetPlayerX() const { return ToInt(playerPosX_); }

int SearchCourse::GetPlayerFrames() const {
    return AppData::GetInstance().resBody_->seb[GetPlayerSeb()]->GetMaxFrame();
}

void SearchCourse::PlayWalker(int seb) {
    playerOverwriteSeb_ = seb;
    playerFrame_ = 0;
}

// True when the animation has come round to its first frame. After PlayWalker, one of 8 frames
// says so on the eighth call.
bool SearchCourse::AdvanceWalker() {
    playerFrame_ = Mod(playerFrame_ + 1, GetPlayerFrames());
    return playerFrame_ == 0;
}

void SearchCourse::WalkOneStep() {
    playerPosX_ += course_->GetMoveSpeed();
    // Set directly and not through PlayWalker, which would put the frame back to 0 at each step.
    // Hunger and events aren't checked on this path.
    playerOverwriteSeb_ = playerSeb_;
    AdvanceWalker();
}

// Needs an event in the list; the first one is the one being approached.
SearchEvent& SearchCourse::GetEventRow() const { return AppData::GetInstance().searchEventList_[event_[0].index]; }

}  // namespace sorel::game
