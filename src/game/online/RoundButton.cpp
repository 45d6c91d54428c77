/*
 * Draws a picture as a small button, adds its touch area, and tells whether a touch event belongs
 * to it. The caller must use the same value for drawing and for IsMeant.
 */
#include "game/online/RoundButton.h"

#include "game/screens/shell/GameView.h"
#include "graphics/Matrix.h"

namespace sorel::game {

void RoundButton::Draw(Graphics& g, Seb& picture, int x, int y, int value) {
    g.PushOrigin(0, 0, false);
    const Guard pop([&] { g.PopOrigin(); });
    DrawPicture(g, picture, x, y, value);
    const Sprite shape = picture.GetSprite(0, 0);
    // Offset and size are halved to match the picture at rest; the area doesn't grow with the
    // touched one.
    GameView::AddTouch(g, GameView::ID_DLGSEL, x + shape.TransX() / 2, y + shape.TransY() / 2, shape.W() / 2,
                       shape.H() / 2, value);
}

void RoundButton::DrawPicture(Graphics& g, Seb& picture, int x, int y, int value) {
    const bool touched = GameView::GetInstance().CheckTouch(GameView::ID_DLGSEL, value);
    const float scale = touched ? 0.55F : 0.5F;
    if (touched) g.PushBlendMode(Graphics::BLEND_COLOR, 255, 255, 255, 128);
    g.PushMatrix(Matrix::Scale(scale, scale, 0, 0));
    // The blend mode is popped on the same flag that pushed it, so the stack stays balanced.
    const Guard pop([&] {
        g.PopMatrix();
        if (touched) g.PopBlendMode();
    });
    picture.Draw(g, x, y, 0);
}

bool RoundButton::IsMeant(const TouchEvent& event, int value) {
    return event.component && event.component->id == GameView::ID_DLGSEL && event.component->value == value;
}

}  // namespace sorel::game
