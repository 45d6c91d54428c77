#pragma once

#include <array>
#include <atomic>
#include <bitset>
#include <cstdint>

namespace sorel::game::play {

// What outlasts a start of the program. Each start is a process of its own, and they all share this memory with the one
// that starts them: it holds no pointers, and it can still be read after a crash.
struct Diary {
    enum Chapter { FIRST_GAME, NEW_GAME_DUE, SECOND_GAME, OVER };
    static constexpr int MOST_MILESTONES = 24, MOST_SCREEN_TYPES = 128, MOST_AREAS = 64, KEPT_INPUTS = 200;

    // Of one game. Times are months since its start.
    struct Game {
        std::array<float, MOST_MILESTONES> milestones{};  // 0: not reached
        int novelties = 0;
        float lastNovelty = 0, longestLull = 0, longestFoodWait = 0;
        int runs = 0, battles = 0;
        int lowestHealth = 100;                      // of the front row in this month's battles, in percent
        std::array<int, MOST_AREAS> attempts{};      // to clear an area
        std::array<float, MOST_AREAS> notBefore{};   // of the next one
        std::array<int, MOST_AREAS> levelToRetry{};  // the party's, where it lost or fled
        float nextOuting = 0, nextBrowsing = 0, nextDraw = 0;
        float hungrySince = -1;
        int64_t score = -1;
    };

    // Of a trial.
    struct Tally {
        int done = 0;
        int refused = 0, failedLater = 0;  // of the damaged games
        int64_t secondsPlayed = 0;
        std::atomic<int64_t> secondSaved = -1;  // the game's clock in the last save that was finished
        std::atomic<bool> saving = false;
    };

    Chapter chapter = FIRST_GAME;
    int starts = 0;
    int64_t frames = 0;
    std::bitset<MOST_SCREEN_TYPES> screensMet, screensStudied;
    Game game;
    Tally tally;
    int64_t inputCount = 0;
    std::array<std::array<char, 100>, KEPT_INPUTS> inputs{};  // a ring of lines
};

}  // namespace sorel::game::play
