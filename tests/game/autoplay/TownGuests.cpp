// Shops, sights and hotels around the ports, and the buildings of which one is enough.
#include "game/autoplay/Construction.h"
#include "game/autoplay/TownWishes.h"
#include "game/state/data/Island.h"

namespace sorel::game::play {
namespace {

using Cells = TownPlan::Cells;

constexpr int MOST_SHOPS = 9, MOST_HOTELS = 3;  // at one port
constexpr int SHOPS_PER_FOUNTAIN = 4;

bool IsHotel(const ChipModel& model) { return model.type_ == ChipModel::TYPE_HOTEL; }

// Works on its own copy, so the caller's list stays whole. With hotels false it keeps everything
// that isn't a hotel.
Cells Only(Cells cells, bool hotels) {
    std::erase_if(cells, [&](const Ref<MapChip>& cell) { return IsHotel(cell->GetModel()) != hotels; });
    return cells;
}

// Grows with the steps invested in all islands together. Five steps give 1 + 5 / 7 = 1 hotel and 3
// + 5 / 2 = 5 shops; the caps are reached at 14 steps for hotels and at 12 for shops.
int CountWanted(bool hotels) {
    int investments = 0;
    for (const Island& island : World().islandList_) investments += AppData::Sum(island.investEnventStep_);
    return hotels ? std::min(1 + investments / 7, MOST_HOTELS) : std::min(3 + investments / 2, MOST_SHOPS);
}

// The highest fee, with a liking for what the island doesn't have yet.
Ptr<const ChipModel> ChooseModel(const TownPlan& town, bool hotel) {
    Ptr<const ChipModel> best;
    int highest = 0;
    for (const ChipModel& model : World().chipModel_) {
        if (model.guestPrice_ < 1 || !CanBuild(model) || IsHotel(model) != hotel) continue;
        // A cost above the most wood that can be held could not be saved up for, so such a model
        // would block the wish.
        if (model.buildCost_ > Me().GetResearchPointMax(Player::WOOD)) continue;
        // A fee of 30 scores 3000 / 10 = 300 while none stands and 3000 / 15 = 200 with five, so a
        // new model with a fee of 21 then wins with 210.
        const int liking = 100 * model.guestPrice_ / (10 + town.Count(model.id_));
        if (liking > highest) std::tie(best, highest) = std::pair(&model, liking);
    }
    return best;
}

int Appeal(const ChipModel& model) {
    return model.param_[ChipModel::PARAM_CIVILIZATION] + model.param_[ChipModel::PARAM_SEE];
}

// Includes shops that are also homes, unlike TownPlan::GuestBuildingsOf. Callers that would
// replace a building must take the homes out themselves.
Cells AllGuestBuildings(const TownPlan& town) {
    Cells cells = town.built;
    std::erase_if(cells, [](const Ref<MapChip>& cell) { return !cell->building_->IsShopChip(); });
    return cells;
}

}  // namespace

MaybeWish WishMoreForGuests(const TownPlan& town) {
    for (const Ref<MapChip>& port : town.servedPorts) {
        const Cells standing = town.GuestBuildingsOf(*port);
        for (const bool hotels : {true, false}) {
            if (std::ssize(Only(standing, hotels)) >= CountWanted(hotels)) continue;
            const Ptr<const ChipModel> model = ChooseModel(town, hotels);
            // An empty wish moves on to the next kind or port, so a port without room doesn't hold
            // up the others.
            if (MaybeWish wish = WishToBuild(model, model ? town.PlaceForGuests(*port) : nullptr)) return wish;
        }
    }
    return std::nullopt;
}

MaybeWish WishBetterForGuests(const TownPlan& town) {
    for (const bool hotels : {false, true}) {
        const Ptr<const ChipModel> model = ChooseModel(town, hotels);
        Cells standing = Only(AllGuestBuildings(town), hotels);
        // Nobody's home may be replaced by a shop. The emptiness test has to follow this step,
        // because std::ranges::min needs at least one element.
        std::erase_if(standing, [](const Ref<MapChip>& cell) { return TownPlan::IsHome(*cell); });
        if (!model || standing.empty()) continue;
        const Ref<MapChip> cheapest =
            std::ranges::min(standing, {}, [](const Ref<MapChip>& cell) { return cell->GetModel().guestPrice_; });
        // The new fee must be at least double: a building with a fee of 20 gives way to one of 40,
        // but not to one of 39. This keeps small gains from causing constant rebuilding.
        if (cheapest->GetModel().guestPrice_ * 2 <= model->guestPrice_) return WishToBuild(model, cheapest);
    }
    return std::nullopt;
}

MaybeWish WishFountain(const TownPlan& town) {
    constexpr int LEAST_APPEAL = 40;
    const Cells shops = AllGuestBuildings(town);
    for (const ChipModel& model : World().chipModel_) {
        if (model.type_ != ChipModel::TYPE_SETUBI || !CanBuild(model) || Appeal(model) < LEAST_APPEAL) continue;
        // The share is reckoned for each model separately. Eleven guest buildings give 11 / 4 = 2,
        // so a model is wished for while fewer than two stand; with three or fewer buildings none
        // is wanted.
        if (town.Count(model.id_) < std::ssize(shops) / SHOPS_PER_FOUNTAIN)
            return WishToBuild(&model, town.PlaceTouching(shops));
    }
    return std::nullopt;
}

MaybeWish WishFromStock(const TownPlan& town) {
    for (const ChipModel& model : World().chipModel_) {
        // For models with noNumLimit_ at 1, CanBuild asks for a stock above zero, so what passes
        // here is already in hand.
        if (model.noNumLimit_ != 1 || !CanBuild(model)) continue;
        if (model.type_ == ChipModel::TYPE_RESEARCH) return WishToBuild(&model, town.PlaceOutOfTheWay());
        if (model.guestPrice_ > 0) return WishToBuild(&model, town.PlaceForGuests(*town.servedPorts[0]));
    }
    return std::nullopt;
}

// The types are tried in the order of the list, and one that finds no place lets the next have its
// turn. Only the best model of a type is counted, so a cheaper one already standing doesn't
// satisfy the wish.
MaybeWish WishOneOfEach(const TownPlan& town) {
    for (const int type :
         {ChipModel::TYPE_HELIPORT, ChipModel::TYPE_DYNAMO, ChipModel::TYPE_DOJO, ChipModel::TYPE_ROAD}) {
        const Ptr<const ChipModel> model = BestModel(type);
        if (!model || town.Count(model->id_) > 0) continue;
        const Cells neighbours =
            type == ChipModel::TYPE_DOJO ? town.WithType(ChipModel::TYPE_ENEMY_HOUSE) : AllGuestBuildings(town);
        if (MaybeWish wish = WishToBuild(model, town.PlaceTouching(neighbours))) return wish;
    }
    return std::nullopt;
}

}  // namespace sorel::game::play
