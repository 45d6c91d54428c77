/*
 * Shows an animated help window for the cursor mode. Start pushes it, Update advances the
 * animation and closes the form, and Draw derives both moving pictures from the same frame
 * counter, so they change pose together.
 */
#include "platform/forms/ControllerForm.h"

#include "app/canvas/Canvas.h"
#include "app/form/FormManagerBase.h"
#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "graphics/sprite/Seb.h"
#include "platform/forms/LibraryWindow.h"
#include "text/language/FilledText.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::form {
namespace {

constexpr const char* HELP =
    "<btn=10>ボタンを押すとカーソルモードになります。<br><btn=16,1>/<btn=29,0>でカーソルを移動して<br>"
    "<btn=3>/<btn=0>ボタンでタッチしたのと同じ動きをするよ<br>もう一度、<btn=10>ボタンを押すと元に戻ります。";
constexpr int HELP_COLOR = Argb(0xFF1E1E1E);
constexpr int POSE_FRAMES = 12;

void DrawFinger(Graphics& g, int x, int y, int pose) {
    g.PushMatrix(Matrix::Scale(0.5F, 0.5F, 0, 0));
    const Guard pop([&] { g.PopMatrix(); });
    Varnulib::ScreenCursor().Draw(g, x, y, pose, Varnulib::SCREEN_CURSOR_FINGER);
}

}  // namespace

void ControllerForm::Start() {
    // The exchange returns the old flag, so the first call pushes the form and later ones do
    // nothing. Nothing sets the flag back, not even closing the form.
    if (!std::exchange(disp, true)) FormManagerBase::GetInstance()->Push(MakeRef<ControllerForm>());
}

bool ControllerForm::Init() {
    LibraryFormBase::Init();
    frame_ = 0;
    SetSoftLabel("", BACK);
    return true;
}

bool ControllerForm::Update() {
    LibraryFormBase::Update();
    frame_ = (frame_ + 1) % FRAME_MAX;
    // Either the end of the cursor mode or a key press closes the form.
    if (!canvas_->IsScreenCursor() || IsPushSoftLabel(BACK, Canvas::KEY_SELECT)) return Pop();
    return true;
}

void ControllerForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    const LibraryWindow window(g);
    const int x = LibraryWindow::AppWidth() / 2 - 155;
    const int y = LibraryWindow::AppHeight() / 2 - 85;
    // Frames 0 to 11 give pose 0 and 12 to 23 give pose 1. FRAME_MAX has to stay a multiple of
    // POSE_FRAMES for poses of equal length.
    const int pose = frame_ / POSE_FRAMES;
    window.Darken(128);
    Varnulib::ScreenCursor().Draw(g, x, y, 0, Varnulib::SCREEN_CURSOR_WINDOW);
    TextLayout::Draw(g, *Filled(HELP), x + 24, y + 16, 263, 80, HELP_COLOR, LibraryWindow::LINE_SPACE,
                     Graphics::ANCHOR_DEFAULT, false);
    DrawFinger(g, x + 100, y + 120, pose);
    Varnulib::ScreenCursor().Draw(g, x + 171, y + 102, pose, Varnulib::SCREEN_CURSOR_VARNUKUN_PS4);
    AddTouch(ID_DLGCMD, nullptr);
}

}  // namespace sorel::varnu::form
