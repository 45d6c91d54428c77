/*
 * Draws the match form: either the table of the most visited inns or the three inns to choose from
 * with their commands. Both screens open the same size of window and place everything from its
 * box, reading the lists straight from the form. Touch areas are registered as the rows and
 * commands are drawn, and their values come back through SetTouchValue. During a job the touch
 * areas and cursor are left out.
 */
#include "game/ids/ResCom.h"
#include "game/online/ConnectForm.h"
#include "game/online/friends/FriendShapes.h"
#include "game/online/friends/MatchForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

using Inn = MatchForm::UserRecord;
using Form = MyFormBase;

constexpr WindowSize SIZE = {226, 220, 8, 24, 21};
constexpr int MIDDLE_X = 120;
constexpr int LEFT = Graphics::ANCHOR_LEFT, CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;
constexpr int BLUE = Rgb(0x3C64C8), DARK = Rgb(0x1E1E1E), FRAME = Rgb(0x834437), VACANT = Rgb(0xEECE95);
// An inn's frame is 50 high, the picture of 48 and a border on both sides, so a pitch of 51 leaves
// one row between two inns.
constexpr int INN_PITCH = 51, RANK_PITCH = 21;
constexpr int NAME_COLUMN = 143;

// --- The ranking ---

void DrawRank(Graphics& g, const BoxedWindow& box, const Array<Inn>& inns, int row) {
    const int y = box.top + 11 + RANK_PITCH * row;
    DrawLine(g, box.left + 9, y + 12, box.right - 10, y + 12, Rgb(0xCEBB99));
    if (row >= inns.Length()) return;
    const Inn& inn = inns[row];
    // Inns of equal rank show it once: ranks 1, 2, 2, 4 leave the third row without a number.
    // Testing row 0 first keeps the index from going below 0.
    if (row == 0 || inns[row - 1].rank_ != inn.rank_) {
        g.DrawString(*Filled("<0>位", inn.rank_), box.left + 10, y, LEFT, BLUE);
    }
    g.DrawString(inn.innName_, box.left + 76, y, CENTER, DARK);
    g.DrawString(inn.name_, box.left + NAME_COLUMN, y, CENTER, BLUE);
    g.DrawString(*Filled("<0>人", inn.visitor_), box.right - 10, y, RIGHT, DARK);
}

void DrawRanking(MatchForm& form, Graphics& g) {
    const BoxedWindow box = DrawWindowInPlace(form, g, SIZE, "訪問者ランキング");
    const int headerY = Form::GetBoxHeaderY(box.top);
    g.DrawString(*Filled("人気の旅館TOP<0>", MatchForm::TOPRANK_MAX), box.left + 10, headerY, LEFT, BLUE);
    g.DrawString("女将", box.left + NAME_COLUMN, headerY, CENTER, BLUE);
    g.DrawString("訪問者", box.right - 5, headerY, RIGHT, BLUE);
    for (int row = 0; row < MatchForm::TOPRANK_MAX; row++) DrawRank(g, box, form.rankList_[MatchForm::RANKS_TOP], row);

    const Array<Inn>& own = form.rankList_[MatchForm::RANKS_OWN];
    // Without an own record the footer stays empty.
    if (own.empty()) return;
    g.DrawString2(*Filled("貴方の旅館は <co=60,100,200><0>人</co>に訪問され <co=60,100,200><1>位</co>です",
                          Form::Comma(own[0].visitor_), own[0].rank_),
                  MIDDLE_X, Form::GetBoxFooterY(box.bottom), CENTER, Graphics::BLACK);
}

// --- The inns to visit ---

// An inn tells no time of day, so that end of the text is cut off.
Ref<const std::string> DateOf(const Inn& inn) {
    const Ref<const std::string> date = Filled("<0>年<1>月 <2>:<3>");
    return Filled(std::string_view(*date).substr(0, date->find("<2>")), fmt::format("{:2}", inn.year_ + 1),
                  fmt::format("{:2}", inn.month_ + 1));
}

void DrawInnTexts(Graphics& g, const BoxedWindow& box, const Inn& inn, int y) {
    const int left = box.left + 63, right = box.right - 14;
    g.DrawString(inn.innName_, left, y - 16, LEFT, BLUE);
    // Ends 15 pixels before the country, which is set against the right edge of the same line.
    g.DrawString(inn.name_, right - 15, y - 16, RIGHT, DARK);
    g.DrawString(inn.country_, right, y - 16, RIGHT, Rgb(0x3CC864));
    g.DrawString(*DateOf(inn), left, y, LEFT, DARK);
    g.DrawString(Form::YEN(inn.money_), right, y, RIGHT, DARK);
    g.DrawString("訪問者", left, y + 16, LEFT, BLUE);
    g.DrawString(*Filled("<0> 人", inn.visitor_), right, y + 16, RIGHT, DARK);
}

void DrawInn(MatchForm& form, Graphics& g, const BoxedWindow& box, int row) {
    constexpr int SIDE = MatchForm::PICTURE_SIZE;
    const int y = box.top + 23 + INN_PITCH * row, width = box.right - box.left;
    // Null for a row beyond the end of the list, which is then drawn in the vacant colour with no
    // texts.
    const Inn* const inn = row < form.userList_.Length() ? &form.userList_[row] : nullptr;
    g.FillRect(box.left + 2, y - 19, SIDE + 2, SIDE + 2, FRAME);
    if (inn && inn->image_) {
        g.DrawImage(inn->image_, box.left + 3, y - 18);
    } else {
        g.FillRect(box.left + 3, y - 18, SIDE, SIDE, VACANT);
    }
    // The picture's frame ends at left + 51, so this one begins after a gap of one column. The
    // fill that follows leaves a border of one pixel around it.
    g.FillRect(box.left + 53, y - 19, width - 55, SIDE + 2, FRAME);
    g.FillRect(box.left + 54, y - 18, width - 57, SIDE, inn ? Rgb(0xFEF2DE) : VACANT);
    if (inn) DrawInnTexts(g, box, *inn, y);
    if (form.IsBusy()) return;
    // Only a row with an inn can be tapped. The keys can still move the finger to a vacant one,
    // where Decide does nothing.
    if (inn) {
        GameView::AddTouch(g, GameView::ID_LIST, box.left, y - 21, width, 54, Form::Tv(GameView::VALUE_SELECT, row),
                           TouchOption::Create(TouchOption::FLAG_MARKER));
    }
    if (row == form.select_) form.apdat_->resCom_->DrawSeb(g, box.right - 12, y - 11, RESCOM_SEB_FINGER_L);
}

void DrawCommand(MatchForm& form, Graphics& g, std::string_view text, int command, int centerX, int y) {
    // Both commands share the row USER_MAX, so the row alone does not tell which is chosen;
    // command_ must match too.
    const bool chosen = form.select_ == MatchForm::USER_MAX && form.command_ == command && !form.IsBusy();
    g.SetColor(Graphics::BLACK);
    const auto [left, top, width, height] =
        form.apdat_->DrawCommand(g, *Filled(text), centerX, y, CENTER, chosen, 10, chosen, &form, form.loopCounter_);
    if (form.IsBusy()) return;
    // A tap has to set two values, the row and, through ExtendValues, the command, since Decide
    // reads both.
    GameView::AddTouch(g, GameView::ID_DLGCMD, left, top, width, height,
                       Form::Tv(GameView::VALUE_SELECT, MatchForm::USER_MAX),
                       TouchOption::Create()->ExtendValues(Form::Tv(GameView::VALUE_SELMENU, command)));
}

void DrawMatching(MatchForm& form, Graphics& g) {
    const BoxedWindow box = DrawWindowInPlace(form, g, SIZE, "全国の旅館", 0);
    const int width = box.right - box.left, height = INN_PITCH * MatchForm::USER_MAX;
    g.DrawString(*Filled("訪問する旅館を選びましょう"), MIDDLE_X, Form::GetBoxHeaderY(box.top), CENTER, BLUE);
    // Three fills, each covering most of the one before, so their order matters. The first remains
    // visible as a line at the right and bottom, the second at the left and top, which makes the
    // field look raised.
    g.FillRect(box.left, box.top + 2, width, height + 3, Rgb(0x331912));
    g.FillRect(box.left, box.top + 2, width - 1, height + 2, Rgb(0x6C392E));
    g.FillRect(box.left + 1, box.top + 3, width - 2, height + 1, Rgb(0xA85F50));
    for (int row = 0; row < MatchForm::USER_MAX; row++) DrawInn(form, g, box, row);
    DrawCommand(form, g, "リストを更新", MatchForm::COMMAND_REFRESH, 65, Form::GetBoxFooterY(box.bottom));
    DrawCommand(form, g, "ランキング", MatchForm::COMMAND_RANKING, 175, Form::GetBoxFooterY(box.bottom));
}

}  // namespace

// The window centres itself, and all heights count from its box.
void MatchForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    // Hidden until the first UpdateSteps clears the flag, which also keeps the window out of the
    // picture for the upload.
    if (untilActiveHide_ || !Active()) return;
    // Centres the square in a wider view; in a narrower one the max keeps the offset at 0.
    g.SetOrigin(std::max(view_->GetGameWidth() - GameView::DESIGN_SIZE, 0) / 2, 0);
    const Guard reset([&] { g.SetOrigin(0, 0); });
    try {
        // Read once, because the worker may end the job between the two uses below.
        const bool busy = IsBusy();
        // Stays set once a draw finds no job running. During the first job only the connection
        // notice shows; during later ones the window remains beneath it.
        windowShown_ |= !busy;
        if (windowShown_) type_ == TYPE_RANKING ? DrawRanking(*this, g) : DrawMatching(*this, g);
        if (busy) ConnectForm::DrawConnect(g);
    } catch (const std::exception& error) {
        // An exception ends only this form's drawing for the frame, and the guard still puts the
        // origin back.
        Swallow(error, ToString());
    }
}

}  // namespace sorel::game
