#pragma once

#include <vector>

#include "app/canvas/Canvas.h"
#include "app/touch/TouchComponent.h"
#include "game/screens/shell/MyFormBase.h"

namespace sorel::game {

// The keys' way to the buttons along the title's upper edge, which are made for a finger: left and right go through
// them, and past the last one back to the menu.
class TitleCorners {
public:
    void SetButtons(int first);  // the view's touch areas from that one on, as they have just been drawn
    bool IsChosen() const { return chosen_ >= 0; }
    void Leave() { chosen_ = -1; }
    void Move(Canvas& canvas);
    void Press(MyFormBase& title) const;  // as if it was touched
    void DrawMark(Graphics& g) const;

private:
    Ptr<TouchComponent> Chosen() const;  // null for the menu

    std::vector<long long> buttons_;  // the areas' keys, from the left
    int chosen_ = -1;
};

}  // namespace sorel::game
