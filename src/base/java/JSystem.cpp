#include "base/java/JSystem.h"

#include "base/java/JRuntime.h"
#include "host/Device.h"
#include "host/threads/Clock.h"

namespace sorel::java::lang {

int64_t JSystem::CurrentTimeMillis() { return host::Clock::Millis(); }
void JSystem::Exit(int status) { JRuntime::GetRuntime().Exit(status); }
void JSystem::Gc() { JRuntime::GetRuntime().Gc(); }

std::optional<std::string> JSystem::GetProperty(const std::string& key) {
    if (key == "microedition.platform" || key == "Platform") return std::string(host::device::MODEL);
    return std::nullopt;
}

}  // namespace sorel::java::lang
