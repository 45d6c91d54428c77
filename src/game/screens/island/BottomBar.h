#pragma once

#include <algorithm>
#include <string>

#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GameView.h"
#include "graphics/Graphics.h"
#include "text/layout/TextLayout.h"

namespace sorel::game {

class Player;
int GetBottomStripHeight(const Player& player);  // of the trip or battle that is shown below the island

// While it exists, drawing is counted in the game's square at the foot of the view, between the soft keys of a wide
// screen. The bars there are designed 240 wide. What they say stays together in the middle of a very wide one.
class BottomBar {
public:
    static constexpr int WIDEST = 320;
    static constexpr int TOP = 218;
    static constexpr int TEXT_Y = 223;
    static constexpr int HEIGHT = 22;

    BottomBar(Graphics& g, GameView& view) : width(GetWidth(view)), g_(g), groundWidth_(GetGroundWidth(view)) {
        g.PushOrigin((view.GetGameWidth() - width) / 2, view.GetGameHeight() - GameView::DESIGN_SIZE, false);
    }
    ~BottomBar() { g_.PopOrigin(); }
    BottomBar(const BottomBar&) = delete;
    BottomBar& operator=(const BottomBar&) = delete;

    static int GetWidth(GameView& view) { return std::min(GetGroundWidth(view), WIDEST); }

    void DrawGround(int sunk = 0) const {
        GameForm::DrawDownBar(g_, (width - groundWidth_) / 2, TOP + sunk, groundWidth_);
    }
    // Else a click on the bar would mean the plot behind it.
    void TakeClicks() const {
        GameView::AddTouch(g_, GameView::ID_NONE, (width - groundWidth_) / 2, TOP, groundWidth_, HEIGHT);
    }
    void DrawText(const std::string& text, int x, int y, int boxWidth, int anchor = Graphics::ANCHOR_LEFT) const {
        TextLayout::Draw(g_, text, x, y, boxWidth, 12, Graphics::WHITE, 6, anchor | Graphics::ANCHOR_MIDDLE, false);
    }

    // A price at the left end and a name at the right one. On a wide bar they stand side by side in its middle.
    struct Ends {
        int left, right;
    };
    Ends PutTogether(int priceWidth, const std::string& name) const {
        constexpr int GAP = 12, MARGIN = 8;
        if (extra == 0) return {MARGIN, width - MARGIN};
        const int length = priceWidth + (priceWidth > 0 ? GAP : 0) + g_.StringWidth(name);
        return {(width - length) / 2, (width + length) / 2};
    }

    const int width;
    // What each side has more, or less, than designed.
    const int extra = std::max((width - GameView::DESIGN_SIZE) / 2, 0);
    const int missing = std::max((GameView::DESIGN_SIZE - width) / 2, 0);

private:
    static int GetGroundWidth(GameView& view) { return view.GetGameWidth() - 2 * view.GetSideSoftWidth(); }

    Graphics& g_;
    int groundWidth_;
};

}  // namespace sorel::game
