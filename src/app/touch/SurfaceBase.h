#pragma once

#include <array>
#include <deque>
#include <functional>
#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

#include "app/touch/MotionEventRecord.h"
#include "app/touch/Pinch.h"
#include "app/touch/TouchComponent.h"
#include "app/touch/TouchEvent.h"
#include "base/java/Vector.h"
#include "base/value/Alignment.h"
#include "core/Ref.h"

namespace sorel::varnu::form {
class FormBase;
}
namespace sorel::varnu::type {
struct Padding;
struct Point;
}  // namespace sorel::varnu::type
namespace sorel::varnu::ui {
class Graphics;
class KeyEvent;
}  // namespace sorel::varnu::ui

namespace sorel::varnu::surface {

// A rectangle of the screen that forms draw on and register their touch areas on. It measures in game units, of which
// one is scaleRatio / 100 screen pixels. Pointer events arrive at any time; once a frame the surface manager turns them
// into events of the areas that were registered in the last draw. For the UI thread only.
class SurfaceBase {
public:
    // True passes the event on, false means that the form used it up.
    using OnTouchEventDelegate = std::function<bool(TouchEvent&)>;

    SurfaceBase();
    virtual ~SurfaceBase();
    SurfaceBase(const SurfaceBase&) = delete;
    SurfaceBase& operator=(const SurfaceBase&) = delete;

    // What a surface has to be.
    virtual void Draw(ui::Graphics& g) = 0;
    virtual void OnTouchEvent(TouchEvent& event) = 0;  // what no area and no form has used up
    virtual bool IsGameSurface() = 0;
    virtual void RotateClear() = 0;

    // What it may answer otherwise.
    virtual void OnKeyDown(int /*key*/) {}
    virtual void OnKeyDown(int /*hostKey*/, const ui::KeyEvent&) {}
    virtual void OnKeyUp(int /*hostKey*/, const ui::KeyEvent&) {}
    virtual bool CanRegistComponent() { return true; }
    virtual bool CanRegistTouch(form::FormBase&) { return true; }
    virtual bool CanForceRegistTouch(form::FormBase&) { return false; }  // also areas of a form that isn't on top
    virtual bool CanRegistComponent(form::FormBase&) { return false; }
    virtual int GetMouseWheelMode() { return 0; }
    virtual int GetMouseWheelOrientation() { return 0; }
    const std::string& GetTypeName();  // the surface's class

    // Where it lies, in screen pixels.
    void SetX(int x) { x_ = x; }
    void SetY(int y) { y_ = y; }
    void SetWidth(int width) { width_ = width; }
    void SetHeight(int height) { height_ = height; }
    void SetLocation(int x, int y) { x_ = x, y_ = y; }
    void SetSize(int width, int height) { width_ = width, height_ = height; }
    void SetScaleRatio(float percent) { scaleRatio_ = percent; }
    int GetX() const { return x_; }
    int GetY() const { return y_; }
    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    float GetScaleRatio() const { return scaleRatio_; }

    // In game units.
    virtual int GetGameWidth();
    virtual int GetGameHeight();
    std::array<int, 2> ScreenTouchToLocal(int x, int y) const;
    std::array<int, 2> LocalTouchToScreen(int x, int y) const;
    type::Point GetMouseCursor();  // empty when there is none
    type::Point GetMouseCursor(int viewX, int viewY, int cursorX, int cursorY, int cameraX, int cameraY, int zoom);
    bool CheckTouchComponent(const TouchComponent& area, int screenX, int screenY) const;
    static bool CheckHitPointRect(int x, int y, int rx, int ry, int rw, int rh) {
        return x >= rx && y >= ry && x < rx + rw && y < ry + rh;
    }
    int GetTouchOffset() const;  // added to the y of every finger

    // Screens with a notch.
    bool IsBezelless();
    type::Alignment GetSensorHousing();
    type::Padding GetBezellessSafeArea();

    // Drawing. Between BeginWindow and EndWindow the picture is scaled down so that a view of that size fits.
    void OnDraw(ui::Graphics& g);
    void BeginWindow(ui::Graphics& g);  // the application's viewport
    void BeginWindow(ui::Graphics& g, int viewWidth, int viewHeight);
    void EndWindow();
    bool IsWindowMode() const { return !windowScales_.empty(); }

    // Registering areas: only while forms draw. AddTouchComponent gives null outside of that time.
    virtual void BeginTouchRegist(ui::Graphics& g);
    virtual void EndTouchRegist(ui::Graphics& g);
    virtual void SetTouchRegistEnable(bool enable) { registTouch_ = enable; }
    bool registTouch() const;  // also while an offscreen picture is rendered
    Ptr<TouchComponent> AddTouchComponent(int id, int x, int y, int width, int height, int value,
                                          const Ref<TouchOption>& option);
    bool ExistTouchComponent(const TouchComponent& area) const;  // by its key
    void ClearTouchComponent() { components_.clear(); }
    int GetComponentLength() const { return static_cast<int>(components_.size()); }
    TouchComponent& GetComponent(int index) const { return *components_.at(static_cast<size_t>(index)); }
    Ptr<TouchComponent> GetComponent(int id, int value) const;
    Ptr<TouchComponent> GetComponentId(int id) const;
    bool CanForceRegistTouch();  // the current form

    // A scroll background: a press on it moves the first registered bar there and drags it on.
    void SetScrollComponent(int backgroundId, std::vector<int> barIds);
    Ptr<TouchComponent> GetScrollBgComponent() const;
    Ptr<TouchComponent> GetScrollBarComponent() const;

    // A form's hook sees the events that no area handles itself, while the form is on top.
    void RegistTouchEventHook(const Ref<form::FormBase>& form, OnTouchEventDelegate method);
    void UnregistTouchEventHook(const form::FormBase& form);

    // Is the area touched, and did the press begin on it?
    bool CheckTouch(int id, int value) const { return CheckTouch(lastTouchList_, id, value); }
    bool CheckTouch(int id) const { return CheckTouch(lastTouchList_, id); }
    bool CheckFirstTouch(int id, int value) const { return CheckTouch(startTouchList_, id, value); }
    bool CheckFirstTouch(int id) const { return CheckTouch(startTouchList_, id); }

    // The frame's events that have not been delivered yet; type -1 is any. The first one or null, or all of them.
    Ptr<TouchEvent> GetTouchEventId(int id, int type = -1) const;
    Ptr<TouchEvent> GetTouchEventKey(long long key, int type = -1) const;
    Ptr<TouchEvent> GetTouchEventFlag(int flag, int type = -1) const;
    std::vector<Ptr<TouchEvent>> GetTouchEventsId(int id, int type = -1) const;
    std::vector<Ptr<TouchEvent>> GetTouchEventsKey(long long key, int type = -1) const;
    std::vector<Ptr<TouchEvent>> GetTouchEventsFlag(int flag, int type = -1) const;

    // Pointers.
    virtual void OnReceiveTouchEvent(const MotionEvent& event);
    void OnReceiveTrackballEvent(const MotionEvent&) {}
    void ClearTouchEvent();  // no events in this and the next processing
    void ForgetTouches();    // a pointer that is down counts as up from now on, without an event
    const MotionEventRecord& Last() const { return last_; }
    bool IsTouch() const { return touch_; }
    void SetTouch(bool touch) { touch_ = touch; }
    bool IsMultiTouchEnable() const { return multiTouchEnable_; }
    int LastTouchX() const { return lastTouchX_; }  // game units
    int LastTouchY() const { return lastTouchY_; }

    // One processing a frame: begin, then every area from the highest priority down until one answers true, then end.
    virtual void DoBegin();
    virtual bool DoEvent(TouchComponent& area);
    virtual void DoEnd();
    void TouchDown(int id);  // the first area of that id is pressed by program in the next processing
    void ProcessTouchDown();

protected:
    Ptr<ui::Graphics> graphics_;  // while it is drawn
    int touchOffset_ = -18;       // in pixels of a screen with 320 dpi

private:
    // An area with the pointer on it. The drag base is where the next step of a grid is counted from.
    struct TouchPoint {
        TouchPoint(TouchComponent& area, int gameX, int gameY)
            : key(area.GetKey()),
              x(gameX),
              y(gameY),
              dragBaseX(static_cast<float>(gameX)),
              dragBaseY(static_cast<float>(gameY)),
              component(&area) {}

        long long key;
        int x, y;
        float dragBaseX, dragBaseY;
        Ptr<TouchComponent> component;
    };
    struct TouchEventHook {
        Weak<form::FormBase> form;
        OnTouchEventDelegate method;
    };
    using Touches = std::vector<TouchPoint>;

    int GameSize(int pixels) const;
    std::array<int, 2> ToGame(int screenX, int screenY) const;
    void Record(const MotionEventRecord& record);

    // SurfaceAreas.cpp
    TouchComponent& TakeArea();
    static int SearchTouchKey(const Touches& touches, long long key);  // the index, or -1
    static int SearchTouchId(const Touches& touches, int id);
    bool CheckTouch(const Touches& touches, int id, int value) const;
    bool CheckTouch(const Touches& touches, int id) const;
    template <class Matches>
    Ptr<TouchEvent> FindEvent(int type, Matches matches) const;
    template <class Matches>
    std::vector<Ptr<TouchEvent>> FindEvents(int type, Matches matches) const;

    // SurfaceEvents.cpp
    TouchEvent& CreateTouchEvent(int type, TouchComponent& area);
    void Generate(TouchComponent& area, std::initializer_list<int> types);
    void BeginPress(TouchComponent& area, int x, int y);
    void GeneratePinch(TouchComponent& area, size_t begin);
    void CancelLostAreas(Touches& touches);
    void LeaveArea(const TouchPoint& touch);
    void UpdateTouches();
    void HoldAreas(size_t begin);
    void StampEvents();
    OnTouchEventDelegate GetHook();
    void Deliver(TouchEvent& event, const OnTouchEventDelegate& hook);
    void CloseProcessing();

    // SurfaceDrag.cpp
    void GenerateDrag(TouchComponent& area, TouchPoint& press, int x, int y);
    void OnScrollBg(const TouchEvent& event);

    int x_ = 0, y_ = 0, width_ = 0, height_ = 0;
    float scaleRatio_ = 100;
    std::vector<std::pair<Ptr<ui::Graphics>, float>> windowScales_;
    std::string typeName_;

    bool registTouch_ = false;
    std::deque<TouchComponent> componentBuffer_;  // the pool; it only grows
    size_t nextComponent_ = 0;                    // all before it are in use
    std::vector<Ptr<TouchComponent>> components_;
    int scrollBgComponent_ = -1;
    std::vector<int> scrollBarComponents_;
    std::vector<TouchEventHook> touchEventHooks_;

    MotionEventRecord start_, last_, last2_;  // since the last processing: the first and the last; the last one before
    std::vector<MotionEventRecord> delay_;    // came while a processing ran
    bool lock_ = false;                       // a processing runs
    Touches startTouchList_;                  // the areas that the press began on
    Touches lastTouchList_;                   // the areas that the pointer is on
    int touchDownComponentId_ = -1;
    bool delayEraseTouchDownComponentId_ = false;
    Ptr<TouchComponent> touchDownComponent_;  // a copy of the one to be pressed by program
    bool touch_ = false;
    int lastTouchX_ = 0, lastTouchY_ = 0;
    std::vector<Ptr<TouchEvent>> touchEvents_;  // to be delivered
    std::vector<Ptr<TouchEvent>> taskBuffer_;   // being generated
    std::deque<TouchEvent> touchEventBuffer_;   // the pool
    size_t touchEventBufferNum_ = 0;
    int invalidTouchFrames_ = 0;
    bool clearTouchEvent_ = false;

    bool multiTouchEnable_;
    Pinch pinch_;
};

}  // namespace sorel::varnu::surface

namespace sorel {
using varnu::surface::SurfaceBase;
}
