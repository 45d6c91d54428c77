/*
 * Keeps the one text entry of the program: a Panel with a field, or a scripted answer in its
 * place. Open starts it. A pressed button only leaves its number in the panel until IsOpen is
 * asked, which then calls End to store the outcome and let the panel go. IsConfirmed and Text
 * therefore hold the new outcome only once IsOpen has returned false.
 */
#include "host/dialogs/TextEntry.h"

#include <SDL.h>

#include <deque>

#include "core/Ref.h"
#include "host/dialogs/Panel.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"

namespace sorel::host {
namespace {

struct Entry {
    Own<Panel> panel;
    std::deque<std::optional<std::string>> answers;
    std::string text;
    bool isConfirmed = false;
} entry;

void End(bool confirmed, const std::string& text) {
    entry.isConfirmed = confirmed;
    // The text can refer into the panel's own field, so it is copied before the panel is released.
    entry.text = text;
    if (!entry.panel) return;
    entry.panel = nullptr;
    Input::GetInstance().SetReceiver(nullptr);
    SDL_StopTextInput();
}

}  // namespace

void TextEntry::Open(const Request& request) {
    if (!entry.answers.empty()) {
        const std::optional<std::string> answer = entry.answers.front();
        entry.answers.pop_front();
        // An answer of none counts as not confirmed and keeps the text of the request.
        End(answer.has_value(), answer.value_or(request.text));
        return;
    }
    entry.panel = MakeOwn<Panel>(request.title, "", std::vector<std::string>{request.positive, request.negative});
    entry.panel->AddField(request.text, request.maxLength);
    Input::GetInstance().SetReceiver(entry.panel.Get());
    SDL_StartTextInput();
}

bool TextEntry::IsOpen() {
    if (entry.panel && entry.panel->Pressed() >= 0) End(entry.panel->Pressed() == 0, entry.panel->Field()->Text());
    return static_cast<bool>(entry.panel);
}

void TextEntry::WaitForEnd() {
    if (!IsOpen()) return;
    if (!Screen::headless) entry.panel->Run();
    // Nobody is there to end it, or the window was closed.
    if (IsOpen()) End(Screen::headless, entry.panel->Field()->Text());
}

bool TextEntry::IsConfirmed() { return entry.isConfirmed; }
std::string TextEntry::Text() { return entry.text; }

void TextEntry::Answer(std::optional<std::string> text) { entry.answers.push_back(std::move(text)); }

bool TextEntry::Show() {
    if (!IsOpen()) return false;
    entry.panel->Show();
    return true;
}

}  // namespace sorel::host
