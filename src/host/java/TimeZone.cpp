#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <filesystem>

#include "base/java/TimeZones.h"
#include "host/java/JavaClassTable.h"
#include "host/threads/Clock.h"

namespace sorel::host {
namespace {

constexpr const char* TIME_ZONE = "java.util.TimeZone";

struct ZoneObject : JavaObject {
    explicit ZoneObject(std::string zone) : JavaObject(TIME_ZONE), id(std::move(zone)) {}
    std::string id;
};

// The name of the machine's zone is that of the file below "zoneinfo/" to which its link leads; a copied file has none.
std::string FindMachineZone() {
    constexpr std::string_view FOLDER = "zoneinfo/";
    constexpr const char* NAMELESS = "localtime";
    if (const char* zone = std::getenv("TZ"); zone != nullptr) return *zone != '\0' ? zone : "UTC";
    std::error_code failure;
    const std::string file = std::filesystem::read_symlink("/etc/localtime", failure);
    const size_t folder = file.find(FOLDER);
    return folder == std::string::npos ? NAMELESS : file.substr(folder + FOLDER.size());
}

// Today's, with summer time, in whole minutes as the calendar wants it.
int MachineOffset() {
    constexpr long MINUTE = 60, LIMIT = 14 * 60;
    const std::time_t now = Clock::Millis() / 1000;
    std::tm local{};
    tzset();
    localtime_r(&now, &local);
    return static_cast<int>(std::clamp(local.tm_gmtoff / MINUTE, -LIMIT, LIMIT) * MINUTE * 1000);
}

// The table is as old as the game: it answers only for zones that the machine isn't in.
int GetOffset(const std::string& id) {
    return id == FindMachineZone() ? MachineOffset() : FindUtcOffset(id).value_or(0);
}

}  // namespace

void AddTimeZone() {
    JavaClassTable(TIME_ZONE)
        .Add("getDefault", [] { return MakeRef<ZoneObject>(FindMachineZone()); })
        .Add("getTimeZone", [](const std::string& id) { return MakeRef<ZoneObject>(id); })
        .Add("getID", [](const Ref<ZoneObject>& zone) { return zone->id; })
        .Add("getRawOffset", [](const Ref<ZoneObject>& zone) { return GetOffset(zone->id); });
}

}  // namespace sorel::host
