// What the item shop offers and takes, and at which price.
#include "game/ids/ResEffect.h"
#include "game/ids/Sounds.h"
#include "game/island/player/ThePlayer.h"
#include "game/state/AppData.h"
#include "game/subscreens/shops/ItemShop.h"
#include "game/subscreens/shops/ShopDoors.h"

namespace sorel::game {

using namespace item_shop;

namespace {

constexpr int STOCK_MAX = 99;  // buildings have no limit

// Goods are on offer up to the shop level that the player has reached for their kind; equipment,
// items and chips each have their own level.
bool IsOffered(const Equip& row) { return row.IsBuy() && row.shopRank_ <= ThePlayer().shoppingEquipLv_; }
bool IsOffered(const Consumables& row) { return row.IsBuy() && row.shopRank_ <= ThePlayer().shoppingItemLv_; }
bool IsOffered(const ChipModel& row) { return row.IsShop() && row.shopRank_ <= ThePlayer().shoppingChipLv_; }

bool IsTaken(const auto& row) { return row.num_ >= 1; }
// Preferred to the template above for chips, which must also be shop goods to be sold.
bool IsTaken(const ChipModel& row) { return row.IsShop() && row.num_ >= 1; }

// Every row that it looks at counts as unseen again.
template <class Visitor>
void ForEachListed(int mode, int tab, Visitor visit) {
    const AppData& apdat = AppData::GetInstance();
    const auto walk = [&](int part, const auto& table) {
        if (tab != TAB_ALL && tab != part) return;
        for (auto& row : table) {
            // Comes before the filter, so rows that are not visited are reset too; tables that the
            // tab leaves out keep their marks.
            row.newDelete_ = NO;
            // In a mode other than buying or selling nothing is visited.
            if (mode == MODE_BUY ? IsOffered(row) : mode == MODE_SALE && IsTaken(row)) visit(row);
        }
    };
    // The order of these calls is the order of the rows under TAB_ALL.
    walk(TAB_EQUIP, apdat.equipList_);
    walk(TAB_ITEM, apdat.consList_);
    walk(TAB_CHIP, apdat.chipModel_);
}

// Takes only the currency from the price; the amount is signed, and Buy passes a negative one to
// pay.
void AddToPocket(const Price& price, int amount) {
    if (price.currency == Price::MONEY) {
        ThePlayer().AddMoney(Player::MONEY_TYPE_OTHER, amount);
    } else {
        ThePlayer().AddResearchPoint(Player::RESEARCH_ADD_OTHER, price.Purse(), amount);
    }
}

bool OverfillsPurse(const Price& price) {
    if (price.currency == Price::MONEY) return false;
    // Reaching the maximum exactly is allowed: with 95 of 100 held, a price of 5 passes and 6
    // doesn't. Money isn't checked at all.
    return ThePlayer().GetResearchPoint(price.Purse()) + price.amount > ThePlayer().GetResearchPointMax(price.Purse());
}

std::string PurseName(const Price& price) { return Language::LT(Player::GetPointName(price.Purse())); }

void Thank(SubForm& form, int sound) {
    SetShopBalloon(form, "ありがとうございます");
    form.apdat_->PlaySe(sound);
    CoinFrames(form) = form.apdat_->GetEffectMaxFrame(RESEFFECT_SEB_GET_EFFECT);
}

void RefuseCredit(SubForm& form, const Price& price) {
    if (price.currency != Price::MONEY) return SetShopBalloon(form, Language::LT("<0>がたりません", PurseName(price)));
    SetShopBalloon(form, "お金がたりません");
    form.dialogExchangeMoney_ = form.GetDialogExchangeMoney(price.Missing(), SubForm::EXCHANGE_MONEY);
    // Without a dialog the refusal in the balloon is all that happens.
    if (!form.dialogExchangeMoney_) return;
    form.Push(form.dialogExchangeMoney_);
    BalloonFrames(form) = 0;  // the answer may change it
}

}  // namespace

Price Price::Of(const Ware& ware, int mode) {
    const bool buys = mode == MODE_BUY;
    if (ware.item) return {MONEY, buys ? ware.item->price_ : ware.item->GetSalePrice()};
    // Chips are bought for money but sold for wood.
    if (ware.chip) return buys ? Price{MONEY, ware.chip->shopBuyPrice_} : Price{WOOD, ware.chip->shopSalePrice_};
    const auto of = [](const auto& pair) {
        return Price{pair[Equip::PRICE_KIND] == Equip::PRICE_GOLD ? MEDALS : MONEY, pair[Equip::PRICE_AMOUNT]};
    };
    // Reached only when the ware is neither item nor chip, so equip must be set.
    return buys ? of(ware.equip->price_) : of(ware.equip->GetSalePrice());
}

// Gives GOLD for MONEY as well, so callers check the currency first.
int Price::Purse() const { return currency == WOOD ? Player::WOOD : Player::GOLD; }

int64_t Price::Missing() const {
    const int64_t held = currency == MONEY ? ThePlayer().GetMoney() : ThePlayer().GetResearchPoint(Purse());
    // Never negative: a price of 300 with 120 held gives 180, with 500 held 0.
    return std::max<int64_t>(amount - held, 0);
}

Vector<Ware> item_shop::GetShoppingList(int mode, int tab) {
    Vector<Ware> rows;
    ForEachListed(mode, tab, [&](auto& row) { rows.Add(Ware(row)); });
    return rows;
}

// Goes through all three tables even after a hit, and so resets newDelete_ in every row as a side
// effect.
bool HasNewGoods() {
    bool found = false;
    ForEachListed(MODE_BUY, TAB_ALL, [&](const auto& row) { found = found || row.new_ == YES; });
    return found;
}

void item_shop::Buy(SubForm& form, const Ware& ware) {
    // Both refusals come before the first change, so a failed purchase costs nothing. With 98 in
    // stock one more can be bought, with 99 none; chips are exempt.
    if (!ware.chip && ware.Stock() >= STOCK_MAX) return SetShopBalloon(form, "これ以上持てません");
    const Price price = Price::Of(ware, MODE_BUY);
    if (price.Missing() > 0) return RefuseCredit(form, price);
    AddToPocket(price, -price.amount);
    // Looks at find_ before ware.Add, thus at the state from before the purchase.
    if (ware.chip && ware.chip->find_ == NO) form.Push(SubForm::CreateFindChip(ware.chip->findEvMsg_, ware.chip->id_));
    ware.Add(1);
    Thank(form, RESSND_SE_KIRAN);
}

void item_shop::Sell(SubForm& form, const Ware& ware) {
    if (ware.Stock() < 1) return SetShopBalloon(form, "もっていないようですね");
    const Price price = Price::Of(ware, MODE_SALE);
    // Checked before the ware is taken away, so that a refused sale leaves both stock and purse as
    // they were.
    if (OverfillsPurse(price)) return SetShopBalloon(form, Language::LT("<0>の最大を超えますよ", PurseName(price)));
    ware.Add(-1);
    AddToPocket(price, price.amount);
    Thank(form, RESSND_SE_01);
}

}  // namespace sorel::game
