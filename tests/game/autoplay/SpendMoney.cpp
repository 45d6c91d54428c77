// Money goes to the wish that is cheapest for its use, and is saved until that one can be paid.
#include "game/autoplay/Belongings.h"
#include "game/autoplay/Errands.h"
#include "game/autoplay/Milestones.h"
#include "game/autoplay/Strength.h"
#include "game/autoplay/TownPlan.h"
#include "game/autoplay/Trade.h"
#include "game/island/people/Human.h"
#include "game/state/data/Island.h"

namespace sorel::game::play {
namespace {

constexpr int MOST_PENS = 10;
constexpr float LAST_MONTH_TO_INVEST = 50, LAST_MONTH_FOR_TRAFFIC = 56;  // later it wouldn't pay before the score
constexpr int64_t DEAREST_TO_SAVE_FOR = 30'000;
constexpr int HIGH_SPEED_PRICE = 5'000, BOSS_PERMIT_PRICE = 15'000, AUTO_BATTLE_PRICE = 100'000;

// Holds only the leader, not a list: each wish added either replaces it or is dropped. So the
// callers may add in any order, except that of equals the first stays.
class Wishes {
public:
    // The higher its use, the sooner it comes.
    void Add(double use, Wish wish) {
        // The price for one unit of use, and the lowest wins: 3,000 G at use 3 ranks 1,000 and
        // goes before 900 G at use 0.5, which ranks 1,800.
        const double rank = static_cast<double>(wish.cost) / use;
        if (!best || rank < rank_) std::tie(best, rank_) = std::pair(std::move(wish), rank);
    }
    // The price is for one piece; the wish costs that times the count.
    void AddPurchase(double use, const Ware& ware, int64_t price, int count = 1) {
        Add(use, {fmt::format("buys {} {}", count, Language::LT(ware.Name())), price * count,
                  [=](Hands& hands) { Buy(hands, ware, count); }});
    }

    MaybeWish best;

private:
    // Means nothing until there is a best, which is why Add asks for that first.
    double rank_ = 0;
};

int64_t PriceOf(const Equip& piece) { return piece.price_[Equip::PRICE_AMOUNT]; }

void AddEquipment(Wishes& wishes) {
    // What lies in stock is to be worn before more is bought.
    if (FindBetterOutfit(IsInStock)) return;
    // Luxury is for the last boss; after her, money is the score.
    const int64_t dearest = IsLastBossBeaten() ? DEAREST_TO_SAVE_FOR : std::max(Me().GetMoney(), DEAREST_TO_SAVE_FOR);
    // The limit may lie above the money at hand, so a piece that can't be paid yet still becomes a
    // wish and is saved for.
    const auto isInReach = [&](const Equip& piece) { return IsOnSale(piece) && PriceOf(piece) <= dearest; };
    if (const std::optional<Outfit> outfit = FindBetterOutfit(isInReach)) {
        wishes.AddPurchase(2, Ware(*outfit->piece), PriceOf(*outfit->piece));
    }
}

// One for each of the front row is composed of two.
void AddWeaponsForBoss(Wishes& wishes) {
    for (Equip& piece : World().equipList_) {
        // The ingredients are bought up to two in stock: with one there already, one more.
        if (!piece.CheckComp() || !IsForMoney(piece) || piece.num_ >= 2) continue;
        const Equip& result = World().equipList_[piece.compResult_];
        if (!BeatsBossAhead(result) || CountOwned(result) >= Player::FORCE_LINE_MAX) continue;
        wishes.AddPurchase(2, Ware(piece), PriceOf(piece), 2 - piece.num_);
    }
}

// To see what it is, once there is money to spare.
void AddCuriosities(Wishes& wishes) {
    for (Equip& piece : World().equipList_) {
        // A quarter of the money at most: with 8,000 G, nothing above 2,000 G.
        if (!IsForMoney(piece) || piece.find_ == YES || PriceOf(piece) * 4 > Me().GetMoney()) continue;
        wishes.AddPurchase(0.5, Ware(piece), PriceOf(piece));
    }
}

void AddSupplies(Wishes& wishes) {
    // Refills only when the stock has sunk below the least, and then up to twice that, so that the
    // errand isn't run for single items. With a least of 3 and 2 left it buys 4; a rich player's
    // least is 12, and he buys 22.
    const auto keep = [&](Consumables& item, int least, double use) {
        if (IsRich() && item.type_ != Consumables::TYPE_CAPTURE) least *= 4;
        if (item.num_ < least) wishes.AddPurchase(use, Ware(item), item.price_, 2 * least - item.num_);
    };
    // The greatest health in the front row, but at least 100. It bounds the effect of all the
    // kinds in the table below.
    int life = 100;  // what is stronger would be wasted
    for (const Ref<Enemy>& member : FrontRow()) life = std::max(life, member->GetParam(Enemy::PARAM_HP_MAX));
    // A least of 0 switches a kind off: no stock is below it, and four times 0 is still 0.
    for (const auto& [type, least] : {std::pair<int, int>{Consumables::TYPE_HP_HEAL, 3},
                                      {Consumables::TYPE_REVIVE, 1},
                                      {Consumables::TYPE_MP_HEAL, IsHard() ? 2 : 0},
                                      {Consumables::TYPE_HP_ALL_HEAL, IsRich() ? 1 : 0}}) {
        const auto best = FindItem([&, wanted = type](const Consumables& item) {
            return item.type_ == wanted && IsSold(item) && item.effectNum_[0] <= life;
        });
        if (best) keep(*best, least, 0.5);
    }
    for (Consumables& item : World().consList_) {
        // A range test, so it relies on the attributes being numbered in a row from NONE to
        // THUNDER.
        const bool tempts = item.captureType_ >= Enemy::ATTRIBUTE_NONE && item.captureType_ <= Enemy::ATTRIBUTE_THUNDER;
        if (item.type_ == Consumables::TYPE_CAPTURE && tempts && IsSold(item)) keep(item, 3, 0.5);
    }
}

void AddPen(Wishes& wishes) {
    const int pens = Home().GetHouseChip(ChipModel::TYPE_ENEMY_HOUSE).Size();
    // Another pen only when there are more monsters than pens.
    if (pens >= MOST_PENS || Me().enemyBox_.Size() <= pens) return;
    for (ChipModel& model : World().chipModel_) {
        const bool sold = model.IsShop() && model.shopRank_ <= Me().shoppingChipLv_;
        // A pen that was bought but isn't built yet counts in num_, and no second one is bought on
        // top of it.
        if (model.type_ == ChipModel::TYPE_ENEMY_HOUSE && sold && model.num_ == 0)
            wishes.AddPurchase(0.5, Ware(model), model.shopBuyPrice_);
    }
}

void AddInvestments(Wishes& wishes) {
    // Guests and routes pay for all the rest, so they come before a piece of gear of the same price.
    static constexpr std::array<double, Island::INVEST_TYPE_END> USE = {3, 2, 2, 4};
    if (Me().heliState_ != Player::HELI_STATE_NONE) return;
    for (const Island& island : World().islandList_) {
        for (const int kind : island.GetOpenInvest()) {
            if (island.IsInvestMax(kind)) continue;
            // Trade has no last month. Traffic is dropped after month 56, the other kinds after
            // month 50.
            if (Months() > (kind == Island::INVEST_TYPE_TRAFFIC ? LAST_MONTH_FOR_TRAFFIC : LAST_MONTH_TO_INVEST) &&
                kind != Island::INVEST_TYPE_TRADE)
                continue;
            const int cost = island.investEnvent_[kind][island.investEnventStep_[kind]][Island::INVEST_MONEY];
            // USE is indexed by the kind of investment, so its order has to follow the INVEST_TYPE
            // constants. The wish keeps a reference to the island, which lives in the world's list
            // and outlasts this function.
            wishes.Add(USE.at(kind),
                       {fmt::format("invests {} G in {} of {}", cost, Language::LT(Island::investNames_[kind]),
                                    Language::LT(island.GetName())),
                        cost, [&island, kind](Hands& hands) { Invest(hands, island, kind); }});
        }
    }
}

// Both rows of presses stop when the game's own state shows the result, not after a fixed count,
// so it doesn't matter where the cursor starts.
void SpeedUp(Hands& hands) {
    constexpr int ROW_SPEED = 1;
    const Ref<SubForm> settings = OpenScreen(hands, SubForm::MENU_SYSTEM, SubForm::MENU_CONFIG, SubForm::TYPE_CONFIG);
    PressUntil(hands, settings, Keys::Down, [&] { return settings->select_ == ROW_SPEED; });
    PressUntil(hands, settings, Keys::Right, [] { return World().save_->ints[SAVEI_GAME_SPEED] == 1; });
}

// Two steps in one wish: the purchase at the merchant, then a yes to the dialog in the party's
// menu.
void LeaveBattlesToParty(Hands& hands) {
    BuyFromMerchant(hands, BillingForm::Offer::AUTO_BATTLE);
    OpenScreen(hands, SubForm::MAIN_MENU_ENEMY, SubForm::MENU_OPERATIONS, SubForm::TYPE_DIALOG);
    AnswerDialog(hands, SubForm::RESULT_YES);
}

void AddPermits(Wishes& wishes) {
    const auto add = [&](int flag, double use, const char* name, int price, BillingForm::Offer::Kind kind) {
        if (!Has(flag)) wishes.Add(use, {name, price, [kind](Hands& hands) { BuyFromMerchant(hands, kind); }});
    };
    // Price and use put these far apart: the fast speed ranks 2,500, the permit for bosses 37,500.
    add(Player::FLAG_HIGH_SPEED, 2, "buys the fast speed", HIGH_SPEED_PRICE, BillingForm::Offer::HIGH_SPEED);
    add(Player::FLAG_CAPTURE_EVENT_GROUP, 0.4, "buys the permit for bosses", BOSS_PERMIT_PRICE,
        BillingForm::Offer::CAPTURE_PERMIT);
    // At use 0.1 this ranks 1,000,000, so it wins only when next to nothing else is wished for.
    if (!Has(Player::FLAG_AUTO_BATTLE_OK) && Months() > LAST_MONTH_FOR_TRAFFIC) {
        wishes.Add(0.1, {"buys automatic battles", AUTO_BATTLE_PRICE, LeaveBattlesToParty});
    }
}

// What nobody will wear again.
MaybeWish WishToSell() {
    constexpr int HEAP = 3;
    // Nothing is sold while something in stock would still improve an outfit, as it might be the
    // very piece.
    if (Me().state_ != Player::STATE_NORMAL || FindBetterOutfit(IsInStock)) return std::nullopt;
    for (Equip& piece : World().equipList_) {
        // Only heaps of three or more, at least two ranks below the shop's: at shop level 4, ranks
        // up to 2.
        if (piece.num_ < HEAP || !IsOnSale(piece) || piece.shopRank_ + 1 >= Me().shoppingEquipLv_) continue;
        return Wish{"sells " + Language::LT(piece.name_), 0, [&piece](Hands& hands) { Sell(hands, Ware(piece)); }};
    }
    return std::nullopt;
}

}  // namespace

// One errand for each call. Switching the speed and selling cost nothing and so come before the
// wishes are even compared. After that all wishes compete, and only the winner may be paid: if the
// money doesn't reach, the answer is false and no cheaper wish steps in, which is how money gets
// saved.
bool SpendMoney(Hands& hands) {
    if (Has(Player::FLAG_HIGH_SPEED) && World().save_->ints[SAVEI_GAME_SPEED] != 1) {
        return Fulfil(hands, {"switches to the fast speed", 0, SpeedUp});
    }
    Wishes wishes;
    // Which wishes compete depends on the shops that are open; investments need none.
    if (IsOpen(ChipModel::TYPE_ITEM_SHOP)) {
        if (const MaybeWish sale = WishToSell()) return Fulfil(hands, *sale);
        AddEquipment(wishes);
        AddWeaponsForBoss(wishes);
        AddCuriosities(wishes);
        AddSupplies(wishes);
        AddPen(wishes);
    }
    if (IsOpen(ChipModel::TYPE_GOLD_SHOP)) AddPermits(wishes);
    AddInvestments(wishes);
    return wishes.best && wishes.best->cost <= Me().GetMoney() && Fulfil(hands, *wishes.best);
}

}  // namespace sorel::game::play
