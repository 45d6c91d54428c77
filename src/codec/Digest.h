#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace sorel::varnu::util {

// Digests as lower-case hexadecimal digits.
class Digest {
public:
    static std::string Md5(std::span<const uint8_t> bytes);
    static std::string Sha1(std::span<const uint8_t> bytes);
    static std::string Sha256(std::span<const uint8_t> bytes);
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Digest;
}
