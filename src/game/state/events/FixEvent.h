#pragma once

#include <cstdint>
#include <string>

#include "core/Array.h"
#include "core/Ref.h"
#include "game/state/data/BaseData.h"
#include "game/state/lib/Flag.h"

namespace sorel::game {

class DelayEvent;
class SubForm;

// A row of the event table: conditions, and a script of talks, windows and changes to the world. Code names the rows
// by ids/Events.h.
class FixEvent : public BaseData {
public:
    using Script = Array<Array<int>>;  // each line begins with its kind

    enum : int {
        TERM_AREA_CLEAR,
        TERM_ARRIVE_ISLAND,
        TERM_FOCUS_CAMERA,
        TERM_YEAR,
        TERM_MONTH,
        TERM_HOUR,
        TERM_MONEY,
        TERM_POINT,
        TERM_RESIDENT_ENEMY,
        TERM_MOVE_EVENT,
        TERM_HARD_MODE,
        TERM_ENEMY_ALL_LV,
    };
    // The game's value is >, >=, <=, <, == or != the line's.
    enum : int { COMPARA_OVER_UP, COMPARA_OVER, COMPARA_UNDER, COMPARA_LESS, COMPARA_EQUAL, COMPARA_NOT_EQUAL };
    enum : int {
        EVENT_TYPE_TALK = 0,
        EVENT_TYPE_DELAY = 1,
        EVENT_TYPE_NEWS = 2,
        EVENT_TYPE_AREA_OPEN = 3,
        EVENT_TYPE_EV_MSG = 4,
        EVENT_TYPE_COURSE_OPEN = 5,
        EVENT_TYPE_RESEARCH = 6,
        EVENT_TYPE_AREA_REMOVE = 7,
        EVENT_TYPE_RELEASE_HIDE = 8,
        EVENT_TYPE_RELEASE_SEA_HIDE = 9,
        EVENT_TYPE_ISLAND_INVEST_OK = 10,
        EVENT_TYPE_ISLAND_INVEST_ADD_GUEST = 11,
        EVENT_TYPE_ISLAND_INVEST_ADD_MOVE = 12,
        EVENT_TYPE_ISLAND_INVEST_ADD_SHIP_OK = 13,
        EVENT_TYPE_ISLAND_INVEST_ADD_ROAD_OK = 14,
        EVENT_TYPE_ISLAND_INVEST_ADD_CAR_LV_UP = 15,
        EVENT_TYPE_ISLAND_INVEST_ADD_RAILROAL_OK = 16,
        EVENT_TYPE_ISLAND_INVEST_ADD_TRAIN_LV_UP = 17,
        EVENT_TYPE_ISLAND_INVEST_ADD_SKY_OK = 18,
        EVENT_TYPE_ISLAND_INVEST_ADD_SKY_LV_UP = 19,
        EVENT_TYPE_SHOP_LV_UP_EQUIP = 20,
        EVENT_TYPE_SHOP_LV_UP_ITEM = 21,
        EVENT_TYPE_SHOP_LV_UP_MAPCHIP = 22,
        EVENT_TYPE_RESCUE_EVENT = 23,
        EVENT_TYPE_AREA_LV_UP = 24,
        EVENT_TYPE_GET_CHIP = 25,
        EVENT_TYPE_GET_ITEM = 26,
        EVENT_TYPE_GET_EQUIP = 27,
        EVENT_TYPE_GET_POINT = 28,
        EVENT_TYPE_GET_MONEY = 29,
    };

    // The cells of a row of AppData::eventMsgs_. The kind is a set of event pictures, or announces a route.
    struct Message {
        int kind;
        std::string text;
    };
    static Message GetMessage(int eventMsgID);

    static const Array<int> liveHouseList;  // what a monster says of its first home
    static const Array<int> noHouseList;    // and of having none

    static Ref<FixEvent> UnPack(const std::string& line);
    void NewGame() override { exeNum_ = 0; }
    void Save(OutputStream& os) const override;
    void Load(InputStream& stream) override;

    bool CheckEvent() const { return exeNum_ > 0; }

    // The three ways to start. Each answers false for a once-only event that has run.
    bool ExeAutoEvent(bool exe, bool term = true);                         // queues it when its conditions hold
    bool StartEvent(int charType, int charIndex, const std::string& rep);  // queues it
    bool ExeEvent(const std::string& rep = {});  // pushes all its windows at once; ends at a wait line
    bool ExeEvent(int charType, int charIndex, const std::string& rep) { return ExeTutorial(charType, charIndex, rep); }
    bool ExeTutorial(int charType, int charIndex, const std::string& rep);

    // Runs the cursor up to its next window; null when it waits or has ended. Waits run down only with delay.
    static Ref<SubForm> ExeEvent(DelayEvent& ev, bool delay);
    static bool Term(const Script& script);  // false for an empty one
    static bool Comp(int64_t lineValue, int sign, int64_t gameValue);

    Flag oneLimit_ = YES;  // runs once in a game
    Script termScript_;
    Script moveScript_;
    int exeNum_ = 0;  // starts in this game

private:
    bool IsUsedUp() const { return oneLimit_ == YES && exeNum_ > 0; }
};

}  // namespace sorel::game
