#include "base/java/JTimeZone.h"

#include <cstdlib>

#include "base/runtime/JavaPlugin.h"
#include "core/Exception.h"

namespace sorel::java::util {

JTimeZone::JTimeZone(const std::string& id)
    : id_(MakeRef<const std::string>(id)), utcOffset_(JavaPlugin::GetUtcOffset(id)) {
    constexpr int64_t MINUTE = 60'000;
    constexpr int64_t LIMIT = 14 * 60 * MINUTE;
    if (id.empty()) throw ArgumentException("A time zone needs an id.");
    if (utcOffset_ % MINUTE != 0 || std::abs(utcOffset_) > LIMIT) ThrowArgumentOutOfRange(utcOffset_, LIMIT);
}

JTimeZone JTimeZone::GetDefault() { return JTimeZone(JavaPlugin::GetDefaultTimeZone()); }

std::optional<JTimeZone> JTimeZone::GetTimeZone(const std::string& id) {
    try {
        return JTimeZone(id);
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

}  // namespace sorel::java::util
