// Homes, their crops and their comfort, and the stores.
#include "game/autoplay/Construction.h"
#include "game/autoplay/TownWishes.h"
#include "game/island/people/Human.h"
#include "game/state/data/Rebuild.h"

namespace sorel::game::play {
namespace {

int CountAround(const MapChip& home, const std::function<bool(const ChipModel&)>& test) {
    return CountIf(TownPlan::Around(home), [&](const Ref<MapChip>& cell) { return test(cell->GetModel()); });
}

bool HasHomeless(int list) {
    return Any(World().humans_[list], [](const Ref<Human>& human) { return !human->GetHouseChip(); });
}

bool HasVacancy(const TownPlan& town, int type) {
    return Any(town.WithType(type), [](const Ref<MapChip>& cell) { return cell->building_->IsEmptyHouse(); });
}

// A shop of the action menu comes before a better house.
int ChooseRecipe(const Ref<MapChip>& cell) {
    int chosen = -1;
    for (const Rebuild& recipe : World().rebuildList_) {
        if (!recipe.CheckRebuild(cell->building_->GetHouseHuman(), Home(), cell, false, cell->GetModelID())) continue;
        // The first fitting recipe stands until one that leads to a menu shop replaces it. With
        // several menu shops the last in the list wins, and -1 means that nothing fits.
        if (chosen == -1 || World().chipModel_[recipe.dstChip_].IsMenuShopChip()) chosen = recipe.dstChip_;
    }
    return chosen;
}

Ptr<const ChipModel> MostComfortable() {
    Ptr<const ChipModel> best;
    const auto comfort = [](const ChipModel& model) { return model.param_[ChipModel::PARAM_AT_HOME]; };
    for (const ChipModel& model : World().chipModel_) {
        // Comparing with 0 at first keeps out models that add no comfort, so the result is null
        // when there are only such models. On a tie the earlier one stays.
        if (model.type_ == ChipModel::TYPE_SETUBI && CanBuild(model) && comfort(model) > (best ? comfort(*best) : 0))
            best = &model;
    }
    return best;
}

}  // namespace

MaybeWish WishRebuild(const TownPlan& town) {
    for (const Ref<MapChip>& cell : town.built) {
        const Building& building = *cell->building_;
        // Buildings still waiting or under construction are passed over. One that is ready but has
        // no fitting recipe doesn't end the search either.
        if (building.rebuild_ != YES || building.rebuildWait_ > 0 || building.IsBuild()) continue;
        if (const int model = ChooseRecipe(cell); model != -1) return WishToRebuild(cell, model);
    }
    return std::nullopt;
}

MaybeWish WishHome(const TownPlan& town) {
    for (const auto& [list, type] : {std::pair<int, int>{HUMAN_RESIDENT, ChipModel::TYPE_HOME},
                                     std::pair<int, int>{HUMAN_ENEMY, ChipModel::TYPE_ENEMY_HOUSE}}) {
        // An empty house of the right type blocks another, so houses aren't wished for faster than
        // people move in. Residents and enemies are judged separately, residents first.
        if (!BestModel(type) || !HasHomeless(list) || HasVacancy(town, type)) continue;
        if (MaybeWish wish = WishToBuild(BestModel(type), town.PlaceForHome())) return wish;
    }
    return std::nullopt;
}

MaybeWish WishFirstCrops(const TownPlan& town) {
    // With the type in the outer loop, every home is offered its tree before the first one is
    // offered soil.
    for (const int type : {ChipModel::TYPE_WOOT_TREE, ChipModel::TYPE_SOIL}) {
        for (const Ref<MapChip>& home : town.homes) {
            if (CountAround(*home, [&](const ChipModel& model) { return model.type_ == type; }) > 0) continue;
            // The wood in hand limits the choice, so a cheap crop is planted now instead of saving
            // for the best. WishBetterCrops, which has no such limit, replaces it later.
            if (MaybeWish wish = WishToBuild(BestModel(type, Wood()), town.PlaceBeside(*home))) return wish;
        }
    }
    return std::nullopt;
}

MaybeWish WishBetterCrops(const TownPlan& town) {
    for (const int type : {ChipModel::TYPE_WOOT_TREE, ChipModel::TYPE_SOIL}) {
        const Ptr<const ChipModel> best = BestModel(type);
        for (const Ref<MapChip>& cell : town.WithType(type)) {
            // The crop's own cell is the place, so the dearer one takes over its spot. Equal cost
            // counts as good enough, which ends the wish once every crop is at the best price.
            if (cell->GetModel().buildCost_ < best->buildCost_) return WishToBuild(best, cell);
        }
    }
    return std::nullopt;
}

// One of each fruit and farm, for the joy of it.
MaybeWish WishThirdCrop(const TownPlan& town) {
    for (const ChipModel& model : World().chipModel_) {
        // Trees and soil belong to the two wishes above. A model built from stock may be repeated
        // while stock lasts, whereas any other is wanted only until one stands.
        if (!model.IsHarvest() || !CanBuild(model) || model.type_ == ChipModel::TYPE_WOOT_TREE ||
            model.type_ == ChipModel::TYPE_SOIL || (model.noNumLimit_ != 1 && town.Count(model.id_) > 0))
            continue;
        for (const Ref<MapChip>& home : town.homes) {
            // A home with two crops around it may get a third, and one with three or more is
            // passed over.
            if (CountAround(*home, &ChipModel::IsHarvest) > 2) continue;
            if (MaybeWish wish = WishToBuild(&model, town.PlaceBeside(*home))) return wish;
        }
    }
    return std::nullopt;
}

// A well beside a pen makes it a barn, where the party heals twice as fast.
MaybeWish WishComfort(const TownPlan& town) {
    const Ptr<const ChipModel> well = MostComfortable();
    if (!well) return std::nullopt;
    TownPlan::Cells bare;
    for (const Ref<MapChip>& home : town.homes) {
        if (home->GetModel().houseGrade_ > 1) continue;
        // Such a home is one without this very model around it; a lesser comfort doesn't count.
        if (CountAround(*home, [&](const ChipModel& model) { return &model == well; }) == 0) bare.push_back(home);
    }
    // One well can serve several homes, as the place touches as many bare ones as possible.
    // Touching cells also lie within Around, so a served home isn't bare the next time. With no
    // bare homes the place is null.
    return WishToBuild(well, town.PlaceTouching(bare));
}

MaybeWish WishStore(const TownPlan& town, int purse) {
    constexpr int MOST_SMALL_STORES = 3;
    const int small = purse == Player::FOOD ? ChipModel::TYPE_FOOD : ChipModel::TYPE_MATERIAL;
    const int large = purse == Player::FOOD ? ChipModel::TYPE_FOOD_2 : ChipModel::TYPE_MATERIAL_2;
    for (const int type : {small, large}) {
        // One store under construction, small or large, holds back the next, so a full purse
        // doesn't order several at once.
        if (Any(town.WithType(type), [](auto& cell) { return cell->building_->IsBuild(); })) return std::nullopt;
    }
    const TownPlan::Cells smallOnes = town.WithType(small);
    // The limit on small stores applies only until a large one can be built.
    if (!BestModel(large) && std::ssize(smallOnes) >= MOST_SMALL_STORES) return std::nullopt;
    if (!BestModel(large)) return WishToBuild(BestModel(small), town.PlaceOutOfTheWay());
    // Small stores are replaced on their own cells one after another, and a new site is sought
    // only when none is left. With two small stores, the first two large ones take their places
    // and the third gets fresh ground.
    return WishToBuild(BestModel(large), smallOnes.empty() ? town.PlaceOutOfTheWay() : smallOnes[0]);
}

}  // namespace sorel::game::play
