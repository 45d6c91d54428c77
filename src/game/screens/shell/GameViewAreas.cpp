/*
 * Turns what forms draw into touch areas. The AddTouch overloads work out a rectangle and end in
 * _addTouch, which draws the control and its highlights, and then registers an area if the form
 * being drawn may do so. The area is the rectangle widened by the margins of its id, cut at the
 * view's edges and converted to the view's scale. Finally it shares its overlaps with the areas
 * registered before it, so the order of registration matters and earlier areas can still shrink.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include "app/IApplication.h"
#include "app/form/Dialog.h"
#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/ScreenUnits.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

// A finger is thicker than what it aims at.
struct TouchParam {
    // A negative margin pulls the edge in: a row of ID_SLIST stops short of its right side.
    // GetHitRect passes them all through ReachOf before use.
    int left, right, top, bottom;  // the area reaches this much further than the rectangle
    bool collides;                 // areas of this id share out what they have in common
    bool onScreen;                 // it ends at the view's edges
};

// Indexed by id, so the rows must keep the order of the ID_ values and a new id needs its row at
// the same place.
const Array<TouchParam> TOUCHPARAMS = {
    {10, 10, 10, 10, true, true},     // ID_TITLEMENU
    {120, 120, 120, 20, true, true},  // ID_DLGPAGE
    {31, 31, 18, 18, true, true},     // ID_DLGCMD
    {16, 16, 8, 8, true, true},       // ID_DLGSEL
    {0, 0, 0, 0, false, true},        // ID_KEYCLICK
    {0, 0, 0, 0, true, true},         // ID_KEYPRESS
    {0, 0, 0, 0, true, true},         // ID_KEYDOWN
    {0, 0, 0, 0, true, true},         // ID_KEYUP
    {40, 40, 10, 10, true, true},     // ID_MAINMENU
    {40, 40, 10, 10, true, true},     // ID_SUBMENU
    {240, 240, 10, 10, true, true},   // ID_LIST
    {80, -10, 3, 3, true, true},      // ID_SLIST
    {20, 40, -15, 0, false, true},    // ID_VSCROLLBAR
    {0, 0, 0, 0, false, false},       // ID_VSCROLLBTN
    {20, 40, -15, 0, false, true},    // ID_VSCROLLBAR2
    {20, 40, 0, 0, false, true},      // ID_VSCROLLBAR3
    {0, 0, 0, 0, false, true},        // ID_UNMARKER
    {0, 0, 0, 0, false, true},        // ID_CAMERA
    {0, 0, 0, 0, true, true},         // ID_ARROW
    {0, 0, 0, 0, false, false},       // ID_TRACKBAR
    {0, 0, 0, 0, true, true},         // ID_PLUS
    {0, 0, 0, 0, true, true},         // ID_MINUS
    {0, 0, 0, 0, true, true},         // ID_OVER
    {0, 0, 0, 0, true, true},         // ID_ARROW_UD
    {0, 0, 0, 0, true, true},         // ID_ENTER
    {0, 0, 0, 0, true, true},         // ID_SEL
    {0, 0, 0, 0, true, false},        // ID_SIDE_KEY
    {80, 0, 20, 40, true, false},     // ID_SIDE_PAD_OPEN
    {0, 0, 0, 0, true, false},        // ID_NONE
    {0, 0, 0, 0, true, true},         // ID_ARROW_PRESS
    {0, 0, 0, 0, true, true},         // ID_ARROW_UD_PRESS
    {0, 0, 0, 0, true, true},         // ID_PLUS_PRESS
    {0, 0, 0, 0, true, true},         // ID_MINUS_PRESS
    {0, 0, 0, 0, true, true},         // ID_DRUG_SEL
    {0, 0, 0, 0, true, true},         // ID_HIGH_SCORE
};

constexpr int HIGHLIGHT_COLOR = Rgb(0xEF9A16);

// Takes the handle by reference because it may have to create the option. An existing option is
// changed itself, so the flag shows wherever that option is shared.
void AddFlag(Ref<TouchOption>& opt, int flag) {
    if (!opt) opt = TouchOption::Create();
    opt->flag |= flag;
}

// The cast gives null for a null form as well as for one of another class, so both count as no
// menu.
bool IsMenu(const FormBase* form) {
    const auto* screen = dynamic_cast<const SubForm*>(form);
    return screen && screen->IsMenu();
}

bool DrawsTopForm() {
    const FormManager& forms = FormManager::GetInstance();
    return forms.GetCurrentForm() == forms.GetTopForm();
}

// Shows the negative value in a dialog and then ends the application; _addTouch calls it only with
// Config::PRINT on.
void RefuseValue(int value) {
    varnu::ui::Dialog dialog(varnu::ui::Dialog::DIALOG_ERROR, "GameTouch._addTouch");
    dialog.SetText("valueの値が不正です(value=" + std::to_string(value) + ")");
    dialog.Show();
    IApplication::GetCurrentApp()->Terminate();
}

void DrawTrackBar(Graphics& g, Rect& rect, int position, int steps) {
    const int y = rect.Y + (rect.Height - 4) / 2;
    g.SetColor(Rgb(0x1E1E1E));
    g.FillRect(rect.X + 1, y, rect.Width - 2, 4);
    g.FillRect(rect.X, y + 1, rect.Width, 2);
    // Positions run from 0 to steps - 1: a bar 102 wide with 11 steps moves the knob by 10 a step,
    // so position 3 is 30 from the left.
    const int knob = rect.X + position * Div(rect.Width - 2, steps - 1);
    GameView::DrawImage(g, knob, y + 2, GameView::TEX_TRACK_BAR);
    // From here on the caller's rectangle covers only the knob, so a drag has to begin there and
    // not elsewhere on the bar.
    rect.X = knob - 15;
    rect.Width = 32;
}

Rect Between(int left, int top, int right, int bottom) { return {left, top, right - left, bottom - top}; }

// The button above or below a list leaves a dialog's own buttons free.
Rect ClearOfCommands(const GameView& view, Rect button, bool below) {
    // Sees only areas that are registered already, so a dialog's buttons must come before the
    // list's. Each cut applies to what the previous ones left.
    for (int i = 0; i < view.GetComponentLength(); i++) {
        const TouchComponent& area = view.GetComponent(i);
        if (area.id != GameView::ID_DLGCMD && area.id != GameView::ID_DLGSEL) continue;
        const Rect command = GameView::GetRect(area);
        if (!GameView::CheckHitRect(button, command)) continue;
        // The button gives way on the side away from the list: one below it, from 180 to 220, ends
        // at 200 if a command starts there; one above starts at the command's bottom.
        button =
            Between(button.X, below ? button.Y : command.Bottom(), button.Right(), below ? command.Y : button.Bottom());
    }
    return button;
}

// One-sided: tells whether this area agrees to share with the other id, either by its option's
// bits or, for its own id, by the table.
bool Collides(const TouchComponent& area, int withId) {
    int ids = area.option ? area.option->collisionBits : 0;
    if (area.id < TOUCHPARAMS.Length() && TOUCHPARAMS[area.id].collides) ids |= GameView::KeyBit(area.id);
    return (ids & GameView::KeyBit(withId)) != 0;
}

// Along one axis, each of two areas gives up half of their overlap.
void Split(int& firstLength, int& secondStart, int& secondLength, int overlap) {
    // The second area takes the odd unit, so no gap or overlap is left: 0 to 20 and 13 to 33
    // overlap by 7 and become 0 to 17 and 17 to 33.
    const int rest = overlap - overlap / 2;
    firstLength -= overlap / 2;
    secondStart += rest;
    secondLength -= rest;
}

void ShareOverlap(TouchComponent& added, TouchComponent& other) {
    if (!GameView::CheckHitRect(GameView::GetRect(added), GameView::GetRect(other))) return;
    // The consent of one of the two is enough.
    if (!Collides(added, other.id) && !Collides(other, added.id)) return;
    // Areas of different priority keep their full size and go on overlapping.
    if (added.GetPriority() != other.GetPriority()) return;
    // The names are references to the two areas, so Split changes the registered ones. With equal
    // positions the added area counts as the left or upper one.
    auto [left, right] = other.x < added.x ? std::tie(other, added) : std::tie(added, other);
    auto [upper, lower] = other.y < added.y ? std::tie(other, added) : std::tie(added, other);
    const int dx = left.x + left.width - right.x;
    const int dy = upper.y + upper.height - lower.y;
    const bool inOneRow = added.y == other.y && added.height == other.height;
    const bool inOneColumn = added.x == other.x && added.width == other.width;
    // Cuts along the axis with the smaller overlap: 6 across and 20 down is split across.
    // Neighbours of equal height in one row are always split across, and those of equal width in
    // one column downwards, however large the overlap; the row wins if both hold.
    if (inOneRow || (dx < dy && !inOneColumn)) {
        Split(left.width, right.x, right.width, dx);
    } else {
        Split(upper.height, lower.y, lower.height, dy);
    }
}

}  // namespace

Ptr<TouchComponent> GameView::AddTouch(int id, int value, Option opt) {
    GameView& view = GetInstance();
    // Without a Graphics nothing is drawn, the origin is 0 and the view's own scale applies.
    return view._addTouch(nullptr, id, {0, 0, view.GetGameWidth(), view.GetGameHeight()}, value, opt);
}

Ptr<TouchComponent> GameView::AddTouch(Graphics& g, int id, int x, int y, int w, int h, int value, Option opt) {
    return GetInstance()._addTouch(&g, id, {x, y, w, h}, value, opt);
}

Ptr<TouchComponent> GameView::AddTouch(Graphics& g, int id, const Ref<Image>& img, int x, int y, int u, int v, int w,
                                       int h, int value, Option opt) {
    g.DrawImage(img, x, y, u, v, w, h);
    return AddTouch(g, id, x, y, w, h, value, opt);
}

Ptr<TouchComponent> GameView::AddTouch(Graphics& g, int id, int x, int y, const Ref<Seb>& seb, int frame, int value,
                                       Option opt) {
    GameView& view = GetInstance();
    const Rect bounds = seb->GetBoundingRect(frame);
    Rect rect(x + bounds.X, y + bounds.Y, bounds.Width, bounds.Height);
    if (id == ID_DLGPAGE || id == ID_ARROW || id == ID_ARROW_PRESS) {
        const int tex = GetArrowTexture(frame, view.CheckTouch(id, value));
        const RectF arrow = GetImageRect(tex);
        // Shifts the anchor so that the arrow's centre falls on the frame's. With the frame's
        // centre at 10 and that of TEX_LEFT_ARW at 1.875, x moves by 8.
        x += ToInt(bounds.Center().X - arrow.Center().X);
        y += ToInt(bounds.Center().Y - arrow.Center().Y);
        rect = Rect(RectF(x + arrow.X, y + arrow.Y, arrow.Width, arrow.Height));
        // The table has no margins for ID_ARROW and ID_ARROW_PRESS, so they are widened here,
        // further on the side they point to. With reaches of 30 and 10, a left arrow from 100 to
        // 112 takes 70 to 122. ID_DLGPAGE gets its margins from the table.
        if (id != ID_DLGPAGE) {
            const bool pointsLeft = GetArrowTexture(frame, false) == TEX_LEFT_ARW;
            const int far = ReachOf(30), near = ReachOf(10);
            rect = {rect.X - (pointsLeft ? far : near), rect.Y - near, rect.Width + far + near, rect.Height + 2 * near};
        }
        DrawImage(g, x, y, tex);
    }
    const Ptr<TouchComponent> area = view._addTouch(&g, id, rect, value, opt);
    // Replaces the position that _addTouch stored, the rectangle's corner, with the anchor of the
    // picture and adds the frame.
    if (area) area->SetPaint(x + g.GetOriginX(), y + g.GetOriginY(), frame);
    return area;
}

// Both must be menus: under a top form of another kind, a menu gets no areas by this way.
bool GameView::CanForceRegistTouch(FormBase& form) {
    return IsMenu(&form) && IsMenu(FormManager::GetInstance().GetTopForm().Get());
}

Ptr<TouchComponent> GameView::_addTouch(Ptr<Graphics> g, int id, Rect rect, int value, Ref<TouchOption> opt) {
    if (id == ID_DLGCMD) AddFlag(opt, TouchOption::FLAG_SAME_ID);
    // Comes before every return, so a control is also drawn on a form that can't be touched. It
    // may narrow the rectangle that all later steps use.
    if (g) DrawControl(*g, id, rect, value, opt);
    if (!DrawsTopForm() && !CanForceRegistTouch()) return nullptr;
    if (opt && opt->Check(TouchOption::FLAG_CANCEL_COMPONENT)) return nullptr;
    if (value < 0 && Config::PRINT) RefuseValue(value);

    const int originX = g ? g->GetOriginX() : 0;
    const int originY = g ? g->GetOriginY() : 0;
    // Needs the rectangle still relative to the origin, because the Graphics adds that itself;
    // only afterwards is it made absolute.
    if (g && opt) DrawHighlights(*g, id, rect, value, *opt);
    rect.X += originX;
    rect.Y += originY;
    // Queued with its scale, since by the time it is painted the form's drawing state is gone. It
    // is left out while a finger is down.
    if (g && opt && opt->Check(TouchOption::FLAG_MARKER) && CheckMarker(id, value) && !IsTouch()) {
        delayPaintBuffer_.push_back({rect, g->GetScale()});
    }
    if (!registTouch()) return nullptr;

    // Has to precede AddTouchComponent, as it may add a flag to the option or create one.
    Rect hit = GetHitRect(id, rect, value, opt);
    const float scale = g ? g->GetScale() : GetScaleRatio();
    if (TOUCHPARAMS[id].onScreen && !(opt && opt->Check(TouchOption::FLAG_CANCEL_SCREEN_LIMIT))) {
        // The edges are converted to units of the scale being drawn at, because the hit rectangle
        // is still in those.
        hit = Between(std::max(hit.X, 0), std::max(hit.Y, 0), std::min(hit.Right(), ToUnits(GetWidth(), scale)),
                      std::min(hit.Bottom(), ToUnits(GetHeight(), scale)));
    }
    // Drawn at another scale than the view's, the area is stretched around the origin: with k = 2
    // and the origin at 20, an X of 30 becomes 40 and a width of 10 becomes 20.
    if (scale != GetScaleRatio()) {
        const float k = scale / GetScaleRatio();
        hit = {originX + ToInt(k * (hit.X - originX)), originY + ToInt(k * (hit.Y - originY)), ToInt(k * hit.Width),
               ToInt(k * hit.Height)};
    }
    const Ptr<TouchComponent> area = AddTouchComponent(id, hit.X, hit.Y, hit.Width, hit.Height, value, opt);
    if (!area) return nullptr;
    area->SetPaint(rect.X, rect.Y);
    for (int i = 0; i < GetComponentLength(); i++) {
        if (area != &GetComponent(i)) ShareOverlap(*area, GetComponent(i));
    }
    return area;
}

// What the view draws itself. The rectangle becomes that of the part which can be grabbed.
void GameView::DrawControl(Graphics& g, int id, Rect& rect, int value, Option opt) {
    constexpr int DRAG_COLUMNS = 4;
    const int middle = rect.Y + rect.Height / 2;
    // A track bar or scroll bar must come with an option, which is read here without a test; the
    // track bar takes its number of steps from dragCell and its position from the drawn form.
    if (id == ID_TRACKBAR) {
        DrawTrackBar(g, rect, GetOfDrawnForm(value), opt->dragCell[DRAG_COLUMNS]);
    } else if (id == ID_PLUS) {
        DrawImage(g, rect.X + 15, middle, CheckTouch(id, value) ? TEX_PLUS_L : TEX_PLUS);
    } else if (id == ID_MINUS) {
        DrawImage(g, rect.Right() - 15, middle, CheckTouch(id, value) ? TEX_MINUS_L : TEX_MINUS);
    } else if (IsScrollBar(id)) {
        DrawScrollBar(g, id, rect, value, *opt);
    }
}

void GameView::DrawHighlights(Graphics& g, int id, const Rect& rect, int value, const TouchOption& opt) {
    const Array<int>& args = opt.args;
    // Four or more args move the fills to another rectangle, while the blinking outline stays on
    // the control.
    const Rect lit = args.Length() >= 4 ? Rect(args[0], args[1], args[2], args[3]) : rect;
    const auto fill = [&](int color, int source, int destination) {
        g.SetRenderMode(Graphics::OP_ADD, source, destination);
        g.FillRect(lit.X, lit.Y, lit.Width, lit.Height, color);
        g.SetRenderMode();
    };
    // A value other than 0 pulses only as long as it isn't the one currently set, so the chosen
    // entry stays calm.
    if (opt.Check(TouchOption::FLAG_TOUCH_F_RECT) && (value == 0 || Get(value) != TouchValueAccessor::Number(value))) {
        // Half a sine wave over 45 frames: 0 at the start, close to 96 around frame 22, and nearly
        // 0 again at the end.
        const int alpha = ToInt(96 * std::sin(4 * (loopFrame_ % 45) * std::numbers::pi / 180));
        fill(HIGHLIGHT_COLOR, alpha, 255 - alpha);
    }
    if (opt.Check(TouchOption::FLAG_TOUCH_RECT)) {
        // Moves the outline in by one unit and back, every 12 frames.
        const int inset = loopFrame_ / 12 % 2;
        g.DrawRect(rect.X + inset, rect.Y + inset, rect.Width - 2 * inset, rect.Height - 2 * inset, HIGHLIGHT_COLOR);
    }
    if (opt.Check(TouchOption::FLAG_TOUCH_LIGHT) && CheckTouch(id, value)) fill(Graphics::WHITE, 64, 255);
}

Rect GameView::GetHitRect(int id, const Rect& rect, int value, Ref<TouchOption>& opt) {
    TouchParam margin = TOUCHPARAMS[id];
    // Margins in the option replace all four of the table, in the order left, right, top, bottom.
    if (opt && !opt->margin.empty()) margin = {opt->margin[0], opt->margin[1], opt->margin[2], opt->margin[3]};
    // Main menu and submenu don't reach towards each other. The submenu's side depends on a main
    // menu area being there already, so the main menu must register first.
    if (id == ID_MAINMENU && !DrawsTopForm()) margin.right = 0;
    if (id == ID_SUBMENU && GetComponentId(ID_MAINMENU)) margin.left = 0;
    if (id == ID_SLIST && addScrollMargin_) margin.right += 120;
    // Comes after all changes in table units, so that the extra 120 is converted too.
    for (int* side : {&margin.left, &margin.right, &margin.top, &margin.bottom}) *side = ReachOf(*side);

    // What is being dragged keeps the finger, wherever it goes.
    if ((id == ID_TRACKBAR || IsScrollBar(id)) && CheckFirstTouch(id, value)) {
        AddFlag(opt, TouchOption::FLAG_TOP_PRIORITY);
        // While the knob is dragged the whole view belongs to it. A dragged scroll bar keeps its
        // own rectangle, without the extra reach at its ends that it has before the drag.
        if (id == ID_TRACKBAR) return {0, 0, GetGameWidth(), GetGameHeight()};
    } else if (IsScrollBar(id)) {
        margin.top += ReachOf(20);
        margin.bottom += ReachOf(20);
    }
    const Rect hit =
        Between(rect.X - margin.left, rect.Y - margin.top, rect.Right() + margin.right, rect.Bottom() + margin.bottom);
    return id == ID_VSCROLLBTN ? ClearOfCommands(*this, hit, TouchValueAccessor::Number(value) == STEP_DOWN) : hit;
}

}  // namespace sorel::game
