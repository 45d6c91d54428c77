#pragma once

#include "core/Exception.h"

namespace sorel::varnu::util {

// A stored record is damaged: its checksum doesn't match.
struct IllegalFileException : IOException {
    using IOException::IOException;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::IllegalFileException;
}
