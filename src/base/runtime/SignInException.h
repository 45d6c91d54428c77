#pragma once

#include "core/Exception.h"

namespace sorel::varnu::util {

// Start-up needs a sign-in that failed. The error screen shows its message alone.
struct SignInException : IOException {
    using IOException::IOException;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::SignInException;
}
