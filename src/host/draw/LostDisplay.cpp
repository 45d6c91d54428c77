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
Window ours = 0;

void NoteLoss(::Display*, void*) { isLost = true; }

// The usual handler ends the program at a request that came too late, as for the focus of a window that was just
// hidden. But a Wayland desktop that ends may take our window away before its X server goes.
int NoteError(::Display*, XErrorEvent* error) {
    const bool isGone = error->error_code == BadWindow || error->error_code == BadDrawable;
    if (isGone && error->resourceid == ours) isLost = true;
    return 0;
}
#endif

// The library is the one that SDL has loaded.
void* Find(const char* library, const char* function) {
    void* const loaded = dlopen(library, RTLD_LAZY | RTLD_NOLOAD);
    return loaded != nullptr ? dlsym(loaded, function) : nullptr;
}

}  // namespace

void LostDisplay::CatchErrors() {
#ifdef SDL_VIDEO_DRIVER_X11
    if (void* const set = Find("libX11.so.6", "XSetErrorHandler"); set != nullptr)
        reinterpret_cast<decltype(&XSetErrorHandler)>(set)(NoteError);
#endif
}

void LostDisplay::Survive([[maybe_unused]] SDL_Window* window) {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info)) return;
#ifdef SDL_VIDEO_DRIVER_WAYLAND
    if (info.subsystem == SDL_SYSWM_WAYLAND) {
        void* const get = Find("libwayland-client.so.0", "wl_display_get_fd");
        if (get != nullptr) connection = reinterpret_cast<int (*)(wl_display*)>(get)(info.info.wl.display);
    }
#endif
#ifdef SDL_VIDEO_DRIVER_X11
    if (info.subsystem != SDL_SYSWM_X11) return;
    connection = ConnectionNumber(info.info.x11.display);
    ours = info.info.x11.window;
    void* const setExit = Find("libX11.so.6", "XSetIOErrorExitHandler");  // older ones don't know it
    if (setExit == nullptr) return;
    reinterpret_cast<decltype(&XSetIOErrorExitHandler)>(setExit)(info.info.x11.display, NoteLoss, nullptr);
    // The usual one, which is called before, ends the program as well.
    if (void* const set = Find("libX11.so.6", "XSetIOErrorHandler"); set != nullptr)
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
