/*
 * An exception that carries no message and reports status -1.
 */
#pragma once

#include "core/Exception.h"

namespace sorel::varnu::io {

struct ConnectionException : Exception {
    ConnectionException() = default;
    int GetStatus() const { return -1; }
};

}  // namespace sorel::varnu::io
