#pragma once

#include <string>

namespace sorel::java::net {

// The form encoding of query strings, stricter than usual: only "*", "-", "." and "_" stay, a space becomes "+", and
// everything else, letters and digits included, becomes "%" and two upper-case digits for each byte.
class URLEncoder {
public:
    static std::string Encode(const std::string& text, const std::string& encoding = "UTF-8");
};

}  // namespace sorel::java::net

namespace sorel {
using java::net::URLEncoder;
}
