/*
 * Runs the harvest commands of an inhabitant, one step for each call, until they return DONE.
 * FindHarvestIcon puts an icon on the building, PlaceAnime takes it off again, GainHarvest shows
 * the gain and books research points, and CarryHarvest brings goods from the field to a shop. The
 * first two meet in the building's harvestIcon_, where -1 means none. The steps and counters in
 * the commands are also what the drawing goes by, so a change in timing shows there.
 */
#include <cstdlib>

#include "game/ids/Events.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResEnemy.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Survival.h"

namespace sorel::game::humans {
namespace {

// Moves a counter through the frames of an effect. True when it has come round.
bool PlayEffect(int& counter, int effect) {
    // A six-frame effect that starts at 0 comes round on the sixth call, with the counter back at
    // 0 for the step that follows.
    counter = Mod(counter + 1, AppData::GetInstance().GetEffectMaxFrame(effect));
    return counter == 0;
}

// Guests get -1, which PlayWorkToEnd takes as work that is already over. A tool of -1 means that
// none is used.
int GetHarvetstSeb(const Human& human, int tool) {
    if (human.type_ == Human::TYPE_GUEST) return -1;
    if (human.type_ == Human::TYPE_ENEMY) return RESENEMY_SEB_HARVEST_GET;
    return tool == -1 ? RESBODY_SEB_HARVEST : AppData::GetInstance().survivalList_[tool].GetHarvestSeb();
}

// The signs jump one after the other.
void SetHarvestSigns(Vector<Human::Sign>& signs, int purse, int amount, int item, int line) {
    // Widened before std::abs, as the lowest int has no positive counterpart. The minus is lost,
    // so the signs show the bare amount.
    const std::string digits = std::to_string(std::abs(int64_t{amount}));
    const int count = HarvestSign::FIRST_DIGIT + static_cast<int>(digits.size());
    signs.Clear();
    for (int i = 0; i < count; i++) {
        const int digit = i < HarvestSign::FIRST_DIGIT ? 0 : digits[i - HarvestSign::FIRST_DIGIT] - '0';
        // Each sign starts two steps after the one before: sign 3 begins at minus six steps.
        signs.Add({-2 * HarvestSign::TIMER_STEP * i, digit, 0, line});
    }
    signs[HarvestSign::ICON][HarvestSign::VALUE] = purse;
    signs[HarvestSign::ICON][HarvestSign::ITEM] = item;
}

// True when the last sign has landed.
bool JumpHarvestSigns(Vector<Human::Sign>& signs) {
    constexpr int END = HarvestSign::TIMER_STEP * static_cast<int>(HarvestSign::TJumpTable.size());
    bool landed = true;
    for (Human::Sign& sign : signs) {
        sign[HarvestSign::TIMER] += HarvestSign::TIMER_STEP;
        // No early way out here, as every timer has to advance in each call.
        landed &= sign[HarvestSign::TIMER] >= END;
    }
    return landed;
}

Outcome StockShop(Human& human, Command& command, const MapChip& shop) {
    using C = CarryHarvestCommand;
    constexpr int SHOWING_TIME = 40;
    // Tested for equality, so the event is offered in one call only, the 40th.
    if (++command[C::COUNTER] == SHOWING_TIME) {
        ShowOnce(human, EV_FIRST_SHOP_HARVEST, DelayEvent::NO_SPEAKER, 0,
                 human.GetCharacter()->name_ + "\t" + shop.GetModel().name_);
    }
    if (command[C::COUNTER] <= SHOWING_TIME) return WAITS;
    // The goods arrive in the last call, so a command that is broken off earlier leaves the shop's
    // stock as it was.
    shop.building_->shopHarvest_.Add(static_cast<int16_t>(command[C::HARVEST]));
    shop.building_->buildWorker_ = NO;
    return DONE;
}

}  // namespace

Outcome FindHarvestIcon(Human& human, Command& command) {
    using C = FindHarvestIconCommand;
    command[C::FRAMES]++;
    // Ends the command before the work cell and its building are used below.
    if (human.CheckWorkChip()) return DONE;
    if (command[C::STEP] == C::SPARKLING) {
        // The counter is 0 at this moment, so the drop needs no reset.
        if (PlayEffect(command[C::COUNTER], RESEFFECT_SEB_KIRAMEKI)) command[C::STEP] = C::ICON_DROPS;
        return WAITS;
    }
    if (++command[C::COUNTER] <= 20) return WAITS;
    Building& building = *human.GetWorkChip()->building_;
    if (!AppData::CheckLength(building.GetModel().harvest_, command[C::RESERVE])) return DONE;  // a damaged save's
    // The icon is an index into the model's harvest_, and the reserve is the harvest found at that
    // index; the two belong together.
    building.harvestIcon_ = static_cast<int8_t>(command[C::RESERVE]);
    building.reserveHarvest_ = static_cast<int8_t>(building.GetModel().GetHarvest(command[C::RESERVE]));
    return DONE;
}

// Picking the harvest.
Outcome PlaceAnime(Human& human, Command& command) {
    using C = PlaceAnimeCommand;
    if (human.CheckWorkChip()) return DONE;
    Building& building = *human.GetWorkChip()->building_;
    switch (command[C::STEP]) {
        case C::STARTING:
            human.workerSeb_ = GetHarvetstSeb(human, command[C::TOOL]);
            human.workerFrame_ = 0;
            command[C::STEP] = C::PICKING;
            return WAITS;
        case C::PICKING:
            if (!PlayWorkToEnd(human)) return WAITS;
            // The icon can have gone while the work was playing; then there is nothing to pick.
            if (building.harvestIcon_ == -1) return DONE;
            // Kept in the command, as the next step clears the building's icon while the drawing
            // still needs it.
            command[C::ICON] = building.harvestIcon_;
            command[C::STEP] = C::ICON_RISES;
            command[C::COUNTER] = 0;
            return WAITS;
        case C::ICON_RISES:
            building.harvestIcon_ = -1;
            if (++command[C::COUNTER] <= 10) return WAITS;
            command[C::STEP] = C::SPARKLING;
            command[C::COUNTER] = 0;
            return WAITS;
        default:
            return PlayEffect(command[C::COUNTER], RESEFFECT_SEB_GET_EFFECT) ? DONE : WAITS;
    }
}

bool PlayWorkToEnd(Human& human) {
    // Stops on the last frame instead of going past it: with five frames, the fifth call from
    // frame 0 returns true.
    if (human.workerSeb_ == -1 || human.workerFrame_ + 1 >= human.GetSebFrames(human.workerSeb_)) return true;
    human.workerFrame_++;
    return false;
}

Outcome GainHarvest(Human& human, Command& command) {
    enum { PURSE = 1, AMOUNT, ITEM, LINE, STEP };
    enum { STARTING, JUMPING, GAINED };
    if (command[STEP] == STARTING) {
        SetHarvestSigns(human.workGetEffect_, command[PURSE], command[AMOUNT], command[ITEM], command[LINE]);
        command[STEP] = JUMPING;
        return WAITS;
    }
    // After the gain one more call comes here and ends the command, as the step is GAINED by then.
    if (command[STEP] != JUMPING || human.workGetEffect_.IsEmpty()) return DONE;
    if (!JumpHarvestSigns(human.workGetEffect_)) return WAITS;
    // The signs show for any purse, but only those from FOOD up to END bring research points.
    if (command[PURSE] >= Player::FOOD && command[PURSE] < Player::END) {
        AppData::GetInstance().player_->AddResearchPoint(Player::RESEARCH_ADD_HARVEST, command[PURSE], command[AMOUNT]);
    }
    human.workGetEffect_.Clear();
    command[STEP] = GAINED;
    return WAITS;
}

// The work cell is the shop by now.
Outcome CarryHarvest(Human& human, Command& command) {
    using C = CarryHarvestCommand;
    // Without its shop the carrier gives up its plans and goes home, whatever step it was in.
    if (human.CheckWorkChip()) {
        human.DropPlans();
        human.GoHome();
        return DONE;
    }
    const Ref<MapChip> shop = human.GetWorkChip();
    const auto [fieldX, fieldY] = Map::GetCellCenter(command[C::ORG_X], command[C::ORG_Y]);
    switch (command[C::STEP]) {
        case C::FETCHING:
            if (!human.Move({fieldX, fieldY})) return WAITS;
            human.shopHarvest_ = command[C::HARVEST];
            command[C::STEP] = C::LEAVING;
            command[C::COUNTER] = 0;
            return WAITS;
        case C::LEAVING:
            if (!human.Move({fieldX, fieldY + Human::humanMoveOffset_})) return WAITS;
            // Set before the route goes in, so that this command goes on with PASSING after the
            // walk to the shop. The counter is still 0 from the step before.
            command[C::STEP] = C::PASSING;
            human.InsertCommandMoveRoute(shop->GetCenter()[0], shop->GetCenter()[1]);
            return WAITS;
        case C::PASSING:
            // Set anew in each call, which holds the pose while the goods are passed.
            human.overwriteSeb_ = RESBODY_SEB_PASS;
            human.dir_ = Human::DIR_LEFT;
            human.frame_ = 0;
            if (++command[C::COUNTER] <= 10) return WAITS;
            // The goods leave the carrier's hands here, but reach the stock only at the end of
            // StockShop.
            human.shopHarvest_ = -1;
            command[C::STEP] = C::SHOWING;
            command[C::COUNTER] = 0;
            return WAITS;
        default:
            return StockShop(human, command, *shop);
    }
}

}  // namespace sorel::game::humans
