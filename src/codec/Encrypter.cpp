#include "codec/Encrypter.h"

#include <algorithm>
#include <cstring>
#include <mutex>
#include <optional>
#include <vector>

namespace sorel::varnu::util {
namespace {

using Key = std::vector<uint8_t>;

std::mutex keyLock;    // workers read records while the UI thread may change the key
Key currentKey = {0};  // changes nothing
std::vector<Key> keyStack;
std::optional<Key> storedKey;

std::span<const uint8_t> Unsigned(std::span<const int8_t> key) {
    return {reinterpret_cast<const uint8_t*>(key.data()), key.size()};
}

}  // namespace

void Encrypter::Encode(std::span<uint8_t> bytes) {
    const Bytes key = GetEncryptionKey();
    Encode(bytes, std::span<const uint8_t>(key));
}

void Encrypter::Encode(std::span<uint8_t> bytes, std::span<const uint8_t> key) {
    if (bytes.empty()) return;
    if (key.empty()) throw ArgumentException("A key needs at least one byte.");
    // Whole archives go eight bytes at a time: eight keys in a row are that many whole words.
    std::vector<uint64_t> words(bytes.size() / 8 < key.size() ? 0 : key.size());
    for (size_t i = 0; i < words.size() * 8; i++) reinterpret_cast<uint8_t*>(words.data())[i] = key[i % key.size()];
    size_t start = 0;
    for (; !words.empty() && bytes.size() - start >= words.size() * 8; start += words.size() * 8) {
        for (size_t i = 0; i < words.size(); i++) {
            uint64_t word;
            std::memcpy(&word, &bytes[start + i * 8], 8);
            word ^= words[i];
            std::memcpy(&bytes[start + i * 8], &word, 8);
        }
    }
    for (size_t i = start; i < bytes.size(); i++) bytes[i] ^= key[(i - start) % key.size()];
}

void Encrypter::Encode(std::span<uint8_t> bytes, std::span<const int8_t> key) { Encode(bytes, Unsigned(key)); }

void Encrypter::SetEncryptionKey(std::span<const uint8_t> key) {
    const std::lock_guard hold(keyLock);
    currentKey.assign(key.begin(), key.end());
    keyStack.clear();
}
void Encrypter::SetEncryptionKey(std::span<const int8_t> key) { SetEncryptionKey(Unsigned(key)); }

Bytes Encrypter::GetEncryptionKey() {
    const std::lock_guard hold(keyLock);
    return Bytes(currentKey.begin(), currentKey.end());
}

void Encrypter::PushEncryptionKey(std::span<const uint8_t> key) {
    const std::lock_guard hold(keyLock);
    keyStack.push_back(currentKey);
    currentKey.assign(key.begin(), key.end());
}
void Encrypter::PushEncryptionKey(std::span<const int8_t> key) { PushEncryptionKey(Unsigned(key)); }

void Encrypter::PopEncryptionKey() {
    const std::lock_guard hold(keyLock);
    if (keyStack.empty()) return;
    currentKey = std::move(keyStack.back());
    keyStack.pop_back();
}

void Encrypter::BackupKey() {
    const std::lock_guard hold(keyLock);
    storedKey = currentKey;
}

void Encrypter::RestoreKey() {
    const std::lock_guard hold(keyLock);
    if (storedKey) currentKey = *storedKey;
}

}  // namespace sorel::varnu::util
