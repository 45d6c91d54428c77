#pragma once

#include <string>

namespace sorel::java::net {

// The way back from URLEncoder. Characters that stand unescaped are kept. A broken escape is a FormatException.
class URLDecoder {
public:
    static std::string Decode(const std::string& text, const std::string& encoding = "UTF-8");
};

}  // namespace sorel::java::net

namespace sorel {
using java::net::URLDecoder;
}
