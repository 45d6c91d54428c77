#include "codec/Encrypter.h"

#include <algorithm>
#include <optional>
#include <vector>

namespace sorel::varnu::util {
namespace {

using Key = std::vector<uint8_t>;

Key currentKey = {0};  // changes nothing
std::vector<Key> keyStack;
std::optional<Key> storedKey;

std::span<const uint8_t> Unsigned(std::span<const int8_t> key) {
    return {reinterpret_cast<const uint8_t*>(key.data()), key.size()};
}

}  // namespace

void Encrypter::Encode(std::span<uint8_t> bytes) { Encode(bytes, currentKey); }

void Encrypter::Encode(std::span<uint8_t> bytes, std::span<const uint8_t> key) {
    if (bytes.empty()) return;
    if (key.empty()) throw ArgumentException("A key needs at least one byte.");
    for (size_t start = 0; start < bytes.size(); start += key.size()) {
        const size_t count = std::min(key.size(), bytes.size() - start);
        for (size_t i = 0; i < count; i++) bytes[start + i] ^= key[i];
    }
}

void Encrypter::Encode(std::span<uint8_t> bytes, std::span<const int8_t> key) { Encode(bytes, Unsigned(key)); }

void Encrypter::SetEncryptionKey(std::span<const uint8_t> key) {
    currentKey.assign(key.begin(), key.end());
    keyStack.clear();
}
void Encrypter::SetEncryptionKey(std::span<const int8_t> key) { SetEncryptionKey(Unsigned(key)); }

void Encrypter::PushEncryptionKey(std::span<const uint8_t> key) {
    keyStack.push_back(currentKey);
    currentKey.assign(key.begin(), key.end());
}
void Encrypter::PushEncryptionKey(std::span<const int8_t> key) { PushEncryptionKey(Unsigned(key)); }

void Encrypter::PopEncryptionKey() {
    if (keyStack.empty()) return;
    currentKey = std::move(keyStack.back());
    keyStack.pop_back();
}

void Encrypter::BackupKey() { storedKey = currentKey; }

void Encrypter::RestoreKey() {
    if (storedKey) currentKey = *storedKey;
}

}  // namespace sorel::varnu::util
