/*
 * Gives a surface its units, its drawing frame and its pointer input. Sizes and points are
 * converted between screen pixels and game units by scaleRatio_, a percentage. OnDraw lends the
 * Graphics to Draw, and while it does, BeginWindow and EndWindow may shrink the scale and put it
 * back. Pointer events get the touch offset, then are either delayed by the lock or recorded as
 * the first and the last event, and passed to the pinch.
 */
#include "app/touch/SurfaceBase.h"

#include <algorithm>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/value/Padding.h"
#include "base/value/Point.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "core/TypeName.h"
#include "graphics/Graphics.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::surface {
namespace {

constexpr int NOTCH_MARGIN = 14;  // what the pictures leave free of themselves

}  // namespace

SurfaceBase::SurfaceBase() : multiTouchEnable_(host::Input::GetInstance().MultiTouch()) {}
SurfaceBase::~SurfaceBase() = default;

const std::string& SurfaceBase::GetTypeName() {
    // The name is that of the most derived class and is kept after the first call. A call from a
    // constructor would store the base's name for good.
    if (typeName_.empty()) typeName_ = TypeName(typeid(*this));
    return typeName_;
}

// --- Game units ---

int SurfaceBase::GetGameWidth() { return GameSize(width_); }
int SurfaceBase::GetGameHeight() { return GameSize(height_); }

// With a ratio of 150, 480 pixels are 320 units; the 0.01 keeps float error from dropping a whole
// result by one. If the Graphics is scaled otherwise while drawing, the size follows it: at a
// scale of 75 the same 480 pixels hold 640 units.
int SurfaceBase::GameSize(int pixels) const {
    const int size = ToInt(static_cast<float>(pixels) * 100 / scaleRatio_ + 0.01F);
    const float scale = graphics_ ? graphics_->GetScale() : scaleRatio_;
    if (scale == scaleRatio_) return size;
    return ToInt(static_cast<float>(size) * 100 / (scale * 100 / scaleRatio_));
}

// The surface's origin is taken off before scaling: with x_ at 30 and a ratio of 150, screen x 180
// becomes 100.
std::array<int, 2> SurfaceBase::ToGame(int screenX, int screenY) const {
    const double scale = scaleRatio_ / 100.0;
    return {ToInt((screenX - x_) / scale), ToInt((screenY - y_) / scale)};
}

std::array<int, 2> SurfaceBase::ScreenTouchToLocal(int x, int y) const { return ToGame(x, y + GetTouchOffset()); }

// Undoes ScreenTouchToLocal, so the offset is taken off after scaling, in screen pixels.
std::array<int, 2> SurfaceBase::LocalTouchToScreen(int x, int y) const {
    const double scale = scaleRatio_ / 100.0;
    return {ToInt(x * scale + x_), ToInt(y * scale + y_ - GetTouchOffset())};
}

// Adds no touch offset: the y of a finger must have it already, as it does in a MotionEventRecord.
bool SurfaceBase::CheckTouchComponent(const TouchComponent& area, int screenX, int screenY) const {
    const auto [x, y] = ToGame(screenX, screenY);
    return CheckHitPointRect(x, y, area.x, area.y, area.width, area.height);
}

// A finger covers what it means to touch, and aims a little below it.
int SurfaceBase::GetTouchOffset() const {
    int offset = 0;
    const Ptr<ui::IApplication> app = ui::IApplication::GetCurrentApp();
    if (app && app->TouchOffset()) {
        const float dpi = host::Screen::GetInstance().Dpi();
        // The offset is meant for 320 dpi: with a touchOffset_ of 20 and a resolution ratio of
        // 100, a screen of 160 dpi gets 10 pixels.
        offset = ToInt(dpi * static_cast<float>(touchOffset_) / 320 * app->GetResolutionScaleRatio() / 100);
    }
    ui::Canvas& canvas = ui::Canvas::GetInstance();
    // This applies even if the app wants no touch offset, so the result can be negative.
    if (!canvas.IsFullscreen() && canvas.GetStatusBarPosition() == 0) offset -= canvas.GetStatusBarHeight();
    return offset;
}

type::Point SurfaceBase::GetMouseCursor() {
    const type::Point mouse = IApplication::GetMouseCursor();
    const auto units = [&](int pixels) { return ToInt(static_cast<float>(pixels) * 100 / scaleRatio_); };
    // An empty point is passed on unconverted, so that callers can still test it with IsEmpty.
    return mouse.IsEmpty() ? mouse : type::Point(units(mouse.X - x_), units(mouse.Y - y_));
}

type::Point SurfaceBase::GetMouseCursor(int viewX, int viewY, int cursorX, int cursorY, int cameraX, int cameraY,
                                        int zoom) {
    if (host::Input::GetInstance().Frame().IsMouseHeld(0)) return type::Point::Null;
    const type::Point mouse = GetMouseCursor();
    if (mouse.IsEmpty()) return {cursorX, cursorY};
    // The zoom is a percentage and must not be 0. With the mouse at 150, the view at 50, the
    // camera at 10 and a zoom of 200, the result is 10 + 100 * 100 / 200 = 60.
    return {cameraX + Div((mouse.X - viewX) * 100, zoom), cameraY + Div((mouse.Y - viewY) * 100, zoom)};
}

// --- Screens with a notch ---

bool SurfaceBase::IsBezelless() {
    ui::Canvas& canvas = ui::Canvas::GetInstance();
    // On an upright canvas only a surface that reaches the bottom edge counts.
    return VarnuPlugin::IsBezelless() &&
           (canvas.GetWidth2() >= canvas.GetHeight2() || y_ + height_ >= canvas.GetHeight2());
}

type::Alignment SurfaceBase::GetSensorHousing() {
    return IsBezelless() ? VarnuPlugin::GetSensorHousing() : type::Alignment::None;
}

type::Padding SurfaceBase::GetBezellessSafeArea() {
    const auto insets = IsBezelless() ? VarnuPlugin::GetSafeArea(false) : std::nullopt;
    if (!insets) return {};
    const auto scaled = [&](int pixels) { return ToInt(static_cast<float>(pixels * 300) / scaleRatio_); };
    const auto beside = [&](type::Alignment side, int inset) {
        // Only the side with the sensor housing gets padding. An inset of 44 less the margin of 14
        // leaves 30, which is 60 at a ratio of 150; an inset below the margin gives 0.
        return VarnuPlugin::GetSensorHousing() == side ? scaled(std::max(inset - NOTCH_MARGIN, 0)) : 0;
    };
    const auto [left, top, right, bottom] = *insets;
    ui::Canvas& canvas = ui::Canvas::GetInstance();
    return {beside(type::Alignment::Left, left), 0, beside(type::Alignment::Right, right),
            canvas.GetWidth() > canvas.GetHeight() ? scaled(bottom) : 0};
}

// --- Drawing ---

void SurfaceBase::OnDraw(ui::Graphics& g) {
    graphics_ = &g;
    windowScales_.clear();
    // The pointer is valid only during Draw. The guard also runs when Draw throws, so neither it
    // nor a saved scale outlives the call.
    const Guard end([this] {
        graphics_ = nullptr;
        windowScales_.clear();
    });
    Draw(g);
}

void SurfaceBase::BeginWindow(ui::Graphics& g) {
    const auto [width, height] = ui::IApplication::GetCurrentApp()->GetViewport();
    BeginWindow(g, width, height);
}

void SurfaceBase::BeginWindow(ui::Graphics& g, int viewWidth, int viewHeight) {
    // A window is only ever shrunk, as 100 is among the candidates. A view of 1000 by 480 on a
    // surface of 800 by 480 gives 80. Neither view size may be 0.
    const int ratio = std::min({Div(GetGameWidth() * 100, viewWidth), 100, Div(GetGameHeight() * 100, viewHeight)});
    if (ratio == 100) return;
    windowScales_.emplace_back(&g, g.GetScale());
    g.Scale(scaleRatio_ * static_cast<float>(ratio) / 100);
}

void SurfaceBase::EndWindow() {
    if (windowScales_.empty()) return;
    const auto [g, scale] = windowScales_.back();
    windowScales_.pop_back();
    g->Scale(scale);
}

// --- Pointers ---

void SurfaceBase::OnReceiveTouchEvent(const MotionEvent& event) {
    // Record copies what it keeps, so the next event may overwrite this one.
    static MotionEventRecord record;  // its memory serves all events
    const bool hasPointer = event.GetPointerCount() > 0;
    record.action = event.GetAction();
    // A mouse points exactly, so its y is left as it is.
    record.touchOffset = event.IsMousePointer() ? 0 : GetTouchOffset();
    record.x = hasPointer ? ToInt(event.GetX()) : 0;
    record.y = (hasPointer ? ToInt(event.GetY()) : 0) + record.touchOffset;
    record.event = event;
    Record(record);
}

void SurfaceBase::Record(const MotionEventRecord& record) {
    // While the lock is held, start_, last_ and the pinch stay unchanged, and the events queue up
    // in their order.
    if (lock_) {
        delay_.push_back(record);
        return;
    }
    // The first event stays until start_ is cleared, while last_ is replaced by each one.
    if (start_.IsEmpty()) start_ = record;
    last_ = record;
    if (multiTouchEnable_) pinch_.Record(record.event, record.touchOffset);
}

// The pad goes on working while forms change. But the canvas drops the lift of a finger that is down now, so the pad
// lets go of that one.
void SurfaceBase::ClearTouchEvent() {
    const bool isPad = GetTypeName().find("Pad") != std::string::npos;
    if (isPad) {
        // Without a recorded event, the areas still touched tell whether a finger is down. A pad
        // with none down returns early and loses no input.
        const bool isDown = last_.IsEmpty() ? !lastTouchList_.empty() : last_.action != MotionEvent::ACTION_UP;
        if (!isDown) return;
        if (!lock_) start_.Clear(), last_.Clear();
    }
    invalidTouchFrames_ = isPad ? 1 : 2;
    clearTouchEvent_ = true;
}

// Empties only the two lists; an area in touchDownComponent_ stays pressed.
void SurfaceBase::ForgetTouches() {
    startTouchList_.clear();
    lastTouchList_.clear();
}

}  // namespace sorel::varnu::surface
