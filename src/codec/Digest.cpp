#include "codec/Digest.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include "core/Exception.h"

namespace sorel::varnu::util {
namespace {

std::string Hash(std::span<const uint8_t> bytes, const EVP_MD* kind) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int length = 0;
    if (EVP_Digest(bytes.data(), bytes.size(), digest, &length, kind, nullptr) != 1) {
        throw NotSupportedException(fmt::format("The system's cryptography library refuses {}.", EVP_MD_name(kind)));
    }
    return fmt::format("{:02x}", fmt::join(digest, digest + length, ""));
}

}  // namespace

std::string Digest::Md5(std::span<const uint8_t> bytes) { return Hash(bytes, EVP_md5()); }
std::string Digest::Sha1(std::span<const uint8_t> bytes) { return Hash(bytes, EVP_sha1()); }
std::string Digest::Sha256(std::span<const uint8_t> bytes) { return Hash(bytes, EVP_sha256()); }

}  // namespace sorel::varnu::util
