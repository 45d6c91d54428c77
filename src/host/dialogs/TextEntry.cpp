#include "host/dialogs/TextEntry.h"

#include <SDL.h>

#include <deque>

#include "core/Ref.h"
#include "host/dialogs/Panel.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"

namespace sorel::host {
namespace {

struct State {
    Own<Panel> panel;
    std::deque<std::optional<std::string>> answers;
    std::string text;
    bool isConfirmed = false;
} state;

void End(bool confirmed, const std::string& text) {
    state.isConfirmed = confirmed;
    state.text = text;
    if (!state.panel) return;
    state.panel = nullptr;
    Input::GetInstance().SetReceiver(nullptr);
    SDL_StopTextInput();
}

}  // namespace

void TextEntry::Open(const Request& request) {
    if (!state.answers.empty()) {
        const std::optional<std::string> answer = state.answers.front();
        state.answers.pop_front();
        End(answer.has_value(), answer.value_or(request.text));
        return;
    }
    state.panel = MakeOwn<Panel>(request.title, "", std::vector<std::string>{request.positive, request.negative});
    state.panel->AddField(request.text, request.maxLength);
    Input::GetInstance().SetReceiver(state.panel.Get());
    SDL_StartTextInput();
}

bool TextEntry::IsOpen() {
    if (state.panel && state.panel->Pressed() >= 0) End(state.panel->Pressed() == 0, state.panel->Field()->Text());
    return static_cast<bool>(state.panel);
}

void TextEntry::WaitForEnd() {
    if (!IsOpen()) return;
    if (!Screen::headless) state.panel->Run();
    // Nobody is there to end it, or the window was closed.
    if (IsOpen()) End(Screen::headless, state.panel->Field()->Text());
}

bool TextEntry::IsConfirmed() { return state.isConfirmed; }
std::string TextEntry::Text() { return state.text; }

void TextEntry::Answer(std::optional<std::string> text) { state.answers.push_back(std::move(text)); }

bool TextEntry::Show() {
    if (!IsOpen()) return false;
    state.panel->Show();
    return true;
}

}  // namespace sorel::host
