/*
 * Translates the text once, when the label is built.
 */
#include "platform/panel/Label.h"

#include "text/language/Language.h"

namespace sorel::varnu::panel {

Label::Label(const std::string& text) : text_(Language::TranslateText(text)) {}

}  // namespace sorel::varnu::panel
