#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <string>

#include "base/java/Vector.h"
#include "codec/InputStream.h"
#include "codec/OutputStream.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "game/state/lib/Flag.h"

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::game {

class BattleForm;
class Character;
class Course;
class DelayEvent;
class Enemy;
class Human;
class Island;
class Map;
class SearchCourse;
class Survival;
class Vehicle;
class WorldChip;

// The root of one playthrough: purses and their books, event flags, maps and trips, companions and masters.
class Player {
public:
    enum : int { MONEY_TYPE_GUEST, MONEY_TYPE_RUNNING, MONEY_TYPE_OTHER, MONEY_TYPE_END };
    enum POINT : int { FOOD, WOOD, GOLD, END };  // GOLD: the medals
    enum : int { RESEARCH_ADD_HARVEST, RESEARCH_ADD_OTHER };
    enum : int { PERIOD_YEAR, PERIOD_MONTH };  // of a book, and of guestNum_
    enum : int { BOOK_INCOME, BOOK_EXPENSE };
    enum : int { MAP_HOME, MAP_SEARCH, MAP_TMP, MAP_END };
    enum : int { MAP_TYPE_HOME, MAP_TYPE_WORLD, MAP_TYPE_SEARCH };
    enum : int { STATE_NORMAL, STATE_GOING, STATE_SEARCH };
    enum : int { SAILING_BOTTOM_STATE_OPEN, SAILING_BOTTOM_STATE_CLOSE };
    enum : int { CASKET_TYPE_RED, CASKET_TYPE_WOOD, CASKET_TYPE_BAG };
    enum : int { HELI_STATE_NONE, HELI_STATE_GO_ISLAND, HELI_STATE_RETURN_HOME };
    enum : int { MEET_SPEED_NORMAL, MEET_SPEED_HIGH, MEET_SPEED_FORCE, MEET_SPEED_WARP };
    enum : int {
        FLAG_RESEARCH_OK,
        FLAG_WORLD_MAP_OK,
        FLAG_ROAD_OK,
        FLAG_RAIL_ROAD_OK,
        FLAG_ITEM_SHOP_OK,
        FLAG_GACHA_OK,
        FLAG_GOLD_SHOP_OK,
        FLAG_MASTER_OK,
        FLAG_GOOD_BAY_OK,
        FLAG_SHOP_HARVEST_OK,
        FLAG_CAPTURE_EVENT_GROUP,  // kept on the device, for every later game
        FLAG_ENDING,
        FLAG_HIGH_SPEED,  // on the device
        FLAG_HARD_MODE,
        FLAG_AUTO_BATTLE_OK,  // on the device
        FLAG_DEVICE_SPARE,    // on the device
        FLAG_EXPL_CUSTOMER_FOLLOW,
        FLAG_END
    };
    // The places of a master's row.
    enum : int {
        MASTER_PARAM_MODEL_ID,
        MASTER_PARAM_LV,
        MASTER_PARAM_PERSONALITY,
        MASTER_PARAM_WISE,
        MASTER_HOME_X,  // its training hall; -1 without one
        MASTER_HOME_Y,
        MASTER_ARY_ID,
        MASTER_PARAM_END
    };
    // The places of a row of trophyEvent_.
    enum : int { TROPHY_EVENT_INDEX, TROPHY_EVENT_STEP, TROPHY_EVENT_FRAME };

    static constexpr int BOOK_ROWS = 3;
    static constexpr int START_GOLD_NUM = 5;
    static constexpr int COIN_HISTORY_MAX_NUM = 65536;
    static constexpr int COIN_IN_GAME = 0;  // the source of medals that are earned or spent by playing
    static constexpr int ENEMY_BOX_MAX = 45;
    static constexpr int FORCE_LINE_MAX = 3;
    static constexpr int FORCE_MAX = 3;
    static constexpr int WORKER_MAX = 3;
    static constexpr int MASTER_MAX_NUM = 30;
    static constexpr int ENEMY_LV_FIRST_LIMIT = 20;
    static constexpr int GAME_END_YEAR = 5;
    static constexpr int BOTTOM_HEIGHT = 41;
    static constexpr const char* defIslandName = "とこなつ島";
    static constexpr const char* firstFriendName_ = "ペッタロウ";

    // [source][PERIOD_][BOOK_], all amounts positive.
    template <class Amount>
    using Book = Array<Array<Array<Amount>>>;
    using Master = Array<int16_t>;
    struct Casket {
        int type = CASKET_TYPE_RED;
        Array<int> contents;
    };
    struct CoinHistory {
        int64_t time, source, before, after;
    };

    Player();               // a new game, with its home map
    explicit Player(bool);  // to be loaded
    ~Player();

    std::string islandName_;
    Ref<Human> human_;  // the player character, also in the list of residents
    Vector<Ref<DelayEvent>> delayEventStock_;
    Array<Flag> eventFlag_;
    int shoppingEquipLv_ = 0, shoppingItemLv_ = 0, shoppingChipLv_ = 0;
    int allCaptureNum_ = 0;
    int allGuestVisitNum_ = 0;
    Array<int> guestNum_{0, 0};
    int playTime_ = 0;
    int destroyTeam_ = 0;                  // battles lost
    Vector<Ref<Array<int>>> trophyEvent_;  // trophies that wait to be announced

    // Purses.
    int64_t money_ = 0;
    Array<int> researchPoint_;
    Book<int64_t> moneyTable_;
    Book<int> foodPointTable_, woodPointTable_, goldPointTable_;
    int addFoodPointMax_ = 0, addWoodPointMax_ = 0;  // what the stores add
    std::deque<CoinHistory> coinHistory_;            // newest first

    // Companions.
    Vector<Ref<Enemy>> enemyBox_;
    Vector<Ref<Enemy>> captureEnemy_;  // tamed, and waiting for the capture screen
    int forceIndex_ = 0;               // only stored
    Vector<Ref<Master>> masterList_;
    Vector<Casket> reserveCasket_;  // found on this run or won at sea, not yet opened

    // Maps and trips.
    Array<Ref<Map>> map_;
    int currentMapIndex_ = MAP_HOME;
    int state_ = STATE_NORMAL;
    int searchIslandIndex_ = -1;
    int searchAreaIndex_ = -1;  // a row of the course table
    Ref<SearchCourse> searchCourse_;
    int searchMapCursorX_ = 0, searchMapCursorY_ = 0;
    int searchIslandReturnTime_ = 0;  // hours spent on the other island
    float sailingMoveLengthNow_ = 0, sailingMoveLengthMax_ = 0;
    int sailingBottomState_ = SAILING_BOTTOM_STATE_CLOSE;
    int sailingBottomHeight_ = 0, sailingBottomFrame_ = 0;
    Vector<Ref<Array<int>>> mapEnemy_;  // monsters met at sea
    int mapApperEnemyCount_ = -1;       // steps until the next one
    Vector<Ref<Vehicle>> tourVehicle_;
    Ref<BattleForm> frmBattle_;  // the battle that runs in the background
    Flag autoBattleMode_ = NO;
    Flag autoCapture_ = NO;

    // The helicopter of an investment. Places are in 4096ths of a pixel of the world map.
    int heliState_ = HELI_STATE_NONE;
    int heliGoIsland_ = -1;
    int heliInvestType_ = 0;
    int heliStep_ = 0, heliWait_ = 0, heliFrame_ = 0;
    int heliPosX_ = 0, heliPosY_ = 0, heliHeight_ = 0;
    int heliGoalX_ = 0, heliGoalY_ = 0, heliGoalHeight_ = 0;

    // --- Flags, the hour, the figure (Player.cpp) ---

    void NewGame();
    bool CheckEventFlag(int index) const;
    void EventFlagOn(int index);
    void EventFlagOff(int index);  // for debugging only
    Array<bool> GetEventFlag() const;
    bool OneHourProcess();  // true when it opened a screen
    Ptr<Character> GetCharacter() const;
    void Draw(varnu::ui::Graphics& g, int x, int y, int seb, int frame) const;
    // The frame that follows in a body animation while work goes on, and 0 when a loop mark led there, else 1.
    static std::array<int, 2> GetNextLoopFrame(int seb, int frame);

    // --- Purses (PlayerPurses.cpp) ---

    int64_t GetMoney() const { return money_; }
    void AddMoney(int type, int64_t amount);
    int GetResearchPoint(int kind) const { return researchPoint_[kind]; }
    int GetGoldPoint() const { return researchPoint_[GOLD]; }
    void AddResearchPoint(int row, int kind, int amount, int coinSource = COIN_IN_GAME);
    int GetResearchPointMax(int kind) const;
    int GetResearchPointRatio(int kind) const;
    static std::string GetPointName(int kind);  // not translated
    void AddCoinHistory(int64_t time, int source, int before, int after, bool front);
    const std::deque<CoinHistory>& EnumerateCoinLog() const { return coinHistory_; }

    // --- Maps and the cursor (PlayerMaps.cpp) ---

    const Ref<Map>& GetMap(int slot) const { return map_[slot]; }
    const Ref<Map>& GetHomeMap() const { return map_[MAP_HOME]; }
    const Ref<Map>& GetSearchMap() const { return map_[MAP_SEARCH]; }
    const Ref<Map>& GetCurrentMap() const;  // the home map when the current slot is empty
    int MapIndexOf(const Ref<Map>& map) const;
    bool IsCurrentMapIsHome(const Ref<Map>& map) const;
    bool IsCurrentMapIsHome() const { return IsCurrentMapIsHome(GetCurrentMap()); }
    bool IsCharHomeMap() const;
    bool IsCharSearchMap() const;
    Ptr<Island> GetCurrentIsland() const;
    Ptr<Island> GetHomeIsland() const;
    Ptr<Island> GetSearchIsland() const;
    bool IsReseachOk() const;
    void UpdataMapInfo();  // after every change of a map
    Ref<Map> LoadSearchMap();
    std::array<int, 2> GetCursor() const;
    void SetCursor(int x, int y) { SetCursor(currentMapIndex_, x, y); }
    void SetCursor(int slot, int x, int y);

    // --- Voyages, explorations and the strip below the island (PlayerTrips.cpp) ---

    void GoSearchMap(int island);
    void GoSearchArea(const Course& course);
    Ptr<Course> GetSearchCourse() const;
    void ResetSearch();
    void StartSearch();
    void ProSearch();
    void DrawSearch(varnu::ui::Graphics& g, int x, int y, int width, int height, bool inBattle);
    bool ProAutoBattle();  // true when there was a battle to step
    int GetMeetingSpeed() const;
    void ChangeSailingBottomState(int state);
    void ClearSailingBottomInfo();
    bool IsSailing() const { return sailingBottomState_ == SAILING_BOTTOM_STATE_OPEN; }
    void SailingBottomUpData();

    // --- The helicopter (PlayerHelicopter.cpp) ---

    void InitHeli();
    void GoInvestHeli(const WorldChip& chip, int kind);
    void ReturnInvestHeli();
    bool ProHeli();  // true when it opened the investment screen
    void DrawHeli(varnu::ui::Graphics& g, int x, int y, bool shadow) const;

    // --- The box, the party, tools, caskets and masters (PlayerCompanions.cpp, PlayerMasters.cpp) ---

    void AddEnemyBox(const Ref<Enemy>& enemy);
    Vector<Ref<Enemy>> GetForce() const;  // the party, by slot
    int GetForceMax() const;
    bool HasLivingFrontLine() const;
    bool CheckEnemyTruck() const;
    Ptr<Survival> GetSurvival(int place) const;  // the first tool found for that use
    bool SetEnemyFriend();
    void AddReserveCasket(int type, Array<int> contents);
    void RemoveReserveCasket() { reserveCasket_.Clear(); }
    void AddMaster(int id, const std::string& name, int model, int level, int personality, int wisdom);
    Ref<Master> GetMaster(int id) const;
    Ref<Master> GetMaster(int x, int y) const;
    Vector<Ref<Master>>& GetMaster() { return masterList_; }
    void RemoveMaster(int id);
    int GetMasterSize() const { return masterList_.Size(); }

    // --- Who lives on the island (PlayerPopulation.cpp) ---

    void InitHuman();
    void AddMapResident(int character);
    void AddMapEnemy(const Ref<Enemy>& enemy);
    void GoodBayEnemy(int boxIndex);

    // --- The record (PlayerRecord.cpp) ---

    void Save(OutputStream& os) const;
    void Load(InputStream& is);
    void LoadFinal();  // once the inhabitants are read

private:
    int loadHumanTmpIndex_ = -1;
    mutable int tmpHomeIslandID_ = -1;
};

}  // namespace sorel::game
