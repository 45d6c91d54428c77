/*
 * Carries out a person's labour at a work cell. Each call of Work confirms the cell, adds progress
 * to its building and then announces a harvest, takes it or tires the worker. Announcing and
 * taking mostly queue further script commands, so their effects come later and in the order of
 * queueing. The returned Outcome tells the script whether the command goes on in the next step or
 * has ended.
 */
#include <algorithm>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Harvest.h"
#include "game/state/data/Survival.h"

namespace sorel::game::humans {
namespace {

constexpr int RIPE_RATIO = 80;  // of a cell's progress, in percent

// Nothing else is done in this step; the next one plans afresh.
Outcome Abort(Human& human, const char* reason) {
    if (Config::DEBUG) Log::Info(reason);
    // The cell is given up along with the script, as the commands still queued were planned for
    // this work.
    human.ClearWork();
    human.ClearScript();
    return DONE_FOR_NOW;
}

void StepAside(Human& human, const MapChip& chip) {
    human.AddCommandMove(chip.GetCenter(WORK_OFFSET_X, 0));
    human.AddCommandRotate(Human::DIR_DOWN);
    human.AddCommandWait(5);
}

void StepBack(Human& human, const MapChip& chip) {
    human.AddCommandMove(chip.GetCenter(0, Human::humanMoveOffset_));
    human.AddCommandKyoroKyoro(50);
}

void AnnounceHarvest(Human& human, const MapChip& chip) {
    StepAside(human, chip);
    human.AddCommandFindHarvestIcon(chip.GetModel().GetHarvestReserve());
    StepBack(human, chip);
}

// The dearest shop beside the work cell that could sell the harvest.
Ref<MapChip> GetCircleShop(const Human& human) {
    // Without a shop the harvest is taken on the spot, which is therefore what happens for
    // everyone but residents, and for them until the event flag is set.
    if (human.type_ != Human::TYPE_RESIDENT) return nullptr;
    if (!AppData::GetInstance().player_->CheckEventFlag(Player::FLAG_SHOP_HARVEST_OK)) return nullptr;
    Ref<MapChip> best;
    for (int dy = -1; dy <= 1; dy++) {
        for (int dx = -1; dx <= 1; dx++) {
            const Ref<MapChip>& chip = human.map_->GetAryMapChip(human.workX_ + dx, human.workY_ + dy);
            if ((dx == 0 && dy == 0) || !chip || !chip->building_) continue;
            const Building& shop = *chip->building_;
            if (shop.IsBuild() || shop.buildWorker_ == YES || !shop.IsShopChip() || !shop.IsShopHarvestEmpty())
                continue;
            // The strict comparison keeps the first of equally dear shops, counted row by row from
            // the upper left.
            if (!best || shop.GetGuestPrice() > best->building_->GetGuestPrice()) best = chip;
        }
    }
    return best;
}

// Needs harvestIcon_ to be set: at -1 it would index outside the harvest table.
int GetRipeHarvestID(const MapChip& chip) {
    return chip.GetModel().harvest_[chip.building_->harvestIcon_][ChipModel::HARVEST_ID];
}

void CarryToShop(Human& human, const MapChip& field, MapChip& shop) {
    // The harvest ID has to be read before the icon is cleared in the next line. The claim then
    // moves workX_ and workY_ to the shop, so later checks of the work cell look at the shop and
    // no longer at the field.
    human.AddCommandCarryHarvest(GetRipeHarvestID(field), field.GetAX(), field.GetAY());
    field.building_->harvestIcon_ = -1;
    human.ClaimWorkChip(shop);
}

// The least and the most that a resident's tool adds to each amount.
std::array<int, 2> GetHarvestAdd(const Human& human, int tool) {
    if (tool == -1 || human.type_ != Human::TYPE_RESIDENT) return {0, 0};
    return AppData::GetInstance().survivalList_[tool].GetHarvestAdd();
}

void HarvestOnTheSpot(Human& human, const MapChip& chip) {
    const int tool = chip.GetModel().useSurvivalItem_;
    StepAside(human, chip);
    human.AddCommandPlaceAnime(tool);
    const auto [least, most] = GetHarvestAdd(human, tool);
    const Harvest& harvest = AppData::GetInstance().harvestList_[GetRipeHarvestID(chip)];
    int purse = 0, line = 0;
    for (const std::optional<int> amount : harvest.GetHarvest(chip.building_->reserveHarvest_)) {
        if (amount) human.AddCommandHarvest(purse, *amount + AppData::GetRand(least, most), -1, line++);
        purse++;
    }
    human.AddCommandWorkChipFrameReset();
    human.AddCommandResetWorkerseb();
    StepBack(human, chip);
    human.AddCommandHarvestAllEnd();
}

void TakeHarvest(Human& human, const MapChip& chip) {
    // Growth starts over whichever way the harvest leaves the field.
    chip.building_->workProgressNow_ = 0;
    if (const Ref<MapChip> shop = GetCircleShop(human)) {
        CarryToShop(human, chip, *shop);
    } else {
        HarvestOnTheSpot(human, chip);
    }
}

}  // namespace

// Costs one point on every even count and stops at 0.
void Toil(Human& human, int time) {
    if (time % 2 == 0) human.moveHP_ = std::max(human.moveHP_ - 1, 0);
}

Outcome Work(Human& human, Command& command) {
    enum { TIME = 1 };
    // True means the cell is lost. The chip and building used without a check further down rely on
    // this test having passed.
    if (human.CheckWorkChip()) return Abort(human, "仕事中断");
    const int time = --command[TIME];
    const Ref<MapChip> chip = human.GetWorkChip();
    Building& building = *chip->building_;
    // Comes before the harvest test, because training there does not depend on a harvest.
    if (chip->GetModel().CheckType(ChipModel::TYPE_DOJO)) {
        human.AddCommandDojo();
        return DONE;
    }
    if (!building.CheckHarvest()) return Abort(human, "仕事中断:収穫できない");

    const auto [seb, frame] = GetLookSeb(human, time);
    human.workerSeb_ = seb;
    human.workerFrame_ = frame;
    // Progress is kept by the building, so it outlasts this worker's command.
    building.AddWorkProgress(human.GetWorkPow());

    const int max = building.GetWorkProgressMax();
    // With a maximum of 200 the icon is announced from 160 on, and the harvest is taken from 201
    // on. The order matters: past the maximum without an icon this branch still comes first, so
    // TakeHarvest finds harvestIcon_ set.
    if (building.harvestIcon_ == -1 && AppData::GetRatio(building.workProgressNow_, max) >= RIPE_RATIO) {
        AnnounceHarvest(human, *chip);
    } else if (building.workProgressNow_ > max) {
        TakeHarvest(human, *chip);
    } else {
        Toil(human, time);
        // The count has already been lowered, so a command that starts at 10 waits for counts 9 to
        // 0 and ends at -1, having cost five points. Running out of points ends it sooner.
        if (human.moveHP_ >= 1 && time >= 0) return WAITS;
    }
    human.ClearWorkerSeb();
    return DONE;
}

Outcome WorkChipFrameReset(Human& human) {
    // The worker may have lost the cell since this was queued; then its frame is left alone.
    if (human.CheckWorkChip()) return DONE;
    const Ref<MapChip> chip = human.GetWorkChip();
    if (chip->GetModel().IsExHarvestChip()) chip->SetFrame(0);
    return DONE;
}

// A harvest at the end of a round ends the working day.
Outcome HarvestAllEndCheck(Human& human) {
    if (human.IsRoundDone()) {
        human.moveHP_ = 0;
        human.GoHome();
    }
    return DONE;
}

}  // namespace sorel::game::humans
