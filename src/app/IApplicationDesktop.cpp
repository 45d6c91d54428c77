/*
 * Answers desktop questions for the application: where the mouse cursor is, which developer
 * switches are on, and how a folder is copied. The switches are preferences that hold the word
 * "on". They count only in the editor; outside it the meta key is enabled and the other two are
 * off.
 */
#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "base/value/Point.h"
#include "host/Files.h"
#include "host/Preferences.h"

namespace sorel::varnu::ui {
namespace {

Point mouseCursor_ = Point::Null;

bool IsSwitchedOn(const char* key, const char* usual) {
    return host::Preferences::GetInstance().GetString(key, usual) == "on";
}

}  // namespace

Point IApplication::GetMouseCursor() {
    const bool used = Config::APPLI_TYPE == Config::APPLITYPE_STEAM &&
                      Canvas::GetInstance().GetCurrentInputDevice() == InputDevices::Mouse;
    return used ? mouseCursor_ : Point::Null;
}

void IApplication::SetMouseCursor(const Point& position) { mouseCursor_ = position; }

bool IApplication::IsPaintModeEnable() {
    if (!Config::HOST_EDITOR) return false;
    // The static keeps the first answer, so a changed preference shows only after a restart. The
    // two switches below are read anew when asked.
    static const bool on = IsSwitchedOn("DEVCMD_PAINTMODE", "off");
    return on;
}

bool IApplication::IsMetaKeyEnable() { return !Config::HOST_EDITOR || IsSwitchedOn("DEVCMD_METAKEY", "on"); }
bool IApplication::IsTimeSkipEnable() { return Config::HOST_EDITOR && IsSwitchedOn("DEVCMD_TIMESKIP", "on"); }

void IApplication::CopyDirectory(const std::string& src, const std::string& dst) {
    if (host::Files::IsFolder(src)) host::Files::CopyFolder(src, dst);
}

}  // namespace sorel::varnu::ui
