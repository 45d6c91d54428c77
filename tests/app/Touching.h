/*
 * Tests touch without an application. TraceSurface turns the events it gets into short words, and
 * TouchFrames feeds finger actions to its surfaces and then runs the steps of a frame. Areas are
 * registered anew in each Frame, through the areas function, before the events are given out.
 */
#pragma once

#include <functional>
#include <string>
#include <utility>

#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "app/touch/TouchOption.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"

namespace sorel {

// A surface that writes down the events that nobody else took: "ENTER1 ON1 DOWN1" for the area with the id 1.
struct TraceSurface : SurfaceBase {
    std::string trace;
    std::function<void(TouchEvent&)> handler;

    TraceSurface(int x, int y, int width, int height, float scaleRatio = 100) {
        SetLocation(x, y);
        SetSize(width, height);
        SetScaleRatio(scaleRatio);
    }

    static std::string Describe(const TouchEvent& event) {
        std::string result = event.ToString();  // "TouchEvent:TYPE_DOWN (1,0)"
        // "TouchEvent:" has 11 characters and the space is at 20, so 9 characters remain:
        // "TYPE_DOWN". With the id 1 and without "TYPE_" that makes "DOWN1". The event needs a
        // component, since its id is read.
        result = result.substr(11, result.find(' ') - 11) + std::to_string(event.component->id);
        if (result.starts_with("TYPE_")) result.erase(0, 5);
        // Compares by order, so the types from TYPE_DRAG to TYPE_CELL_DRAG have to stay next to
        // each other in the enumeration.
        if (event.type >= TouchEvent::TYPE_DRAG && event.type <= TouchEvent::TYPE_CELL_DRAG) {
            result += "(" + std::to_string(event.dx) + "," + std::to_string(event.dy) + ")";
        }
        return result;
    }
    std::string Take() { return std::exchange(trace, {}); }

    void Draw(Graphics&) override {}
    void OnTouchEvent(TouchEvent& event) override {
        trace += (trace.empty() ? "" : " ") + Describe(event);
        // Called after the event is written, so the trace keeps the event even if the handler
        // throws.
        if (handler) handler(event);
    }
    bool IsGameSurface() override { return true; }
    void RotateClear() override {}
};

// Surfaces without forms: a frame registers areas, takes what a finger did, and gives out the events.
struct TouchFrames : SurfaceManagerBase {
    Graphics g;
    std::function<void()> areas;

    void AdjustSurfaceLayout() override {}

    void Touch(int action, int x, int y) {
        const MotionEvent::Pointer finger{0, static_cast<float>(x), static_cast<float>(y), 0, 0, 0.05F};
        // The finger has the id 0 in each call; for several fingers build a MotionEvent and use
        // Send.
        Send(MotionEvent(action, {finger}));
    }
    void Send(const MotionEvent& event) {
        for (const Ref<SurfaceBase>& surface : GetSurfaceList()) surface->OnReceiveTouchEvent(event);
    }
    void Frame() {
        // The old areas go first and DoEvents comes last, so that events are given out against the
        // areas of this frame.
        ClearTouchComponent();
        BeginTouchRegist(g);
        if (areas) areas();
        EndTouchRegist(g);
        DoEvents();
    }
};

}  // namespace sorel
