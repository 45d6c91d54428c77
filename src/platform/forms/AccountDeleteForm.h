#pragma once

#include <array>
#include <atomic>
#include <functional>
#include <string>
#include <vector>

#include "app/form/LibraryFormBase.h"

namespace sorel::varnu::ui {
class TextLayout;
}

namespace sorel::varnu::form {

class DialogForm;
class LibraryWindow;

// Deletes the player's account on the server and every save on the device, and then ends the application. The way there
// is long on purpose: a notice, four locks, a last question; and "yes" can only be touched, not reached by keys.
class AccountDeleteForm : public LibraryFormBase {
public:
    enum : int { TYPE_GAME_ACCOUNT = 0 };
    enum : int { PAGE_0_SELECT, PAGE_1_FOURCORNERS, PAGE_2_FINALANSWER, PAGE_3_DELETE, PAGE_4_EXIT };
    enum : int { SELECT_YES = 0, SELECT_NO = 1 };
    enum : int { RESLUT_NONE = -1, RESLUT_CANCEL = 0, RESLUT_DELETE = 1 };

    // The operation mode and the other text go to the server as they are.
    AccountDeleteForm(int type, std::string operationMode, std::string other, int touchIdDlgCmd, int touchIdSwitch);
    ~AccountDeleteForm() override;

    bool Init() override;
    bool Update() override;
    void Draw(ui::Graphics& g) override;
    bool Finish() override;
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;
    bool OnTouchEvent(surface::TouchEvent& event) override;

    int GetPage() const { return page_; }
    static std::string MakePassword();  // with it the player can have the account deleted without this device

    int type_;
    int result_ = RESLUT_NONE;
    std::function<void()> deleteFunc_;  // called on the worker, when the saves are gone

private:
    enum : int { THSTATE_NONE = -1, THSTATE_RUN = 0, THSTATE_SUCCEED = 1, THSTATE_FAILURE = 2 };
    static constexpr int WINDOW_W = 212;
    static constexpr int WINDOW_H = 200;

    void ChangePage(int page);
    void ReadKeys();
    void StartThread();
    void Run();
    void WatchThread();

    void DrawLocks(ui::Graphics& g, const LibraryWindow& window, int x, int y);

    const std::string sendInfoOperationMode_, sendInfoOther_;
    const int TOUCH_ID_DLGCMD, TOUCH_ID_SWITCH;

    int page_ = PAGE_0_SELECT;
    std::array<bool, 4> lock_{};
    Own<ui::TextLayout> textLay_;
    std::string credentials_;
    std::vector<std::string> buttonTexts_;
    std::atomic<int> thState_ = THSTATE_NONE;
    Ref<DialogForm> dialogForm_;
};

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::AccountDeleteForm;
}
