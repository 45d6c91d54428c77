#pragma once

#include <span>

#include "core/Array.h"

namespace sorel::varnu::util {

// Scrambles bytes in place with a repeating key; doing it twice restores them. One key is current in the whole
// process: stored records use it, and only the UI thread changes it. The forms with a key of their own may run on any
// thread. An empty key is an ArgumentException when there are bytes to scramble.
class Encrypter {
public:
    static void Encode(std::span<uint8_t> bytes);
    static void Encode(std::span<uint8_t> bytes, std::span<const uint8_t> key);
    static void Encode(std::span<uint8_t> bytes, std::span<const int8_t> key);
    static void Decode(std::span<uint8_t> bytes) { Encode(bytes); }
    static void Decode(std::span<uint8_t> bytes, std::span<const uint8_t> key) { Encode(bytes, key); }
    static void Decode(std::span<uint8_t> bytes, std::span<const int8_t> key) { Encode(bytes, key); }

    // Keys are copied. Setting one empties the stack of pushed keys.
    static void SetEncryptionKey(std::span<const uint8_t> key);
    static void SetEncryptionKey(std::span<const int8_t> key);
    static Bytes GetEncryptionKey();
    static void PushEncryptionKey(std::span<const uint8_t> key);
    static void PushEncryptionKey(std::span<const int8_t> key);
    static void PopEncryptionKey();  // nothing happens when no key was pushed

    // One slot beside the stack. A restored key stays in it.
    static void BackupKey();
    static void RestoreKey();
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Encrypter;
}
