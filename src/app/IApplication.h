#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <deque>
#include <functional>
#include <limits>
#include <optional>
#include <string>

#include "core/Array.h"
#include "core/Ref.h"
#include "host/Application.h"
#include "host/threads/Thread.h"
#include "host/threads/UiThread.h"

namespace sorel::varnu::form {
class FormBase;
class FormManagerBase;
}  // namespace sorel::varnu::form
namespace sorel::varnu::type {
struct Point;
}
namespace sorel::varnu::util {
class Assembly;
}
namespace sorel::varnu::ui {

class CommonControl;
class FallbackGui;
class Handler;
class HeldButtons;
class ResourceManager;
class SplashScreen;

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
    virtual void OnConfig() {}  // assigns the game's settings to Config
    virtual void OnAwake() {}
    virtual void OnCreate() {}
    virtual void OnStart() {}
    virtual void OnRestart() {}  // focus gained
    virtual void OnStop() {}     // focus lost
    virtual void OnResume() {}
    virtual void OnSuspend() {}
    virtual void OnUpdate() = 0;
    virtual void OnDraw() = 0;
    // The window is about to close: saves what can be saved. False when the player would lose something, who is then
    // asked.
    virtual bool OnSaveBeforeClose() { return true; }
    bool SaveBeforeClose(bool mayAsk = true);  // a failure is no save; it is reported when nobody can be asked
    virtual void OnDestroy() {}
    virtual Ptr<form::FormManagerBase> GetFormManager();

    // Its life. Terminate ends the workers and finishes all forms; the program ends when none is left. Any thread may
    // ask for it.
    void Terminate();
    bool TerminateCheck(bool force);  // ends the program when no form is left, or by force; true when it did
    inline static bool TerminateCheckEnable = true;
    bool IsTermination() const { return termination_; }
    void Gameover();                              // a console may not be left: there a form asks for a restart
    void BootError(const std::exception& error);  // a failure during start-up
    void Error(const std::exception& error);      // a failure in a frame: shows it and terminates
    bool Visibe() const { return visible_; }
    bool Focus() const { return visible_ && isFocus_; }
    bool HasWindowFocus() const { return isFocus_; }
    void Deactivate();
    const std::string& GetDataPath() const { return dataPath_; }
    std::string GetSourceURL() const;
    static util::Assembly& GetEntryAssembly();  // the registered classes of the game that runs
    static void CopyDirectory(const std::string& src, const std::string& dst);  // nothing when src is missing

    template <class Start>
    static auto RunOnUiThread(Start start, bool wait) {
        return UiThread::Run(std::move(start), wait);
    }
    static bool CheckUiThread() { return UiThread::IsCurrent(); }

    // Runs start now inside the update pass (true), else in the next one (false). UI thread only.
    bool RunOnUpdate(std::function<void()> start);

    // Until the condition holds or the time is over (0: never); gives the condition's last answer. The UI thread waits
    // for a worker only here: it goes on serving the other threads' tasks.
    bool Wait(const std::function<bool()>& condition, long long interval, long long timeout);
    bool IsWaiting() const { return isWaiting_; }
    static void Sleep(int ms);  // serves nobody

    void StartAsyncConnectThread();  // performs the server client's queued requests, if there are any

    // Called after each update of the game, once for each owner.
    static void AddUpdatedEvent(const void* owner, std::function<void()> handler);
    static void RemoveUpdatedEvent(const void* owner);

    static int TotalFrames() { return instance_ ? instance_->totalFrames_.load() : 0; }  // updates since the start
    static bool IsRendering();                                                           // also an offscreen picture
    int64_t GetRenderTime() const { return renderTime_; }
    int64_t GetUpdateTime() const { return updateTime_; }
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

    // Permissions (IApplicationPermissions.cpp). The delegate hears the answer on the UI thread; after a refusal it
    // says whether the player is told where to allow it. The message is shown first; reboot ends the program after a
    // grant.
    enum class Permissions { WRITE_EXTERNAL_STORAGE };
    using OnRequestPermissionResult = std::function<bool(bool permited)>;
    static std::string GetPermissionName(Permissions permission);
    void RequestPermission(Permissions permission, const std::optional<std::string>& message, bool reboot,
                           OnRequestPermissionResult method);
    void RequestPermission(const std::string& permissionName, const std::optional<std::string>& message, bool reboot,
                           OnRequestPermissionResult method, bool alwaysReboot = false);
    void OnPermit(const std::string& permissionName);  // the device's answers
    void OnNotPermit(const std::string& permissionName);
    static void ShowPermissionError(const std::string& permissionName, const std::optional<std::string>& message);
    std::string GetLastPermitPermissionName() const;
    std::string GetLastNotPermitPermissionName() const;

    // Posts the keys as the fields "keyword1", "keyword2" …, polled once a frame; UI thread only. The reply is empty
    // after a failure or a time-out. Take it from onReply: GetRetOfSrvProc only knows the last of all posts.
    static constexpr double TIMEOUT_SEC = 10;
    static void DoProcOnSrv(const std::string& url, const Array<std::string>& keys,
                            std::function<void(const std::string& reply)> onReply = {});
    static std::string GetRetOfSrvProc();

    // What the device tells (IApplicationServices.cpp).
    static bool IsTablet();
    static int GetSystemBarHeight();
    static std::string GetAdvertisingId();  // empty until it is fetched
    static Array<std::string> GetLaunchArguments();
    static Bytes LoadBytes(const std::string& path);
    static void SetScreenLimit(bool enable);

    // Services.
    static std::optional<std::string> GetProperty(const std::string& key);  // "Platform": the device model
    std::string GetPackageName();
    Handler& GetHandler() { return *handler_; }
    CommonControl& GetCommonControl() { return *commonControl_; }
    void SetCommonControl(Own<CommonControl> control);
    Ptr<ResourceManager> GetResource();  // the framework's built-in package; null when it couldn't be loaded
    static int GetBattery();             // percent
    static bool IsBatteryCharging();
    static bool GetReadyAd() { return readyAd_; }  // the advert banner may be shown
    static void SetReadyAd(bool ready) { readyAd_ = ready; }
    static type::Point GetMouseCursor();  // empty but in the desktop edition, while the mouse is what the player uses
    static void SetMouseCursor(const type::Point& position);

    // Development switches: stored preferences that count only with Config HOST_EDITOR.
    static bool IsPaintModeEnable();
    static bool IsMetaKeyEnable();
    static bool IsTimeSkipEnable();

    // The dialog and the text input that the framework draws itself while Config GUI_INPUTPANEL is on. Results are
    // Dialog's buttons; the input closes with OK or CANCEL. cmds: the buttons' texts, separated by commas.
    enum { GUI_MODE_NONE, GUI_MODE_INPUT, GUI_MODE_DIALOG };
    void StartGUI_Input(const std::string& title, const std::string& text, int mode, const std::string& positive,
                        const std::string& negative);
    void StartGUI_Dialog(int type, const std::string& title, const std::string& msg,
                         const std::optional<std::string>& cmds);
    bool UpdateGUI();  // one key step; true when it closed what was open
    bool IsEndGUI() { return GetGUI_Mode() == GUI_MODE_NONE || UpdateGUI(); }
    void EndGUI_DialogButton(int result);
    void EndGUI_InputOK();
    void EndGUI_InputCancel();
    void CancelGUI_Dialog();
    int GetGUI_Mode() const;
    std::string GetGUI_InputText() const;
    int GetGUI_Result() const;
    void DrawGUI();
    virtual void InitGUI(float scale);          // sets the sizes of its fonts
    inline static bool ImeComposition = false;  // an input method has the keys

    // Makes the support form that a held controller button opens on the title screen.
    inline static std::function<Ref<form::FormBase>()> CreateSupportForm;

protected:
    float resolutionScaleMax_ = std::numeric_limits<float>::quiet_NaN();  // NaN: none

private:
    void HostCreate() override;
    void HostStart() override;
    void HostFocus(bool gained) override;
    void HostPause(bool paused) override;
    void HostUpdate() override;
    void HostLateUpdate() override;
    void HostBeforeRender() override;
    void HostGui(host::GuiEvent event) override;
    void HostSpareTime() override;
    bool HostClose(bool mayAsk) override;
    void HostQuit() override;

    static void RaiseUpdated();
    void ExecuteUpdateMethods();
    void UpdateMain();
    void DrawMain();
    void DrawBootError();
    static void StartAdvertisingId();
    static void PollAdvertisingId();
    void WatchScreenSize();
    bool IsResolutionChanging();

    inline static Ptr<IApplication> instance_;
    inline static std::atomic<bool> readyAd_ = true;
    inline static Ref<SplashScreen> splash_;  // while it runs, the game and the UI tasks wait

    Own<Handler> handler_;
    Own<CommonControl> commonControl_;
    Own<FallbackGui> gui_;
    Own<HeldButtons> heldButtons_;
    Own<host::UiTasks> tasks_;
    std::deque<std::function<void()>> updateTasks_;
    std::string dataPath_;

    // Read by other threads, too.
    std::atomic<bool> termination_ = false;
    std::atomic<bool> visible_ = false;
    std::atomic<bool> isWaiting_ = false;
    std::atomic<int> totalFrames_ = 0;
    std::atomic<bool> asyncConnectRuns_ = false;

    bool isFocus_ = false;
    bool update_ = false;  // the update pass is in its main part
    bool rendering_ = false;
    int delayQuitFrames_ = 0;
    std::optional<std::string> bootError_;  // what the error screen shows
    std::optional<int64_t> bootErrorBeginTime_;
    int64_t updateBeginTime_ = 0;
    int64_t renderBeginTime_ = 0;
    int64_t renderTime_ = 0;
    int64_t updateTime_ = 0;
    int64_t lastUpdateDisplayMetrics_ = 0;

    std::array<int, 2> viewport_ = {240, 240};
    float fixedScaleRatio_ = std::numeric_limits<float>::quiet_NaN();
    float resolutionScaleRatio_ = 100;
    struct Resolution {
        int width, height;
        float scaleRatio;
        int frames;  // that it has been waited for
    };
    std::optional<Resolution> changeResolution_;  // asked for, and not yet the screen's
    int resolutionChangedWait_ = 0;               // pictures still to be skipped
    int defaultOrientation_ = 0;
    bool touchOffset_ = false;
    int lastScreenHeight_ = 0;
    bool illegalHiddenStatusBar_ = false;
    int portraitHeight_ = 0;  // while the application wasn't full screen
    bool updatePortraitHeight_ = true;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::IApplication;
}
