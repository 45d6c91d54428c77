#pragma once

namespace sorel::game {

enum : int {
    EFF_TYPE_DESTRUCT,           // the dust of a demolition
    EFF_TYPE_SET_CHIP,           // a bubble that tells how a building's parameter changed
    EFF_TYPE_ADD_POINT,          // food, wood or medals gained
    EFF_TYPE_ADD_MONOEY,         // money that jumps over a shop
    EFF_TYPE_ADD_HARVEST_MONEY,  // the same with the goods' icon
};

// Something that shows over the home island for a moment. It isn't saved.
struct MapEffect {
    enum Step { WAIT, RISE, HOLD, NUMBER };

    int type = EFF_TYPE_DESTRUCT;
    int x = 0, y = 0;  // map pixels
    int frame = 0;
    int subject = 0;  // the parameter, the purse or the harvest
    int amount = 0;
    int anchor = 0;

    // Of the bubble.
    Step step = WAIT;
    int wait = 0;
    int rise = 0;
    bool grown = false;
};

}  // namespace sorel::game
