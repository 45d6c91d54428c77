/*
 * Passes web pages, folders and clipboard text to the desktop through SDL and turns its error
 * codes into exceptions.
 */
#include "host/Device.h"

#include <SDL.h>

#include "core/Exception.h"
#include "host/draw/Screen.h"

namespace sorel::host::device {

void OpenUrl(const std::string& url) {
    // Tested before the headless check, so a wrong address throws there too. Capitals in the
    // scheme don't match.
    if (!url.starts_with("http://") && !url.starts_with("https://")) {
        throw ArgumentException("\"" + url + "\" is no web address.");
    }
    if (Screen::headless) return;  // nobody would see the browser
    if (SDL_OpenURL(url.c_str()) != 0) throw IOException(std::string("The browser doesn't open: ") + SDL_GetError());
}

void OpenFolder(const std::string& path) {
    if (Screen::headless) return;
    if (SDL_OpenURL(("file://" + path).c_str()) != 0) throw IOException(path + " doesn't open: " + SDL_GetError());
}

void SetClipboard(const std::string& text) {
    if (SDL_SetClipboardText(text.c_str()) != 0) throw IOException(SDL_GetError());
}

}  // namespace sorel::host::device
