/*
 * Answers the static fields for model and system version from the constants in device, copied into
 * strings for Java.
 */
#include "host/Device.h"
#include "host/java/JavaClassTable.h"

namespace sorel::host {

void AddBuild() {
    JavaClassTable("android.os.Build").Add("MODEL", [] { return std::string(device::MODEL); });
    JavaClassTable("android.os.Build$VERSION").Add("SDK_INT", [] { return device::SDK; }).Add("RELEASE", [] {
        return std::string(device::RELEASE);
    });
}

}  // namespace sorel::host
