/*
 * Runs one frame of the game through the calls of the host: HostUpdate advances the game,
 * HostLateUpdate serves tasks again, HostGui passes input on and draws, and HostSpareTime serves
 * other threads in the time that is left. A boot error replaces the game with a message and then
 * ends the application. While a splash screen is present, the game's own tasks, updates and
 * drawing are held back. The begin times of update and rendering are stored because later calls
 * measure against them.
 */
#include "app/FrameLog.h"
#include "app/IApplication.h"
#include "app/SplashScreen.h"
#include "app/canvas/Canvas.h"
#include "app/canvas/HeldButtons.h"
#include "app/canvas/KInput.h"
#include "app/form/FormManagerBase.h"
#include "app/joystick/SteamInputManager.h"
#include "app/joystick/XboxManager.h"
#include "base/runtime/Config.h"
#include "base/runtime/DisplayMetrics.h"
#include "base/runtime/Log.h"
#include "base/runtime/Profiler.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "graphics/Graphics.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Balloon.h"
#include "graphics/sprite/Seb.h"
#include "host/Loop.h"
#include "host/draw/Screen.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"
#include "host/threads/Clock.h"
#include "host/threads/UiTasks.h"
#include "platform/panel/FepPanel.h"
#include "platform/social/Trophy.h"
#include "storage/SoundPlayer.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {
namespace {

constexpr int64_t BOOT_ERROR_MILLIS = 3000;
constexpr int64_t METRICS_MILLIS = 1000;
constexpr int BALLOON_FRAME = 5;  // from this one on balloons can be drawn

// A splash that fails is dropped like one that has ended: the game doesn't need it.
void DrawSplash(Ref<SplashScreen>& splash) {
    try {
        splash->Draw();
        if (!splash->IsDisposed()) return;
    } catch (const std::exception& e) {
        Swallow(e, "The splash screen");
    }
    splash = nullptr;
}

}  // namespace

bool IApplication::IsRendering() {
    // Offscreen drawing counts as rendering too, even when there is no application instance.
    return (instance_ && instance_->rendering_) || varnu::graphics::Offscreen::IsRendering();
}

void IApplication::HostUpdate() {
    if (bootError_) {
        // The first call only starts the clock, so the message stays for more than 3000 ms before
        // the end is asked for.
        if (!bootErrorBeginTime_) bootErrorBeginTime_ = host::Clock::SteadyMillis();
        if (host::Clock::SteadyMillis() - *bootErrorBeginTime_ > BOOT_ERROR_MILLIS) TerminateCheck(true);
        return;
    }
    Profiler::FrameUpdate();
    const auto sample = Profiler::BeginSample("Update");
    WatchScreenSize();
    XboxManager::Update();
    KInput::Update();
    util::Trophy::Update();
    if (!splash_ && heldButtons_->Update()) return;
    updateBeginTime_ = host::Clock::SteadyMillis();
    if (!splash_) PollAdvertisingId();
    // With 3 set, the third update from here asks the loop to quit. The game gets no UpdateMain
    // during the countdown.
    if (delayQuitFrames_ > 0) {
        if (--delayQuitFrames_ == 0) host::Loop::GetInstance().Quit();
        return;
    }
    if (TerminateCheck(false)) return;
    if (Config::DEBUG && KInput::GetKeyDown('q')) Language::SetTranslateEnable(!Language::TranslateEnable());
    UpdateMain();
}

void IApplication::UpdateMain() {
    UpdateResolution();
    totalFrames_++;
    commonFramesUpdate_ = true;
    Image::asyncImageTime_ = 0;
    const int64_t begin = host::Clock::SteadyMillis();
    update_ = true;
    // RunOnUpdate runs its work directly while update_ is true, so the flag has to fall even when
    // the frame throws or ends early for the splash.
    const Guard end([&] {
        update_ = false;
        updateTime_ = host::Clock::SteadyMillis() - begin;
    });
    if (begin - lastUpdateDisplayMetrics_ > METRICS_MILLIS && !panel::FepPanel::Current()) {
        DisplayMetrics::Update();
        lastUpdateDisplayMetrics_ = begin;
    }
    try {
        // Under the splash only the updated handlers run. The return also passes over the Steam
        // input at the end.
        if (splash_) return RaiseUpdated();
        if (totalFrames_ >= BALLOON_FRAME && !Balloon::HasTemplate()) Balloon::MakeTemplate();
        SoundPlayer::GetInstance().UpdateJingle();
        tasks_->Execute();
        ExecuteUpdateMethods();
        OnUpdate();
        RaiseUpdated();
    } catch (const std::exception& e) {
        // The steps after the one that threw are skipped for this frame, while the Steam input
        // below still gets its update.
        Error(e);
    }
    if (Config::USE_STEAM) SteamInputManager::Update();
}

void IApplication::HostLateUpdate() {
    if (bootError_ || TerminateCheck(false)) return;
    UpdateResolution();
    if (!splash_) tasks_->Execute();
    // Asked a second time because a task that has just run may have ended the application.
    if (TerminateCheck(false) || !Config::HOST_EDITOR) return;
    // A developer's paused game goes on frame by frame.
    const Ptr<form::FormManagerBase> forms = GetFormManager();
    if (forms && forms->IsPause() && KInput::GetKeyDown(host::HostKey::KEYPAD_PLUS)) forms->FrameAdvance();
}

void IApplication::HostBeforeRender() { renderBeginTime_ = host::Clock::SteadyMillis(); }

void IApplication::HostGui(host::GuiEvent event) {
    const bool repaint = event == host::GuiEvent::REPAINT;
    if (bootError_) {
        if (repaint) DrawBootError();
        return;
    }
    if (TerminateCheck(false)) return;
    UpdateResolution();
    if (IsResolutionChanging()) return;
    rendering_ = true;
    // IsRendering reads this flag, so it has to be cleared on the way out even if a task or the
    // drawing throws.
    const Guard end([&] { rendering_ = false; });
    if (!splash_) tasks_->Execute();
    Canvas& canvas = Canvas::GetInstance();
    // A cancelled touch stays cancelled until no finger is left; otherwise the rest of the same
    // gesture would count as new input.
    if (canvas.IsTouchCancel() && host::Input::GetInstance().Frame().Touches().empty()) canvas.ClearTouchCancel();
    if (!repaint) {
        if (IsEndGUI()) canvas.OnInputUpdate();
    } else if (!termination_) {
        DrawMain();
        if (Config::GUI_INPUTPANEL) DrawGUI();
        renderTime_ = host::Clock::SteadyMillis() - renderBeginTime_;
        if (Log::IsLoggingDrawCall) LogDrawCalls();
        if (Log::IsLoggingMesh) LogMeshes();
    }
}

void IApplication::DrawMain() {
    const auto sample = Profiler::BeginSample("OnDraw");
    if (commonFramesUpdate_) Seb::ThisFrameRenderAnimation();
    Seb::ResetThisFrameRender();
    Graphics::InitGUIGroup();
    const Guard endGroup([] { Graphics::EndGUIGroup(); });
    try {
        splash_ ? DrawSplash(splash_) : OnDraw();
    } catch (const std::exception& e) {
        if (!termination_) Error(e);
        // Forms that failed to draw would probably fail again in the next picture, so they are all
        // removed. During termination this happens without a report.
        if (const Ptr<form::FormManagerBase> forms = GetFormManager()) forms->RemoveAllForms();
    }
}

void IApplication::DrawBootError() {
    Graphics::InitGUIGroup();
    const Guard endGroup([] { Graphics::EndGUIGroup(); });
    Canvas& canvas = Canvas::GetInstance();
    const Ptr<Graphics> g = canvas.BeginPaint();
    if (!g) return;
    // Guards end in reverse order, so the paint is closed before its group. Without a Graphics
    // only the group has to be closed.
    const Guard endPaint([&] { canvas.EndPaint(); });
    const host::Screen& screen = host::Screen::GetInstance();
    g->FillRect(0, 0, static_cast<float>(screen.Width()), static_cast<float>(screen.Height()), Graphics::BLACK);
    // The font takes 9 percent of the scale ratio: a ratio of 300 gives size 27.
    g->PushFont(ToInt(GetScaleRatio(false) * 9 / 100));
    g->SetColor(Graphics::WHITE);
    g->DrawString(*bootError_, 5, 80);
    g->PopFont();
}

// Other threads are served until the frame's time is used up, or half of it has passed without work.
void IApplication::HostSpareTime() {
    const Ptr<form::FormManagerBase> forms = GetFormManager();
    if (!Config::FAST_LOADER || !forms || bootError_ || splash_) return;
    // At 50 frames per second a frame has 20 ms, so one wait lasts at most 10 ms, and with 6 ms
    // left at most 6. The time is counted from the start of the update, so slow drawing leaves
    // less of it.
    const int64_t frame = Div(1000, forms->GetTargetFps());
    while (true) {
        const int64_t left = frame - (host::Clock::SteadyMillis() - updateBeginTime_);
        if (left <= 0 || !tasks_->WaitForTask(std::min(left, frame / 2))) return;
        tasks_->Execute();
    }
}

}  // namespace sorel::varnu::ui
