/*
 * Translates the label first as text, then as a soft label.
 */
#include "platform/panel/Button.h"

#include "text/language/Language.h"

namespace sorel::varnu::panel {

Button::Button(const std::string& label) : label_(Language::TranslateSoftLabel(Language::TranslateText(label))) {}

}  // namespace sorel::varnu::panel
