#pragma once

#include <cstdint>
#include <functional>
#include <set>

namespace sorel::server {

// The scores that the game's own scripts have been sent, best first.
struct Rankings {
    using Scores = std::multiset<int64_t, std::greater<>>;
    Scores total = {300, 200};
    Scores weekly = {300, 200};
};

}  // namespace sorel::server
