#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace sorel::varnu::ui {

// A modal message. Off the drawn dialogs (Config GUI_DIALOG) the platform shows it and the call blocks until it is
// answered; with them the dialog form shows it, and the answer comes to the delegate when that form closes.
class Dialog {
public:
    static constexpr int DIALOG_INFO = 0;
    static constexpr int DIALOG_WARNING = 1;
    static constexpr int DIALOG_ERROR = 2;
    static constexpr int DIALOG_YESNO = 3;
    static constexpr int DIALOG_YESNOCANCEL = 4;

    static constexpr int BUTTON_OK = 1;
    static constexpr int BUTTON_CANCEL = 2;
    static constexpr int BUTTON_YES = 4;
    static constexpr int BUTTON_NO = 8;

    using OnFinishMethod = std::function<void(int answer)>;

    Dialog(int type, const std::string& title);

    // The message, "<br>" for a new line, and behind a tab the page that a yes or OK opens. Texts are translated.
    void SetText(const std::string& message);
    void SetButtons(const std::optional<std::vector<std::string>>& texts) { cmds_ = texts; }

    int ShowSelection();  // the answer, or -1 when the dialog form shows it
    int Show() { return ShowSelection(); }
    void Show(OnFinishMethod onFinish);

    // What the dialog form shows now, or null.
    static const Dialog* Current();
    static void Finish(int answer);  // called by the dialog form when it closes

private:
    bool Start();
    int ShowNative();

    int type_;
    std::string title_;
    std::string msg_;
    std::optional<std::vector<std::string>> cmds_;
    std::optional<std::string> url_;
    OnFinishMethod onFinishMethod_;
};

}  // namespace sorel::varnu::ui
