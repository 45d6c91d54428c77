#pragma once

#include <optional>
#include "codec/InputStream.h"
#include "codec/OutputStream.h"
#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::game {

class Course;

// One exploration: the party's walk along a course.
class SearchCourse {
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

    explicit SearchCourse(const Ref<Course>& course = nullptr);

    // What the player calls.
    void StartSearch();
    void ReStart();
    bool ProSearch();        // true in the step in which the run has ended
    bool HasEvents() const;  // it has begun, and some are left
    bool IsForceEnd() const;
    bool IsActive() const;
    void DrawSearch(varnu::ui::Graphics& g, int ofx, int ofy, int areaW, int areaH, bool isBattle);
    // A purse's icon and a gained number, with a wave running through them.
    static void DrawPoint(varnu::ui::Graphics& g, int x, int y, int type, int num, int curFrame);
    void Suspend(bool force);
    void ClearEffect();
    void Dispose();
    void Save(OutputStream& os) const;
    static Ref<SearchCourse> Load(InputStream& is);

    // What the scripts of search events queue.
    void AddCommandEmotion(int type);
    void AddCommandWait(int wait);
    void AddCommandSearchBattle();
    void AddCommandNormalBattle();
    void AddCommandBattle(int groupID, int timeZone);
    void AddCommandGetPoint();
    void AddCommandShovel();
    void AddCommandDestructObj(int seb);
    void AddCommandFlyingObj(int objID);
    void AddCommandCheckGrow();
    void AddCommandOpenExCasket();
    void AddCommandAddReserveCasket(const Array<int>& info);
    void AddCommandCharFree();
    void AddCommandTalk(int index);
    void AddCommandTalkChar(int talk, int charID);
    void AddCommandEnemy(int talk, int enemyID);
    void AddCommandResucueEvent(int eventID, int index);
    void AddCommandCallEvent(int index);
    void AddCommandSleep();
    void AddCommandUseItem(int type, int deadCount);
    void AddCommandIgnore();
    void AddCommandDetour();
    void AddCommandSearchEnd();
    void AddAchievePoint(int type);

    Ref<Course> course_;
    int openHeight_ = 0;
    std::optional<Array<int>> casketInfo_;  // what an event's casket holds
};

}  // namespace sorel::game
