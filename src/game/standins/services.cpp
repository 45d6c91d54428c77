/*
 * Keeps the news, install, offer wall and notification calls quiet: the banner draws nothing, no
 * balance is acquired, and no token is registered.
 */
#include "game/online/install/InstallForm.h"
#include "game/online/news/NewsBanner.h"
#include "game/online/news/NewsForm.h"
#include "game/online/offerwall/OfferWallForm.h"
#include "game/standins/NotYet.h"
#include "online/NotifyManager.h"

namespace sorel {

NOT_YET game::NewsBanner::NewsBanner(KeyConfig, int, int) {}
NOT_YET void game::NewsBanner::Update() {}
NOT_YET void game::NewsBanner::Draw(Graphics&, int, int, int, bool) {}
NOT_YET void game::NewsBanner::AddTouchManually(Graphics&) {}
NOT_YET void game::NewsForm::GetNewsData() {}
// Pops on the first update and returns Pop's result, so the form closes itself instead of waiting
// for an install.
NOT_YET bool game::InstallForm::Update() { return Pop(); }
NOT_YET bool game::OfferWallForm::AcquireBalance() { return false; }
NOT_YET void game::OfferWallForm::ShowOfferwall() {}
NOT_YET void NotifyManager::RegistFcmToken() {}

}  // namespace sorel
