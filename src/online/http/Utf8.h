#pragma once

#include <string_view>

#include "core/Array.h"

namespace sorel {

// A text as the body of a request. JString::New is the way back.
inline Bytes ToUtf8(std::string_view text) { return Bytes(text.begin(), text.end()); }

}  // namespace sorel
