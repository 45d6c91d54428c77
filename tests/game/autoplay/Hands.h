#pragma once

#include "app/canvas/Keys.h"
#include "game/autoplay/Sitting.h"

namespace sorel::game::play {

// The player's only way into the game: the host's keyboard and its touch screen.
class Hands {
public:
    explicit Hands(Sitting& played) : sitting(played), diary(played.diary) {}

    void Wait(int frames = 1) { sitting.Frame(frames); }
    static bool MayPress();  // keys rest for a moment when a message has closed
    void Press(Keys key);    // once it may: down for a frame, and up for one
    void Hold(Keys key);     // until it is released; no frame passes
    void Release(Keys key);
    void Tap(int x, int y);           // once it may, in the units of the game view
    bool TapArea(int id, int value);  // false when the last picture has no such touch area

    Sitting& sitting;
    Diary& diary;
};

}  // namespace sorel::game::play
