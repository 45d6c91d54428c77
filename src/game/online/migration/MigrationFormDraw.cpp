/*
 * Draws MigrationForm by the state of its worker: a short text while a job runs, the menu when
 * there is none. The menu has its own coordinates, with the origin moved to the corner of a
 * centred box, and its rows register the touch areas that set migrationSelect_. Guards undo the
 * font, matrix and origin changes on the way out.
 */
#include "game/online/VarnuText.h"
#include "game/online/migration/MigrationForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

constexpr int WIDTH = 223;
constexpr int HEIGHT = 249;
constexpr int FIRST_ROW_Y = 202;
constexpr int ROW_PITCH = 21;
constexpr std::array FRAME_COLORS = {Rgb(0xCDCDCD), Rgb(0x858585), Rgb(0xFFFFFF)};
constexpr std::array TITLE_COLORS = {Rgb(0xFFEBBE)};

void DrawInstructions(Graphics& g, const std::string& text) {
    Font::PushLocalizeSetting(false);
    g.PushFont(8);
    const Guard pop([&] {
        g.PopFont();
        Font::PopLocalizeSetting();
    });
    // The text's area ends at 25 + 167 = 192, above the first row's touch area, which starts at
    // 202 - 7 = 195.
    TextLayout::Draw(g, text, 5, 25, 213, 167, AppData::COLOR_FONT_BLACK, 4,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
}

void DrawCursor(Graphics& g, int y, int step) {
    Seb& cursor = Varnulib::ScreenCursor();
    const int frames = cursor.GetMaxFrame();
    g.PushMatrix(Matrix::Scale(0.25F, 0.25F, 0, 0));
    g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
    const Guard pop([&] {
        g.SetFlipMode(Graphics::FLIP_NONE);
        g.PopMatrix();
    });
    // A cursor without frames would otherwise make the remainder divide by zero.
    cursor.Draw(g, 5, y, frames == 0 ? step : step % frames, Varnulib::SCREEN_CURSOR_FINGER);
}

}  // namespace

void MigrationForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (!Active()) return;
    const Guard reset([&] { g.SetOrigin(0, 0); });
    // A finished job matches neither test, so neither part is drawn until Update has taken it.
    if (GetThreadState() == THSTATE_RUN) DrawLoading(g);
    if (GetThreadState() == THSTATE_NONE) DrawMenu(g);
}

void MigrationForm::DrawLoading(Graphics& g) {
    g.SetOrigin(0, 0);
    g.PushFont(10);
    const Guard pop([&] { g.PopFont(); });
    // The dots run from none to three: draw_ at 0 gives none, at 20 one, at 60 three and at 80
    // none again.
    g.DrawString(VarnuText::LT("読込中") + std::string(draw_ / 20 % 4, '.'), view_->GetGameWidth() - 48,
                 view_->GetGameHeight() - 8, Graphics::ANCHOR_BOTTOM, Rgb(0x202020));
}

void MigrationForm::DrawMenu(Graphics& g) {
    g.SetOrigin((view_->GetGameWidth() - WIDTH) / 2, (view_->GetGameHeight() - HEIGHT) / 2);
    FillBox(g, 0, 0, WIDTH, HEIGHT, FRAME_COLORS);
    FillBox(g, 2, 2, WIDTH - 4, 17, TITLE_COLORS);
    TextLayout::Draw(g, *Filled("<co=60,100,200>◆ ゲームデータの移行方法 ◆</co>"), WIDTH / 2, 5,
                     AppData::COLOR_FONT_BLACK, Graphics::ANCHOR_CENTER, false);
    DrawInstructions(g, instructions_);
    DrawRow(g, ROW_RECEIVE);
    DrawRow(g, ROW_SEND);
}

void MigrationForm::DrawRow(Graphics& g, int row) {
    const int y = FIRST_ROW_Y + row * ROW_PITCH;
    const bool selected = row == migrationSelect_;
    if (selected) g.FillRect(14, y - 6, 194, 18, Rgb(0xFF9900));
    Varnulib::DataTransfer().Draw(g, 15, y - 5, row);
    g.DrawString(*Filled(row == ROW_SEND ? "ゲームデータを送る" : "ゲームデータを受け取る"), 57, y - 3,
                 Graphics::ANCHOR_DEFAULT, AppData::COLOR_FONT_BLACK);
    // With a height of 20 and a pitch of 21, the areas at 195 and 216 don't overlap.
    GameView::AddTouch(g, GameView::ID_DLGSEL, 0, y - 7, WIDTH, 20, Tv(KEY_VALUE_MIGRATION_SELECT, row));
    // The cursor moves on by one step in ten updates.
    if (selected) DrawCursor(g, y, frame_ / 10);
}

// Of the three frame colours, the first two become outlines at 0 and 1, and the third fills from 2
// inwards; a single colour is a plain fill. An alpha byte of 0 in the last colour leaves the
// inside as it was.
void MigrationForm::FillBox(Graphics& g, int x, int y, int w, int h, std::span<const int> colors) {
    if (colors.empty()) return;
    const int last = static_cast<int>(colors.size()) - 1;
    for (int i = 0; i < last; i++) g.DrawRect2(x + i, y + i, w - 2 * i, h - 2 * i, colors[i]);
    const bool transparent = static_cast<unsigned>(colors[last]) >> 24 == 0;
    if (!transparent) g.FillRect(x + last, y + last, w - 2 * last, h - 2 * last, colors[last]);
}

}  // namespace sorel::game
