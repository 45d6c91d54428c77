#pragma once

#include <functional>
#include <string>

#include "game/MainPanel.h"
#include "game/subscreens/SubForm.h"

// What the three small support screens share: inquiry, decoder and recovery.
namespace sorel::game::inquiry {

enum : int { FIELD_LINE = 0, FIELD_TEXT = 1 };  // value1_: the focus

// The window with a field of one line and a large one below. An empty line shows its prompt in red.
void DrawFields(SubForm& form, Graphics& g, std::string_view title, std::string_view label, const std::string& line,
                std::string_view prompt);

// Shown while the worker runs, with dots that count with frame_.
void DrawWaiting(SubForm& form, Graphics& g, std::string_view text);
void CountDots(SubForm& form);

// The answer comes later, and not at all when the player goes back.
using OnText = std::function<void(SubForm& form, const std::string& text)>;
void OpenPanel(SubForm& form, MainPanel& panel, OnText onText);

bool Ask(SubForm& form, const std::string& question);  // yes or no, in dialog_

}  // namespace sorel::game::inquiry
