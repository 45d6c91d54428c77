#pragma once

#include <array>

#include "base/java/Vector.h"
#include "base/value/Point.h"
#include "codec/InputStream.h"
#include "codec/OutputStream.h"
#include "core/Ref.h"
#include "game/state/lib/CommandQueue.h"
#include "game/state/lib/Flag.h"

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::game {

class Character;
class Island;
class Map;
class MapChip;
class VehicleModel;
class WorldChip;

// A ship, bus, train or aircraft that shuttles for ever between another island and the player's: over the sea chart
// ("map"), onto the home island ("main"), to its stop where guests get off and on, and back. Like an inhabitant it acts
// only through its script.
class Vehicle {
public:
    enum : int { STATE_GO_TOUR_ISLAND, STATE_GO_PORT, STATE_RETURN_HOME_ISLAND };
    enum : int { MOVE_BETWEEN = -1, MOVE_SETTING_OFF, MOVE_ARRIVING };  // the leg of a route, for the pace
    enum : int {
        SCR_MAP_MOVE_ROUTE,
        SCR_MAP_MOVE,
        SCR_CHANGE_STATE,
        SCR_SET_MAIN_POS,
        SCR_FLOAT_BALLOON,
        SCR_DOWN_BALLOON,
        SCR_MAIN_MOVE_ROUTE,
        SCR_MAIN_MOVE,
        SCR_MAIN_MOVE_STEP,
        SCR_SHIP_IN_QUAY,
        SCR_WAIT,
        SCR_QUEUE,
        SCR_QUEUE_WAIT,
        SCR_CLEAR_QUEUE,
        SCR_CAR_STOP,
        SCR_STATION,
        SCR_BALLOON_STOP,
        SCR_LV_UP_CHECK,
        SCR_ARRIVE_HELI,
    };
    // The elements and steps of SCR_ARRIVE_HELI, which the drawing reads too.
    struct HeliStop {
        enum { STEP = 1, GUESTS, TIMER, CHARACTER, POSE, FRAME, X, Y, HEIGHT };
        enum { DESCENDING, NEXT_GUEST, AT_THE_DOOR, JUMPING, RISING };
    };

    // Pixels above the home island.
    static constexpr int SKY_HEIGHT = 60;
    static constexpr int HELI_HEIGHT = 120;

    using XY = std::array<int, 2>;

    // One past picture of the mascot carrier.
    struct Track {
        float x, y, height;
        int dir, life;
    };

    Vehicle() = default;  // to be loaded
    Vehicle(int modelID, int islandID) : modelID_(modelID), islandID_(islandID) {}

    int modelID_ = 0;  // changes with an upgrade
    int islandID_ = 0;
    int state_ = STATE_GO_TOUR_ISLAND;
    CommandQueue script_;
    int homeX_ = 0, homeY_ = 0;  // a cell of the sea chart
    int rideChar_ = -1;          // who looks out of a balloon

    float mainX_ = 0, mainY_ = 0, mainH_ = 0;                // on the home island, and above it
    float mapX_ = 0, mapY_ = 0, mapH_ = 0;                   // on the sea chart
    float mainVx_ = 0, mainVy_ = 0, mapVx_ = 0, mapVy_ = 0;  // of this step
    float accele_ = 0;                                       // the share of its speed at which a bus or train rolls
    int dir_ = 0;
    int frame_ = 0;
    Vector<Track> mapTrack_, mainTrack_;
    Vector<Point> route_;                // that was looked for last
    Vector<Ptr<Character>> travellers_;  // of whom the last guest was one

    // The line at a stop; -1 outside of one.
    int queueIndex_ = -1;
    int queueX_ = -1, queueY_ = -1;
    int queueModelID_ = -1;  // what stood there when it joined

    // Only stored.
    int humanNum_ = 0;
    int processStep_ = 0;
    Flag hide_ = NO;

    // --- The step and the movement (Vehicle.cpp) ---

    bool Init();  // false when it has no place to start from
    void Updata(int index);
    void ChangeState(int state);
    bool Move(float x, float y, int mode);  // one step on the map of its state; true once it is there
    void SetAngle();

    VehicleModel& GetModel() const;
    Island& GetIsland() const;
    static Map& GetHomeMap();
    static const Vector<Ref<Vehicle>>& GetFleet();
    bool IsMap() const { return state_ != STATE_GO_PORT; }
    int GetMapMoveType() const;
    int GetMainMoveType() const { return GetMapMoveType(); }
    float GetMapMoveSpeed() const;
    float GetMainMoveSpeed() const;
    XY GetMainPosition() const;  // cut to whole pixels
    XY GetMainCell() const;
    Ref<MapChip> GetUnderChip() const;                  // also in a hidden area
    int GetGroundHeight() const;                        // of that cell in pixels; 0 without one
    static XY GetPortCircleSea(const WorldChip& port);  // the water beside it

    // --- Planning (VehicleControl.cpp) ---

    void Control();
    static Ref<MapChip> GetRailEnd();  // where trains enter and leave the home island; null when there is none

    // --- The script (VehicleCommands.cpp) ---

    void Script();
    void AddCommand(std::initializer_list<int> command) { script_.Add(command); }
    void ClearScript() { script_.Clear(); }
    int GetScriptID() const { return script_.HeadCode(); }

    void AddCommandMapMoveRoute(int x, int y);
    void AddCommandMapMove(int x, int y, int mode);
    void AddCommandChangeState(int state);
    void AddCommandsetMainPos(int x, int y, int h);
    void AddCommandFloatBalloon();
    void AddCommandDownBalloon();
    void AddCommandMainMoveRoute(int x, int y);
    void AddCommandMainMove(int x, int y, int type);
    void AddCommandMainMoveStep(int x, int y, int type);
    void AddCommandShipInQuay();
    void AddCommandWait(int wait);
    void AddCommandQueue(int x, int y, int dir);
    void AddCommandQueueWait(int dir);
    void AddCommandClearQueue();
    void AddCommandCarStop();
    void AddCommandStation();
    void AddCommandBalloonStop();
    void AddCommandLvupCheck();
    void AddCommandArriveHeli();
    void AddMainMoveCommand(int x1, int y1, int x2, int y2, bool side, int type);  // along the grid's two axes
    void FindMainRoute(int x, int y, int dir);                                     // into route_
    void AddMainLegs();                                                            // a command for each leg of it

    // --- The line at a stop (VehicleQueue.cpp) ---

    void SetQueue(int x, int y, int dir);
    Outcome WaitInQueue();
    void ArriveQueue();
    void ClearQueue() { queueIndex_ = queueX_ = queueY_ = queueModelID_ = -1; }
    void ReturnQueue();  // gives up, and goes home
    bool IsQueueingAt(int x, int y) const { return queueX_ == x && queueY_ == y; }
    static int GetLastLineQueueIndex(int x, int y);
    static XY GetOrderPosition(int x, int y, int index);

    // --- At the stop (VehicleStops.cpp) ---

    Outcome ShipInQuay(Command& command);
    Outcome RollingStop(Command& command);  // of a bus or a train
    Outcome BalloonStop(Command& command);
    Outcome ArriveHeli(Command& command);
    void AddGuest(const Character& model, int x, int y, int ofsX, int ofsY, int vehicleModelID);
    bool TakeAboard();  // false unless its doors are open; it then waits a little longer for the next guest

    // --- Drawing (VehicleDraw.cpp). Draw… adds what lies above the depth list. ---

    void RegistMapZSort(int ofX, int ofY);
    void DrawMap(varnu::ui::Graphics& g, int ofX, int ofY);
    void RegistMainZSort(int ofX, int ofY);
    void DrawMain(varnu::ui::Graphics& g, int ofX, int ofY);

    // --- The record (VehicleRecord.cpp) ---

    void Save(OutputStream& os) const;
    void Load(InputStream& is);
};

}  // namespace sorel::game
