#pragma once

#include <map>
#include <string>

namespace sorel::game::play {

// Finds the standstills that the clock doesn't show: a guest who never leaves, a site that nobody builds, a worker or a
// vehicle that never moves again.
class Lingering {
public:
    void Look();  // throws a Failure

private:
    std::map<std::string, float> since_;  // what should pass, and the month from which it has been so
    float lastLook_ = -1;
};

}  // namespace sorel::game::play
