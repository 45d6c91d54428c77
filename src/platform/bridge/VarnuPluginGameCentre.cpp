#include "base/runtime/Log.h"
#include "host/services/GameCentre.h"
#include "platform/bridge/JavaCall.h"

namespace sorel::varnu::native {
namespace {

using host::GameCentre;

GameCentre& Centre() {
    static GameCentre none;
    return GameCentre::instance ? *GameCentre::instance : none;
}

}  // namespace

bool VarnuPlugin::IsAuthenticateNativeUser() {
    return OnUiThread([] { return Centre().IsSignedIn(); });
}

void VarnuPlugin::SendScore(const std::string& scoreID, long long score) {
    OnUiThread([&] { Centre().SendScore(scoreID, score); });
}

void VarnuPlugin::StartRankingLoad(const std::string& scoreIDs) {
    OnUiThread([&] { Centre().StartRankingLoad(scoreIDs); });
}

int VarnuPlugin::IsEndRankingLoad() {
    return OnUiThread([] { return Centre().RankingState(); });
}

std::string VarnuPlugin::GetResultRankingLoad() {
    return OnUiThread([] { return Centre().Ranking(); });
}

void VarnuPlugin::AchievementSend(const std::string& achievementID, int progress) {
    OnUiThread([&] { Centre().SendAchievement(achievementID, progress); });
}

void VarnuPlugin::AchievementResetAll() {
    OnUiThread([] {
        Centre().ResetAchievements(
            [](bool success) { Log::Info(success ? "AchievementResetAll success" : "AchievementResetAll failed"); });
        Log::Info("[AchievementResetAll]End");
    });
}

}  // namespace sorel::varnu::native
