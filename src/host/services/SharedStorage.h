#pragma once

#include <string>

#include "host/Files.h"

namespace sorel::host {

// The device's storage that other applications read too: where screenshots go.
struct SharedStorage {
    static std::string PathOf(const std::string& name) { return Files::Root() + "/sd/pemberlow/" + name; }
};

}  // namespace sorel::host
