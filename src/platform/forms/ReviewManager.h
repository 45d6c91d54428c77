#pragma once

namespace sorel::varnu::ui {

// Asks the player once, ever, to review the game in the store. The game starts it and updates it in every frame.
class ReviewManager {
public:
    enum { STATE_NONE, STATE_START, STATE_SHOW, STATE_FINISH };
    static constexpr int DEFAULT_WAIT = 0;  // after a restart
    static constexpr const char* PREF_STATE = "@REVIEW_MANAGER_STATE";
    static constexpr const char* PREF_FRAME = "@REVIEW_MANAGER_WAIT";

    static void Start(int wait);  // frames; -1 shows the form at once
    static bool Update();         // true when it pushed the form
    static void Reset();
    static bool IsFinish();

    static void ChangeState(int state, int frame);
    static void Show();
    static void Initialize();
    static void Save();
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::ReviewManager;
}
