#pragma once

#include <functional>
#include <stdexcept>

#include "game/autoplay/Hands.h"
#include "game/autoplay/Sight.h"

// Finding one's way through screens. A talk, a report or a battle may come between any two keys; these calls answer it
// and go on.
namespace sorel::game::play {

// An errand can't go on, since its screen has closed or never came. It is no failure: the player tries again later.
struct Interrupted : std::runtime_error {
    using runtime_error::runtime_error;
};

void Answer(Hands& hands);          // one key for what is on top: reads on, fights, declines, or backs out
void ReturnToIsland(Hands& hands);  // until the island runs, with nothing above it
void ReturnTo(Hands& hands, const Ref<FormBase>& form);
Ref<SubForm> Await(Hands& hands, int type);  // answers what lies above it

// Presses the key on that form until it has had its effect.
void PressUntil(Hands& hands, const Ref<FormBase>& form, Keys key, const std::function<bool()>& done);
void MoveInList(Hands& hands, const Ref<SubForm>& list, int row);  // its select_, by the shorter way
void AnswerDialog(Hands& hands, int button);                       // of the dialog that is about to open

void ChooseEntry(Hands& hands, int menuType, int entry);
void OpenMainMenu(Hands& hands, int entry);
Ref<SubForm> OpenScreen(Hands& hands, int mainEntry, int entry, int type);  // through a sub-menu

}  // namespace sorel::game::play
