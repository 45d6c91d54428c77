#pragma once

#include <cstdint>
#include <optional>

#include "codec/DataInputStream.h"
#include "codec/DataOutputStream.h"
#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::io {

// The numbered memories of older phones. On this platform they are empty, and keep nothing.
class ScratchPad {
public:
    using In = Own<java::io::DataInputStream>;
    using Out = Own<java::io::DataOutputStream>;

    static int GetSPSize(int /*number*/) { return 0; }
    static In OpenDataInputStream(int /*number*/, int /*position*/, int /*length*/) { return nullptr; }
    static Out OpenDataOutputStream(int /*number*/, int /*position*/, int /*length*/) { return nullptr; }
    static std::nullptr_t Open(int /*number*/, int /*position*/, int /*length*/, int /*mode*/) { return nullptr; }

    static std::optional<Bytes> ReadByteArray(int /*number*/, int /*position*/, int /*length*/) { return std::nullopt; }
    static int ReadInt(int /*number*/, int /*position*/) { return 0; }
    static int64_t ReadLong(int /*number*/, int /*position*/) { return 0; }
    static void WriteByteArray(int /*number*/, int /*position*/, const std::optional<Bytes>& /*data*/) {}
    static void WriteInt(int /*number*/, int /*position*/, int /*value*/) {}
    static void WriteLong(int /*number*/, int /*position*/, int64_t /*value*/) {}
};

}  // namespace sorel::varnu::io

namespace sorel {
using varnu::io::ScratchPad;
}
