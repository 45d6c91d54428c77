#pragma once

#include <cstdint>

#include "game/state/AppData.h"

// The best scores and the most money, on this device and as the server last heard of them. They live in the system
// record; setting one neither compares nor saves.
namespace sorel::game {

inline int64_t& HighScoreAt(int place) { return AppData::GetInstance().sysSave_->lngs[place]; }

inline int64_t GetHighScore() { return HighScoreAt(SYSSAVEL_HIGHSCORE); }
inline void SetHighScore(int64_t score) { HighScoreAt(SYSSAVEL_HIGHSCORE) = score; }
inline int64_t GetNetHighScore() { return HighScoreAt(SYSSAVEL_NET_HIGHSCORE); }
inline void SetNetHighScore(int64_t score) { HighScoreAt(SYSSAVEL_NET_HIGHSCORE) = score; }
inline int64_t GetMoneyHighScore() { return HighScoreAt(SYSSAVEL_MONEY_HIGHSCORE); }
inline void SetMoneyHighScore(int64_t score) { HighScoreAt(SYSSAVEL_MONEY_HIGHSCORE) = score; }
inline int64_t GettMoneyNetHighScore() { return HighScoreAt(SYSSAVEL_MONEY_NET_HIGHSCORE); }
inline void SettMoneyNetHighScore(int64_t score) { HighScoreAt(SYSSAVEL_MONEY_NET_HIGHSCORE) = score; }

}  // namespace sorel::game
