#pragma once

#include <array>
#include <cstdint>

#include "base/java/Vector.h"
#include "base/value/Point.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "game/state/lib/CommandQueue.h"
#include "game/state/lib/Flag.h"

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::game {

class Character;
class Enemy;
class Map;
class MapChip;
class SubForm;

// A figure that lives on an island: a resident (the player character is one), a guest or a tamed monster. It acts only
// through its script: Control plans when the script is empty, Update runs it for one island step.
class Human {
public:
    // Also the index of the game state's list that holds it.
    enum : int { TYPE_RESIDENT, TYPE_GUEST, TYPE_ENEMY, TYPE_END };
    enum : int {
        STATE_NORMAL,
        STATE_HOME,
        STATE_MOVE,
        STATE_WORK,
        STATE_HOME_LESS,
        STATE_BUILD,
        STATE_GO_ISLAND,
        STATE_GO_AREA,
        STATE_SEARCH_ISLAND,
        STATE_REMOVED
    };
    enum : int {
        ENEMY_STATE_HOME,
        ENEMY_STATE_WORK,
        ENEMY_STATE_GO_AREA,
        ENEMY_STATE_HOME_LESS,
        ENEMY_STATE_GO_ISLAND,
        ENEMY_STATE_IN_PORT
    };
    enum : int {
        GUEST_STATE_GO_VISIT,
        GUEST_STATE_VISIT,
        GUEST_STATE_GO_HOTEL,
        GUEST_STATE_HOTEL,
        GUEST_STATE_RETURN_ISLAND,
        GUEST_STATE_DEAD
    };
    enum : int { DIR_UP, DIR_RIGHT, DIR_DOWN, DIR_LEFT };
    enum : int { VEHICLE_TYPE_NONE, VEHICLE_TYPE_RAFT, VEHICLE_TYPE_BALLOON, VEHICLE_TYPE_VARNUMAN };
    enum : int { WORK_MODE_NORMAL, WORK_MODE_BUILD };
    enum : int { MAP_MOVE_MODE_NONE, MAP_MOVE_MODE_SEA, MAP_MOVE_MODE_SKY };

    // The elements of each command are named in HumanCommands.h.
    enum : int {
        SCR_MOVE = 0,
        SCR_MOVE_STEP = 1,
        SCR_MOVE_ROUTE = 2,
        SCR_MOVE_ACL = 3,  // as SCR_SAILING_MOVE, nobody acts on it: whoever is given one stands still
        SCR_ROTATE = 4,
        SCR_STATE = 5,
        SCR_REMOVE = 6,
        SCR_WAIT = 7,
        SCR_ANIMATION = 8,
        SCR_FUKIDASHI = 9,
        SCR_WORK = 22,
        SCR_SEARCH_HOUSE_OR_REST = 23,
        SCR_HARVEST = 24,
        SCR_BUILD = 25,
        SCR_PLACE_ANIME = 26,
        SCR_RESET_WORKER_SEB = 27,
        SCR_HIDE = 28,
        SCR_KYORO_KYORO = 29,
        SCR_CHANGE_MOVE_STATE = 31,
        SCR_SAILING_MOVE = 32,
        SCR_SET_PROCESS_STEP = 33,
        SCR_START_SEARCH = 34,
        SCR_FIND_HARVEST_ICON = 35,
        SCR_NO_HOUSE_REST = 36,
        SCR_REST_HOUSE = 37,
        SCR_ENEMY_REST_HEAL = 38,
        SCR_GO_PORT = 39,
        SCR_MEET_PORT = 40,
        SCR_ISLAND_OUT = 41,
        SCR_SAILING = 42,
        SCR_ISLAND_IN = 43,
        SCR_SET_MAP_MOVE_MODE = 44,
        SCR_GO_AREA = 45,
        SCR_WORK_CHIP_FRAME_RESET = 46,
        SCR_REPAIR_SURVIVAL = 47,
        SCR_FIRST_GET_HOUSE = 48,
        SCR_DOJO = 49,
        SCR_CARRY_HARVEST = 50,
        SCR_BALLOON_FLOAT_TO_MOVE = 51,
        SCR_MAP_MOVE_BALLOON = 52,
        SCR_BALLOON_ARRIVE_DOWN = 53,
        SCR_SET_VEHICLE = 54,
        SCR_VARNUMAN_FLOAT_TO_MOVE = 55,
        SCR_VISIT_QUEUE = 200,
        SCR_VISIT_QUEUE_WAIT = 201,
        SCR_VISIT_ACTION = 202,
        SCR_VISIT_HOTEL = 203,
        SCR_ADD_MONEY = 300,
        SCR_ADD_HARVEST_MONEY = 301,
        SCR_HARVEST_ALL_END_CHECK = 500,
    };

    static constexpr int humanMoveOffset_ = 8;     // a figure stands this far below the centre of its cell
    static constexpr float DEFAULT_SPEED = 2.23f;  // pixels a step
    static constexpr int HEIGHT_UNIT = 4096;       // drawH_ for one pixel
    static constexpr int WORK_AREA_SIZE = 3;

    using Position = std::array<int, 2>;  // x and y in map pixels
    using Sign = std::array<int, 4>;      // its places are named in HumanCommands.h

    // One past picture of the mascot carrier.
    struct Track {
        int x, y, height, dir, life;
        bool onIsland;
    };

    Human();  // to be loaded
    Human(int type, int charaIndex);
    ~Human();

    int id_ = 0;
    int characterIndex_ = 0;  // of a monster: its box id when it came
    int type_ = TYPE_RESIDENT;
    int state_ = 0;
    int processStep_ = 0;  // within the state
    int flag_ = 0;
    Ref<Map> map_;
    Ref<Enemy> enemyModel_;
    CommandQueue script_;
    Ref<SubForm> dialog_;  // the choice that a command waits for

    // Where it is and how it moves.
    float x_ = 0, y_ = 0;
    float vx_ = 0, vy_ = 0;    // of this step
    float odx_ = 0, ody_ = 0;  // what was left of the way before this step; 0 after arrival
    float ovx_ = 0, ovy_ = 0;  // the last velocity; 0 after arrival
    int dir_ = DIR_DOWN;
    int moveState_ = 1;  // one of Map's route types
    int mapMoveMode_ = MAP_MOVE_MODE_NONE;
    int vehicleType_ = VEHICLE_TYPE_NONE;

    // How it is shown.
    int drawX_ = 0, drawY_ = 0;
    int drawH_ = 0;       // eases towards riseHeight_
    int riseHeight_ = 0;  // of the cell under it, in pixels
    bool rise_ = false;
    int frame_ = 0;
    int loopFrame_ = 0;
    int overwriteSeb_ = -1;  // in place of the walk, for this step only
    Flag hide_ = NO;
    int hideCount_ = 0;
    int fukidashiNo_ = -1;  // the speech balloon
    int fukidashiTime_ = 0;
    int fukidashiTimeMax_ = 0;
    Vector<Track> varnumanTrack_;
    Position paint_{};  // where it was last registered on the screen

    // Home and work. A guest's home is its port.
    int homeX_ = -1, homeY_ = -1;
    Flag firstGetHouse_ = NO;        // it has moved in once
    int moveHP_ = 0;                 // stamina
    Array<Array<int8_t>> workArea_;  // [row][column] around the home; 1 where it hasn't been in this round
    int workMode_ = WORK_MODE_NORMAL;
    int workX_ = -1, workY_ = -1;
    int workChipModelID_ = -1;  // what stood there when the work was chosen
    int workerSeb_ = -1, workerFrame_ = -1;
    Vector<Sign> workGetEffect_;  // the signs of the harvest pop-up; empty without one
    int shopHarvest_ = -1;        // the harvest that it carries to a shop

    // A guest's visits.
    int guestMoveCount_ = 0;
    Vector<std::array<int16_t, 2>> guestActHistory_;  // cells, {x, y}
    int guestVehicleModelID_ = 0;
    int visitModelID_ = -1;
    int visitChipAx_ = -1, visitChipAy_ = -1;
    int visitQueueIndex_ = -1;
    int visitQueueDir_ = 0;

    // --- The step (Human.cpp) ---

    void Control(int index);
    bool Update(int index);  // false: drop it from its list
    void RecordPosition();
    void ChangeState(int state);
    void SetPosition(float x, float y, int dir);
    void SetPosition(Position position, int dir);
    void SetMap(const Ref<Map>& map) { map_ = map; }
    void Dispose();

    Position GetPosition() const;                          // cut to whole pixels
    Position GetCellCenter(int dx = 0, int dy = 0) const;  // of the cell it stands on, and some pixels aside
    Ref<MapChip> GetUnderChip() const;
    Ref<MapChip> GetHouseChip() const;  // null unless the building at its home cell houses it
    Ptr<Character> GetCharacter() const;
    bool IsPlayerCharacter() const;
    bool IsMonster() const { return type_ == TYPE_ENEMY; }
    bool IsPartyMonster() const;
    bool HasHomeCell() const { return homeX_ != -1 && homeY_ != -1; }
    bool Check(int mask) const { return (flag_ & mask) != 0; }
    bool CheckOnWater() const;  // in a river
    bool CheckOnSea() const;
    bool CheckSailing() const { return mapMoveMode_ == MAP_MOVE_MODE_SEA; }
    bool CheckFloat() const { return mapMoveMode_ == MAP_MOVE_MODE_SKY; }
    int GetMoveHPMax() const;
    bool CheckMoveHPMax() const { return moveHP_ >= GetMoveHPMax(); }
    void MoveHPMax() { moveHP_ = GetMoveHPMax(); }
    int GetSebFrames(int seb) const;  // of an animation of its own set: the monsters' or the people's

    // --- The script (HumanScript.cpp) ---

    bool Script(int thisIndex);  // false: it is to be removed
    void AddCommand(std::initializer_list<int> command) { script_.Add(command); }
    void ClearScript() { script_.Clear(); }
    Ref<Command> GetFirstScript() const { return script_.Head(); }
    int SearchScript(int id) const { return script_.Search(id); }

    void AddCommandMove(int x, int y, int rapid = 0);
    void AddCommandMove(Position pos, int rapid = 0);
    void AddCommandMoveStep(int x, int y, int rapid = 0);
    void AddCommandMoveStep(int x, int y, int rapid, bool side);
    void AddCommandMoveStep(Position pos) { AddCommandMoveStep(pos[0], pos[1]); }
    void AddCommandMoveStep(Position pos, bool side) { AddCommandMoveStep(pos[0], pos[1], 0, side); }
    void AddCommandMoveRoute(int x, int y, int rapid = 0, int offset = 0);
    void AddCommandMoveRoute(Position pos, int rapid = 0, int offset = 0);
    void AddCommandRotate(int dir);
    void AddCommandState(int state, bool init = true);
    void AddCommandRemove();
    void AddCommandWait(int wait, bool stopAnimation = true);
    void AddCommandAnimation(int seb, int frame, int count);
    void AddCommandFukidashi(int fukidashiNo, int time);
    void AddCommandHide(Flag flag);
    void AddCommandKyoroKyoro(int frame);
    void AddCommandChangeMoveState(int state);
    void AddCommandSetProcessStep(int step);
    void AddCommandSetMapMoveMode(int mode);
    void AddCommandSetVehicle(int type);
    void AddCommandWork(int time);
    void AddCommandFindHarvestIcon(int reserve);
    void AddCommandPlaceAnime(int place);
    void AddCommandHarvest(int type, int num, int itemIndex, int height);
    void AddCommandWorkChipFrameReset();
    void AddCommandResetWorkerseb();
    void AddCommandHarvestAllEnd();
    void AddCommandCarryHarvest(int harvest, int orgX, int orgY);
    void AddCommandBuild(int time);
    void AddCommandSearchHouseOrRest();
    void AddCommandNoHouseRest();
    void AddCommandRestHouse();
    void AddCommandEnemyRestHeal();
    void AddCommandFirstGetHouse();
    void AddCommandRepairSurvival(int index);
    void AddCommandDojo();
    void AddCommandGoPort();
    void AddCommandMeetPort();
    void AddCommandIslandOut();
    void AddCommandSailing();
    void AddCommandIslandIn();
    void AddCommandGoArea();
    void AddCommandStartSearch(int areaID);
    void AddCommandBalloonFloatToMove(int x, int y);
    void AddCommandMapMoveBalloon(int x, int y);
    void AddCommandBalloonArriveDown(int x, int y);
    void AddComamndVarnuManFloatToMove(int celX, int celY);
    void AddCommandVisitQueue(int ax, int ay);
    void AddCommandVisitQueueWait();
    void AddCommandVisitAction();
    void AddCommandVisitHotel();
    void InsertCommandMoveRoute(int x, int y);
    void InsertCommandwait(int wait);
    void InsertCommandAddMoney(int money);
    void InsertCommandHarvestMoney(int harvestModelID);

    // --- Walking (HumanWalk.cpp) ---

    bool Move(float x, float y, float rapid);  // one step towards a point; true on arrival. Rapid 0: its own speed
    bool Move(Position target);
    float GetMoveSpeed() const;
    int ConvMoveType() const;
    Position MoveStart(int x, int y, int rapid, int offset);  // queues a route and gives its end
    Position MoveStartWorld(int x, int y, int rapid, int offset);
    void AddMoveCommand(int x1, int y1, int x2, int y2, int rapid, bool side);     // along the grid's two axes
    bool CheckSeaRoute(float fromXi, float fromYi, float toXi, float toYi) const;  // true without sea in between

    // --- Waypoints, also for the vehicles (HumanRoutes.cpp). The caller's `route` receives them. ---

    static void MoveStart(Map& map, bool isHuman, int moveType, int startX, int startY, int goalX, int goalY, int dir,
                          int rapid, int offset, Vector<Point>& route);
    static void MoveStartWorld(int startX, int startY, int goalX, int goalY, int rapid, int offset, int moveType,
                               Vector<Point>& route);
    static void Smooth(Vector<Point>& lines, int x, int y);
    static bool IsAlongAxis(const Point& from, const Point& to);  // near enough to need no corner
    static int GetDirect(int x1, int y1, int x2, int y2);

    // --- Jobs of residents and monsters (HumanJobs.cpp, HumanWorkCell.cpp) ---

    enum WorkSearch { WORK_FOUND, WORK_NONE_FREE, WORK_NOTHING_NEAR };

    void ControlChar();
    void GoHome(bool atOnce = false);
    int GetHomeState() const { return type_ == TYPE_ENEMY ? int{ENEMY_STATE_HOME} : int{STATE_HOME}; }
    void MoveInto(MapChip& house);
    void DropPlans();  // work, script and balloon
    WorkSearch SetWorkPos() { return SetWorkPos(workArea_); }
    WorkSearch SetWorkPos(Array<Array<int8_t>>& area);  // a square around the home, marked like workArea_
    bool CheckBuildChip();                              // true when it took a building site
    bool CheckWorkChip();                               // true when the work cell is no longer what it was
    Ref<MapChip> GetWorkChip() const;
    void ClaimWorkChip(MapChip& chip);  // a building site or a shop, which no other worker may take
    bool IsRoundDone() const;           // it has been at every cell around its home
    void ClearWork();
    void ClearWorkerSeb() { workerSeb_ = workerFrame_ = -1; }
    int GetWorkPow() const;
    int GetHealPow() const;

    // --- Guests (HumanGuest.cpp; their commands are in HumanPayment.cpp) ---

    static Ref<Human> MakeGuest(Map& home, int character);  // in the memory of one who has left, if there is one
    static void DropGuest(Map& home, Ref<Human> guest);     // who has left
    void ControlGuest();
    void SetVistQueue(int x, int y);
    bool ArriveVisitQueue();
    void ReturnVisitQueue();
    bool VisitAction(Command& command);
    Ref<MapChip> GetVisitedChip() const;  // the cell under it, while that is the finished building it queued for
    void PayAt(MapChip& chip);            // inserts the payments for a stocked harvest and for the stay

    // --- Drawing (HumanDraw.cpp, HumanDrawOverlays.cpp) ---

    void RegistZSort(int index, int ofX, int ofY);
    void Draw(varnu::ui::Graphics& g, int px, int py);
    void DrawOpt(varnu::ui::Graphics& g, int ofX, int ofY);  // what floats above the scene
    std::array<int, 2> GetDrawInfo() const;                  // animation and frame
    bool Visible() const { return hide_ != YES && hideCount_ < 1; }
    bool IsInView() const;        // visible, and on the map that is shown
    bool CanBeFollowed() const {  // not on its way between two islands, either
        return IsInView() && mapMoveMode_ == MAP_MOVE_MODE_NONE;
    }
    void SetFukidashi(int id, int time);
    void SetFukidashi(int id, int time, bool /*draw*/) { SetFukidashi(id, time); }
    void ClearFukidashi();

    // --- The record (HumanRecord.cpp) ---

    void Save(OutputStream& os) const;
    void Load(InputStream& is);
    void DeserializeFinal();  // once the player and all inhabitants are read

private:
    // The drawn position is the mean of the last two, which smooths the corners.
    std::array<std::array<float, 2>, 2> positionList_{};
    int positionIndex_ = 0;
    int positionListNum_ = 0;
    Vector<Point> route_;      // the last one
    Position moveStart_tmp{};  // its end
    int enemyModelIndexTmp_ = -1;
    int mapIndexTmp_ = -1;
};

}  // namespace sorel::game
