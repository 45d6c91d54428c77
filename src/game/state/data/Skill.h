/*
 * Declares a skill as a row of a table together with the player's flags for it. The fields from
 * name_ to explain_ are set by UnPack and stay out of the save; find_ and new_ belong to a running
 * game and pass through NewGame, Save and Load.
 */
#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

class SkillEffect;

// What a monster can do in battle for MP.
class Skill : public BaseData {
public:
    // The table stores these numbers, so existing ones can't be moved. GetTargetType also needs
    // POISON to SLEEP and ATK_DOWN to SPD_DOWN to stay unbroken runs.
    enum : int {
        TYPE_ATTACK = 0,
        TYPE_HEAL = 1,
        TYPE_REVIVE = 2,
        TYPE_ANTIDOTE = 3,
        TYPE_ANTICONFU = 4,
        TYPE_ANTIPARA = 5,
        TYPE_ANTISLEEP = 6,
        TYPE_POISON = 7,
        TYPE_CONFU = 8,
        TYPE_PARALYSIS = 9,
        TYPE_SLEEP = 10,
        TYPE_ATK_UP = 11,
        TYPE_DEF_UP = 12,
        TYPE_SPD_UP = 13,
        TYPE_ATK_DOWN = 14,
        TYPE_DEF_DOWN = 15,
        TYPE_SPD_DOWN = 16,
        TYPE_ALL_STATE_HEAL = 17,
        TYPE_AURA_UP = 18,
    };
    enum : int { RANGE_SINGLE, RANGE_ALL };
    enum : int { ATTRIBUTE_NONE, ATTRIBUTE_FLAME, ATTRIBUTE_WATER, ATTRIBUTE_WIND, ATTRIBUTE_STONE, ATTRIBUTE_THUNDER };
    enum : int { TARGET_OPPONENTS, TARGET_OWN_SIDE };

    static Ref<Skill> UnPack(const std::string& line);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    Ref<SkillEffect> GetEffectCopy() const;
    int GetEffectNum() const;  // a strength, drawn anew
    int GetTargetType() const;
    std::string GetExplain() const;

    std::string name_;
    int type_ = 0;
    int range_ = 0;
    int attribute_ = 0;
    // The bounds that GetEffectNum draws between.
    Array<int> effectNum_;
    int useMP_ = 0;
    // The place of the pattern in AppData::skillEffectList_.
    int effectID_ = 0;
    int hitRatio_ = 0;
    std::string explain_;

    Flag find_ = NO;
    Flag new_ = YES;
};

}  // namespace sorel::game
