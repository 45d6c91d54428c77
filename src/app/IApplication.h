#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <type_traits>

#include "base/Ref.h"
#include "host/Application.h"

namespace sorel::varnu::form {
class FormManagerBase;
}
namespace sorel::varnu::ui {

class CommonControl;
class Handler;
class ResourceManager;
class UiTasks;

// The application: the one object that the host creates and drives. The game derives from it, calls Init in its
// constructor and overrides the hooks. The static operations also work before an application exists; the calling thread
// then counts as the UI thread.
class IApplication : public host::Application {
public:
    IApplication();
    ~IApplication() override;

    static void Init(IApplication& app) { instance_ = &app; }
    static Ptr<IApplication> GetCurrentApp() { return instance_; }

    // The game's hooks.
    virtual void OnAwake() {}
    virtual void OnCreate() {}
    virtual void OnStart() {}
    virtual void OnRestart() {}  // focus gained
    virtual void OnStop() {}     // focus lost
    virtual void OnResume() {}
    virtual void OnSuspend() {}
    virtual void OnUpdate() = 0;
    virtual void OnDraw() = 0;
    virtual void OnDestroy() {}
    virtual Ptr<form::FormManagerBase> GetFormManager();

    // Its life.
    void Terminate();                 // finishes all forms; the program ends once the stack is empty
    bool TerminateCheck(bool force);  // ends the program when no form is left, or by force; true when it did
    bool IsTermination() const { return termination_; }
    void Gameover() { Terminate(); }
    void BootError(const std::exception& error);  // a failure during start-up
    void Error(const std::exception& error);      // a failure in a frame: shows it and terminates
    bool Visibe() const { return visible_; }
    bool Focus() const { return visible_ && isFocus_; }
    bool HasWindowFocus() const { return isFocus_; }
    void Deactivate();
    const std::string& GetDataPath() const { return dataPath_; }
    std::string GetSourceURL() const;

    // Runs start on the UI thread and gives its result: at once when called there, else in the next pass. With wait the
    // caller gets the result or the failure; without it gets an empty result at once, and a failure is only logged. A
    // thread that holds the update lock, or has parked the update thread, gets an InvalidOperationException for wait.
    template <class Start>
    static std::invoke_result_t<Start&> RunOnUiThread(Start start, bool wait);
    static bool CheckUiThread();

    // Runs start now inside the update pass (true), else in the next one (false). UI thread only.
    bool RunOnUpdate(std::function<void()> start);

    // Until the condition holds or the time is over (0: never); gives the condition's last answer. The UI thread waits
    // for a worker only here: it goes on serving the other threads' tasks.
    bool Wait(const std::function<bool()>& condition, long long interval, long long timeout);
    bool IsWaiting() const { return isWaiting_; }
    static void Sleep(int ms);  // serves nobody

    // Called after each update of the game, once for each owner.
    static void AddUpdatedEvent(const void* owner, std::function<void()> handler);
    static void RemoveUpdatedEvent(const void* owner);

    static int TotalFrames() { return instance_ ? instance_->totalFrames_ : 0; }  // updates since the start
    static bool IsRendering();                                                    // also an offscreen picture
    long long GetRenderTime() const { return renderTime_; }
    long long GetUpdateTime() const { return updateTime_; }
    inline static bool commonFramesUpdate_ = true;  // animations and texts step on in this frame

    // The screen. Ratios are percentages: the drawing scale says how large a pixel of the game is drawn, the
    // resolution scale at which part of the device's own resolution the host renders.
    float GetScaleRatio(bool forceAuto);
    void SetScaleRatio(float ratio) { fixedScaleRatio_ = ratio; }  // NaN: automatic
    void SetResolutionScaleRatio(float percent);                   // in force once the screen has the new size
    float GetResolutionScaleRatio() const { return resolutionScaleRatio_; }
    float GetHalfResolutionScaleRatio();
    void UpdateResolution();
    int GetWidth();  // the area of the application in pixels
    int GetHeight();
    int GetWidth2();  // the same at the device's own resolution
    int GetHeight2();
    void SetViewport(int width, int height) { viewport_ = {width, height}; }
    const std::array<int, 2>& GetViewport() const { return viewport_; }  // shows later changes
    bool TouchOffset() const { return touchOffset_; }
    bool IsIllegalHiddenStatusBar() const { return illegalHiddenStatusBar_; }
    inline static bool screenLimit_ = false;

    // Orientations: 0 portrait, 1 landscape right, 2 portrait upside down, 3 landscape left.
    int GetOrientation() const;
    void SetOrientation(int orientation);  // also in degrees; any other number: automatic
    void ResetOrientation();
    bool IsSide() const;
    bool IsAutoOrientation() const;
    bool GetRotateCheck() const { return false; }
    void SetRotateCheck(bool) {}

    // Services.
    static std::optional<std::string> GetProperty(const std::string& key);  // "Platform": the device model
    std::string GetPackageName();
    Handler& GetHandler() { return *handler_; }
    CommonControl& GetCommonControl() { return *commonControl_; }
    Ptr<ResourceManager> GetResource();  // the framework's built-in package; null when it couldn't be loaded
    static bool GetReadyAd() { return false; }
    static bool IsPaintModeEnable() { return false; }
    static bool IsMetaKeyEnable() { return true; }

private:
    static void RunTask(const std::function<void()>& task, bool wait);

    inline static Ptr<IApplication> instance_;

    Own<Handler> handler_;
    Own<CommonControl> commonControl_;
    Own<UiTasks> tasks_;
    std::string dataPath_;

    bool termination_ = false;
    bool visible_ = false;
    bool isFocus_ = false;
    bool isWaiting_ = false;
    int totalFrames_ = 0;
    long long renderTime_ = 0;
    long long updateTime_ = 0;

    std::array<int, 2> viewport_ = {240, 240};
    float fixedScaleRatio_;
    float resolutionScaleRatio_ = 100;
    bool touchOffset_ = false;
    bool illegalHiddenStatusBar_ = false;
};

template <class Start>
std::invoke_result_t<Start&> IApplication::RunOnUiThread(Start start, bool wait) {
    using Result = std::invoke_result_t<Start&>;
    if constexpr (std::is_void_v<Result>) {
        RunTask(std::move(start), wait);
    } else if (wait || CheckUiThread()) {
        std::optional<Result> result;
        RunTask([&] { result.emplace(start()); }, wait);
        return result ? std::move(*result) : Result{};
    } else {
        RunTask([start = std::move(start)]() mutable { start(); }, false);
        return Result{};
    }
}

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::IApplication;
}
