/*
 * Keeps the touchable rectangles that a surface registers while it draws, and tells which of them
 * are touched and what events they got. After BeginTouchRegist, AddTouchComponent fills areas from
 * a reused buffer and lists them in components_. The touch lists point to these same areas, so a
 * lock keeps one that is still held from being overwritten. The event getters search touchEvents_
 * instead, by id, key or flag.
 */
#include <algorithm>

#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/TouchOption.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/component/UIComponent.h"

namespace sorel::varnu::surface {

namespace {

// Null while a surface draws areas of its own. An offscreen is drawn outside the forms' hooks, but for the top one.
Ref<form::FormBase> RegisteringForm() {
    const Ptr<form::FormManagerBase> forms = form::FormManagerBase::GetInstance();
    const ui::Graphics* const g = ui::Graphics::GetCurrent();
    return forms && (forms->IsInForm() || (g && !g->IsGUI())) ? forms->GetCurrentForm() : nullptr;
}

}  // namespace

// --- Registering ---

void SurfaceBase::BeginTouchRegist(ui::Graphics&) {
    // Locks of the last round are lifted first, but for areas with a hasCount; the loops below
    // then lock again what is still listed or held. In the other order those fresh locks would be
    // lost.
    for (TouchComponent& area : componentBuffer_) {
        if (area.hasCount < 1) area.isLock = false;
    }
    nextComponent_ = 0;

    // What a pointer still holds isn't given out again.
    const auto keep = [](TouchComponent& area) {
        area.isLock = true;
        // An option may be shared with the area, so it is locked along with it.
        if (area.option) area.option->Lock = true;
    };
    for (const Ptr<TouchComponent>& area : components_) keep(*area);
    for (const Touches* touches : {&startTouchList_, &lastTouchList_}) {
        for (const TouchPoint& touch : *touches) keep(*touch.component);
    }
    if (touchDownComponent_) keep(*touchDownComponent_);
    registTouch_ = true;
}

void SurfaceBase::EndTouchRegist(ui::Graphics&) { registTouch_ = false; }

bool SurfaceBase::registTouch() const {
    // An offscreen counts as registering even outside BeginTouchRegist and EndTouchRegist.
    const ui::Graphics* g = ui::Graphics::GetCurrent();
    return registTouch_ || (g && !g->IsGUI());
}

// Hands out the next unlocked area and lets the buffer grow when none is left: with 0 and 1
// locked, the first call gives area 2. Callers keep pointers to the areas, so the buffer must not
// move its elements when it grows. The lock is set after Init and holds until a later
// BeginTouchRegist lifts it.
TouchComponent& SurfaceBase::TakeArea() {
    while (nextComponent_ < componentBuffer_.size() && componentBuffer_[nextComponent_].isLock) nextComponent_++;
    if (nextComponent_ == componentBuffer_.size()) componentBuffer_.emplace_back();
    TouchComponent& area = componentBuffer_[nextComponent_++];
    area.Init();
    area.isLock = true;
    return area;
}

// Returns null when nothing is being registered, so callers have to check the result. An area can
// also come back filled but unlisted, if CanRegistComponent refuses it; the lookups in components_
// then don't find it.
Ptr<TouchComponent> SurfaceBase::AddTouchComponent(int id, int x, int y, int width, int height, int value,
                                                   const Ref<TouchOption>& option) {
    const bool isScrollBg = id == scrollBgComponent_;
    const bool followsBar = isScrollBg && touch_;  // the finger on the bar above it drags that
    if (!followsBar && !registTouch()) return nullptr;
    TouchComponent& area = TakeArea();
    area.surface_ = this;
    area.id = id;
    area.x = x;
    area.y = y;
    area.width = width;
    area.height = height;
    area.value = value;
    area.option = option;
    if (const Ptr<UIComponent> current = UIComponent::Current) area.component = current->Self();
    area.SetForm(RegisteringForm());
    if (isScrollBg) {
        if (!option) area.option = MakeRef<TouchOption>();
        Array<int>& args = area.option->args;
        // The first argument is kept, or is 1 if there was none; the second tells whether the area
        // lies flat. A background of 200 by 40 without arguments gets 1 and 1.
        args = {args.empty() ? 1 : args[0], width > height};
        // While a touch is on, the caller gets the background just as it was passed in, neither
        // fitted to the bar nor listed.
        if (followsBar) return &area;
        // The bar has to be registered before its background to be found here. An upright
        // background takes the bar's x and width and keeps its own y and height; a flat one does
        // the reverse, and a square one stays as it is.
        if (const Ptr<TouchComponent> bar = GetScrollBarComponent()) {
            if (width < height) area.x = bar->x, area.width = bar->width;
            if (width > height) area.y = bar->y, area.height = bar->height;
        }
    }
    // Only the horizontal values are stretched. With a scale of 1.5 and an x of 5, an area at 10
    // that is 40 wide moves to 20 and becomes 60 wide.
    if (const ui::Graphics::StretchArea* stretch = ui::Graphics::GetStretchArea()) {
        area.x = ToInt(stretch->scale * static_cast<float>(area.x) + static_cast<float>(stretch->x));
        area.width = ToInt(stretch->scale * static_cast<float>(area.width));
    }
    if (CanRegistComponent()) components_.push_back(&area);
    return &area;
}

bool SurfaceBase::CanForceRegistTouch() {
    const Ref<form::FormBase> form = form::FormManagerBase::GetInstance()->GetCurrentForm();
    return form && CanForceRegistTouch(*form);
}

// --- The registered areas ---

bool SurfaceBase::ExistTouchComponent(const TouchComponent& area) const {
    // Compares id and value, not the address, so an area of an earlier frame counts as existing
    // when its successor is listed.
    return GetComponent(area.id, area.value) != nullptr;
}

Ptr<TouchComponent> SurfaceBase::GetComponent(int id, int value) const {
    for (const Ptr<TouchComponent>& area : components_) {
        if (area->id == id && area->value == value) return area;
    }
    return nullptr;
}

// Several areas may share an id and differ in value; the one registered first wins.
Ptr<TouchComponent> SurfaceBase::GetComponentId(int id) const {
    for (const Ptr<TouchComponent>& area : components_) {
        if (area->id == id) return area;
    }
    return nullptr;
}

void SurfaceBase::SetScrollComponent(int backgroundId, std::vector<int> barIds) {
    scrollBgComponent_ = backgroundId;
    scrollBarComponents_ = std::move(barIds);
}

Ptr<TouchComponent> SurfaceBase::GetScrollBgComponent() const { return GetComponentId(scrollBgComponent_); }

// The order of registration decides which bar is found, not the order of the ids given to
// SetScrollComponent.
Ptr<TouchComponent> SurfaceBase::GetScrollBarComponent() const {
    for (const Ptr<TouchComponent>& area : components_) {
        if (std::count(scrollBarComponents_.begin(), scrollBarComponents_.end(), area->id) > 0) return area;
    }
    return nullptr;
}

// --- Who is touched ---

int SurfaceBase::SearchTouchKey(const Touches& touches, long long key) {
    for (size_t i = 0; i < touches.size(); i++) {
        if (touches[i].key == key) return static_cast<int>(i);
    }
    return -1;
}

// An id counts within the component that is being drawn or updated: others may use the same ids.
int SurfaceBase::SearchTouchId(const Touches& touches, int id) {
    for (size_t i = 0; i < touches.size(); i++) {
        // With no current component, the areas that have none are the ones that match, since both
        // sides are null.
        const bool isCurrent = touches[i].component->component.Lock() == UIComponent::Current.Get();
        if (isCurrent && TouchComponent::GetId(touches[i].key) == id) return static_cast<int>(i);
    }
    return -1;
}

// An area that is pressed counts as touched even if the given list doesn't hold it.
bool SurfaceBase::CheckTouch(const Touches& touches, int id, int value) const {
    const long long key = TouchComponent::GetKey(id, value);
    return (touchDownComponent_ && touchDownComponent_->GetKey() == key) || SearchTouchKey(touches, key) >= 0;
}
bool SurfaceBase::CheckTouch(const Touches& touches, int id) const {
    return (touchDownComponent_ && touchDownComponent_->id == id) || SearchTouchId(touches, id) >= 0;
}

// --- The frame's events ---

namespace {

auto HasId(int id) {
    return [=](const TouchComponent& area) { return area.id == id; };
}
auto HasKey(long long key) {
    return [=](const TouchComponent& area) { return area.GetKey() == key; };
}
auto HasFlag(int flag) {
    return [=](const TouchComponent& area) { return area.Check(flag); };
}

}  // namespace

// A type of -1 stands for every type. The events come in the order of touchEvents_, and the result
// is empty if none fits.
template <class Matches>
std::vector<Ptr<TouchEvent>> SurfaceBase::FindEvents(int type, Matches matches) const {
    std::vector<Ptr<TouchEvent>> found;
    for (const Ptr<TouchEvent>& event : touchEvents_) {
        if ((type == -1 || event->type == type) && matches(*event->component)) found.push_back(event);
    }
    return found;
}

// Stops at the first event that fits, in the same order as FindEvents, and gives null if there is
// none.
template <class Matches>
Ptr<TouchEvent> SurfaceBase::FindEvent(int type, Matches matches) const {
    for (const Ptr<TouchEvent>& event : touchEvents_) {
        if ((type == -1 || event->type == type) && matches(*event->component)) return event;
    }
    return nullptr;
}

Ptr<TouchEvent> SurfaceBase::GetTouchEventId(int id, int type) const { return FindEvent(type, HasId(id)); }
Ptr<TouchEvent> SurfaceBase::GetTouchEventKey(long long key, int type) const { return FindEvent(type, HasKey(key)); }
Ptr<TouchEvent> SurfaceBase::GetTouchEventFlag(int flag, int type) const { return FindEvent(type, HasFlag(flag)); }
std::vector<Ptr<TouchEvent>> SurfaceBase::GetTouchEventsId(int id, int type) const {
    return FindEvents(type, HasId(id));
}
std::vector<Ptr<TouchEvent>> SurfaceBase::GetTouchEventsKey(long long key, int type) const {
    return FindEvents(type, HasKey(key));
}
std::vector<Ptr<TouchEvent>> SurfaceBase::GetTouchEventsFlag(int flag, int type) const {
    return FindEvents(type, HasFlag(flag));
}

// --- Hooks ---

void SurfaceBase::RegistTouchEventHook(const Ref<form::FormBase>& form, OnTouchEventDelegate method) {
    // Nothing looks for an earlier hook of the form, so registering twice adds two entries;
    // UnregistTouchEventHook removes both.
    touchEventHooks_.push_back({form, std::move(method)});
}

void SurfaceBase::UnregistTouchEventHook(const form::FormBase& form) {
    std::erase_if(touchEventHooks_, [&](const TouchEventHook& hook) { return hook.form.Lock() == &form; });
}

}  // namespace sorel::varnu::surface
