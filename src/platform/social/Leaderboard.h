#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/Array.h"

namespace sorel::varnu::system::social {

// The game's leaderboards at the platform's game centre, addressed by their position in the table.
class Leaderboard {
public:
    // How a ranking load stands. Above 0: it has ended with a text.
    static constexpr int RESULT_CONNECTING = -1;
    static constexpr int RESULT_ERROR = -2;
    static constexpr int RESULT_ERROR_OS = -3;      // the system is too old
    static constexpr int RESULT_ERROR_NODATA = -4;  // the player has no entry yet
    static constexpr int RESULT_ERROR_CLOSE = -5;   // the ranking isn't open

    struct LeaderboardData {
        int id_ = 0;
        std::string key_;
        std::string title_;
        int score_ = 0;
        int ranking_ = 0;
        int64_t date_ = -1;
        bool enable_ = true;
    };

    static void SetData(const Array<std::string>& rows);  // id and key; perhaps 0 to disable it, and a title
    static const std::optional<Array<LeaderboardData>>& GetData();
    static std::string GetKey(int leaderboardId);  // empty when there is none or it is disabled
    static std::string GetAllKey();                // joined by "|"

    static bool IsLogin();
    static void Show();
    static void Send(int leaderboardId, long long score);

    static bool StartRankingLoad();  // false when there is nothing to load
    static int IsEndRankingLoad();
    static std::string GetResultRankingLoad();
};

}  // namespace sorel::varnu::system::social

namespace sorel {
using varnu::system::social::Leaderboard;
}
