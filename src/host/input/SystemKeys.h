#pragma once

#include <cstdint>

namespace sorel::host {

// The window system's key as a HostKey, and by its place on the keyboard where the layout has no Latin letters. NONE
// for those that the system doesn't know.
int ToHostKey(int32_t systemKey, int place);

}  // namespace sorel::host
