#pragma once

#include <atomic>
#include <string>

#include "game/screens/shell/MyFormBase.h"

namespace sorel::varnu::ui {
class WebBox;
}

namespace sorel::game {

// Runs the install bonus behind a loading screen: meanwhile the companion application is in front.
class InstallForm : public MyFormBase {
public:
    static constexpr int FORMID_INSTALL_BONUS = 905;
    enum : int {
        TYPE_INSTALL_BONUS = 0,
        TYPE_NO_INSTALL = 1,  // opens the companion application's guide
        TYPE_BOOT_WAIT = 2,   // saves
        TYPE_WEB_VIEW = 3,
    };

    explicit InstallForm(int type = TYPE_INSTALL_BONUS) : MyFormBase(FORMID_INSTALL_BONUS), type_(type) {}
    static Ref<InstallForm> MakeInstallBootWait(const std::string& arg);  // the argument is only handed on
    static Ref<InstallForm> CreateWeb(const std::string& url);

    inline static std::atomic<bool> close_ = false;  // the next update of a waiting form closes it

    bool Init() override;
    bool Update() override;
    void Draw(varnu::ui::Graphics& g) override;
    bool CheckMainWindow() override { return false; }
    std::string ToString() override { return "InstallForm:" + std::to_string(type_); }

private:
    enum ThreadType { THTYPE_INSTALL_BONUS, THTYPE_INSTALL_RECIEVE };
    enum ThreadState { THSTATE_NONE, THSTATE_RUN, THSTATE_SUCCESS, THSTATE_FAILURE };

    void ThreadStart(ThreadType type);
    void Run();
    void EndThread(bool success);
    void Step();
    void ShowGuide();
    void ShowPage();
    void SetSoftlabel();
    void DrawLoading(varnu::ui::Graphics& g);

    int type_;
    int processStep_ = 0;
    ThreadType threadType_ = THTYPE_INSTALL_BONUS;
    std::atomic<ThreadState> threadState_ = THSTATE_NONE;
    int threadFrame_ = 0;  // updates since the worker started
    std::string arg_;
    std::string url_;
    Ref<varnu::ui::WebBox> web_;
};

}  // namespace sorel::game
