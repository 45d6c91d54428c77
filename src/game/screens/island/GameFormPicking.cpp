// What lies under the cursor or a finger.
#include "base/math/VarnuMath.h"
#include "game/ids/ResGame.h"
#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/AreaPin.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "graphics/sprite/Sprite.h"
#include "host/input/Input.h"

namespace sorel::game {

namespace {

using XY = GameForm::XY;

// Around a figure's feet, without the bounds themselves.
struct Reach {
    int left, right, up;
};
constexpr Reach CURSOR_REACH{7, 8, 25};
constexpr Reach FINGER_REACH{13, 14, 31};

// A mouse means what it points at: a person's house begins above the hat. Friends are as wide as a finger.
const Reach& GetTouchReach(const Human& human) {
    return host::Input::GetInstance().IsMouse() && human.type_ != Human::TYPE_ENEMY ? CURSOR_REACH : FINGER_REACH;
}

bool HitsHuman(const Human& human, XY point, const Reach& reach) {
    const auto [x, y] = point;
    const int feet = human.drawY_ - human.drawH_ / Human::HEIGHT_UNIT;
    return human.Visible() && human.drawX_ - reach.left < x && x < human.drawX_ + reach.right && feet - reach.up < y &&
           y < feet;
}

template <class Hits>
Ref<Human> FindHuman(const AppData& apdat, const Hits& hits) {
    for (const Vector<Ref<Human>>& humans : apdat.humans_) {
        for (const Ref<Human>& human : humans) {
            if (human->map_ == apdat.player_->GetCurrentMap() && hits(*human)) return human;
        }
    }
    return nullptr;
}

// A cell's top face: from left to right at the height of its waist, and from top to bottom at its middle.
bool HitsDiamond(XY point, int left, int right, int waist, int top, int bottom) {
    const PointF p(point[0], point[1]), west(left, waist), east(right, waist);
    const int middle = (left + right) / 2;
    return VarnuMath::CheckHitPointTriangle(p, west, PointF(middle, top), east) ||
           VarnuMath::CheckHitPointTriangle(p, west, PointF(middle, bottom), east);
}

bool Covers(const MapChip& chip, XY point) {
    const int x = chip.GetDrawX(), y = chip.GetDrawHeightY();
    const int wall = ChipModel::heightList[chip.GetHeight()];
    return HitsDiamond(point, x, x + Map::CHIP_W, y + 14, y - 1, y + 29) ||
           VarnuMath::CheckHitPointRect(point[0], point[1], x, y + 14, Map::CHIP_W, wall);
}

// Whether the picture of what stands there covers the point.
bool Hides(const MapChip& chip, XY point) {
    const Ptr<const Building> building = chip.building_;
    if (!building || building->IsBuild() || chip.IsAreaClosed()) return false;
    ResourceManager& chips = *AppData::GetInstance().resChip_;
    const Sprite picture = chips.seb[chip.GetModel().seb_]->GetSprite(chip.GetFrame(), 0);
    if (!picture || picture.TexId() < 0) return false;
    const int x = point[0] - chip.GetDrawX() - picture.X(), y = point[1] - chip.GetDrawHeightY() - picture.Y();
    return VarnuMath::CheckHitPointRect(x, y, 0, 0, picture.W(), picture.H()) &&
           chips.GetImage(picture.TexId())->GetPixel(picture.U() + x, picture.V() + y).a > 0;
}

bool HitsPin(const MapChip& chip, XY point) {
    constexpr int MARGIN = 2;
    if (!AreaPin::StandsOn(chip)) return false;
    const Seb& pins = *AppData::GetInstance().resGame_->seb[RESGAME_SEB_AREA_PARENT_CUR];
    const Sprite pin = pins.GetSprite(pins.GetCurFrame(), AreaPin::LAYER);
    return VarnuMath::CheckHitPointRect(point[0], point[1], chip.GetDrawX() + pin.X() - MARGIN,
                                        chip.GetDrawHeightY() - AreaPin::RISE + pin.Y() - MARGIN, pin.W() + 2 * MARGIN,
                                        pin.H() + 2 * MARGIN);
}

}  // namespace

GameForm::XY GameForm::GetDrugPos() const {
    if (drugEndPos_) return {drugEndPos_->x, drugEndPos_->y};
    return drugPos_.value_or(GetCursor());
}

GameForm::XY GameForm::GetCurCellLocation() const {
    if (mode_ == MODE_MAP) return WorldMap::GetCellLocation(mapCursorX_, mapCursorY_);
    const auto [x, y] = GetDrugPos();
    return Map::GetCellLocation(x, y);
}

// Raised ground: a cell further in front may be drawn over the point's own, so the nearest is asked first.
Ref<MapChip> GameForm::GetChipAt(XY point) const {
    const Map& map = *apdat_->player_->GetCurrentMap();
    const auto [x, y] = Map::GetCellLocation(point[0], point[1]);
    if (!apdat_->IsSelectModeNormal()) {
        for (const auto [dx, dy] : {XY{1, 1}, XY{0, 1}, XY{1, 0}}) {
            const Ref<MapChip>& chip = map.GetAryMapChip(x + dx, y + dy);
            if (chip && Covers(*chip, point)) return chip;
        }
    }
    return map.GetAryMapChip(x, y);
}

Ref<MapChip> GameForm::GetSeenChip(XY point) const {
    constexpr int TALLEST = 6;  // cells that a building can rise over
    const Map& map = *apdat_->player_->GetCurrentMap();
    for (int i = IsBuildState() ? 0 : map.areaParent_.Size(); i-- > 0;) {  // the last one lies on top
        if (HitsPin(*map.areaParent_[i], point)) return map.areaParent_[i];
    }
    const auto [x, y] = Map::GetCellLocation(point[0], point[1]);
    for (int ahead = TALLEST; ahead > 0; ahead--) {
        for (const int dx : {ahead / 2, (ahead + 1) / 2}) {
            const Ref<MapChip>& chip = map.GetAryMapChip(x + dx, y + ahead - dx);
            if (chip && Hides(*chip, point)) return chip;
        }
    }
    return GetChipAt(point);
}

Ref<MapChip> GameForm::GetCursorChip() const { return GetChipAt(GetDrugPos()); }

Ref<WorldChip> GameForm::GetCursorWorldChip() const {
    const auto [x, y] = GetCurCellLocation();
    return apdat_->worldMap_->GetAryMapChip(x, y);
}

// The margin grows as the view zooms out, so that small cells stay easy to hit.
bool GameForm::CheckTouchCell(int xi, int yi, int tx, int ty) const {
    const Ref<MapChip>& chip = apdat_->player_->GetCurrentMap()->GetAryMapChip(xi, yi);
    const int x = Map::GetIsometricX(xi, yi);
    const int y = chip ? chip->GetDrawHeightY() : Map::GetIsometricY(xi, yi);
    const int wall = ChipModel::heightList[chip ? chip->GetHeight() : 0];
    const int m = 1000 / GetScale();
    return HitsDiamond({tx, ty}, x - m, x + m + Map::CHIP_W, y + 13, y - m / 2 - 2, y + m / 2 + 28) ||
           VarnuMath::CheckHitPointRect(tx, ty, x - m, y - m + 12, 2 * m + Map::CHIP_W, wall + 2 * m);
}

bool GameForm::CheckTouchHuman(const Human& human, XY point) { return HitsHuman(human, point, GetTouchReach(human)); }

Ref<Human> GameForm::GetTouchHuman() const {
    return FindHuman(*apdat_, [point = GetDrugPos()](const Human& human) { return CheckTouchHuman(human, point); });
}

Ref<Human> GameForm::GetCursorHuman(XY point) const {
    return FindHuman(*apdat_, [&](const Human& human) { return HitsHuman(human, point, CURSOR_REACH); });
}

}  // namespace sorel::game
