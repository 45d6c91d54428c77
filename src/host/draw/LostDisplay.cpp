#include "host/draw/LostDisplay.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <dlfcn.h>
#include <poll.h>

#include <atomic>

namespace sorel::host {
namespace {

std::atomic<bool> isLost = false;
int connection = -1;

#ifdef SDL_VIDEO_DRIVER_X11
void NoteLoss(::Display*, void*) { isLost = true; }
#endif

}  // namespace

// The library is the one that SDL has loaded; older ones don't know the first function.
void LostDisplay::Survive([[maybe_unused]] SDL_Window* window) {
#ifdef SDL_VIDEO_DRIVER_X11
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
    connection = ConnectionNumber(info.info.x11.display);
    void* const library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
    void* const setExit = library != nullptr ? dlsym(library, "XSetIOErrorExitHandler") : nullptr;
    if (setExit == nullptr) return;
    reinterpret_cast<decltype(&XSetIOErrorExitHandler)>(setExit)(info.info.x11.display, NoteLoss, nullptr);
    // The usual one, which is called before, ends the program as well.
    if (void* const set = dlsym(library, "XSetIOErrorHandler"); set != nullptr)
        reinterpret_cast<decltype(&XSetIOErrorHandler)>(set)([](::Display*) { return 0; });
#endif
}

// SDL has connections of its own, too, that would still end the program: the loop asks here before it asks SDL.
bool LostDisplay::IsLost() {
    pollfd server{connection, 0, 0};
    if (connection >= 0 && poll(&server, 1, 0) > 0) isLost = true;
    return isLost;
}

}  // namespace sorel::host
