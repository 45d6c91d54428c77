/*
 * Holds the fixed tables of AppData: record names, music, labels, balloon texts, map directions
 * and a jump curve. Other code looks entries up by position, so inserting or reordering one shifts
 * the meaning of the indexes after it.
 */
#include "game/ids/Balloons.h"
#include "game/ids/Sounds.h"
#include "game/state/AppData.h"

namespace sorel::game {

// The first index picks the group, with saves before resources, and the second picks the name
// within it.
const Array<Array<std::string>> AppData::RSFILENAMESS = {
    {"system", "save1", "save2"},
    {"xls",           "com",         "chip",        "map",    "title",     "sound",        "game",
     "event",         "vehicle",     "body",        "effect", "head",      "enemy",        "battle_far",
     "battle_ground", "battle_left", "battle_near", "battle", "worldchip", "worldmap",     "search_back",
     "skill",         "windowitem",  "vorlett",     "banner", "lineup",    "install_bonus"},
};

const Array<int> AppData::BGM = {RESSND_BGM_BATTLE_BOSS,  RESSND_BGM_BATTLE_NORMAL, RESSND_BGM_BATLLE_INTRO,
                                 RESSND_BGM_MAIN,         RESSND_BGM_MAIN_NIGHT,    RESSND_BGM_TITLE_MAE,
                                 RESSND_BGM_TITLE_USHIRO, RESSND_BGM_UKIUKI,        RESSND_BGM_MAIN_INTORO};

// clang-format off
const Array<std::string> AppData::softLabels_ = {
    /*  0 */ "", "決定", "終了", "戻る", "はい", "いいえ", "確認", "セーブ", "メニュー", "自分",
    /* 10 */ "上位", "ｻｲﾄ", "捕捉", "解除", "詳細", "外す", "改名", "回転", "開始", "切替",
    /* 20 */ "省略", "地図", "ｽﾃｰﾀｽ", "説明", "自動", "解除", "設定", "右へ", "中止", "逃げる",
    /* 30 */ "オーラ", "履歴", "規約", "フレンド", "ｻﾎﾟｰﾄ", "復元",
};

const Array<std::string> AppData::BalloonTexts = {
    /*  0 */ "大ケガ", "治療中", "家がない", "行く所ない", "不足…",
    /*  5 */ "空き", "移動元", "楽勝だよ", "やや簡単", "恐れるな",
    /* 10 */ "イケるよ", "難しい…", "…がんばって", "賢さ", "仲良し",
    /* 15 */ "できました", "研究所がない", "いらっしゃい", "スタート!", "最初の仲間",
    /* 20 */ "出発!!", "どうぞ", "ありがとう", "到着!!", "お腹すいた",
    /* 25 */ "完成", "回復", "修理完了!!", "修理中", "改築済み",
    /* 30 */ "牧場ない", "工事待ち", "経験値", "店が遠い…", "満員か…",
    /* 35 */ "名物", "宿が遠い…", "収穫できない",
};
// clang-format on

const Array<bool> AppData::isBalloonTextRed = [] {
    Array<bool> red(BALLOON_ID_MAX);
    // These nine ids are switched on one by one; a new balloon isn't red until it is listed here.
    for (const int id : {BALLOON_OOKEGA, BALLOON_TIRYOUTYUU, BALLOON_IE_GA_NAI, BALLOON_IKU_TOKORO_NAI, BALLOON_HUSOKU,
                         BALLOON_KENKYUUJO_GA_NAI, BALLOON_BOKUJOU_NAI, BALLOON_MANINKA, BALLOON_SYUUKAKU_DEKINAI}) {
        red[id] = true;
    }
    return red;
}();

// Opposite directions are two apart: 0 and 2, 1 and 3. CheapestNeighbor uses the same index for a
// cell's links, so the order must match theirs.
const Array<AppData::XY> AppData::DIRECT1 = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
const Array<AppData::XY> AppData::DIRECT3 = {{0, 1}, {0, -1}, {1, 0}, {-1, 0}};
// Translates an index of DIRECT3 into the index of the same step in DIRECT1. For example,
// DIRECT3[0] is {0, 1}, which is DIRECT1[2].
const Array<int> AppData::DIRECT3_DIR = {2, 0, 1, 3};
// Five places in a straight line, each one cell further towards negative y.
const Array<AppData::XY> AppData::VISIT_QUEUE_OFFSET = {{0, 0}, {0, -1}, {0, -2}, {0, -3}, {0, -4}};
// Starts at 2, stays at the peak of 6 for indexes 4 to 6, and is back at 0 from index 12 to the
// end.
const Array<int> AppData::jumpTable_ = {2, 3, 4, 5, 6, 6, 6, 5, 4, 3, 2, 1, 0, 0, 0, 0, 0, 0};

}  // namespace sorel::game
