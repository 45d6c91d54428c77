/*
 * Draws the gold shop: the window, the shopkeeper's words, a scrolling list of offers and a
 * footer. DrawGoldShop turns scrollValue_ into indices of ary1_ and hands them one by one to
 * DrawOffer, which registers the row's touch area while drawing it, so a tap reports the offer
 * that is shown there. Nothing is drawn while the list is still being fetched.
 */
#include "game/ids/ResGame.h"
#include "game/ids/ResInstall.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Pieces.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/items/ListParts.h"
#include "game/subscreens/shops/BillingForm.h"
#include "game/subscreens/shops/Shopkeeper.h"

namespace sorel::game {

namespace {

using Offer = BillingForm::Offer;

void DrawOffer(BillingForm& form, Graphics& g, int index, int y) {
    const Offer& offer = form.ary1_[index];
    const Rect bar(16, y - 7, 183, LIST_ROW_HEIGHT);
    if (index == form.select_) {
        DrawSelectionBar(g, bar);
        DrawCommon(g, 209, y, RESCOM_SEB_FINGER_L);
    }
    GameView::AddTouch(g, GameView::ID_SLIST, bar.X, bar.Y, bar.Width, bar.Height,
                       BillingForm::Tv(GameView::VALUE_SELECT, index),
                       TouchOption::Create(TouchOption::FLAG_MARKER)->Margin(80, 0, 3, 3));
    // One digit sheet serves both the price and the mark behind it, so they change together with
    // what the player can afford.
    const int digits = PriceDigits(offer.IsAffordable(*form.apdat_->player_));
    int priceX = 0;
    if (offer.kind == Offer::ITEM_SET) {
        // Reserves 10 per digit leftwards from 176. If GetNumWidth gives 4, the purse icon stands
        // at 136.
        priceX = 176 - 10 * AppData::GetNumWidth(offer.price);
        DrawPurseIcon(g, Player::GOLD, priceX, y - 7);
        form.apdat_->DrawCommaNum(g, digits, offer.price, 188, y - 4, Graphics::ANCHOR_RIGHT);
    } else {
        priceX = form.apdat_->DrawCommaNum(g, digits, offer.price, 178, y - 4, Graphics::ANCHOR_RIGHT);
        DrawCommon(g, 179, y - 4, digits, FRAME_NUM_MONEY_2);
    }
    // The name starts at 20 and is given priceX - 22, so it ends 2 before the price or its icon.
    // With priceX at 136 that is a width of 114.
    DrawSmallTextIn(g, offer.name, 20, y - 5, priceX - 22, AppData::COLOR_FONT_BLACK);
}

void DrawHeldCount(Graphics& g, const Consumables& item) {
    DrawSmallTextIn(g, "現在", 11, LIST_FOOTER_Y, 26, AppData::COLOR_FONT_BLUE);
    item.DrawIcon(g, 37, LIST_FOOTER_Y - 2);
    DrawNumber(g, RESCOM_SEB_NUM_YELLOW_2, item.num_, 76, LIST_FOOTER_Y + 1, Graphics::ANCHOR_RIGHT);
}

void DrawInstallBanner(BillingForm& form, Graphics& g) {
    constexpr float SCALE = 0.65F;
    const bool wide = form.view_->GetGameWidth() > form.view_->GetGameHeight();
    const int y = form.apdat_->save_->ints[SAVEI_QUALITY] == 1 && wide ? 169 : 174;
    ResourceManager& package = *form.apdat_->resInstallBonus_;
    const int frame = WrapFrame(package, RESINSTALL_SEB_BANNER, form.loopCounter_);
    Lib::DrawScaleSeb(g, package, 0, y, RESINSTALL_SEB_BANNER, frame, SCALE);
    // The touch area has fixed sizes that do not follow SCALE, so a change of the banner's scale
    // needs a change here too.
    GameView::AddTouch(g, GameView::ID_KEYCLICK, 0, y, 107, 33, GameView::VALUE_PRESS_INSTALL_BONUS);
}

}  // namespace

void BillingForm::DrawGoldShop(Graphics& g) {
    if (processStep_ == GOLD_SHOP_GET_LIST) return;
    static const std::string NAME = "ドルヴォ貴金属店";
    apdat_->DrawWindow(g, LIST_WINDOW_WIDTH, LIST_WINDOW_HEIGHT, SubForm::WINDOW_OFFSET_Y / 2, NAME, true);
    if (!text_.empty()) {
        DrawShopkeeper(g, RESGAME_SEB_GOLD_SHOP_KEEPER);
        DrawSmallTextIn(g, text_, 39, 24, 160, AppData::COLOR_FONT_BLACK, Graphics::ANCHOR_CENTER);
    }
    DrawListBox(g);
    AddListScrollBar(g, ary1_.Size(), OFFER_ROWS);
    // k is the place on the screen and scrollValue_ + k the offer. The second test ends the loop
    // early when the list is shorter than the box.
    for (int k = 0; k < OFFER_ROWS && scrollValue_ + k < ary1_.Size(); k++)
        DrawOffer(*this, g, scrollValue_ + k, 55 + 20 * k);
    // The index is checked first because the list can be empty. An offer without an item has no
    // held count to show.
    if (AppData::CheckLength(ary1_, select_) && ary1_[select_].item) DrawHeldCount(g, *ary1_[select_].item);
    DrawSmallTextIn(g, "タッチで購入", 128, LIST_FOOTER_Y, 86, AppData::COLOR_FONT_BLUE);
    if (hasCompanion_) DrawInstallBanner(*this, g);
}

}  // namespace sorel::game
