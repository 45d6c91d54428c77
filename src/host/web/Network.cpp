/*
 * Tells whether a request is worth trying, from the cheapest source to the dearest: a test's
 * answer, then the setting for a local server, then the system's list of network interfaces.
 */
#include "host/web/Network.h"

#include <ifaddrs.h>
#include <net/if.h>

#include "host/Settings.h"

namespace sorel::host {
namespace {

bool IsServerOnThisMachine() {
    std::string server = Settings::Get("game-server");
    if (const size_t scheme = server.find("://"); scheme != std::string::npos) server.erase(0, scheme + 3);
    return server.starts_with("127.") || server.starts_with("localhost") || server.starts_with("[::1]");
}

bool LeadsOut(const ifaddrs& link) {
    // An interface can be listed without an address or with one of another family, so the pointer
    // is tested first.
    const bool addressed =
        link.ifa_addr && (link.ifa_addr->sa_family == AF_INET || link.ifa_addr->sa_family == AF_INET6);
    // The loopback interface can run without any network, so it proves nothing.
    return addressed && (link.ifa_flags & IFF_RUNNING) && !(link.ifa_flags & IFF_LOOPBACK);
}

}  // namespace

bool Network::IsReachable() {
    if (answer) return answer();
    if (IsServerOnThisMachine()) return true;
    ifaddrs* links = nullptr;
    if (getifaddrs(&links) != 0) return true;  // the request itself will tell
    bool reachable = false;
    for (const ifaddrs* link = links; link != nullptr; link = link->ifa_next) reachable = reachable || LeadsOut(*link);
    freeifaddrs(links);
    return reachable;
}

}  // namespace sorel::host
