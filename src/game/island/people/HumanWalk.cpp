/*
 * Turns a destination into movement. MoveStart, or MoveStartWorld while sailing, has a route
 * looked for into route_ and queues one script command for each leg; Move sets the velocity
 * towards one target each time it is called, until it reports arrival. Pace and allowed ground
 * follow from the person's state, moveState_ and the player's meeting speed. For a player
 * character the sailing meter is reset in MoveStartWorld and filled in Move, so planning has to
 * come first.
 */
#include <algorithm>
#include <cmath>

#include "base/math/VarnuMath.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {
namespace {

bool IsGoingToIsland(const Human& human) {
    return (human.type_ == Human::TYPE_RESIDENT && human.state_ == Human::STATE_GO_ISLAND) ||
           (human.type_ == Human::TYPE_ENEMY && human.state_ == Human::ENEMY_STATE_GO_ISLAND);
}

bool IsGoingToArea(const Human& human) {
    return (human.type_ == Human::TYPE_RESIDENT && human.state_ == Human::STATE_GO_AREA) ||
           (human.type_ == Human::TYPE_ENEMY && human.state_ == Human::ENEMY_STATE_GO_AREA);
}

// As a multiple of the walking speed. The sea chart is small, so everything crosses it slowly.
float GetTravelPace(const Human& human) {
    // Tested before sailing, so the sky wins when both hold. Vehicle types other than
    // VEHICLE_TYPE_VARNUMAN go at 0.5, or at 0.25 while CheckFloat is true.
    if (human.moveState_ == Map::C3TYPE_SKY) {
        const float overIsland = human.vehicleType_ == Human::VEHICLE_TYPE_VARNUMAN ? 4 : 0.5f;
        return human.CheckFloat() ? overIsland / 2 : overIsland;
    }
    if (human.CheckSailing()) return 0.125f;
    const int meeting = AppData::GetInstance().player_->GetMeetingSpeed();
    return meeting == Player::MEET_SPEED_HIGH || meeting == Player::MEET_SPEED_FORCE ? 4 : 2;
}

}  // namespace

float Human::GetMoveSpeed() const {
    return DEFAULT_SPEED * (IsGoingToArea(*this) ? 2 : IsGoingToIsland(*this) ? GetTravelPace(*this) : 1);
}

int Human::ConvMoveType() const {
    if (type_ < 0 || type_ >= TYPE_END) return Map::C3TYPE_FORCE;
    if (moveState_ != Map::C3TYPE_DEFAULT) return moveState_;
    // Only the forced meeting speed opens shortcuts. The high one quickens the walk just as much
    // but leaves the route alone.
    const bool takesShortcuts = IsGoingToIsland(*this) && !CheckSailing() &&
                                AppData::GetInstance().player_->GetMeetingSpeed() == Player::MEET_SPEED_FORCE;
    return takesShortcuts ? Map::C3TYPE_FORCE : Map::C3TYPE_DEFAULT;
}

// It only sets the velocity, which Update adds: arrival is told in the step after the last one.
bool Human::Move(float x, float y, float rapid) {
    // A negative rapid means a jump. The list of positions is emptied before the new one is
    // recorded, so it starts again from there.
    if (rapid < 0) {
        x_ = x;
        y_ = y;
        positionIndex_ = positionListNum_ = 0;
        RecordPosition();
        return true;
    }
    const float dx = x - x_, dy = y - y_;
    const float squared = dx * dx + dy * dy;
    // Within half a pixel counts as arrived, which also keeps the division by distance away from
    // zero.
    if (squared < 0.25f) {
        odx_ = ody_ = ovx_ = ovy_ = 0;
        return true;
    }
    const float distance = std::sqrt(squared);
    // A rapid from 0 up to 0.1 stands for the person's own speed. The cap prevents overshooting:
    // with 3 pixels left and a speed of 5 the step is 3, and the next call returns true.
    const float length = std::min(rapid < 0.1f ? GetMoveSpeed() : rapid, distance);
    ovx_ = vx_ = dx * length / distance;
    ovy_ = vy_ = dy * length / distance;
    odx_ = dx;
    ody_ = dy;
    if ((CheckSailing() || CheckFloat()) && IsPlayerCharacter()) {
        Player& player = *AppData::GetInstance().player_;
        player.sailingMoveLengthNow_ = std::min(player.sailingMoveLengthNow_ + length, player.sailingMoveLengthMax_);
    }
    return false;
}

bool Human::Move(Position target) { return Move(static_cast<float>(target[0]), static_cast<float>(target[1]), 0); }

Human::Position Human::GetCellCenter(int dx, int dy) const {
    const auto [xi, yi] = Map::GetCellLocation(x_, y_);
    const auto [x, y] = Map::GetCellCenter(xi, yi);
    return {x + dx, y + dy};
}

Human::Position Human::MoveStart(int x, int y, int rapid, int offset) {
    if (CheckSailing()) return MoveStartWorld(x, y, rapid, offset);
    Point from(ToInt(x_), ToInt(y_));
    // Already there, with or without the vertical offset, so nothing is queued.
    if (from.X == x && (from.Y == y || from.Y == y + humanMoveOffset_))
        return moveStart_tmp = {x, y + humanMoveOffset_};

    MoveStart(*map_, true, ConvMoveType(), from.X, from.Y, x, y, dir_, rapid, offset, route_);
    for (const Point& to : route_) {
        if (IsAlongAxis(from, to)) {
            AddCommandMove(to.X, to.Y, rapid);
        } else {
            AddCommandMoveStep(to.X, to.Y, rapid);
        }
        from = to;
        moveStart_tmp = {to.X, to.Y};
    }
    return moveStart_tmp;
}

Human::Position Human::MoveStartWorld(int x, int y, int rapid, int offset) {
    Point from(ToInt(x_), ToInt(y_));
    int64_t length = 0;
    MoveStartWorld(from.X, from.Y, x, y, rapid, offset, ConvMoveType(), route_);
    for (const Point& to : route_) {
        AddCommandMove(to.X, to.Y, rapid);
        // Widened to 64 bits before squaring: a leg of 50000 pixels gives 2500000000, too much for
        // a 32-bit int.
        const int64_t dx = to.X - from.X, dy = to.Y - from.Y;
        length += VarnuMath::Sqrt(dx * dx + dy * dy);
        from = to;
        moveStart_tmp = {to.X, to.Y};
    }
    if (IsPlayerCharacter()) {
        Player& player = *AppData::GetInstance().player_;
        player.sailingMoveLengthNow_ = 0;
        player.sailingMoveLengthMax_ = static_cast<float>(length);
    }
    return moveStart_tmp;
}

void Human::AddMoveCommand(int x1, int y1, int x2, int y2, int rapid, bool side) {
    // The way bends once, at the corner. A half without length is left out, so a corner on either
    // end gives a single command.
    const Position corner = AppData::GetCrossPoint(x1, y1, x2, y2, side);
    if (corner != Position{x1, y1}) AddCommandMove(corner, rapid);
    if (corner != Position{x2, y2}) AddCommandMove(x2, y2, rapid);
}

// Follows the straight line in steps of one cell and fails at a missing chip or one of the sea
// type. The starting cell itself is not tested: from 0,0 to 3,0 it looks at columns 1, 2 and 3.
bool Human::CheckSeaRoute(float fromXi, float fromYi, float toXi, float toYi) const {
    float x = fromXi, y = fromYi;
    while (ToInt(x) != ToInt(toXi) || ToInt(y) != ToInt(toYi)) {
        const float distance = std::hypot(toXi - x, toYi - y);
        // The last step lands exactly on the target, which is what ends the loop.
        x = distance <= 1 ? toXi : x + (toXi - x) / distance;
        y = distance <= 1 ? toYi : y + (toYi - y) / distance;
        const Ref<MapChip>& chip = map_->GetAryMapChip(ToInt(x), ToInt(y), true);
        if (!chip || chip->GetModel().CheckType(ChipModel::TYPE_SEA)) return false;
    }
    return true;
}

}  // namespace sorel::game
