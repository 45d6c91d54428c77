/*
 * Fills the home island with as much as it can hold, for tests that need a heavy load. YearFive
 * describes such a game and leaves the filling to a function that runs while the game is being
 * saved, whereas ReplaceHomeIsland rebuilds the map of a game that is already loaded. Both go
 * through BuildOver and Settle, and all of it works directly on the one AppData. Buildings come
 * before people, and the monster box is filled before its monsters are put on the map.
 */
#include "game/BusyIsland.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/Vehicle.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Island.h"
#include "game/state/data/Trophy.h"
#include "game/state/data/VehicleModel.h"
#include "game/state/events/FixEvent.h"

namespace sorel::game {
namespace {

constexpr int MOST_GUESTS = 128;
constexpr int STREET_EVERY = 4;  // cells
constexpr int SEA_MARGIN = 2;

using Test = std::function<bool(const ChipModel&)>;

Test Is(int type) {
    return [type](const ChipModel& model) { return model.CheckOriginalType(type); };
}

// The pointers lead into AppData's own table. The result may be empty, and callers that take the
// first model or divide by the size count on at least one.
Vector<Ptr<ChipModel>> Models(const Test& test) {
    Vector<Ptr<ChipModel>> models;
    for (ChipModel& model : AppData::GetInstance().chipModel_) {
        if (test(model)) models.Add(&model);
    }
    return models;
}

// Blocks of three by three between paths. The lots take the kinds in turn, and each kind its models.
void BuildOver(Map& map) {
    const Test sells = [](const ChipModel& model) { return model.guestPrice_ > 0; };
    const Test yields = [](const ChipModel& model) { return model.IsExHarvestChip(); };
    const Test stores = [](const ChipModel& model) {
        return Is(ChipModel::TYPE_FOOD_2)(model) || Is(ChipModel::TYPE_MATERIAL_2)(model);
    };
    const Test pen = Is(ChipModel::TYPE_ENEMY_HOUSE);
    std::vector<Vector<Ptr<ChipModel>>> kinds;
    // A kind that is listed more often gets more lots: of eleven, three yield a harvest and three
    // are pens.
    for (const Test& kind : {Is(ChipModel::TYPE_HOME), yields, sells, pen, yields, Is(ChipModel::TYPE_SETUBI), pen,
                             yields, sells, stores, pen}) {
        kinds.push_back(Models(kind));
    }
    const Ptr<ChipModel> path = Models(Is(ChipModel::TYPE_ROAD))[0];
    int lot = 0;
    for (const Ref<MapChip>& chip : map.AllChips()) {
        if (!chip->CheckBuild(path) || chip->IsBeach()) continue;
        // Every fourth row and column is a path, which leaves the blocks of three by three.
        const bool street = chip->GetAX() % STREET_EVERY == 0 || chip->GetAY() % STREET_EVERY == 0;
        const auto& models = kinds[lot % kinds.size()];
        // Only a lot moves the counter on, a path doesn't. Lot 0 gets the first home model, lot 11
        // the second, and lot 25 the third model of a pen, starting over when a kind runs out of
        // models. Lots 1, 4 and 7 share a model, since the model changes only after a full round
        // of eleven.
        chip->Destruct(map, (street ? path : models[lot++ / std::ssize(kinds) % models.Size()])->id_, true);
    }
    AppData::GetInstance().player_->UpdataMapInfo();
}

Vector<int> Residents() {
    AppData& apdat = AppData::GetInstance();
    Vector<int> residents;
    for (const Character& person : apdat.charList_) {
        if (person.islandID_ == apdat.player_->GetHomeIsland()->id_) residents.Add(person.id_);
    }
    return residents;
}

// Takes the monster kinds in turn, from the start again after the last, until the box is full.
// Monsters that are already in it count.
void FillMonsterBox(AppData& apdat) {
    constexpr int LEVEL = 40;
    Player& player = *apdat.player_;
    for (int kind = 0; player.enemyBox_.Size() < Player::ENEMY_BOX_MAX; kind++) {
        const Ref<Enemy> monster = apdat.enemyList_[kind % apdat.enemyList_.Length()].GetInitEnemy(LEVEL);
        player.AddEnemyBox(monster);
        // The size after adding gives the place in the party: the monster that makes it two gets
        // place 1. Those beyond FORCE_MAX stay out of the party.
        if (player.enemyBox_.Size() <= Player::FORCE_MAX) monster->SetForceID(player.enemyBox_.Size() - 1);
    }
}

void Settle(Player& player, const Crowd& crowd) {
    const Vector<int> residents = Residents();
    // Starts at 1 because the number includes the player. Neither number may exceed what there is:
    // the residents of the home island, and the monsters in the box.
    for (int i = 1; i < crowd.residents; i++) player.AddMapResident(residents[i]);
    for (int i = 0; i < crowd.monsters; i++) player.AddMapEnemy(player.enemyBox_[i]);
}

// Works in two rounds with a map update between them, so that every island is uncovered and its
// guests are known before the first ship is added. Islands without guests get no ship.
void OpenFerryLines(AppData& apdat) {
    for (Island& island : apdat.islandList_) {
        if (island.homeIsland_ == YES || island.GetGuest().IsEmpty()) continue;
        island.hide_ = island.hideSea_ = NO;
        for (const Ptr<Character> guest : island.GetGuest()) guest->find_ = YES;
    }
    apdat.player_->UpdataMapInfo();
    for (Island& island : apdat.islandList_) {
        if (island.homeIsland_ == YES || island.GetGuest().IsEmpty()) continue;
        // A level of -1 means no line to TopUpGuests, which looks for an island with another
        // value.
        island.visitShipLv_ = 0;
        island.AddNewVehicle(VehicleModel::MOVE_TYPE_SEA);
    }
}

// Grass with the sea around it, and a wharf in the middle of the south shore.
std::string MapText(int side) {
    const int grass = Models([](const ChipModel& model) { return model.removeChip_ == YES; })[0]->id_;
    const int wharf = Models(Is(ChipModel::TYPE_WHARF))[0]->id_;
    const auto isLand = [&](int at) { return at >= SEA_MARGIN && at < side - SEA_MARGIN; };
    std::string text = fmt::format("{0},{0}\r\n", side);
    for (int y = 0; y < side; y++) {
        for (int x = 0; x < side; x++) {
            // With a side of 20, land reaches from 2 to 17 and the wharf lies at 10, 18, in the
            // first row of sea below the shore.
            const bool land = isLand(x) && isLand(y), quay = x == side / 2 && y == side - SEA_MARGIN;
            const int model = land ? grass : quay ? wharf : ChipModel::SEA_INDEX;
            text += fmt::format("{},{},-1,{}\r\n", model, land ? 1 : 0, static_cast<int>(NO));
        }
    }
    return text;
}

}  // namespace

Crowd Crowd::Largest() { return {Residents().Size(), Player::ENEMY_BOX_MAX, MOST_GUESTS}; }

// Rounds to the nearest whole number, halves upwards: a quarter of 10 is (10 + 2) / 4 = 3, a
// quarter of 9 is 2. The parts must be at least one.
Crowd Crowd::Share(int parts) const {
    const auto share = [&](int count) { return (count + parts / 2) / parts; };
    return {share(residents), share(monsters), share(guests)};
}

Crowd Crowd::Present() {
    const auto& humans = AppData::GetInstance().humans_;
    return {humans[HUMAN_RESIDENT].Size(), humans[HUMAN_ENEMY].Size(), humans[HUMAN_GUEST].Size()};
}

// Nothing happens to the game here. SavePlayedIsland calls grow when the new game is otherwise
// complete, just before it is written.
PlayedIsland YearFive() {
    const auto grow = [](AppData& apdat) {
        BuildOver(*apdat.player_->GetHomeMap());
        FillMonsterBox(apdat);
        Settle(*apdat.player_, Crowd::Largest());
        OpenFerryLines(apdat);
        for (Consumables& item : apdat.consList_) item.Add(1);
        for (Equip& item : apdat.equipList_) item.Add(1);
        for (Trophy& trophy : apdat.trophyList_) trophy.SetClearTime(4, 1);
        // Without their scripts the events have nothing to say.
        for (FixEvent& event : apdat.eventList_) event.moveScript_ = {};
    };
    return {.year = 5, .hour = 9, .money = 500000, .allAreasOpen = true, .more = grow};
}

void ReplaceHomeIsland(int side, const Crowd& crowd) {
    AppData& apdat = AppData::GetInstance();
    Player& player = *apdat.player_;
    // People and vehicles go before the map does, as their places belong to the old one.
    for (Vector<Ref<Human>>& humans : apdat.humans_) humans.Clear();
    player.tourVehicle_.Clear();
    player.GetHomeMap()->UnPack(MapText(side), true);
    BuildOver(*player.GetHomeMap());
    player.InitHuman();
    Settle(player, crowd);
    TopUpGuests(crowd.guests);
}

// Needs a loaded island with a wharf, at least one path, and a ferry line to an island with
// guests, as YearFive provides. Guests above the wanted number stay, unless they are waiting for
// their ship.
void TopUpGuests(int guests) {
    AppData& apdat = AppData::GetInstance();
    const Map& map = *apdat.player_->GetHomeMap();
    Vector<Ref<Human>>& present = apdat.humans_[HUMAN_GUEST];
    // Backwards, because removing one moves those behind it forward.
    for (int i = present.Size() - 1; i >= 0; i--) {
        const bool waits = present[i]->state_ == Human::GUEST_STATE_RETURN_ISLAND && present[i]->visitQueueIndex_ != -1;
        if (waits) present.RemoveElementAt(i);
    }
    const auto sails =
        std::ranges::find(apdat.vehicleList_, int{VehicleModel::MOVE_TYPE_SEA}, &VehicleModel::moveType_);
    const Island& origin =
        *std::ranges::find_if(apdat.islandList_, [](const Island& island) { return island.visitShipLv_ != -1; });
    // This ferry is only a means to create guests and is never added to the island's vehicles.
    Vehicle ferry((*sails).id_, origin.id_);
    const MapChip& wharf = *map.ports_[ChipModel::VEHICLE_PORT_WHARF][0];
    const Vector<Ptr<Character>> people = origin.GetGuest();
    while (present.Size() < guests) {
        const MapChip& chip = *map.AllChips()[AppData::GetRandInt(map.AllChips().Length())];
        // Cells are drawn at random until one is a path.
        if (!chip.GetModel().CheckType(ChipModel::TYPE_ROAD)) continue;
        const int before = present.Size();
        // The visitors of that island take turns, so the same person can appear several times in a
        // large crowd.
        ferry.AddGuest(*people[before % people.Size()], chip.GetAX(), chip.GetAY(), 0, 0, ferry.modelID_);
        // A guest who is refused leaves the list as it was, and the loop would go on forever.
        if (present.Size() == before) throw InvalidOperationException("The island has no room for more guests.");
        present[before]->homeX_ = wharf.GetAX();
        present[before]->homeY_ = wharf.GetAY();
    }
}

}  // namespace sorel::game
