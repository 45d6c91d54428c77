#pragma once

#include "game/state/data/Research.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

enum : int { RESEARCH_STEP_MAIN_SELECT, RESEARCH_STEP_CONTENTS, RESEARCH_STEP_NUM_INPUT, RESEARCH_STEP_START };
enum : int { RESEARCH_FOCUS_AMOUNT, RESEARCH_FOCUS_INVEST };
constexpr int RESEARCH_SHOW_MAX = 6;
constexpr int RESEARCH_EDGING = 80;  // a fast start and a gentle end, for all that moves

// The research screen's words for the form's fields.
inline Vector<Ptr<Research>>& Projects(SubForm& form) { return form.ary1_.As<Ptr<Research>>(); }
inline Research& ChosenProject(SubForm& form) { return *Projects(form)[form.select_]; }
inline int& WoodToInvest(SubForm& form) { return form.value1_; }

// The scene after an investment: the wood waits, rises and blinks, then the assistant promises his best.
struct ResearchStart {
    enum Phase { WAIT, RISE, BLINK, PROMISE };
    static constexpr int FRAMES = 20;
    Phase phase = WAIT;
    int frame = 0;
    int rise = 0;
};

inline bool CanStart(const Research& research) { return research.CheckStart() == Research::CHECK_STATE_OK; }

// It stands in the list of projects.
inline bool IsListed(const Research& research) {
    return research.IsFind() && (CanStart(research) || research.endBreak_ != YES);
}

// One reward of a step, a row of its findScript_.
void DrawFindResearchBox(Graphics& g, const Array<int>& reward, int x, int y, bool flash, bool arrow);

}  // namespace sorel::game
