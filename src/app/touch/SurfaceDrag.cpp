/*
 * Turns the movement of a pressed pointer into drag events and lets a press on a scroll background
 * move its bar. GenerateDrag picks one of three forms of drag and appends the event to
 * taskBuffer_. OnScrollBg writes the new position to the bar's component, or else to the top form,
 * and asks for a press on the bar through TouchDown. ProcessTouchDown carries that out in a later
 * processing; it has to run after DoBegin, which empties taskBuffer_, and before DoEnd.
 */
#include <algorithm>

#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/TouchOption.h"
#include "app/touch/TouchValueAccessor.h"
#include "core/Numbers.h"
#include "graphics/component/UIComponent.h"

namespace sorel::varnu::surface {
namespace {

// Keeps bits 16 to 30 of an area's value, which tell the kind of value it stands for.
constexpr int VALUE_KINDS = 0x7FFF0000;

Ref<form::FormBase> TopForm() {
    const Ptr<form::FormManagerBase> forms = form::FormManagerBase::GetInstance();
    return forms ? forms->GetTopForm() : nullptr;
}

// What the area's component has to say; nothing when it has none.
TouchValue ComponentValue(const TouchComponent& area, int kind) {
    return area.component ? area.component->DoGetTouchValue(kind, 0) : TouchValue::Empty;
}

void SetValue(const TouchComponent& area, int kind, int value) {
    if (area.component && area.component->DoSetTouchValue(kind, value)) return;
    if (const Ref<form::FormBase> top = TopForm()) top->DoSetTouchValue(kind, value);
}

// A list can be dragged as far as it has lines to show. Its position is a touch value.
void LimitDrag(const TouchComponent& area, float baseX, float baseY) {
    // NaN differs from itself, so a top or left that equals itself is set already, and the limits
    // stay as they are.
    TouchOption& option = *area.option;
    const bool isLimited = option.dragTop == option.dragTop || option.dragLeft == option.dragLeft;
    if (isLimited || area.value == 0 || area.value == -1 || option.args.Length() < 2) return;
    const int kind = area.value & VALUE_KINDS;
    TouchValue position = ComponentValue(area, kind);
    if (const Ref<form::FormBase> top = TopForm(); !position && top) position = top->GetTouchValue(kind, 0);

    // args hold the number of lines and how many are visible. With 20 lines, 5 visible, position
    // 3, a grid of 10 and a base of 100, the top becomes 69 and the bottom 221. The spare unit
    // makes the way down 12.1 grids long, so rounding doesn't lose the twelfth step.
    const auto before = static_cast<float>(position.Value);
    const auto behind = static_cast<float>(option.args[0] - position.Value - option.args[1]);
    const auto whole = [](float value) { return static_cast<float>(ToInt(value)); };
    if (option.dragGridH > 0) {
        option.dragTop = whole(baseY - option.dragGridH * before - 1);
        option.dragBottom = whole(option.dragGridH * behind + baseY + 1);
    } else {
        option.dragLeft = whole(baseX - option.dragGridW * before - 1);
        option.dragRight = whole(option.dragGridW * behind + baseX + 1);
    }
}

// Whole steps of the grid from the base. Limits that aren't set are NaN and hold nothing back.
std::array<int, 2> GridSteps(const TouchOption& option, float baseX, float baseY, int x, int y) {
    auto fx = static_cast<float>(x);
    auto fy = static_cast<float>(y);
    if (fy < option.dragTop) fy = option.dragTop;
    if (fy > option.dragBottom) fy = option.dragBottom;
    if (fx < option.dragLeft) fx = option.dragLeft;
    if (option.dragGridW > 0 && fx > option.dragRight) fx = option.dragRight;
    // With a base of 100 and a grid of 10, y 121 is 2.1 grids away and gives 2 steps.
    return {option.dragGridW > 0 ? ToInt((fx - baseX) / option.dragGridW) : 0,
            option.dragGridH > 0 ? ToInt((fy - baseY) / option.dragGridH) : 0};
}

// Column and row. Cells are x, y, width, height, columns, rows, and the start and length of a span that is one cell.
std::array<int, 2> CellAt(const Array<int>& cells, int x, int y) {
    // A width of 100 in 5 columns puts distance 47 in cell 2. With a span that starts at 1 and has
    // length 3, cells 1 to 3 become 1 and cell 4 becomes 2. The clamp catches a pointer outside
    // the grid.
    const auto index = [&](int distance, int size, int count) {
        int cell = count >= 2 ? ToInt(distance / (static_cast<double>(size) / count)) : 0;
        if (cells.Length() == 8) {
            const int start = cells[6];
            const int length = cells[7];
            if (cell >= start + length) {
                cell -= length - 1;
            } else if (cell > start) {
                cell = start;
            }
        }
        return std::max(std::min(cell, count - 1), 0);
    };
    return {index(x - cells[0], cells[2], cells[4]), index(y - cells[1], cells[3], cells[5])};
}

}  // namespace

// A grid that hasn't moved by a whole step falls through to a cell drag or a plain drag. By type,
// dx and dy are steps since the last grid drag, a column and row, or the distance from the press.
void SurfaceBase::GenerateDrag(TouchComponent& area, TouchPoint& press, int x, int y) {
    const auto generate = [&](int type, int dx, int dy) {
        TouchEvent& event = CreateTouchEvent(type, area);
        event.dx = dx;
        event.dy = dy;
        taskBuffer_.push_back(&event);
    };
    if (area.option && (area.option->dragGridW > 0 || area.option->dragGridH > 0)) {
        LimitDrag(area, press.dragBaseX, press.dragBaseY);
        const auto [stepsX, stepsY] = GridSteps(*area.option, press.dragBaseX, press.dragBaseY, x, y);
        if (stepsX != 0 || stepsY != 0) {
            // Just the whole steps move the base, and the rest counts toward the next one: from
            // 100 with a grid of 10, y 121 moves it to 120.
            press.dragBaseX += area.option->dragGridW * static_cast<float>(stepsX);
            press.dragBaseY += area.option->dragGridH * static_cast<float>(stepsY);
            return generate(TouchEvent::TYPE_GRID_DRAG, stepsX, stepsY);
        }
    }
    if (area.option && !area.option->dragCell.empty()) {
        const auto [column, row] = CellAt(area.option->dragCell, x, y);
        return generate(TouchEvent::TYPE_CELL_DRAG, column, row);
    }
    generate(TouchEvent::TYPE_DRAG, x - press.x, y - press.y);
}

// --- Scroll bars ---

void SurfaceBase::OnScrollBg(const TouchEvent& event) {
    const TouchComponent& track = *event.component;
    const Ptr<TouchComponent> bar = GetScrollBarComponent();
    if (event.type != TouchEvent::TYPE_DOWN || !bar || !bar->option || bar->option->args.Length() < 3) return;
    const int total = bar->option->args[0];
    const int visible = bar->option->args[1];
    const int linked = bar->option->args[2];
    if (total - visible <= 0) return;

    // The middle of the bar comes under the finger.
    const int step = track.option->args[0];
    const bool isHorizontal = track.option->args[1] != 0;
    const int position = isHorizontal ? event.x - track.x : event.y - track.y;
    const int size = isHorizontal ? track.width : track.height;
    const int top = std::clamp(Div(position * total, size) - visible / 2, 0, total - visible);

    // The list's selection stays among the visible lines.
    if (linked != -1) {
        const int kind = TouchValueAccessor::Kind(linked);
        TouchValue selected = ComponentValue(*bar, kind);
        if (const Ref<form::FormBase> form = TopForm(); !selected && form) selected = form->DoGetTouchValue(kind, 0);
        const int last = total * step - 1;
        if (selected.Value < top * step || selected.Value >= (top + visible) * step) {
            // step is the number of entries in a line. With step 2, top 40 and 20 visible lines,
            // entries 80 to 119 are in view; a selected 7 moves to 81 and keeps its column.
            SetValue(*bar, kind, std::min(std::min(top * step, last) + Mod(selected.Value, step), last));
        }
    }
    SetValue(*bar, TouchValueAccessor::Kind(bar->value), top);
    TouchDown(bar->id);
}

void SurfaceBase::TouchDown(int id) {
    touchDownComponent_ = nullptr;
    if (const Ptr<TouchComponent> area = GetComponentId(id)) {
        // The request holds a copy, so it doesn't depend on the registered area. An id that isn't
        // registered just drops an older request.
        TouchComponent& copy = TakeArea();
        copy = *area;
        touchDownComponent_ = &copy;
    }
}

void SurfaceBase::ProcessTouchDown() {
    if (!touchDownComponent_) return;
    TouchComponent& area = *touchDownComponent_;
    // Cleared first, so one request gives one press. Its place is the newest known pointer record,
    // or 0, 0 without one.
    touchDownComponent_ = nullptr;
    const MotionEventRecord& record = last_.IsEmpty() ? last2_ : last_;
    const auto [x, y] = record.IsEmpty() ? std::array<int, 2>{} : ToGame(record.x, record.y);
    Generate(area, {TouchEvent::TYPE_ENTER, TouchEvent::TYPE_DOWN});
    BeginPress(area, x, y);
}

}  // namespace sorel::varnu::surface
