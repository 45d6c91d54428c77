#pragma once

#include "core/Exception.h"

namespace sorel::varnu::util {

// A resource archive is cut off or damaged.
struct JarFormatException : Exception {
    using Exception::Exception;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::JarFormatException;
}
