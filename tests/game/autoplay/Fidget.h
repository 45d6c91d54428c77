#pragma once

#include <random>
#include <set>

#include "game/autoplay/Hands.h"

namespace sorel::game::play {

// Input without sense: keys, fingers and the mouse, anywhere and at any speed. It has a chance of its own.
class Fidget {
public:
    Fidget(Hands& hands, int seed);

    void For(int frames);  // fewer when the program ends. Nothing is held afterwards
    void ResizeWindow();
    int Below(int count) { return static_cast<int>(chance_() % static_cast<unsigned>(count)); }
    bool OneIn(int count) { return Below(count) == 0; }

private:
    struct Spot {
        float x, y;
    };

    void Act();
    int AnyKey();
    Spot AnySpot();
    Spot AnyTouchArea();
    void ClickKey();
    void ToggleKey();
    void Tap();
    void Drag();
    void ToggleFinger();
    void Pinch();
    void UseMouse();
    void Type();
    void LoseFocus();
    void LetGo();
    void PutFinger(int finger, Spot spot);
    void LiftFinger(int finger);

    Hands& hands_;
    std::mt19937 chance_;
    std::set<int> keys_, fingers_;  // that are down
};

}  // namespace sorel::game::play
