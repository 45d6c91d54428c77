// The medal history: where the medals came from, and where they went.
#include "base/java/JCalendar.h"
#include "game/ids/SoftKeys.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/items/ListParts.h"
#include "game/subscreens/shops/BillingForm.h"

namespace sorel::game {

namespace {

using java::util::JCalendar;

constexpr int ROWS = 8, ROW_PITCH = 18, TOP = 30;
// The number of frames that one of the two views stays on before the other replaces it.
constexpr int VIEW_FRAMES = 40;  // the counts and their difference take turns

// By SubForm::GET_COIN_TYPE.
const Array<std::string> GET_COIN_TYPE_STR = {"ｹﾞｰﾑ中",       "通信関連", "購入",           "起動ﾎﾞｰﾅｽ",
                                              "有効期間切れ", "ｵﾌｧｰｳｫｰﾙ", "ヴァルヌクラブ", "ｻﾎﾟｰﾄ"};

// Gives the clock time for a row of today and month and day for an older one. Year, month and date
// must all match, or the same day of another month would pass for today. Five past nine today
// gives "9:05", and 3 April gives "4/03".
std::string DescribeTime(const JCalendar& then, const JCalendar& today) {
    const auto same = [&](int field) { return then.Get(field) == today.Get(field); };
    if (same(JCalendar::YEAR) && same(JCalendar::MONTH) && same(JCalendar::DATE)) {
        return fmt::format("{}:{:02}", then.Get(JCalendar::HOUR_OF_DAY), then.Get(JCalendar::MINUTE));
    }
    // Calendar months count from 0, hence the 1 that is added.
    return fmt::format("{}/{:02}", then.Get(JCalendar::MONTH) + 1, then.Get(JCalendar::DATE));
}

void DrawChange(BillingForm& form, Graphics& g, const Player::CoinHistory& row, const JCalendar& today, int y) {
    // Black needs a real rise; a fall or an unchanged count is red.
    const int color = row.after > row.before ? AppData::DEF_COLOR_BLACK : Graphics::RED;
    BillingForm::DrawLine(g, 12, y, 216, y, Rgb(0xBFD8EA));
    DrawTextIn(g, DescribeTime(form.apdat_->GetCalendar(row.time), today), 12, y + 4, 32, AppData::DEF_COLOR_BLACK,
               Graphics::ANCHOR_RIGHT);
    // The source comes from a save.
    if (row.source >= 0 && row.source < GET_COIN_TYPE_STR.Length()) {
        DrawTextIn(g, GET_COIN_TYPE_STR[static_cast<int>(row.source)], 50, y + 4, 74, color);
    }
    DrawPurseIcon(g, Player::GOLD, 125, y + 2);
    // With frame_ from 0 to 39 the row shows both counts, from 40 to 79 their difference. A rise
    // from 10 to 15 reads "10⇒15" and then "+5".
    const bool showsDifference = form.frame_ / VIEW_FRAMES % 2 == 1;
    DrawTextIn(
        g, showsDifference ? fmt::format("{:+}", row.after - row.before) : fmt::format("{}⇒{}", row.before, row.after),
        144, y + 4, 72, color);
}

void DrawMedalHistoryIncrease(BillingForm& form, Graphics& g) {
    const int rows = form.aryIncrease_.Size();
    SubForm::DrawScroll(g, 221, 25, 150, rows, ROWS);
    if (rows == 0) DrawCentered(g, "履歴はありません", 114, 52, 200, AppData::COLOR_FONT_BLACK);
    // The clock gives seconds and the calendar takes milliseconds. One value serves all rows of
    // this drawing, so they are judged against the same day.
    const JCalendar today = form.apdat_->GetCalendar(AppData::GetTimeSec() * 1000);
    for (int k = 0; k < ROWS && form.scrollValue_ + k < rows; k++) {
        DrawChange(form, g, form.aryIncrease_[form.scrollValue_ + k], today, TOP + ROW_PITCH * k);
    }
}

void DrawMedalsHeld(const Player& player, Graphics& g) {
    constexpr int Y = BillingForm::MiniBoxY + 3;
    BillingForm::DrawMiniBox(g, BillingForm::MiniBoxX, BillingForm::MiniBoxY, BillingForm::MiniBoxWidth);
    g.DrawString("無料", 129, Y, Graphics::ANCHOR_LEFT, AppData::COLOR_FONT_LIGHTBLUE);
    g.DrawString(Language::LT("<0> 枚", player.GetGoldPoint()), 199, Y, Graphics::ANCHOR_RIGHT,
                 AppData::DEF_COLOR_BLACK);
}

}  // namespace

// Collects the rows to show in the order of the player's history, without the expired medals.
// Clearing first keeps a second call from doubling the rows. Changes of the history show up after
// the next call.
void BillingForm::InitMedalHistory() {
    aryIncrease_.Clear();
    for (const Player::CoinHistory& row : apdat_->player_->coinHistory_) {
        if (row.source != SubForm::EXPIRED) aryIncrease_.Add(row);
    }
}

bool BillingForm::ProMedalHistory() {
    // A clock of 0 counts as not yet known. The rows could not be told apart as today's or older
    // then, so the player gets a message and the history closes.
    if (AppData::GetTimeSec() == 0) {
        Push("時刻が取得できていません");
        return Pop();
    }
    // Wraps after both views have had their turn: 79 is followed by 0, so neither is cut short.
    frame_ = (frame_ + 1) % (2 * VIEW_FRAMES);
    select_ = scrollValue_;  // no row is marked, so each key scrolls
    // The cursor runs over the possible top rows, not over the rows themselves. 20 rows give 13
    // positions, 0 to 12, and the last one shows rows 12 to 19. A list that fits, or an empty one,
    // still has one position.
    ScrollControl(std::max(aryIncrease_.Size() - ROWS + 1, 1), 1);
    if (AppData::IsPushSoftLabel(SOFT_MODORU)) return Pop();
    if (AppData::IsPushSoftLabel(SOFT_KIYAKU)) Canvas::OpenBrowser(Lib::GetNotesUrl());
    return true;
}

void BillingForm::DrawMedalHistory(Graphics& g) {
    static const std::string TITLE = "ﾒﾀﾞﾙの増減状況";
    apdat_->DrawWindow(g, 229, 193, SubForm::WINDOW_OFFSET_Y / 2, TITLE, true);
    // Moves the contents down by 10 under the window's title. The coordinates in the helpers
    // called below count from this origin.
    g.SetOrigin(g.GetOriginX(), g.GetOriginY() + 10);
    FillRect3(g, 10, 28, 209, 150, Rgb(0xBCAE94), Rgb(0xDED3C6), Graphics::WHITE);
    DrawMedalHistoryIncrease(*this, g);
    DrawMedalsHeld(*apdat_->player_, g);
}

}  // namespace sorel::game
