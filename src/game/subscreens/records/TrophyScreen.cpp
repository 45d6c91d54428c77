// The trophies that have been revealed; those that are won are golden and dated.
#include "game/state/data/Trophy.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/items/ListParts.h"

namespace sorel::game {

namespace {

// Lists the revealed trophies, four at a time, with the chosen one's explanation in the footer.
// InitTrophy builds the rows once, ProTrophy scrolls through them and closes the screen, and
// DrawTrophy paints the visible part. Drawing also has an effect on state: each box drawn sets
// newDelete_ on its trophy, and going back clears new_ only for trophies marked that way.
constexpr int SHOWN_TROPHIES = 4, ROW_PITCH = 30;
constexpr int BOX_WIDTH = 191, BOX_HEIGHT = 29, DATE_X = 123;
constexpr int FRAME_COLOR = Rgb(0xCECCC0);

// The trophy is a pointer to the entry in trophyList_, so marks set through a row reach the game's
// own data. The explanation is fetched once, when the list is built.
struct Row {
    Ptr<Trophy> trophy;
    std::string explain;
};

void DrawIconFrame(Graphics& g, int x, int y, bool won) {
    constexpr int SIZE = 24;
    if (won) {
        Lib::DrawBox(g, x, y, SIZE, SIZE, {Rgb(0xFFC562), Rgb(0xFFCF7A), Rgb(0xFFD897), Rgb(0xFFF47F)});
    } else {
        Lib::DrawBox(g, x, y, SIZE, SIZE, {Rgb(0xD1D1D1), Rgb(0xD8D8D8), Rgb(0xE0E0E0), Rgb(0xCDCDCD)});
    }
}

void DrawWonTag(Graphics& g, int centerX, int y) {
    static const TextFormat tiny("8,,");
    // The English label needs more room than the Japanese one.
    const int width = Language::English() ? 42 : 28;
    g.FillRect(centerX - width / 2, y, width, 12, Rgb(0xF4F5F1));
    TextLayout::Draw(tiny, g, "達成", centerX - width / 2, y, width, 12, Rgb(0xA6A6A6), 0,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
}

void DrawDate(Graphics& g, const Trophy& trophy, int x, int y) {
    constexpr int WIDTH = 68;
    const int centerX = x + WIDTH / 2;
    g.FillRect(x, y + 1, WIDTH, BOX_HEIGHT - 1, Rgb(0xE0DFD8));
    // Returns before the year and month are read, because a trophy that is not won has no date to
    // show.
    if (!trophy.IsClear()) {
        for (const int dx : {-9, -3, 3}) DrawCommon(g, centerX + dx, y + 12, RESCOM_SEB_NUM_MINI, FRAME_MINI_DASH);
        return;
    }
    DrawWonTag(g, centerX, y + 3);
    DrawSmallTextIn(g, *Filled("<0>年<1>月", trophy.GetClearYear(), trophy.GetClearMonth()), x, y + 16, WIDTH,
                    AppData::COLOR_FONT_BLACK, Graphics::ANCHOR_CENTER);
}

void DrawTrophyBox(Graphics& g, Trophy& trophy, int x, int y, bool focus) {
    constexpr int NAME_X = 31;
    static const TextFormat small("10,,");
    static const std::string HIDDEN = "?  ?  ?  ?";
    // Records that the box was on screen. A trophy never scrolled into view stays unmarked and
    // keeps its new tag for the next visit.
    trophy.newDelete_ = YES;
    g.DrawRect(x, y, BOX_WIDTH, BOX_HEIGHT, FRAME_COLOR);
    DrawIconFrame(g, x + 4, y + 4, trophy.IsClear());
    DrawDate(g, trophy, x + DATE_X, y);
    // Drawn before the icon and name so that they lie on top of it. It ends at x + 30 + 93 = x +
    // 123, just where the date field begins.
    if (focus) DrawSelectionBar(g, Rect(x + NAME_X - 1, y + 1, DATE_X - NAME_X + 1, BOX_HEIGHT - 1));
    trophy.Draw(g, x + 8, y + 8);
    const bool revealed = trophy.find_ == YES;
    TextLayout::Draw(small, g, revealed ? trophy.name_ : HIDDEN, x + NAME_X + 1, y + 3, 90, 24,
                     revealed ? AppData::COLOR_FONT_BLACK : AppData::COLOR_FONT_GRAY, 0,
                     Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE, false);
    if (trophy.IsClear() && trophy.new_ == YES) DrawCommon(g, x - 3, y + 1, RESCOM_SEB_NEW);
    // Fills the one pixel between the box height of 29 and the row pitch of 30.
    g.FillRect(x, y + BOX_HEIGHT, BOX_WIDTH, 1, Rgb(0xDAD6C4));
}

const SubScreen TROPHIES({SubForm::TYPE_TROPHY}, &SubForm::InitTrophy, &SubForm::ProTrophy, &SubForm::DrawTrophy);

}  // namespace

void SubForm::InitTrophy() {
    // ProTrophy and DrawTrophy read this list back with As<Row>, so the element type must be the
    // same in all three.
    Vector<Row>& rows = ary1_.New<Row>();
    int won = 0;
    for (Trophy& trophy : apdat_->trophyList_) {
        // Clears marks from an earlier visit, for hidden trophies too.
        trophy.newDelete_ = NO;
        if (trophy.find_ == YES) rows.Add({&trophy, trophy.GetExplainText()});
        // Counts over the whole list, whether or not the trophy gets a row.
        if (trophy.IsClear()) won++;
    }
    text_ = Language::LT("褒章品ﾘｽﾄ");
    if (won >= 1) text_ += "    " + Language::LT("全<0>個達成", won);
}

bool SubForm::ProTrophy() {
    // With nothing revealed the screen closes at once, before any scrolling over an empty list.
    if (ary1_.Size() == 0) return Pop();
    SetSoftlabel();
    ScrollControl(ary1_.Size(), SHOWN_TROPHIES);
    if (!IsBack()) return true;
    // Runs only on the way out, so the new tags stay visible for the whole visit.
    for (const Row& row : ary1_.As<Row>()) {
        if (row.trophy->newDelete_ == YES) row.trophy->new_ = NO;
    }
    return Pop();
}

void SubForm::DrawTrophy(Graphics& g) {
    const Vector<Row>& rows = ary1_.As<Row>();
    DrawListWindow(g, text_);
    apdat_->DrawBox(g, 9, 23, 204, 129);
    DrawRect(g, 14, 27, 193, 119, FRAME_COLOR);
    DrawScroll(g, 215, 23, 129, rows.Size(), SHOWN_TROPHIES);
    // Stops early when fewer than four rows remain.
    for (int k = 0; k < SHOWN_TROPHIES && scrollValue_ + k < rows.Size(); k++) {
        const int index = scrollValue_ + k, y = 27 + ROW_PITCH * k;
        DrawTrophyBox(g, *rows[index].trophy, 15, y, index == select_);
        if (index == select_) DrawCommon(g, 213, y + 15, RESCOM_SEB_FINGER_L);
        GameView::AddTouch(g, GameView::ID_SLIST, 15, y, BOX_WIDTH, BOX_HEIGHT, Tv(GameView::VALUE_SELECT, index));
    }
    // With an empty list select_ points at no row, so there is no explanation to draw.
    if (select_ >= rows.Size()) return;
    DrawSmallTextIn(g, rows[select_].explain, 9, LIST_FOOTER_Y, 204, AppData::COLOR_FONT_BLACK,
                    Graphics::ANCHOR_CENTER);
}

}  // namespace sorel::game
