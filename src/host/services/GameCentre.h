#pragma once

#include <functional>
#include <string>

#include "core/Ref.h"

namespace sorel::host {

// The platform's leaderboards and achievements. This one is a device without them; a test puts another in its place.
class GameCentre {
public:
    inline static Ref<GameCentre> instance;  // null: there is none

    virtual ~GameCentre() = default;

    virtual bool IsSignedIn() { return false; }
    virtual void SendScore(const std::string& /*key*/, long long /*score*/) {}
    virtual void StartRankingLoad(const std::string& /*keys*/) {}
    virtual int RankingState() { return -1; }  // still connecting
    virtual std::string Ranking() { return {}; }
    virtual void SendAchievement(const std::string& /*key*/, int /*percent*/) {}
    virtual void ResetAchievements(const std::function<void(bool success)>& done) { done(false); }
};

}  // namespace sorel::host
