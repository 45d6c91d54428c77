/*
 * Carries the text, input mode and length limit that a panel gives to the device, and takes the
 * typed text back. The limit is only stored here, not applied to the text.
 */
#pragma once

#include <string>

#include "platform/panel/Component.h"

namespace sorel::varnu::panel {

class TextBox : public Component {
public:
    // What is typed.
    static constexpr int NUMBER = 0;
    static constexpr int ALPHA = 1;
    static constexpr int KANA = 2;

    TextBox(const std::string& text, int columns, int rows, int mode);  // without the text's U+0008

    const std::string& GetText() const { return text_; }
    void SetText(const std::string& text) { text_ = text; }
    int GetInputMode() const { return mode_; }
    // The constructor ignores its mode argument, so a box stays at KANA until this is called.
    void SetInputMode(int mode) { mode_ = mode; }
    int GetMaxLength() const { return maxLength_; }
    void SetMaxLength(int maxLength) { maxLength_ = maxLength; }
    int GetWidth() const { return 240; }
    int GetHeight() const { return 12; }

private:
    std::string text_;
    int columns_;
    int mode_ = KANA;
    int maxLength_ = 0;
};

}  // namespace sorel::varnu::panel
