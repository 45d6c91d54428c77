#pragma once

// Where things are stored. Saves hold their values by position: these numbers never change.
namespace sorel::game {

// Record stores.
enum : int { RS_SYSTEM = 0, RS_RESOURCE = 1 };

// The records of RS_SYSTEM. Here and below, the second slot's place follows the first one's.
enum : int { RSSYS_SYSSAVE = 0, RSSYS_SAVE1 = 1, RSSYS_SAVE2 = 2, RSSYS_AUTO1 = 3, RSSYS_AUTO2 = 4, RSSYS_END = 5 };
inline constexpr int SAVE_SLOTS = 2;
constexpr int GameRecordId(int slot, bool automatic) { return (automatic ? RSSYS_AUTO1 : RSSYS_SAVE1) + slot; }

// The archives of RS_RESOURCE.
enum : int {
    RSRES_XLS = 0,
    RSRES_COM = 1,
    RSRES_CHIP = 2,
    RSRES_MAP = 3,
    RSRES_TITLE = 4,
    RSRES_SOUND = 5,
    RSRES_GAME = 6,
    RSRES_EVENT = 7,
    RSRES_VEHICLE = 8,
    RSRES_BODY = 9,
    RSRES_EFFECT = 10,
    RSRES_HEAD = 11,
    RSRES_ENEMY = 12,
    RSRES_BATTLE_FAR = 13,
    RSRES_BATTLE_GROUND = 14,
    RSRES_BATTLE_LEFT = 15,
    RSRES_BATTLE_NEAR = 16,
    RSRES_BATTLE = 17,
    RSRES_WORLD_CHIP = 18,
    RSRES_WORLD_MAP = 19,
    RSRES_SEARCH_BACK = 20,
    RSRES_SKILL = 21,
    RSRES_WINDOW_ITEM = 22,
    RSRES_VORLETT = 23,
    RSRES_BANNER = 24,
    RSRES_LINEUP = 25,
    RSRES_INSTALL_BONUS = 26,
};

// --- The system record, AppData::sysSave_. Places without a name are written back as they were read. ---

enum : int {
    SYSSAVEI_VER = 0,
    SYSSAVEI_FLAG = 1,
    SYSSAVEI_DLCNT = 2,
    SYSSAVEI_BGM_LEVEL = 3,  // 0 to 5, in steps of VOLUME_PER_LEVEL
    SYSSAVEI_SE_LEVEL = 4,
    SYSSAVEI_SAVE1_DATE = 6,  // AppData::GetSaveTime, or EMPTY_SLOT
    SYSSAVEI_SAVE2_DATE = 7,
    SYSSAVEI_AUTO1_DATE = 8,
    SYSSAVEI_AUTO2_DATE = 9,
    SYSSAVEI_CURRENT_SAVE = 10,
    SYSSAVEI_OPEN_HIGHSPEED = 11,  // an event flag that outlives a game; 1 is on
    SYSSAVEI_CUR_SELECT_TYPE = 12,
    SYSSAVEI_PLAY_BONUS_GOLD = 13,
    SYSSAVEI_PLAY_BONUS_TIME = 14,
    SYSSAVEI_EVENT_CAPTURE = 15,  // three more such flags
    SYSSAVEI_SPARE_FLAG = 16,
    SYSSAVEI_AUTO_BATTLE_OK = 17,
    SYSSAVEI_FIRST_BOOT = 19,
    SYSSAVEI_SCREEN_ORIENTATION = 20,
    SYSSAVEI_CURRENCY = 21,
    SYSSAVEI_PADMODE = 22,
    SYSSAVEI_BOOT_COUNT = 23,
    SYSSAVEI_OLD_SCREEN_ORIENTATION = 26,
    SYSSAVEI_SPARE_ON = 27,
    SYSSAVEI_USER_AGREEMENT = 28,  // 1: still to be asked
    SYSSAVEI_INSTALL_BONUS_TALK = 29,
    SYSSAVEI_RESTORATION_DATA = 31,
    SYSSAVEI_END = 32,
};
inline constexpr int SYSSAVE_FLAG_RES_DOWNLOADED = 1;
inline constexpr int VOLUME_PER_LEVEL = 51;
inline constexpr int EMPTY_SLOT = -1;
constexpr int SlotDate(int slot, bool automatic) {
    return (automatic ? SYSSAVEI_AUTO1_DATE : SYSSAVEI_SAVE1_DATE) + slot;
}

enum : int {
    SYSSAVEL_HIGHSCORE = 0,
    SYSSAVEL_NET_HIGHSCORE = 1,
    SYSSAVEL_MONEY_HIGHSCORE = 2,
    SYSSAVEL_MONEY_NET_HIGHSCORE = 3,
    SYSSAVEL_END = 4,
};

enum : int {
    SYSSAVES_HIGHSCORE_NAME = 0,
    SYSSAVES_MONEY_HIGHSCORE_NAME = 1,
    SYSSAVES_SAVE1_NAME = 2,
    SYSSAVES_SAVE2_NAME = 3,
    SYSSAVES_SAVE1_MONEY = 4,
    SYSSAVES_SAVE2_MONEY = 5,
    SYSSAVES_AUTO1_NAME = 6,
    SYSSAVES_AUTO2_NAME = 7,
    SYSSAVES_AUTO1_MONEY = 8,
    SYSSAVES_AUTO2_MONEY = 9,
    SYSSAVES_ERROR = 10,
    SYSSAVES_UIM = 11,
    SYSSAVES_TIME_ZONE = 12,
    SYSSAVES_END = 14,
};
constexpr int SlotName(int slot, bool automatic) {
    return (automatic ? SYSSAVES_AUTO1_NAME : SYSSAVES_SAVE1_NAME) + slot;
}
constexpr int SlotMoney(int slot, bool automatic) {
    return (automatic ? SYSSAVES_AUTO1_MONEY : SYSSAVES_SAVE1_MONEY) + slot;
}

enum : int {
    SYSSAVEB_CAPTURE = 0,      // a count, then each monster kind's capture flag
    SYSSAVEB_SURVIVAL_LV = 1,  // from here to SYSSAVEB_EQUIP_LVUP, and SYSSAVEB_INSTALL: the carry-over
    SYSSAVEB_TROPHY = 2,
    SYSSAVEB_CONS_ITEM = 3,
    SYSSAVEB_EQUIP_ITEM = 4,
    SYSSAVEB_MASTER = 5,
    SYSSAVEB_MAIN_MEMBAR = 6,  // not empty: there is a carry-over
    SYSSAVEB_FLAG = 7,
    SYSSAVEB_REBUILD = 8,
    SYSSAVEB_ENEMY_BOOK = 9,
    SYSSAVEB_EQUIP_LVUP = 10,
    SYSSAVEB_VARNU_SERVICE = 12,
    SYSSAVEB_INSTALL = 14,
    SYSSAVEB_IMG_ATLAS = 16,
    SYSSAVEB_END = 17,
};

// --- A game record, AppData::save_ ---

inline constexpr int SAVEDATA_VERSION = 1;

enum : int { SAVEP_EVENT_NUM = 0, SAVEP_END = 1 };

enum : int {
    SAVEI_INIT = 0,
    SAVEI_YEAR = 1,   // from 1
    SAVEI_MONTH = 2,  // 1 to 12
    SAVEI_SEC = 3,    // of the month, which is shown as one day
    SAVEI_CURSOR_X = 4,
    SAVEI_CURSOR_Y = 5,
    SAVEI_QUALITY = 6,
    SAVEI_GAME_SPEED = 7,
    SAVEI_ENDING = 8,
    SAVEI_HUMAN_COUNT = 9,
    SAVEI_SAVEDATA_VERSION = 10,
    SAVEI_TIMEZONE_EFFECT = 11,
    SAVEI_LV_UP_ITEM_COUNT = 12,
    SAVEI_SLOT_UP_ITEM_COUNT = 13,
    SAVEI_FORMAT_REVISION = 14,   // 1: the player's record holds the medal history
    SAVEI_RESTORE_OLD_LOAD = 15,  // 1 while a converted save is loaded
    SAVEI_RESTORE_SPARE = 16,
    SAVEI_ADDED_INIT_COIN_LOG = 18,  // 1: the medal history lacks its first row
    SAVEI_END = 19,
};

enum : int { SAVEL_MONEY = 0, SAVEL_END = 1 };
enum : int { SAVES_NAME = 0, SAVES_END = 1 };

enum : int {
    SAVEB_MAP = 0,
    SAVEB_CHIP_MODEL = 1,
    SAVEB_SURVIVAL = 2,
    SAVEB_PLAYER = 3,
    SAVEB_HUMAN = 4,
    SAVEB_EVENT = 5,
    SAVEB_COURSE = 6,
    SAVEB_SEARCH_EVENT = 7,
    SAVEB_RESEARCH = 8,
    SAVEB_CONSUMABLES = 9,
    SAVEB_AREA = 10,
    SAVEB_EQUIP = 11,
    SAVEB_SKILL = 12,
    SAVEB_ISLAND = 13,
    SAVEB_CHAR = 14,
    SAVEB_GROUP = 15,
    SAVEB_REBUILD = 16,
    SAVEB_ENEMY = 18,
    SAVEB_TROPHY = 19,
    SAVEB_INSTALL = 20,
    SAVEB_VARNU_SERVICE = 22,
    SAVEB_END = 23,
};

}  // namespace sorel::game
