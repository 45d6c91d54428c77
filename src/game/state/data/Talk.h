#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

// What somebody says in a talk window.
class Talk : public BaseData {
public:
    enum : int {
        TALK_DEFAULT = -99,
        TYPE_OPERATOR = 0,
        TYPE_HERO,
        TYPE_VORLETT,
        TYPE_CLIENT,
        TYPE_CHARACTER,
        TYPE_ENEMY,
        TYPE_RESIDENT_ENEMY,
        TYPE_DORVO
    };
    enum : int { SPEAKER_TYPE, SPEAKER_INDEX };  // places in charIndex_; either may be missing

    static constexpr const char* operatorName = "レン";
    static constexpr const char* vorlettName = "ヴォルレット";

    static Ref<Talk> UnPack(const std::string& line);

    int GetTalkType() const;  // TALK_DEFAULT when it names no speaker

    Array<int> charIndex_;
    std::string txt_;  // the pages, each followed by a tab
};

}  // namespace sorel::game
