/*
 * Runs a human's script, a queue of commands, and builds the commands that go into it. A command
 * is a row of integers: its kind at index 0, then arguments and the values its handler keeps
 * between calls. Script passes each command to Handle, which picks the handler by kind and falls
 * back on SetField for those that merely store a value. DONE tells the queue that a command is
 * finished, WAITS that it is not. The builders and the handlers share no type for the layout, so
 * both sides must agree on every index.
 */
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"

namespace sorel::game {
namespace {

// The commands that only set a field, and are done at once. False for any other.
bool SetField(Human& human, const Command& command) {
    // Index 0 is the kind, so arguments begin at 1.
    enum { VALUE = 1, TIME };
    switch (command[0]) {
        case Human::SCR_CHANGE_MOVE_STATE:
            human.moveState_ = command[VALUE];
            break;
        case Human::SCR_SET_PROCESS_STEP:
            human.processStep_ = command[VALUE];
            break;
        case Human::SCR_SET_MAP_MOVE_MODE:
            human.mapMoveMode_ = command[VALUE];
            break;
        case Human::SCR_SET_VEHICLE:
            human.vehicleType_ = command[VALUE];
            break;
        case Human::SCR_HIDE:
            // AddCommandHide stored the flag as an integer, as a command holds nothing else.
            human.hide_ = static_cast<Flag>(command[VALUE]);
            break;
        case Human::SCR_FUKIDASHI:
            human.SetFukidashi(command[VALUE], command[TIME]);
            break;
        case Human::SCR_RESET_WORKER_SEB:
            human.ClearWorkerSeb();
            break;
        default:
            // Lets Handle tell a kind that nobody knows from a field that was set: the first
            // becomes WAITS, the second DONE.
            return false;
    }
    return true;
}

// The command comes by reference because handlers write their step and counters into it, which is
// how work spread over many calls goes on where it stopped. A new kind needs a case here or in
// SetField as well as a builder below.
Outcome Handle(Human& human, Command& command, int thisIndex) {
    using namespace humans;
    switch (command[0]) {
        case Human::SCR_MOVE:
            return Move(human, command);
        case Human::SCR_MOVE_STEP:
            return MoveStep(human, command);
        case Human::SCR_MOVE_ROUTE:
            return MoveRoute(human, command);
        case Human::SCR_ROTATE:
            return Rotate(human, command);
        case Human::SCR_STATE:
            return State(human, command);
        case Human::SCR_WAIT:
            return Wait(human, command);
        case Human::SCR_ANIMATION:
            return Animation(human, command);
        case Human::SCR_KYORO_KYORO:
            return KyoroKyoro(human, command);

        case Human::SCR_GO_PORT:
            // Handlers that get no command keep no progress in it: they finish in one call or test
            // their condition afresh each time.
            return GoPort(human);
        case Human::SCR_MEET_PORT:
            return MeetPort(human);
        case Human::SCR_ISLAND_OUT:
            return IslandOut(human, command);
        case Human::SCR_SAILING:
            return Sailing(human);
        case Human::SCR_ISLAND_IN:
            return IslandIn(human);
        case Human::SCR_GO_AREA:
            return GoArea(human);
        case Human::SCR_START_SEARCH:
            // Works on the player and the whole party, not on the human whose script holds the
            // command.
            return StartSearch();
        case Human::SCR_BALLOON_FLOAT_TO_MOVE:
            return BalloonFloatToMove(human, command);
        case Human::SCR_MAP_MOVE_BALLOON:
            return MapMoveBalloon(human, command);
        case Human::SCR_BALLOON_ARRIVE_DOWN:
            return BalloonArriveDown(human, command);
        case Human::SCR_VARNUMAN_FLOAT_TO_MOVE:
            return VarnuManFloatToMove(human, command);

        case Human::SCR_WORK:
            return Work(human, command);
        case Human::SCR_FIND_HARVEST_ICON:
            return FindHarvestIcon(human, command);
        case Human::SCR_PLACE_ANIME:
            return PlaceAnime(human, command);
        case Human::SCR_HARVEST:
            return GainHarvest(human, command);
        case Human::SCR_WORK_CHIP_FRAME_RESET:
            return WorkChipFrameReset(human);
        case Human::SCR_HARVEST_ALL_END_CHECK:
            return HarvestAllEndCheck(human);
        case Human::SCR_CARRY_HARVEST:
            return CarryHarvest(human, command);
        case Human::SCR_BUILD:
            return Build(human, command);

        case Human::SCR_SEARCH_HOUSE_OR_REST:
            return SearchHouseOrRest(human);
        case Human::SCR_NO_HOUSE_REST:
            return NoHouseRest(human, command);
        case Human::SCR_REST_HOUSE:
            return RestHouse(human, command);
        case Human::SCR_ENEMY_REST_HEAL:
            return EnemyRestHeal(human, command);
        case Human::SCR_FIRST_GET_HOUSE:
            // The one handler that needs the index Script was given.
            return FirstGetHouse(human, thisIndex);
        case Human::SCR_REPAIR_SURVIVAL:
            return RepairSurvival(human, command);
        case Human::SCR_DOJO:
            return Dojo(human, command);

        case Human::SCR_VISIT_QUEUE:
            return VisitQueue(human, command);
        case Human::SCR_VISIT_QUEUE_WAIT:
            return VisitQueueWait(human);
        case Human::SCR_VISIT_ACTION:
            // VisitAction is a member and reports a plain bool, so its result is translated here.
            return human.VisitAction(command) ? DONE : WAITS;
        case Human::SCR_VISIT_HOTEL:
            return VisitHotel(human, command);
        case Human::SCR_ADD_MONEY:
            return AddMoney(human, command);
        case Human::SCR_ADD_HARVEST_MONEY:
            return AddHarvestMoney(human, command);

        default:
            return SetField(human, command) ? DONE : WAITS;
    }
}

}  // namespace

// Gives false when the script has reached SCR_REMOVE, which tells the caller that this human is to
// go. An empty script gives true.
bool Human::Script(int thisIndex) {
    bool stays = true;
    script_.Run([&](Command& command) {
        stays = command[0] != SCR_REMOVE;
        // SCR_REMOVE is caught before Handle, which has no case for it. It answers WAITS because a
        // command run after it would set stays back to true.
        return stays ? Handle(*this, command, thisIndex) : WAITS;
    });
    return stays;
}

// Commands are saved as they are: their lengths and the order of their elements belong to the record's format.

void Human::AddCommandMove(int x, int y, int rapid) { AddCommand({SCR_MOVE, x, y, rapid}); }
void Human::AddCommandMove(Position pos, int rapid) { AddCommandMove(pos[0], pos[1], rapid); }
// The -1 means that no side was given, which keeps it apart from the 0 and 1 that the overload
// below stores for false and true.
void Human::AddCommandMoveStep(int x, int y, int rapid) { AddCommand({SCR_MOVE_STEP, x, y, rapid, -1}); }
void Human::AddCommandMoveStep(int x, int y, int rapid, bool side) { AddCommand({SCR_MOVE_STEP, x, y, rapid, side}); }
// The offset is the last element; SetWaypoints uses such an offset to shift the goal when a search
// ends beside it.
void Human::AddCommandMoveRoute(int x, int y, int rapid, int offset) {
    AddCommand({SCR_MOVE_ROUTE, x, y, rapid, offset});
}
void Human::AddCommandMoveRoute(Position pos, int rapid, int offset) {
    AddCommandMoveRoute(pos[0], pos[1], rapid, offset);
}
void Human::AddCommandRotate(int dir) { AddCommand({SCR_ROTATE, dir, 0}); }
void Human::AddCommandState(int state, bool init) { AddCommand({SCR_STATE, state, init}); }
void Human::AddCommandRemove() { AddCommand({SCR_REMOVE}); }
// The bool is stored as 0 or 1. InsertCommandwait writes the same layout with 1.
void Human::AddCommandWait(int wait, bool stopAnimation) { AddCommand({SCR_WAIT, wait, stopAnimation}); }
void Human::AddCommandAnimation(int seb, int frame, int count) { AddCommand({SCR_ANIMATION, seb, frame, count}); }
void Human::AddCommandFukidashi(int fukidashiNo, int time) { AddCommand({SCR_FUKIDASHI, fukidashiNo, time}); }
void Human::AddCommandHide(Flag flag) { AddCommand({SCR_HIDE, static_cast<int>(flag)}); }
void Human::AddCommandKyoroKyoro(int frame) { AddCommand({SCR_KYORO_KYORO, frame, 0, 0}); }
// Sailing and IslandIn choose between sea and sky by this state, so it has to be queued ahead of
// them.
void Human::AddCommandChangeMoveState(int state) { AddCommand({SCR_CHANGE_MOVE_STATE, state}); }
// Stores the step as given. A caller that wants the next step must work it out when queuing, as
// GoArea does.
void Human::AddCommandSetProcessStep(int step) { AddCommand({SCR_SET_PROCESS_STEP, step}); }
void Human::AddCommandSetMapMoveMode(int mode) { AddCommand({SCR_SET_MAP_MOVE_MODE, mode}); }
// Queue it before the move it belongs to: the commands take effect in their order.
void Human::AddCommandSetVehicle(int type) { AddCommand({SCR_SET_VEHICLE, type}); }

void Human::AddCommandWork(int time) { AddCommand({SCR_WORK, time, 0}); }
// The argument sits at index 4, behind three elements that start at 0, and not at index 1 as in
// most builders here.
void Human::AddCommandFindHarvestIcon(int reserve) { AddCommand({SCR_FIND_HARVEST_ICON, 0, 0, 0, reserve}); }
// Index 3 starts at 1, unlike the zeros on both sides of it.
void Human::AddCommandPlaceAnime(int place) { AddCommand({SCR_PLACE_ANIME, place, 0, 1, 0}); }
void Human::AddCommandHarvest(int type, int num, int itemIndex, int height) {
    AddCommand({SCR_HARVEST, type, num, itemIndex, height, 0});
}
void Human::AddCommandWorkChipFrameReset() { AddCommand({SCR_WORK_CHIP_FRAME_RESET}); }
void Human::AddCommandResetWorkerseb() { AddCommand({SCR_RESET_WORKER_SEB}); }
void Human::AddCommandHarvestAllEnd() { AddCommand({SCR_HARVEST_ALL_END_CHECK}); }
// The origin takes indexes 4 and 5, after two elements that start at 0.
void Human::AddCommandCarryHarvest(int harvest, int orgX, int orgY) {
    AddCommand({SCR_CARRY_HARVEST, harvest, 0, 0, orgX, orgY});
}
void Human::AddCommandBuild(int time) { AddCommand({SCR_BUILD, time, 0}); }

void Human::AddCommandSearchHouseOrRest() { AddCommand({SCR_SEARCH_HOUSE_OR_REST}); }
void Human::AddCommandNoHouseRest() { AddCommand({SCR_NO_HOUSE_REST, 0, 0, 0, 0, 0}); }
void Human::AddCommandRestHouse() { AddCommand({SCR_REST_HOUSE, 0, 0, 0}); }
void Human::AddCommandEnemyRestHeal() { AddCommand({SCR_ENEMY_REST_HEAL, 0, 0, 0, 0, 0, 0, 0, 0, 0}); }
void Human::AddCommandFirstGetHouse() { AddCommand({SCR_FIRST_GET_HOUSE}); }
void Human::AddCommandRepairSurvival(int index) { AddCommand({SCR_REPAIR_SURVIVAL, index, 0, 0, 0}); }
// The three zeros are the step, the counter and the experience that Dojo keeps here. The
// experience must outlive the call that rolls it, since later steps show it and pay it out.
void Human::AddCommandDojo() { AddCommand({SCR_DOJO, 0, 0, 0}); }

void Human::AddCommandGoPort() { AddCommand({SCR_GO_PORT, 0}); }
void Human::AddCommandMeetPort() { AddCommand({SCR_MEET_PORT}); }
// The 0 is ASKING, the first step of IslandOut. The same element later holds the chosen way of
// travel.
void Human::AddCommandIslandOut() { AddCommand({SCR_ISLAND_OUT, 0}); }
void Human::AddCommandSailing() { AddCommand({SCR_SAILING}); }
void Human::AddCommandIslandIn() { AddCommand({SCR_ISLAND_IN}); }
void Human::AddCommandGoArea() { AddCommand({SCR_GO_AREA}); }
// GoArea queues this behind the walk and the hiding, so the search cannot begin before the human
// is at the area.
void Human::AddCommandStartSearch(int areaID) { AddCommand({SCR_START_SEARCH, areaID}); }
void Human::AddCommandBalloonFloatToMove(int x, int y) { AddCommand({SCR_BALLOON_FLOAT_TO_MOVE, x, y, 0, 0, 0}); }
void Human::AddCommandMapMoveBalloon(int x, int y) { AddCommand({SCR_MAP_MOVE_BALLOON, x, y, 0, 0, 0}); }
// IslandIn passes 0, 0 here, having already put the human above its landing point.
void Human::AddCommandBalloonArriveDown(int x, int y) { AddCommand({SCR_BALLOON_ARRIVE_DOWN, x, y, 0, 0, 0}); }
// Despite the parameter names, Depart passes the centre point of a sea cell, in the same units as
// the balloon's target, and not cell indexes.
void Human::AddComamndVarnuManFloatToMove(int celX, int celY) {
    AddCommand({SCR_VARNUMAN_FLOAT_TO_MOVE, celX, celY, 0, 0, 0});
}

void Human::AddCommandVisitQueue(int ax, int ay) { AddCommand({SCR_VISIT_QUEUE, ax, ay}); }
void Human::AddCommandVisitQueueWait() { AddCommand({SCR_VISIT_QUEUE_WAIT}); }
// VisitAction, a method of Human, gets this command by reference and can use the four zeros as its
// own storage.
void Human::AddCommandVisitAction() { AddCommand({SCR_VISIT_ACTION, 0, 0, 0, 0}); }
void Human::AddCommandVisitHotel() { AddCommand({SCR_VISIT_HOTEL, 0, 0}); }

// The insert methods put a command ahead of all that wait. Two inserted one after the other
// therefore run in reverse: insert a wait, then a route, and the route comes first. The two zeros
// stand for rapid and offset.
void Human::InsertCommandMoveRoute(int x, int y) { script_.InsertFirst({SCR_MOVE_ROUTE, x, y, 0, 0}); }
void Human::InsertCommandwait(int wait) { script_.InsertFirst({SCR_WAIT, wait, 1}); }
void Human::InsertCommandAddMoney(int money) { script_.InsertFirst({SCR_ADD_MONEY, money}); }
// Carries the model's ID and not a sum, so the amount is left to AddHarvestMoney when the command
// runs.
void Human::InsertCommandHarvestMoney(int harvestModelID) {
    script_.InsertFirst({SCR_ADD_HARVEST_MONEY, harvestModelID});
}

}  // namespace sorel::game
