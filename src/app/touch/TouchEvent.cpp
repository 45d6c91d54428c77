/*
 * Turns events into text that names the type and, if there is an area, its id and value.
 */
#include "app/touch/TouchEvent.h"

#include <fmt/format.h>

#include "app/touch/TouchComponent.h"

namespace sorel::varnu::surface {
namespace {

// Indexed by the type, so the order must follow the constants from TYPE_DOWN, 0, to TYPE_CANCEL,
// 10.
constexpr const char* NAMES[] = {"TYPE_DOWN",      "TYPE_UP",        "TYPE_ENTER", "TYPE_LEAVE",
                                 "TYPE_MOVE",      "TYPE_CLICK",     "TYPE_LOST",  "TYPE_DRAG",
                                 "TYPE_GRID_DRAG", "TYPE_CELL_DRAG", "TYPE_CANCEL"};

std::string Name(int type) {
    if (type >= 0 && type <= TouchEvent::TYPE_CANCEL) return NAMES[type];
    // Types outside the table other than TYPE_ON show their number, such as NONE[11].
    return type == TouchEvent::TYPE_ON ? "TYPE_ON" : fmt::format("NONE[{}]", type);
}

}  // namespace

std::string TouchEvent::ToString() const {
    if (!component) return fmt::format("TouchEvent:{}:component=", Name(type));
    return fmt::format("TouchEvent:{} ({},{})", Name(type), component->id, component->value);
}

}  // namespace sorel::varnu::surface
