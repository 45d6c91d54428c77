#pragma once

#include <optional>
#include <string>

#include "core/Array.h"

// Services of other platforms, which shared code calls on every one. Here they have nothing.
namespace sorel {

class SteamManager {
public:
    static bool Initialized() { return false; }
};

namespace varnu::iOSsupport {

class DeviceUtil {};

class RecordUtil {
public:
    // The save that an older edition kept at that path.
    static std::optional<Bytes> GetOldSave(const std::string& /*path*/) { return std::nullopt; }
};

}  // namespace varnu::iOSsupport

using varnu::iOSsupport::RecordUtil;

}  // namespace sorel
