#include "base/java/URLEncoder.h"

#include <fmt/format.h>

#include <iterator>

#include "base/java/StringEx.h"

namespace sorel::java::net {

std::string URLEncoder::Encode(const std::string& text, const std::string& encoding) {
    std::string encoded;
    encoded.reserve(text.size() * 3);
    std::string run;  // characters that are escaped together
    const auto flush = [&] {
        if (run.empty()) return;
        for (const uint8_t byte : StringEx::GetBytes(run, encoding))
            fmt::format_to(std::back_inserter(encoded), "%{:02X}", byte);
        run.clear();
    };
    for (const char c : text) {
        if (c != ' ' && c != '*' && c != '-' && c != '.' && c != '_') {
            run += c;
            continue;
        }
        flush();
        encoded += c == ' ' ? '+' : c;
    }
    flush();
    return encoded;
}

}  // namespace sorel::java::net
