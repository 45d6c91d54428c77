/*
 * Draws a component with its children and runs their updates. The outer Draw sets up what the
 * hooks see, such as Current, the font, the origin, Enable and the fading, then hands over to the
 * inner one, which updates on the first visible draw, paints the component and goes on to its Form
 * children. Guards put the shared state back when a scope ends. Refresh and SetBlur leave requests
 * in refresh_ and forceRender_, which DynamicRender uses up when it next draws.
 */
#include <algorithm>
#include <utility>

#include "app/canvas/Canvas.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/component/UIComponent.h"
#include "graphics/image/Image.h"
#include "text/font/Font.h"

namespace sorel::varnu::component {
namespace {

constexpr int OPAQUE = 255;
constexpr int USUAL_BLUR_COUNT = 2;

}  // namespace

bool UIComponent::IsOnTopForm() const {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    return forms && forms->GetTopForm() == Form.Get();
}

void UIComponent::Draw(Graphics& g) {
    const Ref<UIComponent> self = Self();  // a hook may let go of it
    // Kept in a local, since a hook may flip Origin and the pop must still match the push.
    const bool atCorner = !Origin;
    // The init-captures take the old values here, before the lines below change them. The guard
    // writes to a member, so self is declared earlier and let go later.
    const Guard restore([&, current = Current, enable = Enable, font = g.GetFont()] {
        if (atCorner) g.PopOrigin();
        g.SetFont(font);
        Enable = enable;
        Current = current;
    });
    Current = this;
    if (atCorner) g.PushOrigin(0, 0, false);
    g.SetFont(Font());
    const Ptr<SurfaceBase> surface = SurfaceManagerBase::CurrentSurface();
    OnPreDraw(g, surface);
    if (PreDraw) PreDraw(*this, g, surface);
    if (DisplayMode != DisplayModes::Float) Enable = Parent ? Parent->Enable : Enable && IsOnTopForm();

    const bool faded = Alpha != OPAQUE;
    // The two weights add up to 255: an Alpha of 64 gives 64 and 191.
    if (faded) g.PushRenderMode(Graphics::OP_ADD, Alpha, OPAQUE - Alpha);
    const Guard pop([&] {
        if (faded) g.PopRenderMode();
    });
    Draw(g, position_.X, position_.Y, size_.Width, size_.Height);
}

void UIComponent::Draw(Graphics& g, float x, float y, float width, float height) {
    if (!visible_) return;
    const Ref<UIComponent> self = Self();
    SetPosition(x, y, width, height);
    // Counted before the calls inside, because Update and DynamicRender both ask for drawCall_ >
    // 0. An invisible component has returned above, so its first update waits until it is shown.
    if (drawCall_++ == 0) {
        Update();
        if (offscreen_.Object()) offscreen_.Object()->Render();
    }
    if (Alpha < 1) return;
    {
        // Touch registration is switched off around OnDraw while Enable is false. The block ends
        // before the children, which go by their own Enable.
        const Ptr<SurfaceBase> untouchable = Enable ? nullptr : SurfaceManagerBase::CurrentSurface();
        const Guard restore([&, registered = untouchable && untouchable->registTouch()] {
            if (untouchable) untouchable->SetTouchRegistEnable(registered);
        });
        if (untouchable) untouchable->SetTouchRegistEnable(false);
        OnDraw(g, x, y, width, height);
    }
    for (int i = 0; i < components_.Size(); i++) {
        if (components_[i]->DisplayMode == DisplayModes::Form) components_[i]->Draw(g);
    }
}

void UIComponent::Update(bool forceUpdate) {
    const Ref<UIComponent> self = Self();
    if (Keypad()) keypad_.DecideKeyState();
    // These hooks run even for a disabled, hidden or undrawn component, so they can still change
    // the fields tested next.
    OnPreUpdate();
    if (PreUpdate) PreUpdate(*this);
    if (!forceUpdate && !(Enable && visible_ && drawCall_ > 0)) return;
    {
        Canvas& canvas = Canvas::GetInstance();
        const Guard restore([&, current = Current, keypad = &canvas.CurrentKeypad()] {
            Current = current;
            canvas.SetCurrentKeypad(keypad);
        });
        Current = this;
        if (Keypad()) canvas.SetCurrentKeypad(&keypad_);
        OnUpdate();
    }
    for (int i = 0; i < components_.Size(); i++) {
        if (components_[i]->DisplayMode != DisplayModes::Float) components_[i]->Update();
    }
}

void UIComponent::OffscreenLayout(int& width, int& height, int& format, int& filter) {
    width = ToInt(size_.Width);
    height = ToInt(size_.Height);
    format = static_cast<int>(Image::Format::ARGB32);
    filter = static_cast<int>(Image::Filter::Point);
    OnOffscreenLayout(width, height, format, filter);
}

bool UIComponent::StaticRender(Graphics& g, graphics::Offscreen& offscreen) {
    OnStaticRender(g, offscreen);
    return true;
}

bool UIComponent::DynamicRender(Graphics& g, graphics::Offscreen& offscreen) {
    const Ref<UIComponent> self = Self();
    OnPreDynamicRender(g, offscreen);
    const bool possible = Form && drawCall_ > 0 && RenderEnable;
    const bool needed = refresh_ != Redraw::NONE || offscreen.IsEmpty() || IsOnTopForm();
    // The exchange comes first, so a forced redraw overrides both tests and is used up by this
    // call. On a refusal refresh_ stays set and the request waits for a later call.
    if (!std::exchange(forceRender_, false) && !(possible && needed)) return false;
    g.GLClear(true, true, true, BackColor);
    if (refresh_ == Redraw::BOTH_LAYERS) offscreen.RenderStatics();
    OnDynamicRender(g, offscreen);
    refresh_ = Redraw::NONE;
    return true;
}

void UIComponent::Refresh(bool dynamicOnly) {
    // Requests only grow: after a full one, a dynamicOnly call still leaves BOTH_LAYERS, as
    // std::max follows the order of the enumerators.
    if (!RefreshLock) refresh_ = std::max(refresh_, dynamicOnly ? Redraw::DYNAMIC_LAYER : Redraw::BOTH_LAYERS);
}

bool UIComponent::Blur() const { return offscreen_.Object() && offscreen_.Object()->Blur(); }

void UIComponent::SetBlur(bool blur) {
    if (!offscreen_.Object()) return;
    if (!blur && Blur()) forceRender_ = true;  // nothing else would make the picture sharp again
    offscreen_.Object()->SetBlur(blur);
}

int UIComponent::BlurCount() const { return offscreen_.Object() ? offscreen_.Object()->BlurCount() : USUAL_BLUR_COUNT; }

void UIComponent::SetBlurCount(int count) {
    if (offscreen_.Object()) offscreen_.Object()->SetBlurCount(count);
}

}  // namespace sorel::varnu::component
