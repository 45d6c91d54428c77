#pragma once

#include "game/subscreens/SubForm.h"
#include "game/subscreens/items/Ware.h"

// What the item shop's steps, its trade and its drawing share.
namespace sorel::game::item_shop {

enum Step { SHOP_GREETING, MODE_SELECT, SHOPPING, SMITH };
enum Mode { MODE_BUY, MODE_SALE, MODE_SMITH, MODE_END };
enum Tab { TAB_ALL, TAB_EQUIP, TAB_ITEM, TAB_CHIP };

struct Price {
    enum Currency { MONEY, MEDALS, WOOD };

    static Price Of(const Ware& ware, int mode);
    int Purse() const;        // unless it is money
    int64_t Missing() const;  // of it in the player's pocket; 0 when that covers it

    Currency currency;
    int amount;
};

inline int& BalloonFrames(SubForm& form) { return form.value1_; }
inline int& TabOf(SubForm& form) { return form.value2_; }
inline int& CoinFrames(SubForm& form) { return form.value3_; }  // left of a deal's sparkle
inline Vector<Ware>& RowsOf(SubForm& form) { return form.ary1_.As<Ware>(); }

Vector<Ware> GetShoppingList(int mode, int tab);
void SetShopBalloon(SubForm& form, const std::string& text);  // an empty one hides it
void Buy(SubForm& form, const Ware& ware);
void Sell(SubForm& form, const Ware& ware);

}  // namespace sorel::game::item_shop
