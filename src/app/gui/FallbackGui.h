#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/value/Rect.h"
#include "host/dialogs/TextField.h"
#include "host/input/InputReceiver.h"

namespace sorel::varnu::ui {

class Graphics;

// The dialog and the text input that the application draws above its frame where the platform has none. One of the two
// is open at most. Keys come from the canvas, what is typed from the host. For the UI thread only.
class FallbackGui : private host::InputReceiver {
public:
    ~FallbackGui() override;

    void StartInput(const std::string& title, const std::string& text, const std::string& positive,
                    const std::string& negative);
    void StartDialog(int type, const std::string& title, const std::string& message,
                     const std::optional<std::string>& cmds);
    bool Update();  // true when a key closed it
    void End(int result);
    void Cancel();

    int Mode() const { return guiMode_; }  // IApplication GUI_MODE_…
    int Result() const { return guiResult_; }
    std::string Text() const { return field_.Text(); }

    void SetScale(float scale) { inputScale_ = scale; }  // of the fonts
    void Draw(Graphics& g, float scale);                 // also takes the pointer's clicks

private:
    enum { FIELD, NEGATIVE, POSITIVE };  // what can be selected in the text input

    struct Button {
        std::string text;
        int result;
    };

    void Open(int mode, const std::string& title, const std::string& text);
    bool UpdateDialog();
    bool UpdateInput();
    int SelectedButton() const;  // -1 for the text field

    void KeyDown(int key, bool repeated) override;
    void Type(std::string_view text) override;
    void Compose(std::string_view text) override;
    void Press(float, float) override {}
    void Move(float, float) override {}
    void Release() override {}

    // FallbackGuiDraw.cpp
    void DrawDialog(Graphics& g, float s);
    void DrawInput(Graphics& g, float s);
    void DrawTitle(Graphics& g, const type::RectF& box);
    void DrawMessage(Graphics& g, const type::RectF& box);
    void DrawField(Graphics& g, const type::RectF& box, float s);
    void DrawButtons(Graphics& g, const type::RectF& row, float s);
    void PushFont(Graphics& g, int size) const;

    // A text in lines, kept until its width or its font changes.
    struct Lines {
        float width = 0;
        int fontSize = 0;
        std::vector<std::string> lines;

        const std::vector<std::string>& Of(Graphics& g, const std::string& text, float boxWidth);
    };

    int guiMode_ = 0;
    int guiSelect_ = 0;
    int guiResult_ = 0;
    float inputScale_ = 1;
    int guiFontSizeLabel_ = 0;
    std::string inputTitle_;
    host::TextField field_{"Empty", 0};  // the dialog's message, too
    std::vector<Button> buttons_;
    Lines titleLines_, messageLines_;
    float scroll_ = 0;  // of a long message, in pixels
    int pressed_ = -1;  // the button that the pointer went down on
};

}  // namespace sorel::varnu::ui
