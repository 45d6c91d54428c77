#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "core/Array.h"

namespace sorel::varnu::util {

// The trophies of consoles and of the desktop store. On other platforms nothing can be unlocked.
class Trophy {
public:
    enum { TROPHY_GRADE_BRONZE, TROPHY_GRADE_SILVER, TROPHY_GRADE_GOLD, TROPHY_GRADE_PLATINUM, TROPHY_GRADE_MAX };
    static constexpr int SLOTS = 100;  // of the platform's achievement ids

    struct TrophyData {
        void Load(const std::string& line);  // the id alone, or all five fields, separated by tabs

        int id_ = 0;
        int grade_ = 0;
        bool hide_ = false;
        std::string title_;
        std::string explain_;
        int64_t getDate_ = -1;  // when it was unlocked
    };

    static void Initialise();
    static void Terminate();
    static void SetData(int trophyMax);
    static const std::optional<Array<TrophyData>>& GetData();
    static void SetPoints(const Array<int>& points);  // one for each grade

    static bool IsEnable();
    static int LimitNum();  // ids from here on count as unlocked
    static bool IsPlatinum(bool reCheck);

    static void Unlock(int trophyId, bool checkOnetime);
    static bool IsUnlock(int trophyId);
    static bool shouldUnlock(int trophyId) { return IsEnable() && !IsUnlock(trophyId); }
    static void Lock(int) {}
    static void Clear() {}
    static void Update() {}

    static int GetGradePoint(int grade);
    static int GetUnlockPoint(int trophyId);
    static int GetUnlockPoint();  // of all

    static void StartAchievementSystem(const Array<std::string>& achievementIds);  // by slot; empty: none
    static std::optional<std::string> GetAchievementId(int trophyId);
    static int GetAchievementIndex(const std::string& id);  // -1 when no slot has it
};

}  // namespace sorel::varnu::util
