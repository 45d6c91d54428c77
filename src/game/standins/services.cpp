#include "game/online/VarnuService.h"
#include "game/online/install/InstallForm.h"
#include "game/online/news/NewsBanner.h"
#include "game/online/news/NewsForm.h"
#include "game/online/offerwall/OfferWallForm.h"
#include "game/standins/NotYet.h"
#include "online/NotifyManager.h"

namespace sorel {

NOT_YET game::VarnuService& game::VarnuService::GetInstance() {
    static VarnuService service;
    return service;
}
NOT_YET void game::VarnuService::SetOfflineMode(bool) {}
NOT_YET void game::VarnuService::Init(int, const std::string&, const std::string&, const Bytes&, int) {}
NOT_YET bool game::VarnuService::IsInit() const { return false; }
NOT_YET void game::VarnuService::Start() {}
NOT_YET Bytes game::VarnuService::Write() { return {}; }
NOT_YET void game::VarnuService::NewGame(bool) {}
NOT_YET void game::VarnuService::LoadGame(const Bytes&) {}
NOT_YET Bytes game::VarnuService::WriteGame() { return {}; }
NOT_YET void game::VarnuService::SendCoinLog(std::span<const CoinLogEntry>, bool) {}

NOT_YET game::NewsBanner::NewsBanner(KeyConfig, int, int) {}
NOT_YET void game::NewsBanner::Update() {}
NOT_YET void game::NewsBanner::Draw(Graphics&, int, int, int, bool) {}
NOT_YET void game::NewsBanner::AddTouchManually(Graphics&) {}
NOT_YET void game::NewsForm::GetNewsData() {}
NOT_YET bool game::InstallForm::Update() { return Pop(); }
NOT_YET bool game::OfferWallForm::AcquireBalance() { return false; }
NOT_YET void game::OfferWallForm::ShowOfferwall() {}
NOT_YET std::string game::VarnuService::DescribeUserId() { return "None"; }
NOT_YET void NotifyManager::RegistFcmToken() {}

}  // namespace sorel
