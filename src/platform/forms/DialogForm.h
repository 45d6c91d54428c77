#pragma once

#include <atomic>
#include <optional>
#include <string>
#include <vector>

#include "app/form/LibraryFormBase.h"
#include "base/value/Size.h"

namespace sorel::varnu::ui {
class TextLayout;
}

namespace sorel::varnu::form {

class LibraryWindow;

// The framework's drawn message or question. Its maker keeps the form and reads result_ once it has left the stack.
// Any thread may make and push one.
class DialogForm : public LibraryFormBase {
public:
    static constexpr int FRAME_MAX = 24;
    static constexpr int TITLE_H = 21;
    static constexpr int BUTTON_H = 21;
    static constexpr int DEFAULT_WINDOW_W = 200;
    static constexpr int BUTTON_PADING = 6;

    static constexpr int RESULT_OPEN = -99;
    static constexpr int RESULT_BACK = -1;

    // The types of ui::Dialog answer with its buttons, higher ones with the index of the button. Commands are the
    // buttons' labels, separated by commas; without them the type has its own.
    DialogForm(int type, const std::string& title, const std::string& message,
               const std::optional<std::string>& cmds = {}, bool vertical = false);
    ~DialogForm() override;

    static void Start(int type, const std::string& title, const std::string& message,
                      const std::optional<std::string>& cmds = {});
    static bool IsEnd();                              // no dialog form is on top
    static int GetResult() { return dialogResult_; }  // of the one that was made last

    bool Init() override;
    bool Update() override;
    void Draw(ui::Graphics& g) override;
    bool Finish() override;

    void SetDrawBG(bool draw) { bgDraw_ = draw; }             // darkens what lies behind it
    void ResizeWindow(int width, int height, int lineSpace);  // -1: the line space that suits the message
    void Decide();                                            // on the selected button
    void Back();

    std::atomic<int> result_ = RESULT_OPEN;
    int number_ = 0;  // free for the caller, to tell its dialogs apart

private:
    int CountButtons() const { return static_cast<int>(buttonTexts_.size()); }
    int GetButtonArea() const;
    void End(int result);
    void CountRemoveKey();
    void DrawButtons(const LibraryWindow& window, int x, int y);

    inline static std::atomic<int> dialogResult_ = RESULT_OPEN;

    std::string title_;
    std::string message_;
    Own<ui::TextLayout> textLay_;
    std::vector<std::string> buttonTexts_;
    std::vector<int> buttonResults_;
    bool cmdsVertical_;
    bool bgDraw_ = true;
    bool end_ = false;
    int buttonWidth_ = 0;
    Size windowSize_;
    int removeCount_ = 0;
    int frame_ = 0;
};

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::DialogForm;
}
