#include "host/dialogs/TextField.h"

#include <limits>

#include "core/Text.h"
#include "host/input/HostKey.h"

namespace sorel::host {

TextField::TextField(std::string_view text, int maxLength)
    : text_(text::Decode(text)),
      cursor_(text_.size()),
      maxLength_(maxLength > 0 ? static_cast<size_t>(maxLength) : std::numeric_limits<size_t>::max()) {}

void TextField::Type(std::string_view text) {
    composed_.clear();
    for (char32_t character : text::Decode(text)) {
        if (text_.size() >= maxLength_) return;
        if (character == '\r') continue;
        if (character < ' ') character = ' ';
        text_.insert(cursor_++, 1, character);
    }
}

void TextField::Compose(std::string_view text) { composed_ = text; }

bool TextField::KeyDown(int key) {
    switch (key) {
        case HostKey::BACKSPACE:
            if (cursor_ > 0) text_.erase(--cursor_, 1);
            return true;
        case HostKey::DELETE:
            text_.erase(cursor_, 1);
            return true;
        case HostKey::LEFT:
            if (cursor_ > 0) cursor_--;
            return true;
        case HostKey::RIGHT:
            if (cursor_ < text_.size()) cursor_++;
            return true;
        case HostKey::HOME:
            cursor_ = 0;
            return true;
        case HostKey::END:
            cursor_ = text_.size();
            return true;
        default:
            return false;
    }
}

std::string TextField::Text() const { return text::Encode(text_); }
std::string TextField::BeforeCursor() const { return text::Encode(std::u32string_view(text_).substr(0, cursor_)); }

}  // namespace sorel::host
