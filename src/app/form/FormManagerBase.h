#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/java/Vector.h"
#include "core/Ref.h"

namespace sorel::varnu::surface {
class SurfaceBase;
}
namespace sorel::varnu::ui {
struct AppEvent;
enum class AppEventType;
class Graphics;
}  // namespace sorel::varnu::ui

namespace sorel::varnu::form {

class FormBase;
class UpdateGate;

// The stack of forms and what drives it: Execute once a frame from the application's update, OnDraw once a frame from
// its draw. Only the top form is updated, and again only after it was drawn. A push, pop or change takes effect in the
// next pass that initialises and finishes forms; it may be asked for on any thread, which then waits for the UI thread.
class FormManagerBase {
public:
    // What a form waits for.
    static constexpr int MODE_INIT = 0;
    static constexpr int MODE_PREUPDATE = 1;
    static constexpr int MODE_UPDATE = 2;
    static constexpr int MODE_DRAW = 3;  // updated in this frame
    static constexpr int MODE_FINISH = 4;

    enum class CallMethodType { Init = 0, Update = 1, Draw = 2, Resume = 3, Suspend = 4, Finish = 5 };

    // Draws the screen while a form change runs on a loading thread.
    using AsyncMethod = std::function<void(ui::Graphics& g, int64_t elapsedMillis)>;

    FormManagerBase();
    virtual ~FormManagerBase();
    FormManagerBase(const FormManagerBase&) = delete;
    FormManagerBase& operator=(const FormManagerBase&) = delete;

    static Ptr<FormManagerBase> GetInstance() { return instance_; }

    // The stack. They answer true always; after the user has ended the program nothing is pushed any more.
    bool Push(const Ref<FormBase>& form) { return Push(nullptr, form, false); }
    bool Push(Ptr<FormBase> position, const Ref<FormBase>& form, bool before = false);  // right above or below it
    bool Pop() { return Pop(nullptr); }
    bool Pop(Ptr<FormBase> form);
    bool ChangeCurrentForm(const Ref<FormBase>& form, bool async = false);  // the only live form from now on
    bool RemoveAllForms();                                                  // all but dialog forms
    void RemoveAllDialogs();                                                // what lies above the highest main window
    void MoveToTop(const Ref<FormBase>& form);
    void MoveToDown(const Ref<FormBase>& form);
    void SetPrintForm(const Ref<FormBase>& form);  // drawn above all others

    Ref<FormBase> GetTopForm() const;   // null while the stack is empty
    Ref<FormBase> GetDownForm() const;  // the bottom one
    Ref<FormBase> GetForm(int index) const { return formStack_.ElementAt(index); }
    int GetFormsNum() const { return formStack_.Size(); }
    int GetFormIndex(Ptr<FormBase> form) const;                // -1 when absent
    Ref<FormBase> GetCurrentForm() const;                      // the one whose hook runs now, else the top form
    bool IsInForm() const { return currentForm_ != nullptr; }  // a hook of a form runs
    bool CheckUsable(const FormBase& form) const;

    // The frame.
    bool Execute();
    virtual void OnDraw();
    void Draw(ui::Graphics& g);  // the stack, into the surface that is being drawn
    virtual bool DoMethod(FormBase& form, CallMethodType call, Ptr<ui::Graphics> g = nullptr);
    void ExecuteInitAndFinish();
    bool CheckInitOrFinish() const;
    void DoTouchEvents();

    int GetTargetFps() const;
    void SetTargetFps(int fps) { tagFps_ = fps; }
    int GetFps() const { return fps_; }
    bool IsFrameSkipped() const { return frameSkipped_; }  // in the second and later update calls of one pass

    void SetPause(bool on);
    bool IsPause() const { return pause_; }
    void FrameAdvance();  // one frame, then pause again
    void SetSlow(bool on);
    bool IsSlow() const { return slow_; }
    virtual void Resume();
    void Deactivate();  // an interruption: no missed updates are caught up after it
    virtual void SetWait(int frames);
    bool IsWait() const { return wait_ > 0; }
    Ref<FormBase> GetWaitForm() const;
    void ProcWait();
    void StartVibrator(int ms);
    void StopVibrator();

    // Drawing.
    void DrawAllForms() { drawall_ = true; }  // in the next draw also the lower forms that are no main windows
    void DrawSkip() { drawskip_ = true; }
    bool IsDrawSkip() const { return drawskip_; }
    void SurfaceChanged() { surfaceChanged_ = true; }
    void DrawPrintForm(ui::Graphics& g);
    void DrawLoading(ui::Graphics& g, int screenAlpha, int screenColor, const std::string& text);
    void SetAsyncMethod(AsyncMethod method) { asyncMethod_ = std::move(method); }
    bool IsFormChanging() const { return asyncChange_ || IsLoading(); }  // on a loading thread
    void StopAsyncThread();

    // Screenshots, one for each entry "width:height,suffix" of the table; without a size, the view at one pixel for a
    // unit. The forms are paused meanwhile. Capture asks for the permission first; completed is called on the UI
    // thread.
    using CaptureTable = std::optional<std::vector<std::string>>;  // null: the sizes for the stores
    using OnCaptureCompleted = std::function<void(const std::vector<std::string>& files)>;
    void Capture(const Ref<surface::SurfaceBase>& view, const CaptureTable& table, const OnCaptureCompleted& completed,
                 bool saveToTmpDirectory, bool fullscreen);
    void Capture2(const Ref<surface::SurfaceBase>& view, const CaptureTable& table, const OnCaptureCompleted& completed,
                  bool saveToTmpDirectory, bool fullscreen);
    bool IsCapturing() const { return capturing_; }

    // Back key and application events, from the top form down until one handles it. An unhandled back key asks
    // whether to end the program, unless terminate is false.
    void ProcessBackKey(bool terminate = true);
    void ShowTerminationDialog();
    bool CheckShowTerminationDialog() const { return showTerminationDialog_; }
    // Asks, and says so when the game couldn't be saved before. True when the user confirmed.
    virtual bool DoTerminationDialog(bool saved);
    void ProcessEvent(const ui::AppEvent& event);
    static void ProcessEvent(ui::AppEventType type, std::vector<std::string> args = {});

    // Other threads. Between Begin and End the update thread is parked at the end of its frame; while the update lock
    // is held no pass runs. Who holds one of them must not wait for the UI thread.
    void BeginSynchronize();
    void EndSynchronize();
    void LockUpdate();
    int64_t UnlockUpdate();  // how long the update thread was held, in ms
    bool WaitLateUpdate();   // until the current frame has ended; false when it can't end now
    int64_t GetUpdateStartTime() const { return updateStartTime_; }

protected:
    // For the game's manager.
    virtual void PreUpdate();
    virtual void Updated() {}
    virtual void PreDraw() {}
    virtual void Drawn() {}
    virtual void OnProcessEvent(const ui::AppEvent&) {}
    virtual void OnWaitFinished() {}

private:
    struct Loading;
    class CaptureRun;

    // FormManagerBase.cpp
    void Insert(Ptr<FormBase> position, const Ref<FormBase>& form, bool before);
    void Remove(Ptr<FormBase> form);
    void Change(const Ref<FormBase>& form, bool async);
    void SetServerGameState(const Ref<FormBase>& form);

    // FormManagerFrame.cpp
    bool ExecutePass();
    void BeginPass();
    void ResumeTopForm();
    bool SkipUpdate();
    bool UpdateTopForm();
    bool CallUpdate(FormBase& form, int count);
    int GetUpdateCount(const FormBase& form);
    void DispatchTouches();
    void EndFrame();
    void CallInOrOut(int index, int mode);
    void InitAndFinish();
    void WarnOnce(FormBase& form, const char* hook);
    void ClearStack();
    bool IsLoading() const;

    // FormManagerDraw.cpp
    void Paint();
    void DrawForms(ui::Graphics& g);
    void DrawForm(ui::Graphics& g, const Ref<FormBase>& form, bool top);
    void DrawIndicator(ui::Graphics& g, const std::string& text);

    // FormManagerEvents.cpp
    void EndProgram();

    inline static Ptr<FormManagerBase> instance_;

    Vector<Ref<FormBase>> formStack_;  // the last element is the top
    Ref<FormBase> currentForm_;        // null between two calls of hooks
    Ref<FormBase> printForm_;
    Weak<FormBase> endUpdateForm_;  // updated in the last frame; only it may catch up
    Weak<FormBase> waitForm_;
    std::vector<std::pair<Weak<FormBase>, bool>> formIsGame_;
    Own<UpdateGate> gate_;

    bool resume_ = false;
    bool drawall_ = true;
    bool drawskip_ = false;
    bool softlabel_ = true;  // the labels are shown at the end of the frame
    bool showTerminationDialog_ = false;
    bool termination_ = false;  // the user has ended the program
    bool notifiedExitEvent_ = false;
    bool pause_ = false;
    bool frameAdvance_ = false;
    bool surfaceChanged_ = false;
    bool surfaceInitialized_ = false;
    bool serviceUpdate_ = false;  // the server client was updated in this frame
    bool recorderLocked_ = false;
    bool warning_ = false;  // a hook that answered false was reported
    bool slow_ = false;
    int slowCount_ = 0;
    bool frameSkipped_ = false;
    int frameRateBuf_ = 0;
    int wait_ = 0;
    bool vibrate_ = false;
    bool capturing_ = false;
    int captureCount_ = 0;  // numbers the temporary files

    bool asyncChange_ = false;
    std::shared_ptr<Loading> loading_;
    std::optional<int64_t> asyncBeginTime_;  // none until the loading screen was drawn
    AsyncMethod asyncMethod_;

    std::atomic<int64_t> updateStartTime_ = 0;
    int64_t endUpdateTime_ = 0;
    int64_t fpsTime_ = 0;
    int tagFps_ = 0;
    int fps_ = 0;
    int frameCount_ = 0;
    int64_t profilerTime_ = 0;
};

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::FormManagerBase;
}
