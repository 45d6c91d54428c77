#pragma once

#include <string>
#include <utility>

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

// While one of these lives, Hindi is taken to be in the codes of its font already: a second conversion would spoil it.
class [[nodiscard]] ConvertedTexts {
public:
    ConvertedTexts() : before_(std::exchange(Language::UnicodeToChanakyaEnable, false)) {}
    ~ConvertedTexts() { Language::UnicodeToChanakyaEnable = before_; }
    ConvertedTexts(const ConvertedTexts&) = delete;
    ConvertedTexts& operator=(const ConvertedTexts&) = delete;

private:
    const bool before_;
};

}  // namespace sorel::varnu::ui
