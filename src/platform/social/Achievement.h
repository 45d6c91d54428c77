#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/Array.h"

namespace sorel::varnu::system::social {

// The game's achievements at the platform's game centre, addressed by their position in the table.
class Achievement {
public:
    enum { ACHIEVEMENT_GRADE_BRONZE, ACHIEVEMENT_GRADE_SILVER, ACHIEVEMENT_GRADE_GOLD, ACHIEVEMENT_GRADE_MAX };

    struct AchievementData {
        int id_ = 0;
        std::string key_;
        int64_t getDate_ = -1;  // when it was completed in this run
    };

    static void SetData(const Array<std::string>& rows);  // id, tab, key
    static const std::optional<Array<AchievementData>>& GetData();
    static std::string GetKey(int achievementId);  // empty when there is none

    static bool IsLogin();
    static void Show();
    static void LoadAll();
    static void ResetAll();
    static void Unlock(int achievementId, int progress, bool checkOnetime);  // percent
    static int GetUnlockPoint(int achievementId = -1);                       // this platform gives none
};

}  // namespace sorel::varnu::system::social

namespace sorel {
using varnu::system::social::Achievement;
}
