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

    std::string Text() const;
    std::string BeforeCursor() const;
    const std::string& Composed() const { return composed_; }

private:
    std::u32string text_;
    size_t cursor_;
    size_t maxLength_;
    std::string composed_;
};

}  // namespace sorel::host
