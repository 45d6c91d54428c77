#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace sorel::server {

// What the login and the client's small scripts keep.
struct Accounts {
    static constexpr int FRIEND_ID_OFFSET = 100'000;  // from the user id

    int version = 237;
    int64_t time = 1'767'000'000'000;
    int nextUserId = 100'001;

    int appListDate = 0;
    std::string appList;  // its text, without a line feed at the end

    struct CoinRow {
        int64_t seconds, gained, spent;
        bool operator==(const CoinRow&) const = default;
    };
    std::vector<CoinRow> coinLog;
};

}  // namespace sorel::server
