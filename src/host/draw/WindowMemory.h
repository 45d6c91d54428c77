#pragma once

struct SDL_Window;

namespace sorel::host {

// How large the window opens: as the settings say, else as the player left it, else as most of the desktop.
class WindowMemory {
public:
    struct Window {
        int width = 0, height = 0;
        bool isMaximised = false;  // the size is then the one that it goes back to
        bool operator==(const Window&) const = default;
    };

    Window FirstWindow(bool hasDesktop);
    void Watch(SDL_Window* window);  // in every frame

private:
    Window seen_;
    int framesSeen_ = 0;
};

}  // namespace sorel::host
