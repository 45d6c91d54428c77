#pragma once

#include <cstdint>

namespace sorel::varnu::ui {

// What a controller's button does when it is held for a while: on the title screen the left shoulder opens the support
// form. In development the lower shoulders stand for the keys 0 and 4.
class HeldButtons {
public:
    bool Update();  // once a frame; true when it opened a form, which ends the update

private:
    bool HeldFor(int64_t millis);
    void UpdateDevelopment(bool mainScreen, bool held);

    int64_t since_ = 0;  // 0: nothing is held
};

}  // namespace sorel::varnu::ui
