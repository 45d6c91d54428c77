/*
 * Carries out the guests' visits a step per call, with the Outcome telling whether a command is
 * finished or wants calling again. VisitQueueWait walks a guest to its place and moves the line
 * up, and VisitHotel lets time pass before PayAt inserts the money commands. The balance changes
 * only when those commands run. Guests at the same chip form one line through their
 * visitQueueIndex_, so changing one index affects the others.
 */
#include "game/ids/Balloons.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Harvest.h"
#include "game/state/data/VehicleModel.h"
#include "graphics/Graphics.h"

// The commands of guests: queueing, staying and paying.
namespace sorel::game {
namespace {

constexpr int MONEY_POPUP_HEIGHT = 32;

bool IsLeaving(const Human& guest) { return guest.state_ == Human::GUEST_STATE_RETURN_ISLAND; }

// The chip must still have the model the guest came for, so a replaced building no longer counts,
// nor does one under construction. A chip without a building passes, which is why GetVisitedChip
// tests building_ itself.
bool IsStillThere(const Human& guest, const Ref<MapChip>& chip) {
    return chip && chip->GetModelID() == guest.visitModelID_ && !(chip->building_ && chip->building_->IsBuild());
}

// True on arrival.
bool WalkToPlace(Human& guest) {
    const AppData& apdat = AppData::GetInstance();
    // The target is worked out anew on each call, so lowering visitQueueIndex_ is enough to make a
    // guest walk up.
    auto [x, y] = AppData::GetVisitOrderPosition(guest.visitChipAx_, guest.visitChipAy_, guest.visitQueueIndex_,
                                                 guest.visitQueueDir_);
    if (IsLeaving(guest) &&
        apdat.vehicleList_[guest.guestVehicleModelID_].moveType_ == VehicleModel::MOVE_TYPE_RAILROAD) {
        y -= Human::humanMoveOffset_;  // on the platform
    }
    return guest.Move({x, y});
}

// Moves the line up by one when nobody holds the place ahead. With places 0, 2 and 3, the guest at
// 2 goes to 1 and the one at 3 to 2. Must not be called for place 0, which would become -1, the
// mark for having no place.
void CloseGap(Human& guest) {
    const Vector<Ref<Human>>& guests = AppData::GetInstance().humans_[HUMAN_GUEST];
    const int place = guest.visitQueueIndex_;
    const auto isInLine = [&](const Human& other) {
        return other.visitChipAx_ == guest.visitChipAx_ && other.visitChipAy_ == guest.visitChipAy_;
    };
    for (const Ref<Human>& other : guests) {
        if (isInLine(*other) && other->visitQueueIndex_ == place - 1) return;
    }
    for (const Ref<Human>& other : guests) {
        if (isInLine(*other) && other->visitQueueIndex_ > place) other->visitQueueIndex_--;
    }
    guest.visitQueueIndex_--;
}

}  // namespace

Ref<MapChip> Human::GetVisitedChip() const {
    const Ref<MapChip> chip = GetUnderChip();
    return IsStillThere(*this, chip) && chip->building_ ? chip : nullptr;
}

// Each goes in front of the one before: the harvest is paid first.
void Human::PayAt(MapChip& chip) {
    Building& shop = *chip.building_;
    // The script ends up with the harvest money, a wait of 30 and then the guest price. The chip
    // needs a building, as GetVisitedChip ensures.
    InsertCommandAddMoney(shop.GetGuestPrice());
    if (shop.shopHarvest_.IsEmpty()) return;
    InsertCommandwait(30);
    InsertCommandHarvestMoney(shop.shopHarvest_[0]);
    // One payment sells one harvest, which leaves the shop now, before its money command has run.
    shop.shopHarvest_.RemoveElementAt(0);
}

namespace humans {

Outcome VisitQueue(Human& human, Command& command) {
    enum { X = 1, Y };
    human.SetVistQueue(command[X], command[Y]);
    return DONE_FOR_NOW;
}

Outcome VisitQueueWait(Human& human) {
    // Checked on every call, so a building that goes away during the walk or the wait sends the
    // guest off.
    if (!IsStillThere(human, human.map_->GetAryMapChip(human.visitChipAx_, human.visitChipAy_))) {
        human.ReturnVisitQueue();
        return DONE_FOR_NOW;
    }
    // The guest joins behind the last one: if the last place is 2, it gets 3.
    if (human.visitQueueIndex_ == -1) {
        human.visitQueueIndex_ =
            AppData::GetInstance().GetVisitLastLineQueueIndex(HUMAN_GUEST, human.visitChipAx_, human.visitChipAy_) + 1;
    }
    // Places run from 0 to GUEST_QUEUE_MAX - 1. Guests on their way off the island are exempt, so
    // they can queue beyond that.
    if (!IsLeaving(human) && human.visitQueueIndex_ >= Building::GUEST_QUEUE_MAX) {
        human.SetFukidashi(BALLOON_MANINKA, 40);
        human.ReturnVisitQueue();
        return DONE_FOR_NOW;
    }
    if (!WalkToPlace(human)) return WAITS;

    human.dir_ = (human.visitQueueDir_ + 2) % 4;  // towards the building
    // The guest in front stays there and asks again on the next call until ArriveVisitQueue
    // accepts it.
    if (human.visitQueueIndex_ == 0) return human.ArriveVisitQueue() ? DONE : WAITS;
    CloseGap(human);
    return WAITS;
}

Outcome VisitHotel(Human& human, Command& command) {
    enum { STARTED = 1, COUNTER };
    const Ref<MapChip> hotel = human.GetVisitedChip();
    if (!hotel) return DONE;
    if (command[STARTED] == 0) {
        command[STARTED] = 1;
        command[COUNTER] = 0;
        return WAITS;
    }
    // Pays on the 51st call after the starting one. If the hotel goes away before that, the stay
    // ends unpaid.
    if (++command[COUNTER] <= 50) return WAITS;
    human.PayAt(*hotel);
    return DONE;
}

Outcome AddMoney(Human& human, Command& command) {
    enum { MONEY = 1 };
    AppData& apdat = AppData::GetInstance();
    const auto [x, y] = human.GetPosition();
    apdat.player_->AddMoney(Player::MONEY_TYPE_GUEST, command[MONEY]);
    apdat.AddEffAddMoney(command[MONEY], x, y - MONEY_POPUP_HEIGHT, Graphics::ANCHOR_CENTER);
    return DONE;
}

Outcome AddHarvestMoney(Human& human, Command& command) {
    enum { HARVEST = 1 };
    AppData& apdat = AppData::GetInstance();
    const auto [x, y] = human.GetPosition();
    const int price = apdat.harvestList_[command[HARVEST]].price_;
    apdat.player_->AddMoney(Player::MONEY_TYPE_GUEST, price);
    apdat.AddEffAddHarvestMoney(command[HARVEST], price, x, y - MONEY_POPUP_HEIGHT, Graphics::ANCHOR_CENTER);
    return DONE;
}

}  // namespace humans
}  // namespace sorel::game
