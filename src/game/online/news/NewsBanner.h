#pragma once

#include "graphics/Graphics.h"

namespace sorel::game {

// The strip of the server's news pictures below a menu. Without a server it is empty.
class NewsBanner {
public:
    struct KeyConfig {
        int ScrollNext = 28, ScrollPrev = 29, OpenBrowser = 30;  // key numbers that no real key has
    };
    struct OptionFlags {
        enum : int { None = 0, HideIfAdOff = 1, TouchTopPriority = 2, TouchMinPriority = 4, AddTouchManually = 8 };
    };

    NewsBanner(KeyConfig keyConfig, int drawingScale, int flag);

    void Update();
    void Draw(Graphics& g, int x, int y, int anchor, bool drawBg);
    void AddTouchManually(Graphics& g);
};

}  // namespace sorel::game
