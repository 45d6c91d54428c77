#pragma once

#include <string>

namespace sorel::varnu::ui {

// Why the game couldn't be saved before its end, for the question whether to quit. Empty when nothing failed.
inline std::string unsavedReason;

}  // namespace sorel::varnu::ui
