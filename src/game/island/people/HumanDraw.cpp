/*
 * Draws inhabitants and enters them in the sorted list of game objects. RegistZSort fixes where
 * and in what order a figure is painted, and Draw then decides between a vehicle, nothing at all
 * for someone indoors, a person or an enemy. Much of this depends on the command at the head of
 * the script, whose elements are read directly, so the code must be checked before an element is
 * used. GetDrawInfo picks the animation from fields that the command handlers set.
 */
#include <cstdlib>

#include "core/Guard.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEnemy.h"
#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Harvest.h"
#include "game/state/data/VehicleModel.h"
#include "game/state/data/WorldChipModel.h"
#include "graphics/Graphics.h"

namespace sorel::game {
namespace {

using namespace humans;

bool IsBalloonFlight(int code) {
    return code == Human::SCR_BALLOON_FLOAT_TO_MOVE || code == Human::SCR_MAP_MOVE_BALLOON ||
           code == Human::SCR_BALLOON_ARRIVE_DOWN;
}

bool IsOnRaft(const Human& human) {
    // Near sea level on the island's sea counts as rafting; a sailing inhabitant is instead looked
    // up on the world map, where a missing chip means no raft.
    if (std::abs(human.drawH_ / Human::HEIGHT_UNIT) <= 1 && human.CheckOnSea()) return true;
    if (!human.CheckSailing()) return false;
    const auto [xi, yi] = WorldMap::GetCellLocation(human.x_, human.y_);
    const Ref<WorldChip> chip = AppData::GetInstance().worldMap_->GetAryMapChip(xi, yi);
    return chip && chip->GetModel()->sea_ == YES;
}

bool IsIndoors(const Human& human) {
    const int code = human.script_.HeadCode();
    const bool stays =
        human.type_ == Human::TYPE_GUEST
            ? code == Human::SCR_VISIT_ACTION || code == Human::SCR_VISIT_HOTEL
            : code == Human::SCR_REST_HOUSE || code == Human::SCR_ENEMY_REST_HEAL ||
                  (code == Human::SCR_DOJO && human.script_[0][DojoCommand::STEP] == DojoCommand::TRAINING);
    if (!stays) return false;
    const Ref<MapChip> chip = human.GetUnderChip();
    // Being busy inside is not enough: the building must also be of a kind that hides people.
    return chip && chip->GetModel().inHide_ == YES;
}

// Only head and shoulders show above the basket.
void DrawInBalloon(Graphics& g, const Human& human, int x, int y) {
    // Valid only while a flight command heads the script, which Draw has checked.
    const int height = human.script_[0][Flight::HEIGHT];
    AppData::GetInstance().vehicleList_[VehicleModel::ID_BALLOON].DrawMain(g, x, y, height, 0, 0);
    // The clip runs from 28 to 8 pixels above the feet, and the guard removes it on leaving. The
    // balloon is drawn before it and stays whole.
    g.PushClip(x - 12, y - height - 28, 24, 20);
    const Guard pop([&] { g.PopClip(); });
    human.GetCharacter()->Draw(g, x, y - height, RESBODY_SEB_WALK_RIGHT, 0);
}

void DrawVarnuMan(Graphics& g, const Human::Track& at) {
    const VehicleModel& model = AppData::GetInstance().vehicleList_[VehicleModel::ID_VARNUMAN];
    if (at.onIsland) {
        model.DrawMain(g, at.x, at.y, at.height, 0, at.dir);
    } else {
        model.DrawMap(g, at.x, at.y, at.height, 0, at.dir);
    }
}

// The mascot carrier, with its last pictures fading behind it.
void DrawOnVarnuMan(Graphics& g, Human& human, int x, int y) {
    const int code = human.script_.HeadCode();
    const bool lifts = IsBalloonFlight(code) || code == Human::SCR_VARNUMAN_FLOAT_TO_MOVE;
    // Other commands have no height element, so the cruising height of 60 stands in.
    const int height = lifts ? human.script_[0][Flight::HEIGHT] : Flight::CRUISING_HEIGHT;
    const Human::Track now{x, y, height, human.dir_, 5, code != Human::SCR_MAP_MOVE_BALLOON};

    Vector<Human::Track>& trail = human.varnumanTrack_;
    // Backwards, so that a removal does not shift entries still to be visited.
    for (int i = trail.Size() - 1; i >= 0; i--) {
        // A picture starts with life 5 and is drawn four more times, with alpha 160, 120, 80 and
        // 40. Pictures from the other map go at once, as their positions do not fit this one.
        if (--trail[i].life < 0 || trail[i].onIsland != now.onIsland) {
            trail.RemoveElementAt(i);
        } else if (const int alpha = trail[i].life * 40; alpha > 0) {
            g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
            DrawVarnuMan(g, trail[i]);
            g.SetRenderMode();
        }
    }
    DrawVarnuMan(g, now);
    // Added after the loop, so the current picture does not fade over itself.
    trail.Add(now);
}

void DrawCarried(Graphics& g, const Human& human, int x, int y, int seb) {
    const bool leftwards = human.dir_ == Human::DIR_LEFT || human.dir_ == Human::DIR_DOWN;
    const bool passes = seb == RESBODY_SEB_PASS;
    // Passing moves the goods 4 further left and 2 higher: facing left, the offset goes from -6 to
    // -10.
    AppData::GetInstance().harvestList_[human.shopHarvest_].DrawCenterIcon(
        g, x + (leftwards ? -6 : 6) - (passes ? 4 : 0), y - (passes ? 6 : 4));
}

void DrawPerson(Graphics& g, const Human& human, int x, int y) {
    const auto [seb, frame] = human.GetDrawInfo();
    const bool carries = human.shopHarvest_ != -1;
    const bool showsBack = human.dir_ == Human::DIR_LEFT || human.dir_ == Human::DIR_UP;
    // Seen from behind, the goods are drawn first and the body covers them; otherwise they go on
    // top.
    if (carries && showsBack) DrawCarried(g, human, x, y, seb);
    human.GetCharacter()->Draw(g, x, y, seb, frame);
    if (carries && !showsBack) DrawCarried(g, human, x, y, seb);
}

}  // namespace

// The test of map_ keeps a figure without a map from matching a player without one.
bool Human::IsInView() const { return Visible() && map_ && map_ == AppData::GetInstance().player_->GetCurrentMap(); }

void Human::RegistZSort(int index, int ofX, int ofY) {
    if (!IsInView() || type_ < 0 || type_ >= TYPE_END) return;
    paint_ = {ofX + drawX_, ofY + drawY_ - drawH_ / HEIGHT_UNIT};
    // The sort key leaves out drawH_, so a raised figure keeps the depth of the ground below it.
    AppData::GetInstance().InsertGameObject(ZLIST_NORMAL, type_ == TYPE_ENEMY ? GOBJTYPE_ENEMY : GOBJTYPE_HUMAN, index,
                                            ofY + drawY_ + riseHeight_, type_, dir_, paint_[0], paint_[1]);
}

// The first match wins: an overriding animation, then work, then walking. The raft comes before
// swimming, since a raft is on water too.
std::array<int, 2> Human::GetDrawInfo() const {
    if (overwriteSeb_ != -1) return {overwriteSeb_, frame_};
    if (workerSeb_ != -1 && workerFrame_ != -1) return {workerSeb_, workerFrame_};
    if (type_ == TYPE_ENEMY) return {RESENEMY_SEB_WALK_UP + dir_, frame_};
    if (IsOnRaft(*this)) return {RESBODY_SEB_RAFT_UP + dir_, frame_};
    return {(CheckOnWater() ? RESBODY_SEB_SWIM_WALK_UP : RESBODY_SEB_WALK_UP) + dir_, frame_};
}

void Human::Draw(Graphics& g, int px, int py) {
    // A balloon traveller whose current command is no flight is drawn like anyone else.
    if (vehicleType_ == VEHICLE_TYPE_BALLOON && IsBalloonFlight(script_.HeadCode()))
        return DrawInBalloon(g, *this, px, py);
    if (vehicleType_ == VEHICLE_TYPE_VARNUMAN) return DrawOnVarnuMan(g, *this, px, py);
    if (IsIndoors(*this)) return;
    if (type_ != TYPE_ENEMY) return DrawPerson(g, *this, px, py);
    const auto [seb, frame] = GetDrawInfo();
    enemyModel_->Draw(g, px, py, 0, seb, frame);
}

// A new balloon replaces the current one, and its time starts from 0.
void Human::SetFukidashi(int id, int time) {
    fukidashiNo_ = id;
    fukidashiTimeMax_ = time;
    fukidashiTime_ = 0;
}

void Human::ClearFukidashi() {
    // Also ends an overriding animation, so GetDrawInfo returns to work or walking, and sets new
    // commands to be appended again.
    overwriteSeb_ = -1;
    fukidashiNo_ = -1;
    script_.insertScriptIndex_ = CommandQueue::APPEND;
}

}  // namespace sorel::game
