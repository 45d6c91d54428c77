/*
 * Turns keys, wheel and touches into selection moves for sub-screens. RepeatX and RepeatY give a
 * signed step, which the grid, list and table helpers add to a position before Wrap brings it back
 * into range. The grid and table helpers store the result in the form's own fields, while
 * ScrollControl and FollowRow return theirs for the caller to keep.
 */
#include <climits>
#include <cmath>

#include "app/canvas/KInput.h"
#include "game/ids/SoftKeys.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

namespace {

// The back key wins when both repeat at once.
int Repeat(Canvas& canvas, int backKey, int onKey) {
    if (canvas.CheckKeyRepeat(backKey)) return -1;
    return canvas.CheckKeyRepeat(onKey) ? 1 : 0;
}

}  // namespace

// It comes here where no soft key says "back". There a text is read or a scene watched, and whoever may tap anywhere to
// go on may press this key as well.
bool SubForm::ProcessBackKey() {
    if (IsTopForm() && view_->GetComponent(GameView::ID_KEYCLICK, 0)) canvas_->KeyClick(Canvas::KEY_SELECT);
    return true;
}

bool SubForm::IsDecide() { return canvas_->CheckKeyPulse(Canvas::KEY_SELECT); }
// Reacts as long as the key is held, unlike IsDecide, which needs a fresh pulse.
bool SubForm::IsHurried() {
    return canvas_->CheckKeyState(Canvas::KEY_SELECT) || view_->CheckFirstTouch(GameView::ID_KEYCLICK, 0);
}
bool SubForm::IsBack() { return apdat_->IsPushSoftLabel(SOFT_MODORU); }
int SubForm::RepeatX() { return Repeat(*canvas_, Canvas::KEY_LEFT, Canvas::KEY_RIGHT); }

int SubForm::RepeatY() {
    constexpr float NOTCH = 0.1F;
    // The wheel only scales the step; the direction comes from the keys. A wheel value of 0.3
    // makes 3 rows, and no wheel still makes 1.
    const auto notches = static_cast<int>(std::lround(std::abs(KInput::GetMouseWheel()) / NOTCH));
    return Repeat(*canvas_, Canvas::KEY_UP, Canvas::KEY_DOWN) * std::max(notches, 1);
}

void SubForm::MoveInGrid(int columns, int rows, int pages) {
    const bool turns = view_->CheckTouch(GameView::ID_DLGPAGE, Canvas::KEYID_LEFT) ||
                       view_->CheckTouch(GameView::ID_DLGPAGE, Canvas::KEYID_RIGHT);
    // Columns are numbered across all pages, so leaving one page enters the next. With 4 columns
    // and 3 pages, page 1 column 3 is 7: a step right gives 8, page 2 column 0, while a page arrow
    // gives 11, page 2 column 3.
    const int column = Wrap(page_ * columns + selectX_ + RepeatX() * (turns ? columns : 1), pages * columns);
    page_ = column / columns;
    selectX_ = column % columns;
    selectY_ = Wrap(selectY_ + RepeatY(), rows);
}

int SubForm::Wrap(int value, int count) {
    if (count < 1) return 0;
    // Adding count handles negative remainders: -1 of 5 becomes 4. While the wheel turns, the
    // value stops at the ends instead of going round.
    return KInput::GetMouseWheel() == 0 ? (value % count + count) % count : AppData::Clamp(value, 0, count - 1);
}

// Goes back to 0 after INT_MAX - 1, so the addition can't overflow.
void SubForm::Count(int& counter) { counter = (counter + 1) % INT_MAX; }

// Empties dialog_ as it hands the form over, so a second call gets null until PushDialog sets it
// again.
Ref<SubForm> SubForm::TakeDialog() { return std::exchange(dialog_, nullptr); }

bool SubForm::PushDialog(const Ref<SubForm>& form) {
    dialog_ = form;
    return Push(form);
}

int SubForm::ScrollControl(int num, int showMax, int value) {
    if (num < 1) return 0;
    // A new value reaches ScrollUpdate in the same call, which also runs when nothing moved.
    if (const int move = RepeatY()) value = Wrap(value + move, num);
    ScrollUpdate(num, showMax, value);
    return value;
}

int SubForm::FollowRow(int num, int showMax, int row, int firstRow) {
    if (num < 1) return firstRow;
    if (row < firstRow) {
        firstRow = row;
    } else if (row >= firstRow + showMax) {
        // Scrolls just far enough to make the row the last one shown: row 6 with 4 shown gives
        // first row 3.
        firstRow = row - showMax + 1;
    }
    // Leaves no gap below the last entry: of 10 entries with 4 shown, first row 8 becomes 6.
    if (firstRow > 0 && firstRow + showMax > num) firstRow = std::max(num - showMax, 0);
    return firstRow;
}

// On a last page that isn't full the selection may name an empty row.
void SubForm::ScrollControlTable(int num, int showMax) {
    if (num < 1) {
        select_ = page_ = 0;
        return;
    }
    int row = Mod(select_, showMax);
    page_ = Div(select_, showMax);
    // Up and down stay within the page and take precedence; a page turn is looked at only without
    // them and keeps the row.
    if (const int move = RepeatY()) {
        row = Wrap(row + move, showMax);
    } else if (const int turn = RepeatX()) {
        page_ = Wrap(page_ + turn, Div(num + showMax - 1, showMax));
    }
    select_ = page_ * showMax + row;
}

void SubForm::ScrollUpdateTable(int num, int showMax) { page_ = num < 1 ? 0 : Div(select_, showMax); }

}  // namespace sorel::game
