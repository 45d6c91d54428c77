/*
 * Runs the offer wall through the offer service's callbacks. Start connects, and success runs
 * Init, which loads the saved numbers, starts listening and creates the placements. Show requests
 * content, and the placement callbacks then move offerState_ on. Closing the content asks for the
 * service's balance; the answer is credited to balance_ and then spent at the service, with
 * unspent_ and spends_ keeping count of what is still under way.
 */
#include "game/online/offerwall/OfferWall.h"

#include <climits>
#include <numeric>

#include "host/Preferences.h"

namespace sorel::game {
namespace {

constexpr const char* UNSPENT_PREFS_KEY = "offer_wall_unspent";
constexpr const char* DIRECT_PLACEMENT = "offerwall_unit";  // shown as soon as it has content

host::OfferService& Service() { return host::OfferService::GetInstance(); }

// Show turns the null of an unnamed placement into a failure.
Ref<host::OfferService::Placement> CreatePlacement(const std::string& name) {
    return name.empty() ? nullptr : Service().CreatePlacement(name);
}

}  // namespace

OfferWall::OfferWall(std::string key, std::string offerwallName, bool log)
    : OfferWall(std::move(key), std::move(offerwallName), "", "", log) {}

// movieOnly_ is computed from the members, not from the moved parameters, so the names must stay
// declared before it.
OfferWall::OfferWall(std::string key, std::string offerwallName, std::string movieName, std::string freeMovieName,
                     bool log)
    : key_(std::move(key)),
      offerwallName_(std::move(offerwallName)),
      movieName_(std::move(movieName)),
      freeMovieName_(std::move(freeMovieName)),
      movieOnly_(offerwallName_.empty() && !movieName_.empty()),
      log_(log) {
    Print("Created");
}

void OfferWall::Start() {
    // Set before connecting, so that an early answer finds its listener.
    Service().connectListener = static_cast<ConnectListener*>(this);
    Service().Connect(key_);
    Print("Connecting");
}

void OfferWall::Init() {
    // A repeated connection must not load the saved numbers over the current ones.
    if (initialize_) return;
    initialize_ = true;
    balance_ = host::Preferences::GetInstance().GetInt(PREFS_KEY);
    unspent_ = host::Preferences::GetInstance().GetInt(UNSPENT_PREFS_KEY);
    Print(fmt::format("Init, balance {}", balance_));
    Service().listener = static_cast<Listener*>(this);
    offerwallPlacement_ = CreatePlacement(offerwallName_);
    moviePlacement_ = CreatePlacement(movieName_);
    freeMoviePlacement_ = CreatePlacement(freeMovieName_);
}

void OfferWall::Quit() {
    if (!initialize_) return;
    Print("Quit");
    Service().connectListener = nullptr;
    Service().listener = nullptr;
}

void OfferWall::HandleOnConnectSuccess() { Init(); }
void OfferWall::HandleOnConnectFailure() { Print("The connection failed"); }

void OfferWall::Print(const std::string& text) const {
    if (log_) Log::Info("[OfferWall] " + text);
}

// --- The wall ---

bool OfferWall::Show(const Ref<Placement>& placement) {
    const bool connected = Service().IsConnected();
    Print(fmt::format("Show {}, connected: {}", placement ? placement->name : "nothing", connected));
    if (!connected || !placement) {
        offerState_ = OfferState::Failed;
        return false;
    }
    // Set before the request, so that it can't overwrite a state set by a callback during the
    // call.
    offerState_ = OfferState::Start;
    placement->RequestContent();
    return true;
}

void OfferWall::HandlePlacementRequestSuccess(Placement& placement) {
    if (!placement.IsContentAvailable()) return HandlePlacementRequestFailure(placement, "no content");
    Print(placement.name + " has content");
    if (placement.name == offerwallName_ || placement.name == movieName_) {
        offerState_ = OfferState::Disp;
    } else if (placement.name == DIRECT_PLACEMENT) {
        placement.ShowContent();
    }
}

void OfferWall::HandlePlacementRequestFailure(Placement& placement, const std::string& error) {
    Print(placement.name + " failed: " + error);
    offerState_ = OfferState::Failed;
}

void OfferWall::HandlePlacementContentReady(Placement& placement) {
    Print(placement.name + " is ready");
    if (placement.IsContentAvailable()) return placement.ShowContent();
    Print(placement.name + " has no content");
}

void OfferWall::HandlePlacementContentShow(Placement& placement) { Print(placement.name + " is shown"); }

void OfferWall::HandlePlacementContentDismiss(Placement& placement) {
    Print(placement.name + " was closed");
    offerState_ = OfferState::None;
    if (!movieOnly_) CallBalance();
}

void OfferWall::HandleOnPurchaseRequest(Placement& placement, const ActionRequest& complete) {
    Print(placement.name + " asks for a purchase");
    complete();
}

void OfferWall::HandleOnRewardRequest(Placement& placement, const ActionRequest& complete) {
    Print(placement.name + " asks for a reward");
    complete();
}

void OfferWall::HandleVideoStart() { Print("The video starts"); }
void OfferWall::HandleVideoError(const std::string& status) { Print("The video failed: " + status); }
void OfferWall::HandleVideoComplete() { Print("The video is over"); }

// --- The balance ---

void OfferWall::CallBalance() {
    Print("CallBalance");
    IApplication::RunOnUiThread([] { Service().GetCurrencyBalance(); }, true);
}

// The service goes on reporting an amount until its spend is through, and it must be credited only once.
void OfferWall::HandleGetCurrencyBalanceResponse(const std::string& currency, int balance) {
    Print(fmt::format("The service holds {} {}", balance, currency));
    if (balance < 0) return;
    // With 100 unspent and a report of 40, the 100 are gone and the 40 are new, so the count
    // starts afresh.
    if (balance < unspent_) {  // it was spent after all, and only the confirmation got lost
        unspent_ = 0;
        spends_.clear();
    }
    // A first report of 100 credits 100 and sets unspent_ to 100; if 130 follows before the spend
    // is answered, only 30 more are credited. AddBalance saves both numbers, so the credit is on
    // record before the spend is asked for.
    AddBalance(balance - std::exchange(unspent_, balance));
    // What has been asked for is left out: with 130 held and 100 in spends_, 30 are due. After a
    // restart spends_ is empty, so a saved unspent_ of 100 is spent again but not credited again.
    const int due = balance - std::accumulate(spends_.begin(), spends_.end(), 0);
    if (due <= 0) return;
    // Queued before the call, so that an early answer finds its amount.
    spends_.push_back(due);
    Service().SpendCurrency(due);
}

void OfferWall::HandleSpendCurrencyResponse(const std::string& currency, int balance) {
    Print(fmt::format("Spent; the service holds {} {}", balance, currency));
    if (spends_.empty()) return;
    // The answer doesn't tell which amount was spent, so answers are matched to the queue in the
    // order of asking.
    unspent_ -= spends_.front();
    spends_.pop_front();
    SaveBalance();
}

void OfferWall::HandleSpendCurrencyResponseFailure(const std::string& error) {
    Print("The spend failed: " + error);
    // unspent_ stays as it is, so the next report finds the amount due again without crediting it
    // twice.
    if (!spends_.empty()) spends_.pop_front();
}

void OfferWall::HandleGetCurrencyBalanceResponseFailure(const std::string& error) { Print("No balance: " + error); }
void OfferWall::HandleAwardCurrencyResponseFailure(const std::string& error) { Print("No award: " + error); }

void OfferWall::HandleAwardCurrencyResponse(const std::string& currency, int balance) {
    Print(fmt::format("Awarded; the service holds {} {}", balance, currency));
}

void OfferWall::HandleEarnedCurrency(const std::string& currency, int amount) {
    Print(fmt::format("Earned {} {}", amount, currency));
    Service().ShowDefaultEarnedCurrencyAlert();
}

void OfferWall::AddBalance(int amount) {
    // Added in 64 bits and capped, so a full balance can't overflow into a negative one.
    balance_ = static_cast<int>(std::min<int64_t>(int64_t{balance_} + amount, INT_MAX));
    SaveBalance();
}

void OfferWall::SubBalance(int amount) {
    balance_ = std::max(balance_ - amount, 0);
    SaveBalance();
}

void OfferWall::SaveBalance() const {
    Print(fmt::format("Balance {}", balance_));
    host::Preferences& preferences = host::Preferences::GetInstance();
    // Both numbers are saved together: a balance stored without its unspent_ could be credited
    // again after a restart.
    preferences.SetInt(PREFS_KEY, balance_);
    preferences.SetInt(UNSPENT_PREFS_KEY, unspent_);
    preferences.Save();
}

}  // namespace sorel::game
