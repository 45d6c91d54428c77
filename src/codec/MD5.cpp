#include "codec/MD5.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <iterator>

#include "core/Exception.h"

namespace sorel::varnu::util {

std::string MD5::GetValue(std::span<const uint8_t> bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int length = 0;
    if (EVP_Digest(bytes.data(), bytes.size(), digest, &length, EVP_md5(), nullptr) != 1)
        throw NotSupportedException("The system's cryptography library refuses MD5.");
    std::string text;
    for (unsigned int i = 0; i < length; i++) fmt::format_to(std::back_inserter(text), "{:02x}", digest[i]);
    return text;
}

}  // namespace sorel::varnu::util
