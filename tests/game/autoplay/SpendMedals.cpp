// The smith first, a draw twice a year, and books from what is left.
#include "game/autoplay/Belongings.h"
#include "game/autoplay/Errands.h"
#include "game/autoplay/Strength.h"
#include "game/autoplay/Trade.h"
#include "game/subscreens/shops/Gacha.h"

namespace sorel::game::play {
namespace {

constexpr int KEPT = 10;  // for the arena's door
constexpr int SLOT_BOOK_PRICE = 40;
constexpr float MONTHS_BETWEEN_DRAWS = 6;

// The first worn piece of the front row that the smith can still improve. Pieces below the shop's
// present rank are passed over, with rank 1 as the floor, so no medals go into gear that the shop
// has outgrown.
MaybeWish WishSmith() {
    for (const Ref<Enemy>& member : FrontRow()) {
        for (const int id : member->equip_) {
            Equip& piece = World().equipList_[id];
            if (!piece.IsStrengthen() || piece.shopRank_ < std::max(Me().shoppingEquipLv_, 1)) continue;
            return Wish{"strengthens " + Language::LT(piece.name_), piece.GetStrengthenCost(),
                        [&piece](Hands& hands) { Strengthen(hands, piece); }};
        }
    }
    return std::nullopt;
}

Wish WishDraw() {
    return {"draws a capsule", gacha::GACHA_COST[gacha::COURSE_DEAR], [](Hands& hands) {
                // Set before the draw, so that a draw which is broken off isn't tried again at
                // once. One begun in month 10 puts the next at 16.
                hands.diary.game.nextDraw = Months() + MONTHS_BETWEEN_DRAWS;
                DrawLot(hands, true);
            }};
}

MaybeWish WishSlotBook() {
    const Ptr<Consumables> book =
        FindItem([](const Consumables& item) { return item.type_ == Consumables::TYPE_SLOT_UP; });
    // One unused book is enough.
    if (book->num_ > 0) return std::nullopt;
    return Wish{"buys a slot book", SLOT_BOOK_PRICE,
                [book](Hands& hands) { BuyFromMerchant(hands, BillingForm::Offer::ITEM_SET, book); }};
}

}  // namespace

// The first wish found is the only one weighed. If it is too dear, nothing cheaper is bought in
// its place, and the medals pile up for it: a wish of 60 waits until there are 70.
bool SpendMedals(Hands& hands) {
    MaybeWish wish = IsOpen(ChipModel::TYPE_ITEM_SHOP) ? WishSmith() : std::nullopt;
    if (!wish && IsOpen(ChipModel::TYPE_GACHA_SHOP) && Months() >= hands.diary.game.nextDraw) wish = WishDraw();
    if (!wish && IsOpen(ChipModel::TYPE_GOLD_SHOP)) wish = WishSlotBook();
    return wish && wish->cost + KEPT <= Medals() && Fulfil(hands, *wish);
}

}  // namespace sorel::game::play
