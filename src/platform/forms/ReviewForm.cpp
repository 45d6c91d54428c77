/*
 * Runs and draws the window that asks for a review. Update first counts an optional fade, during
 * which no key is read and Draw only darkens the screen. After that, select opens the store's page
 * and keeps the form open with thanks, while a further select, or back, pops it. Both outcomes go
 * through End, which also saves the finished state in ReviewManager. Draw and Update read the same
 * result_, so the texts, the touch area and the meaning of select change together.
 */
#include "platform/forms/ReviewForm.h"

#include "app/canvas/Canvas.h"
#include "app/touch/TouchComponent.h"
#include "app/touch/TouchEvent.h"
#include "base/math/Graph.h"
#include "base/runtime/Config.h"
#include "graphics/Graphics.h"
#include "graphics/Varnulib.h"
#include "graphics/sprite/Seb.h"
#include "platform/forms/LibraryWindow.h"
#include "platform/forms/ReviewManager.h"

namespace sorel::varnu::form {
namespace {

constexpr int GUARD_MILLIS = 100;
constexpr int DIM = 128;
constexpr int DIM_FRAMES = 10;

constexpr int WIDTH = 200;
constexpr int HEIGHT = 130;

// The window's picture: three rows of three pieces, and the title bar below them.
constexpr int IMG_WINDOW = 34;
constexpr int PIECE = 16;
constexpr int TITLE_BAR = 20;
enum { LAYER_MASCOT = 12, LAYER_BALLOON = 14, LAYER_POINTER = 15 };

// Draws one row of the window: the outer pieces keep their width of 16, and the middle one is
// stretched from 16 to 200 - 2 * 16 = 168.
void DrawStrip(Graphics& g, int x, int y, int height, int sourceY, int sourceHeight) {
    const Ref<ui::Image>& image = Varnulib::img()[IMG_WINDOW];
    g.DrawScaledImage(image, x, y, PIECE, height, 0, sourceY, PIECE, sourceHeight);
    g.DrawScaledImage(image, x + PIECE, y, WIDTH - 2 * PIECE, height, PIECE, sourceY, PIECE, sourceHeight);
    g.DrawScaledImage(image, x + WIDTH - PIECE, y, PIECE, height, 2 * PIECE, sourceY, PIECE, sourceHeight);
}

// The corners keep their size, and the middle row is stretched from 16 to 130 - 2 * 16 = 98. The
// title bar comes last because it lies over the top of the rows already drawn.
void DrawWindow(Graphics& g, int x, int y) {
    DrawStrip(g, x, y, PIECE, 0, PIECE);
    DrawStrip(g, x, y + PIECE, HEIGHT - 2 * PIECE, PIECE, PIECE);
    DrawStrip(g, x, y + HEIGHT - PIECE, PIECE, 2 * PIECE, PIECE);
    DrawStrip(g, x, y, TITLE_BAR, 3 * PIECE, TITLE_BAR);
}

}  // namespace

ReviewForm::ReviewForm(int viewW, int viewH, int touchDlgCmd)
    : LibraryFormBase(FORMID_REVIEW), viewW_(viewW), viewH_(viewH), touchDlgCmd_(touchDlgCmd) {}

void ReviewForm::SetTitleColor(int r, int g, int b, int a) { SetTitleColor(Graphics::GetColorOfRGB(r, g, b, a)); }
void ReviewForm::SetSelectColor(int r, int g, int b, int a) { SetSelectColor(Graphics::GetColorOfRGB(r, g, b, a)); }
void ReviewForm::SetWriteColor(int r, int g, int b, int a) { SetWriteColor(Graphics::GetColorOfRGB(r, g, b, a)); }
void ReviewForm::SetFukidashiColor(int r, int g, int b, int a) {
    SetFukidashiColor(Graphics::GetColorOfRGB(r, g, b, a));
}

// fadeFrame_ is not reset here, so a caller that wants the fade must set it before the form is
// pushed. Back gets its label here only without a fade; otherwise Update sets it when the fade
// ends.
bool ReviewForm::Init() {
    LibraryFormBase::Init();
    frame_ = 0;
    result_ = RESLUT_NONE;
    SetSoftLabel("", fadeFrame_ == -1 ? BACK : "");
    return true;
}

bool ReviewForm::Update() {
    LibraryFormBase::Update();
    if (fadeFrame_ >= 0) {
        // Starting from 0, the counter shows 1 to 19 in the first 19 updates, and the 20th ends
        // the fade.
        if (++fadeFrame_ < FRAME_MAX) return true;
        fadeFrame_ = -1;
        canvas_->SetInputGuard(GUARD_MILLIS);  // the player may still be tapping at the game
        SetSoftLabel("", BACK);
        return true;
    }
    frame_ = (frame_ + 1) % FRAME_MAX;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        // The form stays after the browser opens, so this branch belongs to a second select, made
        // on the thanks.
        if (IsReviewed()) return Pop();
        Canvas::OpenBrowser(Config::URL_REVIEW);
        End(RESLUT_REVIEW);
    }
    if (!IsPushSoftLabel(BACK, 0)) return true;
    End(RESLUT_CANCEL);
    return Pop();
}

void ReviewForm::End(int result) {
    result_ = result;
    ReviewManager::ChangeState(ReviewManager::STATE_FINISH, 0);
}

void ReviewForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    const LibraryWindow window(g);
    if (fadeFrame_ >= 0) return window.Darken(Graph::Easing(0, DIM, DIM_FRAMES, fadeFrame_, 0));
    window.Darken(DIM);
    const int x = viewW_ / 2 - WIDTH / 2;
    const int y = viewH_ / 2 - HEIGHT / 2;
    DrawWindow(g, x, y);
    g.DrawString(titleMessage_, x + WIDTH / 2, y + 4, Graphics::ANCHOR_CENTER, titleColor_);

    Seb& pictures = Varnulib::Review();
    // The mascot changes its layer every 10 frames and the pointer moves by a pixel every 5. Both
    // periods, 20 and 10, divide FRAME_MAX, so the wrap of frame_ causes no jump.
    pictures.Draw(g, x + 10, y + 22, 0, LAYER_MASCOT + frame_ / 10 % 2);
    if (fukidashiVisible_) {
        const int left = x + 10 + fukidashiOffsetX_;
        const int top = y + 31 + fukidashiOffsetY_;
        pictures.Draw(g, left, top, 0, LAYER_BALLOON);
        // Without an offset the text starts at x + 16 and is 168 wide, which leaves 16 on both
        // sides of the window.
        window.DrawCentered(IsReviewed() ? thanksMessage_ : fukidashiMessage_, left + 6, top + 4, 168, 14,
                            fukidashiColor_);
    }

    const Rect button(x + 40, y + 108, 120, 16);
    g.FillRect(button.X, button.Y, button.Width, button.Height, selectColor_);
    window.DrawCentered(IsReviewed() ? endMessage_ : writeMessage_, button.X, button.Y, button.Width, button.Height,
                        writeColor_);
    pictures.Draw(g, button.X - 14 + frame_ / 5 % 2, button.Y + 3, 0, LAYER_POINTER);

    // Before the review the area is the window and 16 more below it; afterwards a touch anywhere
    // in the view counts as select.
    const Rect area = IsReviewed() ? Rect(0, 0, viewW_, viewH_) : Rect(x, y, WIDTH, HEIGHT + PIECE);
    AddTouch(touchDlgCmd_, area.X, area.Y, area.Width, area.Height, VALUE_SELECT, nullptr);
}

bool ReviewForm::OnTouchEvent(TouchEvent& event) {
    if (event.component->id == ID_DLGCMD) OnTouchDlgCmd(event.type, event.component->value, event);
    return false;
}

}  // namespace sorel::varnu::form
