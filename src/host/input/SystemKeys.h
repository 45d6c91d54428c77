#pragma once

#include <cstdint>

namespace sorel::host {

// The window system's key as a HostKey; NONE for those that the system doesn't know.
int ToHostKey(int32_t systemKey);

}  // namespace sorel::host
