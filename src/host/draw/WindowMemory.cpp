/*
 * Chooses the size of the first window and stores the one at which it later comes to rest.
 * FirstWindow starts from the preferences or a share of the desktop, lets the settings override
 * that and caps it to the desktop. Watch compares the window with the last size seen and writes
 * the preferences once it has stayed the same for ten calls. FirstWindow has to run first, as it
 * sets the state against which Watch compares.
 */
#include "host/draw/WindowMemory.h"

#include <SDL.h>

#include <algorithm>

#include "host/Preferences.h"
#include "host/Settings.h"
#include "host/draw/PictureSize.h"

namespace sorel::host {
namespace {

constexpr const char* WIDTH = "window-width";
constexpr const char* HEIGHT = "window-height";
constexpr const char* MAXIMISED = "window-maximised";

// A window that is being maximised has its new size before it says so.
constexpr int FRAMES_AT_REST = 10;

WindowMemory::Window Remembered(const SDL_Rect& desktop) {
    Preferences& kept = Preferences::GetInstance();
    const WindowMemory::Window window{kept.GetInt(WIDTH), kept.GetInt(HEIGHT), kept.GetInt(MAXIMISED) != 0};
    const bool fits = window.width > 0 && window.height > 0 && window.width <= desktop.w && window.height <= desktop.h;
    // A desktop of 1920 by 1080 gives 1728 by 972. The maximised flag survives even when the
    // stored size doesn't fit.
    return fits ? window : WindowMemory::Window{desktop.w * 9 / 10, desktop.h * 9 / 10, window.isMaximised};
}

// The full screen of an X11 window manager has no flag.
bool FillsDisplay(SDL_Window* window, const WindowMemory::Window& size) {
    SDL_Rect display{};
    return SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(window), &display) == 0 && size.width >= display.w &&
           size.height >= display.h;
}

}  // namespace

WindowMemory::Window WindowMemory::FirstWindow(bool hasDesktop) {
    SDL_Rect desktop{};
    const bool isKnown = hasDesktop && SDL_GetDisplayUsableBounds(0, &desktop) == 0;
    Window window = isKnown ? Remembered(desktop) : Window{PictureSize().width, PictureSize().height};
    const auto set = [&](int& side, const char* setting) {
        if (Settings::Get(setting).empty()) return;
        side = Settings::GetInt(setting);
        // Either setting alone is enough to open the window unmaximised, as its size would
        // otherwise not show.
        window.isMaximised = false;
    };
    set(window.width, WIDTH);
    set(window.height, HEIGHT);
    if (isKnown) {
        window.width = std::min(window.width, desktop.w);
        window.height = std::min(window.height, desktop.h);
    }
    framesSeen_ = FRAMES_AT_REST;  // so far the player has changed nothing
    return seen_ = window;
}

void WindowMemory::Watch(SDL_Window* window) {
    constexpr Uint32 HIDDEN = SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN;
    constexpr Uint32 MAXIMISED_FLAGS = SDL_WINDOW_MAXIMIZED | SDL_WINDOW_FULLSCREEN;
    const Uint32 flags = SDL_GetWindowFlags(window);
    // Neither seen_ nor the count moves meanwhile, so hiding a window and bringing it back is no
    // change.
    if ((flags & HIDDEN) != 0) return;
    Window now{.isMaximised = (flags & MAXIMISED_FLAGS) != 0};
    SDL_GetWindowSize(window, &now.width, &now.height);
    if (now != seen_) {
        seen_ = now;
        framesSeen_ = 0;
    } else if (framesSeen_ < FRAMES_AT_REST && ++framesSeen_ == FRAMES_AT_REST) {
        Preferences& kept = Preferences::GetInstance();
        const bool isLarge = now.isMaximised || FillsDisplay(window, now);
        kept.SetInt(MAXIMISED, isLarge ? 1 : 0);
        // The stored width and height stay those of the smaller window, to which a maximised one
        // goes back.
        if (isLarge) return;
        kept.SetInt(WIDTH, now.width);
        kept.SetInt(HEIGHT, now.height);
    }
}

}  // namespace sorel::host
