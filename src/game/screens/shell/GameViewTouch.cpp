/*
 * Turns touch events into key presses on the Canvas or into touch values of a form. OnTouchEvent
 * drops events that come too soon after a click, asks the top form's own hook, and passes the rest
 * to a handler chosen by the area's id. Handlers write through the Set overloads, which end in one
 * accessor call, and read through Get. A touch value is one word made of a kind and a number; a
 * word without a kind is a plain key id. Rows and scroll bars also rely on state kept between
 * events: the pressed row, the marked row and the thumb's place.
 */
#include <algorithm>
#include <climits>

#include "app/canvas/Canvas.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/KeyRest.h"
#include "game/screens/shell/TouchEffect.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

bool IsTouchValue(int value) { return TouchValueAccessor::Kind(value) != 0; }
bool Chooses(const TouchEvent& event) {
    return event.type == TouchEvent::TYPE_UP || event.type == TouchEvent::TYPE_ENTER;
}

// However soon after a click it comes: an arrow, a drag or a pinch, or a finger that leaves.
bool IsAlwaysMeant(const TouchEvent& event) {
    const TouchComponent& area = *event.component;
    const int type = event.type;
    // Relies on the direction ids lying next to each other, from LEFT to DOWN.
    const bool isArrow = area.value >= Canvas::KEYID_LEFT && area.value <= Canvas::KEYID_DOWN;
    // Letting go has to pass, or a key pressed by an earlier event would stay down.
    return isArrow || (area.id == GameView::ID_CAMERA && type != TouchEvent::TYPE_CLICK) ||
           type == TouchEvent::TYPE_GRID_DRAG || type == TouchEvent::TYPE_CELL_DRAG || GameView::LetsGo(event);
}

void StartArrowEcho(const TouchComponent& area) {
    constexpr int DRIFT = 10;
    const int tex = GameView::GetArrowTexture(area.paintFrame, true);
    TouchEffect& echo = GameView::GetInstance().AddEffect(TouchEffect::ID_BUTTON, area.paintX, area.paintY, tex, &area);
    // The echo drifts to the left for the left arrow's texture and to the right for any other.
    echo.vx_ = tex == GameView::TEX_LEFT_ARW_L ? -DRIFT : DRIFT;
}

void OnArrowTouch(const TouchEvent& event) {
    const TouchComponent& area = *event.component;
    // Worked out again at each event; the same area gives the same key, so the release matches the
    // press.
    const int key = GameView::GetKey(area, GameView::KeyBit(area.value));
    if (event.type == TouchEvent::TYPE_DOWN) {
        Canvas::GetInstance().KeyDown(key, true);
        StartArrowEcho(area);
    } else if (GameView::LetsGo(event)) {
        Canvas::GetInstance().KeyUp(key);
    }
}

// An area that stands for a key, or for a touch value, and acts at one type of event.
void OnKeyTouch(const TouchEvent& event, int actsAt) {
    const TouchComponent& area = *event.component;
    // An area without a value stands for the select key.
    const int value = area.value == 0 ? Canvas::KEYID_SELECT : area.value;
    // These two are released again when the finger lets go; ID_KEYDOWN is only pressed here.
    const bool isHeld = area.id == GameView::ID_KEYPRESS || area.id == GameView::ID_ARROW_PRESS;
    if (area.id == GameView::ID_ARROW_PRESS && event.type == TouchEvent::TYPE_CLICK) StartArrowEcho(area);
    if (IsTouchValue(value)) {
        // A touch value does not reach the canvas, so there is no key to release afterwards.
        if (event.type == actsAt) GameView::Set(value, &area);
        return;
    }
    Canvas& canvas = Canvas::GetInstance();
    const int key = GameView::GetKey(area, GameView::KeyBit(value));
    if (event.type != actsAt) {
        if (isHeld && GameView::LetsGo(event)) canvas.KeyUp(key);
    } else if (actsAt == TouchEvent::TYPE_CLICK) {
        canvas.KeyClick(key);
    } else {
        canvas.KeyDown(key, area.id != GameView::ID_KEYPRESS);
    }
}

void OnButtonTouch(const TouchEvent& event, int key) {
    // Entering an area chooses it, and lifting the finger there also confirms it. The value is set
    // before the click, so the form has the new choice when it handles the key.
    if (Chooses(event)) GameView::Set(event.component->value, event.component);
    if (event.type == TouchEvent::TYPE_UP) Canvas::GetInstance().KeyClick(key);
}

// With a sub-menu open, another entry of the main menu closes it and is chosen.
void OnMainMenuTouch(const TouchEvent& event) {
    if (!GameView::GetInstance().GetComponentId(GameView::ID_SUBMENU)) return OnButtonTouch(event, Canvas::KEY_SELECT);
    if (!Chooses(event)) return;
    FormManager& forms = FormManager::GetInstance();
    const int value = event.component->value;
    for (int i = 0; i < forms.GetFormsNum(); i++) {
        const Ref<SubForm> menu = forms.GetForm(i).As<SubForm>();
        // The first main menu found is the one served, and each way past this line leaves the
        // loop, so the Pop below cannot upset the index.
        if (!menu || menu->type_ != SubForm::TYPE_MAIN_MENU) continue;
        // Touching the entry that is already chosen leaves its sub-menu open.
        if (GameView::Get(*menu, value) == TouchValueAccessor::Number(value)) return;
        // At most one form is popped, and no key is clicked: the menu only gets its new value.
        if (forms.GetTopForm() != menu) forms.Pop();
        return GameView::Set(*menu, value, event.component);
    }
}

// What a scroll bar's option says of its list.
struct List {
    // The order is fixed: count, visible lines and, for a list with a cursor, the kind of the
    // cursor's touch value.
    explicit List(const Array<int>& args)
        : count(args[0]), visible(args[1]), cursorKind(args.Length() > 2 ? args[2] : NO_CURSOR) {}

    static constexpr int NO_CURSOR = -1;
    int count, visible, cursorKind;
};

void OnScrollStepTouch(const TouchEvent& event) {
    const TouchComponent& button = *event.component;
    const List list(button.option->args);
    // The window follows the cursor here, so without one there is nothing to step.
    if (event.type != TouchEvent::TYPE_ON || list.cursorKind == List::NO_CURSOR) return;
    int cursor = GameView::Get(list.cursorKind);
    // AddStepButtons put the step into the number part. Get and Set below use only the kind part,
    // so the same word also names the list's position.
    if (TouchValueAccessor::Number(button.value) == GameView::STEP_DOWN) {
        if (cursor < list.count - 1) cursor++;
    } else if (cursor > 0) {
        cursor--;
    }
    // The window moves just far enough to hold the cursor. With 5 visible lines from 3 on, a step
    // from 7 to 8 gives max(3, 4) = 4, and a step from 3 to 2 gives min(3, 2) = 2. The loop then
    // takes back lines that would stay empty at the end.
    int first = std::min(std::max(GameView::Get(button.value), cursor - list.visible + 1), cursor);
    while (first > 0 && first + list.visible > list.count) first--;
    GameView::Set(list.cursorKind, cursor, &button);
    GameView::Set(button.value, first, &button);
}

}  // namespace

void GameView::OnTouchEvent(TouchEvent& event) {
    const Ref<FormBase> top = FormManager::GetInstance().GetTopForm();
    // Set and Get without an accessor need a top form, hence the early return. KeyRest is asked
    // first, so it also sees the events that IsAlwaysMeant lets through.
    if (!top || (!KeyRest::GetInstance().DoesClickCount(event) && !IsAlwaysMeant(event))) return;
    const Ref<MyFormBase> form = top.As<MyFormBase>();
    // A hook that returns false has dealt with the event. A top form that is no MyFormBase has no
    // hook, and the event goes straight on.
    if (form && !form->OnTouchEvent(event)) return;

    const TouchComponent& area = *event.component;
    // An area's option may name another key in place of select.
    const int select = GetKey(area, Canvas::KEY_SELECT);
    switch (area.id) {
        case ID_TITLEMENU:
            if (event.type == TouchEvent::TYPE_UP) Canvas::GetInstance().KeyClick(select);
            // The area's value is a bare index here; the kind comes from VALUE_SELMENU.
            if (event.type == TouchEvent::TYPE_ENTER) Set(VALUE_SELMENU, area.value, &area);
            return;
        case ID_DLGPAGE:
        case ID_ARROW:
            return OnArrowTouch(event);
        case ID_DLGCMD:
        case ID_SUBMENU:
            return OnButtonTouch(event, select);
        case ID_DLGSEL:
        case ID_SEL:
        case ID_LIST:
        case ID_SLIST:
            return OnRowTouch(event, select);
        case ID_DRUG_SEL:
            // Uses select even if the option names another key.
            return OnRowTouch(event, Canvas::KEY_SELECT);
        case ID_KEYCLICK:
        case ID_PLUS:
        case ID_MINUS:
        case ID_HIGH_SCORE:
            return OnKeyTouch(event, TouchEvent::TYPE_CLICK);
        case ID_KEYPRESS:
        case ID_KEYDOWN:
        case ID_ARROW_PRESS:
            return OnKeyTouch(event, TouchEvent::TYPE_DOWN);
        case ID_KEYUP:
            return OnKeyTouch(event, TouchEvent::TYPE_UP);
        case ID_MAINMENU:
            return OnMainMenuTouch(event);
        case ID_VSCROLLBAR:
        case ID_VSCROLLBAR2:
        case ID_VSCROLLBAR3:
            return OnScrollBarTouch(event);
        case ID_VSCROLLBTN:
            return OnScrollStepTouch(event);
        case ID_UNMARKER:
            return OnUnmarkerTouch(event);
        case ID_TRACKBAR:
            // The dx of a cell drag is taken as the new value, not added to the old one.
            if (event.type == TouchEvent::TYPE_CELL_DRAG) Set(area.value, event.dx, &area);
            return;
        case ID_OVER:
            if (event.type == TouchEvent::TYPE_ON) Set(area.value, &area);
            return;
        case ID_ENTER:
            // Not tied to a type: each event that gets this far sets the value.
            Set(area.value, &area);
            return;
        case ID_SIDE_KEY:
            return OnSideKeyTouch(event);
        case ID_SIDE_PAD_OPEN:
            if (event.type == TouchEvent::TYPE_CLICK) sidePadOpen_ = !sidePadOpen_;
            return;
        default:  // the form's own hook acts on the others
            return;
    }
}

// A click above or below the thumb turns a page.
void GameView::OnScrollBarTouch(const TouchEvent& event) {
    const bool clicked = event.type == TouchEvent::TYPE_CLICK;
    if (!clicked && event.type != TouchEvent::TYPE_CELL_DRAG && event.type != TouchEvent::TYPE_GRID_DRAG) return;
    const TouchComponent& bar = *event.component;
    const List list(bar.option->args);
    // A click on the thumb itself gives 0 and so changes nothing.
    const int page = event.y < thumbTop_ ? -list.visible : event.y >= thumbTop_ + thumbLength_ ? list.visible : 0;
    const int before = GameView::Get(bar.value);
    // A cell drag names the line itself, a grid drag the distance from the present one.
    const int wanted = event.type == TouchEvent::TYPE_CELL_DRAG ? event.dy : before + (clicked ? page : event.dy);
    if (wanted == INT_MAX) return;
    // With 20 lines, 5 of them visible and the first at 12, a click below the thumb wants 17 and
    // gets 15. The outer max holds a list shorter than its window at 0.
    const int first = std::max(0, std::min(wanted, list.count - list.visible));
    if (first == before) return;
    GameView::Set(bar.value, first, &bar);
    if (list.cursorKind == List::NO_CURSOR) return;
    const int cursor = GameView::Get(list.cursorKind);
    // The cursor moves as far as the window and so keeps its place on the screen: in the case
    // above 13 becomes 16. For ID_VSCROLLBAR2 it moves two for each line, and count, which is in
    // lines, is not applied to it.
    const int moved = bar.id == GameView::ID_VSCROLLBAR2
                          ? std::max(0, cursor + 2 * (first - before))
                          : std::min(list.count - 1, std::max(0, cursor + first - before));
    GameView::Set(list.cursorKind, moved, &bar);
}

// With FLAG_MARKER the first tap on a row only marks it, and each further one decides. A drag that ends on a row of a
// scroll list was to scroll: it only moves the cursor there.
void GameView::OnRowTouch(const TouchEvent& event, int key) {
    const TouchComponent& row = *event.component;
    // Kept for the UP, which compares it to tell a tap from a drag that ends on another row.
    if (event.type == TouchEvent::TYPE_DOWN) pressedRow_ = row.GetKey();
    if (event.type == TouchEvent::TYPE_UP && row.id == ID_SLIST && row.GetKey() != pressedRow_) return;
    const bool marks = event.type == TouchEvent::TYPE_UP && row.Check(TouchOption::FLAG_MARKER);
    // The first tap sets the value without a key click, so nothing is confirmed yet. A row that is
    // already marked, or has no marker flag, is handled like a button.
    if (marks && !CheckMarker(row.GetKey())) {
        Set(row.value, &row);
    } else {
        OnButtonTouch(event, key);
    }
    if (!marks) return;
    markComponentKey_ = row.GetKey();
    // EndTouchRegist drops the mark once another form is on top.
    markedForm_ = FormManager::GetInstance().GetTopForm();
}

// The mark stays only while the finger is on its row, or on a scroll bar.
void GameView::OnUnmarkerTouch(const TouchEvent& event) {
    const int type = event.type;
    if (type != TouchEvent::TYPE_DOWN && type != TouchEvent::TYPE_UP && type != TouchEvent::TYPE_DRAG) return;
    // A new press starts the pulse and the wait for the hint over again.
    if (type == TouchEvent::TYPE_DOWN) markComponentFrame_ = 0;
    const bool onBar = GetTouchEventId(ID_VSCROLLBAR, type) || GetTouchEventId(ID_VSCROLLBAR2, type) ||
                       GetTouchEventId(ID_VSCROLLBAR3, type);
    // Pressing or releasing on a bar keeps the mark, but a drag goes on to the test below, which
    // asks for the marked row.
    if (onBar && type != TouchEvent::TYPE_DRAG) return;
    if (!GetTouchEventKey(markComponentKey_, type)) ClearMarker();
}

// --- Touch values ---

void GameView::Set(int word, Ptr<const TouchComponent> area) { Set(word, TouchValueAccessor::Number(word), area); }

void GameView::Set(int kind, int index, Ptr<const TouchComponent> area) {
    Set(*FormManager::GetInstance().GetTopForm(), kind, index, area);
}

void GameView::Set(TouchValueAccessor& accessor, int word, Ptr<const TouchComponent> area) {
    Set(accessor, word, TouchValueAccessor::Number(word), area);
}

void GameView::Set(TouchValueAccessor& accessor, int kind, int index, Ptr<const TouchComponent> area) {
    // A kind of 0 writes nothing for the area itself, yet the extra values of its option are still
    // set.
    if (IsTouchValue(kind)) accessor.SetTouchValue(TouchValueAccessor::Kind(kind), index);
    if (!area || !area->option) return;
    // Each of these words brings its own number; index plays no part in them.
    for (const int word : area->option->extendValues) {
        accessor.SetTouchValue(TouchValueAccessor::Kind(word), TouchValueAccessor::Number(word));
    }
}

int GameView::Get(int kind) { return Get(*FormManager::GetInstance().GetTopForm(), kind); }

int GameView::Get(TouchValueAccessor& accessor, int kind) {
    // Only the kind part of the argument counts, so a whole word can be passed, as the scroll
    // handlers do.
    return accessor.GetTouchValue(TouchValueAccessor::Kind(kind), 0);
}

// A list below a dialog shows its own position, not the dialog's.
int GameView::GetOfDrawnForm(int kind) { return Get(*FormManager::GetInstance().GetCurrentForm(), kind); }

int GameView::Join(int kind, int index) {
    // A kind may come bare or already shifted: 3 is multiplied up to 0x30000, while 0x30000 is
    // known by its upper part and not shifted again.
    const bool isShifted = kind != TouchValueAccessor::Number(kind);
    return MyFormBase::Tv(isShifted ? TouchValueAccessor::Kind(kind) : kind * 0x10000, index);
}

int GameView::GetKey(const TouchComponent& area, int defaultKey) {
    // Only the first of the option's keys counts; without an option or keys the caller's default
    // applies.
    return area.option && !area.option->keys.empty() ? area.option->keys[0] : defaultKey;
}

}  // namespace sorel::game
