// Medals for missing food, wood or money, and the way to the shop that trades in them.
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/shops/ShopDoors.h"

namespace sorel::game {

namespace {

constexpr int EXCHANGE_COIN_UPPER_LIMIT = 1000;
constexpr int MONEY_BY_ONE_COIN = 100, FOOD_BY_ONE_COIN = 3, WOOD_BY_ONE_COIN = 3;

// By Player::FOOD, Player::WOOD and SubForm::EXCHANGE_MONEY.
const Array<int> RATES = {FOOD_BY_ONE_COIN, WOOD_BY_ONE_COIN, MONEY_BY_ONE_COIN};
const Array<std::string> POINT_NAMES = {"食料", "木材", "お金"};

// The carrier has no step: the frame closes it once it has handled the answer.
const SubScreen CARRIER({SubForm::TYPE_GOTO_EXCHANGE_MONEY}, nullptr, nullptr, nullptr);
const SubScreen GOLD_SHOP({SubForm::TYPE_GOLD_SHOP}, nullptr, &SubForm::ProGoldShop, nullptr);

}  // namespace

Ref<SubForm> SubForm::GetDialogExchangeMoney(int64_t missing, int point) {
    const Player& player = *AppData::GetInstance().player_;
    const int64_t medals = missing / RATES[point] + 1;
    if (medals > EXCHANGE_COIN_UPPER_LIMIT) return nullptr;
    // A purse that can't hold the goal would throw away what the medals bought.
    if (point != EXCHANGE_MONEY && player.GetResearchPoint(point) + missing > player.GetResearchPointMax(point)) {
        return nullptr;
    }
    needPointType_ = point;
    needMoney_ = missing;
    needCoin_ = static_cast<int>(medals);
    const Ref<SubForm> offer =
        MakeDialog(LT("メダル<0>枚を<1>に変えますか", fmt::format("{}\t{}", needCoin_, LT(POINT_NAMES[point]))),
                   BUTTONSTR_HAI_IIE, RESULT_NO);
    offer->dialogId_ = DIALOG_ID_EXCHANGE;
    return offer;
}

bool SubForm::UpdateDialogExchangeMoney() {
    const Ref<SubForm> offer = std::exchange(dialogExchangeMoney_, nullptr);
    if (!offer) return false;
    if (offer->dialogId_ == DIALOG_ID_EXCHANGE && offer->result_ == RESULT_YES) Push(GetDialogExchangeMoneyFromCoin());
    return true;
}

Ref<SubForm> SubForm::GetDialogExchangeMoneyFromCoin() {
    Player& player = *AppData::GetInstance().player_;
    if (player.GetGoldPoint() < needCoin_) return MakeDialog(LT("メダルがたりません"));
    const int gain = RATES[needPointType_] * needCoin_;
    player.AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::GOLD, -needCoin_, IN_GAME);
    if (needPointType_ == EXCHANGE_MONEY) {
        player.AddMoney(Player::MONEY_TYPE_OTHER, gain);
    } else {
        player.AddResearchPoint(Player::RESEARCH_ADD_OTHER, needPointType_, gain, IN_GAME);
    }
    return MakeDialog(LT("<0> <1> を手に入れた", fmt::format("{}\t{}", LT(POINT_NAMES[needPointType_]), gain)));
}

bool SubForm::ProGoldShop() {
    Push(CreateGoldShop());
    return Pop();
}

}  // namespace sorel::game
