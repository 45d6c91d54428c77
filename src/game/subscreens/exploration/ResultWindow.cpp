// The blue window of results, which slides open from the middle of the view.
#include "base/math/Graph.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

namespace {

// Window and title plate share this last argument of the easing, so both open along the same
// curve.
constexpr int EDGING = 80;

// Two nested one-pixel outlines around a fill. The width tests leave out what has no room while
// the panel is still narrow: at width 3 the fill would be -1 wide, at 5 it is one column. The
// height goes untested and must be above 4.
void DrawPanel(Graphics& g, const Rect& area, int frameColor, int lineColor, int fillColor) {
    g.DrawRect(area.X, area.Y, area.Width - 1, area.Height - 1, frameColor);
    if (area.Width > 2) g.DrawRect(area.X + 1, area.Y + 1, area.Width - 3, area.Height - 3, lineColor);
    if (area.Width > 4) g.FillRect(area.X + 2, area.Y + 2, area.Width - 4, area.Height - 4, fillColor);
}

void DrawBody(Graphics& g, const Rect& area, bool alpha) {
    if (alpha && AppData::GetInstance().CheckQuality()) g.SetRenderMode(Graphics::OP_ADD, 128, 127);
    DrawPanel(g, area, Rgb(0x3944AA), Rgb(0x91D3FF), Rgb(0x8D97ED));
    g.SetRenderMode();
}

}  // namespace

// Gives the top left corner even while nothing is visible yet. The y is fixed from the full
// height, while x moves left as the width grows.
std::array<int, 2> SubForm::DrawMoveWindow(Graphics& g, const std::string& title, int offsetY, int width, int height,
                                           int frame, int maxFrame, bool alpha) {
    g.PushOrigin(0, 0, false);
    const Guard restore([&] { g.PopOrigin(); });
    // Capping the frame keeps the full size for callers that count past maxFrame.
    const auto opened = [&](int full) { return Graph::Easing(0, full, maxFrame, std::min(frame, maxFrame), EDGING); };
    GameView& view = GameView::GetInstance();
    const int centre = view.GetGameWidth() / 2;
    const int w = opened(width);
    const int x = centre - w / 2;
    const int y = offsetY + view.GetGameHeight() / 2 - height / 2;
    if (w < 1) return {x, y};

    DrawBody(g, Rect(x, y, w, height), alpha);
    const int plate = opened(g.StringWidth(title) + 42);
    if (plate < 1) return {x, y};
    DrawPanel(g, Rect(centre - plate / 2, y - 8, plate, 22), Rgb(0x272E77), Rgb(0x63A1FF), Rgb(0x555CBC));
    if (frame >= maxFrame) g.DrawString(title, centre, y - 2, Graphics::ANCHOR_CENTER, Graphics::WHITE);
    return {x, y};
}

}  // namespace sorel::game
