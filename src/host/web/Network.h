#pragma once

#include <functional>

namespace sorel::host {

class Network {
public:
    // The machine is connected to some network, or the game server runs on the machine itself.
    static bool IsReachable();

    inline static std::function<bool()> answer;  // a test's, in place of the machine's
};

}  // namespace sorel::host
