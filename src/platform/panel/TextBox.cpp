/*
 * Erases each U+0008 from the starting text; SetText stores its text unchanged.
 */
#include "platform/panel/TextBox.h"

namespace sorel::varnu::panel {

TextBox::TextBox(const std::string& text, int columns, int /*rows*/, int /*mode*/) : text_(text), columns_(columns) {
    std::erase(text_, '\b');
}

}  // namespace sorel::varnu::panel
