#pragma once

namespace sorel::game {

// The scripts of skill.dat that code names: places in AppData::skillEffectList_.
enum : int {
    SKILL_EFF_BOSS_DOWN = 0,
    SKILL_EFF_HIT_NONE = 1,
    SKILL_EFF_HIT_FLAME = 2,
    SKILL_EFF_HIT_WATER = 3,
    SKILL_EFF_HIT_WIND = 4,
    SKILL_EFF_HIT_STONE = 5,
    SKILL_EFF_HIT_THUNDER = 6,
    SKILL_EFF_CRITICAL = 11,
};

}  // namespace sorel::game
