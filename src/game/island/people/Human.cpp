/*
 * Carries an inhabitant through one step and answers questions about where it stands and how
 * strong it is. Control fills an empty script; Update runs the script, which leaves a velocity,
 * and then turns and moves the figure by it. Both leave a figure without a map alone. Update
 * changes only x_ and y_: the drawn position follows when RecordPosition is called.
 */
#include "game/island/people/Human.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEnemy.h"
#include "game/island/map/Map.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Enemy.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::game {
namespace {

constexpr int DEFAULT_GUEST_STAMINA = 100;

bool IsIdInUse(int id) {
    for (const Vector<Ref<Human>>& list : AppData::GetInstance().humans_) {
        for (const Ref<Human>& human : list) {
            if (human->id_ == id) return true;
        }
    }
    return false;
}

// Hands out the number kept in the saved counter and moves the counter on to the next one that
// nobody bears. After INT_MAX - 1 it starts again at 0, and the sum is taken in 64 bits so that it
// can't overflow.
int TakeId() {
    auto& counter = AppData::GetInstance().save_->ints[SAVEI_HUMAN_COUNT];
    const int id = counter;
    do {
        counter = static_cast<int>((int64_t{counter} + 1) % INT_MAX);
    } while (IsIdInUse(counter));
    return id;
}

Ref<MapChip> GetChipAt(const Map& map, int x, int y) {
    const auto [xi, yi] = Map::GetCellLocation(x, y);
    return map.GetAryMapChip(xi, yi);
}

int GetPixelHeight(const Ref<MapChip>& chip) { return chip ? ChipModel::heightList[chip->GetHeight()] : 0; }

// Halves the distance to the ground's height in each step: for 4 pixels drawH_ goes from 0 to
// 8192, 12288 and on towards 16384. At a rest of 1 the division gives 0, so that already counts as
// arrived. At sea the target is 0.
void EaseHeight(Human& human) {
    human.riseHeight_ = human.CheckSailing() ? 0 : GetPixelHeight(GetChipAt(*human.map_, human.drawX_, human.drawY_));
    const int rest = human.riseHeight_ * Human::HEIGHT_UNIT - human.drawH_;
    human.drawH_ += rest / 2;
    human.rise_ = !human.CheckSailing() && std::abs(rest) > 1;
}

void CountTimers(Human& human) {
    human.loopFrame_ = (human.loopFrame_ + 1) % INT_MAX;
    if (human.hideCount_ > 0) human.hideCount_--;
    // The time runs only while a balloon is shown; with a maximum of 3 it goes in the third step.
    if (human.fukidashiNo_ != -1 && ++human.fukidashiTime_ >= human.fukidashiTimeMax_) human.fukidashiNo_ = -1;
}

void AdvanceWalkFrame(Human& human) {
    if (human.vx_ == 0 && human.vy_ == 0) {
        human.frame_ = 0;
        return;
    }
    const int walk = human.type_ == Human::TYPE_ENEMY ? int{RESENEMY_SEB_WALK_UP}
                     : human.CheckOnWater()           ? int{RESBODY_SEB_SWIM_WALK_UP}
                                                      : int{RESBODY_SEB_WALK_UP};
    // The direction is added to the first walk animation, so the four must follow each other in
    // the order of the DIR values.
    human.frame_ = Mod(human.frame_ + 1, human.GetSebFrames(walk + human.dir_));
}

// The short last step of a move doesn't turn the figure.
void FaceVelocity(Human& human) {
    const float vx = human.vx_, vy = human.vy_;
    if (vx == 0 && vy == 0) return;
    const float speed = human.GetMoveSpeed();
    // Compares squares, so 0.25 means half the normal speed. At 2.23 pixels a step, a last move of
    // 1 pixel leaves the direction alone.
    if (vx * vx + vy * vy < speed * speed * 0.25f) return;
    // Turns the screen's slanted axes back into the grid's. A velocity of 2, 1 gives right 4 and
    // down 0; -2, 1 gives right 0 and down 2. On a tie the old direction stays.
    const float right = vx + 2 * vy;
    const float down = vy - vx / 2;
    if (std::abs(right) > std::abs(down)) human.dir_ = right < 0 ? Human::DIR_LEFT : Human::DIR_RIGHT;
    if (std::abs(right) < std::abs(down)) human.dir_ = down < 0 ? Human::DIR_UP : Human::DIR_DOWN;
}

}  // namespace

Human::Human() = default;
Human::~Human() = default;

Human::Human(int type, int charaIndex) : characterIndex_(charaIndex), type_(type) {
    // Tells the log how far the constructor came: 1 for the id, 2 to 4 for the type's own values,
    // 5 for the position.
    int line = 1;
    try {
        id_ = TakeId();
        line = 2 + type;
        // A monster's characterIndex_ is no index into the characters, so its stamina isn't taken
        // from there.
        if (type != TYPE_ENEMY) moveHP_ = GetCharacter()->workPowDef_;
        if (type != TYPE_GUEST) workArea_ = Array<Array<int8_t>>(WORK_AREA_SIZE, Array<int8_t>(WORK_AREA_SIZE, 1));
        line = 5;
        RecordPosition();
    } catch (const std::exception&) {
        Log::DebugLog("line=" + std::to_string(line) + " char=" + std::to_string(charaIndex));
        throw;
    }
}

void Human::Dispose() {
    state_ = STATE_REMOVED;
    script_.Clear();
    positionIndex_ = positionListNum_ = 0;
}

void Human::Control(int /*index*/) {
    if (!map_ || !script_.IsEmpty()) return;
    try {
        if (type_ == TYPE_GUEST) {
            ControlGuest();
        } else {
            ControlChar();
        }
    } catch (const std::exception&) {
        if (Config::DEBUG)
            Log::Info("control err : type=" + std::to_string(type_) + " state=" + std::to_string(state_));
        throw;
    }
}

// The order matters: the script sees timers already counted, and the figure is turned before the
// velocity is used up. A figure without a map stays in its list.
bool Human::Update(int index) {
    if (!map_) return true;
    EaseHeight(*this);
    CountTimers(*this);
    // Cleared before the script runs, so a command has to set its animation anew in each step.
    overwriteSeb_ = -1;
    if (!Script(index)) return false;
    if (overwriteSeb_ == -1) AdvanceWalkFrame(*this);
    FaceVelocity(*this);
    x_ += vx_;
    y_ += vy_;
    // The script must give a new velocity each time, or the figure would slide on.
    vx_ = vy_ = 0;
    return true;
}

// Keeps the last two positions in a ring and draws their mean: x 10 and then 12 gives 11. A move
// of more than 12 pixels across or 6 down puts the mean too far off, and the figure is drawn at
// its new place at once.
void Human::RecordPosition() {
    const int size = static_cast<int>(positionList_.size());
    positionList_[positionIndex_] = {x_, y_};
    positionIndex_ = (positionIndex_ + 1) % size;
    positionListNum_ = std::min(positionListNum_ + 1, size);

    const auto smoothed = [this](int axis, float now, float jump) {
        float sum = 0;
        for (int i = 0; i < positionListNum_; i++) sum += positionList_[i][axis];
        const float mean = sum / static_cast<float>(positionListNum_);
        return AppData::RoundFloat(std::abs(mean - now) > jump ? now : mean);
    };
    drawX_ = smoothed(0, x_, 6);
    drawY_ = smoothed(1, y_, 3);
}

void Human::ChangeState(int state) {
    state_ = state;
    frame_ = 0;
    processStep_ = 0;
}

// Puts the figure down without easing or smoothing. The map must be set before, since the height
// is read from the cell under it.
void Human::SetPosition(float x, float y, int dir) {
    x_ = x;
    y_ = y;
    dir_ = dir;
    if (const Ref<MapChip> chip = GetUnderChip()) {
        rise_ = true;
        riseHeight_ = GetPixelHeight(chip);
        drawH_ = riseHeight_ * HEIGHT_UNIT;
    }
    // Forgets the old place, which would otherwise be averaged with the new one.
    positionIndex_ = positionListNum_ = 0;
    RecordPosition();
}

void Human::SetPosition(Position position, int dir) {
    SetPosition(static_cast<float>(position[0]), static_cast<float>(position[1]), dir);
}

Human::Position Human::GetPosition() const { return {ToInt(x_), ToInt(y_)}; }

Ref<MapChip> Human::GetUnderChip() const { return map_ ? GetChipAt(*map_, ToInt(x_), ToInt(y_)) : nullptr; }

// Looks on the player's home map, whatever map the figure is on. The building must bear this
// figure's id, so a home cell that was rebuilt or given to another counts as no house.
Ref<MapChip> Human::GetHouseChip() const {
    if (!map_) return nullptr;
    const Ref<MapChip>& chip = AppData::GetInstance().player_->GetHomeMap()->GetAryMapChip(homeX_, homeY_);
    return chip && chip->building_ && chip->building_->humanHouseID_ == id_ ? chip : nullptr;
}

Ptr<Character> Human::GetCharacter() const {
    return characterIndex_ == -1 ? nullptr : &AppData::GetInstance().charList_[characterIndex_];
}

bool Human::IsPlayerCharacter() const { return AppData::GetInstance().player_->human_ == this; }

bool Human::IsPartyMonster() const { return enemyModel_ && enemyModel_->IsForce(); }

bool Human::CheckOnWater() const {
    const Ref<MapChip> chip = GetUnderChip();
    return chip && chip->building_ && !chip->building_->IsBuild() && chip->GetModel().CheckType(ChipModel::TYPE_RIVER);
}

bool Human::CheckOnSea() const {
    const Ref<MapChip> chip = GetUnderChip();
    return chip && chip->IsWater();
}

// A guest has its character's value, or the default if that is below 1, and gains nothing from a
// house. The others add a fifth of the house's value, rounded down: 27 adds 5. The result is at
// least 1.
int Human::GetMoveHPMax() const {
    if (type_ == TYPE_GUEST)
        return GetCharacter()->workPowDef_ < 1 ? DEFAULT_GUEST_STAMINA : GetCharacter()->workPowDef_;
    // Every resident is as strong as the player character.
    int max = type_ == TYPE_ENEMY ? enemyModel_->GetParam(Enemy::PARAM_WORK_HP_MAX)
                                  : AppData::GetInstance().player_->GetCharacter()->workPowDef_;
    if (const Ref<MapChip> house = GetHouseChip()) max += house->building_->GetParam(ChipModel::PARAM_AT_HOME) / 5;
    return std::max(max, 1);
}

int Human::GetSebFrames(int seb) const {
    const AppData& apdat = AppData::GetInstance();
    return (type_ == TYPE_ENEMY ? apdat.resEnemy_ : apdat.resBody_)->seb[seb]->GetMaxFrame();
}

}  // namespace sorel::game
