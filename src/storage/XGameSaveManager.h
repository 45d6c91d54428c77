#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/Array.h"

namespace sorel::varnu::io {

// A console's containers of saves, each with named blobs. On this platform there are none.
class XGameSaveManager {
public:
    using Name = const std::string&;
    static constexpr const char* DEFAULT_BLOB_NAME = "data";

    static void Initialize() {
        initializeResult_ = 0;
        userId_ = 0;
    }
    static void OnResume() { Initialize(); }
    static void OnSuspend() {}
    static void CheckUpdateProviderHandle() {}
    static void CloseGameSaveHandles() {}

    static void Write(Name /*container*/, const Bytes& /*data*/) {}
    static void Write(Name /*container*/, Name /*blob*/, const Bytes& /*data*/) {}
    static std::optional<Bytes> Read(Name /*container*/, Name /*blob*/ = DEFAULT_BLOB_NAME) { return std::nullopt; }
    static bool Exists(Name /*container*/, Name /*blob*/ = DEFAULT_BLOB_NAME) { return false; }
    static int GetSize(Name /*container*/, Name /*blob*/ = DEFAULT_BLOB_NAME) { return -1; }
    static void Delete(Name /*container*/, Name /*blob*/ = DEFAULT_BLOB_NAME) {}
    static std::optional<Array<std::string>> GetFiles() { return std::nullopt; }

    inline static uint64_t userId_ = 0;
    inline static int initializeResult_ = 0;
};

}  // namespace sorel::varnu::io

namespace sorel {
using varnu::io::XGameSaveManager;
}
