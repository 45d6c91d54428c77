/*
 * Answers message boxes, either by itself or through a Panel that holds the caller. Show tries its
 * sources in a fixed order: a scripted answer, the exception for an unexpected box, the refusal
 * after the window was closed, the default of a headless run, and only then a real panel. What it
 * goes by lies in the one state below, which the small setters change.
 */
#include "host/dialogs/Dialogs.h"

#include <deque>

#include "core/Exception.h"
#include "host/dialogs/Panel.h"
#include "host/draw/Screen.h"

namespace sorel::host {
namespace {

struct State {
    std::deque<int> answers;
    bool expectsNone = false;
    bool isClosed = false;
    bool isJapanese = true;
} state;

std::vector<std::string> Split(const std::string& labels) {
    std::vector<std::string> texts;
    // Empty labels are kept: "A,,B" gives three texts and "A," two, the last one empty. That is
    // why the loop still runs at begin == size(); an end at size() then moves begin past it.
    for (size_t begin = 0, end; begin <= labels.size(); begin = end + 1) {
        end = std::min(labels.find(',', begin), labels.size());
        texts.push_back(labels.substr(begin, end - begin));
    }
    return texts;
}

int Refusal(int type) { return type == Dialogs::YES_NO ? Dialogs::NO : Dialogs::CANCEL; }

}  // namespace

int Dialogs::Show(int type, const std::string& title, const std::string& message, const std::string& buttons) {
    if (!state.answers.empty()) {
        const int answer = state.answers.front();
        state.answers.pop_front();
        return answer;
    }
    if (state.expectsNone) throw InvalidOperationException("Unexpected dialog: " + title + ": " + message);
    if (state.isClosed) return Refusal(type);
    if (Screen::headless) return type < YES_NO ? static_cast<int>(OK) : Refusal(type);

    std::vector<std::string> labels;
    std::vector<int> results = {OK};
    if (type == YES_NO || type == YES_NO_CANCEL) {
        labels = state.isJapanese ? std::vector<std::string>{"はい", "いいえ", "中止"}
                                  : std::vector<std::string>{"Yes", "No", "Cancel"};
        results = {YES, NO, CANCEL};
        if (type == YES_NO) results.pop_back();
    } else {
        labels = {"OK"};
    }
    if (!buttons.empty()) labels = Split(buttons);
    // Labels beyond the results are cut, such as the third usual one for YES_NO, and absent ones
    // become empty, so label i always belongs to result i.
    labels.resize(results.size());
    Panel panel(title, message, labels);
    // Escape opens the question whether to quit, and the next Enter is often meant for the game.
    if (type == YES_NO && buttons.empty()) panel.Mark(1);
    panel.Run();
    // Run can come back with nothing pressed, which counts as a refusal.
    return panel.Pressed() < 0 ? Refusal(type) : results[static_cast<size_t>(panel.Pressed())];
}

void Dialogs::Answer(std::vector<int> buttons) {
    state.answers.insert(state.answers.end(), buttons.begin(), buttons.end());
}

void Dialogs::ExpectNone() { state.expectsNone = true; }
void Dialogs::Close() { state.isClosed = true; }
bool Dialogs::IsClosed() { return state.isClosed; }
void Dialogs::SetJapanese(bool japanese) { state.isJapanese = japanese; }
bool Dialogs::IsJapanese() { return state.isJapanese; }

}  // namespace sorel::host
