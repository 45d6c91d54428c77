/*
 * Gathers objects into depth lists and draws them later, so that people, buildings and vehicles
 * can cover one another properly. A frame empties the lists with ClearZSortObjects, fills them
 * through the Insert methods, and then has DrawZSortObjects walk a list for the types it wants.
 * Entries share one set of fields, whose meaning DrawObject settles by type. Light and single
 * sprites are drawn here too, without the lists.
 */
#include <algorithm>

#include "base/runtime/Config.h"
#include "game/ids/RecordSlots.h"
#include "game/ids/ResGame.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/VehicleModel.h"
#include "graphics/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

namespace {

constexpr int OPAQUE = 255;
// An alpha from here up asks for additive drawing: 1100 means a ratio of 100. Smaller values are
// left to the object, as with the rider's index of a balloon, which must therefore stay below
// 1000.
constexpr int BLENDED = 1000;  // plus the ratio

void DrawHarvestIcon(AppData& apdat, Graphics& g, const GameObject& icon) {
    // The first sprite gives the size for placing the icon, with x at its middle and y at its
    // foot.
    const Sprite cell = apdat.resGame_->seb[RESGAME_SEB_HARVEST_ICON]->GetSprite(0, 0);
    // The id packs two numbers: the quotient is the chip model, and the remainder goes to that
    // model's DrawHarvestIcon.
    apdat.chipModel_[icon.id / HARVEST_ICON_MODEL].DrawHarvestIcon(g, icon.id % HARVEST_ICON_MODEL,
                                                                   icon.x - cell.W() / 2, icon.y - cell.H());
}

void DrawObject(AppData& apdat, Graphics& g, const GameObject& o) {
    switch (o.type) {
        case GOBJTYPE_HUMAN:
        case GOBJTYPE_ENEMY:
            // For people, seb is no picture but the group in humans_, and id is the place in that
            // group.
            return apdat.humans_[o.seb][o.id]->Draw(g, o.x, o.y);
        case GOBJTYPE_MAPCHIP:
            return apdat.resChip_->DrawSeb(g, o.x, o.y, o.seb, o.frame);
        case GOBJTYPE_VEHICLE:
            return apdat.resVehicle_->DrawSeb(g, o.x, o.y, o.seb, o.frame);
        case GOBJTYPE_GAME:
            return apdat.resGame_->DrawSeb(g, o.x, o.y, o.seb, o.frame);
        case GOBJTYPE_WORLD_CHIP:
            return apdat.resWorldChip_->DrawSeb(g, o.x, o.y, o.seb, o.frame);
        case GOBJTYPE_EFFECT:
            return apdat.DrawEffect(g, o.x, o.y, o.seb, o.frame);
        case GOBJTYPE_HARVEST_ICON:
            return DrawHarvestIcon(apdat, g, o);
        case GOBJTYPE_INVEST_HELI:
            return apdat.player_->DrawHeli(g, o.x, o.y, true);
        case GOBJTYPE_MAP_VEHICLE:
            // flag carries the height and layer the direction. DrawMap's own layer argument is
            // left at its default of 0.
            return apdat.vehicleList_[o.id].DrawMap(g, o.x, o.y, o.flag, o.frame, o.layer);
        case GOBJTYPE_MAIN_VEHICLE:
            // alpha goes on as opt, so it means a rider or a trail here.
            return apdat.vehicleList_[o.id].DrawMain(g, o.x, o.y, o.flag, o.frame, o.layer, o.alpha);
        default:
            return;
    }
}

// A line at the depth of each person, building and vehicle tells why one covers the other.
void DrawDepthMarks(Graphics& g, const DepthList& list) {
    constexpr int WIDTH = 64;
    for (int i = 0; i < list.Size(); i++) {
        const GameObject& object = list.At(i);
        const int color = object.type == GOBJTYPE_HUMAN          ? Graphics::RED
                          : object.type == GOBJTYPE_MAPCHIP      ? Graphics::GREEN
                          : object.type == GOBJTYPE_MAIN_VEHICLE ? Graphics::BLUE
                                                                 : 0;
        if (color != 0) g.FillRect(object.x - WIDTH / 2, object.depth, WIDTH, 1, color);
    }
}

}  // namespace

void AppData::ClearZSortObjects() {
    for (DepthList& list : gameObjects_) list.Clear();
}

void AppData::InsertGameObject(int zlist, int type, int id, int depth, int seb, int frame, int x, int y, int flag,
                               int layer, int alpha) {
    gameObjects_[zlist].Add({type, id, depth, seb, frame, x, y, flag, layer, alpha});
}

// Height, direction and rider travel in the flag, layer and alpha slots, where DrawObject picks
// them up for the vehicle. Changing the order here means changing it there.
void AppData::InsertVehicleObject(int type, int id, int depth, int x, int y, int height, int frame, int dir,
                                  int rideChar) {
    InsertGameObject(ZLIST_NORMAL, type, id, depth, 0, frame, x, y, height, dir, rideChar);
}

void AppData::DrawZSortObjects(Graphics& g, int zlist, int typeBits) {
    // True when the caller has set any mode but plain replacing at full strength.
    const bool translucent = g.GetRenderModeOperator() != Graphics::OP_REPL || g.GetRenderModeSrcRatio() != OPAQUE;
    const DepthList& list = gameObjects_[zlist];
    for (int i = 0; i < list.Size(); i++) {
        const GameObject& object = list.At(i);
        // Bit n of typeBits lets type n through, so 1 << 3 draws type 3 alone. Under a translucent
        // mode only entries with alpha 255 are drawn, since a blended one would end by resetting
        // the caller's mode.
        if ((typeBits >> (object.type & 31) & 1) == 0 || (translucent && object.alpha != OPAQUE)) continue;
        if (object.alpha < BLENDED) {
            DrawObject(*this, g, object);
            continue;
        }
        // 1100 gives the ratios 100 and 155; anything above 1255 is held at 255.
        const int ratio = std::min(object.alpha - BLENDED, OPAQUE);
        g.SetRenderMode(Graphics::OP_ADD, ratio, OPAQUE - ratio);
        DrawObject(*this, g, object);
        g.SetRenderMode();
    }
    if (Config::DEBUG) DrawDepthMarks(g, list);
}

// Counts as high quality while there is no save data yet.
bool AppData::CheckQuality() const { return !save_ || save_->ints[SAVEI_QUALITY] == 1; }

// Adds three circles over each other, so the middle, where all of them meet, is brightest. sizeOff
// widens or narrows them alike, and low quality draws none.
void AppData::DrawLight(Graphics& g, int x, int y, int strength, int sizeOff) const {
    if (!CheckQuality()) return;
    const auto fillCircle = [&](int color, int radius) {
        radius += sizeOff;
        g.SetColor(color);
        g.FillArc(x - radius, y - radius, 2 * radius, 2 * radius, 0, 360);
    };
    g.SetRenderMode(Graphics::OP_ADD, std::clamp(strength, 0, OPAQUE), OPAQUE);
    fillCircle(Graphics::GetColorOfRGB(20, 12, 8), 30);
    fillCircle(Graphics::GetColorOfRGB(100, 32, 24), 14);
    fillCircle(Graphics::GetColorOfRGB(124, 48, 32), 8);
    g.SetRenderMode();
}

void AppData::DrawSebImage(Graphics& g, int x, int y, const Sprite& sp, const Ref<Image>& img, int scale) {
    // Mirroring in U counts 1 and in V counts 2, so both give 3; the Graphics flip modes must have
    // these values.
    const int flip = sp.ReverseU() + 2 * sp.ReverseV();
    if (flip != Graphics::FLIP_NONE) g.SetFlipMode(flip);
    if (scale == 1) {
        g.DrawImage(img, x + sp.X(), y + sp.Y(), sp.U(), sp.V(), sp.W(), sp.H());
    } else {
        // The sprite's offset grows with its size, so at scale 2 an offset of 5 becomes 10 and the
        // parts still fit together.
        g.DrawScaledImage(img, x + scale * sp.X(), y + scale * sp.Y(), scale * sp.W(), scale * sp.H(), sp.U(), sp.V(),
                          sp.W(), sp.H());
    }
    if (flip != Graphics::FLIP_NONE) g.SetFlipMode(Graphics::FLIP_NONE);
}

}  // namespace sorel::game
