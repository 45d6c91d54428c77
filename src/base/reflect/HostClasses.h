#pragma once

#include <string>

namespace sorel::varnu::util {

// The module in which a class is to be looked for. The host's are named "Host.…" but lie in modules of other names.
std::string HostModuleOf(const std::string& assembly, const std::string& className);

}  // namespace sorel::varnu::util
