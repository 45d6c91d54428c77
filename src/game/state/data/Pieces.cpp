/*
 * Draws single rectangles of a package's pictures, with an animation's sprite giving the picture,
 * the rectangle or the cell size.
 */
#include "game/state/data/Pieces.h"

#include "game/ids/ResCom.h"
#include "game/state/AppData.h"

namespace sorel::game {

void DrawPiece(Graphics& g, const Ref<Image>& image, const Sprite& part, int x, int y) {
    g.DrawImage(image, x + part.X(), y + part.Y(), part.U(), part.V(), part.W(), part.H());
}

void DrawFood(Graphics& g, const Sprite& mark, int x, int y) {
    const ResourceManager& common = *AppData::GetInstance().resCom_;
    const Sprite icons = common.seb[RESCOM_SEB_RESEARCH_POINT_ICON]->GetSprite(0, 0);
    if (icons.TexId() >= 0) DrawPiece(g, common.GetImage(icons.TexId()), mark, x, y);
}

int WrapFrame(const ResourceManager& package, int seb, int frame) {
    // With an animation of 4 frames, a count of 9 gives frame 1.
    return Mod(frame, package.seb[seb]->GetMaxFrame());
}

// Keeps a plain reference, so the package must outlive the sheet.
IconSheet::IconSheet(const Ref<ResourceManager>& package, int seb)
    : package_(*package), cell_(package->seb[seb]->GetSprite(0, 0)) {}

void IconSheet::DrawLeftPart(Graphics& g, int u, int v, int x, int y, int width, int scale) const {
    if (cell_.TexId() < 0) return;  // a placeholder has shapes only
    // Only the width is cut; the height is a full cell, and scale enlarges both.
    g.DrawScaledImage(package_.GetImage(cell_.TexId()), x, y, width * scale, cell_.H() * scale, u * cell_.W(),
                      v * cell_.H(), width, cell_.H());
}

}  // namespace sorel::game
