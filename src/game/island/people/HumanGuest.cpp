// A guest's day: shops and sights one after another, perhaps a hotel, and the queue at the port.
#include <algorithm>
#include <vector>

#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanGuestChoice.h"
#include "game/island/people/Vehicle.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/VehicleModel.h"

namespace sorel::game {

namespace {

using Model = VehicleModel;

Map& GetHomeMap() { return *AppData::GetInstance().player_->GetHomeMap(); }
// Follows guestVehicleModelID_, so the answer can change once ChangeToGroundTransport has given
// the guest another model.
int GetMoveType(const Human& guest) {
    return AppData::GetInstance().vehicleList_[guest.guestVehicleModelID_].moveType_;
}

// The history holds 16-bit coordinates, so a cell's position has to fit into them.
std::array<int16_t, 2> ToHistory(const MapChip& chip) {
    return {static_cast<int16_t>(chip.GetAX()), static_cast<int16_t>(chip.GetAY())};
}

// Goes by the cell and not by the building, so another shop on the same cell counts as chosen too.
bool HasChosen(const Human& guest, const MapChip& chip) {
    for (const auto [x, y] : guest.guestActHistory_) {
        if (x == chip.GetAX() && y == chip.GetAY()) return true;
    }
    return false;
}

// The cells that too many guests head for. Found from the guests' side, as a large island has far more shops.
class Crowds {
public:
    // Borrows the home map's list to spare an allocation for each choice. Two objects alive at
    // once would overwrite each other's cells.
    Crowds() : cells_(GetHomeMap().visitChoice_.crowded) {
        const AppData& apdat = AppData::GetInstance();
        cells_.clear();
        for (const Ref<Human>& guest : apdat.humans_[HUMAN_GUEST]) {
            const int x = guest->visitChipAx_, y = guest->visitChipAy_;
            // -1 stands for a guest without a goal. A cell that is already listed isn't counted
            // again, however many guests head for it.
            if (x == -1 || Has(x, y)) continue;
            // A cell with exactly GUEST_QUEUE_MAX guests on their way is still open; one more
            // closes it.
            if (apdat.GetGoVisitNum(HUMAN_GUEST, x, y) > Building::GUEST_QUEUE_MAX) cells_.push_back({x, y});
        }
    }

    bool IsAt(const MapChip& chip) const { return Has(chip.GetAX(), chip.GetAY()); }

private:
    bool Has(int x, int y) const { return std::ranges::count(cells_, Map::XY{x, y}) > 0; }

    std::vector<Map::XY>& cells_;
};

void ClearVisitQueue(Human& guest) {
    guest.visitModelID_ = guest.visitChipAx_ = guest.visitChipAy_ = guest.visitQueueIndex_ = -1;
    guest.visitQueueDir_ = Human::DIR_UP;
}

// --- Choosing ---

// True when it goes to a hotel.
bool EndDay(Human& guest, bool wantsBed) {
    // A bed takes three things: the wish for one, a hotel on the map and some stamina left.
    // Without any one of them the guest goes home.
    const bool stays = wantsBed && !guest.map_->hotelPos_.IsEmpty() && guest.moveHP_ >= 1;
    guest.AddCommandState(stays ? Human::GUEST_STATE_GO_HOTEL : Human::GUEST_STATE_RETURN_ISLAND);
    return stays;
}

// Shops that have island produce in stock come first.
void ChooseBuilding(Human& guest) {
    const Crowds crowds;
    auto& [crowded, stocked, others] = GetHomeMap().visitChoice_;
    // The lists belong to the map and still hold what the guest before was offered.
    stocked.Clear();
    others.Clear();
    for (const Ref<MapChip>& chip : GetHomeMap().tourPos_) {
        if (crowds.IsAt(*chip) || HasChosen(guest, *chip)) continue;
        (chip->building_->shopHarvest_.IsEmpty() ? others : stocked).Add(chip);
    }
    // The day ends when nothing is left to see or the guest has made its number of choices. One
    // that has chosen nothing so far doesn't ask for a bed.
    if ((stocked.IsEmpty() && others.IsEmpty()) || guest.guestActHistory_.Size() >= guest.guestMoveCount_) {
        EndDay(guest, !guest.guestActHistory_.IsEmpty());
        return;
    }
    // For stocked shops longCut is set, so one out of reach yields nothing and the others get
    // their turn; only among those may chance decide.
    Ref<MapChip> chosen = humans::GetVisitChip(guest, stocked, true);
    if (!chosen) chosen = humans::GetVisitChip(guest, others, false);
    if (!chosen) {
        const bool toHotel = EndDay(guest, true);
        Log::Info(toHotel ? "visit none→強制ホテル" : "visit none→強制送還");
        return;
    }
    // Noted when chosen, not on arrival, so a goal that is given up on the way isn't offered
    // again.
    guest.guestActHistory_.Add(ToHistory(*chosen));
    guest.SetVistQueue(chosen->GetAX(), chosen->GetAY());
}

// A plain search for the least distance in cells, without a look at routes or stamina. Of equally
// near hotels the first in the list wins.
void ChooseHotel(Human& guest) {
    const Crowds crowds;
    Ref<MapChip> nearest;
    for (const Ref<MapChip>& hotel : GetHomeMap().hotelPos_) {
        if (crowds.IsAt(*hotel)) continue;
        if (!nearest || humans::GetCellDistance(guest, *hotel) < humans::GetCellDistance(guest, *nearest))
            nearest = hotel;
    }
    if (!nearest) return guest.AddCommandState(Human::GUEST_STATE_RETURN_ISLAND);
    guest.guestActHistory_.Add(ToHistory(*nearest));
    guest.AddCommandVisitQueue(nearest->GetAX(), nearest->GetAY());
}

void StepInside(Human& guest) {
    guest.AddCommandMove(guest.GetCellCenter());
    guest.AddCommandVisitAction();
    // GetPosition is read now, before any of the commands runs, so the guest comes back out to the
    // spot where it stands at this moment.
    guest.AddCommandMove(guest.GetPosition());
    guest.AddCommandState(Human::GUEST_STATE_GO_VISIT);
}

// --- Leaving ---

bool IsServed(int portKind) {
    for (const Ref<Vehicle>& vehicle : Vehicle::GetFleet()) {
        if (vehicle->GetModel().GetPortType() == portKind) return true;
    }
    return false;
}

// Aircraft take nobody back, so their guests leave from the nearest port at which something else calls.
bool ChangeToGroundTransport(Human& guest) {
    const auto [x, y] = guest.GetPosition();
    int least = INT_MAX, portKind = ChipModel::VEHICLE_PORT_NONE;
    for (int kind = 0; kind < guest.map_->ports_.Length(); kind++) {
        if (kind == ChipModel::VEHICLE_PORT_HELIPORT || !IsServed(kind)) continue;
        for (const Ref<MapChip>& port : guest.map_->ports_[kind]) {
            const int dx = port->GetDrawX() - x, dy = port->GetDrawY() - y;
            // Squares are enough for comparing: 30 across and 40 down give 2500. Of equally near
            // ports the first stays.
            if (dx * dx + dy * dy >= least) continue;
            least = dx * dx + dy * dy;
            portKind = kind;
            guest.homeX_ = port->GetAX();
            guest.homeY_ = port->GetAY();
        }
    }
    // The first model for that kind of port will do: Board compares only its way of moving with
    // that of the vehicles that call.
    for (const Model& model : AppData::GetInstance().vehicleList_) {
        if (model.GetPortType() != portKind) continue;
        guest.guestVehicleModelID_ = model.id_;
        return true;
    }
    return false;
}

// The side on which the queue for the vehicle forms.
int GetBoardingSide(const Human& guest) {
    if (GetMoveType(guest) == Model::MOVE_TYPE_ROAD) return Human::DIR_RIGHT;
    if (GetMoveType(guest) != Model::MOVE_TYPE_SEA) return Human::DIR_UP;
    // For a ship the queue forms on the first side of the wharf that is land. The index is
    // returned as a direction, so the order of Model::angle has to agree with the DIR values.
    for (int dir = 0; dir < Model::angle.Length(); dir++) {
        const Ref<MapChip>& neighbor =
            guest.map_->GetAryMapChip(guest.homeX_ + Model::angle[dir][0], guest.homeY_ + Model::angle[dir][1]);
        // Beyond the edge of the map there is no cell, and such a side is passed over.
        if (neighbor && !neighbor->IsWater()) return dir;
    }
    return Human::DIR_UP;
}

// A ship lies beside the wharf, opposite the queue; buses and trains stand on their stop.
bool Board(const Human& guest) {
    const int moveType = GetMoveType(guest);
    // If the queue's side is the offset (1, 0) and the wharf is at (10, 5), the ship is looked for
    // at (9, 5). For other vehicles the offset is zero.
    const auto [dx, dy] = moveType == Model::MOVE_TYPE_SEA ? AppData::DIRECT1[guest.visitQueueDir_] : Map::XY{};
    for (const Ref<Vehicle>& vehicle : Vehicle::GetFleet()) {
        if (vehicle->GetModel().moveType_ != moveType) continue;
        // TakeAboard is asked only of a vehicle that stands at the right place; if it refuses, the
        // search goes on to the next.
        if (vehicle->IsQueueingAt(guest.homeX_ - dx, guest.homeY_ - dy) && vehicle->TakeAboard()) return true;
    }
    return false;
}

}  // namespace

Ref<Human> Human::MakeGuest(Map& home, int character) {
    const Human newcomer(TYPE_GUEST, character);
    if (home.formerGuests_.IsEmpty()) return MakeRef<Human>(newcomer);
    const Ref<Human> guest = home.formerGuests_.LastElement();
    // Taken from the end, so no other element has to move. The reference above keeps the guest
    // alive after its removal.
    home.formerGuests_.RemoveElementAt(home.formerGuests_.Size() - 1);
    *guest = newcomer;  // a copy, so that the lists keep their memory
    return guest;
}

void Human::DropGuest(Map& home, Ref<Human> guest) {
    // The parameter itself counts as one, so the caller has to hand over its reference; if it
    // keeps one, the guest isn't stored for reuse.
    if (guest.Shared().use_count() > 1) return;  // somebody still looks at it
    guest->ClearScript();
    guest->SetMap(nullptr);  // or the two would keep each other
    home.formerGuests_.Add(std::move(guest));
}

// Turns the present state into commands, which in turn set the next state. Visits alternate
// between GO_VISIT and VISIT until EndDay picks GO_HOTEL or RETURN_ISLAND; a stay at the hotel
// also ends in RETURN_ISLAND, and boarding leads to DEAD, which falls to the default and removes
// the guest.
void Human::ControlGuest() {
    switch (state_) {
        case GUEST_STATE_GO_VISIT:
            return ChooseBuilding(*this);
        case GUEST_STATE_VISIT:
            return StepInside(*this);
        case GUEST_STATE_GO_HOTEL:
            return ChooseHotel(*this);
        case GUEST_STATE_HOTEL:
            AddCommandVisitHotel();
            return AddCommandState(GUEST_STATE_RETURN_ISLAND);
        case GUEST_STATE_RETURN_ISLAND:
            return AddCommandVisitQueue(homeX_, homeY_);
        default:
            return AddCommandRemove();
    }
}

void Human::SetVistQueue(int x, int y) {
    // Comes first, as it resets the queue's direction, which the way home sets anew below.
    ClearVisitQueue(*this);
    if (state_ == GUEST_STATE_RETURN_ISLAND) {
        // A guest that came by air needs another way home before the port is read. If there is
        // none, it goes straight to DEAD and is removed without a queue.
        if (GetMoveType(*this) == Model::MOVE_TYPE_SKY && !ChangeToGroundTransport(*this)) {
            return AddCommandState(GUEST_STATE_DEAD);
        }
        // The x and y passed in may be those of the old port, as ChangeToGroundTransport can have
        // replaced it.
        x = homeX_;
        y = homeY_;
        visitQueueDir_ = GetBoardingSide(*this);
    }
    visitChipAx_ = x;
    visitChipAy_ = y;
    // Without a cell at that place the model stays at -1 from the clearing above.
    if (const Ref<MapChip>& chip = map_->GetAryMapChip(x, y)) visitModelID_ = chip->GetModelID();
    const auto [centerX, centerY] = Map::GetCellCenter(x, y);
    MoveStart(centerX, centerY, 0, 0);
    AddCommandVisitQueueWait();
}

// True when the guest is done with the queue. Only one that waits for a vehicle can get false, and
// then it keeps its place.
bool Human::ArriveVisitQueue() {
    MoveHPMax();
    switch (state_) {
        case GUEST_STATE_GO_VISIT:
            AddCommandState(GUEST_STATE_VISIT);
            return true;
        case GUEST_STATE_GO_HOTEL:
            AddCommandState(GUEST_STATE_HOTEL);
            return true;
        case GUEST_STATE_RETURN_ISLAND:
            if (!Board(*this)) return false;
            AddCommandState(GUEST_STATE_DEAD);
            return true;
        default:
            AddCommandState(GUEST_STATE_RETURN_ISLAND);
            return true;
    }
}

void Human::ReturnVisitQueue() {
    // Read before the new state is given. A guest that was after a bed goes home, any other looks
    // for a new goal.
    const bool wantedBed = state_ == GUEST_STATE_GO_HOTEL || state_ == GUEST_STATE_HOTEL;
    ClearVisitQueue(*this);
    // Has to come before the new state's command, which it would wipe out otherwise.
    ClearScript();
    AddCommandState(wantedBed ? GUEST_STATE_RETURN_ISLAND : GUEST_STATE_GO_VISIT);
}

bool Human::VisitAction(Command& command) {
    // Slot 0 holds the command's code, so the command's own values start at 1.
    enum { STEP = 1, COUNTER = 4 };
    enum { ENTERING, STAYING, PAID };
    constexpr int STAY = 30;
    const Ref<MapChip> shop = GetVisitedChip();
    // True ends the visit. If the shop is gone before the guest has paid, it leaves without
    // paying.
    if (!shop || command[STEP] >= PAID) return true;
    if (command[STEP] == ENTERING) {
        command[COUNTER] = 0;
        command[STEP] = STAYING;
    } else if (++command[COUNTER] > STAY) {
        PayAt(*shop);
        command[STEP] = PAID;
    }
    return false;
}

}  // namespace sorel::game
