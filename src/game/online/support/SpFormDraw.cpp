/*
 * Draws the support form: a frame sized to the rows, and in it either the list or the progress of
 * a transfer. DrawFrame returns the inner box, from which the other methods take their positions.
 * When the pictures aren't loaded, a plain white window supplies that box, and the rows do without
 * icon and finger. The drawing changes none of the form's fields, but it registers the touch areas
 * of the rows as it goes.
 */
#include "game/ids/ResCom.h"
#include "game/online/support/SpForm.h"
#include "game/screens/shell/GameView.h"
#include "game/subscreens/SubForm.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

constexpr int WIDTH = 220;
constexpr int LINE = 16;
constexpr int GAP = 3;  // between two rows
constexpr int SIDE_SPACE = 6, TOP_SPACE = 6, BOTTOM_SPACE = 21;
constexpr int BLACK = AppData::COLOR_FONT_BLACK;
constexpr int LEFT = Graphics::ANCHOR_DEFAULT, CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;

// The frame, the row positions and the touch areas all use this height and have to agree on it. A
// slot has a second line for date and money.
int HeightOf(const SpForm::Command& row) { return row.IsSlot() ? 2 * LINE : LINE; }

int MiddleOf(const MyFormBase::WindowRect& box) {
    return (box[MyFormBase::WNDRET_BOX_LEFT] + box[MyFormBase::WNDRET_BOX_RIGHT]) / 2;
}

MyFormBase::WindowRect DrawPlainWindow(Graphics& g, int height) {
    constexpr int X = 10;
    // Centred on 135. A height of 100 gives top 85: the white area then runs from 71 to 169, and
    // the box from 91 to 85 + 100 - 15 - 21 = 149.
    const int top = 135 - height / 2;
    g.FillRect(X, top - 14, WIDTH, height - 2, Graphics::WHITE);
    g.DrawString(*Filled("お問合せﾃﾞｰﾀの送信"), X + WIDTH / 2, top - 13, CENTER, BLACK);
    // Only the four edges are filled in; the other entries stay 0, so the drawing here must not
    // rely on them.
    MyFormBase::WindowRect box{};
    box[MyFormBase::WNDRET_BOX_LEFT] = X + SIDE_SPACE;
    box[MyFormBase::WNDRET_BOX_RIGHT] = X + WIDTH - SIDE_SPACE;
    box[MyFormBase::WNDRET_BOX_TOP] = top + TOP_SPACE;
    box[MyFormBase::WNDRET_BOX_BOTTOM] = top + height - 15 - BOTTOM_SPACE;
    return box;
}

void DrawSlotTexts(Graphics& g, const SpForm::Command& row, int left, int right, int y) {
    static const TextFormat DATE_FORMAT = MyFormBase::LF("10,,+2");
    // In the plain window, with edges 16 and 224, the island's name is centred on 16 + (208 - 124)
    // / 2 + 90 = 148.
    g.DrawString(row.island, left + (right - left - 124) / 2 + 90, y, CENTER, BLACK);
    g.DrawString(DATE_FORMAT, row.date, left + 28, y + LINE, LEFT, BLACK);
    g.DrawString(row.money, right - 10, y + LINE, RIGHT, BLACK);
}

}  // namespace

void SpForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    // While another form is on top, only the base class draws.
    if (!IsTopForm()) return;
    g.SetOrigin(0, 0);
    const Guard reset([&] { g.SetOrigin(0, 0); });
    const WindowRect box = DrawFrame(g);
    state_ == STATE_MAIN ? DrawList(g, box) : DrawProgress(g, box);
}

MyFormBase::WindowRect SpForm::DrawFrame(Graphics& g) {
    // Two slots and one plain row give 48 + 35 + 35 + 19 = 137. The rows don't change during a
    // transfer, so the window keeps its size.
    int height = 48;
    for (const Command& row : commands_) height += HeightOf(row) + GAP;
    if (!HasPictures()) return DrawPlainWindow(g, height);
    return DrawWindow(g, WIDTH, height, *Filled("セーブデータの送信"), SIDE_SPACE, TOP_SPACE, BOTTOM_SPACE,
                      WNDFLAG_BOX);
}

void SpForm::DrawList(Graphics& g, const WindowRect& box) {
    int y = box[WNDRET_BOX_TOP] + 6;
    for (int i = 0; i < std::ssize(commands_); i++) {
        if (i > 0) {
            // Falls between the highlights of the two rows. With a slot at 100 its highlight ends
            // at 129, the line is at 131, and the next row's highlight starts at 133.
            const int lineY = y - GAP - 1;
            g.DrawLine(box[WNDRET_BOX_LEFT] + 2, lineY, box[WNDRET_BOX_RIGHT] - 3, lineY, 1, Rgb(0xCEBB99));
        }
        DrawRow(g, box, i, y);
        y += HeightOf(commands_[i]) + GAP;
    }
    g.DrawString(*Filled("送る内容を選んでください"), MiddleOf(box), box[WNDRET_BOX_BOTTOM] + 4, CENTER,
                 AppData::COLOR_FONT_LIGHTBLUE);
}

void SpForm::DrawRow(Graphics& g, const WindowRect& box, int index, int y) {
    const Command& row = commands_[index];
    const int left = box[WNDRET_BOX_LEFT], right = box[WNDRET_BOX_RIGHT];
    const int width = right - left - 8, height = HeightOf(row);
    if (index == select_) g.FillRect(left + 4, y - 2, width, height, Rgb(0xC8C8FF));
    // The area is one line high, and the margin covers the rest of the row: 32 - 16 + 10 = 26 for
    // a slot, 10 for a plain row.
    GameView::AddTouch(g, GameView::ID_DLGSEL, left + 4, y - 2, width, LINE, Tv(GameView::VALUE_SELECT, index),
                       TouchOption::Create()->Margin(0, 0, 10, height - LINE + 10));

    // An empty slot has no second line, so its label moves down towards the middle of the row.
    g.DrawString(row.label, left + (row.IsSlot() ? 30 : 10), row.enabled ? y : y + 10, LEFT,
                 row.enabled ? BLACK : AppData::COLOR_FONT_GRAY);
    if (!row.size.empty()) g.DrawString(row.size, right - 10, y, RIGHT, BLACK);
    if (row.IsSlot() && row.enabled) DrawSlotTexts(g, row, left, right, y);

    // Everything below needs resCom_, which may be null here. The highlight alone then marks the
    // selection.
    if (!HasPictures()) return;
    ResourceManager& common = *apdat_->resCom_;
    if (row.IsSlot())
        common.DrawSeb(g, left + 9, y + 8, RESCOM_SEB_SAVE_ICON, SaveContainer::IsAutomatic(row.id) ? 1 : 0);
    if (index == select_ && Active()) SubForm::PlaySeb(g, common, left + 2, y + height / 2 - 1, RESCOM_SEB_FINGER_R);
}

void SpForm::DrawProgress(Graphics& g, const WindowRect& box) {
    // Counts 0 to 3 dots over 16 frames: frames 0 to 4 give none, frame 5 gives (5 - 1) / 4 = 1,
    // and frames 13 to 15 give 3.
    const int dots = std::max(frame_ % 16 - 1, 0) / 4;
    const int y = box[WNDRET_BOX_TOP] + (box[WNDRET_BOX_BOTTOM] - box[WNDRET_BOX_TOP] - 28) / 2;
    // Measured without the dots, so that label and percentage stay in place while the dots come
    // and go.
    const float half = g.GetFont().StringWidthF(progressLabel_) / 2;
    const int labelMiddle = MiddleOf(box) - 15;
    g.DrawString(progressLabel_ + std::string(dots, '.'), labelMiddle - half, y, LEFT, BLACK);
    g.DrawString(fmt::format("{}%", percent_.load()), labelMiddle + half + 19, y, LEFT, BLACK);
    g.DrawString("電源キーを押さないでください。", MiddleOf(box), y + LINE, CENTER, BLACK);
}

}  // namespace sorel::game
