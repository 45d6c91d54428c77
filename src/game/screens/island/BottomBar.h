#pragma once

#include <algorithm>
#include <string>

#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GameView.h"
#include "graphics/Graphics.h"
#include "text/layout/TextLayout.h"

namespace sorel::game {

// While it exists, drawing is counted in the game's square at the foot of the view, between the soft keys of a wide
// screen. The bars there are designed 240 wide.
class BottomBar {
public:
    static constexpr int TOP = 218;
    static constexpr int TEXT_Y = 223;
    static constexpr int HEIGHT = 22;

    BottomBar(Graphics& g, GameView& view) : width(view.GetGameWidth() - 2 * view.GetSideSoftWidth()), g_(g) {
        g.PushOrigin(view.GetSideSoftWidth(), view.GetGameHeight() - GameView::DESIGN_SIZE, false);
    }
    ~BottomBar() { g_.PopOrigin(); }
    BottomBar(const BottomBar&) = delete;
    BottomBar& operator=(const BottomBar&) = delete;

    void DrawGround(int sunk = 0) const { GameForm::DrawDownBar(g_, 0, TOP + sunk, width); }
    void DrawText(const std::string& text, int x, int y, int boxWidth, int anchor = Graphics::ANCHOR_LEFT) const {
        TextLayout::Draw(g_, text, x, y, boxWidth, 12, Graphics::WHITE, 6, anchor | Graphics::ANCHOR_MIDDLE, false);
    }

    const int width;
    // What each side has more, or less, than designed.
    const int extra = std::max((width - GameView::DESIGN_SIZE) / 2, 0);
    const int missing = std::max((GameView::DESIGN_SIZE - width) / 2, 0);

private:
    Graphics& g_;
};

}  // namespace sorel::game
