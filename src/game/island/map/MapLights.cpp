/*
 * Lays the glow of lamps over the map when it isn't daytime and the quality setting allows it. One
 * DrawLight walks lightChip_, takes the place and size of each lamp from a mark in its model's
 * animation, and calls DrawLamp for those that reach the view. The other paints a single glow,
 * with or without crossed rays.
 */
#include "game/ids/Common.h"
#include "game/ids/ResChip.h"
#include "game/island/map/Map.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "graphics/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

namespace {

struct Ray {
    int offsetY;
    int length;  // percent of half the glow's width
};
constexpr Ray lightInfo[]{{-2, 60}, {-1, 80}, {0, 100}, {1, 80}, {2, 60}};

// Shapes aren't left out by the image clip, and a lamp is some hundred triangles.
bool ReachesView(int x, int y, int w, int h) {
    // The widest glow runs from x - w to x + 2 * w, and its rays go as far up and down as
    // sideways, so w counts for the vertical reach too.
    const int reach = 2 * (w + h) + Map::CHIP_H;
    return x + reach > GameForm::VIEW_X && x - reach < GameForm::VIEW_X + GameForm::VIEW_W &&
           y + reach > GameForm::VIEW_Y && y - reach < GameForm::VIEW_Y + GameForm::VIEW_H;
}

// Three glows, each smaller and brighter, and a spark.
void DrawLamp(Graphics& g, int x, int y, int w, int h, bool rays) {
    g.SetColor(64, 32, 16);
    g.SetRenderMode(Graphics::OP_ADD, 100, 255);
    // The three glows share a centre at x + w / 2. For w = 20 they are 60, 30 and 20 wide and
    // start at x - 20, x - 5 and x.
    Map::DrawLight(g, x - w, y - h, 3 * w, 3 * h, rays);
    g.SetRenderMode(Graphics::OP_ADD, 150, 255);
    Map::DrawLight(g, x - w / 4, y - h / 4, w + w / 2, h + h / 2, rays);
    g.SetRenderMode(Graphics::OP_ADD, 255, 255);
    Map::DrawLight(g, x, y, w, h, rays);
    g.SetColor(128, 64, 32);
    g.FillArc(x + w / 2, y + h / 2, w / 4, h / 4, 0, 360);
    g.SetRenderMode();
}

}  // namespace

void Map::DrawLight(Graphics& g, int ofX, int ofY) const {
    AppData& apdat = AppData::GetInstance();
    if (apdat.GetTimeZone() == TIME_ZONE_DAY_TIME || !apdat.CheckQuality()) return;
    for (const Ref<MapChip>& chip : lightChip_) {
        if (chip->IsAreaUnknown() || (chip->building_ && chip->building_->IsBuild())) continue;
        const bool torch = chip->GetModelID() != CHIP_MODEL_LIGHTHOUSE;
        const int layer = torch ? 1 : 2;
        const Seb& seb = *apdat.resChip_->seb[chip->GetModel().seb_];
        // A model whose animation lacks this layer, or has no mark in it at the current frame,
        // gives no light.
        if (layer >= seb.GetLayersNum()) continue;
        const Sprite light = seb.GetSprite(Mod(chip->GetFrame(), seb.GetMaxFrame()), layer);
        if (!AppData::IsMark(light)) continue;
        const int x = ofX + chip->GetDrawX() + light.X(), y = ofY + chip->GetDrawHeightY() + light.Y();
        if (ReachesView(x, y, light.W(), light.H())) DrawLamp(g, x, y, light.W(), light.H(), torch);
    }
}

void Map::DrawLight(Graphics& g, int x, int y, int w, int h, bool closs) {
    if (closs) {
        const int centreX = x + w / 2;
        // Each slope gives five parallel diagonals. In a glow 60 wide they reach 18, 24, 30, 24
        // and 18 pixels from the centre.
        for (const int slope : {1, -1}) {
            for (const Ray& ray : lightInfo) {
                const int reach = w / 2 * ray.length / 100;
                const int centreY = y + h / 2 + ray.offsetY;
                g.DrawLine(centreX - slope * reach, centreY - reach, centreX + slope * reach, centreY + reach);
            }
        }
    }
    g.FillArc(x, y, w, h, 0, 360);
}

}  // namespace sorel::game
