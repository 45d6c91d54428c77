// What each kind of vehicle does at its stop. Every change of a command's step ends the island step.
#include "base/math/Graph.h"
#include "game/ids/Events.h"
#include "game/ids/ResBody.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/island/people/Vehicle.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Island.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/VehicleModel.h"

namespace sorel::game {

namespace {

using Model = VehicleModel;
using XY = Vehicle::XY;

constexpr int STEP = 1;        // this element of every stop command
constexpr int DOOR_TIME = 10;  // between two guests
constexpr int CLIMB_TIME = 30;

// Positions are in tenths of a pixel.
struct Quay {
    // Elements 0 and 1 are the command's id and step, so the others start at 2. Each Y must
    // directly follow its X, because Glide finds it at the next index. New elements also need a
    // check in the table of saved commands.
    enum { TIMER = 2, START_X, START_Y, GUESTS, QUAY_X, QUAY_Y, FACING, WHARF_DIR };
    enum { STARTING, GLIDING_IN, UNLOADING, BOARDING, GLIDING_OUT };
};
struct Halt {
    enum { GUESTS = 2, TIMER };
    enum { STARTING, UNLOADING, BOARDING, LEAVING };
};
struct Landing {
    enum { GUESTS = 2, TIMER };
    enum { STARTING, DESCENDING, UNLOADING, RISING };
};
using Heli = Vehicle::HeliStop;

// Counts the step up by one, so the steps of each stop must stay numbered in the order in which
// they run.
void NextStep(Command& command, int& timer, int time = 0) {
    command[STEP]++;
    timer = time;
}

// True when the next guest is to get off. After the last one the command goes on to its next step.
bool IsNextGuestDue(Command& command, int& timer, int& guests) {
    // From a timer of 0 the first guest is due at once, and the next after ten calls of waiting.
    // Two guests get off on calls 1 and 12, and call 23 moves on to the next step.
    if (--timer >= 0) return false;
    timer = DOOR_TIME;
    if (guests-- > 0) return true;
    // The test has already counted down to -1, so the number is put back to 0.
    guests = 0;
    NextStep(command, timer);
    return false;
}

// Looks for travellers anew for each guest, so the choice reflects the island at that moment. Null
// means that nobody was found.
Ptr<Character> ChooseGuest(Vehicle& vehicle) {
    vehicle.GetIsland().GetFindGuest(vehicle.travellers_);
    return DrawOneOf(vehicle.travellers_);
}

void LetOff(Vehicle& vehicle, Ptr<const Character> guest, XY cellsAside = {}, XY pixelsAside = {}) {
    // The caller has already counted this guest, so finding nobody uses up one turn.
    if (!guest) return;
    const auto [x, y] = vehicle.GetMainCell();
    vehicle.AddGuest(*guest, x + cellsAside[0], y + cellsAside[1], pixelsAside[0], pixelsAside[1], vehicle.modelID_);
}

// Without an exit it stays where it is, and appears on the sea chart from there.
Outcome LeaveBy(Vehicle& vehicle, const Ref<MapChip>& exit) {
    // The place in line is given up before the drive to the exit, so those waiting can move up
    // while this vehicle is leaving.
    vehicle.AddCommandClearQueue();
    if (exit) vehicle.AddCommandMainMoveRoute(exit->GetCenter()[0], exit->GetCenter()[1]);
    return DONE;
}

Ref<MapChip> GetEastEdge(int row) {
    const Map& home = Vehicle::GetHomeMap();
    return home.GetAryMapChip(home.GetWidthNum() - 1, row, true);
}

// False when the climb or descent is over.
bool ChangeHeight(Vehicle& vehicle, int& timer, int from, int to) {
    // From a timer of 0, calls 1 to 29 set the height. Call 30 returns false and leaves the height
    // as call 29 set it.
    if (++timer >= CLIMB_TIME) return false;
    vehicle.mainH_ = static_cast<float>(Graph::Easing(from, to, CLIMB_TIME, timer, 30));
    return true;
}

// --- The ship ---

void Moor(Vehicle& ship, Command& command) {
    // In tenths of a pixel and indexed by the same directions as Model::angle: the first entry
    // moves the ship 8 pixels right and 4 up.
    static constexpr XY TOWARDS_QUAY[] = {{80, -40}, {80, 40}, {-80, 40}, {-80, -40}};
    const auto [x, y] = ship.GetMainPosition();
    command[Quay::FACING] = ship.dir_;
    // Both ends of the glide begin at the ship's present position. If no wharf is next to the
    // berth, they stay equal and the ship glides on the spot.
    command[Quay::QUAY_X] = command[Quay::START_X] = 10 * x;
    command[Quay::QUAY_Y] = command[Quay::START_Y] = 10 * y;
    command[Quay::GUESTS] = ship.GetIsland().GetVehicleGuestNum();
    for (int dir = 0; dir < Model::angle.Length(); dir++) {
        const Ref<MapChip>& neighbor = Vehicle::GetHomeMap().GetAryMapChip(ship.queueX_ + Model::angle[dir][0],
                                                                           ship.queueY_ + Model::angle[dir][1], true);
        if (!neighbor || !neighbor->GetModel().CheckType(ChipModel::TYPE_WHARF)) continue;
        command[Quay::WHARF_DIR] = dir;
        command[Quay::QUAY_X] += TOWARDS_QUAY[dir][0];
        command[Quay::QUAY_Y] += TOWARDS_QUAY[dir][1];
        return;
    }
}

// Between two of the command's positions, each named by its x; false when the glide is over.
bool Glide(Vehicle& ship, Command& command, int from, int to) {
    constexpr int LENGTH = 20;
    const int time = ++command[Quay::TIMER];
    // From a timer of 0 the glide takes 20 calls, and the 21st reports the end. Leaving uses the
    // same path with its ends swapped.
    if (time > LENGTH) return false;
    ship.mainX_ = static_cast<float>(Graph::Easing(command[from], command[to], LENGTH, time, 0) / 10);
    ship.mainY_ = static_cast<float>(Graph::Easing(command[from + 1], command[to + 1], LENGTH, time, 0) / 10);
    return true;
}

// --- The helicopter, whose guests jump ---

void Hover(Vehicle& heli, Command& command) {
    // ChangeHeight counts the timer up, so this drift happens on the first two calls only and adds
    // up to 4 pixels right and 2 down.
    if (command[Heli::TIMER] < 2) {
        heli.mainX_ += 2;
        heli.mainY_ += 1;
    }
    if (ChangeHeight(heli, command[Heli::TIMER], Vehicle::HELI_HEIGHT, Vehicle::SKY_HEIGHT)) return;
    command[Heli::GUESTS] = heli.GetIsland().GetVehicleGuestNum();
    command[STEP] = Heli::NEXT_GUEST;
}

void CallNextJumper(Vehicle& heli, Command& command) {
    if (command[Heli::GUESTS] <= 0) {
        command[STEP] = Heli::RISING;
        // ChangeHeight needs to count the climb from 0.
        command[Heli::TIMER] = 0;
        return;
    }
    command[Heli::GUESTS]--;
    const Ptr<Character> guest = ChooseGuest(heli);
    // The step stays the same, so the next call tries again with one guest fewer, until the count
    // reaches 0.
    if (!guest) return;
    command[Heli::CHARACTER] = guest->id_;
    command[Heli::POSE] = RESBODY_SEB_WALK_DOWN;
    command[Heli::FRAME] = 0;
    // From here until the landing the guest exists only as these elements, which DrawMain reads to
    // draw the figure.
    command[Heli::X] = ToInt(heli.mainX_) - 4;
    command[Heli::Y] = ToInt(heli.mainY_);
    command[Heli::HEIGHT] = ToInt(heli.mainH_);
    NextStep(command, command[Heli::TIMER]);
}

void Jump(Vehicle& heli, Command& command) {
    constexpr int CURVE_END = 4096, CURVE_STEP = 204;
    // The timer starts at 0: call 20 reaches 4080 and is still in the air, while call 21 reaches
    // 4284, past the end of the curve, and the guest lands.
    const int at = ++command[Heli::TIMER] * CURVE_STEP;
    const int door = ToInt(heli.mainH_);
    if (at < CURVE_END) {
        command[Heli::HEIGHT] =
            Graph::Bezier(0, door, 0, door + Vehicle::SKY_HEIGHT, 0, door - Vehicle::SKY_HEIGHT, at)[1];
        return;
    }
    // Only now does the jumper become a guest on the map, at the helicopter's cell.
    LetOff(heli, &AppData::GetInstance().charList_[command[Heli::CHARACTER]]);
    command[STEP] = Heli::NEXT_GUEST;
}

// One sight with a free place in its line is enough. A home island without sights has no room.
bool HasRoomForGuests(const AppData& apdat, const Map& home) {
    for (const Ref<MapChip>& sight : home.tourPos_) {
        const int last = apdat.GetVisitLastLineQueueIndex(HUMAN_GUEST, sight->GetAX(), sight->GetAY());
        if (last < Building::GUEST_QUEUE_MAX) return true;
    }
    return false;
}

}  // namespace

Outcome Vehicle::ShipInQuay(Command& command) {
    int& timer = command[Quay::TIMER];
    // Sets the heading again on each call, so the ship keeps facing as it did when it moored.
    if (command[Quay::FACING] != -1) dir_ = command[Quay::FACING];
    switch (command[STEP]) {
        case Quay::STARTING:
            Moor(*this, command);
            NextStep(command, timer);
            return WAITS;
        case Quay::GLIDING_IN:
            if (!Glide(*this, command, Quay::START_X, Quay::QUAY_X)) NextStep(command, timer);
            return WAITS;
        case Quay::UNLOADING:
            if (IsNextGuestDue(command, timer, command[Quay::GUESTS])) {
                // The guest appears one step towards the wharf, not in the ship's own cell on the
                // water.
                LetOff(*this, ChooseGuest(*this), AppData::DIRECT1[command[Quay::WHARF_DIR]]);
            }
            return WAITS;
        case Quay::BOARDING:
            // The timer enters this step at 0, so the ship leaves at once unless TakeAboard has
            // set it back to DOOR_TIME.
            if (--timer < 0) command[STEP] = Quay::GLIDING_OUT;
            return WAITS;
        default:
            if (Glide(*this, command, Quay::QUAY_X, Quay::START_X)) return WAITS;
            // The row of the exit on the east edge depends on the facing: the first row for
            // ANGLE_UP, otherwise the last but one.
            return LeaveBy(*this, GetEastEdge(dir_ == Model::ANGLE_UP ? 0 : GetHomeMap().GetHeightNum() - 2));
    }
}

Outcome Vehicle::RollingStop(Command& command) {
    // Cars and trains share these steps. They differ in where a guest stands after getting off and
    // in the exit that they take.
    const bool train = command[0] == SCR_STATION;
    switch (command[STEP]) {
        case Halt::STARTING:
            command[Halt::GUESTS] = GetIsland().GetVehicleGuestNum();
            NextStep(command, command[Halt::TIMER]);
            return WAITS;
        case Halt::UNLOADING:
            if (IsNextGuestDue(command, command[Halt::TIMER], command[Halt::GUESTS])) {
                LetOff(*this, ChooseGuest(*this), {}, train ? XY{4, 2} : XY{});
            }
            return WAITS;
        case Halt::BOARDING:
            command[STEP] = Halt::LEAVING;
            return WAITS;
        default:
            return LeaveBy(*this, train ? GetRailEnd() : GetEastEdge(GetHomeMap().GetHeightNum() - 1));
    }
}

Outcome Vehicle::BalloonStop(Command& command) {
    int& timer = command[Landing::TIMER];
    switch (command[STEP]) {
        case Landing::STARTING:
            command[Landing::GUESTS] = GetIsland().GetVehicleGuestNum();
            NextStep(command, timer);
            return WAITS;
        case Landing::DESCENDING:
            // Unloading starts with a timer of CLIMB_TIME, so the balloon rests on the ground for
            // 30 calls before the first guest is due.
            if (!ChangeHeight(*this, timer, SKY_HEIGHT, GetGroundHeight())) NextStep(command, timer, CLIMB_TIME);
            return WAITS;
        case Landing::UNLOADING:
            if (IsNextGuestDue(command, timer, command[Landing::GUESTS])) {
                // Taking the passenger also empties rideChar_, so the balloon is drawn without a
                // rider from then on and later guests are chosen from the island.
                const int rider = std::exchange(rideChar_, -1);
                LetOff(*this, rider != -1 ? Ptr(&AppData::GetInstance().charList_[rider]) : ChooseGuest(*this));
            }
            return WAITS;
        default:
            if (ChangeHeight(*this, timer, GetGroundHeight(), SKY_HEIGHT)) return WAITS;
            return LeaveBy(*this, DrawOneOf(GetHomeMap().GetCircleSea()));
    }
}

Outcome Vehicle::ArriveHeli(Command& command) {
    switch (command[STEP]) {
        case Heli::DESCENDING:
            Hover(*this, command);
            return WAITS;
        case Heli::NEXT_GUEST:
            CallNextJumper(*this, command);
            return WAITS;
        case Heli::AT_THE_DOOR:
            // Ten calls pass with the guest in the doorway. The next one changes the pose and
            // starts the jump with its timer at 0.
            if (++command[Heli::TIMER] <= DOOR_TIME) return WAITS;
            command[Heli::POSE] = RESBODY_SEB_NORMAL_GET;
            NextStep(command, command[Heli::TIMER]);
            return WAITS;
        case Heli::JUMPING:
            Jump(*this, command);
            return WAITS;
        default:
            // The helicopter gets no route to an exit; the leg home starts from where it hovers.
            return ChangeHeight(*this, command[Heli::TIMER], SKY_HEIGHT, HELI_HEIGHT) ? WAITS : DONE;
    }
}

void Vehicle::AddGuest(const Character& model, int x, int y, int ofsX, int ofsY, int vehicleModelID) {
    AppData& apdat = AppData::GetInstance();
    Player& player = *apdat.player_;
    Ref<Human> guest = Human::MakeGuest(GetHomeMap(), model.id_);
    guest->homeX_ = x;
    guest->homeY_ = y;
    guest->SetMap(player.GetHomeMap());
    const bool byRoad = GetModel().moveType_ == Model::MOVE_TYPE_ROAD;
    const auto [centerX, centerY] = Map::GetCellCenter(x, y);
    // Guests from road vehicles stand above the cell's center and face up, while all others stand
    // below it and face down.
    const int kerb = byRoad ? -Human::humanMoveOffset_ : Human::humanMoveOffset_;
    guest->SetPosition({centerX + ofsX, centerY + ofsY + kerb}, byRoad ? Human::DIR_UP : Human::DIR_DOWN);
    guest->guestVehicleModelID_ = vehicleModelID;
    guest->guestMoveCount_ = GetIsland().GetGuestMoveCount();
    // The visitor counts, the event and the guest list come after this test, so a guest who is
    // turned away is not counted.
    if (!HasRoomForGuests(apdat, GetHomeMap())) return Human::DropGuest(GetHomeMap(), std::move(guest));

    guest->AddCommandState(Human::GUEST_STATE_GO_VISIT);
    player.allGuestVisitNum_++;
    for (int& count : player.guestNum_) count++;
    humans::ShowOnce(*guest, EV_FIRST_VISIT_GUEST);
    player.EventFlagOn(Player::FLAG_SHOP_HARVEST_OK);
    apdat.humans_[HUMAN_GUEST].Add(guest);
}

bool Vehicle::TakeAboard() {
    // The timer is passed as an index into the command, since each kind of stop keeps it in a
    // different element.
    const auto holdDoors = [&](int unloading, int boarding, int timer) {
        Command& stop = script_[0];
        if (stop[STEP] != unloading && stop[STEP] != boarding) return false;
        // Someone boarding during the unloading holds up the next guest: a timer that was down to
        // 3 starts again from 10.
        stop[timer] = DOOR_TIME;
        return true;
    };
    switch (GetScriptID()) {
        case SCR_SHIP_IN_QUAY:
            return holdDoors(Quay::UNLOADING, Quay::BOARDING, Quay::TIMER);
        case SCR_CAR_STOP:
        case SCR_STATION:
            return holdDoors(Halt::UNLOADING, Halt::BOARDING, Halt::TIMER);
        default:
            return false;
    }
}

}  // namespace sorel::game
