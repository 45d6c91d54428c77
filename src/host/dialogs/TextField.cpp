/*
 * Edits one line of text and keeps ready the strings that show it. The line itself is characters_,
 * with cursor_ as an index into it; what is being composed stays apart in composed_ until Type
 * brings the final text. Each change of text or cursor ends in MakeTexts, so the getters only hand
 * out what was made there.
 */
#include "host/dialogs/TextField.h"

#include <limits>
#include <utility>

#include "core/Text.h"
#include "host/input/HostKey.h"

namespace sorel::host {

TextField::TextField(std::string_view text, int maxLength)
    : characters_(text::Decode(text)),
      cursor_(characters_.size()),
      maxLength_(maxLength > 0 ? static_cast<size_t>(maxLength) : std::numeric_limits<size_t>::max()) {
    MakeTexts();
}

bool TextField::DropMarked() {
    if (!std::exchange(isMarked_, false)) return false;
    characters_.clear();
    cursor_ = 0;
    return true;
}

void TextField::Type(std::string_view text) {
    DropMarked();
    composed_.clear();
    for (char32_t character : text::Decode(text)) {
        if (characters_.size() >= maxLength_) break;
        // Skipped and not made a blank, so a line end of carriage return and line feed gives one
        // blank and not two.
        if (character == '\r') continue;
        if (character < ' ') character = ' ';
        characters_.insert(cursor_++, 1, character);
    }
    MakeTexts();
}

void TextField::Compose(std::string_view text) {
    // An empty composition leaves the mark alone, as there is nothing yet to take the line's
    // place.
    if (!text.empty()) DropMarked();
    composed_ = text;
    MakeTexts();
}

bool TextField::KeyDown(int key) {
    if (!Edit(key)) return false;
    isMarked_ = false;
    MakeTexts();
    return true;
}

bool TextField::Edit(int key) {
    if ((key == HostKey::BACKSPACE || key == HostKey::DELETE) && DropMarked()) return true;
    switch (key) {
        case HostKey::BACKSPACE:
            if (cursor_ > 0) characters_.erase(--cursor_, 1);
            return true;
        case HostKey::DELETE:
            // At the end of the line this removes nothing: erase accepts a position equal to the
            // size.
            characters_.erase(cursor_, 1);
            return true;
        case HostKey::LEFT:
            if (cursor_ > 0) cursor_--;
            return true;
        case HostKey::RIGHT:
            if (cursor_ < characters_.size()) cursor_++;
            return true;
        case HostKey::HOME:
            cursor_ = 0;
            return true;
        case HostKey::END:
            cursor_ = characters_.size();
            return true;
        default:
            return false;
    }
}

void TextField::MakeTexts() {
    text_ = text::Encode(characters_);
    // Both places count bytes of shown_ and not characters. For "abc" with cursor_ 2 and "xy"
    // being composed, composedAt_ is 2, cursorAt_ is 4 and shown_ is "abxyc".
    composedAt_ = text::Encode(std::u32string_view(characters_).substr(0, cursor_)).size();
    cursorAt_ = composedAt_ + composed_.size();
    shown_ = text_;
    shown_.insert(composedAt_, composed_);
}

}  // namespace sorel::host
