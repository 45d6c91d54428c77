#pragma once

#include <optional>
#include <string>

#include "core/Array.h"

namespace sorel::varnu::io {

// Requests to a server's scripts. They block; each thread is told of its own last failure.
class Http {
public:
    static Bytes Connect(const std::string& url, const std::optional<Bytes>& send, bool check);
    static std::string GetErrorText();  // empty before the first request
};

}  // namespace sorel::varnu::io

namespace sorel {
using varnu::io::Http;
}
