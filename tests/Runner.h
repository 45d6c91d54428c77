#pragma once

#include <string>
#include <vector>

namespace sorel {

// Runs each of these tests in a process of its own, JOBS (or one a core) at a time, and shows what the failed ones
// printed. Gives the exit code.
int RunEachInAChild(const std::vector<std::string>& names);

}  // namespace sorel
