/*
 * Draws the scroll bars and the frame of a marked row, and finishes the touch areas that the forms
 * have registered. DrawScrollBar stores the thumb's place in thumbTop_ and thumbLength_ for the
 * touch handlers and sets the bar up for dragging. EndTouchRegist closes the frame: CompleteList
 * reworks the rows and bars, a mark that belongs to another form is dropped, and the markers held
 * back in delayPaintBuffer_ are painted.
 */
#include <algorithm>
#include <climits>

#include "core/Guard.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/ScreenUnits.h"
#include "graphics/sprite/Balloon.h"

namespace sorel::game {
namespace {

// Indexes into args; the touch handlers read the same two places, so the order must not change
// here alone.
enum { ARG_COUNT, ARG_VISIBLE };  // of a scroll bar's option

constexpr int GRABBED_COLOR = Rgb(0xF08200);
constexpr int FRAMED_TRACK_COLOR = Rgb(0xCA9642);

void DrawThumb(Graphics& g, int x, const GameView::Thumb& thumb, int width, int color, int cornerColor) {
    // The corner pixels are painted over afterwards. On a framed bar at rest they take the track's
    // colour, which rounds the thumb.
    g.FillRect(x, thumb.top, width, thumb.length, color);
    for (const int y : {thumb.top, thumb.top + thumb.length - 1}) {
        g.FillRect(x, y, 1, 1, cornerColor);
        g.FillRect(x + width - 1, y, 1, 1, cornerColor);
    }
}

template <class Visit>
void ForEachArea(const GameView& view, Visit visit) {
    // Visitors get each component by reference and may resize it, although the view is const.
    for (int i = 0; i < view.GetComponentLength(); i++) visit(view.GetComponent(i));
}

template <class Visit>
void ForEachRow(const GameView& view, Visit visit) {
    ForEachArea(view, [&](TouchComponent& area) {
        if (area.id == GameView::ID_SLIST) visit(area);
    });
}

// The first and the last line of a list; a line may have several rows side by side.
struct ListEdges {
    int left = INT_MAX, right = INT_MIN;
    int top = 0, bottom = 0;
    bool topTouched = false, bottomTouched = false;
};

// None without rows.
std::optional<ListEdges> ExtendEdgeRows(const GameView& view) {
    // A finger gets 10 units of slack beyond the edge rows, a mouse none.
    const int reach = host::Input::GetInstance().IsMouse() ? 0 : 10;
    const auto index = [](const TouchComponent& row) { return TouchValueAccessor::Number(row.value); };
    Ptr<TouchComponent> first, last;
    ForEachRow(view, [&](TouchComponent& row) {
        // Rows are ranked by the index in their touch value, not by the order of registration.
        if (!first || index(row) < index(*first)) first = &row;
        if (!last || index(row) > index(*last)) last = &row;
    });
    if (!first) return std::nullopt;

    // Both edges are copied before the second pass, because that pass moves the first and last
    // rows themselves.
    const int top = first->y, bottom = last->y + last->height;
    ListEdges edges{.top = top - reach, .bottom = bottom + reach};
    ForEachRow(view, [&](TouchComponent& row) {
        // Both tests are taken before the row grows, so the row of a one-line list passes both: y
        // 50 with height 20 and a reach of 10 becomes y 40 with height 40.
        const bool atTop = row.y == top, atBottom = row.y + row.height == bottom;
        if (!atTop && !atBottom) return;
        const bool touched = view.CheckTouch(row.id, row.value);
        if (atTop) row.y -= reach, row.height += reach, edges.topTouched |= touched;
        if (atBottom) row.height += reach, edges.bottomTouched |= touched;
        edges.left = std::min(edges.left, row.x);
        edges.right = std::max(edges.right, row.x + row.width);
    });
    return edges;
}

// A finger that slides off the first or the last row finds a button there that scrolls on.
void AddStepButtons(GameView& view, const TouchComponent& bar, const ListEdges& edges) {
    const auto add = [&](int step, bool rowTouched, int y, int height) {
        // The step goes into the number part of the bar's value, where OnScrollStepTouch looks for
        // the direction.
        const int value = bar.value + step;
        // The second test keeps a button alive while the finger is on it; without it the button
        // would vanish once the finger had left the row.
        if (!rowTouched && !view.CheckTouch(GameView::ID_VSCROLLBTN, value)) return;
        view._addTouch(nullptr, GameView::ID_VSCROLLBTN, {edges.left, y, edges.right - edges.left, height}, value,
                       TouchOption::Create()->Arg(bar.option->args));
    };
    add(GameView::STEP_UP, edges.topTouched, 0, edges.top);
    add(GameView::STEP_DOWN, edges.bottomTouched, edges.bottom, GameView::DESIGN_SIZE);
}

}  // namespace

bool GameView::CheckHitRect(const Rect& a, const Rect& b) {
    // Edges that only meet count as a hit: a rectangle from 0 to 10 hits one that starts at 10.
    return a.Right() >= b.X && b.Right() >= a.X && a.Bottom() >= b.Y && b.Bottom() >= a.Y;
}

// --- Scroll bars ---

std::optional<GameView::Thumb> GameView::DrawVerticalScroll(Graphics& g, int x, int y, int w, int h, int value,
                                                            int maximum, int largeChange, bool touch, int type) {
    int color = Graphics::BLACK, cornerColor = Graphics::BLACK;
    if (type == SCROLL_PLAIN) {
        y += 2, h -= 2, w += 1;
        g.FillRect(x - 1, y - 1, w + 2, h + 2, Rgb(0x482123));
        color = cornerColor = touch ? GRABBED_COLOR : Rgb(0xF3B53F);
    } else if (type == SCROLL_FRAMED) {
        g.FillRect(x, y - 1, w + 2, h + 2, Rgb(0xA85F50));
        g.FillRect(x - 1, y - 1, w + 2, h + 1, FRAMED_TRACK_COLOR);
        color = touch ? GRABBED_COLOR : Rgb(0xF3D272);
        cornerColor = touch ? GRABBED_COLOR : FRAMED_TRACK_COLOR;
    }
    // maximum is the last index, so 20 lines pass 19, and the divisor is 1 or more even for an
    // empty list. With 5 lines visible and h 100, value 15 puts a thumb of length 25 at y + 75.
    const int rows = std::max({maximum, largeChange - 1, 0}) + 1;
    const int top = y + value * h / rows;
    // The second term cuts off a thumb that would run past the track: at value 18 of the same list
    // 10 of its 25 remain.
    const Thumb thumb{top, std::min(largeChange * h / rows, y + h - top)};
    if (thumb.length < 1) return std::nullopt;
    DrawThumb(g, x, thumb, w, color, cornerColor);
    return thumb;
}

void GameView::DrawScrollBar(Graphics& g, int id, Rect& rect, int value, TouchOption& opt) {
    const int count = opt.args[ARG_COUNT], visible = opt.args[ARG_VISIBLE];
    // Only a list with something to scroll can be grabbed, which also keeps count - visible above
    // 0 for the division below.
    const bool grabbed = count > visible && CheckFirstTouch(id, value);
    if (grabbed) ClearMarker();
    addScrollMargin_ = opt.Check(TouchOption::FLAG_SCROLL_BAR_ADD_MARGIN);
    if (id == ID_VSCROLLBAR3) return;

    const std::optional<Thumb> thumb =
        DrawVerticalScroll(g, rect.X, rect.Y, rect.Width, rect.Height, GetOfDrawnForm(value), count - 1, visible,
                           grabbed, id == ID_VSCROLLBAR ? SCROLL_PLAIN : SCROLL_FRAMED);
    if (!thumb) return;
    // The origin is added because OnScrollBarTouch compares these with the event's y, long after
    // this drawing origin has gone.
    thumbTop_ = thumb->top + g.GetOriginY();
    thumbLength_ = thumb->length;
    if (!grabbed) {  // the bar's whole length can be clicked
        rect.Width = 5;
        return;
    }
    opt.flag |= TouchOption::FLAG_MAX_PRIORITY | TouchOption::FLAG_CANCEL_SCREEN_LIMIT;
    // With one visible line a cell drag names the line itself; otherwise a grid drag counts the
    // lines moved. The cell has to be taken from rect before rect is widened below.
    if (visible == 1) {
        opt.dragCell = {rect.X + g.GetOriginX(), rect.Y + g.GetOriginY(), rect.Width, rect.Height, 0, count};
    } else {
        // Drag distance per line: a track of 100 with a thumb of 25, for 20 lines with 5 visible,
        // gives 75 / 15 = 5.
        const float step = static_cast<float>(rect.Height - thumb->length) / (count - visible);
        opt.dragGridH = step > 0 ? step : 1;
    }
    rect = {rect.X - 30, -1000, 125, 2000};  // a band that the finger can hardly leave
}

// --- When all forms have drawn ---

void GameView::EndTouchRegist(Graphics& g) {
    CompleteList();
    if (markedForm_.Lock() != FormManager::GetInstance().GetTopForm()) ClearMarker();
    DrawDelayPaints(g);
    // Stays below INT_MAX, so the addition cannot overflow.
    loopFrame_ = (loopFrame_ + 1) % INT_MAX;
    SurfaceBase::EndTouchRegist(g);
}

void GameView::CompleteList() {
    Ptr<TouchComponent> bar;
    bool marks = false;
    ForEachArea(*this, [&](TouchComponent& area) {
        // With several bars the last one registered wins. ID_VSCROLLBAR2 gets neither step buttons
        // nor the widening below.
        if (area.id == ID_VSCROLLBAR || area.id == ID_VSCROLLBAR3) bar = &area;
        marks |= area.Check(TouchOption::FLAG_MARKER);
    });
    const std::optional<ListEdges> edges = ExtendEdgeRows(*this);
    if (bar && edges) AddStepButtons(*this, *bar, *edges);

    // With nothing to scroll, the bar leaves its room to the rows.
    if (bar && bar->option->args[ARG_VISIBLE] >= bar->option->args[ARG_COUNT]) {
        const int room = ReachOf(20);
        bar->option->flag |= TouchOption::FLAG_MIN_PRIORITY;
        bar->x += room;
        ForEachRow(*this, [room](TouchComponent& row) { row.width += room; });
    }
    // OnUnmarkerTouch gets its events through this area, which is needed only while something can
    // be marked.
    if (marks) AddTouch(ID_UNMARKER, TouchOption::Create(TouchOption::FLAG_THROUGH));
}

// --- The marker ---

void GameView::ClearMarker() {
    GameView& view = GetInstance();
    view.markComponentKey_ = NO_MARK;
    view.markComponentFrame_ = 0;
}

void GameView::DrawDelayPaints(Graphics& g) {
    if (delayPaintBuffer_.empty()) return;
    const float scale = g.GetScale();
    g.PushOrigin(ToUnits(GetX(), GetScaleRatio()), ToUnits(GetY(), GetScaleRatio()), false);
    // The scale is put back before the origin it was changed under, and the emptied buffer lets
    // the next frame collect its paints anew.
    const Guard restore([&] {
        delayPaintBuffer_.clear();
        g.Scale(scale);
        g.PopOrigin();
    });
    for (const DelayPaint& paint : delayPaintBuffer_) {
        g.Scale(paint.scale);
        DrawMarker(g, paint.rect);
    }
}

// A frame around the row, and a second one that pulses outwards as both fade.
void GameView::DrawMarker(Graphics& g, Rect rect) {
    const bool isCell = rect.Width >= 31 && rect.Height >= 31;
    // The frame sticks out by 3, so a cell is inset to hold it: 40 by 40 at 0, 0 becomes 32 by 34
    // at 4, 3.
    if (isCell) rect = {rect.X + 4, rect.Y + 3, rect.Width - 8, rect.Height - 6};
    const auto drawFrame = [&](int grow) {
        const int y = rect.Y - 3 - grow, height = rect.Height + 6 + 2 * grow;
        // Two end pieces of 5 with the centre stretched between them; together they span the row's
        // width plus 6 plus twice grow.
        DrawScaledImage(g, rect.X - 3 - grow, y, 5, height, TEX_MARKER_LEFT);
        DrawScaledImage(g, rect.X + 2 - grow, y, rect.Width - 4 + 2 * grow, height, TEX_MARKER_CENTER);
        DrawScaledImage(g, rect.Right() - 2 + grow, y, 5, height, TEX_MARKER_RIGHT);
    };
    // Runs from 0 to 5 and starts again. At count 7 a cell has pulse 2, so alpha is 192 and the
    // outer frame lies 2 further out.
    const int pulse = markComponentFrame_ / (isCell ? 3 : 2) % 6;
    const int alpha = std::min(255, 256 - 32 * pulse);
    g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    drawFrame(0);
    if (pulse > 0) drawFrame(pulse);
    g.SetRenderMode();
    DrawClickAgain(g, rect);
    markComponentFrame_ = (markComponentFrame_ + 1) % INT_MAX;
}

// Who hesitates at a marked row learns that it takes another click.
void GameView::DrawClickAgain(Graphics& g, const Rect& row) {
    constexpr int HESITATION = 12;  // frames
    if (markComponentFrame_ < HESITATION) return;
    // The count rises by one after each draw, so it passes 12, where the balloon is made, before
    // the later draws that use it.
    if (markComponentFrame_ == HESITATION) clickAgain_ = MakeOwn<Balloon>("もう一度クリック", Balloon::COLOR_BLUE);
    clickAgain_->Draw(g, row.X + row.Width * 2 / 3, row.Y + 3);
}

}  // namespace sorel::game
