/*
 * Manages a pool of touch options that is reused from frame to frame. ReleaseAll unlocks what
 * nobody holds and restarts the search, Create hands out the next unlocked option in its initial
 * state, and the setters fill it in. Unlocking clears nothing: an option keeps its contents,
 * including its handler, until Create gives it out again.
 */
#include "app/touch/TouchOption.h"

#include <algorithm>

namespace sorel::varnu::surface {
namespace {

// Keeps the memory, so that pooled options allocate nothing.
void Assign(Array<int>& array, std::initializer_list<int> values) {
    array.Resize(static_cast<int>(values.size()));
    std::copy(values.begin(), values.end(), array.begin());
}

}  // namespace

// The copy gets a fresh shared_from_this base, as it will have an owner of its own. It isn't in
// the pool, so ReleaseAll never unlocks it.
TouchOption::TouchOption(const TouchOption& other)
    : std::enable_shared_from_this<TouchOption>(),
      flag(other.flag),
      denyFlag(other.denyFlag),
      dragGridW(other.dragGridW),
      dragGridH(other.dragGridH),
      dragTop(other.dragTop),
      dragBottom(other.dragBottom),
      dragLeft(other.dragLeft),
      dragRight(other.dragRight),
      dragCell(other.dragCell),
      args(other.args),
      margin(other.margin),
      collisionBits(other.collisionBits),
      extendValues(other.extendValues),
      keys(other.keys),
      button(other.button),
      Lock(true),
      onTouchEvent(other.onTouchEvent) {}

Ref<TouchOption> TouchOption::Create() {
    while (next_ < buffer.Size() && buffer[next_]->Lock) next_++;
    // Reached when every option is in use; the pool grows by one and never shrinks here. With four
    // options, of which 0 and 2 are held, calls give out 1, then 3, then a new one.
    if (next_ == buffer.Size()) buffer.AddElement(MakeRef<TouchOption>());
    const Ref<TouchOption>& option = buffer[next_++];
    // Init also clears Lock, so the lock has to be set after it.
    option->Init();
    option->Lock = true;
    return option;
}

Ref<TouchOption> TouchOption::Create(std::initializer_list<int> args, int flag) {
    const Ref<TouchOption> option = Create(flag);
    Assign(option->args, args);
    return option;
}

Ref<TouchOption> TouchOption::Create(int flag) { return Create()->Flag(flag); }

Ref<TouchOption> TouchOption::Drag(float gridX, float gridY, int flag) {
    const Ref<TouchOption> option = Create(flag);
    option->dragGridW = gridX;
    option->dragGridH = gridY;
    return option;
}

Ref<TouchOption> TouchOption::Drag(int x, int y, int w, int h, int xcells, int ycells, int flag) {
    const Ref<TouchOption> option = Create(flag);
    Assign(option->dragCell, {x, y, w, h, xcells, ycells});
    return option;
}

void TouchOption::ReleaseAll() {
    for (const Ref<TouchOption>& option : buffer) {
        // Held options stay locked, and Create steps over them.
        if (option->hasCount < 1) option->Lock = false;
    }
    // Without this the search would go on behind the options just unlocked, and the pool would
    // grow in every frame.
    next_ = 0;
}

Ref<TouchOption> TouchOption::Arg(Array<int> values) {
    args = std::move(values);
    // Like the other setters, this needs an option that is already owned by a Ref;
    // shared_from_this throws for one on the stack.
    return shared_from_this();
}
Ref<TouchOption> TouchOption::Flag(int value) {
    flag = value;
    return shared_from_this();
}
Ref<TouchOption> TouchOption::DenyFlag(int value) {
    denyFlag = value;
    return shared_from_this();
}
Ref<TouchOption> TouchOption::Margin(int left, int right, int top, int bottom) {
    Assign(margin, {left, right, top, bottom});
    return shared_from_this();
}
Ref<TouchOption> TouchOption::Collision(int bits) {
    // Calls add up: 1 and then 4 leave 5.
    collisionBits |= bits;
    return shared_from_this();
}
Ref<TouchOption> TouchOption::ExtendValues(Array<int> values) {
    extendValues = std::move(values);
    return shared_from_this();
}
Ref<TouchOption> TouchOption::ExtendValues(int value) {
    Assign(extendValues, {value});
    return shared_from_this();
}
Ref<TouchOption> TouchOption::Keys(Array<int> values) {
    keys = std::move(values);
    return shared_from_this();
}
Ref<TouchOption> TouchOption::Keys(int key) {
    Assign(keys, {key});
    return shared_from_this();
}
Ref<TouchOption> TouchOption::OnTouchEvent(OnTouchEventDelegate method) {
    onTouchEvent = std::move(method);
    return shared_from_this();
}
Ref<TouchOption> TouchOption::Button(int code, int x, int y, int anchor, int scale) {
    if (code == -1) {
        // SurfaceManagerBase takes the empty array as having no button.
        Assign(button, {});
    } else {
        Assign(button, {code, x, y, anchor, scale});
    }
    return shared_from_this();
}

// Dispose clears the handler, the drag limits and four of the arrays; the rest is reset here.
// Together they must cover every field, or a reused option would carry over settings from its
// former area.
void TouchOption::Init() {
    Dispose();
    flag = denyFlag = collisionBits = hasCount = 0;
    dragGridW = dragGridH = 0;
    Assign(extendValues, {});
    Assign(keys, {});
    Lock = false;
}

void TouchOption::Dispose() {
    onTouchEvent = nullptr;
    for (Array<int>* array : {&args, &margin, &dragCell, &button}) Assign(*array, {});
    // UNSET is NaN, which is unequal even to itself, so a test for it needs isnan instead of ==.
    dragTop = dragBottom = dragLeft = dragRight = UNSET;
}

}  // namespace sorel::varnu::surface
