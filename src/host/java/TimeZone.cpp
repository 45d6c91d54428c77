#include <cstdlib>

#include "base/java/TimeZones.h"
#include "host/java/JavaClassTable.h"

namespace sorel::host {
namespace {

constexpr const char* NAME = "java.util.TimeZone";

struct ZoneObject : JavaObject {
    explicit ZoneObject(std::string zone) : JavaObject(NAME), id(std::move(zone)) {}
    std::string id;
};

std::string FindDefault() {
    const char* zone = std::getenv("TZ");
    return zone != nullptr && FindUtcOffset(zone) ? zone : "Asia/Tokyo";
}

}  // namespace

void AddTimeZone() {
    JavaClassTable(NAME)
        .Add("getDefault", [] { return MakeRef<ZoneObject>(FindDefault()); })
        .Add("getTimeZone", [](const std::string& id) { return MakeRef<ZoneObject>(id); })
        .Add("getID", [](const Ref<ZoneObject>& zone) { return zone->id; })
        .Add("getRawOffset", [](const Ref<ZoneObject>& zone) { return FindUtcOffset(zone->id).value_or(0); });
}

}  // namespace sorel::host
