#pragma once

#include <string>
#include <string_view>

namespace sorel::host {

// A line of text that is being edited.
class TextField {
public:
    explicit TextField(std::string_view text, int maxLength);  // characters; no limit when 0 or less

    void Type(std::string_view text);  // where the cursor stands; line feeds become blanks
    void Compose(std::string_view text);
    bool KeyDown(int key);  // whether it is one of the field's

    // While the line is marked, what is typed takes its place, and Backspace removes it whole.
    void Mark(bool marked) { isMarked_ = marked; }
    bool IsMarked() const { return isMarked_; }

    const std::string& Text() const { return text_; }

    // The line as it is shown: with what is being composed, and the cursor behind that.
    const std::string& Shown() const { return shown_; }
    std::string_view BeforeComposed() const { return std::string_view(shown_).substr(0, composedAt_); }
    std::string_view BeforeCursor() const { return std::string_view(shown_).substr(0, cursorAt_); }
    bool IsComposing() const { return cursorAt_ > composedAt_; }

private:
    bool Edit(int key);
    bool DropMarked();
    void MakeTexts();

    std::u32string characters_;
    size_t cursor_;  // in characters_
    size_t maxLength_;
    std::string composed_;
    bool isMarked_ = false;

    // Made when something changes, and not in each frame.
    std::string text_, shown_;
    size_t composedAt_, cursorAt_;
};

}  // namespace sorel::host
