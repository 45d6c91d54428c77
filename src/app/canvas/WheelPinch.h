#pragma once

#include <cstdint>

namespace sorel::varnu::ui {

class Canvas;

// Two fingers that the wheel and the zoom keys play: they go down at the first step, spread or close with each one, and
// the second is lifted half a second after the last.
class WheelPinch {
public:
    explicit WheelPinch(Canvas& canvas) : canvas_(canvas) {}

    void Update(float zoom, bool isWheel);  // once a frame; below 0 spreads the fingers, less than half a step is none
    void Turn(float wheel);                 // the wheel of a desktop host
    void GiveWay();                         // real fingers came: these two are gone, without an event

private:
    void Begin(int x0, int x1);
    void Spread(float pixels, bool isWheel);
    void Send(int action, bool isWheel = false);

    Canvas& canvas_;
    bool runs_ = false;
    float x0_ = 0, x1_ = 0, y_ = 0;
    int64_t lastMove_ = 0;
};

}  // namespace sorel::varnu::ui
