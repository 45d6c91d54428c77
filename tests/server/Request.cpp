/*
 * Turns the target and body of a request into fields that a test server can look at, and holds the
 * byte helpers this needs. Read splits the target, cuts the end mark off the body, and, if the
 * query is scrambled, checks its hashes and decodes the real query from it. A failed check is just
 * noted in sound; the request is still returned, so the caller has to look.
 */
#include "server/Request.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <charconv>
#include <sstream>

#include "host/Settings.h"

namespace sorel::server {
namespace {

std::string Unescape(const std::string& text) {
    std::string bytes;
    for (size_t i = 0; i < text.size(); i++) {
        int code = text[i] == '+' ? ' ' : text[i];
        // Needs two characters after the percent sign: %41 becomes A, while a % too near the end
        // stays as it is.
        if (code == '%' && i + 2 < text.size()) {
            std::from_chars(&text[i + 1], &text[i + 3], code, 16);
            i += 2;
        }
        bytes += static_cast<char>(code);
    }
    return bytes;
}

std::string Md5(const std::string& bytes) {
    unsigned char digest[16];
    EVP_Digest(bytes.data(), bytes.size(), digest, nullptr, EVP_md5(), nullptr);
    return fmt::format("{:02x}", fmt::join(digest, ""));
}

}  // namespace

Request Request::Read(const std::string& target, std::optional<std::string> post) {
    Request request;
    const size_t question = target.find('?');
    request.path = target.substr(0, question);
    // Without a slash rfind gives npos, and adding 1 wraps to 0, so the whole path is the script.
    request.script = request.path.substr(request.path.rfind('/') + 1);
    // clear keeps the fields as they were sent, even when query is replaced below.
    if (question != std::string::npos) request.query = request.clear = ReadFields(target.substr(question + 1));

    const std::string mark = BigEndian(host::Settings::GetInt("post-end-mark"));
    request.marked = post && post->ends_with(mark);
    if (request.marked) post->resize(post->size() - mark.size());
    request.body = std::move(post);

    request.scrambled = request.Has("_1");
    if (!request.scrambled) return request;
    // A body needs its end mark and a matching _3, hashed without the mark. Without a body _3 must
    // be absent.
    const bool bodyFits = request.body ? request.marked && request["_3"] == Md5(*request.body) : !request.Has("_3");
    // _2 is the hash of _1 as sent, before base64 is undone.
    request.sound = bodyFits && request["_2"] == Md5(request["_1"]);
    const Bytes key = host::Settings::GetKey("query-key");
    request.query = ReadFields(Xor(FromBase64(request["_1"]), {key.begin(), key.end()}));
    return request;
}

std::string Request::ToString() const {
    std::string text = path;
    for (const auto& [name, value] : query) text += " " + name + "=" + value;
    return body ? fmt::format("{} [{} bytes]", text, body->size()) : text;
}

Reply Reply::Chunks(const std::vector<std::string>& chunks) {
    std::string payload;
    for (const std::string& chunk : chunks) payload += WithLength(chunk);
    return Ok(payload);
}

Fields ReadFields(const std::string& query) {
    Fields fields;
    std::istringstream pairs(query);
    for (std::string pair; std::getline(pairs, pair, '&');) {
        const size_t equals = pair.find('=');
        // Splits at the first =, so a value may contain more of them, such as base64 padding. A
        // pair without one is skipped, and names aren't unescaped.
        if (equals != std::string::npos) fields[pair.substr(0, equals)] = Unescape(pair.substr(equals + 1));
    }
    return fields;
}

std::string FromBase64(const std::string& text) {
    std::string bytes(text.size(), '\0');
    const int size =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    // EVP_DecodeBlock counts padding as zero bytes: QQ== gives 3, less 2 leaves the single A. On
    // bad input it returns -1, and the result is empty.
    const int padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    bytes.resize(std::max(size - padding, 0));
    return bytes;
}

std::string Xor(std::string bytes, const std::string& key) {
    // The key repeats over the bytes, and a second pass with it restores them. An empty key
    // changes nothing and avoids a division by zero.
    for (size_t i = 0; i < bytes.size() && !key.empty(); i++) bytes[i] ^= key[i % key.size()];
    return bytes;
}

// Writes the highest of the size bytes first: 258 in two bytes gives 1, 2.
std::string BigEndian(long long number, int size) {
    std::string bytes;
    while (size-- > 0) bytes += static_cast<char>(number >> 8 * size);
    return bytes;
}

long long ReadBigEndian(const std::string& bytes, size_t offset, int size) {
    // The first byte carries the sign: FF FE gives -1 * 256 + 254 = -2. If the bytes run out, at
    // throws.
    long long number = static_cast<signed char>(bytes.at(offset));
    for (int i = 1; i < size; i++) number = number * 256 + static_cast<unsigned char>(bytes.at(offset + i));
    return number;
}

}  // namespace sorel::server
