#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "app/joystick/Joystick.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "base/runtime/Config.h"
#include "base/runtime/Profiler.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "graphics/Graphics.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "graphics/backend/MaterialManager.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "host/draw/Screen.h"
#include "host/threads/Clock.h"
#include "platform/ads/InterstitialAd.h"
#include "storage/ResourceManager.h"
#include "text/font/Font.h"

namespace sorel::varnu::form {
namespace {

constexpr int INDICATOR_SEB = 2;
constexpr float INDICATOR_SCALE = 0.13F;
constexpr int TURN_MILLIS = 100;  // a twelfth of a turn

void DrawDesktopBackground(ui::Graphics& g) {
    const host::Screen& screen = host::Screen::GetInstance();
    Varnulib::SteamBg().DrawRect(g, 0, 0, screen.Width(), screen.Height(), 0, Seb::Repeat, Seb::Repeat);
}

void DrawProfiler(ui::Graphics& g, const surface::SurfaceBase& view) {
    g.ResetRender();
    Profiler::Draw(g, view.GetX(), view.GetY(), view.GetWidth(), view.GetHeight());
}

}  // namespace

void FormManagerBase::OnDraw() {
    if (formStack_.IsEmpty()) return;
    ui::Canvas& canvas = ui::Canvas::GetInstance();
    if (IsLoading()) canvas.SetSoftLabel("", "", {}, {});
    PreDraw();
    if (Config::COUNT_ENABLE) {
        Config::drawImageCount_ = Config::drawStringCount_ = Config::drawShapeCount_ = 0;
        Config::drawImageArea_ = Config::drawSourceImageArea_ = 0;
    }
    Config::checkCount_ = (Config::checkCount_ + 1) % std::numeric_limits<int>::max();

    // Without this the top form is never updated again, whatever the paint has come to.
    const Guard end([&] {
        const Ref<FormBase> top = GetTopForm();
        if (top && top->IsAlive()) top->formProcMode_ = MODE_PREUPDATE;
        drawskip_ = false;
        Drawn();
        ResourceManager::CloseJarCache();
        if (ui::IApplication::GetCurrentApp()->IsTermination()) ClearStack();
    });
    if (const Ptr<surface::SurfaceManagerBase> surfaces = canvas.GetSurfaceManager()) {
        surfaces->ClearTouchComponent();
        if (!drawskip_) surfaces->DoAdjustSurfaceLayout();
    }
    if (!drawskip_) Paint();
}

void FormManagerBase::Paint() {
    ui::Canvas& canvas = ui::Canvas::GetInstance();
    const Ptr<ui::Graphics> g = canvas.BeginPaint();
    if (!g) return;
    const Guard endPaint([&] {
        canvas.EndPaint();
        Image::UnuseExpirationImages();
        graphics::MaterialManager::GetInstance().RemoveInvalidMaterials();
    });
    canvas.ResetJoystickButtonDraw();
    if (surfaceChanged_) drawall_ = true;
    surfaceChanged_ = false;
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM && Varnulib::resource) DrawDesktopBackground(*g);
    Joystick::UpdateOnceButtons();
    const Ptr<surface::SurfaceManagerBase> surfaces = canvas.GetSurfaceManager();
    if (surfaces) {
        surfaces->BeginTouchRegist(*g);
        const Guard endRegist([&] { surfaces->EndTouchRegist(*g); });
        surfaces->Draw(*g);
        if (printForm_) DrawPrintForm(*g);
    } else if (printForm_) {
        DrawPrintForm(*g);
    }
    if (surfaces) surfaces->DrawComponents(*g);
    ad::InterstitialAd::DrawLoading(*g);
    canvas.DrawJoystickButtons(*g);
    canvas.DrawTouchEffect(*g);
    if (Profiler::Visible() && surfaces) DrawProfiler(*g, *surfaces->GetSurfaceList().FirstElement());
}

void FormManagerBase::DrawPrintForm(ui::Graphics& g) {
    g.SetOrigin(0, 0);
    g.ClearClip();
    try {
        DoMethod(*printForm_, CallMethodType::Draw, &g);
    } catch (const std::exception& e) {
        Swallow(e);
    }
}

void FormManagerBase::Draw(ui::Graphics& g) {
    const Guard end([&] { drawall_ = false; });
    try {
        if (!IsLoading()) {
            DrawForms(g);
        } else {
            const bool first = !asyncBeginTime_;
            if (first) asyncBeginTime_ = host::Clock::SteadyMillis();
            if (asyncMethod_) {
                asyncMethod_(g, host::Clock::SteadyMillis() - *asyncBeginTime_);
            } else {
                const Ptr<surface::SurfaceBase> view = surface::SurfaceManagerBase::CurrentSurface();
                g.FillRect(0, 0, static_cast<float>(view->GetGameWidth()), static_cast<float>(view->GetGameHeight()),
                           ui::Graphics::BLACK);
                DrawIndicator(g, "Loading");
            }
        }
    } catch (const std::exception& e) {
        Swallow(e);
    }
}

// The framework mode draws only what can be seen: from the highest form that fills the screen up to the one that waits.
void FormManagerBase::DrawForms(ui::Graphics& g) {
    if (Config::FRAMEWORK) drawall_ = false;
    int first = 0;
    int last = formStack_.Size() - 1;
    if (Config::FRAMEWORK) {
        const auto covers = [](FormBase& form) {
            return form.IsFilledScreen() && form.IsAlive() && !form.IsShowLowerForm();
        };
        for (first = last; first > 0 && !covers(*formStack_.ElementAt(first));) first--;
        const int waiting = IsWait() ? GetFormIndex(waitForm_.Lock()) : -1;
        if (waiting >= first) last = waiting;
    }
    const ui::Font font(g.GetFont());
    for (int i = first; i <= last && i < formStack_.Size(); i++) {
        const Ref<FormBase> form = formStack_.ElementAt(i);
        bool shown = drawall_ || (Config::FRAMEWORK ? form->IsFilledScreen() : form->CheckMainWindow());
        if (!shown) {
            int above = i + 1;
            while (above <= last && formStack_.ElementAt(above)->IsShowLowerForm()) above++;
            shown = above > last;
        }
        if (!shown) continue;
        g.SetFont(font);
        DrawForm(g, form, i == last);
    }

    const Ptr<surface::SurfaceBase> view = surface::SurfaceManagerBase::CurrentSurface();
    const bool registered = view && view->registTouch();
    const Guard end([&] {
        if (view) view->SetTouchRegistEnable(registered);
    });
    if (view && IsWait()) view->SetTouchRegistEnable(false);
    for (int i = 0; i < formStack_.Size(); i++) {
        const Ref<FormBase> form = formStack_[i];
        const Vector<Ref<UIComponent>>& components = form->Components();
        for (int k = 0; k < components.Size(); k++) {
            if (components[k]->DisplayMode == UIComponent::DisplayModes::Float) components[k]->Draw(g);
        }
    }
}

// Only the top form can be touched.
void FormManagerBase::DrawForm(ui::Graphics& g, const Ref<FormBase>& form, bool top) {
    const Ptr<surface::SurfaceBase> view = surface::SurfaceManagerBase::CurrentSurface();
    const bool registered = view && view->registTouch();
    currentForm_ = form;
    const Guard end([&] {
        currentForm_ = nullptr;
        if (view) view->SetTouchRegistEnable(registered);
    });
    if (view && (IsWait() || (!top && !view->CanForceRegistTouch()))) view->SetTouchRegistEnable(false);
    if (!form->IsAlive()) return;
    const bool batched = surface::SurfaceManagerBase::IsAutoGLRender();
    if (batched) g.BeginGLRender(true);
    const Guard endBatch([&] {
        if (batched) g.EndGLRender(false);
    });
    DoMethod(*form, CallMethodType::Draw, &g);
}

void FormManagerBase::DrawLoading(ui::Graphics& g, int screenAlpha, int screenColor, const std::string& text) {
    const int64_t now = host::Clock::SteadyMillis();
    if (asyncMethod_) return asyncMethod_(g, now - asyncBeginTime_.value_or(now));
    g.PushOrigin(0, 0, false);
    const Guard end([&] { g.PopOrigin(); });
    if (screenAlpha > 0) {
        const Ptr<surface::SurfaceBase> view = surface::SurfaceManagerBase::CurrentSurface();
        if (screenAlpha < 255) g.PushRenderMode(ui::Graphics::OP_ADD, screenAlpha, 255 - screenAlpha);
        g.FillRect(0, 0, static_cast<float>(view->GetGameWidth()), static_cast<float>(view->GetGameHeight()),
                   screenColor);
        if (screenAlpha < 255) g.PopRenderMode();
    }
    DrawIndicator(g, text);
}

// A picture that turns, and beside it a text, in the corner at the bottom right.
void FormManagerBase::DrawIndicator(ui::Graphics& g, const std::string& text) {
    const Ptr<surface::SurfaceBase> view = surface::SurfaceManagerBase::CurrentSurface();
    const int width = view->GetGameWidth();
    const int height = view->GetGameHeight();
    g.PushFont(8);
    const int textWidth = g.StringWidth(text);
    if (const Ptr<ResourceManager> pictures = ui::IApplication::GetCurrentApp()->GetResource()) {
        const int64_t step = (host::Clock::SteadyMillis() - asyncBeginTime_.value_or(0)) / TURN_MILLIS % 12;
        g.PushMatrix(ui::Matrix::Scale(INDICATOR_SCALE, INDICATOR_SCALE, 0, 0));
        g.PushMatrix(ui::Matrix::Rotate(static_cast<float>(30 * step), 0, 0));
        pictures->DrawSeb(g, static_cast<float>(width - textWidth / 2 - 4), static_cast<float>(height - 20),
                          INDICATOR_SEB);
        g.PopMatrix();
        g.PopMatrix();
    }
    g.DrawString(text, static_cast<float>(width - textWidth - 4), static_cast<float>(height - 4),
                 ui::Graphics::ANCHOR_BOTTOM, ui::Graphics::WHITE);
    g.PopFont();
}

}  // namespace sorel::varnu::form
