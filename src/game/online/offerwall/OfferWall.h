#pragma once

#include <deque>
#include <string>

#include "host/Scene.h"
#include "host/services/OfferService.h"
#include "online/managers/IOfferWall.h"

namespace sorel::game {

// Opens the offer service's wall, and moves what the player has earned there into a balance of its own that outlives
// the run. For the UI thread, but for CallBalance.
class OfferWall : public host::Behaviour,
                  public IOfferWall,
                  private host::OfferService::ConnectListener,
                  private host::OfferService::Listener {
public:
    enum class OfferState { None = 0, Start = 1, Failed = 2, Disp = 3 };
    static constexpr const char* PREFS_KEY = "offer_wall_balance";

    // The placements by name; empty for one that there isn't.
    OfferWall(std::string key, std::string offerwallName, bool log);
    OfferWall(std::string key, std::string offerwallName, std::string movieName, std::string freeMovieName, bool log);

    void Start() override;  // connects, once
    void Quit();

    // False when it has failed at once. The state tells how it goes on, and is None again when the content was closed.
    bool ShowOffers() { return Show(offerwallPlacement_); }
    bool ShowMovie() { return Show(moviePlacement_); }
    bool ShowFreeMovie() { return Show(freeMoviePlacement_); }
    OfferState GetOfferState() const { return offerState_; }

    static bool IsAvailable() { return host::OfferService::GetInstance().IsConnected(); }

    void CallBalance() override;  // the answer comes later
    int GetBalance() const { return balance_; }
    void AddBalance(int amount);
    void SubBalance(int amount);  // not below 0

private:
    using Placement = host::OfferService::Placement;
    using ActionRequest = host::OfferService::ActionRequest;

    void Init();
    bool Show(const Ref<Placement>& placement);
    void SaveBalance() const;
    void Print(const std::string& text) const;

    void HandleOnConnectSuccess() override;
    void HandleOnConnectFailure() override;
    void HandlePlacementRequestSuccess(Placement& placement) override;
    void HandlePlacementRequestFailure(Placement& placement, const std::string& error) override;
    void HandlePlacementContentReady(Placement& placement) override;
    void HandlePlacementContentShow(Placement& placement) override;
    void HandlePlacementContentDismiss(Placement& placement) override;
    void HandleOnPurchaseRequest(Placement& placement, const ActionRequest& complete) override;
    void HandleOnRewardRequest(Placement& placement, const ActionRequest& complete) override;
    void HandleAwardCurrencyResponse(const std::string& currency, int balance) override;
    void HandleAwardCurrencyResponseFailure(const std::string& error) override;
    void HandleGetCurrencyBalanceResponse(const std::string& currency, int balance) override;
    void HandleGetCurrencyBalanceResponseFailure(const std::string& error) override;
    void HandleSpendCurrencyResponse(const std::string& currency, int balance) override;
    void HandleSpendCurrencyResponseFailure(const std::string& error) override;
    void HandleEarnedCurrency(const std::string& currency, int amount) override;
    void HandleVideoStart() override;
    void HandleVideoError(const std::string& status) override;
    void HandleVideoComplete() override;

    std::string key_, offerwallName_, movieName_, freeMovieName_;
    Ref<Placement> offerwallPlacement_, moviePlacement_, freeMoviePlacement_;
    bool initialize_ = false;
    bool movieOnly_;
    bool log_;
    OfferState offerState_ = OfferState::None;

    int balance_ = 0;
    int unspent_ = 0;         // what is in balance_ already, and still in the service's too
    std::deque<int> spends_;  // asked of the service and not yet answered
};

}  // namespace sorel::game
