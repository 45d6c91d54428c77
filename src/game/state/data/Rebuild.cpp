/*
 * Decides whether a building can turn into another, and keeps two saved flags for each recipe.
 * CheckRebuild tests the source model, the worker, the building's points and the neighbours, and
 * stops at the first that fails. It changes nothing itself.
 */
#include "game/state/data/Rebuild.h"

#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/state/data/Character.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/RowTools.h"

namespace sorel::game {
namespace {

// A worker without a house never fits, whatever is wanted. WORKER_ID is read only for the two
// kinds that name one occupation or one enemy model.
bool IsRightWorker(Ptr<Human> worker, const Array<int>& wanted) {
    if (!worker || worker->firstGetHouse_ == NO) return false;
    const bool resident = worker->type_ == Human::TYPE_RESIDENT;
    const bool monster = worker->type_ == Human::TYPE_ENEMY;
    switch (wanted[Rebuild::WORKER_KIND]) {
        case Rebuild::USE_RESIDENT:
            return resident && worker->GetCharacter()->occupationID_ == wanted[Rebuild::WORKER_ID];
        case Rebuild::USE_ENEMY:
            return monster && worker->enemyModel_->id_ == wanted[Rebuild::WORKER_ID];
        case Rebuild::USE_RESIDENT_ALL:
            return resident;
        case Rebuild::USE_ENEMY_ALL:
            return monster;
        case Rebuild::USE_VORLETT:
        case Rebuild::USE_RESERVED:
        case Rebuild::USE_DORVO:
            return false;
        default:
            return true;
    }
}

// Looks at the eight cells around the chip, diagonals included: for one at (5, 7), x runs from 4
// to 6 and y from 6 to 8. The chip itself doesn't count.
bool HasNeighbour(const Map& map, const MapChip& chip, int modelID) {
    for (int y = chip.GetAY() - 1; y <= chip.GetAY() + 1; y++) {
        for (int x = chip.GetAX() - 1; x <= chip.GetAX() + 1; x++) {
            const Ref<MapChip>& cell = map.GetAryMapChip(x, y, true);
            if (cell && cell != &chip && cell->building_ && cell->GetModelID() == modelID) return true;
        }
    }
    return false;
}

}  // namespace

Ref<Rebuild> Rebuild::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Rebuild> row = MakeRef<Rebuild>();
    row->id_ = cells.GetInt();
    row->srcChip_ = cells.GetInt();
    row->dstChip_ = cells.GetInt();
    row->requirePoint_ = cells.GetIntArray();
    row->requireChips_ = cells.GetIntArray();
    row->useChar_ = cells.GetIntArray();
    return row;
}

void Rebuild::NewGame() {
    new_ = YES;
    find_ = NO;
}

// Load must read the flags in this same order.
void Rebuild::Save(OutputStream& os) const {
    WriteFlag(os, new_);
    WriteFlag(os, find_);
}

void Rebuild::Load(InputStream& in) {
    new_ = ReadFlag(in);
    find_ = ReadFlag(in);
}

bool Rebuild::CheckRebuild(Ptr<Human> worker, Map& map, Ptr<MapChip> chip, bool, int modelID) const {
    if (!chip || !chip->building_ || modelID != srcChip_) return false;
    // A recipe with an empty useChar_ needs no worker, so null passes here.
    if (!useChar_.empty() && !IsRightWorker(worker, useChar_)) return false;
    // Entry i is the least value for the building's parameter i; parameters beyond the list aren't
    // checked.
    for (int i = 0; i < requirePoint_.Length(); i++) {
        if (chip->building_->GetParam(i) < requirePoint_[i]) return false;
    }
    // Each model is looked for separately, so one neighbour satisfies a model listed twice. An
    // empty list passes.
    return std::ranges::all_of(requireChips_, [&](int neighbour) { return HasNeighbour(map, *chip, neighbour); });
}

}  // namespace sorel::game
