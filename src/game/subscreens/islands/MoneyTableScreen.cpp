// The books: what came in and went out this month or this year, in all or from guests and harvests alone.
#include "game/island/player/Player.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

// The values double as the page number shown in the window's title, so they must count up from 0
// with PERIODS last.
enum { SHOWS_MONTH, SHOWS_YEAR, PERIODS };  // value1_
enum { PAGE_ALL, PAGE_TRADE, PAGES };       // select_

constexpr int ROWS = 4, ROW_HEIGHT = 24, TABLE_Y = 46;
constexpr int INCOME_RIGHT = 128, EXPENSE_RIGHT = 203;

// What is shown, written once for each page.
struct Sheet {
    // No page or period is -1, so a new sheet never matches the screen and is written at the first
    // draw.
    int page = -1, shows = -1;
    std::array<std::string, ROWS> income, expense;
    std::string guests;
};

// Adds up one period and one direction over all sources of a book. The sum has 64 bits whatever
// type the book's amounts have.
template <class Amount>
int64_t SumUp(const Player::Book<Amount>& book, int period, int direction) {
    int64_t sum = 0;
    for (const auto& source : book) sum += source[period][direction];
    return sum;
}

std::string WriteMoney(int64_t amount) { return Language::LT("<0>Ｇ", SubForm::Comma(amount)); }

// Turns the books into finished text. The first page sums all sources; the trade page picks single
// ones: guests against running costs for money, and the harvest for the other three rows.
Sheet WriteSheet(const Player& player, int page, int shows) {
    constexpr int IN = Player::BOOK_INCOME, OUT = Player::BOOK_EXPENSE;
    const int period = shows == SHOWS_MONTH ? Player::PERIOD_MONTH : Player::PERIOD_YEAR;
    const bool all = page == PAGE_ALL;
    const auto& money = player.moneyTable_;
    Sheet sheet{page, shows};
    sheet.income[0] = WriteMoney(all ? SumUp(money, period, IN) : money[Player::MONEY_TYPE_GUEST][period][IN]);
    sheet.expense[0] = WriteMoney(all ? SumUp(money, period, OUT) : money[Player::MONEY_TYPE_RUNNING][period][OUT]);
    // Row 0 is money. The books must stay in the order food, wood, gold, because DrawRowHeads
    // picks the icons of these rows by number alone.
    int row = 1;
    for (const auto* book : {&player.foodPointTable_, &player.woodPointTable_, &player.goldPointTable_}) {
        sheet.income[row] =
            SubForm::Comma(all ? SumUp(*book, period, IN) : (*book)[Player::RESEARCH_ADD_HARVEST][period][IN]);
        // The trade page has no expenses for these rows; their text stays empty and the cells
        // blank.
        if (all) sheet.expense[row] = SubForm::Comma(SumUp(*book, period, OUT));
        row++;
    }
    sheet.guests = Language::LT("<0>人", SubForm::Comma(player.guestNum_[period]));
    return sheet;
}

void DrawGrid(Graphics& g) {
    constexpr int LINE = Rgb(0xD1D1D1);
    SubForm::DrawRect(g, 11, TABLE_Y - 1, 198, ROWS * ROW_HEIGHT + 1, LINE);
    // The stripes go first, since the dark column of the row heads and the dividing line are
    // painted over them.
    for (int row = 0; row < ROWS; row++) {
        SubForm::FillRect(g, 12, TABLE_Y + row * ROW_HEIGHT, 197, ROW_HEIGHT,
                          row % 2 == 0 ? Rgb(0xEFEFEF) : Rgb(0xFEFEFE));
    }
    SubForm::FillRect(g, 12, TABLE_Y, 45, ROWS * ROW_HEIGHT, Rgb(0x8D8D8D));
    SubForm::FillRect(g, 133, TABLE_Y, 1, ROWS * ROW_HEIGHT, LINE);
}

void DrawRowHeads(Graphics& g, int page) {
    constexpr int ICON_X = 40;
    const auto label = [&](const char* text, int row) {
        DrawTextIn(g, text, 14, TABLE_Y + row * ROW_HEIGHT + 6, 26, Graphics::WHITE);
    };
    label(page == PAGE_ALL ? "全て" : "観光", 0);
    if (page == PAGE_TRADE) label("収穫", 1);
    DrawCommon(g, ICON_X, TABLE_Y + 4, RESCOM_SEB_MONEY, 0);
    // Starts one row down, below the money: purse 0 stands in row 1.
    for (int purse = 0; purse < Player::END; purse++) {
        DrawCommon(g, ICON_X, TABLE_Y + (purse + 1) * ROW_HEIGHT + 4, RESCOM_SEB_RESEARCH_POINT_ICON, purse);
    }
}

void DrawAmounts(Graphics& g, const Sheet& sheet) {
    constexpr int COLUMN = 69;
    for (int row = 0; row < ROWS; row++) {
        // The money row sits a little higher and one pixel further right than the pattern of the
        // others, whose text is at 78, 102 and 126.
        const int y = row == 0 ? 52 : 54 + row * ROW_HEIGHT, shift = row == 0 ? 1 : 0;
        // The text is anchored at the right of a box 69 wide, so the box starts that much before
        // the column's edge: 128 - 69 = 59 for the income.
        DrawTextIn(g, sheet.income[row], INCOME_RIGHT + shift - COLUMN, y, COLUMN, AppData::COLOR_FONT_BLACK,
                   Graphics::ANCHOR_RIGHT);
        DrawTextIn(g, sheet.expense[row], EXPENSE_RIGHT + shift - COLUMN, y, COLUMN, Graphics::RED,
                   Graphics::ANCHOR_RIGHT);
    }
}

// No function for opening is needed, as the sheet is written while drawing.
const SubScreen MONEY_TABLE({SubForm::TYPE_MONEY_TABLE}, nullptr, &SubForm::ProMoneyTable, &SubForm::DrawMoneyTable);

}  // namespace

bool SubForm::ProMoneyTable() {
    ScrollControl(PAGES, 1);
    // Wraps round at both ends, so month and year can be reached from each other in either
    // direction.
    value1_ = Wrap(value1_ + RepeatX(), PERIODS);
    if (IsBack()) return Pop();
    SetSoftlabel();
    return true;
}

void SubForm::DrawMoneyTable(Graphics& g) {
    Sheet& sheet = Kept<Sheet>();
    // The text is written anew only when the page or the period changes. Amounts that change while
    // the screen stays on one page don't show until the player switches.
    if (sheet.page != select_ || sheet.shows != value1_) sheet = WriteSheet(*apdat_->player_, select_, value1_);
    DrawWindow(g, 223, 174, WINDOW_OFFSET_Y, "収支情報", value1_, PERIODS, true);
    DrawTextIn(g, value1_ == SHOWS_MONTH ? "今月" : "今年", 13, 26, 66, COLOR_FONT_BROWN);
    DrawTextIn(g, "収入", 83, 26, 48, AppData::COLOR_FONT_BLUE);
    DrawTextIn(g, "支出", 159, 26, 48, AppData::COLOR_FONT_BLUE);
    apdat_->DrawBox(g, 9, 41, 204, 109);
    DrawScroll(g, 215, 42, 107, PAGES, 1);
    DrawGrid(g);
    DrawRowHeads(g, select_);
    DrawAmounts(g, sheet);
    DrawTextIn(g, "来客数", 25, 155, 90, COLOR_FONT_BROWN);
    g.DrawString(sheet.guests, EXPENSE_RIGHT, 155, Graphics::ANCHOR_RIGHT, AppData::COLOR_FONT_BLACK);
}

}  // namespace sorel::game
