#pragma once

#include <optional>
#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::game {

class Course;

// One exploration: the party's walk along a course.
class SearchCourse {
public:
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
    std::optional<Array<int>> casketInfo_;  // what an event's casket holds
};

}  // namespace sorel::game
