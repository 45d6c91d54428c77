/*
 * Keeps one entry per pair of button and registerID and draws those that are shown and not worn
 * out. HideAll clears the marks that Show sets again, while the entries and their lives persist,
 * so a glyph registered anew goes on fading where it stopped.
 */
#include "app/joystick/GlyphList.h"

#include "base/math/Graph.h"
#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"

namespace sorel::varnu::ui {

bool GlyphList::Show(int button, int x, int y, int registerID, int scale) {
    for (Glyph& glyph : glyphs_) {
        if (glyph.button != button || glyph.registerID != registerID) continue;
        // A known glyph keeps its life and its first scale; only its place is renewed.
        glyph.shown = true;
        glyph.x = x;
        glyph.y = y;
        return false;
    }
    // It starts with 4 lives: after four Wear calls for its button while shown, Draw skips it
    // until ReviveAll.
    glyphs_.push_back({button, registerID, true, x, y, JOYSTICK_BUTTON_DRAWLIFE_MAX, scale});
    return true;
}

void GlyphList::HideAll() {
    for (Glyph& glyph : glyphs_) glyph.shown = false;
}

void GlyphList::ReviveAll() {
    for (Glyph& glyph : glyphs_) glyph.life = JOYSTICK_BUTTON_DRAWLIFE_MAX;
}

void GlyphList::Wear(int button) {
    for (Glyph& glyph : glyphs_) {
        if (glyph.button == button && glyph.shown && glyph.life > 0) glyph.life--;
    }
}

void GlyphList::Draw(Graphics& g, float listScale) const {
    for (const Glyph& glyph : glyphs_) {
        if (!glyph.shown || glyph.life <= 0) continue;
        const float scale = listScale * static_cast<float>(glyph.scale) / 100;
        const int alpha = Graph::Easing(0, 255, JOYSTICK_BUTTON_DRAWLIFE_MAX, glyph.life, 0);
        g.PushMatrix(Matrix::Scale(scale, scale, 0, 0));
        g.PushRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
        const Guard pop([&] {
            g.PopRenderMode();
            g.PopMatrix();
        });
        Varnulib::DrawButtons(g, glyph.x, glyph.y, glyph.button, 0, true);
    }
}

}  // namespace sorel::varnu::ui
