// The moves of an event. Each changes the world at once, gives a window to show, or both.
#include "base/runtime/Config.h"
#include "game/ids/ResEvent.h"
#include "game/island/map/WorldMap.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Island.h"
#include "game/state/data/Research.h"
#include "game/state/data/VehicleModel.h"
#include "game/state/events/DelayEvent.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

namespace {

using Line = Array<int>;
enum { KIND, A, B, C };  // places in a line

// The kind stored with the message picks the window. Any other kind gives null, and the script
// runs on without showing anything.
Ref<SubForm> ShowMessage(int message, const std::string& rep) {
    enum { ROAD_OPENED = 3, RAILWAY_OPENED = 4 };
    switch (FixEvent::GetMessage(message).kind) {
        case RESEVENT_SET_GOOD_NEWS:
        case RESEVENT_SET_BAD_NEWS:
            return SubForm::MakeEvent(message, rep);
        case ROAD_OPENED:
            return SubForm::CreateOpenRoadEvent(message, SubForm::GAME_EVENT_MODE_OPEN_ROAD, {});
        case RAILWAY_OPENED:
            return SubForm::CreateOpenRoadEvent(message, SubForm::GAME_EVENT_MODE_OPEN_RAIL_ROAD, {});
        default:
            return nullptr;
    }
}

void TurnIntoBuildingLand(AppData& apdat, Area& area) {
    // The flag is set before the map info and the picture are renewed, so that both can take it
    // into account.
    area.forceBreak_ = YES;
    apdat.player_->UpdataMapInfo();
    apdat.frmGame_->ResetOffscreen();
    if (Config::DEBUG) Log::Info(area.name_ + ":break");
}

// Gives experience point by point until AddExp answers true, which counts as one level. With
// levels = 2 that happens twice. At LV_MAX the inner loop doesn't start, so it can't run forever
// there; a count of 0 or less changes nothing.
void RaiseLevel(Area& area, int levels) {
    for (int i = 0; i < levels; i++) {
        while (area.lv_ < Area::LV_MAX && !area.AddExp(1)) {
        }
    }
}

// Raises the number of open places and reveals at most one guest within them. If it goes from 2 to
// 3 and guests 0 and 1 are found, guest 2 is revealed; if guest 1 was still unknown, it is guest 1
// instead. Null when all within the number are already found.
Ref<SubForm> AddGuest(Island& island, int message) {
    island.addGuestNum_++;
    const Vector<Ptr<Character>> guests = island.GetGuest();
    // The number may grow past the list, so the smaller of the two bounds the index.
    for (int i = 0; i < std::min(island.addGuestNum_, guests.Size()); i++) {
        if (guests[i]->find_ != NO) continue;
        guests[i]->find_ = YES;
        return SubForm::CreateFindGuest(message, guests[i]->id_);
    }
    return nullptr;
}

// The level is a reference to the island's own field and stays raised even if no model fits. From
// 0 it goes to 1, and the first model of this move type with lv_ 1 is announced. Without one the
// answer is null and the script runs on.
Ref<SubForm> NextVehicle(const AppData& apdat, const Island& island, int& level, int moveType, int message) {
    level++;
    for (const VehicleModel& model : apdat.vehicleList_) {
        if (model.moveType_ == moveType && model.lv_ == level) {
            return SubForm::CreateVehicleLvup(message, model.id_, island.GetName());
        }
    }
    return nullptr;
}

// The moves whose first value is an island.
Ref<SubForm> ChangeIsland(AppData& apdat, const Line& line) {
    // The index is read before the kind is looked at, so only kinds with an island at A may be
    // sent here.
    Island& island = apdat.islandList_[line[A]];
    switch (line[KIND]) {
        case FixEvent::EVENT_TYPE_RELEASE_HIDE:
            island.hide_ = NO;
            break;
        case FixEvent::EVENT_TYPE_RELEASE_SEA_HIDE:
            // Only makes the window; hide_ is not changed here.
            return SubForm::CreateFindIsland(apdat.worldMap_->GetParentChip(island));
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_OK:
            island.investOk_[line[B]] = YES;
            break;
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_GUEST:
            return AddGuest(island, line[B]);
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_MOVE:
            island.addGuestMove_++;
            break;
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_SHIP_OK:
            // Opening a route sets its level to 0, whatever it was. The level-up moves count on
            // from there, so the first of them looks for a model of level 1.
            island.visitShipLv_ = 0;
            island.AddNewVehicle(VehicleModel::MOVE_TYPE_SEA);
            break;
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_ROAD_OK:
            island.visitCarLv_ = 0;
            // Unlike the sea and sky routes, this one adds no vehicle here and hands the window
            // the ids of both ends.
            return SubForm::CreateOpenRoad(SubForm::OPEN_ROAD_TYPE_CAR, island.eventClientID_, island.id_);
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_RAILROAL_OK:
            island.visitTrainLv_ = 0;
            return SubForm::CreateOpenRoad(SubForm::OPEN_ROAD_TYPE_TRAIN, island.eventClientID_, island.id_);
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_SKY_OK:
            island.visitSkyLv_ = 0;
            island.AddNewVehicle(VehicleModel::MOVE_TYPE_SKY);
            return SubForm::CreateOpenRoadEvent(line[B], SubForm::GAME_EVENT_MODE_OPEN_SKY_ROAD, island.GetName());
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_CAR_LV_UP:
            return NextVehicle(apdat, island, island.visitCarLv_, VehicleModel::MOVE_TYPE_ROAD, line[B]);
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_TRAIN_LV_UP:
            return NextVehicle(apdat, island, island.visitTrainLv_, VehicleModel::MOVE_TYPE_RAILROAD, line[B]);
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_SKY_LV_UP:
            return NextVehicle(apdat, island, island.visitSkyLv_, VehicleModel::MOVE_TYPE_SKY, line[B]);
    }
    return nullptr;
}

// With a message it is the window that pays, when the player confirms it.
Ref<SubForm> Gain(AppData& apdat, const Line& line) {
    // A missing count and one below 1 both mean 1: the lines {kind, 5} and {kind, 5, 0} each give
    // one piece of entry 5.
    const int count = line.Length() > B ? std::max(1, line[B]) : 1;
    // Leaves before the switch, so that the goods aren't given here as well as by the window. A -1
    // at C stands for no message.
    if (line.Length() > C && line[C] != -1) return SubForm::CreateGetEvent(line[C], line[KIND], line[A], count);
    switch (line[KIND]) {
        case FixEvent::EVENT_TYPE_GET_CHIP:
            apdat.chipModel_[line[A]].Add(count);
            break;
        case FixEvent::EVENT_TYPE_GET_ITEM:
            apdat.consList_[line[A]].Add(count);
            break;
        case FixEvent::EVENT_TYPE_GET_EQUIP:
            apdat.equipList_[line[A]].Add(count);
            break;
        default:
            // Of the kinds that Move sends here only the points are left. For them A is the sort
            // of point and count the amount.
            apdat.player_->AddResearchPoint(Player::RESEARCH_ADD_OTHER, line[A], count);
    }
    return nullptr;
}

// The message stands at B, one place earlier than in Gain, and the length alone decides. A line of
// two cells pays at once and queues a popup; a longer one leaves the amount to the window.
Ref<SubForm> GainMoney(AppData& apdat, const Line& line) {
    if (line.Length() > B) return SubForm::CreateMoneyGetEvent(line[B], line[A]);
    apdat.AddPopup(Language::LT("<0>Ｇ入手しました", AppData::CommaSeparate(line[A])));
    apdat.player_->AddMoney(Player::MONEY_TYPE_OTHER, line[A]);
    return nullptr;
}

// Carries out one line. Null means that there is nothing to show, not that the script is over. A
// kind without a case also gives null, so such a line is passed over.
Ref<SubForm> Move(AppData& apdat, DelayEvent& ev, const Line& line) {
    switch (line[KIND]) {
        case FixEvent::EVENT_TYPE_TALK:
            return SubForm::MakeTalkForm(line[A], ev.charType_, ev.charIndex_, ev.GetRep());
        case FixEvent::EVENT_TYPE_DELAY:
            // Only notes the wait in the cursor, where it is saved too; ExeEvent does the
            // stopping.
            ev.delayFrame_ = line[A];
            break;
        case FixEvent::EVENT_TYPE_NEWS:
            return SubForm::MakeNews(line[A], ev.GetRep());
        case FixEvent::EVENT_TYPE_EV_MSG:
            return ShowMessage(line[A], ev.GetRep());
        case FixEvent::EVENT_TYPE_RESCUE_EVENT:
            return SubForm::CreateRescueEvent(line[A], line[B]);

        case FixEvent::EVENT_TYPE_AREA_OPEN:
            return SubForm::CreateFindArea(&apdat.areaList_[line[A]]);
        case FixEvent::EVENT_TYPE_AREA_REMOVE:
            TurnIntoBuildingLand(apdat, apdat.areaList_[line[A]]);
            break;
        case FixEvent::EVENT_TYPE_AREA_LV_UP:
            RaiseLevel(apdat.areaList_[line[A]], line[B]);
            break;
        case FixEvent::EVENT_TYPE_COURSE_OPEN:
            apdat.courseList_[line[A]].hide_ = NO;
            break;
        case FixEvent::EVENT_TYPE_RESEARCH:
            apdat.researchList_[line[A]].find_ = YES;
            break;

        case FixEvent::EVENT_TYPE_RELEASE_HIDE:
        case FixEvent::EVENT_TYPE_RELEASE_SEA_HIDE:
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_OK:
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_GUEST:
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_MOVE:
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_SHIP_OK:
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_ROAD_OK:
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_CAR_LV_UP:
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_RAILROAL_OK:
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_TRAIN_LV_UP:
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_SKY_OK:
        case FixEvent::EVENT_TYPE_ISLAND_INVEST_ADD_SKY_LV_UP:
            return ChangeIsland(apdat, line);

        case FixEvent::EVENT_TYPE_SHOP_LV_UP_EQUIP:
            apdat.player_->shoppingEquipLv_++;
            break;
        case FixEvent::EVENT_TYPE_SHOP_LV_UP_ITEM:
            apdat.player_->shoppingItemLv_++;
            break;
        case FixEvent::EVENT_TYPE_SHOP_LV_UP_MAPCHIP:
            apdat.player_->shoppingChipLv_++;
            break;

        case FixEvent::EVENT_TYPE_GET_CHIP:
        case FixEvent::EVENT_TYPE_GET_ITEM:
        case FixEvent::EVENT_TYPE_GET_EQUIP:
        case FixEvent::EVENT_TYPE_GET_POINT:
            return Gain(apdat, line);
        case FixEvent::EVENT_TYPE_GET_MONEY:
            return GainMoney(apdat, line);
    }
    return nullptr;
}

}  // namespace

// Runs lines until one gives a window, a wait begins or the script is over. The caller can tell
// the last two apart by ev.IsEnd(). All progress lies in the cursor, so each call goes on where
// the previous one stopped.
Ref<SubForm> FixEvent::ExeEvent(DelayEvent& ev, bool delay) {
    // Counts first and tests afterwards: after a wait of 3 the calls with delay see 2, 1 and 0,
    // and the third one goes on with the script.
    if (delay) ev.delayFrame_--;
    if (ev.IsEnd() || ev.delayFrame_ > 0) return nullptr;
    // Without a wait the countdown has just made this -1; it is put back so that a running cursor
    // doesn't drift further below 0.
    ev.delayFrame_ = 0;

    // The script is found through the cursor's id, which serves as the index in eventList_. The
    // cursor holds no pointer to it, and can therefore be saved and loaded.
    const Script& script = apdat_->eventList_[ev.eventID_].moveScript_;
    while (ev.exeLine_ < script.Length()) {
        const int index = ev.exeLine_++;
        const Line& line = script[index];
        try {
            if (const Ref<SubForm> window = Move(*apdat_, ev, line)) return window;
        } catch (const std::exception& error) {
            // An empty line has no kind to read, so -1 is logged for it. The error is passed on
            // after that.
            Log::Info(fmt::format("err scr={} line={}", line.empty() ? -1 : line[KIND], index), error);
            throw;
        }
        // A wait gives no window, so without this test the next line would run in the same call.
        if (line[KIND] == EVENT_TYPE_DELAY) return nullptr;
    }
    // Reached only by running past the last line. If that line gave a window or a wait, the cursor
    // ends in a later call; an empty script ends in the first.
    ev.End();
    return nullptr;
}

}  // namespace sorel::game
