/*
 * Turns the host's touches into MotionEvents and hands them to the surfaces. OnInputUpdate sorts
 * the touches of a frame by phase and sends presses, moves, cancels and releases in this order
 * through OnTouchEvent. invalidTouch_ and touchCancel_ stop it altogether, while CancelTouches
 * doesn't ask them and still reports cancelled fingers. Touch effects run apart from this:
 * AddTouchEffect queues them, and DrawTouchEffect ages, draws and removes them.
 */
#include <cstdint>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormBase.h"
#include "app/touch/MotionEvent.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "base/runtime/Config.h"
#include "base/runtime/DisplayMetrics.h"
#include "core/Numbers.h"
#include "graphics/Varnulib.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::ui {
namespace {

using host::Touch;
using Pointers = std::vector<MotionEvent::Pointer>;

constexpr int FIRST_FRAME = 11;  // with touches
constexpr int OLD_SDK = 25;
constexpr int STATUS_BAR = 25;  // its height where the density is 1

// Old devices count touches from below a status bar that is there, but hidden by the application.
float HiddenStatusBar() {
    const host::Screen& screen = host::Screen::GetInstance();
    // The correction is for Android up to SDK 25, in portrait and outside fullscreen; everywhere
    // else it is 0.
    if (Config::APPLI_TYPE != Config::APPLITYPE_ANDROID || VarnuPlugin::GetSDK() > OLD_SDK) return 0;
    if (VarnuPlugin::IsFullscreen() || VarnuPlugin::GetStatusBarPosition() != 0) return 0;
    if (screen.Width() >= screen.Height() || IApplication::GetCurrentApp()->IsIllegalHiddenStatusBar()) return 0;
    // A density of 2 gives 50 pixels.
    return STATUS_BAR * DisplayMetrics::Density();
}

MotionEvent::Pointer ToPointer(const Touch& touch) {
    const std::array<int, 2> position = Canvas::TouchPosition(touch);
    // A finger that hardly moves has next to no speed.
    const float moved = touch.dx * touch.dx + touch.dy * touch.dy < 1 ? touch.dt : 1;
    // With dx 0.5, dy 0 and dt 0.02 the square is 0.25, so dx shrinks to 0.01 and dx / dt is 0.5
    // where it would have been 25. A dx of 3 stays as it is.
    return {.id = touch.id,
            .x = static_cast<float>(position[0]),
            .y = static_cast<float>(position[1]),
            .dx = touch.dx * moved,
            .dy = touch.dy * moved,
            .dt = touch.dt};
}

// The fingers from the first one on, in one event that names them all.
void SendOthers(Canvas& canvas, int action, const Pointers& pointers, size_t first) {
    if (pointers.size() <= first) return;
    const Pointers others(pointers.begin() + static_cast<ptrdiff_t>(first), pointers.end());
    uint32_t bits = 0;
    // Each finger sets a bit above the action's low byte: ids 0 and 1 give 256 + 512 = 768. The
    // mask keeps the shift below 32, as a longer one is undefined for this type.
    for (const MotionEvent::Pointer& pointer : others) bits |= 256U << (pointer.id & 31);
    canvas.OnTouchEvent(MotionEvent(static_cast<int>(bits) | action, others));
}

}  // namespace

std::array<int, 2> Canvas::TouchPosition(const Touch& touch) {
    // The host counts from the bottom, the canvas from the top: at height 1280 a touch at 1000
    // gives 280, and with a hidden bar of 50 it gives 330.
    return {ToInt(touch.x), host::Screen::GetInstance().Height() - ToInt(touch.y - HiddenStatusBar())};
}

void Canvas::OnInputUpdate() {
    const std::vector<Touch>& touches = host::Input::GetInstance().Frame().Touches();
    if (invalidTouch_ || touchCancel_ || touches.empty() || IApplication::TotalFrames() < FIRST_FRAME) return;

    Pointers down, moved, up, cancelled;
    // A third finger in a debug build cancels the whole gesture. Fingers that began in this frame
    // are left out, since no surface has heard of them yet. Later frames send nothing while
    // touchCancel_ is set.
    if (Config::DEBUG && touches.size() > 2) {
        touchCancel_ = true;
        for (const Touch& touch : touches) {
            if (touch.phase != Touch::BEGAN) cancelled.push_back(ToPointer(touch));
        }
    } else {
        for (const Touch& touch : touches) {
            switch (touch.phase) {
                case Touch::BEGAN:
                    down.push_back(ToPointer(touch));
                    break;
                case Touch::MOVED:
                    moved.push_back(ToPointer(touch));
                    break;
                case Touch::ENDED:
                    up.push_back(ToPointer(touch));
                    break;
                case Touch::CANCELLED:
                    cancelled.push_back(ToPointer(touch));
                    break;
                // A resting finger causes no event and doesn't count as moved below.
                case Touch::STATIONARY:
                    break;
            }
        }
    }

    // The first finger of all has events of its own: nothing moves when it comes and when it goes.
    const size_t alone = moved.empty() ? 1 : 0;
    if (alone && !down.empty()) {
        AddTouchEffect(down[0].x, down[0].y);
        OnTouchEvent(MotionEvent(MotionEvent::ACTION_DOWN, {down[0]}));
    }
    SendOthers(*this, MotionEvent::ACTION_POINTER_DOWN, down, alone);
    if (!moved.empty()) OnTouchEvent(MotionEvent(MotionEvent::ACTION_MOVE, moved));
    if (!cancelled.empty()) OnTouchEvent(MotionEvent(MotionEvent::ACTION_CANCEL, cancelled));
    // The others leave before the first finger, so ACTION_UP is the last event of the frame.
    SendOthers(*this, MotionEvent::ACTION_POINTER_UP, up, alone);
    if (alone && !up.empty()) OnTouchEvent(MotionEvent(MotionEvent::ACTION_UP, {up[0]}));
}

void Canvas::CancelTouches() {
    Pointers cancelled;
    for (const Touch& touch : host::Input::GetInstance().Frame().Touches()) {
        if (touch.phase != Touch::CANCELLED) continue;
        const MotionEvent::Pointer finger = ToPointer(touch);
        // Only id and position are passed on, so a cancelled finger brings no movement with it.
        cancelled.push_back({.id = finger.id, .x = finger.x, .y = finger.y});
    }
    if (!cancelled.empty()) OnTouchEvent(MotionEvent(MotionEvent::ACTION_CANCEL, cancelled));
}

bool Canvas::OnTouchEvent(const MotionEvent& event) {
    if (!surfaceManager_) return true;
    Vector<Ref<SurfaceBase>>& surfaces = surfaceManager_->GetSurfaceList();
    // Goes from the last surface to the first, and each gets the event whatever the ones before it
    // did.
    for (int i = surfaces.Size() - 1; i >= 0; i--) surfaces[i]->OnReceiveTouchEvent(event);
    return true;
}

bool Canvas::OnTrackballEvent(const MotionEvent& event) {
    if (!surfaceManager_) return true;
    Vector<Ref<SurfaceBase>>& surfaces = surfaceManager_->GetSurfaceList();
    for (int i = surfaces.Size() - 1; i >= 0; i--) surfaces[i]->OnReceiveTrackballEvent(event);
    return true;
}

void Canvas::AddTouchEffect(float x, float y) {
    if (Config::TOUCH_EFFECT_FPS > 0) touchEffects_.push_back({ToInt(x), ToInt(y), 0});
}

void Canvas::DrawTouchEffect(Graphics& g) {
    const int frames = Config::TOUCH_EFFECT_FPS / 2;
    // Runs backwards, so erasing an entry doesn't shift those still to be visited. With an FPS of
    // 30 an effect is drawn for frames 1 to 14 and removed at 15.
    for (size_t i = touchEffects_.size(); i-- > 0;) {
        auto& [x, y, frame] = touchEffects_[i];
        if (++frame < frames) {
            Varnulib::DrawTouchEffect(g, static_cast<float>(x), static_cast<float>(y), frame, frames);
        } else {
            touchEffects_.erase(touchEffects_.begin() + static_cast<ptrdiff_t>(i));
        }
    }
}

}  // namespace sorel::varnu::ui
