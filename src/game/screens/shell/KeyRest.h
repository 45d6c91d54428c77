#pragma once

#include <array>

#include "app/form/FormBase.h"
#include "app/touch/TouchEvent.h"
#include "core/Ref.h"

namespace sorel::game {

// Who presses once too often means what was there a moment ago. So a press or click counts for nothing within a quarter
// of a second after the last one that counted, within half a second after a window has come up that no press has opened
// (a second in a battle), and within a second after a battle. Where select would spend something or answer a question
// at once, it waits a second, unless an arrow or the pointer has chosen. No press prolongs a rest, arrows always count,
// and "Menu" does but for that quarter of a second.
class KeyRest {
public:
    static KeyRest& GetInstance();

    void ReadKeys();                                               // in each frame: takes away those that don't count
    bool DoKeysCount();                                            // all of them
    bool DoesClickCount(const varnu::surface::TouchEvent& event);  // asked for each one; where the press began decides
    void Choose();    // by a click whose second half may be meant: a double click on a plot builds there
    bool MayLeave();  // the island or the game, by the back key: two seconds after the last press or window

private:
    void Watch();
    bool DoesPressCount(int key) const;
    static bool OpensMenu(int key);

    // In frames, so that what holds the game up ends no rest.
    int counted_ = 0, acted_ = 0, changed_ = 0, restEnd_ = 0, selectEnd_ = 0;
    Weak<FormBase> top_;
    bool wasBattle_ = false, spends_ = false;
    bool isClicking_ = false, clickCounts_ = true;
    std::array<int, 2> clicked_{};  // pixels of the screen
};

}  // namespace sorel::game
