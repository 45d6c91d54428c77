#pragma once

#include <string>

#include "core/Ref.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {

// A text as it is shown, without a copy: in the player's language, unless it is already.
class ShownText {
public:
    explicit ShownText(const std::string& text)
        : translated_(Language::InternalTranslateEnable ? Language::Translated(text) : nullptr),
          text_(translated_ ? *translated_ : text) {}
    ShownText(const ShownText&) = delete;
    ShownText& operator=(const ShownText&) = delete;

    const std::string& operator*() const { return text_; }

private:
    const Ref<const std::string> translated_;
    const std::string& text_;
};

}  // namespace sorel::varnu::ui
