/*
 * Takes 16 random bytes from OpenSSL, fixes the version and variant bits and formats the result as
 * a UUID.
 */
#include "codec/Uuid.h"

#include <fmt/format.h>
#include <openssl/rand.h>

#include "core/Exception.h"

namespace sorel::varnu::util {

std::string Uuid::Random() {
    unsigned char bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw IOException("The system gives no random numbers.");
    bytes[6] = (bytes[6] & 0x0F) | 0x40;  // version 4
    bytes[8] = (bytes[8] & 0x3F) | 0x80;  // the standard variant
    std::string text = fmt::format("{:02x}", fmt::join(bytes, ""));
    // Each place counts the dashes before it, so they must go in from left to right.
    for (const int dash : {8, 13, 18, 23}) text.insert(dash, "-");
    return text;
}

}  // namespace sorel::varnu::util
