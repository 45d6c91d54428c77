/*
 * Turns bytes into Base64 text and back with OpenSSL's block functions. Decoding does its own
 * checks first: it drops white space, tests length, padding and alphabet, and only then lets
 * OpenSSL convert, so the result of that call isn't looked at.
 */
#include "codec/Base64.h"

#include <openssl/evp.h>

#include <algorithm>

namespace sorel::varnu::util {
namespace {

bool IsDigit(char c) {
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '+' || c == '/';
}

unsigned char* Data(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

}  // namespace

std::string Base64::Encode(std::span<const uint8_t> bytes) {
    // Each started group of 3 bytes gives 4 characters: 4 bytes need (4 + 2) / 3 * 4 = 8, and 1
    // more. The returned count leaves the terminator out, so the resize cuts it off.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // one more for the terminator that is written too
    text.resize(static_cast<size_t>(EVP_EncodeBlock(Data(text), bytes.data(), static_cast<int>(bytes.size()))));
    return text;
}

std::string Base64::Encode(const std::string& text) {
    return Encode(std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
}

std::optional<Bytes> Base64::Decode(const std::string& text) {
    std::string digits = text;
    std::erase_if(digits, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
    if (digits.size() % 4 != 0) return std::nullopt;
    // When nothing but "=" is left, or nothing at all, npos + 1 wraps to 0. Empty text thus
    // decodes to empty bytes, while "====" has a fill of 4 and is refused.
    const size_t end = digits.find_last_not_of('=') + 1;
    const size_t fill = digits.size() - end;
    if (fill > 2 || !std::all_of(digits.begin(), digits.begin() + static_cast<std::ptrdiff_t>(end), IsDigit))
        return std::nullopt;

    // EVP_DecodeBlock gives 3 bytes for every 4 characters, padding included. "A" stands for six
    // zero bits, so "QQ==" is decoded as "QQAA" to 3 bytes, and the fill of 2 is then cut off to
    // leave 1.
    std::fill(digits.begin() + static_cast<std::ptrdiff_t>(end), digits.end(), 'A');
    Bytes bytes(static_cast<int>(digits.size() / 4 * 3));
    EVP_DecodeBlock(bytes.data(), Data(digits), static_cast<int>(digits.size()));
    bytes.Resize(bytes.Length() - static_cast<int>(fill));
    return bytes;
}

std::optional<Bytes> Base64::Decode(const Bytes& text) { return Decode(std::string(text.begin(), text.end())); }

}  // namespace sorel::varnu::util
