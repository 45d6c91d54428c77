/*
 * Draws the item shop's subscreen from the state in SubForm and registers the touch areas in the
 * same pass. SubForm::DrawItemShop picks the layout from processStep_: the SMITH step has a list
 * of its own, the other steps share a top line and a ware list, over which MODE_SELECT lays the
 * mode menu. Rows are read from RowsOf(form) by index, and select_ decides which one gets the
 * selection bar and what the footer says. Drawing has an effect on the wares too, as a row that is
 * drawn is marked as seen.
 */
#include "game/ids/ResEffect.h"
#include "game/ids/ResGame.h"
#include "game/island/player/Player.h"
#include "game/online/news/NewsBanner.h"
#include "game/subscreens/items/ListParts.h"
#include "game/subscreens/shops/ItemShop.h"
#include "game/subscreens/shops/Shopkeeper.h"

namespace sorel::game {

using namespace item_shop;

namespace {

const TabNames TAB_NAMES = {"すべて", "そうび", "消耗品", "チップ"};
// DrawModeMenu indexes this by mode, from 0 to MODE_END - 1, so the order must follow the mode
// constants.
const Array<std::string> MODE_NAMES = {"買う", "売る", "装備品の強化"};

constexpr int ICON_X = 14, NAME_X = 32;
constexpr int CENTER = Graphics::ANCHOR_CENTER;

// Has to come first in a row: the screen draws in call order, so a later bar would cover icon and
// text.
void DrawRowGround(SubForm& form, Graphics& g, int index, int y) {
    const Rect bar(13, y, 197, LIST_ROW_HEIGHT);
    if (index == form.select_) DrawSelectionBar(g, bar);
    AddListRowTouch(g, bar, index, index == form.scrollValue_);
}

void DrawSmithRow(SubForm& form, Graphics& g, int index, int y) {
    const Equip& piece = *RowsOf(form)[index].equip;
    const int starX = Language::English() ? 136 : 110;
    DrawRowGround(form, g, index, y);
    piece.DrawIcon(g, ICON_X, y);
    // The name ends five pixels before the star: it gets 110 - 5 - 32 = 73 pixels, or 136 - 5 - 32
    // = 99 in English.
    DrawSmallTextIn(g, piece.name_, NAME_X, y + 2, starX - 5 - NAME_X, AppData::COLOR_FONT_BLACK);
    DrawCommon(g, starX, y + 8, RESCOM_SEB_STAR, FRAME_STAR_LIT);
    // A piece that can't be strengthened further shows this mark in place of a cost, and neither
    // its remaining count nor its cost is asked for.
    if (!piece.IsStrengthen()) return DrawCommon(g, 166, y + 3, RESCOM_SEB_MAX, 0);
    DrawNumber(g, RESCOM_SEB_NUM_MINI, piece.GetStrengthenNum(), starX + 3, y + 7);
    DrawPurseIcon(g, Player::GOLD, 163, y);
    const int cost = piece.GetStrengthenCost();
    DrawNumber(g, PriceDigits(form.apdat_->player_->GetGoldPoint() >= cost), cost, 186, y + 3);
}

void DrawSmithPromise(Graphics& g, const Equip& piece) {
    if (!piece.IsStrengthen()) return DrawListFooter(g, "これ以上強化できません", Graphics::RED);
    const int leftX = Language::English() ? 140 : 166;
    // Both texts share the footer line. The first starts at 14 and is leftX - 18 wide, so it ends
    // four pixels before the second: 14 + 148 = 162 for a leftX of 166.
    DrawTextIn(g, *Filled("<0>がｱｯﾌﾟするかも", piece.GetStrengthenStr()), 14, LIST_FOOTER_Y, leftX - 18,
               AppData::COLOR_FONT_BLACK);
    DrawTextIn(g, *Filled("残り<0>回", piece.GetStrengthenNum()), leftX, LIST_FOOTER_Y, 216 - leftX,
               AppData::COLOR_FONT_BLACK);
}

void DrawSmithList(SubForm& form, Graphics& g) {
    constexpr int HEAD_COLOR = Rgb(0x8E5215);
    const int rows = form.ary1_.Size();
    g.DrawString("装備名", NAME_X, 27, Graphics::ANCHOR_DEFAULT, HEAD_COLOR);
    g.DrawString("費用", 169, 27, Graphics::ANCHOR_DEFAULT, HEAD_COLOR);
    DrawListBox(g);
    AddListScrollBar(g, rows);
    if (rows == 0)
        return DrawCentered(g, "強化できるものがありません", LIST_CENTER_X, 48, 196, AppData::COLOR_FONT_BLACK);
    ForEachVisibleRow(form, rows, [&](int index, int y) { DrawSmithRow(form, g, index, y); });
    // select_ may lie beyond the end of the list; then there is no footer.
    if (form.select_ < rows) DrawSmithPromise(g, *RowsOf(form)[form.select_].equip);
}

void DrawPrice(Graphics& g, const Price& price, int digits, int y) {
    if (price.currency == Price::MONEY) {
        // Money is right-aligned against its sign, which comes from the same digit set and so
        // changes its look together with the number. Other currencies have an icon in front and a
        // centred number.
        DrawNumber(g, digits, price.amount, 176, y + 3, Graphics::ANCHOR_RIGHT);
        DrawCommon(g, 177, y + 3, digits, FRAME_NUM_MONEY_2);
    } else {
        DrawPurseIcon(g, price.Purse(), 136, y);
        DrawNumber(g, digits, price.amount, 168, y + 3, CENTER);
    }
}

void DrawName(Graphics& g, const Ware& ware, int color, int y) {
    const int left = ware.item ? NAME_X + 3 : NAME_X;
    const int starX = Language::English() ? 116 : 105;
    ware.DrawIcon(g, ICON_X, y);
    // Names stop at x 124, just before the divider at 125, or four pixels before the star of a
    // piece of equipment. That leaves an item 124 - 35 = 89 pixels and equipment 105 - 4 - 32 =
    // 69.
    DrawSmallTextIn(g, ware.Name(), left, y + 2, (ware.equip ? starX - 4 : 124) - left, color);
    if (ware.equip) AppData::GetInstance().DrawNumStar(g, ware.equip->GetSlotNum(), starX, y + 8);
}

void DrawWareRow(SubForm& form, Graphics& g, int index, int y) {
    const Ware& ware = RowsOf(form)[index];
    const Price price = Price::Of(ware, form.mode_);
    // Whatever isn't being bought counts as affordable, so the sale list never shows the colours
    // of a missing sum.
    const bool affordable = form.mode_ != MODE_BUY || price.Missing() == 0;
    DrawRowGround(form, g, index, y);
    ware.MarkSeen();
    DrawName(g, ware, PriceColor(affordable), y);
    DrawPrice(g, price, PriceDigits(affordable), y);
    DrawNumber(g, RESCOM_SEB_NUM_BLUE, ware.Stock(), 200, y + 3, CENTER);
    if (ware.IsNew()) DrawCommon(g, 2, y + 3, RESCOM_SEB_NEW);
    if (index == form.select_ && CoinFrames(form) > 0) {
        // Thank in ItemShopTrade.cpp sets the counter to the effect's full length, and the frame
        // is what has already run off: with a length of 12, a counter of 12 draws frame 0 and a
        // counter of 1 draws frame 11.
        const int frame = form.apdat_->GetEffectMaxFrame(RESEFFECT_SEB_GET_EFFECT) - CoinFrames(form);
        form.apdat_->DrawEffect(g, 201, y + 7, RESEFFECT_SEB_GET_EFFECT, frame);
    }
}

void DrawWares(SubForm& form, Graphics& g) {
    const int rows = form.ary1_.Size();
    AddListScrollBar(g, rows);
    if (rows == 0) return;
    ForEachVisibleRow(form, rows, [&](int index, int y) { DrawWareRow(form, g, index, y); });
    DrawListDivider(g, 125);
    DrawListDivider(g, 187);
    if (form.select_ < rows) DrawListFooter(g, RowsOf(form)[form.select_].explain);
}

void DrawTopLine(SubForm& form, Graphics& g) {
    if (form.text_.empty()) {
        // The last argument flips every 12 frames: 0 for frames 0 to 11, 1 for 12 to 23, then 0
        // again.
        return DrawListTabs(g, TAB_NAMES, TabOf(form), GameView::VALUE_SHOP_TAB, form.frame_ / 12 % 2);
    }
    if (form.ary1_) AddListTabTouches(g, GameView::VALUE_SHOP_TAB);  // who knows where they are needn't wait
    // Brings the empty balloon, so the text has to follow it.
    DrawShopkeeper(g, RESGAME_SEB_ITEM_SHOP_KEEPER);
    DrawTextIn(g, form.text_, 37, 24, 160, AppData::COLOR_FONT_BLACK, CENTER);
}

void DrawModeMenu(SubForm& form, Graphics& g) {
    DrawWindowOverList(g, 142, 81);
    form.apdat_->DrawBox(g, 9, 3, 127, 71);
    for (int mode = 0; mode < MODE_END; mode++) {
        // Rows are 21 pixels apart and 16 high, which leaves a gap of 5: mode 1 covers y 31 to 47.
        const Rect bar(14, 10 + 21 * mode, 118, 16);
        if (mode == form.mode_) {
            DrawSelectionBar(g, bar);
            DrawCommon(g, 12, bar.Y + 8, RESCOM_SEB_FINGER_R);
        }
        DrawCentered(g, MODE_NAMES[mode], 71, bar.Y + 2, 104, AppData::COLOR_FONT_BLACK);
        SubForm::AddTouch(g, bar, SubForm::Drug(SubForm::Tv(GameView::VALUE_MODE, mode)));
    }
    // The banner is placed in whole-screen coordinates, at the bottom centre, so the origin has to
    // be back at 0, 0.
    g.SetOrigin(0, 0);
    form.newsBanner_->Draw(g, SubForm::SCREEN_WIDTH / 2, SubForm::SCREEN_HEIGHT, CENTER | Graphics::ANCHOR_BOTTOM,
                           true);
}

}  // namespace

void SubForm::DrawItemShop(Graphics& g) {
    static const std::string NAME = "ミルダン商会";
    DrawListWindow(g, NAME);
    if (processStep_ == SMITH) return DrawSmithList(*this, g);
    DrawTopLine(*this, g);
    DrawListBox(g);
    // ary1_ can still be null here; the empty box is drawn all the same.
    if (ary1_) DrawWares(*this, g);
    if (processStep_ == MODE_SELECT) DrawModeMenu(*this, g);
}

}  // namespace sorel::game
