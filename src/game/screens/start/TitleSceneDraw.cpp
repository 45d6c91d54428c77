/*
 * Draws the title's picture from the state that the scene's other methods advance. Draw puts the
 * origin at the game's square, then paints the sky, the layers of cloud and island, and the
 * figures, all shifted by how far the camera has come down; at rest the logo is added. DrawOver
 * comes later, after the menu, and lays the white fade and the side margins on top. It relies on
 * the origin and orgX_ that Draw has set.
 */
#include <algorithm>

#include "base/math/Graph.h"
#include "game/ids/ResTitle.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/start/TitleScene.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/Enemy.h"
#include "game/subscreens/SubForm.h"
#include "storage/ResourceManager.h"

namespace sorel::game {
namespace {

constexpr int SQUARE = GameView::DESIGN_SIZE;
constexpr int PAN_HEIGHT = 480;
constexpr int SKY_HEIGHT = 800;

// The logo bobs, four frames at each height.
constexpr int LOGO_BOB[] = {0, -1, -2, -3, -2, -1, 0, 1, 2, 3, 2, 1};
constexpr int LOGO_FRAMES = 4 * std::size(LOGO_BOB);

ResourceManager& Package() { return *AppData::GetInstance().resTitle_; }
int ViewWidth() { return GameView::GetInstance().GetGameWidth(); }
int ViewHeight() { return GameView::GetInstance().GetGameHeight(); }

void DrawSky(Graphics& g, int x, int y) {
    // Plain blue covers the whole view first, as the sky picture moves up with the camera and is
    // only 800 high.
    g.FillRect(x, 0, ViewWidth() + 1, ViewHeight() + 1, Rgb(0x4DB5FF));
    Package().DrawSeb(g, x, y + SKY_HEIGHT / 2, RESTITLE_SEB_SKY, 0);
    if (ViewWidth() <= SQUARE) return;
    g.DrawScaledImage(Package().img[RESTITLE_IMG_SKY01], x + SQUARE, y, ViewWidth() - SQUARE + 1, SKY_HEIGHT, 0, 0,
                      SQUARE, SKY_HEIGHT);
}

// Nearer layers hang lower, and close up as the camera arrives: ratio is its way in percent. The last one stays.
void DrawLayOut(Graphics& g, int y, int ratio, const std::vector<Sprite>& layout) {
    const int layers = static_cast<int>(layout.size());
    const int spread = std::max(95 - ratio, 0);
    for (int i = 0; i < layers; i++) {
        const Sprite& sprite = layout[i];
        if (!sprite || sprite.TexId() < 0) continue;
        // The factor goes in whole steps from 0 to 5. With 5 layers, the second has 200 / 5 / 20 =
        // 2; at a ratio of 45 the spread is 50, so a sprite 30 high hangs 2 * 50 * 30 / 100 = 30
        // lower. From 95 percent on nothing sags.
        const int sag = i == layers - 1 ? 0 : (i + 1) * 100 / layers / 20 * spread * sprite.H() / 100;
        g.DrawImage(Package().img[sprite.TexId()], sprite.X() / TitleScene::PIXEL,
                    y + sag + sprite.Y() / TitleScene::PIXEL, sprite.U(), sprite.V(), sprite.W(), sprite.H());
    }
}

// A row of flares, which grow and pale with the ratio.
void DrawSun(Graphics& g, int x, int y, int ratio) {
    // Without the cap the alpha would turn negative: it is 32 at 0, 16 at 50 and 0 at 100.
    ratio = std::min(ratio, 100);
    const int alpha = 32 * (100 - ratio) / 100;
    g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    g.SetColor(255, Graph::Easing(248, 255, 100, ratio, 0), Graph::Easing(208, 255, 100, ratio, 0));
    for (int i = 0; i < 5; i++) {
        // The third flare has 8 + 40 = 48, and at a ratio of 50 it grows to 72. Its corner moves
        // by half its size, which spreads the flares out in a row.
        int size = i * i * i + 40;
        size += ratio * size / 100;
        g.FillArc(x + size - size / 2, y + size - size / 2, size, size, 0, 360);
    }
    g.SetRenderMode();
}

// Where the screen is wider than the island and its wings.
void DrawMargins(Graphics& g) {
    constexpr int SCENE_WIDTH = 992, EDGE = 8, FLAT = 4;
    if (ViewWidth() <= SCENE_WIDTH - 2 * EDGE) return;
    const Ref<Image>& margin = Package().img[RESTITLE_IMG_YOHAKU];
    const int side = (ViewWidth() - SCENE_WIDTH) / 2;
    const auto draw = [&](int x, int width, int u, int sourceWidth) {
        // Between 977 and 991 wide the side is negative or zero, and strips without width are
        // skipped while the edges are still drawn.
        if (width > 0) g.DrawScaledImage(margin, x, 0, width, ViewHeight() + 1, u, 0, sourceWidth, SQUARE);
    };
    g.PushOrigin(0, 0, false);
    draw(0, side + 1, 0, FLAT);
    draw(ViewWidth() - side - 1, side + 2, 2 * EDGE - FLAT, FLAT);
    // The edges come after the flat strips because they overlap them: at a width of 1100 the right
    // strip starts at 1045, the right edge covers 1039 to 1047.
    draw(side + 1, EDGE, 0, EDGE);
    draw(side + 1 + SCENE_WIDTH - EDGE, EDGE, EDGE, EDGE);
    g.PopOrigin();
}

}  // namespace

void TitleScene::Draw(Graphics& g) {
    orgX_ = (ViewWidth() - SQUARE) / 2;
    g.SetOrigin(orgX_, 0);
    if (processStep_ == STEP_REST) {
        DrawScenery(g, PAN_HEIGHT, 100);
        DrawObject(g, ViewHeight() - PAN_HEIGHT - SQUARE);
        // Advances with each drawing at rest; 48 frames make one round, and dividing by 4 stays
        // within the 12 heights.
        logoFrame_ = (logoFrame_ + 1) % LOGO_FRAMES;
        SubForm::PlaySeb(g, Package(), 0, LOGO_BOB[logoFrame_ / 4] + 10, RESTITLE_SEB_LOGO);
        return;
    }
    const bool pans = processStep_ == STEP_PAN;
    // The camera's way is spread over 40 frames, fewer than the 60 of the walk. Before the pan it
    // stands at 0.
    const int descent = pans ? Graph::Easing(0, PAN_HEIGHT, 40, moveFrame_, 80) : 0;
    DrawScenery(g, descent, pans ? descent * 100 / PAN_HEIGHT : 100);
    if (!alphaOff_) DrawSun(g, 24, 24 - descent, descent * 100 / SQUARE);
    // The same offset as at rest, with the current descent in place of the full one, so the
    // figures stay fixed to the ground.
    if (pans) DrawObject(g, ViewHeight() - descent - SQUARE);
}

// Painted from back to front, so the order matters: sky, extra clouds, clouds with the island,
// wings, visitors.
void TitleScene::DrawScenery(Graphics& g, int descent, int ratio) const {
    const int y = ViewHeight() + SQUARE - descent;
    DrawSky(g, -orgX_, -descent);
    DrawLayOut(g, y, ratio, sprite2_);
    DrawLayOut(g, y, ratio, sprite_);
    Package().DrawSeb(g, 0, y, RESTITLE_SEB_WINGS);
    constexpr int VISITORS_WIDTH = 570;  // a screen of 21:9 has it, one of 16:9 would cut them
    if (ViewWidth() >= VISITORS_WIDTH) Package().DrawSeb(g, 0, y, RESTITLE_SEB_VISITORS);
}

void TitleScene::DrawObject(Graphics& g, int ofy) {
    AppData& data = AppData::GetInstance();
    // Figures lower in the picture are nearer and have to be drawn later. This reorders objects_
    // itself, so a figure's place in it means nothing; the two monsters end at the same y, and
    // their order is then open.
    std::ranges::sort(objects_, {}, &Figure::y);
    for (const Figure& figure : objects_) {
        const int x = figure.x / PIXEL, y = ofy + figure.y / PIXEL;
        if (figure.type == OBJTYPE_ENEMY) {
            data.enemyList_[figure.index].Draw(g, x, y, 0, figure.seb, figure.frame);
        } else {
            data.charList_[figure.index].Draw(g, x, y, figure.seb, figure.frame);
        }
    }
}

void TitleScene::DrawOver(Graphics& g) const {
    // Where alpha rectangles aren't available the white is left out altogether, as an opaque one
    // would hide the picture.
    if (fadeType_ != FADE_NONE && !alphaOff_) {
        const int alpha = fadeType_ == FADE_OUT ? Graph::Easing(0, 255, FADE_MAX_FRAME, fadeFrame_, 0)
                                                : Graph::Easing(255, 0, FADE_MAX_FRAME, fadeFrame_, 0);
        g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
        g.FillRect(-orgX_, 0, ViewWidth() + 1, ViewHeight() + 1, Graphics::WHITE);
        g.SetRenderMode();
    }
    DrawMargins(g);
}

}  // namespace sorel::game
