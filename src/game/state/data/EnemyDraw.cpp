#include "game/ids/ResCom.h"
#include "game/ids/ResEnemy.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Pieces.h"

namespace sorel::game {
namespace {

constexpr int SHEET_HEIGHT = 2 * Enemy::DRAW_H;  // pieces from below it are mirrored ones of its two rows

// Extras and food are placed for a small monster. By size, how far they move.
const Array<AppData::XY> EXTRA_SHIFT = {{0, 0}, {-4, -8}, {-12, -28}};
const Array<AppData::XY> FOOD_SHIFT = {{0, 0}, {-4, -8}, {-12, -16}};

int Scale() { return Enemy::scaleDraw_ ? 2 : 1; }

// The shadow follows the body sideways, and in battle also up and down.
void DrawShadow(Graphics& g, const ResourceManager& package, int size, const Sprite& body, int x, int y, bool battle) {
    const Sprite shadow = package.seb[RESENEMY_SEB_SHADOW]->GetSprite(size + 1, 0);
    if (!shadow || shadow.TexId() < 0) return;
    const int scale = Scale();
    x += scale * (body.X() + Enemy::DRAW_W / 2) - scale * shadow.W() / 2;
    y += scale * shadow.Y();
    if (battle && !Enemy::scaleDraw_) y += body.Y() + Enemy::DRAW_H;
    g.DrawScaledImage(package.GetImage(shadow.TexId()), x, y, scale * shadow.W(), scale * shadow.H(), shadow.U(),
                      shadow.V(), shadow.W(), shadow.H());
}

void DrawBody(Graphics& g, const Ref<Image>& sheet, const Sprite& part, int x, int y, bool mirrored, bool flash) {
    int v = part.V();
    if (v >= SHEET_HEIGHT) v = v == SHEET_HEIGHT ? Enemy::DRAW_H : 0;
    const int scale = Scale();
    if (flash) g.SetRenderMode(Graphics::OP_ADD, 255, 255);
    g.SetFlipMode(mirrored ? Graphics::FLIP_HORIZONTAL : Graphics::FLIP_NONE);
    const Guard plain([&] {
        g.SetFlipMode(Graphics::FLIP_NONE);
        if (flash) g.SetRenderMode();
    });
    g.DrawScaledImage(sheet, x + scale * part.X(), y + scale * (part.Y() + 1), scale * part.W(), scale * part.H(),
                      part.U(), v, part.W(), part.H());
}

}  // namespace

void Enemy::SetSeb(int seb) {
    if (seb != workSeb_) workFrame_ = 0;
    workSeb_ = seb;
}

void Enemy::Frame() { workFrame_ = WrapFrame(*apdat_->resEnemy_, workSeb_, workFrame_ + 1); }

void Enemy::SetFlash(bool flash) {
    if (flash && workFlash_ < 1) workFlash_ = 2;
}

void Enemy::Draw(Graphics& g, int x, int y, int height, int seb, int frame, bool shadow, bool battle) {
    Draw(g, x, y, height, seb, frame, false, shadow, battle);
}

void Enemy::DrawOpt(Graphics& g, int x, int y, int height, int seb, int frame) {
    Draw(g, x, y, height, seb, frame, false, true, false, true);
}

void Enemy::Draw(Graphics& g, int x, int y, int height, int seb, int frame, bool flash, bool shadow, bool battle,
                 bool extrasOnly) {
    // Pictures from here on are the same for all kinds; those below mean the kind's sheet.
    constexpr int FIRST_EXTRA = 300;
    flash = flash || workFlash_ > 0;
    workFlash_ = std::max(workFlash_ - 1, 0);

    const ResourceManager& package = *apdat_->resEnemy_;
    const Seb& animation = *package.seb[seb];
    bool mirrored = false;  // stays on for the parts that follow
    for (int layer = 0; layer < animation.GetLayersNum(); layer++) {
        const Sprite part = animation.GetSprite(frame, layer);
        if (!part) continue;
        if (part.TexId() >= FIRST_EXTRA) {
            const auto [dx, dy] = EXTRA_SHIFT[size_];
            DrawPiece(g, package.GetImage(part.TexId()), part, x + dx, y + height + 1 + dy);
        } else if (extrasOnly) {
            continue;
        } else if (part.TexId() >= 0) {
            if (shadow) DrawShadow(g, package, size_, part, x, y, battle);
            const bool turned = part.V() >= SHEET_HEIGHT || part.ReverseU() != 0;
            mirrored = mirrored || turned;
            // A picture is mirrored about the middle of its source, so a doubled one lands a width too far left.
            if (turned && scaleDraw_) x += part.W();
            DrawBody(g, package.GetImage(imgID_), part, x, y + height, mirrored, flash);
        } else if (part.TexId() == MARK_FOOD && seb == RESENEMY_SEB_MAP_EAT) {
            const auto [dx, dy] = FOOD_SHIFT[size_];
            DrawFood(g, part, x + dx, y + dy);
        }
    }
}

void Enemy::DrawAttribute(Graphics& g, int x, int y) const {
    apdat_->resCom_->DrawSeb(g, x, y, RESCOM_SEB_ATTRIBUTE, attribute_);
}

void Enemy::DrawFeature(Graphics& g, int x, int y, int, int width) const {
    DrawAttribute(g, x, y);
    if (attribute_ == ATTRIBUTE_THUNDER) {  // yellow needs a shadow on paper
        g.SetColor(AppData::COLOR_FONT_BLACK);
        g.DrawText(attributeStrList_[attribute_], x + 11.5F, y + 0.5F, width, Graphics::ANCHOR_DEFAULT);
    }
    g.SetColor(colorTable_[attribute_]);
    g.DrawText(attributeStrList_[attribute_], x + 11, y, width, Graphics::ANCHOR_DEFAULT);
}

}  // namespace sorel::game
