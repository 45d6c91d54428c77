#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/Ref.h"

namespace sorel::java::util {

// A zone and its distance from UTC. There is no daylight saving anywhere in the system. Copies take no memory.
class JTimeZone {
public:
    explicit JTimeZone(const std::string& id);

    static JTimeZone GetDefault();
    // None when there can be no such zone: an empty id, an offset beyond 14 hours, a failing device. An id that the
    // device doesn't know is UTC.
    static std::optional<JTimeZone> GetTimeZone(const std::string& id);

    const std::string& GetID() const { return *id_; }
    const std::string& ToString() const { return *id_; }
    int64_t UtcOffset() const { return utcOffset_; }  // milliseconds, positive in the east
    JTimeZone Clone() const { return *this; }

private:
    Ref<const std::string> id_;
    int64_t utcOffset_;
};

}  // namespace sorel::java::util

namespace sorel {
using java::util::JTimeZone;
}
