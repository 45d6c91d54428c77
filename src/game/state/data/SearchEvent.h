/*
 * Declares a row of the event table together with the numbers that its scripts and strip objects
 * are made of. Check and CheckTerm tell whether the event may happen, and the AddCommand methods
 * pass one of its scripts to the run. GetEventObj turns showObj_ into objects, which Draw later
 * paints without needing the row.
 */
#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

class Course;
class SearchCourse;

// Something that an exploration meets on its course: what stands there, and what the run then does.
class SearchEvent : public BaseData {
public:
    // The first cell of a line in showObj_. The numbers follow from the order here and stand in
    // the data, so a new kind belongs at the end.
    enum : int {
        SHOW_OBJ_NAZO_ICON,
        SHOW_OBJ_BURIED,
        SHOW_OBJ_ROCK,
        SHOW_OBJ_WOOD,
        SHOW_ENEMY,
        SHOW_CAUGHT,
        SHOW_GROW,
        SHOW_CASKET,
        SHOW_HEAL_SPOT,
        SHOW_NONE,
        SHOW_OBJ_GRASS,
        SHOW_OBJ_CAVE,
        SHOW_VORLETT,
        SHOW_CHARACTER,
        SHOW_WOOD_CASKET
    };
    // Places in an object of the strip. OBJ_SHOW 1 hides it; OBJ_CAUGHT is 0 while somebody is held.
    enum : int {
        OBJ_TYPE,
        OBJ_X,
        OBJ_Y,
        OBJ_FRAME,
        OBJ_INDEX,
        OBJ_SHOW,
        OBJ_STATE,
        OBJ_VIEW_AREA,
        OBJ_NAZO_TYPE,
        OBJ_CAUGHT,
        OBJ_END
    };
    // The first cell of a script line. The data holds these numbers, so they must not be
    // reassigned.
    enum : int {
        EVENT_TYPE_EMOTION_ICON = 0,
        EVENT_TYPE_WAIT = 1,
        EVENT_TYPE_SEARCH_BATTLE = 2,
        EVENT_TYPE_GET_POINT = 3,
        EVENT_TYPE_CASKET = 4,
        EVENT_TYPE_EX_BATTLE = 5,
        EVENT_TYPE_CHAR_FREE = 6,
        EVENT_TYPE_CHAR_TALK = 7,
        EVENT_TYPE_RESCUE_EVENT = 8,
        EVENT_TYPE_CALL_EVENT = 9,
        EVENT_TYPE_END_SEARCH = 10,
        EVENT_TYPE_SHOVEL = 11,
        EVENT_TYPE_HAMMER = 12,
        EVENT_TYPE_HATCHET = 13,
        EVENT_TYPE_USE_ITEM_GROW = 14,
        EVENT_TYPE_NONUSE_ITEM_GROW = 15,
        EVENT_TYPE_FLYING_OBJ = 16,
        EVENT_TYPE_EX_CASKET = 17,
        EVENT_TYPE_TALK_ENEMY = 18,
        EVENT_TYPE_SLEEP = 19,
        EVENT_TYPE_USE_ITEM = 20,
        EVENT_TYPE_BATTLE = 21,
        EVENT_TYPE_IGNORE = 22,
        EVENT_TYPE_DETOUR = 23,
        EVENT_TYPE_GRASS = 24,
        EVENT_TYPE_ADD_ACHIEVE = 25,
        EVENT_TYPE_TALK = 26,
        EVENT_TYPE_RESERVE_CASKET = 27,
    };
    // The order matters: CheckTerm takes the first and last as the limits of the known kinds, and
    // compares levels up to TERM_BREAK_CHECK.
    enum : int { TERM_DIG_CHECK, TERM_BREAK_CHECK, TERM_GROW_CHECK, TERM_SLEEP_CHECK };

    static Ref<SearchEvent> UnPack(const std::string& line);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    // With oneLimit_ set, an exeNum_ of 0 passes and 1 doesn't; without it the count has no
    // influence.
    bool Check() const { return oneLimit_ != YES || exeNum_ < 1; }  // it may happen
    using BaseData::CheckTerm;
    bool CheckTerm(SearchCourse& run) const;  // the player's tools will do

    void AddCommandFind(SearchCourse& run) const { AddCommand(run, findScript_); }
    void AddCommandTrue(SearchCourse& run) const { AddCommand(run, trueScript_); }
    void AddCommandFalse(SearchCourse& run) const { AddCommand(run, falseScript_); }
    static void AddCommand(SearchCourse& run, const Array<Array<int>>& script);

    // One object for each line of showObj_, with the given offset already added to its place.
    Array<Array<int>> GetEventObj(int ofx, int ofy) const;
    // Static, because the object holds all that is needed; the course supplies the area's rank and
    // growth.
    static void Draw(Graphics& g, const Array<int>& obj, int ofx, int ofy, const Course& course);

    Flag oneLimit_ = NO;
    Array<Array<int>> showObj_;
    Array<Array<int>> findScript_;
    Array<Array<int>> termScript_;
    Array<Array<int>> trueScript_;
    Array<Array<int>> falseScript_;

    int exeNum_ = 0;  // how often its conditions held
};

}  // namespace sorel::game
