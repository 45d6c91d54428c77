/*
 * Turns the newest pointer record of a frame into events of the touched areas and delivers them.
 * DoBegin locks the records and starts the event pool over, DoEvent appends one area's events to
 * taskBuffer_, and DoEnd moves them to touchEvents_, adds leave and hold events, stamps them and
 * hands them out. startTouchList_ and lastTouchList_ carry the press and the touched areas from
 * frame to frame. Events are pool slots that the next DoBegin releases for reuse, so a handler
 * must not keep a reference to one.
 */
#include <algorithm>
#include <utility>

#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/TouchOption.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "host/input/Input.h"

namespace sorel::varnu::surface {
namespace {

constexpr int CLICK_DISTANCE = 15;  // game units; a release that far from the press is no click

bool IsPinch(const TouchEvent& event) {
    return event.type == TouchEvent::TYPE_PINCH_START || event.type == TouchEvent::TYPE_PINCH;
}

// What is still told while two fingers pinch.
bool IsToldInPinch(const TouchEvent& event) {
    return IsPinch(event) || event.type == TouchEvent::TYPE_LEAVE || event.type == TouchEvent::TYPE_LOST ||
           event.type == TouchEvent::TYPE_CANCEL;
}

}  // namespace

// The pool is a deque, so pointers to earlier events stay valid while it grows. The whole slot is
// overwritten, which leaves nothing of its last use.
TouchEvent& SurfaceBase::CreateTouchEvent(int type, TouchComponent& area) {
    if (touchEventBufferNum_ == touchEventBuffer_.size()) touchEventBuffer_.emplace_back();
    TouchEvent& event = touchEventBuffer_[touchEventBufferNum_++];
    event = TouchEvent(type, &area);
    return event;
}

void SurfaceBase::Generate(TouchComponent& area, std::initializer_list<int> types) {
    for (const int type : types) taskBuffer_.push_back(&CreateTouchEvent(type, area));
}

// --- The frame's processing: begin, each area, end ---

void SurfaceBase::DoBegin() {
    lock_ = true;
    touchEvents_.clear();
    touchEventBufferNum_ = 0;
    CancelLostAreas(startTouchList_);
    CancelLostAreas(lastTouchList_);
    TouchComponent::SortByPriority(components_);
    if (!last_.IsEmpty()) {
        const auto [x, y] = ToGame(last_.x, last_.y);
        lastTouchX_ = x;
        lastTouchY_ = y;
    }
    taskBuffer_.clear();
}

// Areas that the last draw didn't register again.
void SurfaceBase::CancelLostAreas(Touches& touches) {
    // Backwards, so that erasing doesn't shift the entries still to be visited. The cancel goes
    // straight to touchEvents_, ahead of what DoEvent generates.
    for (size_t i = touches.size(); i-- > 0;) {
        const TouchPoint& touch = touches[i];
        if (GetComponent(TouchComponent::GetId(touch.key), TouchComponent::GetValue(touch.key))) continue;
        touchEvents_.push_back(&CreateTouchEvent(TouchEvent::TYPE_CANCEL, *touch.component));
        touches.erase(touches.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

bool SurfaceBase::DoEvent(TouchComponent& area) {
    if (last_.IsEmpty() || !CheckTouchComponent(area, last_.x, last_.y)) return false;
    const int action = last_.action;
    // A press on id 5 that slides over a flagged area of id 7 is ignored there, while a flagged
    // area of id 5 with another value reacts. A new press is exempt, since it sets the id itself.
    if (action != MotionEvent::ACTION_DOWN && area.Check(TouchOption::FLAG_SAME_ID) && touchDownComponentId_ != -1 &&
        touchDownComponentId_ != area.id) {
        return false;
    }

    using Type = TouchEvent;
    const size_t begin = taskBuffer_.size();
    if (last_.event.IsPlayed()) {  // no finger presses what happens to lie there
        if (multiTouchEnable_) GeneratePinch(area, begin);
        return taskBuffer_.size() > begin;
    }
    const auto [x, y] = ToGame(last_.x, last_.y);
    const long long key = area.GetKey();
    const bool wasOn = SearchTouchKey(lastTouchList_, key) >= 0;
    const int pressIndex = SearchTouchKey(startTouchList_, key);
    // BeginPress changes this vector and can make the pointer invalid, so no branch may use press
    // after calling it.
    TouchPoint* const press = pressIndex < 0 ? nullptr : &startTouchList_[static_cast<size_t>(pressIndex)];
    // The press and what followed it came within one frame.
    const bool justPressed = start_.action == MotionEvent::ACTION_DOWN && CheckTouchComponent(area, start_.x, start_.y);

    if (action == MotionEvent::ACTION_DOWN && !wasOn) {
        Generate(area, {Type::TYPE_ENTER});
        if (!press) {
            Generate(area, {Type::TYPE_DOWN});
            BeginPress(area, x, y);
        }
    } else if (action == MotionEvent::ACTION_MOVE && !wasOn) {
        Generate(area, {Type::TYPE_ENTER});
        if (justPressed) {
            Generate(area, {Type::TYPE_DOWN, Type::TYPE_DRAG});
            const auto [startX, startY] = ToGame(start_.x, start_.y);
            // The drag has to be last in the list above, since back() is taken for it. A press at
            // 10 and a move to 25 give dx 15.
            taskBuffer_.back()->dx = x - startX;
            taskBuffer_.back()->dy = y - startY;
            BeginPress(area, x, y);
        }
    } else if (action == MotionEvent::ACTION_MOVE) {
        if (press) {
            GenerateDrag(area, *press, x, y);
        } else {
            Generate(area, {Type::TYPE_MOVE});
        }
    } else if (action == MotionEvent::ACTION_UP && !wasOn) {
        if (justPressed) {
            // The whole tap fell into one frame. The area isn't in lastTouchList_ yet, so
            // LeaveArea won't be called for it, and its leave and lost events are generated here.
            Generate(area, {Type::TYPE_DOWN, Type::TYPE_CLICK, Type::TYPE_UP, Type::TYPE_LEAVE, Type::TYPE_LOST});
            touchDownComponentId_ = area.id;
        } else {
            Generate(area, {Type::TYPE_ENTER, Type::TYPE_UP, Type::TYPE_LEAVE});
        }
    } else if (action == MotionEvent::ACTION_UP) {
        if (press) {
            const int dx = x - press->x;
            const int dy = y - press->y;
            // Distances 10 and 11 give 221, below 225, and click; 9 and 12 give 225 and drag.
            if (dx * dx + dy * dy < CLICK_DISTANCE * CLICK_DISTANCE) {
                Generate(area, {Type::TYPE_CLICK});
            } else {
                GenerateDrag(area, *press, x, y);
            }
        }
        Generate(area, {Type::TYPE_UP});
    }
    if (multiTouchEnable_) GeneratePinch(area, begin);
    return !area.Check(TouchOption::FLAG_THROUGH);
}

void SurfaceBase::BeginPress(TouchComponent& area, int x, int y) {
    touchDownComponentId_ = area.id;
    std::erase_if(startTouchList_, [key = area.GetKey()](const TouchPoint& touch) { return touch.key == key; });
    startTouchList_.emplace_back(area, x, y);
}

void SurfaceBase::GeneratePinch(TouchComponent& area, size_t begin) {
    if (pinch_.distance == 0) return;
    for (const auto& [x, y] : pinch_.begin) {
        if (!CheckTouchComponent(area, x, y)) return;
    }
    while (begin < taskBuffer_.size() && taskBuffer_[begin]->IsPositive()) begin++;
    // Goes behind the leading positive events that the area got in this call. begin moves on with
    // each insert, which keeps the start ahead of the pinch.
    const auto insert = [&](int type, int pinch) {
        TouchEvent& event = CreateTouchEvent(type, area);
        event.pinch = pinch;
        event.pinchSource = pinch_.source;
        event.pinchPointBegin_ = pinch_.begin;
        event.pinchPointNow_ = pinch_.Now();
        taskBuffer_.insert(taskBuffer_.begin() + static_cast<std::ptrdiff_t>(begin++), &event);
    };
    if (pinch_.started) insert(TouchEvent::TYPE_PINCH_START, 0);
    // From screen pixels to game units: at a ratio of 150, a distance of 30 becomes 20.
    insert(TouchEvent::TYPE_PINCH, ToInt(pinch_.distance / (scaleRatio_ / 100.0)));
    // Zero marks the pinch as told, so no further area gets it in this processing.
    pinch_.distance = 0;
    pinch_.started = false;
}

void SurfaceBase::DoEnd() {
    // Also when a handler fails. Else its event would come again in every frame, and no other ever.
    const Guard close([this] { CloseProcessing(); });

    // A clear that a handler asks for is one for the next processing.
    const bool clear = std::exchange(clearTouchEvent_, false);
    if (clear) {
        // Must precede ForgetTouches, because LeaveArea reads startTouchList_ to decide on a lost
        // event. The result replaces touchEvents_, and the clearing below spares it.
        for (size_t i = lastTouchList_.size(); i-- > 0;) LeaveArea(lastTouchList_[i]);
        ForgetTouches();
        touchEvents_ = taskBuffer_;
    }
    if (invalidTouchFrames_ > 0) {
        last_.Clear();
        if (!clear) touchEvents_.clear();
        invalidTouchFrames_--;
    }
    const size_t begin = touchEvents_.size();
    // Without a record the lists stay as they are, so a resting finger keeps its areas and
    // HoldAreas still tells them.
    if (!last_.IsEmpty()) UpdateTouches();
    HoldAreas(begin);
    StampEvents();

    const OnTouchEventDelegate hook = GetHook();
    while (!touchEvents_.empty()) {
        TouchEvent& event = *touchEvents_.front();
        // Taken off before its handler runs, so that lookups from there find just what is still to
        // come. The reference stays good, as the event lives in the pool.
        touchEvents_.erase(touchEvents_.begin());
        Deliver(event, hook);
    }
}

// --- What the pointer is on now ---

void SurfaceBase::UpdateTouches() {
    // The old list is needed for the leave events, and startTouchList_ is pruned after them,
    // because LeaveArea looks there for the press.
    for (size_t i = lastTouchList_.size(); i-- > 0;) LeaveArea(lastTouchList_[i]);

    const auto [x, y] = ToGame(last_.x, last_.y);
    lastTouchList_.clear();
    for (const Ptr<TouchComponent>& area : components_) {
        const bool isOn = std::any_of(taskBuffer_.begin(), taskBuffer_.end(), [&](const Ptr<TouchEvent>& event) {
            return event->component == area && event->IsPositive();
        });
        if (isOn) lastTouchList_.emplace_back(*area, x, y);
    }
    // Leaving the area ends its press: a pointer that comes back gives enter and then move, not
    // drag.
    std::erase_if(startTouchList_,
                  [&](const TouchPoint& touch) { return SearchTouchKey(lastTouchList_, touch.key) < 0; });

    // One pinch silences the ordinary events of all areas in this frame, so fingers that pinch
    // neither drag nor click.
    const bool pinched = std::any_of(taskBuffer_.begin(), taskBuffer_.end(), [](const auto& e) { return IsPinch(*e); });
    for (const Ptr<TouchEvent>& event : taskBuffer_) {
        if (!pinched || IsToldInPinch(*event)) touchEvents_.push_back(event);
    }
    touch_ = last_.action == MotionEvent::ACTION_DOWN || last_.action == MotionEvent::ACTION_MOVE;
    if (!touch_) ForgetTouches();
}

// Tells the area that the pointer has left it, unless this frame's events end with the pointer on it.
void SurfaceBase::LeaveArea(const TouchPoint& touch) {
    // place ends one behind the area's last event, or at 0 when it has none, and then the leave
    // goes to the end. When the pointer goes from A to B, [B enter] becomes [B enter, A leave, A
    // lost] if the press began on A.
    size_t place = taskBuffer_.size();
    while (place > 0 && taskBuffer_[place - 1]->component->GetKey() != touch.key) place--;
    if (place > 0 && taskBuffer_[place - 1]->IsPositive()) return;
    if (place == 0) place = taskBuffer_.size();
    const Ptr<TouchComponent> area =
        GetComponent(TouchComponent::GetId(touch.key), TouchComponent::GetValue(touch.key));
    if (!area) return;
    const auto insert = [&](int type) {
        taskBuffer_.insert(taskBuffer_.begin() + static_cast<std::ptrdiff_t>(place++), &CreateTouchEvent(type, *area));
    };
    insert(TouchEvent::TYPE_LEAVE);
    if (SearchTouchKey(startTouchList_, touch.key) >= 0) insert(TouchEvent::TYPE_LOST);
}

// The held areas hear of it in every frame, right after the first event that put the pointer on an area.
void SurfaceBase::HoldAreas(size_t begin) {
    for (const TouchPoint& touch : lastTouchList_) {
        const Ptr<TouchComponent> area =
            GetComponent(TouchComponent::GetId(touch.key), TouchComponent::GetValue(touch.key));
        size_t place = begin;
        while (place < touchEvents_.size() && !touchEvents_[place]->IsPositive()) place++;
        if (place < touchEvents_.size()) place++;
        touchEvents_.insert(touchEvents_.begin() + static_cast<std::ptrdiff_t>(place),
                            &CreateTouchEvent(TouchEvent::TYPE_ON, area ? *area : *touch.component));
    }
}

void SurfaceBase::StampEvents() {
    // In a frame without pointer input the previous record gives the place, so held areas still
    // hear where the finger is.
    const MotionEventRecord& record = last_.IsEmpty() ? last2_ : last_;
    if (record.IsEmpty()) return;
    const auto [x, y] = ToGame(record.x, record.y);
    float speedX = 0;
    float speedY = 0;
    if (record.event.GetPointerCount() > 0 && record.event.GetDeltaTime() > 0) {
        speedX = record.event.GetDeltaX() / record.event.GetDeltaTime();
        speedY = record.event.GetDeltaY() / record.event.GetDeltaTime();
    }
    for (const Ptr<TouchEvent>& event : touchEvents_) {
        if (event->type == TouchEvent::TYPE_CANCEL) continue;
        event->x = x;
        event->y = y;
        event->speedX = speedX;
        event->speedY = speedY;
    }
}

// --- Delivery ---

// The latest one of the top form. A copy: a handler may take it off.
SurfaceBase::OnTouchEventDelegate SurfaceBase::GetHook() {
    using form::FormManagerBase;
    // Done before the early return, so hooks of forms that are gone or finishing don't pile up in
    // quiet frames.
    std::erase_if(touchEventHooks_, [](const TouchEventHook& hook) {
        const Ref<form::FormBase> form = hook.form.Lock();
        return !form || form->GetProcessMode() == FormManagerBase::MODE_FINISH;
    });
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    if (!forms || touchEvents_.empty()) return {};
    const Ref<form::FormBase> top = forms->GetTopForm();
    const auto hook = std::find_if(touchEventHooks_.rbegin(), touchEventHooks_.rend(),
                                   [&](const TouchEventHook& candidate) { return candidate.form == top; });
    return hook == touchEventHooks_.rend() ? OnTouchEventDelegate() : hook->method;
}

void SurfaceBase::Deliver(TouchEvent& event, const OnTouchEventDelegate& hook) {
    const TouchComponent& area = *event.component;
    if (area.Check(TouchOption::FLAG_CANCEL_TOUCH)) return;
    // An area's own handler keeps the event from hook and surface, even when its form is gone and
    // the handler isn't called.
    if (area.option && area.option->onTouchEvent) {
        const Ref<form::FormBase> form = area.GetForm();  // stays while its handler runs
        if (!area.HasLostForm()) area.option->onTouchEvent(event);
    } else if (hook && !hook(event)) {
        return;
    } else if (area.id == scrollBgComponent_) {
        OnScrollBg(event);
    } else {
        OnTouchEvent(event);
    }
}

void SurfaceBase::CloseProcessing() {
    if (!last_.IsEmpty()) last2_ = last_;
    // Both must be empty before the delayed records are replayed, because those belong to the next
    // processing.
    start_.Clear();
    last_.Clear();
    lock_ = false;
    for (const MotionEventRecord& record : delay_) Record(record);
    delay_.clear();

    // The pressed id outlives its press by one processing.
    const host::InputSnapshot& input = host::Input::GetInstance().Frame();
    // The first processing without a held finger or button sets the mark, and the next one clears
    // the id. Until then DoEvent still turns moves away from flagged areas of other ids.
    if (delayEraseTouchDownComponentId_) {
        touchDownComponentId_ = -1;
        delayEraseTouchDownComponentId_ = false;
    } else if (touchDownComponentId_ != -1 && input.Touches().empty() && !input.IsMouseHeld(0)) {
        delayEraseTouchDownComponentId_ = true;
    }
}

}  // namespace sorel::varnu::surface
