// The scores of endings that the server knows, of all time or of last week.
#include "game/MyConfig.h"
#include "game/ids/SoftKeys.h"
#include "game/screens/shell/FormManager.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/items/ListParts.h"

namespace sorel::game {

namespace {

enum { TOTAL_RANK_STEP_CONNECT, TOTAL_RANK_STEP_WAIT, TOTAL_RANK_STEP_SHOW };

constexpr int NETRANK_SHOW_MAX = 10;
constexpr int DOTS = 4, FRAMES_A_DOT = 4;
constexpr int NAME_X = 32, NAME_WIDTH = 46;
constexpr int SCORE_RIGHT = 148, SCORE_WIDTH = 70;

// The texts are made once when the ranks arrive, and the score is kept beside them to find the
// player's own row.
struct Rank {
    int64_t score;
    std::string place, points;
};

bool IsAllTime(const SubForm& form) { return form.rankMode_; }

// Runs as the screen's work after StartWorker and leaves its result in ranks_. No value there
// means that the download failed.
void Download(SubForm& form) { form.ranks_ = MyConfig::GetRanking(IsAllTime(form)); }

// The place is the number of rows so far plus one, so the list is taken in the order in which it
// came. text_ changes its use here, from the waiting message to the player's own high score at the
// bottom of the window.
void ShowRanks(SubForm& form) {
    auto& rows = form.ary1_.New<Rank>();
    for (const int64_t score : *form.ranks_) {
        rows.Add({score, Language::LT("<0>位", rows.Size() + 1), Language::LT("<0>pt", AppData::CommaSeparate(score))});
    }
    form.text_ = AppData::CommaSeparate(form.apdat_->GetHighScore()) + "pt";
    form.formMan_->DrawAllForms();
    form.SetSoftLabel(SOFT_NONE, SOFT_MODORU);
    form.processStep_ = TOTAL_RANK_STEP_SHOW;
}

// Blanks stand for the dots to come, so that the centred word stays in its place.
void SetDots(SubForm& form, int dots) {
    // One dot is followed by three blanks, three dots by one, so the text has the same number of
    // characters throughout.
    form.text_ = Language::LT("通信中") + std::string(dots, '.') + std::string(DOTS - dots, ' ');
}

bool AwaitRanks(SubForm& form) {
    // The count runs from 0 to 15, and the dots change at 0, 4, 8 and 12. That shows none, one,
    // two and three dots before it starts again.
    form.frame_ = (form.frame_ + 1) % (DOTS * FRAMES_A_DOT);
    if (form.frame_ % FRAMES_A_DOT == 0) SetDots(form, form.frame_ / FRAMES_A_DOT);
    // While th_ is set the download is still at work, so ranks_ is left alone until it is gone.
    if (form.th_) return true;
    if (form.ranks_ && !form.ranks_->empty()) {
        ShowRanks(form);
        return true;
    }
    // An empty list means that the server has no scores, a missing one that it could not be asked.
    // In both cases the message is pushed and this screen closes.
    form.Push(SubForm::MakeDialog(form.ranks_ ? "データがありません" : "通信に失敗しました"));
    return form.Pop();
}

void DrawWaiting(SubForm& form, Graphics& g) {
    g.SetOrigin(0, 0);
    form.DrawWindow(g, 210, 110, "メッセージ", 5, 6, 7, MyFormBase::WNDFLAG_BOX);
    TextLayout::Draw(g, form.text_, 14, 29, 182, 53, Rgb(0x060606), 0,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
}

void DrawLine(Graphics& g, const std::string& name, const std::string& points, int y, int color) {
    DrawTextIn(g, name, NAME_X, y, NAME_WIDTH, color);
    DrawTextIn(g, points, SCORE_RIGHT - SCORE_WIDTH, y, SCORE_WIDTH, color, Graphics::ANCHOR_RIGHT);
}

// At most ten rows are drawn from scrollValue_ on, fewer at the end of the list. Each touch area
// carries the index in the whole list, not the place on the screen, so a tap selects the right row
// after scrolling too.
void DrawRows(SubForm& form, Graphics& g) {
    const Vector<Rank>& rows = form.ary1_.As<Rank>();
    bool ownIsMarked = false;
    for (int k = 0; k < NETRANK_SHOW_MAX && form.scrollValue_ + k < rows.Size(); k++) {
        const int index = form.scrollValue_ + k;
        const Rect bar(13, 45 + 17 * k, 154, 15);
        if (index == form.select_) DrawSelectionBar(g, bar);
        GameView::AddTouch(g, GameView::ID_SLIST, bar.X, bar.Y, bar.Width, bar.Height,
                           SubForm::Tv(GameView::VALUE_SELECT, index));
        // The player's own row is known only by its score. If several shown rows equal the high
        // score, only the first is red: with 9,000, 5,000, 5,000 and a high score of 5,000, that
        // is the second.
        const bool own = !ownIsMarked && rows[index].score == form.apdat_->GetHighScore();
        ownIsMarked |= own;
        DrawLine(g, rows[index].place, rows[index].points, bar.Y + 2, own ? Graphics::RED : AppData::COLOR_FONT_BLACK);
    }
}

void DrawRanking(SubForm& form, Graphics& g) {
    constexpr int WIDTH = 180, BOX_TOP = 41, BOX_HEIGHT = 175;
    AppData& apdat = *form.apdat_;
    apdat.DrawWindow(g, WIDTH, 240, SubForm::WINDOW_OFFSET_Y,
                     IsAllTime(form) ? "歴代ｸﾘｱﾎﾟｲﾝﾄﾗﾝｷﾝｸﾞ" : "先週のランキング", true);
    DrawCentered(g, "エンディング時のハイスコア", WIDTH / 2, 25, 162, AppData::COLOR_FONT_BLACK);
    apdat.DrawBox(g, 9, BOX_TOP, 161, BOX_HEIGHT);
    SubForm::DrawScroll(g, 172, BOX_TOP, BOX_HEIGHT, form.ary1_.Size(), NETRANK_SHOW_MAX);
    DrawRows(form, g);
    // The player's own score stands below the box, which ends at 216, so it stays in view while
    // the list scrolls.
    DrawLine(g, "ﾊｲｽｺｱ", form.text_, 222, AppData::COLOR_FONT_BLACK);
}

const SubScreen NET_RANKING({SubForm::TYPE_TOTAL_RANK}, nullptr, &SubForm::ProTotalRank, &SubForm::DrawTotalRank,
                            {.work = Download});

}  // namespace

bool SubForm::ProTotalRank() {
    switch (processStep_) {
        case TOTAL_RANK_STEP_CONNECT:
            SetSoftLabel(SOFT_NONE, SOFT_NONE);
            // The old result has to go before the worker starts, or a failed download could pass
            // for a success.
            ranks_.reset();
            frame_ = 0;
            SetDots(*this, 0);
            // The step is changed before the worker starts, so the next call goes to AwaitRanks
            // and no second download begins.
            processStep_ = TOTAL_RANK_STEP_WAIT;
            StartWorker();
            return true;
        case TOTAL_RANK_STEP_WAIT:
            return AwaitRanks(*this);
        default:
            ScrollControl(ary1_.Size(), NETRANK_SHOW_MAX);
            return !IsBack() || Pop();
    }
}

void SubForm::DrawTotalRank(Graphics& g) {
    // Once the worker is gone the waiting window is left out, even if ProTotalRank has not yet
    // dealt with the result.
    if (processStep_ == TOTAL_RANK_STEP_WAIT && th_) DrawWaiting(*this, g);
    if (processStep_ == TOTAL_RANK_STEP_SHOW) DrawRanking(*this, g);
}

}  // namespace sorel::game
