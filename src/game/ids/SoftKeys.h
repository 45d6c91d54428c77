#pragma once

namespace sorel::game {

// The labels of the soft keys: places in AppData::softLabels_.
enum : int {
    SOFT_NONE = 0,
    SOFT_KETTEI = 1,   // OK
    SOFT_SYURYOU = 2,  // exit
    SOFT_MODORU = 3,   // back
    SOFT_HAI = 4,      // yes
    SOFT_IIE = 5,      // no
    SOFT_KAKUNIN = 6,  // check
    SOFT_SAVE = 7,
    SOFT_MENU = 8,
    SOFT_MY = 9,
    SOFT_HIGH_RANK = 10,
    SOFT_SITE = 11,
    SOFT_HOSOKU = 12,   // follow
    SOFT_KAIZYO = 13,   // release
    SOFT_SYOUSAI = 14,  // details
    SOFT_HAZUSU = 15,   // remove
    SOFT_KAIMEI = 16,   // rename
    SOFT_ROTATE = 17,
    SOFT_KAISI = 18,    // start
    SOFT_KIRIKAE = 19,  // switch
    SOFT_SKIP = 20,
    SOFT_MAP = 21,
    SOFT_STATUS = 22,
    SOFT_HELP = 23,
    SOFT_AUTO = 24,
    SOFT_KAIJO = 25,   // release
    SOFT_SETTEI = 26,  // settings
    SOFT_MIGIHE = 27,  // to the right
    SOFT_CANCEL = 28,
    SOFT_ESCAPE = 29,
    SOFT_AURA = 30,
    SOFT_RIREKI = 31,  // history
    SOFT_KIYAKU = 32,  // terms
    SOFT_RENAME = 33,  // shows "friends"
    SOFT_SUPPORT = 34,
    SOFT_RESTORE = 35,
};

}  // namespace sorel::game
