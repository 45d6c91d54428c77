#pragma once

#include <atomic>
#include <optional>
#include <string>

#include "app/form/LibraryFormBase.h"

namespace sorel::varnu::form {

class DialogForm;

// Shown while a platform's checks run at the start; then the next form takes its place. Left alone it only waits. A
// platform's start-up chooses the checks with SetState, once the form is initialised.
class SplashForm : public LibraryFormBase {
public:
    enum {
        STATE_SPLASHWAIT,
        STATE_FADEIN,
        STATE_CHECKBROKEN,
        STATE_TROPHYINIT,
        STATE_CHECKSPACE,
        STATE_CHECKSPACE_C,
        STATE_RESTART,
        STATE_RESTORE,
        STATE_AUTOSAVE,
        STATE_READY,
        STATE_EXITGAME,
        STATE_ARCADESPLASH,
        STATE_CLOUDLOAD,
        STATE_CLOUDWAIT,
        STATE_RESUMECHECK
    };
    static constexpr int FADE_MAX = 8;

    explicit SplashForm(Ref<FormBase> nextForm);

    bool Init() override;
    bool Update() override;
    void Draw(ui::Graphics& g) override;
    bool Finish() override;
    std::string ToString() override { return "SplashForm:" + std::to_string(state_); }

    void SetState(int state);
    void ChangeState(int state) { SetState(state); }
    void SetTrophyData(int trophyMax);  // -1 skips the trophies in a development build
    static void SetiCloudDataNum(int count) { iCloudDataNum_ = count; }
    void SetVarnuRating(int) {}
    void SetReserveSaveSize(long long) {}
    void StartCloudCheck();  // for STATE_RESUMECHECK: a worker asks whether the cloud has a newer save

private:
    void Run();
    void Ask(int type, const std::string& message);
    std::optional<bool> TakeAnswer();  // whether it was yes; null when no question was open
    void InitTrophies();
    void EndArcadeSplash();
    void UpdateResumeCheck();
    void DrawPreparing(ui::Graphics& g, int width, int height);

    inline static int iCloudDataNum_ = 3;

    int state_ = -1;
    int frame_ = 0;  // updates in this state
    Ref<FormBase> nextForm_;
    Ref<DialogForm> dialogForm_;
    bool trophySkip_ = false;
    std::atomic<bool> checksCloud_ = false;
    std::atomic<bool> tagChange_ = false;
    std::optional<bool> saveAutoTextLayout_;  // while it is initialised
};

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::SplashForm;
}
