/*
 * Flies the helicopter of an investment out to an island and back, one small step for each call of
 * ProHeli. Both trips run through the same five steps, with heliStep_ as the current one and
 * heliWait_ as the counter within it; heliState_ decides only at the end what the arrival means. A
 * trip starts where the last goal was, so GoInvestHeli has to come before ReturnInvestHeli.
 * DrawHeli reads the same fields and is called once for the shadow and once for the body.
 */
#include "base/math/Graph.h"
#include "base/math/VarnuMath.h"
#include "game/ids/ResGame.h"
#include "game/island/map/WorldMap.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/WorldChipModel.h"
#include "game/subscreens/SubForm.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"
#include "text/language/Language.h"

namespace sorel::game {
namespace {

// The order is the order of the flight, because NextStep just adds one to heliStep_.
enum { WARMING_UP, CLIMBING, FLYING, LANDING, WINDING_DOWN };

constexpr int UNIT = 4096;  // one pixel
constexpr int CRUISING_HEIGHT = -40 * UNIT;
constexpr int EDGING = 30;
constexpr int SPIN_TIME = 50;  // of warming up and of winding down

// The top of what stands on a cell; negative is up.
int GetGroundHeight(const WorldChip& chip) {
    // A picture 10 pixels taller than STEP_Y gives -10, which is 10 pixels up.
    return WorldMap::STEP_Y - AppData::GetInstance().resWorldChip_->seb[chip.GetModel()->seb_]->GetBRect().Height;
}

void SetGoal(Player& player, const WorldChip& chip) {
    const auto [x, y] = WorldMap::GetCellCenter(chip.GetAX(), chip.GetAY());
    player.heliGoalX_ = x * UNIT;
    player.heliGoalY_ = y * UNIT;
    player.heliGoalHeight_ = GetGroundHeight(chip) * UNIT;
}

// From the last goal.
void TakeOff(Player& player, const WorldChip& goal, int state, int island) {
    // The old goal must be copied before SetGoal overwrites it.
    player.heliPosX_ = player.heliGoalX_;
    player.heliPosY_ = player.heliGoalY_;
    player.heliHeight_ = player.heliGoalHeight_;
    SetGoal(player, goal);
    player.heliState_ = state;
    player.heliGoIsland_ = island;
    player.heliStep_ = player.heliFrame_ = player.heliWait_ = 0;
}

const WorldChip& GetHomeChip() { return *AppData::GetInstance().worldMap_->homeIslandChip_; }

void SpinRotor(Player& player, int everySteps = 1) {
    // With everySteps at 6 the picture changes only when heliWait_ is a multiple of 6; with 1 it
    // changes on each call.
    if (Mod(player.heliWait_, everySteps) != 0) return;
    const int frames = AppData::GetInstance().resGame_->seb[RESGAME_SEB_MINI_HELI_LEFT]->GetMaxFrame();
    player.heliFrame_ = Mod(player.heliFrame_ + 1, frames);
}

void NextStep(Player& player) {
    player.heliStep_++;
    player.heliWait_ = 0;
}

void Lift(Player& player, int height, int length) {
    SpinRotor(player);
    // Counts 1 to length while easing; the call after that only moves on to the next step and
    // leaves the height alone.
    if (++player.heliWait_ > length) return NextStep(player);
    // Eases from the height reached so far, not from the one at which the step began.
    player.heliHeight_ = Graph::Easing(player.heliHeight_, height, length, player.heliWait_, EDGING);
}

void Fly(Player& player) {
    SpinRotor(player);
    // Whole pixels are enough for the direction, and the 64 bits keep the squares and products
    // below from overflowing.
    const int64_t dx = (player.heliGoalX_ - player.heliPosX_) / UNIT,
                  dy = (player.heliGoalY_ - player.heliPosY_) / UNIT;
    const int64_t distance = VarnuMath::Sqrt(dx * dx + dy * dy);
    // Reached once both axes are less than a pixel off, which also avoids dividing by zero. The
    // position is not snapped to the goal; TakeOff does that for the next trip.
    if (distance == 0) return NextStep(player);
    // Moves half a pixel along the line: for dx 30 and dy 40 the distance is 50, so x gains 1228
    // and y 1638 units.
    player.heliPosX_ += static_cast<int>(dx * (UNIT / 2) / distance);
    player.heliPosY_ += static_cast<int>(dy * (UNIT / 2) / distance);
}

// True when it opened the investment screen, which starts the way back.
bool Arrive(Player& player) {
    // On the way out the state and step stay as they are, so until ReturnInvestHeli is called the
    // wait runs again from 0 and the screen is asked for once more.
    player.heliWait_ = 0;
    if (player.heliState_ == Player::HELI_STATE_GO_ISLAND)
        return AppData::Push(MakeRef<SubForm>(SubForm::TYPE_INVEST_ISLAND));
    player.heliState_ = Player::HELI_STATE_NONE;
    AppData::GetInstance().AddPopup(Language::LT("投資先から帰還しました"));
    return false;
}

}  // namespace

void Player::InitHeli() {
    heliState_ = HELI_STATE_NONE;
    heliGoIsland_ = -1;
    heliInvestType_ = heliStep_ = heliWait_ = heliFrame_ = 0;
    heliPosX_ = heliPosY_ = heliHeight_ = heliGoalX_ = heliGoalY_ = heliGoalHeight_ = 0;
}

void Player::GoInvestHeli(const WorldChip& chip, int kind) {
    // Makes home the last goal, since TakeOff uses that as the starting place.
    SetGoal(*this, GetHomeChip());
    TakeOff(*this, chip, HELI_STATE_GO_ISLAND, chip.islandID_);
    heliInvestType_ = kind;
}

void Player::ReturnInvestHeli() { TakeOff(*this, GetHomeChip(), HELI_STATE_RETURN_HOME, -1); }

bool Player::ProHeli() {
    if (heliState_ == HELI_STATE_NONE) return false;
    switch (heliStep_) {
        case WARMING_UP:
            if (++heliWait_ > SPIN_TIME) {
                NextStep(*this);
            } else {
                // The interval shrinks from 6 to 1 as heliWait_ goes from 1 to 50, so the rotor
                // speeds up.
                SpinRotor(*this, 6 - heliWait_ / 10);
            }
            break;
        case CLIMBING:
            Lift(*this, CRUISING_HEIGHT, 40);
            break;
        case FLYING:
            Fly(*this);
            break;
        case LANDING:
            Lift(*this, heliGoalHeight_, 80);
            break;
        case WINDING_DOWN:
            if (++heliWait_ > SPIN_TIME) return Arrive(*this);
            // The reverse of warming up: the interval grows from 1 to 6 and the rotor slows down.
            SpinRotor(*this, heliWait_ / 10 + 1);
            break;
    }
    return false;
}

void Player::DrawHeli(Graphics& g, int x, int y, bool shadow) const {
    constexpr int BODY_LAYER = 1;
    if (heliState_ == HELI_STATE_NONE) return;
    AppData& apdat = AppData::GetInstance();
    const int seb = heliGoalX_ > heliPosX_ ? RESGAME_SEB_MINI_HELI_RIGHT : RESGAME_SEB_MINI_HELI_LEFT;
    const int mapX = heliPosX_ / UNIT, mapY = heliPosY_ / UNIT;
    if (!shadow)
        return apdat.resGame_->DrawSeb(g, x + mapX, y + mapY + heliHeight_ / UNIT, seb, heliFrame_, BODY_LAYER);

    const auto [xi, yi] = WorldMap::GetCellLocation(mapX, mapY);
    const Ref<WorldChip> chip = apdat.worldMap_->GetAryMapChip(xi, yi);
    // The shadow lies on top of whatever stands on the cell below, or at height 0 where there is
    // no cell.
    const int ground = chip ? GetGroundHeight(*chip) : 0;
    for (int layer = 0; layer < apdat.resGame_->seb[seb]->GetLayersNum(); layer++) {
        if (layer != BODY_LAYER) apdat.resGame_->DrawSeb(g, x + mapX, y + mapY + ground, seb, heliFrame_, layer);
    }
}

}  // namespace sorel::game
