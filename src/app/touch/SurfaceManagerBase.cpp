/*
 * Takes a list of surfaces through the phases of a frame: layout, registration of touch areas,
 * drawing, and events. Drawing goes from the first surface to the last, so later ones end up on
 * top, while registration and keys go from the last to the first. For events, the areas of all
 * surfaces are merged into components_, sorted by priority and asked from the end until one takes
 * the event. That list holds pointers into the surfaces and is rebuilt before each use. The safe
 * area is a cached value shared by all managers, and it stays as it is until UpdateAutoSafeArea
 * runs again.
 */
#include "app/touch/SurfaceManagerBase.h"

#include <algorithm>
#include <optional>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/TouchOption.h"
#include "base/runtime/Config.h"
#include "base/runtime/Profiler.h"
#include "base/util/TimeUtil.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/Varnulib.h"
#include "graphics/image/Image.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::surface {
namespace {

using Surfaces = Vector<Ref<SurfaceBase>>;

constexpr int SAFEAREA_IMAGE = 8;
constexpr int SAFEAREA_SCALE = 3;
constexpr int AREA_COLOR = Argb(0xFF00FFFF);

// Empty until UpdateAutoSafeArea has stored something, and empty again when no strip is wanted;
// GetAutoSafeArea then answers 0.
std::optional<std::array<int, VarnuPlugin::SAFEAREA_MAX>> safeArea;

template <class Call>
void FromLastToFirst(Surfaces& surfaces, Call call) {
    // The test also counts down, so with three surfaces the body sees 2, 1, 0, and with none it
    // never runs. The size is read once: surfaces added by a call aren't visited.
    for (int i = surfaces.Size(); i-- > 0;) call(*surfaces.ElementAt(i));
}

// For developers: how long the time skip has been going on.
void DrawTimeSkip(ui::Graphics& g, SurfaceBase& surface) {
    constexpr int WIDTH = 80;
    constexpr int HEIGHT = 14;
    constexpr int TEXT_RIGHT = 35;  // of the centre
    // The render rectangle and the scale set below would otherwise stay in force for whatever is
    // drawn next.
    const Guard reset([&] { g.ResetRender(); });
    g.SetRenderRect(surface.GetX(), surface.GetY(), surface.GetWidth(), surface.GetHeight());
    g.Scale(surface.GetScaleRatio());
    // From here on the numbers are game units, as the scale is set. With a game width of 240 the
    // centre is 120, the box spans 80 to 160, and the text ends at 155, five units inside it.
    const int x = surface.GetGameWidth() / 2;
    const int y = surface.GetGameHeight() / 2;
    g.FillRect(x - WIDTH / 2, y - HEIGHT / 2, WIDTH, HEIGHT, Argb(0x80000000));
    g.DrawRect2(x - WIDTH / 2 - 1, y - HEIGHT / 2 - 1, WIDTH + 2, HEIGHT + 2, ui::Graphics::RED);
    g.DrawString(TimeUtil::GetTimeDigital(TimeUtil::GetTimeMillis() - ui::Canvas::timeSkipStart_, true, true),
                 x + TEXT_RIGHT, y, ui::Graphics::ANCHOR_RIGHT | ui::Graphics::ANCHOR_MIDDLE, ui::Graphics::WHITE);
}

// The first ones also when a handler of a later one fails: a surface that isn't ended takes no more touches.
void EndEvents(Surfaces& surfaces, int count) {
    if (count == 0) return;
    // The guard fires after DoEnd below, so three surfaces are ended in the order 2, 1, 0.
    const Guard others([&] { EndEvents(surfaces, count - 1); });
    surfaces.ElementAt(count - 1)->DoEnd();
}

// A controller's button that belongs to the area clicks it, once.
bool ClickByButton(TouchComponent& area) {
    if (!area.option || area.option->button.empty() || !area.option->onTouchEvent) return false;
    const int key = ui::Canvas::GetJoystickKey(area.option->button[0]);
    if (key == 0 || !ui::Canvas::GetInstance().CheckKeyPulse(key)) return false;
    // Taking the handler out of the option is what limits it to one click: until a handler is set
    // again, the check above turns the area away. The local copy also keeps the function alive
    // while it runs, whatever the click does to the option.
    const TouchOption::OnTouchEventDelegate click = std::exchange(area.option->onTouchEvent, nullptr);
    // There is no pointer behind this click, so the event's coordinates stay 0.
    TouchEvent event(TouchEvent::TYPE_CLICK, &area);
    click(event);
    return true;
}

}  // namespace

SurfaceManagerBase::~SurfaceManagerBase() {
    const Ptr<ui::Canvas> canvas = ui::Canvas::GetInstance(false);
    // Another manager may have taken this one's place in the meantime; its registration must
    // survive.
    if (canvas && canvas->GetSurfaceManager() == this) canvas->SetSurfaceManager(nullptr);
}

// --- Layout ---

void SurfaceManagerBase::DoAdjustSurfaceLayout() {
    AdjustSurfaceLayout();
    // On this platform the layout is made for the size of the application and then moved to the
    // middle of the window. The shift is added to the present location, so AdjustSurfaceLayout has
    // to set every position anew, or repeated calls would push the surfaces further each time.
    if (Config::APPLI_TYPE != Config::APPLITYPE_STEAM) return;
    ui::IApplication& app = *ui::IApplication::GetCurrentApp();
    // A window 1920 wide around an application 1280 wide gives 960 - 640 = 320.
    const int dx = VarnuPlugin::GetWidth() / 2 - app.GetWidth() / 2;
    const int dy = VarnuPlugin::GetHeight() / 2 - app.GetHeight() / 2;
    for (const Ref<SurfaceBase>& surface : surfaceList_) {
        surface->SetLocation(surface->GetX() + dx, surface->GetY() + dy);
    }
}

std::array<int, 4> SurfaceManagerBase::GetBoundingRect() const {
    // Without surfaces all four numbers are 0.
    if (surfaceList_.IsEmpty()) return {};
    const SurfaceBase& first = *surfaceList_.ElementAt(0);
    int left = first.GetX();
    int top = first.GetY();
    int right = left;
    int bottom = top;
    // Surfaces at x 10 with width 100 and at x 50 with width 200 give left 10 and right 250, hence
    // a width of 240.
    for (const Ref<SurfaceBase>& surface : surfaceList_) {
        left = std::min(left, surface->GetX());
        top = std::min(top, surface->GetY());
        right = std::max(right, surface->GetX() + surface->GetWidth());
        bottom = std::max(bottom, surface->GetY() + surface->GetHeight());
    }
    return {left, top, right - left, bottom - top};
}

void SurfaceManagerBase::UpdateAutoSafeArea() {
    safeArea = IsDrawAutoSafeArea() ? VarnuPlugin::GetSafeArea(false) : std::nullopt;
}

bool SurfaceManagerBase::IsDrawAutoSafeArea() {
    // A square screen doesn't count as wide and is treated like portrait.
    const bool isWide = VarnuPlugin::GetWidth() > VarnuPlugin::GetHeight();
    switch (Config::SAFEAREA_TYPE_BOTTOM) {
        case Config::SAFEAREA_B_NONE:
            return false;
        case Config::SAFEAREA_B_PORTRAIT:
            return !isWide;
        case Config::SAFEAREA_B_LANDSCAPE:
            return isWide;
        default:
            return true;
    }
}

int SurfaceManagerBase::GetAutoSafeArea(int index) {
    // The index wraps around at SAFEAREA_MAX, but must not be negative, since at() throws for the
    // huge number it would turn into. A stored 10 is answered as 30.
    return safeArea ? safeArea->at(static_cast<size_t>(index % VarnuPlugin::SAFEAREA_MAX)) * SAFEAREA_SCALE : 0;
}

// --- Drawing ---

void SurfaceManagerBase::ClearTouchComponent() {
    FromLastToFirst(surfaceList_, [](SurfaceBase& surface) { surface.ClearTouchComponent(); });
}
void SurfaceManagerBase::BeginTouchRegist(ui::Graphics& g) {
    // Must come before the surfaces register: it hands last frame's options back to the pool from
    // which the new areas take theirs.
    TouchOption::ReleaseAll();
    FromLastToFirst(surfaceList_, [&](SurfaceBase& surface) { surface.BeginTouchRegist(g); });
}
void SurfaceManagerBase::EndTouchRegist(ui::Graphics& g) {
    FromLastToFirst(surfaceList_, [&](SurfaceBase& surface) { surface.EndTouchRegist(g); });
}

void SurfaceManagerBase::Draw(ui::Graphics& g) {
    for (const Ref<SurfaceBase>& surface : surfaceList_) {
        const auto sample = Profiler::BeginSample(surface->GetTypeName());
        g.ResetRender();
        // Remembered for the closing step, because the setting is static and may be switched while
        // the surface draws; begin and end must stay paired.
        const bool batched = autoGLRender_;
        if (batched) g.BeginGLRender(autoGLRenderClipEnable_);
        currentSurface_ = surface;
        // Runs at the end of each pass, also when OnDraw throws, so that CurrentSurface never
        // names a surface that is no longer drawing.
        const Guard end([&] {
            currentSurface_ = nullptr;
            if (batched) g.EndGLRender(true);
        });
        surface->OnDraw(g);
    }

    // The orientation is asked again here, so a strip cached for the other orientation isn't
    // drawn.
    const int safeHeight = IsDrawAutoSafeArea() ? GetAutoSafeArea(VarnuPlugin::SAFEAREA_BOTTOM) : 0;
    if (safeHeight > 0 && R::Library::Varnulib::resource) {
        const Ref<ui::Image>& image = R::Library::Varnulib::img()[SAFEAREA_IMAGE];
        g.ResetRender();
        // The whole picture is stretched over the full width at the lower edge, on top of the
        // surfaces. With a height of 2000 and a strip of 90 it starts at 1910.
        g.DrawScaledImage(image, 0, static_cast<float>(VarnuPlugin::GetHeight() - safeHeight),
                          static_cast<float>(VarnuPlugin::GetWidth()), static_cast<float>(safeHeight), 0, 0,
                          image->GetWidth(), image->GetHeight());
    }
    if (ui::Canvas::IsTimeSkip() && !surfaceList_.IsEmpty()) DrawTimeSkip(g, *surfaceList_.ElementAt(0));
}

void SurfaceManagerBase::DrawComponents(ui::Graphics& g) {
    g.ResetRender();
    FromLastToFirst(surfaceList_, [&](SurfaceBase& surface) {
        // The ratio is a percentage: at 200, an area 40 units wide covers 80 pixels.
        const auto pixels = [scale = surface.GetScaleRatio() / 100](int units) {
            return static_cast<float>(ToInt(scale * static_cast<float>(units)));
        };
        for (int i = surface.GetComponentLength(); i-- > 0;) {
            const TouchComponent& area = surface.GetComponent(i);
            const float x = static_cast<float>(surface.GetX()) + pixels(area.x);
            const float y = static_cast<float>(surface.GetY()) + pixels(area.y);
            // This mode is meant for the filling alone; the call without arguments ends it before
            // the outline is drawn.
            g.SetRenderMode(ui::Graphics::OP_ADD, 32, 223);
            g.FillRect(x, y, pixels(area.width), pixels(area.height), AREA_COLOR);
            g.SetRenderMode();
            g.DrawRect(x, y, pixels(area.width) - 1, pixels(area.height) - 1, ui::Graphics::RED);
        }
    });
}

// --- Touches and keys ---

void SurfaceManagerBase::DoEvents() {
    // Set up before the first DoBegin, so the surfaces are also ended when beginning or a handler
    // throws.
    const Guard end([this] { EndEvents(surfaceList_, surfaceList_.Size()); });
    for (const Ref<SurfaceBase>& surface : surfaceList_) surface->DoBegin();
    CollectAreas();
    for (const Ref<SurfaceBase>& surface : surfaceList_) surface->ProcessTouchDown();
    // From the end means highest priority first. The first area that takes the event ends the
    // search, so areas below it get neither the touch nor a controller's button.
    for (size_t i = components_.size(); i-- > 0;) {
        TouchComponent& area = *components_[i];
        // The pointer goes before the button: the button is tried only if DoEvent declined.
        if (area.surface_->DoEvent(area) || ClickByButton(area)) break;
    }
}

void SurfaceManagerBase::CollectAreas() {
    components_.clear();
    for (const Ref<SurfaceBase>& surface : surfaceList_) {
        for (int i = 0; i < surface->GetComponentLength(); i++) components_.push_back(&surface->GetComponent(i));
    }
    // The sort keeps equal areas in order. If the first surface has A with priority 1 and the
    // second has B with 1 and C with 0, the list becomes C, A, B, and DoEvents asks B first.
    TouchComponent::SortByPriority(components_);
}

bool SurfaceManagerBase::CheckTouchRightComponent(int x, int y) {
    // Refills the same list that DoEvents walks.
    CollectAreas();
    return std::any_of(components_.begin(), components_.end(), [&](const Ptr<TouchComponent>& area) {
        // An area without an option never reacts to the right button.
        return area->option && area->option->flag & TouchOption::FLAG_RIGHT_CLICK &&
               area->surface_->CheckTouchComponent(*area, x, y);
    });
}

void SurfaceManagerBase::OnKeyDown(int key) {
    // Every surface gets the key; none can keep it from the others.
    FromLastToFirst(surfaceList_, [&](SurfaceBase& surface) { surface.OnKeyDown(key); });
}
// Releases are passed on only by the overload that takes the host's key.
void SurfaceManagerBase::OnKeyUp(int) {}
void SurfaceManagerBase::OnKeyDown(int hostKey, const ui::KeyEvent& event) {
    FromLastToFirst(surfaceList_, [&](SurfaceBase& surface) { surface.OnKeyDown(hostKey, event); });
}
void SurfaceManagerBase::OnKeyUp(int hostKey, const ui::KeyEvent& event) {
    FromLastToFirst(surfaceList_, [&](SurfaceBase& surface) { surface.OnKeyUp(hostKey, event); });
}

}  // namespace sorel::varnu::surface
