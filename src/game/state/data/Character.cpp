/*
 * Reads a person's row, keeps whether they have been found as their state in a game, and draws
 * them layer by layer from an animation of resBody_. The short Draw steps that shared animation
 * and hands its current frame to the long one. The long one sorts sprites by texture id: 100 and
 * up come straight from resBody_, 0 to 99 go through the person's own imgID_, and those below 0
 * are marks that appear at meals alone.
 */
#include "game/state/data/Character.h"

#include "game/ids/ResBody.h"
#include "game/state/data/Island.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/Survival.h"

namespace sorel::game {
namespace {

constexpr int FIRST_EXTRA = 100;  // pictures from here on are the same for everybody; those below are slots of imgID_
constexpr int ODD_EXTRA = 105;    // its odd width puts it a pixel off when it is mirrored

// The twins that face right are written facing left.
bool IsMirrored(int seb) {
    // A right-facing animation that is missing here is drawn unflipped, and so faces left.
    switch (seb) {
        case RESBODY_SEB_HATCHET_RIGHT:
        case RESBODY_SEB_HARVEST_RIGHT:
        case RESBODY_SEB_BUILD_RIGHT:
        case RESBODY_SEB_PICK_RIGHT:
        case RESBODY_SEB_OPEN_CHEST_RIGHT:
        case RESBODY_SEB_CAMP_EAT_RIGHT:
        case RESBODY_SEB_SHOVEL_RIGHT:
        case RESBODY_SEB_JOY_JUMP_RIGHT:
        case RESBODY_SEB_SICKLE_RIGHT:
        case RESBODY_SEB_WATER_RIGHT:
        case RESBODY_SEB_PLANE_EAT_RIGHT:
        case RESBODY_SEB_TALK_WAIT_RIGHT:
            return true;
        default:
            return false;
    }
}

bool IsMeal(int seb) {
    return seb == RESBODY_SEB_CAMP_EAT || seb == RESBODY_SEB_CAMP_EAT_RIGHT || seb == RESBODY_SEB_PLANE_EAT ||
           seb == RESBODY_SEB_PLANE_EAT_RIGHT;
}

// Marks carry a negative texture id in place of a picture, so their meaning is settled here.
void DrawMealMark(Graphics& g, AppData& game, const Sprite& mark, int x, int y, int frame) {
    if (mark.TexId() == MARK_FOOD) DrawFood(g, mark, x, y);
    if (mark.TexId() == MARK_FIRELIGHT && game.GetTimeZone() != TIME_ZONE_DAY_TIME) {
        // Changes every 8 frames: frame 5 gives 0, frame 12 gives 2, frame 20 gives 0 again.
        const int flicker = 2 * (frame / 8 % 2);
        game.DrawLight(g, x + 2 + mark.X(), y + 4 + mark.Y(), mark.U() / 2, flicker);
    }
}

void DrawBodyPart(Graphics& g, const AppData& game, const Character& person, const Sprite& part, int x, int y) {
    // The texture id is a slot, and a negative entry in it means that this person has no such
    // picture, so the layer is left out.
    const int picture = person.imgID_[part.TexId()];
    if (picture < 0) return;
    // Heads and bodies are numbered separately, so the same number in imgID_ means another picture
    // in the head slot.
    const Ref<ResourceManager>& package = part.TexId() == Character::IMG_HEAD ? game.resHead_ : game.resBody_;
    DrawPiece(g, package->GetImage(picture), part, x, y);
}

}  // namespace

// Cells come in the order of the table's columns, so a read that is added or moved shifts all
// those after it.
Ref<Character> Character::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Character> row = MakeRef<Character>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->islandID_ = cells.GetInt();
    row->firstFind_ = cells.GetFlag();
    row->occupationID_ = cells.GetInt();
    row->imgID_ = cells.GetIntArray();
    row->workPowDef_ = cells.GetInt();
    row->workPowMax_ = cells.GetInt();
    row->workDef_ = cells.GetInt();
    row->workMax_ = cells.GetInt();
    return row;
}

void Character::NewGame() { find_ = firstFind_; }
void Character::Save(OutputStream& os) const { WriteFlag(os, find_); }
void Character::Load(InputStream& in) { find_ = ReadFlag(in); }

// The tools' speed is the same for everybody; only workDef_ differs. With workDef_ 5 and tools of
// 2 and 3 the result is 10.
int Character::GetWorkPow() const {
    int power = workDef_;
    for (const Survival& tool : apdat_->survivalList_) power += tool.GetHarvestSpeed();
    return power;
}

Ptr<Island> Character::GetIsland() const { return apdat_->islandList_.Find(islandID_); }

void Character::Draw(Graphics& g, int x, int y, int seb) const {
    // The animation is shared, so two people drawn with the same seb in one picture move it on
    // twice. Pass a frame to the other Draw to avoid that.
    Seb& animation = *apdat_->resBody_->seb[seb];
    animation.Frame();
    Draw(g, x, y, seb, animation.GetCurFrame());
}

void Character::Draw(Graphics& g, int x, int y, int seb, int frame, bool extrasOnly) const {
    AppData& game = *apdat_;
    const bool mirrored = IsMirrored(seb);
    if (seb == RESBODY_SEB_BED_SLEEP) y += 7;
    // The flip stays on the Graphics until it is reset, which is why the catch below lies between
    // the two calls: a failing layer must not leave later drawing mirrored.
    if (mirrored) g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
    try {
        const Seb& animation = *game.resBody_->seb[seb];
        for (int layer = 0; layer < animation.GetLayersNum(); layer++) {
            const Sprite part = animation.GetSprite(frame, layer);
            if (!part) continue;
            if (part.TexId() >= FIRST_EXTRA) {
                DrawPiece(g, game.resBody_->GetImage(part.TexId()), part,
                          mirrored && part.TexId() == ODD_EXTRA ? x - 1 : x, y);
            } else if (extrasOnly) {
                // The person's own parts and the meal marks are both skipped, which leaves the
                // pictures that everybody shares.
                continue;
            } else if (part.TexId() >= 0) {
                DrawBodyPart(g, game, *this, part, x, y);
            } else if (IsMeal(seb)) {
                DrawMealMark(g, game, part, x, y, frame);
            }
        }
    } catch (const std::exception& error) {
        // Layers drawn before the failure stay on the screen; the rest of this frame is dropped.
        Swallow(error, fmt::format("{} seb={} frame={}", name_, seb, frame));
    }
    if (mirrored) g.SetFlipMode(Graphics::FLIP_NONE);
}

}  // namespace sorel::game
