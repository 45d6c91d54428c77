#pragma once

#include "core/Exception.h"

namespace sorel::java::io {

// Data ended before a record was complete.
struct EOFException : EndOfStreamException {
    using EndOfStreamException::EndOfStreamException;
};

}  // namespace sorel::java::io

namespace sorel {
using java::io::EOFException;
}
