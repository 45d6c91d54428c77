#pragma once

#include <map>
#include <string>

#include "core/Array.h"
#include "text/language/LangPackTemplate.h"

namespace sorel {

// A language pack for a few of the game's texts. It takes their numbers from the packaged template, as a translator
// would.
inline Bytes MakeChinesePack() {
    static const std::map<std::string, std::string> TEXTS = {
        {"はい", "是"},
        {"いいえ", "否"},
        {"決定", "确定"},
        {"戻る", "返回"},
        {"メッセージ", "消息"},
        {"冒険スタート", "出发冒险"},
        {"<0>に到着しました", "到达了<0>"},
        {"ﾌﾟﾚｲ <0>時間<1>分", "游戏时间：<0>小时<1>分"},
        {"エラーが発生しました<br>リトライしますか？", "发生了错误<br>要重试吗？"},
        {"『<co=255,0,0>ｾｰﾌﾞ</co>』するから気をつけて", "注意：会<co=255,0,0>保存</co>游戏"},
        {"とこなつ島", "常夏岛"},
        {"ハマグリ島", "蛤蜊岛"},
        {"コケムシ島", "青苔岛"},
        {"サフラン島", "藏红花岛"},
    };
    std::string pack = "@title,中文(简体)\n@language,zh-CN\n@scale,auto\n";
    for (const auto& [number, record] : varnu::util::LangPackTemplate::Load("ja").Records) {
        const auto text = TEXTS.find(record->From.front());
        if (text != TEXTS.end()) pack += "\"#" + std::to_string(number) + "\",\"" + text->second + "\"\n";
    }
    return Bytes(pack.begin(), pack.end());
}

}  // namespace sorel
