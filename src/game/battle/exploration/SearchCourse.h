#pragma once

#include <array>
#include <optional>

#include "base/java/Vector.h"
#include "codec/InputStream.h"
#include "codec/OutputStream.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "game/state/lib/CommandQueue.h"
#include "game/state/lib/Flag.h"

namespace sorel::varnu::ui {
class Graphics;
class ResourceManager;
}  // namespace sorel::varnu::ui

namespace sorel::game {

class Course;
class SearchEvent;
class SubForm;

// One exploration: the party's walk along a course, shown in a strip under the island. The walker meets the events one
// after another, and each queues its commands. Time counts in island steps, places in pixels from the course's start.
class SearchCourse : public std::enable_shared_from_this<SearchCourse> {
public:
    enum : int {
        ACHIEVE_FIRST_CLEAR,
        ACHIEVE_TAMED,
        ACHIEVE_CASKET,
        ACHIEVE_ROCK,
        ACHIEVE_TREE,
        ACHIEVE_GRASS,
        ACHIEVE_EVENT
    };
    enum : int { STEP_OPEN, STEP_RUN, STEP_CLOSE, STEP_END };  // processStep_
    enum : int {
        SCR_EMOTION = 0,
        SCR_WAIT = 1,
        SCR_SEARCH_BATTLE = 2,
        SCR_ANIME = 3,
        SCR_CHECK_TERM = 4,
        SCR_SEARCH_END = 5,
        SCR_EVENT_END = 6,
        SCR_DESTRUCT_OBJ = 7,
        SCR_GET_POINT = 8,
        SCR_SHOVEL = 9,
        SCR_OPEN_CASKET = 10,
        SCR_CALL_EVENT = 12,
        SCR_TALK_CHAR = 13,
        SCR_TALK_ENEMY = 14,
        SCR_FLYING_ObJ = 15,
        SCR_DASH_BATTLE = 16,
        SCR_DINNER = 17,
        SCR_SUSPEND = 18,
        SCR_BATTLE = 19,
        SCR_CHAR_FREE = 21,
        SCR_SLEEP = 22,
        SCR_USE_ITEM = 23,
        SCR_NORMAL_BATTLE = 24,
        SCR_EVENT_ALL_CLEAR = 25,
        SCR_IGNORE = 26,
        SCR_DETOUR = 27,
        SCR_GROW = 28,
        SCR_TALK = 29,
        SCR_ADD_RESERVE_CASKET = 30,
        SCR_ADD_EXENUM = 31,
        SCR_RESCUE_EVENT = 32,
        SCR_CHECK_GROW = 33,
    };
    enum : int {
        EFF_TYPE_EMOTION,
        EFF_TYPE_SMOKE,
        EFF_TYPE_CHANGE_SMOKE,
        EFF_TYPE_APPER_SMOKE_ENEMY,
        EFF_TYPE_POP_EVENT_OBJ,
        EFF_TYPE_EFFECT,
        EFF_TYPE_GET_POINT,
        EFF_TYPE_FIND_CASKET,
        EFF_TYPE_OPEN_CASKET,
        EFF_TYPE_EMOTION_2,
        EFF_TYPE_APPER_ENEMY,
        EFF_TYPE_CLEAR_FLAG,
        EFF_TYPE_GET_CASKET,
        EFF_TYPE_LV_UP,
        EFF_TYPE_END
    };
    // The places of a dash enemy. DASH_BATTLE_IN is 0 once it has caught the walker.
    enum : int { DASH_ANGLE, DASH_X, DASH_Y, DASH_INDEX, DASH_TIME_ZONE, DASH_FRAME, DASH_BATTLE_IN, DASH_END };
    enum : int { ANGLE_FROM_AHEAD, ANGLE_FROM_BEHIND };

    static constexpr int PLAYER_VIEW_AREA = 72;
    static constexpr int REACH = 16;  // the walker works on what lies that far ahead
    static constexpr int STRIP_HEIGHT = 41;
    static constexpr int NO_SEB = -1;
    static constexpr int NO_TIME_ZONE = -1;
    static constexpr int EVENT_PLAIN_BATTLE = 0;  // the search event that stands between the others
    static constexpr int EMOTION_HUNGRY = -99;    // a balloon in place of an icon

    using Objects = Array<Array<int>>;  // by SearchEvent::OBJ_; the first is the main one
    struct Event {
        int index;  // a row of the search events
        Objects objects;
    };

    explicit SearchCourse(const Ref<Course>& course = nullptr);

    // --- Beginning and ending (SearchCourse.cpp, SearchCourseSetUp.cpp) ---

    void StartSearch();
    void ReStart();
    bool ProSearch();          // true in the step in which the run has ended
    void Suspend(bool force);  // sends the party home; with force at once, and without asking
    void ForceEnd() { forceEnd_ = YES; }
    void Dispose();
    bool IsForceEnd() const { return forceEnd_ == YES; }
    bool IsActive() const { return active_ == YES; }
    bool HasEvents() const { return !event_.IsEmpty(); }  // it has begun, and some are left
    int GetSearchRatio() const;                           // percent
    const Ref<Course>& GetCourse() const { return course_; }
    void AddAchievePoint(int type) { achievePoint_.Add(type); }

    // --- The walker, his hunger and what he passes (SearchCourseWalk.cpp) ---

    void Control();
    void UpdataEventObj();
    bool CheckHungry();         // true when it queued a meal or a stop
    static int GetHungryMax();  // drawn anew
    static int GetEatNum();
    int GetPlayerX() const;
    int GetPlayerSeb() const { return playerOverwriteSeb_ != NO_SEB ? playerOverwriteSeb_ : playerSeb_; }
    int GetPlayerFrames() const;  // of that animation
    void PlayWalker(int seb);
    void ResetWalker() { PlayWalker(NO_SEB); }
    bool AdvanceWalker();  // true when the animation has come round
    void HoldLastFrame() { playerFrame_ = GetPlayerFrames() - 1; }
    void WalkOneStep();
    SearchEvent& GetEventRow() const;  // of the current event, as are the objects
    Objects& GetObjects() { return event_[0].objects; }
    Array<int>& GetMainObject() { return GetObjects()[0]; }

    // --- Monsters that run at the walker (SearchCourseDashEnemies.cpp) ---

    bool UpdataDashEnemy();  // true while one has caught him
    int GetDashEnemyNextTime() const;
    void ResetDashEnemies();
    void DrawDashEnemy(varnu::ui::Graphics& g, int ofx, int ofy) const;

    // --- The script (SearchCourseScript.cpp; the commands: SearchCommands.h) ---

    bool Script();  // false when the run is over
    void ClearScript() { script_.Clear(); }
    void AddCommand(std::initializer_list<int> command) { script_.Add(command); }
    void AddCommandEmotion(int type) { AddCommand({SCR_EMOTION, type}); }
    void AddCommandWait(int wait) { AddCommand({SCR_WAIT, wait}); }
    void AddCommandSearchBattle() { AddCommand({SCR_SEARCH_BATTLE, 0, 0, 0, 0}); }
    void AddCommandCheckTerm() { AddCommand({SCR_CHECK_TERM}); }
    void AddCommandSearchEnd() { AddCommand({SCR_SEARCH_END}); }
    void AddCommandEventEnd() { AddCommand({SCR_EVENT_END}); }
    void AddCommandDestructObj(int seb) { AddCommand({SCR_DESTRUCT_OBJ, 0, seb, 0, 0, 0, 0, 0}); }
    void AddCommandGetPoint() { AddCommand({SCR_GET_POINT, 0, 0, 0}); }
    void AddCommandShovel() { AddCommand({SCR_SHOVEL, 0, 0, -1}); }
    void AddCommandOpenCasket() { AddCommand({SCR_OPEN_CASKET, 0, 0, 0, 0, 0, 1, 0}); }
    void AddCommandOpenExCasket() { AddCommand({SCR_OPEN_CASKET, 0, 0, 0, 0, 0, 0, 0}); }  // holds casketInfo_
    void AddCommandCallEvent(int index) { AddCommand({SCR_CALL_EVENT, index}); }
    void AddCommandTalkChar(int talk, int charID) { AddCommand({SCR_TALK_CHAR, talk, charID}); }
    void AddCommandEnemy(int talk, int enemyID) { AddCommand({SCR_TALK_ENEMY, talk, enemyID}); }
    void AddCommandFlyingObj(int objID);
    void AddCommandDinner() { AddCommand({SCR_DINNER, 0}); }
    void AddCommandSuspend() { AddCommand({SCR_SUSPEND}); }
    void AddCommandBattle(int groupID, int timeZone) { AddCommand({SCR_BATTLE, groupID, timeZone, 0}); }
    void AddCommandCharFree() { AddCommand({SCR_CHAR_FREE}); }
    void AddCommandSleep() { AddCommand({SCR_SLEEP, 0, 0, 0}); }
    void AddCommandUseItem(int type, int deadCount) { AddCommand({SCR_USE_ITEM, type, deadCount}); }
    void AddCommandNormalBattle() { AddCommand({SCR_NORMAL_BATTLE, 0, 0, 0, 0}); }
    void AddCommandEventAllClear() { AddCommand({SCR_EVENT_ALL_CLEAR, 0, 0, 0}); }
    void AddCommandIgnore() { AddCommand({SCR_IGNORE, 0, 0, 0, 0, 0}); }
    void AddCommandDetour() { AddCommand({SCR_DETOUR, 1, 0, 0, 0, 0, 0}); }
    void AddCommandGrow() { AddCommand({SCR_GROW, 0, 0, 0, 1}); }
    void AddCommandTalk(int index) { AddCommand({SCR_TALK, index}); }
    void AddCommandAddReserveCasket(const Array<int>& info);
    void AddCommandAddExeNum() { AddCommand({SCR_ADD_EXENUM}); }
    void AddCommandResucueEvent(int eventID, int index) { AddCommand({SCR_RESCUE_EVENT, eventID, index}); }
    void AddCommandCheckGrow() { AddCommand({SCR_CHECK_GROW, 0}); }
    // These go in front of the running command.
    void InsertCommandEmotion(int type) { script_.InsertFirst({SCR_EMOTION, type}); }
    void InsertCommandWait(int wait) { script_.InsertFirst({SCR_WAIT, wait}); }
    void InsertCommandAnime(int seb) { script_.InsertFirst({SCR_ANIME, seb, 0}); }
    void InsertCommandBattle(int groupID, int timeZone) { script_.InsertFirst({SCR_BATTLE, groupID, timeZone, 0}); }
    void InsertCommandDashBattle(int dashEnemyIndex, int groupIndex, int timeZone) {
        script_.InsertFirst({SCR_DASH_BATTLE, dashEnemyIndex, groupIndex, timeZone, 0});
    }
    void InsertCommandDinner() { script_.InsertFirst({SCR_DINNER, 0}); }
    void InsertCommandSuspend() { script_.InsertFirst({SCR_SUSPEND}); }

    // --- Effects, which commands start and wait for (SearchCourseEffects.cpp; their kinds: SearchEffects.h) ---

    void AddEffectEmotion(int type) { effect_.Add({EFF_TYPE_EMOTION, type, 0, 0}); }
    void AddEffectSmoke(int x, int y) { effect_.Add({EFF_TYPE_SMOKE, x, y, 0}); }
    void AddEffectChangeSmoke(int x, int y) { effect_.Add({EFF_TYPE_CHANGE_SMOKE, x, y, 0}); }
    void AddEffectApperSmokeEnemy(int enemy, int x, int y) {
        effect_.Add({EFF_TYPE_APPER_SMOKE_ENEMY, x, y, 0, enemy});
    }
    void AddEffectPopEventObj(int index, int objID);
    void AddEffect(int seb, int x, int y) { effect_.Add({EFF_TYPE_EFFECT, seb, x, y, 0}); }
    void AddEffectGetPoint(int type, int num, int x, int y) { effect_.Add({EFF_TYPE_GET_POINT, type, num, x, y, 0}); }
    void AddEffectFindCasket(int x, int y, Flag inEnemy);
    void AddEffectOpenCasket(int x, int y, int type, int index) { AddEffectOpenCasket(x, y, {type, index}); }
    void AddEffectOpenCasket(int x, int y, const Array<int>& info);
    void AddEffectEmotion2(int type, int x, int y, int time) { effect_.Add({EFF_TYPE_EMOTION_2, type, x, y, time}); }
    void AddEffectApperEnemy(int index, int x, int y) { effect_.Add({EFF_TYPE_APPER_ENEMY, x, y, 0, index}); }
    void AddEffectClearFlag(int x, int y) { effect_.Add({EFF_TYPE_CLEAR_FLAG, x, y}); }
    void AddEffectgetCasket(int x, int y, int type) { effect_.Add({EFF_TYPE_GET_CASKET, x, y, 0, 0, 0, type}); }
    void AddEffectLvUp(int x, int y) { effect_.Add({EFF_TYPE_LV_UP, x, y, 0}); }
    void UpdataEffect();
    void DeleteEffect(int type);
    void ClearEffect() { effect_.Clear(); }
    int CheckEffectNum(int type) const;
    Ptr<const Array<int>> GetFirstEffect(int type) const;

    // --- Drawing (SearchCourseDraw.cpp, SearchCourseEffectsDraw.cpp) ---

    // The strip slides up out of the line ofy.
    void DrawSearch(varnu::ui::Graphics& g, int ofx, int ofy, int areaW, int areaH, bool isBattle);
    void DrawEventObj(varnu::ui::Graphics& g, int ofx, int ofy) const;
    void DrawEffect(varnu::ui::Graphics& g, int ofx, int ofy) const;
    // A purse's icon and a gained number, with a wave running through them.
    static void DrawPoint(varnu::ui::Graphics& g, int x, int y, int type, int num, int curFrame);

    // --- The record (SearchCourseRecord.cpp) ---

    void Save(OutputStream& os) const;
    static Ref<SearchCourse> Load(InputStream& is);

    static constexpr std::array waveTable_ = {0, -1, -2, -2, -1, 0, 1, 2, 2, 1};
    static constexpr std::array jumpTable_ = {-2,  -8,  -13, -17, -20, -22, -23, -24, -24,
                                              -23, -22, -20, -17, -13, -8,  -1,  0};
    static constexpr int JUMP_FRAMES = jumpTable_.size();
    static constexpr std::array TJumpTable = {2, 4, 6, 8, 10, 11, 10, 8, 6, 4, 2, 0};  // of a gained number's glyphs

    Ref<Course> course_;
    Flag active_ = NO;
    int processStep_ = STEP_OPEN;
    int openFrame_ = 0, openHeight_ = 0;
    Flag forceEnd_ = NO;
    Flag clearFlag_ = NO;    // the flag stands at the course's end
    Flag courseClear_ = NO;  // the run ends as cleared
    Flag perfect_ = YES;     // it was never suspended
    Vector<int> achievePoint_;

    float playerPosX_ = 0, playerPosY_ = 0;
    int playerSeb_ = 0;                // walking or swimming
    int playerOverwriteSeb_ = NO_SEB;  // what a command plays instead
    int playerFrame_ = 0;
    int playerHungry_ = 0;  // steps until the next meal

    Vector<Event> event_;         // still ahead; the first is the current one
    Vector<Objects> dummyEvObj_;  // passed, and sinking behind him
    Vector<Array<int>> dashEnemy_;
    int dashEnemyWait_ = 0;
    CommandQueue script_;
    Vector<Array<int>> effect_;
    std::optional<Array<int>> casketInfo_;  // what an event's casket holds
    Ref<SubForm> dialog_;                   // the question of a growth sign

    Ref<varnu::ui::ResourceManager> res_;  // the first drawing loads it, and scatters the scenery
    Vector<int> backObjPos_;
};

}  // namespace sorel::game
