#pragma once

struct SDL_Window;

namespace sorel::host {

// When the X server goes, its library would end the program on the spot, and the game in play with it; when a Wayland
// server goes, the library that draws the window's frame may wait for it for ever. Instead the loop ends, as by a
// signal.
class LostDisplay {
public:
    static void CatchErrors();  // before the window: without a driver the X library would end the program there
    static void Survive(SDL_Window* window);
    static bool IsLost();  // nothing may be shown any more, and the window not even be closed
};

}  // namespace sorel::host
