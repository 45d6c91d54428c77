/*
 * Draws a fixed message in a centred window over the darkened screen, and offers no button or key
 * of its own to leave it.
 */
#include "platform/forms/GameoverForm.h"

#include "platform/forms/LibraryWindow.h"
#include "text/language/FilledText.h"

namespace sorel::varnu::form {

bool GameoverForm::Init() {
    LibraryFormBase::Init();
    // Empty labels, so that no soft key promises a way out.
    SetSoftLabel("", "");
    return true;
}

void GameoverForm::Draw(ui::Graphics& g) {
    constexpr int WIDTH = 200, HEIGHT = 110, TITLE_HEIGHT = 21;
    LibraryFormBase::Draw(g);
    const LibraryWindow window(g);
    const int centerX = LibraryWindow::AppWidth() / 2;
    const int x = centerX - WIDTH / 2;
    const int y = LibraryWindow::AppHeight() / 2 - HEIGHT / 2;
    window.Darken(192);
    window.DrawFrame(x, y, WIDTH, HEIGHT);
    window.DrawTitle(*Filled("メッセージ"), centerX, y);
    // Centred in the 110 - 21 = 89 units below the title.
    window.DrawCentered(*Filled("ゲームを再起動して下さい。"), x, y + TITLE_HEIGHT, WIDTH, HEIGHT - TITLE_HEIGHT,
                        LibraryWindow::TEXT_COLOR);
}

}  // namespace sorel::varnu::form
