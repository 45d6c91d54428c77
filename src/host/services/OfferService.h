#pragma once

#include <functional>
#include <string>

#include "core/Ref.h"

namespace sorel::host {

// The advertising service that shows a wall of offers and keeps a currency for those that were taken. This one is a
// device without it; a test puts another in its place. Calls and events belong to the UI thread, and answers come in
// the order of their questions.
class OfferService {
public:
    class Placement {
    public:
        explicit Placement(std::string name) : name(std::move(name)) {}
        virtual ~Placement() = default;

        virtual void RequestContent() {}
        virtual bool IsContentAvailable() { return false; }
        virtual void ShowContent() {}

        const std::string name;
    };
    using ActionRequest = std::function<void()>;  // the service waits until it is called

    class ConnectListener {
    public:
        virtual ~ConnectListener() = default;

        virtual void HandleOnConnectSuccess() = 0;
        virtual void HandleOnConnectFailure() = 0;
    };

    class Listener {
    public:
        virtual ~Listener() = default;

        virtual void HandlePlacementRequestSuccess(Placement& placement) = 0;
        virtual void HandlePlacementRequestFailure(Placement& placement, const std::string& error) = 0;
        virtual void HandlePlacementContentReady(Placement& placement) = 0;
        virtual void HandlePlacementContentShow(Placement& placement) = 0;
        virtual void HandlePlacementContentDismiss(Placement& placement) = 0;
        virtual void HandleOnPurchaseRequest(Placement& placement, const ActionRequest& complete) = 0;
        virtual void HandleOnRewardRequest(Placement& placement, const ActionRequest& complete) = 0;

        virtual void HandleAwardCurrencyResponse(const std::string& currency, int balance) = 0;
        virtual void HandleAwardCurrencyResponseFailure(const std::string& error) = 0;
        virtual void HandleGetCurrencyBalanceResponse(const std::string& currency, int balance) = 0;
        virtual void HandleGetCurrencyBalanceResponseFailure(const std::string& error) = 0;
        virtual void HandleSpendCurrencyResponse(const std::string& currency, int balance) = 0;
        virtual void HandleSpendCurrencyResponseFailure(const std::string& error) = 0;
        virtual void HandleEarnedCurrency(const std::string& currency, int amount) = 0;

        virtual void HandleVideoStart() = 0;
        virtual void HandleVideoError(const std::string& status) = 0;
        virtual void HandleVideoComplete() = 0;
    };

    inline static Ref<OfferService> instance;  // set before the application starts
    static OfferService& GetInstance() { return *(instance ? instance : instance = MakeRef<OfferService>()); }

    virtual ~OfferService() = default;

    virtual void Connect(const std::string& /*key*/) {
        if (connectListener) connectListener->HandleOnConnectFailure();
    }
    virtual bool IsConnected() { return false; }
    virtual Ref<Placement> CreatePlacement(const std::string& name) { return MakeRef<Placement>(name); }
    virtual void GetCurrencyBalance() {}
    virtual void SpendCurrency(int /*amount*/) {}  // all of it or nothing
    virtual void ShowDefaultEarnedCurrencyAlert() {}

    virtual std::string GetPushKey() { return {}; }  // of the service's own settings; empty: it sends no push messages
    virtual void SetDeviceToken(const std::string& /*token*/) {}

    Ptr<ConnectListener> connectListener;
    Ptr<Listener> listener;
};

}  // namespace sorel::host
