#include <cstdlib>
#include <filesystem>

#include "base/java/TimeZones.h"
#include "host/java/JavaClassTable.h"

namespace sorel::host {
namespace {

constexpr const char* NAME = "java.util.TimeZone";

struct ZoneObject : JavaObject {
    explicit ZoneObject(std::string zone) : JavaObject(NAME), id(std::move(zone)) {}
    std::string id;
};

// The machine's zone is the file below "zoneinfo/" to which its link leads.
std::string FindMachineZone() {
    constexpr std::string_view FOLDER = "zoneinfo/";
    std::error_code failure;
    const std::string file = std::filesystem::read_symlink("/etc/localtime", failure);
    const size_t folder = file.find(FOLDER);
    return folder == std::string::npos ? "" : file.substr(folder + FOLDER.size());
}

std::string FindDefault() {
    const char* zone = std::getenv("TZ");
    const std::string id = zone != nullptr ? zone : FindMachineZone();
    return FindUtcOffset(id) ? id : "Asia/Tokyo";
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
