/*
 * Plays a two-finger pinch to the canvas, made from zoom steps or wheel turns. Update and Turn
 * both start the gesture through Begin if none runs, then move the second finger through Spread.
 * Only Update lifts that finger, so it has to be called on after the last step, with a zoom near
 * 0.
 */
#include "app/canvas/WheelPinch.h"

#include <algorithm>
#include <cmath>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/touch/MotionEvent.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "host/draw/Screen.h"
#include "host/threads/Clock.h"

namespace sorel::varnu::ui {
namespace {

constexpr int64_t END_MICROS = 499'000;
constexpr float STEP = 20;  // these two on a screen of that width
constexpr int SPREAD = 500;
constexpr int WIDTH = 1920;
constexpr int WHEEL_STEP = 200;

}  // namespace

void WheelPinch::Update(float zoom, bool isWheel) {
    const int64_t now = host::Clock::Micros();
    if (std::abs(zoom) < 0.5F) {
        if (runs_ && now - lastMove_ > END_MICROS) {
            Send(MotionEvent::ACTION_POINTER_2_UP);
            runs_ = false;
        }
        return;
    }
    const int width = host::Screen::GetInstance().Width();
    const float move = zoom * -STEP * static_cast<float>(width) / WIDTH;
    // At a width of 1280 a zoom of -1 moves the finger by 13.3 pixels, and spread is 333. The
    // product comes first because 500 / 1920 in integers is 0.
    const int spread = width * SPREAD / WIDTH;
    // Closing starts with twice the gap, to have room: at a width of 1920 from 460 to 1460,
    // against 960 to 1460 for spreading.
    if (!runs_) Begin(width / 2 - (move < 0 ? spread : 0), width / 2 + spread);
    Spread(move, isWheel);
}

void WheelPinch::Turn(float wheel) {
    const int width = host::Screen::GetInstance().Width();
    const int left = (width - IApplication::GetCurrentApp()->GetWidth()) / 2;
    // The limit leaves room on the screen for one wheel step of 200 pixels.
    if (!runs_) Begin(left, std::min(left + SPREAD, width - WHEEL_STEP - 1));
    Spread(wheel * WHEEL_STEP, true);
}

void WheelPinch::Begin(int x0, int x1) {
    runs_ = true;
    x0_ = static_cast<float>(x0);
    x1_ = static_cast<float>(x1);
    y_ = static_cast<float>(host::Screen::GetInstance().Height() / 2);
    Send(MotionEvent::ACTION_DOWN);
    Send(MotionEvent::ACTION_POINTER_2_DOWN);
}

void WheelPinch::Spread(float pixels, bool isWheel) {
    x1_ = std::max(x0_, x1_ + pixels);
    Send(MotionEvent::ACTION_MOVE, isWheel);
    lastMove_ = host::Clock::Micros();
}

void WheelPinch::GiveWay() {
    if (!runs_) return;
    runs_ = false;
    // No lift is sent for the two fingers, so the surfaces have to drop what they remember of
    // them.
    if (const Ptr<SurfaceManagerBase> surfaces = canvas_.GetSurfaceManager()) {
        for (const Ref<SurfaceBase>& surface : surfaces->GetSurfaceList()) surface->ForgetTouches();
    }
}

void WheelPinch::Send(int action, bool isWheel) {
    std::vector<MotionEvent::Pointer> fingers = {{.id = 0, .x = x0_, .y = y_}};
    if (action != MotionEvent::ACTION_DOWN) fingers.push_back({.id = 1, .x = x1_, .y = y_});
    const auto source = isWheel ? MotionEvent::Source::WHEEL : MotionEvent::Source::ZOOM;
    canvas_.OnTouchEvent(MotionEvent(action, std::move(fingers), source));
}

}  // namespace sorel::varnu::ui
