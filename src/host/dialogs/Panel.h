#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "host/dialogs/TextField.h"
#include "host/draw/TextStyle.h"
#include "host/input/InputReceiver.h"

namespace sorel::host {

// A box in the middle of the screen with a title, a message, perhaps a text field, and buttons. Enter presses the
// marked button, at first the first one, and Escape the last; the arrows and Tab move the mark.
class Panel : public InputReceiver {
public:
    Panel(std::string title, const std::string& message, std::vector<std::string> buttons);
    void AddField(std::string_view text, int maxLength);
    void Mark(int button) { marked_ = button; }

    int Pressed() const { return pressed_; }  // the number of the button, -1 before
    const std::optional<TextField>& Field() const { return field_; }

    void Draw() const;
    void Show() const;  // over the last finished picture
    // Shows it until a button is pressed or the window is closed. No pass of the application runs meanwhile.
    void Run();

    void KeyDown(int key, bool repeated) override;
    void Type(std::string_view text) override;
    void Compose(std::string_view text) override;
    void Press(float x, float y) override;
    void Move(float x, float y) override;
    void Release() override;

private:
    struct Box {
        float x, y, width, height;
        bool Has(float px, float py) const { return px >= x && px < x + width && py >= y && py < y + height; }
    };

    bool HasJustOpened() const;
    void LayOut();
    void DrawField() const;
    TextStyle TitleStyle() const;

    std::string title_;
    std::string message_;
    std::vector<std::string> buttons_;
    std::optional<TextField> field_;

    float scale_ = 1;
    int titleSize_ = 0;
    int textSize_ = 0;
    int buttonSize_ = 0;
    std::vector<std::string> lines_;
    Box box_{};
    Box fieldBox_{};
    std::vector<Box> buttonBoxes_;
    float linesTop_ = 0;

    const int64_t opened_;  // milliseconds of the steady clock
    bool isHeld_ = false;
    int touched_ = -1;  // the button under the finger
    int marked_ = 0;
    int pressed_ = -1;
};

}  // namespace sorel::host
