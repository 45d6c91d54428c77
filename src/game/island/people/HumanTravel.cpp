/*
 * Takes the player's side from one island to another and on to the area to be searched. IslandOut
 * settles the vehicle and queues the way to the open sea, Sailing places the human on the sea
 * chart and queues the crossing, and IslandIn loads the new map and queues the landing. The choice
 * of vehicle travels between them only as moveState_, so that field must stay unchanged until the
 * landing is over. GoArea and StartSearch then lead into the search. Most handlers act once and
 * leave the movement to the commands they add; those that wait are called again.
 */
#include "base/math/VarnuMath.h"
#include "base/runtime/Log.h"
#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/island/player/ThePlayer.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Course.h"
#include "game/state/data/Island.h"
#include "game/state/data/Survival.h"
#include "game/subscreens/SubForm.h"
#include "text/language/Language.h"

namespace sorel::game::humans {
namespace {

// The steps of SCR_ISLAND_OUT.
enum { ASKING, ANSWERED, BY_BALLOON, BY_RAFT, BY_VARNUMAN };

template <class Test>
bool IsWholeParty(Test test) {
    // Monsters outside the party are passed over, and a party without monsters passes the test, so
    // nobody waits for it.
    for (const Ref<Human>& monster : AppData::GetInstance().humans_[HUMAN_ENEMY]) {
        if (monster->IsPartyMonster() && !test(*monster)) return false;
    }
    return true;
}

void WarpToWharf(Human& human) {
    Ref<MapChip> chosen;
    for (const Ref<MapChip>& wharf : human.map_->ports_[ChipModel::VEHICLE_PORT_WHARF]) {
        // Takes the wharf with the greatest AX, the first of them on a tie. Without a wharf the
        // human stays where it is.
        if (!chosen || wharf->GetAX() > chosen->GetAX()) chosen = wharf;
    }
    if (chosen) human.SetPosition(chosen->GetCenter(), Human::DIR_DOWN);
}

// With only the raft there is nothing to choose.
int AskForVehicle(Human& human) {
    const Player& player = ThePlayer();
    // Returning BY_RAFT skips ANSWERED, so IslandOut departs on its next call without a dialog.
    if (!player.GetSurvival(Survival::TYPE_VARNU_MAN) && !player.GetSurvival(Survival::TYPE_MOVE_SKY)) return BY_RAFT;
    Vector<Ptr<Survival>> vehicles;
    // Only vehicles the player has are offered, in this order.
    for (const int kind : {Survival::TYPE_VARNU_MAN, Survival::TYPE_MOVE_SKY, Survival::TYPE_MOVE_SEA}) {
        if (const Ptr<Survival> vehicle = player.GetSurvival(kind)) vehicles.Add(vehicle);
    }
    human.dialog_ = SubForm::CreateVehicleSelect(
        Language::LT("<0>に出発します\n移動方法を選択してください", player.GetSearchIsland()->GetName()), vehicles);
    AppData::Push(human.dialog_);
    return ANSWERED;
}

int ReadChosenVehicle(Human& human) {
    // ASKING makes IslandOut open the question again.
    if (!human.dialog_) return ASKING;  // the game was saved while the question was open
    const Ptr<Survival> vehicle = human.dialog_->resultVehicle_;
    // Still undecided: the step stays ANSWERED and the dialog is read again on the next call.
    if (!vehicle) return ANSWERED;
    human.dialog_ = nullptr;
    if (vehicle->searchPlace_ == Survival::TYPE_MOVE_SKY) return BY_BALLOON;
    return vehicle->searchPlace_ == Survival::TYPE_VARNU_MAN ? BY_VARNUMAN : BY_RAFT;
}

// Where voyages leave and enter a map: the nearest sea on its border, or the point itself when there is none.
Human::Position GetOpenSea(const Map& map, Human::Position from) {
    const Ref<MapChip> sea = map.GetNearCircleSea(from[0], from[1]);
    return sea ? sea->GetCenter() : from;
}

void Depart(Human& human, int by) {
    // The target is fixed now, from where the human stands, although the queued commands run
    // later.
    const auto [seaX, seaY] = GetOpenSea(*human.map_, human.GetPosition());
    if (by == BY_RAFT) {
        const auto [xi, yi] = Map::GetCellLocation(human.x_, human.y_);
        // The raft first moves one cell down in y, still without vehicle and in the old move
        // state. Only then do both change, so that the route to the sea runs in the sea state.
        human.AddCommandMove(Map::GetCellCenter(xi, yi + 1));
        human.AddCommandSetVehicle(Human::VEHICLE_TYPE_RAFT);
        human.AddCommandChangeMoveState(Map::C3TYPE_SEA);
        human.AddCommandMoveRoute(seaX, seaY);
    } else if (by == BY_BALLOON) {
        human.AddCommandSetVehicle(Human::VEHICLE_TYPE_BALLOON);
        human.AddCommandChangeMoveState(Map::C3TYPE_SKY);
        human.AddCommandBalloonFloatToMove(seaX, seaY);
    } else {
        human.AddCommandSetVehicle(Human::VEHICLE_TYPE_VARNUMAN);
        human.AddCommandChangeMoveState(Map::C3TYPE_SKY);
        human.AddComamndVarnuManFloatToMove(seaX, seaY);
        // Acts at once, so the old track is gone before the queued flight begins.
        human.varnumanTrack_.Clear();
    }
}

Human::Position RequirePort(const std::optional<WorldMap::XY>& port, int island) {
    // Without a port there is no point to sail from or to, so the voyage stops with an exception.
    if (!port)
        throw InvalidOperationException("The sea chart has no port cell for island " + std::to_string(island) + ".");
    return *port;
}

Human::Position GetLanding(const Map& map) {
    if (const Ref<MapChip> wharf = map.ports_[ChipModel::VEHICLE_PORT_WHARF].FirstElement()) return wharf->GetCenter();
    Log::Error("The map of island " + std::to_string(map.id_) + " has no wharf: landing at its cursor.");
    // Going to the cell and back moves the cursor's point to the centre of its cell.
    const auto [xi, yi] = Map::GetCellLocation(map.curX_, map.curY_);
    return Map::GetCellCenter(xi, yi);
}

void AnnounceArrival(const Human& human, bool bySea) {
    const Ptr<Island> island = ThePlayer().GetSearchIsland();
    // The first visit gets a screen of its own and later ones just a popup. The flag is set here,
    // so the screen comes once for each island.
    if (island->firstArrive_ == NO) {
        island->firstArrive_ = YES;
        AppData::Push(SubForm::CreateArriveIsland(island, bySea));
    } else {
        AppData::GetInstance().AddPopup(Language::LT("<0>に到着しました", island->GetName()), human.characterIndex_);
    }
    AppData::Push(SubForm::CreateArriveSearchIsland());
}

}  // namespace

Outcome GoPort(Human& human) {
    const auto [x, y] = human.GetPosition();
    if (ThePlayer().GetMeetingSpeed() == Player::MEET_SPEED_WARP) {
        WarpToWharf(human);
    } else if (const Ref<MapChip> wharf = human.map_->GetNearPort(ChipModel::VEHICLE_PORT_WHARF, x, y)) {
        // With no wharf found, nothing is queued and the command still ends.
        human.AddCommandMoveRoute(wharf->GetCenter());
    }
    return DONE;
}

Outcome MeetPort(Human& human) {
    const Ref<MapChip> chip = human.GetUnderChip();
    // Away from a wharf there is no meeting, and the script goes on at once.
    if (!chip || !chip->GetModel().CheckType(ChipModel::TYPE_WHARF)) return DONE;
    return IsWholeParty([](const Human& monster) { return monster.state_ == Human::ENEMY_STATE_IN_PORT; }) ? DONE
                                                                                                           : WAITS;
}

Outcome IslandOut(Human& human, Command& command) {
    enum { STEP = 1 };
    // One element holds first the progress and then the answer: each BY_ value is a step of its
    // own and lands in the default case, which departs and ends the command.
    switch (command[STEP]) {
        case ASKING:
            command[STEP] = AskForVehicle(human);
            return WAITS;
        case ANSWERED:
            command[STEP] = ReadChosenVehicle(human);
            return WAITS;
        default:
            Depart(human, command[STEP]);
            return DONE;
    }
}

// From here to SCR_ISLAND_IN the position is one of the sea chart.
Outcome Sailing(Human& human) {
    Player& player = ThePlayer();
    const WorldMap& chart = *AppData::GetInstance().worldMap_;
    // Both ports are looked up before anything changes, so an exception leaves the human's
    // position as it was. The map is still that of the island being left.
    const auto [fromX, fromY] = RequirePort(chart.GetPortPoint(*human.map_), human.map_->id_);
    const auto [toX, toY] = RequirePort(chart.GetPortPoint(*player.GetSearchIsland()), player.searchIslandIndex_);
    human.SetPosition({fromX, fromY}, human.dir_);
    if (human.moveState_ == Map::C3TYPE_SEA) {
        human.mapMoveMode_ = Human::MAP_MOVE_MODE_SEA;
        human.AddCommandMoveRoute(toX, toY);
    } else if (human.moveState_ == Map::C3TYPE_SKY) {
        human.mapMoveMode_ = Human::MAP_MOVE_MODE_SKY;
        // The squares are taken in 64 bits: a distance of 50000 squared would not fit in 32. A dx
        // of 300 and a dy of 400 give a length of 500.
        const int64_t dx = toX - fromX, dy = toY - fromY;
        player.sailingMoveLengthNow_ = 0;
        player.sailingMoveLengthMax_ = static_cast<float>(VarnuMath::Sqrt(dx * dx + dy * dy));
        human.AddCommandMapMoveBalloon(toX, toY);
    }
    player.ChangeSailingBottomState(Player::SAILING_BOTTOM_STATE_OPEN);
    return DONE;
}

Outcome IslandIn(Human& human) {
    Player& player = ThePlayer();
    human.mapMoveMode_ = Human::MAP_MOVE_MODE_NONE;
    player.ChangeSailingBottomState(Player::SAILING_BOTTOM_STATE_CLOSE);
    // The new map must be set before the landing is looked up, as that reads the human's own map.
    human.SetMap(player.LoadSearchMap());
    player.mapEnemy_.Clear();
    player.mapApperEnemyCount_ = -1;

    const Human::Position landing = GetLanding(*human.map_);
    const bool bySea = human.moveState_ == Map::C3TYPE_SEA;
    // By sea the human starts at the border and follows a route to the wharf; from the sky it
    // starts right at the landing point and comes down.
    const auto [x, y] = bySea ? GetOpenSea(*human.map_, landing) : landing;
    human.SetPosition({x, y + Human::humanMoveOffset_}, human.dir_);
    if (bySea) {
        human.AddCommandMoveRoute(landing);
    } else {
        human.AddCommandBalloonArriveDown(0, 0);
    }
    // Queued behind the landing, so vehicle and move state last until it is over. In front of it,
    // the route from the sea would run in the default state.
    human.AddCommandSetVehicle(Human::VEHICLE_TYPE_NONE);
    human.AddCommandChangeMoveState(Map::C3TYPE_DEFAULT);
    // Unlike the commands around it this acts at once, while the landing is still waiting in the
    // script.
    AnnounceArrival(human, bySea);
    human.AddCommandState(Human::STATE_SEARCH_ISLAND);
    return DONE;
}

Outcome GoArea(Human& human) {
    Player& player = ThePlayer();
    player.state_ = Player::STATE_GOING;
    const Area& area = *player.GetSearchCourse()->GetArea();
    const auto [x, y] = human.GetPosition();
    // Lines the human up with its own cell first, at the same offset that routes for humans have.
    human.AddCommandMove(human.GetCellCenter(0, Human::humanMoveOffset_));
    human.AddCommandMoveRoute(human.map_->GetNearAreaChip(area, x, y)->GetCenter());
    human.AddCommandHide(YES);
    human.AddCommandStartSearch(area.id_);
    // The new step is worked out now but stored only after SCR_START_SEARCH is done, which may
    // wait for the party.
    human.AddCommandSetProcessStep(human.processStep_ + 1);
    return DONE;
}

// At home the party walks to the area by itself; elsewhere it came along.
Outcome StartSearch() {
    Player& player = ThePlayer();
    const auto hasArrived = [](const Human& monster) {
        return monster.state_ == Human::ENEMY_STATE_GO_AREA && monster.processStep_ == 1;
    };
    // The order of the test matters: on another island the party is not asked at all, and the
    // search starts at once.
    if (player.searchIslandIndex_ == player.GetHomeMap()->id_ && !IsWholeParty(hasArrived)) return WAITS;
    player.StartSearch();
    return DONE;
}

}  // namespace sorel::game::humans
