#pragma once

#include <atomic>
#include <cstdint>
#include <optional>
#include <string>

#include "base/runtime/Config.h"
#include "core/Array.h"

namespace sorel::game {

// The game's settings, and its requests to its own server scripts.
class MyConfig : public Config {
public:
    static void Assign();  // writes the game's values over the framework's

    static constexpr int GAMESCREEN_WIDTH = 240;
    static constexpr int GAMESCREEN_HEIGHT = 240;

    static constexpr int PLAY_BONUS_MAX = 10;  // medals that wait to be collected
    static constexpr int PLAY_BONUS_WAIT = 7;  // minutes of play for each

    inline static bool SOUND_LOAD_OK = true;   // off: no sound, and nothing waits for one
    inline static int PAD_AD_OFF_H = 0;        // what the banner adds to the pad's height
    inline static bool sebScaleDraw_ = false;  // item and skill icons are drawn at double size
    inline static bool mapHeight_ = false;     // debug builds: the island is drawn flat
    inline static std::string strDebugResult_;

    static void ShowErrorDialog(const std::string& text);
    static void ShowInfoDialog(const std::string& text);
    static const std::string& GetDebugResult() { return strDebugResult_; }

    // --- Requests (MyConfigRequests.cpp) ---

    // Who counts a view: the game's server, the analytics, or both.
    enum : int { COUNT_STATE_FULL = 0, COUNT_STATE_PHP = 1, COUNT_STATE_ANALYTICS = 2 };
    enum : int { PHP_MODE_GET_TOTAL_RANK = 2, PHP_MODE_GET_WEEKLY_RANK = 3, PHP_MODE_COUNTER = 5 };

    static void SetHost(const std::string& host);  // makes the four addresses, which are empty until then
    inline static std::string URL_HOME, URL_PHP_HOME, URL_COUNTER, URL_RANK;
    static constexpr const char* URL_NEW_HOST = "newHost=1";
    inline static std::atomic<bool> useConnectPHP_ = false;

    static std::optional<Bytes> ConnectPHP(int mode, const std::string& parameter = {});  // null while another one runs
    static std::optional<Array<int64_t>> GetRanking(bool total);  // blocks; null after a failure
    static std::optional<std::string> SendRankScore(bool total, int64_t score);
    static std::optional<std::string> SendWeeklyScore(int64_t score) { return SendRankScore(false, score); }
    static std::optional<std::string> SendTotalScore(int64_t score) { return SendRankScore(true, score); }

    static void ConnectAccessCounter(const std::string& directory, const std::string& title, int state);
    static void ConnectAccessCounter(const std::string& title, int state = COUNT_STATE_FULL) {
        ConnectAccessCounter("count", title, state);
    }
    static void ConnectShopAccessCounter(const std::string& item, int state = COUNT_STATE_FULL) {
        ConnectAccessCounter("shop", item, state);
    }
};

}  // namespace sorel::game
