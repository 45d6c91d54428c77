// Roads are laid and taken up in straight lines: one select marks the start, the next one the end.
#include "game/ids/Sounds.h"
#include "game/island/map/Map.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {

namespace {

Map& HomeMap(const GameForm& form) { return *form.apdat_->player_->GetHomeMap(); }

template <class Visit>
void ForEachCellOfLine(const GameForm& form, Visit visit) {
    for (const auto& [x, y] : form.GetBuildRoadList()) visit(*HomeMap(form).GetAryMapChip(x, y));
}

void EndLine(GameForm& form, int sound) {
    form.apdat_->PlaySe(sound);
    form.SetRoadStart(nullptr);
    form.apdat_->player_->UpdataMapInfo();
}

}  // namespace

void GameForm::SetRoadStart(Ptr<const MapChip> chip) {
    buildRoadStartX_ = chip ? chip->GetAX() : -1;
    buildRoadStartY_ = chip ? chip->GetAY() : -1;
}

Vector<GameForm::XY> GameForm::GetBuildRoadList() const {
    Vector<XY> line;
    if (!HasRoadStart()) return line;
    const Ref<MapChip> cursor = GetCursorChip();
    const XY start{buildRoadStartX_, buildRoadStartY_};
    const XY end = cursor ? XY{cursor->GetAX(), cursor->GetAY()} : GetCurCellLocation();
    const int axis = std::abs(end[0] - start[0]) > std::abs(end[1] - start[1]) ? 0 : 1;
    XY cell = start;
    for (cell[axis] = std::min(start[axis], end[axis]); cell[axis] <= std::max(start[axis], end[axis]); cell[axis]++) {
        if (HomeMap(*this).GetAryMapChip(cell[0], cell[1])) line.Add(cell);
    }
    return line;
}

GameForm::XY GameForm::GetBuildRoadLastLocation() const {
    const Vector<XY> line = GetBuildRoadList();
    if (line.IsEmpty()) {
        const Ref<MapChip> cursor = GetCursorChip();
        return cursor ? XY{cursor->GetAX(), cursor->GetAY()} : GetCurCellLocation();
    }
    const XY last = line[line.Size() - 1];
    return last == XY{buildRoadStartX_, buildRoadStartY_} ? line[0] : last;
}

int GameForm::GetBuildRoadPrice() const {
    const ChipModel& road = apdat_->chipModel_[buildNo_];
    int price = 0;
    ForEachCellOfLine(*this, [&](const MapChip& chip) {
        if (chip.GetModelID() != buildNo_ && chip.CheckBuild(&road)) price += road.buildCost_;
    });
    return price;
}

int GameForm::DestructRoadPrice() const {
    int price = 0;
    ForEachCellOfLine(*this, [&](const MapChip& chip) {
        if (chip.GetModel().CheckType(ChipModel::TYPE_ROAD)) price += chip.GetModel().buildCost_;
    });
    return price;
}

void GameForm::BuildRoad() {
    Map& map = HomeMap(*this);
    ForEachCellOfLine(*this, [&](MapChip& chip) {
        if (!chip.CheckBuild(apdat_->chipModel_.Find(buildNo_))) return;
        chip.Destruct(map, buildNo_, true);
        map.RebuildCheck(chip);
    });
    EndLine(*this, RESSND_SE_SECCHI);
}

void GameForm::DestructRoad() {
    Map& map = HomeMap(*this);
    ForEachCellOfLine(*this, [&](MapChip& chip) {
        if (!chip.GetModel().CheckType(ChipModel::TYPE_ROAD)) return;
        RefundWood(chip, chip.GetModel());
        chip.Destruct(map, buildNo_, false);
        map.RebuildCheck(chip);
    });
    EndLine(*this, RESSND_SE_DESTRUCT);
}

}  // namespace sorel::game
