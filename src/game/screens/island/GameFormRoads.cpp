// Roads are laid and taken up in straight lines: one select marks the start, the next one the end.
#include "game/ids/Sounds.h"
#include "game/island/map/Map.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/island/RoadLine.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {

namespace {

Map& HomeMap(const GameForm& form) { return *form.apdat_->player_->GetHomeMap(); }

// Call it after the cells are done, since it forgets the start of the line. The map's information
// is brought up to date once for the whole line.
void EndLine(GameForm& form, int sound) {
    form.apdat_->PlaySe(sound);
    form.SetRoadStart(nullptr);
    form.apdat_->player_->UpdataMapInfo();
}

}  // namespace

// Null clears the start, which is stored as -1 in both coordinates.
void GameForm::SetRoadStart(Ptr<const MapChip> chip) {
    buildRoadStartX_ = chip ? chip->GetAX() : -1;
    buildRoadStartY_ = chip ? chip->GetAY() : -1;
}

Vector<GameForm::XY> GameForm::GetBuildRoadList() const {
    Vector<XY> line;
    ForEachCellOfRoad(*this, [&](const MapChip& chip) { line.Add({chip.GetAX(), chip.GetAY()}); });
    return line;
}

GameForm::XY GameForm::GetBuildRoadLastLocation() const {
    const Vector<XY> line = GetBuildRoadList();
    if (line.IsEmpty()) {
        const Ref<MapChip> cursor = GetCursorChip();
        return cursor ? XY{cursor->GetAX(), cursor->GetAY()} : GetCurCellLocation();
    }
    // The line may run either way, so its last cell can be the start; then the first one is the
    // far end. With start (2, 5) and cells (2, 3), (2, 4), (2, 5) the result is (2, 3).
    const XY last = line[line.Size() - 1];
    return last == XY{buildRoadStartX_, buildRoadStartY_} ? line[0] : last;
}

int GameForm::GetBuildRoadPrice() const {
    const ChipModel& road = apdat_->chipModel_[buildNo_];
    int price = 0;
    ForEachCellOfRoad(*this, [&](const MapChip& chip) {
        // Cells that already hold this road, or cannot take it, cost nothing: of five cells with
        // one of each kind, three are paid for.
        if (chip.GetModelID() != buildNo_ && chip.CheckBuild(&road)) price += road.buildCost_;
    });
    return price;
}

// Each plot gives back half of its own, so an odd one counts for nothing.
int GameForm::DestructRoadPrice() const {
    int price = 0;
    ForEachCellOfRoad(*this, [&](const MapChip& chip) {
        // The halving comes first: a cost of 15 counts as 14.
        if (chip.GetModel().CheckType(ChipModel::TYPE_ROAD)) price += chip.GetModel().buildCost_ / 2 * 2;
    });
    return price;
}

void GameForm::BuildRoad() {
    Map& map = HomeMap(*this);
    ForEachCellOfRoad(*this, [&](MapChip& chip) {
        // A cell that refuses the road is passed over, and the rest of the line is still laid.
        if (!chip.CheckBuild(apdat_->chipModel_.Find(buildNo_))) return;
        chip.Destruct(map, buildNo_, true);
        // Must follow Destruct, so that the check sees the cell's new model.
        map.RebuildCheck(chip);
    });
    EndLine(*this, RESSND_SE_SECCHI);
}

void GameForm::DestructRoad() {
    Map& map = HomeMap(*this);
    ForEachCellOfRoad(*this, [&](MapChip& chip) {
        if (!chip.GetModel().CheckType(ChipModel::TYPE_ROAD)) return;
        // The refund comes before Destruct, because it is reckoned from the model that Destruct
        // replaces.
        RefundWood(chip, chip.GetModel());
        chip.Destruct(map, buildNo_, false);
        map.RebuildCheck(chip);
    });
    EndLine(*this, RESSND_SE_DESTRUCT);
}

}  // namespace sorel::game
