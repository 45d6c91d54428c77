#pragma once

// Numbers that the whole game shares.
namespace sorel::game {

inline constexpr int APPLI_VERSION = 237;
inline constexpr int ERR_NUM = -1;

enum : int {
    FORMID_BOOT = 0,
    FORMID_TITLE = 1,
    FORMID_GAME = 2,
    FORMID_BATTLE = 3,
    FORMID_RANK = 4,
    FORMID_SUB = 5,
    FORMID_DEBUG = 6,
    FORMID_PRINT = 7,
};

// The lists of inhabitants; the third holds the tamed monsters.
enum : int { HUMAN_RESIDENT = 0, HUMAN_GUEST = 1, HUMAN_ENEMY = 2, HUMAN_END = 3 };

// Game seconds. TIME_WEEK is one month of the calendar and one day of the sun; FRAME_TIME passes in each island step.
enum : int { TIME_MINUTE = 60, TIME_HOUR = 3600, TIME_WEEK = 86400, FRAME_TIME = 13 };
enum : int { TIME_ZONE_EARLY_MORNING = 0, TIME_ZONE_DAY_TIME = 1, TIME_ZONE_EVENING = 2, TIME_ZONE_NIGHT = 3 };
enum : int { SEASON_SPRING = 0, SEASON_SUMMER = 1, SEASON_AUTUMN = 2, SEASON_WINTER = 3 };

enum : int {
    EMOTION_ICON_TEAR = 0,
    EMOTION_ICON_HEART = 1,
    EMOTION_ICON_HATENA = 2,
    EMOTION_ICON_BIKKURI = 3,
    EMOTION_ICON_MEAT = 4,
    EMOTION_ICON_BATU = 5,
    EMOTION_ICON_GLASSES = 6,
    EMOTION_ICON_IMPACT = 7,
};

}  // namespace sorel::game
