/*
 * Checks while compiling that a Flag never turns into a bool by itself.
 */
#include "game/state/lib/Flag.h"

#include <type_traits>

namespace sorel::game {

static_assert(!std::is_convertible_v<Flag, bool>, "0 is yes: if (flag) would lie");

}  // namespace sorel::game
