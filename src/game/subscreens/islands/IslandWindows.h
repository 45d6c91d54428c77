#pragma once

#include <functional>

#include "graphics/Graphics.h"

// The parts that the windows about islands and investments share.
namespace sorel::game {

class Island;

// The box of a window of the usual size, with a picture at its left, room for figures at its right and a message below.
void DrawIslandCard(Graphics& g, const std::function<void()>& drawPicture);

// A pip for each step of one kind of investment; the first `done` are filled.
void DrawInvestSteps(Graphics& g, const Island& island, int kind, int done, int x, int y);

inline constexpr int HELI_OUT_OF_SIGHT = 80;  // the lift at which the money helicopter has left the picture

// Turns the money helicopter's rotor on by a frame, when time is a multiple of `every`.
void SpinRotor(int& frame, int time = 0, int every = 1);

}  // namespace sorel::game
